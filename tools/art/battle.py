"""The battle screen: calm water behind the board, the top bar, the booster bar, and what frames a result."""
import random

from animals import DELIGHTED, piece
from board import krathong
from hand import *
from logo import logo, lotus
from river import DAWN, DAY, EVENING, H, REACH, W, flower, hills, lantern, near, pad, ripple, save_scene, sky, steps, water


def river_view(light, stars=0):
    """One whole picture: the shore high up, quiet water behind the board, lotuses below it."""
    chance = random.Random(23)
    shore = 150
    waves = "".join(ripple(chance.randint(0, W), y, 22 + y * 0.05, light.gleam, 0.2) for y in range(shore + 10, H + REACH, 13) for _ in (0, 1))
    return [
        *sky(light, 290, 96, stars),
        group(*hills(light), y=shore - 175.0),
        box(0, H - 1, W, REACH + 1, 0, light.water[-1]),
        box(0, shore, W, H - shore, 0, steps(light.water + (light.water[-1],))),
        box(0, shore, W, 26, 0, down((0, light.hills[2][2], 0.45), (1, light.hills[2][2], 0))),
        waves,
        pad(18, 470, 34, light, 20),
        pad(386, 462, 36, light, 100),
        pad(120, 500, 30, light, 60),
        pad(285, 505, 32, light, 200),
        flower(20, 474, 34, light),
        flower(384, 466, 38, light),
        pad(60, 548, 54, light, 140),
        pad(200, 560, 50, light, 10),
        pad(345, 552, 56, light, 250),
        flower(72, 552, 36, light),
        flower(332, 556, 40, light),
        pad(130, 622, 58, light, 310),
        pad(290, 630, 62, light, 90),
        flower(142, 626, 42, light),
    ]


def festival():
    """The river on the night of the lanterns."""
    lanterns = ((70, 60, 0.9), (334, 74, 1.0), (262, 40, 0.7), (128, 120, 0.6), (30, 190, 0.7), (370, 220, 0.8))
    floats = ((60, 300, 0.5), (340, 330, 0.55), (200, 400, 0.6), (110, 440, 0.7), (300, 446, 0.7))
    return [
        *river_view(EVENING, 70),
        *[group(*lantern(True), x=x - 40 * size, y=y - 50 * size, scale=size) for x, y, size in lanterns],
        *[group(*krathong(), x=x, y=y, scale=size) for x, y, size in floats],
    ]


def postcard():
    """The picture that players send to friends, 320 x 480 at twice its size."""
    friends = [
        piece(letter, DELIGHTED, x=x, y=y, scale=2)
        for letter, x, y in zip("ABCDEF", (95, 200, 305, 95, 200, 305), (360, 345, 360, 440, 428, 440))
    ]
    view = [
        *sky(DAWN, 206, 300),
        group(*hills(DAWN), y=160.0),
        group(*water(DAWN, 206), y=330.0),
        group(*near(DAWN), y=400.0),
        group(*logo(), x=60, y=70),
        *friends,
    ]
    return [group(*view, x=-80, y=-100, scale=2)]


def backdrop(light):
    """Leaves and flowers around the board's edge, 320 x 300; the board covers the middle."""
    return [
        pad(14, 40, 26, light, 30),
        pad(306, 70, 26, light, 110),
        pad(10, 262, 34, light, 70),
        pad(310, 268, 34, light, 200),
        flower(10, 44, 22, light),
        flower(311, 272, 30, light),
        flower(12, 268, 28, light),
    ]


def plank(w, h):
    """A teak board with gold edges that hangs over or stands under the river."""
    return [
        box(0, 0, w, h, 0, down((0, TEAK_LIGHT), (0.12, TEAK), (0.8, TEAK), (1, TEAK_DARK))),
        path(
            f"M0 {h * 0.3:.0f} Q{w * 0.3:.0f} {h * 0.24:.0f} {w * 0.55:.0f} {h * 0.32:.0f} T{w} {h * 0.28:.0f} M0 {h * 0.66:.0f} Q{w * 0.25:.0f} {h * 0.74:.0f} {w * 0.5:.0f} {h * 0.66:.0f} T{w} {h * 0.7:.0f}",
            line=TEAK_DARK,
            width=1.4,
            opacity=0.35,
        ),
    ]


def scallops(w, y, up):
    """The carved edge of a plank: a row of gold petals."""
    d = "".join(f"M{x} {y} Q{x + 1} {y + up * 5} {x + 8} {y + up * 6.5} Q{x + 15} {y + up * 5} {x + 16} {y} Z" for x in range(0, w, 16))
    return path(d, down((0, GOLD), (1, GOLD_DARK)), GOLD_LINE, 1.3)


def draw():
    save_scene("Hd05", *festival())
    save("ShareAndroid_01", 640, 1440, group(*postcard(), y=240))  # as tall as 20:9
    for name, light, stars in (("B20", DAWN, 0), ("B21", DAY, 0), ("B22", EVENING, 50)):
        save_scene(name, *river_view(light, stars))
    for name, light in (("B20_1", DAWN), ("B21_1", DAY), ("B22_1", EVENING)):
        save(name, 320, 300, *backdrop(light))
    edge = "M0 {0} L400 {0}"
    save(
        "Top_bar",
        400,
        110,
        box(0, 100, 400, 10, 0, down((0, "#1c1420", 0.4), (1, "#1c1420", 0))),
        scallops(400, 101, 1),
        *plank(400, 101),
        path(edge.format(100), line=GOLD_LINE, width=3.6),
        path(edge.format(100), line=GOLD_LIGHT, width=1.5),
    )
    save(
        "Low_bar",
        400,
        120,
        scallops(400, 9, -1),
        group(*plank(400, 112), y=8),
        path(edge.format(9), line=GOLD_LINE, width=3.6),
        path(edge.format(9), line=GOLD_LIGHT, width=1.5),
    )
    save(
        "Goal_plate",
        188,
        36,
        box(1.5, 1.5, 185, 33, 11, GOLDEN, GOLD_LINE, 2),
        box(4, 4, 180, 28, 8.5, down((0, PAPER_SHADE), (0.2, PAPER), (1, PAPER)), GOLD_LINE, 1.4),
    )
    for name, (light, middle, dark, edge) in (
        ("Moves_plate", (RIVER_LIGHT, RIVER, RIVER_DARK, RIVER_LINE)),
        ("Moves_plate_free", (GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE)),
    ):
        save(
            name,
            66,
            60,
            group(lotus(29, width=1.6), x=33, y=55),
            disc(33, 27, 25, GOLDEN, GOLD_LINE, 2.2),
            disc(33, 27, 20.5, down((0, dark), (0.5, middle), (1, light)), edge, 1.6),
            oval(33, 15, 12, 5, WHITE, opacity=0.25),
        )
    save(
        "Meter",
        188,
        15,
        box(1, 1, 186, 13, 6.5, GOLDEN, GOLD_LINE, 1.5),
        box(3, 3, 182, 9, 4.5, down((0, "#3a1d16"), (1, "#6d3f27")), GOLD_LINE, 0.9),
    )
    save(
        "Meter_fill",
        182,
        9,
        box(0, 0, 182, 9, 4.5, down((0, "#fff6a8"), (0.45, "#ffd02e"), (1, "#ff961c"))),
        box(4, 1.5, 174, 2.2, 1.1, WHITE, opacity=0.6),
    )
    cell = (
        ("Booster_cell", PAPER_SHADE, PAPER, TEAK_LINE),
        ("Booster_cell_chosen", "#fff3a0", "#ffe05a", GOLD_LINE),
        ("Booster_cell_empty", "#8a5a38", "#9d6a44", TEAK_LINE),
    )
    for name, top, low, line in cell:
        save(
            name,
            52,
            54,
            box(2, 4, 48, 48, 13, "#1c1420", opacity=0.3),
            box(2, 2, 48, 47, 13, GOLDEN if "chosen" in name else down((0, TEAK_LIGHT), (1, TEAK_DARK)), line, 2.2),
            box(5.5, 5.5, 41, 40, 10, down((0, top), (0.25, low), (1, low)), line, 1.4),
        )
    save(
        "Choice",
        44,
        44,
        path(
            "M3 14 L3 8 Q3 3 8 3 L14 3 M30 3 L36 3 Q41 3 41 8 L41 14 M41 30 L41 36 Q41 41 36 41 L30 41 M14 41 L8 41 Q3 41 3 36 L3 30",
            line="#7a3b10",
            width=5.4,
        )
        + path(
            "M3 14 L3 8 Q3 3 8 3 L14 3 M30 3 L36 3 Q41 3 41 8 L41 14 M41 30 L41 36 Q41 41 36 41 L30 41 M14 41 L8 41 Q3 41 3 36 L3 30",
            line="#fff08a",
            width=3,
        ),
    )
    # Masks of the meter's and the roads' ends: they hide what moves behind them and show nothing themselves.
    for name, size in (("PVEA_test", 74), ("PVE_test4", 74)):
        save(name, size, size, box(0, 0, size, size, 0, WHITE, opacity=0))
    branch = "".join(
        group(path("M0 0 C8 -10 24 -10 34 0 C24 8 8 8 0 0 Z", LEAFY, LEAF_LINE, 1.8), x=x, y=y, turn=a)
        for x, y, a in ((72, 98, 200), (52, 82, 220), (40, 60, 245), (37, 38, 262), (74, 100, 168), (48, 84, 178), (34, 62, 205))
    )
    save(
        "Win_wreath",
        240,
        124,
        branch,
        f'<g transform="translate(240 0) scale(-1 1)">{branch}</g>',
        group(lotus(46, width=2), x=120, y=118),
        group(lotus(28, width=1.6), x=82, y=116),
        group(lotus(28, width=1.6), x=158, y=116),
    )
