"""What follows a level: the medals of achievements, the way round a hard level, and a letter to the makers."""
import math

from board import frame
from hand import *
from items import crown, flame, heart, sparkle, star
from logo import lotus
from mascot import whole
from names import figures
from offers import MORNING, boat, put, window
from ui import RIVERS, STONES, round_button, sign

VIOLET = ("#c59bff", "#8c52d8", "#6432ac", "#3b1a72")
ROSE = (LOTUS_LIGHT, LOTUS, LOTUS_DARK, LOTUS_LINE)
JADE = (LEAF_LIGHT, LEAF, LEAF_DARK, LEAF_LINE)
RUBY = (RED_LIGHT, RED, RED_DARK, RED_LINE)


def medal(enamel, *emblem, low=124):
    """A wreath of golden petals round a disc of enamel; the band below carries the medal's figure, and the ribbon's
    tails hang down to `low`."""
    light, base, dark, line = enamel
    petals = [group(path("M-19 -80 Q-19 -106 0 -121 Q19 -106 19 -80 Z", GOLDEN, GOLD_LINE, 3.4), turn=turn) for turn in range(0, 360, 24) if turn not in (168, 192)]  # those two would stick out from behind the band
    beads = [disc(86 * math.sin(step * math.pi / 15), 86 * math.cos(step * math.pi / 15), 3, GOLD_LIGHT) for step in range(30)]
    return [
        both(f"M-14 60 L-58 50 L-92 {low - 18} L-62 {low - 25} L-46 {low} Z", down((0, dark), (1, base)), line, 4),
        group(
            *petals,
            disc(0, 0, 94, down((0, GOLD), (1, GOLD_DARK)), GOLD_LINE, 4),
            *beads,
            disc(0, 0, 78, lit(light, base, dark), line, 4),
            disc(0, -6, 68, glow(WHITE, 0.7)),
            *emblem,
            sparkle(-54, -44, 12),
            sparkle(58, -22, 8),
            y=-18,
        ),
        box(-50, 48, 100, 50, 22, down((0, WHITE), (1, PAPER_SHADE)), GOLD_LINE, 4),
    ]


def bolt():
    return path("M14 -58 L-34 8 L-4 8 L-16 54 L36 -16 L6 -16 Z", GOLDEN, GOLD_LINE, 5)


def hourglass():
    return [
        path("M-28 -44 C-28 -12 -6 -10 -6 0 C-6 10 -28 12 -28 44 L28 44 C28 12 6 10 6 0 C6 -10 28 -12 28 -44 Z", "#e9fbff", RIVER_LINE, 4),
        path("M-24 42 C-20 22 -8 22 0 15 C8 22 20 22 24 42 Z", GOLD),
        disc(0, -2, 3.4, GOLD_DARK),
        *(box(-38, y, 76, 12, 6, WOODEN, TEAK_LINE, 3.6) for y in (-53, 41)),
    ]


def cup():
    return [
        both("M-32 -34 C-62 -38 -58 2 -24 6", line=GOLD_LINE, width=13),
        both("M-32 -34 C-62 -38 -58 2 -24 6", line=GOLD, width=6),
        path("M-7 14 L-9 34 L-26 46 L26 46 L9 34 L7 14 Z", GOLDEN, GOLD_LINE, 4),
        path("M-36 -46 L36 -46 C38 0 22 20 0 20 C-22 20 -38 0 -36 -46 Z", GOLDEN, GOLD_LINE, 4),
        put(star(14), 0, -16),
    ]


MEDALS = (
    (ROSE, put(heart(), 0, 10, 1.15), put(crown(), 0, -36, 0.72)),  # first among friends
    (VIOLET, put(crown(), 0, -2, 1.4)),  # first of all
    (JADE, *cup()),  # among the best fifty
    (RIVERS, bolt()),  # within five moves
    (VIOLET, *hourglass()),  # with the last move
    (JADE, put([flame()], 0, -2, 1.5)),  # ten in a row
    (RUBY, put([flame()], -36, 12, 0.9, -16), put([flame()], 36, 12, 0.9, 16), put([flame()], 0, -4, 1.45)),  # twenty
    (RIVERS, oval(0, 34, 60, 15, LEAFY, LEAF_LINE, 3.4), group(lotus(72, width=3), y=34)),  # a milestone
)


def keepsake(level):
    """A milestone's medal, small, with the level that it remembers."""
    band = box(-82, 38, 164, 76, 30, down((0, WHITE), (1, PAPER_SHADE)), GOLD_LINE, 7)
    return put([*medal(*MEDALS[-1], low=146), band, figures(str(level), 50, RIVER_LINE, "none", 0, 76)], 0, 0, 0.32)


def rock(x, size):
    return put([path("M-44 20 C-46 -14 -26 -36 -4 -34 C22 -40 46 -10 44 20 Q0 30 -44 20 Z", STONY, STONE_LINE, 4)], x, 64, size)


def forward():
    return sign("M-8 -6 L-2 0 L-8 6 M1 -6 L7 0 L1 6", RIVER_LINE, 3.6)


def branches(line):
    """From one, it goes to two others."""
    knots = "".join(disc(x, y, 3.3, WHITE, line, 1.3) for x, y in ((-6, 0), (5, -6), (5, 6)))
    return sign("M5 -6 L-6 0 L5 6", line, 2.2) + knots


def ticket():
    """Good for one skip."""
    outline = "M-62 -36 L62 -36 L62 -11 A11 11 0 0 0 62 11 L62 36 L-62 36 L-62 11 A11 11 0 0 0 -62 -11 Z"
    return [
        path(outline, GOLDEN, GOLD_LINE, 4),
        box(-43, -26, 86, 52, 10, lit(RIVER_LIGHT, RIVER, RIVER_DARK), RIVER_LINE, 3),
        put([forward()], 1, 0, 2.3),
    ]


def envelope():
    return [
        box(-58, -38, 116, 76, 9, down((0, WHITE), (1, PAPER_SHADE)), TEAK_LINE, 4),
        path("M-55 -34 L0 10 L55 -34 M-55 34 L-16 -2 M55 34 L16 -2", line=TEAK, width=3),
        group(lotus(24, width=2), y=20),
    ]


def draw():
    for number, (enamel, *emblem) in enumerate(MEDALS, 1):
        frame(f"Medal_{number}", 128, *medal(enamel, *emblem), high=150)
    for level in range(40, 281, 40):
        frame(f"Keepsake_{level}", 41, keepsake(level), high=48)
    leap = "M-150 24 Q-118 -40 -78 -34"
    window(
        "Skip_window",
        MORNING,
        oval(-4, 86, 92, 11, WHITE, opacity=0.55),
        rock(-46, 0.7),
        rock(44, 0.62),
        rock(0, 0.95),
        path(leap + " M-176 22 Q-146 -38 -104 -54 M-124 30 Q-104 -6 -78 -14", line=WHITE, width=5, opacity=0.85),
        put([put(whole("happy", "laugh"), 0, -20, 0.74), put([boat(LOTUS_DARK)], 0, -24, 0.56)], 18, -4, 0.92, -9),
    )
    frame("Skip_ticket", 68, *ticket(), high=42)
    window("Letter_window", MORNING, put(whole("happy", "smile"), -48, 22, 1.08), put(envelope(), 56, 6, 0.95, 10), boat(RIVER_DARK))
    frame("Goal_seal", 30, disc(0, 0, 27, GOLDEN, GOLD_LINE, 3), disc(0, 0, 21.5, PAPER, GOLD_DARK, 1.6))
    save("Round_skip", 44, 46, *round_button(RIVERS, forward()))
    for state, colours in (("", RIVERS), ("_disabled", STONES)):
        save(f"Round_share{state}", 44, 46, *round_button(colours, branches(colours[3])))
