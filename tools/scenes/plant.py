#!/usr/bin/env python3
"""Plants a scene, or puts what stands in it back on the ground:

    plant.py MainIsland            plants anew what MainIsland.plants.json asks for
    plant.py MainIsland --settle   moves nothing sideways; for after its ground was painted or reshaped
    plant.py MainIsland --at 12 -40   tells the height of the ground there

Only the lines between "// planted" or "// placed" and "// end" in data/scenes/MainIsland.json are touched; each holds one
thing. Planting replaces the first kind; settling sets the heights in both.
"""

import hashlib
import json
import math
import random
import re
import sys
from pathlib import Path

from ground import DATA, Ground, read_json

KINDS = ["seabed", "sand", "dry", "meadow", "woods", "rock", "path", "paving"]


def near(places, x, z, reach):
    """Those in a grid of 8 m squares that may be within reach."""
    squares = int(reach // 8) + 1
    for column in range(int(x // 8) - squares, int(x // 8) + squares + 1):
        for row in range(int(z // 8) - squares, int(z // 8) + squares + 1):
            yield from places.get((column, row), ())


def near_path(ground, x, z, reach):
    steps = [(0, 0)] + [(reach * math.cos(a * math.pi / 4), reach * math.sin(a * math.pi / 4)) for a in range(8)]
    return any(KINDS[ground.surface(x + dx, z + dz)] in ("path", "paving") for dx, dz in steps)


def grow(scene, plants, ground, chance, taken, clearings, count_of):
    """The lines of one kind of plant."""
    names = plants["templates"]
    low, high = plants.get("height", [1, 99])
    small, large = plants.get("size", [0.85, 1.2])
    half, room, lean = ground.width / 2, plants.get("room", 1.5), plants.get("lean", 3)
    center_x, center_z, radius = plants.get("within", [0, 0, half * 1.5])
    lines, tries = [], 0
    while len(lines) < plants["count"] and tries < plants["count"] * 80:
        tries += 1
        x = center_x + chance.uniform(-1, 1) * min(radius, half)
        z = center_z + chance.uniform(-1, 1) * min(radius, half)
        if max(abs(x), abs(z)) > half - 3 or math.dist((x, z), (center_x, center_z)) > radius:
            continue
        height = ground.height(x, z)
        if not low <= height <= high or KINDS[ground.surface(x, z)] not in plants["on"]:
            continue
        steep = ground.steepness(x, z)
        if not plants.get("flattest", 0) <= steep <= plants.get("steepest", 28):
            continue
        if near_path(ground, x, z, plants.get("fromPath", 1.5)):
            continue
        if any(math.dist((x, z), place[:2]) < place[2] + min(room, 2) for place in clearings):
            continue
        if any(math.dist((x, z), place[:2]) < room + place[2] for place in near(taken, x, z, room + 4)):
            continue
        taken.setdefault((int(x // 8), int(z // 8)), []).append((x, z, room))
        name = chance.choice(names)
        count_of[name] = count_of.get(name, 0) + 1
        size = chance.uniform(small, large)
        line = {
            "template": name, "name": f"{name} {count_of[name]}",
            "position": [round(x, 2), round(height - plants.get("sink", 0.05) * size, 2), round(z, 2)],
            "rotation": [round(chance.uniform(-lean, lean), 1), round(chance.uniform(0, 360)), 0],
            "scale": [round(size, 2), round(size * chance.uniform(0.92, 1.1), 2), round(size, 2)],
        }
        if "record" in plants:  # its place tells its id, so that saves still know it when others are planted
            place = f"{scene} {name} {line['position'][0]} {line['position'][2]}"
            line[plants["record"]] = {"_data": {"_uuid": hashlib.md5(place.encode()).hexdigest()}}
        lines.append(json.dumps(line))
    if len(lines) < plants["count"]:
        print(f"room for only {len(lines)} of {plants['count']} {'/'.join(names)}")
    return lines


def settle(line, ground, sinks):
    """The line with its thing at the height of the ground."""
    found = re.search(r'"position": \[([-\d.]+), ([-\d.]+), ([-\d.]+)\]', line)
    if not found:
        return line
    x, z = float(found[1]), float(found[3])
    name = re.search(r'"template": "(\w+)"', line)
    size = re.search(r'"scale": \[([\d.]+)', line)
    sink = sinks.get(name[1], 0) * (float(size[1]) if size else 1) if name else 0
    height = round(ground.height(x, z) - sink, 2)
    return line[:found.start()] + f'"position": [{found[1]}, {height}, {found[3]}]' + line[found.end():]


def main(name, *options):
    ground = Ground(name)
    if options[:1] == ("--at",):
        x, z = map(float, options[1:3])
        return print(f"{ground.height(x, z):.2f}")
    plan = read_json(Path(__file__).with_name(f"{name}.plants.json"))
    sinks = {template: plants.get("sink", 0.05) for plants in plan["plants"] for template in plants["templates"]}
    file = DATA / "scenes" / f"{name}.json"
    if not file.exists():  # a place within another, as a template
        file = next((DATA / "templates").rglob(f"{name}.json"))
    lines, result, block = file.read_text().splitlines(), [], None
    for line in lines:
        mark = re.fullmatch(r"\s*// (planted|placed|end)\b.*", line)
        if mark and mark[1] == "end" and block == "planted" and not options:
            chance, taken, count_of = random.Random(plan.get("seed", 1)), {}, {}
            grown = [new for plants in plan["plants"]
                     for new in grow(name, plants, ground, chance, taken, plan["clearings"], count_of)]
            result += [" " * 8 + new + "," for new in grown[:-1]] + [" " * 8 + grown[-1]]
            print(f"planted {len(grown)}")
        if mark:
            block = None if mark[1] == "end" else mark[1]
            indent = line[:line.index("//")]
        elif block == "planted" and not options:
            continue
        elif block and line.startswith(indent + "{"):  # what stands in or on something goes with it
            line = settle(line, ground, sinks)
        result.append(line)
    file.write_text("\n".join(result) + "\n")


if __name__ == "__main__":
    if len(sys.argv) < 2:
        raise SystemExit(__doc__)
    main(*sys.argv[1:])
