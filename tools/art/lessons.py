"""What lessons speak with: Nak's bubble, its tail, and the arrow of a taught swipe."""
from hand import *


def draw():
    save("Speech", 60, 60, box(2, 4, 56, 55, 17, TEAK_LINE, opacity=0.45), box(2, 2, 56, 54, 17, PAPER, TEAK_LINE, 2.2))
    edge = "M9 4 C9 11 7 16 3 21 C13 20 22 13 26 4"
    save("Speech_tail", 28, 24, path(edge + " Z", PAPER), path(edge, line=TEAK_LINE, width=2.2), box(8, 0, 19, 3.2, 0, PAPER))
    save("Swipe_arrow", 22, 22, path("M3 8 L11 8 L11 3 L20 11 L11 19 L11 14 L3 14 Z", GOLDEN, GOLD_LINE, 1.5))
