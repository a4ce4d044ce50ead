"""Blown instruments. They play a whole phrase at once, because breath joins the notes.

A phrase is a list of (start, seconds, frequency, loud). Notes that touch are slurred.
"""
from dataclasses import dataclass

import numpy as np

from dsp import RATE, bandpass, bell, highpass, lowpass, noise, phase_of, samples, shape, warm


@dataclass
class Pipe:
    harmonics: tuple      # the level of each harmonic at full breath
    air: float            # the breath that is heard beside the tone
    puff: float           # the little noise at the start of a note
    vibrato: float        # its depth in cents, reached after a moment
    speak: float          # seconds until a note speaks
    bright: float         # how much the upper harmonics wait for breath
    scoop: float          # cents below the note where it begins
    filters: tuple = ()
    growl: float = 0.0


FLUTE = Pipe((1, 0.46, 0.25, 0.13, 0.07, 0.04, 0.02), air=0.24, puff=0.45, vibrato=14, speak=0.075,
             bright=0.30, scoop=35, filters=(lowpass(9000),))
OCARINA = Pipe((1, 0.14, 0.10, 0.03), air=0.15, puff=0.22, vibrato=18, speak=0.055, bright=0.3,
               scoop=60, filters=(lowpass(7500),))
LOWFLUTE = Pipe((1, 0.60, 0.34, 0.20, 0.11, 0.07, 0.04), air=0.32, puff=0.30, vibrato=16, speak=0.10, bright=0.35,
                scoop=30, filters=(lowpass(6500),))
HORN = Pipe(tuple(0.95 ** k / k ** 0.55 for k in range(1, 26)), air=0.05, puff=0.25, vibrato=9, speak=0.05,
            bright=0.16, scoop=70, growl=0.16,
            filters=(bell(420, 5, 1.2), bell(1050, 5, 1.2), lowpass(3400), highpass(70)))


def smooth(signal, seconds):
    """A moving average with soft edges."""
    width = max(3, samples(seconds) | 1)
    window = np.hanning(width + 2)[1:-1]
    padded = np.pad(signal, (width // 2, width // 2), mode="edge")
    fast = 1 << (len(padded) + width).bit_length()
    out = np.fft.irfft(np.fft.rfft(padded, fast) * np.fft.rfft(window / window.sum(), fast), fast)
    return out[width - 1:width - 1 + len(signal)]


def gestures(pipe, phrase, total, rng):
    """What fingers, breath and tongue do: curves of the tune in cents, the breath, the seconds since the note began, and the puffs."""
    tune, breath, age, along, puffs = np.zeros((5, total))
    last_end = -1.0
    for i, (start, seconds, frequency, loud) in enumerate(phrase):
        joined = start - last_end < 0.03
        a, b = samples(start), min(samples(start + seconds), total)
        following = samples(phrase[i + 1][0]) if i + 1 < len(phrase) else total
        # The fingers are there a little before the breath.
        fingered = 0 if i == 0 else a if joined else max(0, a - samples(0.02))
        tune[fingered:following] = 1200 * np.log2(frequency)
        breath[a:b] = loud
        age[a:following] = np.arange(following - a) / RATE
        along[a:b] = np.arange(b - a) / max(b - a, 1)
        if joined:
            breath[a:min(a + samples(0.03), b)] *= 0.55
        else:
            tune[a:following] -= pipe.scoop * np.exp(-np.arange(following - a) / RATE / 0.030) * rng.uniform(0.6, 1.2)
        width = min(samples(0.05), total - a)
        puffs[a:a + width] += (0.2 if joined else 1.0) * loud * np.exp(-np.arange(width) / RATE / 0.012)
        last_end = start + seconds
    swell = 0.74 + 0.32 * np.sin(np.pi * np.minimum(along * 0.9 + 0.12, 1)) ** 0.7
    return tune, breath * swell, age, puffs


def blow(pipe, phrase, rng):
    """The phrase on a pipe, as a mono signal that begins at time 0."""
    total = samples(max(start + seconds for start, seconds, _, _ in phrase) + 0.25)
    tune, breath, age, puffs = gestures(pipe, phrase, total, rng)
    breath = np.maximum(smooth(breath, pipe.speak), 0)
    depth = np.clip((age - 0.22) / 0.45, 0, 1) ** 1.5 * pipe.vibrato
    wave = np.sin(phase_of(np.full(total, 5.1) + 0.5 * rng.uniform(-1, 1)))
    frequency = 2 ** ((smooth(tune, 0.014) + depth * wave) / 1200)
    phase = phase_of(frequency)
    tone = np.zeros(total)
    for k, level in enumerate(pipe.harmonics, 1):
        if k * frequency.min() > 9000:
            break
        tone += level * breath ** (1 + pipe.bright * (k - 1)) * np.sin(k * phase + 0.4 * k)
    tone *= 1 + 0.05 * depth / max(pipe.vibrato, 1) * wave
    tone *= 1 + pipe.growl * np.sin(phase_of(np.full(total, 27))) * breath
    hiss = noise(total / RATE, rng)
    near = shape(hiss, lowpass(110), lowpass(110)) * 11
    air = near * (np.sin(phase) + 0.5 * np.sin(2 * phase)) + 0.34 * shape(hiss, highpass(1500), lowpass(7000))
    tone += pipe.air * air * breath ** 1.2
    tone += pipe.puff * puffs * shape(hiss, bandpass(1500, 0.7))
    return shape(tone, highpass(0.75 * frequency.min()), *pipe.filters)


def flute(phrase, rng):
    return blow(FLUTE, phrase, rng)


def ocarina(phrase, rng):
    return blow(OCARINA, phrase, rng)


def lowflute(phrase, rng):
    return blow(LOWFLUTE, phrase, rng)


def horn(phrase, rng):
    """The Grobs' horn: short breath, thick lips, bad temper."""
    return warm(blow(HORN, phrase, rng), 4)
