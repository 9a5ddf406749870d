"""The signs around the world map that lead to other screens, and the signpost on the bank."""
from board import frame
from hand import *
from items import gift, sparkle
from logo import lotus


def envelope():
    return [
        box(-34, -22, 68, 48, 8, lit("#fffdf2", "#ffeecb", "#e6c58e"), TEAK_LINE, 3.6),
        path("M-32 -18 L0 8 L32 -18", line=TEAK_LINE, width=3.4),
        disc(0, 8, 11, CRIMSON, RED_LINE, 2.6),
        group(lotus(12, width=1.2), y=13),
    ]


def calendar():
    return [
        box(-30, -26, 60, 56, 8, lit("#ffffff", "#fff4dc", "#e8cf9f"), TEAK_LINE, 3.6),
        path("M-28 -10 L-28 -18 C-28 -23 -26 -24 -22 -24 L22 -24 C26 -24 28 -23 28 -18 L28 -10 Z", RED, RED_LINE, 2.4),
        *(box(x, -33, 7, 15, 3.5, GOLDEN, GOLD_LINE, 2) for x in (-19, 12)),
        path("M-13 9 L-3 18 L15 -1", line=GREEN_LINE, width=11),
        path("M-13 9 L-3 18 L15 -1", line=GREEN, width=6.4),
    ]


def stall():
    """A stall of the floating market."""
    stripes = "".join(
        path(f"M{x} -30 L{x + 15} -30 L{x + 17} -9 C{x + 17} -1 {x - 2} -1 {x - 2} -9 Z", colour, RED_LINE, 2.4)
        for x, colour in ((-30, RED), (-15, PAPER), (0, RED), (15, PAPER))
    )
    return [
        box(-26, -8, 52, 26, 2, lit("#ffe9bf", "#e8b678", "#b8743a"), TEAK_LINE, 3),
        group(*(disc(x, 8, 7, fill, line, 2.2) for x, fill, line in ((-14, GOLDEN, GOLD_LINE), (0, CRIMSON, RED_LINE), (14, LEAFY, LEAF_LINE)))),
        path("M-38 13 C-30 17 30 17 38 13 C35 31 22 34 0 34 C-22 34 -35 31 -38 13 Z", WOODEN, TEAK_LINE, 3.4),
        stripes,
    ]


def bag():
    return [
        path("M-14 -14 C-14 -40 14 -40 14 -14", line=TEAK_LINE, width=10),
        path("M-14 -14 C-14 -40 14 -40 14 -14", line=TEAK_LIGHT, width=5),
        path("M-30 -14 L30 -14 C36 6 36 32 24 32 L-24 32 C-36 32 -36 6 -30 -14 Z", lit("#9fe6dc", RIVER, RIVER_DARK), RIVER_LINE, 3.6),
        path("M-33 4 L-20 14 L-7 4 L7 14 L20 4 L33 13", line="#fff1c4", width=3.6),
        disc(0, -5, 5, GOLDEN, GOLD_LINE, 2.2),
    ]


def friends():
    def person(light, base, dark, line):
        return [
            path("M-19 30 C-19 6 19 6 19 30 Z", lit(light, base, dark), line, 3.2),
            disc(0, -5, 14, lit("#ffe9cf", "#ffcfa0", "#e9a56c"), TEAK_LINE, 3.2),
            path("M-14 -7 C-14 -25 14 -25 14 -7 C7 -14 -6 -14 -14 -7 Z", "#5b3a2a", "#35201a", 2),
        ]

    return [
        group(*person(LOTUS_LIGHT, LOTUS, LOTUS_DARK, LOTUS_LINE), x=14, y=-3, scale=0.92),
        group(*person(GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE), x=-12, y=3),
    ]


def ticket():
    return [
        group(
            path(
                "M-36 -18 L36 -18 L36 -7 C28 -7 28 7 36 7 L36 18 L-36 18 L-36 7 C-28 7 -28 -7 -36 -7 Z",
                lit(GOLD_LIGHT, GOLD, GOLD_DARK),
                GOLD_LINE,
                3.4,
            ),
            path("M16 -14 L16 14", line=GOLD_LINE, width=2.4),
            group(lotus(24, width=1.8), x=-8, y=11),
            turn=-14,
        ),
        sparkle(28, -24, 7),
    ]


def draw():
    for name, picture in (
        ("Hub_mail", envelope()),
        ("Hub_calendar", calendar()),
        ("Hub_store", stall()),
        ("Hub_bag", bag()),
        ("Hub_friends", friends()),
        ("Hub_code", ticket()),
        ("Hub_gift", gift()),
    ):
        frame(name, 44, *picture)
    save(
        "Signpost",
        44,
        52,
        oval(22, 48, 13, 3.4, "#20303a", opacity=0.22),
        box(19, 20, 6, 29, 2, WOODEN, TEAK_LINE, 2),
        path("M4 6 L32 6 L41 15 L32 24 L4 24 Z", lit(TEAK_LIGHT, TEAK, TEAK_DARK), TEAK_LINE, 2.2),
        group(lotus(14, width=1.1), x=18, y=21),
    )
