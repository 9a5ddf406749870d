// The spring festival: three stages in a chain, anew every day, also without a link. A player who passes the
// last one draws three prizes, and gets them for a shared picture.
#pragma once

void loadFestival();
