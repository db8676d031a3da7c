#!/usr/bin/env python3
"""Puts the ship on the shore together, which becomes the player's home:  make_ship.py

Writes data/village/Ship.json: the wreck, and a mesh for each level. The bow looks to +z, the gangway leads to +x, and the
keel lies on height 0.
"""

import json

from ground import DATA
from make_houses import CREAM, DARK_WOOD, IRON, LAMPLIGHT, LIGHT_WOOD, OLD_WOOD, RED, ROPE, SHINGLE, STONE, THATCH, WOOD, Mesh, hull

BLUE, GOLD = "#3f6f8f", "#d9a93f"
DECK = 2.2


def wreck():
    m = Mesh(201)
    hull(m, 0.45)
    m.post((0.1, 2.1, 0.5), (0.24, 2.8, 0.24), OLD_WOOD, (0, 0, 14), sides=7, top=0.8)
    m.post((2.4, 0.25, 1.0), (0.22, 4.2, 0.22), OLD_WOOD, (86, 30, 0), sides=7, top=0.7)
    for i in range(9):
        m.box((m.chance.uniform(1.6, 3.4), 0.08, m.chance.uniform(-3, 3)), (0.25, 0.07, m.chance.uniform(0.7, 1.6)), OLD_WOOD,
              (0, m.chance.uniform(0, 180), 4), 0.15)
    m.box((-0.5, 1.5, 0.7), (1.7, 0.05, 1.5), "#d8ccb0", (24, 12, 20))
    return m


def mast(m, z, high, sail, furled=False):
    m.post((0, DECK + high / 2, z), (0.2, high, 0.2), WOOD, sides=7, top=0.65)
    for up, wide in ((0.9, 1.5), (0.36, 1.9)):
        m.beam((-wide, DECK + high * up, z + 0.12), (wide, DECK + high * up, z + 0.12), 0.1, DARK_WOOD)
    if furled:
        m.post((0, DECK + high * 0.9 - 0.15, z + 0.16), (0.26, 2.7, 0.26), sail, (0, 0, 90), sides=8)
    else:
        for i in range(6):  # it is full of wind
            t = (i + 0.5) / 6
            m.box((0, DECK + high * (0.36 + 0.54 * t), z + 0.22 + 1.3 * t * (1 - t)), (3.6 - 0.8 * t, high * 0.1, 0.05), sail,
                  (25 - 50 * t, 0, 0), 0.03)
    for side in (-1, 1):
        m.beam((side * 1.4, DECK + 0.2, z - 0.7), (0, DECK + high * 0.92, z), 0.035, ROPE)
        m.beam((side * 1.4, DECK + 0.2, z + 0.5), (0, DECK + high * 0.92, z), 0.035, ROPE)


def lantern(m, at):
    x, y, z = at
    m.box((x, y, z), (0.17, 0.24, 0.17), "#ffe2a0")
    m.lit.add("Box", at, (0.18, 0.22, 0.18), LAMPLIGHT)
    m.add("Cone", (x, y + 0.19, z), (0.3, 0.14, 0.3), DARK_WOOD, (0, 45, 0), sides=4)


def wide_at(z):
    return 1.55 * (1 - abs(z / 3.5) ** 2.4) + 0.12


def ship(level):
    m = Mesh(210 + level)
    hull(m, 1)
    for i in range(16):  # the deck
        z = -3.0 + i * 0.4
        m.box((0, DECK - 0.05, z), (2 * wide_at(z) - 0.1, 0.1, 0.38), LIGHT_WOOD if level > 1 else OLD_WOOD, uneven=0.1)
    # The gangway, with steps that hold one's feet.
    m.box((3.0, 1.02, 0), (4.15, 0.09, 0.95), WOOD, (0, 0, -31.5))
    for i in range(8):
        m.box((1.5 + i * 0.43, 1.99 - i * 0.264, 0), (0.07, 0.06, 0.95), DARK_WOOD, (0, 0, -31.5))
    m.post((1.7, DECK + 0.35, -0.62), (0.1, 0.9, 0.1), DARK_WOOD)
    lantern(m, (1.7, DECK + 0.92, -0.62))

    if level == 0:  # a tent of old sails
        m.beam((0, DECK + 1.5, -2.6), (0, DECK + 1.5, -0.7), 0.08, WOOD)
        for side in (-1, 1):
            m.box((side * 0.5, DECK + 0.78, -1.65), (0.05, 1.75, 1.9), "#d8ccb0", (0, 0, side * 33), 0.04)
        for z in (-2.6, -0.7):
            m.post((0, DECK + 0.75, z), (0.08, 1.5, 0.08), OLD_WOOD)
    else:  # a cabin, which grows
        cabin = Mesh(220 + level)
        walls, roof = ((OLD_WOOD, THATCH), (LIGHT_WOOD, THATCH), (LIGHT_WOOD, SHINGLE), (CREAM, SHINGLE), (CREAM, BLUE))[level - 1]
        high = cabin.body(1.9, 1.9, 1.35, walls, planks=level < 4, plinth=0.1)
        cabin.parts.pop(0)  # it needs no ground
        if level > 3:
            high = cabin.body(1.7, 1.6, 1.05, walls, plinth=0, at=(0, high, 0))
            for side in (-1, 1):
                cabin.window((side * 0.86, high - 0.5, 0), side * 90, (0.5, 0.5), RED)
        cabin.roof((0, high, 0), 1.9 if level < 4 else 1.7, 1.9 if level < 4 else 1.6, 0.75, roof, walls, rows=3, over=0.22, thick=0.07)
        cabin.door((0.3, 0.1, 0.96), 0.6, 1.15, BLUE if level > 2 else WOOD)
        cabin.parts.pop()  # its step
        cabin.window((-0.5, 0.9, 0.96), 0, (0.36, 0.42), flowers=level > 2)
        cabin.window((0, 0.85, -0.96), 180, (0.7, 0.42))
        if level > 1:
            cabin.chimney((-0.55, high - 0.1, -0.5), 0.95, 0.3)
        m.put(cabin, (0, DECK - 0.05, -1.75))
        m.barrel((-0.85, DECK, 0.3), 0.5)
    if level > 1:  # a rail, but for the gangway
        for side in (-1, 1):
            for i in range(9):
                z0, z1 = -3.1 + i * 0.69, -3.1 + (i + 1) * 0.69
                m.post((side * (wide_at(z0) - 0.05), DECK + 0.22, z0), (0.08, 0.5, 0.08), DARK_WOOD)
                if side < 0 or not -1.0 < (z0 + z1) / 2 < 0.6:
                    m.beam((side * (wide_at(z0) - 0.05), DECK + 0.46, z0), (side * (wide_at(z1) - 0.05), DECK + 0.46, z1), 0.08, WOOD)
    if level > 1:
        mast(m, 1.2, (4.2, 4.6, 5.4, 6.2)[level - 2], "#efe6cf" if level < 5 else "#f6efdc", furled=level == 2)
        m.beam((0, DECK, 3.0), (0, DECK + 0.9, 5.0), 0.16, WOOD)
    if level > 2:
        m.crate((0.7, DECK, 2.1), 0.45, 20)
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
                m.beam((side * (wide_at(z0) * 0.97 + 0.12), 2.16, z0), (side * (wide_at(z1) * 0.97 + 0.12), 2.16, z1), 0.12, GOLD)
        m.box((0.5, DECK + 6.1, 1.2), (1.1, 0.6, 0.04), BLUE)
        m.add("Lump", (0, DECK + 0.75, 4.7), (0.4, 0.5, 0.5), GOLD, seed=3, rough=0.2)
    return m


def bench():
    """Where one plans the next work on the ship."""
    m = Mesh(240)
    m.box((0, 0.86, 0), (1.9, 0.1, 0.8), LIGHT_WOOD)
    for x in (-0.82, 0.82):
        for z in (-0.3, 0.3):
            m.box((x, 0.3, z), (0.1, 1.1, 0.1), DARK_WOOD)
    m.box((-0.15, 0.92, 0.05), (0.85, 0.02, 0.55), "#dfe8ea", (0, 8, 0))
    m.box((-0.15, 0.935, 0.05), (0.5, 0.015, 0.12), BLUE, (0, 8, 0))
    m.beam((0.5, 0.95, -0.2), (0.75, 0.95, 0.15), 0.05, WOOD)
    m.box((0.76, 0.97, 0.17), (0.22, 0.09, 0.09), IRON, (0, 35, 0))
    m.logs((0, 0, 0), 1.3, 90, 2)
    m.post((-0.85, 1.3, -0.3), (0.07, 0.9, 0.07), DARK_WOOD)
    lantern(m, (-0.85, 1.75, -0.3))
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


def hull_walls():
    """What one walks against, and its deck: without a corner where one would be held."""
    m = Mesh(260)
    m.post((0, DECK / 2, 0), (3.3, DECK, 7.4), WOOD, sides=12)
    return m


def main():
    meshes = {"Bench": bench(), "FireBasket": fire_basket(), "Hull": hull_walls(), "Wreck": wreck(), **{str(level): ship(level) for level in range(6)}}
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
