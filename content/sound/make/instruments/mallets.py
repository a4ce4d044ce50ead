"""Bars, tines and small bells: a few lone partials instead of a row of harmonics."""
from dsp import decay, faded, highpass, layer, lowpass, noise, ringing, shape, warm


def tap(rng, low, high, seconds, level):
    """The noise of the thing that strikes."""
    return level * shape(noise(seconds * 5, rng) * decay(seconds * 5, seconds * 2.5, 0.0006),
                         highpass(low), lowpass(high))


def kalimba(frequency, seconds, loud, rng):
    """A thumb piano: a warm tine over a little wooden box."""
    ring = 1.55 * (440 / frequency) ** 0.45
    bright = loud ** 1.2
    tine = ringing([
        (frequency, 1.0, ring),
        (frequency * 1.0022, 0.16, ring * 0.7, 1.0),
        (frequency * 2.003, 0.30 * bright, ring * 0.6),
        (frequency * 3.01, 0.22 * bright, ring * 0.45),
        (frequency * 4.02, 0.12 * bright, ring * 0.3),
        (frequency * 5.83, 0.30 * bright, 0.24 * (440 / frequency) ** 0.3),
        (frequency * 13.6, 0.10 * bright, 0.07),
    ], ring * 1.1)
    box = ringing([(172, 0.16, 0.10), (305, 0.20, 0.07), (468, 0.12, 0.06)], 0.12)
    thumb = tap(rng, 1200, 7000, 0.005, 0.36 * bright)
    tone = faded(tine, 0.0012, 0.1)
    return loud ** 1.4 * layer((0, 1, tone), (0, 1, box), (0, 1, thumb))


def marimba(frequency, seconds, loud, rng):
    """Rosewood bars, a wound mallet, tuned tubes below."""
    ring = 1.15 * (262 / frequency) ** 0.65
    bright = loud ** 1.5
    bar = ringing([
        (frequency, 1.0, ring),
        (frequency * 1.0016, 0.2, ring * 1.25, 0.7),
        (frequency * 2.0, 0.10 * bright, ring * 0.5),
        (frequency * 3.98, 0.48 * bright, 0.30 * (262 / frequency) ** 0.4),
        (frequency * 9.4, 0.22 * bright, 0.10),
    ], ring * 1.2)
    mallet = tap(rng, 180, 3000, 0.008, 0.42)
    return loud ** 1.4 * layer((0, 1, faded(bar, 0.0016, 0.08)), (0, 1, mallet))


def musicbox(frequency, seconds, loud, rng):
    """A lantern's little comb of steel: small, close and clear."""
    ring = 1.9 * (880 / frequency) ** 0.45
    tooth = ringing([
        (frequency, 1.0, ring),
        (frequency * 1.0013, 0.22, ring * 0.8, 1.2),
        (frequency * 2.0, 0.32, ring * 0.6),
        (frequency * 3.0, 0.20, ring * 0.4),
        (frequency * 4.1, 0.13, ring * 0.3),
        (frequency * 6.2, 0.20 * loud, 0.18),
    ], ring * 1.1)
    pin = tap(rng, 1800, 7500, 0.003, 0.24)
    case = ringing([(390, 0.07, 0.05), (640, 0.05, 0.04)], 0.08)
    return loud ** 1.3 * layer((0, 1, faded(tooth, 0.001, 0.15)), (0, 1, pin), (0, 1, case))


def glass(frequency, seconds, loud, rng):
    """A small glass bell: it blooms a moment after it is touched."""
    ring = 2.2 * (1000 / frequency) ** 0.5
    body = ringing([
        (frequency, 1.0, ring),
        (frequency * 1.0018, 0.28, ring * 0.9, 0.5),
        (frequency * 2.32, 0.20 * loud, ring * 0.35),
        (frequency * 4.25, 0.08 * loud, ring * 0.16),
    ], ring * 1.1)
    return loud ** 1.3 * layer((0, 1, faded(body, 0.004, 0.2)), (0, 1, tap(rng, 1800, 5600, 0.003, 0.06)))


def logdrum(frequency, seconds, loud, rng):
    """A hollow trunk with a slit, struck with a rubber ball."""
    ring = 0.62 * (160 / frequency) ** 0.4
    tongue = ringing([
        (frequency, 1.0, ring),
        (frequency * 2.63, 0.22 * loud, ring * 0.35),
        (frequency * 4.4, 0.12 * loud, 0.07),
        (frequency * 0.5, 0.10, 0.14),
    ], ring * 1.2)
    bend = tap(rng, 150, 2200, 0.009, 0.6)
    return loud ** 1.4 * warm(layer((0, 1, faded(tongue, 0.0015, 0.06)), (0, 1, bend)), 5)


def anvil(frequency, seconds, loud, rng):
    """A far-off anvil: many clashing partials, the shrill ones gone on the way."""
    ratios = (1, 1.52, 2.38, 2.91, 3.63, 4.17, 5.2)
    partials = [(frequency * r, 1 / (1 + i * 0.55), 0.85 / (1 + 0.35 * i), rng.uniform(0, 3))
                for i, r in enumerate(ratios)]
    ring = ringing(partials, 0.9)
    blow = tap(rng, 500, 4000, 0.006, 1.2)
    return loud ** 1.5 * shape(layer((0, 1, faded(ring, 0.0008, 0.2)), (0, 1, blow)), lowpass(4200))
