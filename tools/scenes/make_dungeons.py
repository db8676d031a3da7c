#!/usr/bin/env python3
"""Builds the objects in the mine and in the crypt from simple shapes:  make_dungeons.py

Writes data/config/MineParts.json and CryptParts.json. Objects stand at height 0 and face +z; those that hang on a wall
have it behind them.
"""

import json
import math

from ground import DATA
from make_houses import DARK_WOOD, IRON, LIGHT_WOOD, OLD_WOOD, ROPE, WOOD, Mesh, shade
from make_places import BONE, GOLD, skull

RUST, COPPER, LAMP = "#8a5136", "#b9703f", "#ffd27a"
ORE, ROCK, COAL = "#7d7268", "#6a625c", "#37333a"


# The mine

def timbers(leaning):
    """Two posts and a beam, 3.8 m wide inside and 3.1 m high."""
    m = Mesh(400 + leaning)
    tilt = 4 * leaning
    for side in (-1, 1):
        m.box((side * 2.02, 1.3, 0), (0.3, 3.8, 0.32), OLD_WOOD, (0, 0, side * (2 + tilt)), 0.1)
        m.beam((side * 1.95, 2.35, 0), (side * 1.2, 3.12, 0), 0.2, DARK_WOOD)
    m.box((0, 3.28, 0), (4.9, 0.34, 0.36), DARK_WOOD, (0, 0, tilt), 0.1)
    for i in range(4):
        x = -1.8 + i * 1.2
        m.box((x, 3.49 + x * math.tan(math.radians(tilt)), 0.05 * i), (0.5, 0.09, 1.9), OLD_WOOD, (0, m.chance.uniform(-8, 8), tilt), 0.12)
    return m


def track(long=4.0):
    """Rails 0.9 m apart, along z; the sleepers lie in the ground."""
    m = Mesh(403)
    for i in range(round(long / 0.8)):
        m.box((m.chance.uniform(-0.06, 0.06), 0.02, -long / 2 + 0.4 + i * 0.8), (1.5, 0.1, 0.24), OLD_WOOD, (0, m.chance.uniform(-4, 4), 0), 0.14)
    for side in (-1, 1):
        m.box((side * 0.45, 0.12, 0), (0.09, 0.12, long + 0.04), RUST)
        m.box((side * 0.45, 0.185, 0), (0.06, 0.03, long + 0.04), "#a89a90")
    return m


def wheel_pair(m, z, up=0.38):
    for side in (-1, 1):
        m.post((side * 0.475, up, z), (0.46, 0.1, 0.46), IRON, (0, 0, 90), sides=10)
        m.post((side * 0.52, up, z), (0.16, 0.08, 0.16), RUST, (0, 0, 90), sides=6)


def cart(load):
    m = Mesh(404)
    for z in (-0.5, 0.5):
        wheel_pair(m, z)
    m.box((0, 0.56, 0), (0.86, 0.14, 1.7), DARK_WOOD)
    for side in (-1, 1):
        for row in range(3):
            m.box((side * (0.5 + row * 0.045), 0.78 + row * 0.26, 0), (0.08, 0.25, 1.6 + row * 0.09), WOOD, (0, 0, side * -10), 0.1)
            m.box((0, 0.78 + row * 0.26, side * (0.78 + row * 0.045)), (1.0 + row * 0.09, 0.25, 0.08), WOOD, (side * 10, 0, 0), 0.1)
        for z in (-0.55, 0.55):
            m.box((side * 0.6, 1.0, z), (0.07, 0.9, 0.12), RUST, (0, 0, side * -10))
    m.box((0, 1.45, 0.9), (1.3, 0.07, 0.07), IRON)
    m.box((0, 1.45, -0.9), (1.3, 0.07, 0.07), IRON)
    if load:
        ore_heap(m, (0, 1.15, 0), 0.75, load)
    return m


def ore_heap(m, at, size, shine=GOLD, count=9):
    x, y, z = at
    m.lump((x, y, z), (size * 1.45, size * 0.8, size * 1.9), ROCK, 5, 0.35)
    for i in range(count):
        a, r = i * 2.4, size * (0.2 + 0.42 * (i / count))
        color = (ORE, shine, ROCK)[i % 3]
        m.lump((x + math.sin(a) * r, y + size * (0.45 - 0.3 * i / count), z + math.cos(a) * r * 1.25), (size * 0.42, size * 0.34, size * 0.42), color, i + 2, 0.4)


def heap():
    m = Mesh(405)
    ore_heap(m, (0, 0, 0), 1.3, COPPER, 12)
    return m


def wrecked_cart():
    """A cart on its side, among its spilt load."""
    m = Mesh(406)
    m.put(cart(None))
    for part in m.parts:  # tipped over
        x, y, z = part["position"]
        part["position"] = [round(0.62 - y, 3), round(x + 0.62, 3), z]
        r = part.get("rotation", (0, 0, 0))
        part["rotation"] = [r[0], r[1], round(r[2] + 90, 1)] if not r[0] else [0, -r[0], 90]
    for i, (x, z) in enumerate(((-1.4, 0.2), (-1.9, -0.5), (-1.2, -1.0), (-2.4, 0.4), (-1.6, 1.0), (-2.8, -0.2))):
        m.lump((x, 0.12, z), (0.5, 0.36, 0.46), (GOLD, ORE, COPPER)[i % 3], i + 1, 0.4)
    return m


def barricade():
    """Fallen rock behind boards, which fills a gallery."""
    m = Mesh(407)
    for i in range(16):
        x, y = (i % 4 - 1.5) * 1.35 + m.chance.uniform(-0.2, 0.2), 0.35 + i // 4 * 0.95
        m.lump((x, y, 0.8 + m.chance.uniform(-0.2, 0.4)), (1.8, 1.35, 1.5), shade(ROCK, m.chance.uniform(-0.12, 0.12)), i + 3, 0.35)
    for i in range(6):
        m.box((m.chance.uniform(-0.2, 0.2), 0.35 + i * 0.55, -0.15 + i % 2 * 0.02), (4.6, 0.34, 0.12), OLD_WOOD, (0, 0, m.chance.uniform(-7, 7)), 0.12)
    m.box((0, 1.7, -0.28), (5.0, 0.3, 0.14), DARK_WOOD, (0, 0, 32))
    m.box((0, 1.7, -0.32), (5.0, 0.3, 0.14), DARK_WOOD, (0, 0, -32))
    m.box((0, 2.1, -0.42), (0.9, 0.6, 0.08), shade(RUST, 0.2), (0, 0, 3))
    skull(m, (0, 2.1, -0.46), 0.3)
    return m


def bench():
    """A joiner's bench, 1 m high, with room below it."""
    m = Mesh(456)
    for i in range(3):
        m.box((0, 0.95, -0.42 + i * 0.42), (2.2, 0.1, 0.4), WOOD, uneven=0.1)
    for x in (-0.95, 0.95):
        for z in (-0.5, 0.5):
            m.box((x, 0.35, z), (0.15, 1.2, 0.15), DARK_WOOD)
        m.box((x, 0.84, 0), (0.1, 0.14, 1.1), OLD_WOOD)
    return m


def broken_boards():
    m = Mesh(408)
    for i in range(9):
        side = -1 if i % 2 else 1
        m.box((side * m.chance.uniform(1.2, 2.3), 0.1 + 0.04 * i, m.chance.uniform(-0.6, 2.6)), (m.chance.uniform(0.9, 1.8), 0.1, 0.32), OLD_WOOD,
              (m.chance.uniform(-9, 9), m.chance.uniform(0, 180), m.chance.uniform(-9, 9)), 0.12)
    for i in range(8):
        side = -1 if i % 2 else 1
        m.lump((side * m.chance.uniform(1.5, 2.4), 0.2, m.chance.uniform(-0.5, 3)), (0.9, 0.7, 0.8), shade(ROCK, m.chance.uniform(-0.1, 0.1)), i + 3, 0.35)
    return m


def lantern():
    """A lantern that hangs from its origin."""
    m = Mesh(409)
    m.box((0, -0.12, 0), (0.03, 0.26, 0.03), IRON)
    m.add("Cone", (0, -0.3, 0), (0.36, 0.16, 0.36), RUST, sides=8)
    m.post((0, -0.66, 0), (0.32, 0.07, 0.32), RUST, sides=8)
    for i in range(4):
        a = math.radians(i * 90 + 45)
        m.box((math.sin(a) * 0.13, -0.5, math.cos(a) * 0.13), (0.03, 0.3, 0.03), IRON)
    return m


def lantern_glass():
    m = Mesh(410)
    m.post((0, -0.5, 0), (0.2, 0.26, 0.2), LAMP, sides=8)
    return m


def lamp_post():
    m = Mesh(411)
    m.box((0, 1.1, 0), (0.18, 3.2, 0.18), OLD_WOOD, (0, 0, 2))
    m.beam((0, 2.6, 0), (0.75, 2.68, 0), 0.12, DARK_WOOD)
    m.beam((0, 2.0, 0), (0.45, 2.6, 0), 0.09, DARK_WOOD)
    for i in range(4):
        a = math.radians(i * 90 + 20)
        m.lump((math.sin(a) * 0.26, 0.05, math.cos(a) * 0.26), (0.36, 0.3, 0.34), ROCK, i + 1)
    return m


def railing(broken):
    """A railing, 4 m long, along x."""
    m = Mesh(412 + broken)
    posts = (-1.9, 0, 1.9)
    for x in posts:
        m.box((x, 0.35, 0), (0.16, 1.7, 0.16), OLD_WOOD, (m.chance.uniform(-4, 4), 0, m.chance.uniform(-4, 4)), 0.1)
    if broken:
        m.beam((-2.0, 1.05, 0), (-0.5, 0.75, 0.1), 0.11, WOOD)
        m.beam((1.9, 0.95, 0), (0.9, 0.05, 0.35), 0.11, WOOD)
        for left, right, up in ((-1.9, 0, 0.55), (0, 1.9, 0.55), (0, 1.9, 0.98)):  # somebody has closed the gaps with ropes
            middle = ((left + right) / 2, up - 0.09, 0)
            m.beam((left, up, 0), middle, 0.05, ROPE)
            m.beam(middle, (right, up, 0), 0.05, ROPE)
    else:
        m.beam((-2.05, 1.08, 0.1), (2.05, 1.02, 0.1), 0.12, WOOD)
        m.beam((-2.05, 0.6, 0.1), (2.05, 0.64, 0.1), 0.1, OLD_WOOD)
    return m


def hoist():
    """The tower of the hoist, 33 m high and 5 m wide at its foot. The cage hangs in its middle."""
    m = Mesh(420)
    high, foot, top = 33.0, 2.5, 1.75
    wide = lambda up: foot + (top - foot) * up / high
    for sx in (-1, 1):
        for sz in (-1, 1):
            for i in range(6):
                a, b = i * high / 6, (i + 1) * high / 6
                m.beam((sx * wide(a), a - (1 if not i else 0), sz * wide(a)), (sx * wide(b), b, sz * wide(b)), 0.38, OLD_WOOD if i % 2 else DARK_WOOD)
    for i in range(1, 8):  # open below the first ring, for people to walk through
        up = 3.6 + (i - 1) * 4.2
        w, n = wide(up), wide(up + 4.2)
        for side in (-1, 1):
            m.box((0, up, side * w), (2 * w + 0.5, 0.28, 0.24), DARK_WOOD)
            m.box((side * w, up, 0), (0.24, 0.28, 2 * w + 0.5), DARK_WOOD)
            if i < 7:
                flip = -1 if i % 2 else 1
                m.beam((-flip * w, up, side * w), (flip * n, up + 4.2, side * n), 0.18, OLD_WOOD)
                m.beam((side * w, up, flip * w), (side * n, up + 4.2, -flip * n), 0.18, OLD_WOOD)
    for side in (-1, 1):
        m.box((side * 0.75, high + 0.3, 0), (0.3, 0.5, 5.4), DARK_WOOD)
        m.box((0, high - 0.1, side * 1.75), (4.4, 0.4, 0.34), DARK_WOOD)
        m.box((side * 0.52, high + 1.5, 0), (0.2, 2.2, 0.5), DARK_WOOD)
    return m


def hoist_wheel():
    """The wheel of the hoist, 3.6 m high; it turns round x."""
    m = Mesh(421)
    for i in range(16):
        a = math.radians(i * 22.5)
        m.box((0, math.cos(a) * 1.7, math.sin(a) * 1.7), (0.26 - i % 2 * 0.02, 0.2, 0.72), RUST, (i * 22.5, 0, 0), 0.1)
    for i in range(4):
        m.box((0, 0, 0), (0.1, 3.3, 0.12), IRON, (i * 45, 0, 0))
    m.post((0, 0, 0), (0.34, 1.2, 0.34), IRON, (0, 0, 90), sides=8)
    return m


def cage():
    """A lift for four people, open to +z."""
    m = Mesh(422)
    m.box((0, 0.06, 0), (3.1, 0.16, 3.1), DARK_WOOD)
    for i in range(5):
        m.box((-1.2 + i * 0.6, 0.16, 0), (0.54, 0.06, 3.0), WOOD, uneven=0.1)
    for sx in (-1, 1):
        for sz in (-1, 1):
            m.box((sx * 1.46, 1.6, sz * 1.46), (0.14, 3.1, 0.14), IRON)
    for i in range(7):
        at = -1.2 + i * 0.4
        m.box((at, 1.0, -1.46), (0.06, 1.9, 0.06), RUST)
        for side in (-1, 1):
            m.box((side * 1.46, 1.0, at), (0.06, 1.9, 0.06), RUST)
    for up in (0.9, 1.9, 3.1):
        m.box((0, up, -1.46), (3.0, 0.1, 0.1), IRON)
        for side in (-1, 1):
            m.box((side * 1.46, up, 0), (0.1, 0.1, 3.0), IRON)
    m.box((0, 3.2, 0), (3.2, 0.14, 3.2), RUST)
    m.box((0, 3.1, 1.46), (3.0, 0.12, 0.1), IRON)
    for sx in (-1, 1):
        for sz in (-1, 1):
            m.beam((sx * 1.3, 3.25, sz * 1.3), (0, 4.5, 0), 0.07, IRON)
    return m


def cable():
    """A cable that leads 30 m up from its origin."""
    m = Mesh(423)
    m.box((0, 15, 0), (0.09, 30, 0.09), "#3d3a3c")
    return m


def cage_bars():
    """Bars that close the foot of the hoist on one side."""
    m = Mesh(424)
    for i in range(10):
        m.box((-2.1 + i * 0.467, 1.4, 0), (0.09, 3.0, 0.09), IRON)
    for up in (0.3, 1.5, 2.7):
        m.box((0, up, 0), (4.4, 0.13, 0.13), RUST)
    return m


def bunk():
    m = Mesh(430)
    for x in (-1.0, 1.0):
        for z in (-0.45, 0.45):
            m.box((x, 1.0, z), (0.13, 2.1, 0.13), OLD_WOOD)
    for up, blanket in ((0.45, "#7c4b40"), (1.45, "#5d6a5a")):
        m.box((0, up, 0), (2.1, 0.1, 1.0), WOOD)
        m.box((0.05, up + 0.11, 0), (1.9, 0.14, 0.86), "#b3a17c")
        m.box((0.3, up + 0.2, 0), (1.3, 0.08, 0.92), blanket, (0, 0, 2))
        m.box((-0.78, up + 0.23, 0), (0.36, 0.14, 0.6), "#cfc2a2")
    for i in range(4):
        m.beam((1.06, 0.3 + i * 0.4, -0.45), (1.06, 0.3 + i * 0.4, 0.45), 0.07, DARK_WOOD)
    return m


def mess_table():
    """A long table with the remains of the last supper."""
    m = Mesh(431)
    for i in range(3):
        m.box((0, 0.82, -0.32 + i * 0.32), (3.4, 0.08, 0.3), WOOD, uneven=0.08)
    for x in (-1.4, 1.4):
        m.box((x, 0.4, 0), (0.14, 0.82, 0.8), DARK_WOOD)
    for side in (-1, 1):
        m.box((0, 0.46, side * 0.95), (3.2, 0.08, 0.34), OLD_WOOD)
        for x in (-1.3, 1.3):
            m.box((x, 0.22, side * 0.95), (0.12, 0.44, 0.3), DARK_WOOD)
    for i, x in enumerate((-1.2, -0.4, 0.5, 1.25)):
        m.post((x, 0.88, 0.2 if i % 2 else -0.22), (0.3, 0.04, 0.3), "#a9a296", sides=9)
        m.post((x + 0.24, 0.94, 0.24 if i % 2 else -0.26), (0.12, 0.18, 0.12), RUST, sides=7)
    m.post((0.05, 0.96, 0), (0.07, 0.22, 0.07), BONE, sides=6)
    m.box((-0.8, 0.9, 0.02), (0.3, 0.08, 0.16), "#b98d5b", (0, 25, 0))
    return m


def stove():
    m = Mesh(432)
    m.post((0, 0.65, 0), (0.8, 0.9, 0.8), COAL, sides=9)
    m.post((0, 1.13, 0), (0.9, 0.08, 0.9), IRON, sides=9)
    m.post((0, 2.9, 0), (0.2, 3.6, 0.2), IRON, sides=7)
    for i in range(3):
        a = math.radians(i * 120)
        m.box((math.sin(a) * 0.28, 0.12, math.cos(a) * 0.28), (0.08, 0.3, 0.08), IRON)
    m.box((0, 0.6, 0.4), (0.36, 0.3, 0.06), "#e8793a")
    return m


def tools():
    """A rack of picks and shovels on a wall."""
    m = Mesh(433)
    m.box((0, 1.5, -0.03), (2.2, 0.14, 0.34), DARK_WOOD)  # reaches into the rock
    for i, x in enumerate((-0.85, -0.3, 0.3, 0.85)):
        m.box((x, 0.95, 0.15), (0.07, 1.5, 0.07), LIGHT_WOOD, (-6, 0, m.chance.uniform(-5, 5)))
        if i % 2:
            m.box((x, 0.28, 0.21), (0.3, 0.4, 0.06), RUST)
        else:
            m.box((x, 1.66, 0.12), (0.75, 0.1, 0.1), RUST, (0, 0, 4))
            m.add("Cone", (x + 0.43, 1.66, 0.12), (0.1, 0.2, 0.1), RUST, (0, 0, -95), sides=5)
    return m


def kegs():
    """Powder kegs, marked by red bands."""
    m = Mesh(434)
    for x, y, z in ((-0.5, 0, 0), (0.25, 0, 0.2), (-0.1, 0, -0.6), (-0.15, 0.78, -0.1)):
        m.barrel((x, y, z), 0.78, True)
        m.post((x, y + 0.39, z), (0.57, 0.14, 0.57), "#b3402e", sides=9)
    return m


def vein(seed):
    """A vein of gold in a wall."""
    m = Mesh(440 + seed)
    at = -1.5
    up = 1 + 0.5 * seed
    for i in range(9):
        m.lump((at, up, m.chance.uniform(-0.05, 0.12)), (m.chance.uniform(0.35, 0.75), m.chance.uniform(0.22, 0.5), 0.4), (GOLD, "#f0c65a", "#c98f35")[i % 3], i + seed * 7, 0.4)
        at += m.chance.uniform(0.22, 0.5)
        up += m.chance.uniform(-0.12, 0.42)
    return m


def ladder():
    """A ladder on a wall, 6 m high."""
    m = Mesh(445)
    for side in (-1, 1):
        m.box((side * 0.32, 2.8, 0.25), (0.1, 6.2, 0.1), OLD_WOOD, (-4, 0, 0))
    for i in range(14):
        m.box((0, 0.25 + i * 0.42, 0.42 - i * 0.028), (0.62, 0.07, 0.07), WOOD, uneven=0.1)
    return m


def miner():
    """The skeleton of a miner, sitting."""
    m = Mesh(446)
    skull(m, (0, 0.98, 0.1), 0.26)
    m.add("Sphere", (0, 1.12, 0.08), (0.32, 0.18, 0.36), RUST)  # his helmet, and the lamp on it
    m.post((0, 1.12, 0.28), (0.1, 0.07, 0.1), GOLD, (90, 0, 0), sides=7)
    m.box((0, 0.55, -0.02), (0.36, 0.56, 0.24), "#6b5a46", (10, 0, 0))
    for side in (-1, 1):
        m.beam((side * 0.14, 0.26, 0.05), (side * 0.2, 0.42, 0.5), 0.12, "#55493c")
        m.beam((side * 0.2, 0.42, 0.5), (side * 0.2, 0.05, 0.62), 0.08, BONE)
        m.box((side * 0.2, 0.06, 0.7), (0.12, 0.12, 0.26), DARK_WOOD)
        m.beam((side * 0.22, 0.76, 0), (side * 0.3, 0.45, 0.25), 0.08, "#6b5a46")
        m.beam((side * 0.3, 0.45, 0.25), (side * 0.1, 0.4, 0.42), 0.05, BONE)
    return m


def scaffold():
    """Posts and boards that hold up a road; the top is at height 0, and the posts reach down 9 m."""
    m = Mesh(447)
    for x in (-1.9, 1.9):
        m.box((x, -4.6, 0), (0.3, 9.4, 0.3), OLD_WOOD, (3, 0, 0), 0.1)
    for i in range(4):
        m.box((0, -0.3 - i * 2.6, -0.05 - i * 0.13), (4.4, 0.26, 0.4), DARK_WOOD, (0, 0, m.chance.uniform(-2, 2)))
        if i < 3:
            flip = 1 if i % 2 else -1
            m.beam((flip * 1.9, -0.3 - i * 2.6, 0), (-flip * 1.9, -2.9 - i * 2.6, -0.12), 0.15, OLD_WOOD)
    return m


def room_beams():
    """A row of posts along z, 14 m long, under a roof 4.6 m high."""
    m = Mesh(449)
    m.box((0, 4.38, 0), (0.4, 0.4, 14.2), DARK_WOOD)
    for z in (-6.6, -2.2, 2.2, 6.6):
        m.box((0, 2.0, z), (0.34, 4.6, 0.34), OLD_WOOD, uneven=0.1)
        for side in (-1, 1):
            m.beam((0, 3.4, z), (0, 4.3, z + side * 0.9), 0.2, DARK_WOOD)
    for i in range(7):
        m.box((0, 4.5, -6 + i * 2), (8.6, 0.2, 0.26), OLD_WOOD, uneven=0.12)
    return m


def signpost():
    m = Mesh(448)
    m.box((0, 0.9, 0), (0.14, 2.4, 0.14), OLD_WOOD, (0, 0, -3))
    m.box((0.1, 1.75, 0.1), (1.1, 0.4, 0.07), LIGHT_WOOD, (0, 0, 3))
    m.add("Cone", (0.78, 1.8, 0.1), (0.42, 0.3, 0.07), LIGHT_WOOD, (0, 0, -87), sides=4)
    skull(m, (-0.12, 1.76, 0.16), 0.24)
    return m


def doorway():
    """The mine's entrance on the island: black behind a frame 2.4 m wide inside, with boards up to the rock."""
    m = Mesh(450)
    for side in (-1, 1):
        m.box((side * 1.35, 1.3, 0), (0.34, 3.4, 0.4), OLD_WOOD, (0, 0, side * 1.5), 0.1)
        for i in range(7):
            m.box((side * (1.7 + i * 0.32), 1.5, 0.12), (0.3, 3.9 + m.chance.uniform(-0.3, 0.4), 0.12 + i % 2 * 0.03), OLD_WOOD, (0, 0, m.chance.uniform(-2, 2)), 0.14)
        m.beam((side * 1.55, 1.0, -0.02), (side * 3.8, 1.1, -0.02), 0.16, DARK_WOOD)
        m.box((side * 1.32, 1.5, 1.51), (0.2, 3.4, 2.84), "#241d18")
    m.box((0, 2.95, 0), (3.7, 0.36, 0.44), DARK_WOOD)
    for i in range(3):
        m.box((0, 3.25 + i * 0.32, 0.13 + i % 2 * 0.02), (7.6 - i, 0.3, 0.12), OLD_WOOD, (0, 0, m.chance.uniform(-2, 2)), 0.14)
    m.box((0, 3.0, 1.5), (2.6, 0.2, 2.86), "#1d1713")
    m.box((0, 1.4, 2.9), (2.8, 3.38, 0.1), "#0c0a08")
    m.lump((0.1, 3.25, -0.25), (0.36, 0.36, 0.2), BONE, 4, 0.2)
    return m


def boards():
    """Boards nailed over the entrance."""
    m = Mesh(451)
    for i, turn in enumerate((4, -6, 3, -3)):
        m.box((m.chance.uniform(-0.1, 0.1), 0.5 + i * 0.62, -0.24), (3.1, 0.34, 0.1), OLD_WOOD, (0, 0, turn), 0.14)
    m.box((0, 1.4, -0.34), (3.3, 0.3, 0.1), DARK_WOOD, (0, 0, 38))
    m.post((0, 1.4, -0.42), (0.7, 0.08, 0.7), RUST, (90, 0, 0), sides=10)  # a miner's badge
    m.box((0, 1.4, -0.47), (0.5, 0.08, 0.05), GOLD, (0, 0, 40))
    m.box((0, 1.4, -0.47), (0.5, 0.08, 0.05), GOLD, (0, 0, -40))
    return m


def loose_boards():
    m = Mesh(452)
    for i, (x, z, turn) in enumerate(((-1.9, -0.7, 70), (1.8, -0.9, 100), (2.1, -0.5, 20), (-2.2, -0.4, 130))):
        m.box((x, 0.08 + i % 2 * 0.08, z), (1.7, 0.08, 0.32), OLD_WOOD, (0, turn, 3), 0.14)
    m.beam((-1.7, 2.9, -0.1), (-1.7, 2.96, -0.6), 0.09, DARK_WOOD)  # a lantern hangs there
    return m


def mine_gate():
    """Half of a gate of beams with iron bands; its hinge is at the origin."""
    m = Mesh(453)
    for i in range(3):
        m.box((0.2 + i * 0.4, 1.35, 0), (0.37, 2.66, 0.14), DARK_WOOD, uneven=0.12)
    for up in (0.4, 1.35, 2.3):
        m.box((0.6, up, 0), (1.2, 0.14, 0.2), RUST)
    return m


def pithead():
    """The hut over the mine's hoist, open to +z."""
    m = Mesh(454)
    for side in (-1, 1):
        for z in (-1.6, 1.6):
            m.box((side * 1.7, 1.2, z), (0.3, 4.4, 0.3), DARK_WOOD)
        for i in range(8):
            m.box((side * 1.7, 0.1 + i * 0.38, 0), (0.12, 0.36, 3.2), OLD_WOOD, (0, m.chance.uniform(-1, 1), 0), 0.14)
        m.box((side * 1.25, 1.3, 1.6), (0.7, 3.4, 0.14), OLD_WOOD, uneven=0.1)
        m.beam((side * 1.7, 3.2, -1.5), (side * 0.5, 6.4, 0), 0.24, DARK_WOOD)
        m.beam((side * 1.7, 3.2, 1.5), (side * 0.5, 6.4, 0), 0.24, DARK_WOOD)
    for i in range(8):
        m.box((0, 0.1 + i * 0.38, -1.6), (3.3, 0.36, 0.12), OLD_WOOD, uneven=0.14)
    m.box((0, 1.4, 1.1), (2.2, 3.2, 0.1), "#15110d")
    m.roof((0, 3.2, 0), 3.6, 3.4, 1.1, "#7a5a44", OLD_WOOD, rows=3, over=0.4)
    for i in range(12):
        m.box((0, 6.5 + math.cos(math.radians(i * 30)) * 0.85, math.sin(math.radians(i * 30)) * 0.85), (0.2, 0.14, 0.5), RUST, (i * 30, 0, 0), 0.1)
    for i in range(3):
        m.box((0, 6.5, 0), (0.08, 1.6, 0.1), IRON, (i * 60, 0, 0))
    m.post((0, 6.5, 0), (0.22, 1.3, 0.22), IRON, (0, 0, 90), sides=7)
    m.box((0, -0.25, 2.4), (2.4, 0.5, 1.6), OLD_WOOD)
    ore_heap(m, (-2.9, 0.1, 0.8), 0.9, COPPER, 7)
    return m


MINE = {
    "Timbers": timbers(0), "Timbers2": timbers(1), "Track": track(), "Cart": cart(GOLD), "CartEmpty": cart(None), "CartWreck": wrecked_cart(),
    "OreHeap": heap(), "Barricade": barricade(), "BrokenBarricade": broken_boards(), "MineBench": bench(), "Lantern": lantern(), "LanternGlass": lantern_glass(),
    "LampPost": lamp_post(), "Railing": railing(0), "RailingBroken": railing(1), "Hoist": hoist(), "HoistWheel": hoist_wheel(),
    "HoistCage": cage(), "Cable": cable(), "HoistBars": cage_bars(), "Bunk": bunk(), "MessTable": mess_table(), "Stove": stove(),
    "ToolRack": tools(), "PowderKegs": kegs(), "GoldVein": vein(0), "GoldVein2": vein(1), "Ladder": ladder(), "Miner": miner(),
    "Scaffold": scaffold(), "MineSign": signpost(), "RoomBeams": room_beams(),
    "Doorway": doorway(), "Boards": boards(), "LooseBoards": loose_boards(), "MineGate": mine_gate(), "Pithead": pithead(),
}


# The crypt

GREY, DARK_GREY, PALE, BRASS, FLAME = "#8d8798", "#625d70", "#c4bdc2", "#b08a3e", "#fff0c0"


def candles(seed, count=7):
    """Candles on a heap of wax."""
    m = Mesh(460 + seed)
    m.lump((0, 0.02, 0), (0.8, 0.16, 0.7), "#d8cda8", seed)
    for i in range(count):
        a, r = i * 2.4, 0.06 + 0.26 * i / count
        up = m.chance.uniform(0.16, 0.5) - r * 0.3
        m.post((math.sin(a) * r, up / 2, math.cos(a) * r), (0.09, up, 0.09), "#e9dfc0", sides=7, uneven=0.05)
    return m


def flames(seed, count=7):
    m = Mesh(460 + seed)
    for i in range(count):
        a, r = i * 2.4, 0.06 + 0.26 * i / count
        up = m.chance.uniform(0.16, 0.5) - r * 0.3
        m.chance.uniform(0, 1)  # keeps the random numbers in step with the candles
        m.add("Sphere", (math.sin(a) * r, up + 0.07, math.cos(a) * r), (0.05, 0.13, 0.05), FLAME)
    return m


def pillar(high):
    """Four shafts round a core, for a vault of this height."""
    m = Mesh(465)
    m.post((0, 0.15, 0), (1.5, 0.5, 1.5), DARK_GREY, sides=8)
    m.post((0, high / 2, 0), (0.7, high, 0.7), GREY, sides=8)
    for i in range(4):
        a = math.radians(i * 90 + 45)
        m.post((math.sin(a) * 0.42, high / 2, math.cos(a) * 0.42), (0.28, high - 0.6, 0.28), PALE if i % 2 else GREY, sides=6)
    m.post((0, high - 0.9, 0), (1.25, 0.35, 1.25), PALE, sides=8)
    return m


def rib(wide, foot, top):
    """A pointed arch along x that springs from both walls at the height `foot`."""
    m = Mesh(466)
    steps = 7
    curve = lambda t: (wide / 2 * math.cos(t * math.pi / 2) ** 0.85, foot + (top - foot) * math.sin(t * math.pi / 2) ** 0.95)
    for side in (-1, 1):
        for i in range(steps):
            (x0, y0), (x1, y1) = curve(i / steps), curve((i + 1) / steps)
            m.beam((side * x0, y0, 0), (side * x1, y1, 0), 0.5 - i % 2 * 0.04, PALE if i % 2 else GREY)
        m.box((side * (wide / 2 - 0.1), foot / 2, 0), (0.6, foot, 0.7), GREY)
        m.box((side * (wide / 2 - 0.15), foot, 0), (0.85, 0.3, 0.95), PALE)
    m.box((0, top - 0.15, 0), (0.7, 0.7, 0.7), BRASS, (0, 0, 45))
    return m


def sarcophagus(opened):
    """A stone coffin; its long side lies along x."""
    m = Mesh(467 + opened)
    m.box((0, 0.1, 0), (2.6, 0.22, 1.3), DARK_GREY)
    for side in (-1, 1):
        m.box((0, 0.55, side * 0.46), (2.3, 0.75, 0.16), GREY, uneven=0.05)
        m.box((side * 1.08, 0.55, 0), (0.16, 0.75, 0.76), GREY, uneven=0.05)
        for i in range(3):
            m.box((-0.7 + i * 0.7, 0.55, side * 0.55), (0.45, 0.45, 0.05), PALE)
    if opened:
        m.box((0, 0.3, 0), (2.0, 0.1, 0.8), "#2a2630")
        m.box((0.3, 0.55, 1.05), (2.5, 0.2, 1.15), PALE, (62, 8, 0))
    else:
        m.box((0, 1.02, 0), (2.5, 0.2, 1.25), PALE)
        m.box((0.1, 1.2, 0), (1.7, 0.2, 0.5), GREY)  # the dead man, in stone
        m.add("Sphere", (-0.85, 1.22, 0), (0.34, 0.28, 0.3), PALE)
        m.box((0.15, 1.36, 0), (0.07, 0.09, 0.07), DARK_GREY)
        m.box((0.2, 1.33, 0), (1.1, 0.06, 0.09), BRASS)
    return m


def bone_shelf():
    """A shelf, 4 m along x and 2.7 m high: skulls above long bones."""
    m = Mesh(470)
    m.box((0, 1.3, 0), (4.0, 2.75, 0.35), "#4a4450")
    for side in (-1, 1):
        m.box((side * 1.97, 1.35, 0), (0.2, 2.8, 0.8), DARK_GREY)
        for row in range(3):
            m.box((0, 0.08 + row * 0.92, side * 0.3), (4.0, 0.1, 0.34), GREY)
            for i in range(9):
                x = -1.7 + i * 0.42
                if m.chance.random() < 0.12:
                    continue
                if row == 1:
                    for k in range(3):
                        m.add("Sphere", (x, 1.14 + k * 0.2, side * 0.27), (0.4, 0.21, 0.21), shade(BONE, m.chance.uniform(-0.15, 0.05)))
                else:
                    m.add("Sphere", (x, 0.36 + row * 0.92, side * 0.32), (0.32, 0.34, 0.32), shade(BONE, m.chance.uniform(-0.15, 0.05)))
                    for eye in (-1, 1):
                        m.box((x + eye * 0.07, 0.36 + row * 0.92, side * 0.46), (0.07, 0.08, 0.06), "#2b2630")
    m.box((0, 2.78, 0), (4.2, 0.16, 1.0), GREY)
    return m


def bone_pillar():
    """A tower of skulls, 5 m high, that carries a light."""
    m = Mesh(471)
    m.post((0, 0.2, 0), (3.0, 0.5, 3.0), DARK_GREY, sides=8)
    m.post((0, 0.5, 0), (2.3, 0.3, 2.3), GREY, sides=8)
    m.post((0, 2.7, 0), (1.1, 4.4, 1.1), "#4a4450", sides=8, top=0.7)
    for row in range(9):
        radius = 0.62 - row * 0.022
        for i in range(8):
            a = math.radians(i * 45 + row * 22.5)
            x, z = math.sin(a) * radius, math.cos(a) * radius
            m.add("Sphere", (x, 0.9 + row * 0.44, z), (0.36, 0.38, 0.36), shade(BONE, m.chance.uniform(-0.16, 0.04)))
            for eye in (-0.13, 0.13):
                m.box((math.sin(a + eye) * (radius + 0.17), 0.92 + row * 0.44, math.cos(a + eye) * (radius + 0.17)), (0.07, 0.08, 0.07), "#2b2630", (0, i * 45 + row * 22.5, 0))
    m.post((0, 5.0, 0), (1.3, 0.25, 1.3), PALE, sides=8, top=1.2)
    m.post((0, 5.25, 0), (1.2, 0.3, 1.2), IRON, sides=9, top=1.3)
    return m


def archway():
    """The arch around a door of 2.9 m in a wall."""
    m = Mesh(486)
    for side in (-1, 1):
        for row in range(5):
            deep = 0.5 if row == 0 else 0  # in the ground, which may fall away beside the door
            m.box((side * 1.78, 0.3 + row * 0.6 - deep / 2, 0), (0.66, 0.59 + deep, 1.1 + row % 2 * 0.08), (GREY, PALE)[row % 2], uneven=0.05)
            m.box((side * 2.5, 0.3 + row * 0.6 - deep / 2, 0), (0.84, 0.59 + deep, 0.8), DARK_GREY, uneven=0.07)
        for i in range(3):
            a = math.radians(20 + i * 28)
            m.box((side * math.cos(a) * 1.72, 2.85 + math.sin(a) * 1.05, 0), (0.62, 0.72, 1.12 + i * 0.03), (PALE, GREY)[i % 2], (0, 0, side * (20 + i * 28)), 0.04)
        m.box((side * 2.35, 3.5, 0), (1.3, 1.0, 0.77), DARK_GREY, uneven=0.06)
        m.box((side * 1.5, 4.35, 0), (3.0, 0.8, 0.74), DARK_GREY, uneven=0.06)
    m.box((0, 3.95, 0), (0.5, 0.62, 1.2), BRASS)
    return m


def runner():
    """A carpet, 10 m along z."""
    m = Mesh(487)
    m.box((0, 0.02, 0), (2.0, 0.05, 10), "#7a2433")
    for side in (-1, 1):
        m.box((side * 0.85, 0.03, 0), (0.12, 0.05, 9.96), BRASS)
    return m


def urn():
    m = Mesh(472)
    m.post((0, 0.25, 0), (0.36, 0.5, 0.36), "#7a5a4c", sides=9, top=1.5)
    m.post((0, 0.62, 0), (0.54, 0.28, 0.54), "#7a5a4c", sides=9, top=0.6)
    m.post((0, 0.8, 0), (0.4, 0.08, 0.4), BRASS, sides=9)
    return m


def knight():
    """A statue of a knight, 3.4 m high, who leans on his sword."""
    m = Mesh(473)
    m.box((0, 0.3, 0), (1.5, 0.7, 1.3), DARK_GREY)
    m.box((0, 0.72, 0), (1.25, 0.16, 1.05), GREY)
    for side in (-1, 1):
        m.box((side * 0.2, 1.2, 0), (0.28, 0.9, 0.32), GREY)
        m.box((side * 0.2, 0.85, 0.12), (0.3, 0.14, 0.5), GREY)
        m.beam((side * 0.5, 2.45, 0), (side * 0.42, 2.0, 0.22), 0.22, GREY)
        m.beam((side * 0.42, 2.0, 0.22), (side * 0.08, 1.95, 0.5), 0.2, GREY)
        m.add("Sphere", (side * 0.48, 2.5, 0), (0.4, 0.34, 0.4), PALE)
    m.box((0, 2.1, 0), (0.85, 1.0, 0.45), GREY)
    m.box((0, 1.55, 0), (0.8, 0.3, 0.5), PALE)
    m.box((0, 2.1, -0.26), (0.95, 1.7, 0.1), DARK_GREY, (6, 0, 0))
    m.post((0, 2.86, 0), (0.42, 0.5, 0.44), GREY, sides=8)
    m.add("Cone", (0, 3.2, 0), (0.44, 0.26, 0.46), PALE, sides=8)
    m.box((0, 2.88, 0.2), (0.34, 0.05, 0.08), "#2b2630")
    m.box((0, 1.35, 0.52), (0.11, 1.25, 0.05), PALE)
    m.box((0, 1.92, 0.52), (0.5, 0.08, 0.08), BRASS)
    return m


def window():
    """The frame of a window in a wall, 5 m high; its glass shines, so panes() is a separate mesh."""
    m = Mesh(474)
    for side in (-1, 1):
        m.box((side * 1.0, 2.0, 0.1), (0.3, 4.2, 0.3), PALE)
        m.box((side * 0.55, 4.55, 0.1), (0.3, 1.5, 0.3), PALE, (0, 0, side * 42))
    m.box((0, 2.1, 0.14), (0.1, 4.2, 0.13), IRON)
    for up in (0, 1.4, 2.8, 4.1):
        m.box((0, up, 0.12), (2.1, 0.14, 0.14), IRON if up else PALE)
    return m


def panes():
    m = Mesh(475)
    colors = ("#5d78d8", "#b04a5a", "#d8a94a", "#4a9a8a", "#7a58b8")
    for row in range(6):
        for i in range(4):
            m.box((-0.72 + i * 0.48, 0.38 + row * 0.7, 0.06), (0.45, 0.66, 0.04), colors[(row * 3 + i * 2 + (i > 1) * row) % 5])
    for side in (-1, 1):
        m.box((side * 0.24, 4.52, 0.06), (0.45, 0.6, 0.04), colors[2])
    return m


def chandelier():
    """A ring of bones and candles that hangs 3 m below its origin."""
    m = Mesh(476)
    m.box((0, -1.4, 0), (0.05, 2.8, 0.05), IRON)
    for i in range(8):
        a = math.radians(i * 45)
        x, z = math.sin(a) * 1.05, math.cos(a) * 1.05
        m.beam((0, -2.1, 0), (x, -2.95, z), 0.04, IRON)
        b = math.radians(i * 45 + 45)
        m.beam((x, -2.95, z), (math.sin(b) * 1.05, -2.95, math.cos(b) * 1.05), 0.11, BONE)
        m.post((x, -2.78, z), (0.09, 0.3, 0.09), "#e9dfc0", sides=6)
    return m


def chandelier_flames():
    m = Mesh(477)
    for i in range(8):
        a = math.radians(i * 45)
        m.add("Sphere", (math.sin(a) * 1.05, -2.56, math.cos(a) * 1.05), (0.07, 0.17, 0.07), FLAME)
    return m


def altar():
    """A stone table on steps, with room below it, 1.6 m high in all."""
    m = Mesh(478)
    for i in range(3):
        m.box((0, 0.1 + i * 0.2, 0), (6.6 - i * 1.2, 0.22, 4.4 - i * 0.9), (GREY, PALE, GREY)[i])
    m.box((0, 1.52, 0), (3.3, 0.16, 1.6), PALE)
    for side in (-1, 1):
        m.box((side * 1.25, 1.02, 0), (0.45, 0.85, 1.3), DARK_GREY)
        m.box((side * 1.25, 1.02, 0.67), (0.3, 0.3, 0.06), BRASS, (0, 0, 45))
    return m


def throne():
    m = Mesh(479)
    m.box((0, 0.5, 0), (1.5, 1.0, 1.2), DARK_GREY)
    m.box((0, 1.9, -0.5), (1.6, 3.2, 0.24), GREY)
    m.add("Cone", (0, 3.85, -0.5), (1.6, 0.9, 0.24), PALE, sides=4)
    for side in (-1, 1):
        m.box((side * 0.72, 1.2, 0), (0.2, 0.5, 1.1), GREY)
        m.add("Sphere", (side * 0.72, 1.5, 0.5), (0.28, 0.28, 0.28), BRASS)
    m.box((0, 1.05, 0.05), (1.2, 0.14, 0.95), "#8a2f3c")
    return m


def banner(color):
    """A banner on a wall."""
    m = Mesh(480)
    m.box((0, 4.1, 0.14), (1.7, 0.1, 0.1), IRON)
    m.box((0, 2.75, 0.12), (1.45, 2.7, 0.04), color, (0, 0, 0.8))
    for side in (-1, 1):
        m.box((side * 0.4, 1.25, 0.12), (0.5, 0.5, 0.04), color, (0, 0, 45))
    m.box((0, 3.0, 0.16), (0.16, 1.3, 0.03), BRASS)
    m.box((0, 3.25, 0.16), (0.8, 0.16, 0.03), BRASS)
    return m


def roots():
    """Roots that hang out of a roof, 3 m long."""
    m = Mesh(481)
    for i in range(9):
        a, r = i * 2.4, 0.15 + 0.1 * i
        x, z = math.sin(a) * r, math.cos(a) * r
        end = (x * 1.5 + m.chance.uniform(-0.3, 0.3), -m.chance.uniform(1.2, 2.6), z * 1.5 + m.chance.uniform(-0.3, 0.3))
        middle = ((x + end[0]) / 2 + m.chance.uniform(-0.25, 0.25), end[1] / 2, (z + end[2]) / 2)
        m.beam((x, 1.4, z), middle, 0.13, "#5f4a36")
        m.beam(middle, end, 0.07, "#6d5640")
    return m


def stairs():
    """Stairs, 1.7 m wide, from the church's floor down along z to a black arch."""
    m = Mesh(482)
    for i in range(10):
        m.box((0, -0.17 - i * 0.26, 0.2 + i * 0.36), (1.7 - i % 2 * 0.03, 0.34, 0.42), (GREY, PALE)[i % 2], uneven=0.06)
    for side in (-1, 1):
        for row in range(6):
            for i in range(4):
                m.box((side * 1.0, -0.25 - row * 0.5, 0.5 + i * 0.98 + row % 2 * 0.2), (0.34, 0.48, 0.96), DARK_GREY, uneven=0.1)
        m.box((side * 0.98, 0.12, 1.95), (0.4, 0.26, 4.3), PALE, uneven=0.05)
    m.box((0, -1.4, 3.95), (1.8, 3.0, 0.1), "#0b0a0e")
    m.box((0, 0.1, 4.0), (2.35, 0.26, 0.4), PALE)
    m.box((0, -2.75, 2.2), (2.2, 0.1, 4.2), DARK_GREY)
    return m


def slab():
    """The slab that closes the stairs. It lies flat, with its hinge along one of the long sides."""
    m = Mesh(483)
    m.box((0, 0.12, 0), (2.2, 0.22, 4.1), PALE)
    m.box((0, 0.25, 0), (1.8, 0.06, 3.7), GREY)
    m.box((0, 0.3, -0.2), (0.2, 0.07, 2.2), BRASS)
    m.box((0, 0.3, 0.35), (1.1, 0.07, 0.2), BRASS)
    skull(m, (0, 0.36, -1.45), 0.36)
    return m


def steps_up():
    """The same stairs seen from below: they lead up along -z to a light."""
    m = Mesh(484)
    for i in range(9):
        m.box((0, 0.15 + i * 0.3, -i * 0.38), (2.8 - i % 2 * 0.03, 0.4, 0.44), (GREY, PALE)[i % 2], uneven=0.06)
    return m


def barrow():
    """A green mound on the island, with a stone door that opens only from within. Its front faces +z."""
    m = Mesh(485)
    m.lump((0, 0.5, -4.1), (8.4, 4.8, 7.6), "#7a9a4a", 3, 0.2)
    m.lump((1.8, 0.6, -5.2), (5.5, 3.6, 5.5), "#6f9045", 5, 0.2)
    for side in (-1, 1):
        m.box((side * 1.15, 1.1, 0.55), (0.6, 3.0, 0.9), "#8f897c", (0, side * -8, 0), 0.06)
        m.box((side * 2.1, 0.6, 0.35), (1.2, 1.9, 0.7), "#98917f", (0, side * -22, 0), 0.06)
    m.box((0, 2.55, 0.55), (3.4, 0.6, 1.1), "#a8a294", (0, 0, 1.5))
    m.box((0, 1.1, 0.25), (1.8, 2.6, 0.12), "#14110f")
    m.box((-0.55, 1.05, 0.75), (0.24, 2.3, 1.2), "#b5ad9b", (0, -14, 0))  # the door, ajar
    skull(m, (0, 2.6, 1.12), 0.42)
    for i, (x, y, z) in enumerate(((-2.6, 0.05, 1.4), (2.9, 0.05, 1.2), (3.6, -0.2, -0.4))):
        m.lump((x, y, z), (0.9, 0.9, 0.8), "#8f897c", i + 2)
    return m


CRYPT = {
    "Candles": candles(1), "CandleFlames": flames(1), "Pillar": pillar(11), "LowRib": rib(10.6, 3.0, 6.1), "HighRib": rib(17.2, 5.4, 10.9),
    "Sarcophagus": sarcophagus(0), "SarcophagusOpen": sarcophagus(1), "BoneShelf": bone_shelf(), "BonePillar": bone_pillar(), "Urn": urn(), "Archway": archway(), "Runner": runner(),
    "Knight": knight(), "Window": window(), "Panes": panes(), "Chandelier": chandelier(), "ChandelierFlames": chandelier_flames(),
    "Altar": altar(), "Throne": throne(), "Banner": banner("#7a2a38"), "BannerBlue": banner("#33477a"), "Roots": roots(),
    "Stairs": stairs(), "StairsSlab": slab(), "StepsUp": steps_up(), "Barrow": barrow(),
}


def write(name, what, meshes):
    lines = [f"// {what} Made by tools/scenes/make_dungeons.py: change it there.", "{"]
    for key, mesh in meshes.items():
        lines.append(f'    "{key}": {{"type": "ShapeMesh", "parts": [')
        lines += ["        " + json.dumps(part) + "," for part in mesh.parts[:-1]] + ["        " + json.dumps(mesh.parts[-1])]
        lines.append("    ]}" + ("," if key != list(meshes)[-1] else ""))
    lines.append("}")
    (DATA / "config" / f"{name}.json").write_text("\n".join(lines) + "\n")
    print(f"{name}: {len(meshes)} meshes, {sum(len(mesh.parts) for mesh in meshes.values())} shapes")


if __name__ == "__main__":
    write("MineParts", "The parts of the mine.", MINE)
    write("CryptParts", "The parts of the crypt below the church.", CRYPT)
