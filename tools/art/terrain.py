"""What covers a whole page of the map: the pattern of its ground, works in its river, its weather.

Each function takes the `Page` (map_pages.py) and gives shapes. Places are those of the picture: y grows downwards.
"""
import story
from hand import *
from items import sparkle
from scenery import BRICK, BRIGHT, GREY, CAVE, block, stick


def strokes(page, count, d, colour, width, opacity=None, where=None):
    """One small figure, many times over."""
    return path(" ".join(f"M{x:.0f} {y:.0f} {d}" for x, y in page.spots(count, where)), line=colour, width=width, opacity=opacity)


# --- On the ground


def grass(page):
    return strokes(page, 110, "l-3 -6 m3 6 l0 -8 m0 8 l3 -6", page.darker(0.2), 1.6)


def pebbles(page):
    return "".join(oval(x, y, page.chance.randint(3, 6), 2.4, page.chance.choice((page.darker(0.25), page.lighter(0.2)))) for x, y in page.spots(110))


def dunes(page):
    return strokes(page, 80, "q8 -6 16 -1 t16 -2", page.darker(0.12), 1.8)


def ripples(page):
    return strokes(page, 120, "q5 4 10 0 t10 0", WHITE, 1.5, 0.6)


def paving(page):
    slabs = " ".join(
        f"M{x + row % 2 * 12} {y} h21 v11 h-21 Z"
        for row, y in enumerate(range(4, page.high - 70, 14))
        for x in range(-12, page.wide, 24)
        if page.chance.random() < min(0.7, y / 120)
    )
    return path(slabs, page.darker(0.07))


def planks(page):
    """A boardwalk along both banks."""
    rows = range(70, page.high - 90, 8)
    boards = " ".join(f"M{page.middle(y) - page.half(y) - 30:.0f} {y} h{2 * page.half(y) + 60:.0f} v7 h{-2 * page.half(y) - 60:.0f} Z" for y in rows)
    return path(boards, "#dcaa6c", "#96622e", 1)


def cave_walls(page):
    def wall(edge, way, reach, colour):
        teeth = " ".join(
            f"L{edge + way * page.chance.randint(reach // 3, reach)} {y + page.chance.randint(-6, 6)}" for y in range(30, page.high - 60, 20)
        )
        return path(f"M{edge} 4 {teeth} L{edge} {page.high - 40} Z", colour)

    return "".join(wall(edge, way, reach, colour) for reach, colour in ((64, "#342a64"), (34, CAVE[3])) for edge, way in ((0, 1), (page.wide, -1)))


def ditches(page):
    for y in range(150, page.high - 100, 210):
        page.add_canal(y, 4)
        page.stand(page.wide // 2, y + 8, page.wide // 2, 16, "")  # nothing lies across it
    return ""


def side_canals(page):
    for y in (page.between(slot) for slot in (4, 9, 13, 17)):
        page.add_canal(y, 13)
        for x in (page.middle(y) + side * (page.half(y) + 24) for side in (-1, 1)):
            deck = path("M-11 22 L-11 -24 Q0 -28 11 -24 L11 22 Q0 18 -11 22 Z", PAPER, "#8a7458", 1.4)
            steps = path(" ".join(f"M-9 {step} q9 -3 18 0" for step in (-17, -10, 8, 15)), line=PAPER_SHADE, width=1.6)
            page.stand(x, y + 22, 14, 48, group(deck, steps, stick("M-11 21 Q-15 0 -11 -25 M11 21 Q15 0 11 -25", RED, RED_LINE, 1.8), y=-22))
    return ""


def arms(page):
    """The river parts, again and again."""
    for start, side, length, reach in ((1010, -1, 300, 240), (900, 1, 330, 230), (660, -1, 300, 220), (560, 1, 520, 130), (380, -1, 380, 130)):
        page.add_arm(start, length, side * reach, 13)
    return ""


# --- On the river


def bunting(page):
    out = ""
    for y in (page.between(slot) + 9 for slot in (3, 7, 11, 15, 18)):
        left, span = page.middle(y) - page.half(y) - 8, 2 * page.half(y) + 16
        out += stick(f"M{left:.0f} {y + 12} l0 -22 m{span:.0f} 22 l0 -22", width=1.4)
        out += path(f"M{left:.0f} {y - 10} q{span / 2:.0f} 22 {span:.0f} 0", line=TEAK_LINE, width=1)
        for flag in range(1, 10):
            part, tone = flag / 10, BRIGHT[flag % 6]
            out += path(f"M{left + span * part - 5:.0f} {y - 10 + 44 * part * (1 - part):.0f} h10 l-5 10 Z", tone[1], tone[3], 0.8)
    return out


def raindrops(page):
    """Their rings keep off each other."""
    drops = []
    for x, y in page.spots(60, page.is_open_water):
        if all(abs(x - other) > 18 or abs(y - row) > 7 for other, row in drops):
            drops.append((x, y))
    return "".join(oval(x, y, r, r / 3, line=WHITE, width=1, opacity=0.55) for x, y in drops for r in (3, 8))


def bubbles(page):
    return "".join(disc(x, y, page.chance.choice((2, 3, 5)), "#c8f85a", "#4c7a1c", 1, 0.9) for x, y in page.spots(50, page.is_open_water))


def foam(page, left, right, y):
    return "".join(disc(x, y + page.chance.randint(0, 3), page.chance.randint(3, 5), WHITE) for x in range(round(left), round(right), 6))


def weirs(page):
    out = ""
    for y in (page.between(slot) for slot in (4, 9, 11, 16, 18)):
        left, right = page.middle(y) - page.half(y), page.middle(y) + page.half(y)
        out += box(left, y - 4, right - left, 11, 0, "#c8f0fc") + foam(page, left, right, y + 7) + box(left, y - 8, right - left, 6, 0, TEAK, TEAK_LINE, 1.3)
        for x in (left - 4, right + 4):
            page.stand(x, y + 12, 10, 34, block(-9, -26, 18, 26, GREY) + disc(0, -29, 6, line=RED_DARK, width=2.6) + path("M-6 -29 h12 M0 -35 v12", line=RED_DARK, width=1.4))
    return out


def broken_dam(page):
    y = page.between(11)
    left, right = page.middle(y) - page.half(y), page.middle(y) + page.half(y)
    for x, way in ((left - 14, 1), (right + 14, -1)):
        stump = path(f"M{-26 * way} 0 v-24 h{36 * way} v8 h{9 * way} v8 h{9 * way} v8 Z", BRICK[1], BRICK[3], 1.6)
        page.stand(x, y + 8, 28, 24, stump + path(f"M{-26 * way} -8 h{45 * way} M{-26 * way} -16 h{36 * way}", line=BRICK[3], width=1))
    return foam(page, left + 8, right - 8, y + 2)


def swell(page):
    def wave(y):
        crests = "".join(" q20 16 40 0" for _ in range(10))
        return path(f"M{-page.chance.randint(0, 40)} {y}{crests} v44 H-40 Z", down((0, "#7c9cf0", 0.34), (1, "#7c9cf0", 0)))

    return "".join(wave(y) for y in range(12, page.high - 50, 56)) + strokes(page, 60, "q6 5 12 0 q6 5 12 0", "#a8c0f8", 1.5, 0.7)


# --- In the air


def rain(page):
    return strokes(page, 330, "l-5 15", "#eaf8ff", 1.2, 0.55)


def snow(page):
    return "".join(disc(x, y, page.chance.choice((1.4, 2, 2.6)), WHITE) for x, y in page.spots(190))


def mist(page):
    return "".join(group(disc(0, 0, 90, glow("#e4f8b8", 0.55)), x=x, y=y, flat=0.2) for x, y in page.spots(24))


def glitter(page):
    return "".join(sparkle(x, y, page.chance.randint(2, 4)) for x, y in page.spots(46))


def flock(page):
    return strokes(page, 14, "q5 -6 9 0 q4 -6 9 0", "#6a4a58", 1.6, where=page.is_open_water)


def sky_lanterns(page):
    return "".join(group(*story.sky_lantern(), x=x, y=y, scale=page.chance.uniform(0.6, 1.1)) for x, y in page.spots(26, page.is_clear_of_levels))


def gusts(page):
    leaves = "".join(oval(x, y, 5, 2.2, LEAF_DARK, turn=page.chance.randint(-50, 50)) for x, y in page.spots(44))
    return strokes(page, 26, "c20 -8 36 4 56 -4 c14 -7 4 -22 -5 -13 m-40 25 c14 -4 30 4 52 -2", WHITE, 2, 0.8) + leaves
