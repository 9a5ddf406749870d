"""The stalls: their awning, and coins and gold in heaps that grow with the pack."""
from board import frame
from hand import *
from items import chest, coin, gift, ingot, sparkle

STRIPES = 12


def put(shapes, x, y, scale=1.0, turn=0):
    return group(*shapes, x=x, y=y, scale=scale, turn=turn)


def awning():
    """Wider at its scalloped hem than where it hangs."""
    cloths = (down((0, LOTUS_DARK), (1, LOTUS)), down((0, PAPER_SHADE), (1, WHITE)))
    top, hem = 584 / STRIPES, 628 / STRIPES
    shapes = [box(-296, 10, 592, 40, 18, TEAK_LINE, opacity=0.12)]
    for stripe in range(STRIPES):
        upper, lower = -292 + stripe * top, -314 + stripe * hem
        outline = f"M{upper:.1f} -44 h{top:.1f} L{lower + hem:.1f} 16 c0 34 {-hem:.1f} 34 {-hem:.1f} 0 Z"
        shapes.append(path(outline, cloths[stripe % 2], LOTUS_LINE, 3))
    return [*shapes, path("M-311 16 L311 16", line=LOTUS_LINE, width=2, opacity=0.4), box(-300, -50, 600, 13, 6, WOODEN, TEAK_LINE, 3)]


def sack(cloth, line):
    return [
        path("M-16 -20 C-44 0 -44 38 -22 40 L22 40 C44 38 44 0 16 -20 L26 -38 Q12 -32 0 -39 Q-12 -32 -26 -38 Z", cloth, line, 3.4),
        box(-20, -24, 40, 8, 4, GOLDEN, GOLD_LINE, 2.4),
        path("M-24 4 Q-30 16 -27 26", line=WHITE, width=3.4, opacity=0.6),
    ]


def bowl(metal, line):
    """A footed offering bowl."""
    return [
        path("M-14 30 L-28 46 L28 46 L14 30 Z", metal, line, 3),
        path("M-56 4 C-50 30 -24 36 0 36 C24 36 50 30 56 4 Z", metal, line, 3.4),
        *(path(f"M{x - 9} 11 Q{x} 34 {x + 9} 11", line=GOLD_LIGHT, width=2.2) for x in (-27, -9, 9, 27)),
        box(-60, 0, 120, 9, 4.5, GOLDEN, GOLD_LINE, 2.6),
    ]


def heaps(piece, cloth, line):
    """From a single piece to a chest that runs over."""

    def pile(*places, scale=0.66):
        return [put(piece, x, y, scale, x / 5) for x, y in places]

    sack_and_pile = [put(sack(cloth, line), 0, -2, 1.15), *pile((-46, 28), (46, 28), (-24, 30), (24, 30), (0, 32), scale=0.58)]
    bowl_and_pile = [*pile((0, -32), (-19, -17), (19, -17), (-36, -5), (36, -5), (0, -5), scale=0.6), *bowl(cloth, line)]
    spilt = pile((-58, 10), (58, 10), (-58, 35), (58, 35), (-36, 36), (36, 36), scale=0.52)
    return [
        pile((0, 4), scale=0.72),
        pile((0, -12), (-20, 14), (20, 14), scale=0.64),
        pile((0, -21), (-17, 3), (17, 3), (-34, 27), (34, 27), (0, 27), scale=0.56),
        [put(sack_and_pile, 0, 4, 0.92)],
        [*bowl_and_pile, *pile((-50, 35), (50, 35), scale=0.5)],
        [*pile((-13, -37), (13, -37), (-38, -32), (38, -32), (-54, -14), (54, -14), scale=0.52), put(chest(), 0, 9, 1.4), *spilt],
    ]


def draw_heaps(name, shapes, light):
    for size, heap in enumerate(shapes, 1):
        glints = [sparkle(x, y, r) for x, y, r in ((46, -24, 8), (-50, -18, 6), (-36, -40, 8))[: size // 2]]
        frame(f"{name}_{size}", 76, haze(0, 4, 74, 50, light, 0.8), *heap, *glints, high=54)


def television():
    return [
        path("M-18 -46 L0 -28 L20 -48", line=TEAK_LINE, width=4),
        box(-54, -30, 108, 76, 14, WOODEN, TEAK_LINE, 3.6),
        box(-45, -22, 90, 60, 9, down((0, RIVER_LIGHT), (1, RIVER)), RIVER_LINE, 3),
        path("M-11 -9 L19 8 L-11 25 Z", WHITE, RIVER_LINE, 3),
    ]


def draw():
    frame("Shop_awning", 320, *awning(), high=54)
    draw_heaps("Coin_heap", heaps(coin(), lit(RIVER_LIGHT, RIVER, RIVER_DARK), RIVER_LINE), "#bfe8f5")
    gold = heaps(ingot(), CRIMSON, RED_LINE)
    draw_heaps("Gold_heap", gold[:2] + gold[3:], GOLD_LIGHT)
    frame("Shop_video", 60, *television(), high=54)
    frame("Common06_20", 60, *gift())
