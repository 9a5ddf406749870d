"""The clouds of the tall board, the stars that hide in them, their two bosses, and what every boss wears and throws.

Drawn around (0, 0) with two units a point, like everything on the board.
"""
import math

from animals import BLINKING, PUPIL, RESTING, blush, eyes, shine
from board import frame
from hand import *

HURT, SHOUTING = 3, 4  # moods of a boss, after RESTING and BLINKING
THIN, THIN_LINE = lit(WHITE, "#f4faff", "#c4dcf0"), "#5b7fa8"
THICK, THICK_LINE = lit("#dbe3fa", "#a3b1dc", "#7886bc"), "#3c4878"
STORM, STORM_LINE = lit("#9c92d8", "#675aa8", "#4a3e86"), "#271c52"
RINGS = [  # light, base and line of a boss's ring, by its level
    (GREEN_LIGHT, GREEN, GREEN_LINE),
    (RIVER_LIGHT, RIVER, RIVER_LINE),
    ("#dcc2ff", "#a26cf0", "#4a2590"),
    (RED_LIGHT, RED, RED_LINE),
    (GOLD_LIGHT, GOLD, GOLD_LINE),
]
PUFF = "M-27 27 C-41 25 -41 6 -32 1 C-41 -14 -27 -29 -15 -23 C-10 -38 13 -38 17 -23 C31 -28 41 -11 32 1 C42 8 39 26 26 27 C20 37 5 36 0 30 C-7 37 -22 36 -27 27 Z"


def star(x, y, r, turn=0):
    corners = [(r * (0.56 if i % 2 else 1), math.pi * i / 5) for i in range(10)]
    d = "M" + " L".join(f"{far * math.sin(angle):.1f} {-far * math.cos(angle):.1f}" for far, angle in corners) + " Z"
    return group(path(d, GOLDEN, GOLD_LINE, 2 + r / 14), shine(-r * 0.2, -r * 0.3, r * 0.22, r * 0.12), x=x, y=y, turn=turn)


def bolt(x, y, size, turn=0):
    return group(path("M4 -22 L-12 3 L-2 3 L-6 22 L12 -5 L2 -5 Z", GOLDEN, GOLD_LINE, 3), x=x, y=y, scale=size, turn=turn)


def curl(x, y, line, size=1.0):
    """The spiral of a cloud on a temple wall."""
    return group(path("M-11 5 C-13 -9 7 -11 8 -1 C8 6 -2 7 -2 1", line=line, width=2.8, opacity=0.7), x=x, y=y, scale=size)


def cloud(kind, mood=RESTING):
    if kind == 1:
        return [path(PUFF, THIN, THIN_LINE, 3.4), eyes(BLINKING, 11, 2, 5.5), blush(20, 11), curl(-2, -18, "#9dbddb", 0.8)]
    if kind == 2:  # a dark one in front of a white one: two hits
        front = group(path(PUFF, THICK, THICK_LINE, 4), eyes(BLINKING, 11, 2, 6), oval(0, 15, 3.4, 4, THICK_LINE), x=3, y=7, scale=0.84)
        return [group(path(PUFF, THIN, THIN_LINE, 3.8), x=-4, y=-5, scale=0.88), front]
    if kind == 3:
        return [path(PUFF, lit(WHITE, "#fff6dc", "#f3d9a0"), "#a8793c", 3.4), star(0, 2, 23)]
    if kind == 4:
        return [path(PUFF, lit(WHITE, LOTUS_LIGHT, "#f7a8c8"), LOTUS_LINE, 3.4), star(-12, -6, 18, -14), star(12, 10, 18, 12)]
    return [path(PUFF, STORM, STORM_LINE, 3.6), group(*face(mood, STORM_LINE), scale=0.62, y=2), bolt(25, -20, 0.6, 15)]


def face(mood, line):
    fangs = both("M-13 17 L-10 26 L-6 19 Z", WHITE, line, 1.8)
    if mood == HURT:
        return [both("M-27 -13 L-11 -5 L-27 3", line=PUPIL, width=5), path("M-13 22 Q-7 13 0 21 Q7 28 13 19", line=PUPIL, width=4)]
    brows = both("M-32 -22 L-8 -14", line=line, width=6)
    if mood == SHOUTING:
        jaws = path("M-18 15 Q0 11 18 15 Q16 38 0 38 Q-16 38 -18 15 Z", "#8c2340", line, 3) + oval(0, 31, 8, 4.5, "#ff8a9a")
        return [eyes(RESTING, 18, -4, 12, "#e8483c"), brows, jaws, fangs]
    return [eyes(mood, 18, -4, 11, "#e8a020"), brows, blush(33, 12), fangs, path("M-18 14 Q0 25 18 14", line=line, width=4)]


def thunder_imp(mood):
    arms = -18 if mood == SHOUTING else 8
    return [
        both("M-36 -34 C-50 -44 -50 -60 -42 -68 C-38 -56 -28 -52 -18 -46 Z", GOLDEN, GOLD_LINE, 4),
        group(path(PUFF, STORM, STORM_LINE, 3), scale=1.62, flat=0.88),
        shine(-16, -38, 11, 5, -20),
        *face(mood, STORM_LINE),
        *(bolt(side * 66, arms - 8, 1.15, side * 14) + disc(side * 64, arms + 8, 10, STORM, STORM_LINE, 4) for side in (-1, 1)),
    ]


def star_eater(mood):
    skin, line = lit("#9cf0c8", "#3cbc94", "#22907c"), "#124c48"
    arms = 4 if mood == SHOUTING else 28
    return [
        *(group(path(PUFF, THIN, THIN_LINE, 4.6), x=x, y=y, scale=0.72, flat=0.8) for x, y in ((-40, 34), (40, 34), (0, 42))),
        both("M-44 -12 L-68 -26 C-68 -4 -60 12 -44 14 Z", GOLDEN, GOLD_LINE, 4),
        oval(0, 0, 50, 44, skin, line, 5),
        path("M-38 -30 L-36 -52 L-20 -44 L-10 -56 L0 -74 L10 -56 L20 -44 L36 -52 L38 -30 Q0 -44 -38 -30 Z", GOLDEN, GOLD_LINE, 4),
        disc(0, -48, 5, CRIMSON, RED_LINE, 2),
        *face(mood, line),
        star(58, arms - 12, 17, 15),
        *(disc(side * 52, arms, 10, skin, line, 4) for side in (-1, 1)),
    ]


def ring(level, front):
    """Half of the ring that a boss stands in. The front half has a bead for each level."""
    light, base, line = RINGS[level - 1]
    half = f"M-58 0 A58 13 0 0 {0 if front else 1} 58 0"
    band = [path(half, line=line, width=10), path(half, line=base, width=5.5)]
    if not front:
        return [haze(0, 0, 58, 13, light, 0.9), *band]
    places = [(bead - (level - 1) / 2) * 17 for bead in range(level)]
    return band + [disc(x, 13 * math.sqrt(1 - (x / 58) ** 2) - 2, 6, lit(WHITE, light, base), line, 2.2) for x in places]


def comet(colour, head):
    return [path("M-13 -16 Q0 -34 13 -16 L0 42 Z", down((0, colour, 0.95), (1, colour, 0))), group(head, y=-18)]


def draw():
    for kind in range(1, 6):
        frame(f"Cloud_{kind}", 42, *cloud(kind))
    frame("Cloud_5_blink", 42, *cloud(5, BLINKING))
    for name in ("Demand_45", "Element15_02"):
        frame(name, 44, star(0, 3, 39))
    for name, boss in (("Thunder_imp", thunder_imp), ("Star_eater", star_eater)):
        for mood in (RESTING, BLINKING, HURT, SHOUTING):
            frame(f"{name}_{mood}", 86, *boss(mood), high=80)
    for level in range(1, 6):
        frame(f"Boss_ring_back_{level}", 66, *ring(level, False), high=22)
        frame(f"Boss_ring_front_{level}", 66, *ring(level, True), high=22)
    frame("Shot_at_boss", 20, *comet(GOLD_LIGHT, star(0, 0, 14)), high=44)
    frame("Shot_of_boss", 20, *comet("#c9b4ff", disc(0, 0, 15, STORM, STORM_LINE, 3) + bolt(0, 0, 0.5)), high=44)
    # A marked rectangle: stretched to its size, with corners of 14.
    save("Element15_14", 44, 44, box(1.5, 1.5, 41, 41, 8, "#ffcf6e", opacity=0.8), box(1.5, 1.5, 41, 41, 8, line=GOLD_LIGHT, width=2.4))
