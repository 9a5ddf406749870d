"""What stands over every offer and every piece of good news: a scene of its own, known at a glance.

No two share their place, their light or their point of view. All are drawn around (0, 0), 492 x 216 inside the golden frame.
"""
import math
import random
import re

import scenery
import story
from animals import ANIMALS, DELIGHTED, RESTING, piece
from board import frame
from hand import *
from hub import ticket
from items import chest, coin, crown, flame, gift, ingot, moves, power_magic, reshuffle, saucer, sparkle, star
from mascot import hat, head, whole
from news import TICK, parcel, seal
from offers import MORNING, golden_frame, medal, put, river
from racers import sky_lantern
from stores import awning, bowl

NAMES = {letter: name for name, letter in story.NAMES.items()}


# --- The stage.


def backdrop(*stops):
    return box(-246, -108, 492, 216, 26, down(*stops))


def floor(edge, fill, line=None, width=3.0):
    """Everything below an edge that runs from x = -246 to x = 246."""
    return path(f"{edge} L246 82 Q246 108 220 108 L-220 108 Q-246 108 -246 82 Z", fill, line, width)


def inside(x, y):
    """Within the golden frame and its round corners."""
    corner = math.hypot(max(abs(x) - 220, 0), max(abs(y) - 82, 0))
    return corner < 26


def rays(x, y, count, colour, opacity=0.4):
    """Light that fans out from (x, y) to the frame."""

    def end(degrees):
        dx, dy = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
        reach = next(r for r in range(0, 600, 2) if not inside(x + dx * r, y + dy * r))
        return f"L{x + dx * reach:.0f} {y + dy * reach:.0f}"

    step = 360 / count
    fan = " ".join(f"M{x} {y} " + " ".join(end(step * (n + part)) for part in (0, 0.25, 0.5)) + " Z" for n in range(count))
    return path(fan, colour, opacity=opacity)


def thing(kind, x, y, scale=1.0, seed=1):
    """Something from the banks of the map's river, standing on (x, y)."""
    return group(kind.draw(random.Random(seed)), x=x, y=y, scale=scale)


def friend(letter, x, y, scale=1.0, arms=(14, -14), mood=DELIGHTED, turn=0):
    """One of the six with body and arms, standing on (x, y). Arms hang at 0 and point straight up at 180 degrees."""
    name, head = NAMES[letter], piece(letter, mood, y=-57, scale=1.87)
    if letter == "D":
        shapes = [piece(letter, mood, y=-22, scale=1.87)]
    elif letter == "C":
        shapes = [group(*story.hornbill_body(), y=-23), piece(letter, mood, x=9, y=-52, scale=1.87), group(*story.wing(), x=-5, y=-28, turn=arms[0])]
    else:
        wide = 19 if letter == "A" else 14
        limbs = [group(*story.arm(name), x=side * wide, y=-32, turn=turn) for side, turn in zip((-1, 1), arms)]
        shapes = [group(*story.body(name), y=-22), *limbs, head]
    return group(*shapes, x=x, y=y, scale=scale, turn=turn)


CHEER = (140, -140)


def shade(x, y, wide):
    return oval(x, y, wide, wide * 0.2, "#2a1830", opacity=0.25)


# --- What is for sale.


def surprise():
    """The first present: Nak jumps out of it."""
    pink = lit("#ffc2dc", LOTUS, LOTUS_DARK)
    lid = [box(-78, -16, 156, 32, 9, lit("#ffd6e6", "#ff9cc2", LOTUS_DARK), LOTUS_LINE, 4), box(-13, -16, 26, 32, 1, GOLDEN, GOLD_LINE, 3)]
    lid.append(both("M0 -16 C-10 -46 -52 -48 -44 -26 C-38 -14 -14 -14 0 -16 Z", GOLDEN, GOLD_LINE, 3.4))
    return [
        backdrop((0, "#ff6fa8"), (0.8, "#ffc9a0")),
        rays(0, 24, 14, "#fff3b8", 0.5),
        floor("M-246 72 Q0 54 246 72", down((0, "#f2a24e"), (1, "#d9783a"))),
        disc(0, 0, 130, glow("#fffbe0", 1)),
        put(ingot(), -142, -52, 0.95, -18),
        put(reshuffle(), -92, 0, 0.72, -10),
        put(moves(), 94, -62, 0.78, 12),
        put([flame()], 152, -34, 0.95, 14),
        shade(0, 98, 100),
        group(whole("happy", "laugh", 78), y=-4, scale=0.84),
        box(-68, 24, 136, 76, 9, pink, LOTUS_LINE, 4),
        box(-13, 24, 26, 76, 1, GOLDEN, GOLD_LINE, 3),
        path("M-54 38 L-54 84", line=WHITE, width=5, opacity=0.5),
        put(lid, 120, 78, 0.72, 22),
        friend("A", -170, 98, 1.1, CHEER),
        friend("F", 196, 98, 0.95, (150, -150)),
        *(sparkle(x, y, r) for x, y, r in ((-196, -70, 10), (42, -84, 8), (206, -66, 8), (-58, -82, 7))),
    ]


def market_stall():
    """The newcomers' pack on a counter of the floating market."""
    return [
        *river(MORNING),
        haze(0, 0, 200, 90, "#fffbe0", 0.9),
        *(box(x - 6, -70, 12, 130, 3, WOODEN, TEAK_LINE, 3) for x in (-214, 214)),
        friend("B", -6, 74, 1.14, (155, -155)),
        put(awning(), 0, -62, 0.745),
        box(-232, 56, 464, 51, 5, down((0, TEAK_LIGHT), (1, TEAK)), TEAK_LINE, 3.6),
        path("M-228 82 L228 82 M-120 84 L-120 104 M0 60 L0 80 M130 84 L130 104", line=TEAK_DARK, width=2.4),
        *(path(f"M{x - 29} 66 h58 l-29 30 Z", colour, TEAK_LINE, 2.4) for x, colour in zip(range(-174, 175, 58), (RED, GOLD, GREEN, LOTUS, RIVER_LIGHT, GOLD, RED))),
        box(-240, 48, 480, 16, 7, WOODEN, TEAK_LINE, 3.6),
        *(put(coin(), x, y, 0.66) for x, y in ((-184, 32), (-148, 32), (-166, 6))),
        put(ingot(), -98, 30, 0.8),
        put([flame()], 78, 20, 0.86),
        put(saucer(), 132, 18, 0.78),
        put(moves(), 193, 20, 0.74),
        sparkle(-76, 10, 8),
        sparkle(-196, 2, 7),
    ]


def treasury():
    """The palace's treasury at night, for the richest pack."""
    curtain = "M-246 -82 Q-246 -108 -220 -108 L-62 -108 C-84 -56 -150 -52 -196 -34 C-222 -20 -232 20 -226 74 L-246 74 Z"
    lattice = " ".join(f"M{x} -104 L{x + 176} 72 M{x + 176} -104 L{x} 72" for x in range(-180, 10, 44))
    cats = friend("E", -112, 96, 0.98, (60, -14), RESTING) + friend("B", 112, 96, 0.98, (14, -60), RESTING)
    return [
        backdrop((0, "#3b1a72"), (1, "#8c52d8")),
        path(lattice, line="#c59bff", width=2.4, opacity=0.3),
        disc(0, -10, 150, glow("#ffe9a0", 1)),
        floor("M-246 66 L246 66", down((0, "#6432ac"), (1, "#3b1a72"))),
        *(story.post(x, -106, 76, 24) for x in (-172, 172)),
        *(box(-wide, y, 2 * wide, 20, 4, down((0, WHITE), (0.4, GOLD_LIGHT), (1, GOLD)), GOLD_LINE, 3) for wide, y in ((74, 40), (100, 58), (128, 76))),
        path("M-34 42 L34 42 L52 107 L-52 107 Z", CRIMSON, RED_LINE, 3),
        path("M-37 60 L37 60 M-42 78 L42 78 M-47 96 L47 96", line=RED_LINE, width=2, opacity=0.5),
        put(chest(), 0, -2, 1.5),
        put(crown(), 0, -66, 0.86),
        *(put([*bowl(GOLDEN, GOLD_LINE), ""], x, 74, 0.58) + put([flame()], x, 52, 0.86) for x in (-204, 204)),
        cats,
        both(curtain, CRIMSON, RED_LINE, 3.4),
        both("M-206 -104 C-206 -74 -216 -50 -230 -30 M-160 -104 C-164 -76 -184 -60 -206 -46 M-112 -104 C-120 -82 -144 -66 -172 -56", line=RED_LINE, width=2.4, opacity=0.55),
        both("M-62 -106 C-84 -54 -150 -50 -196 -32 C-222 -18 -232 20 -226 74", line=GOLD, width=4),
        *(sparkle(x, y, r) for x, y, r in ((-70, -40, 9), (76, -54, 10), (50, 0, 7), (-58, 14, 6))),
    ]


def royal_barge():
    """Members travel like kings. In the evening sky before the bow hangs the button of the lucky wheel."""
    hull = (
        "M-226 -40 C-212 -4 -176 28 -120 32 L104 32 C150 30 172 4 176 -32 C178 -62 200 -76 218 -64"
        " C206 -58 204 -46 204 -32 C204 32 166 78 100 80 L-110 80 C-176 78 -226 26 -226 -40 Z"
    )
    oars = " ".join(f"M{x} 46 L{x - 26} 92" for x in (-140, -104, 66, 102, 138))
    barge = [
        friend("A", -128, 44, 0.86, (40, -50)),
        friend("F", 96, 44, 0.84, (40, -50)),
        friend("D", 138, 28, 0.8),
        *(story.post(x, -44, 40, 9) for x in (-74, 44)),
        group(whole("happy", "smile"), x=-15, y=14, scale=0.56),
        put(crown(), -15, -34, 0.46),
        group(story.gable(82, 56, ()), x=-15, y=-42),
        path(hull, GOLDEN, GOLD_LINE, 4),
        path("M-212 -4 C-190 34 -160 48 -116 50 L100 50 C146 50 180 24 190 -12", line=RED, width=9),
        path("M-196 30 C-176 56 -150 66 -110 68 L98 68 C136 68 166 50 182 24", line=GOLD_LIGHT, width=3.4),
        path("M186 -62 C176 -84 190 -96 200 -92 C196 -86 200 -80 208 -76 Z", CRIMSON, RED_LINE, 2.6),
        path("M214 -66 L238 -58 L214 -54 Z", CRIMSON, RED_LINE, 2.6),
        disc(203, -64, 4, "#2a1830"),
        path("M228 -54 L228 -34", line=RED_DARK, width=5),
        disc(228, -28, 6, GOLDEN, GOLD_LINE, 2),
        path(oars, line=TEAK_LINE, width=8),
        path(oars, line=TEAK_LIGHT, width=4),
        put(medal(), -15, 46, 0.66),
    ]
    return [
        backdrop((0, "#5a3aa8"), (0.45, "#f0709c"), (0.7, "#ffd08a")),
        disc(180, 44, 100, glow("#fff0b0", 1)),
        disc(180, 44, 34, "#fff3c0"),
        path("M-246 48 L-246 6 C-220 -26 -196 -12 -184 14 C-160 -30 -130 -14 -118 20 L-90 48 Z", "#a04a98", opacity=0.75),
        floor("M-246 48 L246 48", down((0, "#ffb48a"), (0.4, "#c8609c"), (1, "#5a3a98"))),
        path("M146 57 L214 57 M160 68 L200 68 M-232 66 L-208 66 M214 84 L234 84", line="#fff0c0", width=3.4, opacity=0.7),
        group(*barge, x=-62, y=19, scale=0.765),
        path("M-226 88 Q-206 78 -186 88 Q-166 78 -146 88 Q-126 78 -106 88 Q-86 78 -66 88 Q-46 78 -26 88 Q-6 78 14 88 Q34 78 54 88 Q74 78 94 88 Q114 78 134 88", line=WHITE, width=4, opacity=0.85),
        *(sparkle(x, y, r) for x, y, r in ((-212, -76, 9), (60, -70, 8), (104, 22, 7), (-150, -60, 6))),
    ]


def sunken_treasure():
    """The super pack lies on the river's bed, where the turtle has found it."""
    shafts = "M-150 -106 L-96 -106 L70 84 L-50 84 Z M-60 -106 L-34 -106 L170 80 L112 84 Z M-222 -106 L-190 -106 L-120 80 L-180 80 Z"
    weed = "M0 0 C-14 -18 12 -34 -2 -54 C-8 -66 2 -76 6 -84 C18 -66 6 -56 12 -40 C18 -24 4 -14 10 0 Z"
    fish = path("M-20 0 Q-2 -18 18 0 Q-2 18 -20 0 Z M-16 0 L-32 -11 L-32 11 Z", lit("#ffe58a", "#ff9a3c", "#e8622a"), "#8c3410", 2.8) + disc(8, -3, 2.6, "#2a1830")
    gold = ((10, -14, 4), (28, 0, 10), (-6, 0, -8), (10, 16, 0), (42, 20, 14), (-24, 20, -16))
    return [
        backdrop((0, "#a8f4ec"), (0.35, "#2fb4c8"), (1, "#145a94")),
        path("M-222 -104 Q-180 -92 -140 -104 Q-90 -90 -40 -104 Q20 -90 80 -104 Q140 -92 220 -104", line=WHITE, width=5, opacity=0.8),
        path(shafts, WHITE, opacity=0.2),
        path("M-246 70 L-246 30 C-220 0 -180 14 -160 40 L-120 70 Z M246 70 L246 10 C220 -20 180 0 164 40 L130 70 Z", "#1a6a9c", opacity=0.7),
        floor("M-246 70 Q-120 54 0 64 T246 62", down((0, "#f6dc9c"), (1, "#c89a5c")), "#8a6a3c", 3),
        *(put([path(weed, LEAFY, LEAF_LINE, 2.6)], x, 92, size, turn) for x, size, turn in ((-218, 1.15, -6), (-196, 0.8, 8), (216, 1.05, 6), (196, 0.7, -8))),
        disc(10, 0, 130, glow("#ffe98a", 1)),
        shade(10, 94, 96),
        put([path("M-34 0 C-34 -24 -22 -30 0 -30 C22 -30 34 -24 34 0 Z", TEAK_DARK, TEAK_LINE, 3), path("M-27 0 C-27 -18 -18 -23 0 -23 C18 -23 27 -18 27 0 Z", "#4a2416")], 10, 12, 2.15),
        *(put(ingot(), x, y, 0.86, turn) for x, y, turn in gold),
        box(-64, 32, 148, 62, 9, WOODEN, TEAK_LINE, 4.4),
        path("M-34 32 L-34 94 M54 32 L54 94", line=GOLD_LINE, width=17),
        path("M-34 34 L-34 92 M54 34 L54 92", line=GOLD, width=10),
        box(-68, 28, 156, 13, 6, GOLDEN, GOLD_LINE, 3),
        box(-6, 36, 32, 30, 7, GOLDEN, GOLD_LINE, 3.4),
        disc(10, 48, 4.6, GOLD_LINE),
        put(saucer(), 134, -44, 1.05, 8),
        put(moves(), 138, 70, 0.78, 14),
        put(ingot(), -106, 84, 0.72, -12),
        piece("D", DELIGHTED, x=-138, y=-6, scale=2.35, turn=-12),
        put([fish], 204, -6, 0.8),
        put([fish], -204, -60, 0.66),
        *(disc(x, y, r, WHITE, None, 1, 0.25) + disc(x, y, r, "none", WHITE, 2, 0.8) for x, y, r in ((-92, -50, 7), (-82, -72, 5), (-96, -88, 3.4), (76, -74, 6), (92, -92, 4), (214, 24, 4), (-170, 48, 5))),
        *(sparkle(x, y, r) for x, y, r in ((-44, -34, 9), (62, -44, 11), (84, 10, 8))),
    ]


def kite(x, y, turn, tone):
    sail = path("M0 -30 L22 -4 L0 30 L-22 -4 Z", tone[1], tone[3], 3) + path("M0 -27 L19 -4 L0 -4 Z M0 -4 L0 26 L-19 -4 Z", PAPER, opacity=0.85)
    return put([path("M0 30 q-10 12 0 22 t-2 22", line=tone[2], width=4), sail], x, y, 1, turn)


def sunday_hill():
    """The great magic rises like Sunday's sun; energy floats by in lanterns."""
    return [
        backdrop((0, "#2f9cf0"), (0.45, "#8fe0f8"), (0.8, "#fff0b0")),
        rays(0, 4, 16, "#fff6c0", 0.45),
        path("M-246 60 L-246 10 C-226 -34 -190 -30 -176 14 C-160 -14 -130 -10 -118 30 L-90 60 Z M246 60 L246 0 C226 -40 196 -30 184 14 C170 -10 146 -8 132 30 L110 60 Z", "#7fc4b8", opacity=0.8),
        disc(0, 0, 140, glow("#fffbe0", 1)),
        put(power_magic(), 0, -2, 2.3),
        path("M-192 14 Q-186 -16 -204 -44 M186 40 Q200 0 206 -42", line=WHITE, width=2.4),
        kite(-206, -62, -18, scenery.SCARLET),
        kite(208, -62, 20, scenery.VIOLET),
        put(sky_lantern(0, DELIGHTED), -116, -48, 0.92, -6),
        put(sky_lantern(0, DELIGHTED), 120, -42, 0.92, 6),
        floor("M-246 58 Q-150 30 -40 62 Q60 84 150 54 Q200 40 246 54", down((0, "#a8e85a"), (1, "#4fae44")), LEAF_LINE, 3),
        path("M-60 100 L-34 76 L44 76 L70 100 Z", RED_LIGHT, RED_LINE, 3),
        path("M-40 100 L-18 76 M0 100 L4 76 M40 100 L26 76 M-48 88 L58 88", line=WHITE, width=4, opacity=0.8),
        put([*bowl(GOLDEN, GOLD_LINE)], 4, 78, 0.42),
        *(disc(x, 76, 7, colour, TEAK_LINE, 2) for x, colour in ((-10, RED), (4, GOLD), (18, GREEN))),
        friend("F", -170, 84, 1.0, (160, -130)),
        friend("E", 172, 84, 1.0, (40, -130)),
        friend("C", -92, 103, 0.86, (20, 0)),
        friend("A", 112, 103, 0.86, (30, -30)),
        *(thing(scenery.flowers(WHITE, LOTUS), x, y, 1.3, x + 300) for x, y in ((-214, 90), (214, 92))),
    ]


def silhouette(shapes, colour):
    """What is drawn first gives the outline; faces are not seen from behind."""
    shapes = "".join(shapes[:4])
    return re.sub(r'(fill|stroke)="(?!none)[^"]*"', rf'\1="{colour}"', shapes)


def open_air_cinema():
    """Seen from the last row."""
    edge, dark = "#8fb0ff", "#1c1c58"  # the screen shines on everybody's fur
    seats = (("E", -186, 86, 1.08), ("A", -108, 90, 1.18), ("D", 112, 94, 1.13), ("B", 190, 88, 1.13))
    rows = [(ANIMALS[letter](RESTING), *seat) for letter, *seat in seats] + [([*head()[:2], group(*hat(), y=-40)], 0, 92, 0.74)]
    audience = (put([silhouette(shapes, colour)], x, y + low, size) for shapes, x, y, size in rows for low, colour in ((-4, edge), (0, dark)))
    pennants = (path(f"M{x - 11} {y} h22 l-11 19 Z", colour, TEAK_LINE, 2) for x, colour in zip(range(-210, 211, 42), (RED, GOLD, GREEN, LOTUS, RIVER_LIGHT, GOLD) * 2) for y in [-96 + (1 - (x / 226) ** 2) * 12])
    return [
        backdrop((0, "#141a52"), (0.7, "#3a4aa8"), (1, "#5a5ac0")),
        *(disc(x, y, r, WHITE, opacity=0.8) for x, y, r in ((-220, -50, 2), (-196, -22, 1.6), (212, -40, 2), (190, -10, 1.6), (226, 8, 1.6), (-226, 14, 1.4))),
        thing(scenery.palm(scenery.NIGHT), -208, 66, 1.7, 2),
        thing(scenery.palm(scenery.NIGHT), 208, 66, 1.7, 5),
        haze(0, -8, 230, 130, "#bfe0ff", 0.9),
        floor("M-246 62 Q0 50 246 62", down((0, "#3a4a9a"), (1, "#1c2468"))),
        *(box(x - 6, -88, 12, 156, 5, lit("#e4f08c", "#b4c84e", "#8aa032"), LEAF_LINE, 3) for x in (-136, 136)),
        path("M-128 -74 Q0 -68 128 -74 Q122 -10 128 50 Q0 44 -128 50 Q-122 -10 -128 -74 Z", down((0, WHITE), (1, "#ffeec4")), TEAK_LINE, 4),
        path("M-108 -58 Q0 -53 108 -58 Q103 -10 108 34 Q0 29 -108 34 Q-103 -10 -108 -58 Z", down((0, "#8fe0f8"), (0.6, "#fff0c8"), (0.62, RIVER_LIGHT), (1, RIVER))),
        put(coin(), -66, 2, 0.8, -10),
        put(ingot(), 0, -10, 1.4),
        put(coin(), 66, 2, 0.8, 10),
        *pennants,
        *audience,
    ]


def leap_for_joy():
    """Five stars, and everybody jumps for one."""
    arch = ((-150, -50, 21, -20), (-78, -72, 24, -10), (0, -66, 28, 0), (78, -72, 24, 10), (150, -50, 21, 20))
    jumps = (("A", -190, 70, 0), ("B", -116, 50, -8), ("F", -40, 40, 6), ("E", 40, 40, -6), ("C", 112, 54, 8), ("D", 188, 72, 10))
    rainbow = ((236, "#ff7a8a"), (222, "#ffbe5a"), (208, "#fff07a"), (194, "#8fe07a"), (180, "#7ac8ff"))
    return [
        backdrop((0, "#4fb8f5"), (0.8, "#e6fbf4")),
        *(path(f"M{-r} 96 A{r} {r * 0.8:.0f} 0 0 1 {r} 96", line=colour, width=15, opacity=0.6) for r, colour in rainbow),
        disc(0, -30, 120, glow(WHITE, 0.9)),
        floor("M-246 74 Q-130 50 0 70 T246 66", down((0, "#b5f06c"), (1, "#4fae44")), LEAF_LINE, 3),
        *(thing(scenery.flowers(WHITE, LOTUS, GOLD), x, y, 1.2, x + 300) for x, y in ((-226, 98), (-78, 102), (76, 102), (226, 96))),
        *(put(star(r), x, y, 1, turn) for x, y, r, turn in arch),
        *(shade(x, 92, 28) + friend(letter, x, y, 0.96, (155, -155), turn=turn) for letter, x, y, turn in jumps),
    ]


def paw(x, y, turn, coat, line):
    """It reaches in from below the frame."""
    fingers = (oval(dx, dy, 8.6, 11, coat, line, 3.4) for dx, dy in ((-13, -14), (13, -14), (0, -19)))
    return put([path("M-22 190 L-21 -2 Q0 -22 21 -2 L22 190 Z", coat, line, 4), *fingers, oval(0, -5, 18, 10, coat)], x, y, 1, turn)


def counter():
    """A gift code is handed over the counter; seen from above."""
    planks = " ".join(f"M-244 {y} L244 {y}" for y in (-66, -22, 22, 66))
    cup = [disc(0, 0, 31, WHITE, RIVER_LINE, 3), disc(0, 0, 20, lit(WHITE, "#d8f0f4", "#a8d0dc"), RIVER_LINE, 2.6), disc(0, 0, 15, "#d98a3c", "#8a4a1c", 2), path("M-8 -4 Q-4 -10 4 -9", line="#ffd8a0", width=3)]
    return [
        backdrop((0, "#e0a868"), (1, "#b8763c")),
        path(planks, line=TEAK_DARK, width=3, opacity=0.7),
        path("M-130 -100 L-130 -68 M60 -64 L60 -24 M-60 -20 L-60 20 M150 24 L150 64 M-170 68 L-170 104", line=TEAK_DARK, width=3, opacity=0.7),
        disc(0, 0, 150, glow("#fff3c8", 0.9)),
        path("M-140 -78 L112 -92 L138 74 L-116 90 Z", lit("#8fe8e4", "#3cb4c0", "#1c8ca4"), RIVER_LINE, 3.4),
        path("M-128 -67 L102 -80 L126 64 L-106 78 Z", line=WHITE, width=3, opacity=0.7),
        put(ticket(), -46, -6, 2.15, 2),
        paw(-122, 46, 40, lit("#d9a06b", "#a86c3f", "#84502c"), "#4a2614"),
        put(gift(), 128, -22, 1.5, 8),
        paw(136, 34, -30, lit("#ffc163", "#ff8f1f", "#ec6a10"), "#7c2d0c"),
        put(cup, -206, -66, 0.95),
        put(coin(), 214, -74, 0.7),
        put(coin(), 208, -36, 0.7, 20),
        put(ingot(), 10, 84, 0.66, -12),
        sparkle(-118, -62, 10),
        sparkle(78, -62, 9),
    ]


# --- Good news.


def camp_fire():
    """Sunday's magic is bought, and burns for an hour."""
    logs = (put([box(-54, -9, 108, 18, 8, WOODEN, TEAK_LINE, 3.4), oval(-47, 0, 6, 8, TEAK_LIGHT, TEAK_LINE, 2)], 0, 88, 0.9, turn) for turn in (-13, 13))
    woods = "M-246 62 L-246 -66 Q-214 -84 -196 -46 Q-166 -66 -152 -24 Q-122 -30 -112 62 Z"
    return [
        backdrop((0, "#12204e"), (0.7, "#2c5a6c"), (1, "#2c5a4c")),
        *(disc(x, y, r, WHITE, opacity=0.85) for x, y, r in ((-130, -78, 2), (-92, -52, 1.6), (-60, -90, 2), (82, -88, 1.8), (128, -64, 2.2), (104, -40, 1.5))),
        disc(190, -76, 15, "#fff6c8"),
        disc(183, -80, 13, "#182a58"),
        both(woods, "#16344c"),
        disc(0, 0, 200, glow("#ffb04a", 1)),
        floor("M-246 62 Q0 44 246 62", down((0, "#7a8a4a"), (1, "#2c4a3c")), "#1c3430", 3),
        haze(0, 84, 170, 26, "#ffd070", 1),
        *logs,
        put([flame()], -30, 58, 0.95, -8),
        put([flame()], 30, 58, 0.95, 8),
        put([flame()], 0, 48, 1.35),
        put(power_magic(), 0, -42, 1.5),
        friend("D", -112, 100, 1.15),
        friend("A", -186, 96, 1.12, CHEER),
        friend("E", 108, 100, 1.08, (30, -130)),
        friend("C", 178, 98, 1.08, (20, 0)),
        *(disc(x, y, r, "#ffd45c") for x, y, r in ((-62, 10, 3), (64, 16, 2.6), (-84, -30, 2.2), (86, -18, 2.8), (-50, -92, 2), (58, -94, 2))),
    ]


def cloud(x, y, size):
    return put([path("M-50 14 C-74 12 -68 -16 -46 -12 C-44 -36 -8 -42 2 -20 C18 -36 46 -24 42 -6 C66 -8 66 14 46 14 Z", WHITE, "#a8cdea", 3)], x, y, size)


def balloon(x, y, size):
    skin = [path("M0 50 C-30 34 -70 14 -70 -24 C-70 -66 -36 -84 0 -84 C36 -84 70 -66 70 -24 C70 14 30 34 0 50 Z", lit("#ffc2dc", LOTUS, LOTUS_DARK), LOTUS_LINE, 4)]
    skin.append(path("M-8 46 C-44 20 -46 -60 -4 -83 L4 -83 C46 -60 44 20 8 46 Z", "#fff0dc", LOTUS_LINE, 2.6))
    skin.append(path("M-3 46 C-18 20 -18 -60 0 -83 C18 -60 18 20 3 46 Z", LOTUS_DARK, LOTUS_LINE, 2.6))
    return put(skin, x, y, size)


def air_mail():
    """The update comes through the sky."""
    return [
        backdrop((0, "#3aa0f0"), (0.7, "#b8ecfa"), (1, "#fff4d8")),
        rays(-190, -70, 18, WHITE, 0.14),
        disc(-190, -70, 70, glow("#fffbd0", 1)),
        disc(-190, -70, 20, "#fff6b8"),
        cloud(-130, 10, 0.8),
        cloud(196, -66, 0.8),
        path("M-246 92 L-210 64 L-176 92 L-150 76 L-116 100 L-60 107 L-220 108 Q-246 108 -246 82 Z M246 92 L214 60 L180 90 L150 78 L110 104 L60 107 L220 108 Q246 108 246 82 Z", "#6fc0a8"),
        balloon(0, -40, 0.7),
        path("M-8 -4 L-26 28 M8 -4 L26 28", line=TEAK_LINE, width=3),
        put(parcel(RIVER), 0, 52, 1.12),
        friend("C", -112, 58, 1.15, (80, 0), turn=-8),
        group(whole("happy", "laugh", 84), x=128, y=34, scale=0.62),
        cloud(136, 74, 1.2),
        cloud(-176, 92, 0.95),
        cloud(-30, 106, 0.6),
    ]


def landing():
    """The parcel has arrived on the pier."""
    planks = " ".join(f"M{x * 0.6:.0f} 34 L{x} 106" for x in range(-200, 201, 50))
    return [
        backdrop((0, "#ff9a5c"), (0.6, "#fff0b8")),
        disc(-150, 0, 100, glow("#fffbe0", 1)),
        disc(-150, 0, 26, "#fffbe0"),
        path("M-246 34 L-246 4 C-226 -20 -206 -10 -196 12 L-180 34 Z M246 34 L246 -20 C226 -64 196 -50 184 0 C166 -24 144 -14 130 34 Z", "#d98a5c", opacity=0.7),
        floor("M-246 32 L246 32", down((0, "#ffdc9c"), (0.4, "#5cc8c8"), (1, RIVER_DARK))),
        path("M-200 44 L-130 44 M-186 56 L-146 56 M196 52 L230 52", line=WHITE, width=3.4, opacity=0.7),
        path("M-128 34 L128 34 L222 106 L-222 106 Z", down((0, TEAK_LIGHT), (1, "#c4854a")), TEAK_LINE, 3.6),
        path(planks, line=TEAK_DARK, width=2.4),
        path("M6 30 C60 -44 130 -44 176 14 C196 26 200 52 178 56 C120 66 60 60 6 54 Z", lit("#ffc2dc", LOTUS, LOTUS_DARK), LOTUS_LINE, 4),
        path("M40 52 C70 10 110 -20 140 -14 M110 56 C120 30 140 14 160 10", line="#fff0dc", width=12),
        shade(-6, 92, 78),
        put(parcel(GREEN_DARK), -6, 34, 1.9),
        put(seal(TICK), 52, -22, 1.05),
        friend("D", -92, 100, 1.3),
        friend("E", 96, 100, 1.15, CHEER),
        friend("B", -164, 98, 1.1, CHEER),
        *(sparkle(x, y, r) for x, y, r in ((-70, -50, 10), (96, -64, 9), (-34, -78, 7))),
    ]


def firework(x, y, size, colour):
    ways = [(math.sin(n * math.pi / 6), math.cos(n * math.pi / 6)) for n in range(12)]
    rays_ = " ".join(f"M{20 * dx:.0f} {20 * dy:.0f} L{46 * dx:.0f} {46 * dy:.0f}" for dx, dy in ways)
    sparks = " ".join(f"M{55 * dx:.0f} {55 * dy:.0f} h0.2" for dx, dy in ways)
    return put([disc(0, 0, 66, glow(colour, 0.7)), path(rays_, line=colour, width=4), path(sparks, line=WHITE, width=7), sparkle(0, 0, 10)], x, y, size, x)


def night_of_thanks():
    """Fireworks over the temple, seen from the other bank."""
    fires = ((-150, -46, 0.86, "#ff8fb8"), (-52, -66, 0.62, "#7fe3e4"), (70, -56, 0.74, "#ffd45c"), (170, -44, 0.9, "#c59bff"))
    lanterns = ((-190, 64, 1), (198, 66, 1.05))
    return [
        backdrop((0, "#15154e"), (0.6, "#5a3a9c"), (0.8, "#c8609c")),
        *(firework(*fire) for fire in fires),
        path("M-246 50 L-246 18 C-220 -10 -196 0 -180 26 L-120 36 L-60 30 L60 30 L130 36 L180 20 C210 -6 230 4 246 20 L246 50 Z", "#2c2060"),
        thing(scenery.chedi(True), 118, 48, 0.8),
        floor("M-246 48 L246 48", down((0, "#8a5ab8"), (1, "#1c1c5c"))),
        *(path(f"M{x - 26} {y} h52 M{x - 16} {y + 10} h32", line=colour, width=4, opacity=0.6) for x, y, colour in ((-150, 58, "#ff8fb8"), (-40, 56, "#ffd45c"), (70, 58, "#ffd45c"), (170, 58, "#c59bff"))),
        *(put(story.krathong(), x, y, size) for x, y, size in lanterns),
        disc(0, 40, 120, glow("#ffe9a0", 1)),
        floor("M-246 82 Q0 66 246 82", down((0, "#5a8a5c"), (1, "#2c4a5c")), "#1c2a44", 3),
        shade(0, 96, 90),
        put(gift(), 0, 44, 1.6),
        friend("A", -76, 100, 1.08, (150, -150)),
        friend("F", 78, 100, 1.08, (150, -150)),
    ]


def poster():
    """A new version is here: everybody comes by balloon. 244 x 286; a note lies over the lowest third."""
    weave = " ".join(f"M-92 {y} Q0 {y + 14} 92 {y}" for y in (44, 62, 80)) + " " + " ".join(f"M{x} 30 L{x * 0.86:.0f} 104" for x in range(-72, 73, 24))
    frame(
        "News_poster",
        244,
        box(-244, -286, 488, 572, 0, down((0, "#5b4bb0"), (0.34, "#f09ac0"), (0.6, "#ffe9b8"))),
        disc(0, -60, 230, glow("#fffbe0", 0.9)),
        path("M-244 110 L-244 20 C-230 -50 -190 -54 -172 20 C-150 -10 -120 0 -100 50 L-60 110 Z M244 110 L244 0 C226 -40 200 -30 188 30 C170 -60 130 -50 112 40 L70 110 Z", "#8a62b8", opacity=0.6),
        box(-244, 96, 488, 190, 0, down((0, RIVER_LIGHT), (0.5, RIVER), (1, RIVER_DARK))),
        cloud(-176, -40, 0.9),
        cloud(182, -84, 0.8),
        balloon(0, -172, 1.28),
        group(
            path("M-34 -104 L-92 30 M34 -104 L92 30 M-12 -90 L-34 30 M12 -90 L34 30", line=TEAK_LINE, width=4),
            friend("A", -66, 52, 1.0, (150, -14)),
            friend("B", 66, 52, 1.0, (14, -150)),
            group(whole("happy", "laugh", 78), y=10, scale=0.74),
            path("M-96 28 L96 28 L80 106 Q0 122 -80 106 Z", lit("#ffe2a0", "#e0a858", "#b87a34"), TEAK_LINE, 4.4),
            path(weave, line=TEAK, width=3, opacity=0.7),
            box(-102, 20, 204, 16, 8, WOODEN, TEAK_LINE, 4),
            *(disc(x, 62, 11, GOLDEN, GOLD_LINE, 3) for x in (-48, 0, 48)),
            y=-24,
        ),
        cloud(-150, 78, 1.2),
        cloud(156, 66, 1.3),
        *(sparkle(x, y, r) for x, y, r in ((-128, -150, 12), (140, -176, 10), (118, -20, 9), (-118, -250, 7))),
        high=286,
    )


SCENES = {
    "Offer_first": surprise,
    "Offer_newbie": market_stall,
    "Offer_vip": treasury,
    "Offer_member": royal_barge,
    "Offer_super": sunken_treasure,
    "Offer_sunday": sunday_hill,
    "Offer_sunday_bought": camp_fire,
    "Offer_cinema": open_air_cinema,
    "Offer_rating": leap_for_joy,
    "Offer_code": counter,
    "News_update": air_mail,
    "News_ready": landing,
    "News_thanks": night_of_thanks,
}


def draw():
    for name, scene in SCENES.items():
        golden_frame(name, *scene())
    poster()
