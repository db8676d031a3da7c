"""Four-legged beasts, a hen, crabs and the kraken. The beasts' backs are 0.6 m high, to fit their joints."""

import math

from foes import rock
from sculpt import Skin, ring, shade

UP = (0, 1, 0)


def fur(main, dark, light, back=50, belly=125):
    """A coat that is darker above and lighter below."""

    def paint(row, angle):
        color = dark if abs(angle) < back else light if abs(angle) > belly else main
        return shade(color, (0, -0.06)[(row + round(angle / 40)) % 2])

    return paint


def along(rows):
    """A path for tube(), from rows of (z, y, half width, half height) from the back to the front."""
    return [(0, y, z, w, h) for z, y, w, h in rows]


def tufts(m, color, places, long=0.10, wide=0.035):
    """Tufts of fur that stand out: (x, y, z, dx, dy, dz)."""
    for i, (x, y, z, dx, dy, dz) in enumerate(places):
        tip = (x + dx * long, y + dy * long, z + dz * long)
        m.tube([(x, y, z, wide, wide * 0.5), (*tip, 0, 0)], shade(color, (0, -0.1, 0.06)[i % 3]), 4,
               (dy + 0.01, abs(dx) + 0.2, 0.1), tip=True, turn=0)
    return m


def eyes(m, x, y, z, color="#1c1512", size=0.022, glow=None, turn=48):
    side = Skin().block((x, y, z), (size * 1.1, size, 0.014), glow or color, (0, turn, 0))
    if glow:
        side.block((x + 0.003, y, z + 0.003), (size * 0.45, size * 1.02, 0.014), "#14100c", (0, turn, 0))
    return m.both(side)


def leg(color, thick=1.0, back=False, dark=None):
    """The upper half of a leg, from the shoulder or the hip."""
    t = thick
    rows = [
        ring(-0.29, 0.036 * t, 0.038 * t),
        ring(-0.18, 0.048 * t, 0.056 * t),
        ring(-0.04, 0.066 * t, 0.086 * t),
        ring(0.08, 0.050 * t, 0.076 * t)
    ]
    if back:
        rows = [
            ring(-0.29, 0.036 * t, 0.040 * t, z=0.010),
            ring(-0.17, 0.052 * t, 0.070 * t, z=0.020),
            ring(-0.03, 0.074 * t, 0.108 * t, z=0.012),
            ring(0.10, 0.052 * t, 0.084 * t)
        ]
    return Skin().loft(rows, lambda angle, row: shade(color, (0, -0.06)[(row + round(angle / 60)) % 2]), 7)


def paw(color, toes, thick=1.0, hoof=False):
    """The lower half of a leg; its sole is 0.28 below its joint."""
    t = thick
    m = Skin().loft([
        ring(-0.25, 0.028 * t, 0.030 * t),
        ring(-0.10, 0.030 * t, 0.034 * t),
        ring(0.0, 0.036 * t, 0.042 * t),
        ring(0.03, 0.026 * t, 0.030 * t)
    ], color, 6)
    if hoof:
        return m.loft([ring(-0.28, 0.036 * t, 0.044 * t, z=0.010), ring(-0.235, 0.031 * t, 0.034 * t)], toes, 6)
    m.loft([
        ring(-0.28, 0.046 * t, 0.068 * t, 0.040 * t, z=0.010),
        ring(-0.252, 0.044 * t, 0.062 * t, 0.038 * t, z=0.010),
        ring(-0.225, 0.032 * t, 0.030 * t)
    ], toes, 7)
    for i in (-1, 0, 1):
        m.block((i * 0.026 * t, -0.268, 0.078 * t - abs(i) * 0.008), (0.012, 0.014, 0.024), "#2a2320", top=0.6)
    return m


class Beast:
    """The skins for the joints of a four-legged beast."""

    def __init__(self, name, body, neck, head, tail, legs, thick=1.0, hoof=False, socks=None, toes=None,
                 back_thick=None):
        main = legs
        self.name = name
        self.skins = {"Body": body, "Body/Neck": neck, "Body/Neck/Head": head, "Body/Tail": tail}
        front, hind, low = leg(main, thick), leg(main, back_thick or thick,
                                                 True), paw(socks or shade(main, -0.2), toes
                                                            or shade(socks or main, -0.3), thick, hoof)
        for side in ("Left", "Right"):
            self.skins["Body/Front" + side], self.skins["Body/Back" + side] = ("Front", front), ("Back", hind)
            self.skins["Body/Front" + side + "/Shin"] = self.skins["Body/Back" + side + "/Shin"] = ("Shin", low)


def wolf(main="#7b7f86", dark="#4a4d53", light="#b9b7b0", glow="#f0c84a"):
    coat = fur(main, dark, light)
    body = Skin().tube(
        along([(-0.47, 0.07, 0.05, 0.05), (-0.38, 0.03, 0.115, 0.135), (-0.20, 0.01, 0.125, 0.145),
               (0.02, -0.01, 0.135, 0.160), (0.22, -0.02, 0.160, 0.205), (0.38, 0.01, 0.145, 0.195),
               (0.48, 0.06, 0.09, 0.12)]), coat, 9, UP)
    tufts(body, dark,
          [(x, 0.17 - abs(x) * 0.4, z, x * 2, 0.5, -1)
           for z, x in ((0.36, 0), (0.26, 0.05), (0.26, -0.05), (0.14, 0), (0.0, 0.04), (-0.02, -0.04), (-0.18, 0))],
          0.13, 0.05)
    tufts(body, light, [(0, -0.14, 0.40, 0, -0.9, 0.3), (0.07, -0.10, 0.40, 0.3, -0.8, 0.2),
                        (-0.07, -0.10, 0.40, -0.3, -0.8, 0.2)], 0.13, 0.05)
    neck = Skin().tube(
        along([(-0.10, -0.02, 0.13, 0.17), (0.04, 0.02, 0.135, 0.165), (0.15, 0.05, 0.11, 0.13),
               (0.22, 0.06, 0.07, 0.08)]), coat, 9, UP)
    tufts(neck, main, [(s * 0.11, -0.02 + i * 0.05, 0.08, s * 0.9, -0.3 + i * 0.2, -0.7)
                       for s in (-1, 1)
                       for i in range(3)] + [(0, -0.11, 0.10, 0, -0.9, -0.4)], 0.13, 0.05)
    head = Skin().tube(
        along([(-0.09, 0.01, 0.07, 0.08), (0.0, 0.02, 0.105, 0.105), (0.09, 0.015, 0.098, 0.090),
               (0.155, -0.010, 0.058, 0.058), (0.26, -0.024, 0.042, 0.040), (0.325, -0.026, 0.032, 0.030)]),
        fur(main, dark, light, 35, 95), 8, UP)
    head.tube(along([(0.10, -0.075, 0.045, 0.018), (0.285, -0.074, 0.026, 0.014)]), shade(light, -0.2), 6, UP)
    head.block((0, -0.006, 0.325), (0.040, 0.032, 0.030), "#1c1817")
    ear = Skin().tube([(0.066, 0.085, 0.0, 0.046, 0.018), (0.085, 0.150, -0.012, 0.032, 0.012),
                       (0.094, 0.215, -0.020, 0, 0)], dark, 4, (0, 0, 1), tip=True, turn=0)
    ear.tube([(0.068, 0.095, 0.014, 0.026, 0.006), (0.090, 0.185, -0.004, 0, 0)], shade(light, -0.25), 4, (0, 0, 1),
             tip=True, turn=0)
    ear.tube([(0.098, -0.01, 0.02, 0.05, 0.02), (0.150, -0.05, -0.03, 0, 0)], light, 4, (0, 0, 1), tip=True,
             turn=0)  # its cheeks
    ear.block((0.026, -0.052, 0.285), (0.010, 0.026, 0.010), "#f2ead4", (180, 0, 0), 0.3)
    ear.block((0.058, 0.066, 0.118), (0.060, 0.014, 0.03), dark, (0, 40, 24))
    head.both(ear)
    eyes(head, 0.062, 0.042, 0.124, glow=glow, size=0.026)
    tail = Skin().tube([(0, 0.02, 0.02, 0.03, 0.03), (0, -0.10, -0.02, 0.062, 0.06), (0, -0.28, -0.03, 0.075, 0.07),
                        (0, -0.42, 0.0, 0.045, 0.045), (0, -0.50, 0.01, 0, 0)], lambda row, angle:
                       (dark, main, main, light)[row], 7, (0, 0, 1), tip=True)
    return Beast("Wolf", body, neck, head, tail, main, 1.05, socks=dark, toes=shade(dark, -0.15))


def boar(main="#7a5f4e", dark="#43332b", light="#8f7462", glow=None):
    coat = fur(main, dark, light, 45, 140)
    body = Skin().tube(
        along([(-0.47, 0.04, 0.08, 0.09), (-0.38, 0.01, 0.165, 0.18), (-0.16, 0.0, 0.195, 0.205),
               (0.10, 0.02, 0.215, 0.245), (0.30, 0.04, 0.210, 0.260), (0.44, 0.03, 0.150, 0.190)]), coat, 9, UP)
    tufts(body, "#2f2521",
          [(0.02 * (i % 3 - 1), (0.19, 0.25, 0.27, 0.26, 0.24, 0.23, 0.21, 0.19, 0.18, 0.16)[i], 0.42 - i * 0.085, 0.2 *
            (i % 3 - 1), 0.9, -0.6) for i in range(10)], 0.15, 0.045)
    neck = Skin().tube(along([(-0.12, 0.0, 0.175, 0.21), (0.06, 0.0, 0.155, 0.18), (0.20, -0.01, 0.125, 0.145)]), coat,
                       9, UP)
    tufts(neck, "#2f2521", [(0.02 * (i - 1), 0.15, 0.0 + i * 0.07, 0, 0.9, -0.6) for i in range(3)], 0.13, 0.045)
    head = Skin().tube(
        along([(-0.08, 0.0, 0.11, 0.13), (0.03, 0.01, 0.128, 0.140), (0.13, -0.01, 0.105, 0.115),
               (0.26, -0.045, 0.070, 0.072), (0.36, -0.055, 0.062, 0.060)]), coat, 8, UP)
    head.tube(along([(0.355, -0.052, 0.072, 0.066), (0.385, -0.052, 0.068, 0.062)]), "#c08f7e", 8, UP)
    head.both(Skin().block((0.024, -0.050, 0.386), (0.016, 0.024, 0.010), "#4a2f2a"))
    side = Skin().tube([(0.070, -0.080, 0.270, 0.020, 0.020), (0.118, -0.050, 0.300, 0.018, 0.018),
                        (0.128, 0.030, 0.310, 0, 0)], "#f0e8cf", 5, (0, 0, 1), tip=True)
    side.tube([(0.080, 0.110, 0.0, 0.046, 0.014), (0.138, 0.176, 0.010, 0.036, 0.010), (0.170, 0.220, 0.040, 0, 0)],
              dark, 4, (0, 0, 1), tip=True, turn=0)
    side.block((0.084, 0.052, 0.120), (0.06, 0.018, 0.03), dark, (0, 46, 20))
    head.both(side)
    eyes(head, 0.090, 0.026, 0.126, size=0.022, glow=glow)
    tail = Skin().tube([(0, 0.0, 0, 0.014, 0.014), (0.01, -0.10, -0.03, 0.010, 0.010),
                        (0.0, -0.18, -0.01, 0.008, 0.008)], main, 5, (0, 0, 1)).tube([(0, -0.17, -0.01, 0.02, 0.012),
                                                                                      (0, -0.26, 0, 0, 0)], dark, 4,
                                                                                     (0, 0, 1), tip=True)
    return Beast("Boar", body, neck, head, tail, shade(main, -0.08), 1.1, True, dark, "#241b17", 1.2)


def deer():
    main, dark, light = "#b07a48", "#8a5a32", "#e9dcc4"
    coat = fur(main, dark, light, 40, 140)
    body = Skin().tube(
        along([(-0.46, 0.08, 0.05, 0.06), (-0.38, 0.04, 0.125, 0.145), (-0.16, 0.0, 0.130, 0.150),
               (0.08, -0.01, 0.140, 0.165), (0.28, 0.0, 0.145, 0.185), (0.44, 0.06, 0.10, 0.13)]), coat, 9, UP)
    for i in range(9):
        x = (0.075, -0.08, 0.10, -0.095)[i % 4]
        body.block((x, 0.115 - 0.3 * abs(x) * 0.2, -0.30 + i * 0.065), (0.022, 0.022, 0.026), light, (0, 0, -x * 400))
    neck = Skin().tube([(0, -0.04, -0.10, 0.11, 0.13), (0, 0.08, 0.0, 0.085, 0.105), (0, 0.22, 0.08, 0.065, 0.080),
                        (0, 0.34, 0.12, 0.055, 0.065)], lambda row, angle: light
                       if abs(angle) > 135 and row > 0 else shade(main, (0, -0.06)[row % 2]), 8, (0, 1, -1))
    head = Skin().tube(
        along([(-0.06, 0.01, 0.05, 0.06), (0.02, 0.02, 0.074, 0.080), (0.10, 0.005, 0.062, 0.066),
               (0.20, -0.025, 0.040, 0.042), (0.28, -0.035, 0.034, 0.034)]), fur(main, dark, light, 40, 130), 8, UP)
    head.block((0, -0.026, 0.284), (0.044, 0.034, 0.022), "#2a211d")
    side = Skin().tube([(0.058, 0.060, -0.02, 0.026, 0.010), (0.130, 0.095, -0.030, 0.044, 0.010),
                        (0.200, 0.110, -0.040, 0, 0)], dark, 4, (0, 0, 1), tip=True, turn=0)
    side.tube([(0.034, 0.080, -0.01, 0.017, 0.017), (0.080, 0.220, -0.060, 0.014, 0.014),
               (0.150, 0.360, -0.040, 0.012, 0.012), (0.130, 0.480, 0.020, 0, 0)], "#d9c9a5", 5, (0, 0, 1), tip=True)
    side.tube([(0.070, 0.190, -0.050, 0.012, 0.012), (0.080, 0.270, 0.060, 0, 0)], "#e6d8b8", 5, UP, tip=True)
    side.tube([(0.140, 0.340, -0.042, 0.012, 0.012), (0.230, 0.420, -0.080, 0, 0)], "#e6d8b8", 5, (0, 0, 1), tip=True)
    head.both(side)
    eyes(head, 0.064, 0.032, 0.070, size=0.030, turn=66)
    tail = Skin().tube([(0, 0.02, 0, 0.035, 0.024), (0, -0.08, -0.02, 0.040, 0.024), (0, -0.17, 0, 0, 0)],
                       lambda row, angle: light if abs(angle) > 90 else main, 6, (0, 0, 1), tip=True)
    return Beast("Deer", body, neck, head, tail, main, 0.86, True, shade(main, -0.14), "#2a211d", 0.95)


def bear(main="#67472f", dark="#4a3322", light="#7d5a3e", glow=None):
    coat = fur(main, light, dark, 40, 130)
    body = Skin().tube(
        along([(-0.52, 0.02, 0.12, 0.13), (-0.40, 0.02, 0.235, 0.25), (-0.14, 0.01, 0.270, 0.275),
               (0.12, 0.04, 0.270, 0.290), (0.32, 0.07, 0.255, 0.300), (0.46, 0.04, 0.17, 0.21)]), coat, 10, UP)
    tufts(body, dark, [(s * 0.24, -0.02 + 0.05 * (i % 2), -0.38 + i * 0.18, s * 0.5, -0.7, -0.6)
                       for s in (-1, 1)
                       for i in range(5)], 0.13, 0.06)
    neck = Skin().tube(along([(-0.14, 0.02, 0.215, 0.24), (0.06, 0.0, 0.19, 0.205), (0.20, -0.01, 0.155, 0.165)]), coat,
                       9, UP)
    head = Skin().tube(
        along([(-0.10, 0.01, 0.12, 0.13), (0.02, 0.02, 0.165, 0.160), (0.12, 0.01, 0.150, 0.140),
               (0.18, -0.025, 0.086, 0.080), (0.29, -0.040, 0.070, 0.064)]), lambda row, angle: "#a9825c"
        if row == 3 else shade(main, (0, -0.06)[row % 2]), 9, UP)
    head.block((0, -0.008, 0.290), (0.062, 0.042, 0.028), "#1c1614").block((0, -0.082, 0.236), (0.086, 0.022, 0.10),
                                                                           shade("#a9825c", -0.2))
    side = Skin().tube([(0.118, 0.120, 0.0, 0.052, 0.020), (0.140, 0.172, 0.0, 0.050, 0.018),
                        (0.146, 0.200, 0.0, 0.026, 0.014)], dark, 7, (0, 0, 1))
    side.block((0.078, 0.066, 0.150), (0.07, 0.016, 0.03), dark, (0, 34, 14))
    head.both(side)
    eyes(head, 0.074, 0.044, 0.156, size=0.024, turn=30, glow=glow)
    tail = Skin().tube([(0, 0.02, 0.02, 0.05, 0.05), (0, -0.05, -0.04, 0.05, 0.05), (0, -0.10, -0.04, 0.02, 0.02)],
                       dark, 6, (0, 0, 1))
    return Beast("Bear", body, neck, head, tail, main, 1.75, socks=dark, toes="#3a281b", back_thick=1.8)


def tiger():
    main, light, black = "#d98332", "#f2e6cf", "#2a1c14"

    def coat(row, angle):
        return light if abs(angle) > 130 else black if row % 2 and abs(angle) < 110 else main

    def stripes(rows):  # narrow dark rows between wide ones
        made = []
        for low, high in zip(rows, rows[1:]):
            made += [low, tuple(a + (b - a) * 0.68 for a, b in zip(low, high))]
        return made + [rows[-1]]

    body = Skin().tube(
        along(
            stripes([(-0.50, 0.06, 0.07, 0.08), (-0.40, 0.03, 0.140, 0.160), (-0.26, 0.01, 0.155, 0.170),
                     (-0.12, 0.0, 0.155, 0.170), (0.02, 0.0, 0.160, 0.180), (0.16, 0.0, 0.170, 0.200),
                     (0.30, 0.01, 0.175, 0.210), (0.46, 0.05, 0.12, 0.14)])), coat, 9, UP)
    neck = Skin().tube(
        along(stripes([(-0.10, 0.0, 0.145, 0.17), (0.06, 0.02, 0.135, 0.155), (0.20, 0.03, 0.115, 0.125)])), coat, 9,
        UP)
    head = Skin().tube(
        along([(-0.09, 0.01, 0.09, 0.10), (0.0, 0.02, 0.135, 0.130), (0.09, 0.01, 0.128, 0.115),
               (0.15, -0.02, 0.076, 0.070), (0.225, -0.03, 0.062, 0.052)]), lambda row, angle: light
        if row == 3 or abs(angle) > 110 else main, 9, UP)
    head.block((0, -0.006, 0.226), (0.044, 0.024, 0.022), "#b5685a").block((0, -0.074, 0.180), (0.084, 0.020, 0.080),
                                                                           light)
    for y, z, wide in ((0.132, 0.03, 0.12), (0.122, 0.07, 0.09), (0.104, 0.105, 0.06)):
        head.block((0, y, z), (wide, 0.016, 0.016), black, (24, 0, 0))
    side = Skin().tube([(0.090, 0.105, -0.01, 0.044, 0.018), (0.108, 0.158, -0.012, 0.040, 0.016),
                        (0.112, 0.182, -0.012, 0.018, 0.012)], black, 7, (0, 0, 1))
    side.tube([(0.110, -0.02, 0.03, 0.05, 0.02), (0.180, -0.06, 0.0, 0, 0)], light, 4, (0, 0, 1), tip=True, turn=0)
    side.block((0.118, 0.02, 0.07), (0.05, 0.014, 0.02), black, (0, 60, -10))
    side.block((0.030, -0.072, 0.214), (0.012, 0.036, 0.012), "#f7f0dc", (180, 0, 0), 0.3)
    head.both(side)
    eyes(head, 0.064, 0.036, 0.140, glow="#c8e060", size=0.030, turn=30)
    tail = Skin().tube([(0, 0.02, 0, 0.032, 0.032)] + [(0, -0.06 - i * 0.075, -0.03 * math.sin(i), 0.034, 0.034)
                                                       for i in range(8)] + [(0, -0.68, 0.03, 0.02, 0.02)],
                       lambda row, angle: black if row % 2 or row > 7 else main, 6, (0, 0, 1))
    return Beast("Tiger", body, neck, head, tail, main, 1.2, socks=shade(main, -0.1), toes=light, back_thick=1.25)


def fox():
    main, light, black = "#cf6a2e", "#f2e8d8", "#2c211c"
    coat = fur(main, shade(main, -0.1), light, 30, 140)
    body = Skin().tube(
        along([(-0.46, 0.06, 0.05, 0.06), (-0.37, 0.03, 0.115, 0.130), (-0.14, 0.01, 0.120, 0.135),
               (0.10, 0.0, 0.128, 0.150), (0.30, 0.01, 0.130, 0.165), (0.45, 0.05, 0.09, 0.11)]), coat, 9, UP)
    tufts(body, light, [(0, -0.10, 0.40, 0, -0.8, 0.5), (0.06, -0.06, 0.40, 0.4, -0.8, 0.3),
                        (-0.06, -0.06, 0.40, -0.4, -0.8, 0.3)], 0.14, 0.06)
    neck = Skin().tube(along([(-0.10, 0.0, 0.115, 0.14), (0.06, 0.02, 0.110, 0.125), (0.20, 0.04, 0.085, 0.09)]), coat,
                       9, UP)
    head = Skin().tube(
        along([(-0.08, 0.01, 0.075, 0.08), (0.01, 0.015, 0.122, 0.105), (0.09, 0.005, 0.105, 0.085),
               (0.16, -0.02, 0.052, 0.046), (0.31, -0.035, 0.020, 0.020)]), fur(main, main, light, 35, 80), 8, UP)
    head.block((0, -0.022, 0.312), (0.032, 0.026, 0.024), "#1c1614")
    ear = Skin().tube([(0.072, 0.080, 0.0, 0.056, 0.018), (0.092, 0.170, -0.010, 0.036, 0.012),
                       (0.100, 0.260, -0.014, 0, 0)], lambda row, angle: (main, black)[row], 4, (0, 0, 1), tip=True,
                      turn=0)
    ear.tube([(0.110, -0.01, 0.02, 0.06, 0.02), (0.190, -0.04, -0.01, 0, 0)], light, 4, (0, 0, 1), tip=True, turn=0)
    head.both(ear)
    eyes(head, 0.066, 0.030, 0.122, size=0.026, turn=40)
    tail = Skin().tube([(0, 0.02, 0, 0.03, 0.03), (0, -0.14, -0.03, 0.085, 0.085), (0, -0.36, -0.04, 0.115, 0.115),
                        (0, -0.52, -0.01, 0.090, 0.090), (0, -0.70, 0.02, 0, 0)], lambda row, angle:
                       (main, main, shade(main, -0.08), light)[row], 7, (0, 0, 1), tip=True)
    return Beast("Fox", body, neck, head, tail, main, 0.9, socks=black, toes=black)


def rabbit():
    main, dark, light = "#a89684", "#8a7a6a", "#ece4d8"
    coat = fur(main, dark, light, 40, 135)
    body = Skin().tube(
        along([(-0.44, -0.14, 0.12, 0.13), (-0.32, -0.10, 0.235, 0.275), (-0.10, -0.04, 0.245, 0.310),
               (0.14, -0.06, 0.200, 0.250), (0.32, -0.02, 0.150, 0.190), (0.42, 0.03, 0.08, 0.10)]), coat, 9, UP)
    neck = Skin().tube(along([(-0.10, 0.0, 0.115, 0.13), (0.10, 0.04, 0.105, 0.11), (0.20, 0.05, 0.09, 0.09)]), coat, 8,
                       UP)
    head = Skin().tube(
        along([(-0.09, 0.01, 0.09, 0.10), (0.02, 0.02, 0.135, 0.135), (0.12, 0.0, 0.115, 0.110),
               (0.21, -0.03, 0.066, 0.062)]), coat, 8, UP)
    head.block((0, -0.010, 0.214), (0.036, 0.024, 0.016), "#c98a80")
    ear = Skin().tube([(0.050, 0.110, -0.02, 0.034, 0.018), (0.075, 0.280, -0.080, 0.056, 0.018),
                       (0.090, 0.440, -0.130, 0.040, 0.014), (0.094, 0.520, -0.150, 0, 0)], dark, 5, (0, 0, 1),
                      tip=True)
    ear.tube([(0.055, 0.160, -0.016, 0.018, 0.008), (0.076, 0.290, -0.062, 0.030, 0.008), (0.090, 0.450, -0.115, 0, 0)],
             "#d8a99c", 4, (0, 0, 1), tip=True, turn=0)
    head.both(ear)
    eyes(head, 0.112, 0.034, 0.090, size=0.036, turn=66)
    tail = rock((0.20, 0.20, 0.20), (0, -0.06, -0.02), (0, 0, 0), "#f6f2ea", 4)
    return Beast("Rabbit", body, neck, head, tail, main, 1.0, socks=dark, toes=light, back_thick=1.9)


def hen(main="#c9b08a", dark="#a88a5e", tail="#8a6b45"):
    """The skins for the joints of a hen, 0.45 m tall."""
    body = Skin().tube(
        along([(-0.15, 0.045, 0.030, 0.030), (-0.08, 0.015, 0.078, 0.076), (0.02, -0.010, 0.094, 0.100),
               (0.10, 0.005, 0.078, 0.086), (0.145, 0.04, 0.034, 0.04)]), fur(main, dark, shade(main, 0.12), 40, 130),
        8, UP)
    neck = Skin().tube([(0, -0.02, -0.01, 0.050, 0.050), (0, 0.06, 0.0, 0.038, 0.038), (0, 0.13, 0.008, 0.030, 0.032)],
                       shade(main, 0.06), 7, (0, 0, 1))
    head = Skin().tube(
        along([(-0.045, 0.0, 0.024, 0.026), (-0.005, 0.006, 0.040, 0.042), (0.035, 0.002, 0.030, 0.032),
               (0.05, 0.0, 0.016, 0.018)]), main, 7, UP)
    head.tube([(0, 0.004, 0.040, 0.016, 0.014), (0, -0.008, 0.092, 0, 0)], "#e0a23c", 5, UP, tip=True)
    for i, high in enumerate((0.030, 0.040, 0.028)):
        head.tube([(0, 0.036, 0.026 - i * 0.024, 0.006, 0.014), (0, 0.040 + high, 0.022 - i * 0.026, 0, 0)], "#cf3f30",
                  4, (0, 0, 1), tip=True)
    head.tube([(0, -0.022, 0.040, 0.010, 0.007), (0, -0.056, 0.040, 0.006, 0.005)], "#cf3f30", 5, (0, 0, 1))
    eyes(head, 0.034, 0.014, 0.020, size=0.012, turn=80)
    back = Skin()
    for i in range(5):
        back.tube([((i - 2) * 0.012, -0.03, 0, 0.020, 0.007), ((i - 2) * 0.040, 0.10, -0.02, 0.024, 0.006),
                   ((i - 2) * 0.055, 0.15 - abs(i - 2) * 0.02, -0.03, 0, 0)], shade(tail, (0, -0.15)[i % 2]), 4,
                  (0, 0, 1), tip=True, turn=0)
    wing = Skin().tube([(0, 0.0, 0.05, 0.012, 0.030), (-0.010, -0.02, 0.0, 0.016, 0.060),
                        (-0.010, -0.035, -0.08, 0.012, 0.050), (0, -0.02, -0.16, 0.004, 0.014)],
                       lambda row, angle: shade(dark, (0.08, 0, -0.14)[row]), 6, UP)
    thigh = Skin().loft([ring(-0.055, 0.014, 0.016), ring(0.0, 0.030, 0.036), ring(0.04, 0.026, 0.034)], dark, 6)
    shank = Skin().loft([ring(-0.10, 0.008, 0.008), ring(0.01, 0.008, 0.008)], "#e0a23c", 5)
    claw = Skin()
    for angle in (-32, 0, 32, 180):
        a = math.radians(angle)
        claw.tube([(0, 0.004, -0.012, 0.007, 0.006),
                   (0.052 * math.sin(a), 0.0, -0.012 + 0.052 * math.cos(a), 0.004, 0.004)], "#d9962f", 4, UP)
    return {
        "Body": body, "Body/Neck": neck, "Body/Neck/Head": head, "Body/Tail": back, "Body/LeftWing": wing,
        "Body/RightWing": wing.mirrored(), "Body/LeftLeg": thigh, "Body/RightLeg": thigh, "Body/LeftLeg/Shin": shank,
        "Body/RightLeg/Shin": shank, "Body/LeftLeg/Shin/Foot": claw, "Body/RightLeg/Shin/Foot": claw
    }


def crab(main="#b9553a", belly="#d99a78", tip="#c9745a", top=None, eye="#1c1512", claws=1.0):
    """The skins for the joints of a crab with a shell 0.8 m wide; `top` adds a load to the shell."""
    dark = shade(main, -0.14)
    shell = Skin().loft([
        ring(-0.17, 0.20, 0.15, 0.14),
        ring(-0.10, 0.34, 0.25, 0.24),
        ring(-0.01, 0.40, 0.29, 0.29, square=2.3),
        ring(0.07, 0.35, 0.24, 0.26),
        ring(0.145, 0.22, 0.14, 0.17),
        ring(0.17, 0.08, 0.05, 0.07)
    ], lambda angle, row: belly if row < 2 else shade(main, (0, -0.08, 0.06)[(row + round(angle / 33)) % 3]), 11)
    for i in range(6):  # the teeth of its rim
        a = math.radians(-62 + i * 24.8)
        x, z = 0.39 * math.sin(a), 0.285 * math.cos(a)
        shell.tube([(x, 0.0, z, 0.030, 0.022), (x * 1.14, 0.02, z * 1.16, 0, 0)], tip, 4, UP, tip=True)
    stalk = Skin().tube([(0.085, 0.06, 0.225, 0.020, 0.020), (0.100, 0.150, 0.262, 0.016, 0.016)], dark, 5, (0, 0, 1))
    stalk.loft([
        ring(0.140, 0.020, 0.020, x=0.100, z=0.264),
        ring(0.165, 0.034, 0.034, x=0.102, z=0.266),
        ring(0.195, 0.020, 0.020, x=0.103, z=0.266)
    ], eye, 6)
    shell.both(stalk)
    shell.block((0, -0.05, 0.255), (0.12, 0.06, 0.04), dark, (-14, 0, 0))
    if top:
        top(shell)
    arm = Skin().loft(
        [ring(-0.24, 0.045, 0.045), ring(-0.12, 0.060, 0.060),
         ring(0.02, 0.042, 0.042)], lambda angle, row: (main, dark)[row], 6)
    c = claws
    pincer = Skin().loft([
        ring(-0.20, 0.075 * c, 0.055 * c, x=0.0),
        ring(-0.10, 0.110 * c, 0.078 * c, x=0.0),
        ring(0.0, 0.060, 0.052),
        ring(0.03, 0.035, 0.035)
    ], lambda angle, row: shade(main, (0.05, 0, -0.1)[row]), 7)
    upper = Skin().tube([(0, 0, 0, 0.042 * c, 0.040 * c), (0.012, 0.10 * c, 0, 0.032 * c, 0.030 * c),
                         (-0.018, 0.20 * c, 0, 0, 0)], tip, 5, (0, 0, 1), tip=True)
    lower = Skin().tube([(0, 0, 0, 0.032 * c, 0.032 * c), (-0.010, 0.09 * c, 0, 0.024 * c, 0.024 * c),
                         (0.014, 0.18 * c, 0, 0, 0)], shade(tip, -0.1), 5, (0, 0, 1), tip=True)
    leg_ = Skin().loft(
        [ring(-0.26, 0.026, 0.030), ring(-0.12, 0.038, 0.046),
         ring(0.02, 0.030, 0.034)], lambda angle, row: (dark, main)[row], 6)
    foot = Skin().loft(
        [ring(-0.24, 0.004, 0.004), ring(-0.08, 0.022, 0.026),
         ring(0.015, 0.026, 0.030)], lambda angle, row: (tip, dark)[row], 6)
    skins = {"Shell": shell}
    for side in ("Left", "Right"):
        claw = f"Shell/{side}Claw"
        skins |= {
            claw: ("Claw", arm), claw + "/Pincer": ("Pincer", pincer), claw + "/Pincer/Upper": ("Upper", upper),
            claw + "/Pincer/Lower": ("Lower", lower)
        }
        for i in (1, 2, 3):
            skins |= {f"Shell/{side}Leg{i}": ("Leg", leg_), f"Shell/{side}Leg{i}/Tip": ("Tip", foot)}
    return skins


def chest_on(m):
    """A treasure chest, for a crab that lives in it."""
    wood, iron = "#7a5230", "#c9a23c"
    m.block((0, 0.20, -0.04), (0.54, 0.22, 0.38), wood)
    lid = Skin().loft([ring(-0.27, 0.11, 0.19), ring(0.27, 0.11, 0.19)], shade(wood, 0.15), 10)
    m.put(lid, (0, 0.31, -0.04), (0, 0, 90))
    for x in (-0.18, 0.18):
        m.block(
            (x, 0.205, -0.04), (0.045, 0.23, 0.40),
            iron).put(Skin().loft([ring(-0.022, 0.122, 0.202), ring(0.022, 0.122, 0.202)], iron, 10), (x, 0.31, -0.04),
                      (0, 0, 90))
    m.block((0, 0.28, 0.155), (0.08, 0.10, 0.03), "#e0c060").block((0, 0.27, 0.172), (0.020, 0.04, 0.01), "#2a1c14")


def spikes_on(m):
    for i in range(9):
        a, far = math.radians(i * 45), 0.0 if i == 8 else 0.2
        x, z = far * 1.1 * math.sin(a), far * 0.8 * math.cos(a)
        m.tube([(x, 0.10, z, 0.055, 0.055), (x * 1.3, 0.22, z * 1.3, 0.034, 0.034), (x * 1.5, 0.34, z * 1.5, 0, 0)],
               lambda row, angle: ("#b9a67e", "#e6d9b4")[row], 6, (0, 0, 1), tip=True)


def kraken():
    """The kraken's body in one piece, and a leg: a root that stands in the sea, and eight parts joined end to end."""
    wine, dark, pale, rose = "#84395a", "#662945", "#e8b3a8", "#a9587a"

    def skin(angle, row):
        return shade(wine if abs(angle) > 40 else rose, (0, -0.1, 0.05)[(row + round(angle / 33)) % 3])

    head = Skin().loft([
        ring(-1.5, 2.5, 2.2, 2.4),
        ring(0.2, 3.0, 2.8, 2.8),
        ring(1.9, 3.15, 2.7, 2.9, z=0.3),
        ring(3.4, 2.8, 2.4, 2.8, z=0.1),
        ring(4.6, 2.3, 1.5, 2.4, z=-0.4)
    ], skin, 11)
    mantle = Skin().loft([
        ring(-4.2, 2.2, 1.9, 2.2),
        ring(-2.4, 3.1, 2.7, 3.0),
        ring(0.0, 3.3, 2.9, 3.2),
        ring(2.4, 2.6, 2.3, 2.6),
        ring(4.3, 1.3, 1.2, 1.4),
        ring(5.6, 0.25, 0.25, 0.3)
    ], skin, 11)
    for y, a, size in ((1.2, 28, 0.9), (2.6, -24, 0.7), (-0.4, -36, 0.6), (0.2, 60, 0.7), (3.2, 20, 0.45), (-1.6, 10,
                                                                                                            0.5)):
        far = (3.1 - abs(y) * 0.24)
        x, z = far * math.sin(math.radians(a)), far * 0.9 * math.cos(math.radians(a))
        mantle.put(Skin().loft([ring(-0.12, size, size), ring(0.12, size * 0.7, size * 0.7)], "#c07f98", 7), (x, y, z),
                   (90, a, 0))
    fin = Skin().tube([(2.4, 2.0, -0.2, 1.0, 0.30), (3.8, 3.2, -0.5, 1.3, 0.20), (4.9, 4.4, -0.7, 0, 0)], dark, 4,
                      (0, 0, 1), tip=True, turn=0)
    mantle.both(fin)
    head.put(mantle, (0, 6.2, -2.2), (-24, 0, 0))
    side = Skin()
    eye = Skin().loft([ring(-0.30, 0.92, 0.92), ring(0.10, 0.86, 0.86), ring(0.34, 0.45, 0.45)], "#f4c53a", 10)
    side.put(eye, (1.72, 2.9, 2.15), (90, 26, 0))
    side.block((1.86, 2.9, 2.56), (0.26, 1.15, 0.14), "#1a0f16", (0, 26, 0), 0.6)
    side.tube([(0.55, 3.25, 2.85, 0.30, 0.34), (1.75, 3.85, 2.55, 0.46, 0.48), (2.85, 3.75, 1.35, 0.16, 0.2)], dark, 6,
              (0, 0, 1))
    for i in range(3):
        x = 0.45 + i * 0.95
        side.tube([(x, 0.3, 2.6 - i * 0.25, 0.42, 0.42), (x * 1.15, -1.1, 3.0 - i * 0.3, 0.34, 0.34),
                   (x * 1.35, -2.4, 2.8 - i * 0.3, 0.16, 0.16)], (wine, dark, wine)[i], 6, (0, 0, 1))
    head.both(side)
    skins = {"KrakenBody": head}
    wide = (0.85, 0.76, 0.66, 0.56, 0.47, 0.38, 0.29, 0.21, 0.06)
    for i, long in enumerate((2.8, 2.7, 2.6, 2.4, 2.2, 2.0, 1.8, 1.6)):
        low, high = wide[i], wide[i + 1]
        part = Skin().loft([
            ring(-0.22 * low, low * 0.9, low * 0.9),
            ring(long * 0.12, low, low),
            ring(long * 0.55, (low + high) / 2 * 1.03, (low + high) / 2 * 1.03),
            ring(long, high * 0.98, high * 0.98)
        ], lambda angle, row: pale
                           if abs(angle) < 27 else shade((wine, dark)[i % 2], (0, -0.07)[round(angle / 45) % 2]), 8)
        for k in range(2):
            up = long * (0.28 + 0.46 * k)
            r = low + (high - low) * up / long
            cup = Skin().loft([
                ring(-0.05, r * 0.40, r * 0.40),
                ring(r * 0.20, r * 0.34, r * 0.34),
                ring(r * 0.10, r * 0.16, r * 0.16)
            ], lambda angle, row: ("#f0c9bf", "#b87a78")[row], 7)
            part.both(Skin().put(cup, (r * 0.38, up, r * 0.90), (90, 12, 0)))
        skins["KrakenLeg" + "ABCDEFGH"[i]] = part
    skins["KrakenLegRoot"] = Skin().loft([ring(-3.2, 0.95, 0.95), ring(-0.2, 0.84, 0.84), ring(0.34, 0.62, 0.62), ring(0.6, 0.25, 0.25)], skin, 8)
    return skins
