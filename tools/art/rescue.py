"""The rescue mission: life rings, rope and deep water. Orange and white on blue, which no other screen has."""
import math

import animals
import ui
from board import frame
from hand import *
from logo import lotus

ORANGE, ORANGE_LIGHT, ORANGE_DARK, ORANGE_LINE = "#ff7a2e", "#ffb070", "#e2541a", "#7c2d0c"
ROPE, ROPE_LINE = "#f3d9a0", "#8a5a2b"
DEEP_LINE = "#0b3556"
ORANGE_BAND = (ORANGE_LIGHT, ORANGE, ORANGE_DARK, "#b8420f", ORANGE_LINE)

PANEL_WIDE, PANEL_HIGH = 312, 412
SCENE_HIGH = 84  # the river at the panel's head
ROW_WIDE, ROW_HIGH = 288, 36
ROWS = {  # top, bottom, outline
    "waiting": (PAPER, PAPER_SHADE, "#a9793f"),
    "today": ("#fffbe0", "#ffe08a", ORANGE_DARK),
    "saved": ("#f2ffe0", "#c8f09a", GREEN_DARK),
    "missed": ("#e6e9f2", "#bcc4d8", "#56628a"),
}


def arc(rx, ry, start, end):
    (x1, y1), (x2, y2) = ((rx * math.cos(math.radians(a)), ry * math.sin(math.radians(a))) for a in (start, end))
    return f"M{x1:.1f} {y1:.1f} A{rx} {ry} 0 0 1 {x2:.1f} {y2:.1f}"


def life_ring(rx, ry, thick, pen=2.4):
    bands = "".join(
        f'<path d="{arc(rx, ry, a - 19, a + 19)}" fill="none" stroke="{WHITE}" stroke-width="{thick}"/>' for a in (45, 135, 225, 315)
    )
    return (
        oval(0, 0, rx, ry, line=ORANGE_LINE, width=thick + 2 * pen)
        + oval(0, 0, rx, ry, line=ORANGE, width=thick)
        + bands
        + path(arc(rx + thick * 0.28, ry + thick * 0.28, -20, 150), line=ORANGE_LINE, width=thick * 0.36, opacity=0.2)
        + path(arc(rx + thick * 0.15, ry + thick * 0.15, 250, 285), line=WHITE, width=thick * 0.22, opacity=0.7)
    )


def home(lit_up):
    """What the seventh day is about."""
    window = GOLD_LIGHT if lit_up else "#5a4a6a"
    return (
        box(-19, -2, 38, 27, 3, lit(PAPER, PAPER, PAPER_SHADE), TEAK_LINE, 3)
        + path("M-7 25 L-7 12 Q0 2 7 12 L7 25 Z", window, TEAK_LINE, 2.4)
        + path("M0 -28 Q9 -8 29 0 L26 5 L-26 5 L-29 0 Q-9 -8 0 -28 Z", CRIMSON, RED_LINE, 3)
        + path("M-28 -4 L-24 1 Q-7 -6 0 -22 Q7 -6 24 1 L28 -4 M0 -22 L0 -33", line=GOLD, width=2.6)
    )


def bunny(mood):
    fur, line = lit(WHITE, "#f0dcc8", "#d0b098"), "#6a4434"
    ears = both("M-6 -12 C-10 -50 -30 -52 -26 -30 Q-24 -18 -18 -8 Z", fur, line, 4) + both("M-13 -18 C-15 -38 -22 -41 -21 -30 Z", LOTUS)
    face = animals.eyes(mood, 12, 4, 6.5) + oval(0, 13, 3.4, 2.4, LOTUS_DARK) + animals.mouth(mood, 18, 5, line)
    return [ears, oval(0, 8, 30, 25, fur, line, 4.5), face]


def duckling(mood):
    down_, line = lit("#fffbd0", "#ffe66a", "#f4c030"), "#8a5a10"
    tuft = path("M-6 -24 Q-12 -38 -2 -34 Q2 -44 6 -33 Q16 -36 8 -24 Z", down_, line, 3.4)
    beak = oval(0, 17, 10, 8, "#8c2340", ORANGE_LINE, 2.6) + path("M-15 13 Q0 -1 15 13 Q0 20 -15 13 Z", ORANGE, ORANGE_LINE, 2.6)
    return [tuft, oval(0, 2, 31, 29, down_, line, 4.5), animals.eyes(mood, 13, -4, 6.5), beak]


def friend(day, saved):
    if day == 7:
        return home(saved)
    mood = animals.DELIGHTED if saved else animals.AFRAID
    if day in (1, 3):  # the elephant and the hornbill were not blown away: they ask for help
        return group(*(bunny if day == 1 else duckling)(mood), scale=0.85)
    return animals.piece("ABCDEF"[day - 1], mood, scale=1.8)


def friends():
    """Whoever waits sits in deep water; whoever is saved, in the sun."""
    for day in range(1, 8):
        for state, ground in (("waiting", RIVER_DARK), ("saved", GOLD_LIGHT)):
            face = group(friend(day, state == "saved"), scale=0.86)
            frame(f"Rescue_{state}_{day}", 40, disc(0, 0, 31, ground), life_ring(31, 31, 11), face)


def rope(d, width):
    twists = f'<path d="{d}" fill="none" stroke="{ROPE_LINE}" stroke-width="{width}" stroke-dasharray="1 4.5" opacity="0.55"/>'
    return path(d, line=ROPE_LINE, width=width + 2) + path(d, line=ROPE, width=width) + twists


def wave(y, left, right, step=18):
    return f"M{left} {y} " + "".join(f"Q{x + step / 2} {y + 5} {x + step} {y} " for x in range(left, right, step))


def panel():
    """A look into the river: the morning after the storm above, deep water below."""
    w, h, shore = PANEL_WIDE, PANEL_HIGH, SCENE_HIGH - 12
    edge = f"M26 6 L{w - 26} 6 Q{w - 6} 6 {w - 6} 26 L{w - 6} {h - 30} Q{w - 6} {h - 10} {w - 26} {h - 10} L26 {h - 10} Q6 {h - 10} 6 {h - 30} L6 26 Q6 6 26 6 Z"
    water = f"M6 {shore} L{w - 6} {shore} L{w - 6} {h - 30} Q{w - 6} {h - 10} {w - 26} {h - 10} L26 {h - 10} Q6 {h - 10} 6 {h - 30} Z"
    return [
        box(2, 8, w - 4, h - 9, 24, "#0a1626", opacity=0.35),
        box(6, 6, w - 12, 110, 20, across((0, "#5a6fa8"), (0.35, "#8fd3f5"), (1, "#ffefc2"))),
        disc(262, 54, 36, glow("#fffbe0")),
        path(f"M6 {shore} L6 50 C14 26 32 26 38 54 C46 40 60 44 68 {shore} Z", "#4f8f9a", opacity=0.8),
        path(f"M236 {shore} C246 44 260 42 268 44 C276 26 296 24 306 48 L306 {shore} Z", "#6fbf98", opacity=0.9),
        path(water, down((0, "#5fd0dc"), (0.07, RIVER), (0.4, "#1677a4"), (1, "#124a80"))),
        path(wave(shore, 12, w - 12), line=WHITE, width=1.6, opacity=0.7),
        path(wave(h - 22, 48, w - 48), line=RIVER_LIGHT, width=1.2, opacity=0.35),
        *(disc(x, y, r, line=RIVER_LIGHT, width=0.9, opacity=0.45) for x, y, r in ((44, 362, 2.4), (50, 372, 1.5), (272, 364, 2), (264, 358, 1.3))),
        path(edge, line=DEEP_LINE, width=10),
        rope(edge, 5),
        *(group(life_ring(13, 13, 8, 1.4), x=x, y=h - 22) for x in (20, w - 20)),
    ]


def boat():
    """Drawn over those who sit in it."""
    return [
        oval(0, 24, 196, 9, RIVER_LINE, opacity=0.3),
        path("M-226 -34 C-190 -6 -150 -6 0 -6 C150 -6 190 -6 226 -34 C214 14 180 26 0 26 C-180 26 -214 14 -226 -34 Z", WOODEN, TEAK_LINE, 4),
        path("M-208 -10 C-180 8 -140 8 0 8 C140 8 180 8 208 -10", line=ORANGE, width=8),
        group(lotus(26, width=2), x=222, y=-30),
    ]


def draw():
    friends()
    save("Rescue_panel", PANEL_WIDE, PANEL_HIGH, *panel())
    save("Rescue_ribbon", 220, 46, *ui.ribbon(220, 46, ORANGE_BAND))
    frame("Rescue_boat", 250, *boat(), high=64)
    for name, (top, low, line) in ROWS.items():
        plate = box(1, 1, ROW_WIDE - 2, ROW_HIGH - 2, 16, down((0, top), (1, low)), line, 1.5)
        save(f"Rescue_row_{name}", ROW_WIDE, ROW_HIGH, plate, box(34, 3.5, ROW_WIDE - 52, 4, 2, WHITE, opacity=0.5))
    save("Rescue_row_empty", ROW_WIDE, ROW_HIGH, box(1, 1, ROW_WIDE - 2, ROW_HIGH - 2, 16, DEEP_LINE, RIVER_LIGHT, 1, opacity=0.35))
    frame("Rescue_mark", 16, disc(0, 0, 14, GOLDEN, GOLD_LINE, 2.6))
    frame("Rescue_mark_dark", 16, disc(0, 0, 14, TEAK_DARK, TEAK_LINE, 2.6))
    frame("Rescue_tick", 28, disc(0, 0, 24, lit(GREEN_LIGHT, GREEN, GREEN_DARK), GREEN_LINE, 3), path("M-12 1 L-4 10 L13 -10", line=WHITE, width=7))
    frame("Rescue_ring", 80, life_ring(62, 48, 18, 3), high=64)
