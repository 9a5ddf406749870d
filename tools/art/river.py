"""The river garden behind every screen: sky, limestone hills, water and lotuses, in the light of three hours.

All layers share one canvas of 400 x 580 points, 40 wider and 50 taller on each side than the screen of 320 x 480,
and sky and water reach REACH further, for screens as tall as 20:9. The shore lies at SHORE.
Layers are cut to what they show.
"""
import random
from dataclasses import dataclass

from hand import *
from logo import lotus

W, H, SHORE = 400, 580, 335
REACH = 70


@dataclass
class Light:
    """One hour of the day, as colours."""

    sky: tuple  # from the zenith to the horizon
    sun: str
    cloud: str
    hills: tuple  # far, middle, near: each (light side, rock, bushes)
    mist: str
    water: tuple  # from the far shore to the near one
    gleam: str
    pad: tuple  # lotus leaves: light, base, shade, line
    flower: tuple  # lotus petals: light, base, shade
    flower_line: str


DAWN = Light(
    sky=("#7f9be6", "#c3aee6", "#ffbfc0", "#ffe2b0"),
    sun="#fff6cf",
    cloud="#fff0ea",
    hills=(("#dcc3e6", "#c4aedd", "#b3a6d6"), ("#b9a9d8", "#8f94c8", "#7590bd"), ("#9ab6c2", "#6592a8", "#3f8388")),
    mist="#ffe9d6",
    water=("#ffdcb8", "#c9c6d6", "#5fb0c0", "#2a86a0"),
    gleam="#fff8dc",
    pad=("#a5e08a", "#55b577", "#2f8f6c", "#1d6058"),
    flower=("#ffeaf1", "#ff9fc4", "#f0609a"),
    flower_line="#a12c63",
)
EVENING = Light(
    sky=("#161c52", "#3d3283", "#a8508f", "#ff9d6c"),
    sun="#ffd48a",
    cloud="#d9739a",
    hills=(("#a2608f", "#8a5590", "#74508e"), ("#6a4f8e", "#4c4382", "#3d4080"), ("#454a80", "#2c3a6c", "#1f3a62")),
    mist="#ff9f7f",
    water=("#f59a78", "#8f548e", "#3a3a82", "#141f52"),
    gleam="#ffd28a",
    pad=("#4fa08c", "#2a6c74", "#1d4f66", "#10274a"),
    flower=("#ffd9e6", "#f07fb4", "#b0458f"),
    flower_line="#5c1f5c",
)
DAY = Light(
    sky=("#56bdf0", "#8fd8f5", "#c6eff5", "#eafbee"),
    sun="#fffbe0",
    cloud="#ffffff",
    hills=(("#c3e6ea", "#a9d6df", "#98cdd2"), ("#a6d8c8", "#7dbfb8", "#5fae98"), ("#93cf94", "#63a988", "#3f9560")),
    mist="#f2fff4",
    water=("#b9eee6", "#6fd0d0", "#35a9b9", "#1c84a0"),
    gleam="#ffffff",
    pad=("#b0e878", "#5cc064", "#359858", "#1d6a48"),
    flower=("#ffeef4", "#ffa6c8", "#f2689f"),
    flower_line="#a83268",
)


def save_scene(name, *shapes):
    """A whole scene, with what lies above and below the canvas."""
    save(name, W, H + 2 * REACH, group(*shapes, y=REACH))


def steps(colours):
    return down(*[(i / (len(colours) - 1), colour) for i, colour in enumerate(colours)])


def cloud(x, y, w, colour, opacity):
    """A long cloud, puffed up on its upper side, that melts into the sky below."""
    h = w * 0.13
    return path(
        f"M{x - w / 2:.0f} {y} C{x - w * 0.46:.0f} {y - h:.0f} {x - w * 0.3:.0f} {y - h:.0f} {x - w * 0.24:.0f} {y - h:.0f}"
        f" C{x - w * 0.18:.0f} {y - h * 2.3:.0f} {x + w * 0.04:.0f} {y - h * 2.3:.0f} {x + w * 0.08:.0f} {y - h * 1.2:.0f}"
        f" C{x + w * 0.18:.0f} {y - h * 1.8:.0f} {x + w * 0.32:.0f} {y - h * 1.3:.0f} {x + w * 0.33:.0f} {y - h * 0.6:.0f}"
        f" C{x + w * 0.42:.0f} {y - h * 0.8:.0f} {x + w * 0.5:.0f} {y - h * 0.3:.0f} {x + w / 2:.0f} {y} Z",
        down((0, colour, opacity), (0.45, colour, opacity * 0.8), (1, colour, 0)),
    )


def sky(light, sun_x, sun_y, stars=0):
    chance = random.Random(7)
    dots = "".join(
        disc(chance.randint(0, W), chance.randint(-REACH, 190), chance.choice((0.7, 1, 1.5)), WHITE, opacity=chance.choice((0.5, 0.75, 0.95)))
        for _ in range(stars)
    )
    clouds = "".join(
        cloud(*place, light.cloud, opacity)
        for *place, opacity in ((290, -4, 170, 0.25), (70, 70, 150, 0.35), (330, 112, 190, 0.4), (120, 182, 230, 0.4), (350, 215, 150, 0.5), (20, 238, 130, 0.5))
    )
    return [
        box(0, -REACH, W, REACH + 1, 0, light.sky[0]),
        box(0, 0, W, H, 0, steps(light.sky + (light.sky[-1],) * 2)),
        dots,
        disc(sun_x, sun_y, 190, glow(light.sun, 0.9)),
        disc(sun_x, sun_y, 30, light.sun, opacity=0.95),
        clouds,
    ]


def tower(x, foot, w, h, colours, lean=0.06, line=None):
    """One limestone hill: steep walls, a wooded head whose green hangs over the rock, light on its left flank."""
    light, rock, bush = colours

    def at(dx, up):
        return f"{x + w * dx:.1f} {foot - h * up:.1f}"

    crown = (
        f"Q{at(-0.36, 0.86)} {at(-0.2, 0.93)} Q{at(lean - 0.12, 1.03)} {at(lean + 0.04, 1)}"
        f" Q{at(0.2, 0.97)} {at(0.27, 0.87)} Q{at(0.4, 0.8)} {at(0.41, 0.62)}"
    )
    wall = f"M{at(-0.5, 0)} C{at(-0.44, 0.3)} {at(-0.46, 0.5)} {at(-0.4, 0.7)} {crown} C{at(0.44, 0.4)} {at(0.45, 0.2)} {at(0.5, 0)} Z"
    flank = (
        f"M{at(-0.43, 0.08)} Q{at(-0.4, 0.5)} {at(-0.34, 0.74)} L{at(-0.12, 0.72)} Q{at(-0.06, 0.5)} {at(-0.2, 0.4)}"
        f" Q{at(-0.12, 0.2)} {at(-0.3, 0.08)} Z"
    )
    green = (
        f"M{at(-0.43, 0.66)} {crown} Q{at(0.36, 0.5)} {at(0.29, 0.63)} Q{at(0.22, 0.56)} {at(0.17, 0.7)}"
        f" Q{at(0.08, 0.6)} {at(0.02, 0.74)} Q{at(-0.07, 0.64)} {at(-0.13, 0.78)} Q{at(-0.22, 0.6)} {at(-0.28, 0.72)} Q{at(-0.36, 0.54)} {at(-0.43, 0.66)} Z"
    )
    ledge = f"M{at(0.02, 0.36)} Q{at(0.12, 0.44)} {at(0.2, 0.36)} Q{at(0.3, 0.42)} {at(0.4, 0.3)} Q{at(0.2, 0.24)} {at(0.02, 0.36)} Z"
    return path(wall, rock) + path(flank, light) + path(green + " " + ledge, bush) + (path(wall, line=line, width=1.7) if line else "")


def temple(x, foot, scale, light):
    """The tip of a far temple: stacked roofs and a gold spire above the trees."""
    dark = light.hills[2][1]
    gold = across((0, GOLD_LIGHT), (0.5, GOLD), (1, GOLD_DARK))
    return group(
        path(
            "M0 -62 L1.6 -44 L4 -40 L4.6 -31 L8 -27 L10 -16 L14 -12 L16 0 L-16 0 L-14 -12 L-10 -16 L-8 -27 L-4.6 -31 L-4 -40 L-1.6 -44 Z",
            gold,
            light.hills[2][2],
            1,
        ),
        path("M-9 -16 L9 -16 M-6.6 -27 L6.6 -27 M-3.6 -37 L3.6 -37", line=GOLD_DARK, width=1.2),
        path("M-44 0 L-38 -12 Q-30 -15 -26 -27 Q-22 -15 -14 -12 L-10 0 Z", "#e2725f", dark, 1),
        path("M-39 -11 L-13 -11", line=GOLD, width=1.6),
        path("M-26 -27 L-26 -32", line=GOLD, width=1.4),
        x=x,
        y=foot,
        scale=scale,
    )


def trees(foot, crowns, colour, lift=0):
    """A line of tree crowns along the shore."""
    return "".join(disc(x, foot - h - lift, r, colour) for x, h, r in crowns) + box(0, foot - 9 - lift, W, 12 + lift, 0, colour)


def shore_crowns():
    """The trees along the far shore: place, height and size of each crown. The water mirrors them."""
    chance = random.Random(3)
    return [(x, chance.randint(4, 12), chance.randint(7, 13)) for x in range(-5, 410, 11)]


def hills(light):
    """The far shore, drawn with its foot at y = 175 of its own layer."""
    foot = 175
    far, middle, near = light.hills
    crowns = shore_crowns()
    return [
        "".join(tower(x, foot, w, h, far) for x, w, h in ((30, 70, 96), (92, 58, 128), (232, 52, 92), (300, 66, 140), (372, 74, 108))),
        box(0, foot - 70, W, 70, 0, down((0, light.mist, 0), (1, light.mist, 0.75))),
        "".join(tower(x, foot, w, h, middle) for x, w, h in ((58, 74, 92), (136, 46, 58), (268, 50, 66), (346, 76, 104))),
        box(0, foot - 46, W, 46, 0, down((0, light.mist, 0), (1, light.mist, 0.8))),
        temple(292, foot - 8, 0.95, light),
        "".join(tower(x, foot, w, h, near) for x, w, h in ((4, 84, 112), (398, 70, 86))),
        trees(foot, crowns[::2], near[1], 7),
        trees(foot, crowns, near[2]),
    ]


def ripple(x, y, w, colour, opacity):
    return path(
        f"M{x - w:.0f} {y} Q{x:.0f} {y - w * 0.09:.1f} {x + w:.0f} {y} Q{x:.0f} {y + w * 0.09:.1f} {x - w:.0f} {y} Z",
        colour,
        opacity=opacity,
    )


def water(light, sun_x):
    """The river from the far shore (y = 0 of its own layer) to the near edge."""
    chance = random.Random(11)
    near = light.hills[2][2]
    shade = down((0, near, 0.5), (0.4, near, 0.28), (1, near, 0))
    trees_below = path(  # one shape, so that crowns don't darken each other
        " ".join(f"M{x - r:.0f} {h} A{r} {r * 1.2:.0f} 0 1 0 {x + r:.0f} {h} A{r} {r * 1.2:.0f} 0 1 0 {x - r:.0f} {h} Z" for x, h, r in shore_crowns()),
        down((0, near, 0.5), (0.7, near, 0.42), (1, near, 0.15)),
    )
    bank = box(0, 0, W, 14, 0, down((0, near, 1), (0.25, near, 0.75), (1, near, 0)))
    mirror = "".join(
        path(
            f"M{x - w * 0.5} 0 L{x - w * 0.42} {h * 0.6} Q{x - w * 0.3} {h} {x} {h} Q{x + w * 0.3} {h} {x + w * 0.42} {h * 0.6} L{x + w * 0.5} 0 Z",
            shade,
        )
        for x, w, h in ((4, 84, 100), (58, 74, 84), (136, 46, 54), (268, 50, 60), (346, 76, 92), (398, 70, 80))
    )
    gleams = "".join(
        ripple(sun_x + chance.randint(-8, 8) * (1 + y / 90), y, 16 + y * 0.2 + chance.randint(0, 14), light.gleam, 0.75 - y / 420)
        for y in range(5, 200, 9)
    )
    waves = "".join(ripple(chance.randint(0, W), y, 14 + y * 0.16, light.gleam, 0.3) for y in range(12, 245 + REACH, 9) for _ in (0, 1))
    glints = "".join(ripple(chance.randint(0, W), y, chance.randint(8, 26), light.gleam, 0.55) for y in (3, 4, 5, 6, 8, 10) for _ in (0, 1, 2))
    deep = box(0, 249, W, REACH + 1, 0, light.water[-1])
    return [deep, box(0, 0, W, 250, 0, steps(light.water)), mirror, trees_below, bank, waves, gleams, glints]


def pad(x, y, r, light, turn=0):
    """A lotus leaf that lies on the water, notched, with its veins."""
    bright, base, shade, line = light.pad
    leaf = f"M{r * 0.12:.1f} {r * 0.05:.1f} L{r * 0.3:.1f} {r * 0.95:.1f} A{r} {r} 0 1 0 {-r * 0.06:.1f} {r * 0.998:.1f} Z"
    veins = " ".join(
        f"M0 0 L{r * dx:.1f} {r * dy:.1f}"
        for dx, dy in ((-0.8, 0.2), (-0.6, -0.5), (0, -0.85), (0.6, -0.5), (0.8, 0.2), (-0.5, 0.65), (0.55, 0.6))
    )
    return (
        oval(x, y + r * 0.1, r * 1.02, r * 0.42, line, opacity=0.35)
        + f'<g transform="translate({x} {y}) scale(1 0.4) rotate({turn})">'
        + path(leaf, lit(bright, base, shade), line, max(1.4, r * 0.05))
        + path(veins, line=bright, width=max(1.2, r * 0.04), opacity=0.7)
        + "</g>"
    )


def flower(x, y, size, light):
    return group(lotus(size, colours=light.flower, line=light.flower_line, width=max(1.2, size * 0.035)), x=x, y=y)


def bud(x, y, h, light, size=20):
    """A closed bud on a stem."""
    bright, base, shade, line = light.pad
    pale, pink, deep = light.flower
    return (
        path(f"M{x} {y} Q{x - 5} {y - h / 2} {x + 2} {y - h}", line=line, width=4.6)
        + path(f"M{x} {y} Q{x - 5} {y - h / 2} {x + 2} {y - h}", line=base, width=2.4)
        + group(
            path("M0 2 C-9 -2 -8 -14 0 -24 C8 -14 9 -2 0 2 Z", down((0, pale), (0.5, pink), (1, deep)), light.flower_line, 1.5)
            + path("M0 2 C-3 -5 -3 -13 0 -22", line=deep, width=1.1),
            x=x + 2,
            y=y - h,
            scale=size / 20,
        )
    )


def near(light):
    """The lotuses at our feet, 400 x 180; the middle stays low so that buttons can stand there."""
    return [
        pad(120, 92, 34, light, 40),
        pad(300, 84, 30, light, 120),
        pad(36, 74, 40, light, 10),
        pad(372, 66, 38, light, 70),
        bud(82, 92, 58, light),
        bud(336, 84, 44, light, 17),
        flower(34, 80, 46, light),
        flower(362, 76, 52, light),
        pad(210, 134, 46, light, 200),
        pad(88, 142, 58, light, 80),
        pad(318, 138, 62, light, 20),
        flower(104, 142, 34, light),
        flower(286, 134, 30, light),
        pad(8, 168, 70, light, 150),
        pad(200, 178, 62, light, 300),
        pad(396, 172, 72, light, 230),
        flower(384, 172, 60, light),
        bud(22, 170, 70, light, 26),
    ]


def lantern(lit_up):
    """A paper lantern with its cord and tassel. Its own glow is in the picture when it is lit."""
    paper = around_lamp("#fffbd0", "#ffc84a", "#f27a28") if lit_up else across((0, "#ffd9a8"), (0.4, "#ff9f6a"), (1, "#d85a48"))
    line = "#8c2f1c"
    return [
        disc(40, 50, 40, glow("#ffc860", 0.75)) if lit_up else "",
        path("M40 2 L40 26", line=TEAK_LINE, width=1.6),
        path("M40 76 L40 84", line="#c92f4c", width=2),
        path("M36.6 84 L43.4 84 L42.4 98 L37.6 98 Z", "#e8465a", "#7d1a3a", 1.2),
        path("M28 30 C14 36 14 66 28 72 L52 72 C66 66 66 36 52 30 Z", paper, line, 2),
        path("M33 30 C25 40 25 62 33 72 M40 30 L40 72 M47 30 C55 40 55 62 47 72", line=line, width=1.1, opacity=0.45),
        box(27, 26, 26, 6, 2.4, GOLD, GOLD_LINE, 1.4),
        box(27, 70, 26, 6, 2.4, GOLD, GOLD_LINE, 1.4),
        oval(25.6, 44, 2.6, 7, WHITE, opacity=0.5, turn=10),
    ]


def around_lamp(*colours):
    return around(*[(i / (len(colours) - 1), colour) for i, colour in enumerate(colours)], r=0.62)


def branch(light):
    """Bamboo leaves that hang in from the upper corner, 190 x 120; mirrored, it fits the other corner."""
    bright, base, shade, line = light.pad

    def leaf(x, y, turn, size, colour):
        return group(
            path("M0 0 C8 -7 26 -7 40 0 C26 6 8 6 0 0 Z", colour, line, 1.6) + path("M3 0 L34 0", line=bright, width=1, opacity=0.7),
            x=x,
            y=y,
            turn=turn,
            scale=size,
        )

    stem = "M-6 14 Q70 22 118 52 M40 20 Q70 44 78 78 M-6 40 Q20 50 34 84"
    return [path(stem, line=line, width=5), path(stem, line=base, width=2.6)] + [
        leaf(x, y, turn, size, colour)
        for x, y, turn, size, colour in (
            (116, 50, 38, 1.1, base),
            (108, 46, 8, 1.15, bright),
            (92, 38, 66, 1.0, shade),
            (84, 34, -14, 1.0, base),
            (78, 76, 62, 1.0, base),
            (77, 74, 104, 0.9, shade),
            (70, 56, 24, 0.9, bright),
            (60, 40, 112, 0.9, base),
            (50, 20, -24, 0.9, bright),
            (34, 82, 70, 1.0, base),
            (33, 80, 112, 0.8, bright),
            (22, 60, 20, 0.8, shade),
            (14, 14, 48, 0.9, base),
            (4, 42, 100, 0.9, shade),
        )
    ]


def wall():
    """One panel of a teak house wall, 96 x 480: as many stand beside the posts as a wide screen needs."""
    shapes = [box(0, 0, 96, 480, 0, "#5c341c")]
    for top, high in ((10, 84), (104, 272), (386, 84)):
        middle = top + high / 2
        shapes += [
            box(8, top, 80, high, 5, "#4a2916", "#351c0e", 2),
            box(15, top + 7, 66, high - 14, 3, down((0, "#6d4023"), (1, "#5c341c")), "#7d4c2a", 1),
            path(f"M48 {middle - 12} L57 {middle} L48 {middle + 12} L39 {middle} Z", "#96622c", "#351c0e", 1.2),
        ]
    return shapes


def draw():
    save("Fill_wall", 96, 480, *wall())
    for scene, light, sun, stars in (("Opening", DAWN, (206, 300), 0), ("Login", EVENING, (150, 318), 70)):
        save_scene(f"{scene}_sky", *sky(light, *sun, stars))
        save(f"{scene}_hills", W, 180, *hills(light))
        save(f"{scene}_water", W, 250 + REACH, *water(light, sun[0]))
        save(f"{scene}_lotus", W, 180, *near(light))
        save(f"{scene}_branch", 190, 124, *branch(light))
        save(f"{scene}_lantern", 80, 100, *lantern(scene == "Login"))
        for i, d in enumerate(("M1 8 C4 0 14 -1 19 4 C16 11 6 13 1 8 Z", "M1 3 C8 -1 17 3 19 10 C11 12 3 10 1 3 Z"), 1):
            save(f"{scene}_petal{i}", 20, 13, path(d, down((0, light.flower[0]), (1, light.flower[1])), light.flower_line, 0.9))
    fill = [
        box(0, 0, 22, 480, 0, across((0, TEAK_DARK), (0.3, TEAK_LIGHT), (0.6, TEAK), (1, TEAK_DARK))),
        path("M1 0 L1 480 M21 0 L21 480", line=TEAK_LINE, width=2),
        path("M6.5 0 L6.5 480", line="#f0c48a", width=1, opacity=0.5),
    ]
    for y in range(40, 480, 80):
        fill += [
            path(f"M0 {y - 13} L22 {y - 13} M0 {y + 13} L22 {y + 13}", line=TEAK_LINE, width=1.6),
            path(f"M11 {y - 9} L18 {y} L11 {y + 9} L4 {y} Z", GOLDEN, GOLD_LINE, 1.2),
        ]
    save("Fill", 22, 480, *fill)
