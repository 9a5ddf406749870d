"""The night sky of the star rewards, and the bamboo ladder that climbs into it."""
import math
import random

from board import frame
from hand import *
from items import sparkle, star_path
from logo import lotus

NIGHT = down((0, "#1b1f66"), (0.55, "#3b3f9e"), (1, "#9a72c8"))
BAMBOO, BAMBOO_LINE = across((0, "#e9f0a0"), (0.5, "#b9cf5a"), (1, "#86a23c")), "#4a5f22"

# The 17 rewards, in points from the middle of the window, y upwards. The layout Gui27.28 has a star on each.
CONSTELLATION = [(-104 + 13 * i, round(4 + 0.9 * i + 19 * math.sin(i * 0.86 - 1.6))) for i in range(17)]


def far_stars(count, wide, top, low):
    chance = random.Random(count)
    return [disc(chance.randint(-wide, wide), chance.randint(top, low), chance.choice((1.2, 1.6, 2.4)), WHITE, opacity=chance.choice((0.35, 0.55, 0.8))) for _ in range(count)]


def golden_frame(wide, high):
    return box(-wide, -high, 2 * wide, 2 * high, 26, "none", GOLD_LINE, 7) + box(-wide, -high, 2 * wide, 2 * high, 26, "none", GOLD, 3)


def sky_over_river():
    thread = "M" + " L".join(f"{2 * x} {-2 * y}" for x, y in CONSTELLATION)
    return [
        box(-246, -136, 492, 272, 26, NIGHT),
        *far_stars(60, 232, -124, 60),
        disc(-196, -92, 50, glow("#fff6c8", 0.6)),
        path("M-190 -114 C-224 -112 -226 -70 -192 -68 C-184 -68 -178 -72 -175 -77 C-200 -76 -206 -102 -190 -114 Z", GOLD_LIGHT),
        path("M-246 96 L-246 66 C-232 40 -208 44 -198 76 C-184 56 -160 62 -150 96 Z", "#3a3488"),
        path("M246 96 L246 44 C232 8 208 14 200 58 C186 30 156 36 146 78 L128 80 L120 52 L112 80 L92 96 Z", "#3a3488"),
        path("M-246 92 L246 92 L246 110 Q246 136 220 136 L-220 136 Q-246 136 -246 110 Z", down((0, "#6a7ad8"), (1, "#2c3590"))),
        path("M-150 104 L-104 104 M-40 118 L24 118 M70 104 L120 104", line=GOLD_LIGHT, width=3, opacity=0.5),
        *(oval(x, 120, 32, 8, LEAFY, LEAF_LINE, 2.4) + group(lotus(size, width=2), x=x, y=120) for x, size in ((-196, 30), (192, 26))),
        path(thread, line="#d9d4ff", width=2.6, opacity=0.55),
        golden_frame(246, 136),
    ]


def high_sky():
    return [
        box(-220, -410, 440, 820, 26, NIGHT),
        *far_stars(130, 206, -396, 380),
        *(sparkle(x, y, r, GOLD_LIGHT) for x, y, r in ((-184, -300, 10), (180, -150, 8), (-190, 60, 7), (186, 250, 10))),
    ]


def rails():
    """One row's length of the ladder; they join."""
    return [box(x - 8, -57, 16, 114, 0, BAMBOO) + path(f"M{x - 8} -57 L{x - 8} 57 M{x + 8} -57 L{x + 8} 57 M{x - 10} 50 L{x + 10} 50", line=BAMBOO_LINE, width=3) for x in (-110, 110)]


def rung(top, low, line):
    return [
        box(-194, -42, 388, 92, 26, "#14164a", opacity=0.35),
        box(-194, -48, 388, 92, 26, down((0, top), (1, low)), line, 5),
        disc(-146, -2, 38, WHITE, opacity=0.55),
    ]


def draw():
    frame("Stars_unlit", 16, path(star_path(12), "#6a6fd0", "#d9d4ff", 2.4))
    frame("Stars_window", 250, *sky_over_river(), high=140)
    frame("Stars_sky", 224, *high_sky(), high=414)
    frame("Stars_sky_frame", 224, golden_frame(220, 410), high=414)
    frame("Stars_rails", 130, *rails(), high=56)
    frame("Stars_rung", 200, *rung(PAPER, PAPER_SHADE, TEAK_LINE), high=52)
    frame("Stars_rung_full", 200, *rung(GOLD_LIGHT, GOLD, GOLD_LINE), high=52)
    frame("Stars_rung_locked", 200, *rung("#c9cdf0", "#9298cc", "#33377a"), high=52)
