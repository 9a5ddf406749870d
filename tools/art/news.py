"""News from the game: the parcel of an update, Nak with his gong, and the rim of a poster."""
from animals import piece
from board import frame
from hand import *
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


def draw():
    window("News_gong", EVENING, put(gong(), 52, -8, 1.05), nak(-62, 16, 0.84), boat("#8c52d8"))
    frame("News_arrow", 34, *seal(ARROW))
    frame("News_rim", 252, box(-246, -288, 492, 576, 12, "none", GOLD_LINE, 10), box(-246, -288, 492, 576, 12, "none", GOLD, 4), high=294)
