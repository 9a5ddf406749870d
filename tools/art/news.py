"""News from the game: the parcel of an update, Nak with his gong, and the poster of a new app."""
from animals import piece
from board import frame
from hand import *
from items import sparkle
from logo import lotus
from mascot import whole
from offers import EVENING, boat, put, window

CARTON = lit("#ffe2ad", "#eab873", "#cf9450")


def parcel(band=LOTUS_DARK):
    return [
        box(-34, -28, 68, 58, 7, CARTON, TEAK_LINE, 3.6),
        path("M0 -26 L0 28 M-32 0 L32 0", line=band, width=7),
        both("M0 -28 C-8 -46 -28 -44 -22 -33 C-18 -27 -8 -27 0 -28 Z", band, TEAK_LINE, 2.6),
    ]


def seal(sign):
    return [disc(0, 0, 30, lit(GREEN_LIGHT, GREEN, GREEN_DARK), GREEN_LINE, 3.6), path(sign, line=WHITE, width=8)]


ARROW = "M0 -15 L0 14 M-13 2 L0 15 L13 2"
TICK = "M-14 1 L-4 12 L15 -11"


def gong():
    return [
        path("M-52 62 L-52 -52 M52 62 L52 -52 M-64 -58 Q0 -42 64 -58", line=TEAK_LINE, width=13),
        path("M-52 62 L-52 -52 M52 62 L52 -52 M-64 -58 Q0 -42 64 -58", line=TEAK, width=7),
        path("M-14 -48 L-10 -28 M14 -48 L10 -28", line=RED_DARK, width=3.4),
        disc(0, 4, 38, GOLDEN, GOLD_LINE, 3.6),
        disc(0, 4, 26, "none", GOLD_DARK, 2.6),
        disc(0, 4, 12, GOLDEN, GOLD_LINE, 2.6),
    ]


def nak(x, y, scale):
    return group(whole("happy", "laugh"), x=x, y=y, scale=scale)


def friend(letter, x, y, scale=2.0, turn=0):
    return piece(letter, x=x, y=y, scale=scale, turn=turn)


def poster():
    """244 x 286; the note lies over its lowest third."""
    frame(
        "News_poster",
        244,
        box(-244, -286, 488, 572, 0, down((0, "#5b4bb0"), (0.3, "#f09ac0"), (0.52, "#ffe9b8"))),
        path("M-244 20 L-244 -70 C-230 -170 -180 -176 -164 -70 C-146 -110 -116 -100 -100 -30 L-70 20 Z", "#8a62b8", opacity=0.65),
        path("M244 20 L244 -90 C226 -140 200 -130 188 -60 C170 -190 120 -170 104 -40 L76 20 Z", "#8a62b8", opacity=0.65),
        box(-244, 10, 488, 276, 0, down((0, RIVER_LIGHT), (0.5, RIVER), (1, RIVER_DARK))),
        oval(0, -70, 220, 170, glow("#fffbe0", 0.95)),
        nak(0, -44, 1.3),
        friend("A", -108, -22, 2.3, -10),
        friend("B", 108, -22, 2.3, 10),
        put([boat(LOTUS_DARK)], 0, -38, 1.2),
        *(oval(x, 62, 36, 10, LEAFY, LEAF_LINE, 2.4) + group(lotus(32, width=2), x=x, y=62) for x in (-200, 202)),
        *(sparkle(x, y, r) for x, y, r in ((-110, -200, 13), (96, -226, 10), (130, -150, 8), (-60, -250, 7))),
        high=286,
    )


def draw():
    window("News_gong", EVENING, put(gong(), 52, -8, 1.05), nak(-62, 16, 0.84), boat("#8c52d8"))
    frame("News_arrow", 34, *seal(ARROW))
    frame("News_rim", 252, box(-246, -288, 492, 576, 12, "none", GOLD_LINE, 10), box(-246, -288, 492, 576, 12, "none", GOLD, 4), high=294)
    poster()
