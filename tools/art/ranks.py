"""A level's leaderboard: a teak jetty at the screen's lower edge, on which the best stand side by side."""
from hand import *
from items import sparkle


def jetty(w, h):
    """Stretched in nine slices (inset 16)."""
    return [
        box(1, 1, w - 2, h - 2, 13, down((0, TEAK_LIGHT), (0.2, TEAK), (1, TEAK_DARK)), TEAK_LINE, 1.6),
        box(4, 4, w - 8, h - 8, 10, down((0, PAPER), (1, "#fbecc8")), TEAK_LINE, 0.8),
    ]


def plate(w, h, top, low, line):
    """Stretched in nine slices (inset 9)."""
    return [box(0.6, 0.6, w - 1.2, h - 1.2, 7.5, down((0, top), (1, low)), line, 1.1)]


def handle(up):
    """Pulls the long list up, or puts it away."""
    arrow = "M15 26 L22 17 L29 26" if up else "M15 18 L22 27 L29 18"
    return [disc(22, 23, 20.5, GOLDEN, GOLD_LINE, 1.5), disc(22, 23, 16, lit(RIVER_LIGHT, RIVER, RIVER_DARK), RIVER_LINE, 1.2),
            path(arrow, line=RIVER_LINE, width=7.5), path(arrow, line=WHITE, width=4.4)]


def podium():
    """Over the long list: three steps, and a cup on the highest."""
    def step(x, top, light, base, shade, line):
        return box(x, top, 30, 58 - top, 4, down((0, light), (0.3, base), (1, shade)), line, 1.5)

    cup = [
        both("M9 -20 C20 -22 20 -8 6 -7", line=GOLD_LINE, width=4.6),
        both("M9 -20 C20 -22 20 -8 6 -7", line=GOLD, width=2),
        path("M-11 -25 L11 -25 C11 -12 7 -7 2.5 -5 L2.5 -1 L8 3 L-8 3 L-2.5 -1 L-2.5 -5 C-7 -7 -11 -12 -11 -25 Z", GOLDEN, GOLD_LINE, 1.5),
    ]
    return [
        step(6, 39, STONE_LIGHT, STONE, STONE_DARK, STONE_LINE),
        step(64, 44, TEAK_LIGHT, TEAK, TEAK_DARK, TEAK_LINE),
        step(35, 31, GOLD_LIGHT, GOLD, GOLD_DARK, GOLD_LINE),
        group(*cup, x=50, y=28),
        sparkle(22, 22, 6, GOLD_LIGHT),
        sparkle(80, 28, 5, GOLD_LIGHT),
    ]


def draw():
    save("Ranks_jetty", 80, 60, *jetty(80, 60))
    save("Ranks_plate", 40, 26, *plate(40, 26, "#fffdf2", PAPER_SHADE, "#d3b07a"))
    save("Ranks_own_plate", 40, 26, *plate(40, 26, "#f2ffe0", "#bdee8a", GREEN_DARK))
    save("Ranks_tab", 40, 26, *plate(40, 26, LOTUS, LOTUS_DARK, LOTUS_LINE))
    save("Ranks_tab_off", 40, 26, *plate(40, 26, TEAK_LIGHT, TEAK, TEAK_DARK))
    save("Ranks_up", 44, 46, *handle(True))
    save("Ranks_down", 44, 46, *handle(False))
    save("Ranks_podium", 100, 60, *podium())
