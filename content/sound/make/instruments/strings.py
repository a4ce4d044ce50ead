"""Plucked strings. A string is a row of harmonics, each with its own level and ring.

An instrument that plays single notes, here and in the files beside, is a function of (frequency, seconds, loud, rng): the note,
how long it is held, how hard it is played (0 to 1), and where its small accidents come from. Its signal may ring on after that.
"""
import numpy as np

from dsp import bell, decay, faded, highpass, layer, lowpass, noise, ringing, shape, warm


def string(frequency, seconds, loud, rng, *, where, soft, ring, damping, stiff=2e-5, release=0.12):
    """One string.

    where:   the place of the finger along the string; the nearer to 0, the thinner the tone
    soft:    how fast the harmonics get weaker; a fleshy finger is 2, a nail is 1
    ring:    seconds until the lowest harmonic has died
    damping: the frequency above which harmonics die twice as fast
    """
    soft = soft + 0.9 * (0.8 - loud)
    place = where * (1 + 0.1 * rng.uniform(-1, 1))
    partials = []
    for k in range(1, 40):
        f = k * frequency * np.sqrt(1 + stiff * k * k)
        if f > 11000:
            break
        level = np.sin(np.pi * k * place) / k ** soft
        partials.append((f, level, ring / (1 + (f / damping) ** 1.3), 0.4 * rng.uniform(-1, 1)))
    length = min(seconds + release, ring)
    return faded(ringing(partials, length), 0.0008, min(release, length * 0.8))


def finger(rng, low, high, seconds, level):
    """The small noise of skin leaving a string."""
    return level * shape(noise(seconds * 4, rng) * decay(seconds * 4, seconds * 2, 0.001),
                         highpass(low), lowpass(high))


def harp(frequency, seconds, loud, rng):
    ring = 2.6 * (260 / frequency) ** 0.35
    tone = string(frequency, seconds + 0.9, loud, rng, where=0.34, soft=1.0, ring=ring,
                  damping=2600, release=0.5)
    tone = shape(tone, bell(230, 2.5, 1.2), bell(480, 1.5, 1.5))
    return loud ** 1.4 * layer((0, 1, tone), (0, 1, finger(rng, 700, 4500, 0.010, 0.20)))


def ukulele(frequency, seconds, loud, rng):
    ring = 1.05 * (330 / frequency) ** 0.4
    tone = string(frequency, seconds, loud, rng, where=0.21, soft=0.95, ring=ring, damping=2800,
                  release=0.09)
    tone = shape(tone, bell(290, 3, 2.5), bell(560, 4, 2), bell(1150, 2, 2), bell(2900, 4, 0.8), lowpass(7500))
    knock = ringing([(290, 0.10, 0.07), (560, 0.07, 0.05)], 0.1)
    return loud ** 1.4 * layer((0, 1, tone), (0, 1, knock), (0, 1, finger(rng, 1200, 6500, 0.006, 0.25)))


def tiptoe(frequency, seconds, loud, rng):
    """A short pizzicato, for walking on tiptoe."""
    tone = string(frequency, min(seconds, 0.3), loud, rng, where=0.17, soft=1.1, ring=0.5,
                  damping=2100, release=0.16)
    tone = shape(tone, bell(340, 3, 1.5), bell(700, 2.5, 1.5), lowpass(6800))
    return loud ** 1.4 * layer((0, 1, tone), (0, 1, finger(rng, 900, 5000, 0.006, 0.22)))


def bass(frequency, seconds, loud, rng):
    """A soft gut bass. Its second and third harmonic carry the note on small speakers."""
    ring = 2.8 * (80 / frequency) ** 0.3
    tone = string(frequency, seconds, loud, rng, where=0.24, soft=0.8, ring=ring, damping=1000,
                  release=0.11)
    tone = warm(shape(tone, bell(480, 5, 0.6)), 9)
    thump = ringing([(92, 0.30, 0.09), (185, 0.18, 0.06)], 0.12)
    tone = layer((0, 1, tone), (0, 1, thump), (0, 1, finger(rng, 500, 3200, 0.010, 0.30)))
    return loud ** 1.3 * shape(tone, highpass(34), lowpass(4600))
