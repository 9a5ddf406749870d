"""Those who race the player: the dragon boat in its channel, rabbits, the sky lantern with its stove, the step ball.

Drawn around (0, 0) with two units a point, like everything on the board.
"""
import math

from animals import ANIMALS, BLINKING, DELIGHTED, PUPIL, RESTING, blush, eyes, mouth, shine
from board import COLOURS, frame
from hand import *
from names import figures

MOODS = {"": RESTING, "_shut": BLINKING, "_glad": DELIGHTED}
CALM, UNEASY, AFRAID = range(3)


# The turbo


def dragon_boat(mood):
    """It looks to the right, and is mostly head."""
    line = "#5e1524"
    scales = lit("#ff9a86", "#f0484c", "#b92f44")
    crest = "M-8 -14 L-20 -27 L-7 -27 L-9 -41 L3 -32 L9 -44 L15 -32 L25 -37 L24 -22 Z"
    return [
        oval(0, 31, 39, 7, "#d8f8ff", opacity=0.85),
        path("M-27 8 C-40 2 -42 -12 -36 -24 C-33 -14 -22 -12 -19 4 Z", GOLDEN, GOLD_LINE, 3),
        path("M-36 2 C-20 10 16 10 33 2 C33 22 22 32 8 32 L-12 32 C-28 32 -36 20 -36 2 Z", scales, line, 4),
        path("M-31 15 Q0 25 28 15", line=GOLD, width=4.4),
        "".join(disc(x, 26, 1.8, GOLD_LIGHT) for x in (-14, -5, 4, 13)),
        path(crest, GOLDEN, GOLD_LINE, 3),
        path("M8 -29 C22 -29 29 -21 31 -12 C42 -12 43 8 30 11 C20 16 -15 18 -15 -7 C-15 -21 -5 -29 8 -29 Z", scales, line, 4),
        oval(22, 2, 14, 7.5, "#ffe9c4"),
        shine(-3, -22, 5, 2.6),
        group(eyes(mood, 9, 0, 7, "#b5441a"), x=10, y=-12),
        mouth(mood, 3, 4.6, line, x=21),
        disc(33, -5, 1.6, line),
        oval(-5, 1, 4.6, 3, "#ffc0b0", opacity=0.8),
    ]


def arrows():
    """Point to the right."""
    way = "M-10 -10 L-1 0 L-10 10 M3 -10 L12 0 L3 10"
    return [path(way, line=GOLD_LINE, width=9.5), path(way, line=GOLD_LIGHT, width=5)]


def flag():
    squares = (box(-9 + 7 * x, -20 + 7 * y, 7, 7, 0, PUPIL) for x in range(4) for y in range(3) if (x + y) % 2)
    return [
        path("M-11 -20 L-11 20", line=TEAK_LINE, width=6),
        path("M-11 -20 L-11 20", line=GOLD, width=2.6),
        box(-9, -20, 28, 21, 1, WHITE, PUPIL, 2.4),
        *squares,
    ]


def channel(shape, lit_up):
    """One cell of the channel, so wide that it shows around the piece that floats in it."""
    water, ripple, bank = ("#ffd53d", "#fff9cc", "#fffbe8") if lit_up else ("#14608f", "#2f8fbf", GOLD)
    if shape == "end":
        return box(-37, -37, 74, 74, 16, TEAK_LINE) + box(-33.5, -33.5, 67, 67, 13, water, bank, 3.4) + disc(0, 0, 22, ripple, opacity=0.6)
    way = {
        "across": "M-37 0 L37 0",
        "upright": "M0 -37 L0 37",
        "right_up": "M37 0 L0 0 L0 -37",
        "right_down": "M37 0 L0 0 L0 37",
        "left_up": "M-37 0 L0 0 L0 -37",
        "left_down": "M-37 0 L0 0 L0 37",
    }[shape]
    strokes = ((TEAK_LINE, 74, None), (bank, 70, None), (water, 63, None), (ripple, 30, 0.6))
    lane = "".join(path(way, line=colour, width=width, opacity=opacity) for colour, width, opacity in strokes)
    return lane.replace('stroke-linecap="round"', 'stroke-linecap="butt"')


# Rabbits


ANY_COLOUR = 7  # of a goal that counts them all: no animal has this fur
FURS = *COLOURS, ("#efe4da", "#b3a094", "#8a766c", "#41302c")


def rabbit(colour, mood):
    light, base, shade, line = FURS[colour - 1]
    fur = lit(light, base, shade)
    ear = path("M0 20 C-13 8 -11 -18 0 -22 C11 -18 13 8 0 20 Z", fur, line, 4) + path("M0 12 C-6 4 -5 -10 0 -14 C5 -10 6 4 0 12 Z", "#ffb3c6")
    return [
        group(ear, x=-13, y=-21, turn=-14),
        group(ear, x=14, y=-20, turn=24 if mood == RESTING else 14),
        path("M0 -15 C17 -15 25 -4 27 6 C35 22 20 32 0 32 C-20 32 -35 22 -27 6 C-25 -4 -17 -15 0 -15 Z", fur, line, 4.4),
        oval(0, 20, 15, 10, WHITE, opacity=0.8),
        shine(-12, -7, 5, 2.6),
        eyes(mood, 12, 5, 7, "#7a2f50"),
        blush(20, 17),
        box(-4.4, 19, 8.8, 8.5, 2, WHITE, line, 1.8),
        path("M0 20 L0 27", line=line, width=1.2),
        mouth(RESTING, 18, 7, line),
        path("M-4 12 L4 12 L0 17 Z", "#ff7f93", "#7a2f50", 1.6),
        "".join(oval(side * 17, 32, 8, 5, fur, line, 3) for side in (-1, 1)),
    ]


def friends_badge(colour):
    """The animal of the rabbit's colour: nobody has to tell rabbits apart by their fur alone."""
    return [disc(0, 0, 16, PAPER, COLOURS[colour - 1][3], 2.6), group(*ANIMALS["ABCDEF"[colour - 1]](RESTING), scale=0.37)]


def burrow():
    return [
        path("M-39 6 C-40 -12 -24 -16 0 -16 C24 -16 40 -12 39 6 C30 15 -30 15 -39 6 Z", lit("#d9a566", "#a8683a", "#7d4522"), TEAK_LINE, 3),
        oval(0, -2, 29, 9, down((0, "#1f0f08"), (1, "#4a2614"))),
        both("M-36 4 L-41 -10 L-34 -4 L-32 -15 L-28 2 Z", LEAFY, LEAF_LINE, 1.8),
    ]


def finish_flags():
    """A string of pennants across the cell from which rabbits get out."""
    pennants = (
        path(f"M{x - 8} {y} L{x + 8} {y} L{x} {y + 15} Z", WHITE if i % 2 else "#f0484c", TEAK_LINE, 2)
        for i, (x, y) in enumerate(((-26, -8), (-9, -5), (9, -5), (26, -8)))
    )
    return [*pennants, path("M-37 -11 Q0 1 37 -11", line=TEAK_LINE, width=3)]


# The UFO


def sky_lantern(fear, mood=RESTING):
    """The higher it gets, the redder and the more afraid."""
    paper = (("#fffbe0", "#ffe3b0", "#f9b56a"), ("#ffe9d0", "#ffb58a", "#f58452"), ("#ffd0c0", "#ff7a6a", "#e04450"))[fear]
    line = "#8a3418"
    face = (
        mouth(mood, 3, 5, line),
        path("M-6 6 Q-3 2 0 5 Q3 8 6 4", line=line, width=2.6),
        oval(0, 7, 4.6, 5.6, "#8c2340", line, 2),
    )[fear]
    return [
        disc(0, 0, 43, glow("#ff5040" if fear == AFRAID else "#ffe27a", 0.9)),
        path("M0 20 C9 27 7 35 0 39 C-7 35 -9 27 0 20 Z", down((0, "#fff6b0"), (1, "#f2622a")), "#b5441a", 2),
        path("M0 -37 C20 -37 31 -28 30 -12 C29 2 23 12 19 22 L-19 22 C-23 12 -29 2 -30 -12 C-31 -28 -20 -37 0 -37 Z", lit(*paper), line, 4.2),
        path("M-25 -25 Q0 -34 25 -25", line=LOTUS_DARK, width=3.6),
        box(-22, 17, 44, 8, 4, CRIMSON, RED_LINE, 2.6),
        eyes(mood, 11, -9, 7, "#8c3f0c"),
        blush(18, 2),
        face,
        both("M-18 -18 L-7 -23", line=line, width=2.6) if fear else "",
        path("M27 -24 C35 -12 31 -8 27 -8 C23 -8 19 -12 27 -24 Z", "#bfeaff", "#2c6a9e", 1.8) if fear else "",
    ]


def stove(mood):
    """A little clay stove; delighted, it blows with full cheeks."""
    clay, line = lit("#f2b088", "#cf7446", "#a04e2e"), "#5e2a14"
    return [
        both("M-17 20 L-19 31 L-8 31 L-7 22 Z", clay, line, 3),
        path("M-25 -14 C-36 4 -24 26 0 26 C24 26 36 4 25 -14 Z", clay, line, 4),
        box(-29, -21, 58, 10, 5, GOLDEN, GOLD_LINE, 3),
        eyes(mood, 10.5, 1, 6.4, "#8c3f0c"),
        blush(19, 10),
        oval(0, 13, 4, 4.6, "#8c2340", line, 2) if mood == DELIGHTED else mouth(mood, 12, 5, line),
    ]


def flame():
    return [
        path("M0 -22 C4 -10 17 -6 16 8 C14 22 -14 22 -16 8 C-17 0 -11 -3 -10 -10 C-5 -8 -3 -13 0 -22 Z", down((0, "#ffb03a"), (1, "#f2522a")), "#b5441a", 2.4),
        path("M0 -3 C9 6 8 16 0 16 C-8 16 -9 6 0 -3 Z", "#fff6b0"),
    ]


# The step ball


def bubble(colour, award):
    """Its animal sits above the tag that tells the moves which it brings."""
    light, base, shade, line = COLOURS[colour - 1]
    return [
        disc(0, 0, 35, around((0, WHITE), (0.62, light), (0.9, base), (1, shade)), line, 3.4),
        path("M-28 -9 Q-25 -21 -15 -27", line=WHITE, width=3.6, opacity=0.9),
        box(-21, 16, 42, 21, 10, lit(GREEN_LIGHT, GREEN, GREEN_DARK), GREEN_LINE, 2.6),
        figures(f"+{award}", 16, WHITE, GREEN_LINE, 0, 26.5, edge=26),
    ]


def pearls(count):
    """One for each move left, over the bubble's left shoulder."""
    angles = (math.radians(150 + 19 * i) for i in range(count))
    fill, line = (CRIMSON, RED_LINE) if count == 1 else (GOLDEN, GOLD_LINE)
    return [disc(34 * math.cos(a), 34 * math.sin(a), 5.2, fill, line, 1.8) for a in angles]


def draw():
    for ending, mood in MOODS.items():
        frame(f"Racing_boat{ending}", 46, *dragon_boat(mood))
        frame(f"Sky_lantern{ending}", 44, *sky_lantern(CALM, mood))
        frame(f"Stove{ending}", 36, *stove(mood))
        for colour in range(1, 7):
            frame(f"Rabbit_{colour}{ending}", 40, *rabbit(colour, mood), group(*friends_badge(colour), x=23, y=25), high=46)
    frame("Goal_rabbit", 40, *rabbit(ANY_COLOUR, RESTING), high=46)
    frame("Sky_lantern_uneasy", 44, *sky_lantern(UNEASY))
    frame("Sky_lantern_afraid", 44, *sky_lantern(AFRAID))
    frame("Demand_58", 44, *sky_lantern(CALM))
    frame("Stove_flame", 24, *flame())
    frame("Racing_arrows", 18, *arrows())
    frame("Racing_flag", 24, *flag())
    frame("Rabbit_hole", 44, *burrow(), high=20)
    frame("Rabbit_exit", 40, *finish_flags(), high=14)
    # The channel's frames come in pairs, dark and lit, and are asked for by number.
    for shape, dark, bright in (
        ("end", 2, 1),
        ("across", 4, 10),
        ("upright", 5, 12),
        ("left_down", 8, 11),
        ("left_up", 7, 13),
        ("right_up", 6, 14),
        ("right_down", 3, 9),
    ):
        frame(f"Element25_{dark}", 37, channel(shape, False))
        frame(f"Element25_{bright}", 37, channel(shape, True))
    for colour in range(1, 7):
        for award in range(2, 6):
            frame(f"Element06_{12 + colour + (award - 2) * 6}", 40, *bubble(colour, award))
    for count in range(9):
        frame(f"Ball_pearls_{count}", 42, *pearls(count))
