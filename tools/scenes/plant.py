#!/usr/bin/env python3
"""Plants a scene, or puts its objects back on the ground:

    plant.py MainIsland               adds the plants that MainIsland.plants.json asks for and that are missing
    plant.py MainIsland --settle      only sets heights; for use after the ground was painted or reshaped
    plant.py MainIsland --at 12 -40   prints the height of the ground there

Only the lines between "// planted" or "// placed" and "// end" in data/scenes/MainIsland.json change; each holds one
object. Planting keeps existing plants where their kind may grow; settling sets the heights in both kinds of blocks.
"""

import hashlib
import itertools
import json
import math
import random
import re
import sys
from pathlib import Path

from ground import DATA, Ground, read_json

KINDS = ["seabed", "sand", "dry", "meadow", "woods", "rock", "path", "paving"]


def near(places, x, z, reach):
    """The plants that may be within reach, from a grid of 8 m squares."""
    squares = int(reach // 8) + 1
    for column in range(int(x // 8) - squares, int(x // 8) + squares + 1):
        for row in range(int(z // 8) - squares, int(z // 8) + squares + 1):
            yield from places.get((column, row), ())


def near_path(ground, x, z, reach):
    steps = [(0, 0)] + [(reach * math.cos(a * math.pi / 4), reach * math.sin(a * math.pi / 4)) for a in range(8)]
    return any(KINDS[ground.surface(x + dx, z + dz)] in ("path", "paving") for dx, dz in steps)


def suits(plants, ground, clearings, x, z, slack=0):
    """Whether a plant of this kind may stand there, other plants aside. Existing plants are judged with some slack."""
    half = ground.width / 2
    center_x, center_z, radius = plants.get("within", [0, 0, half * 1.5])
    if max(abs(x), abs(z)) > half - 3 or math.dist((x, z), (center_x, center_z)) > radius + slack:
        return False
    low, high = plants.get("height", [1, 99])
    if not low - slack <= ground.height(x, z) <= high + slack:
        return False
    room = min(plants.get("room", 1.5), 2) * (1 - slack)
    if any(math.dist((x, z), place[:2]) < place[2] + room for place in clearings):
        return False
    return slack > 0 or (
        KINDS[ground.surface(x, z)] in plants["on"]
        and plants.get("flattest", 0) <= ground.steepness(x, z) <= plants.get("steepest", 28)
        and not near_path(ground, x, z, plants.get("fromPath", 1.5)))


def keep(lines, plan, ground):
    """The existing plants that fit the plan, with their lines unchanged, and the number of each kind."""
    kept, counts = {}, [0] * len(plan["plants"])
    for slack in (0, 1):
        for number, line in enumerate(lines):
            thing = json.loads(line.strip().rstrip(","))
            x, _, z = thing["position"]
            for i, plants in enumerate(plan["plants"]):
                if (number not in kept and thing["template"] in plants["templates"] and counts[i] < plants["count"]
                        and suits(plants, ground, plan["clearings"], x, z, slack)):
                    counts[i] += 1
                    kept[number] = thing, plants.get("room", 1.5), line.strip().rstrip(",")
    return [kept[number] for number in sorted(kept)], counts


def grow(scene, plants, missing, ground, chance, taken, clearings, names):
    """The lines of new plants of one kind, as many as are missing."""
    small, large = plants.get("size", [0.85, 1.2])
    half, room, lean = ground.width / 2, plants.get("room", 1.5), plants.get("lean", 3)
    center_x, center_z, radius = plants.get("within", [0, 0, half * 1.5])
    reach = min(radius, half)
    lines = []
    # Always tries the same places in the same order, so that a refused place is refused again.
    places = [(round(center_x + chance.uniform(-1, 1) * reach, 2), round(center_z + chance.uniform(-1, 1) * reach, 2))
              for _ in range(plants["count"] * 80 if missing else 0)]
    for x, z in places:
        if len(lines) == missing:
            break
        if any(math.dist((x, z), place[:2]) < room + place[2] for place in near(taken, x, z, room + 4)):
            continue
        if not suits(plants, ground, clearings, x, z):
            continue
        taken.setdefault((int(x // 8), int(z // 8)), []).append((x, z, room))
        template = chance.choice(plants["templates"])
        number = next(n for n in itertools.count(1) if f"{template} {n}" not in names)
        names.add(f"{template} {number}")
        size = chance.uniform(small, large)
        line = {
            "template": template, "name": f"{template} {number}",
            "position": [x, round(ground.height(x, z) - plants.get("sink", 0.05) * size, 2), z],
            "rotation": [round(chance.uniform(-lean, lean), 1), round(chance.uniform(0, 360)), 0],
            "scale": [round(size, 2), round(size * chance.uniform(0.92, 1.1), 2), round(size, 2)],
        }
        if "record" in plants:  # the id follows from its place
            place = f"{scene} {template} {x} {z}"
            line[plants["record"]] = {"_data": {"_uuid": hashlib.md5(place.encode()).hexdigest()}}
        lines.append(json.dumps(line))
    if len(lines) < missing:
        print(f"no room for {missing - len(lines)} of {plants['count']} {'/'.join(plants['templates'])}")
    return lines


def plant(scene, old, plan, ground):
    """All lines of a planted block: the existing ones that may stay, then new ones."""
    kept, counts = keep(old, plan, ground)
    taken, names = {}, {thing["name"] for thing, _, _ in kept}
    for thing, room, _ in kept:
        x, _, z = thing["position"]
        taken.setdefault((int(x // 8), int(z // 8)), []).append((x, z, room))
    grown = [line for i, plants in enumerate(plan["plants"])
             for line in grow(scene, plants, plants["count"] - counts[i], ground,
                              random.Random(f"{plan.get('seed', 1)} {i}"), taken, plan["clearings"], names)]
    print(f"kept {len(kept)} of {len(old)}, planted {len(grown)}")
    return [line for _, _, line in kept] + grown


def settle(line, ground, sinks):
    """The line, with its object moved to the height of the ground."""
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
    if not file.exists():  # a place inside another scene, stored as a template
        file = next((DATA / "templates").rglob(f"{name}.json"))
    lines, result, old, block = file.read_text().splitlines(), [], [], None
    for line in lines:
        mark = re.fullmatch(r"\s*// (planted|placed|end)\b.*", line)
        if mark and mark[1] == "end" and block == "planted" and not options:
            planted = plant(name, old, plan, ground)
            result += [" " * 8 + new + "," for new in planted[:-1]] + [" " * 8 + planted[-1]]
        if mark:
            block = None if mark[1] == "end" else mark[1]
            indent = line[:line.index("//")]
        elif block == "planted" and not options:
            old += [line] if line.strip() else []
            continue
        elif block and options and line.startswith(indent + "{"):  # a top-level object; its children move with it
            line = settle(line, ground, sinks)
        result.append(line)
    file.write_text("\n".join(result) + "\n")


if __name__ == "__main__":
    if len(sys.argv) < 2:
        raise SystemExit(__doc__)
    main(*sys.argv[1:])
