"""What is too big or too stubborn to be matched: cage, wind bag, snowman, the seven river monsters, the moving road.

Drawn around (0, 0) with two units a point, like everything on the board. Bodies and faces are frames of their own,
so that a timeline can change the mood.
"""
import json
import math
import re

from animals import BLINKING, DELIGHTED, PUPIL, RESTING, blush, eyes, shine
from board import COLOURS, any_animal, bamboo_rail, flake, frame, ice
from hand import *

THROAT, TONGUE = "#5a1638", "#ff8a9a"
SNOW, SNOW_LINE = lit(WHITE, "#f2f9ff", "#bcdcf2"), "#3f6c98"
ICY = lit(WHITE, "#bfeeff", "#7cc8f0")
GEM, GEM_LINE = lit("#f2fffd", "#8ff0e4", "#3cbcc8"), "#1b5c74"


def stroke(d, colour, line, width):
    """A thick line with an outline."""
    return path(d, line=line, width=width + 5) + path(d, line=colour, width=width)


def gem(x, y, turn, size):
    shape = path("M-9 8 L-11 -16 L0 -30 L11 -16 L9 8 Z", GEM, GEM_LINE, 3.4) + path("M-3 4 L-4 -15 L0 -23", line=WHITE, width=2.6)
    return group(shape, x=x, y=y, turn=turn, scale=size)


# The cage


def cage_back():
    return [path("M-31 28 L-31 -12 Q-31 -36 0 -36 Q31 -36 31 -12 L31 28 Z", down((0, "#3a2418"), (1, "#6a4428")), TEAK_LINE, 3)]


def cage_bars():
    rail = across((0, "#fff2b0"), (1, "#c9a34e"))
    return [box(x - 2.2, -24, 4.4, 50, 2, rail, "#6a4f1c", 1.6) for x in (-30, -17, 17, 30)] + [
        box(-31, 13, 62, 4.4, 2, rail, "#6a4f1c", 1.6)
    ]


def cage_roof():
    return [
        disc(0, -37, 4.4, "none", GOLD_LINE, 5),
        disc(0, -37, 4.4, "none", GOLD, 2.2),
        path("M-37 -25 Q-30 -22 -22 -28 Q0 -40 22 -28 Q30 -22 37 -25 L33 -18 L-33 -18 Z", CRIMSON, RED_LINE, 3),
        path("M-29 -21 L29 -21", line=GOLD, width=2),
    ]


def cage_floor():
    return [box(-35, 23, 70, 13, 5, down((0, TEAK_DARK), (1, TEAK_LINE)), "#3a1d10", 3)]


def padlock():
    return [
        path("M-5 -2 L-5 -6 Q0 -13 5 -6 L5 -2", line=GOLD_LINE, width=3.6),
        box(-8.5, -3, 17, 13, 3.5, GOLDEN, GOLD_LINE, 2.2),
        disc(0, 3.4, 2, GOLD_LINE),
    ]


# The wind bag

BAG, BAG_LINE = lit("#f0fffb", "#8fe6d2", "#4cbcb4"), "#17606a"


def wind_bag():
    return [
        path("M-9 -21 L-20 -35 Q-10 -32 -7 -37 Q0 -32 7 -37 Q10 -32 20 -35 L9 -21 Z", BAG, BAG_LINE, 3.2),
        path("M-10 -22 C-42 -14 -42 32 0 32 C42 32 42 -14 10 -22 Z", BAG, BAG_LINE, 4),
        shine(-17, -9, 6, 3),
        stroke("M-11 -22 L11 -22 M9 -22 Q20 -24 25 -16", RED, RED_LINE, 2.6),
    ]


def wind_face(mood):
    if mood == "full":
        cheeks = "".join(disc(s * 18, 12, 9.5, "#ffb0bc", BAG_LINE, 2) for s in (-1, 1))
        return [cheeks, eyes(RESTING, 10, -3, 7, BAG_LINE), path("M-4 13 L4 13", line=BAG_LINE, width=3)]
    if mood == "blowing":
        return [eyes(DELIGHTED, 11, -1, 6.4), blush(19, 10, opacity=0.8), oval(0, 15, 6.5, 8, THROAT, BAG_LINE, 2.6)]
    return [
        eyes(BLINKING if mood == "blink" else RESTING, 11, 1, 6.6, BAG_LINE),
        blush(20, 11),
        path("M-5 12 Q0 18 5 12", line=BAG_LINE, width=2.6),
    ]


def gust():
    return [path("M-34 -10 L10 -10 C26 -10 24 -28 12 -25 M-26 3 L24 3 C40 3 38 22 25 19 M-30 16 L4 16", line=WHITE, width=5)]


def pip(fill, line):
    return [disc(0, 0, 6.6, fill, line, 2.4)]


# The snowman


def snowman():
    return [
        oval(0, 36, 48, 33, SNOW, SNOW_LINE, 4.6),
        *(disc(0, y, 4.4, "#46587c") for y in (38, 54)),
        oval(0, -18, 39, 33, SNOW, SNOW_LINE, 4.6),
        path("M-36 4 Q0 24 36 4 L38 16 Q0 36 -38 16 Z", CRIMSON, RED_LINE, 3.4),
        path("M18 22 L32 18 L38 44 L22 47 Z", CRIMSON, RED_LINE, 3.4),
        path("M22 38 L36 35", line=GOLD, width=3),
        path("M-52 -38 Q-20 -48 -13 -68 Q0 -73 13 -68 Q20 -48 52 -38 Q0 -28 -52 -38 Z", lit("#fff2b8", "#f0cc70", "#d0a044"), "#7a5218", 4),
        path("M-21 -52 Q0 -46 21 -52", line=RED, width=4.4),
    ]


def snowman_face(mood):
    glad = mood == DELIGHTED
    return [
        eyes(mood, 16, -6, 8.6, "#2c5a86"),
        blush(27, 7),
        path("M-11 12 Q0 14 11 12 Q8 25 0 25 Q-8 25 -11 12 Z", THROAT, SNOW_LINE, 2.4)
        if glad
        else path("M-10 14 Q0 22 10 14", line="#2c4a6a", width=3),
        path("M-3 0 L20 6 L-3 10 Q-7 5 -3 0 Z", "#ff9a3c", "#a8481c", 2.2),
    ]


def snowman_arm():
    return [stroke("M16 14 L-8 -6", TEAK, TEAK_LINE, 3), oval(-12, -10, 10, 8.5, CRIMSON, RED_LINE, 3, turn=40)]


def ice_pane():
    """Its neighbours touch it: nothing of the snowman shows between them."""
    return [
        box(-36, -36, 72, 72, 4, down((0, "#8fdcff", 0.36), (1, "#5cc8ff", 0.5)), "#c8f0ff", 2.8),
        path("M-30 22 L-30 -24 Q-30 -30 -24 -30 L22 -30", line=WHITE, width=2, opacity=0.7),
        path("M-24 -10 L-10 -24", line=WHITE, width=3.6, opacity=0.8),
        group(flake(7, WHITE, 1.8), x=22, y=-20),
    ]


# The river monsters. Each gives its body and its left limb, which hangs by (0, 0).


def crab():
    shell, line = lit("#c4ecff", "#4fa8ee", "#2f78cc"), "#173a78"
    body = [
        *(stroke(d, "#4fa8ee", line, 7) for way in ("M-44 34 Q-66 36 -68 54", "M-30 44 Q-48 50 -48 62") for d in (way, mirrored(way))),
        group(*ice(2), x=-20, y=-38, turn=-14, scale=0.42),
        group(*ice(2), x=20, y=-38, turn=14, scale=0.42),
        group(*ice(2), y=-48, scale=0.5),
        path("M0 -32 C36 -32 58 -12 58 14 C58 42 30 54 0 54 C-30 54 -58 42 -58 14 C-58 -12 -36 -32 0 -32 Z", shell, line, 5),
        path("M-40 32 Q0 14 40 32 Q0 66 -40 32 Z", "#e6f8ff", opacity=0.7),
        shine(-32, -16, 10, 4.5),
    ]
    claw = "M-8 -12 C-30 -16 -30 -46 -16 -54 L-9 -36 L2 -52 C16 -40 12 -16 -8 -12 Z"
    return body, [stroke("M4 4 Q-8 0 -8 -16", "#4fa8ee", line, 8), path(claw, shell, line, 4.4)]


def puffer():
    skin, line = lit(WHITE, "#dfe6ff", "#a4b2ec"), "#39458e"
    spikes = [group(path("M-9 -48 L0 -70 L9 -48 Z", ICY, line, 3.6), turn=turn) for turn in range(-150, 181, 30) if abs(turn) != 90]  # the fins are there
    body = [
        *spikes,
        disc(0, 0, 54, skin, line, 5),
        path("M-46 20 Q0 4 46 20 C34 60 -34 60 -46 20 Z", WHITE, opacity=0.75),
        group(flake(11, "#4f8fe0", 2.6), y=-38),
        blush(38, 16, "#8fb8ff", 0.9),
    ]
    return body, [path("M4 0 C-8 -22 -26 -18 -24 -6 C-30 4 -22 20 4 6 Z", ICY, line, 4)]


def cobra():
    skin, line = lit("#e2a8ff", "#a24ee0", "#7428b4"), "#38125e"
    body = [
        box(-54, 40, 108, 25, 12.5, skin, line, 5),
        path("M0 -62 C40 -62 66 -38 62 -10 C58 16 30 26 22 50 L-22 50 C-30 26 -58 16 -62 -10 C-66 -38 -40 -62 0 -62 Z", skin, line, 5),
        both("M-44 -38 C-58 -22 -54 -2 -38 10 Z", "#b6f04c"),
        path("M-17 16 L17 16 L14 50 L-14 50 Z", "#eaf8a8", line, 2.6),
        path("M-15 30 L15 30 M-14 40 L14 40", line="#9ab040", width=2.6),
        *(oval(x, 54, 5, 4, "#b6f04c") for x in (-38, 38)),
        oval(0, -14, 42, 36, skin, line, 4.4),
        path("M0 -72 C10 -60 12 -54 10 -49 Q0 -38 -10 -49 C-12 -54 -10 -60 0 -72 Z", lit("#f0ffb0", "#a8e83c", "#6cb424"), "#2f5a14", 3),
    ]
    return body, [path("M8 8 C-18 10 -24 -8 -16 -28 C-12 -14 -6 -10 8 -10 Z", skin, line, 4.4)]


def toad():
    skin, line = lit("#d4f08a", "#86bc3c", "#58922e"), "#27481a"
    body = [
        *(oval(s * 50, 40, 20, 22, skin, line, 4.6) for s in (-1, 1)),
        path("M-16 -36 L-19 -66 L-8 -55 L0 -70 L8 -55 L19 -66 L16 -36 Z", GOLDEN, GOLD_LINE, 3.4),
        *(disc(s * 26, -28, 21, skin, line, 5) for s in (-1, 1)),
        path("M0 -32 C40 -32 60 -10 60 16 C60 46 32 60 0 60 C-32 60 -60 46 -60 16 C-60 -10 -40 -32 0 -32 Z", skin, line, 5),
        *(disc(s * 26, -28, 18.4, "#a6d45a") for s in (-1, 1)),
        oval(0, 38, 36, 19, "#fff4c4"),
        *(disc(s * x, y, r, "#f0923c") for s in (-1, 1) for x, y, r in ((47, 0, 5), (51, 14, 3.4), (40, 11, 2.6))),
    ]
    return body, [path("M8 -10 L-2 -12 L-10 6 L-22 14 L-11 16 L-10 24 L-1 18 L8 22 L8 8 Z", skin, line, 4)]


def octopus():
    tone, line = "#ff8f6a", "#7d2420"
    legs = ("M-12 30 Q-10 62 -26 58", "M-30 26 Q-42 60 -58 50")
    body = [
        gem(-26, -36, -30, 0.9),
        gem(26, -36, 30, 0.9),
        gem(0, -38, 0, 1.15),
        *(stroke(d, tone, line, 14) for way in legs for d in (way, mirrored(way))),
        path("M0 -44 C36 -44 54 -22 52 4 C50 30 30 44 0 44 C-30 44 -50 30 -52 4 C-54 -22 -36 -44 0 -44 Z", lit("#ffd0a8", tone, "#e8603f"), line, 5),
        shine(-26, -30, 9, 4),
        *(disc(s * x, y, 2.8, "#ffe6d0") for s in (-1, 1) for x, y in ((22, 58), (53, 52), (43, 48))),
    ]
    return body, [gem(-14, -30, -8, 0.62), stroke("M6 2 Q-22 2 -14 -26", tone, line, 11)]


def buffalo():
    hide, line = lit("#b8b0c8", "#7c7494", "#5a5274"), "#282240"
    body = [
        group(*bamboo_rail(0, 136), y=54),
        both("M-24 -36 C-48 -34 -56 -46 -46 -68 C-82 -54 -78 -12 -36 -14 Z", lit(WHITE, "#ffeec0", "#dcb878"), "#6a4a1c", 4.4),
        path("M0 -44 C32 -44 46 -24 46 2 C46 34 30 54 0 54 C-30 54 -46 34 -46 2 C-46 -24 -32 -44 0 -44 Z", hide, line, 5),
        path("M-16 -40 L-12 -56 L-3 -47 L4 -60 L9 -47 L18 -52 L16 -38 Q0 -30 -16 -40 Z", "#4a4264", line, 3.4),
        oval(0, 29, 38, 25, lit("#ffe6dc", "#f4bcb0", "#dc9890"), line, 4),
        *(oval(s * 13, 14, 4.4, 3.2, THROAT) for s in (-1, 1)),
    ]
    return body, [path("M6 -6 C-8 -14 -24 -6 -28 6 C-16 16 0 14 6 6 Z", hide, line, 4), oval(-10, 3, 9, 4, "#f4bcb0")]


def catfish():
    skin, line = lit("#ffc4d8", "#f0648e", "#cc3c74"), "#66143e"
    whiskers = ("M-36 10 C-58 2 -70 14 -70 34", "M-30 34 C-44 40 -48 52 -46 64")
    body = [
        path("M-20 -40 Q-14 -68 14 -70 Q8 -56 24 -40 Z", GOLDEN, GOLD_LINE, 4),
        path("M0 -46 C38 -46 60 -20 60 10 C60 44 34 58 0 58 C-34 58 -60 44 -60 10 C-60 -20 -38 -46 0 -46 Z", skin, line, 5),
        path("M-48 22 Q0 0 48 22 C40 64 -40 64 -48 22 Z", "#ffe6ee", opacity=0.85),
        shine(-30, -32, 9, 4),
        *(stroke(d, GOLD, GOLD_LINE, 2.4) for way in whiskers for d in (way, mirrored(way))),
    ]
    return body, [path("M6 -4 L-14 -26 Q-26 -14 -20 -6 Q-26 4 -14 12 L6 8 Z", GOLDEN, GOLD_LINE, 4)]


MONSTERS = (crab, puffer, cobra, toad, octopus, buffalo, catfish)
CRAB, PUFFER, TOAD, CATFISH = 1, 2, 4, 7


def monster_eyes(mood):
    if mood == "hurt":
        return [both("M-34 -9 L-14 0 L-34 9", line=PUPIL, width=5.4)]
    if mood == "out":
        return [both("M-32 -9 L-14 9 M-14 -9 L-32 9", line=PUPIL, width=5.4)]
    look = eyes(BLINKING if mood == "blink" else RESTING, 23, 0, 13, "#d8402c" if mood == "angry" else "#a8641c")
    return [look, both("M-38 -21 L-9 -7" if mood == "angry" else "M-36 -19 L-12 -13", line=PUPIL, width=5.6)]


def monster_mouth(mood):
    if mood == "roar":
        return [
            path("M-25 -8 Q0 -16 25 -8 Q26 22 0 22 Q-26 22 -25 -8 Z", THROAT, PUPIL, 3.6),
            oval(0, 14, 12, 6, TONGUE),
            both("M-19 -8 L-14 3 L-8 -10 Z", WHITE),
        ]
    if mood == "ouch":
        return [oval(0, 3, 9, 10, THROAT, PUPIL, 3.4), oval(0, 8, 5, 3.4, TONGUE)]
    return [both("M-17 0 L-12 12 L-6 3 Z", WHITE, PUPIL, 2.2), path("M-23 -4 Q0 10 23 -4", line=PUPIL, width=4)]


def whole_monster(kind, **place):
    """Put together as its layout does it on the board, 160 units wide."""
    layouts = ART.parent / "layouts"
    parts = {part["name"]: part for part in json.loads((layouts / "Element31.json").read_text())["nodes"][1]["children"]}
    parts |= json.loads((layouts / f"Element3{kind}.json").read_text()).get("set", {})

    def put(name, shapes):
        x, y = parts[name]["at"]
        return group(*shapes, x=2 * x, y=2 * (30 - y), scale=parts[name].get("scale", 1))

    body, limb = MONSTERS[kind - 1]()
    left = put("left", limb)
    face = put("eyes", monster_eyes("rest")) + put("mouth", monster_mouth("grin"))
    return group(left, group(left, scale=-1, flat=-1), *body, face, **place)


def monster_group(*kinds):
    """One, two or three of them in a goal's square."""
    places = ([(0, 0, 0.56)], [(-16, -14, 0.39), (16, 15, 0.39)], [(0, -19, 0.33), (-21, 18, 0.33), (21, 18, 0.33)])
    return [whole_monster(kind, x=x, y=y, scale=scale) for kind, (x, y, scale) in zip(kinds, places[len(kinds) - 1])]


def monster_goals():
    """The icons that the levels ask for: Goal_monster_1_7 shows the crab and the catfish."""
    levels = "".join(file.read_text(encoding="utf-8") for file in (ART.parent / "levels").glob("*.json"))
    return {name: monster_group(*map(int, name.split("_")[2:])) for name in set(re.findall(r"Goal_monster[_\d]+", levels))}


def monster_medal():
    """Stands for whichever monster comes: the scowl and the fangs that all of them have, on a medal."""
    return [
        disc(0, 0, 41, GOLDEN, GOLD_LINE, 3.6),
        disc(0, 0, 34, CRIMSON, RED_LINE, 2.4),
        group(*monster_eyes("angry"), y=-6, scale=0.68),
        group(*monster_mouth("roar"), y=15, scale=0.66),
    ]


def poison_drop():
    drop = "M0 -22 C10 -8 16 -2 15 7 C12 24 -12 24 -15 7 C-16 -2 -10 -8 0 -22 Z"
    return [path(drop, lit("#e2a8ff", "#a24ee0", "#7428b4"), "#38125e", 3.4), disc(4, 8, 4.4, "#b6f04c"), shine(-6, 0, 4, 2.4)]


# The moving road

ROAD_COLOURS = [COLOURS[i] for i in (1, 3, 5, 2, 0, 4)] + [
    (RED_LIGHT, RED, RED_DARK, RED_LINE),
    (LOTUS_LIGHT, LOTUS, LOTUS_DARK, LOTUS_LINE),
]


def lane(way):
    """A deep stream between two bamboo rails."""
    bands = ((TEAK_LINE, 74), ("#f0d484", 70), (TEAK_LINE, 62), ("#1668c0", 59), ("#2488dc", 44), ("#40a4ec", 24))
    return "".join(path(way, line=colour, width=width) for colour, width in bands).replace('linecap="round"', 'linecap="butt"')


def bend():
    """From the left edge to the lower one."""
    turn = [math.radians(degrees) for degrees in range(0, 91, 5)]
    way = " L".join(f"{-37 + 37.1 * math.sin(a):.1f} {37 - 37.1 * math.cos(a):.1f}" for a in turn)
    return lane(f"M-39 -0.1 L{way} L0.1 39")


def ripples():
    """Arrows in the corners, where the animals leave most of them in sight."""
    return [path(f"M-8 {y - 8} L9 {y} L-8 {y + 8} Z", WHITE, "#0f4c94", 2.4) for y in (-25, 25)]


# The dots on the gates of each colour, row by row: not everybody can tell the colours apart.
GATE_DOTS = ("1", "11", "111", "1111", "212", "222", "21112", "2222")


def road_gate(dots, light, base, shade, line):
    """The arch at the end of a road that leaves to the right."""
    apart = 46 / len(dots)
    size = 5 if "2" not in dots else 3.3
    return [
        box(-8.5, -33, 17, 66, 6, across((0, light), (0.5, base), (1, shade)), line, 3),
        *(disc(0, s * 31, 7.4, lit(light, base, shade), line, 3) for s in (-1, 1)),
        *(disc(x, (row + 0.5) * apart - 23, size, WHITE, line, 1.6) for row, count in enumerate(dots) for x in ((0,) if count == "1" else (-4, 4))),
    ]


def things():
    """Frame name -> (size, picture)."""
    straight = lane("M-37 0 L37 0")
    locks = [group(*padlock(), x=x, y=28) for x in (-20, 0, 20)]
    found = {
        "Cage_back": (44, cage_back()),
        "Cage_bars": (44, cage_bars()),
        "Cage_roof": (44, cage_roof()),
        "Cage_floor": (44, cage_floor()),
        "Cage_lock": (14, padlock()),
        "Wind_bag": (44, wind_bag()),
        "Wind_gust": (40, gust()),
        "Pip_wind": (9, pip(lit(WHITE, "#ffe27a", GOLD), GOLD_LINE)),
        "Pip_anger": (9, pip(lit(GOLD_LIGHT, "#ff9a3c", "#f2622a"), "#5e1524")),
        "Snowman": (80, snowman()),
        "Snowman_arm": (26, snowman_arm()),
        "Snowman_pane": (38, ice_pane()),
        "Snowflake": (24, [flake(20, "#3f8fdc", 6.4), flake(20, WHITE, 3)]),
        "Poison_drop": (26, poison_drop()),
        "Road_lane": (37, [straight]),
        "Road_bend": (37, [bend()]),
        "Road_ripples": (37, ripples()),
        # Goals, and what a stretch of levels is about.
        "Demand_60": (44, [*cage_back(), any_animal(y=2, scale=0.62), *cage_bars(), *cage_roof(), *cage_floor(), *locks]),
        "Demand_53": (44, [group(*snowman(), group(*snowman_face(RESTING), y=-14), scale=0.58)]),
        "Demand_54": (44, monster_medal()),
        "Demand_59": (48, monster_group(TOAD, CRAB, CATFISH)),
        "Goal_wind_bag": (44, [*wind_bag(), *wind_face("rest")]),
        "Element53_55": (44, [straight, *(group(*ripples(), x=x, scale=0.7) for x in (-20, 0, 20))]),
    }
    found |= {name: (48, picture) for name, picture in monster_goals().items()}
    found |= {f"Wind_face_{mood}": (32, wind_face(mood)) for mood in ("rest", "blink", "full", "blowing")}
    found |= {f"Snowman_face_{name}": (36, snowman_face(mood)) for name, mood in (("rest", RESTING), ("blink", BLINKING), ("glad", DELIGHTED))}
    found |= {f"Monster_eyes_{mood}": (44, monster_eyes(mood)) for mood in ("rest", "blink", "angry", "hurt", "out")}
    found |= {f"Monster_mouth_{mood}": (30, monster_mouth(mood)) for mood in ("grin", "roar", "ouch")}
    for number, (dots, colour) in enumerate(zip(GATE_DOTS, ROAD_COLOURS, strict=True), 1):
        found[f"Element53_5{number}" if number < 5 else f"Road_gate_{number}"] = (42, road_gate(dots, *colour))
    for kind, monster in enumerate(MONSTERS, 1):
        body, limb = monster()
        found |= {f"Monster_body_{kind}": (80, body), f"Monster_limb_{kind}": (60, limb)}
    return found


def draw():
    for name, (size, picture) in things().items():
        frame(name, size, *picture)
