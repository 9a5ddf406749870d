"""What stands on the banks of the map's river and floats on its water.

Each function gives a `Thing`. It is drawn in points and stands on (0, 0); `chance` makes each copy a little different.
"""
import math
from dataclasses import dataclass
from typing import Callable

import animals
import board
import giants
import hoppers
import racers
from hand import *
from items import sparkle
from logo import lotus
from river import DAY, pad, tower


@dataclass
class Thing:
    wide: float  # from its middle to either side
    tall: float
    draw: Callable

    def __mul__(self, scale):
        return Thing(self.wide * scale, self.tall * scale, lambda chance: group(self.draw(chance), scale=scale))


def thing(wide, tall):
    """Turns a drawing function `f(chance, *look)` into `f(*look)`, which gives a Thing that needs this much room."""
    return lambda draw: lambda *look: Thing(wide, tall, lambda chance: draw(chance, *look))


# Tones: light, base, shade, line.
FRESH = ("#a6e06a", "#62bd4c", "#3c9645", "#235f38")
DEEP = ("#7fcf7c", "#3f9f62", "#2a7a55", "#1a5145")
PINK = ("#ffd9e6", "#ff9fc0", "#e86a98", "#9c3464")
AMBER = ("#ffe58a", "#f7b23c", "#d9832a", "#864416")
NIGHT = ("#5f86b8", "#39598f", "#28406f", "#16244a")
SCARLET = ("#ff9a7a", "#e85a48", "#b93a3c", "#6b1f28")
BLUE = ("#a8e4ff", "#4db4f5", "#2c8ae0", "#17407f")
VIOLET = ("#e6c4ff", "#b06cf0", "#8440d4", "#46207f")
TEAL = ("#d8fff8", "#62e4d8", "#2aaab8", "#14566e")
GREY = (STONE_LIGHT, STONE, STONE_DARK, STONE_LINE)
SLATE = ("#8f9cbc", "#64719a", "#485278", "#272c4c")
CAVE = ("#8a7cc0", "#62549c", "#463a7a", "#231b48")
BRICK = ("#eda070", "#c96a42", "#9c4a34", "#5a2820")
SNOW = (WHITE, "#eef6ff", "#bcd2f0", "#6684b8")
STRAW = ("#fff0a8", "#eec85c", "#cc9c3c", "#7c5420")
BRIGHT = (SCARLET, BLUE, AMBER, PINK, VIOLET, FRESH)
LAMP = "#ffe58a"


def solid(d, tone, width=1.7):
    return path(d, lit(*tone[:3]), tone[3], width)


def block(x, y, w, h, tone, r=1.5):
    return box(x, y, w, h, r, tone[1], tone[3], 1.5) + box(x + w * 0.72, y + 0.8, w * 0.28 - 0.8, h - 1.6, 0, tone[2])


def stick(d, colour=TEAK, line=TEAK_LINE, width=2.4):
    return path(d, line=line, width=width + 2.4) + path(d, line=colour, width=width)


def shadow(r):
    return oval(r * 0.15, 0, r, r * 0.32, "#1d3038", opacity=0.22)


def planks(r):
    """What would else float off rides on these."""
    return wake(r + 8) + "".join(box(-r - 3, y, 2 * r + 6, 5, 2.5, STRAW[1], STRAW[3], 1.1) for y in (-5, -1))


def wake(r):
    """The rings around what stands in water."""
    return oval(0, 0, r, r * 0.26, "#0c3050", opacity=0.22) + oval(0, 0, r * 1.12, r * 0.33, line=WHITE, width=1.3, opacity=0.6)


def either_way(chance, *shapes):
    return f'<g transform="scale({chance.choice((-1, 1))} 1)">{"".join(shapes)}</g>'


# --- Plants


@thing(25, 58)
def tree(chance, tone):
    crown = "M-21 -22 C-31 -30 -22 -45 -13 -44 C-11 -58 11 -60 14 -46 C27 -46 31 -28 20 -22 C14 -14 4 -18 0 -18 C-6 -15 -16 -15 -21 -22 Z"
    return (
        shadow(21)
        + path("M-5 0 Q-2 -10 -4 -22 L4 -22 Q2 -10 6 0 Z", TEAK, TEAK_LINE, 1.5)
        + solid(crown, tone, 1.9)
        + path("M-14 -36 q4 4 8 0 M2 -44 q4 4 8 0 M4 -30 q4 4 8 0", line=tone[2], width=1.5)
    )


@thing(25, 64)
def palm(chance, tone, blown=False):
    turns, x, y = ((-62, -38, 38, -14, 12), 14, -44) if blown else ((-170, 12, -135, -22, -100, -60), 4, -46)
    fronds = "".join(
        group(path("M0 0 C7 -11 21 -11 28 3 C19 -2 9 2 0 0 Z", tone[i % 2], tone[3], 1.4), x=x, y=y, turn=turn) for i, turn in enumerate(turns)
    )
    trunk = stick(f"M-4 0 Q{-10 if blown else -4} -28 {x} {y}", "#d2a56c", width=4)
    whole = trunk + fronds + disc(x - 2, y + 3, 3, TEAK_DARK, TEAK_LINE) + disc(x + 3, y + 4, 3, TEAK_DARK, TEAK_LINE)
    return shadow(14) + (group(whole, x=-8) if blown else either_way(chance, whole))


@thing(22, 40)
def big_leaves(chance, tone):
    leaf = "M0 0 C-11 -12 -9 -30 0 -38 C9 -30 11 -12 0 0 Z"
    return shadow(16) + "".join(
        group(path(leaf, tone[shade], tone[3], 1.5), path("M0 -2 L0 -32", line=tone[3], width=1, opacity=0.5), turn=turn, scale=size)
        for turn, shade, size in ((-58, 2, 0.75), (58, 2, 0.75), (-28, 1, 0.95), (28, 1, 0.95), (0, 0, 1))
    )


@thing(19, 58)
def frosty_pine(chance):
    tiers = "".join(
        path(f"M0 {-top} L{w} {-low} Q0 {-low + 7} {-w} {-low} Z", "#3f8a8c", "#1f4c62", 1.6)
        + path(f"M0 {-top} L{w * 0.7:.0f} {-low - 8} q{-w * 0.3:.0f} 6 {-w * 0.5:.0f} 0 q{-w * 0.3:.0f} 7 {-w * 0.5:.0f} 0 L{-w * 0.72:.0f} {-low - 6} Z", WHITE)
        for top, low, w in ((38, 8, 19), (49, 22, 15), (58, 35, 11))
    )
    return shadow(15) + box(-2.5, -8, 5, 9, 1, TEAK_DARK, TEAK_LINE, 1.2) + tiers


@thing(15, 20)
def bush(chance, tone, bloom=None):
    blooms = "".join(disc(x, y, 2.2, bloom) for x, y in ((-7, -7), (2, -12), (8, -5))) if bloom else ""
    return shadow(14) + solid("M-14 0 C-20 -9 -11 -17 -6 -14 C-2 -22 10 -19 10 -13 C18 -13 19 -2 13 0 Z", tone, 1.5) + blooms


@thing(9, 15)
def flowers(chance, *petals):
    petal = chance.choice(petals)
    heads = ((-6, -7), (1, -12), (7, -5))
    stems = path(" ".join(f"M{x / 3:.0f} 0 L{x} {y}" for x, y in heads), line=FRESH[2], width=1.4)
    return stems + "".join(disc(x, y, 3.7, petal) + disc(x, y, 1.4, GOLD_DARK) for x, y in heads)


@thing(10, 28)
def reeds(chance, colour, head, lean=0):
    tips = ((-7 + lean, -19), (lean, -25), (7 + lean, -17))
    stems = path(" ".join(f"M{(x - lean) / 3:.0f} 0 Q{(x - lean) / 2:.0f} {y * 0.7:.0f} {x} {y}" for x, y in tips), line=colour, width=1.7)
    return stems + "".join(oval(x + lean / 4, y, 2.2, 5.4, head, turn=lean * 6 + x - lean) for x, y in tips)


@thing(24, 60)
def dead_tree(chance):
    wood = "M-1 -4 Q-5 -20 1 -32 Q4 -44 -3 -55 M0 -28 Q-14 -30 -18 -44 L-23 -46 M2 -36 Q15 -36 17 -51 M15 -42 L23 -41"
    moss = path("M-14 -35 l0 13 M-18 -42 l0 12 M12 -38 l0 14 M20 -41 l0 9", line="#b4d86a", width=2)
    trunk = path("M-10 1 Q-5 -8 -5 -24 L3 -26 Q2 -8 10 1 Z", "#5c4a5e", "#2a1e36", 1.5)
    return shadow(15) + either_way(chance, moss, stick(wood, "#5c4a5e", "#2a1e36", 3), trunk, disc(-1, -14, 2.4, "#d8ff6a"))


@thing(13, 22)
def toadstools(chance, tone):
    one = box(-3, -11, 6, 11, 2.5, PAPER, tone[3], 1.2) + solid("M-11 -9 C-11 -24 11 -24 11 -9 Q0 -6 -11 -9 Z", tone, 1.4)
    one += disc(-4, -15, 2, WHITE) + disc(4, -13, 1.5, WHITE)
    return either_way(chance, group(one, x=-3), group(one, x=9, y=2, scale=0.55))


@thing(27, 56)
def mangrove(chance):
    roots = "M0 -22 Q-16 -18 -18 0 M0 -20 Q-7 -12 -7 2 M0 -20 Q7 -12 6 2 M0 -22 Q16 -18 18 0 M0 -20 L0 -32"
    crown = "M-24 -30 C-33 -38 -22 -50 -13 -47 C-8 -58 10 -58 14 -48 C27 -50 33 -35 23 -30 Q12 -24 0 -28 Q-12 -24 -24 -30 Z"
    return shadow(21) + stick(roots, "#96623e", width=1.8) + solid(crown, DEEP) + path("M-14 -38 q4 4 8 0 M5 -42 q4 4 8 0", line=DEEP[2], width=1.5)


@thing(24, 58)
def flytrap(chance):
    lobe = path("M0 0" + " l2.2 7 l2.2 -7" * 7 + " Z", PAPER, "#5c1030", 0.7) + solid("M0 0 C2 -17 28 -16 32 0 Z", AMBER, 1.5)
    lobe += disc(11, -7, 2, RED) + disc(20, -6, 2.4, RED)
    head = path("M0 0 L27 -15 Q20 0 27 15 Z", "#c8244c") + group(lobe, turn=30, flat=-1) + group(lobe, turn=-30)
    stem = stick("M2 -2 Q6 -16 -10 -20 Q-22 -26 -9 -35", FRESH[0], FRESH[3], 3)
    return either_way(chance, group(big_leaves(FRESH).draw(chance), scale=0.6, flat=0.6), stem, group(head, x=-10, y=-35, turn=-22, scale=0.9))


@thing(38, 56)
def hungry_flower(chance):
    leaves = group(big_leaves(FRESH).draw(chance), scale=1.3, flat=0.7)
    return leaves + group(*hoppers.flower_head(chance.choice((animals.RESTING, hoppers.GAPING))), y=-25, scale=0.78)


@thing(14, 12)
def lily(chance, light=DAY, blooms=0.6):
    bloom = group(lotus(15, width=1), y=1) if chance.random() < blooms else ""
    return pad(0, 0, 12, light, chance.randint(0, 360)) + bloom


# --- Stone, ice and earth


@thing(15, 19)
def rock(chance, tone, base=shadow):
    return base(15) + solid("M-15 0 L-12 -12 L-2 -19 L9 -15 L15 0 Q0 3 -15 0 Z", tone) + path("M-9 -11 L-2 -15 L3 -14", line=WHITE, width=1.5, opacity=0.55)


@thing(44, 104)
def limestone(chance, colours):
    hills = tower(20, -4, 46, 66, colours, line="#3c5458") + tower(-10, 0, 66, 102, colours, line="#3c5458")
    return shadow(44) + either_way(chance, hills) + "".join(group(bush(DEEP).draw(chance), x=x, y=4) for x in (-26, 4, 28))


@thing(22, 56)
def spires(chance, tone, base=shadow):
    def spire(x, w, h):
        shade = path(f"M{x + 1} {2 - h} L{x + w - 1} -1 L{x + w * 0.2:.0f} 1 Z", tone[2])
        return path(f"M{x - w} 0 L{x - w * 0.5:.0f} {-h * 0.55:.0f} L{x - 2} {-h} L{x + 2} {-h} L{x + w} 0 Q{x} 4 {x - w} 0 Z", tone[0], tone[3], 1.6) + shade

    return base(22) + either_way(chance, spire(-12, 9, chance.randint(28, 38))) + spire(0, 13, chance.randint(44, 56)) + spire(13, 8, chance.randint(18, 28))


@thing(22, 44)
def crystals(chance, *tones):
    tone = chance.choice(tones)
    one = path("M-4 0 L-8 -30 L0 -43 L8 -30 L4 0 Z", tone[1], tone[3], 1.5) + path("M-3 -1 L-7 -30 L0 -41 L0 -1 Z", tone[0])
    fan = "".join(group(one, x=turn / 7, turn=turn, scale=size) for turn, size in ((-52, 0.5), (50, 0.55), (-26, 0.78), (24, 0.7), (0, 1)))
    return disc(0, -18, 40, glow(tone[1], 0.6)) + fan + path("M-13 2 L-8 -5 L0 -3 L8 -6 L14 2 Z", CAVE[2], CAVE[3], 1.3) + sparkle(9, -36, 5)


@thing(52, 84)
def snowy_peak(chance):
    def peak(x, w, h):
        return group(
            path("M-40 0 L-6 -76 Q0 -84 6 -76 L40 0 Q0 8 -40 0 Z", "#93aad8", "#4c6098", 1.8),
            path("M3 -78 L39 -1 Q20 3 8 3 L14 -30 Z", "#748cc4"),
            path("M-22 -40 L-6 -76 Q0 -84 6 -76 L22 -40 L13 -47 L7 -36 L-1 -48 L-10 -37 L-14 -46 Z", WHITE, "#4c6098", 1.4),
            x=x,
            scale=w,
            flat=h,
        )

    return peak(24, 0.7, 1) + peak(-10, 1, 1)


@thing(15, 9)
def floe(chance):
    return either_way(chance, path("M-15 -3 L-14 2 L-3 6 L12 4 L15 -2 Z", SNOW[2], SNOW[3], 1.1), path("M-15 -3 L-6 -9 L9 -8 L15 -2 L11 1 L-3 3 Z", WHITE, SNOW[3], 1.1))


@thing(28, 24)
def pool(chance, tone, bubbles=False):
    edge = "M-27 -9 C-28 -22 -8 -21 2 -22 C20 -24 30 -16 27 -7 C24 2 8 -1 -2 1 C-16 3 -26 0 -27 -9 Z"
    top = "".join(disc(x, y, r, "#c8f85a", "#4c7a1c", 1) + disc(x - r / 3, y - r / 3, r / 3.5, WHITE) for x, y, r in ((-10, -11, 5), (8, -9, 3.4), (14, -22, 2.6)))
    return path(edge, tone[1], tone[3], 2) + path("M-19 -14 q8 -5 18 -3", line=tone[0], width=2) + (top if bubbles else "")


@thing(40, 44)
def paddy(chance, water, shoot, dyke):
    shoots = " ".join(f"M{x + (y + 20) * -0.25:.0f} {y} l-3 -6 m3 6 l0 -8 m0 8 l3 -6" for y in (-28, -17, -6) for x in range(-26, 30, 13))
    return path("M-30 -40 L40 -40 L30 0 L-40 0 Z", water, dyke, 4) + path(shoots, line=shoot, width=1.7)


@thing(32, 34)
def carrot_bed(chance):
    carrot = path("M0 -4 l-4 -8 M0 -4 l0 -10 M0 -4 l4 -8", line=FRESH[2], width=2.2) + path("M-4 1 Q-4 -5 0 -5 Q4 -5 4 1 Z", "#ff8f1f", "#9c400c", 1.1)
    return box(-32, -30, 64, 31, 9, "#b98552", "#7c5230", 1.8) + "".join(group(carrot, x=x, y=y) for y in (-19, -6) for x in (-21, -7, 7, 21))


@thing(19, 40)
def haystack(chance):
    return shadow(20) + stick("M0 -30 L0 -39", width=1.2) + solid("M-18 0 C-20 -20 -8 -32 0 -33 C8 -32 20 -20 18 0 Q0 5 -18 0 Z", STRAW) + path(
        "M-10 -6 l1 -8 M0 -3 l0 -8 M9 -7 l-1 -8 M-4 -18 l1 -6 M5 -19 l-1 -6", line=STRAW[2], width=1.4
    )


@thing(50, 96)
def burrow_hill(chance):
    hill = solid("M-50 0 C-46 -62 46 -62 50 0 Q0 8 -50 0 Z", FRESH, 2)
    door = path("M-13 3 C-15 -28 15 -28 13 3 Z", "#4a2916", TEAK_LIGHT, 3.4) + disc(-30, -14, 6, LAMP, TEAK_DARK, 2.4) + disc(30, -14, 6, LAMP, TEAK_DARK, 2.4)
    blooms = "".join(group(flowers(WHITE, LOTUS).draw(chance), x=x, y=y) for x, y in ((-26, -30), (26, -30), (-42, 4), (42, 4)))
    return shadow(52) + hill + door + blooms + group(*racers.rabbit(chance.choice((2, 5)), animals.DELIGHTED), y=-66, scale=0.62)


# --- Buildings


def roof(half, foot, high, tone):
    """A Thai roof: steep, curved, with gold tips."""
    top = foot - high
    edge = f"M{-half} {foot} Q{-half * 0.35:.0f} {foot - high * 0.3:.0f} 0 {top} Q{half * 0.35:.0f} {foot - high * 0.3:.0f} {half} {foot}"
    gable = group(path(edge + " Z", GOLD, GOLD_LINE, 2), y=foot * 0.55 - 2, scale=0.45)
    return solid(edge + " Z", tone) + gable + stick(f"{edge} l3 -6 M{-half} {foot} l-3 -6 M0 {top} l0 -7", GOLD, GOLD_LINE, 1.5)


@thing(33, 66)
def stilt_house(chance, *roofs):
    tone = chance.choice(roofs)
    return (
        shadow(30)
        + path("M-20 0 l0 -13 M-7 0 l0 -13 M7 0 l0 -13 M20 0 l0 -13", line=TEAK_LINE, width=3)
        + box(-24, -35, 48, 23, 1.5, WOODEN, TEAK_LINE, 1.7)
        + box(-5, -30, 10, 18, 1, "#5b2f1c")
        + box(-19, -29, 9, 9, 1, LAMP, TEAK_LINE, 1.1)
        + box(10, -29, 9, 9, 1, LAMP, TEAK_LINE, 1.1)
        + solid("M-32 -32 Q-20 -42 -17 -58 L17 -58 Q20 -42 32 -32 Z", tone)
        + path("M-17 -58 l-5 -7 M17 -58 l5 -7 M-24 -40 L24 -40 M-19 -49 L19 -49", line=tone[3], width=1.4)
    )


@thing(48, 98)
def pavilion(chance):
    """Where the boats put in."""
    deck = path("M-42 2 l0 -8 M-14 4 l0 -8 M14 4 l0 -8 M42 2 l0 -8", line=TEAK_LINE, width=4) + path("M-38 -20 L38 -20 L47 -4 L-47 -4 Z", TEAK_LIGHT, TEAK_LINE, 1.8)
    posts = stick("M-26 -10 L-26 -46 M26 -10 L26 -46 M-14 -17 L-14 -46 M14 -17 L14 -46", RED_DARK, RED_LINE, 2.6)
    return shadow(48) + deck + path("M-42 -12 L42 -12", line=TEAK, width=1.2) + posts + roof(42, -42, 32, DEEP) + roof(31, -55, 36, SCARLET)


@thing(30, 92)
def chedi(chance, shines=False, base=shadow):
    bell = "M-23 -11 L-21 -18 C-21 -40 -11 -44 -6 -54 L0 -92 L6 -54 C11 -44 21 -40 21 -18 L23 -11 Z"
    return (
        (disc(0, -40, 60, glow("#ffd36b", 0.6)) if shines else base(30))
        + box(-29, -11, 58, 12, 2, "#fff1d2", GOLD_LINE, 1.7)
        + path(bell, across((0, GOLD_LIGHT), (0.45, GOLD), (1, GOLD_DARK)), GOLD_LINE, 1.8)
        + path("M-20 -20 L20 -20 M-8 -50 L8 -50 M-5 -58 L5 -58 M-4 -65 L4 -65", line=GOLD_LINE, width=1.4)
    )


@thing(50, 96)
def sunken_hall(chance):
    walls = box(-36, -36, 72, 37, 0, "#fff4dc", "#8a7458", 1.6) + box(-35, -8, 70, 8, 0, "#7fb8a0", opacity=0.8)
    doors = "".join(path(f"M{x - w} 0 L{x - w} {-h} L{x} {-h - 8} L{x + w} {-h} L{x + w} 0 Z", "#24485c", GOLD_DARK, 2) for x, w, h in ((0, 8, 20), (-23, 5, 15), (23, 5, 15)))
    return wake(46) + group(walls, doors, roof(48, -32, 36, DEEP), roof(36, -46, 44, SCARLET), turn=chance.choice((-4, 3))) + path("M-44 1 q11 5 22 0 t22 0 t22 0 t22 0", line=WHITE, width=2.4)


@thing(10, 42)
def column(chance, tone, base):
    high = chance.randint(22, 40)
    shaft = path(f"M-7 0 L-7 {-high} l5 4 l4 -5 l5 6 L7 0 Q0 3 -7 0 Z", tone[0], tone[3], 1.5) + path(f"M3.5 -1 L3.5 {7 - high}", line=tone[2], width=3.4)
    return base(13) + shaft + path("M-7 -10 L7 -10", line=tone[3], width=1.2)


@thing(40, 124)
def brick_pagoda(chance):
    tiers = "".join(block(-w, y, 2 * w, h, BRICK) for w, y, h in ((39, -13, 14), (32, -25, 12), (25, -36, 11), (18, -66, 30)))
    cob = solid("M-16 -66 C-17 -94 -10 -112 0 -114 C10 -112 17 -94 16 -66 Z", BRICK)
    joints = "M-16 -76 L16 -76 M-15 -86 L15 -86 M-12 -96 L12 -96 M-8 -105 L8 -105 M0 -114 l0 -10 M-30 -6 l12 0 M14 -7 l12 0 M-24 -19 l10 0"
    door = path("M-7 -36 L-7 -52 L0 -61 L7 -52 L7 -36 Z", "#3c1c1c", STRAW[1], 1.6) + path("M-7 -35 L7 -35 L11 1 L-11 1 Z", BRICK[0], BRICK[3], 1.3)
    steps = path("M-8 -27 l16 0 M-9 -18 l18 0 M-10 -9 l20 0", line=BRICK[3], width=1)
    weeds = group(bush(FRESH).draw(chance), x=-27, y=-24, scale=0.55) + group(bush(FRESH).draw(chance), x=17, y=-64, scale=0.45)
    return shadow(44) + tiers + cob + path(joints, line=BRICK[3], width=1.3) + door + steps + weeds


@thing(24, 28)
def broken_wall(chance):
    wall = solid("M-24 0 L-24 -26 L-10 -26 L-10 -19 L3 -19 L3 -13 L14 -13 L14 -7 L24 -7 L24 0 Z", BRICK, 1.5)
    return shadow(25) + either_way(chance, wall, path("M-24 -7 L14 -7 M-24 -13 L3 -13 M-24 -19 L-10 -19 M-14 0 l0 -7 M2 0 l0 -7 M-6 -7 l0 -6 M-16 -13 l0 -6", line=BRICK[3], width=0.9))


@thing(39, 66)
def shophouses(chance):
    walls = ("#ffe08a", "#ffb8c8", "#a8e0f0", "#fff4dc", "#b8e8b0", "#d8c0f8")
    out = shadow(40)
    for x, wall in zip((-26, 0, 26), chance.sample(walls, 3)):
        high, awning = chance.choice((44, 50, 56)), chance.choice(BRIGHT)
        windows = " ".join(f"M{x + dx} {21 - high} l0 -9 q3 -5 6 0 l0 9 Z" for dx in (-9, 3))
        out += (
            box(x - 13, -high, 26, high, 0, wall, "#6a4a48", 1.4)
            + path(f"M{x - 15} {-high} l5 -10 l20 0 l5 10 Z", SCARLET[1], SCARLET[3], 1.4)
            + path(windows, "#3c7a96", WHITE, 1)
            + box(x - 7, -14, 14, 14, 0, "#6a4030")
            + path(f"M{x - 11} -20 l22 0 l3 7 l-28 0 Z", awning[1], awning[3], 1.1)
        )
    return out


@thing(17, 28)
def goods(chance):
    def crate(x, y):
        return box(x, y, 15, 13, 1, TEAK_LIGHT, TEAK_LINE, 1.3) + path(f"M{x} {y} l15 13 m0 -13 l-15 13", line=TEAK_DARK, width=1.1)

    return shadow(18) + crate(-16, -13) + crate(-9, -26) + solid("M2 0 C-3 -8 3 -13 6 -14 L14 -14 C17 -13 22 -8 17 0 Z", chance.choice((BLUE, BRICK, STRAW)), 1.3)


@thing(42, 84)
def water_wheel(chance):
    spokes = "".join(group(stick("M0 0 L0 -30", width=1.6), box(-6, -37, 12, 8, 1, TEAK_LIGHT, TEAK_LINE, 1.3), turn=turn) for turn in range(10, 370, 36))
    wheel = spokes + disc(0, 0, 27, line=TEAK_LINE, width=6) + disc(0, 0, 27, line=TEAK, width=3.4) + disc(0, 0, 6, GOLDEN, GOLD_LINE, 1.5)
    trough = box(-42, -13, 84, 14, 3, STONE, STONE_LINE, 1.6) + box(-38, -13, 76, 7, 2, RIVER_LIGHT)
    spray = "".join(disc(x, y, r, WHITE) for x, y, r in ((-22, -13, 4), (-28, -18, 2.4), (20, -13, 4.4), (27, -19, 2.6), (13, -11, 3)))
    return shadow(44) + stick("M-18 -8 L0 -45 L18 -8", TEAK_DARK, width=3) + group(wheel, y=-45) + trough + spray


@thing(40, 68)
def sluice(chance):
    """A gate that holds back a field's canal."""
    water = box(-24, -34, 48, 36, 0, RIVER) + path("M-16 -18 l0 14 M-6 -18 l0 10 M5 -18 l0 14 M15 -18 l0 11", line=WHITE, width=2, opacity=0.8)
    foam = "".join(disc(x, 0, 5, WHITE) for x in range(-20, 24, 8))
    door = box(-24, -42, 48, 22, 1, WOODEN, TEAK_LINE, 1.5) + path("M-24 -35 l48 0 M-24 -28 l48 0 M0 -42 l0 -12", line=TEAK_LINE, width=1.4)
    wheel = disc(0, -58, 9, line=RED_LINE, width=4.6) + disc(0, -58, 9, line=RED, width=2.4) + path("M-9 -58 l18 0 M0 -67 l0 18", line=RED_DARK, width=1.8)
    return shadow(42) + water + foam + door + block(-38, -50, 15, 52, GREY) + block(23, -50, 15, 52, GREY) + box(-40, -54, 80, 7, 2, RED_DARK, RED_LINE, 1.4) + wheel


@thing(40, 108)
def windmill(chance):
    """The cloth sails of the salt fields."""
    sail = stick("M0 0 L0 -38", width=1) + path("M1 -38 Q16 -32 20 -22 L1 -12 Z", PAPER, TEAK_LINE, 1.2) + path("M1 -38 Q9 -35 13 -31 L1 -27 Z", RED)
    first = chance.randint(0, 60)
    sails = "".join(group(sail, turn=first + turn) for turn in range(0, 360, 60))
    return shadow(24) + stick("M-17 0 L0 -68 L17 0 M-13 -16 L9 -34 L-9 -34 L13 -16 Z", width=2) + group(sails, disc(0, 0, 4, GOLDEN, GOLD_LINE, 1.4), y=-68)


@thing(28, 84)
def kite(chance):
    tone = chance.choice(BRIGHT[:5])
    sail = path("M0 -20 L15 -3 L0 20 L-15 -3 Z", tone[1], tone[3], 1.6) + path("M0 -19 L14 -3 L0 -3 Z M0 -3 L0 19 L-14 -3 Z", PAPER)
    tail = path("M-6 -46 q-2 14 12 10 t14 8", line=tone[2], width=2.6)
    return stick("M-24 0 l0 -5", width=1.4) + path("M-24 -4 Q-20 -40 6 -62", line=WHITE, width=1.1) + tail + group(sail, x=6, y=-62, turn=36)


@thing(30, 104)
def lighthouse(chance):
    beams = path("M0 -82 L-84 -102 L-84 -66 Z", across((0, LAMP, 0), (1, LAMP, 0.7))) + path("M0 -82 L84 -102 L84 -66 Z", across((0, LAMP, 0.7), (1, LAMP, 0)))
    tower_ = path("M-15 -10 L-9 -72 L9 -72 L15 -10 Z", PAPER, RED_LINE, 1.6) + path("M-13 -24 L-12 -38 L12 -38 L13 -24 Z M-10.5 -52 L-9.5 -64 L9.5 -64 L10.5 -52 Z", RED)
    lamp = box(-7, -89, 14, 16, 1, LAMP, RED_LINE, 1.4) + box(-13, -75, 26, 4, 1, RED_DARK, RED_LINE, 1.2) + solid("M-11 -89 L0 -102 L11 -89 Z", SCARLET, 1.4)
    return beams + wake(34) + tower_ + lamp + solid("M-31 0 L-24 -13 L-8 -16 L6 -11 L22 -16 L31 0 Q0 7 -31 0 Z", SLATE)


@thing(26, 22)
def reef(chance):
    return wake(27) + solid("M-26 0 L-20 -14 L-6 -20 L10 -18 L21 -12 L26 0 Q0 7 -26 0 Z", SLATE)


@thing(42, 66)
def island(chance):
    sand = wake(44) + path("M-42 0 C-30 -18 30 -18 42 0 Q0 10 -42 0 Z", "#c8b4b0", "#5c5488", 1.5)
    return sand + group(palm(DEEP).draw(chance), x=-12, y=-5) + group(palm(DEEP).draw(chance), x=16, y=-3, scale=0.75)


@thing(38, 70)
def lift_net(chance):
    net = path("M-10 -30 Q12 6 36 -30 Z", PAPER, TEAK_LINE, 1, 0.6) + path("M-2 -30 Q8 -8 13 -12 Q20 -10 28 -30 M-5 -23 L31 -23 M13 -30 l0 18", line=TEAK_LINE, width=0.7)
    poles = stick("M-34 0 L-26 -34 L-18 0 M-36 -22 L13 -66 M-10 -30 Q-4 -60 13 -66 Q30 -60 36 -30", STRAW[1], width=1.6)
    return shadow(28) + either_way(chance, net, poles, oval(12, -17, 6, 2.6, BLUE[0], BLUE[3], 1, turn=-20))


# --- Fairs and markets


@thing(35, 66)
def tent(chance):
    tone = chance.choice((SCARLET, BLUE, VIOLET, PINK))
    walls = box(-28, -26, 56, 26, 1, PAPER, tone[3], 1.6) + path("M-20 -25 l0 24 M20 -25 l0 24", line=tone[1], width=6) + path("M-10 0 Q-4 -12 0 -24 Q4 -12 10 0 Z", tone[3])
    top = path("M0 -55 Q-12 -36 -34 -27 q7 9 14 2 q7 9 13 1 q7 8 14 0 q6 8 13 -1 q7 7 14 -2 Q12 -36 0 -55 Z", tone[1], tone[3], 1.7)
    stripes = path("M0 -53 Q-8 -36 -20 -26 q7 8 13 1 Z M0 -53 Q8 -36 20 -26 q-7 8 -13 1 Z", PAPER)
    return shadow(35) + walls + top + stripes + path("M0 -55 l0 -11 l11 4 l-11 4", GOLD, GOLD_LINE, 1.2)


@thing(24, 72)
def giant_mask(chance):
    plumes = "".join(
        group(path("M0 0 C-8 -10 -6 -24 0 -30 C6 -24 8 -10 0 0 Z", tone[1], tone[3], 1.3), y=-42, turn=turn)
        for turn, tone in zip((-50, 50, -25, 25, 0), chance.sample(BRIGHT, 5))
    )
    ribbons = path("M-22 -42 q-5 12 0 22 M22 -42 q5 12 0 22", line=RED, width=2.4)
    return shadow(12) + stick("M0 0 L0 -36") + plumes + ribbons + group(oval(0, 0, 22, 8, PAPER), *hoppers.mask(), y=-38, scale=0.9)


@thing(46, 104)
def big_wheel(chance):
    seats = [(36 * math.cos(i * math.pi / 4 + 0.4), 36 * math.sin(i * math.pi / 4 + 0.4) - 64) for i in range(8)]
    spokes = path(" ".join(f"M0 -64 L{x:.0f} {y:.0f}" for x, y in seats), line=PINK[3], width=1.4)
    rim = disc(0, -64, 36, line=PINK[3], width=5.4) + disc(0, -64, 36, line=WHITE, width=3) + disc(0, -64, 20, line=PINK[2], width=2)
    cabins = "".join(group(solid("M-8 2 Q0 -8 8 2 L6 12 L-6 12 Z", BRIGHT[i % 6], 1.3), box(-4, 1, 8, 4, 1, PAPER), x=x, y=y) for i, (x, y) in enumerate(seats))
    return shadow(34) + spokes + rim + stick("M-22 0 L0 -64 L22 0", PAPER, PINK[3], 3) + cabins + disc(0, -64, 6, GOLDEN, GOLD_LINE, 1.5)


@thing(24, 48)
def stall(chance, wares=True, base=shadow):
    tone = chance.choice(BRIGHT[:5])
    table = box(-16, -12, 32, 12, 2, WOODEN, TEAK_LINE, 1.5) + fruit(chance, -13) if wares else path("M-16 -7 L12 -7 L18 3 L-10 3 Z", tone[0], tone[2], 1.3)
    shade = solid("M-24 -28 Q-17 -46 0 -47 Q17 -46 24 -28 Q17 -33 12 -28 Q6 -33 0 -28 Q-6 -33 -12 -28 Q-17 -33 -24 -28 Z", tone, 1.6)
    return base(19) + path("M0 -2 L0 -36", line=TEAK_LINE, width=1.8) + table + shade + path("M0 -46 L-12 -29 Q-6 -33 0 -29 Z", PAPER, opacity=0.85)


def fruit(chance, y):
    return "".join(disc(x, y, 4.2, tone[1], tone[3], 1) for x, tone in zip((-11, -4, 4, 11), chance.sample((SCARLET, AMBER, FRESH, VIOLET, STRAW), 4)))


@thing(9, 15)
def seashell(chance):
    if chance.random() < 0.4:
        return group(path("M0 -9 L3 -3 L9 -3 L4 2 L6 8 L0 4 L-6 8 L-4 2 L-9 -3 L-3 -3 Z", "#ff8a6a", "#a8403a", 1.3), y=-7, turn=chance.randint(0, 70))
    return path("M0 0 L-8 -6 C-10 -12 -4 -14 0 -14 C4 -14 10 -12 8 -6 Z M0 0 L-4 -13 M0 0 L4 -13", "#ffe4dc", "#b8606a", 1.2)


def bird(tone):
    return (
        path("M-5 -4 L-14 -2 L-11 -8 Z", tone[2], tone[3], 1)
        + path("M6 -12 l6 2 l-6 2 Z", GOLD, GOLD_LINE, 0.8)
        + path("M-8 -6 C-4 -8 -4 -16 2 -16 C10 -16 9 0 0 0 Q-6 0 -8 -6 Z", tone[1], tone[3], 1.2)
        + path("M-4 -7 q3 5 6 0", line=tone[3], width=1)
        + disc(3.4, -11.5, 1.2, animals.PUPIL)
    )


def cage(chance):
    """It hangs from (0, 0)."""
    dome = "M-13 36 L-13 18 C-13 2 13 2 13 18 L13 36"
    bars = path(dome + " M-6.5 36 L-6.5 18 Q-6 8 0 6 Q6 8 6.5 18 L6.5 36 M-13 18 L13 18 M0 0 L0 6", line=GOLD_LINE, width=1.2)
    return path(dome + " Z", "#fff8dc", opacity=0.8) + group(bird(chance.choice(BRIGHT)), y=34, scale=0.95) + bars + box(-15, 35, 30, 5, 2, GOLD, GOLD_LINE, 1.2) + disc(0, 6, 2.6, GOLD, GOLD_LINE)


@thing(20, 72)
def cage_pole(chance):
    return shadow(12) + either_way(chance, stick("M-14 0 L-14 -60 Q-12 -74 6 -66", STRAW[1]), group(cage(chance), x=6, y=-65))


@thing(50, 84)
def cage_shop(chance):
    tone = chance.choice((DEEP, SCARLET, BLUE))
    frame_ = stick("M-45 0 L-45 -58 M45 0 L45 -58", width=3) + box(-47, -12, 94, 12, 2, WOODEN, TEAK_LINE, 1.5)
    cages = "".join(group(cage(chance), x=x, y=-57, scale=size) for x, size in ((-28, 0.85), (0, 1), (28, 0.85)))
    stripes = path("M-32 -56.8 L-25 -73.2 L-18 -73.2 L-23 -56.8 Z M-4.5 -56.8 L-3.5 -73.2 L3.5 -73.2 L4.5 -56.8 Z M32 -56.8 L25 -73.2 L18 -73.2 L23 -56.8 Z", PAPER)
    top = solid("M-51 -56 L-40 -74 L40 -74 L51 -56 Z", tone) + stripes
    return shadow(50) + frame_ + cages + top + group(bird(AMBER), x=18, y=-74)


@thing(11, 17)
def songbird(chance):
    return shadow(7) + either_way(chance, bird(chance.choice(BRIGHT)))


HULL = "M-36 -13 Q0 -3 36 -13 Q30 3 0 3 Q-30 3 -36 -13 Z"


@thing(35, 34)
def market_boat(chance):
    shirt = chance.choice((BLUE, SCARLET, VIOLET))
    seller = path("M-27 -6 Q-27 -20 -20 -20 Q-13 -20 -13 -6 Z", shirt[2], shirt[3], 1.2) + disc(-20, -21.5, 5.4, "#ffcfa0", TEAK_LINE)
    face = disc(-22, -21.4, 0.8, TEAK_LINE) + disc(-18, -21.4, 0.8, TEAK_LINE) + path("M-21.6 -19.3 q1.6 1.5 3.2 0", line=TEAK_LINE, width=0.8)
    hat = path("M-32 -24 L-24 -33 L-16 -33 L-8 -24 Z", STRAW[0], STRAW[3], 1.2)
    heap = group(fruit(chance, -17), x=8, scale=0.9) + group(fruit(chance, -9), x=8, scale=1.15)
    return wake(33) + either_way(chance, seller, face, hat, heap, path(HULL, WOODEN, TEAK_LINE, 1.6), stick("M-15 -16 L-30 6", STRAW[1], width=0.8))


@thing(33, 24)
def moored_boat(chance, base=wake):
    tone = chance.choice(BRIGHT)
    hood = solid("M-14 -6 C-14 -26 14 -26 14 -6 Z", STRAW, 1.3) + path("M-5 -7 l0 -13 M5 -7 l0 -13", line=STRAW[2], width=1.2)
    return base(31) + hood + path(HULL, WOODEN, TEAK_LINE, 1.6) + path("M-30 -8 Q0 1 30 -8", line=tone[1], width=2.2)


def in_pond(wet, water="#58b4d4", edge=PAPER_SHADE):
    """Something of the water, with a pond of its own."""
    half = wet.wide + 8
    pond = oval(0, -6, half, min(17, half * 0.42), water, edge, 3)
    return Thing(wet.wide + 8, wet.tall + 8, lambda chance: group(pond, wet.draw(chance), y=-8, scale=0.95))


def raft(wide, tall):
    """For something of this size that would else stand in the water."""
    logs = "".join(box(-wide - 2, y, 2 * wide + 4, 6, 3, STRAW[1], STRAW[3], 1.1) for y in range(-30, -5, 6))
    return Thing(wide, tall, lambda chance: group(wake(wide + 6), y=-8) + logs)


# --- Lights


def lantern(x, y, tone=AMBER):
    return disc(x, y, 17, glow("#ffd36b", 0.7)) + oval(x, y, 6, 7, tone[1], tone[3], 1.1) + oval(x, y, 2.8, 5.4, "#fffbd0")


@thing(36, 56)
def lantern_string(chance):
    lamps = "".join(lantern(x, y, tone) for (x, y), tone in zip(((-22, -41), (-7, -36), (8, -36), (23, -41)), chance.sample((AMBER, SCARLET, PINK, AMBER), 4)))
    return group(disc(0, 0, 44, glow("#ffd36b", 0.45)), flat=0.34) + stick("M-34 0 L-34 -54 M34 0 L34 -54", width=1.6) + path("M-34 -53 Q0 -32 34 -53", line=STRAW[1], width=1.1) + lamps


@thing(13, 24)
def krathong(chance):
    return haze(0, -4, 26, 18, "#ffc860", 0.7) + group(*board.krathong(), y=-10, scale=0.36) + disc(0, -19, 9, glow("#fff6c0"))


@thing(36, 72)
def firework(chance):
    tone = chance.choice((AMBER, PINK, TEAL))
    ways = [(math.cos(i * math.pi / 7), math.sin(i * math.pi / 7)) for i in range(14)]
    rays = path(" ".join(f"M{x * 9:.0f} {y * 9:.0f} L{x * 26:.0f} {y * 26:.0f}" for x, y in ways), line=tone[1], width=2)
    return group(disc(0, 0, 44, glow(tone[1], 0.5)), rays, *(disc(x * 32, y * 32, 2.2, tone[0]) for x, y in ways), sparkle(0, 0, 7), y=-36)


@thing(66, 122)
def great_lotus(chance):
    rays = "".join(group(path("M0 0 L-9 -108 L9 -108 Z", down((0, LAMP, 0), (1, LAMP, 0.8))), y=-24, turn=turn) for turn in range(-75, 76, 25))
    glints = "".join(sparkle(x, y, r) for x, y, r in ((-48, -76, 7), (44, -88, 6), (62, -50, 4), (-14, -104, 5)))
    return group(disc(0, -34, 120, glow("#ffe9b0", 0.85)), rays, pad(0, -6, 62, DAY, 20), group(lotus(74, width=2), y=-4), glints, y=-18)


@thing(27, 50)
def friend_afloat(chance, letter):
    return haze(0, -8, 42, 30, "#ffc860", 0.6) + wake(26) + animals.piece(letter, animals.DELIGHTED, y=-19) + group(path(HULL, WOODEN, TEAK_LINE, 2), scale=0.75) + stick("M24 -9 L24 -20", width=1.2) + lantern(24, -24)


# --- Animals and monsters


@thing(15, 40)
def rabbit(chance):
    hole = oval(0, -3, 17, 7, "#b98552", "#7c5230", 1.4) + oval(0, -3, 12, 4, "#4a2916")
    return hole + group(*racers.rabbit(chance.choice((5, 5, 2, 3)), chance.choice((animals.RESTING, animals.DELIGHTED))), y=-20, scale=0.42)


@thing(26, 36)
def buffalo(chance):
    body = solid("M-14 -9 C-17 -26 -4 -27 8 -26 C22 -27 26 -17 22 -8 C14 -4 -8 -4 -14 -9 Z", SLATE)
    horns = path("M-21 -25 C-34 -26 -32 -38 -26 -39 Q-28 -30 -17 -29 Q-6 -30 -8 -39 C-2 -38 0 -26 -13 -25 Z", PAPER, SLATE[3], 1.2)
    head = oval(-17, -20, 8, 9, SLATE[1], SLATE[3], 1.5) + oval(-17, -14, 6, 4, "#e8b8b8", SLATE[3], 1) + disc(-20, -22, 1.3, SLATE[3]) + disc(-14, -22, 1.3, SLATE[3])
    return shadow(22) + either_way(chance, path("M-9 0 l0 -9 M-2 0 l0 -9 M12 0 l0 -9 M19 0 l0 -9 M23 -19 q5 4 3 11", line=SLATE[3], width=3.6), body, horns, head)


@thing(12, 36)
def egret(chance):
    body = path("M-11 -12 C-6 -23 2 -20 4 -21 C0 -28 1 -35 6 -35 C10 -35 10 -30 6 -29 C12 -18 8 -9 -11 -12 Z", WHITE, "#6a6488", 1.2)
    return shadow(7) + either_way(chance, path("M0 0 l0 -12 M4 0 l-1 -12", line="#4a3a40", width=1.1), path("M8 -34 l9 3 l-9 1 Z", GOLD_DARK), body, disc(6.4, -32.5, 0.9, animals.PUPIL))


@thing(30, 36)
def frog_pond(chance):
    frog = board.frog(("#ff9db0", "#e23f62", "#b3264c"), "#ffe1c4", "#5c102e")
    return pool(("#b8f4f0", "#3cb8c0", None, "#1d5c58")).draw(chance) + pad(2, -8, 16, DAY, 40) + group(*frog, x=2, y=-21, scale=0.38)


@thing(21, 56)
def snowman(chance):
    return shadow(20) + group(*giants.snowman(), group(*giants.snowman_face(animals.DELIGHTED), y=-14), y=-27, scale=0.4)


@thing(22, 44)
def wind_bag(chance):
    return shadow(18) + group(*giants.wind_bag(), *giants.wind_face("blowing"), y=-20, scale=0.6, turn=10)


@thing(17, 30)
def swallower(chance):
    return wake(17) + group(*hoppers.swallower(hoppers.GAPING), y=-14, scale=0.44)


@thing(44, 80)
def monster(chance, kind):
    """One of the river monsters, up to its belly in foam."""
    body, limb = kind()
    limbs = "".join(f'<g transform="scale({side} 1) translate(-54 14)">{"".join(limb)}</g>' for side in (1, -1))
    face = group(*giants.monster_eyes("rest"), y=-12) + group(*giants.monster_mouth("grin"), y=22)
    foam = "".join(disc(x, -2 - abs(x) / 9, chance.randint(6, 9), "#e8fbff") for x in range(-35, 36, 10))
    return wake(46) + group(limbs, *body, face, y=-38, scale=0.56) + foam


@thing(44, 58)
def whale(chance):
    tone = ("#b8d4f8", "#7ca0dc", "#5878bc", "#1c2c68")
    tail = solid("M24 0 Q34 -8 33 -20 Q22 -22 22 -32 Q32 -31 36 -25 Q40 -32 48 -30 Q47 -21 40 -19 Q43 -6 37 0 Z", tone)
    body = solid("M-40 0 C-44 -40 14 -42 22 0 Q-8 5 -40 0 Z", tone) + path("M-38 -8 Q-24 -1 -14 -10", line=tone[3], width=1.6) + disc(-15, -18, 2.2, tone[3])
    spout = path("M-14 -32 q0 -20 -12 -16 M-14 -32 q0 -22 12 -17 M-14 -32 l0 -24", line="#d8f4ff", width=2.4)
    return wake(44) + either_way(chance, tail, body, spout)


@thing(34, 72)
def junk(chance):
    sails = solid("M-2 -68 Q26 -56 28 -18 L-2 -16 Z", SCARLET) + solid("M-8 -52 Q-26 -42 -28 -18 L-8 -16 Z", AMBER)
    battens = path("M-2 -52 L18 -52 M-2 -40 L24 -40 M-2 -28 L27 -28 M-8 -38 L-22 -38 M-8 -27 L-26 -27", line=SCARLET[3], width=1)
    return wake(33) + either_way(chance, stick("M-4 -6 L-4 -70", width=1.4), sails, battens, path(HULL, WOODEN, TEAK_LINE, 1.6), lantern(-33, -20))


@thing(13, 40)
def tentacle(chance):
    arm = solid("M-7 0 C-12 -16 2 -20 0 -30 C-1 -35 -7 -33 -8 -30 C-12 -42 8 -45 9 -29 C10 -18 2 -12 7 0 Z", ("#ffb898", "#ff8f6a", "#e06450", "#7d2420"), 1.4)
    return wake(12) + either_way(chance, arm, *(disc(x, y, 1.6, PAPER) for x, y in ((-3, -6), (-2, -13), (2, -20), (4, -28))))


@thing(24, 22)
def whirlpool(chance):
    turns = [i / 3 for i in range(46)]
    spiral = "M" + " L".join(f"{math.cos(t) * t * 1.6:.1f} {math.sin(t) * t * 0.75 - 10:.1f}" for t in turns)
    return oval(0, -10, 24, 12, "#061c3c", opacity=0.45) + path(spiral, line="#bfeaff", width=1.5, opacity=0.85)


# --- Weather


@thing(56, 62)
def rainbow(chance):
    bows = "".join(
        path(f"M{-r} -6 A{r} {r} 0 0 1 {r} -6", line=colour, width=5.4)
        for r, colour in zip(range(50, 20, -5), ("#ff6a7a", "#ffab4a", "#ffe75a", "#6fdc6a", "#5ab8ff", "#b07cf4"))
    )
    return bows + "".join(disc(side * x, y, r, WHITE) for side in (-1, 1) for x, y, r in ((26, -4, 8), (37, -8, 11), (49, -4, 8)))


@thing(44, 76)
def rain_cloud(chance):
    """Without a face: the cloud that has one marks the next level with a storm."""
    rain = path(" ".join(f"M{x} {-34 + x % 3 * 7} l-5 16" for x in range(-28, 36, 8)), line="#eaf8ff", width=1.8)
    puffs = "M-32 -36 C-50 -38 -46 -60 -29 -57 C-28 -76 0 -80 6 -64 C18 -74 34 -66 31 -55 C48 -56 48 -36 32 -36 Z"
    return rain + solid(puffs, ("#f4f8fc", "#c8d4e4", "#9cacc8", "#56688c"))
