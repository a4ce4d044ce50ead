"""Hand drums and small wooden things. A drum has no note: its functions take (loud, rng)."""
import numpy as np

from dsp import (RATE, bell, decay, faded, glide, highpass, layer, lowpass, noise, phase_of, ringing, samples,
                 shape, warm)
from instruments.mallets import tap

SKIN = (1.0, 1.59, 2.14, 2.65, 3.16)


def skin(frequency, ring, drop, bright):
    """A struck skin. It starts `drop` too high and settles while it rings."""
    seconds = ring * 1.1
    bend = glide(seconds, (0, frequency * (1 + drop)), (0.05, frequency * (1 + drop * 0.15)), (0.15, frequency))
    out = np.zeros(samples(seconds))
    for i, ratio in enumerate(SKIN):
        level = 1.0 if i == 0 else bright * 0.55 / i
        out += level * np.sin(phase_of(bend * ratio) + 0.3 * i) * decay(seconds, ring / (1 + 0.9 * i), 0.0015)
    return faded(out, 0, 0.03)


def doom(loud, rng):
    """The deep stroke in the middle of a frame drum."""
    body = skin(88 * rng.uniform(0.99, 1.01), 0.42, 0.35, 0.5)
    palm = tap(rng, 110, 2200, 0.010, 0.9)
    return loud ** 1.4 * warm(layer((0, 1, body), (0, 1, palm)), 6)


def tek(loud, rng):
    """The dry stroke at the rim."""
    body = skin(335 * rng.uniform(0.98, 1.02), 0.16, 0.08, 0.9)
    tips = tap(rng, 900, 6500, 0.009, 1.0)
    return loud ** 1.4 * layer((0, 0.7, body), (0, 0.8, tips))


def pat(loud, rng):
    """A flat hand on a small drum."""
    body = skin(205 * rng.uniform(0.98, 1.02), 0.20, 0.12, 0.7)
    return loud ** 1.4 * layer((0, 0.9, body), (0, 0.7, tap(rng, 350, 4200, 0.011, 1.0)))


def shaker(loud, rng):
    """Seeds in a gourd: thrown forward, they land in two small heaps."""
    seconds = 0.10
    rush = np.exp(-((np.arange(samples(seconds)) / RATE - 0.030) / 0.014) ** 2)
    rest = 0.4 * np.exp(-((np.arange(samples(seconds)) / RATE - 0.058) / 0.016) ** 2)
    seeds = noise(seconds, rng) * (rush + rest)
    return loud ** 1.5 * faded(shape(seeds, highpass(2600), bell(4800, 4, 1), lowpass(8500)), 0.002, 0.01)


def brush(loud, rng):
    """A twig broom over a skin."""
    seconds = 0.17
    sway = np.sin(np.pi * np.arange(samples(seconds)) / samples(seconds)) ** 1.5
    return loud ** 1.5 * shape(noise(seconds, rng) * sway, highpass(900), bell(2300, 4, 1), lowpass(6000))


def wood(frequency, loud, rng):
    hollow = ringing([(frequency, 1.0, 0.085), (frequency * 1.47, 0.35, 0.05), (frequency * 2.7, 0.2, 0.025)], 0.12)
    return loud ** 1.4 * layer((0, 1, faded(hollow, 0.0006, 0.01)), (0, 1, tap(rng, 700, 6000, 0.003, 0.45)))


def block_high(loud, rng):
    return wood(1090 * rng.uniform(0.99, 1.01), loud, rng)


def block_low(loud, rng):
    return wood(735 * rng.uniform(0.99, 1.01), loud, rng)


def clap(loud, rng):
    """A few small hands, never quite together."""
    hands = [(i * 0.007 + rng.uniform(0, 0.005), rng.uniform(0.6, 1.0), tap(rng, 650, 3600, 0.012, 1.0))
             for i in range(4)]
    return loud ** 1.4 * shape(layer(*hands), bell(1250, 5, 1.2))


def jingle(loud, rng):
    """A string of seed shells and tiny bells."""
    rings = [(rng.uniform(0, 0.03), rng.uniform(0.4, 1), ringing([(rng.uniform(3300, 6200), 1, 0.16)], 0.2))
             for _ in range(6)]
    return loud ** 1.4 * layer((0, 0.35, layer(*rings)), (0.004, 0.3, shaker(1, rng)))


def boom(loud, rng):
    """The big drum of the cave town."""
    body = skin(62 * rng.uniform(0.99, 1.01), 0.75, 0.5, 0.6)
    return loud ** 1.4 * warm(layer((0, 1, body), (0, 1, tap(rng, 70, 700, 0.02, 1.2))), 9)
