// Files that the phone could not write are reported to the game's makers. Reports wait for a link, but not
// for another run.
#pragma once

void sendFlushErrors();
void forgetFlushErrors();
