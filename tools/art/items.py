"""What the player owns, wins and spends: boosters, coins, gold, energy, stars, gifts.

A booster of kind k is the item 110000000 + k and has the frame Item_k; some have an older name as well.
Things are drawn around (0, 0) with two units a point.
"""
import math

from animals import piece
from board import COLOURS, frame
from hand import *
from logo import lotus

SILVER = lit("#ffffff", "#d5e0ea", "#9db0c4")
SILVER_LINE = "#46586e"
DIGITS = {"+": "M-6 0 L6 0 M0 -6 L0 6", "1": "M-4 -6 L1 -10 L1 10", "5": "M6 -10 L-4 -10 L-5 -1 C2 -4 8 -1 7 4 C6 10 -2 11 -6 7"}


def plus(number, x, y, line, size=1.0):
    """A written +1 or +5."""

    def stroke(colour, width):
        return group(path(DIGITS["+"], line=colour, width=width), x=x - 11 * size, y=y, scale=size) + group(
            path(DIGITS[number], line=colour, width=width), x=x + 9 * size, y=y, scale=size
        )

    return stroke(line, 11) + stroke(WHITE, 5.4)


def sparkle(x, y, r, colour=WHITE, line=None):
    """A star with four thin rays."""
    n = r * 0.22
    return path(
        f"M{x} {y - r} Q{x + n:.1f} {y - n:.1f} {x + r} {y} Q{x + n:.1f} {y + n:.1f} {x} {y + r}"
        f" Q{x - n:.1f} {y + n:.1f} {x - r} {y} Q{x - n:.1f} {y - n:.1f} {x} {y - r} Z",
        colour,
        line,
        1.4,
    )


def star_path(r, inner=0.52, points=5):
    corners = []
    for i in range(points * 2):
        a, reach = i * math.pi / points, r if i % 2 == 0 else r * inner
        corners.append(f"{reach * math.sin(a):.1f} {-reach * math.cos(a):.1f}")
    return "M" + " L".join(corners) + " Z"


def star(r, full=True):
    """A plump gold star, or the hollow where one will sit."""
    d = star_path(r)
    if not full:
        return [path(d, "#4a2c22", "#2f1a16", r * 0.36), path(d, down((0, "#5c3a2c"), (1, "#7a5038")), "#5c3a2c", r * 0.14)]
    return [
        path(d, GOLD_LINE, GOLD_LINE, r * 0.42),
        path(d, down((0, "#fff3a0"), (0.5, "#ffd033"), (1, "#ffa92a")), "#ffc52e", r * 0.2),
        path(
            f"M{-r * 0.5:.1f} {-r * 0.26:.1f} L{-r * 0.14:.1f} {-r * 0.34:.1f} L0 {-r * 0.78:.1f}",
            line="#fffbe0",
            width=r * 0.13,
            opacity=0.9,
        ),
    ]


def saucer():
    """The booster that the code calls the hammer: it beams up whatever lies below it."""
    return [
        group(
            path("M-13 8 L13 8 L25 36 Q0 46 -25 36 Z", down((0, "#fff8c4"), (1, "#ffd84a")), "#e8a520", 2, opacity=0.9),
            oval(0, 10, 17, 8, GOLDEN, GOLD_LINE, 3),
            oval(0, -3, 40, 15, lit("#ffc2dc", "#f0609c", "#b82c6c"), LOTUS_LINE, 3.6),
            path("M-20 -10 C-21 -42 21 -42 20 -10 Q0 -1 -20 -10 Z", lit("#e6fdff", "#6fdcec", "#2fa0c8"), RIVER_LINE, 3.4),
            path("M-12 -18 Q-10 -26 -2 -28", line=WHITE, width=3.4, opacity=0.9),
            *(disc(x, y, 3.6, "#fff3a0", GOLD_LINE, 1.4) for x, y in ((-28, -2), (-11, 4), (11, 4), (28, -2))),
            sparkle(0, 30, 8),
            turn=-10,
            y=-2,
        ),
        sparkle(34, -30, 7, "#fff3b0", GOLD_LINE),
    ]


def reshuffle():
    ring = "M-25 -9 A27 27 0 0 1 20 -18"
    head = "M30 -30 L27 -6 L8 -18 Z"
    half = (
        path(ring, line=RIVER_LINE, width=16)
        + path(head, RIVER_LINE, RIVER_LINE, 6)
        + path(ring, line="#5fdbe4", width=9.5)
        + path(head, "#5fdbe4")
    )
    other = half.replace(RIVER_LINE, LOTUS_LINE).replace("#5fdbe4", LOTUS)
    return [half, group(other, turn=180), group(lotus(19, width=1.6), y=8)]


def wand():
    return [
        disc(12, -13, 32, glow("#ffe6f4", 0.95)),
        group(
            box(-4, -10, 8, 54, 4, lit("#c59bff", "#8c52d8", "#6432ac"), "#3b1a72", 3.2),
            box(-5, 8, 10, 5, 2, GOLDEN, GOLD_LINE, 2),
            box(-5, 34, 10, 9, 3, GOLDEN, GOLD_LINE, 2),
            turn=40,
            x=6,
            y=-6,
        ),
        group(lotus(33, width=2.2), x=16, y=-4, turn=40),
        sparkle(-20, -22, 10, "#fff3a0", GOLD_LINE),
        sparkle(35, 20, 8, "#fff3a0", GOLD_LINE),
        sparkle(-32, 2, 6, WHITE),
    ]


def free_swap():
    """Two animals, and a straight arrow between them."""
    arrow = "M-36 0 L-18 -16 L-18 -6 L18 -6 L18 -16 L36 0 L18 16 L18 6 L-18 6 L-18 16 Z"
    return [
        piece("A", x=-19, y=-14, scale=1.25),
        piece("B", x=20, y=-14, scale=1.25),
        group(path(arrow, down((0, GREEN_LIGHT), (1, GREEN)), GREEN_LINE, 3.4), y=19),
    ]


def moves(number="5"):
    """More moves: a lotus leaf to step on."""
    return [
        disc(0, 0, 37, lit(GREEN_LIGHT, GREEN, GREEN_DARK), GREEN_LINE, 3.6),
        path("M0 0 L-7 37 L8 37 Z", GREEN_LINE),
        path("M0 0 L-30 -10 M0 0 L-16 -29 M0 0 L16 -29 M0 0 L30 -10 M0 0 L-25 20 M0 0 L25 20", line="#d4f79a", width=2.2, opacity=0.7),
        plus(number, 1, 1, "#17502c", 1.35),
    ]


def back():
    d = "M-14 -24 L-32 -8 L-14 9 L-14 -1 C8 -2 18 4 14 22 C32 4 20 -18 -14 -16 Z"
    return [disc(0, 0, 36, lit("#ffe1a8", "#f0ad55", "#cf7f30"), TEAK_LINE, 3.4), path(d, WHITE, TEAK_LINE, 3)]


def funnel():
    """More time: sand runs from one funnel into another."""
    brass = lit("#fff0b0", "#e8b24a", "#b57a22")
    return [
        path("M-22 -30 Q-22 -8 -4 0 Q-22 8 -22 30 L22 30 Q22 8 4 0 Q22 -8 22 -30 Z", "#d8f3ff", "#2f6f95", 3.4),
        path("M-15 -17 Q-10 -7 -1.5 -3 L-1.5 13 Q-15 18 -18 28 L18 28 Q15 18 1.5 13 L1.5 -3 Q10 -7 15 -17 Z", "#ffb52e"),
        oval(0, -33, 29, 6.5, brass, GOLD_LINE, 3.4),
        oval(0, 33, 29, 6.5, brass, GOLD_LINE, 3.4),
    ]


def power_magic():
    """A star that turns everything around it to stripes."""
    rays = "".join(
        group(path("M-6 -20 L0 -42 L6 -20 Z", down((0, COLOURS[i % 6][0]), (1, COLOURS[i % 6][1])), COLOURS[i % 6][3], 2.4), turn=i * 45)
        for i in range(8)
    )
    return [
        disc(0, 0, 44, glow("#fff3b0", 0.9)),
        rays,
        disc(0, 0, 24, lit("#a8f3ff", "#3aa4ea", "#2b62c2"), "#183a80", 3.4),
        group(*star(13)),
        oval(-10, -13, 6, 3.2, WHITE, opacity=0.75, turn=-35),
    ]


def energy_cell(charge):
    """A glass flask that the boosters of a week fill with lightning: 0 empty, 1 filling, 2 full."""
    line = "#2c2468"
    bolt = "M6 -17 L-13 8 L-2 8 L-6 28 L14 1 L3 1 Z"
    glass = lit("#f08cff", "#a23cf0", "#6a28c8") if charge == 2 else lit(WHITE, "#dde6f6", "#b4c0e0")
    return [
        disc(0, 4, 44, glow("#ffe95a", 1)) if charge == 2 else "",
        box(-10, -36, 20, 16, 4, GOLDEN, GOLD_LINE, 3),
        disc(0, 5, 30, glass, line, 3.8),
        path("M-28 5 Q-14 -2 0 5 T28 5 C28 42 -28 42 -28 5 Z", down((0, "#d070ff"), (1, "#7a2cd8"))) if charge == 1 else "",
        path(bolt, down((0, "#fffbd0"), (1, "#ffd21e")) if charge else "#9aa6c8", GOLD_LINE if charge else "#6a76a4", 2.4),
        path("M-21 -3 Q-18 -14 -8 -18", line=WHITE, width=3.6, opacity=0.9),
        sparkle(30, -22, 10, "#fff3a0", GOLD_LINE) + sparkle(-32, 26, 7, "#fff3a0", GOLD_LINE) if charge == 2 else "",
    ]


def flame(size=1.0):
    """Energy: the flame of a lantern."""
    return group(
        path(
            "M2 -38 C6 -22 25 -14 23 8 C22 25 11 33 0 33 C-12 33 -23 25 -23 9 C-23 -2 -16 -7 -14 -17 C-8 -14 -6 -9 -6 -5 C1 -13 4 -24 2 -38 Z",
            lit("#ffe66b", "#ff9a26", "#f2602a"),
            "#8c2a14",
            3.8,
        ),
        path("M1 -6 C4 2 13 6 12 16 C11 25 6 28 0 28 C-7 28 -12 24 -12 16 C-12 10 -8 8 -7 4 C-4 6 -3 8 -3 9 C0 5 1 0 1 -6 Z", "#fff2a0"),
        scale=size,
    )


def energy(mark=None):
    if mark is None:
        return [disc(0, 2, 44, glow("#ffc95a", 0.95)), group(lotus(36, width=2.2), y=38), flame(0.92)]
    return [disc(0, 0, 42, glow("#ffc95a", 0.85)), flame(0.98), plus(mark, 9, 23, "#7a2410", 1.05)]


def coin(r=30):
    """Silver money with a lotus."""
    return [
        disc(0, 0, r, SILVER, SILVER_LINE, r * 0.12),
        disc(0, 0, r * 0.74, "none", "#8ba0b6", r * 0.07),
        group(lotus(r * 0.8, colours=("#f3f8fc", "#c5d3e0", "#93a8bd"), line=SILVER_LINE, width=r * 0.055), y=r * 0.4),
        path(
            f"M{-r * 0.66:.1f} {-r * 0.38:.1f} Q{-r * 0.5:.1f} {-r * 0.66:.1f} {-r * 0.2:.1f} {-r * 0.78:.1f}", line=WHITE, width=r * 0.11
        ),
    ]


def ingot():
    """A gold ingot in the shape of a little boat."""
    return [
        path(
            "M-36 -6 C-26 -2 -18 -6 -15 -14 C-8 -24 8 -24 15 -14 C18 -6 26 -2 36 -6 C36 14 24 25 0 25 C-24 25 -36 14 -36 -6 Z",
            lit("#fff8b8", "#ffce38", "#f59a18"),
            GOLD_LINE,
            3.6,
        ),
        path("M-15 -14 C-8 -4 8 -4 15 -14 C8 -24 -8 -24 -15 -14 Z", "#fff6b0", GOLD_LINE, 2.2),
        path("M-27 7 C-20 15 -12 18 -4 19", line="#fffbd8", width=3.4),
        sparkle(22, -18, 9),
    ]


def chest():
    return [
        path("M-34 -4 C-34 -28 -22 -30 0 -30 C22 -30 34 -28 34 -4 Z", WOODEN, TEAK_LINE, 3.6),
        box(-34, -4, 68, 34, 5, WOODEN, TEAK_LINE, 3.6),
        path("M-22 -29 L-22 30 M22 -29 L22 30", line=GOLD_LINE, width=9),
        path("M-22 -28 L-22 29 M22 -28 L22 29", line=GOLD, width=5),
        path("M-34 -4 L34 -4", line=GOLD_LINE, width=7),
        path("M-33 -4 L33 -4", line=GOLD_LIGHT, width=3),
        box(-8, -12, 16, 18, 4, GOLDEN, GOLD_LINE, 2.6),
        disc(0, -4, 2.6, GOLD_LINE),
    ]


def gift():
    return [
        box(-29, -8, 58, 40, 6, lit("#ffc2dc", LOTUS, LOTUS_DARK), LOTUS_LINE, 3.4),
        box(-34, -20, 68, 16, 5, lit("#ffd6e6", "#ff9cc2", LOTUS_DARK), LOTUS_LINE, 3.4),
        box(-6, -20, 12, 52, 1, GOLDEN, GOLD_LINE, 2.2),
        both("M0 -20 C-6 -38 -28 -40 -24 -27 C-21 -20 -8 -19 0 -20 Z", GOLDEN, GOLD_LINE, 2.6),
    ]


def heart():
    return [
        path("M0 30 C-44 4 -32 -32 -10 -27 C-4 -26 -1 -21 0 -17 C1 -21 4 -26 10 -27 C32 -32 44 4 0 30 Z", CRIMSON, RED_LINE, 3.8),
        oval(-15, -14, 6, 4, WHITE, opacity=0.75, turn=-35),
    ]


def lock():
    return [
        path("M-15 -4 L-15 -16 C-15 -36 15 -36 15 -16 L15 -4", line=STONE_LINE, width=13),
        path("M-15 -4 L-15 -16 C-15 -36 15 -36 15 -16 L15 -4", line=STONE_LIGHT, width=6.4),
        box(-25, -7, 50, 39, 10, lit("#ffe08a", "#f5b02e", "#d8801c"), GOLD_LINE, 3.6),
        disc(0, 8, 5.4, GOLD_LINE),
        path("M-2.6 10 L2.6 10 L4 22 L-4 22 Z", GOLD_LINE),
        path("M-18 0 L10 0", line="#fff3c0", width=3, opacity=0.8),
    ]


def clock():
    return [
        disc(0, 2, 31, GOLDEN, GOLD_LINE, 3.6),
        disc(0, 2, 22, "#fffbee", GOLD_LINE, 2.4),
        path("M0 2 L0 -12 M0 2 L10 8", line=GOLD_LINE, width=4.4),
        box(-6, -36, 12, 8, 3, GOLDEN, GOLD_LINE, 2.4),
    ]


def crown(metal=GOLDEN, line=GOLD_LINE):
    return [
        path("M-32 20 L-36 -14 L-17 0 L0 -27 L17 0 L36 -14 L32 20 Z", metal, line, 3.6),
        box(-32, 15, 64, 11, 4, metal, line, 3),
        disc(0, 4, 5, RED, RED_LINE, 1.8),
        "".join(disc(x, y, 4.4, "#fff6c0", line, 2) for x, y in ((-36, -16), (0, -30), (36, -16))),
    ]


def draw():
    kinds = {
        1: (funnel(), "Item01"),
        2: (reshuffle(), "Item02", "Item10"),
        3: (saucer(), "Item03"),
        4: (back(),),
        5: (wand(), "Item14"),
        6: (free_swap(), "Item06"),
        7: (moves(), "Item04"),
        8: (energy("1"), "Item11"),
        9: (energy("5"), "Item12"),
        10: (energy(), "Item13"),
        11: (power_magic(), "Item18"),
    }
    for kind, (picture, *names) in kinds.items():
        for name in (f"Item_{kind}", *names):
            frame(name, 48, *picture)
    for name, size, picture in (
        ("Coin", 26, coin(23)),
        ("Gold", 26, [group(*ingot(), scale=0.7, y=-1)]),
        ("Energy", 26, [group(flame(), scale=0.66, y=1)]),
        (
            "Item15",
            48,
            [
                disc(0, 0, 44, glow("#fff0a0", 0.8)),
                group(*ingot(), x=-10, y=12, scale=0.72),
                group(*ingot(), x=11, y=13, scale=0.72),
                group(*ingot(), y=-9, scale=0.78),
            ],
        ),
        ("Item16", 48, [group(*coin(20), x=-17, y=14), group(*coin(20), x=18, y=12), group(*coin(25), y=-9)]),
        ("Item17", 48, chest()),
        ("Item40", 48, gift()),
        ("Heart", 40, heart()),
        ("Lock", 40, lock()),
        ("Clock", 40, clock()),
        ("Crown", 44, crown()),
        ("Star", 32, star(22)),
        ("Star_empty", 32, star(22, False)),
        ("Star_big", 84, star(60)),
        ("Star_big_empty", 84, star(60, False)),
        ("Star_small", 16, star(10.5)),
        ("Star_small_empty", 16, star(10.5, False)),
    ):
        frame(name, size, *picture)
