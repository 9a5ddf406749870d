"""The restless ones: jumpers, the swallow monster, the flower, the shell, the disguise and the storm.

Like the animals they are drawn around (0, 0) at two units a point, and a mood changes eyes and mouth only.
"""
import math

from hand import *
from animals import BLINKING, DELIGHTED, PUPIL, RESTING, blush, eyes, shine
from board import frame

DAZED, GAPING, CHEWING = 4, 5, 6
THROAT, TONGUE = "#4d1030", "#ff8aa0"
PEARLS = ("#4db4f5", "#ff8f1f", "#ffd61f", "#4cc23c", "#fff6ea", "#a55cf0")


def gaze(mood, x, y, r, iris):
    """The animals' eyes, and two more kinds: spinning after a hit, and glad over a full mouth."""
    if mood == DAZED:
        whirl = path("M0 0 C3 -2 4 3 0 4 C-6 4 -6 -5 0 -6 C5 -6 7 -2 6.5 1", line=PUPIL, width=2)
        return "".join(disc(s * x, y, r * 1.05, WHITE) + group(whirl, x=s * x, y=y, scale=r / 8.4) for s in (-1, 1))
    return eyes({GAPING: RESTING, CHEWING: DELIGHTED}.get(mood, mood), x, y, r, iris)


def scalloped(rx, ry, tufts, bulge):
    """The outline of something fluffy."""
    def at(step, out):
        angle = 2 * math.pi * step / tufts
        return f"{rx * out * math.sin(angle):.1f} {-ry * out * math.cos(angle):.1f}"

    return f"M{at(0, 1)} " + " ".join(f"Q{at(i + 0.5, bulge)} {at(i + 1, 1)}" for i in range(tufts)) + " Z"


def jumper(mood=RESTING):
    """A furry red cricket with great knees."""
    line, fur = "#4a0f1e", lit("#ff8672", "#e03a3e", "#a81f38")
    leg = "M-17 8 L-32 -7 L-30 22 L-23 25" if mood != DELIGHTED else "M-14 12 L-24 20 L-20 34 L-25 37"
    return [
        both(leg, line=line, width=9),
        both(leg, line="#ffb547", width=4),
        both("M-6 -17 C-7 -27 -11 -31 -16 -31", line=line, width=3.4),
        "".join(disc(s * 17, -31, 4.4, GOLDEN, line, 2.4) for s in (-1, 1)),
        path(scalloped(22, 19, 12, 1.22), fur, line, 4),
        oval(0, 1, 17.5, 12, "#ffe6cf"),
        shine(-10, -14, 4.5, 2.2),
        gaze(mood, 8.6, -1.5, 7.2, "#b0302c"),
        oval(0, 11, 4, 3.6, THROAT) if mood in (DAZED, DELIGHTED) else path("M-6 9 Q0 16 6 9 Z", WHITE, line, 2.2),
    ]


def sash():
    """What holds a pair of jumpers together."""
    return [
        path("M-31 -5 Q0 4 31 -5 L30 3 Q0 13 -30 3 Z", "#39c7e8", RIVER_LINE, 2.6),
        both("M0 4 C-8 -8 -17 -6 -16 4 C-16 13 -7 13 0 4 Z", lit("#d6fbff", "#5fdcf5", "#25a5d0"), RIVER_LINE, 2.6),
        disc(0, 4, 4.4, GOLDEN, RIVER_LINE, 2.4),
    ]


def pair():
    return [group(*jumper(), x=s * 17, y=-4, scale=0.72, turn=s * 8) for s in (-1, 1)] + [group(*sash(), y=13)]


def swallower(mood=RESTING):
    """A round fish that is nearly all mouth."""
    line, skin, fin = "#6b1f4f", lit("#ffb3d2", "#f45f9e", "#cc3a80"), lit("#ffe29a", "#ffb547", "#f08a24")
    mouths = {
        GAPING: oval(0, 12, 24, 19, THROAT, line, 3) + oval(0, 23, 13, 6.5, TONGUE)
        + both("M-17 -1 L-11 6 L-7 -5 Z M-14 27 L-11 20 L-6 30 Z", WHITE),
        CHEWING: "".join(disc(s * 21, 12, 13, skin, line, 3.4) for s in (-1, 1)) + oval(0, 11, 19, 13, "#f45f9e")
        + blush(23, 12, "#ffd6e4", 0.9) + path("M-9 13 Q-4 9 0 13 Q4 17 9 13", line=line, width=3),
        DAZED: path("M-13 15 Q-7 8 0 14 Q7 20 13 13", line=line, width=3.4) + path("M1 16 C0 27 11 27 10 16 Z", TONGUE, line, 2.2)
        + group(box(-10, -4, 20, 8, 3, PAPER, TEAK_DARK, 1.8), box(-3, -4, 6, 8, 0, PAPER_SHADE), x=15, y=-25, turn=28),
    }
    grin = (
        path("M-23 3 Q0 9 23 3 C22 20 11 26 0 26 C-11 26 -22 20 -23 3 Z", THROAT, line, 3)
        + oval(0, 20.5, 10, 4.4, TONGUE)
        + both("M-19 5 L-14 13 L-10 6.5 Z M-9 6.6 L-4.5 14 L0 7.2 Z", WHITE)
    )
    return [
        both("M-26 2 C-32 -10 -40 -12 -41 -8 C-38 -2 -38 6 -40 13 C-36 16 -30 12 -26 8 Z", fin, line, 3),
        path("M-13 -26 C-12 -35 -7 -38 -4 -34 C-1 -42 5 -41 6 -34 C10 -37 14 -33 13 -26 Z", fin, line, 3),
        oval(0, 2, 31, 30, skin, line, 4.2),
        shine(-17, -19, 5, 2.6),
        gaze(mood, 12, -14 if mood == GAPING else -9, 8, "#a02868"),
        both("M-20 -20 L-6 -16", line=line, width=3.2) if mood in (RESTING, BLINKING) else "",
        mouths.get(mood, grin),
    ]


def heart(full):
    shape = "M0 8 C-14 -1 -9 -12 0 -5 C9 -12 14 -1 0 8 Z"
    return [path(shape, line=WHITE, width=4.6), path(shape, CRIMSON if full else "#6a5a70", RED_LINE, 1.6)]


def flower_head(mood=RESTING):
    """The great spotted flower of the forest, with an appetite."""
    line, red = "#5c1030", lit("#ff8a7a", "#e83a4e", "#b82046")
    petal = oval(0, -21, 15, 14, red, line, 3.4) + disc(-6, -27, 2.4, PAPER) + disc(5, -29, 2, PAPER) + disc(9, -22, 1.7, PAPER)
    mouths = {
        GAPING: oval(0, 6, 17, 15, THROAT, line, 2.6) + oval(0, 15, 9, 4.6, TONGUE) + both("M-12 -4 L-8 3 L-3 -8 Z", WHITE),
        CHEWING: path("M-7 9 Q-3 5 0 9 Q3 13 7 9", line=line, width=2.6) + blush(14, 7, opacity=0.9),
    }
    smirk = path("M-11 6 Q0 10 11 6 Q8 16 0 16 Q-8 16 -11 6 Z", THROAT, line, 2.2) + both("M-8 7.4 L-5.5 12.5 L-2.6 8.4 Z", WHITE)
    return [
        *(group(petal, turn=72 * i) for i in range(5)),
        oval(0, 0, 23 if mood == CHEWING else 21, 20, lit("#fff6d0", "#ffdf9a", "#f5b866"), line, 3.2),
        gaze(mood, 8.6, -12 if mood == GAPING else -4, 4.4 if mood == GAPING else 6, "#8a3a18"),
        mouths.get(mood, smirk),
    ]


def flower_pad():
    return [
        oval(0, 0, 36, 11, RIVER_LIGHT, opacity=0.55),
        both("M0 4 C-12 -12 -30 -14 -37 -8 C-34 6 -16 12 0 4 Z M-4 3 L-27 -5", LEAFY, LEAF_LINE, 2.8),
    ]


def tendril():
    """Lies around a marked piece."""
    ring = "M-6 33 C-46 28 -44 -34 0 -34 C44 -34 46 28 6 33"
    bloom = "".join(group(oval(0, -4.6, 3.8, 4, RED, RED_LINE, 1.4), turn=72 * i) for i in range(5)) + disc(0, 0, 2.6, GOLD_LIGHT)
    leaf = path("M0 0 C3 -6 10 -6 14 0 C10 5 3 5 0 0 Z", LEAFY, LEAF_LINE, 1.8)
    return [
        path(ring, line=LEAF_LINE, width=6.4),
        path(ring, line=LEAF_LIGHT, width=3),
        *(group(leaf, x=x, y=y, turn=turn) for x, y, turn in ((-34, 4, -125), (34, 2, -55), (0, -34, -20), (-14, 31, 170))),
        *(group(bloom, x=x, y=y) for x, y in ((-26, -24), (26, -24), (-28, 21))),
    ]


def count_badge():
    return [*(group(oval(0, -11, 8, 7, CRIMSON, RED_LINE, 2), turn=72 * i) for i in range(5)), disc(0, 0, 12.4, "#c92f4c")]


SHELL, SHELL_LINE = lit("#f4fffd", "#a9ecdf", "#62c2c4"), "#1b5a6c"
FAN = "M-35 2 C-42 -6 -38 -17 -30 -18 C-31 -28 -20 -33 -13 -29 C-9 -39 9 -39 13 -29 C20 -33 31 -28 30 -18 C38 -17 42 -6 35 2"


def shell_inside():
    return [
        path(FAN + " L26 20 L-26 20 Z", around((0, "#fff2f6"), (0.6, "#ffc4d8"), (1, "#f08fb4"), y=0.7, r=0.7), SHELL_LINE, 3.6),
        both("M-30 -18 L-10 10 M-13 -29 L-4 6", line="#d9709c", width=2, opacity=0.6),
    ]


def shell_lid(mood=BLINKING):
    return [
        path(FAN + " C30 16 -30 16 -35 2 Z", SHELL, SHELL_LINE, 3.6),
        both("M-30 -18 L-24 -10 M-13 -29 L-10 -19", line=SHELL_LINE, width=2.2, opacity=0.5),
        shine(-21, -22, 4.6, 2.2),
        gaze(mood, 13, -8, 6.4, RIVER_DARK),
        blush(24, -1),
    ]


def shell_bowl():
    return [
        path("M-36 -10 C-30 -4 -26 -9 -20 -4 C-14 0 -8 -5 0 -1 C8 -5 14 0 20 -4 C26 -9 30 -4 36 -10 C35 6 20 12 0 12 C-20 12 -35 6 -36 -10 Z",
             SHELL, SHELL_LINE, 3.4),
        both("M-20 -3 L-16 8", line=SHELL_LINE, width=2, opacity=0.5),
    ]


def pearl(colour):
    return [disc(0, 0, 10, colour, SHELL_LINE, 2.6), shine(-3.4, -4, 3.6, 2.2)]


def shut_shell():
    return [group(*shell_lid(), y=6), group(*shell_bowl(), y=22), group(*pearl(PAPER), y=19)]


def mask():
    """A festival mask in all the colours that its wearer may take. The eyes look through."""
    line = "#3a1660"
    rainbow = across(*((i / 4, colour) for i, colour in enumerate(("#ff4f8a", "#ffb52e", "#6fe04a", "#35c4ff", "#a55cf0"))))
    shape = "M0 -8 C9 -14 20 -11 28 -14 C28 2 23 12 13 12 C7 12 4 7 0 6 C-4 7 -7 12 -13 12 C-23 12 -28 2 -28 -14 C-20 -11 -9 -14 0 -8 Z"
    holes = " ".join(f"M{x - 7.4} 0 a7.4 7.6 0 1 0 14.8 0 a7.4 7.6 0 1 0 -14.8 0 Z" for x in (-11.6, 11.6))
    feather = "M0 0 C-7 -8 -5 -18 0 -23 C5 -18 7 -8 0 0 Z"
    return [
        *(group(path(feather, colour, line, 2), y=-9, turn=turn, scale=0.75) for colour, turn in (("#ff4f8a", -36), ("#35c4ff", 36), (GOLD, 0))),
        path(f"{shape} {holes}", rainbow, line, 2.6).replace("<path", '<path fill-rule="evenodd"'),
        disc(0, -9, 3.6, GOLDEN, line, 1.8),
    ]


def storm_cloud(blowing):
    line = "#262c58"
    return [
        path(scalloped(128, 62, 11, 1.36), lit("#c3cdf0", "#7f8cc4", "#58639f"), line, 6),
        shine(-72, -40, 20, 8, -20),
        eyes(BLINKING if blowing else RESTING, 34, -8, 18, "#3b4aa0"),
        both("M-56 -38 L-16 -26", line=line, width=7),
        "".join(oval(s * 66, 22, 20 if blowing else 15, 15 if blowing else 9, "#ffb0c8", opacity=0.7) for s in (-1, 1)),
        oval(0, 32, 15, 17, THROAT, line, 5) if blowing else path("M-22 28 Q0 44 22 28", line=line, width=6),
    ]


def bolt():
    shape = "M6 -76 L-16 -22 L0 -24 L-12 24 L2 20 L0 76 L22 -2 L8 2 L22 -44 L8 -42 L24 -76 Z"
    return [path(shape, line=GOLD_LIGHT, width=8, opacity=0.45), path(shape, down((0, GOLD), (1, WHITE)), GOLD_DARK, 2)]


def portal_arrow():
    return [path("M-9 -5 L0 4 L9 -5", line=RIVER_LINE, width=7), path("M-9 -5 L0 4 L9 -5", line=WHITE, width=3.6)]


def draw():
    for name, mood in {"": RESTING, "_blink": BLINKING, "_leap": DELIGHTED, "_dazed": DAZED}.items():
        frame(f"Hopper{name}", 42, *jumper(mood))
    for name, mood in {"": RESTING, "_blink": BLINKING, "_gape": GAPING, "_chew": CHEWING, "_dazed": DAZED}.items():
        frame(f"Swallower{name}", 44, *swallower(mood))
    for name, mood in {"": RESTING, "_blink": BLINKING, "_gape": GAPING, "_chew": CHEWING}.items():
        frame(f"Flower{name}", 40, *flower_head(mood))
    for number, colour in enumerate(PEARLS, 1):
        frame(f"Shell_pearl_{number}", 12, *pearl(colour))
    frame("Hopper_sash", 36, *sash(), high=16)
    frame("Hopper_double", 44, *pair())
    frame("Swallower_heart", 14, *heart(True))
    frame("Swallower_heart_lost", 14, *heart(False))
    frame("Flower_pad", 40, *flower_pad(), high=16)
    frame("Flower_tendril", 46, *tendril())
    frame("Flower_count", 20, *count_badge())
    frame("Shell_back", 42, *shell_inside())
    frame("Shell_front", 40, *shell_bowl(), high=16)
    frame("Shell_shut", 42, *shell_lid())
    frame("Shell_peek", 42, *shell_lid(RESTING))
    frame("Disguise", 38, *mask())
    frame("Storm_cloud", 160, *storm_cloud(False), high=84)
    frame("Storm_cloud_blow", 160, *storm_cloud(True), high=84)
    frame("Storm_bolt", 30, *bolt(), high=82)
    frame("Portal_arrow", 14, *portal_arrow(), high=10)

    # What a stretch of levels is about.
    frame("Demand_31", 44, group(*jumper(), scale=1.15, y=3))
    frame("Element06_02", 44, *pair())
    frame("Demand_19", 44, *swallower())
    frame("Element07_30", 44, group(*flower_head(), scale=1.12))
    frame("Element16_01", 44, *shut_shell())
