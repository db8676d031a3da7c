"""Low-polygon skins for the joints of figures. x is the figure's right, y up, z ahead; all in metres from the joint."""

import math


def shade(color, amount):
    """The colour, lighter for amounts above 0, darker below."""
    parts = [int(color[i:i + 2], 16) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(min(max(part * (1 + amount), 0), 255)):02x}" for part in parts)


def ring(y, wide, front, back=None, x=0.0, z=0.0, square=2.0):
    """An outline at one height: its reach to each side, ahead and back. `square`: 2 is an ellipse, more is boxier."""
    return y, wide, front, front if back is None else back, x, z, square


def unit(v):
    length = math.sqrt(sum(a * a for a in v)) or 1
    return [a / length for a in v]


def cross(a, b):
    return [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]]


class Skin:

    def __init__(self):
        self.faces = []  # (colour, corners); clockwise from outside

    def face(self, color, *corners):
        self.faces.append((color, corners))

    def loft(self, rings, color, sides=8, turn=0.5, ends=(True, True), thick=0.0, lining=None):
        """A skin over rings, from the lowest up. `color` may be a function of the angle (0: ahead, 90: right) and the
        row; None leaves a hole. `turn`: by how many sides the corners are turned; at 0.5 a facet faces ahead. `thick`
        gives the skin edges, and `lining` is the colour of its inside."""

        def corner(i, at):
            y, wide, front, back, x, z, square = at
            a = 2 * math.pi * (i + turn) / sides
            sine, cosine = (math.copysign(abs(v)**(2 / square), v) for v in (math.sin(a), math.cos(a)))
            return x + wide * sine, y, z + (front if cosine > 0 else back) * cosine

        def inside(point, at):
            away = math.hypot(point[0] - at[4], point[2] - at[5])
            share = max(1 - thick / away, 0) if away > 1e-6 else 0
            return at[4] + (point[0] - at[4]) * share, point[1], at[5] + (point[2] - at[5]) * share

        paint = color if callable(color) else lambda angle, row: color
        net = [[corner(i, at) for i in range(sides)] for at in rings]
        inner = [[inside(point, at) for point in row] for row, at in zip(net, rings)]
        colors = {}
        for row in range(len(rings) - 1):
            for i in range(sides):
                angle = (360 * (i + 0.5 + turn) / sides + 180) % 360 - 180
                if found := paint(angle, row):
                    colors[row, i] = found
        for (row, i), found in colors.items():
            k = (i + 1) % sides
            low, high = net[row], net[row + 1]
            self.face(found, low[i], low[k], high[k], high[i])
            if lining:
                self.face(lining, inner[row][k], inner[row][i], inner[row + 1][i], inner[row + 1][k])
            if not thick:
                continue
            if (row, (i - 1) % sides) not in colors:
                self.face(found, inner[row][i], low[i], high[i], inner[row + 1][i])
            if (row, k) not in colors:
                self.face(found, low[k], inner[row][k], inner[row + 1][k], high[k])
            if (row - 1, i) not in colors and not (row == 0 and ends[0]):
                self.face(found, inner[row][i], inner[row][k], low[k], low[i])
            if (row + 1, i) not in colors and not (row == len(rings) - 2 and ends[1]):
                self.face(found, high[i], high[k], inner[row + 1][k], inner[row + 1][i])
        for end, row, points in ((0, 0, net[0][::-1]), (1, len(rings) - 2, net[-1])):
            if ends[end] and len(set(points)) > 2:
                self.face(colors.get((row, 0)) or next(iter(colors.values())), *points)
        return self

    def tube(self, path, color, sides=4, out=(0, 0, 1), tip=False, turn=0.5):
        """A skin along a path of (x, y, z, half width, half thickness), flat towards `out`. A `tip` ends it in a point.
        `color` may be a function of the row and of the angle from `out`."""
        rows = []
        for i, (x, y, z, wide, thick) in enumerate(path):
            before, after = path[max(i - 1, 0)], path[min(i + 1, len(path) - 1)]
            along = unit([b - a for a, b in zip(before[:3], after[:3])])
            side = unit(cross(along, out))
            ahead = cross(side, along)
            if tip and i == len(path) - 1:
                rows.append([(x, y, z)] * sides)
                continue
            row = []
            for k in range(sides):
                a = 2 * math.pi * (k + turn) / sides
                row.append(
                    tuple(p + side[n] * wide * math.sin(a) + ahead[n] * thick * math.cos(a)
                          for n, p in enumerate((x, y, z))))
            rows.append(row)
        paint = color if callable(color) else lambda row, angle: color
        for row, (low, high) in enumerate(zip(rows, rows[1:])):
            for i in range(sides):
                k = (i + 1) % sides
                self.face(paint(row, (360 * (i + 0.5 + turn) / sides + 180) % 360 - 180), low[i], low[k], high[k],
                          high[i])
        self.face(paint(0, 0), *rows[0][::-1])
        if not tip:
            self.face(paint(len(rows) - 2, 0), *rows[-1])
        return self

    def bent(self, move):
        """Moves every point by a function."""
        self.faces = [(color, tuple(move(*point) for point in corners)) for color, corners in self.faces]
        return self

    def block(self, at, size, color, turn=(0, 0, 0), top=1.0, deep=None):
        """A box around `at`; its upper end is `top` times as wide, and `deep` times as deep."""
        x, y, z = (v / 2 for v in size)
        part = Skin()
        part.loft([ring(-y, x, z, square=200),
                   ring(y, x * top, z * (top if deep is None else deep), square=200)], color, 4)
        return self.put(part, at, turn)

    def put(self, other, at=(0, 0, 0), turn=(0, 0, 0), size=1.0):
        """Adds another skin, turned (degrees: about y after x after z) and moved."""
        sizes = size if isinstance(size, tuple) else (size, ) * 3
        rx, ry, rz = (math.radians(v) for v in turn)

        def moved(point):
            x, y, z = (v * s for v, s in zip(point, sizes))
            x, y = x * math.cos(rz) - y * math.sin(rz), x * math.sin(rz) + y * math.cos(rz)
            y, z = y * math.cos(rx) - z * math.sin(rx), y * math.sin(rx) + z * math.cos(rx)
            x, z = x * math.cos(ry) + z * math.sin(ry), z * math.cos(ry) - x * math.sin(ry)
            return x + at[0], y + at[1], z + at[2]

        flips = sizes[0] * sizes[1] * sizes[2] < 0
        for color, corners in other.faces:
            corners = [moved(point) for point in corners]
            self.faces.append((color, tuple(corners[::-1] if flips else corners)))
        return self

    def mirrored(self):
        return Skin().put(self, size=(-1, 1, 1))

    def both(self, part):
        """Adds a part of the right side, and its mirror image on the left."""
        return self.put(part).put(part.mirrored())

    def data(self):
        """The points in millimetres, and for each colour its facets: three corners each."""
        points, places, patches = [], {}, {}
        for color, corners in self.faces:
            rounded = [tuple(round(v * 1000) for v in corner) for corner in corners]
            numbers = []
            for at in rounded:
                # Facets of different colours can't share corners.
                if (at, color) not in places:
                    places[at, color] = len(points)
                    points.append(at)
                numbers.append(places[at, color])
            for b, c in zip(numbers[1:], numbers[2:]):
                if len({numbers[0], b, c}) == 3:
                    patches.setdefault(color, []).append((numbers[0], b, c))
        return points, patches
