"""The undead, the masked people, trolls and stone giants."""

import math
import random

from people import *

ROT, BONE, HIDE, STONE = "#9fb47a", "#d8cdac", "#4f6a6e", "#83837c"


def torn(rings, color, holes, sides=12, low=0.03, seed=1, **more):
    """Cloth with a ragged hem, and a hole wherever `holes` returns true for the angle and the row."""
    chance = random.Random(seed)
    cuts = [chance.uniform(-low, low * 0.3) for _ in range(sides)]
    bottom = rings[0][0]
    m = Skin().loft(
        rings, lambda angle, row: None
        if holes(angle, row) else shade(color, (0, -0.07, 0.04)[(row + round(angle / 30)) % 3]), sides, thick=0.014,
        ends=(False, False), lining=shade(color, -0.35), **more)
    return m.bent(lambda x, y, z: (x, y + cuts[round(math.atan2(x, z) / math.tau * sides) % sides], z)
                  if abs(y - bottom) < 1e-6 else (x, y, z))


# ---- The undead ----


def ribs(m, skin="#5d2f2a", bone="#d9cfa8"):
    """Ribs that show in a wound on the right side."""
    for i in range(3):
        y = 0.17 + i * 0.048
        m.tube([(*on(MAN, 18, y, 0.004), 0.011, 0.010), (*on(MAN, 42, y + 0.006, 0.007), 0.011, 0.010),
                (*on(MAN, 66, y + 0.02, 0.004), 0.010, 0.010)], bone, 4, (0, 1, 0))


def zombie_chest():
    m = Skin()

    def skin(angle, row):
        if row in (2, 3) and 15 < angle < 70:
            return "#5d2f2a"
        return shade(ROT, (0, -0.06)[round(angle / 30 + row) % 2])

    m.loft(trunk(MAN), skin, 12)
    ribs(m)
    m.put(
        torn(
            trunk(MAN, 0.014, 0, 7), "#8d8a6c", lambda angle, row: (1 <= row <= 3 and 0 < angle < 80) or
            (row == 4 and 0 < angle < 40) or (row == 5 and abs(angle) < 30) or (row == 0 and angle > 100), low=0.05))
    return m


def zombie_head():
    m = head(ROT, 0.98, 0.95, 1.0, "#5f6b46", "#3c2a26", "#b23a2a", frown=1.2)
    m.faces = [("#efe37a" if color == "#f3ece0" else color, corners) for color, corners in m.faces]
    m.block((0, 0.030, 0.098), (0.056, 0.034, 0.016), "#33211e")  # its mouth stands open
    for i in range(4):
        m.block((-0.020 + i * 0.013, 0.044, 0.104), (0.009, 0.010, 0.010), "#e4dab4", top=0.8)
    for i in range(3):
        m.block((-0.014 + i * 0.014, 0.016, 0.103), (0.009, 0.011, 0.010), "#e4dab4", (180, 0, 0), 0.6)
    for side in (-1, 1):  # sunken cheeks
        m.block((side * 0.078, 0.084, 0.058), (0.012, 0.044, 0.040), shade(ROT, -0.25), (0, side * 52, side * 12))
    m.loft([
        ring(0.150, 0.100, 0.09, 0.112),
        ring(0.214, 0.101, 0.098, 0.117),
        ring(0.262, 0.084, 0.080, 0.100),
        ring(0.292, 0.040, 0.040, 0.050)
    ], lambda angle, row: None if (row == 0 and abs(angle) < 100) or (row == 1 and -60 < angle < 100) or
           (row == 2 and 20 < angle < 110) else "#3a3a2e", 12, thick=0.012, ends=(False, False))
    locks(m, "#3a3a2e", [[
        (-0.05, 0.23, 0.09, 0.022), (-0.075, 0.185, 0.10, 0.018), (-0.082, 0.12, 0.092, 0)
    ], [(-0.10, 0.18, 0.0, 0.03), (-0.116, 0.11, -0.01, 0.02),
        (-0.112, 0.04, -0.01, 0)], [(0.0, 0.14, -0.12, 0.04), (0.01, 0.05, -0.124, 0.03), (0, -0.03, -0.12, 0)]], 0.012)
    return m


def torn_leg(color, low=-0.30, thick=1.0, skin=ROT):
    """A shin below torn trousers."""
    m = Skin().loft([
        ring(-0.415, 0.034, 0.036, 0.042),
        ring(-0.300, 0.037, 0.040, 0.050),
        ring(-0.140, 0.050, 0.050, 0.066),
        ring(-0.030, 0.050, 0.054),
        ring(0.030, 0.040, 0.044)
    ], skin, 7)
    return m.put(
        torn([
            ring(low, 0.066 * thick, 0.068 * thick, 0.078 * thick),
            ring(-0.120, 0.064 * thick, 0.066 * thick, 0.076 * thick),
            ring(-0.020, 0.062 * thick, 0.066 * thick),
            ring(0.040, 0.050 * thick, 0.054 * thick)
        ], color, lambda angle, row: row == 0 and angle > 90, 8, 0.04))


# ---- Bones ----


def bone(length, thick=0.017, knob=1.7, color=BONE):
    """A bone that leads down from its joint."""
    m, t = Skin(), thick
    return m.loft([
        ring(-length - 0.012, t * knob * 0.8, t * knob * 0.8),
        ring(-length + 0.016, t * knob, t * knob),
        ring(-length + 0.055, t, t),
        ring(-length / 2, t * 0.86, t * 0.86),
        ring(-0.045, t, t),
        ring(-0.010, t * knob, t * knob),
        ring(0.020, t * knob * 0.7, t * knob * 0.7)
    ], lambda angle, row: color if row in (2, 3) else shade(color, 0.07), 6)


def two_bones(length, thick=0.012):
    m = Skin().put(bone(length, thick), (0.014, 0, 0.004))
    return m.put(bone(length, thick * 0.9, color=shade(BONE, -0.08)), (-0.014, 0, -0.004))


def skull(color="#e2d8b8"):
    m, dark = Skin(), "#1d1511"
    m.tube([(0, -0.08, -0.03, 0.022, 0.022), (0, 0.04, -0.02, 0.022, 0.022)], shade(color, -0.12), 6, (0, 0, 1))
    m.loft([
        ring(0.060, 0.060, 0.088, 0.050, z=0.010),
        ring(0.094, 0.080, 0.096, 0.088, z=0.004),
        ring(0.128, 0.090, 0.084, 0.108, z=0.002),
        ring(0.158, 0.098, 0.106, 0.116),
        ring(0.210, 0.102, 0.104, 0.120, z=-0.002),
        ring(0.258, 0.084, 0.080, 0.100, z=-0.002),
        ring(0.288, 0.046, 0.042, 0.058)
    ], lambda angle, row: shade(color, (0, -0.05)[round(angle / 30 + row) % 2]), 12)
    side = Skin()
    side.loft([
        ring(0.100, 0.022, 0.012, x=0.040, z=0.084),
        ring(0.122, 0.028, 0.014, x=0.041, z=0.086),
        ring(0.146, 0.022, 0.012, x=0.043, z=0.094)
    ], dark, 6)
    side.tube([(0.046, 0.090, 0.092, 0.012, 0.010), (0.084, 0.100, 0.060, 0.013, 0.010),
               (0.098, 0.112, 0.010, 0.010, 0.008)], shade(color, 0.08), 4, (1, 0, 1))
    side.tube([(0.016, 0.156, 0.104, 0.010, 0.010), (0.050, 0.160, 0.096, 0.012, 0.010),
               (0.080, 0.148, 0.070, 0.008, 0.008)], shade(color, 0.05), 4, (0, 0, 1))
    m.both(side)
    m.face(dark, (-0.011, 0.084, 0.1005), (0.011, 0.084, 0.1005), (0, 0.114, 0.099))
    m.block((0, 0.062, 0.078), (0.076, 0.018, 0.036), dark)
    m.loft([
        ring(-0.004, 0.036, 0.070, 0.02, z=0.022),
        ring(0.016, 0.056, 0.078, 0.03, z=0.018),
        ring(0.042, 0.066, 0.074, 0.04, z=0.014)
    ], shade(color, -0.06), 10)
    for i in range(6):
        x = -0.030 + i * 0.012
        z = 0.102 - abs(x) * 0.35
        m.block((x, 0.064, z - 0.004), (0.0095, 0.018, 0.010), "#f3ecd2", (180, 0, 0), 0.8)
        m.block((x, 0.046, z - 0.012), (0.0095, 0.014, 0.010), "#eae2c4", top=0.8)
    return m


def rib_cage(color=BONE):
    m = Skin()
    m.tube([(0, -0.06, -0.045, 0.020, 0.020), (0, 0.12, -0.060, 0.018, 0.018), (0, 0.30, -0.078, 0.018, 0.018),
            (0, 0.50, -0.030, 0.016, 0.016)], lambda row, angle: shade(color, (0, -0.1)[row % 2]), 6, (0, 0, 1))
    for i in range(5):
        y, w, f = 0.145 + i * 0.062, (0.112, 0.132, 0.142, 0.140, 0.118)[i], (0.078, 0.094, 0.098, 0.088, 0.066)[i]
        side = Skin().tube([(0.006, y + 0.035, -0.080, 0.012, 0.009), (w * 0.72, y + 0.030, -0.074, 0.012, 0.009),
                            (w, y + 0.008, 0.0, 0.013, 0.009), (w * 0.68, y - 0.014, f * 0.86, 0.012, 0.008),
                            (0.016, y - 0.004, f, 0.010, 0.008)], shade(color, (0.04, -0.03)[i % 2]), 4, (0, 1, 0))
        m.both(side)
    m.block((0, 0.275, 0.088), (0.030, 0.22, 0.014), shade(color, -0.06), (-3, 0, 0), 1.3)
    side = Skin().tube([(0.012, 0.425, 0.062, 0.011, 0.010), (0.110, 0.452, 0.040, 0.012, 0.010),
                        (0.204, 0.436, 0.0, 0.015, 0.012)], color, 5, (0, 1, 0))
    side.tube([(0.050, 0.400, -0.096, 0.036, 0.008), (0.120, 0.420, -0.088, 0.040, 0.008),
               (0.196, 0.438, -0.020, 0.014, 0.012)], shade(color, -0.05), 5, (0, 0, 1))
    return m.both(side)


def hip_bones(color=BONE):
    m = Skin().tube([(0, -0.040, -0.040, 0.034, 0.022), (0, 0.06, -0.046, 0.030, 0.022)], shade(color, -0.08), 6,
                    (0, 0, 1))
    side = Skin().tube([(0.020, 0.030, -0.050, 0.030, 0.012), (0.086, 0.046, -0.018, 0.046, 0.011),
                        (0.118, 0.016, 0.030, 0.036, 0.011), (0.092, -0.044, 0.036, 0.018, 0.014),
                        (0.012, -0.066, 0.044, 0.012, 0.012)], lambda row, angle: shade(color, (0.05, -0.03)[row % 2]),
                       5, (0, 1, 0.3))
    return m.both(side)


def bone_hand():
    m = Skin().block((0, -0.022, 0), (0.016, 0.046, 0.052), BONE, top=0.8)
    for i in range(4):
        z = 0.026 - i * 0.017
        m.tube([(-0.002, -0.044, z, 0.0062, 0.0068), (-0.008, -0.086, z * 1.15, 0.0058, 0.0062),
                (-0.028, -0.116, z * 1.1, 0.0045, 0.0045)], shade(BONE, (0.06, -0.04)[i % 2]), 4, (1, 0, 0))
    return m.tube([(-0.004, -0.006, 0.026, 0.007, 0.007), (-0.016, -0.036, 0.050, 0.006, 0.006),
                   (-0.028, -0.064, 0.052, 0.005, 0.005)], BONE, 4, (1, 0, 0))


def bone_foot():
    m = Skin().block((0, -0.030, -0.050), (0.040, 0.052, 0.060), shade(BONE, -0.05), top=0.8)
    for i in range(4):
        x = -0.024 + i * 0.017
        m.tube([(x * 0.8, -0.026, -0.020, 0.009, 0.010), (x, -0.040, 0.060, 0.008, 0.009),
                (x * 1.15, -0.052, 0.116 - i * 0.008, 0.006, 0.007)], shade(BONE, (0.05, -0.04)[i % 2]), 4, (0, 1, 0))
    return m


def sailor_rags(m):
    """The remains of a striped shirt over the ribs."""
    body = [(-0.02, 0.118, 0.090, 0.094), (0.10, 0.128, 0.100, 0.100), (0.22, 0.150, 0.112, 0.110),
            (0.34, 0.166, 0.110, 0.116), (0.42, 0.178, 0.082, 0.112), (0.468, 0.110, 0.066, 0.090)]
    rows = trunk(body)
    m.put(
        torn(
            rows, "#7a4238", lambda angle, row: (row < 3 and -60 < angle < 5) or (row == 3 and -35 < angle < 5) or
            (row == 4 and abs(angle) < 25) or (row == 1 and 90 < angle < 150), low=0.06, seed=4))
    return m.loft([ring(-0.035, 0.122, 0.096, 0.098, square=2.3),
                   ring(0.010, 0.118, 0.092, 0.096, square=2.3)], "#4a3524", 12).block((0, -0.012, 0.096),
                                                                                       (0.05, 0.05, 0.014), "#b99a4a")


def captain_coat(m):
    navy, gold = "#2f3b52", "#c79a45"
    body = [(-0.05, 0.170, 0.130, 0.140), (0.02, 0.138, 0.108, 0.112), (0.14, 0.146, 0.114, 0.114),
            (0.26, 0.168, 0.126, 0.122), (0.36, 0.186, 0.120, 0.126), (0.43, 0.196, 0.090, 0.118),
            (0.474, 0.120, 0.072, 0.092)]
    m.put(
        torn(trunk(body), navy, lambda angle, row: abs(angle) < (24 if row < 4 else 30) or (row == 1 and angle < -140),
             low=0.02, seed=2))
    for side in (-1, 1):
        for i in range(4):  # its buttons
            m.block(on(body, side * 36, 0.06 + i * 0.085, 0.006), (0.020, 0.020, 0.010), gold, (0, side * 30, 0))
        m.put(
            Skin().loft([
                ring(-0.020, 0.080, 0.078, square=2.3),
                ring(0.014, 0.074, 0.072, square=2.3),
                ring(0.030, 0.030, 0.030)
            ], lambda angle, row: (shade(gold, -0.15), gold)[row % 2], 8), (side * 0.205, 0.448, 0), (0, 0, -side * 12))
    strap(m, body, "#8d2f2a", 0.05, 0.42, 0.07, 0.016)
    return m.loft([ring(0.0, 0.150, 0.118, 0.122, square=2.3),
                   ring(0.05, 0.148, 0.116, 0.120, square=2.3)], "#3d2a1c", 12).block((0, 0.025, 0.118),
                                                                                      (0.07, 0.06, 0.016), gold)


def tricorn(color="#262b38", trim="#c79a45"):
    m = hat(color, 0.20, 0.10, trim, 0.0, 0.85, 0.216)

    # The brim is folded up on three sides.
    def fold(x, y, z):
        away = math.hypot(x, z)
        if y > 0.232 or away < 0.15:
            return x, y, z
        a = math.atan2(x, z)
        up = (1 - abs(math.cos(1.5 * a)))**1.0
        return x * (1 - 0.30 * up), y + 0.105 * up, z * (1 - 0.30 * up)

    m.bent(fold)
    m.block((0, 0.270, 0.128), (0.030, 0.036, 0.010), "#e2d8b8")
    return m


# ---- The masked folk ----


def mask(color, paint, feathers, horns=False, wide=0.125, high=1.0):
    """A mask carved of wood, taller than a face."""
    m, dark = Skin(), "#17110d"
    m.loft([
        ring(-0.060 * high, wide * 0.42, 0.040, 0.006, z=0.086),
        ring(-0.010, wide * 0.78, 0.048, 0.01, z=0.094),
        ring(0.070, wide, 0.050, 0.012, z=0.100),
        ring(0.160, wide * 1.05, 0.048, 0.012, z=0.104),
        ring(0.250 * high, wide * 0.88, 0.040, 0.012, z=0.104),
        ring(0.312 * high, wide * 0.46, 0.028, 0.008, z=0.100)
    ], lambda angle, row: shade(color, -0.3) if abs(angle) > 90 else paint
           if (row == 0 or (row in (3, 4) and abs(angle) < 20)) else shade(color, (0, -0.08)[row % 2]), 12)
    side = Skin().block((0.056, 0.142, 0.140), (0.058, 0.030, 0.024), dark, (0, 22, 16))
    side.block((0.058, 0.166, 0.146), (0.072, 0.014, 0.026), paint, (0, 22, 16))
    side.block((0.070, 0.080, 0.134), (0.046, 0.016, 0.02), paint, (0, 34, -24))
    m.both(side)
    m.block((0, 0.100, 0.154), (0.026, 0.090, 0.030), shade(color, 0.12), (-6, 0, 0), 0.6)
    m.block((0, 0.018, 0.138), (0.072, 0.026, 0.020), dark)
    for i in range(4):
        m.block((-0.026 + i * 0.0175, 0.024, 0.146), (0.012, 0.014, 0.010), "#efe6c8", (180, 0, 0), 0.4)
    for i, feather in enumerate(feathers):
        a = (i - (len(feathers) - 1) / 2) * 19
        x, y = 0.085 * math.sin(math.radians(a * 1.6)), 0.262
        long = 0.25 - 0.0018 * abs(a) * 2
        tip = (x + long * math.sin(math.radians(a)), y + long * math.cos(math.radians(a)), 0.03)
        mid = [p + (q - p) * 0.6 for p, q in zip((x, y, 0.09), tip)]
        m.tube([(x, y, 0.092, 0.010, 0.006), (*mid, 0.026, 0.006), (*tip, 0, 0)], feather, 4, (0, 0, 1), tip=True,
               turn=0)
    if horns:
        horn = Skin().tube([(0.096, 0.216, 0.100, 0.036, 0.036), (0.190, 0.262, 0.100, 0.030, 0.030),
                            (0.250, 0.350, 0.110, 0.018, 0.018), (0.246, 0.440, 0.130, 0, 0)],
                           lambda row, angle: shade("#e8e0c8", -0.08 * row), 6, (0, 0, 1), tip=True)
        m.both(horn)
    return m


def masked_head(made):
    m = Skin()
    m.loft([ring(-0.09, 0.056, 0.05, 0.058, z=-0.018),
            ring(0.03, 0.055, 0.05, 0.055, z=-0.012)], shade(HIDE, -0.1), 8, ends=(False, False))
    m.loft([
        ring(0.0, 0.060, 0.07, 0.05, z=0.02),
        ring(0.06, 0.086, 0.08, 0.09),
        ring(0.14, 0.098, 0.09, 0.112),
        ring(0.21, 0.096, 0.09, 0.112),
        ring(0.262, 0.070, 0.066, 0.080),
        ring(0.286, 0.03, 0.03, 0.04)
    ], HIDE, 10)
    locks(m, "#1f1a1a", [[(x, 0.24, -0.07, 0.034), (x * 1.5, 0.12, -0.136, 0.034), (x * 1.8, -0.02, -0.146, 0.026),
                          (x * 1.9, -0.12, -0.13, 0)] for x in (-0.06, -0.02, 0.02, 0.06)], 0.018)
    return m.put(made)


def masked_chest(paint, band, chief=False):
    m = Skin().loft(
        trunk(MAN), lambda angle, row: paint if (row == 3 and abs(angle) < 75 and round(angle / 30) % 2) or
        (row == 1 and abs(angle) < 40) else shade(HIDE, (0, -0.05)[row % 2]), 12)
    strap(m, MAN, band, 0.04, 0.43, 0.05, 0.012)
    m.loft([ring(0.448, 0.150, 0.094, 0.104), ring(0.492, 0.098, 0.076, 0.086)], "#5a3f28", 12, thick=0.012,
           ends=(False, False))
    for i in range(7):  # teeth on a string
        a = -54 + i * 18
        x, y, z = on(MAN, a, 0.432, 0.018)
        m.block((x, y - 0.012, z), (0.018, 0.046 if i % 2 else 0.034, 0.014), "#efe6c8", (180, a, 0), 0.3)
    if chief:
        m.loft([
            ring(-0.50, 0.300, 0.1, 0.250, z=-0.06),
            ring(-0.10, 0.240, 0.1, 0.200, z=-0.04),
            ring(0.30, 0.225, 0.1, 0.170, z=-0.02),
            ring(0.455, 0.200, 0.1, 0.140)
        ], lambda angle, row: shade("#7a2320", (0, -0.12)[round(angle / 22) % 2])
               if abs(angle) > 100 else None, 16, thick=0.02, ends=(False, False), lining="#4a1614")
        for i in range(9):  # fur around the shoulders
            a = math.radians(-150 + i * 37.5)
            m.put(
                Skin().loft(
                    [ring(-0.05, 0.02, 0.02), ring(0, 0.062, 0.05),
                     ring(0.05, 0.03, 0.03)], shade("#cdbd9a", (0, -0.12)[i % 2]), 6),
                (0.19 * math.sin(a), 0.46 - 0.02 * abs(math.sin(a)), 0.11 * math.cos(a)), (0, math.degrees(a), 20))
    return m


def straw(m, color="#c2a45c", low=-0.30, wide=0.235):
    """A skirt of straw on the hips."""
    for i in range(14):
        a = math.tau * i / 14
        x, z = math.sin(a), math.cos(a)
        long = low + 0.05 * (i % 3) * 0.6
        m.tube([(0.150 * x, 0.035, 0.112 * z, 0.036, 0.010), (0.192 * x, -0.12, 0.160 * z, 0.044, 0.010),
                (wide * x, long, 0.205 * z, 0.018, 0.006)], shade(color, (0.06, -0.1, -0.02)[i % 3]), 4, (x, 0.2, z))
    return m.loft([ring(0.020, 0.166, 0.126, 0.122, square=2.3),
                   ring(0.062, 0.160, 0.120, 0.116, square=2.3)], "#6b4a2c", 12)


def banded(limb, at, color, wide, high=0.04):
    """A limb with a coloured band around it. The limb itself stays white."""
    return limb.loft([ring(at, wide, wide * 1.06), ring(at + high, wide, wide * 1.06)], color, 8)


# ---- Trolls and stones ----


def rock(size, at=(0, 0, 0), turn=(0, 0, 0), color=STONE, seed=1, moss=0.0):
    """A boulder about as large as `size`; its top may be mossy."""
    chance = random.Random(seed)
    x, y, z = (v / 2 for v in size)
    rows = [
        ring(h * y, x * w * chance.uniform(0.9, 1.08), z * w * chance.uniform(0.9, 1.08),
             z * w * chance.uniform(0.9, 1.08), x * chance.uniform(-0.08, 0.08), z * chance.uniform(-0.08, 0.08), 2.8)
        for h, w in ((-1, 0.62), (-0.55, 0.96), (0.25, 1.0), (0.8, 0.80), (1, 0.45))
    ]
    part = Skin().loft(
        rows, lambda angle, row: "#5f7a3c"
        if moss and row >= 3 else shade(color, (0, -0.09, 0.06)[(row + round(angle / 50)) % 3]), 7,
        turn=chance.random())
    return Skin().put(part, at, turn)


def troll():
    green, belly, dark = "#6c7f55", "#98a878", "#566843"
    m = Skin()
    body = [(-0.10, 0.236, 0.26, 0.18), (0.02, 0.282, 0.34, 0.20), (0.16, 0.300, 0.35, 0.22), (0.30, 0.320, 0.28, 0.25),
            (0.42, 0.330, 0.20, 0.25), (0.52, 0.250, 0.15, 0.21), (0.58, 0.13, 0.10, 0.13)]
    m.loft([ring(y, w, f, b, square=2.2) for y, w, f, b in body], lambda angle, row: belly
           if abs(angle) < 50 and row < 4 else shade(green, (0, -0.07)[round(angle / 30 + row) % 2]), 12)
    for i in range(7):  # warts and a mane down its back
        x, y, z = on(body, (150, 200, 165, 215, 120, 240, 180)[i], (0.1, 0.2, 0.32, 0.4, 0.3, 0.14, 0.05)[i], 0.0)
        m.block((x, y, z), (0.05, 0.05, 0.05), dark, (20 * i, 35 * i, 0))
    strap(m, body, "#5a4630", 0.06, 0.46, 0.08, 0.02)
    chest = m
    face = Skin()
    face.loft([
        ring(-0.05, 0.10, 0.08, 0.10),
        ring(0.02, 0.130, 0.130, 0.11),
        ring(0.08, 0.134, 0.124, 0.12),
        ring(0.14, 0.118, 0.112, 0.12),
        ring(0.17, 0.118, 0.130, 0.118),
        ring(0.23, 0.096, 0.088, 0.105),
        ring(0.265, 0.05, 0.04, 0.06)
    ], lambda angle, row: shade(green, (0, -0.06)[row % 2]), 10)
    face.tube([(0, 0.150, 0.110, 0.020, 0.020), (0, 0.105, 0.164, 0.034, 0.030), (0, 0.070, 0.174, 0.040, 0.028),
               (0, 0.052, 0.140, 0.02, 0.02)], "#9a8a62", 6, (0, 0, 1))
    side = Skin().block((0.056, 0.140, 0.104), (0.040, 0.022, 0.016), "#f3d34a", (0, 24, 0)).block(
        (0.052, 0.139, 0.110), (0.014, 0.020, 0.014), "#1c1512", (0, 24, 0))
    side.block((0.060, 0.166, 0.110), (0.084, 0.026, 0.040), dark, (8, 24, 12))
    side.tube([(0.050, 0.030, 0.122, 0.016, 0.016), (0.062, 0.070, 0.146, 0.014, 0.014), (0.060, 0.122, 0.150, 0, 0)],
              "#efe6c8", 5, (0, 0, 1), tip=True)
    side.tube([(0.120, 0.120, 0.0, 0.030, 0.016), (0.190, 0.140, -0.020, 0.034, 0.012), (0.256, 0.176, -0.050, 0, 0)],
              shade(green, -0.1), 5, (0, 0, 1), tip=True)
    face.both(side).block((0, 0.022, 0.128), (0.120, 0.014, 0.014), "#3a2a24")
    locks(face, "#2f2a22", [[(0, 0.25, 0.05, 0.03), (0, 0.33, 0.0, 0.04), (0, 0.30, -0.10, 0.03),
                             (0, 0.2, -0.16, 0)], [(0, 0.24, -0.06, 0.04), (0.01, 0.2, -0.15, 0.04),
                                                   (0, 0.06, -0.19, 0)]], 0.03)
    hips = Skin().loft([ring(-0.20, 0.170, 0.15, 0.15),
                        ring(-0.08, 0.235, 0.22, 0.18),
                        ring(0.08, 0.235, 0.25, 0.18)], dark, 12)
    hips.put(
        torn([ring(-0.30, 0.27, 0.26, 0.23),
              ring(-0.10, 0.262, 0.26, 0.21),
              ring(0.06, 0.248, 0.268, 0.19)], "#5a4630", lambda angle, row: row == 0 and 40 < abs(angle) < 80,
             low=0.07, seed=7))
    hips.loft([ring(0.02, 0.262, 0.285, 0.205), ring(0.07, 0.258, 0.282, 0.20)], "#8a6a42", 12)
    arm = Skin().loft([
        ring(-0.31, 0.080, 0.084),
        ring(-0.18, 0.098, 0.104),
        ring(-0.04, 0.122, 0.130),
        ring(0.05, 0.110, 0.118),
        ring(0.09, 0.06, 0.06)
    ], lambda angle, row: shade(green, (0, -0.06)[row % 2]), 8)
    lower = Skin().loft(
        [ring(-0.30, 0.068, 0.074),
         ring(-0.20, 0.088, 0.094),
         ring(-0.07, 0.106, 0.112),
         ring(0.03, 0.080, 0.084)], lambda angle, row: shade(green, (0, -0.06)[row % 2]), 8)
    lower.loft([ring(-0.27, 0.090, 0.096), ring(-0.20, 0.102, 0.108)], "#5a4630", 8)
    fist = Skin().put(hand(), (0, 0, 0), size=2.3)
    fist.faces = [(green if color != "#f4f4f4" else shade(green, 0.08), corners) for color, corners in fist.faces]
    leg = Skin().loft(
        [ring(-0.43, 0.090, 0.094),
         ring(-0.28, 0.108, 0.112),
         ring(-0.05, 0.132, 0.140),
         ring(0.04, 0.11, 0.12)], dark, 8)
    low = Skin().loft([
        ring(-0.42, 0.076, 0.080),
        ring(-0.30, 0.080, 0.086),
        ring(-0.12, 0.106, 0.104, 0.120),
        ring(0.03, 0.084, 0.088)
    ], green, 8)
    sole = Skin().put(foot(), (0, 0.0, 0.0), size=(1.9, 1.0, 1.35))
    sole.faces = [(green if color == WHITE else "#d8cfae", corners) for color, corners in sole.faces]
    trunk_ = Skin().tube([(0, -0.05, -0.20, 0.050, 0.050), (0, -0.05, 0.30, 0.070, 0.070),
                          (0.02, -0.04, 0.80, 0.120, 0.120), (0.0, -0.04, 1.10, 0.135, 0.130),
                          (0, -0.04, 1.14, 0.09, 0.09)], lambda row, angle:
                         ("#5f432a", "#6b4c30", "#5a3f28", "#c9a877")[row], 7, (0, 1, 0))
    for at, way in (((0.10, -0.04, 0.86), (0.24, 0.04, 0.98)), ((-0.08, -0.10, 0.70), (-0.20, -0.16, 0.84)),
                    ((0, 0.06, 0.98), (0.03, 0.20, 1.04))):
        trunk_.tube([(*at, 0.034, 0.034), (*way, 0.018, 0.018)], "#4f3824", 5, (0.3, 1, 0.2))
    return chest, face, hips, arm, lower, fist, leg, low, sole, trunk_


def stone_giant():
    fire = "#ff9a3a"
    chest = rock((0.66, 0.50, 0.52), (0, 0.36, 0), (4, 10, 3), seed=3,
                 moss=1).put(rock((0.50, 0.34, 0.42), (0, 0.06, 0.01), (0, 40, 0), shade(STONE, -0.16), 5))
    chest.put(rock((0.34, 0.30, 0.30), (-0.20, 0.50, -0.06), (10, 70, 8), shade(STONE, 0.05), 8,
                   1)).put(rock((0.26, 0.24, 0.26), (0.22, 0.52, -0.08), (0, 20, -12), shade(STONE, -0.08), 9, 1))
    for at, size, turn in (((0.03, 0.30, 0.262), (0.044, 0.26, 0.03), 26), ((-0.07, 0.24, 0.258), (0.034, 0.20, 0.03),
                                                                            -36),
                           ((0.09, 0.42, 0.252), (0.03, 0.14, 0.03), -20), ((0.0, 0.08, 0.215), (0.03, 0.12, 0.03),
                                                                            10)):
        chest.block(at, size, fire, (0, 0, turn), 0.3)
    face = rock((0.30, 0.27, 0.30), (0, 0.12, 0.02), (0, 12, 0), seed=11,
                moss=1).put(rock((0.30, 0.10, 0.16), (0, 0.185, 0.10), (8, 0, 0), shade(STONE, -0.14),
                                 12)).put(rock((0.24, 0.11, 0.22), (0, 0.010, 0.05), (0, 30, 0), shade(STONE, -0.1),
                                               13))
    face.both(Skin().block((0.062, 0.130, 0.158), (0.056, 0.030, 0.03), "#ffc456", (0, 14, 10)))
    hips = rock((0.46, 0.30, 0.38), (0, 0.0, 0), (0, 25, 0), shade(STONE, -0.12), 15)
    arm = rock((0.30, 0.34, 0.32), (0, -0.03, 0), (0, 15, 0), seed=17,
               moss=1).put(rock((0.20, 0.24, 0.20), (0, -0.22, 0), (0, 50, 0), shade(STONE, -0.1), 18))
    lower = rock((0.27, 0.32, 0.28), (0, -0.16, 0), (0, 35, 0), seed=19)
    fist = rock((0.32, 0.28, 0.32), (0, -0.06, 0), (0, 20, 0), shade(STONE, -0.14), 21)
    leg = rock((0.27, 0.44, 0.30), (0, -0.18, 0), (0, 30, 0), shade(STONE, -0.08), 23)
    low = rock((0.28, 0.40, 0.30), (0, -0.18, 0), (0, 10, 0), seed=25)
    sole = rock((0.30, 0.15, 0.40), (0, 0.012, 0), (0, 5, 0), shade(STONE, -0.14), 27)
    return chest, face, hips, arm, lower, fist, leg, low, sole


# ---- Weapons and tools, held in the right hand and pointing ahead ----


def spear():
    m = Skin().tube([(0, -0.05, -0.48, 0.016, 0.016), (0, -0.05, 1.02, 0.016, 0.016)], "#6b4a2c", 6, (0, 1, 0))
    m.tube([(0, -0.05, 0.98, 0.012, 0.010), (0, -0.05, 1.06, 0.050, 0.012), (0, -0.05, 1.28, 0, 0)], "#a9b1b6", 4,
           (0, 1, 0), tip=True, turn=0)
    m.tube([(0, -0.05, 0.90, 0.024, 0.024), (0, -0.05, 1.00, 0.024, 0.024)], "#cdb37a", 6, (0, 1, 0))
    for i, color in enumerate(("#e0552e", "#e8e0c8", "#e0552e")):
        m.tube([(0, -0.06, 0.92, 0.008, 0.004), (-0.03 + 0.03 * i, -0.14, 0.90, 0.018, 0.004),
                (-0.04 + 0.04 * i, -0.22, 0.87, 0, 0)], color, 4, (0, 0, 1), tip=True, turn=0)
    return m


def shield(wood="#8a5f34", mark="#f0e6cc"):
    """A shield on the left forearm, with its front to the side."""
    m = Skin()
    disc = Skin().loft(
        [ring(-0.018, 0.27, 0.35),
         ring(0.010, 0.28, 0.36),
         ring(0.040, 0.20, 0.27),
         ring(0.052, 0.08, 0.10)], lambda angle, row: (shade(wood, -0.3), shade(wood, -0.12)
                                                       if round(angle / 36) % 2 else wood, mark
                                                       if abs(abs(angle) - 90) > 60 else wood, mark)[row], 10)
    return m.put(disc, (-0.07, 0, 0.05), (0, 0, 90))


def spiked_club():
    m = Skin().tube([(0, -0.05, -0.14, 0.024, 0.024), (0, -0.05, 0.46, 0.030, 0.030), (0, -0.05, 0.62, 0.090, 0.090),
                     (0, -0.05, 0.90, 0.110, 0.110), (0, -0.05, 0.98, 0.060, 0.060)], lambda row, angle:
                    ("#5a3f28", "#4a3526", "#4a3526", "#3f2d20")[row], 7, (0, 1, 0))
    for i in range(9):
        a, z = i * 2.4, 0.62 + i * 0.035
        x, y = math.sin(a), math.cos(a)
        m.tube([(0.08 * x, -0.05 + 0.08 * y, z, 0.020, 0.020), (0.17 * x, -0.05 + 0.17 * y, z, 0, 0)], "#f2ead4", 4,
               (0, 0, 1), tip=True)
    return m


def cutlass():
    m = Skin().tube([(0, -0.05, -0.06, 0.013, 0.016), (0, -0.05, 0.07, 0.013, 0.016)], "#5a3a22", 6, (0, 1, 0))
    m.tube([(0, -0.05, 0.065, 0.034, 0.050), (0, -0.05, 0.085, 0.034, 0.050)], "#b9903f", 8, (0, 1, 0))
    m.tube([(0, -0.012, 0.075, 0.012, 0.006), (0, 0.012, 0.0, 0.012, 0.006), (0, -0.03, -0.065, 0.012, 0.006)],
           "#b9903f", 4, (0, 1, 0))
    return m.tube([(0, -0.052, 0.085, 0.006, 0.024), (0, -0.062, 0.34, 0.006, 0.030), (0, -0.040, 0.56, 0.006, 0.034),
                   (0, 0.010, 0.72, 0, 0)], lambda row, angle: shade("#a3a49e", (0.05, -0.04, 0.1)[row]), 4, (0, 1, 0),
                  tip=True, turn=0)


def boarding_axe():
    m = Skin().tube([(0, -0.05, -0.18, 0.018, 0.020), (0, -0.05, 0.74, 0.018, 0.022)], "#5a3f28", 6, (0, 1, 0))
    m.tube([(0, -0.05, 0.62, 0.014, 0.050), (0, -0.15, 0.62, 0.012, 0.070), (0, -0.24, 0.62, 0.003, 0.135)],
           lambda row, angle: ("#77757a", "#b4b6ba")[row], 4, (0, 0, 1), turn=0.5)
    return m.tube([(0, -0.03, 0.62, 0.014, 0.032), (0, 0.12, 0.60, 0, 0)], "#77757a", 4, (0, 0, 1), tip=True)
