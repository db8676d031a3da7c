"""The maps of a terrain: grey heights and painted surfaces, both PNG, and the asset that joins them."""

import json
import math
import re
import struct
import zlib
from pathlib import Path

DATA = Path(__file__).resolve().parents[2] / "data"
FOOT = -8  # the height of the terrains' lowest point, in metres above the sea


def read_json(path):
    """Reads a data file: JSON with comments."""
    text = re.sub(r'("(?:\\.|[^"\\])*")|//[^\n]*', lambda found: found[1] or "", path.read_text())
    return json.loads(text)


def write_png(path, rows, depth, channels):
    """Writes rows of whole numbers, the northernmost first; depth is 8 or 16 bits."""
    kind = "H" if depth == 16 else "B"
    lines = b"".join(b"\0" + struct.pack(">%d%s" % (len(row), kind), *row) for row in rows)
    def chunk(name, content):
        body = name + content
        return struct.pack(">I", len(content)) + body + struct.pack(">I", zlib.crc32(body))
    header = struct.pack(">IIBBBBB", len(rows[0]) // channels, len(rows), depth, 0 if channels == 1 else 2, 0, 0, 0)
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", zlib.compress(lines, 9))
                     + chunk(b"IEND", b""))


def read_png(path):
    """The pixels of a picture as rows of tuples, each number 0..1. Doesn't read interlaced pictures or palettes."""
    content = path.read_bytes()
    at, packed, header = 8, b"", None
    while at < len(content):
        length, name = struct.unpack(">I4s", content[at:at + 8])
        body = content[at + 8:at + 8 + length]
        if name == b"IHDR":
            header = struct.unpack(">IIBBBBB", body)
        elif name == b"IDAT":
            packed += body
        at += 12 + length
    width, height, depth, color, _, _, interlaced = header
    channels = {0: 1, 2: 3, 4: 2, 6: 4}.get(color)
    if channels is None or depth < 8 or interlaced:
        raise SystemExit(f"{path}: save it without a palette, not interlaced, with 8 or 16 bits")
    step = channels * depth // 8
    lines, before, rows = zlib.decompress(packed), bytearray(width * step), []
    for row in range(height):
        start = row * (width * step + 1)
        kind, line = lines[start], bytearray(lines[start + 1:start + 1 + width * step])
        for i in range(len(line)):
            left, up, corner = line[i - step] if i >= step else 0, before[i], before[i - step] if i >= step else 0
            if kind == 1:
                line[i] = (line[i] + left) & 255
            elif kind == 2:
                line[i] = (line[i] + up) & 255
            elif kind == 3:
                line[i] = (line[i] + (left + up) // 2) & 255
            elif kind == 4:
                guess = left + up - corner
                nearest = min((abs(guess - left), 0, left), (abs(guess - up), 1, up), (abs(guess - corner), 2, corner))
                line[i] = (line[i] + nearest[2]) & 255
        before = line
        top = 2 ** depth - 1
        values = struct.unpack(">%d%s" % (width * channels, "H" if depth == 16 else "B"), bytes(line))
        rows.append([tuple(v / top for v in values[i:i + channels]) for i in range(0, len(values), channels)])
    return rows


class Ground:
    """A finished terrain of the game's data; its middle is at x = z = 0, the sea at height 0."""

    def __init__(self, name):
        asset = read_json(DATA / "terrain" / f"{name}Ground.json")
        self.width, self.top, _ = asset["size"]
        self.surfaces = [tuple(int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)) for color in asset["surfaces"]]
        self.heights = read_png(DATA / asset["heightMap"])[::-1]
        self.paint = read_png(DATA / asset["paint"])[::-1]
        self.last = len(self.heights) - 1

    def _grid(self, x, z):
        scale = self.last / self.width
        clamp = lambda value: min(max((value + self.width / 2) * scale, 0), self.last - 1e-6)
        return clamp(x), clamp(z)

    def height(self, x, z):
        u, v = self._grid(x, z)
        column, row = int(u), int(v)
        a, b = u - column, v - row
        at = lambda dx, dz: self.heights[row + dz][column + dx][0]
        if a + b <= 1:  # the same two triangles as in the game
            share = at(0, 0) + a * (at(1, 0) - at(0, 0)) + b * (at(0, 1) - at(0, 0))
        else:
            share = at(1, 1) + (1 - a) * (at(0, 1) - at(1, 1)) + (1 - b) * (at(1, 0) - at(1, 1))
        return FOOT + share * self.top

    def steepness(self, x, z, reach=1.0):
        """The slope in degrees."""
        across = self.height(x + reach, z) - self.height(x - reach, z)
        along = self.height(x, z + reach) - self.height(x, z - reach)
        return math.degrees(math.atan(math.hypot(across, along) / (2 * reach)))

    def surface(self, x, z):
        u, v = self._grid(x, z)
        dot = self.paint[round(v)][round(u)]
        return min(range(len(self.surfaces)),
                   key=lambda i: sum((a - b) ** 2 for a, b in zip(dot, self.surfaces[i])))


def noise(x, y, seed=0):
    """Smooth random hills between -1 and 1, one metre wide."""
    column, row = math.floor(x), math.floor(y)
    a, b = x - column, y - row

    def slope(i, j, dx, dy):
        mixed = (i * 374761393 + j * 668265263 + seed * 974634777) & 0xffffffff
        mixed = ((mixed ^ (mixed >> 13)) * 1274126177) & 0xffffffff
        angle = (mixed ^ (mixed >> 16)) / 0xffffffff * 2 * math.pi
        return math.cos(angle) * dx + math.sin(angle) * dy

    ease = lambda t: t * t * t * (t * (t * 6 - 15) + 10)
    low = slope(column, row, a, b) * (1 - ease(a)) + slope(column + 1, row, a - 1, b) * ease(a)
    high = slope(column, row + 1, a, b - 1) * (1 - ease(a)) + slope(column + 1, row + 1, a - 1, b - 1) * ease(a)
    return (low * (1 - ease(b)) + high * ease(b)) * 1.41


def smooth(start, end, value):
    """0 before the start, 1 after the end, with a smooth rise in between."""
    share = min(max((value - start) / (end - start), 0), 1)
    return share * share * (3 - 2 * share)
