"""The game's name: ธารบัว, a lotus blooming behind it, and Lotus River on the water below."""
from animals import DELIGHTED, piece
from hand import *
from lettering import LETTERS

PLUM, DEEP = "#6d1650", "#0f4a68"
# Each letter of the name dances a little: (letter, lift, turn). The vowel mark rides on its consonant.
NAME = (("ธ", 0, -5), ("า", 5, 2), ("ร", 7, -2), ("บ", 6, 3), ("ั", 6, 3), ("ว", 0, 6))


def petal(length, wide, turn, colours=("#ffe3ee", "#ff9cc2", "#f0609a"), line="#a12c63", width=2.0):
    """One pointed petal that rises from (0, 0)."""
    d = (
        f"M0 0 C{-wide} {-length * 0.25:.1f} {-wide} {-length * 0.68:.1f} 0 {-length}"
        f" C{wide} {-length * 0.68:.1f} {wide} {-length * 0.25:.1f} 0 0 Z"
    )
    light, base, dark = colours
    vein = path(
        f"M0 {-length * 0.82:.1f} Q{-wide * 0.16:.1f} {-length * 0.5:.1f} 0 {-length * 0.2:.1f}", line=light, width=width * 0.6, opacity=0.8
    )
    return group(path(d, down((0, dark), (0.25, base), (1, light)), line, width) + vein, turn=turn)


def lotus(size, **colours):
    """An open lotus, `size` high, that stands on (0, 0)."""
    back = "".join(petal(size * 0.9, size * 0.26, a, **colours) for a in (-28, 28, 0))
    sides = "".join(petal(size * 0.92, size * 0.25, a, **colours) for a in (-78, 78, -54, 54))
    front = "".join(petal(size * 0.74, size * 0.25, a, **colours) for a in (-32, 32, 0))
    return back + sides + front


def written(text, size, gap=0.0):
    """The letters of a text as (path, x) and its whole width."""
    x, letters = 0.0, []
    for letter, lift, turn in text:
        if letter != " ":
            advance, d = LETTERS[letter]
            letters.append((d, x * size, lift, turn))
            x += advance + (gap if advance else 0)
        else:
            x += 28
    return letters, (x - gap) * size


def lettered(letters, size, x, y, *look, **more):
    return "".join(group(path(d, *look, **more), x=x + at, y=y - lift, turn=turn, scale=size) for d, at, lift, turn in letters)


def logo():
    size = 0.84
    name, width = written(NAME, size, 3)
    x, y = 140 - width / 2, 128
    gold = down((0, "#fffce0"), (0.46, "#ffe25e"), (0.5, "#ffc21f"), (1, "#ff9d1c"))
    small = 0.27
    river, river_width = written([(letter, 0, 0) for letter in "Lotus River"], small, 5)
    at = 140 - river_width / 2
    return [
        group(disc(0, 0, 86, glow("#fff6d0", 0.9)), x=140, y=87, scale=1.6, flat=0.62),
        group(lotus(86), x=131, y=92),
        lettered(name, size, x, y + 3, "none", "#3c0a32", 25),
        lettered(name, size, x, y, "none", WHITE, 24),
        lettered(name, size, x, y, "none", PLUM, 16),
        lettered(name, size, x, y, gold, "#fff3b0", 1.6),
        path(
            "M34 146 C58 132 84 142 110 139 C150 134 190 142 212 138 C228 135 240 138 248 146 C240 153 246 160 236 165"
            " C200 172 84 172 46 165 C34 160 42 153 34 146 Z",
            down((0, "#5fd6dc"), (0.5, "#1f9fb8"), (1, "#157a9a")),
            DEEP,
            3,
        ),
        path(
            "M52 146 Q62 142 72 146 T92 145 M190 145 Q200 141 210 145 T230 146 M60 162 Q68 159 76 162 M204 162 Q212 159 220 162",
            line="#c6fbf4",
            width=1.6,
            opacity=0.8,
        ),
        lettered(river, small, at, 161, "none", DEEP, 18),
        lettered(river, small, at, 161, WHITE),
        group(lotus(15, width=1.1), x=42, y=150),
        group(lotus(15, width=1.1), x=239, y=150),
    ]


def icon():
    """The game's window among others: small, so one animal in its lotus on the river."""
    return [
        box(4, 4, 120, 120, 30, down((0, "#8fe6ea"), (0.6, RIVER), (1, RIVER_DARK)), DEEP, 5),
        disc(64, 56, 54, glow("#fff6d0", 0.9)),
        path("M15 92 Q27 86 39 92 T63 92 T87 92 T113 92 M26 106 Q38 101 50 106 T74 106 T102 106", line="#c6fbf4", width=3, opacity=0.7),
        group("".join(petal(74, 19, turn) for turn in (-48, 48, -30, 30, -14, 14, 0)), x=64, y=106),
        piece("A", DELIGHTED, x=64, y=78, scale=2.15),
    ]


def draw():
    save("Icon", 128, 128, *icon())
    save("Logo", 280, 176, *logo())
    save("Lotus", 72, 46, group(lotus(38), x=36, y=41))
