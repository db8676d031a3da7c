#!/usr/bin/env python3
"""Generates the grounds of the scenes:  make_ground.py MainIsland | Church | Waterfall | Mine | Crypt

Overwrites data/terrain/NAME-heights.png and NAME-paint.png, and for a cave NAME-roof.png. For small changes, paint these
maps instead, then let plant.py put everything back on the ground.
"""

import math
import sys

from ground import DATA, FOOT, noise, read_json, smooth, write_png

SEABED, SAND, DRY, MEADOW, WOODS, ROCK, PATH, STONE = range(8)  # the surfaces of data/terrain/*.json


def gauss(x, z, center, width):
    return math.exp(-((x - center[0]) ** 2 + (z - center[1]) ** 2) / width ** 2)


def along(points, step=1.0):
    """A smooth line through the points, as a list of places about a step apart."""
    line = []
    for i in range(len(points) - 1):
        before, a, b, after = points[max(i - 1, 0)], points[i], points[i + 1], points[min(i + 2, len(points) - 1)]
        count = max(int(math.dist(a, b) / step), 1)
        for k in range(count):
            t = k / count
            line.append(tuple(
                0.5 * (2 * a[n] + (b[n] - before[n]) * t + (2 * before[n] - 5 * a[n] + 4 * b[n] - after[n]) * t * t
                       + (3 * a[n] - before[n] - 3 * b[n] + after[n]) * t ** 3) for n in (0, 1)))
    return line + [points[-1]]


class Way:
    """A path laid into the land: level across, and never too steep along."""

    def __init__(self, points, height, width=1.6, steepest=0.36, ends=(None, None)):
        self.width = width
        self.line = along(points)
        levels = [height(x, z) for x, z in self.line]
        for _ in range(60):
            levels = [levels[0]] + [(levels[i - 1] + 2 * levels[i] + levels[i + 1]) / 4
                                    for i in range(1, len(levels) - 1)] + [levels[-1]]
        for order in (range(1, len(levels)), range(len(levels) - 2, -1, -1)):
            for i in order:
                other = i - 1 if order.step > 0 else i + 1
                far = math.dist(self.line[i], self.line[other]) * steepest
                levels[i] = min(levels[i], levels[other] + far)
        self.levels = levels
        self.cells = {}
        for i, (x, z) in enumerate(self.line):
            self.cells.setdefault((int(x // 8), int(z // 8)), []).append(i)

    def nearest(self, x, z):
        """The distance to the path, up to about 8 m, and the path's height there."""
        best = (99, 0)
        for column in (-1, 0, 1):
            for row in (-1, 0, 1):
                for i in self.cells.get((int(x // 8) + column, int(z // 8) + row), ()):
                    away = math.dist(self.line[i], (x, z))
                    if away < best[0]:
                        best = (away, self.levels[i])
        return best


class Shape:
    """The shape of a scene's ground."""
    cell = 1.5  # metres between two heights
    platforms = []

    def build(self, ways):
        """Lays the ways one after another, so that they are level where they meet."""
        self.ways = []
        for points, options in ways:
            self.ways.append(Way(points, self.height, **options))

    def height(self, x, z):
        result = self.land(x, z)
        for center, radius in self.platforms:  # buildings need level ground
            share = 1 - smooth(radius, radius + 7, math.dist(center, (x, z)))
            if share > 0:
                result += (self.land(*center) - result) * share
        for way in self.ways:
            away, level = way.nearest(x, z)
            share = 1 - smooth(way.width, way.width + 4.5, away)
            result += (level - result) * share
        return self.cut(x, z, result)

    def on_way(self, x, z):
        return any(way.nearest(x, z)[0] < way.width * (0.75 + 0.35 * noise(x / 3, z / 3, 9)) for way in self.ways)

    def steepness(self, x, z):
        across = self.height(x + 0.8, z) - self.height(x - 0.8, z)
        up = self.height(x, z + 0.8) - self.height(x, z - 0.8)
        return math.degrees(math.atan(math.hypot(across, up) / 1.6))


class MainIsland(Shape):
    hill, summit = (52, 50), (54, 54)
    pond = (-24, 22)
    cave = (8, 44)  # its mouth; it runs east into the hill
    waterfall = (-21, 37.5)  # where the water comes down; behind it a hollow runs north into the rock
    square = (48, -24)  # the middle of the village
    clearings = [((16, -52), 12), ((-4, -118), 10), ((-70, 74), 7), ((58, 56), 8), ((8, 44), 6), ((93, -66), 7),
                 ((-62, -58), 7), ((48, -24), 28), ((98, 5), 15), ((109, -90), 11)]
    paved = [((102, -26), 5), ((-98, 38), 4), ((-76, -42), 4), ((98, 5), 7), ((105.5, 4.5), 4.5), ((-69, 74), 6), ((11.5, -95), 3)]

    platforms = [((93, -66), 5), ((21, -56), 4), ((-6, 100), 9), ((48, -24), 24), ((17, -122.5), 6), ((-12, -119.5), 4.5),
                 ((98, 5), 11), ((109, -90), 8), ((-69, 75), 17), ((11.5, -95), 3)]

    def __init__(self):
        self.ways = []
        self.creek = along([(-178, -12), (-126, -2), (-92, 16), (-66, 8), (-44, 20), (-24, 22)])
        self.build([
            # from the beach to the shelter, on to the cave, and up the hill
            ([(-4, -132), (-2, -106), (8, -86), (6, -68), (14, -52)], {}),
            ([(14, -52), (20, -34), (10, -14), (14, 8), (4, 26), (2, 42)], {}),
            ([(13, 5), (34, 12), (58, 12), (80, 24), (90, 46), (82, 68), (62, 78), (44, 72), (40, 58), (50, 52)],
             {"width": 1.5}),
            # west through the forest, over the bridge, to the old gate
            ([(7, -72), (-18, -62), (-42, -60), (-62, -56), (-70, -34), (-74, -12), (-75, 4)], {}),
            ([(-76, 22), (-80, 40), (-72, 56), (-70, 74), (-76, 92), (-80, 104)], {}),
            ([(2, 42), (-14, 52), (-34, 56), (-54, 52), (-73, 54)], {}),
            # to the tower on the eastern cape
            ([(14, -52), (36, -54), (58, -48), (74, -56), (84, -60), (89.5, -66)], {}),
            # down to the waterfall
            ([(3, 33), (-4, 39), (-10, 41), (-15, 37.5)], {"width": 1.2, "steepest": 0.5}),
            # into the village, and out of it to the south
            ([(19, -31), (30, -26), (48, -24)], {"width": 2.2}),
            ([(48, -24), (50, -38), (52, -50)], {"width": 2.2}),
            # up to the castle, and to the battery behind the lighthouse
            ([(58, -25), (68, -27.5), (80, -16), (92, -1.5)], {"width": 1.7}),
            ([(90, -68), (99, -76), (107, -86)], {"width": 1.4}),
            # out of the cove below the battery
            ([(111, -106.5), (107, -110), (102, -111.5), (96, -109)], {"width": 1.2, "steepest": 0.5}),
            # up the bank in the east onto the way to the summit
            ([(100.5, 29), (98, 31), (94.5, 33.8), (91, 38.5), (89, 42)], {"width": 1.4, "steepest": 0.6}),
            # straight up the hill, for players who come from the south and see the flag
            ([(27, 10), (26, 14), (28.5, 18), (34, 20.5), (41, 22.5), (47, 25.5), (49, 31), (48.5, 40), (50, 52)],
             {"width": 1.4, "steepest": 0.62}),
        ])

    def inland(self, x, z):
        """The distance from the coast in metres."""
        coast = 147 + 18 * noise(x / 62, z / 62, 1) + 9 * noise(x / 24, z / 24, 2)
        bay = 26 * gauss(x, z, (-6, -156), 38) + 20 * gauss(x, z, (136, 12), 28) + 16 * gauss(x, z, (10, 164), 32)
        cape = 14 * gauss(x, z, (118, -78), 28)
        return coast - math.hypot(x, z) - bay + cape

    def land(self, x, z):
        inland = self.inland(x, z)
        cliffs = smooth(66, 108, x) * (1 - gauss(x, z, (136, 12), 34)) + gauss(x, z, (-112, 88), 34)
        if inland < 0:
            bed = max(inland * (0.11 + 0.5 * cliffs), FOOT + 0.4 + 0.5 * noise(x / 15, z / 15, 3))
            # It sinks below the wide seabed before it ends, so that swimmers see no edge.
            return bed + (FOOT - bed) * smooth(160, 179, max(abs(x), abs(z)))
        height = min(inland * 0.085, 1.5) + smooth(16, 46, inland) * (2.6 + 2.6 * noise(x / 36, z / 36, 4))
        height += min(cliffs, 1) * smooth(0, 9, inland) * (5.5 + 2 * noise(x / 13, z / 13, 5))
        away = math.hypot(x - self.hill[0], z - self.hill[1]) + 7 * noise(x / 20, z / 20, 6)
        height += 29 * (1 - smooth(4, 62, away)) ** 1.15
        height += (0.5 * noise(x / 6, z / 6, 7) + 0.9 * noise(x / 14, z / 14, 8)) * smooth(6, 22, inland)
        return max(height, inland * 0.02)

    def cut(self, x, z, height):
        # the creek, and the pond that it comes from
        nearest = min(range(0, len(self.creek), 2), key=lambda i: math.dist(self.creek[i], (x, z)))
        share = 1 - nearest / len(self.creek)
        bank = math.dist(self.creek[nearest], (x, z)) - (3.2 + 6 * share ** 3 + noise(x / 9, z / 9, 11))
        bank = min(bank, math.dist(self.pond, (x, z)) - 13 - 3 * noise(x / 8, z / 8, 12))
        height = min(height, -1.0 + max(bank + 2, 0) * 0.62) if bank < 14 else height
        # the cave's floor
        east, north = x - self.cave[0], z - self.cave[1]
        if -4 < east < 17 and abs(north) < 4.2:
            height = min(height, self.way_level_at_cave())
        # the hollow behind the waterfall, the passage at its back, and the pool
        east, north = x - self.waterfall[0], z - self.waterfall[1]
        if -1.2 < north < 7.5 and abs(east) < 5.6 or 0 < north < 12.5 and abs(east) < 2.3:
            return 0.75
        if -7 < north <= -1.2 and abs(east) < 4:
            return min(height, -1)
        return height

    def way_level_at_cave(self):
        return self.ways[1].levels[-1] if len(self.ways) > 1 else 99

    def paint(self, x, z, height, steepness):
        spread = noise(x / 5, z / 5, 21)
        inland = self.inland(x, z)
        if height < -0.55 + 0.2 * spread:
            return SEABED
        if abs(x - self.waterfall[0]) < 6 and -2 < z - self.waterfall[1] < 13:
            return ROCK
        if abs(x - self.cave[0] - 7) < 10 and abs(z - self.cave[1]) < 5 and steepness < 30:
            return PATH
        if math.dist((x, z), self.square) < 9.5 + spread:
            return PATH
        if any(math.dist((x, z), center) < radius + 1.5 * spread for center, radius in self.paved):
            return STONE
        if self.on_way(x, z) and height > 0.2:
            return PATH if height > 1.3 else SAND
        if steepness > 47 + 2 * spread and height > 0.8:
            return ROCK
        if height < 1.35 + 0.35 * spread:
            return SAND if inland < 60 else DRY
        if height < 1.9 + 0.5 * spread:
            return DRY
        if any(math.dist((x, z), center) < radius for center, radius in self.clearings):
            return MEADOW
        if height > 24 + 3 * spread:
            return DRY
        return WOODS if self.woods(x, z) > 0.5 + 0.12 * spread else MEADOW

    def woods(self, x, z):
        """How wooded the land is, 0 to 1: 1 in the great western forest and on the northern side of the hill."""
        west = 1 - smooth(-32, 4, x + 10 * noise(x / 20, z / 20, 31))
        north = smooth(48, 74, z + 12 * noise(x / 18, z / 18, 32))
        groves = smooth(0.12, 0.34, noise(x / 34, z / 34, 33))
        return max(west, north, groves)


class Church(Shape):
    clearings = []
    stairs = ((-3, 4.5), (-3, 6), (-3, 7.5))  # a hole in the floor

    def __init__(self):
        self.ways = []
        self.build([([(0, -70), (-3, -46), (4, -28), (0, -12)], {"width": 1.9}),
                    ([(3, -26), (16, -18), (22, 2), (14, 20)], {"width": 1.1})])

    def land(self, x, z):
        away = math.hypot(x, z * 0.9) + 5 * noise(x / 15, z / 15, 41)
        ring = smooth(34, 66, away)
        lane = gauss(x, 0, (-1, 0), 9) * (1 - smooth(-50, -26, z))
        rolling = 0.7 * noise(x / 16, z / 16, 42) * smooth(16, 30, away)
        return 4 + rolling + 17 * ring * (1 - lane) + 1.2 * noise(x / 7, z / 7, 43) * ring

    def cut(self, x, z, height):
        if (x, z) in self.stairs:
            return FOOT + 2
        floor = 1 - smooth(0, 4, max(abs(x) - 8, abs(z - 2) - 14))
        return height + (4.2 - height) * floor

    def paint(self, x, z, height, steepness):
        spread = noise(x / 5, z / 5, 44)
        if abs(x) < 4.6 and abs(z - 2) < 11.5:
            return STONE
        if self.on_way(x, z):
            return PATH
        if steepness > 47 + 2 * spread:
            return ROCK
        if math.hypot(x, z) < 25 + 6 * spread:
            return MEADOW if noise(x / 9, z / 9, 45) > -0.3 else DRY
        return WOODS


class Cave(Shape):
    """Hollows in a mountain: ground and roof meet where the rock begins. Rooms are (x, z, ground, height of the roof,
    half width, half depth), passages (points of (x, z, ground), half width, height of the roof)."""
    cell = 1.0
    foot, steep = 0.9, 2.6  # how far from the rock its walls begin to rise, and how fast
    round_rooms, square_rooms, passages = [], [], []

    def __init__(self):
        self.parts = {}

    @staticmethod
    def beside(points, x, z):
        """The distance to the line, and the line's height there."""
        best = (99, 0)
        for (ax, az, a), (bx, bz, b) in zip(points, points[1:]):
            share = ((x - ax) * (bx - ax) + (z - az) * (bz - az)) / ((bx - ax) ** 2 + (bz - az) ** 2)
            share = min(max(share, 0), 1)
            best = min(best, (math.dist((x, z), (ax + (bx - ax) * share, az + (bz - az) * share)), a + (b - a) * share))
        return best

    def hollows(self, x, z):
        """For each room and passage: how far inside it this place is, the ground there, and the height of the roof."""
        found = []
        for cx, cz, ground, roof, across, deep in self.round_rooms:
            rough = 1.5 * noise(x / 7, z / 7, 51) + 0.7 * noise(x / 2.7, z / 2.7, 52)
            found.append(((1 - math.hypot((x - cx) / across, (z - cz) / deep)) * min(across, deep) + rough, ground, roof))
        for cx, cz, ground, roof, across, deep in self.square_rooms:
            found.append((min(across - abs(x - cx), deep - abs(z - cz)), ground, roof))
        for points, half, roof in self.passages:
            away, ground = self.beside(points, x, z)
            found.append((half - away + 0.5 * noise(x / 3, z / 3, 53), ground, roof))
        return found

    def at(self, x, z):
        """The distance to the rock (negative inside the rock), the ground there, and the height of the roof."""
        if (x, z) not in self.parts:
            found = self.hollows(x, z)
            weights = [math.exp(min(max(inside, -4), 3) * 1.6) for inside, _, _ in found]
            mean = lambda i: sum(w * part[i] for w, part in zip(weights, found)) / sum(weights)
            self.parts[x, z] = max(inside for inside, _, _ in found), mean(1), mean(2)
        return self.parts[x, z]

    def shaped(self, x, z, ground):
        """The ground of a room, with anything that rises from its floor."""
        return ground

    def height(self, x, z):
        inside, ground, _ = self.at(x, z)
        if inside > 0:
            ground = self.shaped(x, z, ground)
        if self.is_built(x, z):
            return ground + min(max(-inside, 0) * 12, 11)
        return ground + 0.16 * noise(x / 2.5, z / 2.5, 54) + min(max(self.foot - inside, 0) * self.steep, 7)

    def roof(self, x, z):
        inside, ground, high = self.at(x, z)
        share = min(max(inside / (2.6 if high < 6 else 5), 0), 1)
        hanging = (0.9 * noise(x / 4, z / 4, 55) + 0.5 * noise(x / 1.8, z / 1.8, 56)) * min(high / 8, 1.4)
        if self.is_built(x, z):
            share, hanging = 1 if inside >= 0 else 0, 0
        return ground + 0.9 + (high - 0.9) * math.sin(share * math.pi / 2) ** 0.8 + hanging * share

    def is_built(self, x, z):
        """Whether this place has built walls instead of rock."""
        return any(abs(x - cx) < across + 1.5 and abs(z - cz) < deep + 1.5 for cx, cz, _, _, across, deep in self.square_rooms)


class Waterfall(Cave):
    round_rooms = [
        (0, -58, 1.2, 7.5, 8.5, 9),       # behind the waterfall
        (8, 32, 0.9, 14, 21.5, 19.5),     # the lake
        (4, 15, 0.9, 8, 6, 5),            # a lookout over it
        (-41, 18, 1.2, 10, 14, 12.5),     # the captain's grave
        (-34, 59, 4.4, 6, 6, 6.5),        # the way out
        (39, 37, 1.1, 4.8, 4.2, 4.2),     # a hiding place
    ]
    square_rooms = [(0, -14, 2.4, 9, 13, 12), (-21, -15, 2.4, 4.6, 4.6, 4.6)]  # the hall, and its store
    passages = [
        ([(0, -62, 1.2), (0, -76, 1.2)], 3.4, 6.4),
        ([(-35, 58, 4.4), (-32, 76, 5)], 2.8, 5),
        ([(0, -50, 1.2), (-6, -42, 1.6), (-5, -33, 2.2), (0, -24, 2.4)], 2.7, 4.8),
        ([(25, 36, 0.9), (38, 37, 1.1)], 1.9, 3.8),
        ([(-17, -15, 2.4), (-10, -15, 2.4)], 1.7, 3.6),
        ([(0, -4, 2.4), (0, 2, 3), (3, 9, 4.6), (4, 14, 5)], 2.6, 4.8),
        ([(-10, 34, 0.9), (-21, 33, 0.7), (-31, 26, 1.2)], 2.7, 4.8),
        ([(-45, 27, 1.2), (-48, 37, 2.4), (-45, 47, 3.6), (-37, 55, 4.4)], 2.6, 4.8),
    ]
    # From the lookout down to the shore; it leans on the wall.
    ramp = [(1, 15, 5), (8, 15.5, 5), (17, 19, 3.6), (23, 26, 1.8), (25, 33, 0.9)]
    lake, islet = (7, 33, 14, 11.5), (9, 35)

    def shaped(self, x, z, ground):
        if math.dist((x, z), self.lake[:2]) < 30:
            away, level = self.beside(self.ramp, x, z)
            ground += (level - ground) * (1 - smooth(2.4, 4.2, away))
            cx, cz, across, deep = self.lake
            behind = smooth(17.5, 19, math.dist((x, z), (cx, cz))) * (1 - smooth(4.2, 5.5, away))
            ground += max(level - 0.6 - ground, 0) * behind  # no ditch between the ramp and the wall hides the player
            from_shore = (1 - math.hypot((x - cx) / across, (z - cz) / deep)) * min(across, deep)
            from_islet = math.dist((x, z), self.islet) - 2.4
            depth = min(from_shore, from_islet, away - 3) * 0.7  # not too steep to climb out of the water
            ground -= min(max(depth, 0), ground + 2.4)
        return ground

    def paint(self, x, z, height, steepness):
        spread = noise(x / 4, z / 4, 57)
        if self.is_built(x, z):
            return STONE
        if height < -0.3:
            return SEABED
        in_lake_cave = math.hypot((x - 8) / 25, (z - 32) / 23) < 1
        if steepness > 47:
            return WOODS if in_lake_cave else ROCK
        if in_lake_cave:
            return SAND if height < 1.5 + 0.3 * spread else DRY
        return MEADOW if z < -40 and spread > 0.1 else PATH


class Mine(Cave):
    """Galleries round a great pit. A road runs down the pit's wall; where it has broken off, the way leads through the
    rock."""
    pit, wide, road = (0, -2), 23, 5  # its middle, half its width, and the width of the road
    floor, sky = 2, 42  # the ground of the pit, and its roof
    foot, steep = 0.5, 5
    # The road from above to the ground: (degrees, clockwise from north; height). None: it has broken off.
    levels = [(158, 24.4), (196, 24), (266, 20.4), None, (302, 16.4), (345, 12.6), None, (82, 6.6), (152, 2)]
    round_rooms = [
        (46, 31, 8, 11, 15, 12.5),        # the rich vein
        (63, 45, 8.6, 5, 5, 4.6),         # a miner's hidden store
        (-39, 45, 15.2, 5.2, 7.5, 6),     # where the powder was kept
        (14, 23, 2, 5, 5, 5),             # an old gallery at the ground, which has fallen in
    ]
    square_rooms = [(-45, 1, 19.6, 4.6, 9, 7), (22, -52, 24.6, 4, 4.5, 4)]  # the miners' rooms, and their lamp store
    passages = [
        ([(10, -76, 26.6), (10, -66, 26.4), (10, -54, 25), (0, -44, 24.4), (0, -22, 24.2)], 2.4, 4.4),
        ([(10, -52, 24.8), (20, -52, 24.6)], 1.8, 3.6),
        ([(-20, -7, 20.4), (-30, -7, 19.8), (-38, -3, 19.6)], 2.3, 4.2),
        ([(-45, 7, 19.6), (-45, 18, 18.6), (-32, 20, 17.2), (-17, 9.5, 16.4)], 2.3, 4.2),
        ([(-6.5, 18, 12.6), (-8, 30, 12.8), (-8, 45, 12.8)], 2.4, 4.4),
        ([(-36, 45, 15.2), (-8, 45, 12.8), (22, 45, 9.8), (32, 39, 8.6), (38, 35, 8)], 2.7, 4.4),
        ([(56, 39, 8), (62, 44, 8.6)], 1.7, 3.4),
        ([(44, 22, 8), (41, 10, 7.6), (32, 0, 7), (20, 0, 6.6)], 2.4, 4.4),
        ([(8, 17, 2), (14, 23, 2)], 2.6, 4.4),
    ]

    def on_road(self, x, z):
        """The distance from the wall of the pit, and the height of the road here, if there is one."""
        away = math.dist((x, z), self.pit)
        turn = math.degrees(math.atan2(x - self.pit[0], z - self.pit[1])) % 360
        for before, after in zip(self.levels, self.levels[1:]):
            if before and after:
                along = (turn - before[0]) % 360
                long = (after[0] - before[0]) % 360
                if along <= long:
                    return self.wide - away, before[1] + (after[1] - before[1]) * along / long
        return self.wide - away, None

    def hollows(self, x, z):
        inside, road = self.on_road(x, z)
        torn = 0.7 * noise(x / 3, z / 3, 61)
        ground = road if road and inside < self.road + torn else self.floor
        return super().hollows(x, z) + [(inside + torn, ground, self.sky - ground)]

    def paint(self, x, z, height, steepness):
        spread = noise(x / 4, z / 4, 57)
        if self.is_built(x, z):
            return STONE
        in_vein = math.hypot((x - 46) / 19, (z - 31) / 16) < 1
        if steepness > 38:
            return WOODS if in_vein else MEADOW if spread > 0.25 else ROCK
        if in_vein:
            return SAND
        if math.dist((x, z), self.pit) < self.wide and height < 4:
            return SEABED if spread > 0.1 else DRY
        return PATH


class Crypt(Cave):
    """Vaults below the church. Everything is built except the way out."""
    round_rooms = [(-33, 43, 9, 5, 4.5, 4.5)]  # below the mound
    square_rooms = [
        (0, -46, 6, 4.4, 3.6, 4.6),       # at the foot of the stairs
        (0, -38, 5.5, 3.6, 1.7, 5),
        (0, -21, 5, 6.2, 5.2, 13),        # the sleepers, and their niches
        (-7, -29, 5, 3.6, 2.4, 1.9), (7, -29, 5, 3.6, 2.4, 1.9), (-7, -21, 5, 3.6, 2.4, 1.9),
        (7, -21, 5, 3.6, 2.4, 1.9), (-7, -13, 5, 3.6, 2.4, 1.9), (7, -13, 5, 3.6, 2.4, 1.9),
        (0, -6, 4.6, 3.8, 1.9, 4),
        (-15, 8, 4, 3.6, 6, 1.8), (-28, 8, 4, 4.0, 9, 8),    # the house of bones
        (15, 8, 3.4, 3.8, 6, 1.9), (28, 8, 2.6, 8, 8, 9),    # the knights
        (0, 22, 4.4, 5.2, 2.7, 5),
        (0, 37, 5, 11, 8.5, 12),          # the last bishop
        (-12, 43, 5.2, 3.8, 5, 1.8),
    ]
    passages = [([(-16, 43, 5.2), (-24, 42, 7), (-33, 43, 9), (-40, 46, 9.6), (-46, 50, 10.2)], 2.3, 4.2)]
    rotunda = (0, 8, 10.5, 4, 10)  # eight sides

    def eight_sides(self, x, z):
        cx, cz, half, _, _ = self.rotunda
        x, z = abs(x - cx), abs(z - cz)
        return half - max(x, z, (x + z) / math.sqrt(2))

    def hollows(self, x, z):
        _, _, _, ground, high = self.rotunda
        return super().hollows(x, z) + [(self.eight_sides(x, z), ground, high)]

    def shaped(self, x, z, ground):
        if x > 31 and abs(z - 8) < 9:  # where the archers stand
            return ground + min(x - 31, 1) * 1.5 if abs(z - 8) > 1.6 else ground + min((x - 31) / 3, 1) * 1.5
        return ground

    def is_built(self, x, z):
        return super().is_built(x, z) and (z < 30 or x > -17.2) or self.eight_sides(x, z) > -1.5

    def paint(self, x, z, height, steepness):
        spread = noise(x / 4, z / 4, 57)
        if not self.is_built(x, z):
            return ROCK if steepness > 38 else MEADOW if spread > 0 else PATH
        if steepness > 38:
            return WOODS
        if x < -18:
            return DRY
        return SAND if abs(x) < 1.2 and z < -6 or self.eight_sides(x, z) > 6.5 or abs(x) < 1.6 and z > 17 else STONE


def let_swimmers_ashore(heights, places, shape):
    """Raises the sea's bed where it falls off too steeply from a low bank; cliffs stay as they are."""
    steepest, cliff, beach = 0.85, 2.5, 6
    side, step = len(heights), places[1] - places[0]
    for _ in range(4):
        before = [row[:] for row in heights]
        for row in range(1, side - 1):
            for column in range(1, side - 1):
                if before[row][column] >= 0 or shape.inland(places[column], places[row]) > beach:
                    continue
                for i in (-1, 0, 1):
                    for k in (-1, 0, 1):
                        bank = before[row + i][column + k]
                        if bank < cliff:
                            least = bank - steepest * step * math.hypot(i, k)
                            heights[row][column] = max(heights[row][column], min(least, -0.1))


def main(name):
    shape = {"MainIsland": MainIsland, "Church": Church, "Waterfall": Waterfall, "Mine": Mine, "Crypt": Crypt}[name]()
    asset = read_json(DATA / "terrain" / f"{name}Ground.json")
    width, top, _ = asset["size"]
    colors = [tuple(int(color[i:i + 2], 16) for i in (1, 3, 5)) for color in asset["surfaces"]]
    side = round(width / shape.cell) + 1
    places = [i * width / (side - 1) - width / 2 for i in range(side)]
    heights = [[shape.height(x, z) for x in places] for z in places]
    step = width / (side - 1)
    if name == "MainIsland":
        let_swimmers_ashore(heights, places, shape)
    paint = []
    for row, z in enumerate(places):
        line = []
        for column, x in enumerate(places):
            at = lambda i, k: heights[min(max(i, 0), side - 1)][min(max(k, 0), side - 1)]
            # Ground beside a face that is too steep to walk on is painted as steep, too.
            slope = max(math.hypot(at(row + i, column) - heights[row][column], at(row, column + k) - heights[row][column])
                        for i in (-1, 1) for k in (-1, 1))
            line += colors[shape.paint(x, z, heights[row][column], math.degrees(math.atan(slope / step)))]
        paint.append(line)
    grey = lambda rows: [[min(max(round((height - FOOT) / top * 65535), 0), 65535) for height in row] for row in rows][::-1]
    write_png(DATA / "terrain" / f"{name}-heights.png", grey(heights), 16, 1)
    if hasattr(shape, "roof"):
        write_png(DATA / "terrain" / f"{name}-roof.png", grey([[shape.roof(x, z) for x in places] for z in places]), 16, 1)
    write_png(DATA / "terrain" / f"{name}-paint.png", paint[::-1], 8, 3)
    print(f"{name}: {min(map(min, heights)):.1f} to {max(map(max, heights)):.1f} m above the sea")


if __name__ == "__main__":
    if len(sys.argv) < 2:
        raise SystemExit(__doc__)
    for scene in sys.argv[1:]:
        main(scene)
