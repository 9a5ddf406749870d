"""The twenty pages of the world map, and the table of the places on them (assets/tables/map_pages.json).

stretches.py says what each page shows. Here its river is laid, the levels are set into the river, and the scenery is
put where there is room. The river crosses from page to page in the middle, so that all pages join.
"""
import json
import math
import random

from hand import *
from scenery import Thing, raft
from stretches import STRETCHES

WIDE, HIGH = 320, 1136
MIDDLE = WIDE // 2
LEVELS, LAST_LEVEL = 20, 370
FIRST_LEVEL_AT, LEVEL_STEP = 52, 55  # heights; the wider gap between two pages is for the gate
BUTTON_COLUMN = 58  # the map's buttons cover so much of either side
LEVEL_ROOM = (30, 24, 31)  # a level with its stars: to either side, above, below
FRIENDS_REACH = 42  # their faces gather to the right of a level
SMALL = 25  # half the width of a leaf or a lotus: these may lie behind the boat
JOINT_BREADTH = 50  # of the river, where two pages meet
RESCUE_LEVELS = (9, 24, 35, 47, 53, 56, 59)  # a friend floats beside these
SIGNS = {0: ((16, 214), (17, 900)), 1: ((16, 214),)}  # page: (tag, height)
SIGN_ROOM, CINEMA_ROOM = Thing(20, 52, None), Thing(27, 80, None)
GATES = {gate["level"] % 1000 for gate in json.loads((ART.parent / "tables" / "gates.json").read_text())}  # the levels before them
SHADE = "#20283c"
DETAILS = "<!-- details -->"  # while a page is being drawn, the game shows only what comes before this


def mixed(one, other, part):
    """A colour between two others."""
    pairs = ((int(one[i : i + 2], 16), int(other[i : i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a + (b - a) * part):02x}" for a, b in pairs)


def eased(part):
    return (1 - math.cos(math.pi * min(max(part, 0), 1))) / 2


def outline(rows):
    """The shape of rows (y, left, right) that are listed from the top down."""
    return "M" + " ".join([f"{left:.1f} {y}" for y, left, _ in rows] + [f"{right:.1f} {y}" for y, _, right in reversed(rows)]) + " Z"


class Land:
    """The ground of a stretch, in the tones that its patterns ask for."""

    def __init__(self, index):
        self.stretch = STRETCHES[index]
        self.chance = random.Random(index)

    def darker(self, part):
        return mixed(self.stretch.ground, SHADE, part)

    def lighter(self, part):
        return mixed(self.stretch.ground, WHITE, part)


class Page(Land):
    """Places are those of the picture: y grows downwards, and the first level lies at the foot."""

    wide, high = WIDE, HIGH

    def __init__(self, index):
        super().__init__(index)
        self.index = index
        self.below, self.above = STRETCHES[max(index - 1, 0)], STRETCHES[min(index + 1, len(STRETCHES) - 1)]
        self.bends = [(0, 0), *self.stretch.bends, (HIGH, 0)]
        self.waters = [[(y, self.middle(y) - self.half(y) - self.stray(y, 0), self.middle(y) + self.half(y) + self.stray(y, 2)) for y in range(-8, HIGH + 9, 4)]]
        self.levels = self.lay_levels()
        self.standing = []  # (x, y, wide, tall, is kept in sight, shapes)

    # --- The river

    def middle(self, y):
        up = min(max(HIGH - y, 0), HIGH)
        (low, x1), (high, x2) = next(pair for pair in zip(self.bends, self.bends[1:]) if up <= pair[1][0])
        return MIDDLE + x1 + (x2 - x1) * eased((up - low) / (high - low))

    def half(self, y):
        """From the river's middle to its bank, measured level."""
        is_low = y > HIGH / 2
        upper = self.stretch if is_low else self.above
        joint = upper.breadth if upper.breadth > WIDE / 2 else JOINT_BREADTH  # the sea has no banks
        breadth = joint + (self.stretch.breadth - joint) * eased((HIGH - y if is_low else y) / 150)
        return breadth * math.hypot(1, (self.middle(y + 14) - self.middle(y - 14)) / 40)

    def stray(self, y, phase):
        return self.stretch.rough * eased(min(y, HIGH - y) / 60) * (math.sin(y / 23 + phase) + math.sin(y / 9.7 + 3 * phase) / 2) / 1.5

    def add_canal(self, y, half):
        self.waters.append([(row, -20, WIDE + 20) for row in range(y - half, y + half + 1)])

    def add_arm(self, start, length, reach, half):
        def x(y):
            part = (start - y) / length
            return self.middle(start) + reach * part**0.8 + 16 * math.sin(part * 8)

        rows = [(y, x(y), half * math.hypot(1, (x(y - 4) - x(y)) / 4)) for y in range(start - length, start, 4)]
        self.waters.append([(y, at - wide, at + wide) for y, at, wide in rows])

    def depth(self, x, y):
        """How far a place lies out in the water; negative on land."""
        rows = (water[round((y - water[0][0]) / (water[1][0] - water[0][0]))] for water in self.waters if water[0][0] <= y <= water[-1][0])
        return max((min(x - left, right - x) for _, left, right in rows), default=-WIDE)

    def lay_levels(self):
        """Up the river in even steps. Where it runs straight they zigzag, so that the boat above one hides no other."""
        ways = [(0, [(MIDDLE, HIGH - FIRST_LEVEL_AT)])]  # (cost, places); the first level lies behind the gate
        for slot in range(1, LEVELS):
            y = HIGH - FIRST_LEVEL_AT - slot * LEVEL_STEP
            number = self.index * LEVELS + slot + 1
            pull = 2 if number in RESCUE_LEVELS else 0
            middle, play, beside = self.middle(y), min(self.half(y) - 25, 34), FRIENDS_REACH
            if number == LAST_LEVEL + 1:  # no friend gets there; a player who has won all levels sees it behind the boat
                play, beside = self.half(y) - 25, LEVEL_ROOM[0]
            columns = [x for x in range(BUTTON_COLUMN + LEVEL_ROOM[0], WIDE - BUTTON_COLUMN - beside + 1, 2) if abs(x - middle) <= play]
            for thing, at, height in self.stretch.fixed:
                columns = [x for x in columns if abs(x - at) > thing.wide + 24 or not height - 10 < HIGH - y < height + thing.tall]
            ways = [
                min(
                    (cost + max(0, 50 - abs(x - places[-1][0])) ** 2 + 0.3 * (x - middle) ** 2 + pull * (x - MIDDLE) ** 2 / 4, places + [(x, y)])
                    for cost, places in ways
                )
                for x in columns
            ]
        return min(ways)[1]

    def between(self, slot):
        """The row halfway from this level to the next."""
        return self.levels[slot - 1][1] - LEVEL_STEP // 2

    # --- Finding room

    def is_clear_of_levels(self, x, y, wide=8, tall=8, beside=0):
        side, above, below = LEVEL_ROOM
        return all(abs(x - at) > wide + side + beside or y < row - above or y - tall > row + below for at, row in self.levels)

    def is_open_water(self, x, y):
        return self.depth(x, y) > 10 and self.is_clear_of_levels(x, y)

    def spots(self, count, where=None):
        """Places all over the page, none so near to its ends that a figure would be cut."""
        found = []
        while len(found) < count:
            spot = self.chance.randint(0, WIDE), self.chance.randint(24, HIGH - 24)
            if not where or where(*spot):
                found.append(spot)
        return found

    def is_dry(self, x, y, thing):
        return all(self.depth(x + side * thing.wide * part, y - up * thing.tall) < -4 for up, part in ((-0.08, 0.9), (0.2, 0.9), (0.45, 0.6), (0.7, 0.3)) for side in (-1, 0, 1))

    def is_afloat(self, x, y, thing):
        is_in_water = all(self.depth(x + side * thing.wide, y + down_) > 1 for side in (-1, 1) for down_ in (-6, 4))
        return is_in_water and (thing.wide <= SMALL or self.is_clear_of_boat(x, y, thing))

    def is_clear_of_boat(self, x, y, thing):
        """The player's boat lies above the level that he plays."""
        return all(abs(x - at) >= thing.wide + 26 or y <= row - 68 or y - thing.tall >= row - 14 for at, row in self.levels)

    def is_off_the_trail(self, x, y, thing):
        """Also clear of the boat, which lies above a level."""
        return self.is_clear_of_levels(x, y + 24, thing.wide * 0.8, thing.tall + 24)

    def has_room(self, x, y, wide, tall):
        """Things may stand a little behind each other, but hide nothing that is kept in sight."""
        if not tall + 6 < y < HIGH - 14 or not self.is_clear_of_levels(x, y, wide * 0.9, tall):
            return False
        for at, foot, other_wide, other_tall, in_sight, _ in self.standing:
            front, back = (tall, other_tall) if y > foot else (other_tall, tall)
            gap = front * (0.95 if in_sight else 0.7) - (0 if in_sight else min(back, front) * 0.1) + 3
            if abs(x - at) < (wide + other_wide) * 0.88 and abs(y - foot) < gap:
                return False
        return True

    def stand(self, x, y, wide, tall, shapes, in_sight=True):
        """Without shapes it only keeps the room free."""
        self.standing.append((x, y, wide, tall, in_sight, shapes and group(shapes, x=round(x), y=round(y))))

    def best_place(self, thing, height, fits, margin):
        """Near this height and near the middle of the screen."""
        places = ((x, y) for x in range(margin, WIDE - margin + 1, 4) for y in range(0, HIGH, 6))
        for x, y in sorted(places, key=lambda place: abs(place[0] - MIDDLE) + abs(HIGH - place[1] + thing.tall / 2 - height) * 0.45):
            if self.has_room(x, y, thing.wide, thing.tall) and fits(x, y, thing):
                return x, y
        raise ValueError(f"page {self.index + 1} has no room for a thing of {thing.wide * 2:.0f} x {thing.tall:.0f}")

    def keep_free(self, thing, height):
        """Room for something that the game puts there and the player taps: between the columns of buttons, afloat if need be."""

        def fits(x, y, thing):
            is_wet = self.stretch.breadth > 80 and self.is_afloat(x, y, thing)
            return (is_wet or self.is_dry(x, y, thing)) and self.is_clear_of_levels(x, y, thing.wide, thing.tall, 8)

        x, y = self.best_place(thing, height, fits, BUTTON_COLUMN + thing.wide)
        self.stand(x, y, thing.wide, thing.tall, "")
        return x, y - thing.tall // 2

    def keep_entrance_free(self):
        """For the boat at the first level, and for the gate before it."""
        x, y = self.levels[0]
        self.stand(x, y - 14, 26, 56, "")
        if self.index * LEVELS in GATES:
            self.stand(MIDDLE, HIGH - 17, 99, 90, "")

    def scatter(self, things, fits):
        for thing, count in things:
            for _ in range(count * 60):
                x, y = self.chance.randint(2, WIDE - 2), self.chance.randint(0, HIGH)
                if count and fits(x, y, thing) and self.has_room(x, y, thing.wide, thing.tall):
                    self.stand(x, y, thing.wide, thing.tall, thing.draw(self.chance), in_sight=False)
                    count -= 1

    # --- Drawing

    def sketch(self):
        return box(0, 0, WIDE, HIGH, 0, self.stretch.ground) + path(outline(self.waters[0][::4]), self.stretch.water[2])

    def land(self):
        """The ground of the stretch before reaches a little way into the page."""

        def edge(height, phase):
            waves = (f"{x} {HIGH - height - 9 * math.sin(x / 21 + phase) - 4 * math.sin(x / 8):.1f}" for x in range(0, WIDE + 1, 4))
            return f"M0 {HIGH} {' '.join(waves)} {WIDE} {HIGH} Z"

        own, before = self.stretch.ground, self.below.ground
        patches = (oval(self.chance.randint(0, WIDE), y, self.chance.randint(50, 90), self.chance.randint(20, 32), self.lighter(0.1)) for y in range(50, HIGH - 90, 56))
        return box(0, 0, WIDE, HIGH, 0, own) + "".join(patches) + path(edge(44, 2), mixed(own, before, 0.5)) + path(edge(18, 0), before)

    def river(self):
        def layer(colour, before, wider, waters):
            shape = " ".join(outline([(y, left - wider, right + wider) for y, left, right in water]) for water in waters)
            return path(shape, colour if colour == before else down((0, colour), (1, before), top=0.84, foot=0.99))

        (bank, shallows, deep), before = self.stretch.water, self.below.water
        banks = [self.waters[0]] + [[(water[0][0] - 4, *water[0][1:]), *water, (water[-1][0] + 4, *water[-1][1:])] for water in self.waters[1:]]
        return (
            layer(mixed(bank, SHADE, 0.35), mixed(before[0], SHADE, 0.35), 7.5, banks)
            + layer(bank, before[0], 6, banks)
            + layer(shallows, before[1], 0, self.waters)
            + layer(deep, before[2], -11, self.waters[:1])
        )

    def trail(self, last_below):
        """Dots from level to level, as far as there are levels."""
        stops = [(last_below[0], last_below[1] + HIGH)] * (self.index > 0) + self.levels + [(MIDDLE, -FIRST_LEVEL_AT)]
        stops = stops[: max(0, LAST_LEVEL - self.index * LEVELS + 1)]
        return "".join(
            disc(x1 + (x2 - x1) * step / steps, y1 + (y2 - y1) * step / steps, 2.1, WHITE, opacity=0.75)
            for (x1, y1), (x2, y2) in zip(stops, stops[1:])
            for steps in [round(math.hypot(x2 - x1, y2 - y1) / 9)]
            for step in range(2, steps - 1)
        )

    def draw(self, last_below):
        """Saves the picture and gives the places on it."""
        stretch = self.stretch
        land = self.land()
        floor, on_water = ("".join(layer(self) for layer in layers) for layers in (stretch.floor, stretch.on_water))
        for thing, x, height in stretch.fixed:
            self.stand(x, HIGH - height, thing.wide, thing.tall, thing.draw(self.chance))
        for slot, (x, y) in enumerate(self.levels, 1):
            if self.index * LEVELS + slot in RESCUE_LEVELS:
                self.stand(x, y + 34, 82, 56, "")
        self.keep_entrance_free()
        signs = [(tag, self.keep_free(SIGN_ROOM, height)) for tag, height in SIGNS.get(self.index, ())]
        cinema = self.keep_free(CINEMA_ROOM, stretch.levels_end * 0.4) if self.index > 0 else (0, HIGH)
        is_ashore = self.is_off_the_trail if stretch.flooded else self.is_dry
        for number, thing in enumerate(stretch.landmarks):
            x, y = self.best_place(thing, stretch.levels_end * (number + 0.6) / (len(stretch.landmarks) + 0.1), is_ashore, round(thing.wide * 0.7))
            self.stand(x, y, thing.wide, thing.tall, thing.draw(self.chance))
        for x, y in self.levels:  # where the faces of friends gather
            self.stand(x + 30, y - 10, 10, 24, "")
        self.scatter(stretch.afloat, self.is_afloat)
        self.scatter(stretch.ashore, self.is_dry)
        flow = " ".join(f"M{x - 7} {y} q7 -4 14 0" for x, y in self.spots(36, self.is_open_water))
        save(
            f"Map_{self.index + 1:02}",
            WIDE,
            HIGH,
            self.sketch(),
            DETAILS,
            land,
            floor,
            self.river(),
            path(flow, line=WHITE, width=1.6, opacity=0.45),
            on_water,
            self.trail(last_below),
            *(shapes for *_, shapes in sorted(self.standing, key=lambda thing: thing[1]) if shapes),
            *(layer(self) for layer in stretch.sky),
        )

        def upwards(place):
            return [place[0], HIGH - place[1]]

        return {
            "levels": [upwards(place) for place in self.levels],
            "glints": [upwards(place) for place in self.spots(10, self.is_open_water)],
            "signs": [{"tag": tag, "at": upwards(place)} for tag, place in signs],
            "cinema": upwards(cinema),
            "cinema_floats": self.depth(cinema[0], cinema[1] + CINEMA_ROOM.tall // 2) > 0,
        }


def draw():
    save("Map_raft", 76, 36, group(raft(CINEMA_ROOM.wide, CINEMA_ROOM.tall).draw(None), x=38, y=32))  # under a cinema that floats
    pages = [Page(index) for index in range(len(STRETCHES))]
    places = [page.draw(pages[page.index - 1].levels[-1]) for page in pages]
    (ART.parent / "tables" / "map_pages.json").write_text("[\n" + ",\n".join("\t" + json.dumps(page) for page in places) + "\n]\n")
