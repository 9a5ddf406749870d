"""The signs around the world map that lead to other screens, and the signpost on the bank."""
from board import frame
from hand import *
from animals import piece
from items import gift, heart, ingot, sparkle, star
from logo import lotus
from stores import television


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


def price_tag():
    """With a star: it leads to sales, and on Sundays to an extra at the usual price."""
    return [
        group(path("M-42 0 L-22 -24 L32 -24 Q38 -24 38 -18 L38 18 Q38 24 32 24 L-22 24 Z", CRIMSON, RED_LINE, 3.6), disc(-26, 0, 4.4, PAPER, RED_LINE, 2.2), group(*star(12), x=8, y=1), turn=-18),
        sparkle(-26, -25, 9, GOLD_LIGHT, GOLD_LINE),
    ]


def gold_video():
    return [group(*television(), x=-3, y=0, scale=0.68), group(*ingot(), x=23, y=-22, scale=0.5, turn=14)]


def task_list():
    def task(y):
        return path(f"M-17 {y - 6} L-6 {y} L-17 {y + 6} Z", RIVER, RIVER_LINE, 2) + path(f"M1 {y} L16 {y}", line=TEAK_LIGHT, width=4)

    return [
        box(-29, -31, 58, 66, 8, WOODEN, TEAK_LINE, 3.6),
        box(-23, -23, 46, 52, 4, PAPER, TEAK_LINE, 2),
        box(-13, -38, 26, 15, 5, GOLDEN, GOLD_LINE, 2.8),
        task(-7),
        task(14),
    ]


def download():
    return [
        disc(0, 0, 33, lit(GREEN_LIGHT, GREEN, GREEN_DARK), GREEN_LINE, 3.6),
        path("M-7 -20 L7 -20 L7 -2 L18 -2 L0 19 L-18 -2 L-7 -2 Z", WHITE, GREEN_LINE, 2.8),
        sparkle(27, -26, 10, GOLD_LIGHT, GOLD_LINE),
    ]


def gong():
    """The village hears its news from the gong."""
    return [
        *(box(x, -28, 8, 62, 3, WOODEN, TEAK_LINE, 2.8) for x in (-35, 27)),
        path("M-9 -28 L-7 -14 M9 -28 L7 -14", line=RED_DARK, width=3.4),
        path("M-40 -37 C-24 -30 24 -30 40 -37 C38 -26 30 -23 0 -23 C-30 -23 -38 -26 -40 -37 Z", CRIMSON, RED_LINE, 2.8),
        disc(0, 7, 23, GOLDEN, GOLD_LINE, 3.4),
        disc(0, 7, 15, "none", GOLD_DARK, 2),
        disc(0, 7, 7.5, GOLDEN, GOLD_LINE, 2.4),
    ]


def loved():
    return [group(*heart(), scale=1.05), group(*star(15), y=-1)]


def life_ring():
    """A tiger cub looks out of it."""
    stripes = (group(path("M-9 -34.5 Q0 -37 9 -34.5 L6 -22 Q0 -23.5 -6 -22 Z", RED), turn=turn) for turn in (45, 135, 225, 315))
    return [disc(0, 0, 36, lit(WHITE, PAPER, PAPER_SHADE)), *stripes, disc(0, 0, 36, "none", RED_LINE, 3.6), disc(0, 0, 22, RIVER, RED_LINE, 2.8), group(piece("B"), scale=0.72)]


def cup():
    return [
        both("M-20 -22 C-44 -26 -40 6 -14 4", line=GOLD_LINE, width=10),
        both("M-20 -22 C-44 -26 -40 6 -14 4", line=GOLD, width=4.6),
        box(-6, 6, 12, 18, 2, GOLDEN, GOLD_LINE, 3),
        box(-20, 21, 40, 13, 4, WOODEN, TEAK_LINE, 3.2),
        path("M-24 -33 L24 -33 C25 -4 14 12 0 12 C-14 12 -25 -4 -24 -33 Z", GOLDEN, GOLD_LINE, 3.6),
        group(lotus(20, width=1.6), y=-2),
    ]


def festival_lantern():
    return [
        *(path(f"M{x} 20 L{x * 1.3} 36", line=colour, width=5) for x, colour in ((-9, GOLD_DARK), (0, RED), (9, GOLD_DARK))),
        box(-14, -37, 28, 12, 3, GOLDEN, GOLD_LINE, 2.8),
        box(-14, 15, 28, 11, 3, GOLDEN, GOLD_LINE, 2.8),
        oval(0, -5, 33, 25, lit(LOTUS_LIGHT, LOTUS_DARK, RED_DARK), RED_LINE, 3.6),
        *(oval(0, -5, rx, 24, "none", GOLD_LIGHT, 2, 0.85) for rx in (9, 22)),
        sparkle(-32, -30, 9, GOLD_LIGHT, GOLD_LINE),
        sparkle(33, 22, 7, GOLD_LIGHT, GOLD_LINE),
    ]


def bubble():
    """Shown at half size; its tip is at the left."""
    outline = "M3 32 L22 21 Q24 4 44 4 L266 4 Q289 4 289 27 L289 35 Q289 58 266 58 L44 58 Q24 58 22 42 Z"
    save("Hub_bubble", 292, 66, group(path(outline, TEAK_LINE, opacity=0.3), y=6), path(outline, down((0, WHITE), (1, PAPER)), TEAK_LINE, 3.6))


def grounds():
    """What the buttons and counters stand on, so that the landscape never shows through them."""
    wood = down((0, TEAK), (1, TEAK_DARK))
    save(
        "Hub_tile",
        52,
        50,
        box(1, 3, 50, 47, 10, "#20140a", opacity=0.3),
        box(1, 1, 50, 46, 10, down((0, TEAK_LIGHT), (0.6, TEAK_DARK), (1, "#74401e")), TEAK_LINE, 1.6),
        path("M3.5 31.5 L3.5 11 Q3.5 3.5 11 3.5 L41 3.5 Q48.5 3.5 48.5 11 L48.5 31.5 Z", down((0, PAPER), (1, PAPER_SHADE))),
    )
    save("Hub_note", 48, 20, box(1, 1, 46, 18, 6, PAPER, TEAK_LINE, 1.4))
    save("Hub_pill", 48, 36, box(1.2, 1.2, 45.6, 33.6, 16.8, "#4a2916", TEAK_LIGHT, 2.4))
    save("Hub_round", 54, 54, disc(27, 27, 25.5, wood, TEAK_LINE, 1.6), disc(27, 27, 22.5, down((0, "#d8f8f8"), (1, RIVER_LIGHT))))
    grain = path("M14 9 h60 M120 6 h44 M210 10 h80 M40 29 h70 M170 31 h56 M262 28 h40", line=TEAK_LINE, width=1, opacity=0.25)
    save("Hub_beam", 320, 40, box(0, 0, 320, 40, 0, wood), grain, box(0, 36, 320, 2, 0, GOLD_DARK), box(0, 38, 320, 2, 0, TEAK_LINE))
    planks = path(" ".join(f"M{x} 5 v35" for x in range(20, 320, 28)), line=TEAK_LINE, width=1, opacity=0.4)
    save("Hub_jetty", 320, 40, box(0, 0, 320, 40, 0, wood), planks, box(0, 0, 320, 2, 0, TEAK_LINE), box(0, 2, 320, 3, 0, TEAK_LIGHT))


def draw():
    bubble()
    grounds()
    for name, picture in (
        ("Hub_mail", envelope()),
        ("Hub_calendar", calendar()),
        ("Hub_store", stall()),
        ("Hub_bag", bag()),
        ("Hub_friends", friends()),
        ("Hub_code", ticket()),
        ("Hub_gift", gift()),
        ("Hub_sale", price_tag()),
        ("Hub_video", gold_video()),
        ("Hub_tasks", task_list()),
        ("Hub_update", download()),
        ("Hub_news", gong()),
        ("Hub_rate", loved()),
        ("Hub_rescue", life_ring()),
        ("Hub_events", cup()),
        ("Hub_festival", festival_lantern()),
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
