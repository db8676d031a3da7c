"""Draws skins as an icon: flat polygons, the farthest first."""

import math

from sculpt import cross, unit

SUN = unit((-0.45, 0.55, 0.70))


def lit(color, normal):
    """The colour as the game shows it in the sun: light is added up in squares."""
    parts = [int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)]
    sun, up = max(sum(a * b for a, b in zip(normal, SUN)), 0), normal[1] * 0.5 + 0.5
    light = [
        below * below * (1 - up) + above * above * up + warm * warm * sun
        for below, above, warm in zip((0.42, 0.38, 0.34), (0.60, 0.64, 0.72), (1.0, 0.94, 0.82))
    ]
    return "#" + "".join(f"{min(round(255 * part * math.sqrt(shine)), 255):02x}" for part, shine in zip(parts, light))


def portrait(parts, turn=-24, middle=(0.0, 0.10), high=0.5, dots=256):
    """The shapes of an icon. `parts`: skins and their places; `middle`: the point shown in the middle of the icon."""
    a = math.radians(turn)
    facets = []
    for skin, at in parts:
        for color, corners in skin.faces:
            seen = []
            for corner in corners:
                x, y, z = (p + q for p, q in zip(corner, at))
                seen.append((x * math.cos(a) + z * math.sin(a), y, z * math.cos(a) - x * math.sin(a)))
            for b, c in zip(seen[1:], seen[2:]):
                normal = unit(cross([q - p for p, q in zip(seen[0], b)], [q - p for p, q in zip(seen[0], c)]))
                if normal[2] > 0.001:
                    # The figure's right side appears on the left of the picture.
                    flat = [(0.5 - (x - middle[0]) / high, 0.5 - (y - middle[1]) / high, z)
                            for x, y, z in (seen[0], b, c)]
                    facets.append((flat, lit(color, normal)))
    # Hidden facets are left out, and each facet is drawn after those that it covers.
    places = {}
    for number, (flat, _) in enumerate(facets):
        (ax, ay, az), (bx, by, bz), (cx, cy, cz) = flat
        area = (by - cy) * (ax - cx) + (cx - bx) * (ay - cy)
        if abs(area) < 1e-9:
            continue
        rows, columns = ([max(int(min(v) * dots), 0), min(int(max(v) * dots) + 1, dots)]
                         for v in ((ay, by, cy), (ax, bx, cx)))
        for row in range(*rows):
            for column in range(*columns):
                x, y = (column + 0.5) / dots, (row + 0.5) / dots
                u = ((by - cy) * (x - cx) + (cx - bx) * (y - cy)) / area
                v = ((cy - ay) * (x - cx) + (ax - cx) * (y - cy)) / area
                if u >= 0 and v >= 0 and u + v <= 1:
                    places.setdefault((row, column), []).append((u * az + v * bz + (1 - u - v) * cz, number))
    seen = {max(found)[1] for found in places.values()}
    before = {number: set() for number in seen}
    for found in places.values():
        nearest = max(found)[1]
        before[nearest] |= {number for _, number in found if number in seen and number != nearest}

    def depth(i):
        (_, _, a), (_, _, b), (_, _, c) = facets[i][0]
        return a + b + c  # sum() rounds otherwise from Python 3.12 on

    left = sorted(seen, key=depth)
    shapes, drawn = [], set()
    while left:
        number = next((i for i in left if before[i] <= drawn), left[0])
        left.remove(number)
        drawn.add(number)
        flat, color = facets[number]
        x, y = (sum(point[i] for point in flat) / 3 for i in (0, 1))
        grown = []  # grown a little, so that no gaps show between neighbours
        for px, py, _ in flat:
            away = math.hypot(px - x, py - y) or 1
            grown.append(f"{px + (px - x) / away * 0.007:.3f},{py + (py - y) / away * 0.007:.3f}".replace("0.", "."))
        shapes.append(f"polygon {color} " + " ".join(grown))
    return shapes
