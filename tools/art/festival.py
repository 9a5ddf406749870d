"""The spring festival, a red night of lanterns and fireworks; and the lucky draw, a peacock whose tail is the wheel."""
import math
from dataclasses import replace

from animals import DELIGHTED
from battle import river_view
from board import frame
from daily import whirl
from hand import *
from items import chest, ingot, sparkle
from logo import lotus
from offers import put
from racers import dragon_boat
from river import EVENING, lantern, pad, save_scene
from story import krathong
from ui import ribbon

RED_NIGHT = replace(
    EVENING,
    sky=("#2c0b33", "#6a1440", "#c2333f", "#ff9a4e"),
    cloud="#e0585a",
    hills=(("#b8444e", "#a03a50", "#8c3450"), ("#82284a", "#68224a", "#581e46"), ("#541a42", "#40163e", "#341238")),
    mist="#ff8a5a",
    water=("#f0804e", "#8f2848", "#4e1644", "#260e38"),
)
RED_BAND = ("#ff8a76", "#e8353f", "#c01e38", "#96162e", "#5e0f22")
PEACOCK_BAND = ("#6fe0d8", "#17a2b0", "#0e7c9c", "#0c5f84", "#0a3a5c")
PEACOCK_WHIRL = ("#eee2c3", "#fee179", "#adebe3", "#d2ccff", "#90e6dc", "#e2dfff")
PEACOCK_BLUE, PEACOCK_LINE = lit("#7fc4ff", "#2a6fe0", "#1d48b0"), "#12276a"


def on_ring(radius, degrees):
    """Clockwise from the top."""
    return radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees))


# --- The festival.


def firework(colour):
    rays = (path("M0 -20 L0 -46", line=colour, width=3) + disc(0, -55, 3.4, WHITE) for _ in range(12))
    sparks = (disc(*on_ring(34, 30 * n + 15), 2.8, GOLD_LIGHT) for n in range(12))
    return [disc(0, 0, 62, glow(colour, 0.5)), *(group(ray, turn=30 * n) for n, ray in enumerate(rays)), *sparks]


def night():
    """The lane of light on its water is the boat's way, from the first stage's leaf to the chest's."""
    lane = "M104 392 C150 400 200 385 220 345 C240 310 215 290 196 262 C176 226 215 205 274 178"
    floats = ((330, 440, 0.7), (70, 190, 0.45), (345, 250, 0.5), (22, 345, 0.6))
    return [
        *river_view(RED_NIGHT, 60),
        *(path(lane, line="#ffb85a", width=width, opacity=0.045) for width in range(6, 47, 4)),
        *(group(*krathong(), x=x, y=y, scale=size) for x, y, size in floats),
        *(group(*lantern(True), x=x - 40 * size, y=y, scale=size) for x, y, size in ((62, 96, 0.6), (338, 96, 0.6))),
        path("M62 -70 L62 98 M338 -70 L338 98", line=TEAK_LINE, width=1),
    ]


def broom():
    straw = "M-7 -2 L7 -2 C12 10 20 20 24 32 Q0 40 -24 32 C-20 20 -12 10 -7 -2 Z"
    return [
        group(
            box(-3.5, -38, 7, 40, 3, WOODEN, TEAK_LINE, 2.6),
            path(straw, GOLDEN, GOLD_LINE, 2.8),
            path("M-5 12 L-11 32 M0 12 L0 34 M5 12 L11 32", line=GOLD_LINE, width=1.6, opacity=0.6),
            box(-10, -4, 20, 9, 3, CRIMSON, RED_LINE, 2.4),
            turn=28,
        ),
        sparkle(22, 16, 8, GOLD, GOLD_LINE),
    ]


def firecrackers():
    cracker = box(-7, 0, 14, 30, 4, CRIMSON, RED_LINE, 2.6) + path("M-5 7 L5 7 M-5 23 L5 23", line=GOLD, width=3)
    hung = (group(cracker, y=y, turn=side * 48) for y in (10, -14) for side in (-1, 1))
    return [path("M0 -28 L0 14", line=TEAK_LINE, width=3), *hung, sparkle(0, -28, 12, GOLD, GOLD_LINE)]


def stage(emblem, paper, line):
    """A great lantern on a lotus leaf, with a window for what its stage is about."""
    return [
        group(pad(0, 0, 44, RED_NIGHT, 90), y=62, scale=2, flat=0.7),
        box(-30, 48, 60, 18, 6, GOLDEN, GOLD_LINE, 3.4),
        path("M-14 -72 C-14 -96 14 -96 14 -72", line=GOLD_LINE, width=9),
        path("M-14 -72 C-14 -96 14 -96 14 -72", line=GOLD, width=4),
        box(-30, -76, 60, 18, 6, GOLDEN, GOLD_LINE, 3.4),
        oval(0, -5, 78, 61, paper, line, 4.4),
        *(oval(0, -5, rx, 59, "none", GOLD_LIGHT, 2.2, 0.7) for rx in (40, 62)),
        disc(0, -5, 46, around((0, WHITE), (1, "#ffe9b0")), GOLD_LINE, 6),
        disc(0, -5, 46, "none", GOLD, 2.6),
        put(emblem, 0, -5, 0.95),
    ]


def treasure():
    return [
        group(pad(0, 0, 44, RED_NIGHT, 200), y=44, scale=1.8, flat=0.7),
        put(chest(), 0, 0, 1.6),
        put(ingot(), -54, 38, 0.6, -12),
        put(ingot(), 54, 40, 0.52, 14),
        sparkle(-56, -36, 11),
        sparkle(58, -22, 8),
    ]


def envelope():
    """A red packet, open: its prize lies on the paper."""
    return [
        box(-76, -102, 152, 204, 18, down((0, "#ff6a5e"), (1, RED_DARK)), RED_LINE, 5),
        box(-67, -93, 134, 186, 12, "none", GOLD, 2.6),
        disc(0, -30, 52, around((0, WHITE), (1, "#ffe9b0")), GOLD_LINE, 6),
        disc(0, -30, 52, "none", GOLD, 2.6),
    ]


# --- The lucky draw.


def feather(tall):
    vane = f"M-34 -200 C-58 {-tall + 60} -40 {-tall + 12} 0 {-tall} C40 {-tall + 12} 58 {-tall + 60} 34 -200 Z"
    eye = -tall + 40
    return (
        path(vane, down((0, "#8fe87a"), (0.5, "#1fa874"), (1, "#0e6a62")), "#0a4a48", 4)
        + oval(0, eye, 21, 25, GOLDEN, GOLD_LINE, 2)
        + oval(0, eye + 3, 14, 16, RIVER_LIGHT)
        + oval(0, eye + 5, 8.5, 10, "#2a3fb0")
    )


def tail():
    return [
        *(group(feather(312), turn=18 * n + 9) for n in range(20)),
        disc(0, 0, 238, PEACOCK_BLUE, PEACOCK_LINE, 5),
        disc(0, 0, 215, GOLD, GOLD_LINE, 4),
        *(disc(*on_ring(227, 22.5 * n), 6.5, GOLDEN, GOLD_LINE, 2) for n in range(16)),
    ]


def sectors():
    """A sector's middle lies at the top; the prizes are put on by the layout."""
    shapes = []
    for number, colour in enumerate(("#ffe27a", "#8fe6dc", "#fff6df", "#b9b0ff", "#fff6df", "#8fe6dc", "#fff6df", "#b9b0ff")):
        (x1, y1), (x2, y2) = on_ring(212, number * 45 - 22.5), on_ring(212, number * 45 + 22.5)
        shapes.append(path(f"M0 0 L{x1:.1f} {y1:.1f} A212 212 0 0 1 {x2:.1f} {y2:.1f} Z", colour, GOLD_DARK, 4))
    return [*shapes, disc(0, 0, 212, around((0, WHITE, 0.4), (0.55, WHITE, 0), (0.88, PEACOCK_LINE, 0), (1, PEACOCK_LINE, 0.3)))]


def lamps():
    places = [on_ring(227, 45 * n + 22.5) for n in range(8)]
    return [disc(*place, 22, glow("#fff6b0")) + disc(*place, 6.5, WHITE) for place in places]


def peacock():
    """It looks over the wheel's edge, and its beak points at the prize."""
    plume = path("M0 -20 L0 -52", line=PEACOCK_LINE, width=3.4) + oval(0, -57, 7, 9, RIVER_LIGHT, PEACOCK_LINE, 3)
    eyes = (
        oval(x, -4, 12, 14, WHITE, PEACOCK_LINE, 2) + disc(x * 0.85, 0, 7, "#23204a") + disc(x * 0.85 - 2, -3, 2.6, WHITE)
        for x in (-16, 16)
    )
    return [
        *(group(plume, turn=turn) for turn in (-24, 0, 24)),
        oval(0, 0, 39, 35, PEACOCK_BLUE, PEACOCK_LINE, 4.4),
        *eyes,
        *(oval(x, 16, 6, 4, LOTUS, opacity=0.8) for x in (-25, 25)),
        path("M-14 16 Q0 6 14 16 L0 64 Z", GOLDEN, GOLD_LINE, 3.6),
    ]


def plumes():
    """A fan of feathers behind a prize."""
    return [group(group(feather(312), y=184), turn=turn, y=40) for turn in (-75, 75, -50, 50, -25, 25, 0)]


def draw():
    save_scene("Festival_night", *night())
    save("Festival_ribbon", 250, 54, *ribbon(250, 54, RED_BAND))
    for number, emblem in enumerate((broom(), firecrackers(), [put(dragon_boat(DELIGHTED), -1, 3, 0.9)]), 1):
        frame(f"Festival_stage_{number}", 96, *stage(emblem, lit("#ffb070", "#f0403f", "#bc2038"), "#5e0f22"), high=100)
    frame("Festival_shade", 96, oval(0, -5, 80, 63, "#260e38", opacity=0.62), high=100)
    frame("Festival_glow", 140, disc(0, 0, 140, glow("#ffd070")))
    frame("Festival_tag", 48, box(-46, -22, 92, 44, 20, "#3c0f30", GOLD_DARK, 3), high=24)
    frame("Festival_treasure", 90, *treasure(), high=76)
    frame("Festival_envelope", 80, *envelope(), high=106)
    for name, colour in (("gold", GOLD), ("pink", LOTUS), ("blue", RIVER_LIGHT)):
        frame(f"Festival_firework_{name}", 64, *firework(colour))

    save("Lucky_ribbon", 250, 54, *ribbon(250, 54, PEACOCK_BAND))
    frame("Lucky_tail", 316, *tail())
    frame("Lucky_sectors", 216, *sectors())
    frame("Lucky_whirl", 216, *whirl(212, PEACOCK_WHIRL, PEACOCK_LINE))
    frame("Lucky_lamps", 252, *lamps())
    frame("Lucky_peacock", 48, *peacock(), high=72)
    frame("Lucky_hub", 52, disc(0, 0, 46, GOLDEN, GOLD_LINE, 4), disc(0, 0, 36, PEACOCK_BLUE, PEACOCK_LINE, 3), group(lotus(33, width=2), y=16))
    frame("Lucky_plumes", 140, *plumes(), disc(0, 40, 50, around((0, WHITE), (1, "#ffe9b0")), GOLD_LINE, 7), disc(0, 40, 50, "none", GOLD, 3), high=100)
