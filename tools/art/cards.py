"""Hero cards: eight friends of the river with their colours, their skills, and the frames that tell how rare a card is;
the pond where they are shown, and their treasury."""
import ui
from animals import ANIMALS, DELIGHTED, RESTING
from board import COLOURS, frame, rainbow_lotus, stripe, wreath
from effects import rays
from giants import wind_bag, wind_face
from hand import *
from items import crown, heart, power_magic, reshuffle, saucer, sparkle, star, wand
from logo import lotus
from mascot import portrait
from names import FACES
from river import EVENING, flower, pad, wall
from stars import far_stars
from wonders import pod

# What each friend wears or carries: (picture, x, y, size, turn), around the head in its own grid.
FINERY = (
    (crown(), 0, -35, 0.42, 0),
    ([lotus(26, width=1.8)], 20, -24, 1, 24),
    ([lotus(22, width=1.6)], -26, -22, 1, -30),
    (star(11), 0, -30, 1, 0),
    (crown(), 0, -30, 0.42, 0),
    ([lotus(26, width=1.8)], -20, -24, 1, -22),
)

# The colours of the five qualities: light, base, shade, line.
RARITY = (
    ("#ffffff", "#d5e0ea", "#9db0c4", "#46586e"),
    (GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE),
    COLOURS[0],
    COLOURS[5],
    (GOLD_LIGHT, GOLD, GOLD_DARK, GOLD_LINE),
)


def hero(number):
    """A friend's head around (0, 0), about 80 wide."""
    if number == 7:
        return group(portrait("happy", "laugh"), y=8, scale=0.8)
    if number == 8:
        return group(*pod(), y=6, scale=1.15)
    things, x, y, size, turn = FINERY[number - 1]
    return group(*ANIMALS["ABCDEF"[number - 1]](DELIGHTED if number % 2 else RESTING)) + group(*things, x=x, y=y, scale=size, turn=turn)


def field(number):
    """The two colours behind a friend."""
    return FACES[number - 1][1:] if number <= 6 else ("#bfeef2", "#35a9b9") if number == 7 else ("#ffd9e6", "#d65a96")


WIDE, HIGH = 400, 720  # a whole scene


def pond():
    """Night on the water; the card in the middle stands in the light."""
    shore = 372
    leaves = ((30, 392, 34), (372, 388, 38), (20, 640, 44), (150, 676, 40), (290, 650, 36), (384, 690, 46))
    return [
        box(0, 0, WIDE, shore, 0, down((0, "#10184a"), (0.55, "#3d3283"), (1, "#c4629a"))),
        group(*far_stars(150, WIDE, 0, 640), x=WIDE / 2, scale=0.5),
        box(0, shore, WIDE, HIGH - shore, 0, down((0, "#8f548e"), (0.2, "#3a3a82"), (1, "#141f52"))),
        disc(200, 306, 150, glow("#ffe9a8", 0.7)),
        pad(200, 386, 84, EVENING),
        *(pad(x, y, r, EVENING, turn=x) for x, y, r in leaves),
        *(flower(x, y, 30, EVENING) for x, y in ((66, 400), (334, 400), (150, 672), (290, 646))),
    ]


def treasury():
    """A teak wall in warm light. Where the screen's panel ends, there is no diamond."""
    return [
        *(group(*wall(), x=x, scale=1.5) for x in range(-88, WIDE, 144)),
        box(0, 0, WIDE, HIGH, 0, down((0, "#20140a", 0.55), (0.5, "#20140a", 0.15), (1, "#20140a", 0.6))),
        disc(200, 330, 200, glow("#ffd28a", 0.35)),
    ]


def steel():
    return lit(WHITE, STONE_LIGHT, STONE)


def sword():
    return [
        group(
            path("M0 -44 L9 -30 L7 14 L-7 14 L-9 -30 Z", steel(), STONE_LINE, 3.4),
            box(-4.5, 18, 9, 22, 4, CRIMSON, RED_LINE, 3),
            box(-18, 12, 36, 9, 4.5, GOLDEN, GOLD_LINE, 3),
            turn=40,
        )
    ]


def shield():
    outline = "M0 -36 Q16 -26 32 -27 Q34 20 0 38 Q-34 20 -32 -27 Q-16 -26 0 -36 Z"
    return [
        path(outline, GOLDEN, GOLD_LINE, 3.4),
        group(path(outline, lit(RIVER_LIGHT, RIVER, RIVER_DARK), RIVER_LINE, 3), scale=0.76),
        group(lotus(22, width=1.6), y=10),
    ]


def ring():
    return [
        disc(0, 12, 21, line=GOLD_LINE, width=13),
        disc(0, 12, 21, line=GOLD, width=7),
        path("M-10 -34 L10 -34 L19 -22 L0 -4 L-19 -22 Z", CRIMSON, RED_LINE, 3.2),
        sparkle(-7, -25, 8),
    ]


def arrows():
    for side, stroke in (("left", "M3 -7 L-4 0 L3 7"), ("right", "M-3 -7 L4 0 L-3 7")):
        for state, colours in (("", ui.RIVERS), ("_disabled", ui.STONES)):
            save(f"Cards_{side}{state}", 44, 46, *ui.round_button(colours, ui.sign(stroke, colours[3], 4.6)))


def screens():
    save("Cards_pond", WIDE, HIGH, *pond())
    save("Cards_treasury", WIDE, HIGH, *treasury())
    for number in range(1, 8):
        light, deep = field(number)
        save(f"Cards_field_{number}", 144, 178, box(0, 0, 144, 178, 10, down((0, light), (1, deep))))
        save(f"Cards_hero_{number}", 140, 140, group(hero(number), x=70, y=76, scale=1.4))
    save("Cards_shade", 144, 178, box(0, 0, 144, 178, 10, "#141034", opacity=0.5))
    for name, thing in (("sword", sword()), ("shield", shield()), ("ring", ring())):
        frame(f"Cards_{name}", 44, *thing)
    frame(
        "Cards_health",
        52,
        box(-48, -48, 96, 96, 22, GOLDEN, GOLD_LINE, 4),
        box(-39, -39, 78, 78, 15, lit(WHITE, LOTUS_LIGHT, LOTUS), LOTUS_LINE, 3),
        group(*heart(), scale=0.85),
    )
    arrows()


def draw():
    screens()
    for number in range(1, 9):
        light, deep = field(number)
        save(
            f"XCM{number:02}_01",
            256,
            256,
            box(0, 0, 256, 256, 0, down((0, light), (1, deep))),
            group(rays(190, 11, 0.9), x=128, y=120),
            oval(128, 226, 96, 20, RIVER_LINE, opacity=0.25),
            group(lotus(46, width=2), x=40, y=236),
            group(lotus(46, width=2), x=216, y=236),
            group(hero(number), x=128, y=132, scale=2.5),
        )
        save(f"XCM{number:02}", 48, 48, disc(24, 24, 23, down((0, light), (1, deep))), group(hero(number), x=24, y=26, scale=0.46))
    skills = (stripe(), wreath(), rainbow_lotus(), saucer(), reshuffle(), wand(), power_magic(), [*wind_bag(), *wind_face("rest")])
    for letter, skill, (light, base, shade, line) in zip("BCDEFGHI", skills, COLOURS + COLOURS):
        frame(
            f"Effect{letter}_01",
            52,
            box(-48, -48, 96, 96, 22, GOLDEN, GOLD_LINE, 4),
            box(-39, -39, 78, 78, 15, lit(light, base, shade), line, 3),
            group(*skill, scale=0.8),
        )
    for number, (light, base, shade, line) in enumerate(RARITY, 41):
        save(
            f"XCUI16_{number}",
            180,
            220,
            path(
                "M20 2 L160 2 Q178 2 178 20 L178 200 Q178 218 160 218 L20 218 Q2 218 2 200 L2 20 Q2 2 20 2 Z M22 12 Q12 12 12 22 L12 198 Q12 208 22 208 L158 208 Q168 208 168 198 L168 22 Q168 12 158 12 Z",
                down((0, light), (0.5, base), (1, shade)),
                line,
                2,
            ),
            *[group(*star(7), x=90 + (i - (number - 41) / 2) * 20, y=210) for i in range(number - 40)],
        )
