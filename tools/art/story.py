"""The opening story: the pavilion by the river in four kinds of weather, the friends from head to foot, the boat.

Everything that moves is a frame of its own; `tools/make_story` puts them on the stage and moves them.
The far shore lies at 250 of the screen's 480 points, and sky and water reach to the edges of a phone of 20:9.
"""
import math
import random
from dataclasses import replace

import animals
import river
from board import COLOURS
from hand import *
from logo import lotus, petal
from river import DAWN, DAY, EVENING, W

STORM = replace(
    EVENING,
    sky=("#090d26", "#151d45", "#2b3c6c", "#4f6c94"),
    sun="#4f6c94",
    cloud="#33426e",
    hills=(("#40577f", "#354a73", "#2f426b"), ("#2e4069", "#233259", "#1c2a50"), ("#202e54", "#172244", "#101a38")),
    mist="#56749b",
    water=("#3f5c85", "#24406b", "#172c54", "#0d1a3a"),
    gleam="#7f9fc6",
)
MURK = replace(
    DAWN,
    sky=("#76839c", "#9ba3b2", "#c2c0bc", "#ddd3bd"),
    sun="#ddd6c4",
    cloud="#6f7890",
    hills=(("#bcbdbb", "#adb1b4", "#a2a9ad"), ("#a0a7a8", "#8b959b", "#7c8a8e"), ("#86918a", "#6c7a77", "#56675f")),
    mist="#dcd6c6",
    water=("#bdb08c", "#9c8a5e", "#77673f", "#54492e"),
    gleam="#cdc19a",
    pad=("#a3a866", "#7c884c", "#5f6b3c", "#3b4428"),
    flower=("#d8c4bd", "#b9969a", "#94707c"),
    flower_line="#5c4650",
)
MORNING = replace(DAY, sky=("#4fa9ee", "#8fd3f5", "#d9f0ec", "#ffefc2"), mist="#fff6dc", water=("#fff0c8", "#7fdad6", "#35b0c0", "#1c84a4"))
WEATHERS = {"evening": (EVENING, 200, 70), "storm": (STORM, 200, 0), "murk": (MURK, 200, 0), "morning": (MORNING, 200, 0)}

NAMES = dict(zip(("elephant", "tiger", "hornbill", "turtle", "cat", "gibbon"), "ABCDEF"))
MOODS = {"calm": animals.RESTING, "shut": animals.BLINKING, "glad": animals.DELIGHTED, "afraid": animals.AFRAID, "sad": animals.SAD}
STAYS = ("elephant", "hornbill")  # only they have a morning to be sad in
COATS = {  # light, base, shade, line, belly
    "elephant": ("#a8e4ff", "#4db4f5", "#2c8ae0", "#17407f", "#c8eeff"),
    "tiger": ("#ffc163", "#ff8f1f", "#ec6a10", "#7c2d0c", "#fff4e0"),
    "cat": ("#ffffff", "#fff6ea", "#e6d3d6", "#4b3350", "#ffffff"),
    "gibbon": ("#dcb0ff", "#a55cf0", "#8038d4", "#46207f", "#f3d4ff"),
}
POINTS = "#6b4a5e"  # the cat's paws and tail
PEN = 2.6


def centred(name, width, height, *shapes):
    save(f"Story_{name}", width, height, group(*shapes, x=width / 2, y=height / 2))


def rope(d, colour, line, width):
    """A thick line with an outline: a tail, a stem, a long arm."""
    return path(d, line=line, width=width + 2 * PEN * 0.85) + path(d, line=colour, width=width)


# --- The friends. A body is drawn around its middle, and sits on y = 22.


def body(name):
    light, base, shade, line, belly = COATS[name]
    coat, wide = lit(light, base, shade), 25 if name == "elephant" else 19
    paw = POINTS if name == "cat" else coat
    shapes = [
        path(f"M0 -26 C{wide * 0.8} -26 {wide} -6 {wide + 1} 6 C{wide + 1} 19 12 22 0 22 C-12 22 {-wide - 1} 19 {-wide - 1} 6 C{-wide} -6 {-wide * 0.8} -26 0 -26 Z", coat, line, PEN),
        oval(0, 5, wide * 0.6, 13, belly, opacity=0.9),
        oval(0, -12, wide * 0.75, 6, line, opacity=0.18),
    ]
    if name == "tiger":
        shapes.append(both("M-19.5 0 L-12 2 L-19.5 5 Z", "#6e2a14"))
    for s in (-1, 1):
        x = s * (wide - 4)
        shapes += [oval(x, 16, 8, 9, paw, line, PEN, turn=s * 22), oval(x, 18.4, 3.8, 3.2, "#ffb3c6", turn=s * 22)]
        shapes += [disc(x + s * 1.2 + dx, 12.6 + abs(dx) * 0.3 + s * dx * 0.3, 1.4, "#ffb3c6") for dx in (-3.4, 0, 3.4)]
    return shapes


def arm(name):
    """It hangs from the middle of its frame."""
    light, base, shade, line, belly = COATS[name]
    long, thick = {"elephant": (15, 11), "gibbon": (44, 7.5)}.get(name, (14, 8))
    hand = {"cat": POINTS, "gibbon": "#ffdcea", "tiger": belly}.get(name, light)
    return [rope(f"M0 0 Q-2 {long / 2} 0 {long}", base, line, thick), disc(0, long, thick / 2 - 0.2, hand)]


def tail(name):
    light, base, shade, line, belly = COATS[name]
    curl = "M0 0 C14 2 20 -6 17 -16 C15 -23 19 -28 24 -27"
    rings = path("M9 -4 L12 2 M14.4 -11 L20.6 -11 M14.4 -22 L20 -20", line="#6e2a14", width=2.6) if name == "tiger" else ""
    return [rope(curl, POINTS if name == "cat" else base, line, 6), rings]


def hornbill_body():
    line = "#7d4a05"
    return [
        path("M-8 2 L-38 12 Q-40 20 -33 24 L-4 14 Z", "#fffbe0", line, PEN),
        path("M-26 8 L-21 20 L-26 22 L-31 10 Z", "#5a3a2a"),
        rope("M-3 14 L-3 22 L2 22 M7 14 L7 22 L12 22", "#ff9420", line, 1.8),
        oval(0, 0, 17, 18, lit("#fff59a", "#ffd61f", "#f2a90e"), line, PEN),
        oval(6, 4, 8, 11, "#fffbe0", opacity=0.85),
    ]


def wing():
    return [
        path("M2 -3 C-10 -8 -17 4 -15 26 Q-10 26 -8 21 Q-3 24 -1 17 Q5 18 5 10 C8 4 7 0 2 -3 Z", lit("#ffe36a", "#f7b212", "#e08a0c"), "#7d4a05", PEN),
        path("M-8 20 L-7 9 M-1 16 L-1 7", line="#7d4a05", width=1.4, opacity=0.6),
    ]


def cushion(colours):
    """Everybody has one in their own colour, so that it is seen who is missing."""
    light, base, shade, line = colours
    return [
        "".join(disc(s * x, y, 2.4, GOLD, GOLD_LINE, 1) for s in (-1, 1) for x, y in ((28, 5), (22, -9))),
        path("M-21 -9 Q0 -13 21 -9 Q21 -2 27 4 Q20 11 0 11 Q-20 11 -27 4 Q-21 -2 -21 -9 Z", lit(light, base, shade), line, 1.8),
        path("M-25 4 Q0 8 25 4", line=GOLD_LIGHT, width=1.4),
        path("M-9 -6 L9 0 M9 -6 L-9 0", line=line, width=1, opacity=0.4),
        oval(0, -3, 2.6, 1.8, GOLD, GOLD_LINE, 0.8),
    ]


def friends():
    for (name, letter), colours in zip(NAMES.items(), COLOURS):
        for mood, number in MOODS.items():
            if mood != "sad" or name in STAYS:
                centred(f"{name}_{mood}", 72, 72, group(*animals.ANIMALS[letter](number), scale=0.88))
        if name not in STAYS:
            centred(f"{name}_cushion", 64, 26, *cushion(colours))
    for name in COATS:
        centred(f"{name}_body", 66, 58, *body(name))
        centred(f"{name}_arm", 20, 104 if name == "gibbon" else 48, *arm(name))
    for name in ("tiger", "cat"):
        centred(f"{name}_tail", 62, 68, *tail(name))
    centred("hornbill_body", 84, 52, *hornbill_body())
    centred("hornbill_arm", 36, 58, *wing())


# --- The pavilion, drawn around the middle of its floor's front edge.


def deck():
    shapes = []
    for x in (-128, -46, 46, 128):
        shapes += [
            box(x - 6, 34, 12, 34, 0, down((0, "#1a1030", 0.45), (1, "#1a1030", 0))),
            oval(x, 35, 15, 3.6, line=WHITE, width=1.2, opacity=0.35),
            box(x - 6, 4, 12, 32, 3, across((0, TEAK), (1, TEAK_LINE)), TEAK_LINE, 1.8),
            path(f"M{x - 6} 18 L{x + 6} 20 M{x - 6} 22 L{x + 6} 24", line="#e6c48a", width=1.8),
        ]
    shapes.append(path("M-122 -46 L122 -46 L148 0 L-148 0 Z", down((0, TEAK), (1, "#e6ad68")), TEAK_LINE, 2))
    shapes += [path(f"M{i * 17.4:.1f} -45 L{i * 21.1:.1f} 0", line=TEAK_DARK, width=1.1, opacity=0.6) for i in range(-6, 7)]
    shapes.append(box(-150, -1, 300, 11, 3, down((0, TEAK), (1, TEAK_DARK)), TEAK_LINE, 2))
    shapes += [path(f"M{x} 1.6 L{x + 4} 4.6 L{x} 7.6 L{x - 4} 4.6 Z", GOLD) for x in range(-136, 137, 17)]
    return shapes


def post(x, top, foot, wide):
    lacquer = across((0, "#e8705a"), (0.45, "#bd3f3c"), (1, "#7d2434"))
    bands = "".join(box(x - wide / 2 - 1.5, y, wide + 3, 6, 2, GOLDEN, GOLD_LINE, 1.2) for y in (top + 12, foot - 20, foot - 6))
    return box(x - wide / 2, top, wide, foot - top, 2, lacquer, "#4d1622", 1.8) + bands


def gable(half, high, holes):
    """One tier of the roof over y = 0: swept tiles, gilded boards with flames along them, a horn at each end."""

    def edge(t, inset=0):
        return -half * (1 - t), -high * (0.25 * t + 0.75 * t**2.2) + inset

    def side(inset):
        return " L".join(f"{x:.1f} {y:.1f}" for x, y in (edge(i / 16, inset) for i in range(17)))

    half_roof = f"M{side(0)} L0 0 Z"
    tiles = ""
    for row in range(int(high / 7)):
        y = -2 - row * 7
        for x in range(-int(half) + row % 2 * 5, int(half), 10):
            if y - 5 > edge(1 - abs(x) / half)[1]:
                tiles += f"M{x - 5} {y - 4} Q{x} {y + 3} {x + 5} {y - 4} "
    flames = "".join(f"M{x - 3:.1f} {y + 1:.1f} Q{x - 6:.1f} {y - 5:.1f} {x - 3:.1f} {y - 10:.1f} Q{x:.1f} {y - 5:.1f} {x + 4:.1f} {y - 2:.1f} Z " for x, y in (edge(i / 13) for i in range(2, 13)))
    horn = f"M{-half + 8} 2 C{-half - 10} 4 {-half - 15} -8 {-half - 11} -24 C{-half - 8} -12 {-half - 3} -7 {-half + 9} -6 Z"
    torn = "".join(path(f"M{x} {y} L{x + 9} {y - 7} L{x + 16} {y - 4} L{x + 25} {y - 9} L{x + 28} {y + 3} L{x + 13} {y + 6} Z", "#3a1a1c") for x, y in holes)
    return (
        both(half_roof, down((0, "#f08a4c"), (1, "#c4432f")))
        + path(tiles, line="#8c2a26", width=1, opacity=0.55)
        + torn
        + path(f"M{-half} -1 L{half} -1", line="#2f8450", width=5)
        + both(flames, GOLD, GOLD_LINE, 1)
        + both(f"M{side(0)}", line=GOLD_LINE, width=7.4)
        + both(horn, GOLDEN, GOLD_LINE, 1.4)
        + both(f"M{side(0)}", line=GOLD, width=4.6)
        + both(f"M{side(-1)}", line=GOLD_LIGHT, width=1.2)
    )


def pavilion(torn):
    top = -192
    rail = "".join(box(x - 2, -72, 4, 28, 1, TEAK, TEAK_LINE, 1) for x in range(-98, 99, 14) if not torn or x % 3)
    bracket = f"M-120 {top + 40} Q-116 {top + 14} -90 {top + 8} L-120 {top + 8} Z"
    finial = "M-3 0 C-8 -10 2 -12 0 -20 C-1 -26 2 -31 6 -35 C4 -26 9 -20 6 -12 C4 -7 4 -4 3 0 Z"
    return [
        post(-106, top, -42, 8),
        post(106, top, -42, 8),
        rail,
        box(-106, -76, 150 if torn else 212, 6, 2, WOODEN, TEAK_LINE, 1.4),
        group(box(0, 0, 62, 6, 2, WOODEN, TEAK_LINE, 1.4), x=46, y=-76, turn=26) if torn else "",
        both(bracket, GOLDEN, GOLD_LINE, 1.4),
        post(-126, top, -8, 12),
        post(126, top, -8, 12),
        box(-136, top, 272, 10, 2, down((0, "#7d2434"), (1, "#bd3f3c")), "#4d1622", 1.8),
        "".join(path(f"M{x - 5} {top + 10} L{x} {top + 17} L{x + 5} {top + 10} Z", GOLD, GOLD_LINE, 0.8) for x in range(-85, 86, 10)),
        group(gable(146, 74, ((-76, -11), (44, -12)) if torn else ()), y=top),
        group(path(finial, GOLDEN, GOLD_LINE, 1.3), y=top - 92) if not torn else "",
        group(
            gable(80, 70, ()),
            path("M-44 -5 Q-16 -20 0 -50 Q16 -20 44 -5 Z", "#6d1a34", GOLD, 1.6),
            group(lotus(21, colours=(GOLD_LIGHT, GOLD, GOLD_DARK), line=GOLD_LINE, width=0.9), y=-8),
            y=top - 24,
            turn=5 if torn else 0,
        ),
    ]


def candle_boat():
    leaves = "".join(group(path("M-6 0 Q-6 -9 0 -14 Q6 -9 6 0 Z", LEAFY, LEAF_LINE, 1.1), x=x, y=9, turn=x * 2) for x in (-15, 15, -8, 8, 0))
    return [
        disc(0, -18, 22, glow("#ffd070", 0.85)),
        box(-1.8, -16, 3.6, 16, 1, "#fff3c8"),
        group(lotus(15, width=0.9), y=2),
        leaves,
        path("M0 -27 C5 -20 4 -16 0 -16 C-4 -16 -5 -20 0 -27 Z", down((0, "#ffb43c"), (1, WHITE))),
    ]


def candle_on_water():
    """Its reflection, and the ring around it."""
    return [haze(0, 20, 12, 16, "#ffc860", 0.6), oval(0, 10, 27, 5, line="#ffd28a", width=1, opacity=0.6)]


def krathong():
    return candle_on_water() + candle_boat()


def sky_lantern():
    return [disc(0, 0, 18, glow("#ffb050", 0.7)), path("M-6 -7 Q0 -11 6 -7 L4 7 Q0 9 -4 7 Z", down((0, "#ff9a4a"), (1, "#fff6c0")))]


# --- Weather.


def cloud_bank(seed, top, low, rim):
    """A roof of heavy clouds, 560 x 260, with lightning's light on its lower edge."""
    chance = random.Random(seed)
    puffs = [(x + chance.randint(-8, 8), 190 + chance.randint(-16, 18), chance.randint(30, 46)) for x in range(0, 600, 46)]
    fill = down((0, top), (0.5, top), (1, low))
    return ["".join(disc(x, y + 3, r, rim) for x, y, r in puffs), "".join(disc(x, y, r, fill) for x, y, r in puffs), box(0, 0, 560, 186, 0, top)]


def rain():
    """It repeats 60 to the right and 160 down, so that it can fall for ever."""
    chance = random.Random(5)
    drops = [(chance.uniform(-360, 480), chance.uniform(0, 160), chance.uniform(0.08, 0.2)) for _ in range(84)]
    return [
        path("".join(f"M{x + 60 * row:.0f} {y + 160 * row:.0f} l{60 * long:.1f} {160 * long:.1f}" for x, y, long in drops[half::2] for row in range(-1, 6) if -20 < x + 60 * row < 420), line="#cfe2ff", width=width, opacity=opacity)
        for half, width, opacity in ((0, 0.8, 0.3), (1, 1.3, 0.45))
    ]


def bolt():
    forks = "M60 0 L42 56 L66 66 L34 134 L56 142 L30 230 M42 56 L12 96 L20 104 L8 132 M56 142 L86 176 L80 186 L98 210"
    return [path(forks, line="#9fc0ff", width=width, opacity=0.16) for width in (15, 9)] + [path(forks, line="#fffbe0", width=3)]


def waves(top, low, high):
    """Curling crests over deep water, 560 wide."""
    crests = "".join(f"C{x + 30} 40 {x + 36} 6 {x + 62} 6 C{x + 72} 6 {x + 78} 12 {x + 78} 18 C{x + 62} 14 {x + 60} 40 {x + 80} 40 " for x in range(0, 560, 80))
    foam = "".join(
        path(f"M{x + 34} 22 C{x + 42} 10 {x + 50} 4 {x + 62} 4 C{x + 74} 4 {x + 80} 12 {x + 79} 19 Q{x + 72} 13 {x + 66} 17 Q{x + 62} 11 {x + 55} 17 Q{x + 50} 12 {x + 34} 22 Z", "#dcecff")
        + path(f"M{x + 14} 54 Q{x + 36} 50 {x + 48} 30 M{x + 34} 66 Q{x + 48} 62 {x + 56} 50", line="#9fc4ec", width=1.6, opacity=0.4)
        for x in range(0, 560, 80)
    )
    return [path(f"M0 {high} L0 40 {crests}L560 {high} Z", down((0, top), (90 / high, low), (1, low))), foam]


def whirl(seed):
    """One turn of the whirlwind; a stack of them makes it."""
    chance = random.Random(seed)
    streaks = ""
    for y in (-8, -2, 4, 10):
        x, long = chance.randint(-58, 0), chance.randint(40, 60)
        streaks += path(f"M{x} {y} Q{x + long / 2} {y + 11} {x + long} {y + 2} Q{x + long / 2} {y + 6} {x} {y} Z", WHITE, opacity=0.8)
    return [oval(0, 0, 66, 19, across((0, "#c4d8f4", 0.85), (0.5, "#8098c8", 0.8), (1, "#4a5c94", 0.85))), oval(0, -5, 56, 10, "#2c3866", opacity=0.35), streaks]


def wrecked_shore():
    """The lotuses after the storm, 400 x 180."""

    def snapped(x, y, high, side):
        stem = f"M{x} {y} L{x + side * 4} {y - high} Q{x + side * 22} {y - high - 8} {x + side * 28} {y - high + 14}"
        return rope(stem, MURK.pad[1], MURK.pad[3], 1.4) + group(*[petal(24, 8, a, MURK.flower, MURK.flower_line, 1.4) for a in (162, 198, 180)], x=x + side * 28, y=y - high + 12)

    pads = ((56, 76, 40, 10), (352, 70, 36, 70), (104, 140, 54, 80), (312, 142, 58, 20), (8, 168, 70, 150), (210, 180, 60, 300), (396, 172, 72, 230))
    fallen = "".join(group(petal(18, 6, turn, MURK.flower, MURK.flower_line, 1), x=x, y=y, flat=0.6) for x, y, turn in ((150, 100, 70), (262, 96, -60), (196, 132, 100), (110, 136, -80)))
    return [river.pad(x, y, r, MURK, turn) for x, y, r, turn in pads] + [snapped(62, 78, 58, 1), snapped(344, 72, 50, -1), snapped(330, 146, 52, 1), fallen]


def ripples(colour, seed):
    chance = random.Random(seed)
    return [river.ripple(chance.randint(50, 350), y, 12 + y * 0.13, colour, 0.5) for y in range(6, 236, 7)]


def thought():
    ring = [(26 * math.cos(i * math.pi / 4), 23 * math.sin(i * math.pi / 4)) for i in range(8)]
    return ["".join(disc(x, y + 2, 14, "#c9cede") for x, y in ring), "".join(disc(x, y, 13.4, "#fbf8f4") for x, y in ring), disc(0, 0, 27, "#fbf8f4")]


# --- The lotus and the boat.


def hull():
    """Around the middle of its waterline; the bow, at the right, carries the lotus."""
    side = "M-122 -58 C-108 -30 -80 -26 0 -26 C70 -26 100 -32 116 -68 L124 -66 C122 -18 92 8 50 8 L-60 8 C-100 8 -122 -20 -128 -56 Z"
    ribbons = "".join(path(f"M{107 - i * 2} {-48 + i * 5} L{121 - i * 2} {-44 + i * 5}", line=colour, width=4.6) for i, colour in enumerate((RED, GOLD, RIVER_LIGHT)))
    return [
        oval(0, 14, 112, 13, RIVER_LINE, opacity=0.25),
        path(side, down((0, TEAK_LIGHT), (0.55, TEAK), (1, TEAK_DARK)), TEAK_LINE, 2.6),
        path("M-113 -33 C-96 -17 -70 -15 0 -15 C60 -15 92 -17 109 -35", line="#c93a44", width=9),
        "".join(disc(x, -15.2 - abs(x / 100) ** 4 * 11, 2.1, GOLD_LIGHT) for x in range(-96, 97, 16)),
        path("M-123 -56 C-108 -29 -80 -25 0 -25 C70 -25 101 -31 118 -66", line=GOLD, width=3),
        path("M-90 -4 Q0 3 88 -5", line=TEAK_LINE, width=1.1, opacity=0.5),
        ribbons,
        oval(120, -68, 17, 5, LEAFY, LEAF_LINE, 1.6),
    ]


def sail():
    """Around the foot of its mast."""
    cloth = "M2 -176 C50 -170 92 -120 92 -62 Q48 -70 2 -56 Q14 -116 2 -176 Z"
    return [
        path("M0 -182 L-74 -16", line=TEAK_LINE, width=1, opacity=0.7),
        path(cloth, lit("#fffdf4", "#ffeec8", "#f5d49a"), TEAK_LINE, 2.2),
        path("M7 -146 Q34 -150 56 -147 M8 -84 Q50 -94 88 -88", line=TEAK_LIGHT, width=1.4),
        group(lotus(30, width=1.3), x=44, y=-100),
        rope("M0 0 L0 -190", TEAK_LIGHT, TEAK_LINE, 2.6),
        disc(0, -193, 4, GOLDEN, GOLD_LINE, 1.3),
    ]


def foam():
    return [path("M-130 0 " + "".join(f"Q{x + 9} -9 {x + 20} -1 " for x in range(-130, 100, 20)) + "Q122 -16 130 -6 Q116 8 60 7 L-70 7 Q-110 6 -130 0 Z", down((0, WHITE, 0.95), (0.6, "#c8f6f4", 0.9), (1, RIVER_LIGHT, 0.2)))]


def draw():
    for name, (light, sun, stars) in WEATHERS.items():
        save(f"Story_{name}_sky", W, 400, group(*river.sky(light, sun, 292 if name == "evening" else 250, stars), y=15))
        shines = light in (EVENING, MORNING)  # in bad weather the temple's gold is not seen
        save(f"Story_{name}_hills", W, 180, *[shape for shape in river.hills(light) if shines or GOLD_DARK not in shape])
        save(f"Story_{name}_water", W, 400, group(*river.water(light, sun), flat=1.25))
    centred("skip", 76, 44, box(-33, -14, 66, 28, 14, "#2b2752", PAPER, 1.4))
    centred("hint", 204, 44, box(-98, -15, 196, 35, 17, RIVER_LINE, opacity=0.3), box(-98, -18, 196, 35, 17, down((0, PAPER), (1, PAPER_SHADE)), TEAK, 2.4))
    friends()
    save("Story_deck", 304, 120, group(*deck(), x=152, y=50))
    for name, torn in (("pavilion", False), ("pavilion_torn", True)):
        save(f"Story_{name}", 330, 324, group(*pavilion(torn), x=165, y=324))
    centred("krathong", 60, 84, *krathong())
    centred("candle_boat", 60, 84, *candle_boat())
    centred("candle_on_water", 60, 84, *candle_on_water())
    centred("sky_lantern", 36, 36, *sky_lantern())
    save("Story_ripples", W, 240, *ripples(WHITE, 2))

    save("Story_clouds_far", 560, 260, *cloud_bank(1, "#222c58", "#3a4a7c", "#7088b8"))
    save("Story_clouds_near", 560, 260, *cloud_bank(2, "#10162f", "#252f5a", "#4f6498"))
    save("Story_rain", 400, 880, *rain())
    save("Story_bolt", 110, 240, *bolt())
    save("Story_waves_far", 560, 130, *waves("#4a78ac", "#1f3c6c", 130))
    save("Story_waves_near", 560, 220, *waves("#3566a0", "#10224a", 220))
    for i in (1, 2, 3):
        centred(f"whirl_{i}", 136, 44, *whirl(i))

    save("Story_murk_shore", W, 180, *wrecked_shore())
    centred("mist", 360, 70, haze(0, 0, 180, 35, "#f0ece0", 0.8))
    centred("thought", 84, 80, *thought())
    centred("plank", 64, 16, box(-30, -4, 60, 8, 2, WOODEN, TEAK_LINE, 1.6), path("M-22 0 L4 0", line=TEAK_LINE, width=0.8))
    shafts = [path(f"M{60 - w * 0.3} 0 L{60 + w * 0.3} 0 L{60 + w} 540 L{60 - w} 540 Z", down((0, "#fff0b0", 0.2), (0.85, "#fff0b0", 0.16), (1, "#fff0b0", 0))) for w in (58, 44, 30, 16)]
    save("Story_sunbeam", 120, 540, *shafts)

    save("Story_petal", 60, 104, group(petal(100, 33, 0, width=2.2), x=30, y=102))
    centred("lotus_heart", 60, 50, disc(0, 0, 25, glow(WHITE)), "".join(group(path("M0 0 L0 -20", line=GOLD, width=2), disc(0, -21, 2.2, GOLD_LIGHT), turn=a) for a in range(-75, 76, 15)), oval(0, 0, 14, 9, GOLDEN, GOLD_LINE, 1.4))
    for name, light in (("murk", MURK), ("morning", MORNING)):
        centred(f"{name}_pad", 220, 110, river.pad(0, 0, 104, light, 20))
    save("Story_morning_shore", W, 180, *river.near(MORNING))
    bed = [river.pad(x, y, r, MORNING, x) for x, y, r in ((50, 48, 34), (104, 56, 26), (250, 52, 30), (330, 46, 38))]
    save("Story_lotus_bed", W, 76, *bed, river.flower(56, 48, 30, MORNING), river.bud(262, 52, 26, MORNING, 16), river.flower(326, 46, 36, MORNING))
    centred("hull", 280, 152, *hull())
    save("Story_sail", 200, 204, group(*sail(), x=100, y=200))
    centred("flag", 72, 24, path("M0 -6 C12 -11 20 0 34 -3 C24 7 12 2 0 7 Z", CRIMSON, RED_LINE, 1.4))
    centred("foam", 270, 36, *foam())
