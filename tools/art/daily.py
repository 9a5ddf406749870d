"""What comes every day: the sign-in calendar's gifts and stamp, and the lucky wheel."""
import math

from board import frame
from hand import *
from items import chest, crown, ingot, sparkle
from logo import lotus
from offers import put

INK = "#d8365a"
SECTORS = ("#fff3d2", "#ff9cc0", "#fff3d2", "#7fdde4", "#fff3d2", "#b5e87c", "#fff3d2", "#c9a5ff")
WHIRL = ("#eee2c3", "#caeea8", "#b5e9ed", "#ddc9ff", "#ffc8da", "#e9ddff")


def on_ring(radius, degrees):
    """Clockwise from the top."""
    return radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees))


def parcel(light, base, dark, line):
    paper = lit(light, base, dark)
    return [
        box(-24, -8, 48, 36, 5, paper, line, 3.2),
        box(-28, -18, 56, 15, 5, paper, line, 3.2),
        box(-5, -18, 10, 46, 1, GOLDEN, GOLD_LINE, 2),
        both("M0 -19 C8 -38 26 -32 20 -23 C16 -18 6 -19 0 -19 Z", GOLDEN, GOLD_LINE, 2.6),
        sparkle(-27, -27, 6),
    ]


def gifts():
    """Each milestone's is grander than the one before."""
    return {
        3: parcel(GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE),
        7: parcel(RIVER_LIGHT, RIVER, RIVER_DARK, RIVER_LINE),
        15: [put(parcel(LOTUS_LIGHT, LOTUS, LOTUS_DARK, LOTUS_LINE), -4, 0), put(ingot(), 20, 19, 0.5)],
        21: [put(parcel("#dcc2ff", "#9a62e0", "#6f3cb8", "#3b1a72"), -4, 0), put(ingot(), 20, 19, 0.5)],
        28: [put(chest(), 0, 8, 0.9), put(crown(), 0, -21, 0.5, -8), sparkle(-30, -16, 6), sparkle(31, -8, 5)],
    }


def stamp():
    """A lotus in red ink."""
    petal = "M0 12 C-9 4 -8 -10 0 -18 C8 -10 9 4 0 12 Z"
    petals = (group(group(path(petal, INK, "#fff4ec", 2), y=-12), y=13, turn=turn) for turn in (-72, 72, -36, 36, 0))
    return [disc(0, 0, 35, "#fff4ec", INK, 4.4, opacity=0.94), disc(0, 0, 29.5, "none", INK, 1.4), group(*petals, scale=0.86)]


def cell(top, low, line):
    return [box(-48, -39, 96, 80, 16, line), box(-46, -38, 92, 74, 14, down((0, top), (1, low)))]


def disc_of_prizes():
    """A sector's middle lies at the top; the prizes are put on by the layout."""
    shapes = []
    for number, colour in enumerate(SECTORS):
        (x1, y1), (x2, y2) = on_ring(236, number * 45 - 22.5), on_ring(236, number * 45 + 22.5)
        shapes.append(path(f"M0 0 L{x1:.1f} {y1:.1f} A236 236 0 0 1 {x2:.1f} {y2:.1f} Z", colour, GOLD_DARK, 4))
    return [*shapes, disc(0, 0, 236, around((0, WHITE, 0.5), (0.55, WHITE, 0), (0.88, TEAK_LINE, 0), (1, TEAK_LINE, 0.3)))]


def whirl(radius, rings, shade):
    """A disc of prizes as the eye sees it when it races. So that nothing flashes as it comes and goes, each ring, from
    the hub outwards, has the disc's own colours and is as bright as its sectors and prizes there are together."""
    streak = path("M-88 -47 A100 100 0 0 1 88 -47 A105 105 0 0 0 -88 -47 Z", WHITE, opacity=0.5)
    return [
        disc(0, 0, radius, around(*((0.2 + 0.16 * n, colour) for n, colour in enumerate(rings))), GOLD_DARK, 4),
        *(group(streak, turn=137.5 * n, scale=radius * (0.34 + 0.075 * n) / 100) for n in range(9)),
        disc(0, 0, radius, around((0, WHITE, 0.4), (0.55, WHITE, 0), (0.88, shade, 0), (1, shade, 0.3))),
    ]


def rim():
    petal = "M-36 -246 C-36 -276 -12 -286 0 -302 C12 -286 36 -276 36 -246 Z"
    return [
        *(group(path(petal, down((0, LOTUS_LIGHT), (0.6, LOTUS_DARK)), LOTUS_LINE, 4), turn=22.5 * n + 11.25) for n in range(16)),
        disc(0, 0, 266, WOODEN, TEAK_LINE, 5),
        disc(0, 0, 238, GOLD, GOLD_LINE, 4),
        *(disc(*on_ring(253, 22.5 * n), 7.5, GOLDEN, GOLD_LINE, 2) for n in range(16)),
    ]


def lamps():
    places = [on_ring(253, 45 * n + 22.5) for n in range(8)]
    return [disc(*place, 24, glow("#fff6b0")) + disc(*place, 7.5, WHITE) for place in places]


def draw():
    for day, picture in gifts().items():
        frame(f"Calendar_gift_{day}", 40, *picture)
    frame("Calendar_stamp", 40, *stamp())
    frame("Calendar_cell", 50, *cell(WHITE, "#fff1d4", "#d9b678"), high=42)
    frame("Calendar_cell_golden", 50, *cell("#fff6c4", "#ffcf5a", GOLD_DARK), high=42)
    frame("Calendar_today", 58, box(-48.5, -39.5, 97, 81, 16.5, "none", GREEN_LINE, 7), box(-48.5, -39.5, 97, 81, 16.5, "none", GREEN_LIGHT, 4), high=50)
    frame("Calendar_tail", 18, path("M-15 -8 L0 9 L15 -8", "#fffdf6", "#d9b678", 3), box(-12, -10, 24, 4, 0, "#fffdf6"), high=12)

    frame("Wheel_disc", 240, *disc_of_prizes())
    frame("Wheel_whirl", 240, *whirl(236, WHIRL, TEAK_LINE))
    frame("Wheel_rim", 308, *rim())
    frame("Wheel_lamps", 280, *lamps())
    frame("Wheel_hub", 56, disc(0, 0, 50, GOLDEN, GOLD_LINE, 4), disc(0, 0, 39, lit(RIVER_LIGHT, RIVER, RIVER_DARK), RIVER_LINE, 3), group(lotus(36, width=2), y=17))
    frame("Wheel_pointer", 32, path("M0 42 C-10 22 -26 4 -26 -16 C-26 -50 26 -50 26 -16 C26 4 10 22 0 42 Z", CRIMSON, RED_LINE, 4), disc(0, -17, 10, GOLDEN, GOLD_LINE, 3), high=48)
