"""Discount marks, the line through a usual price, and the plain sheet on which the desktop plays a cash desk."""
import json
import math
import sys
from pathlib import Path

from hand import *
from names import figures
from ui import REDS

MALL = Path(__file__).parents[2] / "assets/tables/mall.json"


def percent_sign(x, y, colour):
    return group(
        disc(-3, -2.6, 1.7, line=colour, width=1.4),
        disc(3, 2.6, 1.7, line=colour, width=1.4),
        path("M3 -4.4 L-3 4.4", line=colour, width=1.5),
        x=x,
        y=y,
    )


def discount(percent):
    """A rosette that says how much is saved."""
    light, base, shade, line = REDS
    points = [(i * math.pi / 12, 20.5 if i % 2 else 17.5) for i in range(24)]
    edge = "M" + " L".join(f"{22 + r * math.sin(a):.1f} {22 + r * math.cos(a):.1f}" for a, r in points) + " Z"
    digits = str(percent)
    minus = 17.5 - 4.75 * len(digits)
    return [
        path(edge, lit(light, base, shade), line, 1.8),
        path(f"M{minus:g} 18.5 L{minus + 4:g} 18.5", line=WHITE, width=2.2),
        figures(digits, 12, WHITE, line, x=24, y=18.5, edge=16),
        percent_sign(22, 31.5, WHITE),
    ]


def marks():
    """Frame -> percent. Exactly the reduced rows have a mark, and rows share one only if they save the same."""
    found = {}
    for row in json.loads(MALL.read_text()):
        mark, percent = row.get("Discount"), 100 * (row["Price"] - row["DiscountPrice"]) // row["Price"]
        if percent > 0 and not mark:
            sys.exit(f'mall.json: row {row["ID"]} saves {percent} % and needs a mark: "Discount": "Discount_{row["ID"]}"')
        if mark and percent <= 0:
            sys.exit(f'mall.json: row {row["ID"]} has the mark {mark} but saves nothing')
        if mark and found.setdefault(mark, percent) != percent:
            sys.exit(f'mall.json: row {row["ID"]} saves {percent} %, but its mark {mark} says {found[mark]} % for another row')
    return found


def crossing_out():
    """The line through a number that no longer counts: it rises, and is broadest in its middle."""
    return path("M2 9.3 Q19 4.7 38 1.7 Q21 6.3 2 9.3 Z", "#e0304c", "#e0304c", 0.8)


def draw():
    save("Crossing_out", 40, 11, crossing_out())
    for mark, percent in marks().items():
        save(mark, 44, 44, *discount(percent))
    for name, colour in (("Desk_sheet", "#ffffff"), ("Desk_button", "#e6eaee"), ("Desk_button_pay", "#ffc53d")):
        save(name, 40, 30, box(0, 0, 40, 30, 10, colour))
