"""The stretches of the river, one for each page of the map, as docs/levels.md tells them: from the landing to the sea."""
from dataclasses import dataclass

import giants
import terrain
from river import EVENING
from scenery import *


@dataclass
class Stretch:
    ground: str
    water: tuple  # bank, shallows, deep middle
    bends: tuple  # where the river turns: (height in the page, distance to the right of the page's middle)
    landmarks: tuple = ()  # each stands once, from the foot of the page upwards, where there is most room
    ashore: tuple = ()  # (thing, at most so many)
    afloat: tuple = ()
    breadth: int = 50  # from the river's middle to its bank
    rough: float = 3  # how far the bank strays from its line; 0 for a wall
    floor: tuple = (terrain.grass,)  # drawn on the ground
    on_water: tuple = ()  # drawn on the river, under all things
    sky: tuple = ()  # drawn over everything
    flooded: bool = False  # landmarks may stand in the water too
    levels_end: int = 1136  # the height up to which landmarks stand
    fixed: tuple = ()  # (thing, x, height)


CLEAR = ("#f7ecc4", "#5ccbd8", "#38aec8")
WET_HILLS = ("#dfe8e4", "#a4b8bc", "#3f8f62")
OPEN_SEA = ("#2c3f96", "#2c3f96", "#2c3f96")

STRETCHES = [
    Stretch(  # The landing
        "#a9dc78",
        CLEAR,
        ((230, 52), (520, -54), (850, 50)),
        (pavilion(), stilt_house(SCARLET), pavilion(), stilt_house(SCARLET, STRAW), chedi(), stilt_house(SCARLET)),
        ((palm(FRESH), 9), (tree(FRESH), 9), (big_leaves(FRESH), 8), (bush(FRESH, LOTUS_LIGHT), 14), (flowers(WHITE), 12)),
        ((moored_boat() * 0.8, 4), (lily() * 1.15, 36)),
        breadth=58,
    ),
    Stretch(  # The rabbit meadow
        "#d2ea7c",
        ("#a4cf5c", "#7cdce4", "#52c2dc"),
        ((170, -46), (360, 40), (560, -50), (770, 48), (960, -36)),
        (burrow_hill(), carrot_bed(), burrow_hill(), carrot_bed(), burrow_hill(), carrot_bed(), burrow_hill()),
        ((rabbit(), 18), (haystack(), 6), (carrot_bed(), 4), (tree(FRESH), 4), (flowers(WHITE, LOTUS, "#c8a0ff", "#ff8a6a"), 90)),
        ((lily(), 5),),
        breadth=44,
    ),
    Stretch(  # The crystal cave
        "#453a7c",
        ("#7c6cb8", "#3cd0dc", "#2492c0"),
        ((200, 46), (430, -24), (600, 20), (880, -56)),
        tuple(crystals(tone) * 2 for tone in (TEAL, PINK, VIOLET, TEAL, AMBER, PINK)),
        ((spires(CAVE), 20), (crystals(TEAL, PINK, VIOLET), 16), (toadstools(TEAL), 10), (crystals(TEAL, PINK) * 0.5, 16), (rock(CAVE), 12)),
        rough=7,
        floor=(terrain.pebbles, terrain.cave_walls),
        sky=(terrain.glitter,),
    ),
    Stretch(  # The masked fair on the beach
        "#fbe6ae",
        ("#fffaf0", "#7fe8dc", "#38c8d0"),
        ((300, -60), (800, 60)),
        (giant_mask() * 1.3, big_wheel(), tent() * 1.2, giant_mask() * 1.3, big_wheel(), tent() * 1.2),
        ((tent(), 6), (giant_mask(), 8), (stall(False), 7), (palm(FRESH), 6), (seashell(), 34)),
        breadth=56,
        floor=(terrain.dunes,),
        on_water=(terrain.bunting,),
    ),
    Stretch(  # The monsoon
        "#6fa88c",
        ("#9cb8a0", "#6ca8c4", "#4c84ac"),
        ((190, 54), (450, -56), (700, 54), (950, -46)),
        (rain_cloud(), limestone(WET_HILLS), rainbow(), rain_cloud(), limestone(WET_HILLS), rain_cloud(), rainbow()),
        ((paddy("#a8d0d0", FRESH[2], "#56845c"), 8), (buffalo(), 4), (rain_cloud() * 0.8, 3), (big_leaves(DEEP), 12), (palm(DEEP), 6), (bush(DEEP), 10)),
        on_water=(terrain.raindrops,),
        sky=(terrain.rain,),
    ),
    Stretch(  # The poison marsh
        "#6c7a4c",
        ("#4a5238", "#a468cc", "#7a44ac"),
        ((150, -30), (330, 44), (480, 6), (640, 50), (900, -54)),
        (dead_tree() * 1.6, toadstools(VIOLET) * 2.8, dead_tree() * 1.6, toadstools(SCARLET) * 2.6, dead_tree() * 1.6),
        ((pool(VIOLET, True), 12), (dead_tree(), 12), (toadstools(VIOLET), 14), (reeds("#b4c46a", "#4a2c28"), 36)),
        rough=9,
        on_water=(terrain.bubbles,),
        sky=(terrain.mist,),
    ),
    Stretch(  # The bird market
        "#f4c8a0",
        ("#fff0d8", "#6cd4d0", "#40b4c0"),
        ((240, 56), (400, 50), (680, -56), (880, -48)),
        (cage_shop(), cage_pole() * 1.4, cage_shop(), cage_shop(), cage_pole() * 1.4, cage_shop()),
        ((cage_pole(), 14), (tree(PINK), 10), (stall(), 4), (songbird(), 24), (bush(FRESH, WHITE), 8)),
        breadth=46,
        rough=0,
        floor=(terrain.paving,),
        sky=(terrain.flock,),
    ),
    Stretch(  # The hungry garden
        "#2a7852",
        ("#1f6048", "#5cc8a8", "#34a498"),
        ((180, -54), (400, 54), (620, -54), (840, 54), (1010, -16)),
        (hungry_flower() * 1.25, flytrap() * 1.6, hungry_flower() * 1.25, flytrap() * 1.6, hungry_flower() * 1.25, flytrap() * 1.5),
        ((frog_pond(), 7), (flytrap(), 8), (hungry_flower() * 0.7, 5), (big_leaves(FRESH) * 1.2, 16), (big_leaves(DEEP), 24), (flowers("#ff6a5a", GOLD), 16)),
        ((lily(DAY, 0), 16),),
        breadth=46,
        rough=5,
    ),
    Stretch(  # The night of lanterns
        "#26346c",
        ("#6c68a8", "#4a5cb8", "#34429c"),
        ((280, 56), (620, -52), (930, 36)),
        (lantern_string() * 1.2, chedi(True), stilt_house(SCARLET), lantern_string() * 1.2, chedi(True), stilt_house(SCARLET)),
        ((lantern_string(), 8), (tree(NIGHT), 12), (palm(NIGHT), 6), (bush(NIGHT, LAMP), 12)),
        ((krathong(), 30),),
        breadth=60,
        sky=(terrain.sky_lanterns,),
    ),
    Stretch(  # The sluice gates
        "#e4cc6c",
        ("#b4bcc0", "#58c0dc", "#3ca0cc"),
        ((130, -48), (340, -48), (470, 48), (690, 48), (820, -48), (1000, -48)),
        (in_pond(sluice()), water_wheel() * 1.1) * 3,
        ((paddy("#f8e48c", "#c08c24", "#a8a04c"), 12), (haystack(), 8), (tree(FRESH), 4), (reeds("#a8842c", "#fff0a8"), 30)),
        rough=0,
        floor=(terrain.grass, terrain.ditches),
        on_water=(terrain.weirs,),
    ),
    Stretch(  # The cold morning
        "#e4eefc",
        (WHITE, "#a4dcf4", "#78b8e8"),
        ((260, -56), (540, 30), (720, -12), (930, 52)),
        (snowman() * 1.5, snowy_peak(), snowman() * 1.5, snowy_peak(), snowman() * 1.5, snowy_peak()),
        ((frosty_pine(), 30), (snowman() * 0.8, 4), (crystals(BLUE) * 0.6, 6), (bush(SNOW, RED), 10), (rock(SNOW), 8)),
        ((floe(), 20),),
        rough=5,
        floor=(terrain.dunes,),
        sky=(terrain.snow,),
    ),
    Stretch(  # The floating market
        "#9cc868",
        ("#b07c48", "#6cc0a4", "#48a498"),
        ((220, 44), (560, -44), (900, 44)),
        (stilt_house(SCARLET), stilt_house(BLUE), stilt_house(AMBER), stilt_house(SCARLET), stilt_house(BLUE), stilt_house(AMBER)),
        ((stall(), 16), (goods(), 10), (big_leaves(FRESH), 8)),
        ((swallower(), 4), (market_boat() * 0.8, 16), (lily(DAY, 0.2), 8)),
        breadth=110,
        rough=0,
        floor=(terrain.planks,),
    ),
    Stretch(  # The monsters of the deep
        "#3c4868",
        ("#8090b0", "#1f6498", "#123c70"),
        ((210, -56), (560, 58), (900, -58)),
        (monster(giants.crab) * 1.15, monster(giants.puffer) * 1.15, monster(giants.cobra) * 1.15),
        ((spires(SLATE), 22), (rock(SLATE), 24)),
        ((whirlpool(), 9), (tentacle(), 13)),
        breadth=160,
        rough=9,
        floor=(terrain.pebbles,),
        flooded=True,
    ),
    Stretch(  # The flooded temple
        "#84d0c0",
        ("#a8e4d4", "#58bcc0", "#3ca4b4"),
        ((180, 50), (440, -52), (720, 54), (960, -40)),
        (sunken_hall(), monster(giants.toad) * 0.8, sunken_hall(), monster(giants.octopus) * 0.8, sunken_hall(), monster(giants.buffalo) * 0.8, sunken_hall()),
        ((chedi() * 0.75, 7), (column((PAPER, PAPER, PAPER_SHADE, "#8a7458"), wake), 24), (lily(), 24)),
        floor=(terrain.paving, terrain.ripples),
        flooded=True,
    ),
    Stretch(  # The monsoon wind
        "#b4c890",
        ("#e8e4c4", "#70bcd0", "#4c98bc"),
        ((380, -58), (640, 56), (860, 10), (980, 34)),
        (windmill(), kite() * 1.2, windmill(), wind_bag() * 1.5, windmill(), in_pond(monster(giants.catfish) * 0.75), windmill()),
        ((kite(), 9), (palm(FRESH, True), 14), (wind_bag(), 3), (reeds("#7c9458", PAPER, 9), 50)),
        sky=(terrain.gusts,),
    ),
    Stretch(  # The town of canals
        "#d8d0c8",
        ("#b8644c", "#58b8cc", "#3c9cbc"),
        ((140, 46), (420, 46), (560, -46), (960, -46)),
        (shophouses() * 1.2,) * 6,
        ((shophouses(), 16), (goods(), 14), (tree(FRESH) * 0.7, 8), (bush(FRESH, RED), 8)),
        ((moored_boat() * 0.65, 5),),
        breadth=48,
        rough=0,
        floor=(terrain.paving, terrain.side_canals),
    ),
    Stretch(  # The old pagoda
        "#d8a868",
        ("#a86c48", "#78b8a4", "#509890"),
        ((240, -58), (600, 58), (920, -50)),
        (brick_pagoda() * 1.15, brick_pagoda() * 0.85, brick_pagoda() * 1.25, brick_pagoda() * 0.85, brick_pagoda() * 1.15),
        ((brick_pagoda() * 0.55, 5), (tree(AMBER), 9), (broken_wall(), 12), (pool(VIOLET, True) * 0.7, 4), (column(BRICK, shadow), 16), (bush(FRESH), 8)),
        breadth=46,
        rough=5,
        floor=(terrain.grass, terrain.pebbles),
        on_water=(terrain.broken_dam,),
    ),
    Stretch(  # The delta
        "#c8a888",
        ("#f8e4b8", "#6cc8d4", "#54b4d0"),
        ((200, 34), (470, -40), (760, 36), (980, -16)),
        (lift_net(), stilt_house(STRAW), lift_net(), stilt_house(STRAW), lift_net()),
        ((mangrove(), 24), (mangrove() * 0.65, 14), (egret(), 14), (reeds("#4c7450", "#e8d8a8"), 20)),
        ((moored_boat() * 0.7, 4),),
        breadth=46,
        rough=5,
        floor=(terrain.dunes, terrain.arms),
        sky=(terrain.flock,),
    ),
    Stretch(  # The night of lights, at sea: the six friends wait along the last ten levels, and beside the last one the great lotus
        OPEN_SEA[0],
        OPEN_SEA,
        ((190, -44), (380, 10), (580, 50), (800, 50), (1000, -30)),
        landmarks=tuple(friend_afloat(letter) for letter in "ABCDEF"),
        fixed=((great_lotus(), 116, 532), (whale(), 110, 800), (reef(), 104, 18), (reef(), 216, 18), (lighthouse(), 250, 110)),
        afloat=(
            (junk(), 3),
            (island(), 2),
            (firework(), 6),
            (krathong(), 22),
            (lily(EVENING), 8),
        ),
        breadth=300,
        floor=(),
        on_water=(terrain.swell,),
        sky=(terrain.sky_lanterns, terrain.glitter),
        flooded=True,
        levels_end=540,
    ),
    Stretch(  # The open sea, where no level lies yet
        OPEN_SEA[0],
        OPEN_SEA,
        ((300, -50), (760, 50)),
        afloat=((island(), 4), (whale(), 2), (junk(), 3), (firework(), 2), (krathong(), 10)),
        breadth=300,
        floor=(),
        on_water=(terrain.swell,),
        sky=(terrain.glitter,),
    ),
]
