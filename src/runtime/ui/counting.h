// A balance that has changed runs to its new value, so that the eye is drawn to it.
#pragma once

class Label;

void countTo(Label& label, long long from, long long to);
