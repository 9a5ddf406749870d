"""The heroes' equipment: a weapon, an armour and a jewel of each quality, from bamboo to gold; the tiles that tell the
quality, and the chest that a draw opens. Each is drawn around (0, 0), about 88 wide."""
import math

from board import frame
from cards import RARITY
from hand import *
from items import sparkle
from logo import lotus

SILVER = lit(WHITE, "#dfe9f2", "#a3b6c9")
SILVER_LINE = "#46586e"
BAMBOO, BAMBOO_LINE = lit("#f2f7b0", "#c5d86a", "#8fae45"), "#4d6423"
STRAW = lit("#fff3c4", "#f0cf82", "#d3a352")
SAPPHIRE, SAPPHIRE_LINE = lit("#bfe6ff", "#3f9bf0", "#2466cc"), "#16397f"
VIOLET, VIOLET_LINE = lit("#dcb0ff", "#a55cf0", "#8038d4"), "#46207f"
PINK = lit(LOTUS_LIGHT, LOTUS, LOTUS_DARK)


def cord(d, colour, line, width):
    """A thick line with an outline."""
    return path(d, line=line, width=width + 5) + path(d, line=colour, width=width)


def ring_of(count, r, start=0, sweep=360):
    """Places on a circle, clockwise from its top: x, y and the angle."""
    for i in range(count):
        angle = start + sweep * i / (count if sweep == 360 else count - 1)
        yield r * math.sin(math.radians(angle)), -r * math.cos(math.radians(angle)), angle


def bamboo_sword():
    return group(
        path("M-8 -34 L8 -52 L8 20 L-8 20 Z", BAMBOO, BAMBOO_LINE, 3.4),
        *(box(-10, y, 20, 5, 2.5, "#e6efa0", BAMBOO_LINE, 2.4) for y in (-24, -4)),
        path("M8 -20 Q22 -36 34 -26 Q24 -12 8 -20 Z", LEAFY, LEAF_LINE, 2.6),
        box(-6, 22, 12, 26, 5, STRAW, TEAK_LINE, 3),
        path("M-6 33 L6 30 M-6 41 L6 38", line=TEAK_DARK, width=2),
        box(-19, 16, 38, 9, 4.5, WOODEN, TEAK_LINE, 3),
        turn=42,
    )


def paddle():
    return group(
        box(-4.5, -10, 9, 56, 4, WOODEN, TEAK_LINE, 3),
        box(-13, 41, 26, 9, 4.5, WOODEN, TEAK_LINE, 3),
        path("M0 -54 C20 -48 22 -14 5 4 L-5 4 C-22 -14 -20 -48 0 -54 Z", WOODEN, TEAK_LINE, 3.4),
        group(lotus(15, width=1.4), y=-19),
        box(-7, 2, 14, 8, 3, CRIMSON, RED_LINE, 2.6),
        turn=42,
    )


def bow():
    return group(
        path("M-42 12 L0 26 L42 12", line=SILVER_LINE, width=2.4),
        cord("M-44 12 Q-34 12 -30 0 Q-22 -20 0 -20 Q22 -20 30 0 Q34 12 44 12", "#5db8f5", SAPPHIRE_LINE, 7),
        cord("M0 -32 L0 36", TEAK_LIGHT, TEAK_LINE, 2.4),
        path("M0 24 L10 34 L10 46 L0 38 L-10 46 L-10 34 Z", PINK, LOTUS_LINE, 2.6),
        path("M0 -54 Q14 -36 9 -30 Q0 -23 -9 -30 Q-14 -36 0 -54 Z", lit(WHITE, RIVER_LIGHT, RIVER), RIVER_LINE, 3),
        turn=42,
    )


def trident():
    return group(
        box(-4, -8, 8, 60, 4, VIOLET, VIOLET_LINE, 3),
        both("M2 -4 Q30 -4 25 -28 Q24 -36 28 -44 Q10 -36 14 -22 Q15 -14 2 -14 Z", SILVER, SILVER_LINE, 3),
        path("M0 -56 L9 -36 L5 -8 L-5 -8 L-9 -36 Z", SILVER, SILVER_LINE, 3),
        box(-11, -7, 22, 9, 4.5, GOLDEN, GOLD_LINE, 3),
        disc(0, 49, 6, GOLDEN, GOLD_LINE, 2.8),
        turn=42,
    ) + path("M-18 -38 L-34 -14 L-24 -14 L-30 4 L-10 -21 L-20 -21 L-10 -38 Z", GOLDEN, GOLD_LINE, 2.6)


def golden_sword():
    return group(
        path("M0 -56 Q17 -34 10 -12 Q7 0 10 14 L-10 14 Q-7 0 -10 -12 Q-17 -34 0 -56 Z", GOLDEN, GOLD_LINE, 3.4),
        path("M0 -42 L0 6", line="#fffbd8", width=3),
        box(-5, 20, 10, 24, 4, CRIMSON, RED_LINE, 3),
        disc(0, 47, 7, GOLDEN, GOLD_LINE, 3),
        group(lotus(27, width=2), y=26),
        turn=42,
    ) + sparkle(-20, -26, 11, line=GOLD_DARK) + sparkle(32, 10, 8, line=GOLD_DARK)


def palm_hat():
    return "".join([
        path("M-22 10 Q-18 40 0 36 Q18 40 22 10", line=RED_DARK, width=4),
        path("M-16 -28 Q0 -33 16 -28 Q24 -6 43 10 Q0 30 -43 10 Q-24 -6 -16 -28 Z", STRAW, TEAK_LINE, 3.4),
        path("M-9 -24 L-22 15 M0 -24 L0 19 M9 -24 L22 15", line=TEAK, width=1.8),
        cord("M-40 10 Q0 29 40 10", RED, RED_LINE, 2.6),
        oval(0, -28, 16, 5, "#fff3c4", TEAK_LINE, 2.8),
    ])


def leaf_shield():
    return "".join([
        path("M0 -24 L-9 -38 A39 39 0 1 0 9 -38 Z", LEAFY, LEAF_LINE, 3.6),
        *(path(f"M0 0 L{x:.1f} {y:.1f}", line=LEAF_LIGHT, width=2.4) for x, y, _ in ring_of(7, 31, 40, 280)),
        disc(0, 0, 11, WOODEN, TEAK_LINE, 3),
        path("M-22 -24 Q-13 -12 -18 -8 Q-27 -4 -28 -12 Q-28 -17 -22 -24 Z", lit(WHITE, RIVER_LIGHT, RIVER), RIVER_LINE, 2),
    ])


def cuirass(metal, line, trim, trim_line, *emblem, flare=0):
    """`flare` turns the shoulders' tips up."""
    return "".join([
        path("M-24 22 L24 22 L29 39 Q0 45 -29 39 Z", trim, trim_line, 3),
        path("M-13 -34 Q0 -20 13 -34 L28 -28 Q22 -4 26 4 L22 24 L-22 24 L-26 4 Q-22 -4 -28 -28 Z", metal, line, 3.4),
        both(f"M17 -33 Q32 -34 42 {-24 - flare} Q46 -14 40 -7 Q24 -10 17 -33 Z", metal, line, 3),
        box(-25, 18, 50, 9, 4, GOLDEN, GOLD_LINE, 2.8),
        *emblem,
    ])


def scale_shield():
    outline = "M0 -42 Q18 -30 35 -31 Q38 22 0 43 Q-38 22 -35 -31 Q-18 -30 0 -42 Z"
    rows = ((14, (0,)), (3, (-8, 8)), (-9, (-15, 0, 15)), (-20, (-8, 8)))
    scale = "M-8 -3 Q0 -6 8 -3 Q9 9 0 13 Q-9 9 -8 -3 Z"
    return "".join([
        path(outline, GOLDEN, GOLD_LINE, 3.4),
        group(path(outline, VIOLET, VIOLET_LINE, 3), scale=0.8),
        *(group(path(scale, lit("#d8fff0", "#4fdcc0", RIVER), RIVER_LINE, 2.2), x=x, y=y) for y, xs in rows for x in xs),
    ])


def sun():
    beams = (group(path("M-4 0 L0 -8 L4 0 Z", RED, RED_LINE, 1.4), x=x, y=y - 4, turn=turn) for x, y, turn in ring_of(8, 10))
    return *beams, disc(0, -4, 9, CRIMSON, RED_LINE, 2.4)


def shell_necklace():
    return "".join([
        cord("M-8 8 C-44 -10 -34 -40 0 -38 C34 -40 44 -10 8 8", "#f0cf82", TEAK_LINE, 1.6),
        *(disc(side * x, y, 5.5, SILVER, SILVER_LINE, 2.4) for side in (-1, 1) for x, y in ((17, 2), (26, -8))),
        path("M-7 5 L7 5 L7 11 Q28 20 22 32 Q16 39 11 37 Q6 44 0 41 Q-6 44 -11 37 Q-16 39 -22 32 Q-28 20 -7 11 Z", lit(WHITE, "#ffd9c4", "#f2a488"), "#93482f", 3),
        path("M-4 14 L-11 35 M0 14 L0 38 M4 14 L11 35", line="#d9805f", width=2),
    ])


def garland():
    white = lit(WHITE, WHITE, "#dfe6cf")
    return "".join([
        *(disc(x, y - 13, 7.5, white, LEAF_DARK, 2.4) for x, y, _ in ring_of(13, 23)),
        *(disc(side * x, y, 4.5, white, LEAF_DARK, 2.2) for side in (-1, 1) for x, y in ((6, 19), (10, 26))),
        *(group(path("M0 -6 Q11 2 6 10 Q0 13 -6 10 Q-11 2 0 -6 Z", CRIMSON, RED_LINE, 2.6), x=side * 13, y=32) for side in (-1, 1)),
        both("M0 10 Q10 -2 20 8 Q12 18 0 10 Z", LEAFY, LEAF_LINE, 2.4),
        disc(0, 10, 8, lit("#ffe08a", "#ffa51f", "#ec6a10"), GOLD_LINE, 2.6),
    ])


def sapphire_ring():
    return "".join([
        disc(0, 14, 24, line=SILVER_LINE, width=14),
        disc(0, 14, 24, line="#dfe9f2", width=8),
        box(-14, -16, 28, 11, 4, SILVER, SILVER_LINE, 3),
        path("M-13 -41 L13 -41 L24 -27 L0 -6 L-24 -27 Z", SAPPHIRE, SAPPHIRE_LINE, 3.2),
        path("M-22 -27 L22 -27 M-6 -39 L-9 -27 L0 -9 L9 -27 L6 -39", line="#bfe6ff", width=1.8),
        sparkle(22, -36, 9, line=SAPPHIRE_LINE),
    ])


def moon_pendant():
    return "".join([
        *(disc(side * (4 + i * 6), -21 - i * 4.5, 3.6, GOLDEN, GOLD_LINE, 2) for side in (-1, 1) for i in range(5)),
        path("M6 -17 A30 30 0 1 0 29 22 A23 23 0 0 1 6 -17 Z", lit(WHITE, "#fff6c8", "#f2cf6a"), GOLD_LINE, 3.4),
        path("M16 -10 L27 2 L16 14 L5 2 Z", VIOLET, VIOLET_LINE, 2.8),
        sparkle(34, -12, 7, line=VIOLET_LINE),
    ])


def spired_crown():
    return "".join([
        both("M24 34 Q44 32 40 2 Q34 14 24 16 Z", GOLDEN, GOLD_LINE, 3),
        path("M0 -47 L7 -18 L-7 -18 Z", GOLDEN, GOLD_LINE, 3),
        *(box(-w, y, 2 * w, 13, 6, GOLDEN, GOLD_LINE, 3) for w, y in ((10, -23), (16, -12), (22, -1))),
        path("M-28 12 Q0 4 28 12 L29 38 Q0 28 -29 38 Z", GOLDEN, GOLD_LINE, 3.2),
        *(disc(x, y, 3.4, CRIMSON, RED_LINE, 1.6) for x, y in ((0, -17), (-21, 27), (21, 27))),
        group(lotus(23, width=1.8), y=28),
        sparkle(-25, -24, 10, line=GOLD_DARK),
        sparkle(24, -32, 7, line=GOLD_DARK),
    ])


def chest(is_open, lacquer=lit("#ff9d8a", "#d8404f", "#a52645"), line=RED_LINE):
    if is_open:
        lid = path("M-36 -4 L-40 -30 Q0 -46 40 -30 L36 -4 Z", "#6d1733", GOLD_LINE, 3) + disc(0, -8, 44, glow("#fff6b0"))
        lid += oval(0, -2, 35, 7, "#fffbd8", GOLD_LINE, 2.4)
    else:
        lid = path("M-38 0 L-38 -10 Q-38 -30 -18 -30 L18 -30 Q38 -30 38 -10 L38 0 Z", lacquer, line, 3.2)
        lid += both("M19 -30 L27 -28 L28 0 L20 0 Z", GOLDEN, GOLD_LINE, 2.2)
    return [
        lid,
        box(-37, 0, 74, 34, 6, lacquer, line, 3.2),
        both("M20 0 L28 0 L28 34 L20 34 Z", GOLDEN, GOLD_LINE, 2.2),
        box(-40, -3, 80, 8, 4, GOLDEN, GOLD_LINE, 2.6),
        disc(0, 9, 13, GOLDEN, GOLD_LINE, 2.6),
        group(lotus(11, width=1), y=14),
    ]


def draw():
    series = {
        "weapon": (bamboo_sword(), paddle(), bow(), trident(), golden_sword()),
        "armour": (
            palm_hat(),
            leaf_shield(),
            cuirass(SILVER, SILVER_LINE, SAPPHIRE, SAPPHIRE_LINE, path("M0 -15 L9 -3 L0 10 L-9 -3 Z", SAPPHIRE, SAPPHIRE_LINE, 2.6)),
            scale_shield(),
            cuirass(GOLDEN, GOLD_LINE, CRIMSON, RED_LINE, *sun(), flare=18),
        ),
        "jewel": (shell_necklace(), garland(), sapphire_ring(), moon_pendant(), spired_crown()),
    }
    for slot, pictures in series.items():
        for quality, picture in enumerate(pictures, 1):
            frame(f"Equipment_{slot}_{quality}", 50, picture)
    for quality, (light, base, shade, line) in enumerate(RARITY, 1):
        frame(
            f"Equipment_quality_{quality}",
            60,
            box(-57, -57, 114, 114, 24, down((0, light), (0.5, base), (1, shade)), line, 3.6),
            box(-48, -48, 96, 96, 16, around((0, WHITE), (0.5, WHITE), (1, light), r=0.68), shade, 2.4),
        )
    frame("Equipment_chest", 48, *chest(False))
    frame("Equipment_chest_gold", 48, *chest(False, VIOLET, VIOLET_LINE))
    frame("Equipment_chest_open", 56, *chest(True))
