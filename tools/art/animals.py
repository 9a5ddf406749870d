"""The six animals of the board. Each is one drawing; its mood changes eyes and mouth only.

They are drawn around (0, 0) in a grid of 72 x 72, the pixels that a piece has in the usual window.
Every animal has an outline of its own, so that it is known by its shape as well as by its colour.
"""
from hand import *

RESTING, BLINKING, DELIGHTED = 1, 2, 3
AFRAID, SAD = 4, 5  # only in the story
PUPIL = "#2a1830"
OUTLINE = 4.5


def wide_eye(x, y, r):
    return oval(x, y, r * 1.05, r * 1.2, WHITE, PUPIL, 1.3) + disc(x, y, r * 0.42, PUPIL) + disc(x - 0.9, y - 1, r * 0.14, WHITE)


def worried_brow(x, y, r, side):
    return path(f"M{x - side * r * 0.7:.1f} {y - r * 1.9:.1f} Q{x:.1f} {y - r * 1.35:.1f} {x + side * r:.1f} {y - r * 1.25:.1f}", line=PUPIL, width=2.2)


def tear_rim(x, y, r):
    return oval(x, y + r * 0.85, r * 1.05, r * 0.55, "#d8f8ff")


def eyes(mood, x, y, r, iris="#5a3350", white=True):
    """A pair of big friendly eyes, `x` to either side of the middle."""
    if mood == BLINKING:
        return "".join(
            path(f"M{s * x - r * 0.85:.1f} {y} Q{s * x:.1f} {y + r * 0.95:.1f} {s * x + r * 0.85:.1f} {y}", line=PUPIL, width=3)
            for s in (-1, 1)
        )
    if mood == DELIGHTED:
        return "".join(
            path(
                f"M{s * x - r * 0.9:.1f} {y + r * 0.45:.1f} Q{s * x:.1f} {y - r * 1.25:.1f}" f" {s * x + r * 0.9:.1f} {y + r * 0.45:.1f}",
                line=PUPIL,
                width=3.4,
            )
            for s in (-1, 1)
        )
    if mood == AFRAID:
        return "".join(wide_eye(s * x, y, r) + worried_brow(s * x, y, r, s) for s in (-1, 1))
    look = "".join(worried_brow(s * x, y, r, s) + tear_rim(s * x, y, r) for s in (-1, 1)) if mood == SAD else ""
    for s in (-1, 1):
        if white:
            look += oval(s * x, y, r, r * 1.12, WHITE)
        look += oval(s * (x - r * 0.12), y + r * 0.08, r * 0.8, r * 0.95, down((0, PUPIL), (0.5, PUPIL), (1, iris)))
        look += disc(s * (x - r * 0.12) - r * 0.25, y - r * 0.36, r * 0.34, WHITE)
        look += disc(s * (x - r * 0.12) + r * 0.3, y + r * 0.45, r * 0.17, WHITE, opacity=0.85)
    return look


def mouth(mood, y, w, line, x=0.0):
    """A small smile, or a laugh with a tongue."""
    if mood == AFRAID:
        return oval(x, y + w * 0.7, w * 0.75, w * 0.9, "#8c2340", line, 2)
    if mood != DELIGHTED:
        return path(f"M{x - w} {y} Q{x - w / 2} {y + w * 0.75} {x} {y} Q{x + w / 2} {y + w * 0.75} {x + w} {y}", line=line, width=2.4)
    return path(
        f"M{x - w * 1.15} {y - 1} Q{x} {y + 1} {x + w * 1.15} {y - 1} Q{x + w} {y + w * 1.7} {x} {y + w * 1.7}"
        f" Q{x - w} {y + w * 1.7} {x - w * 1.15} {y - 1} Z",
        "#8c2340",
        line,
        2,
    ) + oval(x, y + w * 1.15, w * 0.55, w * 0.4, "#ff8a9a")


def blush(x, y, colour="#ff7f93", opacity=0.55):
    return "".join(oval(s * x, y, 4.6, 3, colour, opacity=opacity) for s in (-1, 1))


def shine(x, y, rx, ry, turn=-35):
    """The light of the sky on a round forehead."""
    return oval(x, y, rx, ry, WHITE, opacity=0.5, turn=turn)


def elephant(mood):
    line, skin = "#17407f", lit("#a8e4ff", "#4db4f5", "#2c8ae0")
    ear = "M-12 -18 C-20 -32 -36 -27 -36 -9 C-36 7 -28 18 -18 17 C-12 16 -9 10 -9 3 Z"
    inner = "M-16 -13 C-21 -22 -31 -19 -31 -7 C-31 4 -25 11 -19 11 C-15 10 -14 4 -14 0 Z"
    hanging = "M0 5 C0 14 -1 24 6 26 C12 27 14 25 14 22"
    raised = "M0 5 C0 15 6 19 14 17 C22 15 25 8 24 -1"
    trunk = raised if mood in (DELIGHTED, AFRAID) else hanging
    return [
        both(ear, skin, line, OUTLINE),
        both(inner, down((0, "#ffc2d8"), (1, "#f58fb6"))),
        path("M-3 -26 C-7 -32 -4 -35 0 -33 C1 -36 7 -35 4 -27 Z", "#2c8ae0", line, 3),
        oval(0, -6, 21, 21, skin, line, OUTLINE),
        shine(-9, -20, 6, 3.2),
        path("M-13 8 C-14 24 2 29 9 18 L2 8 Z", "#8c2340", line, 3) + oval(-4, 19, 5, 3, "#ff8a9a")
        if mood in (DELIGHTED, AFRAID)
        else both("M-6 11 C-7 17 -11 20 -15 18 C-16 14 -14 11 -12 9 Z", "#fffbe8", line, 2.6),
        path(trunk, line=line, width=17.5),
        path(trunk, line="#4db4f5", width=12),
        path(trunk, line="#7fd0fb", width=3.6, opacity=0.6),
        oval(0, 1.5, 9.6, 6.4, "#52b7f6"),
        eyes(mood, 11, -6.5, 7, "#2f63b0"),
        blush(14.5, 4.5),
    ]


def tiger(mood):
    line, fur = "#7c2d0c", lit("#ffc163", "#ff8f1f", "#ec6a10")
    head = (
        "M0 -25 C10 -25 19 -22 23 -14 C26 -8 27 -3 27 2 L34 6 L28 10 L31 17 L23 18 C18 26 9 29 0 29"
        " C-9 29 -18 26 -23 18 L-31 17 L-28 10 L-34 6 L-27 2 C-27 -3 -26 -8 -23 -14 C-19 -22 -10 -25 0 -25 Z"
    )
    stripe = "#6e2a14"
    return [
        "".join(disc(s * 20, -21, 10.5, fur, line, OUTLINE) + disc(s * 20, -20, 5.5, "#ffd9b8") for s in (-1, 1)),
        path(head, line=line, width=OUTLINE),
        path(head, fur),
        path("M-2.4 -25 L2.4 -25 L0 -13 Z", stripe),
        both("M-9.5 -24 L-5 -25 L-5.5 -16 Z", stripe),
        both("M-28 3 L-17 6 L-28 8.5 Z", stripe),
        both("M-29.5 13 L-17 12 L-25 17.5 Z", stripe),
        path("M0 5 C4 2 15 5 15 14 C15 23 7 26 0 26 C-7 26 -15 23 -15 14 C-15 5 -4 2 0 5 Z", "#fff4e0"),
        shine(-14, -17, 4.5, 2.6),
        eyes(mood, 11, -3.5, 7, "#a04c10"),
        mouth(mood, 15, 6, line),
        path("M-5 7 Q0 5 5 7 Q4 12 0 13 Q-4 12 -5 7 Z", "#ff6f86", line, 2),
    ]


def hornbill(mood):
    line, feathers = "#7d4a05", lit("#fff59a", "#ffd61f", "#f2a90e")
    crest = "M-16 -14 C-17 -22 -21 -28 -28 -30 C-26 -25 -26 -22 -27 -19 C-31 -20 -34 -18 -35 -13 C-31 -13 -30 -10 -28 -6 Z"
    casque = "M-8 -9 C-13 -22 -4 -30 8 -29 C18 -28 24 -22 23 -13 C22 -8 -2 -4 -8 -9 Z"
    beak = "M-4 -10 C6 -17 22 -15 30 -3 C36 6 38 17 35 28 C29 18 17 10 1 9.5 C-8 8 -9 -4 -4 -10 Z"
    lower = "M0 9 C15 10 26 17 33 27 C22 30 8 26 2 19 Z" if mood not in (DELIGHTED, AFRAID) else "M-2 8 C12 10 20 16 24 31 C12 34 1 27 -2 18 Z"
    return [
        path(crest, "#f7b212", line, OUTLINE),
        disc(-8, 5, 23.5, feathers, line, OUTLINE),
        path("M-30 10 C-27 21 -18 26 -8 26.5 C-13 21 -22 18 -30 10 Z", "#fffbe0", opacity=0.85),
        path(lower, "#e2622a", line, 3),
        path(casque, lit("#ffd77a", "#ff9420", "#e66c08"), line, 4),
        shine(3, -23, 6, 2.4, -12),
        path(beak, lit("#fff9cf", "#ffe27a", "#ffab2e"), line, 4),
        path("M4 -7 C14 -10 23 -7 28 1", line="#fffbe0", width=2.6),
        one_eye(mood, -14, -1, 8.4),
        oval(-17, 12, 4.6, 3, "#ff8a5c", opacity=0.6),
    ]


def one_eye(mood, x, y, r):
    """The eye of an animal seen from the side."""
    if mood == BLINKING:
        return path(f"M{x - r} {y} Q{x} {y + r} {x + r} {y}", line=PUPIL, width=3.2)
    if mood == DELIGHTED:
        return path(f"M{x - r} {y + 3} Q{x} {y - r * 1.3} {x + r} {y + 3}", line=PUPIL, width=3.6)
    if mood == AFRAID:
        return wide_eye(x, y, r) + worried_brow(x, y, r, -1)
    return (
        (worried_brow(x, y, r, -1) + tear_rim(x, y, r) if mood == SAD else "")
        + disc(x, y, r, WHITE)
        + oval(x + 1, y + 0.5, r * 0.78, r * 0.88, down((0, PUPIL), (0.5, PUPIL), (1, "#8a5a18")))
        + disc(x - 1.5, y - 2.8, r * 0.33, WHITE)
        + disc(x + 3.4, y + 3.6, r * 0.16, WHITE)
    )


def turtle(mood):
    line, skin, shell = "#14532c", lit("#d8ff8a", "#9be345", "#6cc22c"), lit("#6fdc6a", "#2fae4a", "#1b8a3e")
    dome = "M0 -23 C20 -23 33 -10 34 9 C34 14 30 16 26 16 L-26 16 C-30 16 -34 14 -34 9 C-33 -10 -20 -23 0 -23 Z"
    head = "M0 -9 C12 -9 18 -2 18 8 C18 19 10 25 0 25 C-10 25 -18 19 -18 8 C-18 -2 -12 -9 0 -9 Z"
    return [
        both("M-30 12 C-37 14 -36 24 -29 25 C-23 26 -17 22 -17 15 Z", skin, line, OUTLINE),
        path(dome, line=line, width=OUTLINE),
        path(dome, shell),
        path("M-7 -19 L7 -19 L12 -11 L6 -3 L-6 -3 L-12 -11 Z", "#8df07a", "#1a7a38", 2.4),
        both("M-16 -15 L-18 -9 L-25 -7 M-18 -9 L-15 -2 M-27 8 L-20 6", line="#1a7a38", width=2.6),
        path("M-34 9 C-34 14 -30 16 -26 16 L26 16 C30 16 34 14 34 9 C26 12 -26 12 -34 9 Z", "#ffe08a", line, 2),
        shine(-19, -12, 5, 2.6, -40),
        path(head, line=line, width=OUTLINE),
        path(head, skin),
        shine(-8, -4, 4, 2),
        eyes(mood, 9, 5, 6.6, "#2c7a30"),
        blush(12.5, 15, "#ff8f7a"),
        mouth(mood, 15, 4.5, line),
    ]


def cat(mood):
    line, fur, mask = "#4b3350", lit("#ffffff", "#fff6ea", "#e6d3d6"), "#6b4a5e"
    ear = "M-8 -19 L-27 -35 C-31 -28 -31 -14 -27 -4 Z"
    head = "M0 -22 C8 -22 15 -21 21 -14 C27 -7 28 3 25 11 C21 21 10 29 0 29 C-10 29 -21 21 -25 11 C-28 3 -27 -7 -21 -14 C-15 -21 -8 -22 0 -22 Z"
    return [
        both(ear, down((0, "#4a3146"), (1, "#7d5a6e")), line, OUTLINE),
        both("M-14 -19 L-24.5 -28 C-27 -22 -26 -16 -25 -12 Z", "#f4a3b8"),
        path(head, line=line, width=OUTLINE),
        path(head, fur),
        path(
            "M0 -8 C7 -6 11 4 12 12 C12 21 6 25 0 25 C-6 25 -12 21 -12 12 C-11 4 -7 -6 0 -8 Z",
            around((0, mask), (0.55, mask, 0.9), (1, mask, 0), r=0.56, y=0.58),
        ),
        eyes(mood, 12, 0, 7.4, "#35b6ff"),
        blush(19, 11),
        mouth(mood, 14.5, 4.5, "#2e1a2c"),
        path("M-3.6 9 Q0 7.5 3.6 9 Q3 13 0 14 Q-3 13 -3.6 9 Z", "#ff9db2"),
        both("M-16 13 L-24 12 M-16 17 L-23 19", line="#b79aa8", width=1.6),
        path("M-4 -20 C-3 -17 3 -17 4 -20", line="#d9c2c6", width=2),
    ]


def gibbon(mood):
    line, fur = "#46207f", lit("#dcb0ff", "#a55cf0", "#8038d4")
    head = (
        "M0 -23 C5 -32 16 -34 24 -28 C33 -22 35 -12 32 -3 L35 2 L29 5 L30 11 L23 13 L22 19 L15 20 C10 25 5 28 0 32"
        " C-5 28 -10 25 -15 20 L-22 19 L-23 13 L-30 11 L-29 5 L-35 2 L-32 -3 C-35 -12 -33 -22 -24 -28 C-16 -34 -5 -32 0 -23 Z"
    )
    face = (
        "M0 -10 C3 -19 14 -22 21 -15 C27 -8 25 3 19 11 C14 18 7 22 0 27"
        " C-7 22 -14 18 -19 11 C-25 3 -27 -8 -21 -15 C-14 -22 -3 -19 0 -10 Z"
    )
    return [
        path(head, fur, line, OUTLINE),
        path("M-4 -25 C-8 -33 -3 -36 0 -32 C2 -37 8 -35 4 -25 C2 -21 -2 -21 -4 -25 Z", "#b878f6", line, 3),
        path(face, lit("#fff4f8", "#ffdcea", "#f5b4d4"), "#7434c0", 2.4),
        shine(-22, -22, 5, 2.8),
        oval(0, 12.5, 10.5, 8.5, "#fff6f8"),
        eyes(mood, 11, -3.5, 7.2, "#7a3cc0"),
        blush(16, 7),
        both("M-3.4 7.4 L-1.6 8.6", line=line, width=2.2),
        mouth(mood, 13, 4.6, line) if mood in (DELIGHTED, AFRAID) else path("M-5.5 13 Q0 18.5 5.5 13", line=line, width=2.4),
    ]


ANIMALS = {"A": elephant, "B": tiger, "C": hornbill, "D": turtle, "E": cat, "F": gibbon}


def piece(letter, mood=RESTING, **place):
    """An animal as part of another picture, 36 x 36 points around its place."""
    place["scale"] = place.get("scale", 1) * 0.47
    return group(*ANIMALS[letter](mood), **place)


def draw():
    for letter in ANIMALS:
        for mood in (RESTING, BLINKING, DELIGHTED):
            save(f"Animal{letter}01_{mood:02}", 36, 36, piece(letter, mood, x=18, y=18))
