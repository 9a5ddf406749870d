"""Pictures that tables and code ask for by older names: faces, figures, goal icons, medals, map entries.

Most show a thing that another drawing owns; here it gets the name under which it is asked for.
"""
import board
import items
import road
from animals import DELIGHTED, RESTING, piece
from board import frame
from hand import *
from lettering import LETTERS
from logo import lotus
from mascot import portrait
from ui import GREENS, REDS, RIVERS, bar_fill, round_button, sign


def figures(text, high, fill, line, x=0.0, y=0.0, edge=22):
    """Digits and signs with a thick edge, centred on (x, y), `high` points tall."""
    size = high / 72
    wide = sum(LETTERS[letter][0] for letter in text) * size
    layers = ""
    for look in ({"line": line, "width": edge}, {"fill": fill}):
        at = x - wide / 2
        for letter in text:
            advance, d = LETTERS[letter]
            layers += group(path(d, **look), x=at, y=y + high / 2, scale=size)
            at += advance * size
    return layers


FACES = (
    ("A", "#ffe08a", "#f7a93c"),
    ("B", "#a8ecd0", "#3fae9a"),
    ("C", "#c7b6ff", "#7d62d6"),
    ("D", "#ffc4d8", "#ee6f9f"),
    ("E", "#9fdcff", "#3d93dc"),
    ("F", "#e4f29a", "#8fc043"),
)


def face(picture, light, deep):
    """A face in a round field; the corners stay empty."""
    return [disc(24, 24, 23, down((0, light), (1, deep))), picture]


def medal(place, colours, line):
    return [
        path("M10 2 L18 20 L26 2 Z M26 2 L18 20 L34 2 Z", "#e8465a", "#7d1a3a", 1.2),
        disc(18, 26, 13.5, lit(*colours), line, 2),
        disc(18, 26, 9.6, "none", line, 1),
        figures(place, 12, WHITE, line, 18, 26),
    ]


def entry(picture, colours, line):
    """A round entrance at the map's side."""
    return [
        disc(28, 30, 25, "#1c1420", opacity=0.25),
        disc(28, 28, 25, items.GOLDEN, GOLD_LINE, 2.2),
        disc(28, 28, 20.5, down((0, colours[0]), (1, colours[1])), line, 1.6),
        picture,
    ]


def tag(colours):
    """A price tag for what is sold only for a while."""
    light, base, shade, line = colours
    return [
        path("M4 6 L30 6 L41 22 L30 38 L4 38 Z", lit(light, base, shade), line, 2.2),
        disc(31, 22, 3, WHITE, line, 1.4),
        group(*items.clock(), x=16, y=22, scale=0.32),
    ]


def draw():
    for i, (letter, light, deep) in enumerate(FACES, 1):
        save(f"Head{i:02}", 48, 48, *face(piece(letter, DELIGHTED if i % 2 else RESTING, x=24, y=25, scale=1.08), light, deep))
    save("Head07", 48, 48, *face(group(portrait("happy", "laugh"), x=24, y=31, scale=0.36), "#bfeef2", "#35a9b9"))
    save("Head08", 48, 48, *face(group(lotus(23, width=1.5), x=24, y=35), "#fff3c4", "#f0b84a"))

    for digit in "0123456789":
        save(f"NumPVE1_{digit}", 18, 26, figures(digit, 19, down((0, WHITE), (1, "#e2f6ff")), RIVER_LINE, 9, 13, edge=18))
        save(f"NumPVE2_{digit}", 18, 26, figures(digit, 19, down((0, "#fffbd0"), (1, "#ffd348")), "#7a2a10", 9, 13, edge=18))
    save("NumPVE2_s", 16, 26, figures("s", 19, "#ffe58a", "#7a2a10", 8, 13, edge=18))
    for digit, number in (("1", 17), ("2", 18), ("3", 19)):
        save(f"Element07_{number}", 18, 26, figures(digit, 19, WHITE, LOTUS_LINE, 9, 13, edge=18))

    for name, picture in {
        "X8": items.ingot(),
        "XCUI08_18": items.ingot(),
        "XCUI26_08": items.ingot(),
        "X37": items.coin(38),
        "XCUI38_01": items.coin(38),
        "XCUI26_42": items.coin(38),
        "XCUI07_24": items.coin(38),
        "XCUI27_21": items.energy(),
        "XCUI27_25": [items.flame()],
        # What the levels of a stretch of the river are about.
        "Demand_48": board.mud_goal(),
        "Demand_30": board.ice(2),
        "Demand_50": board.crate(3),
        "Demand_46": board.fence(3),
        "Element05_02": board.krathong(),
        "Demand_20": board.crystal(),
        # Coins that fly to a counter, and the mark of the daily record.
        "Demand_55": road.coin(38, *road.crest()),
        "Element15_15": items.ingot(),
        "Demand_56": items.flame(),
    }.items():
        frame(name, 44, *(picture if isinstance(picture, list) else [picture]))

    # The wheel's prizes, and what the screen-clearing charge shows while it fills.
    for name, picture in {
        "Draw02_02": items.power_magic(),
        "Draw02_03": items.wand(),
        "Draw02_04": items.free_swap(),
        "Draw02_05": items.saucer(),
        "Draw02_06": items.reshuffle(),
        "Draw02_07": items.ingot(),
        "Draw02_11": items.energy("5"),
        "Draw02_13": items.moves(),
        "Draw02_16": items.energy("5"),
        "Draw02_17": items.coin(),
        "Draw02_18": items.ingot(),
        "Item9_1Dcts1": items.energy_cell(0),
        "Item9_1Dcts2": items.energy_cell(1),
        "Item9_1Dcts3": items.energy_cell(2),
        "XCUI28_65": board.krathong(),
    }.items():
        frame(name, 48, *picture)
    for number in range(1, 6):
        frame(f"Element40_0{number}", 24, disc(0, 0, 21, CRIMSON, WHITE, 3), figures(str(number), 26, WHITE, RED_LINE))
        frame(
            f"Common06_2{number}",
            60,
            *[group(*items.ingot(), x=x, y=y, scale=0.75) for x, y in ((0, 18), (-28, 8), (28, 8), (-14, -14), (14, -14))[:number]],
        )
    for number, picture in (
        (40, items.coin()),
        (41, items.gift()),
        (42, items.chest()),
        (43, items.crown()),
        (47, items.lock()),
        (48, items.lock()),
    ):
        frame(f"Common06_{number}", 44, *picture)
    frame("XCUI16_80", 26, group(*items.crown(items.SILVER, items.SILVER_LINE), scale=0.62))
    frame("XCUI16_81", 26, group(*items.crown(), scale=0.62))
    save("XCUI06_44", 120, 10, *bar_fill(120, 10, GREENS))
    save("XCUI06_63", 120, 10, *bar_fill(120, 10, RIVERS))
    save("XCUI27_03", 44, 46, *round_button(GREENS, sign("M-6 0 L6 0 M0 -6 L0 6", GREEN_LINE, 4.4)))
    for name, colours in (("XCUI26_25", REDS), ("XCUI26_26", RIVERS), ("XCUI26_27", GREENS)):
        save(name, 44, 44, *tag(colours))

    for place, name, colours, line in (
        ("1", "XCUI13_08", ("#fff3a0", "#ffc832", "#ef9a1e"), GOLD_LINE),
        ("2", "XCUI13_09", ("#ffffff", "#ccd8e4", "#98abc0"), "#46586e"),
        ("3", "XCUI13_10", ("#ffd0a0", "#dd8f52", "#b0652e"), "#5e2c12"),
    ):
        save(name, 36, 42, *medal(place, colours, line))
    grey, sun, moon = ("#c3ced2", "#8b9ca5"), ("#ffe6a0", "#f59a3c"), ("#9fb0f5", "#4d55b4")
    weekday, weekend = group(*items.clock(), x=28, y=28, scale=0.42), group(*items.crown(), x=28, y=29, scale=0.44)
    for name, picture, colours, line in (
        ("XCUI07_156", weekday, moon, RIVER_LINE),
        ("XCUI07_168", weekday, grey, STONE_LINE),
        ("XCUI07_155", weekend, sun, GOLD_LINE),
        ("XCUI07_169", weekend, grey, STONE_LINE),
    ):
        save(name, 56, 58, *entry(picture, colours, line))
    for name, text in (("XCUI47_19", "x1"), ("XCUI47_20", "x3"), ("XCUI47_21", "x25")):
        save(name, 44, 24, figures(text, 16, WHITE, "#7a2a10", 22, 12))
    save("Element15_12", 124, 16, box(1, 1, 122, 14, 7, "#3a1d16", GOLD_LINE, 2))
    save("Element15_13", 124, 16, box(3, 3, 118, 10, 5, down((0, "#ff9a8f"), (1, "#e23f4e"))))
