"""Hero cards: eight friends of the river with their colours, their skills, and the frames that tell how rare a card is."""
from animals import ANIMALS, DELIGHTED, RESTING
from board import COLOURS, frame, rainbow_lotus, stripe, wreath
from effects import rays
from giants import wind_bag, wind_face
from hand import *
from items import crown, power_magic, reshuffle, saucer, star, wand
from logo import lotus
from mascot import portrait
from names import FACES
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


def draw():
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
    rare = (
        ("#ffffff", "#d5e0ea", "#9db0c4", "#46586e"),
        (GREEN_LIGHT, GREEN, GREEN_DARK, GREEN_LINE),
        COLOURS[0],
        COLOURS[5],
        (GOLD_LIGHT, GOLD, GOLD_DARK, GOLD_LINE),
    )
    for number, (light, base, shade, line) in enumerate(rare, 41):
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
