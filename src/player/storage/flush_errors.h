// Reports to the server the files that could not be written.
// Reports wait for a link, but are not kept across runs.
#pragma once

void sendFlushErrors();
void forgetFlushErrors();
