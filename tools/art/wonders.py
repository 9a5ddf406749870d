"""The stranger things of later levels: shells, cages, and river monsters.

Drawn around (0, 0) with two units a point, like everything on the board.
"""
from animals import ANIMALS, DELIGHTED, RESTING, eyes
from board import COLOURS, frame, frog, ice
from hand import *
from items import gift, lock, sparkle
from logo import lotus, petal
from names import figures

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


def bomb():
    """A fuse and a field for the countdown, over a piece."""
    return [
        path("M16 8 Q20 -4 30 -8", line="#5a3a1e", width=4),
        sparkle(31, -10, 9, "#ffe27a", GOLD_LINE),
        disc(15, 20, 17, lit("#7a86a0", "#48526e", "#2f3750"), "#1c2238", 3.2),
        oval(9, 12, 5, 3, WHITE, opacity=0.6, turn=-35),
    ]


def ice_storm(hits_left):
    return [
        *ice(3),
        disc(0, 6, 17, lit("#e6f0ff", "#7a9be8", "#4a62bc"), "#27386f", 3),
        path("M0 6 m-10 0 a10 10 0 1 1 8 9 a6 6 0 1 1 -2 -9", line=WHITE, width=3.2),
        *[disc(-12 + 12 * i, 29, 4, "#ffe27a" if i < hits_left else "#4f78b0", "#27386f", 1.6) for i in range(3)],
    ]


def flip_door(is_open):
    if is_open:
        return [
            box(-36, -36, 72, 72, 8, "#254f66", TEAK_LINE, 3),
            path("M-30 -8 Q-15 -16 0 -8 T30 -8 M-30 10 Q-15 2 0 10 T30 10", line="#9fe6f0", width=3.4),
            box(-36, -36, 11, 72, 4, WOODEN, TEAK_LINE, 2.4),
            box(25, -36, 11, 72, 4, WOODEN, TEAK_LINE, 2.4),
        ]
    return [
        box(-36, -36, 72, 72, 8, WOODEN, TEAK_LINE, 3.4),
        path("M-18 -35 L-18 35 M0 -35 L0 35 M18 -35 L18 35", line=TEAK_LINE, width=2.2),
        box(-34, -20, 68, 9, 3, GOLDEN, GOLD_LINE, 2),
        box(-34, 12, 68, 9, 3, GOLDEN, GOLD_LINE, 2),
        disc(0, 0, 6, "none", GOLD_LINE, 4),
    ]


def locking_door():
    """Points downwards; the game turns it."""
    return [
        box(-34, -34, 68, 68, 14, lit("#c9a8f0", "#8a5cc8", "#60389c"), "#33185e", 3.8),
        path("M-16 2 L-16 -16 L16 -16 L16 2 L26 2 L0 28 L-26 2 Z", GOLDEN, GOLD_LINE, 3),
        disc(0, -4, 6, GOLD_LINE),
    ]


def chains():
    """Over a locked piece."""
    links = "M-32 -32 L32 32 M32 -32 L-32 32"
    return [
        path(links, line=STONE_LINE, width=11),
        path(links, line="#cfd9de", width=6),
        path(
            "M-24 -24 L-20 -20 M-12 -12 L-8 -8 M12 12 L16 16 M24 24 L28 28 M24 -24 L20 -20 M12 -12 L8 -8 M-12 12 L-16 16 M-24 24 L-28 28",
            line=STONE_LINE,
            width=3,
        ),
        group(*lock(), y=3, scale=0.6),
    ]


# Roads and channels


def lane(bend):
    """A moving lane of woven bamboo that runs to the right; its bend turns down."""
    way = "M-37 0 Q0 0 0 37" if bend else "M-37 0 L37 0"
    marks = "M-33 -8 L-24 1 L-33 10 M-4 0 L-4 15 L-19 15" if bend else "M-26 -10 L-16 0 L-26 10 M-4 -10 L6 0 L-4 10 M18 -10 L28 0 L18 10"
    return (path(way, line=TEAK_LINE, width=70) + path(way, line="#d9b878", width=62) + path(way, line="#ecd29a", width=44)).replace(
        'stroke-linecap="round"', 'stroke-linecap="butt"'
    ) + path(marks, line="#a8783c", width=4.4)


# Monsters


def spirit_house():
    """A little shrine that takes in pieces of one colour; its sign stands in the doorway."""
    return [
        box(-6, 44, 12, 36, 3, WOODEN, TEAK_LINE, 3),
        box(-26, 76, 52, 9, 4, STONY, STONE_LINE, 2.6),
        box(-42, 36, 84, 11, 4, GOLDEN, GOLD_LINE, 2.8),
        box(-32, -18, 64, 55, 4, lit("#fff4d8", "#ffe0a0", "#eebb66"), GOLD_LINE, 3),
        box(-23, -10, 46, 45, 10, "#5b2f1c", GOLD_LINE, 2.4),
        path(
            "M-50 -14 C-34 -20 -22 -34 -14 -52 L14 -52 C22 -34 34 -20 50 -14 L44 -4 L-44 -4 Z",
            lit("#ff9f7e", "#e0634c", "#b84444"),
            "#5e1524",
            3.4,
        ),
        path("M-44 -9 L44 -9 M-26 -27 L26 -27", line=GOLD, width=3),
        path("M0 -52 L0 -74", line=GOLD_LINE, width=6),
        path("M0 -52 L0 -72", line=GOLD, width=3),
    ]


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
        "Bomb": (40, bomb()),
        "Road_badge": (22, [disc(0, 0, 19, CRIMSON, WHITE, 3)]),
        "Held_item": (22, [disc(0, 0, 20, PAPER, GOLD_LINE, 3), group(*gift(), scale=0.4)]),
        "Flip_open": (37, flip_door(True)),
        "Flip_shut": (37, flip_door(False)),
        "Locking_door": (38, locking_door()),
        "Chains": (40, chains()),
        "Bud": (40, bud()),
        "Pod": (42, pod()),
        "Lane": (37, [lane(False)]),
        "Lane_bend": (37, [lane(True)]),
        # What a stretch of levels is about.
        "Element21_22": (44, ice_storm(3)),
        "Demand_52": (44, [group(*spirit_house(), scale=0.48)]),
    }
    for left in (1, 2, 3):
        found |= {f"Ice_storm_{left}": (38, ice_storm(left))}
    found["Item_egg"] = (48, magic_egg())
    for colour in range(1, 7):
        found |= coloured_things(colour)
    return found


def coloured_things(colour):
    """What exists once in each of the six colours, most of it known by number."""
    light, base, shade, line = COLOURS[colour - 1]
    found = {
        f"Egg_{colour}": (38, egg(colour)),
        f"Element28_{8 + 2 * colour}": (28, [small(colour, 0.68)]),
        f"Element28_{9 + 2 * colour}": (28, [disc(0, 0, 26, glow(base, 0.9))]),
        f"Element16_{9 + colour}": (32, [small(colour, 0.74)]),
        f"Element16_{24 + colour}": (32, [small(colour, 0.74, DELIGHTED)]),
    }
    return found


def draw():
    for name, (size, picture) in things().items():
        frame(name, size, *picture)
    frame("Spirit_house", 60, *spirit_house(), high=90)
