"""Friends meet at the pier: its lanterns, the rows of their list, and the boat that has room for more."""
from animals import DELIGHTED, piece
from board import frame
from hand import *
from items import flame, heart, sparkle
from logo import lotus
from mascot import whole
from offers import BLOSSOM, MORNING, boat, put, window
from ui import GREENS, RIVERS, button, inset, round_button, solid

LANTERNS = (LOTUS, GOLD, RIVER_LIGHT, RED_LIGHT, GREEN_LIGHT)


def garland(top, sag):
    """A string of paper lanterns from side to side."""
    shapes = [path(f"M0 {top} Q200 {top + 2 * sag} 400 {top}", line=TEAK_LINE, width=1.4)]
    for k, x in enumerate(range(20, 400, 36)):
        y = top + sag * (1 - ((x - 200) / 200) ** 2) + 9
        colour = LANTERNS[k % len(LANTERNS)]
        shapes += [disc(x, y, 17, glow("#fff3c0", 0.8)), oval(x, y, 7, 8.5, colour, TEAK_LINE, 1.1), oval(x, y, 2.8, 8, "#fffbe0", opacity=0.6)]
    return shapes


def pier():
    """A whole scene. The list covers its middle, and the buttons stand on its planks. A tall phone also shows the
    sky above, and the river below where the friends' boat lies."""
    planks = range(520, 600, 27)
    save(
        "Friends_pier",
        400,
        720,
        box(0, 0, 400, 260, 0, down((0, "#6a5ac0"), (0.45, "#f5a0c0"), (0.75, "#ffe2b0"))),
        path("M0 240 L0 170 C14 110 50 110 62 172 C76 140 104 146 116 200 L140 240 Z", "#a070b8", opacity=0.6),
        path("M400 240 L400 160 C386 120 356 124 346 176 C332 116 296 126 284 196 L262 240 Z", "#a070b8", opacity=0.6),
        box(0, 236, 400, 290, 0, down((0, RIVER_LIGHT), (0.4, RIVER), (1, RIVER_DARK))),
        *(oval(x, y, 17, 5, LEAFY, LEAF_LINE, 1.2) + group(lotus(15, width=1.1), x=x, y=y) for x, y in ((20, 310), (380, 370), (22, 450))),
        *garland(26, 30),
        *garland(78, 16),
        box(0, 590, 400, 130, 0, down((0, RIVER_LINE), (0.3, RIVER_DARK), (1, RIVER))),
        *(box(x, 596, 12, 36, 4, WOODEN, TEAK_LINE, 1.4) + oval(x + 6, 632, 13, 3, line=RIVER_LIGHT, width=1.2) for x in (52, 336)),
        *(oval(x, y, 26, 8, LEAFY, LEAF_LINE, 1.2) + group(lotus(21, width=1.2), x=x, y=y) for x, y in ((74, 690), (328, 676))),
        oval(200, 701, 92, 9, line=RIVER_LIGHT, width=1.6, opacity=0.7),
        group(*rowers("D", "E"), boat(GREEN), x=200, y=660, scale=0.52),
        *(box(-4, y, 408, 27, 0, down((0, TEAK), (1, TEAK_DARK)), TEAK_LINE, 1.2) for y in planks),
        *(path(f"M{x} {y} l0 27", line=TEAK_LINE, width=1.2, opacity=0.6) for k, y in enumerate(planks) for x in range(30 + k % 2 * 70, 400, 140)),
    )


def rowers(*letters):
    places = ((-84, 12, -10), (84, 12, 10))
    return [piece(letter, DELIGHTED, x=x, y=y, scale=2.1, turn=turn) for letter, (x, y, turn) in zip(letters, places)]


def draw():
    pier()
    nak = group(whole("happy", "laugh"), y=18, scale=0.86)
    window("Friends_window", BLOSSOM, *rowers("A", "B"), nak, boat(LOTUS_DARK), put(heart(), -52, -62, 0.42, -14), put(heart(), 58, -54, 0.34, 14))
    window("Friends_lookout", MORNING, *rowers("D", "E"), nak, boat(GREEN))
    save("Friends_own_row", 120, 46, *inset(120, 46, "#fffbe0", "#ffe9a0", GOLD_DARK))
    save("Friends_button", 64, 34, *button(64, 34, GREENS))
    save("Friends_button_pressed", 64, 34, *button(64, 34, GREENS, pressed=True))
    save("Friends_pill", 40, 20, box(0, 0, 40, 20, 9.5, TEAK_LINE))
    frame("Friends_leaf", 32, path("M0 -17 L8 -27 A28 28 0 1 1 -8 -27 Z", lit("#e2f7c0", "#bfe89a", "#9ed47e"), LEAF_DARK, 2.6))
    frame("Friends_gift", 40, disc(0, 0, 40, glow("#ffc95a", 0.95)), flame(0.8), put(heart(), 18, 18, 0.42, 12), sparkle(-24, -20, 8))
    portrait = solid("M-8.5 8.5 C-8.5 -1 8.5 -1 8.5 8.5 Z", RIVER_LINE) + disc(0, -4.5, 4.8, WHITE, RIVER_LINE, 1.6)
    save("Round_card", 44, 46, *round_button(RIVERS, portrait))
