"""Pictures that some neighbours show in place of a built-in face. They travel like any player's photograph, so they
are PNG files on the own server, made by the library with which the game itself reads SVG."""
import ctypes.util
import os

from animals import DELIGHTED, RESTING, piece
from hand import *

FOLDER = ART.parent / "documents" / "faces"
SIDE = 92  # pixels; screens cut about five from each edge
MIDDLE = 45.5


def straw_hat():
    return path("M-31 -9 Q-24 -22 -14 -30 L14 -30 Q24 -22 31 -9 Q0 -19 -31 -9 Z", lit("#fff0b8", "#ecc66a", "#c99a3e"), TEAK_LINE, 1.6) + \
        path("M-22 -21 Q0 -27 22 -21", line=RED, width=2.6)


def sunglasses():
    return both("M2 -2 L19 -3 Q20 10 11 10 Q3 10 2 -2 Z", "#3a2a55", "#1d1430", 1.6) + path("M-3 0 L3 0", line="#1d1430", width=2.4) + \
        path("M-15 1 L-12 0.5 M6 1 L9 0.5", line=WHITE, width=1.6)


def blossom():
    petals = (group(oval(0, -6, 4.2, 6, WHITE, LOTUS_LINE, 1.1), turn=turn) for turn in range(0, 360, 72))
    return group(*petals, disc(0, 0, 3.2, GOLD, GOLD_LINE, 1), x=16, y=-17)


def crown():
    return path("M-13 -17 L-16 -31 L-7 -25 L0 -35 L7 -25 L16 -31 L13 -17 Q0 -20 -13 -17 Z", GOLDEN, GOLD_LINE, 1.5) + disc(0, -23, 2.2, RED)


def bow():
    return group(both("M0 0 L13 -8 Q16 0 13 8 Z", CRIMSON, RED_LINE, 1.4), disc(0, 0, 3.4, RED_LIGHT, RED_LINE, 1.4), x=-12, y=-20, turn=-22)


SITTERS = (  # animal, mood, what it wears, the sky behind it
    ("A", DELIGHTED, straw_hat, ("#ffd8cc", "#f07a68")),
    ("B", RESTING, sunglasses, (LOTUS_LIGHT, LOTUS_DARK)),
    ("E", DELIGHTED, blossom, ("#b79cff", "#5b39bd")),
    ("F", RESTING, crown, (GREEN_LIGHT, LEAF)),
    ("D", DELIGHTED, straw_hat, ("#ffe09a", "#ff8f4e")),
    ("E", RESTING, bow, ("#fff3c4", "#f0b84a")),
)


def turn_into_png(drawing, file):
    images = ctypes.CDLL(ctypes.util.find_library("SDL2_image"))
    images.IMG_Load.restype = ctypes.c_void_p
    if images.IMG_SavePNG(ctypes.c_void_p(images.IMG_Load(os.fsencode(drawing))), os.fsencode(file)) != 0:
        raise OSError(f"{file} could not be made")
    drawing.unlink()


def draw():
    FOLDER.mkdir(exist_ok=True)
    for number, (animal, mood, finery, (light, deep)) in enumerate(SITTERS, 1):
        ground = disc(0, 0, 38, down((0, light), (1, deep)))
        save("Portrait", SIDE, SIDE, group(ground, group(piece(animal, mood, y=5, scale=1.55), finery(), scale=1.05), x=MIDDLE, y=MIDDLE))
        turn_into_png(ART / "Portrait.svg", FOLDER / f"{number}.png")
