"""What lies behind the board: still water, and over it the banks and the light of each stretch of the map.

All are 400 x 720, the screen with 40 more on the sides and 120 more above and below. On most screens the board and
the bars leave only the strip from 481 to 530 free, and what a board's own shape leaves open; a tall screen also shows
what lies from 68 to 158 and from 464 to 593. So the near bank says where we are, in one row.
"""
import random
from dataclasses import dataclass

import giants
import terrain
from battle import backdrop, river_view
from hand import *
from map_pages import DETAILS, SHADE, Land, mixed
from river import DAY, cloud, ripple, save_scene, steps
from scenery import *
from stretches import WET_HILLS

WIDE, HIGH = 400, 720
SKYLINE, FAR_SHORE, NEAR_SHORE = 122, 212, 498  # the far bank begins and ends, and the near one begins
BACK, FRONT = 150, 206  # where things stand on it
NEAR, LOWEST = 524, 580  # where they stand on the near bank: right below the board, and lower on tall screens
BOOSTERS = 532  # cover what is lower on most screens, and no tip may stick out above them
SCREEN_EDGES = 56, 346  # the middle of the first and the last thing in a row


@dataclass
class View:
    """Its things stand in rows, from left to right."""

    sky: tuple  # from the zenith to the skyline
    water: tuple  # from the far shore to us
    haze: str  # the colour of the air, which makes all paler that lies behind the board
    hills: tuple = ()  # along the skyline
    back: tuple = ()  # on the far bank, for tall screens
    front: tuple = ()  # at its edge, seen through the gaps of a board
    near: tuple = ()  # the row that every screen shows; the otter stands before the last thing but one
    lowest: tuple = ()  # below it, for tall screens
    high: tuple = ()  # in the sky: shapes
    air: tuple = ()  # weather, over everything
    far_haze: float = 0.42
    near_haze: float = 0.3
    is_wet: bool = False  # no near bank
    is_sea: bool = False  # no bank at all


class Scene(Land):
    """Draws one view. The map's weather asks it for places, as it does a page of the map."""

    wide, high = WIDE, HIGH

    def __init__(self, index, view):
        super().__init__(index)
        self.view = view

    def spots(self, count, where=None):
        found = ((self.chance.randint(0, WIDE), self.chance.randint(12, HIGH - 12)) for _ in range(count))
        return [spot for spot in found if not where or where(*spot)]

    def is_open_water(self, x, y):
        """Above which birds fly: here they are seen against the sky."""
        return y < SKYLINE - 6

    def is_clear_of_levels(self, x, y):
        """Lanterns rise behind the board, not before the near bank."""
        return y < NEAR - 80

    def row(self, things, foot, stray=2, below=0):
        """From edge to edge of the screen with even gaps, but in no strict line."""
        first, last = SCREEN_EDGES
        gap = (last - first - sum(one.wide + other.wide for one, other in zip(things, things[1:]))) / max(len(things) - 1, 1)
        places, x = [], first
        for thing, after in zip(things, (*things[1:], None)):
            places.append((max(foot + self.chance.randint(-stray, stray), round(below + thing.tall)), round(x), thing))
            x += gap + thing.wide + (after.wide if after else 0)
        return "".join(group(thing.draw(self.chance), x=x, y=y) for y, x, thing in sorted(places, key=lambda place: place[0]))

    def sky(self):
        return box(0, 0, WIDE, 24, 0, self.view.sky[0]) + box(0, 23, WIDE, SKYLINE, 0, steps(self.view.sky))

    def far_bank(self):
        def land(wider):
            y = FAR_SHORE + wider
            return f"M0 {SKYLINE} Q100 {SKYLINE - 7} 200 {SKYLINE - 1} T{WIDE} {SKYLINE - 3} L{WIDE} {y - 6} Q320 {y + 5} 230 {y - 3} T0 {y - 2} Z"

        return self.bank(land, mixed(self.stretch.ground, self.view.haze, 0.5), self.stretch.ground)

    def near_bank(self):
        def land(wider):
            y = NEAR_SHORE - wider
            return f"M0 {y - 74} C40 {y - 22} 120 {y} 200 {y} C280 {y} 360 {y - 22} {WIDE} {y - 74} L{WIDE} {HIGH} L0 {HIGH} Z"

        return self.bank(land, self.stretch.ground, self.lighter(0.12))

    def bank(self, land, top, foot):
        """Land with its edge, and the shallows before it, as on the map."""
        edge, shallows, _ = self.stretch.water
        return path(land(12), shallows) + path(land(5), mixed(edge, SHADE, 0.25)) + path(land(3.5), edge) + path(land(0), down((0, top), (1, foot)))

    def haze(self, top, high, *strengths):
        return box(0, top, WIDE, high, 0, down(*((at, self.view.haze, strength) for at, strength in strengths)))

    def draw(self, name):
        view = self.view
        shore = SKYLINE if view.is_sea else FAR_SHORE - 8
        water = box(0, shore, WIDE, HIGH - shore, 0, down(*[(i / 6, colour, 0.8) for i, colour in enumerate(view.water)], (1, view.water[-1], 0.8)))
        save(
            name,
            WIDE,
            HIGH,
            self.sky(),
            water,
            "" if view.is_sea else self.far_bank(),
            "" if view.is_sea or view.is_wet else self.near_bank(),
            DETAILS,
            *view.high,
            self.row(view.hills, SKYLINE + 6),
            self.haze(0, SKYLINE + 8, (0, 0), (1, 0.6)),
            self.row(view.back, BACK),
            self.row(view.front, FRONT),
            self.haze(SKYLINE - 60, FAR_SHORE - SKYLINE + 72, (0, 0), (0.4, view.far_haze), (0.85, view.far_haze), (1, 0)),
            self.row(view.near, NEAR),
            self.row(view.lowest, LOWEST, 8, BOOSTERS),
            self.haze(400, HIGH - 400, (0, 0), (0.2, view.near_haze), (1, view.near_haze)),
            *(layer(self) for layer in view.air),
        )


def still_water(seed, light, deep):
    """The river itself, wherever it flows: the banks' own light falls through it."""
    chance = random.Random(seed)
    waves = "".join(ripple(chance.randint(0, WIDE), y, 18 + y * 0.05, WHITE, 0.5) for y in range(200, HIGH, 11) for _ in (0, 1))
    return [box(0, 0, WIDE, HIGH, 0, down((0, light), (1, deep))), DETAILS, waves]


def rings(seed):
    """Where the water laps at the board's edge, 320 x 300; the board covers the middle."""
    chance = random.Random(seed)
    return [
        DETAILS,
        *(ripple(x + chance.randint(-6, 6), y + chance.randint(-8, 8), chance.randint(12, 20), WHITE, 0.4) for y in range(70, 260, 24) for x in (6, 314)),
    ]


def sun(x, y, r, colour, strength=0.9):
    return disc(x, y, r * 5, glow(colour, strength)) + disc(x, y, r, colour)


def clouds(colour, opacity=0.7):
    return "".join(cloud(x, y, w, colour, opacity) for x, y, w in ((70, 74, 130), (330, 60, 150), (210, 96, 120), (20, 112, 120), (380, 106, 130)))


def higher(thing, by):
    """In the sky, or on the water's edge; below 0, off the far bank."""
    return Thing(thing.wide, thing.tall + by, lambda chance: group(thing.draw(chance), y=-by))


def stars():
    chance = random.Random(7)
    return "".join(disc(chance.randint(0, WIDE), chance.randint(10, 110), chance.choice((0.7, 1, 1.4)), WHITE, opacity=0.8) for _ in range(60))


def ceiling():
    """The roof of a cave, with stone that hangs from it."""
    chance = random.Random(2)
    stones = " ".join(f"L{x} {chance.randint(66, 84)} L{x + 13} {chance.randint(86, 118)}" for x in range(0, WIDE, 26))
    return path(f"M0 0 L0 70 {stones} L{WIDE} 70 L{WIDE} 0 Z", "#241c4c")


# What stands in several rows of a view.
PARASOL = stall(False)
FIREFLIES = bush(NIGHT, LAMP)
BERRIES = bush(SNOW, RED)
WHITE_BUSH = bush(FRESH, WHITE)
ROSE_BUSH = bush(FRESH, LOTUS_LIGHT)
LOTUS_PAD = lily(DAY, 1)
FIRE_FLOWERS = flowers("#ff6a5a", GOLD)
POISON = pool(VIOLET, True)
SALT_GRASS = reeds("#4c7450", "#e8d8a8")
BLOWN_GRASS = reeds("#7c9458", PAPER, 9)
RAFT_STALL = stall(True, planks)
WET_CHEDI = chedi(False, wake)
CRAG = spires(SLATE, wake)
SEA_ROCK = rock(SLATE, wake)
LIT_POND = in_pond(krathong() * 1.2, "#4a5cb8", "#6c68a8")
EARS = reeds("#a8842c", "#fff0a8")
BULRUSHES = reeds("#b4c46a", "#4a2c28")
STUMP = column(BRICK, shadow)
PILLAR = column((PAPER, PAPER, PAPER_SHADE, "#8a7458"), wake)
RIPE_PADDY = paddy("#f8e48c", "#c08c24", "#a8a04c")
WET_PADDY = paddy("#a8d0d0", FRESH[2], "#56845c")

VIEWS = (
    View(  # The landing: noon
        sky=("#5cc0f0", "#98dcf6", "#d4f4f6"),
        water=("#b4f0ea", "#86dcdc", "#5cc8d2", "#4cbccc"),
        haze="#effcf4",
        high=(clouds(WHITE),),
        back=(palm(FRESH), pavilion() * 0.62, chedi() * 0.75, stilt_house(SCARLET) * 0.8, palm(FRESH), tree(FRESH) * 0.8, tree(FRESH) * 0.8),
        front=(big_leaves(FRESH) * 0.7, palm(FRESH) * 0.7, ROSE_BUSH, ROSE_BUSH, palm(FRESH) * 0.7, big_leaves(FRESH) * 0.7),
        near=(palm(FRESH) * 0.9, pavilion() * 0.45, flowers(WHITE), higher(moored_boat(shadow), 23), stilt_house(SCARLET) * 0.66, big_leaves(FRESH) * 0.8, flowers(WHITE), palm(FRESH) * 0.9),
        lowest=(ROSE_BUSH * 1.4, flowers(WHITE) * 1.4, big_leaves(FRESH), flowers(WHITE) * 1.4, ROSE_BUSH * 1.4),
    ),
    View(  # The rabbit meadow: a spring morning
        sky=("#8ed8f4", "#c4eef0", "#fdf6c8"),
        water=("#c8f2e4", "#9ce6e0", "#7cd8dc", "#6cccd8"),
        haze="#fdfbdc",
        high=(sun(316, 84, 17, "#fff6b0"), clouds(WHITE)),
        back=(haystack(), burrow_hill() * 0.7, tree(FRESH) * 0.9, burrow_hill() * 0.7, haystack()),
        front=(carrot_bed() * 0.8, flowers(WHITE, LOTUS, "#c8a0ff"), rabbit() * 0.6, flowers(WHITE, LOTUS, "#c8a0ff"), rabbit() * 0.6, carrot_bed() * 0.8),
        near=(haystack(), rabbit(), flowers(LOTUS, "#c8a0ff"), rabbit(), flowers(LOTUS, "#ff8a6a"), rabbit(), carrot_bed() * 0.95, haystack()),
        lowest=(flowers(WHITE, LOTUS) * 1.4, carrot_bed(), rabbit() * 1.2, flowers("#c8a0ff") * 1.4, flowers(WHITE) * 1.4, carrot_bed()),
    ),
    View(  # The crystal cave: glowing dark
        sky=("#2c2458", "#43387c", "#6a5cb0"),
        water=("#7ad0e0", "#4ca8cc", "#3c84b8", "#3870ac"),
        haze="#8478c8",
        high=(ceiling(),),
        back=(spires(CAVE), crystals(TEAL) * 1.5, crystals(VIOLET) * 1.1, spires(CAVE) * 1.2, crystals(PINK) * 1.5, spires(CAVE)),
        front=(crystals(PINK) * 0.7, toadstools(TEAL), crystals(VIOLET) * 0.7, toadstools(TEAL), crystals(TEAL) * 0.7, crystals(AMBER) * 0.7),
        near=(crystals(TEAL), toadstools(TEAL) * 1.3, crystals(PINK), spires(CAVE) * 0.7, crystals(VIOLET), toadstools(TEAL) * 1.3, crystals(AMBER)),
        lowest=(rock(CAVE) * 1.3, crystals(PINK), toadstools(TEAL) * 1.6, crystals(TEAL), rock(CAVE) * 1.3),
        air=(terrain.glitter,),
        far_haze=0.3,
        near_haze=0.28,
    ),
    View(  # The masked fair on the beach: a holiday afternoon
        sky=("#5cd0ee", "#a4ecee", "#fff4d0"),
        water=("#d0fbf0", "#9cf0e6", "#74e2de", "#60d4d6"),
        haze="#fffbe8",
        high=(clouds(WHITE),),
        back=(palm(FRESH) * 0.9, tent() * 0.9, big_wheel() * 0.85, tent() * 0.9, giant_mask() * 0.95, palm(FRESH) * 0.9),
        front=(PARASOL * 0.6, seashell(), giant_mask() * 0.5, PARASOL * 0.6, seashell(), giant_mask() * 0.5, PARASOL * 0.6),
        near=(tent() * 0.66, giant_mask() * 0.62, PARASOL * 0.9, giant_mask() * 0.62, seashell(), tent() * 0.66, PARASOL * 0.9),
        lowest=(seashell() * 1.4, seashell() * 1.4, PARASOL, seashell() * 1.4, seashell() * 1.4),
    ),
    View(  # The monsoon: grey, and all is wet
        sky=("#7c94a8", "#a0b4c0", "#c4d4d4"),
        water=("#bcd4d8", "#98bccc", "#7ca4bc", "#6c96b0"),
        haze="#c8d8d8",
        high=(clouds("#5c7488"),),
        hills=(limestone(WET_HILLS) * 0.8, limestone(WET_HILLS) * 0.7, limestone(WET_HILLS) * 0.8),
        back=(higher(rain_cloud() * 0.9, 26), WET_PADDY * 0.8, WET_PADDY * 0.8, higher(rain_cloud() * 0.9, 26), palm(DEEP) * 0.8, WET_PADDY * 0.8),
        front=(big_leaves(DEEP) * 0.8, buffalo() * 0.6, WET_PADDY * 0.7, buffalo() * 0.6, big_leaves(DEEP) * 0.8),
        near=(big_leaves(DEEP), buffalo() * 1.1, big_leaves(DEEP), buffalo() * 1.1, WET_PADDY * 0.9, big_leaves(DEEP)),
        lowest=(WET_PADDY, WET_PADDY, WET_PADDY),
        air=(terrain.rain,),
    ),
    View(  # The poison marsh: a green mist
        sky=("#6c7c58", "#98a874", "#c8d49c"),
        water=("#c8a4dc", "#a880c8", "#9068b4", "#8058a8"),
        haze="#c4cc9c",
        back=(dead_tree(), toadstools(VIOLET) * 1.8, dead_tree() * 1.1, toadstools(SCARLET) * 1.6, dead_tree() * 1.1, dead_tree()),
        front=(POISON * 0.8, BULRUSHES, toadstools(VIOLET), BULRUSHES, toadstools(VIOLET), POISON * 0.8),
        near=(dead_tree() * 0.78, toadstools(VIOLET) * 1.7, POISON * 1.05, BULRUSHES * 1.2, toadstools(SCARLET) * 1.7, POISON * 1.05, dead_tree() * 0.78),
        lowest=(BULRUSHES * 1.3, POISON, toadstools(VIOLET) * 1.6, BULRUSHES * 1.3, POISON),
        air=(terrain.mist,),
    ),
    View(  # The bird market: a rosy morning
        sky=("#f8b8b8", "#fcd4bc", "#fff0d0"),
        water=("#e8f4e4", "#b4ece0", "#88dcd8", "#70ced0"),
        haze="#fff2e0",
        high=(sun(84, 90, 16, "#fffbe0"), clouds(WHITE)),
        back=(tree(PINK) * 0.9, cage_shop() * 0.72, cage_pole() * 0.8, tree(PINK) * 0.9, cage_shop() * 0.72, tree(PINK) * 0.9),
        front=(songbird(), cage_pole() * 0.5, WHITE_BUSH, songbird(), WHITE_BUSH, cage_pole() * 0.5, songbird()),
        near=(tree(PINK) * 0.76, songbird() * 1.5, cage_pole() * 0.64, songbird() * 1.5, cage_shop() * 0.54, songbird() * 1.5, WHITE_BUSH, tree(PINK) * 0.76),
        lowest=(songbird() * 1.4, WHITE_BUSH * 1.3, songbird() * 1.4, songbird() * 1.4, WHITE_BUSH * 1.3, songbird() * 1.4),
        air=(terrain.flock,),
    ),
    View(  # The hungry garden: green light under great leaves
        sky=("#2c8464", "#5cb088", "#a8dcae"),
        water=("#b0ecd0", "#80d8b8", "#5cc0a4", "#4cac98"),
        haze="#b4e4bc",
        hills=(big_leaves(DEEP) * 2, big_leaves(DEEP) * 2, big_leaves(DEEP) * 2, big_leaves(DEEP) * 2, big_leaves(DEEP) * 2),
        back=(big_leaves(FRESH) * 1.2, hungry_flower() * 0.9, flytrap(), big_leaves(FRESH) * 1.2, hungry_flower() * 0.9, flytrap()),
        front=(big_leaves(DEEP) * 0.7, frog_pond() * 0.6, FIRE_FLOWERS, frog_pond() * 0.6, FIRE_FLOWERS, big_leaves(DEEP) * 0.7),
        near=(big_leaves(FRESH), hungry_flower() * 0.74, frog_pond() * 1.05, flytrap() * 0.76, hungry_flower() * 0.74, big_leaves(FRESH) * 0.9, flytrap() * 0.76),
        lowest=(FIRE_FLOWERS * 1.4, frog_pond(), big_leaves(DEEP), FIRE_FLOWERS * 1.4, frog_pond()),
    ),
    View(  # The night of lanterns
        sky=("#1c2458", "#34407c", "#6c68a8"),
        water=("#8078b0", "#5c64a8", "#444e94", "#384084"),
        haze="#6c70ac",
        high=(stars(), sun(310, 86, 13, "#fff4d0", 0.5)),
        back=(tree(NIGHT) * 0.9, lantern_string(), chedi(True) * 0.8, stilt_house(SCARLET) * 0.85, lantern_string()),
        front=(FIREFLIES, lantern_string() * 0.6, FIREFLIES, lantern_string() * 0.6, FIREFLIES),
        near=(palm(NIGHT) * 0.7, lantern_string() * 0.8, LIT_POND, lantern_string() * 0.8, LIT_POND, FIREFLIES, palm(NIGHT) * 0.7),
        lowest=(FIREFLIES * 1.4, lantern_string() * 0.9, FIREFLIES * 1.4, lantern_string() * 0.9, FIREFLIES * 1.4),
        air=(terrain.sky_lanterns,),
        far_haze=0.3,
        near_haze=0.24,
    ),
    View(  # The sluice gates: harvest time
        sky=("#78c4e4", "#c4e4dc", "#fff0b4"),
        water=("#d0f0ec", "#9cdce4", "#78c8dc", "#64bcd4"),
        haze="#fff8dc",
        high=(clouds(WHITE),),
        back=(haystack(), water_wheel() * 0.85, RIPE_PADDY, in_pond(sluice()) * 0.75, haystack()),
        front=(EARS, RIPE_PADDY * 0.7, EARS, haystack() * 0.7, RIPE_PADDY * 0.7, EARS),
        near=(haystack() * 1.05, water_wheel() * 0.54, sluice() * 0.66, water_wheel() * 0.54, sluice() * 0.66, EARS * 1.2, haystack() * 1.05),
        lowest=(RIPE_PADDY, EARS * 1.3, RIPE_PADDY, EARS * 1.3, RIPE_PADDY),
    ),
    View(  # The cold morning: snow
        sky=("#a8c4e8", "#cce0f4", "#f0f4fa"),
        water=("#dcf0fa", "#bce2f4", "#a0d0ec", "#90c2e4"),
        haze="#f4f8ff",
        hills=(snowy_peak() * 0.8, snowy_peak() * 0.7, snowy_peak() * 0.8),
        back=(frosty_pine(), frosty_pine() * 0.8, snowman(), frosty_pine(), frosty_pine() * 0.8, snowman(), frosty_pine(), frosty_pine() * 0.8),
        front=(frosty_pine() * 0.6, BERRIES, snowman() * 0.45, frosty_pine() * 0.6, BERRIES, frosty_pine() * 0.6),
        near=(frosty_pine() * 0.78, snowman() * 0.8, BERRIES * 1.1, frosty_pine() * 0.78, crystals(BLUE) * 0.7, snowman() * 0.8, BERRIES * 1.1, frosty_pine() * 0.78),
        lowest=(BERRIES * 1.2, frosty_pine() * 0.9, rock(SNOW) * 1.3, frosty_pine() * 0.9, BERRIES * 1.2),
        air=(terrain.snow,),
    ),
    View(  # The floating market: busy late morning
        sky=("#7cc8e4", "#b8e4dc", "#f4f4d0"),
        water=("#c0ecd8", "#94d8c4", "#74c4b4", "#64b4a8"),
        haze="#f0f8e0",
        high=(clouds(WHITE),),
        back=(stilt_house(BLUE) * 0.95, stall() * 0.9, stilt_house(SCARLET) * 0.95, stall() * 0.9, stilt_house(AMBER) * 0.95, stall() * 0.9, stilt_house(BLUE) * 0.95),
        front=(goods() * 0.8, higher(market_boat() * 0.8, -13), higher(market_boat() * 0.8, -13), goods() * 0.8),
        near=(RAFT_STALL * 0.92, market_boat() * 1.15, LOTUS_PAD * 1.2, market_boat() * 1.15, LOTUS_PAD * 1.2, RAFT_STALL * 0.92),
        lowest=(market_boat() * 1.2, LOTUS_PAD * 1.3, market_boat() * 1.2, LOTUS_PAD * 1.3, market_boat() * 1.2),
        is_wet=True,
    ),
    View(  # The monsters of the deep: a storm is near
        sky=("#28405c", "#4c6c88", "#88a8b4"),
        water=("#7ca8bc", "#4c80a4", "#346890", "#2c5880"),
        haze="#88a4b4",
        high=(clouds("#1c3048"),),
        back=(CRAG, CRAG, monster(giants.puffer) * 0.8, CRAG, monster(giants.cobra) * 0.8, CRAG, CRAG),
        front=(SEA_ROCK, tentacle() * 0.8, SEA_ROCK, tentacle() * 0.8, SEA_ROCK, tentacle() * 0.8),
        near=(tentacle() * 1.05, monster(giants.crab) * 0.54, tentacle() * 1.05, monster(giants.octopus) * 0.54, tentacle() * 1.05, whirlpool(), CRAG * 0.76),
        lowest=(whirlpool() * 1.2, tentacle() * 1.2, SEA_ROCK * 1.3, tentacle() * 1.2, whirlpool() * 1.2),
        near_haze=0.4,
        is_sea=True,
    ),
    View(  # The flooded temple: the mist of a quiet dawn
        sky=("#a8d8d4", "#cceadc", "#f4f6e0"),
        water=("#d0f2e8", "#a8e2d8", "#88d0cc", "#78c4c4"),
        haze="#ecf8ee",
        high=(sun(200, 96, 18, "#fffde8"),),
        back=(PILLAR * 1.2, sunken_hall() * 0.8, WET_CHEDI * 0.7, PILLAR * 1.2, sunken_hall() * 0.8, PILLAR * 1.2),
        front=(LOTUS_PAD, PILLAR, LOTUS_PAD, PILLAR, LOTUS_PAD),
        near=(PILLAR * 1.2, sunken_hall() * 0.46, LOTUS_PAD * 1.2, monster(giants.toad) * 0.5, WET_CHEDI * 0.48, sunken_hall() * 0.46, LOTUS_PAD * 1.2, PILLAR * 1.2),
        lowest=(LOTUS_PAD * 1.5, PILLAR * 1.2, LOTUS_PAD * 1.5, PILLAR * 1.2, LOTUS_PAD * 1.5),
        is_wet=True,
    ),
    View(  # The monsoon wind: a bright, blown sky
        sky=("#6cbcdc", "#acdce0", "#eef4d4"),
        water=("#c8ecec", "#98d8e0", "#74c4d4", "#64b8cc"),
        haze="#f2f8e4",
        high=(clouds(WHITE),),
        back=(palm(FRESH, True) * 0.9, windmill() * 0.72, kite() * 0.9, windmill() * 0.72, kite() * 0.9, palm(FRESH, True) * 0.9),
        front=(BLOWN_GRASS, wind_bag() * 0.7, BLOWN_GRASS, BLOWN_GRASS, wind_bag() * 0.7, BLOWN_GRASS),
        near=(palm(FRESH, True) * 0.7, windmill() * 0.41, wind_bag(), kite() * 0.52, windmill() * 0.41, wind_bag(), BLOWN_GRASS * 1.3, palm(FRESH, True) * 0.7),
        lowest=(BLOWN_GRASS * 1.4, BLOWN_GRASS * 1.4, palm(FRESH, True) * 0.75, BLOWN_GRASS * 1.4, BLOWN_GRASS * 1.4, BLOWN_GRASS * 1.4),
        air=(terrain.gusts,),
    ),
    View(  # The town of canals: a clear afternoon between white walls
        sky=("#8cc4e4", "#c8e0e4", "#f8ecdc"),
        water=("#c4ecf0", "#94d6e0", "#74c2d4", "#64b4cc"),
        haze="#f8f4ec",
        high=(clouds(WHITE),),
        back=(shophouses(), shophouses(), shophouses(), shophouses(), shophouses()),
        front=(tree(FRESH) * 0.5, goods() * 0.8, tree(FRESH) * 0.5, goods() * 0.8, tree(FRESH) * 0.5, goods() * 0.8),
        near=(shophouses() * 0.68, goods(), shophouses() * 0.68, tree(FRESH) * 0.68, shophouses() * 0.68, goods(), shophouses() * 0.68),
        lowest=(goods() * 1.2, tree(FRESH) * 0.9, bush(FRESH, RED) * 1.3, tree(FRESH) * 0.9, goods() * 1.2),
    ),
    View(  # The old pagoda: the last warm hour
        sky=("#e0a080", "#f4c494", "#ffe8b0"),
        water=("#f0e0b8", "#bcd4b4", "#94c0a8", "#7cb0a0"),
        haze="#fbe8c0",
        high=(sun(304, 92, 20, "#fff2c0"), clouds("#fff0dc")),
        back=(tree(AMBER) * 0.9, brick_pagoda() * 0.62, brick_pagoda() * 0.78, tree(AMBER) * 0.9, brick_pagoda() * 0.62, tree(AMBER) * 0.9),
        front=(broken_wall() * 0.9, STUMP * 0.8, bush(FRESH), STUMP * 0.8, broken_wall() * 0.9, bush(FRESH)),
        near=(tree(AMBER) * 0.76, brick_pagoda() * 0.37, broken_wall() * 1.1, STUMP * 1.05, brick_pagoda() * 0.37, STUMP * 1.05, broken_wall() * 1.1, tree(AMBER) * 0.76),
        lowest=(STUMP * 1.2, bush(FRESH) * 1.3, broken_wall() * 1.3, STUMP * 1.2, bush(FRESH) * 1.3),
    ),
    View(  # The delta: pale evening over sand and water
        sky=("#a8b4dc", "#e0c4d8", "#ffdcc4"),
        water=("#f4dcd0", "#c0d8dc", "#98ccd8", "#80bcd0"),
        haze="#fbe8dc",
        high=(clouds("#fff0ec"),),
        back=(mangrove() * 0.9, lift_net() * 0.85, stilt_house(STRAW) * 0.8, mangrove() * 0.9, lift_net() * 0.85, mangrove() * 0.9),
        front=(mangrove() * 0.55, egret() * 0.6, mangrove() * 0.55, egret() * 0.6, egret() * 0.6, mangrove() * 0.55, egret() * 0.6),
        near=(mangrove() * 0.78, egret() * 1.1, lift_net() * 0.64, mangrove() * 0.78, egret() * 1.1, egret(), SALT_GRASS, mangrove() * 0.78),
        lowest=(SALT_GRASS * 1.3, egret() * 1.2, mangrove() * 0.9, SALT_GRASS * 1.3, egret() * 1.2, SALT_GRASS * 1.3),
        air=(terrain.flock,),
    ),
    View(  # The night of lights, at sea: the sun has just gone
        sky=("#2c2c6c", "#84508c", "#f49c80"),
        water=("#e89c8c", "#8c6498", "#4c4c8c", "#343c7c"),
        haze="#a078a4",
        high=(stars(), sun(200, 128, 24, "#ffe0a0")),
        back=(island() * 0.8, higher(firework() * 0.9, 26), junk() * 0.9, higher(firework() * 0.9, 34), lighthouse() * 0.8, higher(firework() * 0.8, 30)),
        front=(krathong(), krathong(), junk() * 0.5, krathong(), krathong(), krathong()),
        near=(krathong() * 1.1, friend_afloat("A") * 0.88, krathong() * 1.1, great_lotus() * 0.42, friend_afloat("E") * 0.88, krathong() * 1.1, junk() * 0.6),
        lowest=(krathong() * 1.3, whale() * 0.8, krathong() * 1.3, krathong() * 1.3, friend_afloat("D"), krathong() * 1.3),
        air=(terrain.sky_lanterns,),
        is_sea=True,
        far_haze=0.3,
        near_haze=0.24,
    ),
)


def draw():
    for number, (seed, light, deep) in enumerate(((3, "#dcebe8", "#9fc4c8"), (8, "#ece9da", "#b2c6bc")), 1):
        save(f"B1{number}", WIDE, HIGH, *still_water(seed, light, deep))
    for number in range(1, 6):
        save(f"B1{number}_1", 320, 300, *rings(number))
    save_scene("Banks_lake", *river_view(DAY), group(*backdrop(DAY), x=40, y=112))
    for index, view in enumerate(VIEWS):
        Scene(index, view).draw(f"Banks_{index + 1:02}")
