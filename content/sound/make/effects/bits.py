"""The small things that effects are put together from. Each comes at full level, so that a
recipe's own numbers say how loud its parts are against each other."""
import numpy as np

from dsp import (RATE, bandpass, curve, decay, drift, faded, glide, highpass, layer, lowpass, noise, phase_of, pitch, ringing, samples,
                 shape, sweep, warm)


def full(signal):
    return signal / (np.max(np.abs(signal)) or 1.0)


def short(signal, seconds):
    """Only the beginning of a sound, damped by a finger."""
    return faded(full(signal)[:samples(seconds)], 0, seconds * 0.6)


def whoosh(seconds, path, rng, width=1.3, peak=0.5):
    """Air that is pushed aside: a band of noise that follows a path of (time, Hz) points."""
    strength = curve(seconds, (0, 0), (seconds * peak, 1), (seconds, 0))
    return full(sweep(noise(seconds, rng), glide(seconds, *path), width) * strength ** 1.3)


def plop(seconds, start, end, rng, edge=0.12):
    """A drop or a bubble: a round tone that bends, with a wet edge."""
    bend = glide(seconds, (0, start), (seconds * 0.55, end))
    phase = phase_of(bend * rng.uniform(0.99, 1.01))
    tone = np.sin(phase) + 0.22 * np.sin(2 * phase) + 0.07 * np.sin(3 * phase)
    wet = shape(noise(seconds, rng), bandpass(2.5 * end, 0.8)) * decay(seconds, 0.03, 0.0005)
    return full(faded(tone * decay(seconds, seconds * 1.1, 0.0025), 0, 0.01) + edge * 6 * wet)


def snap(rng, low=700, high=4500, seconds=0.01):
    """A short dry noise: something lets go."""
    burst = noise(seconds * 6, rng) * decay(seconds * 6, seconds * 3, 0.0004)
    return full(shape(burst, highpass(low), lowpass(high)))


def rub(seconds, center, top, rng, *strength):
    """Something rough drags along: noise round a frequency, nothing above `top`, with a strength curve."""
    return full(shape(noise(seconds, rng), bandpass(center, 0.9), lowpass(top)) * curve(seconds, *strength))


def thud(frequency, seconds, rng, palm=0.6):
    """A soft weight on the ground; its overtones keep it alive on a small speaker."""
    bend = glide(seconds, (0, frequency * 1.9), (0.045, frequency * 1.1), (seconds, frequency))
    phase = phase_of(bend)
    body = sum(level * np.sin(ratio * phase) for ratio, level in ((1, 1), (2, 0.6), (3.1, 0.42), (4.7, 0.2)))
    body *= decay(seconds, seconds, 0.002)
    slap = shape(noise(seconds, rng) * decay(seconds, 0.05, 0.0008), highpass(110), lowpass(2400))
    return full(warm(layer((0, 1, full(body)), (0, palm, full(slap))), 6))


def run(play, notes, gap, rng, loud=0.8, hold=0.3, growth=0.0):
    """A row of notes on an instrument. `growth` makes each a little louder than the one before."""
    parts = []
    for i, note in enumerate(notes.split()):
        together = [play(pitch(one), hold, min(1, loud + growth * i), rng) for one in note.split("+")]
        start = i * gap * rng.uniform(0.97, 1.03)
        parts += [(start + 0.006 * j, 1, voice) for j, voice in enumerate(together)]
    return full(layer(*parts))


def blown(play, notes, length, rng):
    """A few quick notes on a pipe."""
    phrase = [(i * length, length, pitch(note), 0.85) for i, note in enumerate(notes.split())]
    return full(play(phrase, rng))


def crumbs(seconds, count, crumb, rng, crowd=2.0):
    """Many small things that fall, most of them at once, the last ones late."""
    parts = []
    for _ in range(count):
        when = rng.random() ** crowd
        parts.append((seconds * when, rng.uniform(0.35, 1) * (1 - 0.75 * when), crumb(rng)))
    return full(layer(*parts))


def shard(rng, low=2100, high=5200):
    """A splinter of glass or ice."""
    f = np.exp(rng.uniform(np.log(low), np.log(high)))
    ring = rng.uniform(0.06, 0.22)
    return ringing([(f, 1, ring), (f * 1.53, 0.4, ring * 0.6), (f * 2.2, 0.15, ring * 0.3)], ring * 1.1)


def splinter(rng):
    """A piece of wood."""
    f = np.exp(rng.uniform(np.log(500), np.log(1700)))
    return layer((0, 1, ringing([(f, 1, 0.045), (f * 2.3, 0.4, 0.02)], 0.06)), (0, 0.5, snap(rng, 800, 4200, 0.003)))


def pebble(rng):
    """A piece of stone."""
    f = np.exp(rng.uniform(np.log(330), np.log(1300)))
    return layer((0, 1, ringing([(f, 1, 0.035), (f * 1.7, 0.6, 0.022), (f * 3.1, 0.3, 0.012)], 0.05)),
                 (0, 0.8, snap(rng, 350, 2600, 0.005)))


def seed(rng):
    return snap(rng, 1500, 5600, 0.0025)


def sparkle(seconds, count, rng, notes="g6 a6 b6 d7 e7 g7"):
    """Light that falls off something: tiny glass notes of the village's scale."""
    choice = [pitch(n) for n in notes.split()]

    def spark(rng):
        f = rng.choice(choice)
        return ringing([(f, 1, 0.45), (f * 1.004, 0.4, 0.4, 1.5), (f * 2.3, 0.08, 0.1)], 0.5)
    return faded(crumbs(seconds, count, spark, rng, 1.3), 0.003, 0.05)


def twang(seconds, path, thin=1.2, wobble=0.0, rate=11):
    """A stretched band: a string whose pitch follows the pull on it."""
    n = samples(seconds)
    bend = glide(seconds, *path)
    sway = np.sin(2 * np.pi * rate * np.arange(n) / RATE) * np.exp(-np.arange(n) / RATE / seconds * 2.5)
    phase = phase_of(bend * 2 ** (wobble * sway / 12))
    tone = np.zeros(n)
    for k in range(1, 16):
        if k * bend.max() > 7000:
            break
        level = np.sin(np.pi * k * 0.22) / k ** thin
        tone += level * np.sin(k * phase) * decay(seconds, seconds * 1.3 / k ** 0.4, 0.0015)
    return full(faded(tone, 0, 0.02))


def squeak(seconds, path, rng, throat=1100):
    """Rubber on something smooth."""
    phase = phase_of(glide(seconds, *path) * 2 ** (drift(samples(seconds), rng, 40, 0.35) / 12))
    tone = sum(np.sin(k * phase) / k ** 0.8 for k in range(1, 9))
    strength = curve(seconds, (0, 0), (seconds * 0.2, 1), (seconds * 0.6, 0.7), (seconds, 0))
    return full(shape(tone * strength, bandpass(throat, 1.4), lowpass(4200)))


def rustle(seconds, count, rng, low=1200, high=5200):
    """Leaves, paper or confetti."""
    leaves = crumbs(seconds, count, lambda r: snap(r, low, high, r.uniform(0.002, 0.012)), rng, 1.0)
    return faded(leaves, seconds * 0.15, seconds * 0.3)
