#!/usr/bin/env python3
"""Builds the places of the story from simple shapes:  make_places.py

Writes data/config/StoryPlaces.json. Fronts face +z, and everything stands at height 0; walls reach far enough
below it for a slope.
"""

import json
import math

from ground import DATA
from make_houses import (CREAM, DARK_STONE, DARK_WOOD, GREEN, IRON, LIGHT_WOOD, OLD_WOOD, RED, ROPE, SHINGLE, SLATE, STONE, THATCH,
                         WOOD, Mesh, shade)

BONE, SAIL, GOLD, SAND_STONE, MOSS = "#e6dec4", "#d8ccb0", "#d9a93f", "#b3a88f", "#86a04f"
DEEP = 1.4  # below the ground


# Walls

def masonry(m, start, end, high, openings=(), color=STONE, thick=0.5, worn=0.0, deep=DEEP, block=0.95, row_high=0.48):
    """A wall of blocks. `high`: one height, or several from end to end; openings: (from, to, bottom, top) in metres."""
    long = math.dist(start, end)
    turn = math.degrees(math.atan2(end[0] - start[0], end[1] - start[1]))
    profile = high if isinstance(high, (list, tuple)) else (high, high)

    def top_at(along):
        t = along / long * (len(profile) - 1)
        i = min(int(t), len(profile) - 2)
        return profile[i] + (profile[i + 1] - profile[i]) * (t - i)

    def put(a, b, low, up, uneven=0.09, wide=thick, color=color):
        at = (a + b) / 2 / long
        m.box((start[0] + (end[0] - start[0]) * at, (low + up) / 2, start[1] + (end[1] - start[1]) * at), (wide, up - low, b - a), color,
              (0, turn, 0), uneven)

    def free(a, b, low, up):
        """The parts of a block that no opening takes away."""
        for o0, o1, bottom, top in openings:
            if up > bottom + 0.1 and low < top - 0.1 and b > o0 and a < o1:
                return ([part for side in ((a, min(b, o0)), (max(a, o1), b)) if side[1] - side[0] > 0.12 for part in free(*side, low, up)])
        return [(a, b)]

    joint = 0.02 if abs(end[0] - start[0]) > abs(end[1] - start[1]) else 0.024  # walls that meet don't end at one height
    row = 0
    while row * row_high < max(profile):
        low, up = row * row_high, (row + 1) * row_high
        count = max(round(long / block), 1)
        whole = []  # the parts of this row that stand, without gaps
        edges = [0.0] + [(i + (0.5 if row % 2 else 0)) * long / count for i in range(1 if not row % 2 else 0, count)] + [long]
        for a, b in zip(edges, edges[1:]):
            if b - a < 0.05 or low + row_high * 0.5 > top_at((a + b) / 2) or (worn and row > 1 and m.chance.random() < worn * row / 10):
                continue
            for c, d in free(a, b, low, up):
                put(c + 0.015, d - 0.015, low if row else -deep, up - joint, wide=thick + m.chance.uniform(-0.04, 0.05))
                if whole and c - whole[-1][1] < 0.01:
                    whole[-1][1] = d
                else:
                    whole.append([c, d])
        for c, d in whole:  # mortar, to close the gaps between the blocks
            put(c + 0.03, d - 0.03, low - 0.04 if row else -deep, up - 0.04, 0, thick * 0.7, shade(color, -0.2))
        row += 1
    for o0, o1, bottom, top in openings:  # a beam over each, where the wall still stands
        if top_at((o0 + o1) / 2) >= top:
            put(max(o0 - 0.25, 0), min(o1 + 0.25, long), top - 0.02, top + 0.24, 0, thick + 0.12)


def merlons(m, start, end, up, thick=0.8, color=STONE, gap=()):
    long = math.dist(start, end)
    turn = math.degrees(math.atan2(end[0] - start[0], end[1] - start[1]))
    count = round(long / 1.1)
    for i in range(count):
        if i in gap:
            continue
        t = (i + 0.5) / count
        m.box((start[0] + (end[0] - start[0]) * t, up + 0.3, start[1] + (end[1] - start[1]) * t), (thick, 0.62, 0.62), color, (0, turn, 0), 0.08)


def rubble(m, places, color=STONE, size=0.7):
    for i, (x, z) in enumerate(places):
        s = size * m.chance.uniform(0.6, 1.3)
        if i % 2:
            m.lump((x, s * 0.1, z), (s * 1.2, s * 0.9, s), shade(color, m.chance.uniform(-0.1, 0.1)), i + 3, 0.35)
        else:
            m.box((x, s * 0.14, z), (s, s * 0.7, s * 0.7), color, (m.chance.uniform(-12, 12), m.chance.uniform(0, 180), m.chance.uniform(-14, 14)), 0.1)


def round_tower(m, at, wide, high, broken=0.0, roof=None):
    """A tower of stone rings, with battlements or a broken top."""
    x, z = at
    rows = round(high / 0.62)
    m.post((x, high / 2 - DEEP / 2 - 0.1, z), (wide * 0.97, high + DEEP - 0.2, wide * 0.97), DARK_STONE, sides=12, top=0.93)
    for row in range(rows):
        side = wide * (1.05 - 0.07 * row / rows)
        m.post((x, (row + 0.5) * high / rows, z), (side, high / rows - 0.06, side), STONE, (0, row * 15 % 30, 0), sides=12, top=0.99, uneven=0.07)
    if broken:
        for i in range(7):
            a = math.radians(i * 51)
            up = broken * (0.5 + 0.5 * math.sin(a + 1)) + 0.2
            m.box((x + math.sin(a) * wide * 0.4, high + up / 2, z + math.cos(a) * wide * 0.4), (wide * 0.36, up, 0.5), STONE,
                  (0, math.degrees(a), m.chance.uniform(-5, 5)), 0.1)
        return
    m.post((x, high + 0.18, z), (wide * 1.18, 0.46, wide * 1.18), DARK_STONE, sides=12)
    for i in range(10):
        a = math.radians(i * 36)
        m.box((x + math.sin(a) * wide * 0.53, high + 0.72, z + math.cos(a) * wide * 0.53), (wide * 0.2, 0.66, 0.36), STONE, (0, i * 36, 0), 0.08)
    if roof:
        m.add("Cone", (x, high + 2.0, z), (wide * 1.15, 3.2, wide * 1.15), roof, sides=12)
        m.beam((x, high + 3.4, z), (x, high + 5.0, z), 0.09, DARK_WOOD)


def slit(m, x, y, z, facing=0, color="#38343a"):
    m.box((x, y, z), (0.2, 0.95, 0.12), color, (0, facing, 0))
    m.box((x, y, z), (0.5, 0.14, 0.11), color, (0, facing, 0))


# The castle. Its gate lies at z = 8, its court is 17 m wide.

def castle():
    m = Mesh(301)
    round_tower(m, (-9.2, 8), 4.4, 9.6)
    round_tower(m, (9.2, 8), 4.4, 6.0, broken=1.6)
    for x, up in ((-9.2, 5.2), (-9.2, 7.8), (9.2, 4.14)):
        slit(m, x, up, 8 + 2.17)
    for side, high in ((-1, (5.2, 5.2, 5.2)), (1, (5.2, 5.2, 3.9))):
        masonry(m, (side * 2.0, 8), (side * 7.4, 8), high, thick=1.1, worn=0.0 if side < 0 else 0.03)
    merlons(m, (-7.2, 8), (-2.0, 8), 5.25, 1.1)
    merlons(m, (2.0, 8), (5.0, 8), 5.25, 1.1, gap=(2,))
    # The gate: an arch, its grating half-way up.
    for side in (-1, 1):
        m.box((side * 2.05, 2.0, 8), (0.9, 4.0 + 2 * DEEP, 1.7), SAND_STONE)
        m.box((side * 1.35, 4.0, 8), (1.1, 0.5, 1.6), SAND_STONE, (0, 0, side * 38))
    m.box((0, 4.75, 8), (5.0, 1.0, 1.6), SAND_STONE)
    merlons(m, (-2.4, 8), (2.4, 8), 5.25, 1.5, SAND_STONE)
    for i in range(6):
        x = -1.4 + i * 0.56
        m.box((x, 3.75, 8.05), (0.1, 1.6, 0.1), IRON)
        m.add("Cone", (x, 2.85, 8.05), (0.14, 0.3, 0.14), IRON, (180, 0, 0), sides=4)
    for up in (3.3, 3.9):
        m.box((0, up, 8.05), (3.0, 0.09, 0.09), IRON)
    for side, color in ((-1, RED), (1, RED)):  # the remains of the banners
        m.box((side * 3.6, 3.4 + 0.2 * side, 8.6), (0.95, 2.3 - 0.5 * side, 0.05), color, (0, 0, side * 2))
        m.box((side * 3.6, 3.7, 8.64), (0.4, 0.4, 0.04), GOLD, (0, 0, 45))
    # The court: its west wall still stands, and there are remains of the others.
    masonry(m, (-9.4, 6), (-9.4, -7), (4.6, 4.4, 3.4, 3.8), thick=0.9, worn=0.02)
    masonry(m, (9.4, 6), (9.4, -7), (3.6, 2.2, 1.0, 0.9, 2.4), thick=0.9, worn=0.05)
    masonry(m, (-2.6, -7.4), (9.4, -7.4), (3.4, 2.0, 0.9, 0.5, 1.6, 2.6), thick=0.9, worn=0.05)
    rubble(m, [(8.0, -1.0), (8.4, -2.4), (7.3, 0.2), (3.4, -6.2), (4.6, -6.4), (5.4, -5.6), (10.9, 1.0), (11.2, 5.4), (10.4, 3.8)])
    # A well without water, and stairs to nowhere.
    m.post((3.2, 0.2, -2.0), (2.0, 1.0, 2.0), DARK_STONE, sides=10)
    m.post((3.2, 0.72, -2.0), (1.4, 0.04, 1.4), "#2e2b30", sides=10)
    for i in range(7):
        m.box((6.9, 0.22 + i * 0.22, 6.3 - i * 0.52), (1.5, 0.5 + i * 0.44, 0.52), STONE, uneven=0.08)
    for x, z, size in ((-8.6, 2.5, 0.9), (-3.0, -6.8, 0.8), (8.9, -5.2, 1.0), (-11.0, 6.2, 1.2), (7.0, 9.4, 1.1)):
        m.lump((x, 0.15, z), (size * 1.4, size * 0.7, size), MOSS, round(size * 10))
    return m


def castle_keep():
    """A room in the corner of the court, with an opening of 1.6 m that a stone slab closes."""
    m = Mesh(302)
    masonry(m, (-2.6, 2.4), (2.6, 2.4), 3.1, ((1.8, 3.4, 0, 2.35),), SAND_STONE, 0.7)
    masonry(m, (-2.6, -2.4), (2.6, -2.4), 3.1, (), SAND_STONE, 0.7)
    for side in (-1, 1):
        masonry(m, (side * 2.6, -2.4), (side * 2.6, 2.4), 3.1, (), SAND_STONE, 0.7)
    m.box((0, 3.06, 0), (6.1, 0.4, 5.7), DARK_STONE)
    for side in (-1, 1):
        merlons(m, (side * 2.75, -2.6), (side * 2.75, 2.6), 3.24, 0.5, SAND_STONE)
    merlons(m, (-2.2, 2.58), (2.2, 2.58), 3.24, 0.5, SAND_STONE)
    m.box((0, -0.2, 0), (5.0, 0.5, 4.6), DARK_STONE)
    for side in (-1, 1):
        m.box((side * 1.05, 1.2, 2.5), (0.34, 2.9, 0.98), STONE)
    m.box((0, 2.62, 2.5), (2.6, 0.5, 0.95), STONE)
    m.lump((0, 2.65, 3.0), (0.5, 0.55, 0.3), BONE, 4, 0.15)
    return m


def slab():
    """A stone door, 1.7 m wide."""
    m = Mesh(303)
    m.box((0, 1.2, 0), (1.8, 2.45, 0.26), "#8d8a94")
    for up in (0.35, 2.05):
        m.box((0, up, 0.13), (1.5, 0.12, 0.08), IRON)
    m.box((0, 1.2, 0.14), (0.75, 0.75, 0.06), "#a6a2ad", (0, 0, 45))
    skull(m, (0, 1.2, 0.2), 0.42)
    return m


def skull(m, at, size=0.5):
    x, y, z = at
    m.add("Sphere", (x, y + size * 0.1, z), (size, size * 0.95, size), BONE)
    m.box((x, y - size * 0.38, z + size * 0.12), (size * 0.56, size * 0.34, size * 0.6), BONE)
    for side in (-1, 1):
        m.add("Sphere", (x + side * size * 0.2, y + size * 0.04, z + size * 0.4), (size * 0.28, size * 0.3, size * 0.22), "#2b2630")
    m.box((x, y - size * 0.16, z + size * 0.47), (size * 0.1, size * 0.13, size * 0.06), "#2b2630")
    for i in range(3):
        m.box((x + (i - 1) * size * 0.14, y - size * 0.4, z + size * 0.43), (size * 0.03, size * 0.2, size * 0.03), "#6b6252")


def skull_head():
    m = Mesh(304)
    skull(m, (0, 0, 0), 0.62)
    return m


def skull_post():
    m = Mesh(305)
    m.post((0, 0.42, 0), (0.3, 1.9, 0.3), DARK_WOOD, sides=7, top=0.85)
    m.post((0, 1.28, 0), (0.44, 0.14, 0.44), IRON, sides=8)
    m.beam((-0.4, 0.98, 0.05), (0.4, 1.04, 0.05), 0.09, OLD_WOOD)
    for x, up in ((-0.34, 0.78), (0.33, 0.8)):
        m.box((x, up, 0.08), (0.1, 0.34, 0.03), RED, (0, 0, x * 20))
    for i in range(4):
        a = math.radians(i * 90 + 30)
        m.lump((math.sin(a) * 0.3, 0.05, math.cos(a) * 0.3), (0.36, 0.3, 0.34), STONE, i + 1)
    return m


def torch():
    """A torch that hangs on a wall behind it."""
    m = Mesh(306)
    m.beam((0, -0.25, 0.05), (0, 0.28, 0.3), 0.09, DARK_WOOD)
    m.box((0, -0.12, 0.05), (0.2, 0.26, 0.08), IRON)
    m.post((0, 0.3, 0.31), (0.2, 0.16, 0.2), IRON, (25, 0, 0), sides=7, top=1.3)
    return m


# The low ruin near the shore, which the first riddle opens.

def vault():
    m = Mesh(311)
    masonry(m, (-2.0, 1.5), (2.0, 1.5), 2.55, ((1.15, 2.85, 0, 2.3),), SAND_STONE, 0.6, block=0.8, row_high=0.42)
    masonry(m, (-2.0, -1.6), (2.0, -1.6), (2.3, 2.5), (), SAND_STONE, 0.6, block=0.8, row_high=0.42)
    for side in (-1, 1):
        masonry(m, (side * 2.0, -1.6), (side * 2.0, 1.5), 2.5, (), SAND_STONE, 0.6, block=0.8, row_high=0.42)
    for at, size in (((0, 1.2, -1.6), (4.0, 2.8, 0.2)), ((-2.0, 1.2, 0), (0.2, 2.8, 3.0)), ((2.0, 1.2, 0), (0.2, 2.8, 3.0))):
        m.box(at, size, DARK_STONE)  # keeps light from coming through between the blocks
    m.box((-0.1, 2.62, -0.1), (5.04, 0.42, 4.14), DARK_STONE, (1.5, 2, -1))
    m.box((0, -0.17, 0), (3.8, 0.5, 3.0), DARK_STONE)
    m.lump((-1.5, 2.85, -0.8), (2.2, 0.4, 1.8), MOSS, 7)
    m.lump((1.6, 2.82, 0.5), (1.4, 0.34, 1.5), MOSS, 9)
    for side in (-1, 1):
        m.post((side * 1.5, 1.2, 2.15), (0.4, 2.9, 0.4), STONE, (0, 0, side), sides=8, top=0.9)
        m.box((side * 1.5, 2.68, 2.15), (0.62, 0.2, 0.62), SAND_STONE)
    m.box((0.05, 2.94, 2.15), (4.0, 0.34, 0.62), SAND_STONE, (0, 0, -1.2))
    rubble(m, [(-3.0, 0.4), (-2.9, -1.4), (2.9, 1.6), (3.1, -0.6), (-2.2, 2.6)], SAND_STONE, 0.6)
    return m


# The fishing village

def net(m, a, b, high, floats=True):
    """A fishing net between two posts."""
    for t in range(9):
        x, z = a[0] + (b[0] - a[0]) * t / 8, a[1] + (b[1] - a[1]) * t / 8
        sag = 0.5 * (1 - (t / 4 - 1) ** 2)
        m.beam((x, high - sag * 0.5, z), (x, high - 1.15 - sag * 0.3, z), 0.035, ROPE)
    for row in range(4):
        for t in range(4):
            at = lambda s: (a[0] + (b[0] - a[0]) * s, high - 0.03 - row * 0.36 - 0.25 * (1 - (2 * s - 1) ** 2), a[1] + (b[1] - a[1]) * s)
            m.beam(at(t / 4), at((t + 1) / 4), 0.035, ROPE)
    if floats:
        for i in range(1, 8, 2):  # at the ends of its ropes
            t = i / 8
            up = high - 1.22 - 0.15 * (1 - (2 * t - 1) ** 2)
            m.add("Sphere", (a[0] + (b[0] - a[0]) * t, up, a[1] + (b[1] - a[1]) * t), (0.2, 0.2, 0.2), (RED, CREAM)[i // 2 % 2])


def fisher_hut(kind):
    m = Mesh(320 + kind)
    walls, roof = ((LIGHT_WOOD, THATCH), ("#7f9aa0", THATCH), ("#c07a5a", "#b08f4c"))[kind]
    wide, deep = ((4.4, 3.8), (3.8, 4.2), (4.8, 3.6))[kind]
    floor = 0.55
    for x in (-1, 0, 1):
        for z in (-1, 1):
            m.post((x * wide * 0.46, floor / 2 - 0.35, z * deep * 0.44), (0.22, floor + 1.5, 0.22), DARK_WOOD, sides=6)
    m.box((0, floor - 0.06, 0.55), (wide + 0.5, 0.14, deep + 1.5), OLD_WOOD)
    high = m.body(wide, deep, 1.95, walls, plinth=0, at=(0, floor, 0), planks=True, below=0)
    m.roof((0, high, 0), wide, deep, 1.7, roof, walls, rows=4, over=0.5, thick=0.18)
    m.door((-0.8, floor, deep / 2 + 0.03), 0.9, 1.7, ("#3f6f8f", RED, "#d9a93f")[kind])
    m.window((0.95, floor + 1.1, deep / 2 + 0.03), size=(0.7, 0.6), shutters=("#3f6f8f", CREAM, "#4f7f7a")[kind])
    m.window((wide / 2 + 0.03, floor + 1.1, 0), 90, (0.7, 0.6))
    for i in range(2):
        m.box((-0.8, i * 0.1 - 0.1, deep / 2 + 1.75 - i * 0.28), (1.2, 0.58 + i * 0.2, 0.28), WOOD)
    if kind == 0:
        net(m, (-wide / 2 - 0.5, -1.6), (-wide / 2 - 0.5, 1.4), 2.2)
        for z in (-1.7, 1.5):
            m.post((-wide / 2 - 0.5, 1.0, z), (0.12, 3.0, 0.12), DARK_WOOD)
        m.barrel((1.9, floor, deep / 2 + 0.7), 0.7)
    elif kind == 1:
        m.beam((-1.9, floor + 0.05, deep / 2 + 0.9), (-2.3, floor + 2.9, deep / 2 + 0.2), 0.07, LIGHT_WOOD)  # oars
        m.beam((-1.7, floor + 0.05, deep / 2 + 1.0), (-2.2, floor + 2.8, deep / 2 + 0.2), 0.07, LIGHT_WOOD)
        m.crate((1.5, floor, deep / 2 + 0.6), 0.5, 20)
        m.chimney((1.1, high - 0.3, -1.0), 2.0, 0.4)
    else:
        m.add("Sphere", (0, high + 1.0, deep / 2 + 0.04), (0.7, 0.7, 0.12), CREAM)  # a life ring
        m.add("Sphere", (0, high + 1.0, deep / 2 + 0.07), (0.36, 0.36, 0.12), walls)
        m.barrel((1.9, floor, deep / 2 + 0.6), 0.6)
        m.barrel((1.3, floor, deep / 2 + 0.8), 0.5)
    return m


def fish(m, at, size=0.5, color="#9fb6bd", turn=0, hanging=True):
    x, y, z = at
    m.add("Sphere", (x, y, z), (size * 0.14, size, size * 0.34) if hanging else (size * 0.34, size * 0.16, size), color, (0, turn, 0))
    if hanging:
        m.box((x, y - size * 0.58, z), (size * 0.06, size * 0.24, size * 0.36), shade(color, -0.15), (0, turn, 0))


def fish_rack():
    m = Mesh(331)
    for z in (-1.5, 1.5):
        for side in (-1, 1):
            m.beam((side * 0.75, -0.5, z), (-side * 0.12, 2.1, z), 0.11, OLD_WOOD)
    for up, x in ((1.9, 0), (1.25, 0.24), (1.25, -0.24)):
        m.beam((x, up, -1.8), (x, up, 1.8), 0.08, WOOD)
        for i in range(6):
            if (i + round(x * 12)) % 5:
                fish(m, (x, up - 0.29, -1.25 + i * 0.5), 0.52, ("#9fb6bd", "#c9a08a", "#8fa79a")[i % 3], m.chance.uniform(-20, 20))
    return m


def net_rack():
    m = Mesh(332)
    for z in (-2.0, 0, 2.0):
        m.post((0, 0.75, z), (0.13, 3.0, 0.13), DARK_WOOD, (m.chance.uniform(-3, 3), 0, m.chance.uniform(-3, 3)))
    for a, b in ((-2.0, 0.0), (0.0, 2.0)):
        net(m, (0, a), (0, b), 2.15)
    return m


def boat(turned):
    """A boat, 4 m long, with the bow at +z. If `turned`, it lies with its keel up."""
    m, shell = Mesh(333 + turned), Mesh(335)
    wide = lambda t: 0.72 * (1 - abs(t) ** (2.6 if t < 0 else 1.9)) + 0.06
    for row in range(4):
        share, up = 0.55 + 0.16 * row, 0.12 + row * 0.17
        for i in range(8):
            t0, t1 = i / 4 - 1, (i + 1) / 4 - 1
            for side in (-1, 1):
                a, b = (side * wide(t0) * share, up + 0.14 * t0 ** 2, t0 * 2.0), (side * wide(t1) * share, up + 0.14 * t1 ** 2, t1 * 2.0)
                way = math.degrees(math.atan2(b[0] - a[0], b[2] - a[2]))
                shell.box([(p + q) / 2 for p, q in zip(a, b)], (0.07, 0.2, math.dist(a, b) + 0.05),
                          ("#3f6f8f" if row == 3 else CREAM if row == 2 else WOOD) if not turned else (RED if row == 3 else OLD_WOOD), (0, way, 0), 0.06)
    for i in range(7):
        t = i / 3.5 - 0.86
        shell.box((0, 0.07, t * 1.9), (wide(t) * 1.15, 0.07, 0.54), OLD_WOOD, uneven=0.08)
    if not turned:
        for z in (-0.9, 0.35):
            shell.box((0, 0.5, z), (1.3, 0.07, 0.28), LIGHT_WOOD)
        shell.beam((-0.5, 0.56, -1.2), (0.35, 0.66, 1.3), 0.06, LIGHT_WOOD)
        m.parts += shell.parts
    else:
        for part in shell.parts:
            x, y, z = part["position"]
            part["position"] = [x, round(0.72 - y, 3), z]
        m.parts += shell.parts
        m.beam((0, 0.72, -1.9), (0, 0.72, 1.9), 0.09, DARK_WOOD)
    return m


def jetty():
    """A jetty that leads 12 m to +z, 0.75 m above the sea at height 0."""
    m = Mesh(337)
    for i in range(26):
        m.box((0, 0.72, 0.25 + i * 0.47), (1.9, 0.09, 0.44), OLD_WOOD, (0, m.chance.uniform(-2, 2), 0), 0.12)
    for i in range(5):
        for side in (-1, 1):
            m.post((side * 0.9, -0.6, 1.2 + i * 2.6), (0.22, 4.0 if i % 2 else 3.2, 0.22), DARK_WOOD, sides=7, uneven=0.08)
    for side in (-1, 1):
        m.beam((side * 0.8, 0.6, 0), (side * 0.8, 0.6, 12.2), 0.14, DARK_WOOD)
    m.box((0, 0.38, -0.7), (1.9, 0.09, 1.9), OLD_WOOD, (-22, 0, 0))
    m.crate((0.55, 0.77, 9.5), 0.5, 15)
    m.post((-0.6, 0.85, 11.4), (0.5, 0.16, 0.5), ROPE, sides=9)
    for i in range(3):  # keep swimmers out from where the water below gets too shallow for them
        m.box((0, -1.0 + i * 0.5, 9.9), (2.0, 0.42, 0.08), OLD_WOOD)
    return m


# The old town

def old_house(kind):
    """A house without a roof; its door is 1.7 m wide and lies at z = 2.5."""
    m = Mesh(340 + kind)
    wide, deep = ((6.0, 5.0), (5.2, 5.0), (6.6, 5.0))[kind]
    plaster = ("#d9cba8", "#cbb592", "#c9b7a6")[kind]
    x0, x1, z0, z1 = -wide / 2, wide / 2, -deep / 2, deep / 2
    door = (wide / 2 - 0.85, wide / 2 + 0.85, 0, 2.35)
    window = lambda at: (at - 0.42, at + 0.42, 0.95, 2.05)
    front = ((3.4, 3.3, 3.9, 3.0, 1.7), (3.0, 4.6, 5.4, 4.2, 3.0), (1.4, 2.9, 3.4, 3.5, 2.9))[kind]
    masonry(m, (x0, z1), (x1, z1), front, (door, window(1.0), window(wide - 1.0)), plaster, 0.42)
    back = ((2.9, 3.1, 2.2, 0.8), (2.8, 2.0, 2.6, 3.0), (3.0, 2.6, 1.1, 1.9))[kind]
    masonry(m, (x0, z0), (x1, z0), back, (window(1.5),), plaster, 0.42, worn=0.02)
    masonry(m, (x0, z0), (x0, z1), ((2.9, 2.0, 3.3), (2.8, 2.9, 3.0), (3.0, 1.2, 1.4))[kind], (window(deep / 2),), plaster, 0.42, worn=0.02)
    masonry(m, (x1, z0), (x1, z1), ((0.8, 0.5, 1.7), (3.0, 2.0, 3.0), (1.9, 2.7, 2.9))[kind], (window(deep / 2),), plaster, 0.42, worn=0.02)
    m.box((0, -0.3, 0), (wide - 0.2, 0.66, deep - 0.2), OLD_WOOD)
    for side in (-1, 1):
        m.box((side * 0.95, 1.1, z1), (0.2, 2.5, 0.56), DARK_WOOD)
    m.box((0, 2.42, z1), (2.1, 0.22, 0.56), DARK_WOOD)
    m.box((0, -0.02, z1 + 0.55), (2.3, 0.2, 0.9), STONE)
    # Rafters that survived the fire.
    for z, broken in ((-1.4, 0.55), ((-2.15, 0.4, -2.15)[kind], 0.9)):  # where the wall below still stands
        m.beam((x0, 2.7, z), (x0 + wide * 0.5 * broken, 2.7 + 1.9 * broken, z), 0.17, "#4a3a30")
    m.beam((x0 + 0.4, 0.08, 1.4), (x0 + 1.9, 1.53, -1.0), 0.16, "#4a3a30")
    if kind != 1:
        m.chimney((x1 - 0.75, -0.2, z0 + 0.55), 4.9 if kind == 0 else 4.0, 0.9)
        m.box((x1 - 0.75, 0.5, z0 + 1.0), (0.6, 0.7, 0.16), "#2e2a28")
    if kind == 0:
        m.box((x0 + 1.2, 0.7, -1.2), (1.3, 0.1, 0.8), WOOD, (0, 10, 4))
        for x in (0.7, 1.7):
            m.box((x0 + x, 0.35, -1.2), (0.1, 0.7, 0.6), DARK_WOOD)
    elif kind == 1:
        m.box((x0 + 0.9, 0.2, -1.0), (1.0, 0.34, 2.0), WOOD)
        m.box((x0 + 0.9, 0.42, -0.9), (0.94, 0.14, 1.7), "#8a5a5a")
        m.chimney((x1 - 0.7, -0.2, z0 + 0.5), 5.6, 0.8)
    else:
        m.barrel((x0 + 0.8, 0.03, -1.6), 0.8)
        m.crate((x0 + 1.8, 0.03, -1.7), 0.7, 24)
    rubble(m, [(x1 + 0.6, -0.4), (x1 + 0.9, 1.0), (x1 - 0.9, -0.6), (x0 - 0.6, -1.5)], plaster, 0.55)
    for x, z, size in ((x0 - 0.3, z1 + 0.3, 1.0), (x1 + 0.2, z0 - 0.3, 1.2)):
        m.lump((x, 0.2, z), (size * 1.3, size * 0.8, size), GREEN, round(size * 7))
    m.lump((x0, 2.6, -1.0), (0.7, 1.3, 1.5), MOSS, 5)
    return m


def town_well():
    m = Mesh(345)
    m.post((0, 0.2, 0), (1.9, 1.2, 1.9), DARK_STONE, sides=10)
    for i in range(10):
        a = math.radians(i * 36)
        if i != 3:
            m.box((0.88 * math.sin(a), 0.72, 0.88 * math.cos(a)), (0.5, 0.24, 0.3), STONE, (0, i * 36, 0), 0.1)
    m.post((0, 0.8, 0), (1.4, 0.04, 1.4), "#38434a", sides=10)
    m.box((-0.95, 1.3, 0), (0.15, 1.9, 0.15), DARK_WOOD, (0, 0, 6))
    m.box((0.8, 0.95, 0.9), (0.15, 1.9, 0.15), DARK_WOOD, (70, 30, 0))
    return m


# The battery on the east cape; it looks to +z.

def battery():
    m = Mesh(351)
    for a, b in (((-9, 1.5), (-5.4, 3.6)), ((-4.0, 3.9), (-0.8, 3.9)), ((0.8, 3.9), (4.0, 3.9)), ((5.4, 3.6), (9, 1.5))):
        masonry(m, a, b, 1.15, (), SAND_STONE, 1.0, block=1.1, row_high=0.58)
        long = math.dist(a, b)
        turn = math.degrees(math.atan2(b[0] - a[0], b[1] - a[1]))
        m.lump(((a[0] + b[0]) / 2, 1.15, (a[1] + b[1]) / 2), (1.3, 0.5, 1.3), MOSS, 4)
        m.add("Lump", ((a[0] + b[0]) / 2 * 1.04, 0.1, (a[1] + b[1]) / 2 + 0.9), (1.9, 1.5, long * 1.05), MOSS, (0, turn, 0), seed=round(long * 5), rough=0.2)
    for x, z in ((-6.6, -0.6), (6.4, -0.8)):
        for i in range(3):
            for j in range(3 - i):
                for k in range(3 - i):
                    m.add("Sphere", (x + (j - (2 - i) / 2) * 0.27, 0.12 + i * 0.2, z + (k - (2 - i) / 2) * 0.27), (0.27, 0.27, 0.27), IRON)
    m.post((8.2, 2.4, -1.8), (0.18, 6.6, 0.18), DARK_WOOD, (0, 0, 3), sides=7, top=0.7)
    m.box((7.45, 4.9, -1.8), (1.3, 0.9, 0.04), "#2f2b33", (0, 0, 3))
    skull(m, (7.45, 4.95, -1.7), 0.36)
    return m


def sail_tent():
    m = Mesh(352)
    for x in (-1.7, 1.7):
        m.post((x, 0.8, 0), (0.13, 3.0, 0.13), DARK_WOOD)
    m.beam((-1.9, 2.25, 0), (1.9, 2.25, 0), 0.12, OLD_WOOD)
    for side in (-1, 1):
        for i in range(4):
            m.box((-1.35 + i * 0.9, 1.2, side * 0.95), (0.9, 0.05, 2.85), SAIL, (side * 50, 0, 0), 0.05)
    m.box((0.45, 1.6, 0.68), (0.6, 0.05, 0.7), "#b09a78", (50, 0, 0))
    m.box((-0.5, 0.01, 0.1), (1.9, 0.3, 0.7), "#8a5a5a", (0, 90, 0))
    m.box((0.8, 0.01, 0.1), (1.9, 0.3, 0.7), "#5a6f7a", (0, 84, 0))
    return m


# Bell, flag, cage, bones

def bell_frame():
    m = Mesh(361)
    for side in (-1, 1):
        for z in (-0.6, 0.6):
            m.beam((side * 1.25, -0.6, z), (side * 1.05, 2.75, 0), 0.18, DARK_WOOD)
    m.beam((-1.4, 2.75, 0), (1.4, 2.75, 0), 0.24, WOOD)
    m.roof((0, 2.9, 0), 1.3, 0.1, 0.5, SHINGLE, WOOD, rows=2, over=0.35, thick=0.07)
    return m


def bell():
    """A bell that hangs below height 0."""
    m = Mesh(362)
    m.post((0, -0.1, 0), (0.12, 0.24, 0.12), IRON)
    for up, low, wide, top in ((-0.2, -0.42, 0.56, 0.62), (-0.42, -0.85, 0.78, 0.76), (-0.85, -1.05, 1.02, 0.8)):
        m.post((0, (up + low) / 2, 0), (wide, up - low, wide), GOLD if up != -0.42 else shade(GOLD, -0.08), sides=14, top=top)
    m.post((0, -1.08, 0), (1.06, 0.07, 1.06), shade(GOLD, -0.2), sides=14)
    m.add("Sphere", (0, -1.12, 0), (0.22, 0.26, 0.22), IRON)
    return m


def flag_pole():
    m = Mesh(363)
    m.post((0, 2.2, 0), (0.14, 5.6, 0.14), LIGHT_WOOD, sides=7, top=0.7)
    m.add("Sphere", (0, 5.05, 0), (0.22, 0.22, 0.22), GOLD)
    return m


def flag():
    """The flag of the old captain."""
    m = Mesh(364)
    for i in range(5):
        m.box((0.26 + i * 0.36, math.sin(i * 1.3) * 0.03, math.sin(i * 1.3) * 0.1), (0.38, 1.15, 0.04), "#2d4f78", (0, math.cos(i * 1.3) * 18, 0))
    m.box((0.95, 0, 0.1), (0.62, 0.62, 0.04), GOLD, (0, 0, 45))
    m.box((0.95, 0, -0.1), (0.62, 0.62, 0.04), GOLD, (0, 0, 45))
    return m


def cage():
    """A cage, without its door: cage_door() is a separate mesh, 1.2 m wide."""
    m = Mesh(371)
    m.box((0, 0.05, 0), (2.5, 0.3, 2.5), DARK_WOOD)
    m.box((0, 2.45, 0), (2.6, 0.2, 2.6), DARK_WOOD)
    for i in range(7):
        at = -1.1 + i * 0.367
        m.post((at, 1.25, -1.1), (0.12, 2.4, 0.12), OLD_WOOD, uneven=0.1)
        for side in (-1, 1) if 0 < i < 6 else ():
            m.post((side * 1.1, 1.25, at), (0.12, 2.4, 0.12), OLD_WOOD, uneven=0.1)
        if abs(at) > 0.6:
            m.post((at, 1.25, 1.1), (0.12, 2.4, 0.12), OLD_WOOD, uneven=0.1)
    for side in (-1, 1):
        m.beam((side * 1.1, 1.2, -1.1), (side * 1.1, 1.3, 1.1), 0.14, ROPE)
        skull(m, (side * 1.1, 2.73, 1.1), 0.34)
        m.box((side * 1.1, 2.85, 0.95), (0.08, 0.6, 0.05), (RED, "#3f6f8f")[side > 0], (0, 0, side * 20))
    m.beam((-1.1, 1.25, -1.1), (1.1, 1.2, -1.1), 0.13, ROPE)
    return m


def cage_door():
    """The door of the cage, with its hinge at the origin."""
    m = Mesh(372)
    for i in range(4):
        m.post((0.1 + i * 0.33, 1.25, 0), (0.12, 2.2, 0.12), LIGHT_WOOD, uneven=0.08)
    for up in (0.4, 1.3, 2.1):
        m.box((0.6, up, 0.04), (1.2, 0.12, 0.1), DARK_WOOD)
    m.box((1.05, 1.3, 0.12), (0.22, 0.28, 0.1), IRON)
    return m


def totem():
    """A totem that the masked people set up at their fires."""
    m = Mesh(373)
    m.post((0, 1.1, 0), (0.5, 3.6, 0.5), WOOD, sides=8, top=0.9)
    for up, color in ((0.9, RED), (1.75, "#3f8f7a"), (2.6, GOLD)):
        m.box((0, up, 0.2), (0.72, 0.66, 0.26), color, uneven=0.04)
        for side in (-1, 1):
            m.box((side * 0.18, up + 0.1, 0.34), (0.16, 0.1, 0.04), CREAM)
            m.box((side * 0.18, up + 0.1, 0.365), (0.06, 0.08, 0.03), "#2b2630")
        m.box((0, up - 0.18, 0.34), (0.42, 0.1, 0.04), CREAM)
    for side in (-1, 1):
        m.box((side * 0.7, 2.75, 0.05), (0.9, 0.16, 0.08), (RED, GOLD)[side > 0], (0, 0, side * 24))
    return m


def fish_bones():
    """The bones of a big fish; its head points to +z."""
    m = Mesh(374)
    skull_at = 0.8
    m.add("Cone", (0, 0.12, skull_at + 0.15), (0.34, 0.5, 0.2), BONE, (90, 0, 0), sides=6)
    m.add("Sphere", (0.1, 0.2, skull_at + 0.05), (0.09, 0.06, 0.09), "#2b2630")
    m.beam((0, 0.08, 0.75), (0, 0.06, -0.9), 0.07, BONE)
    for i in range(6):
        wide = 0.34 - 0.04 * i
        for side in (-1, 1):
            m.beam((0, 0.08, 0.5 - i * 0.22), (side * wide, 0.05, 0.36 - i * 0.22), 0.045, BONE)
    for side in (-1, 1):
        m.beam((0, 0.06, -0.88), (side * 0.28, 0.05, -1.2), 0.07, BONE)
    return m


def medallion():
    m = Mesh(375)
    m.post((0, 0, 0), (0.42, 0.07, 0.42), GOLD, (90, 0, 0), sides=16)
    m.post((0, 0, 0), (0.3, 0.09, 0.3), shade(GOLD, -0.22), (90, 0, 0), sides=16)
    m.box((0, 0, 0), (0.17, 0.17, 0.12), "#4fb0a8", (0, 0, 45))
    m.add("Sphere", (0, 0.24, 0), (0.11, 0.11, 0.06), GOLD)
    return m


# Stones that show how many medallions they take, and the thing that appears on each when it has them all.

STONE_HIGH = 1.5


def places_of(count):
    """The places of the medallions on the front of their stone."""
    columns = 2 if count == 4 else 4
    rows = count // columns
    return [((column - (columns - 1) / 2) * 0.42, STONE_HIGH / 2 + (row - (rows - 1) / 2) * 0.42) for row in range(rows) for column in range(columns)]


def medallion_stone(count):
    m = Mesh(380 + count)
    wide = 1.5 if count == 4 else 2.1
    m.box((0, -0.5, 0), (wide + 0.7, 1.4, wide + 0.7), STONE, uneven=0.05)
    m.box((0, STONE_HIGH / 2, 0), (wide, STONE_HIGH, wide), SAND_STONE)
    m.box((0, STONE_HIGH, 0), (wide + 0.3, 0.2, wide + 0.3), STONE)
    for x, y in places_of(count):
        m.post((x, y, wide / 2), (0.36, 0.03, 0.36), "#4a443c", (90, 0, 0), sides=12)
    return m


def filled(m, count):
    wide = 1.5 if count == 4 else 2.1
    for x, y in places_of(count):
        m.post((x, y, wide / 2 + 0.03), (0.34, 0.08, 0.34), GOLD, (90, 0, 0), sides=12)
        m.box((x, y, wide / 2 + 0.07), (0.11, 0.11, 0.05), "#4fb0a8", (0, 0, 45))


def pennant_mast():
    """A mast, 15 m high, with a basket, and strings of pennants down to the ground."""
    m = Mesh(391)
    filled(m, 4)
    top = 15.0
    m.post((0, top / 2 + 0.6, 0), (0.42, top - 1.2, 0.42), WOOD, sides=8, top=0.55)
    m.add("Sphere", (0, top + 0.15, 0), (0.5, 0.5, 0.5), GOLD)
    m.post((0, 10.6, 0), (1.5, 0.16, 1.5), DARK_WOOD, sides=10)
    m.post((0, 11.4, 0), (1.62, 0.12, 1.62), LIGHT_WOOD, sides=10)
    for i in range(10):
        a = math.radians(i * 36)
        m.box((math.sin(a) * 0.7, 11.0, math.cos(a) * 0.7), (0.1, 0.8, 0.1), DARK_WOOD)
    m.box((1.7, 13.7, 0), (3.2, 1.9, 0.06), RED)
    m.post((1.75, 13.7, 0), (1.1, 0.1, 1.1), GOLD, (90, 0, 0), sides=16)
    colors = (RED, GOLD, "#3f86b8", SAIL, GREEN)
    for string, turn in enumerate((40, 160, 280)):
        a = math.radians(turn)
        end = (math.sin(a) * 5.8, 0.6, math.cos(a) * 5.8)
        m.post((end[0], 0.2, end[2]), (0.16, 1.6, 0.16), DARK_WOOD)
        def on(t):
            return (end[0] * t, 14.2 + (end[1] - 14.2) * t - 1.6 * math.sin(math.pi * t), end[2] * t)
        for i in range(12):
            m.beam(on(i / 12), on((i + 1) / 12), 0.04, ROPE)
            x, y, z = on((i + 0.5) / 12)
            m.add("Cone", (x, y - 0.34, z), (0.5, 0.66, 0.05), colors[(i + string) % 5], (180, turn - 90, 0), sides=4)
    return m


def captain_statue():
    """A golden captain on a column, who points the way to the sea."""
    m = Mesh(392)
    filled(m, 8)
    m.post((0, 3.4, 0), (1.3, 3.8, 1.3), SAND_STONE, sides=12, top=0.88)
    m.post((0, 5.4, 0), (1.7, 0.35, 1.7), STONE, sides=12)
    dark = shade(GOLD, -0.18)
    up = 5.55
    for side in (-1, 1):
        m.post((side * 0.26, up + 0.55, 0), (0.36, 1.1, 0.38), dark, sides=8)  # boots
        m.box((side * 0.26, up + 0.12, 0.14), (0.34, 0.24, 0.62), dark)
    m.post((0, up + 1.75, 0), (1.16, 1.5, 0.86), GOLD, sides=10, top=0.78)  # the captain's coat
    m.post((0, up + 1.72, 0), (1.06, 0.16, 0.86), dark, sides=10)
    m.add("Sphere", (0, up + 2.75, 0), (0.56, 0.62, 0.56), shade(GOLD, 0.12))
    m.post((0, up + 3.04, 0), (1.25, 0.12, 0.8), dark, sides=10)
    m.add("Sphere", (0, up + 3.14, 0), (0.7, 0.46, 0.6), dark)
    m.beam((0.46, up + 2.3, 0), (1.1, up + 2.75, 0.5), 0.28, GOLD)
    m.beam((1.1, up + 2.75, 0.5), (2.3, up + 3.5, 1.3), 0.12, "#f2e6c0")  # his sabre
    m.beam((-0.5, up + 2.3, 0), (-0.75, up + 1.5, 0.16), 0.28, GOLD)
    m.beam((-0.75, up + 1.5, 0.16), (-0.4, up + 1.25, 0.5), 0.25, GOLD)
    return m


def sun_needle():
    """The needle that carries the great medallion, which turns at its top."""
    m = Mesh(393)
    filled(m, 12)
    for i in range(3):
        wide = 1.7 - i * 0.3
        m.box((0, 2.3 + i * 1.5, 0), (wide, 1.46, wide), SAND_STONE if i % 2 else STONE, uneven=0.04)
    for i in range(3):
        wide = 1.82 - i * 0.3
        m.box((0, 3.0 + i * 1.5, 0), (wide, 0.16, wide), GOLD)
    m.post((0, 6.3, 0), (0.9, 0.5, 0.9), GOLD, sides=10)
    return m


def great_medallion():
    m = Mesh(394)
    m.post((0, 0, 0), (4.6, 0.4, 4.6), GOLD, (90, 0, 0), sides=24)
    m.post((0, 0, 0), (3.5, 0.5, 3.5), shade(GOLD, -0.2), (90, 0, 0), sides=24)
    m.box((0, 0, 0), (1.7, 1.7, 0.7), "#4fb0a8", (0, 0, 45))
    for i in range(12):
        a = math.radians(i * 30)
        m.add("Cone", (math.sin(a) * 2.85, math.cos(a) * 2.85, 0), (0.6, 1.3, 0.26), shade(GOLD, 0.1), (0, 0, -i * 30), sides=4)
    return m


def rock_heap():
    """A heap of rocks that can be climbed from one side only."""
    m = Mesh(376)
    for x, y, z, size in ((0, 0.2, 0, 2.2), (0.9, 0.1, 0.8, 1.5), (-0.9, 0.1, 0.7, 1.6), (0.2, 0.0, 1.7, 1.2), (-0.3, 0.9, -0.4, 1.5)):
        m.lump((x, y, z), (size, size * 0.75, size * 0.9), shade(STONE, m.chance.uniform(-0.12, 0.06)), round(size * 10), 0.25)
    return m


# Objects that the story needs a mesh for. They float, so their middle is at height 0.

def toolbox():
    m = Mesh(381)
    m.box((0, -0.08, 0), (0.72, 0.3, 0.36), "#b8433a")
    m.box((0, 0.09, 0), (0.76, 0.07, 0.4), DARK_WOOD)
    for side in (-1, 1):
        m.beam((side * 0.3, 0.1, 0), (side * 0.3, 0.3, 0), 0.05, WOOD)
    m.beam((-0.34, 0.31, 0), (0.34, 0.31, 0), 0.06, LIGHT_WOOD)
    m.beam((-0.12, 0.1, 0.08), (-0.2, 0.42, 0.12), 0.05, WOOD)
    m.box((-0.21, 0.44, 0.12), (0.22, 0.1, 0.1), shade(IRON, 0.5), (0, 0, 12))
    m.box((0.15, 0.2, -0.08), (0.05, 0.3, 0.16), shade(IRON, 0.9), (0, 0, -10))
    return m


def scroll():
    m = Mesh(382)
    m.box((0, 0, 0), (0.62, 0.03, 0.5), "#efe3c8")
    for side in (-1, 1):
        m.post((side * 0.33, 0.02, 0), (0.11, 0.6, 0.11), "#e2d2ac", (90, 0, 0), sides=8)
        for end in (-1, 1):
            m.add("Sphere", (side * 0.33, 0.02, end * 0.31), (0.1, 0.1, 0.1), RED)
    m.box((0, 0.022, -0.08), (0.36, 0.01, 0.05), "#3f6f8f")
    m.box((0, 0.022, 0.05), (0.05, 0.01, 0.24), "#3f6f8f")
    m.box((0.09, 0.022, 0.06), (0.14, 0.01, 0.12), "#6f9fbf")
    return m


def steering_wheel():
    m = Mesh(383)
    for i in range(4):
        m.box((0, 0, 0), (0.06, 1.1, 0.06), LIGHT_WOOD, (0, 0, i * 45))
    for i in range(8):
        a = math.radians(i * 45 + 22.5)
        m.box((math.sin(a) * 0.38, math.cos(a) * 0.38, 0), (0.33, 0.09, 0.09), WOOD, (0, 0, -i * 45 - 22.5))
    m.post((0, 0, 0), (0.2, 0.16, 0.2), GOLD, (90, 0, 0), sides=10)
    return m


def church_key():
    m = Mesh(384)
    for i in range(8):
        a = math.radians(i * 45)
        m.box((math.sin(a) * 0.13, 0.26 + math.cos(a) * 0.13, 0), (0.12, 0.06, 0.06), GOLD, (0, 0, -i * 45))
    m.box((0, -0.08, 0), (0.07, 0.46, 0.07), GOLD)
    for up, long in ((-0.27, 0.2), (-0.15, 0.14)):
        m.box((long / 2, up, 0), (long, 0.06, 0.06), GOLD)
    return m


def big_anchor():
    m = Mesh(385)
    m.beam((0, 0.8, 0), (0, -0.75, 0), 0.13, shade(IRON, 0.15))
    m.beam((-0.42, 0.5, 0), (0.42, 0.5, 0), 0.12, WOOD)
    for side in (-1, 1):
        m.beam((0, -0.78, 0), (side * 0.52, -0.42, 0), 0.14, shade(IRON, 0.15))
        m.add("Cone", (side * 0.57, -0.3, 0), (0.3, 0.34, 0.14), shade(IRON, 0.25), sides=4)
    for i in range(6):
        a = math.radians(i * 60)
        m.box((math.sin(a) * 0.13, 0.95 + math.cos(a) * 0.13, 0), (0.15, 0.06, 0.06), IRON, (0, 0, -i * 60))
    return m


def compass():
    m = Mesh(386)
    m.post((0, 0, 0), (0.5, 0.12, 0.5), GOLD, sides=14)
    m.post((0, 0.055, 0), (0.42, 0.03, 0.42), "#efe3c8", sides=14)
    m.box((0, 0.08, 0.08), (0.05, 0.02, 0.18), RED)
    m.box((0, 0.08, -0.08), (0.05, 0.02, 0.18), IRON)
    m.post((0, 0.24, -0.3), (0.5, 0.05, 0.5), shade(GOLD, -0.1), (75, 0, 0), sides=14)
    return m


def tar_barrel():
    """A barrel of tar that stands at height 0."""
    m = Mesh(387)
    m.barrel((0, 0, 0), 0.95, True)
    m.post((0, 0.96, 0), (0.54, 0.05, 0.54), "#26232a", sides=9)
    for x, low in ((0.31, 0.45), (-0.2, 0.62), (0.05, 0.7)):
        z = math.sqrt(max(0.33 ** 2 - x ** 2, 0))
        m.box((x, (low + 0.97) / 2, z), (0.13, 0.97 - low, 0.06), "#26232a", (0, math.degrees(math.atan2(x, z)), 0))
    return m


def ship_gun():
    """A small cannon; the barrel points along z."""
    m = Mesh(388)
    m.post((0, 0.1, 0.05), (0.2, 0.76, 0.2), shade(IRON, 0.25), (78, 0, 0), sides=10)
    m.post((0, 0.18, 0.42), (0.24, 0.08, 0.24), shade(IRON, 0.1), (78, 0, 0), sides=10)
    m.post((0, 0.05, -0.2), (0.23, 0.06, 0.23), GOLD, (78, 0, 0), sides=10)
    m.add("Sphere", (0, 0.01, -0.38), (0.13, 0.13, 0.13), shade(IRON, 0.25))
    for side in (-1, 1):
        m.box((side * 0.14, -0.07, -0.08), (0.06, 0.18, 0.58), WOOD, (-6, 0, 0))
        for z, size in ((0.12, 0.24), (-0.28, 0.18)):
            m.post((side * 0.2, -0.22 + size / 2, z), (size, 0.06, size), DARK_WOOD, (0, 0, 90), sides=10)
    return m


def main():
    meshes = {
        "Castle": castle(), "CastleKeep": castle_keep(), "Slab": slab(), "Skull": skull_head(), "SkullPost": skull_post(), "Torch": torch(),
        "Vault": vault(),
        "FisherHut1": fisher_hut(0), "FisherHut2": fisher_hut(1), "FisherHut3": fisher_hut(2),
        "FishRack": fish_rack(), "NetRack": net_rack(), "Boat": boat(0), "BoatTurned": boat(1), "Jetty": jetty(),
        "OldHouse1": old_house(0), "OldHouse2": old_house(1), "OldHouse3": old_house(2), "OldWell": town_well(),
        "Battery": battery(), "SailTent": sail_tent(),
        "BellFrame": bell_frame(), "Bell": bell(), "FlagPole": flag_pole(), "Flag": flag(),
        "Cage": cage(), "CageDoor": cage_door(), "Totem": totem(), "FishBones": fish_bones(), "Medallion": medallion(), "RockHeap": rock_heap(),
        "Toolbox": toolbox(), "Scroll": scroll(), "SteeringWheel": steering_wheel(), "ChurchKey": church_key(), "Anchor": big_anchor(), "Compass": compass(),
        "TarBarrel": tar_barrel(), "ShipGun": ship_gun(),
        "MedallionStone4": medallion_stone(4), "MedallionStone8": medallion_stone(8), "MedallionStone12": medallion_stone(12),
        "PennantMast": pennant_mast(), "CaptainStatue": captain_statue(), "SunNeedle": sun_needle(), "GreatMedallion": great_medallion(),
    }
    for name, mesh in list(meshes.items()):
        if mesh.lit.parts:
            meshes[name + "Night"] = mesh.lit
    lines = ["// Made by tools/scenes/make_places.py: change it there.", "{"]
    for name, mesh in meshes.items():
        lines.append(f'    "{name}": {{"type": "ShapeMesh", "parts": [')
        lines += ["        " + json.dumps(part) + "," for part in mesh.parts[:-1]] + ["        " + json.dumps(mesh.parts[-1])]
        lines.append("    ]}" + ("," if name != list(meshes)[-1] else ""))
    lines.append("}")
    (DATA / "config" / "StoryPlaces.json").write_text("\n".join(lines) + "\n")
    print(f"{len(meshes)} meshes, {sum(len(mesh.parts) for mesh in meshes.values())} shapes")


if __name__ == "__main__":
    main()
