"""What lies on the board besides the animals: plates, rim, the marks of special pieces, and the layers on cells.

Like the animals, things are drawn around (0, 0) in a grid with two units a point: a cell is 74 wide.
"""
import math

from animals import RESTING, eyes
from hand import *
from logo import petal

ICE_LINE = "#2c6ba6"
# Light, base, shade, line of the six colours, in the order of the animals.
COLOURS = (
    ("#a8e4ff", "#4db4f5", "#2c8ae0", "#17407f"),
    ("#ffc163", "#ff8f1f", "#ec6a10", "#7c2d0c"),
    ("#fff59a", "#ffd61f", "#f2a90e", "#7d4a05"),
    ("#c8f88a", "#6fd23c", "#2f9e3a", "#14532c"),
    ("#ffffff", "#fff6ea", "#d9c8d4", "#4b3350"),
    ("#dcb0ff", "#a55cf0", "#8038d4", "#46207f"),
)


def frame(name, size, *shapes, high=None):
    """Saves shapes drawn around (0, 0) at two units a point."""
    high = high or size
    save(name, size, high, group(*shapes, x=size / 2, y=high / 2, scale=0.5))


# Plates and rim


def plate(top, low, edge):
    return [
        box(0, 0, 37, 37, 0, low),
        box(1, 1, 35, 35, 6, down((0, top), (1, low))),
        path("M3 8 Q3 3 8 3 L29 3", line=edge, width=1.1, opacity=0.5),
    ]


def rim():
    """The section of the rim is the same on both sides, for one bar serves two edges. Corners are named as their cell sees them."""
    rail = (
        (0, TEAK_LINE),
        (0.16, TEAK_LINE),
        (0.2, GOLD_DARK),
        (0.42, GOLD_LIGHT),
        (0.58, GOLD_LIGHT),
        (0.8, GOLD_DARK),
        (0.84, TEAK_LINE),
        (1, TEAK_LINE),
    )
    save("Rim_level", 37, 5, box(0, 0, 37, 5, 0, down(*rail)))
    save("Rim_upright", 5, 37, box(0, 0, 5, 37, 0, across(*rail)))

    def bend(x, y):
        """A quarter of a ring around one corner of the picture."""
        return disc(x, y, 5, around(*rail))

    for up, level in ((True, "upper"), (False, "lower")):
        for right, side in ((True, "right"), (False, "left")):
            save(f"Rim_outer_{level}_{side}", 5, 5, bend(0 if right else 5, 5 if up else 0))
            save(f"Rim_inner_{level}_{side}", 5, 5, box(0, 0, 5, 5, 0, TEAK_LINE), bend(0 if right else 5, 0 if up else 5))


# Special pieces


def stripe():
    """White bands over brow and chin, and an arrow at each end. Their deep edge shows them on yellow and orange
    fur as well. Turned by 90 degrees it marks a column."""
    edge, band = "#23306e", down((0, WHITE), (0.6, WHITE), (1, "#c8ecff"))
    arrow = "M-40 0 L-28 -12 L-28 12 Z"
    return [
        *(path(f"M-30 {s * 18} Q0 {s * 30} 30 {s * 18} Q0 {s * 13} -30 {s * 18} Z", band, edge, 1.8) for s in (-1, 1)),
        both(arrow, band, edge, 2.6),
    ]


def wreath():
    """A lotus wreath around the animal; its middle stays free."""
    leaves = "".join(group(path("M-9 -30 Q0 -47 9 -30 Z", LEAFY, LEAF_LINE, 2), turn=a) for a in range(18, 360, 36))
    petals = "".join(
        group(
            path(
                "M-10 -31 C-11 -37 -5 -41 0 -43 C5 -41 11 -37 10 -31 Q0 -28 -10 -31 Z",
                down((0, "#fff0f6"), (0.6, LOTUS), (1, LOTUS_DARK)),
                LOTUS_LINE,
                2,
            ),
            turn=a,
        )
        for a in range(0, 360, 36)
    )
    return [leaves, petals]


def rainbow_lotus():
    """The lotus of all six colours."""

    def ring(length, wide, start, step=60, shift=0):
        return "".join(
            group(
                path(
                    f"M0 -6 C{-wide} {-length * 0.4:.0f} {-wide} {-length * 0.75:.0f} 0 {-length} C{wide} {-length * 0.75:.0f} {wide} {-length * 0.4:.0f} 0 -6 Z",
                    down((0, COLOURS[(i + shift) % 6][0]), (0.5, COLOURS[(i + shift) % 6][1]), (1, COLOURS[(i + shift) % 6][2])),
                    "#5a2470",
                    2.4,
                ),
                turn=start + i * step,
            )
            for i in range(6)
        )

    heart = "".join(disc(7.5 * math.cos(a), 7.5 * math.sin(a), 1.7, GOLD_LINE) for a in (i * math.pi / 3 for i in range(6)))
    return [
        disc(0, 0, 40, glow("#fff6c8", 0.9)),
        ring(38, 15, 30, shift=3),
        ring(34, 13, 0),
        disc(0, 0, 12, lit("#fffbd8", "#ffd84a", "#f5a01c"), GOLD_LINE, 2.4),
        heart,
        disc(0, 0, 1.9, GOLD_LINE),
        oval(-4, -5, 3.4, 2, WHITE, opacity=0.8, turn=-35),
    ]


# Layers on cells


def ice(hits):
    """A block of ice; each further hit that it takes shows as one more thing to break."""
    tones = [
        ("#f2fdff", "#c4ecfb", "#92d2f2"),
        ("#e6faff", "#a3defa", "#6dbcec"),
        ("#d9f5ff", "#86cff7", "#4fa6e4"),
        ("#c5ecff", "#69bbf2", "#3a8fd8"),
        ("#b0dfff", "#4ea2ea", "#2b74c6"),
    ][hits - 1]
    block = [
        box(-34, -32, 68, 66, 13, lit(*tones), ICE_LINE, 4),
        box(-25, -23, 50, 47, 9, WHITE, opacity=0.22),
        path("M-24 -8 L-8 -23 M-24 4 L4 -23", line=WHITE, width=4, opacity=0.7),
    ]
    if hits == 1:
        block.append(
            path("M-6 -30 L2 -14 L-8 -4 L6 8 L-2 20 L4 32 M6 8 L20 4 L32 12 M-8 -4 L-22 2", line=ICE_LINE, width=2.6)
            + path("M-4 -28 L4 -14 L-6 -4 L8 8", line=WHITE, width=1.6)
        )
    if hits >= 3:
        block.append(
            path(
                "M-35 -18 C-38 -36 -22 -38 -12 -36 C0 -40 14 -38 22 -36 C36 -38 38 -24 35 -18 C34 -10 26 -10 24 -18"
                " C20 -12 14 -12 12 -18 C8 -6 -2 -6 -4 -18 C-8 -12 -16 -12 -18 -18 C-22 -4 -34 -6 -35 -18 Z",
                down((0, WHITE), (1, "#dff2ff")),
                ICE_LINE,
                2.6,
            )
        )
    if hits >= 4:
        block.append(path("M-30 34 L-26 14 L-20 30 L-14 20 L-8 34 Z M30 34 L26 14 L20 30 L14 20 L8 34 Z", "#eafaff", ICE_LINE, 2.2))
    if hits == 5:
        block.append(
            "".join(
                group(path("M0 0 L0 -15 M0 -9 L-4.5 -13 M0 -9 L4.5 -13", line=WHITE, width=3.4), y=10, turn=a) for a in range(0, 360, 60)
            )
        )
    return block


def crate(hits):
    """A teak crate that takes three hits."""
    planks = path("M-22 -12 L22 -12 M-22 1 L22 1 M-22 14 L22 14", line=TEAK_LINE, width=2.2, opacity=0.8)
    whole = [
        box(-34, -32, 68, 66, 8, "#7a4523", TEAK_LINE, 4),
        planks,
        path("M-22 -20 L-12 -20 L22 22 L12 22 Z", "#b87a42", TEAK_LINE, 2),
        box(-34, -32, 68, 12, 5, WOODEN, TEAK_LINE, 2.4),
        box(-34, 22, 68, 12, 5, WOODEN, TEAK_LINE, 2.4),
        box(-34, -32, 12, 66, 5, WOODEN, TEAK_LINE, 2.4),
        box(22, -32, 12, 66, 5, WOODEN, TEAK_LINE, 2.4),
        path("M-28 -29 L28 -29", line="#f0c48a", width=2, opacity=0.7),
        "".join(disc(x, y, 2.4, GOLD_LIGHT, TEAK_LINE, 1) for x in (-28, 28) for y in (-26, 28)),
    ]
    crack = path("M-10 -33 L-4 -20 L-12 -12 L-2 -2 L-8 8", line="#2e140a", width=3.4)
    if hits == 3:
        whole.append(
            path("M-34 -5 L34 -5 L34 6 L-34 6 Z", GOLDEN, GOLD_LINE, 2.4)
            + disc(0, 0.5, 9, GOLDEN, GOLD_LINE, 2.6)
            + path("M0 -5 C-6 0 -4 5 0 6 C4 5 6 0 0 -5 Z", LOTUS, LOTUS_LINE, 1.4)
        )
    if hits == 2:
        whole.append(crack + path("M34 4 L20 8 L14 20 L2 24", line="#2e140a", width=3))
    if hits == 1:
        return [
            path("M-34 34 L-34 -8 L-24 -20 L-12 -8 L-4 -26 L8 -12 L14 -30 L34 -14 L34 34 Z", "#7a4523", TEAK_LINE, 4),
            planks.replace("M-22 -12 L22 -12 ", ""),
            path("M-34 34 L-34 -8 L-29 -14 L-22 -6 L-22 34 Z M22 34 L22 -20 L34 -14 L34 34 Z", WOODEN, TEAK_LINE, 2.4),
            box(-34, 22, 68, 12, 5, WOODEN, TEAK_LINE, 2.4),
            crack,
        ]
    return whole


MUD = (("#d9b98a", "#c39a66"), ("#c59a66", "#a97a48"), ("#ad7f4c", "#8c5f34"), ("#936539", "#724825"), ("#774c29", "#573318"))


def silt(layers, reach=35, corner=14):
    """The thicker, the darker and the higher its edge."""
    look = []
    for i in range(layers):
        edge = reach - i * 2.4
        look.append(box(-edge, -edge, 2 * edge, 2 * edge, corner, down((0, MUD[i][0]), (1, MUD[i][1])), "#5a3a1e" if i else None, 1.2))
    return look


def mud(layers):
    """Silt on the cell's floor that has to be cleared."""
    look = [box(-37, -37, 74, 74, 4, MUD[0][1]), *silt(layers)]
    look.append(
        path(
            "M-26 -24 Q-18 -29 -10 -25 M14 26 Q20 22 27 25 M-27 18 Q-22 14 -18 18 M18 -26 Q24 -24 26 -18",
            line="#fff0cc",
            width=2.4,
            opacity=0.45,
        )
    )
    if layers >= 4:
        look.append(
            "".join(
                path(f"M{x} {y} Q{x - 5} {y - 5} {x - 4} {y - 10} M{x} {y} Q{x + 4} {y - 6} {x + 5} {y - 9}", line=LEAF_LIGHT, width=2.6)
                for x, y in ((-25, -16), (25, -17), (-24, 28), (25, 29))
            )
        )
    return look


def mud_goal():
    return [group(*mud(2), scale=0.92), box(-35, -35, 70, 70, 12, line="#7a5230", width=4.5)]


def mud_on_road(layers):
    """A heap on a moving road, which shows its rails and arrows around it."""
    return [*silt(layers, 31, 22), box(-31, -31, 62, 62, 22, line="#5a3a1e", width=2.4)]


def flake(r, colour, width):
    arm = path(f"M0 0 L0 {-r} M{-r * 0.26:.1f} {-r * 0.82:.1f} L0 {-r * 0.56:.1f} L{r * 0.26:.1f} {-r * 0.82:.1f}", line=colour, width=width)
    return "".join(group(arm, turn=turn) for turn in range(0, 360, 60))


def frost():
    """A frozen floor. The animal on it hides the great flake and leaves the small ones in sight."""
    return [
        box(-37, -37, 74, 74, 4, "#5fb4e4"),
        box(-34, -34, 68, 68, 12, down((0, "#d2f3ff"), (1, "#94d6f6"))),
        flake(25, "#2f7cc8", 5),
        *(group(flake(7, "#2f7cc8", 1.8), x=x, y=y) for x in (-26, 26) for y in (-26, 26)),
    ]


def freeze_front():
    """A glaze of ice over an animal that can still be seen and matched."""
    return [
        box(-36, -36, 72, 72, 14, down((0, "#dff8ff", 0.5), (0.5, "#a9e2fb", 0.22), (1, "#7cc6f0", 0.5))),
        path("M-36 -20 Q-36 -36 -20 -36 L20 -36 Q36 -36 36 -20 L36 20 Q36 36 20 36 L-20 36 Q-36 36 -36 20 Z", line="#4a98cf", width=3.6),
        path("M-33 -20 Q-33 -33 -20 -33 L20 -33 Q33 -33 33 -20 L33 20 Q33 33 20 33 L-20 33 Q-33 33 -33 20 Z", line="#eefcff", width=3),
        path(
            "M-33 -6 L-33 -20 Q-33 -33 -20 -33 L-2 -33 L-12 -26 L-16 -18 L-24 -16 L-27 -8 Z M33 8 L33 20 Q33 33 20 33 L4 33 L13 27 L16 19 L25 16 L28 9 Z",
            WHITE,
            opacity=0.85,
        ),
        path("M8 -30 L24 -14 M16 -30 L27 -19", line=WHITE, width=3, opacity=0.85),
    ]


def bamboo_rail(y, w=80, tone=("#e9f0a0", "#a9c858", "#6c9234"), line="#46611f"):
    return box(-w / 2, y - 5, w, 10, 5, down((0, tone[0]), (0.5, tone[1]), (1, tone[2])), line, 2) + "".join(
        path(f"M{x} {y - 4.4} L{x} {y + 4.4}", line=line, width=1.8) for x in (-w * 0.3, 0, w * 0.3)
    )


def fence(hits):
    """A bamboo fence along a cell's edge: rails first, then ropes, then gold caps."""
    rails = [bamboo_rail(0)] if hits == 1 else [bamboo_rail(-5.5), bamboo_rail(5.5)]
    if hits >= 3:
        rails += [box(x - 4, -12, 8, 24, 3, "#e2554f", "#7d1a3a", 2) for x in (-22, 22)]
    if hits >= 4:
        rails.append(box(-5, -13, 10, 26, 3, "#e2554f", "#7d1a3a", 2))
    if hits == 5:
        rails += [box(x - 5, -13, 10, 26, 4, GOLDEN, GOLD_LINE, 2) for x in (-37, 37)]
    return rails


def stone_wall():
    """A fence that nothing breaks."""
    stone = STONY
    return [box(x, -8, w, 16, 6, stone, STONE_LINE, 2.4) for x, w in ((-41, 25), (-17, 20), (2, 18), (19, 22))]


def krathong():
    """A little float of banana leaf with flowers and a candle, to be brought down to the river."""
    leaf = LEAFY
    return [
        disc(0, -20, 26, glow("#ffe08a", 0.9)),
        "".join(
            group(path("M-8 2 L0 -20 L8 2 Z", leaf, LEAF_LINE, 2.2), x=x, y=8 - abs(x) * 0.12, turn=x * 1.5)
            for x in (-28, 28, -18, 18, -7, 7)
        ),
        "".join(group(petal(22, 7, a, width=2), y=4) for a in (-58, 58, -32, 32, 0)),
        box(-3.4, -26, 6.8, 24, 2, down((0, "#fffbe8"), (1, "#ffe0a0")), GOLD_LINE, 1.8),
        path("M0 -40 C7 -33 6 -27 0 -26 C-6 -27 -7 -33 0 -40 Z", down((0, "#fff6b0"), (0.6, "#ffb52e"), (1, "#f2622a")), "#b5441a", 1.6),
        path("M-34 6 Q0 18 34 6 Q32 30 14 32 L-14 32 Q-32 30 -34 6 Z", leaf, LEAF_LINE, 3.4),
        "".join(
            path(f"M{x} {12 - abs(x) * 0.1:.0f} L{x + 6} 20 L{x + 12} {12 - abs(x + 12) * 0.1:.0f}", line=LEAF_LINE, width=2)
            for x in (-30, -18, -6, 6, 18)
        ),
        "".join(disc(x, 25 - abs(x) * 0.06, 3.2, LOTUS_LIGHT, LOTUS_LINE, 1.4) for x in (-18, -6, 6, 18)),
    ]


def exit_mark():
    """Where floats leave the board: a lily pad with arrows that point down."""
    arrow = "M-14 {0} L0 {1} L14 {0} L14 {2} L0 {3} L-14 {2} Z"
    return [oval(0, 4, 38, 12, LEAFY, LEAF_LINE, 2.4)] + [
        path(arrow.format(y, y + 10, y + 7, y + 17), down((0, GOLD_LIGHT), (1, GOLD)), GOLD_LINE, 2) for y in (-18, -6)
    ]


def whirl(light, deep):
    """A whirl in the water: pieces leave in one and come back in the other."""
    return [
        oval(0, 0, 38, 15, deep, WHITE, 2.4),
        oval(0, 0, 28, 10, light, opacity=0.7),
        oval(0, 1, 17, 6, deep),
        oval(0, 1.5, 8, 3, "#12304a"),
        path("M-30 -4 Q-16 -13 4 -11 M30 5 Q14 13 -6 11 M-16 3 Q-8 8 4 6", line=WHITE, width=2.2, opacity=0.85),
    ]


def frog(body, belly, line, spots=None):
    """A crouching hopper with eyes on top of its head."""
    skin = lit(*body)
    return [
        both("M-14 20 C-30 8 -38 20 -35 30 C-30 35 -18 34 -12 30 Z", skin, line, 3.6),
        "".join(disc(s * 15, -21, 12, skin, line, 4) for s in (-1, 1)),
        path("M0 -20 C20 -22 30 -6 28 10 C26 26 14 32 0 32 C-14 32 -26 26 -28 10 C-30 -6 -20 -22 0 -20 Z", skin, line, 4),
        path("M0 6 C12 6 18 14 16 22 C12 30 -12 30 -16 22 C-18 14 -12 6 0 6 Z", belly),
        "" if not spots else disc(-19, 4, 4, spots) + disc(20, 0, 5, spots) + disc(22, 12, 2.6, spots) + disc(0, -14, 4, spots),
        eyes(RESTING, 15, -22, 7.5, line),
        path("M-13 1 Q0 10 13 1", line=line, width=3),
        both("M-9 30 L-9 22 M-14 31 L-16 25", line=line, width=2.4),
    ]


def crystal():
    line = "#1b5c74"
    return [
        path("M-14 -34 L12 -34 L30 -12 L4 34 L-6 34 L-31 -12 Z", lit("#eafffb", "#7fe8dc", "#33b3bd"), line, 4),
        path("M-31 -12 L30 -12 M-14 -34 L-11 -12 L-1 34 M12 -34 L11 -12 L0 34", line=line, width=1.8, opacity=0.7),
        path("M-13 -31 L-27 -13 L-13 -13 Z", WHITE, opacity=0.7),
        path("M-9 -10 L8 -10 L-1 22 Z", WHITE, opacity=0.28),
    ]


def any_animal(**place):
    """Where every animal will do, a goal's icon shows a plain ball: an elephant would be taken at its word."""
    return group(disc(0, 0, 31, lit("#7f9cc8", "#44609c", "#324a80"), "#1a2458", 3.4), **place)


def cleared_cells():
    """A patch of the board with a cross of cells blown clear: a pair of special pieces counts the cells that it clears."""
    cells = [
        box(col * 22 - 10, row * 22 - 21, 20, 20, 4, down((0, "#fffbd0"), (1, GOLD)) if col * row == 0 else "#3d87a0")
        for row in (-1, 0, 1)
        for col in (-1, 0, 1)
    ]
    return [box(-35, -45, 70, 69, 7, RIVER_LINE), *cells]


def goals():
    """What a level may ask for, as it stands on the goal plate: each must be known at a glance, and small."""
    ice = [box(-36, -36, 72, 72, 14, down((0, "#d5f4ff"), (1, "#8ecdf0")), "#4a98cf", 2)]
    rails = [group(*fence(1), y=y, scale=0.95) for y in (-24, 0, 24)]
    posts = [group(*fence(1), x=x, turn=90, scale=0.95) for x in (-24, 0, 24)]
    striped = [any_animal(), path("M-18 -17 L18 -17 M-20 0 L20 0 M-18 17 L18 17", line=WHITE, width=7), stripe()[-1]]
    wreathed = [*wreath(), any_animal(scale=0.96)]
    frame("Goal_stripe", 42, *striped)
    frame("Goal_wrapped", 46, *wreathed)
    for name, partner in (("wrapped", wreathed), ("rainbow", rainbow_lotus())):
        frame(f"Goal_stripe_{name}", 46, *cleared_cells(), group(*partner, x=21, y=21, scale=0.56), group(*striped, x=-21, y=21, scale=0.6))
    frame("Goal_frozen", 38, *ice, any_animal(scale=0.78), *freeze_front())
    frame("Goal_mud", 38, *mud_goal())
    frame("Demand_49", 40, *frost(), box(-36, -36, 72, 72, 10, line=ICE_LINE, width=5))
    frame("Goal_rails", 42, *rails)
    frame("Goal_posts", 42, *posts)


def draw():
    goals()
    save("Cell_light", 37, 37, *plate("#3d87a0", "#347a94", "#a5e2ee"))
    save("Cell_dark", 37, 37, *plate("#33758f", "#2b6a84", "#8fd0e0"))
    rim()
    frame("Stripe", 42, *stripe())
    frame("Wreath", 48, *wreath())
    frame("Rainbow_lotus", 42, *rainbow_lotus())
    for hits in range(1, 6):
        frame(f"Ice_{hits}", 38, *ice(hits))
        # A little wider than its cell, so that no seam opens where the window's cells aren't whole pixels.
        save(f"Mud_{hits}", 37.4, 37.4, box(0, 0, 37.4, 37.4, 0, MUD[0][1]), group(*mud(hits), x=18.7, y=18.7, scale=0.5))
        frame(f"Mud_on_road_{hits}", 37, *mud_on_road(hits))
        frame(f"Fence_{hits}", 44, *fence(hits), high=16)
    for hits in range(1, 4):
        frame(f"Crate_{hits}", 38, *crate(hits))
    save("Frost", 37, 37, box(0, 0, 37, 37, 0, "#5fb4e4"), group(*frost(), x=18.5, y=18.5, scale=0.5))
    frame("Freeze_back", 38, box(-36, -36, 72, 72, 14, down((0, "#d5f4ff"), (1, "#8ecdf0")), "#4a98cf", 2))
    frame("Freeze_front", 38, *freeze_front())
    frame("Fence_stone", 44, *stone_wall(), high=12)
    frame("Fence_post", 14, disc(0, 1, 11, STONY, STONE_LINE, 2.4), disc(-2, -2, 5, STONE_LIGHT, opacity=0.8))
    frame("Krathong", 42, *krathong())
    frame("Exit", 42, *exit_mark(), high=24)
    frame("Portal_in", 42, *whirl("#8fe8ff", "#2f86d6"), high=20)
    frame("Portal_out", 42, *whirl("#ffd0ea", "#d6569a"), high=20)
    frame("Crystal", 38, *crystal())
