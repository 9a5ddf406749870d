#include "runtime/screens/social.h"

void win29_init(Node&, int, Point) {}
