"""Reads the sketches of tools/levels/chapters/ and turns each into the fields of a level file.
docs/levels.md has the legend."""
import dataclasses
import hashlib
import json
import pathlib
import re

ROOT = pathlib.Path(__file__).resolve().parent.parent.parent
CHAPTERS = ROOT / "tools/levels/chapters"
LEVELS = ROOT / "assets/levels"
SIZE = 8
WALL, CUT_OFF, HOLE = -1, -2, -7
COLOUR_NAMES = ["PhyAttack", "MagAttack", "ManaStone", "BombStar", "BloodBottle", "GreenBottle", "Element_Combinant"]
BOOSTERS = {"reshuffle": 110000002, "hammer": 110000003, "magic": 110000005, "swap": 110000006, "energy": 110000011}

GOALS = {  # name: type, icon
    **{f"c{colour}": (colour, f"Animal{letter}01_01") for colour, letter in enumerate("ABCDEF", 1)},
    "pod": (8, "Pod"), "stripes": (31, "Goal_stripe"), "wrapped": (33, "Goal_wrapped"),
    "stripe+wrapped": (35, "Goal_stripe_wrapped"), "stripe+rainbow": (37, "Goal_stripe_rainbow"),
    "crate": (41, "Crate_3"), "mud": (42, "Goal_mud"), "frost": (44, "Demand_49"), "frozen": (45, "Goal_frozen"),
    "ice": (46, "Ice_1"), "jumper": (47, "Hopper"), "fence_": (48, "Goal_rails"), "fence[": (49, "Goal_posts"),
    "poison": (52, "Demand_57"), "crystal": (54, "Demand_20"), "splitter": (56, "Hopper_double"),
    "cage": (59, "Demand_60"), "icestorm": (60, "Element21_22"), "ufo": (62, "Sky_lantern"),
    "swallower": (64, "Swallower"), "turbo": (66, "Racing_boat"), "rabbit": (67, "Goal_rabbit"),
    "door": (68, "Demand_52"), "toy": (69, "Krathong"), "lock": (70, "Goal_lock"),
    "windbag": (71, "Goal_wind_bag"), "monster": (100, "Demand_59"), "score": (0, "Star"),
}
STACKED = {"i": 46, "m": 42}
PLAIN = {"X": WALL, "o": HOLE, "e": 0, "c": 41, "w": 44, "f": 45, "j": 47, "p": 52, "F": 55, "J": 56}
FENCES = {  # sign: the step to the cell that carries it, its layer
    "_": (0, 48), "^": (10, 48), "[": (0, 49), "]": (1, 49), "=": (0, -5), "~": (10, -5), "(": (0, -6), ")": (1, -6)}
CREATURES = {  # sign: its record, and the setting that a digit behind the sign changes
    "s": ({"type": 64, "count": 0, "range": 3, "cols": []}, "count"),
    "l": ({"type": 57, "step": 3}, "step"),
    "K": ({"type": 59, "subType": 1, "count": 4}, "subType"),
    "Z": ({"type": 60, "subType": 46, "eliminateNum": 2}, "eliminateNum"),
    "g": ({"type": 61, "isOpen": True}, None),
    "G": ({"type": 61, "isOpen": False}, None),
    "U": ({"type": 62, "points": [SIZE] * SIZE}, None),
    "r": ({"type": 67}, None),
    "R": ({"type": 67, "isMust": True}, None),
    "C": ({"type": 68, "subType": 1}, "subType"),
    "L": ({"type": 70, "subType": 1, "direction": 2, "count": 2, "cd": 3, "currCD": 0}, "direction"),
    "W": ({"type": 71, "count": 2}, "count"),
}
SPECIALS = {"-": 10, "!": 20, "*": 30}
ACROSS = {"[": "]", "]": "[", "(": ")", ")": "(", "L1": "L2", "L2": "L1", "L": "L1"}
UPSIDE_DOWN = {"_": "^", "^": "_", "=": "~", "~": "=", "L3": "L4", "L4": "L3"}
SETTINGS = {"goal", "colours", "moves", "time", "ending", "first", "with", "turbo", "road", "loop", "portal", "storm",
            "rabbits", "toys", "share", "column", "json"}


class SketchError(Exception):
    pass


@dataclasses.dataclass
class Sketch:
    id: int
    wanted: int  # percent of the games that are won
    idea: str
    rows: list = dataclasses.field(default_factory=list)
    settings: list = dataclasses.field(default_factory=list)

    def all(self, name):
        return [rest for word, rest in self.settings if word == name]

    def one(self, name, otherwise=None):
        return (self.all(name) or [otherwise])[-1]

    @property
    def fingerprint(self):
        return hashlib.sha1(repr(self).encode()).hexdigest()[:8]

    @property
    def file(self):
        return LEVELS / f"{self.id}.json"


def read_chapter(path):
    sketches = []
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        line = line.split("//")[0].strip()
        if not line:
            continue
        if head := re.fullmatch(r"level (\d+) +win (\d+) *\| *(.+)", line):
            sketches.append(Sketch(int(head[1]), int(head[2]), head[3]))
        elif not sketches or line.startswith("level "):
            raise SketchError(f"{path.name}:{number}: expected 'level NUMBER win PERCENT | idea'")
        elif line.split()[0] in SETTINGS:
            sketches[-1].settings += [(part.strip() + " ").split(" ", 1) for part in line.split(";")]
        else:
            sketches[-1].rows.append(line.split())
    for sketch in sketches:
        sketch.settings = [(word, rest.strip()) for word, rest in sketch.settings]
    return sketches


def signs(cell):
    """'3m2f' is a piece of colour 3, mud twice and a freeze."""
    return re.findall(r"^\d|\D\d*", cell)


def mirrored(cell, turn):
    return "".join(turn.get(sign) or turn.get(sign[0], sign[0]) + sign[1:] if sign[0] != "L" else turn.get(sign, sign)
                   for sign in signs(cell))


def whole_picture(rows):
    """By cell key. A row of four cells is mirrored to the right, four rows are mirrored downwards."""
    for row in rows:
        if len(row) not in (SIZE // 2, SIZE):
            raise SketchError(f"a row has 4 or 8 cells: {' '.join(row)}")
    if len(rows) not in (SIZE // 2, SIZE):
        raise SketchError(f"a picture has 4 or 8 rows, not {len(rows)}")
    rows = [row if len(row) == SIZE else row + [mirrored(cell, ACROSS) for cell in reversed(row)] for row in rows]
    if len(rows) < SIZE:
        rows += [[mirrored(cell, UPSIDE_DOWN) for cell in row] for row in reversed(rows)]
    return {(SIZE - down) * 10 + col: cell for down, row in enumerate(rows) for col, cell in enumerate(row, 1)}


def way(corners):
    """All cells from corner to corner."""
    corners = [int(key) for key in re.findall(r"\d\d", corners)]
    cells = corners[:1]
    for corner in corners[1:]:
        if corner // 10 != cells[-1] // 10 and corner % 10 != cells[-1] % 10:
            raise SketchError(f"no straight way from {cells[-1]} to {corner}")
        step = (1 if corner // 10 == cells[-1] // 10 else 10) * (1 if corner > cells[-1] else -1)
        cells += range(cells[-1] + step, corner + step, step)
    return cells


def merge(fields, more):
    for name, value in more.items():
        if isinstance(value, dict) and isinstance(fields.get(name), dict):
            merge(fields[name], value)
        else:
            fields[name] = value


class Board:
    """The fields of a level that its sketch gives."""

    def __init__(self, sketch):
        self.sketch = sketch
        self.picture = whole_picture(sketch.rows)
        self.layers = {}
        self.fields = {}
        self.marked = {sign: [] for sign in "tUxvuSM"}
        for word, _ in sketch.settings:
            if word not in SETTINGS:
                raise SketchError(f"there is no setting '{word}'")
        for key in sorted(self.picture):
            for sign in signs(self.picture[key]):
                self.put(key, sign[0], int(sign[1:]) if sign[1:] else None)
        self.put_giants()
        self.put_ways()
        self.put_visitors()

    def lay(self, key, *layers):
        self.layers.setdefault(key, []).extend(layers)

    def note(self, field, key, value):
        self.fields.setdefault(field, {})[str(key)] = value

    def record(self, sign, key, usual, **given):
        """'with W count=3' changes all wind bags, 'with 44 count=3' what lies on that cell."""
        record = {**usual, **{name: value for name, value in given.items() if value is not None}}
        for line in self.sketch.all("with"):
            whom, *changes = line.split()
            if whom in (sign, str(key)):
                record.update((name, json.loads(value)) for name, value in (change.split("=") for change in changes))
        return record

    def is_cut_off(self, key):
        column = [self.picture[row * 10 + key % 10] for row in range(1, SIZE + 1)]
        return set(column[key // 10 - 1:]) == {"#"} and not set(column) <= {"#", "X"}

    def put(self, key, sign, number):
        if sign in self.marked:
            self.marked[sign].append((key, number))
        if sign == "#":
            self.lay(key, CUT_OFF if self.is_cut_off(key) else WALL)
        elif sign in STACKED:
            self.lay(key, *[STACKED[sign]] * (number or 1))
        elif sign in PLAIN:
            self.lay(key, PLAIN[sign])
        elif sign in FENCES:
            step, code = FENCES[sign]
            if key + step in self.picture and code not in self.layers.get(key + step, []):
                self.lay(key + step, *[code] * (number or 1))
        elif sign in CREATURES:
            usual, setting = CREATURES[sign]
            self.lay(key, self.record(sign, key, usual, **({setting: number} if setting else {})))
        elif sign not in self.marked and sign != ".":
            self.put_piece(key, sign, number)

    def put_piece(self, key, sign, number):
        if sign.isdigit():
            self.note("InitMatix", key, int(sign))
        elif sign in SPECIALS:
            self.note("InitMatix", key, SPECIALS[sign] + (number or self.colours()[0]))
        elif sign == "@":
            self.note("InitMatix", key, 40)
        elif sign in "hy":
            self.note("nodeInfoExtra", key, {"subType": 53 if sign == "h" else 54})
        elif sign == "d":
            self.note("disguiseInfo", key, {})
        elif sign == "D":
            merge(self.fields, {"disguiseInfo": {"colElemetType": {str(key): {"rate": (number or 3) / 10}}}})
        elif sign == "b":
            self.note("bombBarrierInfo", key, self.record(sign, key, {"step": number or 8, "type": 46, "num": 3}))
        elif sign == "a":
            self.note("ballStepInfo", key, self.record(sign, key, {"step": number or 6, "awards": 3}))
        elif sign == "H":
            usual = {"value": number or self.colours()[0], "itemID": BOOSTERS["hammer"]}
            self.note("tempItemData", key, self.record(sign, key, usual))
        else:
            raise SketchError(f"there is no sign '{sign}' (cell {key})")

    def blocks(self, sign):
        """The lower left cell of each two by two."""
        cells = dict(self.marked[sign])
        while cells:
            key = min(cells)
            if any(key + step not in cells for step in (1, 10, 11)):
                raise SketchError(f"'{sign}' at {key} must fill two by two cells")
            yield key, max(cells.pop(key + step) or 0 for step in (0, 1, 10, 11))

    def put_giants(self):
        for key, count in self.blocks("S"):
            usual = {"type": 63, "subType": 1, "index": 1, "count": count or 6, "points": []}
            self.lay(key, self.record("S", key, usual))
            for index, step in enumerate((1, 10, 11), 2):
                self.lay(key + step, {"type": 63, "subType": 2, "index": index})
        for key, kind in self.blocks("M"):
            usual = {"type": 100 + (kind or 1), "attackInfo": [2, 1], "blood": 10, "cd": 3}
            self.note("monsterInfo", key, self.record("M", key, usual))
            self.fields["monsterHitBlood"] = [1, 2, 3, 4]

    def put_ways(self):
        for number, cells in enumerate(map(way, self.sketch.all("turbo")), 1):
            for index, key in enumerate(cells, 1):
                light = {"Index": index, **({"sPoint": cells[0]} if index == len(cells) else {})}
                shared = [layer for layer in self.layers.get(key, []) if isinstance(layer, dict) and "path" in layer]
                if shared:
                    shared[0]["path"][str(number)] = light
                else:
                    self.layers.setdefault(key, []).insert(0, {"type": 65, "path": {str(number): light}})
            self.lay(cells[0], {"type": 66, "subType": number, "points": cells})
        directions = {-10: 1, 10: -1, -1: 2, 1: -2}
        roads = [{"cells": way(line)} for line in self.sketch.all("road")]
        loops = [[{"direction": directions[cells[1] - cells[0]], "cells": cells} for cells in map(way, line.split())]
                 for line in self.sketch.all("loop")]
        if roads or loops:
            self.fields["MovingRoad"] = [roads, *loops]
        for pair in " ".join(self.sketch.all("portal")).split():
            for entry, outlet in zip(*map(way, pair.split(">"))):
                self.fields.setdefault("portals", []).append({"inPoint": [entry], "outPoint": [outlet]})

    def put_visitors(self):
        if storm := self.sketch.one("storm"):
            kind, step, count = storm.split()
            self.fields["randomStorm"] = {"type": GOALS[kind][0], "step": int(step), "count": int(count)}
        if self.marked["u"]:
            step, count = map(int, self.sketch.one("rabbits", "3 1").split())
            holes = [list(divmod(key, 10)) for key, _ in self.marked["u"]]
            self.fields["randomPutIn"] = [{"position": holes, "step": step, "count": count}]

    def goals(self):
        """Name and number; the number is None for all that lie there, '?' for as many as suit the moves."""
        goals = [(goal.split() + [None])[:2] for goal in ",".join(self.sketch.all("goal")).split(",") if goal]
        for name, _ in goals:
            if name not in GOALS:
                raise SketchError(f"there is no goal '{name}'; there are: {' '.join(GOALS)}")
        if not goals:
            raise SketchError("a level needs a goal")
        return goals

    def colours(self):
        """'colours 5' takes those that the level names and others by turns, 'colours 1 2 4 6' just these."""
        given = [int(word) for word in self.sketch.one("colours", "5").split()]
        if len(given) > 1:
            return given
        named = [int(name[1]) for name, _ in self.goals() if re.fullmatch(r"c[1-6]", name)]
        named += [int(sign[-1]) for cell in self.picture.values() for sign in signs(cell)
                  if re.fullmatch(r"[-!*HKC]?[1-6]", sign)]
        named += [1 for cell in self.picture.values() for sign in signs(cell) if sign in ("K", "C")]
        colours = list(dict.fromkeys(named + [(self.sketch.id + turn) % 6 + 1 for turn in range(6)]))
        return sorted(colours[:max(given[0], len(set(named)))])

    def pool(self):
        pool = {"randomNum": len(self.colours()), "Inevitable": self.colours(), "NotInevitable": []}
        for share in " ".join(self.sketch.all("share")).split():
            colour, tenths = map(int, share.split("="))
            pool.setdefault("InevitableRate", {})["pTYPE_" + COLOUR_NAMES[colour - 1]] = tenths / 10
        for line in self.sketch.all("column"):
            columns, codes = line.split("=")
            for column in columns.split():
                pool.setdefault("channelElemets", {})[column] = [int(code) for code in codes.split()]
        return pool

    def lying(self, name):
        """How many of a goal's kind are there at the start."""
        if name == "monster":
            return sum(monster["blood"] for monster in self.fields.get("monsterInfo", {}).values())
        if name in ("crystal", "toy"):
            return sum(("y" if name == "crystal" else "t") in cell for cell in self.picture.values())
        if name == "mud":  # every layer counts; of ice and fences only the last
            return sum(layers.count(STACKED["m"]) for layers in self.layers.values())
        return sum(any((layer["type"] if isinstance(layer, dict) else layer) == GOALS[name][0] for layer in layers)
                   for layers in self.layers.values())

    def toy_settings(self, name):
        exits = [key for key, _ in self.marked["x"]]
        for col in range(1, SIZE + 1) if not exits else ():
            exits += [key for key in range(10 + col, 90, 10)
                      if not {WALL, CUT_OFF, HOLE} & {layer for layer in self.layers.get(key, []) if type(layer) is int}][:1]
        settings = {"toyStep": int(self.sketch.one("toys", 5)),
                    "position": [key for key, _ in self.marked["t" if name == "toy" else "U"]],
                    "pointCols": sorted({key % 10 for key, _ in self.marked["v"]}),
                    "pointouts": [list(divmod(key, 10)) for key in exits]}
        return {field: value for field, value in settings.items() if value}

    def monsters_icon(self):
        """Shows just the kinds on this board. After a new combination, run tools/art/draw giants."""
        kinds = {monster["type"] - 100 for monster in self.fields.get("monsterInfo", {}).values()}
        return "Goal_monster" + "".join(f"_{kind}" for kind in sorted(kinds))

    def pass_condition(self, scale):
        entries, mode = [], 5
        for name, number in self.goals():
            kind, icon = GOALS[name]
            icon = self.monsters_icon() if name == "monster" else icon
            count = self.lying(name) if number is None else open_number(name, scale) if number == "?" else int(number)
            if count == 0:
                raise SketchError(f"the goal '{name}' needs a number")
            if name == "score":
                return {"1": [{"icon": icon, "num": 0, "type": count}]}
            entries.append({"icon": icon, "num": count, "type": kind})
            if name in ("toy", "ufo"):
                entries.insert(0, {**entries.pop(), **self.toy_settings(name)})
                mode = 3
        return {str(mode): entries}

    def level(self, scale=1):
        goals = self.pass_condition(scale)
        timed = self.sketch.one("time") is not None
        fields = {"gateDesc": self.sketch.idea, "gateTime" if timed else "gateStep": 60,
                  "wayIcon": "Clock" if timed else next(iter(goals.values()))[0]["icon"], "passCondition": goals,
                  "starCondition": [1, 2, 3], "awards": [], "items": [], "eliminatElements": self.pool(),
                  "pBuffData": {str(key): layers for key, layers in sorted(self.layers.items())}, **self.fields}
        if ending := self.sketch.one("ending"):
            fields["caculateType"] = int(ending)
        for more in self.sketch.all("json"):
            merge(fields, json.loads(more))
        return fields


def open_number(name, scale):
    """A round number for a goal with '?'."""
    usual = 12000 if name == "score" else 40 if re.fullmatch(r"c[1-6]|door|stripe\+.*", name) else 8
    count = usual * scale
    unit = 500 if name == "score" else 5 if count > 30 else 1
    return max(1, round(count / unit)) * unit
