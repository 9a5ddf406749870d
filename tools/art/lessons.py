"""What lessons speak with: Nak's bubble, its tail, the arrow of a taught swipe, and the mark of a boat's way."""
from hand import *


def draw():
    save("Speech", 60, 60, box(2, 4, 56, 55, 17, TEAK_LINE, opacity=0.45), box(2, 2, 56, 54, 17, PAPER, TEAK_LINE, 2.2))
    # The tail points to the right and is turned by the game. Its outline lies under the bubble, its paper over it.
    tail = "M3 4 L38 12 L3 20 Z"
    save("Speech_tail_outline", 42, 24, path(tail, TEAK_LINE, TEAK_LINE, 4.4))
    save("Speech_tail", 42, 24, path(tail, PAPER))
    save("Swipe_arrow", 22, 22, path("M3 8 L11 8 L11 3 L20 11 L11 19 L11 14 L3 14 Z", GOLDEN, GOLD_LINE, 1.5))
    save("Boat_mark", 36, 36, disc(18, 18, 16.5, down((0, RIVER), (1, RIVER_DARK)), RIVER_LINE, 2.2))
