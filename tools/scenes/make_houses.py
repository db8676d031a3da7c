#!/usr/bin/env python3
"""Builds the houses of the village from simple shapes:  make_houses.py

Writes data/village/VillageHouses.json: a mesh for each house and level, and building sites, scaffolds and ruins. Doors
face +z, and everything stands at height 0.
"""

import json
import math
import random

from ground import DATA

PLASTER, CREAM, STONE, DARK_STONE = "#e6d6b4", "#efe3c8", "#a39d92", "#7f7a72"
WOOD, DARK_WOOD, LIGHT_WOOD, OLD_WOOD = "#94683f", "#5f4129", "#b98d5b", "#7d6a54"
THATCH, SHINGLE, TILES, SLATE = "#c9a757", "#8b5a3c", "#b9553a", "#5d6b78"
GLASS, LAMPLIGHT, IRON, ROPE, GREEN, RED = "#8fc0c9", "#ffc766", "#4c4a4d", "#cdb37a", "#6c9447", "#b8443a"


def shade(color, amount):
    """The colour, lighter for amounts above 0, darker below."""
    parts = [int(color[i:i + 2], 16) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(min(max(part * (1 + amount), 0), 255)):02x}" for part in parts)


class Mesh:
    def __init__(self, seed=1):
        self.parts, self.chance = [], random.Random(seed)
        self.lit = Mesh.__new__(Mesh)  # the parts that shine at night
        self.lit.parts, self.lit.lit = [], None

    def add(self, shape, at, size, color, turn=(0, 0, 0), uneven=0.0, **more):
        if uneven:
            color = shade(color, self.chance.uniform(-uneven, uneven))
        part = {"shape": shape, "position": [round(v, 3) for v in at]}
        if any(turn):
            part["rotation"] = [round(v, 1) for v in turn]
        self.parts.append({**part, "size": [round(v, 3) for v in size], "color": color, **more})

    def box(self, at, size, color, turn=(0, 0, 0), uneven=0.0):
        self.add("Box", at, size, color, turn, uneven)

    def post(self, at, size, color, turn=(0, 0, 0), sides=6, top=1.0, uneven=0.0):
        self.add("Cylinder", at, size, color, turn, uneven, sides=sides, top=top)

    def lump(self, at, size, color, seed=1, rough=0.3):
        self.add("Lump", at, size, color, seed=seed, rough=rough)

    def beam(self, start, end, thick, color):
        """A square beam from one point to another."""
        way = [b - a for a, b in zip(start, end)]
        length = math.sqrt(sum(v * v for v in way))
        pitch = -math.degrees(math.asin(way[1] / length))
        self.box([(a + b) / 2 for a, b in zip(start, end)], (thick, thick, length), color,
                 (pitch, math.degrees(math.atan2(way[0], way[2])), 0))

    def gable(self, at, width, height, deep, color):
        """A triangle that stands at `at`, to fill the end of a roof."""
        long = height / 0.75
        self.add("Cylinder", (at[0], at[1] + long / 4, at[2]), (long, deep, width / 0.866), color, (0, 90, -90), sides=3)

    def roof(self, at, width, deep, height, color, walls, rows=5, over=0.45, thick=0.11):
        """Rows of shingles on both sides of a ridge along z; `at` is the middle between the tops of the walls."""
        x, y, z = at
        self.gable((x, y, z), width, height, deep, walls)
        slope = math.atan2(height, width / 2)
        step = (width / 2 + over) / math.cos(slope) / rows
        for side in (-1, 1):
            for row in range(rows):
                down = (row + 0.5) * step  # from the ridge
                self.box((x + side * down * math.cos(slope), y + height - down * math.sin(slope) + thick, z),
                         (step * 1.2, thick, deep + 2 * over + (row + max(side, 0)) % 2 * 0.05 + self.chance.uniform(-0.04, 0)), color,
                         (0, 0, -side * (math.degrees(slope) - 3)), 0.07)
            for end in (-1, 1):  # the boards at its ends
                out = z + end * (deep / 2 + over)
                self.beam((x, y + height + 0.02, out), (x + side * (width / 2 + over), y - over * math.tan(slope) + 0.02, out),
                          0.14, DARK_WOOD)
        self.box((x, y + height + thick + 0.06, z), (0.28, 0.14, deep + 2 * over + 0.1), shade(color, -0.2))

    def yard(self, wide, deep):
        """The parts near the ground that stand out of a house of this size, so that people have to walk round them."""
        def reach(part):
            """Half the size of the upright box around a part."""
            pitch, turn, roll = (math.radians(v) for v in part.get("rotation", (0, 0, 0)))
            right, high, ahead = part["size"]
            flat = abs(right * math.cos(roll)) + abs(high * math.sin(roll))
            along = (abs(right * math.sin(roll)) + abs(high * math.cos(roll))) * abs(math.sin(pitch)) + abs(ahead * math.cos(pitch))
            up = (abs(right * math.sin(roll)) + abs(high * math.cos(roll))) * abs(math.cos(pitch)) + abs(ahead * math.sin(pitch))
            return ((flat * abs(math.cos(turn)) + along * abs(math.sin(turn))) / 2, up / 2,
                    (flat * abs(math.sin(turn)) + along * abs(math.cos(turn))) / 2)

        def stands_out(part):
            (x, y, z), (right, up, ahead) = part["position"], reach(part)
            return max(abs(x) + right - wide / 2, abs(z) + ahead - deep / 2) > 0.3 and y - up < 1

        result = Mesh()
        result.parts = [part for part in self.parts if stands_out(part)]
        return result

    def put(self, other, at=(0, 0, 0), turn=0):
        """Adds another mesh, turned about the vertical axis."""
        if self.lit:
            self.lit.put(other.lit, at, turn)
        a = math.radians(turn)
        for part in other.parts:
            x, y, z = part["position"]
            rotation = part.get("rotation", (0, 0, 0))
            self.parts.append({**part, "position": [round(at[0] + x * math.cos(a) + z * math.sin(a), 3), round(at[1] + y, 3),
                                                    round(at[2] - x * math.sin(a) + z * math.cos(a), 3)],
                               "rotation": [rotation[0], round(rotation[1] + turn, 1), rotation[2]]})

    def window(self, at, facing=0, size=(0.8, 0.9), shutters=None, flowers=False, deep=0.1):
        """Adds a window. `facing`: degrees, 0 is +z; `deep`: of its frame, which reaches back to the wall."""
        def put(right, up, out, part, color, mesh=self):
            a = math.radians(facing)
            mesh.add("Box", (at[0] + right * math.cos(a) + out * math.sin(a), at[1] + up,
                      at[2] - right * math.sin(a) + out * math.cos(a)), part, color, (0, facing, 0))
        wide, high = size
        put(0, 0, 0.07 - deep / 2, (wide + 0.16, high + 0.16, deep), DARK_WOOD)
        put(0, 0, 0.05, (wide, high, 0.08), GLASS)
        put(0, 0, 0.06, (wide + 0.01, high + 0.01, 0.08), LAMPLIGHT, self.lit)
        put(0, 0, 0.08, (0.06, high + 0.04, 0.06), DARK_WOOD)
        put(0, 0, 0.08, (wide + 0.04, 0.06, 0.06), DARK_WOOD)
        if shutters:
            for side in (-1, 1):
                put(side * (wide * 0.75 + 0.1), 0, 0.03, (wide * 0.48, high + 0.06, 0.11), shutters)
        if flowers:
            put(0, -high / 2 - 0.18, 0.16, (wide + 0.2, 0.18, 0.24), WOOD)
            side = min(wide / 4, 0.16)
            for i in range(4):
                put(-wide / 2 + (i + 0.5) * wide / 4, -high / 2 - 0.04, 0.16, (side, 0.16, 0.16), (RED, "#e8b04a", "#d88ab0")[i % 3])

    def door(self, at, width=1.0, height=2.0, color=WOOD, deep=0.12):
        """Adds a door that faces +z. `deep`: of its frame, which reaches back to the wall."""
        x, y, z = at
        self.box((x, y + height / 2, z + 0.09 - deep / 2), (width + 0.24, height + 0.14, deep), DARK_WOOD)
        for i in range(4):
            self.box((x + (i - 1.5) * width / 4, y + height / 2, z + 0.08), (width / 4 - 0.02, height - 0.04, 0.08), color, uneven=0.08)
        self.post((x + width * 0.34, y + height * 0.5, z + 0.15), (0.08, 0.1, 0.08), IRON)
        self.box((x, y - 0.08, z + 0.35), (width + 0.5, 0.2, 0.7), STONE)

    def body(self, width, deep, height, walls, frame=DARK_WOOD, plinth=0.35, at=(0, 0, 0), planks=False, below=0.7):
        """Walls with their beams, on a plinth that reaches `below` its place: into the ground, or as far as the beams of an
        upper floor are high."""
        x, y, z = at
        if plinth + below > 0:
            self.box((x, y + (plinth - below) / 2, z), (width + 0.3, plinth + below, deep + 0.3), STONE if plinth > 0.2 else OLD_WOOD)
        low, high = y + plinth, y + plinth + height
        self.box((x, (low + high) / 2 - 0.01, z), (width, height - 0.02, deep), walls)  # below the beams' upper faces
        if planks:
            count = round(height / 0.32)
            for i in range(count):
                self.box((x, low + (i + 0.5) * height / count, z), (width + 0.06, height / count - 0.05, deep + 0.06), walls,
                         uneven=0.09)
        for side in (-1, 1):
            for end in (-1, 1):
                self.box((x + side * width / 2, (low + high) / 2, z + end * deep / 2), (0.24, height, 0.24), frame)
            self.box((x + side * width / 2, high - 0.1, z), (0.22, 0.2, deep), frame)
            self.box((x, high - 0.1, z + side * deep / 2), (width, 0.2, 0.22), frame)
            self.box((x, low + 0.08, z + side * deep / 2), (width, 0.16, 0.2), frame)
            self.box((x + side * width / 2, low + 0.08, z), (0.2, 0.16, deep), frame)
        return high

    def braces(self, width, deep, low, high, color=DARK_WOOD):
        """The slanting beams of a timbered front, beside the door and the windows."""
        for side in (-1, 1):
            for end in (-1, 1):
                z = end * (deep / 2 + 0.03)
                self.beam((side * width * 0.48, high - 0.2, z), (side * width * 0.30, low + 0.15, z), 0.13, color)

    def chimney(self, at, height, width=0.7):
        x, y, z = at
        rows = round(height / 0.45)
        for i in range(rows):
            side = width + i % 2 * 0.05
            self.box((x, y + (i + 0.5) * height / rows, z), (side, height / rows, side), STONE, uneven=0.12)
        self.box((x, y + height, z), (width + 0.2, 0.16, width + 0.2), DARK_STONE)

    def barrel(self, at, size=0.9, is_full=False):
        x, y, z = at
        self.post((x, y + size * 0.25, z), (size * 0.6, size / 2, size * 0.6), WOOD, sides=9, top=1.18)
        self.post((x, y + size * 0.75, z), (size * 0.71, size / 2, size * 0.71), WOOD, sides=9, top=0.85)
        for up in (0.22, 0.76):
            self.post((x, y + size * up, z), (size * 0.7, 0.06, size * 0.7), IRON, sides=9)
        if not is_full:  # it stands open, and nothing is in it
            self.post((x, y + size, z), (size * 0.5, 0.02, size * 0.5), "#2b211a", sides=9)

    def crate(self, at, size=0.7, turn=0):
        """An empty crate: one sees through its slats that there is nothing to take, unlike in chests and boxes."""
        crate, half, thick = Mesh(), size / 2, size * 0.07
        crate.box((0, thick, 0), (size * 0.96, thick, size * 0.96), OLD_WOOD)
        for side in (-1, 1):
            for end in (-1, 1):
                crate.box((side * (half - thick), half, end * (half - thick)), (2 * thick, size, 2 * thick), DARK_WOOD)
            for up in (0.16, 0.5, 0.84):
                crate.box((side * half, size * up, 0), (thick, size * 0.2, size * 1.04), OLD_WOOD)
                crate.box((0, size * up, side * half), (size * 1.02, size * 0.18, thick), OLD_WOOD)
        self.put(crate, at, turn)

    def logs(self, at, long=1.6, turn=0, rows=3):
        x, y, z = at
        for row in range(rows):
            for i in range(rows - row):
                a = math.radians(turn)
                off = (i - (rows - row - 1) / 2) * 0.27
                self.post((x + off * math.cos(a), y + 0.13 + row * 0.23, z - off * math.sin(a)), (0.27, long, 0.27), OLD_WOOD, (90, turn, 0), uneven=0.12)

    def sign(self, at, color, hang=0.9):
        """A board beside the door, without its picture: add() puts that on top."""
        x, y, z = at
        self.beam((x, y, z), (x, y, z + hang), 0.1, DARK_WOOD)
        self.box((x, y - 0.42, z + hang * 0.6), (0.08, 0.75, 0.75), color)

    def ladder(self, foot, top, width=0.5):
        """A ladder that leans towards -z."""
        x = foot[0]
        for side in (-1, 1):
            self.beam((x + side * width / 2, foot[1], foot[2]), (x + side * width / 2, top[1], top[2]), 0.08, WOOD)
        rungs = round((top[1] - foot[1]) / 0.42)
        for i in range(rungs):
            t = (i + 0.6) / rungs
            self.box((x, foot[1] + (top[1] - foot[1]) * t, foot[2] + (top[2] - foot[2]) * t), (width, 0.06, 0.06), LIGHT_WOOD)

    def fence(self, start, end, high=0.8, color=WOOD):
        long = math.dist(start, end)
        count = max(round(long / 1.4), 1)
        at = lambda t, up: (start[0] + (end[0] - start[0]) * t, up, start[1] + (end[1] - start[1]) * t)
        for i in range(count + 1):
            self.post(at(i / count, high / 2 - 0.15), (0.13, high + 0.5, 0.13), color, uneven=0.1)
        for up in (0.4, 0.8):
            self.beam(at(0, high * up), at(1, high * up), 0.09, shade(color, 0.08))



def cottage(level, roof, walls, trim, seed):
    m = Mesh(seed)
    if level == 1:  # a hut of planks under straw
        top = m.body(4.8, 4.2, 2.1, LIGHT_WOOD, plinth=0.15, planks=True)
        m.roof((0, top, 0), 4.8, 4.2, 1.9, THATCH, LIGHT_WOOD, rows=4, over=0.55, thick=0.2)
        m.door((-0.9, 0.15, 2.13), 0.95, 1.85, OLD_WOOD)
        m.window((1.2, 1.35, 2.13), size=(0.7, 0.65))
        m.window((2.43, 1.35, 0), 90, (0.7, 0.65))
        m.barrel((-2.9, 0, 1.6), 0.8)
        m.logs((2.95, 0, -0.6), 1.5)
    elif level == 2:  # timber and plaster
        top = m.body(5.6, 4.8, 2.5, walls)
        m.braces(5.6, 4.8, 0.35, top)
        m.roof((0, top, 0), 5.6, 4.8, 2.3, roof, walls, rows=5)
        m.chimney((1.7, 0, -1.5), 6.0)
        m.door((0, 0.35, 2.43), 1.0, 2.0, trim)
        for x in (-1.75, 1.75):
            m.window((x, 1.75, 2.43), shutters=trim, flowers=True, size=(0.7, 0.8))
        for z in (-1, 1):
            m.window((2.83, 1.75, z * 1.2), 90, (0.7, 0.8), trim)
            m.window((-2.83, 1.75, z * 1.2), -90, (0.7, 0.8), trim)
        m.window((0, top + 0.85, 2.43), size=(0.6, 0.6))
        m.window((-0.6, 1.75, -2.43), 180, (0.8, 0.8), trim)
        m.barrel((-3.2, 0, 2.0))
        m.lump((3.2, 0.25, 2.3), (0.9, 0.7, 0.9), GREEN, 5)
    else:  # a second floor over a porch
        low = m.body(5.8, 5.0, 2.4, STONE if seed % 2 else walls)
        top = m.body(6.3, 5.5, 2.2, walls, plinth=0, at=(0, low, 0), below=0.3)
        m.braces(6.3, 5.5, low, top)
        m.roof((0, top, 0), 6.3, 5.5, 2.6, roof, walls, rows=6)
        m.chimney((1.9, 0, -1.7), 8.4)
        m.door((0, 0.35, 2.53), 1.1, 2.0, trim)
        for x in (-1.9, 1.9):
            m.window((x, 1.65, 2.53), size=(0.8, 0.9))
            m.window((x, low + 1.15, 2.78), shutters=trim, flowers=True, size=(0.8, 0.9))
        m.window((0, low + 1.15, 2.78), size=(0.7, 0.9))
        m.window((0, top + 1.0, 2.78), size=(0.7, 0.7))
        for x in (-1.7, 0.3):
            m.window((x, low + 1.15, -2.78), 180, (0.8, 0.9), trim)
        m.window((-0.7, 1.65, -2.53), 180, (0.8, 0.9))
        for z in (-1.4, 1.4):
            for side in (-1, 1):
                m.window((side * 3.18, low + 1.15, z), side * 90, (0.8, 0.9), trim)
        porch = Mesh(seed)
        for x in (-1.2, 1.2):
            porch.post((x, 1.0, 0.75), (0.16, 2.76, 0.16), DARK_WOOD)
        porch.box((0, 2.5, 0.35), (3.1, 0.1, 1.5), roof, (14, 0, 0))
        m.put(porch, (0, 0, 2.9))
        for x, seed in ((-2.3, 3), (2.3, 8)):  # the neighbour sits and sweeps before them
            m.fence((x * 1.5, 2.9), (x * 1.5, 4.8), 0.7, CREAM)
            m.lump((x, 0.3, 3.05), (1.3, 0.8, 0.6), GREEN, seed)
            m.box((x, 0.62, 3.1), (0.5, 0.16, 0.3), RED if x < 0 else "#e8b04a")
    return m


def anvil(m, at):
    x, y, z = at
    m.post((x, y + 0.25, z), (0.55, 0.5, 0.55), OLD_WOOD, sides=8)
    m.box((x, y + 0.6, z), (0.24, 0.22, 0.24), IRON)
    m.box((x, y + 0.75, z), (0.3, 0.16, 0.7), shade(IRON, 0.2))


def forge(level):
    m = Mesh(21)
    deep, wide = 4.2, 5.2 + 0.5 * level
    # an open front under a wide roof, the hearth at the back
    m.box((0, -0.1, 0), (wide + 0.4, 0.4, deep + 2.4), DARK_STONE if level > 1 else OLD_WOOD)
    top = 2.7 + 0.2 * max(level, 2)  # whoever jumps onto the low walls at the sides has room below the eaves
    walls = (LIGHT_WOOD, STONE, STONE)[level - 1]
    m.box((0, top / 2, -deep / 2), (wide + 0.3, top, 0.3), walls)
    for side in (-1, 1):
        m.box((side * wide / 2, top / 2, -deep / 4), (0.3, top, deep / 2), walls)
        m.box((side * wide / 2, 0.5, deep / 4), (0.26, 1.0, deep / 2), walls)
        for z in (0, deep / 2 + 0.5):
            m.post((side * wide / 2, top / 2, z), (0.26, top, 0.26), DARK_WOOD, sides=6)
        m.beam((side * wide / 2, top, -deep / 2), (side * wide / 2, top, deep / 2 + 0.6), 0.22, DARK_WOOD)
    m.beam((-wide / 2, top, deep / 2 + 0.5), (wide / 2, top, deep / 2 + 0.5), 0.24, DARK_WOOD)
    m.roof((0, top, 0.25), wide, deep + 0.7, 1.7 + 0.2 * level, (THATCH, SHINGLE, SLATE)[level - 1], walls, rows=5, thick=0.14)
    m.box((-0.9, 0.55, -1.35), (1.7, 1.0, 1.2), DARK_STONE)
    m.box((-0.9, 1.08, -1.3), (1.2, 0.12, 0.8), "#ff8a3a")
    m.box((-0.9, 1.12, -1.3), (0.7, 0.1, 0.45), "#ffd070")
    m.lit.add("Box", (-0.9, 1.1, -1.3), (1.22, 0.12, 0.82), "#ff9a4a")
    m.chimney((-0.9, 1.6, -1.65), 3.2 + 0.7 * level, 0.9)
    anvil(m, (0.9, 0.1, 0.9))
    m.barrel((2.1, 0.1, -1.4))
    m.sign((wide / 2 + 0.1, 2.5, deep / 2 + 0.6), LIGHT_WOOD)
    m.box((wide / 2 + 0.16, 2.13, deep / 2 + 1.14), (0.06, 0.16, 0.5), IRON)
    m.box((wide / 2 + 0.16, 1.96, deep / 2 + 1.14), (0.06, 0.2, 0.18), IRON)
    if level > 1:
        m.crate((-2.2, 0.1, 1.4), 0.7, 15)
        for i in range(4):  # finished pieces hang on the wall
            m.box((0.6 + i * 0.42, 1.85, -deep / 2 + 0.17), (0.09, 0.9, 0.05), shade(IRON, 0.7))
            m.box((0.6 + i * 0.42, 1.55, -deep / 2 + 0.19), (0.28, 0.07, 0.06), "#c9a04a")
    if level > 2:
        anvil(m, (-2.2, 0.1, 0.3))  # not in the way to the fire
        m.post((2.25, 0.75, 1.5), (1.1, 0.25, 1.1), DARK_STONE, (0, 0, 90), sides=12)
        m.beam((2.25, 0.1, 1.1), (2.25, 0.8, 1.5), 0.12, DARK_WOOD)
        m.beam((2.25, 0.1, 1.9), (2.25, 0.8, 1.5), 0.12, DARK_WOOD)
    return m


def town_hall(level):
    m = Mesh(31)
    if level == 1:
        top = m.body(7.4, 6.2, 2.9, LIGHT_WOOD, planks=True)
        m.roof((0, top, 0), 7.4, 6.2, 2.6, THATCH, LIGHT_WOOD, rows=5, over=0.6, thick=0.2)
    else:
        low = m.body(8.0, 6.8, 2.8, STONE, plinth=0.5)
        top = m.body(8.4, 7.2, 2.3, PLASTER if level == 2 else CREAM, plinth=0, at=(0, low, 0), below=0.3)
        m.braces(8.4, 7.2, low, top)
        m.roof((0, top, 0), 8.4, 7.2, 3.0, SHINGLE if level == 2 else TILES, PLASTER, rows=7)
        for x in (-2.8, -1.0, 1.0, 2.8):
            m.window((x, low + 1.2, 3.63), shutters=GREEN if level == 3 else None, flowers=level == 3, size=(0.8, 1.0))
        for z in (-2, 0, 2):
            for side in (-1, 1):
                m.window((side * 4.23, low + 1.2, z), side * 90, (0.8, 1.0))
                m.window((side * 4.03, 1.9, z), side * 90, (0.8, 1.0))
        for x in (-2.7, 2.7):
            m.window((x, 1.9, 3.43), size=(1.0, 1.1))
    front = 3.13 if level == 1 else 3.43
    m.door((0, 0.35 if level == 1 else 0.5, front), 1.9, 2.3, WOOD)
    for x in (-1.5, 1.5):
        m.post((x, 1.2, front + 1.5), (0.3, 3.2, 0.3), DARK_WOOD if level == 1 else CREAM, sides=8)
    m.box((0, -0.05, front + 0.9), (4.2, 0.5, 2.0), STONE)
    porch = Mesh(32)
    porch.roof((0, 2.8, 0), 3.6, 1.5, 0.9, THATCH if level == 1 else SHINGLE if level == 2 else TILES, CREAM, rows=3, over=0.25)
    m.put(porch, (0, 0, front + 0.85))
    if level == 1:
        for x in (-2.6, 2.6):
            m.window((x, 1.9, 3.13), size=(0.9, 0.8))
    else:  # a turret with a bell
        high = top + 2.6 if level == 2 else top + 3.6
        m.box((0, (top + high) / 2, -0.8), (2.0, high - top, 2.0), PLASTER if level == 2 else CREAM)
        for x in (-0.9, 0.9):
            for z in (-1.7, 0.1):
                m.post((x, high + 0.6, z), (0.18, 1.3, 0.18), DARK_WOOD)
        m.post((0, high + 0.87, -0.8), (0.8, 0.7, 0.8), "#d8a83c", sides=8, top=0.5)
        m.add("Cone", (0, high + 2.2, -0.8), (3.1, 2.0, 3.1), SHINGLE if level == 2 else TILES, (0, 45, 0), sides=4)
        m.beam((0, high + 3, -0.8), (0, high + 4.4, -0.8), 0.08, DARK_WOOD)
        m.box((0.5, high + 4.05, -0.8), (0.95, 0.55, 0.04), RED)
    if level == 2:
        m.window((0, top + 1.2, 3.63), size=(0.9, 1.0))
    elif level == 3:  # a clock
        m.post((0, top + 1.3, 3.64), (1.6, 0.1, 1.6), DARK_WOOD, (90, 0, 0), sides=12)
        m.post((0, top + 1.3, 3.68), (1.35, 0.1, 1.35), CREAM, (90, 0, 0), sides=12)
        m.box((0, top + 1.53, 3.75), (0.09, 0.5, 0.04), IRON)
        m.box((0.17, top + 1.3, 3.75), (0.4, 0.09, 0.04), IRON)
    x, up, z, long = ((2.62, 3.02, 3.24, 1.2), (1.9, 4.5, 3.7, 1.9), (1.9, 6.15, 3.62, 1.2))[level - 1]
    for side in (-1, 1):  # banners
        m.box((side * x, up, z), (0.6, long, 0.08), RED if level != 2 else "#3f6f8f")
    return m


def alchemy(level):
    m = Mesh(41)
    walls, roof = (OLD_WOOD, PLASTER, STONE)[level - 1], ("#6f5a8a", "#6a4f96", "#5a3f8f")[level - 1]
    high = 2.6 + 1.5 * (level - 1)
    m.post((0, -0.05, 0), (5.0, 0.7, 5.0), DARK_STONE, sides=10)
    m.post((0, high / 2 + 0.3, 0), (4.5, high, 4.5), walls, sides=10, top=0.9)
    for i in range(10):
        a = math.radians(i * 36)
        m.beam((2.25 * math.cos(a), 0.3, 2.25 * math.sin(a)), (2.03 * math.cos(a), high + 0.3, 2.03 * math.sin(a)), 0.16, DARK_WOOD)
    m.post((0, high + 0.35, 0), (4.9, 0.22, 4.9), DARK_WOOD, sides=10)
    for i, (wide, up) in enumerate(((5.6, 0.0), (4.2, 1.0), (2.8, 2.0), (1.5, 3.0))):
        m.post((i * 0.1, high + 0.95 + up, 0), (wide, 1.15, wide), roof, sides=10, top=0.68, uneven=0.08)
    m.add("Cone", (0.5, high + 5.0, 0), (0.95, 1.3, 0.95), roof, (0, 0, -14), sides=8)
    m.door((0, 0.3, 2.15), 1.0, 2.0, "#4f7a6a", 0.3)

    def wall(up):
        """How far the flat sides are from the middle."""
        return 2.25 * math.cos(math.radians(18)) * (1 - 0.1 * (up - 0.3) / high)
    for angle in (72, -72, 144, -144):  # in the middle between two beams
        a = math.radians(angle)
        for up, tall in ((1.8, 0.8), (high - 0.4, 0.7))[:min(level, 2)]:
            out = wall(up) + 0.05
            m.window((out * math.sin(a), up, out * math.cos(a)), angle, (0.6, tall), None, level == 3 and up > 2, 0.2)
    m.chimney((-1.5, high, -1.0), 2.4, 0.5)
    if level > 2:
        m.add("Sphere", (0.67, high + 5.8, 0), (0.5, 0.5, 0.5), "#ffe08a")
    return m


def workshop(level):
    m = Mesh(51)
    walls, roof = (LIGHT_WOOD, PLASTER, CREAM)[level - 1], (THATCH, SHINGLE, "#4f7f7a")[level - 1]
    top = m.body(5.8, 4.6, 2.6 + 0.2 * level, walls, planks=level == 1)
    if level > 1:
        m.braces(5.8, 4.6, 0.35, top)
    m.roof((0, top, 0), 5.8, 4.6, 2.1, roof, walls, rows=5)
    m.box((0.9, 1.55, 2.33), (2.7, 2.3, 0.1), DARK_WOOD)  # a wide gate that stands open
    m.box((0.9, 1.5, 2.36), (2.4, 2.2, 0.1), "#3a2c20")
    for x, turn in ((-0.55, -65), (2.35, 65)):
        m.box((x, 1.5, 2.95), (1.2, 2.2, 0.1), WOOD, (0, turn, 0))
    m.window((-1.9, 1.8, 2.33), size=(0.9, 0.9), shutters=None if level == 1 else "#4f7f7a")
    shed = Mesh(52)  # for the carpenter's bench
    for z in (-1.4, 1.4):
        shed.post((1.1, 1.1, z), (0.16, 2.3, 0.16), DARK_WOOD)
    shed.box((0.5, 2.45, 0), (2.1, 0.12, 3.6), roof, (0, 0, -16))
    m.put(shed, (2.95, 0, 0))
    m.logs((-3.5, 0, -0.5), 2.2, rows=3 if level < 3 else 4)
    if level > 1:
        m.chimney((-1.9, 0, -1.4), 6.0)
    if level > 2:  # a wheel that turns the saw
        m.post((-1.2, 1.6, -2.75), (2.8, 0.35, 2.8), WOOD, (90, 0, 0), sides=12)
        m.post((-1.2, 1.6, -2.7), (0.4, 0.8, 0.4), IRON, (90, 0, 0), sides=8)
        for i in range(4):
            m.box((-1.2, 1.6, -2.97), (0.16, 2.7, 0.1), DARK_WOOD, (0, 0, i * 45))
        m.window((-1.0, top + 0.8, 2.33), size=(0.6, 0.6))
    return m


def tools(level):
    m = Mesh(61)
    walls, roof = (OLD_WOOD, PLASTER, STONE)[level - 1], (THATCH, "#a0653f", "#7a3f33")[level - 1]
    top = m.body(5.0 + 0.3 * level, 4.4, 2.3 + 0.2 * level, walls, planks=level == 1)
    wide = 5.0 + 0.3 * level
    m.roof((0, top, 0), wide, 4.4, 2.0, roof, walls if level < 3 else PLASTER, rows=5)
    m.door((-1.3, 0.35, 2.23), 1.0, 1.95, "#7a4a3a")
    # an awning, for the counter
    m.box((1.1, 1.5, 2.26), (1.9, 1.36, 0.1), "#3a2c20")
    for i in range(6):
        m.box((0.2 + i * 0.37, 2.42, 2.75), (0.37, 0.06, 1.2), (RED, CREAM)[i % 2], (22, 0, 0))
    # an axe as tall as a man, as a sign for the workshop
    m.beam((-0.1, top - 0.5, 2.34), (-0.1, top + 1.3, 2.34), 0.14, WOOD)
    m.box((0.25, top + 1.0, 2.34), (0.6, 0.7, 0.08), shade(IRON, 0.8), (0, 0, 12))
    m.barrel((-2.6, 0, 2.7), 0.8)
    if level > 1:
        m.braces(wide, 4.4, 0.35, top)
        m.chimney((1.4, 0, -1.2), 5.9)
        for z in (-1, 1):
            m.window((-wide / 2 - 0.03, 1.8, z * 1.1), -90, (0.7, 0.8), "#7a4a3a")
            m.window((wide / 2 + 0.03, 1.8, z * 1.1), 90, (0.7, 0.8), "#7a4a3a")
    if level > 2:
        loft = Mesh(62)
        loft.box((0, 0.5, 0), (1.5, 1.1, 1.4), PLASTER)
        loft.roof((0, 1.05, 0), 1.5, 1.5, 0.8, roof, PLASTER, rows=2, over=0.2)
        loft.window((0, 0.55, 0.72), size=(0.7, 0.6), flowers=True)
        m.put(loft, (-wide / 4 - 0.35, top + 0.35, 0.2), -90)
    return m


def hull(m, done, long=7.0):
    """The ribs of a ship on the slip, planked up to a share of its height."""
    for i in range(9):
        t = i / 8 * 2 - 1
        wide = 1.55 * (1 - abs(t) ** 2.4) + 0.12
        for side in (-1, 1):
            m.beam((0, 0.75, t * long / 2), (side * wide * 0.8, 1.15, t * long / 2), 0.13, DARK_WOOD)
            m.beam((side * wide * 0.8, 1.1, t * long / 2), (side * wide, 2.3, t * long / 2), 0.13, DARK_WOOD)
    m.box((0, 0.7, 0), (0.26, 0.3, long + 0.3), DARK_WOOD)
    for side in (-1, 1):
        for row in range(round(done * 5)):
            for i in range(8):
                t0, t1 = i / 4 - 1, (i + 1) / 4 - 1
                wide = lambda t: (1.55 * (1 - abs(t) ** 2.4) + 0.16) * (0.8 + 0.04 * row)
                up = 1.15 + row * 0.25
                a, b = (side * wide(t0), up, t0 * long / 2), (side * wide(t1), up, t1 * long / 2)
                way = math.degrees(math.atan2(b[0] - a[0], b[2] - a[2]))
                m.box([(p + q) / 2 for p, q in zip(a, b)], (0.08, 0.27, math.dist(a, b) + 0.04), WOOD, (0, way, 0), 0.1)


def props(m):
    """The supports of a hull that is ashore."""
    for z in (-2.2, 0, 2.2):
        m.box((0, 0.2, z), (2.6, 0.35, 0.35), OLD_WOOD)
        for side in (-1, 1):
            m.beam((side * 1.9, 0, z), (side * 1.4, 1.6, z), 0.14, OLD_WOOD)


def shipyard(level):
    m = Mesh(71)
    slip = Mesh(72)
    hull(slip, (0.25, 0.7, 1.0)[level - 1])
    props(slip)
    if level > 1:
        slip.box((0, 2.15, 0), (2.3, 0.08, 4.6), LIGHT_WOOD)
        for z, wide in ((-1.75, 2.8), (0, 3.2), (1.75, 2.8)):  # its beams
            slip.box((0, 2.06, z), (wide, 0.1, 0.13), DARK_WOOD)
    if level > 2:
        slip.post((0, 4.6, 0.4), (0.24, 5.2, 0.24), WOOD, sides=7, top=0.7)
        slip.beam((-1.8, 6.2, 0.4), (1.8, 6.2, 0.4), 0.13, WOOD)
        slip.box((0, 4.9, 0.5), (3.1, 2.3, 0.05), CREAM, (4, 0, 0))
    m.put(slip, (2.2, 0, 0.3))
    m.barrel((-4.4, 0, 2.8), 0.8)
    if level > 1:  # a crane
        m.post((5.2, 2.2, -2.4), (0.34, 4.8, 0.34), DARK_WOOD, sides=7)
        m.beam((5.2, 4.4, -2.4), (2.6, 5.2, -1.2), 0.2, DARK_WOOD)
        m.beam((2.7, 5.1, -1.25), (2.7, 2.94, -1.25), 0.05, ROPE)
        m.crate((2.7, 2.9, -1.25), 0.7)
    return m


def shipyard_hut(level):
    """The shipyard's hut, which nobody enters. It vanishes where it hides the player; the rest of the yard stays."""
    m = Mesh()
    shed = Mesh(73)
    roof = (THATCH, SHINGLE, "#3f6f8f")[level - 1]
    top = shed.body(3.6, 4.6, 2.4, (LIGHT_WOOD, OLD_WOOD, CREAM)[level - 1], planks=level < 3, plinth=0.25)
    shed.roof((0, top, 0), 3.6, 4.6, 1.6, roof, (LIGHT_WOOD, OLD_WOOD, CREAM)[level - 1], rows=4)
    shed.door((0.4, 0.25, 2.33), 1.1, 1.95, "#3f6f8f")
    shed.window((-0.95, 1.6, 2.33), size=(0.6, 0.7))
    m.put(shed, (-3.0, 0, -0.4))
    return m


def palisade(m, start, end, high, wide=0.3, color=WOOD):
    count = round(math.dist(start, end) / (wide * 0.95))
    for i in range(count + 1):
        t = i / count
        x, z = start[0] + (end[0] - start[0]) * t, start[1] + (end[1] - start[1]) * t
        up = high + m.chance.uniform(-0.12, 0.12)
        m.post((x, up / 2 - 0.3, z), (wide, up + 0.6, wide), color, uneven=0.12)
        m.add("Cone", (x, up + 0.2, z), (wide, 0.42, wide), shade(color, 0.12), sides=6)


def stone_wall(m, start, end, high, thick=0.7):
    long = math.dist(start, end)
    turn = math.degrees(math.atan2(end[0] - start[0], end[1] - start[1]))
    middle = ((start[0] + end[0]) / 2, (start[1] + end[1]) / 2)
    m.box((middle[0], high / 2 - 0.3, middle[1]), (thick, high + 0.6, long), DARK_STONE, (0, turn, 0))
    rows, each = round(high / 0.42), 0.85
    for row in range(rows):
        count = round(long / each)
        joints = [0] + [(i + 0.25 * (row % 2 * 2 - 1)) / count for i in range(1, count)] + [1]
        for a, b in zip(joints, joints[1:]):
            t = (a + b) / 2
            m.box((start[0] + (end[0] - start[0]) * t, (row + 0.5) * high / rows, start[1] + (end[1] - start[1]) * t),
                  (thick + 0.08, high / rows - 0.06, long * (b - a) - 0.07), STONE, (0, turn, 0), 0.09)
    for i in range(0, round(long / 0.6), 2):
        t = (i + 0.75) / (long / 0.6)
        m.box((start[0] + (end[0] - start[0]) * t, high + 0.225, start[1] + (end[1] - start[1]) * t), (thick, 0.45, 0.55), STONE, (0, turn, 0))


def fence(level):
    m = Mesh(81)
    ends = (-3.0, 0), (3.0, 0)
    if level == 1:
        palisade(m, *ends, 1.5, 0.24, LIGHT_WOOD)
    elif level == 2:
        palisade(m, *ends, 2.4, 0.34)
        for x in (-2, 0, 2):
            m.beam((x, 0, -1.1), (x, 1.7, -0.15), 0.16, DARK_WOOD)
    else:
        stone_wall(m, *ends, 2.6)
        return m
    for up in (0.45, 1.05):
        m.box((0, up * level * 0.9, -0.12 - 0.04 * level), (6.1, 0.16, 0.12), DARK_WOOD)
    return m


def gate(level):
    m = Mesh(82)
    high = (3.3, 3.4, 4.0)[level - 1]
    for side in (-1, 1):
        if level == 3:
            m.box((side * 2.1, high / 2 - 0.3, 0), (1.3, high + 0.6, 1.5), DARK_STONE)
            for row in range(8):
                m.box((side * 2.1, 0.25 + row * 0.5, 0), (1.36 + row % 2 * 0.06, 0.42, 1.56 + row % 2 * 0.06), STONE, uneven=0.1)
            m.add("Cone", (side * 2.1, high + 0.8, 0), (2.3, 1.5, 2.3), TILES, (0, 45, 0), sides=4)
            stone_wall(m, (side * 2.7, 0), (side * 3.9, 0), 2.6)
        else:
            m.post((side * 1.75, high / 2 - 0.3, 0), (0.5, high + 0.6, 0.5), DARK_WOOD, sides=7)
            palisade(m, (side * 2.1, 0), (side * 3.9, 0), high - 1.0, 0.3, WOOD if level > 1 else LIGHT_WOOD)
    m.beam((-2.1, high, 0), (2.1, high, 0), 0.34, DARK_WOOD)
    if level > 1:
        top = Mesh(86)
        top.roof((0, 0, 0), 1.9, 4.6, 0.9, SHINGLE if level == 2 else TILES, WOOD, rows=3, over=0.25)
        m.put(top, (0, high + 0.1, 0), 90)
    m.box((0, high - 0.5, 0.2), (1.5, 0.75, 0.08), RED)
    m.box((0, high - 0.5, 0.25), (0.4, 0.4, 0.04), CREAM, (0, 0, 45))
    return m


def gate_wings(level, isOpen):
    m = Mesh(82)
    for side in (-1, 1):
        wing = Mesh(83 + side)
        for i in range(5):
            wing.box((0.14 + i * 0.29, 1.15, 0), (0.27, 2.1, 0.1), LIGHT_WOOD if level == 1 else WOOD, uneven=0.1)
        for up in (0.5, 1.8):
            wing.box((0.72, up, 0.08), (1.45, 0.14, 0.08), DARK_WOOD if level < 3 else IRON)
        m.put(wing, (side * 1.45, 0, 0), (-75 if side > 0 else -105) if isOpen else (180 if side > 0 else 0))
    return m


def tower(level):
    m = Mesh(91)
    high = (3.6, 4.8, 6.0)[level - 1]
    if level < 3:
        for x in (-1, 1):
            for z in (-1, 1):
                m.beam((x * 1.6, -0.3, z * 1.6), (x * 1.15, high, z * 1.15), 0.26, DARK_WOOD)
            m.beam((x * 1.55, 0.5, -1.5), (x * 1.3, high - 0.5, 1.2), 0.13, WOOD)
            m.beam((-1.5, 0.5, x * 1.55), (1.2, high - 0.5, x * 1.3), 0.13, WOOD)
            m.beam((-1.75, high - 0.1, x * 1.15), (1.75, high - 0.1, x * 1.15), 0.2, DARK_WOOD)
        if level == 1:  # nobody can walk under it
            for up, out in ((0.5, 1.5), (1.1, 1.44)):
                for x in (-1, 1):
                    m.box((x * out, up, 0), (0.1, 0.12, 2 * out), WOOD)
                    m.box((0, up, x * out), (2 * out, 0.12, 0.1), WOOD)
        else:
            m.box((0, 1.1, 0), (2.9, 2.3, 2.9), OLD_WOOD)
            m.door((0, 0, 1.48), 0.9, 1.8)
    else:
        m.post((0, high / 2 - 0.2, 0), (3.7, high + 0.4, 3.7), DARK_STONE, sides=8, top=0.82)
        for row in range(11):
            m.post((0, 0.25 + row * 0.53, 0), (3.78 - row * 0.06, 0.45, 3.78 - row * 0.06), STONE, (0, row * 9, 0), sides=8, top=0.99, uneven=0.08)
        m.door((0, 0, 1.81), 0.95, 1.9, deep=0.5)
        for angle in (90, -90, 180):
            a = math.radians(angle)
            m.window((1.7 * math.sin(a), 3.4, 1.7 * math.cos(a)), angle, (0.3, 0.9), deep=0.4)
    for i in range(8):
        m.box((-1.58 + i * 0.45, high + 0.05, 0), (0.43, 0.14, 3.6), LIGHT_WOOD, uneven=0.08)
    for turn in (0, 90, 180, 270):
        side = Mesh(92)
        side.fence((-1.7, 1.7), (1.7, 1.7), 0.95, WOOD)
        side.parts.pop(0)  # the next side has a post there
        m.put(side, (0, high + 0.1, 0), turn)
    m.ladder((1.0, 0, -2.0), (1.0, high + 0.6, -1.82), 0.6)
    if level > 1:
        for x in (-1.5, 1.5):
            for z in (-1.5, 1.5):
                m.post((x, high + 1.1, z), (0.15, 2.1, 0.15), DARK_WOOD)
        m.add("Cone", (0, high + 2.9, 0), (5.4, 1.6, 5.4), SHINGLE if level == 2 else TILES, (0, 45, 0), sides=4)
    if level > 2:
        m.beam((0, high + 3.6, 0), (0, high + 5.2, 0), 0.08, DARK_WOOD)
        m.box((0.5, high + 4.8, 0), (0.95, 0.6, 0.04), RED)
    return m


def square():
    """The middle of the village: a dry well, lamps and seats."""
    m = Mesh(131)
    m.post((0, 0.35, 0), (2.0, 0.9, 2.0), DARK_STONE, sides=12)
    for i in range(12):
        a = math.radians(i * 30)
        m.box((0.95 * math.sin(a), 0.72 + i % 2 * 0.01, 0.95 * math.cos(a)), (0.5, 0.24, 0.32), STONE, (0, i * 30, 0), 0.1)
    m.post((0, 0.78, 0), (1.5, 0.06, 1.5), "#2e2b30", sides=12)
    for x in (-0.95, 0.95):
        m.box((x, 1.4, 0), (0.15, 2.0, 0.15), DARK_WOOD)
    roof = Mesh(132)
    roof.roof((0, 0, 0), 1.7, 2.2, 0.7, SHINGLE, WOOD, rows=3, over=0.2, thick=0.08)
    m.put(roof, (0, 2.3, 0), 90)
    m.post((0, 1.9, 0), (0.16, 1.8, 0.16), WOOD, (0, 0, 90))
    m.beam((0.2, 1.9, 0), (0.2, 1.25, 0), 0.04, ROPE)
    m.post((0.2, 1.1, 0), (0.34, 0.34, 0.34), WOOD, sides=8, top=1.2)
    for angle in (45, 135, 225, 315):
        seat = Mesh(133)
        seat.box((0, 0.42, 0), (1.8, 0.1, 0.42), LIGHT_WOOD)
        seat.box((0, 0.69, -0.2), (1.8, 0.48, 0.07), LIGHT_WOOD, (-8, 0, 0))
        for x in (-0.75, 0.75):
            seat.box((x, 0.2, 0), (0.12, 0.42, 0.4), DARK_WOOD)
        a = math.radians(angle)
        m.put(seat, (4.3 * math.sin(a), 0, 4.3 * math.cos(a)), angle + 180)
        a += 0.45
        x, z = 5.2 * math.sin(a), 5.2 * math.cos(a)
        m.post((x, 1.4, z), (0.14, 2.9, 0.14), DARK_WOOD)
        m.box((x, 2.95, z), (0.34, 0.42, 0.34), "#ffe2a0")
        m.lit.add("Box", (x, 2.95, z), (0.36, 0.4, 0.36), LAMPLIGHT)
        m.add("Cone", (x, 3.3, z), (0.62, 0.3, 0.62), DARK_WOOD, (0, 45, 0), sides=4)
    return m


def dock():
    """A pier that leads from the shore (z = 0) 16 m out to sea, to -z; its planks are at height 0."""
    m = Mesh(141)
    for i in range(30):
        m.box((m.chance.uniform(-0.05, 0.05), -0.05, -0.2 - i * 0.4), (3.0, 0.1, 0.385), WOOD, uneven=0.12)
    for i in range(14):
        m.box((0, -0.05, -12.2 - i * 0.29), (7.0, 0.1, 0.275), WOOD, uneven=0.12)
    for z in (-0.6, -4.4, -8.2, -12.3, -15.9):
        for x in (-1.5, 1.5) if z > -12 else (-3.4, -1.5, 1.5, 3.4):
            m.post((x, -1.3, z), (0.3, 3.0 if z < -15 and abs(x) < 3 else 4.2, 0.3), OLD_WOOD, uneven=0.1)
        m.box((0, -0.14, z), (3.2 if z > -12 else 7.0, 0.1, 0.22), DARK_WOOD)  # swimmers pass below
    for x in (-1.5, 1.5):
        for a, b in ((-0.6, -4.4), (-4.4, -8.2), (-8.2, -12.3)):
            m.beam((x, 0.62, a), (x, 0.5, (a + b) / 2), 0.06, ROPE)
            m.beam((x, 0.5, (a + b) / 2), (x, 0.62, b), 0.06, ROPE)
    m.crate((2.6, 0, -13.2), 0.8, 12)
    m.crate((2.6, 0.79, -13.2), 0.8, 16)
    m.barrel((-2.8, 0, -13.0))
    m.barrel((-2.0, 0, -12.7), 0.8)
    for side in (-1, 1):  # turn swimmers aside from where the water below gets too shallow for them
        for up in (-1.75, -0.8):
            m.box((side * 0.78, up, -8.8), (1.85, 0.9, 0.1), OLD_WOOD, (0, -33 * side, 0))
    return m


def hammer():
    """A hammer, held at height 0."""
    m = Mesh(151)
    m.box((0, 0.16, 0), (0.04, 0.5, 0.04), WOOD)
    m.box((0, 0.42, 0), (0.1, 0.1, 0.22), shade(IRON, 0.3))
    return m


# Things that villagers work at. Each stands on the ground separately, even on a slope.
def counter():
    m = Mesh(161)
    m.box((0, 0.79, 0), (2.2, 0.12, 0.7), LIGHT_WOOD)
    for x in (-0.98, 0.98):
        m.box((x, 0.3, 0), (0.12, 0.9, 0.56), WOOD)
    for x in (-0.6, 0, 0.6):
        m.beam((x, 0.88, -0.05), (x + 0.05, 0.88, 0.3), 0.06, WOOD)
        m.box((x, 0.91, -0.08), (0.26, 0.06, 0.12), shade(IRON, 0.6))
    return m


def crate():
    m = Mesh(162)
    m.crate((0, 0, 0), 0.85)
    return m


def block():
    """A stump to hammer on."""
    m = Mesh(168)
    m.post((0, 0.33, 0), (0.74, 1.1, 0.74), OLD_WOOD, sides=9, top=0.94)
    m.post((0, 0.88, 0), (0.62, 0.02, 0.62), LIGHT_WOOD, sides=9)
    return m


def bench():
    m = Mesh(163)
    m.box((0, 0.85, 0), (0.9, 0.12, 2.3), LIGHT_WOOD)
    for z in (-1, 1):
        m.box((0, 0.3, z), (0.7, 1.0, 0.14), WOOD)
    m.box((0, 0.95, 0.3), (0.25, 0.08, 1.5), "#d9b078", (0, 10, 0))
    return m


def logs():
    m = Mesh(164)
    m.logs((0, 0, 0), 2.4, 90, rows=4)
    return m


def kettle():
    m = Mesh(165)
    m.post((0, 0.45, 0), (0.9, 0.7, 0.9), IRON, sides=10, top=1.15)
    m.post((0, 0.8, 0), (0.85, 0.06, 0.85), "#7ad06a", sides=10)
    return m


def bottles():
    m = Mesh(166)
    m.box((0, 0.75, 0), (1.4, 0.1, 0.6), WOOD)
    for x in (-0.5, 0.5):
        m.post((x, 0.3, 0), (0.12, 0.9, 0.12), WOOD)
    for x, color in ((-0.4, "#d85a6a"), (0, "#5aa8d8"), (0.4, "#e8c04a")):
        m.post((x, 0.95, 0), (0.2, 0.3, 0.2), color, sides=7, top=0.6)
    return m


def saw():
    """A saw, with its blade ahead of the hand."""
    m = Mesh(154)
    m.box((0, 0, 0), (0.04, 0.14, 0.1), WOOD)
    m.box((0, 0, 0.42), (0.012, 0.11, 0.74), shade(IRON, 0.8))
    return m


def poker():
    m = Mesh(155)
    m.beam((0, 0, -0.12), (0, 0, 0.66), 0.035, IRON)
    return m


def ladle():
    """A ladle that hangs from the hand."""
    m = Mesh(156)
    m.post((0, -0.16, 0), (0.035, 0.7, 0.035), LIGHT_WOOD)
    return m


def broom():
    m = Mesh(152)
    m.post((0, 0.1, 0), (0.04, 1.7, 0.04), LIGHT_WOOD)
    m.post((0, -0.85, 0), (0.26, 0.36, 0.14), THATCH, (180, 0, 0), sides=6, top=0.4)
    return m


def seat():
    m = Mesh(153)
    for z in (-0.12, 0.12):
        m.box((0, 0.4, z), (1.5, 0.08, 0.22), LIGHT_WOOD, uneven=0.08)
    for x in (-0.55, 0.55):
        m.box((x, 0.18, 0), (0.12, 0.4, 0.4), WOOD)
    return m


def site(wide, deep):
    """A building site before work begins: pegs and a cord, stones and felled trees."""
    m = Mesh(101)
    corners = [(-wide / 2, -deep / 2), (wide / 2, -deep / 2), (wide / 2, deep / 2), (-wide / 2, deep / 2)]
    for (x, z), (nx, nz) in zip(corners, corners[1:] + corners[:1]):
        m.post((x, 0.25, z), (0.11, 0.9, 0.11), LIGHT_WOOD)
        m.beam((x, 0.5, z), (nx, 0.5, nz), 0.035, ROPE)
    m.box((0, 0.02, 0), (wide - 0.5, 0.06, deep - 0.5), "#b09468")
    if deep > 2:
        m.logs((-wide * 0.22, 0.04, -deep * 0.2), 1.8, 70)
        m.crate((wide * 0.28, 0.04, -deep * 0.25), 0.6, 20)
        for i in range(5):
            m.lump((wide * 0.22 + i % 3 * 0.35, 0.15 + i // 3 * 0.25, deep * 0.15 + i % 2 * 0.2), (0.42, 0.32, 0.42), STONE, i + 2)
    m.post((0, 0.6, deep / 2 + 0.3), (0.12, 1.5, 0.12), WOOD)
    m.box((0, 1.2, deep / 2 + 0.37), (0.95, 0.6, 0.07), "#d2a974")  # its picture is in the houses' templates
    return m


def site_heaps(wide, deep):
    """The collider of what lies on a building site."""
    m = Mesh(101)
    m.box((-wide * 0.22, 0.36, -deep * 0.2), (0.75, 0.7, 1.8), OLD_WOOD, (0, 70, 0))
    m.box((wide * 0.28, 0.34, -deep * 0.25), (0.6, 0.6, 0.6), LIGHT_WOOD, (0, 20, 0))
    m.box((wide * 0.22 + 0.35, 0.25, deep * 0.15 + 0.1), (1.0, 0.5, 0.5), STONE)
    return m


def scaffold(wide, deep, high):
    """Poles, planks and ladders around a house under construction."""
    m = Mesh(111)
    across, along = wide / 2 + 0.7, deep / 2 + 0.7
    planks = 0.65  # their width
    floors = max(round(high / 1.9), 1)
    columns = max(round(wide / 2.6), 1)
    for side in (-1, 1):
        for i in range(columns + 1):
            x = -across + i * 2 * across / columns
            m.post((x, high / 2, side * along), (0.13, high + 1.3, 0.13), LIGHT_WOOD, uneven=0.1)
        for floor in range(1, floors + 1):
            up = floor * high / floors - 0.2
            m.box((0, up, side * along), (2 * across + 0.5, 0.08, planks), WOOD, uneven=0.08)
            m.box((side * across, up, 0), (planks, 0.08, 2 * along - planks), WOOD, uneven=0.08)
            m.beam((-across, up - high / floors + 0.2, side * (along + 0.1)), (across / 3, up, side * (along + 0.1)), 0.09, OLD_WOOD)
            m.beam((-across - 0.2, up + 0.75, side * (along + 0.08)), (across + 0.2, up + 0.75, side * (along + 0.08)), 0.07, ROPE)
    edge = along + planks / 2 + 0.02  # where the ladder leans on the highest planks
    m.ladder((across * 0.55, -0.2, edge + 0.5), (across * 0.55, high + 0.4, edge - 0.5 * 0.6 / high), 0.56)
    m.crate((-across * 0.5, high / floors - 0.16, along), 0.5, 12)
    return m


def ruin(wide, deep):
    """The remains of a burnt house."""
    m = Mesh(121)
    burnt = "#4a3a30"
    m.box((0, -0.1, 0), (wide + 0.2, 0.4, deep + 0.2), DARK_STONE)
    for i, (x, z) in enumerate(((-1, -1), (1, -1), (1, 1), (-1, 1))):
        high = (1.9, 0.9, 1.4, 0.6)[i]
        m.box((x * wide / 2, high / 2, z * deep / 2), (0.24, high, 0.24), burnt, (4 * x, 0, 5 * z))
    m.box((-wide / 4, 0.55, -deep / 2), (wide / 2, 0.9, 0.2), shade(burnt, 0.2))
    m.box((wide / 2, 0.4, 0), (0.2, 0.6, deep / 2), shade(burnt, 0.1))
    for i in range(9):
        x, z = m.chance.uniform(-0.4, 0.4) * wide, m.chance.uniform(-0.4, 0.4) * deep
        turn = m.chance.uniform(0, 180)
        long, pitch = m.chance.uniform(1.2, 3.0), m.chance.uniform(-28, 28)
        m.box((x, 0.15 + abs(math.sin(math.radians(pitch))) * long / 2, z), (0.18, 0.18, long), burnt, (pitch, turn, 0), 0.25)
    for i in range(6):
        m.lump((m.chance.uniform(-0.4, 0.4) * wide, 0.2, m.chance.uniform(-0.4, 0.4) * deep), (0.9, 0.5, 0.8), DARK_STONE, i + 3)
    return m


def main():
    meshes = {}
    styles = (("A", SHINGLE, PLASTER, "#5f8a7a"), ("B", TILES, CREAM, "#4f6f86"), ("C", "#6f7f4a", "#e4c9a0", "#a2543c"))
    for i, (name, roof, walls, trim) in enumerate(styles):
        for level in (1, 2, 3):
            house = meshes[f"Cottage{name}{level}"] = cottage(level, roof, walls, trim, 11 + i)
            if i == 0:  # the yard is the same in all styles
                meshes[f"Cottage{level}Yard"] = house.yard(*((5.0, 4.4), (5.8, 5.0), (6.2, 5.4))[level - 1])
    yards = {town_hall: ((7.6, 6.4), (8.4, 7.2), (8.4, 7.2)), alchemy: ((4.6, 4.6),) * 3, workshop: ((6, 4.8),) * 3,
             tools: ((5.4, 4.6), (5.7, 4.6), (6, 4.6))}
    for make in (town_hall, forge, alchemy, workshop, tools, shipyard, shipyard_hut, fence, gate, tower):
        name = "".join(word.capitalize() for word in make.__name__.split("_"))
        for level in (1, 2, 3):
            house = meshes[f"{name}{level}"] = make(level)
            if make in yards:
                meshes[f"{name}{level}Yard"] = house.yard(*yards[make][level - 1])
    for level in (1, 2, 3):
        meshes[f"Gate{level}Open"], meshes[f"Gate{level}Shut"] = gate_wings(level, True), gate_wings(level, False)
    meshes["Square"], meshes["Dock"] = square(), dock()
    for make in (hammer, saw, poker, ladle, broom, seat, counter, crate, block, bench, logs, kettle, bottles):
        meshes[make.__name__.capitalize()] = make()
    for name, wide, deep, high in (("Small", 6, 5.2, 4.4), ("Large", 8.6, 7.6, 6.2), ("Flat", 6.4, 1.2, 2.4), ("High", 3.6, 3.6, 5.4)):
        meshes["Site" + name] = site(wide, deep)
        if deep > 2:
            meshes["Site" + name + "Heaps"] = site_heaps(wide, deep)
        meshes["Scaffold" + name] = scaffold(wide, deep, high)
        meshes["Ruin" + name] = ruin(wide, deep)
    for name, mesh in list(meshes.items()):
        if mesh.lit.parts:
            meshes[name + "Night"] = mesh.lit
    lines = ["// Made by tools/scenes/make_houses.py: change it there.", "{"]
    for name, mesh in meshes.items():
        lines.append(f'    "{name}": {{"type": "ShapeMesh", "parts": [')
        lines += ["        " + json.dumps(part) + "," for part in mesh.parts[:-1]] + ["        " + json.dumps(mesh.parts[-1])]
        lines.append("    ]}" + ("," if name != list(meshes)[-1] else ""))
    lines.append("}")
    (DATA / "village" / "VillageHouses.json").write_text("\n".join(lines) + "\n")
    print(f"{len(meshes)} meshes, {sum(len(mesh.parts) for mesh in meshes.values())} shapes")


if __name__ == "__main__":
    main()
