"""The monster road: a bridge of planks from a crabs' burrow to a heart, and those who march over it.

Drawn around (0, 0) at two units a point. Crabs are put together in their layout, so that claws and eyes move.
"""
from animals import BLINKING, PUPIL, RESTING, blush, eyes, mouth, shine
from board import frame
from hand import *

# Light, base, shade and outline, in the order of the six animals.
SHELLS = [
    ("#8fd4ff", "#2f92ee", "#1f6cc8", "#153a78"),
    ("#ffb060", "#fb7414", "#d8540c", "#74260a"),
    ("#fff59a", "#ffd61f", "#eda80e", "#7d4a05"),
    ("#a6ee7c", "#3fb83c", "#238c34", "#14522a"),
    ("#ffffff", "#f4eef6", "#cfc2da", "#57445f"),
    ("#d3a0ff", "#9a4cea", "#7632c8", "#401a7a"),
]
PLANKS = ("#c98d52", "#b97b44", "#c2854b", "#b0723e")
ROPE = "#f3dfb4"
COPPER, COPPER_LIGHT, COPPER_LINE = lit("#ffd0a8", "#f5823e", "#c9501f"), "#ffe8d2", "#7a2e12"


def shell(light, base, shade, line):
    return [
        both("M-7 -16 L-9 -27", line=line, width=7),
        both("M-7 -16 L-9 -27", line=base, width=3),
        path("M0 -20 C16 -20 24 -14 31 -9 L26 -4 C30 14 18 26 0 26 C-18 26 -30 14 -26 -4 L-31 -9 C-24 -14 -16 -20 0 -20 Z", lit(light, base, shade), line, 4),
        shine(-17, -12, 4.5, 2.2),
    ]


def claw(light, base, shade, line):
    """The left one; it swings about its lower end."""
    return [
        path("M4 14 L0 4", line=line, width=8),
        path("M4 14 L0 4", line=shade, width=3.4),
        path("M0 8 C-12 7 -12 -9 -4 -15 L0 -4 L6 -13 C12 -6 10 7 0 8 Z", lit(light, base, shade), line, 3.2),
    ]


def legs(_light, _base, shade, line):
    ways = ("M-18 -6 L-30 -3 L-33 6", "M-14 0 L-24 4 L-25 11")
    return [both(way, line=colour, width=width) for colour, width in ((line, 7), (shade, 3)) for way in ways]


def stalk_eyes(shut=False):
    whites = "".join(disc(side * 9, 0, 8, WHITE, PUPIL, 1.8) for side in (-1, 1))
    return [whites, both("M-14 0 Q-9 4 -4 0", line=PUPIL, width=2.6) if shut else ""]


def pupils():
    return ["".join(disc(side * 9, 0, 3.7, PUPIL) + disc(side * 9 - 1.2, -1.3, 1.2, WHITE) for side in (-1, 1))]


def brows():
    return [both("M-15 -3.5 L-4 0.5", line=PUPIL, width=2.8)]


def armour():
    rim = "M-26 -3 C-30 14 -18 26 0 26 C18 26 30 14 26 -3"
    rivets = "".join(disc(x, y, 1.7, STONE_LINE) for x, y in ((-26, 3), (-21, 17), (-8, 25), (8, 25), (21, 17), (26, 3)))
    return [path(rim, line=STONE_LINE, width=10), path(rim, line=STONE_LIGHT, width=5.6), rivets]


def coin(r, *crest):
    """The road's own money: copper, unlike the purse's silver."""
    return [
        disc(0, 0, r, COPPER, COPPER_LINE, r * 0.12),
        disc(0, 0, r * 0.8, COPPER_LIGHT, "#b84e1c", r * 0.06),
        *crest,
        shine(-r * 0.6, -r * 0.62, r * 0.19, r * 0.08, -45),
    ]


def crest():
    """A crab that can be told from the purse's lotus at the size of a letter."""
    return [
        both("M-13 6 L-25 3 M-12 11 L-23 14", line=COPPER_LINE, width=4),
        both("M-13 0 L-19 -8", line=COPPER_LINE, width=5),
        both("M-18 -5 C-28 -9 -26 -22 -15 -23 L-18 -14 L-9 -17 C-7 -9 -11 -4 -18 -5 Z", COPPER_LINE),
        oval(0, 6, 16, 11.5, COPPER_LINE),
        both("M-5 -2 L-5 -7", line=COPPER_LINE, width=4),
        disc(-5, 4, 2, COPPER_LIGHT),
        disc(5, 4, 2, COPPER_LIGHT),
    ]


def shoe():
    return [oval(0, 0, 8, 5, CRIMSON, RED_LINE, 2.6)]


def rope(way):
    return path(way, line=TEAK_LINE, width=6) + path(way, line=ROPE, width=2.8)


def straight():
    boards = [box(-37 + 18.5 * i, -34, 18.5, 68, 2, PLANKS[i], TEAK_LINE, 1.6) for i in range(4)]
    grain = [path(f"M{-30 + 18.5 * i} {-20 + 9 * (i % 3)} l0 22", line=TEAK_DARK, width=1.2, opacity=0.5) for i in range(4)]
    return [*boards, *grain, rope("M-40 -33 L40 -33"), rope("M-40 33 L40 33")]


def bend():
    """Open to the right and downwards; its planks fan out from that corner."""
    rim = ("37 -34", "6 -34", "-34 -34", "-34 6", "-34 37")
    boards = [path(f"M36 36 L{rim[i]} L{rim[i + 1]} Z", PLANKS[i], TEAK_LINE, 1.6) for i in range(4)]
    posts = [disc(at, at, r, WOODEN, TEAK_LINE, 2) for at, r in ((-31, 5), (33, 4))]
    return [*boards, rope("M40 -33 L-33 -33 L-33 40"), *posts]


def burrow():
    """An arch of stones that opens to the right."""
    stones = ((4, -37, 9), (-5, -25, 10), (-9, -9, 10), (-9, 9, 10), (-5, 25, 10), (4, 37, 9))
    return [
        path("M14 -34 C-16 -34 -16 34 14 34 Z", across((0, "#1a0f24"), (0.55, "#1a0f24", 0.9), (1, "#1a0f24", 0))),
        *(oval(x, y, r * 0.85, r, STONY, STONE_LINE, 2.6) for x, y, r in stones),
        *(oval(x, y, 7, 3.6, LEAFY, LEAF_LINE, 1.8, turn=turn) for x, y, turn in ((-8, -35, 30), (-14, 20, -20))),
    ]


HEART = "M0 30 C-44 4 -32 -32 -10 -27 C-4 -26 -1 -21 0 -17 C1 -21 4 -26 10 -27 C32 -32 44 4 0 30 Z"


def heart(mood):
    return [path(HEART, CRIMSON, RED_LINE, 3.8), shine(-17, -17, 5, 3), eyes(mood, 10, -4, 6), blush(18, 5, "#ffd6e4"), mouth(mood, 8, 4, RED_LINE)]


def broken_heart():
    return [
        path(HEART, lit("#d9c4d0", "#a98a9e", "#85667e"), "#4a2f48", 3.8),
        path("M0 -17 L-4 -9 L3 -3 L-2 4", line="#4a2f48", width=2.6),
        eyes(BLINKING, 13, -4, 5.5),
        path("M-5 14 Q0 9 5 14", line="#4a2f48", width=2.4),
        path("M-16 2 C-22 10 -18 14 -16 14 C-13 14 -10 10 -16 2 Z", RIVER_LIGHT, RIVER_LINE, 1.4),
    ]


def lily_pad():
    return [oval(0, 0, 44, 15, LEAFY, LEAF_LINE, 3), both("M-6 0 L-32 5", line=LEAF_DARK, width=1.6)]


def draw():
    for number, colours in enumerate(SHELLS, 1):
        frame(f"Crab_{number}", 36, *shell(*colours))
        frame(f"Crab_claw_{number}", 20, *claw(*colours))
        frame(f"Crab_legs_{number}", 38, *legs(*colours), high=16)
    for name, width, height, shapes in (
        ("Crab_eyes", 20, 10, stalk_eyes()),
        ("Crab_eyes_shut", 20, 10, stalk_eyes(shut=True)),
        ("Crab_pupils", 16, 6, pupils()),
        ("Crab_brows", 20, 8, brows()),
        ("Crab_armour", 36, 36, armour()),
        ("Road_coin", 36, 36, coin(32)),
        ("Road_coin_shoe", 10, 8, shoe()),
        ("Planks_straight", 37, 37, straight()),
        ("Planks_bend", 37, 37, bend()),
        ("Road_burrow", 24, 50, burrow()),
        ("Road_heart", 36, 36, heart(RESTING)),
        ("Road_heart_blink", 36, 36, heart(BLINKING)),
        ("Road_heart_broken", 36, 36, broken_heart()),
        ("Road_pad", 48, 18, lily_pad()),
    ):
        frame(name, width, *shapes, high=height)
