// The orchestra of the river garden. Every instrument gives one note or one noise at full loudness;
// tunes and effects mix them. To change a timbre in the whole game, change it here.
#pragma once

#include "studio.h"

// Struck wood and metal, and strings.
Sound ranat(double hz);   // xylophone of hard wood over a boat-shaped body
Sound marimba(double hz); // its deep, soft sister
Sound khim(double hz);    // hammered dulcimer, two strings a note
Sound gong(double hz);    // small tuned gong
Sound bell(double hz);    // clear little bell, for all that sparkles
Sound ching(bool open);   // finger cymbals, ringing or held
Sound tock(double hz);    // dry knock on wood
Sound stone(double hz);   // pebble on pebble
Sound ice(double hz);     // a splinter of ice

// Breath.
Sound khlui(double hz, double seconds); // bamboo flute
Sound reeds(double hz, double seconds); // soft mouth organ, for harmonies in the background

// Skin.
Sound lowDrum();
Sound highDrum();

// Water, leaves, wind.
Sound drop(double hz);                                // a drop falls into the pond
Sound puff(double hz);                                // something small and soft bursts
Sound leaf();                                         // one leaf brushes past
Sound whoosh(double from, double to, double seconds); // wind that rises or falls in pitch
Sound thunder(double seconds);
