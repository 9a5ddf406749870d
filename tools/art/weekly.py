"""The two events of every week. The star battle is indigo and gold, high in the clouds; the monster road is
red and sand, on planks across the river at sunset."""
import random

import clouds
import road
import ui
from animals import RESTING
from board import frame
from giants import CATFISH, CRAB, PUFFER, whole_monster
from hand import *
from items import star
from stars import far_stars, golden_frame

NIGHT = down((0, "#14165a"), (0.55, "#3b3f9e"), (1, "#a583dc"))
NIGHT_BAND = ("#b79cff", "#7a55e0", "#5b39bd", "#452a98", "#241560")
SUNSET = down((0, "#d9434f"), (0.5, "#ff8f4e"), (1, "#ffe09a"))
SUNSET_BAND = ("#ff9a86", "#e8423f", "#c22a36", "#9a1c30", "#5e1024")
OWN_ROW = "#f2ffe0"
FAR_HILL, NEAR_HILL = "#d9675a", "#a8434f"

WIDE, HIGH = 400, 720  # a whole scene
BOX_COLOURS = [  # of the four boxes of a ladder: light, base, shade, outline
    (TEAK_LIGHT, TEAK, TEAK_DARK, TEAK_LINE),
    (RIVER_LIGHT, RIVER, RIVER_DARK, RIVER_LINE),
    (RED_LIGHT, RED, RED_DARK, RED_LINE),
    road.SHELLS[5],
]


# The star battle


def cloud_bank(left, right, y, r, colour, seed):
    chance = random.Random(seed)
    return "".join(disc(x, y + chance.uniform(-0.3, 0.3) * r, r * chance.uniform(0.8, 1.1), colour) for x in range(left, right + 1, r))


def night():
    banks = ((548, 30, "#8f7ad6"), (590, 34, "#b7a4ec"), (650, 40, "#ddd2fb"))
    return [
        box(0, 0, WIDE, HIGH, 0, NIGHT),
        group(*far_stars(260, WIDE, 0, 1100), x=WIDE / 2, scale=0.5),
        disc(200, 190, 170, glow("#b79cff", 0.55)),
        *(cloud_bank(0, WIDE + r, y, r, colour, y) + box(0, y, WIDE, HIGH - y, 0, colour) for y, r, colour in banks),
    ]


def perch():
    """The cloud that carries a reward."""
    puffs = "M-52 20 C-74 18 -72 -12 -50 -10 C-48 -30 -20 -32 -12 -18 C-2 -34 26 -32 30 -14 C52 -24 72 -6 62 6 C72 20 56 26 48 22 C30 32 -34 32 -52 20 Z"
    return [path(puffs, down((0, WHITE), (0.6, "#eee8ff"), (1, "#bcaef0")), "#4a3a9a", 3.6)]


def star_window():
    return [
        box(-246, -120, 492, 240, 26, NIGHT),
        *far_stars(50, 232, -108, 60),
        disc(130, -10, 110, glow("#fff0a0", 0.5)),
        cloud_bank(-210, 214, 78, 30, "#9a86dc", 1),
        group(*clouds.star_eater(RESTING), x=140, y=4, scale=1.12),
        cloud_bank(-216, 220, 94, 24, "#ddd2fb", 2),
        path("M-246 92 L246 92 Q246 120 220 120 L-220 120 Q-246 120 -246 92 Z", "#ddd2fb"),
        *(group(*star(r), x=x, y=y, turn=turn) for x, y, r, turn in ((40, 42, 17, -14), (216, -84, 12, 16), (-30, 66, 12, 10), (-96, 76, 9, -20))),
        golden_frame(246, 120),
    ]


# The monster road


def crab(colour, x, y, scale):
    shell = road.SHELLS[colour]
    claw = group(*road.claw(*shell), x=-29, y=-18, turn=-16)
    claws = claw + f'<g transform="scale(-1 1)">{claw}</g>'
    eyes = group(*road.stalk_eyes(), *road.pupils(), group(*road.brows(), y=-7), y=-28)
    grin = path("M-9 6 Q0 14 9 6", line=shell[3], width=3)
    return group(group(*road.legs(*shell), y=20), claws, *road.shell(*shell), eyes, grin, x=x, y=y, scale=scale)


def bridge(left, right, y, step):
    boards = (box(x, y, step, step * 1.1, 2, road.PLANKS[i % 4], TEAK_LINE, 1.6) for i, x in enumerate(range(left, right, step)))
    return "".join(boards) + road.rope(f"M{left} {y + step * 1.1:.0f} L{right} {y + step * 1.1:.0f}")


def hills(left, right, foot, high, colour, seed):
    chance = random.Random(seed)
    step = (right - left) / 6
    tops = [foot - high * chance.uniform(0.6, 1.3) for _ in range(6)]
    humps = "".join(f"C{left + step * (i + 0.1):.0f} {top:.0f} {left + step * (i + 0.9):.0f} {top:.0f} {left + step * (i + 1):.0f} {foot} " for i, top in enumerate(tops))
    return path(f"M{left} {foot} {humps}Z", colour)


def sunset():
    shore = 300
    return [
        box(0, 0, WIDE, shore, 0, SUNSET),
        disc(200, 230, 170, glow("#fff6cf", 0.8)),
        hills(-30, WIDE + 30, shore, 130, FAR_HILL, 3),
        hills(-60, WIDE + 10, shore, 70, NEAR_HILL, 5),
        box(0, shore, WIDE, HIGH - shore, 0, down((0, "#ffc98a"), (0.3, "#e2795e"), (0.7, "#8f3f62"), (1, "#4f2a5c"))),
    ]


def night_hosts():
    """Fills the room that a tall phone has over the ranking: the boss among the stars that it is after."""
    stars = ((-230, 28, 26), (-150, -50, 17), (226, 4, 30), (150, -76, 15), (-270, -90, 12), (272, -100, 11))
    return [
        disc(0, 20, 170, glow("#fff0a0", 0.5)),
        *(group(*star(r), x=x, y=y, turn=x / 12) for x, y, r in stars),
        *(group(*perch(), x=x, y=y, scale=size) for x, y, size in ((-222, 84, 1.2), (222, 66, 1.2), (-92, 142, 1.5), (92, 142, 1.5))),
        group(*clouds.star_eater(RESTING), y=30, scale=1.9),
        group(*perch(), y=146, scale=1.4),
    ]


def sunset_hosts():
    """... and three of the road's bosses behind their crabs."""
    return [
        whole_monster(PUFFER, x=-200, y=30, scale=1.15),
        whole_monster(CRAB, x=200, y=30, scale=1.15),
        whole_monster(CATFISH, y=8, scale=1.6),
        bridge(-330, 330, 146, 30),
        *(crab(colour, x, 128, 1.1) for colour, x in ((0, -250), (3, -138), (1, 138), (2, 250))),
        group(*road.heart(RESTING), y=140),
    ]


def road_window():
    return [
        box(-246, -120, 492, 240, 26, SUNSET),
        disc(130, 10, 110, glow("#fff6cf", 0.9)),
        hills(-244, 244, 60, 90, FAR_HILL, 8),
        path("M-246 58 L246 58 L246 94 Q246 120 220 120 L-220 120 Q-246 120 -246 94 Z", down((0, "#e2795e"), (1, "#8f3f62"))),
        whole_monster(CATFISH, x=160, y=-36, scale=0.88),
        bridge(-240, 240, 80, 24),
        *(crab(colour, x, 62, 0.92) for colour, x in ((0, -40), (3, 40), (1, 120), (2, 200))),
        group(*road.heart(RESTING), x=-114, y=68, scale=0.8),
        golden_frame(246, 120),
    ]


def treasure_box(light, base, shade, line):
    wood = lit(light, base, shade)
    straps = "M-27 -33 L-27 34 M27 -33 L27 34"
    return [
        oval(0, 38, 48, 7, TEAK_LINE, opacity=0.25),
        path("M-42 -4 C-42 -32 -28 -35 0 -35 C28 -35 42 -32 42 -4 Z", wood, line, 4),
        box(-42, -4, 84, 40, 6, wood, line, 4),
        path(straps, line=GOLD_LINE, width=10),
        path(straps, line=GOLD, width=5.6),
        path("M-42 -4 L42 -4", line=GOLD_LINE, width=8),
        path("M-41 -4 L41 -4", line=GOLD_LIGHT, width=3.4),
        disc(0, -1, 12, GOLDEN, GOLD_LINE, 3),
        path("M0 -4 L0 4", line=GOLD_LINE, width=4.4),
    ]


# Both


def plate(name, top, low, line):
    """Stretched in nine slices (inset 14)."""
    save(name, 60, 44, box(1, 1, 58, 42, 12, down((0, top), (1, low)), line, 1.6))


def ticket():
    outline = "M-30 -18 L30 -18 L30 -7 A7 7 0 0 0 30 7 L30 18 L-30 18 L-30 7 A7 7 0 0 0 -30 -7 Z"
    return [group(path(outline, lit(LOTUS_LIGHT, LOTUS, LOTUS_DARK), LOTUS_LINE, 3.6), path("M-6 -9 L10 0 L-6 9 Z", WHITE, WHITE, 3), turn=-14)]


def draw():
    save("Weekly_night", WIDE, HIGH, *night())
    save("Weekly_sunset", WIDE, HIGH, *sunset())
    save("Weekly_night_ribbon", 220, 46, *ui.ribbon(220, 46, NIGHT_BAND))
    save("Weekly_sunset_ribbon", 220, 46, *ui.ribbon(220, 46, SUNSET_BAND))
    frame("Weekly_night_window", 250, *star_window(), high=124)
    frame("Weekly_sunset_window", 250, *road_window(), high=124)
    frame("Weekly_night_hosts", 320, *night_hosts(), high=190)
    frame("Weekly_sunset_hosts", 320, *sunset_hosts(), high=190)
    frame("Weekly_perch", 76, *perch(), high=36)
    frame("Weekly_ticket", 36, *ticket())
    for number, colours in enumerate(BOX_COLOURS, 1):
        frame(f"Weekly_box_{number}", 52, *treasure_box(*colours), high=48)
    plate("Weekly_night_plate", "#2c2a86", "#1d1a62", "#e9c25a")
    plate("Weekly_sunset_plate", "#8c2a3c", "#611a38", "#ffd28a")
    plate("Weekly_row", "#fffdf2", PAPER_SHADE, "#a9793f")
    plate("Weekly_own_row", OWN_ROW, "#bdee8a", GREEN_DARK)
    frame("Weekly_own_row_tail", 20, path("M-14 9 L0 -6 L14 9", OWN_ROW, GREEN_DARK, 3.2), box(-11.4, 7, 22.8, 5, 0, OWN_ROW), high=12)
