"""The small voices of the two peoples: a buzzing source in a throat of changing shape.

Nobody says a word. A call is a row of points, each with its time, its pitch in Hz, its vowel and
its strength; the voice moves smoothly from one to the next.
"""
import numpy as np

from dsp import bell, curve, drift, glide, highpass, lowpass, noise, phase_of, samples, shape, sweep, warm

# The resonances of the throat for each vowel, for a grown human; `size` scales them.
VOWELS = {"a": (780, 1250, 2700), "e": (480, 1900, 2600), "i": (300, 2250, 3000), "o": (470, 850, 2500),
          "u": (320, 760, 2300), "m": (240, 1100, 2200)}
WIDTHS = (110, 150, 240)
GAINS = (1.0, 0.75, 0.38)


def call(points, rng, *, size, tilt, breath, rough, flutter, drive):
    """One call.

    size:    above 1 for a throat smaller than ours
    tilt:    how much weaker each higher harmonic is
    breath:  the air beside the tone
    rough:   a growl at half the pitch
    flutter: cents of unrest
    drive:   how much the throat is strained, in decibels
    """
    seconds = points[-1][0]
    n = samples(seconds)
    pitch = glide(seconds, *[(t, hertz) for t, hertz, _, _ in points]) * 2 ** (drift(n, rng, 18, flutter) / 1200)
    formants = [glide(seconds, *[(t, VOWELS[vowel][i] * size) for t, _, vowel, _ in points]) for i in range(3)]
    phase = phase_of(pitch)
    tone = np.zeros(n)
    for k in range(1, 90):
        if k * pitch.min() > 8500:
            break
        throat = sum(gain / np.sqrt(1 + ((k * pitch - f) / (width * size)) ** 2)
                     for gain, width, f in zip(GAINS, WIDTHS, formants))
        tone += throat ** 1.6 / k ** tilt * np.sin(k * phase + 0.7 * k * k)
    tone *= 1 + rough * np.sin(phase / 2) + 0.5 * rough * np.sin(phase / 3)
    tone /= np.max(np.abs(tone))
    air = noise(seconds, rng)
    wind = sweep(air, formants[1], 1.0) + 0.6 * sweep(air, formants[0], 0.8)
    tone += breath * wind / np.max(np.abs(wind))
    return warm(tone, drive) * curve(seconds, *[(t, strength) for t, _, _, strength in points])


def tirlo(points, rng):
    """High, light and a little like an ocarina."""
    voice = call(points, rng, size=1.5, tilt=0.9, breath=0.10, rough=0.0, flutter=12, drive=0)
    return shape(voice, highpass(250), bell(3200, -3, 1), lowpass(7000))


def grob(points, rng):
    """Gravel in a barrel, with a cold."""
    voice = call(points, rng, size=0.86, tilt=0.35, breath=0.12, rough=0.38, flutter=22, drive=7)
    return shape(voice, highpass(85), bell(480, 4, 1), bell(1300, 3, 1), lowpass(3800))
