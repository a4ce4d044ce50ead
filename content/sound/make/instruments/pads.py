"""Held sounds for the beds: they swell in, wander a little, and leave slowly. All in stereo."""
import numpy as np

from dsp import curve, drift, highpass, lowpass, noise, phase_of, samples, shape


def held(frequency, seconds, loud, rng, *, levels, rise, leave, detune, air, filters):
    """Three slightly different players of one note, placed left, middle and right."""
    length = seconds + leave
    n = samples(length)
    rise = min(rise, seconds * 0.6)
    envelope = curve(length, (0, 0), (rise, 1), (max(seconds, rise + 0.01), 0.86), (length, 0))
    out = np.zeros((2, n))
    for left, right, cents in ((1, 0.25, -detune), (0.7, 0.7, 0), (0.25, 1, detune)):
        bend = cents * rng.uniform(0.7, 1.2) + drift(n, rng, 1.5, 2.5)
        phase = phase_of(frequency * 2 ** (bend / 1200)) + rng.uniform(0, 6.28)
        tone = np.zeros(n)
        for k, level in enumerate(levels, 1):
            if k * frequency > 7000:
                break
            tone += level * np.sin(k * phase + k)
        tone *= 1 + drift(n, rng, 2.0, 0.05)
        tone += air * shape(noise(length, rng)[:n], lowpass(120)) * 9 * np.sin(phase)
        tone += 0.12 * air * shape(noise(length, rng)[:n], highpass(1300), lowpass(5500))
        out += np.stack([left * tone, right * tone])
    return loud ** 1.2 * 0.45 * shape(out * envelope, highpass(0.8 * frequency), *filters)


def haze(frequency, seconds, loud, rng):
    """Soft voices behind the leaves: an 'oo' that is mostly breath."""
    oo = [1 / (1 + ((k * frequency - 380) / 300) ** 2) * 0.8 + 0.45 / k ** 1.2 for k in range(1, 12)]
    return held(frequency, seconds, loud, rng, levels=oo, rise=0.30, leave=0.55, detune=6, air=0.30,
                filters=(lowpass(5000),))


def glow(frequency, seconds, loud, rng):
    """Lantern glass, rubbed until it sings."""
    levels = (1, 0.30, 0.24, 0.10, 0.12, 0.05, 0.04)
    return held(frequency, seconds, loud, rng, levels=levels, rise=0.45, leave=0.70, detune=4, air=0.16,
                filters=(lowpass(6000),))


def drone(frequency, seconds, loud, rng):
    """The hum of a cave: low, nasal and a little rough."""
    levels = [0.9 ** k / k ** 0.6 * (1 + 1.2 * np.exp(-((k * frequency - 520) / 170) ** 2)) for k in range(1, 20)]
    return held(frequency, seconds, loud, rng, levels=levels, rise=0.25, leave=0.45, detune=8, air=0.12,
                filters=(lowpass(1500),))
