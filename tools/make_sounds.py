#!/usr/bin/env python3
"""Makes the game's sounds: data/sounds/NAME.wav for each clip. The result is always the same.

    tools/make_sounds.py                    makes all of them (half a minute)
    tools/make_sounds.py Button WolfIdle01  makes only these

A sound is a list of samples, put together from noise, tones, struck objects and voices. Values that may change over
time (a pitch, a filter's frequency, a loudness) are a number or a function of the seconds passed, mostly made by line().
SOUNDS at the end lists how each clip is made, and how loud it is.
"""

import array
import math
import pathlib
import random
import sys
import wave

RATE = 22050
FOLDER = pathlib.Path(__file__).parent.parent / "data" / "sounds"
chance = random.Random()  # seeded with the name of the sound being made


# ---- Change in time ----

def line(*points):
    """A value that runs straight from point to point, each (second, value)."""
    def value(t):
        before = points[0]
        for point in points:
            if t < point[0]:
                return before[1] + (point[1] - before[1]) * (t - before[0]) / (point[0] - before[0])
            before = point
        return before[1]
    return value


def fall(half, attack=0.002):
    """A loudness that rises at once, then halves every `half` seconds."""
    return lambda t: min(t / attack, 1) * 0.5 ** (t / half)


def swell(length, peak=0.5):
    """A loudness that rises softly to the peak (a share of the length) and falls again."""
    def value(t):
        x = t / length
        x = x / peak if x < peak else (1 - x) / (1 - peak)
        return 0.5 - 0.5 * math.cos(math.pi * min(max(x, 0), 1))
    return value


def sway(middle, depth, frequency):
    phase = chance.random() * math.tau
    return lambda t: middle * (1 + depth * math.sin(math.tau * frequency * t + phase))


def steps(value, length, every=16):
    """The value at each sample. A function is called only for every `every`-th sample, with straight lines between."""
    count = round(length * RATE)
    if not callable(value):
        return [value] * count
    held = [value(i / RATE) for i in range(0, count + every, every)]
    result = []
    for a, b in zip(held, held[1:]):
        result += [a + (b - a) * i / every for i in range(every)]
    return result[:count]


# ---- Sources ----

def noise(length):
    return [chance.uniform(-1, 1) for _ in range(round(length * RATE))]


def tone(length, pitch, overtones=(1,)):
    """A sine with overtones of these strengths."""
    phase, result = 0.0, []
    for frequency in steps(pitch, length):
        phase += math.tau * frequency / RATE
        result.append(sum(a * math.sin(phase * (k + 1)) for k, a in enumerate(overtones)))
    return result


def ring(length, *partials):
    """The ring of a struck object: partials of (frequency, strength, half-life)."""
    result = [0.0] * round(length * RATE)
    for frequency, strength, half in partials:
        turn = math.tau * frequency / RATE
        loss = 0.5 ** (1 / (half * RATE))
        for i in range(len(result)):
            result[i] += strength * math.sin(turn * i)
            strength *= loss
    return result


def grains(length, density, make):
    """Many small sounds at random times; their density per second may change over time."""
    result = [0.0] * round(length * RATE)
    t = 0.0
    while True:
        now = density(t) if callable(density) else density
        t += chance.expovariate(max(now, 0.5))
        if t >= length:
            return shape(result, line((0, 1), (length - 0.02, 1), (length, 0)))  # the last ones reach beyond the end
        add(result, make(), t, chance.uniform(0.3, 1))


def throat(length, pitch, formants, breath=0.2, rough=0.0):
    """A voice: pulses of the vocal cords through the resonances of a mouth, (frequency, width, strength). A rough one
    is uneven from pulse to pulse."""
    phase, pulse, drift, source = 0.0, 1.0, 1.0, []
    for frequency in steps(pitch, length):
        phase += frequency * drift / RATE
        if phase >= 1:
            phase -= 1
            pulse = 1 - rough * chance.random()
            drift = 1 + chance.uniform(-1, 1) * (0.015 + 0.12 * rough)
        open_cords = math.sin(math.pi * phase / 0.6) if phase < 0.6 else 0
        source.append(pulse * (open_cords * open_cords - 0.3) + breath * chance.uniform(-1, 1) * (0.4 + open_cords))
    source = high(source, 60)
    return mix(*((band(source, frequency, width), strength) for frequency, width, strength in formants))


# ---- Shaping ----

def _filter(sound, frequency, width, kind):
    low_state = band_state = 0.0
    result = []
    cutoffs = steps(frequency, len(sound) / RATE)
    damping, last = 1 / width, None
    for x, cutoff in zip(sound, cutoffs):
        if cutoff != last:
            last = cutoff
            g = math.tan(math.pi * min(cutoff, RATE * 0.45) / RATE)
            a = 1 / (1 + g * (g + damping))
        band_now = a * (band_state + g * (x - low_state))
        low_now = low_state + g * band_now
        band_state = 2 * band_now - band_state
        low_state = 2 * low_now - low_state
        if kind == 0:
            result.append(low_now)
        elif kind == 1:
            result.append(band_now * damping)
        else:
            result.append(x - damping * band_now - low_now)
    return result


def low(sound, frequency, width=0.7):
    return _filter(sound, frequency, width, 0)


def band(sound, frequency, width=2.0):
    return _filter(sound, frequency, width, 1)


def high(sound, frequency, width=0.7):
    return _filter(sound, frequency, width, 2)


def shape(sound, loudness):
    return [x * a for x, a in zip(sound, steps(loudness, len(sound) / RATE))]


def drive(sound, strength):
    """Compresses the loud parts, which makes a sound fuller and harder."""
    peak = max(map(abs, sound))
    return [math.tanh(strength * x / peak) for x in sound]


def add(sound, other, at=0.0, strength=1.0, around=False):
    """Adds another sound. With `around`, the part beyond the end continues at the start, for loops."""
    start = round(at * RATE)
    for i, x in enumerate(other, start):
        if i < len(sound) or around:
            sound[i % len(sound)] += strength * x


def mix(*parts):
    """Adds up parts of (sound, strength, second at which it starts)."""
    starts = [round((part[2] if len(part) > 2 else 0) * RATE) for part in parts]
    result = [0.0] * max(start + len(part[0]) for start, part in zip(starts, parts))
    for start, part in zip(starts, parts):
        add(result, part[0], start / RATE, part[1])
    return result


def loop(sound, overlap):
    """Joins the end to the start: the last seconds fade into the first ones."""
    count = round(overlap * RATE)
    tail = sound[-count:]
    result = sound[:-count]
    for i in range(count):
        x = i / count * math.pi / 2
        result[i] = result[i] * math.sin(x) + tail[i] * math.cos(x)
    return result


# ---- Objects ----

def thud(length=0.25, pitch=90, half=0.04):
    return shape(tone(length, lambda t: pitch * (1 + 0.9 * 0.5 ** (t / 0.015))), fall(half))


def rustle(length, frequency, peak=0.4, width=0.9):
    return shape(band(noise(length), frequency, width), swell(length, peak))


def whoosh(length, lowest, highest, peak=0.45):
    return rustle(length, line((0, lowest), (length * peak, highest), (length, lowest * 0.8)), peak, 1.6)


def stone(pitch=1.0, length=0.35):
    click = shape(high(noise(0.06), 1500), fall(0.006, 0.0005))
    body = ring(length, (620 * pitch, 0.5, 0.02), (1370 * pitch, 0.6, 0.025), (2290 * pitch, 0.5, 0.018),
                (3610 * pitch, 0.35, 0.012))
    crumbs = grains(length - 0.05, line((0, 120), (0.25, 5)), lambda: pebble(pitch))
    return mix((click, 1), (body, 0.8), (thud(0.15, 130, 0.02), 0.6), (shape(crumbs, fall(0.06)), 0.5, 0.03))


def pebble(pitch=1.0):
    f = chance.uniform(1500, 4500) * pitch
    return ring(0.03, (f, 0.6, 0.004), (f * 1.7, 0.3, 0.003))


def wood(pitch=1.0, length=0.35, half=0.03):
    bite = shape(band(noise(0.08), 1800 * pitch, 0.8), fall(0.008, 0.0005))
    body = ring(length, (210 * pitch, 1, half * 1.3), (485 * pitch, 0.8, half), (890 * pitch, 0.45, half * 0.6),
                (1530 * pitch, 0.25, half * 0.4))
    return mix((bite, 1.2), (body, 0.8), (thud(0.15, 95, 0.025), 0.5))


def chips(length, density):
    return grains(length, density, lambda: wood(chance.uniform(1.5, 3.5), 0.06, 0.008))


def flesh(pitch=1.0):
    slap = shape(low(noise(0.2), line((0, 2600 * pitch), (0.1, 300))), fall(0.022, 0.001))
    return mix((slap, 1), (thud(0.28, 95 * pitch, 0.035), 0.4))


def creak(length, pitch):
    """Creaking wood, which slips and sticks."""
    phase, pulses = 0.0, []
    for frequency in steps(pitch, length):
        phase += frequency * chance.uniform(0.75, 1.25) / RATE
        pulses.append(chance.uniform(0.5, 1) if phase >= 1 else 0)
        phase %= 1
    sound = mix(*((band(pulses, f, 12), a) for f, a in ((430, 1), (760, 0.9), (1240, 0.7), (2100, 0.35))))
    peak = max(map(abs, sound))
    return [x / peak for x in sound]


def metal(pitch=1.0, length=0.5, half=0.09):
    return ring(length, (1210 * pitch, 0.4, half), (2170 * pitch, 0.6, half * 0.8), (3380 * pitch, 0.5, half * 0.7),
                (4790 * pitch, 0.35, half * 0.5), (6350 * pitch, 0.25, half * 0.35))


def coin(pitch=1.0):
    return ring(0.3, (2950 * pitch, 0.6, 0.03), (4420 * pitch, 0.5, 0.035), (6380 * pitch, 0.25, 0.02))


def bell(pitch, length=0.8, half=0.13):
    """A soft mallet on a wooden bar that sounds a little like glass."""
    return shape(ring(length, (pitch, 1, half), (pitch * 2, 0.22, half * 0.7), (pitch * 3.93, 0.16, half * 0.25)),
                 line((0, 0), (0.003, 1)))


def notes(*parts, length=0.8, half=0.13):
    """A tune of bells, each (second, frequency)."""
    return mix(*((bell(pitch, length, half), 0.8, at) for at, pitch in parts))


def drop(pitch, length=0.09):
    """A bubble in water: its pitch rises."""
    return shape(tone(length, lambda t: pitch * (1 + 6 * t)), fall(length / 5, 0.004))


def splash(length, brightness=1.0):
    spray = shape(band(noise(length), line((0, 900 * brightness), (length * 0.3, 2200 * brightness), (length, 700)), 0.8),
                  lambda t: swell(length, 0.18)(t) ** 1.3)
    bubbles = grains(length - 0.1, line((0, 20), (length * 0.3, 55), (length, 8)),
                     lambda: drop(chance.uniform(350, 1300) * brightness))
    return mix((spray, 1), (bubbles, 0.35, 0.03))


def step(pitch=1.0, grit=1.0, length=0.26):
    heel = shape(low(noise(0.12), 420 * pitch), fall(0.018, 0.003))
    sole = rustle(length - 0.06, 1500 * pitch, 0.3, 0.7)
    return mix((heel, 1.6), (thud(0.14, 95 * pitch, 0.015), 0.2), (sole, 0.45 * grit, 0.035),
               (grains(length - 0.08, 70, pebble), 0.12 * grit, 0.04))


def spade(pitch=1.0):
    """A shovel goes into the earth, turns it over, and lets it fall."""
    bite = shape(band(noise(0.22), line((0, 1900 * pitch), (0.22, 1100 * pitch)), 0.8), line((0, 0), (0.03, 1), (0.22, 0)))
    soil = grains(0.42, line((0, 190), (0.42, 25)), lambda: shape(low(noise(0.03), 1500 * pitch), fall(0.005)))
    return mix((bite, 1), (thud(0.2, 100 * pitch, 0.025), 0.4, 0.02), (grains(0.25, 60, pebble), 0.16, 0.05), (soil, 0.9, 0.3))


def fuse(length):
    """A burning fuse: a hiss that flickers, and sparks."""
    hiss = shape(band(noise(length), sway(5200, 0.12, 7), 0.8), sway(1, 0.3, 11))
    sparks = grains(length, 30, lambda: shape(high(noise(0.012), 3000), fall(0.002, 0.0004)))
    return loop(mix((hiss, 1), (sparks, 1.2)), 0.5)


def shot(length, crack, body, tail):
    blast = shape(low(noise(length), line((0, 9000), (0.04, 2600), (length, 250))), fall(tail, 0.0006))
    snap = shape(high(noise(0.05), crack), fall(0.005, 0.0004))
    echo = shape(low(noise(length - 0.12), 700), fall(tail * 1.4, 0.03))
    return drive(mix((blast, 1), (snap, 0.9), (thud(0.35, body * 1.3, 0.05), 0.45), (echo, 0.6, 0.12)), 2.5)


def fire(length, crackle=14):
    roar = shape(low(noise(length), sway(420, 0.3, 1.3)), sway(1, 0.25, 2.1))
    air = shape(band(noise(length), 1300, 0.6), sway(0.16, 0.4, 3.3))
    sparks = grains(length, crackle, lambda: shape(band(noise(0.02), chance.uniform(1200, 5000), 2),
                                                    fall(chance.uniform(0.0015, 0.005), 0.0004)))
    return mix((roar, 0.9), (air, 1), (sparks, 1.6))


# ---- Throats ----

def person(length, pitch, mouth=1.0, breath=0.25, rough=0.1):
    return throat(length, pitch, ((640 * mouth, 5, 1), (1150 * mouth, 7, 0.6), (2500, 8, 0.25)), breath, rough)


def hurt(pitch, length=0.36):
    voice = person(length, line((0, pitch * 1.25), (0.07, pitch * 1.4), (length, pitch * 0.8)), 1.0, 0.3, 0.25)
    return shape(voice, swell(length, 0.2))


def zombie(length, pitch, mouth=1.0, peak=0.35):
    voice = throat(length, pitch, ((430 * mouth, 4, 1), (980 * mouth, 5, 0.7), (2200 * mouth, 5, 0.35)), 0.7, 0.75)
    return shape(drive(voice, 2), swell(length, peak))


def boar(length, pitch, peak=0.3, squeal=0.0):
    grunt = throat(length, pitch, ((380, 3, 1), (870, 4, 0.8), (1900, 4, 0.4)), 0.9, 0.6)
    cry = throat(length, lambda t: 9 * (pitch(t) if callable(pitch) else pitch), ((1300, 3, 1), (2900, 4, 0.8)), 0.4, 0.2)
    return shape(drive(mix((grunt, 1), (cry, squeal)), 1.6), swell(length, peak))


def bear(length, pitch, mouth=1.0, peak=0.3):
    deep = throat(length, pitch, ((260 * mouth, 2.5, 1.2), (610 * mouth, 3, 1), (1450 * mouth, 3, 0.4)), 0.8, 0.65)
    chest = shape(low(noise(length), 160), sway(1, 0.5, 23))
    return shape(drive(mix((deep, 1), (chest, 0.5)), 2.6), swell(length, peak))


def wolf(length, pitch, peak=0.3, rough=0.5, breath=0.5):
    voice = throat(length, pitch, ((520, 3, 1), (1250, 4, 0.8), (2700, 4, 0.4)), breath, rough)
    return shape(drive(voice, 1.8), swell(length, peak))


def howl(length, pitch):
    voice = mix((tone(length, line((0, pitch * 0.7), (0.25, pitch), (length * 0.7, pitch * 1.04), (length, pitch * 0.75)),
                      (1, 0.35, 0.12, 0.04)), 1),
                (band(noise(length), pitch * 2, 3), 0.12))
    return shape(voice, swell(length, 0.35))


def cluck(pitch=1.0, length=0.11):
    voice = throat(length, line((0, 420 * pitch), (0.03, 640 * pitch), (length, 380 * pitch)),
                   ((1150 * pitch, 4, 1), (2400 * pitch, 5, 0.7)), 0.25, 0.1)
    return shape(voice, swell(length, 0.25))


def wings(length):
    flaps = [0.0] * round(length * RATE)
    t = 0.0
    while t < length - 0.09:
        add(flaps, rustle(0.08, 900, 0.3, 0.6), t, chance.uniform(0.6, 1))
        t += chance.uniform(0.07, 0.1)
    return flaps


# ---- Composed sounds ----

def hammering(*times):
    return mix(*((wood(chance.uniform(0.95, 1.15), 0.3), chance.uniform(0.8, 1), t) for t in times),
               *((metal(1.5, 0.15, 0.012), 0.25, t) for t in times))


def building_site():
    """Two people hammering and one sawing, somewhere on a scaffold."""
    saw = mix(*((shape(band(noise(0.4), 2100 - 500 * (i % 2), 1.2), line((0, 0), (0.1, 1), (0.4, 0))), 0.8, i * 0.42) for i in range(5)))
    return mix((hammering(0, 0.36, 0.74, 1.1), 1, 0.3), (saw, 1, 2.2), (hammering(0, 0.42, 0.8), 0.55, 3.3), (wood(0.7, 0.4), 0.5, 5.1),
               (hammering(0, 0.36, 0.7), 0.8, 5.9), (noise(7.4), 0.0001))


def tree_fall():
    cracks = chips(1.0, line((0, 12), (0.8, 45)))
    leaves = shape(band(noise(1.3), line((0, 2000), (0.9, 3800), (1.3, 1200)), 0.5), line((0, 0), (0.95, 0.8), (1.3, 0)))
    ground = mix((thud(0.6, 62, 0.08), 0.7), (shape(low(noise(0.6), 700), fall(0.08, 0.004)), 1.6), (chips(0.5, 50), 0.4))
    return mix((creak(0.95, line((0, 28), (0.9, 75))), 0.6), (cracks, 0.8), (leaves, 0.5, 0.25), (ground, 1, 1.2))


def rubble(length, pitch=1.0):
    falling = grains(length - 0.2, line((0, 45), (length, 6)), lambda: stone(chance.uniform(0.5, 1.5) * pitch, 0.2))
    dust = shape(low(noise(length), 900), fall(length / 6, 0.01))
    return mix((stone(0.7 * pitch), 1.2), (falling, 0.6, 0.02), (dust, 0.6), (thud(0.4, 75, 0.05), 0.5))


def smash():
    return mix((wood(0.8), 1.2), (wood(1.3), 0.8, 0.03), (chips(0.5, line((0, 90), (0.5, 8))), 0.6, 0.02))


def munch():
    bite = lambda: shape(grains(0.13, 260, lambda: shape(band(noise(0.012), chance.uniform(900, 3200), 1.5), fall(0.003))),
                         swell(0.13, 0.25))
    return mix((bite(), 1), (bite(), 0.8, 0.2), (bite(), 0.65, 0.39))


def gulps():
    gulp = lambda pitch: mix((shape(tone(0.12, line((0, pitch), (0.12, pitch * 2.1))), swell(0.12, 0.3)), 1),
                             (shape(low(noise(0.1), 600), swell(0.1, 0.3)), 0.4))
    return mix((gulp(270), 1), (gulp(310), 0.9, 0.21), (gulp(255), 0.8, 0.43), (grains(0.5, 12, lambda: drop(900)), 0.1))


def breathing():
    return mix((rustle(0.5, 1900, 0.6, 1.2), 0.6), (rustle(0.6, 1100, 0.3, 1.2), 1, 0.58))


def chord(length, *pitches):
    """A slow, dark chord."""
    return mix(*((shape(tone(length, sway(pitch, 0.004, 4.3), (1, 0.3, 0.12, 0.05)), swell(length, 0.2)), 0.5)
                 for pitch in pitches))


def burning():
    return loop(fire(6, 11), 1)


def loom():
    cycle = [0.0] * (4 * RATE)
    for beat in range(4):
        for at, pitch, strength in ((0, 1.1, 0.8), (0.36, 1.5, 0.45), (0.5, 0.8, 1)):
            add(cycle, wood(pitch * chance.uniform(0.97, 1.03), 0.25, 0.018), beat + at, strength, around=True)
        add(cycle, rustle(0.3, 2300, 0.5, 1.2), beat + 0.06, 0.35, around=True)  # the shuttle runs
        add(cycle, creak(0.3, line((0, 50), (0.3, 35))), beat + 0.62, 0.3, around=True)
    return cycle


def far(sound):
    """The sound as heard from among the trees: softer, with many small echoes."""
    soft = low(sound, 4500)
    return mix((soft, 1), *((soft, 0.35 * 0.8 ** i, at) for i, at in enumerate((0.043, 0.071, 0.113, 0.167, 0.229, 0.307))))


def chirps(pitch, count, rise, every=0.11):
    one = lambda: shape(tone(0.07, line((0, pitch), (0.035, pitch * rise), (0.07, pitch * 0.95))), swell(0.07, 0.4))
    return mix(*((one(), 1 - 0.08 * i, i * every) for i in range(count)))


def trill(pitch):
    """A bird's call: one long, trembling whistle."""
    return shape(tone(0.8, lambda t: pitch * (1 + 0.06 * math.sin(math.tau * 17 * t) - 0.08 * t)), swell(0.8, 0.25))


def warble(pitch):
    """A bird's call: a tune of a few whistles, different each time."""
    notes_ = [pitch * chance.choice((0.75, 0.84, 1, 1.12, 1.26)) for _ in range(chance.randint(3, 6))]
    return mix(*((shape(tone(0.13, line((0, a), (0.13, b))), swell(0.13, 0.3)), chance.uniform(0.6, 1), i * 0.15)
                 for i, (a, b) in enumerate(zip(notes_, notes_[1:]))))


def coo():
    return mix(*((shape(tone(length, line((0, 470), (length / 2, 520), (length, 460)), (1, 0.1)), swell(length)), 1, at)
                 for at, length in ((0, 0.22), (0.3, 0.4), (0.8, 0.3))))


def scatter(bed, shortest, longest, calls):
    """Adds calls of (strength, maker) at random times; the last one's end continues at the start."""
    t = chance.uniform(0, longest)
    while t < len(bed) / RATE:
        strength, make = chance.choice(calls)
        add(bed, far(make()), t, strength * chance.uniform(0.4, 1), around=True)
        t += chance.uniform(shortest, longest)


BED_LENGTH = 32  # seconds; long enough that no bird seems to repeat itself


def breeze(pitch, leaves):
    """Wind that comes and goes, and the leaves that it moves."""
    length = BED_LENGTH + 2
    gusts = [line(*((2.0 * i, chance.uniform(0.45, 1.1)) for i in range(length // 2 + 2))) for _ in range(2)]
    wind = shape(low(noise(length), sway(pitch, 0.3, 0.21)), gusts[0])
    tops = shape(band(noise(length), sway(2900, 0.2, 0.17), 0.5), lambda t: leaves * gusts[0](t) * gusts[1](t))
    return loop(mix((wind, 1), (tops, 1)), 2)


def day():
    bed = breeze(380, 0.055)
    scatter(bed, 0.5, 2.4, [
        (0.16, lambda: chirps(chance.uniform(2700, 3600), chance.randint(2, 4), chance.choice((0.8, 1.25)))),
        (0.09, lambda: chirps(chance.uniform(3900, 4600), chance.randint(4, 7), 0.85, 0.08)),
        (0.1, lambda: trill(chance.uniform(2900, 3700))),
        (0.15, lambda: warble(chance.uniform(1900, 2600))), (0.13, lambda: warble(chance.uniform(2200, 3000))),
        (0.12, coo)])
    return bed


def owl():
    hoot = lambda length: shape(tone(length, line((0, 390), (length, 355)), (1, 0.12)), swell(length, 0.3))
    return mix((hoot(0.28), 1), (hoot(0.55), 1, 0.45))


def night():
    bed = shape(breeze(320, 0.03), 0.5)
    # Each cricket has its own pace, and rests now and then.
    for pitch, every, pulses, strength in ((4200, 0.73, 3, 0.045), (4650, 0.97, 4, 0.03), (3850, 1.46, 5, 0.024)):
        t, rests_at = chance.random(), chance.uniform(5, 9)
        while t < BED_LENGTH:
            for pulse in range(pulses):
                add(bed, shape(tone(0.035, pitch), swell(0.035)), t + pulse * 0.05, strength * chance.uniform(0.8, 1),
                    around=True)
            t += every
            if t > rests_at:
                t += chance.uniform(0.8, 2)
                rests_at = t + chance.uniform(5, 9)
    scatter(bed, 9, 15, [(0.13, owl)])
    return bed


def breaker(length):
    """A wave: it rises, breaks and runs up the sand, where its foam hisses away."""
    top = length * 0.38
    body = shape(band(noise(length), line((0, 260), (top, 820), (length, 420)), 0.45), lambda t: swell(length, 0.38)(t) ** 2)
    fall_ = shape(low(noise(length), 300), line((0, 0), (top * 0.9, 0.1), (top * 1.05, 1), (top * 1.6, 0.15), (length, 0)))
    foam = shape(high(noise(length), line((0, 2400), (length, 5200))),
                 line((0, 0), (top, 0.02), (top * 1.25, 0.1), (length * 0.75, 0.04), (length, 0)))
    return mix((body, 1), (fall_, 0.9), (foam, 1))


def ocean():
    bed = loop(shape(low(noise(BED_LENGTH + 2), 520), sway(0.5, 0.25, 0.11)), 2)
    t = 0.0
    while t < BED_LENGTH - 3:
        length = chance.uniform(5.5, 8)
        add(bed, breaker(length), t, chance.uniform(0.6, 1.1), around=True)
        t += length * chance.uniform(0.62, 0.85)
    return bed


def caw():
    one = lambda: throat(0.3, line((0, 260), (0.1, 330), (0.3, 230)), ((900, 3, 1), (1700, 4, 0.9), (3100, 5, 0.4)), 0.5, 0.5)
    return mix(*((shape(one(), swell(0.3, 0.25)), 1 - 0.15 * i, 0.42 * i) for i in range(chance.randint(2, 3))))


def drip():
    """A drop that falls into a puddle."""
    return mix((drop(chance.uniform(700, 1500), 0.14), 1), (drop(chance.uniform(1400, 2400), 0.07), 0.4, 0.05))


def hall(sound, long=0.6):
    """The sound as heard in a large stone room: with many echoes, each softer than the last."""
    soft = low(sound, 2600)
    return mix((sound, 1), *((soft, 0.5 * 0.87 ** i, 0.05 + long * (i + chance.random()) / 14) for i in range(14)))


def dark(pitch, air):
    """The background of a dark, quiet place: moving air, and the hum of a room."""
    length = BED_LENGTH + 2
    draught = shape(band(noise(length), sway(pitch * 5, 0.25, 0.13), 1.5), sway(air, 0.5, 0.09))
    hum = shape(tone(length, sway(pitch, 0.01, 0.07), (1, 0.5, 0.2)), sway(0.07, 0.5, 0.05))
    rumble = shape(low(noise(length), 180), sway(0.7, 0.3, 0.11))
    return loop(mix((draught, 1), (rumble, 0.2), (hum, 0.2)), 2)  # soft: finish() doesn't count such deep sounds


def churchyard():
    """Firs in the wind, crows, and the creaking remains of a roof."""
    bed = breeze(300, 0.035)
    scatter(bed, 6, 12, [(0.14, caw), (0.1, lambda: creak(0.9, line((0, 22), (0.9, 34)))), (0.1, coo)])
    return bed


def crypt_air():
    bed = dark(62, 0.35)
    scatter(bed, 1.5, 5, [(0.1, lambda: hall(drip())), (0.1, lambda: hall(drip())), (0.05, lambda: hall(stone(0.7, 0.3), 1))])
    return bed


def mine_air():
    """The background of the mine: drops, creaking timber, and now and then rock that settles far below."""
    bed = dark(48, 0.3)
    scatter(bed, 1.2, 4, [
        (0.09, lambda: hall(drip())), (0.1, lambda: hall(creak(0.8, line((0, 16), (0.8, 27))))), (0.05, lambda: hall(metal(0.5, 0.7, 0.16))),
        (0.12, lambda: hall(low(rubble(1.2, 0.6), 500), 1.2))])
    return bed


def plunge():
    """Somebody falls into deep water."""
    slap = shape(low(noise(0.3), line((0, 3800), (0.2, 700))), fall(0.04, 0.003))
    bubbles = grains(0.9, line((0, 70), (0.9, 8)), lambda: drop(chance.uniform(180, 620), 0.12))
    return mix((slap, 1), (thud(0.35, 70, 0.05), 0.6), (splash(1.2, 0.75), 0.9, 0.04), (bubbles, 0.3, 0.18))


def explosion():
    debris = grains(1.0, line((0, 40), (1, 5)), pebble)
    return mix((shot(1.6, 900, 42, 0.16), 1), (shape(low(noise(1.6), line((0, 900), (1.6, 200))), fall(0.28, 0.004)), 3),
               (thud(0.9, 55, 0.12), 0.5), (debris, 0.2, 0.3))


def pant():
    return mix((rustle(0.16, 1500, 0.5, 1.5), 0.5), (rustle(0.18, 1100, 0.4, 1.5), 0.6, 0.2))


C5, D5, E5, G5, A5, C6, E6, G6 = 523.25, 587.33, 659.26, 783.99, 880.0, 1046.5, 1318.5, 1568.0

WORLD, VOICE, LOUD, SOFT, PAW, UI, BED = 0.16, 0.17, 0.24, 0.08, 0.045, 0.09, 0.07  # the loudness of the loudest moment
LOOPS = {"BuildingSite", "Burning", "Fuse", "Loom", "EnvironmentDay", "Ocean", "EnvironmentNight", "Churchyard", "CryptAir", "MineAir"}

SOUNDS = {
    "StoneHit01": (WORLD, lambda: stone(1)),
    "StoneHit02": (WORLD, lambda: stone(0.9)),
    "StoneHit03": (WORLD, lambda: stone(1.12)),
    "WoodHit01": (WORLD, lambda: wood(1)),
    "WoodHit02": (WORLD, lambda: wood(0.9)),
    "WoodHit03": (WORLD, lambda: wood(1.12)),
    "Chicken": (VOICE, lambda: mix((cluck(), 0.7), (cluck(0.95), 0.8, 0.19), (cluck(1.25, 0.3), 1, 0.4))),
    "Boar": (VOICE, lambda: mix((boar(0.32, 75), 1), (boar(0.4, 66), 0.9, 0.38))),
    "LootContainerDestroy": (WORLD, smash),
    "AnimalHit01": (WORLD, lambda: flesh(1)),
    "AnimalHit02": (WORLD, lambda: flesh(0.88)),
    "AnimalHit03": (WORLD, lambda: flesh(1.15)),
    "ShelterRepairing": (WORLD, lambda: hammering(0, 0.28, 0.56)),
    "EnemyScream": (LOUD, lambda: zombie(1.5, line((0, 130), (0.3, 330), (1.0, 290), (1.5, 120)), 1.5)),
    "EnemyHit": (WORLD, lambda: mix((flesh(0.95), 1), (zombie(0.35, line((0, 160), (0.35, 90))), 0.5, 0.03))),
    "PickUp": (UI, lambda: mix((rustle(0.14, 2200), 0.5), (drop(420, 0.12), 0.9, 0.04))),
    "PickUpCoin": (UI, lambda: mix((coin(), 0.8), (coin(1.12), 1, 0.07))),
    "BoarAttack": (LOUD, lambda: boar(0.7, line((0, 90), (0.2, 130), (0.7, 80)), 0.25, 0.5)),
    "BoarDeath": (VOICE, lambda: boar(1.3, line((0, 150), (0.4, 110), (1.3, 45)), 0.2, 0.6)),
    "ChickenDeath": (VOICE, lambda: mix((cluck(1.5, 0.35), 1), (cluck(1.2, 0.25), 0.7, 0.3), (wings(0.5), 0.5, 0.2))),
    "BoarIdle": (SOFT, lambda: mix((boar(0.25, 60), 1), (rustle(0.3, 900, 0.4), 0.5, 0.3), (boar(0.3, 55), 0.8, 0.6))),
    "ChickenIdle": (SOFT, lambda: mix((cluck(0.85), 1), (cluck(0.8), 0.7, 0.28), (cluck(0.9), 0.8, 0.62))),
    "BearRoar": (LOUD, lambda: bear(1.7, line((0, 70), (0.4, 115), (1.7, 55)))),
    "TurnOnFire": (UI, lambda: mix((stone(1.6, 0.12), 0.6), (whoosh(0.6, 300, 1300, 0.25), 1.2, 0.1), (shape(fire(0.8, 30), swell(0.8, 0.3)), 0.8, 0.1))),
    "TurnOffFire": (UI, lambda: shape(high(noise(0.7), line((0, 1500), (0.7, 4000))), fall(0.12, 0.01))),
    "BearAttack": (LOUD, lambda: bear(0.8, line((0, 90), (0.2, 140), (0.8, 70)), 1.1, 0.2)),
    "BearIdle": (VOICE, lambda: mix((bear(0.7, 48, 0.9, 0.5), 1), (rustle(0.6, 700, 0.4), 0.3, 0.6))),
    "BearDeath": (LOUD, lambda: bear(1.8, line((0, 120), (0.5, 85), (1.8, 30)), 0.95, 0.15)),
    "EnemyDeath": (VOICE, lambda: zombie(1.4, line((0, 190), (0.3, 150), (1.4, 45)), 1, 0.15)),
    "EnemySteps": (SOFT, lambda: step(0.75, 1.4, 0.32)),
    "EnemyAgressive": (VOICE, lambda: zombie(1.0, line((0, 85), (0.5, 170), (1, 110)), 1.2, 0.5)),
    "EnemyIdle": (SOFT, lambda: zombie(1.3, line((0, 65), (0.6, 82), (1.3, 55)), 0.85, 0.5)),
    "DropItem": (UI, lambda: mix((thud(0.2, 110, 0.03), 1), (rustle(0.18, 1300, 0.2), 0.5))),
    "Health": (UI, lambda: mix((rustle(0.3, 2600), 0.3), (notes((0.1, C5), (0.2, E5), (0.3, G5), length=0.6), 0.8))),
    "Food": (UI, munch),
    "Water": (UI, gulps),
    "TreeFall": (LOUD, tree_fall),
    "StoneDestroy": (LOUD, lambda: rubble(1.0)),
    "BoarInjured01": (VOICE, lambda: boar(0.5, line((0, 120), (0.1, 170), (0.5, 100)), 0.15, 1)),
    "BoarInjured02": (VOICE, lambda: boar(0.6, line((0, 150), (0.2, 135), (0.6, 85)), 0.2, 0.9)),
    "ZombieAwake": (VOICE, lambda: mix((zombie(1.5, line((0, 45), (0.9, 95), (1.5, 150)), 0.9, 0.75), 1), (grains(0.6, 40, pebble), 0.1))),
    "BearRoarScream": (LOUD, lambda: bear(2.0, line((0, 85), (0.5, 165), (1.3, 145), (2, 60)), 1.25)),
    "DoorOpen": (WORLD, lambda: mix((wood(1.6, 0.12, 0.01), 0.3), (shape(creak(0.7, line((0, 40), (0.4, 95), (0.7, 60))), swell(0.7)), 1.5, 0.1))),
    "DoorClose": (WORLD, lambda: mix((creak(0.3, line((0, 70), (0.3, 45))), 0.8), (wood(0.75, 0.4, 0.04), 0.8, 0.3), (metal(0.9, 0.1, 0.01), 0.25, 0.33))),
    "Burning": (BED, burning),
    "Loom": (SOFT, loom),
    "BuildingSite": (SOFT, building_site),
    "TurnOnLoom": (UI, lambda: mix((wood(1.2, 0.2), 0.7), (creak(0.3, line((0, 40), (0.3, 80))), 0.5, 0.06), (wood(0.85, 0.25), 1, 0.32))),
    "TurnOffLoom": (UI, lambda: mix((wood(0.85, 0.25), 1), (creak(0.3, line((0, 70), (0.3, 30))), 0.4, 0.08))),
    "EnemyPunch": (WORLD, lambda: mix((whoosh(0.2, 400, 1300, 0.15), 0.6), (flesh(0.9), 1.2, 0.02))),
    "PlayerBreathing": (SOFT, breathing),
    "PlayerTakeHit01": (VOICE, lambda: hurt(125)),
    "PlayerTakeHit02": (VOICE, lambda: hurt(112, 0.42)),
    "PlayerTakeHit03": (VOICE, lambda: hurt(138, 0.3)),
    "PlayerDeath": (VOICE, lambda: mix((shape(person(1.1, line((0, 170), (0.3, 140), (1.1, 70)), 0.95, 0.5, 0.3), swell(1.1, 0.12)), 1), (thud(0.35, 75, 0.05), 0.2, 0.95))),
    "ChickenRun": (SOFT, lambda: mix((wings(0.8), 0.9), (cluck(1.3), 0.7, 0.05), (cluck(1.4), 0.8, 0.25), (cluck(1.2), 0.7, 0.5))),
    "PlayerJump": (SOFT, lambda: mix((step(1.1, 1, 0.2), 0.7), (shape(person(0.16, line((0, 130), (0.16, 160)), 0.9, 0.6), swell(0.16)), 0.3, 0.02), (whoosh(0.25, 300, 800), 0.4, 0.04))),
    "PlayerLanding": (SOFT, lambda: mix((step(0.8, 1.3, 0.3), 1), (thud(0.25, 80, 0.03), 0.35))),
    "WeaponShootShotGun": (LOUD, lambda: shot(0.95, 1800, 60, 0.075)),
    "WeaponShootRifle": (LOUD, lambda: shot(0.85, 2800, 78, 0.05)),
    "WeaponShootRevolver": (LOUD, lambda: shot(0.65, 2300, 92, 0.042)),
    "Miss": (SOFT, lambda: whoosh(0.28, 450, 1500)),
    "Broken": (WORLD, lambda: mix((wood(1.5, 0.2, 0.02), 1), (metal(0.8, 0.4, 0.05), 0.4, 0.01), (chips(0.35, line((0, 60), (0.35, 8))), 0.5, 0.04))),
    "Draw": (SOFT, lambda: mix((rustle(0.25, 1400, 0.5), 1), (wood(2, 0.08, 0.006), 0.3, 0.22))),
    "DrawSword": (SOFT, lambda: mix((shape(band(noise(0.35), line((0, 3000), (0.35, 6000)), 4), swell(0.35, 0.8)), 1), (metal(1.1, 0.7, 0.12), 0.4, 0.28))),
    "WindowOpen": (UI, lambda: mix((whoosh(0.22, 700, 1900, 0.5), 0.5), (bell(G5, 0.22, 0.04), 0.35, 0.05))),
    "Button": (UI, lambda: mix((wood(2.4, 0.1, 0.008), 0.5), (bell(C6, 0.14, 0.018), 0.6))),
    "BoostButton": (UI, lambda: notes((0, G5), (0.06, C6), (0.12, E6), length=0.35, half=0.06)),
    "CraftEnd": (UI, lambda: mix((hammering(0, 0.14), 0.6), (notes((0.28, G5), (0.36, C6), length=0.6), 0.7))),
    "EnemySteps02": (SOFT, lambda: step(0.68, 1.5, 0.34)),
    "EnemySteps03": (SOFT, lambda: step(0.82, 1.3, 0.3)),
    "PlayerStepWater01": (SOFT, lambda: splash(0.4)),
    "PlayerStepWater02": (SOFT, lambda: splash(0.42, 0.85)),
    "PlayerStepWater03": (SOFT, lambda: splash(0.38, 1.15)),
    "PlayerSwim01": (SOFT, lambda: splash(0.8, 0.7)),
    "PlayerSwim02": (SOFT, lambda: splash(0.85, 0.6)),
    "PlayerSwim03": (SOFT, lambda: splash(0.75, 0.78)),
    "PlayerFootstep01": (SOFT, lambda: step(1)),
    "PlayerFootstep02": (SOFT, lambda: step(0.92)),
    "PlayerFootstep03": (SOFT, lambda: step(1.1)),
    "Draw02": (SOFT, lambda: mix((rustle(0.3, 1000, 0.4), 1), (rustle(0.15, 2400, 0.5), 0.5, 0.18))),
    "BowStretch": (SOFT, lambda: shape(grains(0.6, line((0, 25), (0.6, 110)), lambda: wood(chance.uniform(2, 3), 0.05, 0.006)), swell(0.6, 0.7))),
    "BowRelease": (WORLD, lambda: mix((ring(0.35, (147, 1, 0.05), (294, 0.7, 0.03), (441, 0.4, 0.02)), 1), (whoosh(0.3, 500, 2600, 0.2), 0.7))),
    "Whoosh02": (SOFT, lambda: whoosh(0.35, 300, 1100, 0.08)),
    "Count": (UI, lambda: bell(A5, 0.12, 0.02)),
    "CountFinal": (UI, lambda: notes((0, C5), (0.09, E5), (0.18, G5), (0.27, C6), (0.27, E6), length=1.0, half=0.18)),
    "DeathView": (UI, lambda: mix((chord(2.4, 110, 130.81, 164.81, 220), 1), (thud(0.8, 45, 0.15), 0.9))),
    "Switch": (WORLD, lambda: mix((shape(creak(0.4, line((0, 35), (0.4, 90))), swell(0.4, 0.7)), 0.7), (wood(0.7, 0.4, 0.04), 1, 0.38),
                                  (metal(0.55, 0.45, 0.05), 0.35, 0.38))),
    "Blueprint": (UI, lambda: mix((rustle(0.16, 3300, 0.3), 0.5), (rustle(0.25, 2700, 0.5), 0.7, 0.13), (notes((0.3, D5), (0.4, A5), length=0.6), 0.5))),
    "WolfAttack01": (LOUD, lambda: wolf(0.45, line((0, 110), (0.1, 190), (0.45, 100)), 0.2, 0.7)),
    "WolfAttack02": (LOUD, lambda: mix((wolf(0.2, line((0, 220), (0.2, 130)), 0.2), 1), (wolf(0.35, line((0, 200), (0.35, 95)), 0.2, 0.7), 1, 0.22))),
    "WolfIdle01": (SOFT, lambda: mix((pant(), 1), (pant(), 0.9, 0.42), (pant(), 0.8, 0.84))),
    "WolfIdle02": (SOFT, lambda: howl(2.0, 430)),
    "WolfInjured01": (VOICE, lambda: wolf(0.35, line((0, 500), (0.08, 820), (0.35, 420)), 0.2, 0.1, 0.2)),
    "WolfInjured02": (VOICE, lambda: mix((wolf(0.2, line((0, 620), (0.2, 480)), 0.2, 0.1, 0.2), 1), (wolf(0.4, line((0, 560), (0.4, 340)), 0.2, 0.1, 0.2), 0.7, 0.22))),
    "WolfAggr01": (VOICE, lambda: wolf(1.1, line((0, 62), (0.6, 85), (1.1, 70)), 0.5, 0.8, 0.7)),
    "WolfAggr02": (VOICE, lambda: wolf(1.3, line((0, 55), (0.9, 98), (1.3, 75)), 0.65, 0.8, 0.7)),
    "Explosion": (LOUD, explosion),
    "KrakenRoar": (LOUD, lambda: mix((bear(3.4, line((0, 34), (0.9, 72), (2.4, 58), (3.4, 26)), 0.6, 0.35), 1),
                                     (whoosh(3, 150, 700, 0.4), 0.5), (thud(1.2, 32, 0.3), 0.5))),
    "KrakenGroan": (LOUD, lambda: mix((bear(1.5, line((0, 40), (1.2, 78), (1.5, 60)), 0.7, 0.7), 1), (creak(1.2, line((0, 20), (1.2, 60))), 0.4))),
    "KrakenSmash": (LOUD, lambda: mix((thud(1, 48, 0.16), 1.4), (rubble(1, 0.5), 0.5), (whoosh(0.9, 300, 1500, 0.2), 0.8, 0.05), (flesh(0.6), 0.8))),
    "EnvironmentDay": (BED, day),
    "Ocean": (BED, ocean),
    "Churchyard": (BED, churchyard),
    "CryptAir": (BED, crypt_air),
    "MineAir": (BED, mine_air),
    "EnvironmentNight": (BED, night),
    "Construction": (WORLD, lambda: mix((hammering(0, 0.24, 0.48), 1), (wood(0.6, 0.4, 0.06), 1, 0.72))),
    "TowerBell": (WORLD, lambda: shape(ring(4.5, (98, 0.5, 1.3), (196, 0.8, 0.9), (235, 0.7, 0.55), (294, 0.35, 0.4), (392, 0.7, 0.35), (523, 0.3, 0.16),
                                              (659, 0.2, 0.1)), line((0, 0), (0.002, 1)))),
    "ObjectiveCompleate": (UI, lambda: notes((0, G5), (0.14, C6), (0.28, E6), (0.42, G6), (0.42, C6), length=1.2, half=0.2)),
    "PawStep01": (PAW, lambda: step(1.7, 0.5, 0.15)),
    "PawStep02": (PAW, lambda: step(1.55, 0.6, 0.16)),
    "PawStep03": (PAW, lambda: step(1.85, 0.5, 0.14)),
    "Dig01": (WORLD, lambda: spade()),
    "Dig02": (WORLD, lambda: spade(0.9)),
    "Dig03": (WORLD, lambda: spade(1.1)),
    "IronHit01": (WORLD, lambda: mix((metal(0.6, 0.4, 0.05), 1), (stone(1.3, 0.1), 0.5))),
    "IronHit02": (WORLD, lambda: mix((metal(0.67, 0.4, 0.045), 1), (stone(1.15, 0.1), 0.5))),
    "TrapSnap": (WORLD, lambda: mix((metal(0.8, 0.35, 0.03), 1), (wood(1.9, 0.1, 0.008), 0.8), (metal(0.95, 0.3, 0.025), 0.6, 0.035),
                                    (ring(0.5, (310, 0.3, 0.08), (655, 0.15, 0.06)), 0.5, 0.01))),
    "Splash": (WORLD, plunge),
    "Fuse": (SOFT, lambda: fuse(4)),
    "FishBite": (WORLD, lambda: mix((drop(240, 0.2), 1), (drop(330, 0.16), 0.8, 0.11), (splash(0.4, 1.2), 0.5, 0.04))),
    "Error": (UI, lambda: mix((bell(330, 0.2, 0.04), 1), (bell(262, 0.3, 0.06), 1, 0.11))),
}


# ---- Files ----

def finish(sound, loudness, is_loop):
    """Scales the sound so that its loudest moment has this loudness to the ear, and fades its start and end."""
    if not is_loop:
        sound = high(sound, 25)
        rise, end = 0.001, min(0.03, len(sound) / RATE / 5)
        length = len(sound) / RATE
        sound = [x * min(i / RATE / rise, (len(sound) - 1 - i) / RATE / end, 1) for i, x in enumerate(sound)]
    heard = high(sound, 250)
    window = min(RATE // 20, len(heard))
    loudest = max(sum(x * x for x in heard[i:i + window]) for i in range(0, len(heard) - window + 1, window // 2))
    scale = min(loudness / math.sqrt(loudest / window), 0.9 / max(map(abs, sound)))
    return [x * scale for x in sound]


def write(name):
    loudness, make = SOUNDS[name]
    chance.seed(name)
    samples = array.array("h", (round(x * 32767) for x in finish(make(), loudness, name in LOOPS)))
    if sys.byteorder == "big":
        samples.byteswap()
    with wave.open(str(FOLDER / f"{name}.wav"), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(samples.tobytes())


if __name__ == "__main__":
    FOLDER.mkdir(exist_ok=True)
    for sound_name in sys.argv[1:] or SOUNDS:
        write(sound_name)
