"""The air of the places where levels are played. Each scene is a ring: what sounds past its end
goes on at its beginning, so the loop has no seam."""
import numpy as np

from catalog import folder
from dsp import (add_round, bandpass, curve, db, glide, highpass, layer, lowpass, pan, phase_of, pitch, samples,
                 shape, silence, spread)
from effects.bits import blown, full, pebble, plop, snap, whoosh
from instruments import drums, winds
from instruments.mallets import anvil, glass, logdrum, marimba
from instruments.voices import grob, tirlo

ambience = folder("ambience")

CHUCKLE = ((0.00, 700, "i", 0), (0.05, 820, "i", 1), (0.14, 860, "e", 0.2), (0.20, 780, "e", 1),
           (0.30, 760, "e", 0.2), (0.36, 960, "i", 1), (0.50, 980, "i", 0))


class Scene:
    """A round canvas. Near things are heard as they are, far things mostly through the room."""

    def __init__(self, seconds, room, rng):
        self.seconds, self.room, self.rng = seconds, room, rng
        self.near = silence(seconds, 2)
        self.far = silence(seconds, 2)

    def place(self, sound, at, level, side=0.0, distance=0.5):
        """Puts a sound at a time, a level in decibels, a side from -1 to 1 and a distance from 0 to 1."""
        muffled = shape(np.pad(full(sound), (0, samples(0.05))), lowpass(7000 - 4800 * distance))
        spot = pan(muffled, side)
        add_round(self.near, spot, at, db(level) * (1 - distance))
        add_round(self.far, spot, at, db(level) * distance)

    def air(self, level, *filters, gusts=0.5, swings=3):
        """Moving air, different on both sides, that rises and falls a few times in a round."""
        wind = shape(self.rng.standard_normal(self.near.shape), *filters, loop=True)
        t = np.arange(self.near.shape[1]) / self.near.shape[1]
        sway = sum(np.sin(2 * np.pi * (k * t + self.rng.random())) / k for k in range(1, swings + 1))
        self.near += db(level) * wind / np.std(wind) * np.exp(gusts * sway)

    def moments(self, count, gap):
        """Times spread over the round as chance does it, with a gap after each."""
        slot = self.seconds / count
        return [slot * i + self.rng.uniform(0, max(0.01, slot - gap)) for i in range(count)]

    def scatter(self, make, count, levels, sides, distance, gap=0.3):
        """Many sounds of one kind, each made anew, at levels and sides between two limits."""
        for at in self.moments(count, gap):
            self.place(make(self.rng), at, self.rng.uniform(*levels), self.rng.uniform(*sides), distance)

    def whole(self):
        return shape(self.near + spread(self.far, self.room, loop=True), highpass(45), loop=True)


def whistle(seconds, path, strength):
    """A bird's voice: one bending tone with hardly anything above it."""
    phase = phase_of(glide(seconds, *path))
    return (np.sin(phase) + 0.08 * np.sin(2 * phase)) * curve(seconds, *strength)


def tit(rng):
    """Two high, one low, as if it counted."""
    base = 2500 * rng.uniform(0.95, 1.05)
    high = whistle(0.12, ((0, base * 1.12), (0.12, base * 1.05)), ((0, 0), (0.03, 1), (0.12, 0)))
    low = whistle(0.16, ((0, base * 0.86), (0.16, base * 0.82)), ((0, 0), (0.03, 1), (0.16, 0)))
    return layer((0, 1, high), (0.15, 0.9, high), (0.31, 1, low))


def warbler(rng):
    """A run of little hooks that ends in a question."""
    base = 2100 * rng.uniform(0.95, 1.05)
    hooks = []
    for i in range(int(rng.integers(4, 8))):
        f = base * rng.choice([0.9, 1.0, 1.12, 1.25])
        hook = whistle(0.10, ((0, f * 0.85), (0.04, f * 1.15), (0.10, f)), ((0, 0), (0.02, 1), (0.10, 0)))
        hooks.append((0.115 * i, rng.uniform(0.6, 1), hook))
    end = 0.115 * len(hooks)
    return layer(*hooks, (end, 1, whistle(0.2, ((0, base), (0.2, base * 1.4)), ((0, 0), (0.05, 1), (0.2, 0)))))


def dove(rng):
    return blown(winds.ocarina, "g4 b4 g4", 0.28, rng)


def cricket(tone):
    """Three strokes of the wing."""
    stroke = whistle(0.028, ((0, tone), (0.028, tone * 1.01)), ((0, 0), (0.010, 1), (0.028, 0)))
    return layer(*[(0.038 * i, (0.7, 1, 0.8)[i], stroke) for i in range(3)])


def frog(rng):
    base = rng.uniform(260, 330)
    return layer(*[(0.05 * i, 1 - 0.12 * i, plop(0.05, base, base * 1.5, rng)) for i in range(4)])


def drip(rng):
    f = rng.uniform(620, 1150)
    return layer((0, 1, plop(0.08, f, f * 1.6, rng, 0.05)), (0.11, 0.25, plop(0.06, f * 1.3, f * 1.9, rng, 0.05)))


def mumble(rng):
    """Two Grobs discuss the price of gravel."""
    parts, at = [], 0.0
    for _ in range(int(rng.integers(3, 6))):
        length = rng.uniform(0.18, 0.4)
        hertz = rng.uniform(88, 135)
        vowel = rng.choice(list("aoue"))
        word = ((0, hertz, "m", 0), (0.05, hertz, "m", 1), (length * 0.6, hertz * rng.uniform(0.9, 1.1), vowel, 0.8),
                (length, hertz * 0.85, "o", 0))
        parts.append((at, rng.uniform(0.6, 1), grob(word, rng)))
        at += length * rng.uniform(0.9, 1.3)
    return layer(*parts)


def snore(rng, depth):
    """In like a saw, out like a kettle."""
    saw = grob(((0, 62 * depth, "o", 0), (0.5, 70 * depth, "o", 0.7), (0.95, 78 * depth, "a", 1),
                (1.25, 60 * depth, "o", 0)), rng)
    sigh = whoosh(1.3, ((0, 900 * depth), (0.5, 620 * depth), (1.3, 420 * depth)), rng, 0.7, 0.3)
    tune = blown(winds.ocarina, "b5", 0.7, rng)
    return layer((0, 0.8, saw), (1.6, 0.45, sigh), (1.7, 0.10, tune))


def chime(play, notes):
    """Somebody, or the wind, touches one of these notes now and then."""
    return lambda rng: play(pitch(str(rng.choice(notes.split()))), 0.5, 0.6, rng)


def carpenter(rng):
    blows = int(rng.integers(3, 6))
    return layer(*[(0.27 * i + rng.uniform(0, 0.03), 1, drums.wood(hertz, 0.8, rng))
                   for i, hertz in enumerate(rng.uniform(520, 600, blows))])


def smith(rng):
    beats = (0, 0.52, 0.78)[:int(rng.integers(2, 4))]
    return layer(*[(beat + rng.uniform(0, 0.02), 1, anvil(rng.uniform(560, 600), 0.3, 0.8, rng)) for beat in beats])


def ember(rng):
    return snap(rng, 700, 3600, rng.uniform(0.001, 0.004))


def wheel(rng):
    return layer((0, 1, drums.wood(rng.uniform(250, 330), 0.7, rng)), (0, 0.6, pebble(rng)))


EVERYWHERE = (-0.9, 0.9)


@ambience(loud=-36, voices=1, loop=True)
def tirlovillage_day(rng):
    """Leaves, birds, somebody building something, and the wooden chimes in the branches."""
    scene = Scene(26.0, "grove", rng)
    scene.air(-58, bandpass(420, 0.6), lowpass(1600))
    scene.air(-64, highpass(1300), lowpass(4200), gusts=0.9)
    scene.scatter(warbler, 6, (-36, -29), EVERYWHERE, 0.65, gap=1.2)
    scene.scatter(tit, 5, (-37, -31), EVERYWHERE, 0.65, gap=0.9)
    scene.scatter(dove, 2, (-32, -30), (-0.6, 0.6), 0.7, gap=2.0)
    scene.scatter(carpenter, 3, (-34, -32), (0.5, 0.6), 0.75, gap=2.0)
    scene.scatter(chime(marimba, "d5 g5 a5 b5 d6"), 9, (-38, -32), (-0.5, -0.4), 0.5)
    scene.place(tirlo(CHUCKLE, rng), 17.3, -37, -0.7, 0.85)
    return scene.whole()


@ambience(loud=-38, voices=1, loop=True)
def tirlovillage_night(rng):
    """Crickets, an owl, a pond, and lanterns that touch in the wind."""
    scene = Scene(28.0, "dusk", rng)
    scene.air(-60, bandpass(300, 0.6), lowpass(1100))
    scene.air(-68, highpass(1200), lowpass(3200), gusts=0.8)
    for tone, every, side, level in ((2790, 0.875, -0.75, -36), (3120, 1.0, 0.7, -39), (2520, 1.4, 0.2, -42)):
        for i in range(round(scene.seconds / every)):
            if i // 9 % 3 != 2:
                scene.place(cricket(tone), i * every + rng.uniform(0, 0.03), level, side, 0.55)
    for at, notes in ((5.2, "d4 d4"), (6.9, "d4 d4 b3"), (20.4, "d4 d4")):
        scene.place(blown(winds.ocarina, notes, 0.34, rng), at, -36, 0.5, 0.85)
    scene.scatter(frog, 5, (-39, -34), (-0.7, -0.5), 0.6, gap=1.0)
    scene.scatter(chime(glass, "g5 a5 b5 d6 e6"), 8, (-38, -31), (-0.5, 0.5), 0.6)
    return scene.whole()


@ambience(loud=-35, voices=1, loop=True)
def grobcity_day(rng):
    """A cave at work: hammers, a bellows, carts, drips, and opinions."""
    scene = Scene(26.0, "cave", rng)
    scene.air(-56, bandpass(150, 0.7), lowpass(600))
    scene.air(-62, bandpass(520, 0.8), lowpass(1500), gusts=0.7)
    for i in range(8):
        scene.place(whoosh(1.5, ((0, 300), (0.7, 620), (1.5, 260)), rng, 1.2, 0.45), i * 3.25, -35, 0.5, 0.5)
    scene.scatter(smith, 5, (-33, -31), (-0.5, -0.4), 0.85, gap=2.2)
    scene.scatter(drip, 11, (-37, -30), EVERYWHERE, 0.7)
    scene.scatter(mumble, 4, (-33, -30), (-0.7, 0.7), 0.75, gap=2.2)
    for start in (8.0, 21.0):
        for i in range(12):
            passing = np.sin(np.pi * i / 11)
            scene.place(wheel(rng), start + 0.17 * i, -41 + 7 * passing, -0.8 + 0.14 * i, 0.6)
    return scene.whole()


@ambience(loud=-37, voices=1, loop=True)
def grobcity_night(rng):
    """The town snores in two voices over the embers."""
    scene = Scene(30.0, "cave", rng)
    scene.air(-56, bandpass(130, 0.7), lowpass(480))
    scene.air(-65, bandpass(460, 0.8), lowpass(1200), gusts=0.6)
    for i in range(6):
        scene.place(snore(rng, 1.0), i * 5.0 + rng.uniform(0, 0.2), -28, -0.5, 0.55)
    for i in range(5):
        scene.place(snore(rng, 1.32), i * 6.0 + 2.6 + rng.uniform(0, 0.2), -33, 0.6, 0.7)
    scene.scatter(drip, 9, (-38, -31), EVERYWHERE, 0.75)
    scene.scatter(ember, 46, (-48, -38), (0.1, 0.2), 0.3, gap=0.02)
    scene.scatter(chime(logdrum, "g2 d3"), 3, (-37, -35), (0.2, 0.4), 0.9, gap=3.0)
    return scene.whole()


@ambience(loud=-37, voices=1, loop=True)
def meadow_day(rng):
    """Grass, birds and a brook, and nobody at home."""
    scene = Scene(24.0, "grove", rng)
    scene.air(-57, bandpass(500, 0.6), lowpass(1900), gusts=0.8)
    scene.air(-64, highpass(1500), lowpass(4600), gusts=0.9)
    scene.scatter(warbler, 6, (-36, -30), EVERYWHERE, 0.6, gap=1.2)
    scene.scatter(tit, 4, (-37, -31), EVERYWHERE, 0.6, gap=0.9)
    scene.scatter(dove, 2, (-33, -31), (-0.6, 0.6), 0.75, gap=2.0)
    return scene.whole()


@ambience(loud=-39, voices=1, loop=True)
def starry_cliffs(rng):
    """Wind around rocks, a few crickets, and something that glitters."""
    scene = Scene(26.0, "dusk", rng)
    scene.air(-55, bandpass(260, 0.8), lowpass(900), gusts=1.0, swings=4)
    scene.air(-66, highpass(1200), lowpass(3000), gusts=0.9)
    for i in range(18):
        scene.place(cricket(2900), i * 1.4 + rng.uniform(0, 0.1), -40, -0.6, 0.6)
    for at, notes in ((6.0, "d4 d4 b3"), (19.0, "d4 d4")):
        scene.place(blown(winds.ocarina, notes, 0.34, rng), at, -38, 0.6, 0.9)
    scene.scatter(chime(glass, "g5 b5 d6 e6"), 5, (-40, -34), (-0.5, 0.5), 0.7)
    return scene.whole()
