"""Light, splinters and puffs. What is white here may be tinted by the game in the colour that it needs."""
import math
import random

from board import COLOURS
from hand import *
from items import sparkle, star


def rays(r, count, wide):
    """Beams of light from one point, fading outwards."""
    beams = ""
    for i in range(count):
        a, b = i * 2 * math.pi / count, (i * 2 + wide) * math.pi / count
        beams += f"M0 0 L{r * math.cos(a):.1f} {r * math.sin(a):.1f} L{r * math.cos(b):.1f} {r * math.sin(b):.1f} Z "
    return path(beams, around((0, "#fff6c0", 0.95), (0.5, "#ffe98a", 0.45), (1, "#ffe98a", 0)))


def puff():
    chance = random.Random(4)
    return [
        disc(
            20 + 9 * math.cos(a),
            20 + 9 * math.sin(a),
            chance.uniform(6, 9),
            around((0, WHITE, 0.95), (0.7, WHITE, 0.8), (1, "#dfeaf2", 0.5)),
        )
        for a in (i * math.pi / 3.5 for i in range(7))
    ] + [disc(20, 20, 9, WHITE)]


def comet():
    """A falling star; it flies to the lower left."""
    return [
        path("M96 4 L30 34 L20 52 L36 62 L56 52 Z", across((0, "#ffd45a", 0.95), (0.5, "#ff9a4a", 0.6), (1, "#ff7a8a", 0))),
        path("M86 12 L30 40 L30 50 L46 52 Z", across((0, WHITE, 0.95), (1, "#fff0a0", 0))),
        disc(30, 50, 24, glow("#fff0a0", 0.9)),
        group(*star(12), x=30, y=50, turn=-15),
    ]


def draw():
    save("Fx_glow", 64, 64, disc(32, 32, 32, glow(WHITE)))
    save("Fx_rays", 220, 220, group(rays(110, 12, 0.8), x=110, y=110))
    save("Fx_ring", 80, 80, disc(40, 40, 34, line=WHITE, width=9, opacity=0.25), disc(40, 40, 34, line=WHITE, width=4))
    save("Fx_sparkle", 24, 24, disc(12, 12, 11, glow(WHITE, 0.6)), sparkle(12, 12, 11))
    save("Fx_star", 16, 16, group(*star(5.5), x=8, y=8.4))
    save("Fx_dot", 8, 8, disc(4, 4, 3.6, WHITE))
    save("Fx_puff", 40, 40, *puff())
    save("Fx_comet", 100, 76, *comet())
    save("Fx_beam", 100, 16, box(0, 1, 100, 14, 7, down((0, WHITE, 0), (0.5, "#fff3a8", 0.8), (1, WHITE, 0))), box(0, 6, 100, 4, 2, WHITE))
    save("Fx_beam_end", 28, 28, disc(14, 14, 14, glow("#fff0a0")), disc(14, 14, 5, WHITE))
    fade = across((0, WHITE, 0), (0.12, WHITE, 0.9), (0.5, WHITE), (0.88, WHITE, 0.9), (1, WHITE, 0))
    warm = across((0, "#ffe27a", 0), (0.2, "#ffe27a", 0.55), (0.8, "#ffe27a", 0.55), (1, "#ffe27a", 0))
    save("Fx_sweep", 320, 40, path("M0 20 Q160 -16 320 20 Q160 56 0 20 Z", warm), path("M0 20 Q160 4 320 20 Q160 36 0 20 Z", fade))
    save(
        "Fx_burst",
        130,
        130,
        disc(65, 65, 64, glow("#fff1a8")),
        group(rays(62, 9, 0.9), x=65, y=65),
        disc(65, 65, 24, around((0, WHITE), (0.6, WHITE, 0.9), (1, WHITE, 0))),
    )
    # Each stretch fades out over the next one, which fades in there: so the light around the board has no joints.
    def stretch(opacity):
        return across((0, "#fff3b8", 0), (0.245, "#fff3b8", opacity), (0.755, "#fff3b8", opacity), (1, "#fff3b8", 0))

    save("Fx_edge", 49, 14, *[box(0, y, 49, 14 - 2 * y, 0, stretch(0.16)) for y in range(6)], box(0, 5.5, 49, 3, 0, stretch(0.9)))
    for i, (light, base, shade, line) in enumerate(COLOURS, 1):
        save(f"Fx_petal_{i}", 16, 11, path("M1 7 C4 0 11 -1 15 4 C13 10 5 11 1 7 Z", down((0, light), (1, base)), line, 0.9))
    shard = "M2 9 L8 1 L14 5 L11 14 L4 13 Z"
    for name, colours, line in (
        ("ice", ("#f2fdff", "#a3defa", "#5fb0e6"), "#2c6ba6"),
        ("wood", (TEAK_LIGHT, TEAK, TEAK_DARK), TEAK_LINE),
        ("mud", ("#c59a66", "#936539", "#6b4424"), "#3d2412"),
        ("stone", ("#dbe4e4", "#a9b4b8", "#7c8a92"), "#47545e"),
    ):
        save(f"Fx_shard_{name}", 16, 16, path(shard, lit(*colours), line, 1.2))
        save(f"Fx_splinter_{name}", 18, 8, path("M1 4 L12 1 L17 3 L8 7 Z", lit(*colours), line, 1))
    save("Fx_leaf", 18, 10, path("M1 6 C5 0 13 0 17 4 C13 10 5 10 1 6 Z M3 6 L13 4.6", LEAFY, LEAF_LINE, 1))
    save(
        "Fx_drop", 10, 14, path("M5 1 C8 6 9 8 9 9.4 A4 4 0 0 1 1 9.4 C1 8 2 6 5 1 Z", lit("#e8fdff", "#7fdcf2", "#35a5d6"), "#1d6a96", 0.9)
    )
    save(
        "Fx_splash",
        60,
        26,
        path(
            "M4 20 Q30 8 56 20 Q30 30 4 20 Z M14 18 Q12 8 6 5 Q16 6 20 15 M46 18 Q48 8 54 5 Q44 6 40 15 M28 14 Q26 6 30 1 Q34 6 32 14",
            "#d8f8ff",
            "#5fc0dc",
            1.2,
            opacity=0.9,
        ),
    )
    save("Fx_confetti", 10, 7, box(0.5, 0.5, 9, 6, 1.4, WHITE))
