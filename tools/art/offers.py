"""The windows at the top of popups: the golden frame, and the quiet river with a boat for notices and empty lists."""
from board import frame
from hand import *
from items import chest, crown, ingot, sparkle
from logo import lotus

WIDE, HIGH = 250, 112

MORNING = ("#8fdcf5", "#e6fbe9", "#7fc9a8", RIVER_LIGHT, RIVER)
BLOSSOM = ("#ff9cc0", "#fff0dc", "#e58fb0", RIVER_LIGHT, RIVER)
EVENING = ("#4b3596", "#f09ac0", "#6a4aa8", "#7d8fe0", "#3d4aa0")


def river(colours):
    """The water between its hills at some hour of the day."""
    top, horizon, hills, shallow, deep = colours
    return [
        box(-246, -108, 492, 216, 26, down((0, top), (0.7, horizon))),
        path("M-246 50 L-246 0 C-236 -56 -200 -60 -188 -8 C-176 -34 -150 -30 -138 20 L-110 50 Z", hills, opacity=0.7),
        path("M246 50 L246 -10 C232 -44 212 -40 202 -2 C190 -70 152 -62 140 14 L112 50 Z", hills, opacity=0.7),
        path("M-246 46 L246 46 L246 82 Q246 108 220 108 L-220 108 Q-246 108 -246 82 Z", down((0, shallow), (1, deep))),
    ]


def golden_frame(name, *shapes):
    rim = (box(-246, -108, 492, 216, 26, "none", colour, width) for colour, width in ((GOLD_LINE, 8), (GOLD, 3)))
    frame(name, WIDE, *shapes, *rim, high=HIGH)


def window(name, colours, *goods):
    """A boat's place on the quiet river, for notices and empty lists."""
    golden_frame(
        name,
        *river(colours),
        haze(0, -6, 170, 100, "#fffbe0", 0.95),
        path("M-226 62 L-190 62 M170 60 L214 60 M-160 98 L-120 98 M110 98 L150 98", line=WHITE, width=3, opacity=0.55),
        *(oval(x, 88, 34, 9, LEAFY, LEAF_LINE, 2.4) + group(lotus(size, width=2), x=x, y=88) for x, size in ((-196, 34), (200, 28))),
        *goods,
        *(sparkle(x, y, r) for x, y, r in ((-128, -66, 12), (122, -76, 9), (160, -30, 7), (-168, -84, 6))),
    )


def boat(band):
    """Drawn last: the goods stand in it."""
    return (
        oval(0, 88, 128, 9, RIVER_LINE, opacity=0.3)
        + path("M-156 14 C-120 52 120 52 156 14 C146 70 104 88 0 88 C-104 88 -146 70 -156 14 Z", WOODEN, TEAK_LINE, 4.4)
        + path("M-140 42 C-96 68 96 68 140 42", line=band, width=8)
        + "".join(disc(x, 61.5 - x * x / 1150, 3, GOLD_LIGHT) for x in range(-100, 101, 25))
    )


def put(shapes, x, y, scale=1.0, turn=0):
    return group(*shapes, x=x, y=y, scale=scale, turn=turn)


def medal():
    """The members' badge on the map."""
    return [
        both("M-6 16 L-26 44 L-14 41 L-8 50 L6 22 Z", CRIMSON, RED_LINE, 2.8),
        disc(0, -4, 37, GOLDEN, GOLD_LINE, 3.6),
        disc(0, -4, 28, lit("#c59bff", "#8c52d8", "#6432ac"), "#3b1a72", 2.6),
        put(crown(), 0, -3, 0.58),
    ]


def draw():
    frame("Hub_vip", 52, *medal())
    frame("Hub_offer", 52, disc(0, 0, 50, glow("#fff0a0", 0.9)), put(ingot(), 0, -24, 0.72), put(chest(), 0, 10, 0.98), sparkle(-32, -26, 9))
    save("Demo_pond", 250, 166, box(2, 2, 246, 162, 14, down((0, RIVER), (1, RIVER_DARK)), RIVER_LINE, 3.4))
