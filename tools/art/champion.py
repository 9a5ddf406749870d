"""Those who are honoured: the champion's hall in red lacquer and gold, the golden lotus contest in jade, and a player's card."""
import math

import ui
from board import frame
from hand import *
from items import sparkle
from logo import lotus
from offers import MORNING, golden_frame, river, window

WIDE, HIGH = 308, 446
LACQUER = ("#e2485a", "#a81f3c", "#6d1230", "#40091e")  # light, base, dark, outline
JADE = ("#3fbf9a", "#15806c", "#0c5450", "#06302f")
GOLD_BAND = ("#ffd95e", "#f5a81f", "#dd8212", "#b5650f", "#6e3608")
JADE_BAND = ("#6fe0b4", "#22a884", "#15806c", "#0f6658", "#06302f")
JADE_DUSK = ("#0c5450", "#7fe0b0", "#15806c", "#3fbf9a", "#0f6658")
PRIZES = {
    "gold": (GOLD_LIGHT, GOLD, GOLD_LINE),
    "silver": (WHITE, "#c3cfdc", STONE_LINE),
    "pink": (LOTUS_LIGHT, LOTUS, LOTUS_LINE),
}


def bloom(size, metal, pen=2):
    """A lotus of one metal that stands on (0, 0)."""
    light, base, line = PRIZES[metal]

    def petal(length, turn):
        wide = size * 0.34
        outline = f"M0 0 C{-wide:.1f} {-length * 0.3:.1f} {-wide:.1f} {-length * 0.7:.1f} 0 {-length:.1f} C{wide:.1f} {-length * 0.7:.1f} {wide:.1f} {-length * 0.3:.1f} 0 0 Z"
        return group(path(outline, down((0, light), (0.75, base)), line, pen), turn=turn)

    rows = ((1, (-24, 24, 0)), (0.92, (-78, 78, -52, 52)), (0.72, (-30, 30, 0)))
    return "".join(petal(size * share, turn) for share, turns in rows for turn in turns)


def hall(colours, stage_high):
    """A lacquered wall in a golden frame, with a lit stage at its head."""
    light, base, dark, line = colours
    diamonds = (
        path(f"M{x} {y - 4} L{x + 3} {y} L{x} {y + 4} L{x - 3} {y} Z", GOLD, opacity=0.16)
        for row, y in enumerate(range(22, stage_high - 6, 14))
        for x in range(22 + row % 2 * 11, WIDE - 16, 22)
    )
    fringe = (path(f"M{x} {stage_high} Q{x + 7} {stage_high + 9} {x + 14} {stage_high} Z", GOLD, GOLD_LINE, 0.8) for x in range(7, WIDE - 14, 14))
    return [
        box(2, 8, WIDE - 4, HIGH - 9, 24, "#14060c", opacity=0.35),
        box(5, 5, WIDE - 10, HIGH - 14, 20, down((0, base), (0.5, dark), (1, dark))),
        path(f"M5 {stage_high} L5 25 Q5 5 25 5 L{WIDE - 25} 5 Q{WIDE - 5} 5 {WIDE - 5} 25 L{WIDE - 5} {stage_high} Z", around((0, light), (1, base), x=0.22, y=0.55, r=0.7)),
        *diamonds,
        *fringe,
        path(f"M5 {stage_high} L{WIDE - 5} {stage_high}", line=GOLD, width=2),
        box(5, 5, WIDE - 10, HIGH - 14, 20, line=line, width=8),
        box(5, 5, WIDE - 10, HIGH - 14, 20, line=GOLD, width=4),
        box(4.3, 4.3, WIDE - 10, HIGH - 14, 20, line=GOLD_LIGHT, width=1),
        *(ui.corner(x, y, sx, sy) for x, sx in ((0, 1), (WIDE, -1)) for y, sy in ((0, 1), (HIGH - 4, -1))),
    ]


def halo():
    """Golden petals around a face."""
    petal = "M-13 -58 Q-12 -76 0 -88 Q12 -76 13 -58 Z"
    return [
        *(group(path(petal, down((0, GOLD_LIGHT), (1, GOLD_DARK)), GOLD_LINE, 2.6), turn=turn) for turn in range(0, 360, 24)),
        disc(0, 0, 64, GOLDEN, GOLD_LINE, 3),
        disc(0, 0, 56, PAPER, GOLD_LINE, 2),
    ]


def garland():
    """Jasmine and roses, as it is given to somebody whom one honours."""
    buds = (disc(21 * math.sin(a), -12 - 21 * math.cos(a), 6.4, lit(WHITE, "#fffbe8", "#e6dcb4"), "#8a7a40", 1.8) for a in (n * math.tau / 13 for n in range(13)))
    tassels = (path(f"M{x / 2} 12 L{x} 30", line=LEAF_DARK, width=4) + oval(x, 32, 5.5, 7.5, CRIMSON, RED_LINE, 2) for x in (-13, 13, 0))
    return [*tassels, *buds, *(disc(x, y, 7.5, GOLDEN, GOLD_LINE, 2) for x, y in ((-11, 7), (11, 7))), disc(0, 11, 8.5, CRIMSON, RED_LINE, 2)]


def pencil():
    return group(
        box(-6, -20, 12, 30, 3, GOLDEN, GOLD_LINE, 2.4),
        box(-6, -22, 12, 8, 3, LOTUS, LOTUS_LINE, 2.4),
        path("M-6 10 L0 23 L6 10 Z", PAPER, TEAK_LINE, 2.4),
        turn=42,
    )


def free_bank():
    """The quiet river of the notices. On its left the player's face will stand."""
    return [
        *river(MORNING),
        haze(0, -6, 170, 100, "#fffbe0", 0.95),
        path("M170 60 L214 60 M110 98 L150 98", line=WHITE, width=3, opacity=0.55),
        oval(200, 88, 34, 9, LEAFY, LEAF_LINE, 2.4) + group(lotus(28, width=2), x=200, y=88),
        *(sparkle(x, y, r) for x, y, r in ((122, -76, 9), (-204, -78, 7))),
    ]


def plate(name, top, low, line):
    save(name, 60, 24, box(0.7, 0.7, 58.6, 22.6, 9, down((0, top), (1, low)), line, 1.2))


def draw():
    save("Champion_hall", WIDE, HIGH, *hall(LACQUER, 126))
    save("Champion_ribbon", 236, 46, *ui.ribbon(236, 46, GOLD_BAND))
    frame("Champion_halo", 92, *halo())
    frame("Champion_garland", 44, *garland())
    plate("Champion_row", PAPER, PAPER_SHADE, "#a9793f")
    plate("Champion_row_mine", "#f2ffe0", "#c8f09a", GREEN_DARK)
    save("Champion_hollow", 60, 24, box(0.5, 0.5, 59, 23, 9, "#000000", opacity=0.28), box(0.5, 0.5, 59, 23, 9, line=GOLD, width=0.8, opacity=0.5))

    save("Contest_hall", WIDE, HIGH, *hall(JADE, 108))
    save("Contest_ribbon", 250, 54, *ui.ribbon(250, 54, JADE_BAND))
    for metal in PRIZES:
        frame(f"Contest_lotus_{metal}", 36, group(bloom(34, metal), y=14), high=24)
    lesser = (oval(x, 80, 56, 12, LEAFY, LEAF_LINE, 3) + group(bloom(56, metal, 2.6), x=x, y=76) for x, metal in ((-128, "silver"), (128, "pink")))
    window("Contest_window", JADE_DUSK, *lesser, oval(0, 66, 92, 18, LEAFY, LEAF_LINE, 3), group(bloom(112, "gold", 3.4), y=58), sparkle(52, -52, 14))

    golden_frame("Card_window", *free_bank())
    frame("Card_seat", 84, oval(0, 62, 76, 16, LEAFY, LEAF_LINE, 3), *(group(lotus(26, width=2), x=x, y=66) for x in (-56, 56)), disc(0, -2, 68, GOLDEN, GOLD_LINE, 3), disc(0, -2, 61, PAPER), high=84)
    frame("Words_pencil", 22, pencil())
    save("Words_writing", 60, 40, box(1.2, 1.2, 57.6, 37.6, 11, line=RIVER, width=2.4))
