"""Buttons, panels, ribbons and bars: teak and paper with round corners. Green buttons go on, golden ones cost something."""
import math

from hand import *

GREENS = (GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE)
GOLDS = (GOLD_LIGHT, GOLD, GOLD_DARK, GOLD_LINE)
REDS = (RED_LIGHT, RED, RED_DARK, RED_LINE)
RIVERS = (RIVER_LIGHT, RIVER, RIVER_DARK, RIVER_LINE)
STONES = (STONE_LIGHT, STONE, STONE_DARK, STONE_LINE)
CREAMS = ("#fffdf2", "#ffedc4", "#d8a25c", TEAK_LINE)


def button(w, h, colours, pressed=False):
    """A cushion on a thick base. Pressed, it sinks into the base and loses its shine."""
    light, base, dark, line = colours
    deep = h * 0.1
    sunk = deep * 0.7 if pressed else 0
    r = min(h * 0.42, 20)
    top = 1.5 + sunk
    face = h - 5 - deep
    return [
        box(1.5, 4, w - 3, h - 4.5, r, "#20303a", opacity=0.25),
        box(1.5, top, w - 3, h - 3.5 - sunk, r, dark, line, 2),
        box(
            2.6,
            top + 1.1,
            w - 5.2,
            face,
            r - 1,
            down((0, dark), (0.2, base), (1, light)) if pressed else down((0, light), (0.5, base), (1, base)),
        ),
        box(2.6, top + 1.1, w - 5.2, face, r - 1, line=light, width=1.1, opacity=0.75),
        "" if pressed else box(r * 0.6, top + 3, w - r * 1.2, face * 0.34, face * 0.17, WHITE, opacity=0.32),
        "" if pressed else oval(r * 0.85, top + face * 0.3, 3.4, 1.9, WHITE, opacity=0.8, turn=-35),
    ]


def round_button(colours, *icon):
    """A round button of 44 points with a gold rim and a white sign."""
    light, base, dark, line = colours
    return [
        disc(22, 24, 20, "#20303a", opacity=0.25),
        disc(22, 22, 20, down((0, GOLD_LIGHT), (0.5, GOLD), (1, GOLD_DARK)), GOLD_LINE, 1.8),
        disc(22, 22, 16, down((0, light), (0.55, base), (1, dark)), line, 1.6),
        oval(22, 13.5, 10.5, 5, WHITE, opacity=0.3),
        group(*icon, x=22, y=22),
    ]


def sign(d, line, width=4.2):
    """A white stroke with a deep edge, around (0, 0)."""
    return path(d, line=line, width=width + 2.6) + path(d, line=WHITE, width=width)


def solid(d, line):
    return path(d, WHITE, line, 1.6)


NOTE = "M-5 5 L-5 -7 L7 -9.5 L7 3"
SPEAKER = "M-9 -3.5 L-5.5 -3.5 L0 -8.5 L0 8.5 L-5.5 3.5 L-9 3.5 Z"
MINUS = "M-6 0 L6 0"
PLUS = "M-6 0 L6 0 M0 -6 L0 6"
HOUSE = "M0 -9.5 L10 0 L7 0 L7 8 L2.4 8 L2.4 2 L-2.4 2 L-2.4 8 L-7 8 L-7 0 L-10 0 Z"


def gear(line):
    points = []
    for i in range(8):
        for half, r in ((-0.30, 6.9), (-0.2, 9.8), (0.2, 9.8), (0.30, 6.9)):
            a = (i + half) * math.pi / 4
            points.append(f"{r * math.sin(a):.1f} {-r * math.cos(a):.1f}")
    return solid("M" + " L".join(points) + " Z", line) + disc(0, 0, 3.1, RIVER_DARK, line, 1.4)


def note(line):
    return sign(NOTE, line, 2.6) + disc(-7, 5, 3.4, WHITE, line, 1.2) + disc(5, 3, 3.4, WHITE, line, 1.2)


def crossed(line):
    """The stroke over a sign that is switched off."""
    return path("M-9 9 L9 -9", line=line, width=6) + path("M-9 9 L9 -9", line="#ff6b70", width=3.2)


def round_buttons():
    blue, red, grey = RIVER_LINE, RED_LINE, STONE_LINE
    waves = "M3.5 -3.5 Q5.6 0 3.5 3.5 M6.6 -6.4 Q10.6 0 6.6 6.4"
    return {
        "close": (REDS, sign("M-5.5 -5.5 L5.5 5.5 M5.5 -5.5 L-5.5 5.5", red, 4.4)),
        "pause": (RIVERS, sign("M-4 -5.5 L-4 5.5 M4 -5.5 L4 5.5", blue, 4.6)),
        "play": (GREENS, solid("M-4.5 -8 Q-6 -9 -6 -7 L-6 7 Q-6 9 -4.5 8 L8 1 Q9.4 0 8 -1 Z", GREEN_LINE)),
        "sound": (RIVERS, solid(SPEAKER, blue) + sign(waves, blue, 2.2)),
        "sound_off": (STONES, solid(SPEAKER, grey) + crossed(grey)),
        "music": (RIVERS, note(blue)),
        "music_off": (STONES, note(grey) + crossed(grey)),
        "settings": (RIVERS, gear(blue)),
        "back": (RIVERS, sign("M3 -7 L-4 0 L3 7", blue, 4.6)),
        "home": (RIVERS, solid(HOUSE, blue)),
        "replay": (RIVERS, sign("M6.9 -2.6 A7.4 7.4 0 1 0 7 2.6", blue, 3.4) + solid("M11 -7.5 L10 1 L2.8 -2.6 Z", blue)),
        "help": (RIVERS, sign("M-4 -3.6 C-4 -9 4.6 -9 4.6 -4 C4.6 -0.6 0 -0.8 0 2.6", blue, 3.6) + disc(0, 7.6, 2.7, WHITE, blue, 1.2)),
        "less": (RIVERS, sign(MINUS, blue, 4.4)),
        "less_disabled": (STONES, sign(MINUS, grey, 4.4)),
        "more": (GREENS, sign(PLUS, GREEN_LINE, 4.4)),
        "more_disabled": (STONES, sign(PLUS, grey, 4.4)),
    }


def corner(x, y, sx, sy):
    """A gold lotus bud that holds a corner of the frame."""

    def at(d):
        return f'<g transform="translate({x} {y}) scale({sx} {sy})">{d}</g>'

    gold = GOLDEN
    return at(
        path("M3 30 C1 18 1 12 4 8 C8 2 16 1 30 3 C24 7 20 8 17 9 C14 13 12 14 9 17 C8 21 7 25 3 30 Z", gold, GOLD_LINE, 1.4)
        + path("M7 7 C14 7 18 11 18 18 C11 18 7 14 7 7 Z", gold, GOLD_LINE, 1.4)
    )


def panel(w, h):
    """A sheet of paper in a teak frame with gold corners. Nine-slice inset: 36."""
    return [
        box(2, 6, w - 4, h - 7, 24, "#1c1420", opacity=0.3),
        box(2, 2, w - 4, h - 8, 23, down((0, TEAK_LIGHT), (0.06, TEAK), (0.9, TEAK), (1, TEAK_DARK)), TEAK_LINE, 2.6),
        box(4.2, 4.2, w - 8.4, h - 12.4, 21, line="#edbb7c", width=1.2, opacity=0.8),
        path(f"M36 8.6 L{w - 36} 8.6 M36 {h - 11} L{w - 36} {h - 11}", line=TEAK_DARK, width=0.9, opacity=0.5),
        box(12, 12, w - 24, h - 28, 15, TEAK_LINE),
        box(13.2, 14, w - 26.4, h - 31, 14, down((0, PAPER_SHADE), (0.03, PAPER), (0.85, PAPER), (1, "#fbeac6"))),
        box(17, 18, w - 34, h - 39, 11, line="#e4c48c", width=1.1, opacity=0.8),
        corner(0, 0, 1, 1),
        corner(w, 0, -1, 1),
        corner(0, h - 4, 1, -1),
        corner(w, h - 4, -1, -1),
    ]


PINK_BAND = ("#ff9cc0", "#f5619a", "#dd3f7f", "#b92c68", "#7d1b4c")
DUSK_BAND = ("#a9b8e6", "#7286c6", "#5266a6", "#43538c", "#2c3560")


def ribbon(w, h, colours=PINK_BAND):
    """The title's band, with folded ends. It stretches between its ends (inset 40)."""
    light, base, low_tone, dark, line = colours
    band = down((0, light), (0.5, base), (1, low_tone))
    low = h - 6
    end = f"M3 12 L34 12 L34 {h - 2} L3 {h - 2} L11 {h / 2 + 5:.1f} Z"
    other = f"M{w - 3} 12 L{w - 34} 12 L{w - 34} {h - 2} L{w - 3} {h - 2} L{w - 11} {h / 2 + 5:.1f} Z"
    return [
        path(end, dark, line, 2),
        path(other, dark, line, 2),
        path(f"M22 {low} L34 {h - 2} L34 {low} Z M{w - 22} {low} L{w - 34} {h - 2} L{w - 34} {low} Z", line, line, 1),
        box(22, 2, w - 44, low - 2, 7, band, line, 2.2),
        path(f"M29 6.4 L{w - 29} 6.4 M29 {low - 4.4} L{w - 29} {low - 4.4}", line="#ffe08a", width=1.5),
        box(28, 8.6, w - 56, (low - 10) * 0.36, 4, WHITE, opacity=0.2),
    ]


def bar_fill(w, h, colours):
    light, base, dark, _ = colours
    return [
        box(0, 0, w, h, h / 2, down((0, light), (0.45, base), (1, dark))),
        box(h * 0.35, h * 0.16, w - h * 0.7, h * 0.24, h * 0.12, WHITE, opacity=0.55),
    ]


def trough(w, h):
    return [
        box(1, 1, w - 2, h - 2, h / 2 - 1, down((0, GOLD_LIGHT), (0.5, GOLD), (1, GOLD_DARK)), GOLD_LINE, 1.6),
        box(3, 3, w - 6, h - 6, h / 2 - 3, down((0, "#3a1d16"), (0.4, "#5c3220"), (1, "#6d3f27")), GOLD_LINE, 1),
    ]


def inset(w, h, top, low, line):
    """A hollow in the paper for lists, prices and fields."""
    return [box(1, 1, w - 2, h - 2, 11, down((0, top), (0.2, low), (1, low)), line, 1.4)]


def pointing_hand():
    """A glove whose finger points up: turned towards whatever the player should touch."""
    line = "#7a4a2a"
    return [
        box(-20, 36, 42, 16, 6, CRIMSON, RED_LINE, 3.6),
        path(
            "M-9 -38 C-9 -49 7 -49 7 -38 L7 -10 C9 -17 20 -17 21 -8 C23 -14 33 -12 33 -3 C37 -5 41 0 40 7 L37 24 C34 37 25 40 10 40"
            " C-6 40 -13 36 -20 24 L-33 6 C-37 -2 -27 -9 -20 -2 L-9 9 Z",
            lit("#ffffff", "#fff6ea", "#ecd6c0"),
            line,
            4,
        ),
        path("M7 -8 L7 6 M21 -6 L21 7 M33 0 L32 8", line=line, width=3),
    ]


def waiting_ring():
    """Drops of water in a circle, each larger than the last: turned, they run round."""
    return [group(disc(0, -27, 1.8 + i * 0.36, RIVER, opacity=0.25 + i * 0.075), x=34, y=34, turn=i * 32) for i in range(11)]


def lost_link():
    """Waves that reach nobody: there is no link."""
    waves = [(r, f"M{-0.72 * r:.1f} {-0.7 * r:.1f} A{r} {r} 0 0 1 {0.72 * r:.1f} {-0.7 * r:.1f}") for r in (11, 20, 29)]
    return [
        *(path(d, line=RIVER_LINE, width=8.4) for _, d in waves),
        disc(0, 0, 5, RIVER, RIVER_LINE, 2),
        *(path(d, line=RIVER if r < 20 else RIVER_LIGHT, width=4.6) for r, d in waves),
        disc(16, -2, 9.6, down((0, RED_LIGHT), (0.5, RED), (1, RED_DARK)), RED_LINE, 2),
        path("M12.4 -5.6 L19.6 1.6 M19.6 -5.6 L12.4 1.6", line=WHITE, width=3),
    ]


def draw():
    save("Waiting_ring", 68, 68, *waiting_ring())
    save("No_link", 56, 48, group(*lost_link(), x=27, y=37))
    for kind, colours in (("go", GREENS), ("gold", GOLDS)):
        for size, w, h in (("", 168, 54), ("_small", 104, 42), ("_wide", 224, 58)):
            for state in ("", "_pressed", "_disabled"):
                save(f"Button_{kind}{size}{state}", w, h, *button(w, h, STONES if state == "_disabled" else colours, state == "_pressed"))
    for kind, colours in (("plain", CREAMS), ("blue", RIVERS), ("red", REDS)):
        for size, w, h in (("", 150, 48), ("_small", 96, 38)):
            for state in ("", "_pressed"):
                save(f"Button_{kind}{size}{state}", w, h, *button(w, h, colours, state == "_pressed"))
    save("Button_blue_small_disabled", 96, 38, *button(96, 38, STONES))
    for name, (colours, icon) in round_buttons().items():
        save(f"Round_{name}", 44, 46, *round_button(colours, icon))
    for name, w, h in (("Panel_paper", 280, 340), ("Panel_paper_low", 280, 210), ("Panel_paper_tall", 296, 420)):
        save(name, w, h, *panel(w, h))
    save("Panel_inset", 240, 90, *inset(240, 90, "#e6cf9f", "#f4e2b8", "#d3b37a"))
    save("Panel_white", 240, 60, *inset(240, 60, "#efe6d2", "#fffdf6", "#d3b37a"))
    for name, ground, line in (("Panel_toast", "#3d2433", "#ffd36b"), ("Panel_toast_pale", "#fff6e2", "#ba1922")):
        save(
            name,
            272,
            52,
            box(2, 4, 268, 47, 22, "#1c1420", opacity=0.3),
            box(2, 2, 268, 46, 22, ground, line, 2),
            box(12, 5, 248, 12, 6, WHITE, opacity=0.1),
        )
    save("Panel_dark", 120, 36, box(1, 1, 118, 34, 17, "#2c3b48", "#d8c795", 1.4))
    save("Ribbon_title", 250, 54, *ribbon(250, 54))
    save("Ribbon_lose", 250, 54, *ribbon(250, 54, DUSK_BAND))
    save("Bar_trough", 228, 24, *trough(228, 24))
    save("Effect02_21", 220, 16, *bar_fill(220, 16, ("#fff2a0", "#ffb52e", "#f07a1c", GOLD_LINE)))
    save("Bar_green", 220, 16, *bar_fill(220, 16, GREENS))
    save("Bar_blue", 220, 16, *bar_fill(220, 16, RIVERS))
    save("Badge", 22, 22, disc(11, 11, 9.6, CRIMSON, WHITE, 1.8))
    save("Tab", 96, 38, path("M2 38 L2 16 Q2 3 15 3 L81 3 Q94 3 94 16 L94 38 Z", down((0, "#fffdf2"), (1, PAPER)), TEAK_LINE, 2))
    save("Tab_off", 96, 38, path("M2 38 L2 18 Q2 6 15 6 L81 6 Q94 6 94 18 L94 38 Z", down((0, TEAK_LIGHT), (1, TEAK)), TEAK_LINE, 2))
    save("Check_off", 28, 28, box(2, 2, 24, 24, 7, "#fffaf0", TEAK_LINE, 2))
    save(
        "Check_on",
        28,
        28,
        box(2, 2, 24, 24, 7, "#fffaf0", TEAK_LINE, 2),
        path("M7.5 14 L12.5 19.5 L21.5 8", line=GREEN_LINE, width=6),
        path("M7.5 14 L12.5 19.5 L21.5 8", line=GREEN, width=3.6),
    )
    cross = "M8.5 8.5 L19.5 19.5 M19.5 8.5 L8.5 19.5"
    save(
        "Check_missed",
        28,
        28,
        box(2, 2, 24, 24, 7, "#fffaf0", TEAK_LINE, 2),
        path(cross, line=RED_LINE, width=6),
        path(cross, line=RED, width=3.6),
    )
    save("Hand", 44, 54, group(*pointing_hand(), x=21, y=26, scale=0.5))
