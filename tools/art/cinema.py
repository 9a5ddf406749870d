"""What offers a video on the map: the open-air cinema and the treasure ship."""
from board import frame
from hand import *
from items import chest, ingot, sparkle
from offers import boat, put


def play_sign(x, y, scale=1.0, fill=RED, line=RED_LINE):
    return put([path("M-11 -17 L19 0 L-11 17 Z", fill, line, 4)], x, y, scale)


def screen():
    """A cloth between two bamboo poles, as at a temple fair."""
    pennants = (RED, GOLD, GREEN, LOTUS, RIVER_LIGHT)
    return [
        *(box(x - 4, -50, 8, 104, 4, lit("#e4f08c", "#b4c84e", "#8aa032"), LEAF_LINE, 2.6) for x in (-54, 54)),
        path("M-50 -36 Q0 -32 50 -36 Q47 -4 50 28 Q0 24 -50 28 Q-47 -4 -50 -36 Z", down((0, WHITE), (1, PAPER_SHADE)), TEAK_LINE, 3),
        play_sign(0, -2),
        path("M-54 -48 Q0 -36 54 -48", line=TEAK_LINE, width=2),
        *(path(f"M{x - 7} {y} L{x + 7} {y} L{x} {y + 13} Z", colour, TEAK_LINE, 1.6) for colour, x in zip(pennants, range(-36, 37, 18)) for y in [-42 - x * x // 480]),
    ]


def ship():
    return [
        oval(0, 56, 66, 7, RIVER_LINE, opacity=0.3),
        path("M-12 30 L-12 -60", line=TEAK_LINE, width=5),
        path("M-12 -61 L10 -56 L-12 -50 Z", GOLD, GOLD_LINE, 2),
        path("M-44 -44 Q-12 -54 18 -44 Q28 -14 20 14 Q-12 6 -46 14 Q-38 -14 -44 -44 Z", CRIMSON, RED_LINE, 3.2),
        play_sign(-11, -17, 0.9, WHITE),
        put(chest(), 34, 12, 0.6, 6),
        put(ingot(), -2, 22, 0.42, -8),
        path("M-70 8 C-52 34 52 34 70 8 C66 44 44 56 0 56 C-44 56 -66 44 -70 8 Z", WOODEN, TEAK_LINE, 3.4),
        path("M-60 30 C-40 45 40 45 60 30", line=GOLD, width=5),
        *(disc(x, 8, 5, GOLDEN, GOLD_LINE, 2.2) for x in (-69, 69)),
        path("M-62 56 Q-46 48 -31 56 Q-15 48 0 56 Q15 48 31 56 Q46 48 62 56", line=WHITE, width=4, opacity=0.9),
        sparkle(54, -18, 9),
    ]


def wave():
    """It carries the treasure ship, also over land."""
    crest = "M-104 6 Q-92 -22 -66 -14 Q-40 -26 -14 -16 Q14 -26 40 -16 Q66 -24 84 -12 Q104 -10 104 6"
    return [
        path(f"{crest} Q60 24 0 23 Q-60 24 -104 6 Z", down((0, RIVER_LIGHT), (1, RIVER)), WHITE, 3.4),
        path("M-72 4 q16 -9 32 0 M-16 10 q16 -9 32 0 M40 4 q16 -9 32 0", line=WHITE, width=3.2, opacity=0.8),
    ]


def draw():
    frame("Treasure_ship", 78, *ship(), high=66)
    frame("Treasure_wave", 108, *wave(), high=28)
    frame("Map_cinema", 66, oval(0, 52, 62, 8, LEAF_LINE, opacity=0.3), *screen(), high=62)
    frame("Video_boat", 162, put([boat(LOTUS_DARK)], 0, -54), high=46)
    frame("Video_play", 20, play_sign(-3, 0, 0.9, WHITE, RIVER_LINE))
