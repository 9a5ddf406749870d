"""The river's post house: its tiled roof, envelopes with striped edges, stamps, and the post boat on a quiet day."""
from board import frame
from hand import *
from hub import envelope
from items import coin, flame, heart, sparkle
from news import friend, nak
from offers import BLOSSOM, EVENING, MORNING, boat, put, window

TILES = 12


def roof():
    """Two courses of glazed tiles under a golden ridge whose ends curl up."""
    step = 624 / TILES
    shapes = [box(-296, 10, 592, 40, 18, TEAK_LINE, opacity=0.12)]
    for top, count, fill in ((-14, TILES, down((0, RIVER_DARK), (1, RIVER))), (-40, TILES - 1, down((0, RIVER), (1, RIVER_LIGHT)))):
        for tile in range(count):
            left = (tile - count / 2) * step
            shapes.append(path(f"M{left:.1f} {top} h{step:.1f} v26 c0 32 {-step:.1f} 32 {-step:.1f} 0 Z", fill, RIVER_LINE, 3))
    ridge = "M0 -46 L-270 -46 C-290 -46 -302 -52 -308 -64 C-316 -44 -300 -30 -276 -30 L0 -30"
    return [*shapes, both(ridge, GOLD, GOLD_LINE, 3)]


def sheet(name, paper, stripe):
    """A row of the list, 272 x 56, with the striped hem of an airmail envelope."""
    hem = [path(f"M{x} 49 l7 -8 h15 l-7 8 Z", (stripe, RIVER)[n % 2], opacity=0.75) for n, x in enumerate(range(-254, 244, 30))]
    frame(
        name,
        272,
        box(-268, -48, 536, 103, 18, TEAK_LINE, opacity=0.16),
        box(-268, -53, 536, 104, 18, down((0, WHITE), (1, paper)), "#cfa66a", 3),
        *hem,
        high=56,
    )


def stamp(name, colour, *picture):
    teeth = [disc(x, y, 4.4, WHITE, TEAK_LINE, 1.4) for a in (-16, -8, 0, 8, 16) for x, y in ((a, -16), (a, 16), (-16, a), (16, a))]
    frame(name, 24, *teeth, box(-17, -17, 34, 34, 2, WHITE), box(-14, -14, 28, 28, 3, colour), *picture)


def gate():
    return [
        *(box(x, -14, 9, 44, 2, WOODEN, TEAK_LINE, 3) for x in (-16, -4, 8)),
        *(box(x, -14, 11, 46, 2, CRIMSON, RED_LINE, 3) for x in (-30, 19)),
        path("M-40 -20 C-26 -20 -20 -26 -16 -34 L16 -34 C20 -26 26 -20 40 -20 L34 -10 L-34 -10 Z", GOLDEN, GOLD_LINE, 3.4),
    ]


def open_envelope():
    paper = lit("#fffdf2", "#ffeecb", "#e6c58e")
    return [
        path("M-34 -8 L0 -38 L34 -8 Z", "#e6c58e", TEAK_LINE, 3.6),
        box(-25, -28, 50, 44, 4, WHITE, TEAK_LINE, 2.6),
        put(heart(), 0, -10, 0.36),
        path("M-34 -8 L0 14 L34 -8 L34 26 Q34 34 26 34 L-26 34 Q-34 34 -34 26 Z", paper, TEAK_LINE, 3.6),
    ]


def draw():
    frame("Mail_roof", 320, *roof(), high=68)
    sheet("Mail_row", "#fff8ea", RED)
    sheet("Mail_row_letter", "#ffeab0", GOLD_DARK)
    stamp("Mail_stamp_friend", LOTUS_LIGHT, put(heart(), 0, 0, 0.36))
    stamp("Mail_stamp_gate", RIVER_LIGHT, put(gate(), 0, 0, 0.35))
    stamp("Mail_stamp_energy", GOLD_LIGHT, group(*flame(), scale=0.4))
    frame("Mail_letter", 46, put(coin(), 18, -20, 0.6), put(envelope(), 0, 6, 1.05, -6), sparkle(-30, -28, 9, GOLD))
    frame("Mail_letter_open", 46, *open_envelope())
    window("Mail_no_requests", BLOSSOM, friend("A", -84, 12, 2.2, -8), friend("E", 84, 12, 2.2, 8), put(open_envelope(), 0, 0, 1.4), boat(LOTUS_DARK))
    window("Mail_no_gifts", MORNING, put(envelope(), -84, 18, 0.9, -14), group(*flame(), x=84, y=6, scale=1.2), nak(0, 18, 0.86), boat(RIVER))
    window("Mail_no_gates", EVENING, put(gate(), 0, -14, 2.3), friend("B", -52, 20, 1.8, -8), friend("D", 52, 22, 1.8, 8), boat(GREEN))
