"""The country of the world map: twenty pages that one river runs through, from the lotus garden up to the sky lanterns.

A page is 320 x 1136 points; its picture is 400 wide, so that wide screens are filled. The river takes the same way
on every page, so any two pages join and the levels float at the same places: run this file alone to read them.
"""
import math
import random

from board import frame
from hand import *
from items import lock, star
from logo import lotus
from river import DAY, pad, tower

WIDE, HIGH, MIDDLE = 400, 1136, 200
SWING, BENDS = 88, 2  # how far the river swings to either side, and how often on a page
LEVELS = 20


def river_x(up):
    """The river's middle at a height from 0 (the page's foot) to 1, in the 400 wide picture."""
    return MIDDLE + SWING * math.sin(2 * math.pi * BENDS * up)


def level_places():
    """The twenty levels of a page, evenly spaced along the river, first at the foot: (x, height) in the picture."""
    steps = [(river_x(i / 2000), i / 2000 * HIGH) for i in range(2001)]
    ways = [0.0]
    for (x1, y1), (x2, y2) in zip(steps, steps[1:]):
        ways.append(ways[-1] + math.hypot(x2 - x1, y2 - y1))
    places = []
    for level in range(LEVELS):
        aim = ways[-1] * (level + 0.5) / LEVELS
        places.append(steps[next(i for i, way in enumerate(ways) if way >= aim)])
    return places


# The leaves of trees: light, base, shade, line.
FRESH = ("#a6e06a", "#62bd4c", "#3c9645", "#235f38")
DEEP = ("#7fcf7c", "#3f9f62", "#2a7a55", "#1a5145")
BLOSSOM = ("#ffd9e6", "#ff9fc0", "#e86a98", "#9c3464")
AMBER = ("#ffe58a", "#f7b23c", "#d9832a", "#864416")
DUSK = ("#9db4f0", "#6a7ccc", "#4a58a6", "#2c356f")


def shadow(r):
    return oval(r * 0.2, 0, r, r * 0.36, "#1d4a38", opacity=0.25)


def tree(leaves):
    light, base, shade, line = leaves
    return (
        shadow(17)
        + box(-3, -16, 6, 17, 2, TEAK, TEAK_LINE, 1.4)
        + path(
            "M-17 -18 C-22 -28 -14 -38 -6 -38 C-2 -48 13 -46 14 -36 C22 -34 23 -20 14 -16 C8 -12 -12 -11 -17 -18 Z",
            lit(light, base, shade),
            line,
            1.8,
        )
    )


def palm(leaves):
    light, base, shade, line = leaves
    fronds = "".join(
        group(path("M0 0 C6 -9 18 -9 24 2 C16 -2 8 1 0 0 Z", base if i % 2 else light, line, 1.3), x=5, y=-38, turn=a)
        for i, a in enumerate((-165, 15, -130, -20, -95, -58))
    )
    return shadow(13) + path("M-2 0 Q-3 -22 4 -38 L7 -37 Q2 -20 4 0 Z", "#c89a62", TEAK_LINE, 1.3) + fronds


def bamboo(leaves):
    light, base, _, line = leaves
    canes = "".join(
        path(f"M{x} 0 Q{x + lean * 0.3} -22 {x + lean} -44", line=line, width=4.4)
        + path(f"M{x} 0 Q{x + lean * 0.3} -22 {x + lean} -44", line=light, width=2.4)
        for x, lean in ((-7, -8), (0, -1), (7, 8))
    )
    tufts = "".join(
        group(path("M0 0 C4 -5 12 -5 17 0 C12 4 4 4 0 0 Z", base, line, 1.1), x=x, y=y, turn=a)
        for x, y, a in ((-15, -43, 190), (-14, -34, 140), (-1, -45, -60), (0, -33, 20), (15, -43, -10), (13, -30, 40))
    )
    return shadow(14) + canes + tufts


def pine(leaves):
    light, base, shade, line = leaves
    return (
        shadow(12)
        + box(-2, -8, 4, 9, 1, TEAK, TEAK_LINE, 1.2)
        + "".join(
            path(f"M0 {-top} L{w} {-low} Q0 {-low + 5} {-w} {-low} Z", lit(light, base, shade), line, 1.6)
            for top, low, w in ((30, 6, 14), (39, 17, 11), (46, 28, 8))
        )
    )


def house(leaves):
    """A wooden house on stilts."""
    return (
        shadow(24)
        + path("M-15 0 L-15 -10 M-5 0 L-5 -10 M5 0 L5 -10 M15 0 L15 -10", line=TEAK_LINE, width=2.6)
        + box(-19, -26, 38, 17, 1.5, WOODEN, TEAK_LINE, 1.7)
        + box(-4, -23, 8, 14, 1, "#5b2f1c")
        + box(-15, -22, 7, 6, 1, "#ffe58a", TEAK_LINE, 1)
        + box(8, -22, 7, 6, 1, "#ffe58a", TEAK_LINE, 1)
        + path("M-25 -24 L-13 -43 L13 -43 L25 -24 Z", lit("#ff9a7a", "#dd5d48", "#b24040"), "#6b1f28", 1.8)
        + path("M-13 -43 L-17 -49 M13 -43 L17 -49 M-19 -31 L19 -31 M-16 -37 L16 -37", line="#6b1f28", width=1.4)
    )


def field(leaves):
    """Terraces of young rice."""
    light, base, shade, line = leaves
    rows = "".join(path(f"M{-w} {y} Q0 {y - 7} {w} {y}", line=base, width=2) for w, y in ((23, -4), (27, -10), (25, -16), (18, -22)))
    return (
        path("M-31 -8 C-30 -26 -12 -30 4 -29 C22 -29 34 -20 31 -8 C28 4 -28 5 -31 -8 Z", light, shade, 2)
        + path("M-27 -7 C-26 -22 -10 -26 4 -25 C20 -25 29 -18 27 -8 C23 1 -24 2 -27 -7 Z", "#cdeedd", opacity=0.55)
        + rows
    )


def rock(leaves):
    return (
        shadow(12)
        + path("M-13 0 L-11 -11 L-2 -17 L8 -13 L13 0 Z", STONY, STONE_LINE, 1.6)
        + path("M-8 -10 L-2 -13.5 L3 -12", line=WHITE, width=1.6, opacity=0.7)
    )


def chedi(leaves):
    """A gold stupa."""
    return (
        shadow(20)
        + box(-19, -7, 38, 8, 1.5, "#fff1d2", GOLD_LINE, 1.6)
        + path(
            "M-15 -7 L-14 -12 C-14 -26 -7 -29 -4 -35 L0 -58 L4 -35 C7 -29 14 -26 14 -12 L15 -7 Z",
            across((0, GOLD_LIGHT), (0.45, GOLD), (1, GOLD_DARK)),
            GOLD_LINE,
            1.7,
        )
        + path("M-13 -14 L13 -14 M-5 -33 L5 -33 M-3 -40 L3 -40", line=GOLD_LINE, width=1.3)
    )


def hill(leaves):
    light, base, shade, _ = leaves
    return shadow(34) + tower(0, 0, 58, 74, ("#eef3e6", "#c3d3cd", base)) + path("M-30 1 Q-16 -9 0 -2 Q16 -9 30 1 Z", shade)


def buffalo(leaves):
    grey = lit("#9aa3b4", "#6f788c", "#535b70")
    return (
        shadow(16)
        + path("M-10 0 L-10 -7 M-4 0 L-4 -7 M8 0 L8 -7 M13 0 L13 -7", line="#353b4c", width=3.4)
        + path("M-13 -6 C-15 -18 -4 -19 6 -18 C16 -19 19 -12 16 -5 C10 -2 -8 -2 -13 -6 Z", grey, "#353b4c", 1.6)
        + path("M-17 -19 Q-27 -25 -24 -14 M-13 -20 Q-4 -28 -7 -17", line="#353b4c", width=2.4)
        + oval(-15, -13, 7, 5.6, grey, "#353b4c", 1.6, turn=25)
        + disc(-17, -14, 1.2, WHITE)
    )


def parasol(leaves):
    """A market stall under a paper parasol."""
    return (
        shadow(17)
        + box(-14, -11, 28, 11, 2, WOODEN, TEAK_LINE, 1.5)
        + "".join(
            disc(x, -12.5, 3.4, c, line, 1)
            for x, c, line in (
                (-9, "#ff9a2a", "#7c2d0c"),
                (-2, "#ffd61f", "#7d4a05"),
                (5, "#8fdc4c", "#14532c"),
                (11, "#f2525f", "#7d1a3a"),
            )
        )
        + path("M0 -12 L0 -34", line=TEAK_LINE, width=1.8)
        + path(
            "M-23 -25 Q-16 -43 0 -44 Q16 -43 23 -25 Q16 -30 11.5 -25 Q6 -30 0 -25 Q-6 -30 -11.5 -25 Q-16 -30 -23 -25 Z",
            lit("#ffb7cf", "#f5619a", "#cc3f78"),
            LOTUS_LINE,
            1.6,
        )
        + path("M0 -44 L-11 -26 M0 -44 L0 -26 M0 -44 L11 -26", line="#ffe0ec", width=1.2)
    )


def bush(leaves):
    light, base, shade, line = leaves
    return (
        shadow(11)
        + path("M-12 0 C-17 -8 -9 -14 -5 -12 C-2 -18 8 -16 8 -11 C15 -11 16 -2 11 0 Z", lit(light, base, shade), line, 1.5)
        + disc(-5, -6, 1.8, "#ffd9e6")
        + disc(3, -9, 1.8, "#ffd9e6")
        + disc(7, -4, 1.8, "#ffd9e6")
    )


def lantern_post(leaves):
    return (
        disc(6, -26, 15, glow("#ffd36b", 0.8))
        + path("M-4 0 L-4 -38 L6 -38 L6 -34", line=TEAK_LINE, width=2.4)
        + path("M1 -33 C-3 -29 -3 -22 1 -19 L11 -19 C15 -22 15 -29 11 -33 Z", lit("#fff3b0", "#ffc23c", "#f2802a"), "#8c2f1c", 1.4)
    )


def shell(leaves):
    return path(
        "M0 0 L-10 -7 C-12 -15 -5 -18 0 -18 C5 -18 12 -15 10 -7 Z M0 0 L-5 -16 M0 0 L0 -18 M0 0 L5 -16",
        lit("#fff4ec", "#ffcdb8", "#f09a8a"),
        "#a8505a",
        1.4,
    )


# Each page: ground, leaves, and what stands there (more often when named more often).
PAGES = [
    ("#a9dc78", FRESH, (tree, bush, tree, rock, palm)),
    ("#bfe07c", FRESH, (field, field, palm, tree, buffalo)),
    ("#b4d97a", FRESH, (house, tree, palm, bush, house)),
    ("#93d188", DEEP, (hill, tree, rock, hill, bush)),
    ("#86c97e", DEEP, (bamboo, bamboo, rock, tree, bush)),
    ("#cfd284", FRESH, (chedi, tree, rock, palm, bush)),
    ("#dccb8a", FRESH, (parasol, house, parasol, palm, bush)),
    ("#9ccfa0", DEEP, (pine, pine, hill, rock, bush)),
    ("#8cc49a", DEEP, (tree, palm, rock, bamboo, tree)),
    ("#f3dfa6", FRESH, (palm, shell, palm, rock, parasol)),
    ("#e9d9a0", AMBER, (tree, field, house, buffalo, bush)),
    ("#e8c3b2", BLOSSOM, (tree, tree, pine, bush, chedi)),
    ("#d6b9d2", BLOSSOM, (hill, tree, rock, bush, house)),
    ("#b7c9a0", AMBER, (bamboo, tree, chedi, rock, bush)),
    ("#a6c4b8", DEEP, (pine, hill, pine, rock, house)),
    ("#b9d6c6", FRESH, (field, buffalo, palm, house, field)),
    ("#aebfe0", DUSK, (hill, pine, rock, lantern_post, pine)),
    ("#93a6d8", DUSK, (lantern_post, tree, house, bush, parasol)),
    ("#7e8ecb", DUSK, (chedi, lantern_post, tree, pine, bush)),
    ("#6d78bd", DUSK, (lantern_post, chedi, lantern_post, tree, rock)),
]


# Half the width and the height that big things need; all others need less.
ROOM = {
    hill: (42, 100),
    house: (34, 66),
    field: (42, 42),
    parasol: (32, 62),
    chedi: (28, 80),
    buffalo: (28, 38),
    rock: (18, 24),
    bush: (16, 20),
    shell: (14, 24),
}

# How many of a landmark a page may have, so that it stays one.
RARE = {hill: 7, house: 6, chedi: 2, parasol: 5, buffalo: 3, lantern_post: 8, field: 8, rock: 7, shell: 7, bush: 10}

FIRST_NIGHT = 16  # the page on which the river turns dark


def mixed(one, other, part):
    """A colour between two others."""
    pairs = ((int(one[i : i + 2], 16), int(other[i : i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a + (b - a) * part):02x}" for a, b in pairs)


def water_course():
    """The river's middle line as a smooth path."""
    n = 24
    points = [(river_x(i / n), HIGH - i * HIGH / n) for i in range(-2, n + 3)]
    d = f"M{points[1][0]:.1f} {points[1][1]:.1f}"
    for (x0, y0), (x1, y1), (x2, y2), (x3, y3) in zip(points, points[1:], points[2:], points[3:]):
        d += f" C{x1 + (x2 - x0) / 6:.1f} {y1 + (y2 - y0) / 6:.1f} {x2 - (x3 - x1) / 6:.1f} {y2 - (y3 - y1) / 6:.1f} {x2:.1f} {y2:.1f}"
    return d


def page(index):
    """One page of the country."""
    ground, leaves, things = PAGES[index]
    above = PAGES[min(index + 1, len(PAGES) - 1)][0]
    below = PAGES[max(index - 1, 0)][0]
    chance = random.Random(index * 7 + 1)
    course = water_course()
    meadows = "".join(
        oval(chance.randint(0, WIDE), y, chance.randint(50, 90), chance.randint(22, 36), mixed(ground, "#ffffff", 0.22), opacity=0.5)
        for y in range(60, HIGH - 40, 62)
    )
    course_points = [(river_x(i / 80), HIGH - i * HIGH / 80) for i in range(81)]
    stands, left = [], dict(RARE)
    for _ in range(700):
        x, y = chance.uniform(2, WIDE - 2), chance.uniform(66, HIGH - 6)
        thing = chance.choice(things)
        wide, tall = ROOM.get(thing, (24, 50))
        on_land = all(abs(x - px) > 56 + wide or not -20 < y - py < tall + 8 for px, py in course_points)
        if on_land and left.get(thing, 1) and all(abs(x - ox) > (wide + other) * 0.9 or abs(y - oy) > 34 for ox, oy, other, _ in stands):
            stands.append((x, y, wide, thing))
            if thing in left:
                left[thing] -= 1
    stones = [group(thing(leaves), x=x, y=y, scale=1.3) for x, y, _, thing in sorted(stands, key=lambda stand: stand[1])]
    tufts = " ".join(
        f"M{x:.0f} {y:.0f} l-3 -6 M{x:.0f} {y:.0f} l0 -8 M{x:.0f} {y:.0f} l3 -6"
        for x, y in ((chance.uniform(0, WIDE), chance.uniform(10, HIGH)) for _ in range(70))
    )
    lilies = []
    for i in range(6, 80, 6):
        (x, y), bank = course_points[i], chance.choice((-1, 1))
        lilies.append(
            pad(round(x + bank * 44), round(y), 9, DAY, chance.randint(0, 360))
            + (group(lotus(13, width=1), x=x + bank * 44, y=y + 1) if i % 12 == 0 else "")
        )
    flow = " ".join(f"M{river_x(u / 40) + chance.randint(-30, 18):.0f} {HIGH - u * HIGH / 40:.0f} q7 -4 14 0" for u in range(1, 40))
    day_water, night_water = ("#f7ecc4", "#3cb2c8", "#6ad3dc"), ("#d9d2f2", "#4c62b8", "#6b86d8")
    water = day_water if index <= FIRST_NIGHT else night_water
    if index == FIRST_NIGHT:  # dusk falls while the boat goes up this page
        water = [down((0, late), (0.35, late), (0.95, early), (1, early)) for early, late in zip(day_water, night_water)]
    return [
        box(0, 0, WIDE, HIGH, 0, ground),
        # Its colour changes only towards the neighbours: a plain field is drawn twice as fast.
        box(0, 0, WIDE, 180, 0, down((0, mixed(ground, above, 0.5)), (1, ground))),
        box(0, HIGH - 180, WIDE, 180, 0, down((0, ground), (1, mixed(ground, below, 0.5)))),
        meadows,
        path(tufts, line=mixed(ground, leaves[2], 0.6), width=1.8),
        path(course, line=mixed(ground, "#2b4a30", 0.35), width=112),
        path(course, line=water[0], width=106),
        path(course, line=water[1], width=94),
        path(course, line=water[2], width=70, opacity=0.55),
        path(flow, line=WHITE, width=1.8, opacity=0.55),
        *lilies,
        *stones,
    ]


def float_node(colours, line, r=23, rim=GOLDEN, rim_line=GOLD_LINE):
    """A level's place on the river: a round float on a lotus leaf. Its number is written by the game."""
    return [
        oval(0, 6, r * 2.1, r * 1.5, "#0f4a68", opacity=0.25),
        oval(0, 3, r * 2, r * 1.42, LEAFY, LEAF_LINE, 2.6),
        oval(0, 0, r * 1.55, r * 1.16, line),
        oval(0, -4, r * 1.55, r * 1.16, rim, rim_line, 2.6),
        oval(0, -4, r * 1.25, r * 0.92, lit(*colours), line, 2),
        oval(-r * 0.35, -r * 0.62, r * 0.55, r * 0.16, WHITE, opacity=0.55),
    ]


def boat():
    """The player's boat; the face stands in its round sail."""
    return [
        oval(0, 44, 46, 9, "#0f4a68", opacity=0.3),
        path("M0 34 L0 -46", line=TEAK_LINE, width=6),
        disc(0, -12, 33, lit("#fff8e4", "#ffe7b8", "#f2c986"), TEAK_LINE, 4),
        disc(0, -12, 25, "#fffdf6", GOLD_LINE, 2.4),
        path("M0 -46 L20 -54 L0 -62 Z", RED, RED_LINE, 2.4),
        path("M-48 18 C-30 26 30 26 48 18 C46 38 30 44 0 44 C-30 44 -46 38 -48 18 Z", WOODEN, TEAK_LINE, 4),
        path("M-42 25 Q0 34 42 25", line=GOLD, width=3),
        group(lotus(18, width=1.6), x=-42, y=20),
        group(lotus(18, width=1.6), x=42, y=20),
    ]


def gate():
    """The closed water gate between two chapters, 320 wide."""
    post = lit("#ff9a86", "#d94f4a", "#a93440")

    def side(x):
        return box(x - 13, 34, 26, 94, 4, post, "#5e1524", 2.4) + box(x - 18, 118, 36, 14, 3, STONY, STONE_LINE, 2)

    roof = "M60 34 C90 30 110 20 124 0 L196 0 C210 20 230 30 260 34 L250 46 L70 46 Z"
    bars = "".join(box(x, 50, 9, 66, 3, WOODEN, TEAK_LINE, 1.8) for x in range(98, 220, 16))
    return [
        bars,
        box(92, 62, 136, 8, 3, GOLDEN, GOLD_LINE, 1.8),
        box(92, 96, 136, 8, 3, GOLDEN, GOLD_LINE, 1.8),
        side(82),
        side(238),
        path(roof, lit("#ff9f7e", "#e0634c", "#b84444"), "#5e1524", 2.6),
        path("M70 40 L250 40", line=GOLD, width=3.4),
        path("M60 34 Q50 30 46 18 M260 34 Q270 30 274 18 M124 0 L118 -8 M196 0 L202 -8", line=GOLD_LINE, width=4),
        path("M60 34 Q50 30 46 18 M260 34 Q270 30 274 18", line=GOLD, width=2),
        group(lotus(26, width=1.6), x=160, y=34),
        group(*lock(), x=160, y=84, scale=0.62),
    ]


def draw():
    for index in range(len(PAGES)):
        save(f"Map_{index + 1:02}", WIDE, HIGH, *page(index))
    passed, reached = ("#fffbe0", "#ffe9a8", "#f7cf78"), ("#ffe3ef", "#ff94bd", "#ea5a94")
    for name, colours, line, r in (
        ("XCUI07_01", passed, GOLD_LINE, 21),
        ("XCUI07_03", passed, GOLD_LINE, 25),
        ("XCUI07_17", reached, LOTUS_LINE, 21),
        ("XCUI07_18", reached, LOTUS_LINE, 25),
    ):
        frame(name, r * 2 + 6, *float_node(colours, line, r), high=r * 2 - 4)
    for name, r in (("Level_closed", 21), ("Level_closed_big", 25)):
        frame(
            name,
            r * 2 + 6,
            *float_node(("#c9d6da", "#9fb2ba", "#7d929d"), STONE_LINE, r, STONY, STONE_LINE),
            group(*lock(), y=-6, scale=0.52),
            high=r * 2 - 4,
        )
    for i in (5, 6, 7):
        frame(f"XCUI07_0{i}", 32, *star(22))
    frame("Boat", 64, group(*boat(), y=8), high=62)
    save("Gate", 320, 140, group(*gate(), y=9))


if __name__ == "__main__":
    print(", ".join(f"{x - 40:.0f} {y:.0f}" for x, y in level_places()))
