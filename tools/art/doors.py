"""Doors that take, shut in and lock, and what grows over the board: bombs, poison and its frog, ice storms.

Drawn around (0, 0) with two units a point, like everything on the board.
"""
from animals import ANIMALS, BLINKING, DELIGHTED, RESTING, blush, eyes, shine
from board import COLOURS, any_animal, ICE_LINE, frame
from hand import *
from items import sparkle

STRAINED = 4  # a mood beside those of the animals
MOODS = {"": RESTING, "_blink": BLINKING, "_strained": STRAINED}
VENOM, VENOM_LINE = "#b6f23c", "#2a0f45"
IRON, IRON_LINE = lit("#f4f7fb", "#b9c4d4", "#8492ab"), "#2b3350"


def look(mood, x, y, r, iris, line):
    """Eyes that can also be screwed shut."""
    if mood == STRAINED:
        return both(f"M{x + r * 0.8} {y - r * 0.7} L{x - r * 0.7} {y} L{x + r * 0.8} {y + r * 0.7}", line=line, width=3.4)
    if mood == BLINKING:
        return both(f"M{x - r * 0.85} {y} Q{x} {y + r * 0.95} {x + r * 0.85} {y}", line=line, width=3.2)
    return eyes(mood, x, y, r, iris)


def lamps(lit_ones):
    """The moves until a door acts."""
    if not lit_ones:
        return []
    left = -(lit_ones - 1) * 6
    return [box(left - 7.5, -7, 15 - 2 * left, 14, 7, "#3a1c12", GOLD_LINE, 1.4)] + [
        disc(left + 12 * i, 0, 4.6, lit(WHITE, "#ffe14a", GOLD) if lit_ones > 1 else lit(WHITE, "#ff6a5a", RED)) for i in range(lit_ones)
    ]


def bomb(left):
    """It heats up as its fuse gets shorter; the countdown stands on it."""
    tones = {4: ("#7a86a0", "#48526e", "#2f3750"), 3: ("#a98a92", "#6e4a62", "#4a3048"), 2: ("#ffb070", "#d9622a", "#a83c1e")}
    tip = -19 - 3.4 * left
    return [
        path(f"M6 -16 Q12 {tip + 4} 10 {tip}", line="#3a2410", width=6),
        path(f"M6 -16 Q12 {tip + 4} 10 {tip}", line="#e9c98a", width=3),
        group(box(-6, -22, 12, 8, 2, GOLDEN, GOLD_LINE, 2), turn=20),
        disc(0, 0, 18, lit(*tones.get(left, (RED_LIGHT, "#f0303f", "#b81c38"))), "#1c1428", 3.2),
        shine(-8, -9, 5, 2.6),
    ]


def poison(mood):
    """A grumpy puddle that fills its cell: square and dark, so that nobody takes it for the gibbon."""
    body = (
        "M-33 -16 C-35 -30 -24 -35 -14 -31 C-6 -37 6 -36 12 -31 C24 -36 36 -29 33 -15 C37 -4 32 4 34 14 C39 28 30 36 20 32"
        " C14 38 6 36 2 32 C-6 38 -14 35 -18 32 C-30 37 -38 27 -34 14 C-31 4 -37 -5 -33 -16 Z"
    )
    slime = "M-30 -18 C-31 -28 -23 -31 -14 -27 C-6 -33 6 -32 12 -27 C23 -32 32 -27 30 -17 C29 -8 23 -9 22 -18 C16 -22 10 -21 6 -20"
    slime += " C5 -12 -2 -12 -3 -20 C-10 -23 -17 -22 -21 -19 C-21 -6 -30 -7 -30 -18 Z"
    mouth = oval(0, 18, 10, 8, VENOM_LINE) + oval(0, 21, 6, 3.4, VENOM) if mood == STRAINED else (
        path("M-11 19 Q0 12 11 19", line=VENOM_LINE, width=3.4) + path("M3 17 L6 24 L9 19 Z", WHITE)
    )
    return [
        path(body, lit("#9b4fd0", "#6a2a9e", "#4a1a78"), VENOM_LINE, 4),
        path(slime, down((0, "#e4ff8a"), (1, "#8fd628"))),
        look(mood, 13, 1, 8, "#7fc41c", VENOM),
        both("M23 -10 L6 -5", line=VENOM_LINE, width=4.4),
        mouth,
        disc(-24, 21, 4, VENOM, opacity=0.8) + disc(25, 18, 2.8, VENOM, opacity=0.8),
    ]


def frog(mood):
    """The red frog on its leaf. Before it strikes, it blows up its throat."""
    line, skin = "#5c102e", lit("#ff9db0", "#e23f62", "#b3264c")
    throat = oval(0, 15, 22, 15, lit("#f4ffc0", VENOM, "#86c826"), line, 3) if mood == STRAINED else oval(0, 19, 14, 10, "#ffe1c4")
    return [
        oval(0, 27, 36, 10, LEAFY, LEAF_LINE, 3),
        both("M-14 16 C-28 2 -38 14 -33 25 C-29 31 -18 30 -12 26 Z", skin, line, 3.6),
        "".join(disc(s * 15, -22, 12, skin, line, 4) for s in (-1, 1)),
        path("M0 -21 C20 -23 31 -8 28 7 C26 23 14 30 0 30 C-14 30 -26 23 -28 7 C-31 -8 -20 -23 0 -21 Z", skin, line, 4),
        "".join(disc(s * 15, -22, 10, "#ec5876") for s in (-1, 1)),
        "".join(disc(x, y, r, VENOM_LINE) + disc(x, y, r * 0.55, VENOM) for x, y, r in ((-21, 8, 4.4), (22, 6, 5), (0, -14, 4))),
        throat,
        look(RESTING if mood == STRAINED else mood, 15, -22, 8, "#7fc41c", line),
        path("M-18 -4 Q0 8 18 -4", line=line, width=3.2),
        both("M-16 31 L-12 25 L-11 32 M-12 25 L-6 31", line=line, width=3),
    ]


def ice_storm(mood):
    """A snow cloud with full cheeks."""
    cloud = "M-24 17 C-40 16 -40 -6 -28 -9 C-31 -27 -13 -33 -6 -27 C2 -39 25 -34 25 -17 C41 -14 41 15 25 17 C12 22 -12 22 -24 17 Z"
    tones = ("#ffffff", "#c9d8ff", "#8f9fe8") if mood == STRAINED else ("#ffffff", "#d5efff", "#8fc2ee")
    return [
        path(cloud, lit(*tones), ICE_LINE, 4),
        path("M2 -23 C8 -30 19 -25 16 -19 C14 -15 9 -17 11 -20", line="#6db4e8", width=2.4),
        look(mood, 11, -6, 6.6, "#2c8ae0", "#1c3f78"),
        blush(22, 5, opacity=0.9 if mood == STRAINED else 0.5),
        path("M-7 9 L-3 6 L0 9 L3 6 L7 9", line="#1c3f78", width=2.6) if mood == STRAINED else oval(0, 9, 3.6, 4.2, "#1c3f78"),
    ]


def icicles(count):
    step = min(17, 58 / count)
    return [
        group(path("M-6.4 -12 L6.4 -12 L0 13 Z", across((0, WHITE), (1, "#6dc8f8")), "#1c4f8c", 2.4), x=(i - (count - 1) / 2) * step)
        for i in range(count)
    ]


def spirit_house(colour):
    """A little shrine that wears the colour which it takes. Its doorway is its mouth; its eyes are a frame of their own."""
    light, base, shade, line = COLOURS[colour - 1]
    return [
        box(-29, -10, 58, 43, 4, lit("#fff4d8", "#ffe0a0", "#eebb66"), GOLD_LINE, 3),
        path("M-22 32 L-22 8 Q-22 -7 0 -7 Q22 -7 22 8 L22 32 Z", down((0, "#2e140a"), (1, "#7a4523")), GOLD_LINE, 2.4),
        box(-35, 30, 70, 7, 3, GOLDEN, GOLD_LINE, 2.4),
        path("M-5 -35 L0 -47 L5 -35 Z", GOLDEN, GOLD_LINE, 2.2),
        path("M-39 -20 C-30 -14 -24 -24 -17 -36 L17 -36 C24 -24 30 -14 39 -20 Q39 -7 30 -7 L-30 -7 Q-39 -7 -39 -20 Z", lit(light, base, shade), line, 3.4),
        path("M-31 -9 L31 -9", line=GOLD, width=3),
    ]


def flip_floor():
    return [
        box(-35, -35, 70, 70, 8, down((0, "#3a1c12", 0.55), (1, "#7a4523", 0.1)), TEAK_LINE, 4),
        box(-33, -33, 66, 66, 7, line=GOLD, width=3),
    ]


def flip_leaf():
    """The left one of two; it hangs on its left edge."""
    return [
        box(-16, -33, 32.5, 66, 4, across((0, "#2f9c94"), (0.3, "#5fd0bc"), (1, "#3aaea0")), "#124a52", 2.6),
        path("M-5 -31 L-5 31 M6 -31 L6 31", line="#1f7c7a", width=1.6),
        "".join(box(-17, y, 15, 7, 3, GOLDEN, GOLD_LINE, 1.8) for y in (-28, 19)),
    ]


def flip_face(moves):
    """It sleeps, stirs, and is wide awake one move before it opens."""
    line = "#0e343c"
    asleep = look(BLINKING, 14, -8, 9, None, line)
    if moves == 0:
        return [asleep, blush(23, 4), oval(0, 9, 4, 5, line)]
    if moves == 1:
        return [eyes(RESTING, 14, -7, 8), both("M5 -8 C5 -20 23 -20 23 -8 Z", "#2f9c94", line, 2.4), path("M-6 10 L6 10", line=line, width=3)]
    return [eyes(RESTING, 14, -9, 9), blush(24, 4), path("M-9 6 Q0 20 9 6 Z", "#8c2340", line, 2.4)]


def keeper(mood):
    """A red gate with a temple guard's face; its mouth is the keyhole."""
    return [
        path("M-29 31 L-29 -12 Q-29 -28 -10 -29 L0 -36 L10 -29 Q29 -28 29 -12 L29 31 Z", GOLDEN, GOLD_LINE, 3.4),
        path("M-23 29 L-23 -11 Q-23 -23 0 -25 Q23 -23 23 -11 L23 29 Z", CRIMSON, RED_LINE, 2.2),
        look(mood, 11, -7, 7, GOLD_DARK, "#3d0a1c"),
        both("M21 -18 Q13 -20 4 -12", line="#3d0a1c", width=3.8),
        path("M-3 11 C-9 3 9 3 3 11 L5 20 L-5 20 Z", "#2e0a14", GOLD, 2),
        both("M10 17 Q19 17 19 5 Q15 11 10 11 Z", WHITE, RED_LINE, 1.4),
    ]


def chain():
    flat = "".join(box(x - 8, -5.5, 16, 11, 5.5, line=colour, width=w) for x in (-28, -9, 9, 28) for colour, w in ((IRON_LINE, 6), ("#dbe2ee", 3)))
    return [flat] + [box(x - 6, -2.4, 12, 4.8, 2.4, IRON, IRON_LINE, 1.6) for x in (-37, -18.5, 0, 18.5, 37)]


def padlock():
    return [
        path("M-7 -2 L-7 -8 C-7 -17 7 -17 7 -8 L7 -2", line=IRON_LINE, width=6.4),
        path("M-7 -2 L-7 -8 C-7 -17 7 -17 7 -8 L7 -2", line="#dbe2ee", width=3),
        box(-12, -5, 24, 19, 5, CRIMSON, RED_LINE, 2.6),
        disc(0, 2, 3, GOLD_LIGHT) + path("M0 3 L0 9", line=GOLD_LIGHT, width=2.6),
    ]


def animal(colour, size, y=0.0):
    return group(*ANIMALS["ABCDEF"[colour - 1]](RESTING), scale=size, y=y)


def goals():
    frame("Demand_57", 44, group(*poison(RESTING), scale=1.1))
    frame("Demand_61", 44, group(*frog(RESTING), scale=1.1))
    frame("Element21_22", 44, group(*icicles(3), y=27), *ice_storm(RESTING))
    frame("Demand_52", 44, group(*spirit_house(5), eyes(RESTING, 9, -23, 6), any_animal(y=14, scale=0.5), y=4))
    frame("Goal_lock", 40, *keeper(RESTING))
    leaf = group(*flip_leaf(), x=-17)
    frame("Goal_flip_door", 40, box(-37, -36, 74, 72, 8, "#7a4523", TEAK_LINE, 4), leaf, group(leaf, turn=180), *flip_face(2))


def draw():
    goals()
    for name, mood in MOODS.items():
        frame(f"Poison{name}", 40, *poison(mood))
        frame(f"Frog_poison{name}", 40, *frog(mood))
        frame(f"Ice_storm{name}", 42, *ice_storm(mood))
        frame(f"Locking_door{name}", 40, *keeper(mood))
    for count in range(1, 6):
        frame(f"Icicles_{count}", 38, *icicles(count), high=16)
    for count in range(6):
        frame(f"Door_lamps_{count}", 34, *lamps(count), high=9)
    for left in range(1, 5):
        frame(f"Bomb_{left}", 24, *bomb(left), high=38)
    frame("Bomb_spark", 14, disc(0, 0, 13, glow("#ffb52e")), sparkle(0, 0, 11, "#fff6b0", GOLD_DARK))
    frame("Poison_bubble", 10, disc(0, 0, 7, lit("#f4ffc0", VENOM, "#86c826"), "#3f6a12", 1.8), shine(-2, -3, 2.4, 1.4))
    frame("Frog_tongue", 37, box(-37, -4.5, 74, 9, 2, down((0, "#ffb3c6"), (1, LOTUS_DARK)), LOTUS_LINE, 2), high=8)
    frame("Frog_tongue_tip", 12, disc(0, 0, 9, lit(LOTUS_LIGHT, LOTUS, LOTUS_DARK), LOTUS_LINE, 2.4))
    for colour in range(1, 7):
        frame(f"Element28_{8 + 2 * colour}", 28, animal(colour, 0.56))
        frame(f"Element28_{9 + 2 * colour}", 42, *spirit_house(colour), high=50)
    for name, mood in (("", RESTING), ("_blink", BLINKING), ("_glad", DELIGHTED)):
        frame(f"House_eyes{name}", 20, eyes(mood, 9, 0, 6), high=10)
    frame("Flip_open", 38, *flip_floor())
    frame("Flip_leaf", 18, *flip_leaf(), high=36)
    for moves in range(3):
        frame(f"Flip_face_{moves}", 34, *flip_face(moves))
    frame("Door_arrow", 14, path("M-7 -12 L9 0 L-7 12 L-3 0 Z", down((0, WHITE), (1, "#ffe14a")), "#5a2408", 3))
    ray = "M-37 -{0} C0 -{0} 25 -{1} 37 0 C25 {1} 0 {0} -37 {0} Z".format  # thins out to its far end
    frame("Door_beam", 37, path(ray(13, 9), GOLD, opacity=0.35), path(ray(9, 6), GOLD, opacity=0.6), path(ray(5, 3), WHITE), high=14)
    frame("Door_chain", 44, *chain(), high=10)
    frame("Door_padlock", 16, *padlock(), high=18)
    frame("Door_shade", 37, box(-36, -36, 72, 72, 8, "#1c1428", opacity=0.3))
