"""The stranger things of later levels: shells, cages, and river monsters.

Drawn around (0, 0) with two units a point, like everything on the board.
"""
from animals import ANIMALS, DELIGHTED, RESTING
from board import COLOURS, frame
from hand import *
from items import gift, sparkle
from logo import lotus, petal

LETTERS = "ABCDEF"


def small(colour, size, mood=RESTING, y=0.0):
    """The animal of a colour, 1 to 6, as part of something else."""
    return group(*ANIMALS[LETTERS[colour - 1]](mood), scale=size, y=y)


# Things around a piece


def egg(colour):
    light, base, shade, line = COLOURS[colour - 1]
    return [
        path(
            "M0 -36 C20 -36 32 -8 31 8 C30 26 16 36 0 36 C-16 36 -30 26 -31 8 C-32 -8 -20 -36 0 -36 Z", lit(WHITE, light, base), line, 3.8
        ),
        path("M-30 4 L-18 -6 L-8 5 L2 -6 L12 5 L22 -6 L30 4", line=base, width=5),
        disc(-12, 20, 4, base),
        disc(8, 23, 5, base),
        disc(6, -20, 4, base),
        oval(-13, -19, 7, 4, WHITE, opacity=0.8, turn=-45),
    ]


def magic_egg():
    """The egg as it is sold: golden, with a jewel for each kind of animal."""
    shell = "M0 -41 C23 -41 36 -9 35 9 C34 30 18 41 0 41 C-18 41 -34 30 -35 9 C-36 -9 -23 -41 0 -41 Z"
    jewels = ((-15, -13, 1), (0, -25, 2), (15, -13, 4), (-17, 23, 6), (0, 29, 4), (17, 23, 1))
    return [
        path(shell, lit(WHITE, GOLD_LIGHT, GOLD), TEAK_LINE, 4),
        path("M-32 9 L-21 0 L-10 11 L0 0 L10 11 L21 0 L32 9", line="#e0559a", width=6),
        *(disc(x, y, 5.5, COLOURS[colour - 1][1], COLOURS[colour - 1][3], 1.6) for x, y, colour in jewels),
        sparkle(32, -30, 13, WHITE, GOLD_DARK),
        sparkle(-37, 31, 9, WHITE, GOLD_DARK),
    ]


# Roads and channels


def lane(bend):
    """The boat's way over the pieces: arrows to the right, and a bend that is passed in both directions."""
    marks = "M-24 0 Q0 0 0 24" if bend else "M-26 -10 L-16 0 L-26 10 M-4 -10 L6 0 L-4 10 M18 -10 L28 0 L18 10"
    return path(marks, line=TEAK_LINE, width=10) + path(marks, line=GOLD_LIGHT, width=5)


# Monsters


def pod():
    """Three lotus buds make one golden pod."""
    seeds = "".join(disc(x, -20 + abs(x) * 0.12, 2, LEAF_LINE) for x in (-11, -4, 4, 11))
    return [
        disc(0, -2, 38, glow("#ffe98a", 0.9)),
        path("M-18 -20 Q0 -31 18 -20 L10 8 L-10 8 Z", lit("#d6f09a", "#9bd05a", "#6aa63c"), LEAF_LINE, 2.6),
        seeds,
        group(lotus(42, colours=("#fffbe0", "#ffe07a", "#f5a82a"), line=GOLD_LINE, width=2.8), y=30),
    ]


def bud():
    return [
        path("M0 10 L0 36", line=LEAF_LINE, width=9),
        path("M0 10 L0 35", line=LEAF, width=5),
        path("M0 24 C8 14 24 14 30 22 C22 32 8 32 0 26 Z", LEAFY, LEAF_LINE, 2.8),
        group(petal(44, 17, -20, width=3), petal(44, 17, 20, width=3), petal(48, 18, 0, width=3), y=18),
    ]


def things():
    """Frame name -> (size, picture)."""
    found = {
        "Road_badge": (22, [disc(0, 0, 19, CRIMSON, WHITE, 3)]),
        "Held_item": (22, [disc(0, 0, 20, PAPER, GOLD_LINE, 3), group(*gift(), scale=0.4)]),
        "Bud": (40, bud()),
        "Pod": (42, pod()),
        "Lane": (37, [lane(False)]),
        "Lane_bend": (37, [lane(True)]),
        # What a stretch of levels is about.
    }
    found["Item_egg"] = (48, magic_egg())
    for colour in range(1, 7):
        found |= coloured_things(colour)
    return found


def coloured_things(colour):
    """What exists once in each of the six colours, most of it known by number."""
    light, base, shade, line = COLOURS[colour - 1]
    found = {
        f"Egg_{colour}": (38, egg(colour)),
        f"Element16_{9 + colour}": (32, [small(colour, 0.74)]),
        f"Element16_{24 + colour}": (32, [small(colour, 0.74, DELIGHTED)]),
    }
    return found


def draw():
    for name, (size, picture) in things().items():
        frame(name, size, *picture)
