"""What the game puts on the pages of the world map: the levels' floats, the player's boat and the gate."""
from board import frame
from hand import *
from items import lock, star
from logo import lotus


def float_node(colours, line, r=23, rim=GOLDEN, rim_line=GOLD_LINE):
    """A level's place on the river: a round float on a lotus leaf. Its number is written by the game."""
    return [
        oval(0, 6, r * 2.1, r * 1.5, "#0f4a68", opacity=0.25),
        oval(0, 3, r * 2, r * 1.42, LEAFY, LEAF_LINE, 2.6),
        oval(0, 0, r * 1.55, r * 1.16, line),
        oval(0, -4, r * 1.55, r * 1.16, rim, rim_line, 2.6),
        oval(0, -4, r * 1.25, r * 0.92, lit(*colours), line, 2),
        oval(-r * 0.35, -r * 0.62, r * 0.55, r * 0.16, WHITE, opacity=0.55),
    ]


def boat():
    """The player's boat; the face stands in its round sail."""
    return [
        oval(0, 44, 46, 9, "#0f4a68", opacity=0.3),
        path("M0 34 L0 -46", line=TEAK_LINE, width=6),
        disc(0, -12, 33, lit("#fff8e4", "#ffe7b8", "#f2c986"), TEAK_LINE, 4),
        disc(0, -12, 25, "#fffdf6", GOLD_LINE, 2.4),
        path("M0 -46 L20 -54 L0 -62 Z", RED, RED_LINE, 2.4),
        path("M-48 18 C-30 26 30 26 48 18 C46 38 30 44 0 44 C-30 44 -46 38 -48 18 Z", WOODEN, TEAK_LINE, 4),
        path("M-42 25 Q0 34 42 25", line=GOLD, width=3),
        group(lotus(18, width=1.6), x=-42, y=20),
        group(lotus(18, width=1.6), x=42, y=20),
    ]


def gate():
    """The closed water gate between two chapters, 320 wide."""
    post = lit("#ff9a86", "#d94f4a", "#a93440")

    def side(x):
        return box(x - 13, 34, 26, 94, 4, post, "#5e1524", 2.4) + box(x - 18, 118, 36, 14, 3, STONY, STONE_LINE, 2)

    roof = "M60 34 C90 30 110 20 124 0 L196 0 C210 20 230 30 260 34 L250 46 L70 46 Z"
    bars = "".join(box(x, 50, 9, 66, 3, WOODEN, TEAK_LINE, 1.8) for x in range(98, 220, 16))
    return [
        box(90, 44, 140, 78, 2, TEAK_LINE),
        bars,
        box(92, 62, 136, 8, 3, GOLDEN, GOLD_LINE, 1.8),
        box(92, 96, 136, 8, 3, GOLDEN, GOLD_LINE, 1.8),
        side(82),
        side(238),
        path(roof, lit("#ff9f7e", "#e0634c", "#b84444"), "#5e1524", 2.6),
        path("M70 40 L250 40", line=GOLD, width=3.4),
        path("M60 34 Q50 30 46 18 M260 34 Q270 30 274 18 M124 0 L118 -8 M196 0 L202 -8", line=GOLD_LINE, width=4),
        path("M60 34 Q50 30 46 18 M260 34 Q270 30 274 18", line=GOLD, width=2),
        group(lotus(26, width=1.6), x=160, y=34),
        group(*lock(), x=160, y=84, scale=0.62),
    ]


def draw():
    passed, reached = ("#fffbe0", "#ffe9a8", "#f7cf78"), ("#ffe3ef", "#ff94bd", "#ea5a94")
    for name, colours, line, r in (
        ("XCUI07_01", passed, GOLD_LINE, 21),
        ("XCUI07_03", passed, GOLD_LINE, 25),
        ("XCUI07_17", reached, LOTUS_LINE, 21),
        ("XCUI07_18", reached, LOTUS_LINE, 25),
    ):
        frame(name, r * 2 + 6, *float_node(colours, line, r), high=r * 2 - 4)
    for name, r in (("Level_closed", 21), ("Level_closed_big", 25)):
        frame(
            name,
            r * 2 + 6,
            *float_node(("#c9d6da", "#9fb2ba", "#7d929d"), STONE_LINE, r, STONY, STONE_LINE),
            group(*lock(), y=-6, scale=0.52),
            high=r * 2 - 4,
        )
    for i in (5, 6, 7):
        frame(f"XCUI07_0{i}", 32, *star(22))
    frame("Boat", 64, group(*boat(), y=8), high=62)
    save("Friend_rim", 54, 54, disc(27, 27, 25.9, PAPER, TEAK_LINE, 2.2))
    save("Map_plaque", 190, 84, box(2, 2, 186, 80, 18, TEAK, TEAK_LINE, 2.4), box(9, 9, 172, 66, 12, PAPER, GOLD_DARK, 2.4))
    save("Gate", 320, 146, group(*gate(), y=11))
