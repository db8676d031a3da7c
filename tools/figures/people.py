"""Bodies, faces and clothes of two-legged figures, joint by joint."""

import math

from sculpt import Skin, ring, shade

WHITE = "#ffffff"  # takes the colour of the figure that wears it
DARK = "#2b2320"

# ---- Heads ----


def head(skin, wide=1.0, jaw=1.0, nose=1.0, brow=DARK, mouth=None, eyes="#2c211c", frown=-0.3, ears=True):
    """A face without hair. `wide` and `jaw` shape it; `frown` pulls the inner ends of the brows down."""
    m = Skin()
    m.loft([ring(-0.09, 0.056, 0.05, 0.058, z=-0.018),
            ring(0.05, 0.053, 0.05, 0.055, z=-0.012)], shade(skin, -0.08), 8, ends=(False, False))
    j = jaw
    m.loft([
        ring(-0.004, 0.034 * j, 0.052, 0.02, z=0.036),
        ring(0.014, 0.055 * j, 0.078, 0.05, z=0.022),
        ring(0.050, 0.078 * (0.5 + j / 2) * wide, 0.093, 0.08, z=0.012),
        ring(0.092, 0.093 * wide, 0.097, 0.094, z=0.008),
        ring(0.128, 0.097 * wide, 0.092, 0.106, z=0.006),
        ring(0.150, 0.098 * wide, 0.104, 0.110, z=0.004),
        ring(0.200, 0.097 * wide, 0.100, 0.114, z=0.002),
        ring(0.248, 0.081 * wide, 0.078, 0.097),
        ring(0.280, 0.048 * wide, 0.043, 0.058),
    ], skin, 12)
    # the nose: a wedge
    n, w = 0.026 * nose, 0.0145 * (0.6 + 0.4 * nose)
    top, tip, under = (0, 0.148, 0.103), (0, 0.094, 0.104 + n), (0, 0.078, 0.100)
    left, right = (-w, 0.084, 0.098), (w, 0.084, 0.098)
    light = shade(skin, 0.04)
    m.face(light, top, left, tip)
    m.face(light, top, tip, right)
    m.face(shade(skin, -0.12), tip, left, under)
    m.face(shade(skin, -0.12), tip, under, right)
    eye = Skin()
    eye.block((0.041 * wide, 0.124, 0.0885), (0.034, 0.021, 0.012), "#f3ece0", (0, 24, 0))
    eye.block((0.0400 * wide, 0.124, 0.0910), (0.0175, 0.022, 0.010), eyes, (0, 20, 0))
    eye.block((0.042 * wide, 0.149 - 0.003 * frown, 0.0975), (0.044, 0.0115, 0.016), brow, (0, 22, 10 * frown))
    if ears:
        eye.loft([
            ring(0.092, 0.008, 0.010, x=0.096 * wide, z=-0.004),
            ring(0.118, 0.016, 0.018, x=0.101 * wide, z=-0.006),
            ring(0.142, 0.011, 0.016, x=0.103 * wide, z=-0.010)
        ], shade(skin, -0.04), 5)
    m.both(eye)
    m.both(Skin().block((0.010, 0.046, 0.1035), (0.022, 0.0075, 0.006), mouth or shade(skin, -0.38),
                        (0, 4, 5 - 12 * max(frown, 0))))
    return m


def cap(color, free, grow=0.012, high=0.012, wide=1.0, line=0.006, low=0.035):
    """Hair close to the skull. `free`: how many degrees to each side of the nose stay bare, at the neck, the ears and
    the temples."""
    m = Skin()
    rings = [
        ring(low, 0.078, 0.05, 0.082, z=0.0),
        ring(0.088, 0.094, 0.06, 0.099, z=0.004),
        ring(0.140, 0.098, 0.09, 0.110, z=0.004),
        ring(0.204, 0.098, 0.100, 0.114, z=0.002),
        ring(0.250 + high * 0.5, 0.084, 0.082, 0.099),
        ring(0.282 + high, 0.046, 0.043, 0.056)
    ]
    rings = [ring(y, (w + grow) * wide, f + grow, b + grow, z=z) for y, w, f, b, x, z, q in rings]
    dark = shade(color, -0.1)

    def paint(angle, row):
        if row < 3 and abs(angle) < free[row]:
            return None
        return dark if (row * 2 + round(angle / 30)) % 3 == 0 else color

    m.loft(rings, paint, 12, thick=0.022, ends=(False, True))
    # An uneven hairline.
    return m.bent(lambda x, y, z: (x, y + line * (1 if round(x * 40) % 2 else -1)
                                   if abs(y - 0.204) < 0.001 and z > 0.03 else y, z))


def locks(m, color, paths, thick=0.014):
    """Strands of hair over the head, each a list of (x, y, z, half width) that ends in a point."""
    for i, path in enumerate(paths):
        x, y, z = path[len(path) // 2][:3]
        m.tube([(*point[:3], point[3], thick * (1 if k else 0.6)) for k, point in enumerate(path)],
               shade(color, (0.05, -0.06, 0.0)[i % 3]), 4, (x, max(y - 0.13, 0.0) + 0.02, z), tip=True, turn=0)


def swept(color, wide=1.0):
    """Hair blown aside by the wind."""
    m = cap(color, (106, 96, 74), 0.010, 0.014, wide)
    locks(m, color, [
        [(-0.055, 0.236, 0.080, 0.026), (0.000, 0.238, 0.112, 0.030), (0.046, 0.214, 0.108, 0.022),
         (0.074, 0.180, 0.086, 0)],
        [(-0.075, 0.232, 0.060, 0.026), (-0.046, 0.222, 0.100, 0.024), (-0.016, 0.196, 0.113, 0.018),
         (0.006, 0.172, 0.112, 0)],
        [(-0.086, 0.240, 0.030, 0.028), (-0.092, 0.204, 0.070, 0.022), (-0.086, 0.164, 0.078, 0)],
        [(0.030, 0.270, 0.060, 0.032), (0.080, 0.250, 0.062, 0.030), (0.108, 0.206, 0.050, 0.020),
         (0.106, 0.166, 0.050, 0)],
        [(-0.040, 0.282, 0.020, 0.036), (0.020, 0.304, 0.030, 0.036), (0.078, 0.288, 0.020, 0.024),
         (0.112, 0.262, 0.010, 0)],
        [(0.020, 0.290, -0.020, 0.036), (0.050, 0.278, -0.070, 0.034), (0.060, 0.236, -0.120, 0.026),
         (0.072, 0.196, -0.142, 0)],
        [(-0.030, 0.290, -0.030, 0.036), (-0.040, 0.266, -0.088, 0.034), (-0.050, 0.210, -0.126, 0.026),
         (-0.060, 0.168, -0.140, 0)],
        [(0.000, 0.120, -0.118, 0.036), (0.010, 0.070, -0.112, 0.030), (0.014, 0.022, -0.104, 0)],
        [(-0.050, 0.110, -0.100, 0.030), (-0.060, 0.060, -0.088, 0.024), (-0.066, 0.014, -0.084, 0)],
        [(0.050, 0.110, -0.100, 0.030), (0.062, 0.060, -0.088, 0.024), (0.070, 0.020, -0.084, 0)],
    ])
    return m


def tail(color, band="#c8503c", wide=1.0):
    """Hair combed back into a long tail, with strands beside the face."""
    m = cap(color, (112, 98, 76), 0.010, 0.012, wide, line=0.0, low=0.055)
    locks(m, color, [
        [(0.004, 0.262, 0.070, 0.022), (0.044, 0.242, 0.098, 0.026), (0.084, 0.196, 0.076, 0.020),
         (0.100, 0.130, 0.062, 0.012), (0.092, 0.070, 0.060, 0)],
        [(0.000, 0.262, 0.070, 0.020), (-0.044, 0.240, 0.098, 0.026), (-0.086, 0.190, 0.074, 0.020),
         (-0.100, 0.128, 0.060, 0.012), (-0.092, 0.062, 0.058, 0)],
    ], 0.011)
    m.tube([(0, 0.222, -0.110, 0.026, 0.026), (0, 0.232, -0.134, 0.026, 0.026)], band, 6, (0, 1, 0))
    m.tube([(0, 0.230, -0.128, 0.022, 0.022), (0, 0.218, -0.176, 0.042, 0.036), (0.004, 0.130, -0.196, 0.046, 0.038),
            (0.010, 0.030, -0.182, 0.038, 0.032), (0.006, -0.070, -0.166, 0, 0)],
           lambda row, angle: shade(color, (0.04, -0.05)[row % 2]), 6, (0, 0, -1), tip=True)
    return m


# ---- Bodies ----
# Half their width, and how far they reach ahead and back, from under the belt to the neck.

MAN = [(-0.09, 0.152, 0.110, 0.106), (0.0, 0.142, 0.102, 0.094), (0.12, 0.158, 0.112, 0.102),
       (0.25, 0.184, 0.128, 0.116), (0.35, 0.202, 0.122, 0.124), (0.425, 0.198, 0.090, 0.106),
       (0.476, 0.128, 0.066, 0.084), (0.514, 0.066, 0.054, 0.064)]
WOMAN = [(-0.09, 0.152, 0.106, 0.112), (0.0, 0.118, 0.086, 0.082), (0.12, 0.130, 0.096, 0.088),
         (0.24, 0.154, 0.136, 0.098), (0.335, 0.172, 0.116, 0.104), (0.415, 0.176, 0.080, 0.092),
         (0.466, 0.110, 0.060, 0.072), (0.508, 0.058, 0.048, 0.056)]
STOUT = [(-0.09, 0.176, 0.154, 0.118), (0.0, 0.186, 0.180, 0.114), (0.12, 0.192, 0.180, 0.118),
         (0.25, 0.200, 0.154, 0.124), (0.35, 0.210, 0.130, 0.126), (0.425, 0.200, 0.094, 0.108),
         (0.476, 0.130, 0.070, 0.086), (0.514, 0.070, 0.058, 0.066)]


def trunk(body, grow=0.0, first=0, last=None):
    return [ring(y, w + grow, f + grow, b + grow, square=2.3) for y, w, f, b in body[first:last]]


def on(body, angle, y, grow):
    """A point on the surface of a body."""
    for low, high in zip(body, body[1:]):
        if y <= high[0] or high is body[-1]:
            t = min(max((y - low[0]) / (high[0] - low[0]), 0), 1)
            w, f, b = (p + (q - p) * t + grow for p, q in zip(low[1:], high[1:]))
            break
    a = math.radians(angle)
    sine, cosine = (math.copysign(abs(v)**(2 / 2.3), v) for v in (math.sin(a), math.cos(a)))
    return w * sine, y, (f if cosine > 0 else b) * cosine


def strap(m, body, color, low=0.03, high=0.42, wide=0.042, grow=0.022, side=1, sides=16):
    """A strap over one shoulder and under the other arm."""

    def edge(i, up, grow):
        angle = 360 * i / sides
        share = 0.5 + 0.5 * side * math.sin(math.radians(angle))
        return on(body, angle, low + (high - low) * share + up * wide / 2, grow)

    for i in range(sides):
        k = i + 1
        m.face(color, edge(i, -1, grow), edge(k, -1, grow), edge(k, 1, grow), edge(i, 1, grow))
        m.face(shade(color, 0.1), edge(i, 1, grow), edge(k, 1, grow), edge(k, 1, grow - 0.014),
               edge(i, 1, grow - 0.014))
        m.face(shade(color, -0.1), edge(i, -1, grow - 0.014), edge(k, -1, grow - 0.014), edge(k, -1, grow),
               edge(i, -1, grow))
    return m


def pouch(m, body, color, angle=-100, at=-0.07, size=1.0):
    x, y, z = on(body, angle, at, 0.036)
    m.block((x, y, z), (0.096 * size, 0.096 * size, 0.054 * size), color, (0, angle, 0), 0.92)
    x, y, z = on(body, angle, at + 0.022 * size, 0.042)
    m.block((x, y, z), (0.102 * size, 0.052 * size, 0.058 * size), shade(color, 0.16), (0, angle, 0))
    x, y, z = on(body, angle, at, 0.072)
    m.block((x, y, z), (0.016, 0.018, 0.012), "#d9b45a", (0, angle, 0))
    return m


def torso(body, color, collar=None, open=True, skin="#dca37c"):
    """A shirt. If `open`, it shows some of the chest."""
    m = Skin()
    dark = shade(color, -0.07)

    def paint(angle, row):
        if open and row >= 5 and abs(angle) < 20:
            return skin
        return dark if row in (0, 1) else color

    m.loft(trunk(body), paint, 12)
    if collar:
        neck = body[-1]
        m.loft([
            ring(neck[0] - 0.022, neck[1] + 0.018, neck[2] + 0.020, neck[3] + 0.016),
            ring(neck[0] + 0.022, neck[1] + 0.012, neck[2] + 0.020, neck[3] + 0.008)
        ], lambda angle, row: None if open and abs(angle) < 20 else collar, 12, thick=0.012, ends=(False, False))
    return m


def vest(m, body, color, gap=32, last=7, first=0, lining=None, grow=0.012):
    """A vest over the shirt, open at the front."""
    m.loft(trunk(body, grow, first, last), lambda angle, row: None if abs(angle) < gap else shade(color, -0.08)
           if row == 0 else color, 12, thick=0.014, ends=(False, False), lining=lining)
    return m


def belt(m, body, color, buckle="#d9b45a", at=-0.03, high=0.045):
    y, w, f, b = body[0]
    _, w2, f2, b2 = body[1]
    w, f, b = max(w, w2) + 0.014, max(f, f2) + 0.014, max(b, b2) + 0.014
    m.loft([ring(at - high / 2, w, f, b, square=2.3), ring(at + high / 2, w, f, b, square=2.3)], color, 12)
    if buckle:
        m.block((0.0, at, f), (0.058, high + 0.012, 0.014), buckle)
        m.block((0.0, at, f + 0.004), (0.034, high - 0.012, 0.014), shade(color, -0.2))
    return m


def blanket(m, body, color, cord="#cdb37a"):
    """A blanket, rolled up and tied behind the belt."""
    x, y, z = on(body, 180, 0.055, 0.052)
    roll = Skin().loft(
        [ring(-0.150, 0.020, 0.020),
         ring(-0.146, 0.050, 0.050),
         ring(0.146, 0.050, 0.050),
         ring(0.150, 0.020, 0.020)], lambda angle, row: shade(color, 0.18)
        if row != 1 else shade(color, (0, -0.08)[round(angle / 45) % 2]), 8)
    for side in (-0.085, 0.085):
        roll.loft([ring(side - 0.010, 0.054, 0.054), ring(side + 0.010, 0.054, 0.054)], cord, 8)
    return m.put(roll, (x, y, z), (0, 0, 90))


def neckerchief(m, color, body=MAN):
    """A neckerchief, tied at the throat."""
    y = body[-1][0]
    m.loft([
        ring(y - 0.020, 0.098, 0.092, 0.096),
        ring(y + 0.018, 0.092, 0.088, 0.088, z=-0.004),
        ring(y + 0.044, 0.070, 0.066, 0.070, z=-0.008)
    ], lambda angle, row: shade(color, (0, -0.08)[round(angle / 45) % 2]), 8, turn=0, thick=0.01, ends=(False, False))
    m.block((0, y - 0.012, 0.094), (0.036, 0.034, 0.026), shade(color, 0.06), (12, 0, 0))
    m.tube([(0.006, y - 0.02, 0.100, 0.012, 0.007), (0.032, y - 0.062, 0.116, 0.024, 0.007),
            (0.044, y - 0.108, 0.118, 0, 0)], color, 4, tip=True, turn=0)
    m.tube([(-0.006, y - 0.02, 0.100, 0.012, 0.007), (-0.020, y - 0.058, 0.118, 0.022, 0.007),
            (-0.022, y - 0.092, 0.122, 0, 0)], shade(color, -0.1), 4, tip=True, turn=0)
    return m


# ---- Limbs: white, to take any colour; right and left differ only in hands and feet ----


def sleeve(thick=1.0, rolled=True):
    """The upper arm, bare or in a sleeve."""
    t, m = thick, Skin()
    m.loft([
        ring(-0.300, 0.040 * t, 0.043 * t),
        ring(-0.270, 0.052 * t, 0.054 * t),
        ring(-0.215, 0.054 * t, 0.057 * t),
        ring(-0.120, 0.059 * t, 0.063 * t),
        ring(-0.030, 0.066 * t, 0.070 * t),
        ring(0.016, 0.056 * t, 0.060 * t),
        ring(0.038, 0.030 * t, 0.034 * t)
    ], lambda angle, row: "#e9e9e9" if row < 2 and rolled else WHITE, 8)
    if rolled:
        m.loft([ring(-0.298, 0.058 * t, 0.060 * t), ring(-0.248, 0.061 * t, 0.064 * t)], "#f4f4f4", 8)
    return m


def forearm(thick=1.0):
    t = thick
    return Skin().loft([
        ring(-0.290, 0.027 * t, 0.032 * t),
        ring(-0.220, 0.031 * t, 0.037 * t),
        ring(-0.100, 0.040 * t, 0.046 * t),
        ring(-0.020, 0.041 * t, 0.045 * t),
        ring(0.024, 0.030 * t, 0.032 * t)
    ], WHITE, 7)


def cuffed(thick=1.0):
    """A forearm in a long sleeve."""
    t = thick
    return Skin().loft([
        ring(-0.262, 0.044 * t, 0.048 * t),
        ring(-0.225, 0.047 * t, 0.051 * t),
        ring(-0.215, 0.040 * t, 0.044 * t),
        ring(-0.100, 0.048 * t, 0.053 * t),
        ring(-0.010, 0.046 * t, 0.050 * t),
        ring(0.030, 0.032 * t, 0.034 * t)
    ], lambda angle, row: "#dedede" if row < 2 else WHITE, 8)


def hand(thick=1.0):
    """The right hand, half closed around an object at its middle."""
    m, t = Skin(), thick
    m.loft([
        ring(-0.062, 0.015, 0.041, 0.041, x=-0.004),
        ring(-0.020, 0.018, 0.041, 0.039),
        ring(0.020, 0.021, 0.029, 0.028)
    ], WHITE, 6, turn=0)
    for i in range(4):  # fingers
        z = 0.030 - i * 0.020
        long = (0.9, 1.0, 0.96, 0.8)[i]
        m.tube([(-0.004, -0.056, z, 0.0095, 0.012), (-0.010, -0.056 - 0.036 * long, z, 0.0090, 0.011),
                (-0.030, -0.056 - 0.058 * long, z * 0.92, 0.0080, 0.009)], ("#f4f4f4", "#ffffff")[i % 2], 4, (1, 0, 0))
    m.tube([(-0.006, -0.004, 0.034, 0.013, 0.012), (-0.016, -0.034, 0.058, 0.012, 0.011),
            (-0.026, -0.062, 0.060, 0.009, 0.009)], "#f8f8f8", 4, (1, 0, 0))
    return m


def thigh(thick=1.0):
    t = thick
    return Skin().loft([
        ring(-0.440, 0.050 * t, 0.052 * t),
        ring(-0.400, 0.062 * t, 0.066 * t),
        ring(-0.300, 0.069 * t, 0.074 * t),
        ring(-0.160, 0.080 * t, 0.086 * t, 0.092 * t),
        ring(-0.040, 0.088 * t, 0.092 * t, 0.104 * t),
        ring(0.040, 0.070 * t, 0.076 * t, 0.090 * t)
    ], WHITE, 8)


def shin(thick=1.0, low=-0.30, cuff=False):
    """A trouser leg; it ends in a boot or above the ankle."""
    m, t = Skin(), thick
    m.loft([
        ring(low, 0.050 * t, 0.052 * t, 0.060 * t),
        ring(-0.130, 0.062 * t, 0.062 * t, 0.074 * t),
        ring(-0.040, 0.061 * t, 0.065 * t, 0.066 * t),
        ring(0.034, 0.046 * t, 0.050 * t)
    ], WHITE, 8)
    if cuff:
        m.loft([ring(low - 0.006, 0.058 * t, 0.060 * t, 0.068 * t),
                ring(low + 0.044, 0.062 * t, 0.064 * t, 0.074 * t)], "#e4e4e4", 8)
    return m


def boot(color="#6b4a2c", high=0.20, fold=0.16, sole="#3a2a1e", thick=1.0):
    """The right boot, with a shaft that reaches `high` above its joint; the sole is 0.06 below."""
    m, t = Skin(), thick
    m.loft([
        ring(-0.060, 0.050, 0.140, 0.104, x=0.004, square=2.6),
        ring(-0.038, 0.053, 0.145, 0.108, x=0.004, square=2.6)
    ], sole, 8)
    m.loft([
        ring(-0.038, 0.050, 0.138, 0.102, x=0.004, square=2.5),
        ring(-0.004, 0.050, 0.127, 0.101, x=0.003, square=2.3),
        ring(0.030, 0.048, 0.052, 0.099, x=0.001),
        ring(0.064, 0.046, 0.004, 0.101)
    ], color, 8)
    if high:
        m.loft([
            ring(0.050, 0.046, 0.050, 0.052, z=-0.05),
            ring(0.110, 0.048, 0.050, 0.055, z=-0.05),
            ring(high, 0.064 * t, 0.064 * t, 0.074 * t, z=-0.05)
        ], color, 8)
    if fold:
        m.loft([
            ring(high - 0.030, 0.070 * t, 0.070 * t, 0.080 * t, z=-0.05),
            ring(high + 0.034, 0.076 * t, 0.078 * t, 0.088 * t, z=-0.05)
        ], shade(color, fold), 8)
    return m


def foot():
    """The bare right foot."""
    m = Skin()
    m.loft([
        ring(-0.060, 0.042, 0.110, 0.094, x=0.002, square=2.5),
        ring(-0.030, 0.041, 0.100, 0.092, x=0.002),
        ring(0.012, 0.036, 0.030, 0.086),
        ring(0.050, 0.034, -0.012, 0.084)
    ], WHITE, 8)
    for i in range(4):
        x = -0.030 + i * 0.021
        m.tube([(x, -0.046, 0.092 - i * 0.006, 0.012, 0.012), (x, -0.050, 0.128 - i * 0.011, 0.010, 0.009)],
               ("#f0f0f0", WHITE)[i % 2], 4, (0, 1, 0))
    return m


def pelvis(body, color, low=-0.135):
    """Trousers between the belt and the legs."""
    y, w, f, b = body[0]
    return Skin().loft([
        ring(low, 0.082, 0.070, 0.074, square=2.6),
        ring(-0.085, w + 0.006, 0.094, 0.108, square=2.5),
        ring(-0.02, w + 0.008, f + 0.002, b + 0.008, square=2.4),
        ring(0.07, w - 0.004, f - 0.004, b - 0.004, square=2.3)
    ], color, 12)


# ---- Features that tell people apart ----


def bigger(part, size=1.12):
    return Skin().put(part, (0, -0.004, 0), size=size)


def beard(color, long=0.0, wide=1.0, moustache=True, chin=True):
    """A beard around the mouth and down; `long` in metres."""
    m = Skin()
    if chin:
        m.loft([
            ring(-0.016 - long, 0.022, 0.024, 0.012, z=0.056),
            ring(-0.012 - long * 0.4, 0.062, 0.080, 0.030, z=0.024),
            ring(0.030, 0.090 * wide, 0.100, 0.05, z=0.010),
            ring(0.062, 0.098 * wide, 0.101, 0.05, z=0.010),
            ring(0.112, 0.101 * wide, 0.080, 0.05, z=0.008)
        ], lambda angle, row: None
               if abs(angle) > 112 or (row > 1 and abs(angle) <
                                       (20, 50)[row - 2]) else shade(color, (0, -0.1)[round(angle / 30 + row) % 2]), 12,
               thick=0.02, ends=(True, False))
    if moustache:
        side = Skin().tube([(0, 0.070, 0.112, 0.011, 0.010), (0.024, 0.064, 0.108, 0.012, 0.010),
                            (0.050, 0.046, 0.094, 0, 0)], shade(color, 0.06), 4, (0, 0, 1), tip=True, turn=0)
        m.both(side)
    return m


def cropped(color, wide=1.0):
    return cap(color, (108, 98, 78), 0.008, 0.006, wide)


def crown_of_hair(color):
    """Hair around a bald top."""
    m = Skin()
    rings = [
        ring(0.040, 0.090, 0.05, 0.094),
        ring(0.090, 0.104, 0.06, 0.110, z=0.002),
        ring(0.140, 0.110, 0.09, 0.122),
        ring(0.196, 0.106, 0.10, 0.122)
    ]
    return m.loft(
        rings, lambda angle, row: None
        if abs(angle) < (108, 98, 88)[row] else shade(color, (0, -0.1)[round(angle / 30 + row) % 2]), 12, thick=0.02,
        ends=(False, False))


def curls(color, wide=1.0, big=1.0):
    """A head full of curls."""
    m = cap(color, (100, 92, 74), 0.012, 0.010, wide)
    spots = [(a, y)
             for y, count in ((0.10, 4), (0.165, 7), (0.222, 9), (0.268, 6))
             for a in [(i + y * 20 % 1) * (360 if y > 0.2 else 210) / count + (0 if y > 0.2 else 82)
                       for i in range(count)]]
    for i, (a, y) in enumerate(spots):
        out = 0.104 if y < 0.2 else 0.100 if y < 0.25 else 0.066
        a = math.radians(a)
        r = 0.034 * big * (1 + 0.16 * (i % 3 - 1))
        lump = Skin().loft(
            [ring(-r * 0.9, r * 0.5, r * 0.5),
             ring(0, r, r), ring(r * 0.9, r * 0.5, r * 0.5)], shade(color, (0.08, -0.08, 0)[i % 3]), 5)
        m.put(lump, (out * math.sin(a) * wide, y, 1.06 * out * math.cos(a)), (i * 40, i * 70, 0))
    return m


def bun(color, wide=1.0):
    m = cap(color, (110, 98, 74), 0.009, 0.010, wide, line=0.0, low=0.06)
    m.put(
        Skin().loft([
            ring(-0.044, 0.026, 0.026),
            ring(-0.014, 0.048, 0.048),
            ring(0.020, 0.046, 0.046),
            ring(0.044, 0.022, 0.022)
        ], shade(color, 0.06), 7), (0, 0.262, -0.100), (-48, 0, 0))
    locks(m, color, [[(0.010, 0.250, 0.080, 0.020), (0.060, 0.226, 0.090, 0.022), (0.094, 0.170, 0.070, 0.012),
                      (0.098, 0.110, 0.066, 0)],
                     [(-0.002, 0.250, 0.082, 0.020), (-0.054, 0.228, 0.092, 0.022), (-0.094, 0.176, 0.070, 0.012),
                      (-0.100, 0.124, 0.064, 0)]], 0.010)
    return m


def flowing(color, wide=1.0):
    """Loose hair over the shoulders."""
    m = cap(color, (92, 84, 74), 0.012, 0.010, wide, line=0.0, low=0.0)
    locks(m, color, [
        [(0.000, 0.258, 0.074, 0.024), (0.050, 0.236, 0.096, 0.028), (0.100, 0.170, 0.062, 0.026),
         (0.112, 0.070, 0.040, 0.026), (0.100, -0.050, 0.046, 0)],
        [(0.000, 0.258, 0.074, 0.024), (-0.050, 0.236, 0.096, 0.028), (-0.100, 0.170, 0.062, 0.026),
         (-0.112, 0.070, 0.040, 0.026), (-0.104, -0.070, 0.046, 0)],
        [(0.000, 0.120, -0.112, 0.060), (0.000, 0.030, -0.128, 0.062), (0.010, -0.060, -0.122, 0.044),
         (0.004, -0.130, -0.112, 0)],
        [(0.060, 0.110, -0.090, 0.044), (0.076, 0.020, -0.096, 0.044), (0.070, -0.060, -0.088, 0.030),
         (0.066, -0.110, -0.084, 0)],
        [(-0.060, 0.110, -0.090, 0.044), (-0.076, 0.020, -0.096, 0.044), (-0.070, -0.050, -0.088, 0.030),
         (-0.066, -0.100, -0.084, 0)],
    ], 0.022)
    return m


def bandana(color, knot=True, wide=1.0):
    m = Skin()
    m.loft([
        ring(0.168, 0.112 * wide, 0.108, 0.126),
        ring(0.204, 0.114 * wide, 0.116, 0.128),
        ring(0.254, 0.096 * wide, 0.096, 0.112),
        ring(0.300, 0.048, 0.046, 0.058)
    ], lambda angle, row: shade(color, (0, -0.08, 0.05)[row % 3]), 12, thick=0.01, ends=(False, True))
    if knot:
        m.block((0.0, 0.186, -0.130), (0.040, 0.036, 0.030), shade(color, -0.1))
        m.tube([(0.008, 0.180, -0.136, 0.014, 0.007), (0.034, 0.120, -0.160, 0.026, 0.007),
                (0.042, 0.060, -0.150, 0, 0)], color, 4, (0, 0, -1), tip=True, turn=0)
        m.tube([(-0.008, 0.180, -0.136, 0.014, 0.007), (-0.020, 0.126, -0.164, 0.024, 0.007),
                (-0.016, 0.080, -0.158, 0, 0)], shade(color, -0.1), 4, (0, 0, -1), tip=True, turn=0)
    return m


def hat(color, brim=0.20, high=0.11, band="#6b4a2c", droop=0.012, top=0.8, at=0.212):
    m = Skin()
    m.loft([
        ring(at - 0.006 - droop, brim, brim * 1.02, square=2.1),
        ring(at + 0.002, 0.118, 0.122, 0.132),
        ring(at + 0.014, 0.118, 0.122, 0.132),
        ring(at + 0.010 - droop, brim, brim * 1.02, square=2.1)
    ], lambda angle, row: shade(color, (-0.14, 0, 0.04)[row]), 14)
    m.loft([
        ring(at, 0.112, 0.116, 0.128),
        ring(at + 0.032, 0.110, 0.114, 0.126),
        ring(at + high, 0.112 * top, 0.114 * top, 0.126 * top)
    ], lambda angle, row: band if row == 0 else color, 12)
    return m


def flat_cap(color):
    m = Skin()
    m.loft([
        ring(0.196, 0.110, 0.110, 0.124),
        ring(0.232, 0.126, 0.136, 0.132),
        ring(0.272, 0.104, 0.110, 0.112),
        ring(0.292, 0.05, 0.05, 0.05)
    ], lambda angle, row: shade(color, (-0.14, 0, 0.06)[row]), 10)
    m.loft([ring(0.198, 0.082, 0.062, 0.02, z=0.096), ring(0.214, 0.080, 0.050, 0.02, z=0.094)], shade(color, -0.2), 8)
    return m


def hood(color, body=MAN):
    """A hood over the head and the shoulders."""
    m = Skin()
    m.loft([
        ring(-0.080, 0.190, 0.130, 0.140, z=-0.01),
        ring(-0.020, 0.120, 0.116, 0.122, z=-0.006),
        ring(0.060, 0.116, 0.110, 0.126, z=-0.004),
        ring(0.130, 0.124, 0.114, 0.138, z=-0.004),
        ring(0.200, 0.122, 0.126, 0.144, z=-0.004),
        ring(0.262, 0.094, 0.112, 0.130, z=-0.008),
        ring(0.308, 0.030, 0.044, 0.080, z=-0.020)
    ], lambda angle, row: None if 1 < row < 4 and abs(angle) < 52 else shade(color, (0, -0.08)[row % 2]), 12,
           thick=0.016, ends=(False, True), lining=shade(color, -0.3))
    return m


def apron(m, body, color, pocket=True):
    """The upper half of an apron, on the chest."""
    m.loft(trunk(body, 0.018, 0, 5), lambda angle, row: color
           if abs(angle) < (75, 62, 48, 34)[row] else None, 12, thick=0.014, ends=(False, False))
    m.loft([
        ring(0.0, body[1][1] + 0.022, body[1][2] + 0.022, body[1][3] + 0.022, square=2.3),
        ring(0.030, body[1][1] + 0.024, body[1][2] + 0.024, body[1][3] + 0.024, square=2.3)
    ], shade(color, -0.25), 12)
    if pocket:
        x, y, z = on(body, 0, 0.20, 0.020)
        m.block((x, y, z), (0.10, 0.07, 0.014), shade(color, -0.12))
    return m


def apron_leg(trousers, color, thick=1.0, low=-0.34):
    """A thigh with half of an apron in front of it."""
    t = thick
    m = Skin()
    m.faces = [(trousers, corners) for _, corners in thigh(thick).faces]
    return m.loft([
        ring(low, 0.098 * t, 0.112 * t, 0.09),
        ring(-0.16, 0.102 * t, 0.112 * t, 0.10),
        ring(0.02, 0.096 * t, 0.108 * t, 0.10),
        ring(0.060, 0.088 * t, 0.098 * t, 0.10)
    ], lambda angle, row: color
                  if abs(angle) < 85 else None, 8, thick=0.014, ends=(False, False), lining=shade(color, -0.2))


def skirt(thick=1.0, low=-0.47, wide=0.135):
    """The right half of a skirt, around a thigh, so that it moves and sits with the legs."""
    x = 0.010
    return Skin().loft([
        ring(low, wide, wide * 1.04, x=x),
        ring(low + 0.035, wide * 1.01, wide * 1.05, x=x),
        ring(-0.20, 0.122 * thick, 0.132 * thick, x=x * 0.6),
        ring(-0.04, 0.104 * thick, 0.116 * thick),
        ring(0.06, 0.084 * thick, 0.098 * thick, z=-0.004)
    ], lambda angle, row: "#dcdcdc" if row == 0 else ("#f2f2f2", WHITE)[round(angle / 45) % 2], 8, thick=0.02,
                       ends=(False, True), lining="#9a9a9a")


def suspenders(m, body, color):
    for side in (-1, 1):
        for i in range(5):
            low, high = -0.02 + i * 0.094, -0.02 + (i + 1) * 0.094
            for face in (1, -1):
                a = lambda y: side * (34 if face > 0 else 180 - 34)
                p, q = on(body, a(low), low, 0.008), on(body, a(high), min(high, 0.452), 0.008)
                m.tube([(*p, 0.015, 0.006), (*q, 0.015, 0.006)], color, 4, (0, 0, face))
    return m


def stripes(body, color, other, skin, collar=None):
    """A sailor's shirt."""
    m = Skin()
    rows = []
    for low, high in zip(trunk(body), trunk(body)[1:]):
        rows += [low, tuple((a + b) / 2 for a, b in zip(low, high))]
    rows.append(trunk(body)[-1])
    m.loft(rows, lambda angle, row: (color, other)[row % 2] if row < 12 else skin, 12)
    return m
