#!/usr/bin/env python3
"""Builds the ship on the shore, which becomes the player's home:  make_ship.py

Writes data/village/Ship.json: the wreck, a mesh for each level, and the cabins, which vanish where they hide the player.
The bow points to +z, the gangway leads to +x, and the keel lies at height 0.
"""

import json
import math

from ground import DATA
from make_houses import CREAM, DARK_WOOD, IRON, LAMPLIGHT, LIGHT_WOOD, OLD_WOOD, RED, ROPE, SHINGLE, STONE, THATCH, WOOD, Mesh, hull, props, shade

BLUE, GOLD = "#3f6f8f", "#d9a93f"
DECK = 2.2
GANGWAY = 1.4  # its width, which leaves the ship's attackers room to come aboard; so do the stairs to the wheel


def wreck():
    m = Mesh(201)
    hull(m, 0.45)
    props(m)
    m.post((0.1, 2.1, 0.5), (0.24, 2.8, 0.24), OLD_WOOD, (0, 0, 14), sides=7, top=0.8)
    m.post((2.4, 0.25, 1.0), (0.22, 4.2, 0.22), OLD_WOOD, (86, 30, 0), sides=7, top=0.7)
    for i in range(9):
        m.box((m.chance.uniform(1.6, 3.4), 0.08, m.chance.uniform(-3, 3)), (0.25, 0.07, m.chance.uniform(0.7, 1.6)), OLD_WOOD,
              (0, m.chance.uniform(0, 180), 4), 0.15)
    m.box((-0.5, 1.5, 0.7), (1.7, 0.05, 1.5), "#d8ccb0", (24, 12, 20))
    return m


def cloth(m, z, low, high, wide, wide_above, sail, belly):
    """A sail full of wind between two heights: strips that meet at their edges, thin at the sides."""
    strips = 6
    edge = [(low + (high - low) * i / strips, z + belly * 4 * i / strips * (1 - i / strips)) for i in range(strips + 1)]
    for i, ((y0, z0), (y1, z1)) in enumerate(zip(edge, edge[1:])):
        w0, w1 = (wide + (wide_above - wide) * (i + k) / strips for k in (0, 1))
        m.post((0, (y0 + y1) / 2, (z0 + z1) / 2), (w0, math.hypot(y1 - y0, z1 - z0) + 0.012, 0.12), sail,
               (math.degrees(math.atan2(z1 - z0, y1 - y0)), 0, 0), sides=4, top=round(w1 / w0, 3))


def mast(m, z, high, sail, furled=False):
    m.post((0, DECK + high / 2, z), (0.2, high, 0.2), WOOD, sides=7, top=0.65)
    for up, wide in ((0.9, 1.5), (0.36, 1.9)):
        m.beam((-wide, DECK + high * up, z + 0.12), (wide, DECK + high * up, z + 0.12), 0.1, DARK_WOOD)
    if furled:
        m.post((0, DECK + high * 0.9 - 0.15, z + 0.16), (0.26, 2.7, 0.26), sail, (0, 0, 90), sides=8)
    else:
        cloth(m, z + 0.2, DECK + high * 0.36, DECK + high * 0.9, 3.6, 2.8, sail, 0.33)
    for side in (-1, 1):
        for foot in (z - 0.7, z + 0.5):
            if side > 0 and abs(foot) < 0.8:  # not across the gangway
                foot = math.copysign(0.8, foot)
            m.beam((side * (wide_at(foot) - 0.08), DECK - 0.03, foot), (0, DECK + high * 0.92, z), 0.035, ROPE)


def lantern(m, at):
    x, y, z = at
    m.box((x, y, z), (0.17, 0.24, 0.17), "#ffe2a0")
    m.lit.add("Box", at, (0.18, 0.22, 0.18), LAMPLIGHT)
    m.add("Cone", (x, y + 0.19, z), (0.3, 0.14, 0.3), DARK_WOOD, (0, 45, 0), sides=4)


def wide_at(z):
    return 1.55 * (1 - abs(z / 3.5) ** 2.4) + 0.12


def wheel(m, at):
    x, y, z = at
    m.box((x, y + 0.24, z - 0.14), (0.16, 0.48, 0.16), DARK_WOOD)
    for i in range(4):
        m.box((x, y + 0.5, z), (0.05, 0.86, 0.05), LIGHT_WOOD, (0, 0, i * 45))
    for i in range(8):
        a = math.radians(i * 45 + 22.5)
        m.box((x + math.sin(a) * 0.3, y + 0.5 + math.cos(a) * 0.3, z), (0.26, 0.06, 0.07), WOOD, (0, 0, -i * 45 - 22.5))
    m.post((x, y + 0.5, z), (0.14, 0.16, 0.14), GOLD, (90, 0, 0), sides=8)


def anchor(m, at, size):
    """An anchor that hangs from its ring at the ship's side, with a chain that leads up from there."""
    x, y, z = at
    m.beam((x, y, z), (x, y - size, z), size * 0.1, IRON)
    m.beam((x, y - size * 0.14, z - size * 0.24), (x, y - size * 0.14, z + size * 0.24), size * 0.09, DARK_WOOD)
    for side in (-1, 1):
        m.beam((x, y - size, z), (x, y - size * 0.72, z + side * size * 0.4), size * 0.11, IRON)
        m.add("Cone", (x, y - size * 0.66, z + side * size * 0.42), (size * 0.2, size * 0.22, size * 0.1), IRON, sides=4)
    for i in range(4):
        m.box((x - math.copysign(i * 0.05, x), y + 0.06 + i * 0.12, z), (0.04 if i % 2 else 0.09, 0.13, 0.09 if i % 2 else 0.04), IRON)


def tent():
    """A tent made of old sails."""
    m = Mesh(220)
    m.beam((0, DECK + 1.5, -2.6), (0, DECK + 1.5, -0.7), 0.08, WOOD)
    for side in (-1, 1):
        m.box((side * 0.5, DECK + 0.78, -1.65), (0.05, 1.75, 1.9), "#d8ccb0", (0, 0, side * 33), 0.04)
    for z in (-2.6, -0.7):
        m.post((0, DECK + 0.75, z), (0.08, 1.5, 0.08), OLD_WOOD)
    return m


def cabin(level):
    """The cabin, which grows with the level until the wheel stands on its roof."""
    look = min(level, 5)
    walls, roof = ((OLD_WOOD, THATCH), (LIGHT_WOOD, THATCH), (LIGHT_WOOD, SHINGLE), (CREAM, SHINGLE), (CREAM, BLUE))[look - 1]
    house, deck_above = Mesh(220 + look), level > 6
    wide, deep = (2.15, 2.0) if deck_above else (1.9, 1.9)
    high = house.body(wide, deep, 1.42, walls, planks=level < 4, plinth=0, at=(0, 0.03, 0), below=0.1)
    if deck_above:
        for i in range(5):
            house.box((0, high + 0.05, -0.9 + i * 0.45), (wide + 0.3, 0.1, 0.45), LIGHT_WOOD, uneven=0.07)
        for side in (-1, 1):
            for i in range(4):
                house.post((side * (wide / 2 + 0.08), high + 0.32, -1.05 + i * 0.7), (0.08, 0.5, 0.08), CREAM)
            house.beam((side * (wide / 2 + 0.08), high + 0.6, -1.12), (side * (wide / 2 + 0.08), high + 0.6, 1.12), 0.09, BLUE)
        house.beam((-wide / 2 - 0.05, high + 0.6, -1.08), (wide / 2 + 0.05, high + 0.6, -1.08), 0.09, BLUE)
        house.beam((0, high + 0.6, 1.08), (wide / 2 + 0.05, high + 0.6, 1.08), 0.09, BLUE)  # up to the stairs
        house.post((0, high + 0.32, 1.08), (0.08, 0.5, 0.08), CREAM)
        house.beam((-1.25, high + 0.6, 1.1), (-1.25, 0.65, 2.78), 0.07, BLUE)  # beside the stairs
        for z, up in ((1.95, 0.98), (2.74, 0.36)):
            house.post((-1.25, up, z), (0.08, 0.75, 0.08), CREAM)
        wheel(house, (0, high + 0.1, 0.35))
        # stairs to the wheel, away from the gangway; "Stairs" in ShipLevel.json carries those who climb them
        house.box((-0.66, 0.69, 1.9), (1.1, 0.06, 2.2), LIGHT_WOOD, (38, 0, 0))
        for i in range(7):
            house.box((-0.66, 0.19 + i * 0.183, 2.68 - i * 0.235), (1.1, 0.06, 0.2), WOOD)
        for x in (-1.18, -0.14):
            house.beam((x, -0.02, 2.82), (x, 1.32, 1.08), 0.09, DARK_WOOD)
    else:
        if level > 3:
            high = house.body(1.7, 1.6, 1.0, walls, plinth=0.05, at=(0, high, 0), below=0.05)
            for side in (-1, 1):
                house.window((side * 0.86, high - 0.5, 0), side * 90, (0.5, 0.5), RED)
        house.roof((0, high, 0), 1.9 if level < 4 else 1.7, 1.9 if level < 4 else 1.6, 0.75, roof, walls, rows=3, over=0.22, thick=0.07)
    house.door((0.3 if not deck_above else 0.5, 0.1, deep / 2 + 0.01), 0.6, 1.15, BLUE if level > 2 else WOOD)
    house.parts.pop()  # its step
    if not deck_above:
        house.window((-0.5, 0.9, deep / 2 + 0.01), 0, (0.36, 0.42), flowers=level > 2)
    house.window((0, 0.85, -deep / 2 - 0.01), 180, (0.7, 0.42))
    for side in (-1, 1) if level > 3 else ():
        house.window((side * (wide / 2 + 0.01), 0.85, 0), side * 90, (0.7, 0.46), BLUE)
    if level > 1:
        house.chimney((-0.55 if not deck_above else -0.8, high - 0.1, -0.5 if not deck_above else -0.75), 0.95, 0.3)
    m = Mesh()
    m.put(house, (0, DECK - 0.05, -1.75))
    return m


def cabin_walls(storeys):
    """The collider of a cabin with a roof, which reaches up to its ridge."""
    m = Mesh()
    wide, deep, top = 1.95, 1.95, DECK + 1.4
    m.box((0, (DECK + top) / 2, -1.75), (wide, top - DECK, deep), WOOD)
    if storeys > 1:
        wide, deep, top = 1.75, 1.65, top + 1.05
        m.box((0, top - 0.5, -1.75), (wide, 1, deep), WOOD)
    m.gable((0, top, -1.75), wide, 0.75, deep, WOOD)
    return m


def ship(level, afloat=False):
    m, planks = Mesh(210 + level), Mesh(210 + level)
    hull(planks, 1)
    if not afloat:
        props(planks)
    if level > 10:  # tarred
        for part in planks.parts:
            part["color"] = "#3a3634" if part["color"] == DARK_WOOD else shade("#2f2c2d", planks.chance.uniform(-0.1, 0.25))
    m.parts += planks.parts
    for i in range(16):  # the deck
        z = -2.99 + i * 0.4
        m.box((0, DECK - 0.05, z), (2 * wide_at(z) - 0.1, 0.1, 0.38), LIGHT_WOOD if level > 1 else OLD_WOOD, uneven=0.1)
    if not afloat:  # the gangway, with steps that carry the player
        m.box((3.13, 1.127, 0), (3.79, 0.09, GANGWAY), WOOD, (0, 0, -34))
        for i in range(7):
            m.box((1.85 + i * 0.43, 2.045 - i * 0.29, 0), (0.07, 0.06, GANGWAY - 0.06), DARK_WOOD, (0, 0, -34))
    m.post((1.68, DECK + 0.33, -0.86), (0.1, 0.94, 0.1), DARK_WOOD)
    lantern(m, (1.68, DECK + 0.92, -0.86))

    inside = 0.72 if level == 0 else 0.95
    for side in (-1, 1):  # nobody can go round the cabin; "Stern" in ShipLevel.json keeps the player from it
        m.box((side * (inside + 1.5) / 2, DECK + 0.5, -1.08), (1.5 - inside, 1.0, 0.08), LIGHT_WOOD if level > 1 else OLD_WOOD, uneven=0.06)
        m.box((side * (inside + 1.5) / 2, DECK + 1.04, -1.08), (1.5 - inside, 0.08, 0.14), DARK_WOOD)

    if level < 2:
        return m
    m.parts += cargo(level).parts + rail().parts
    masts(m, level)
    if level > 2:
        m.post((0, DECK + 0.3, 3.0), (0.1, 0.7, 0.1), DARK_WOOD)
        lantern(m, (0, DECK + 0.75, 3.0))
    if level > 3:  # guns look out on both sides
        for side in (-1, 1):
            for z in (0.9, 1.9) if side > 0 else (-0.2, 0.9, 1.9):
                m.post((side * (wide_at(z) + 0.05), 1.85, z), (0.2, 0.65, 0.2), IRON, (0, 0, 90), sides=8)
                m.box((side * (wide_at(z) - 0.02), 1.85, z), (0.1, 0.4, 0.42), RED)
    if level > 4:
        for side in (-1, 1):
            for i in range(8):
                z0, z1 = -3.4 + i * 0.85, -3.4 + (i + 1) * 0.85
                m.beam((side * (wide_at(z0) * 0.97 + 0.12), 2.17, z0), (side * (wide_at(z1) * 0.97 + 0.12), 2.17, z1), 0.12, GOLD)
    if level > 5:  # a lantern as big as a man's head lights the stern
        m.beam((0, DECK - 0.05, -3.2), (0, DECK + 2.3, -3.75), 0.1, DARK_WOOD)
        big = Mesh(230)
        lantern(big, (0, 0, 0))
        for mesh, out in ((big, m), (big.lit, m.lit)):
            for part in mesh.parts:
                x, y, z = part["position"]
                out.parts.append({**part, "position": [x * 2.6, round(DECK + 2.55 + y * 2.6, 3), round(-3.8 + z * 2.6, 3)],
                                  "size": [round(v * 2.6, 3) for v in part["size"]]})
        for side in (-1, 1):
            m.beam((side * 0.22, DECK + 2.15, -3.8), (side * 0.22, DECK + 2.95, -3.8), 0.06, GOLD)
    if level > 7:
        anchor(m, (wide_at(2.7) + 0.32, 1.95, 2.7), 1.15)
    if level > 8:
        figurehead(m)
    return m


def cargo(level):
    """What stands on the deck. It also serves as a collider."""
    m = Mesh(270)
    m.barrel((-0.6, DECK, 2.4), 0.5)
    if level > 2:
        m.crate((0.7, DECK, 2.1), 0.45, 20)
    if level > 7:
        m.post((0.35, DECK + 0.2, 2.75), (0.3, 0.4, 0.3), DARK_WOOD, sides=8)
    if level > 8:  # a table with a map
        m.box((1.12, DECK + 0.5, 1.42), (0.62, 0.06, 0.5), LIGHT_WOOD, (0, 12, 0))
        m.box((1.12, DECK + 0.25, 1.42), (0.1, 0.5, 0.1), DARK_WOOD)
        m.box((1.12, DECK + 0.54, 1.42), (0.5, 0.02, 0.36), "#efe3c8", (0, 20, 0))
        m.box((1.18, DECK + 0.555, 1.44), (0.2, 0.02, 0.04), RED, (0, 60, 0))
    return m


def masts(m, level):
    """The masts of a level, from a bare one to two with all their sails."""
    sail = "#efe6cf" if level < 5 else "#f6efdc"
    m.beam((0, DECK, 3.0), (0, DECK + 0.9, 5.0), 0.16, WOOD)
    main = 1.2 if level < 10 else 0.55
    high = (4.2, 4.6, 5.4, 6.2)[min(level, 5) - 2]
    mast(m, main, high, sail, furled=level == 2)
    if level > 4:
        flag = DECK + (high - 0.1 if level < 11 else high * 1.06 + 0.4)  # above the topsail
        m.box((0.5, flag, main), (1.1, 0.6, 0.04), BLUE)
        m.box((0.45, flag, main), (0.3, 0.3, 0.06), GOLD, (0, 0, 45))
    if level > 9:
        mast(m, 2.45, 5.2, sail)
        sag = [(DECK + 1.33 + 0.2 * (i / 2 - 1) ** 2, 1.0 + i * 0.25) for i in range(5)]
        for side in (-1, 1):  # two hammocks between the masts, above people's heads
            for (y0, z0), (y1, z1) in zip(sag, sag[1:]):
                m.box((side * 0.42, (y0 + y1) / 2, (z0 + z1) / 2), (0.42, 0.05, math.hypot(y1 - y0, z1 - z0) + 0.03), (RED, BLUE)[side > 0],
                      (math.degrees(math.atan2(y0 - y1, z1 - z0)), 0, 0))
            for (y, z), mast_z in ((sag[0], main), (sag[-1], 2.45)):
                m.beam((side * 0.42, y, z), (0, DECK + 1.75, mast_z), 0.03, ROPE)
    if level > 10:
        for z, up, top in ((main, high, high * 1.06 + 0.8), (2.45, 5.2, 5.2 * 1.08)):
            m.post((0, DECK + (up * 0.9 + top) / 2, z), (0.12, top - up * 0.9, 0.12), WOOD, sides=6)
            cloth(m, z + 0.16, DECK + up * 0.91, DECK + up * 1.06, 2.4, 1.5, sail, 0.08)
        # and the sail over the bow, along the stay from its tip to the mast
        m.add("Cone", (0, DECK + 2.65, 3.25), (0.1, 3.5, 1.9), sail, (-20, 0, 0), sides=4)


def figurehead(m):
    """The figurehead: a mermaid who looks ahead."""
    m.beam((0, 1.75, 3.55), (0, 2.35, 4.25), 0.3, "#3f8f88")
    m.beam((0, 1.5, 3.35), (0, 1.85, 3.65), 0.2, "#2f6f72")
    m.beam((0, 2.3, 4.2), (0, 2.62, 4.42), 0.27, "#e8c39a")
    m.add("Sphere", (0, 2.82, 4.52), (0.27, 0.3, 0.27), "#e8c39a")
    m.lump((0, 2.86, 4.42), (0.36, 0.42, 0.3), "#b8542f", 3, 0.2)
    m.add("Cone", (0, 3.02, 4.5), (0.3, 0.14, 0.3), GOLD, sides=6)
    for side in (-1, 1):
        m.beam((side * 0.16, 2.52, 4.36), (side * 0.34, 2.35, 3.95), 0.09, "#e8c39a")


def bench():
    """The bench where the player plans the next work on the ship."""
    m = Mesh(240)
    m.box((0, 0.86, 0), (1.9, 0.1, 0.8), LIGHT_WOOD)
    for x in (-0.82, 0.82):
        for z in (-0.3, 0.3):
            m.box((x, 0.3, z), (0.1, 1.1, 0.1), DARK_WOOD)
    m.box((-0.15, 0.92, 0.05), (0.85, 0.02, 0.55), "#dfe8ea", (0, 8, 0))
    m.box((-0.15, 0.935, 0.05), (0.5, 0.015, 0.12), BLUE, (0, 8, 0))
    m.beam((0.5, 0.935, -0.2), (0.75, 0.935, 0.15), 0.05, WOOD)
    m.box((0.76, 0.955, 0.17), (0.22, 0.09, 0.09), IRON, (0, 35, 0))
    m.logs((0, 0, 0), 1.3, 90, 2)
    m.post((-0.85, 1.3, -0.3), (0.07, 0.9, 0.07), DARK_WOOD)
    lantern(m, (-0.85, 1.75, -0.3))
    return m


def hatch():
    """The hatch that leads down into the hold."""
    m = Mesh(245)
    for side in (-1, 1):
        m.box((side * 0.4, 0.06, 0), (0.08, 0.12, 0.88), DARK_WOOD)
        m.box((0, 0.06, side * 0.4), (0.72, 0.12, 0.08), DARK_WOOD)
    for i in range(4):
        m.box((-0.27 + i * 0.18, 0.09, 0), (0.16, 0.06, 0.72), WOOD, uneven=0.1)
    m.box((0, 0.13, -0.05), (0.7, 0.02, 0.07), IRON)
    m.post((0, 0.14, 0.2), (0.15, 0.03, 0.15), IRON, sides=8)
    return m


def fire_basket():
    m = Mesh(250)
    m.post((0, 0.6, 0), (0.16, 1.9, 0.16), DARK_WOOD)
    m.post((0, 1.62, 0), (0.42, 0.32, 0.42), IRON, sides=7, top=1.4)
    for i in range(3):
        m.post((0, 1.78, 0), (0.1, 0.5, 0.1), OLD_WOOD, (60, i * 60, 0))
    for x, z in ((0.24, 0.1), (-0.2, 0.16), (0, -0.26)):
        m.lump((x, 0.06, z), (0.34, 0.26, 0.3), STONE, 4)
    return m


def rail():
    """The rail around the deck, with a gap at the gangway. It also serves as a collider."""
    m = Mesh()
    for side in (-1, 1):
        for i in range(9):
            z0, z1 = -3.1 + i * 0.69, -3.1 + (i + 1) * 0.69
            if side < 0 or not -0.5 < z0 < 0.5:
                m.post((side * (wide_at(z0) - 0.05), DECK + 0.22, z0), (0.08, 0.5, 0.08), DARK_WOOD)
            if side < 0 or not -0.8 < (z0 + z1) / 2 < 0.8:
                m.beam((side * (wide_at(z0) - 0.05), DECK + 0.46, z0), (side * (wide_at(z1) - 0.05), DECK + 0.46, z1), 0.08, WOOD)
    return m


def hull_walls():
    """The collider of the hull and the deck, without corners where the player would get stuck."""
    m = Mesh(260)
    m.post((0, DECK / 2, 0), (3.3, DECK, 7.4), WOOD, sides=12)
    return m


def main():
    afloat = ship(11, afloat=True)
    afloat.put(cabin(11))
    meshes = {"Bench": bench(), "Hatch": hatch(), "FireBasket": fire_basket(), "Hull": hull_walls(), "Rail": rail(), "Wreck": wreck(),
              **{f"Cargo{level}": cargo(level) for level in (2, 3, 8, 9)},
              **{str(level): ship(level) for level in range(12)}, "Tent": tent(),
              **{f"Cabin{level}": cabin(level) for level in (1, 2, 3, 4, 5, 7)},
              **{f"CabinWalls{storeys}": cabin_walls(storeys) for storeys in (1, 2)}, "Afloat": afloat}
    for name, mesh in list(meshes.items()):
        if mesh.lit.parts:
            meshes[name + "Night"] = mesh.lit
    lines = ["// Made by tools/scenes/make_ship.py: change it there.", "{"]
    for name, mesh in meshes.items():
        lines.append(f'    "{name}": {{"type": "ShapeMesh", "parts": [')
        lines += ["        " + json.dumps(part) + "," for part in mesh.parts[:-1]] + ["        " + json.dumps(mesh.parts[-1])]
        lines.append("    ]}" + ("," if name != list(meshes)[-1] else ""))
    lines.append("}")
    (DATA / "village" / "Ship.json").write_text("\n".join(lines) + "\n")
    print(f"{len(meshes)} meshes, {sum(len(mesh.parts) for mesh in meshes.values())} shapes")


if __name__ == "__main__":
    main()
