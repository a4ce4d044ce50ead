"""Signal tools: everything the instruments and effects are made of.

A signal is a float array whose last axis is time: shape (n,) is mono, (2, n) is stereo.
Only numpy is needed. Filters work on the whole signal at once in the frequency domain,
so a recipe reads as one line: shape(noise, highpass(300), lowpass(4000)).
"""
import functools

import numpy as np

RATE = 44100


def samples(seconds):
    return int(round(seconds * RATE))


def silence(seconds, channels=1):
    n = samples(seconds)
    return np.zeros(n) if channels == 1 else np.zeros((channels, n))


def db(decibels):
    """The factor that stands for a level in decibels."""
    return 10.0 ** (decibels / 20.0)


def pitch(name):
    """The frequency of a note name such as 'c#5', or of a MIDI number."""
    return 440.0 * 2.0 ** ((midi(name) - 69) / 12.0)


def midi(name):
    if not isinstance(name, str):
        return name
    step = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}[name[0].lower()]
    shift = name.count("#") - name[1:].count("b")
    return 12 * (int(name.lstrip("abcdefgABCDEFG#")) + 1) + step + shift


def geometric(ratio, count):
    """ratio**0 .. ratio**(count-1), by doubling: the cheapest way to a decaying sine."""
    out = np.empty(count, dtype=complex)
    out[0] = 1.0
    done = 1
    while done < count:
        step = min(done, count - done)
        out[done:done + step] = out[:step] * ratio ** done
        done += step
    return out


def ringing(partials, seconds):
    """The sum of decaying sines. Each partial is (frequency, level, seconds to fall 60 dB[, phase])."""
    n = samples(seconds)
    out = np.zeros(n)
    for frequency, level, t60, *phase in partials:
        if level == 0 or frequency >= 0.42 * RATE:
            continue
        length = min(n, samples(t60 * 1.3) + 1)
        pole = np.exp(-6.908 / (t60 * RATE) + 2j * np.pi * frequency / RATE)
        turn = np.exp(1j * (phase[0] if phase else 0.0))
        out[:length] += level * (turn * geometric(pole, length)).imag
    return out


def noise(seconds, rng):
    return rng.standard_normal(samples(seconds))


def phase_of(frequency):
    """The running phase of a frequency curve, for oscillators that glide."""
    return 2 * np.pi * np.cumsum(frequency) / RATE


def drift(count, rng, rate, depth=1.0):
    """A smooth random wander around 0 that changes about `rate` times a second."""
    points = max(4, int(count / RATE * rate) + 4)
    knots = rng.standard_normal(points)
    at = np.linspace(0, points - 3, count)
    left = at.astype(int)
    mix = 0.5 - 0.5 * np.cos(np.pi * (at - left))
    return depth * (knots[left] * (1 - mix) + knots[left + 1] * mix)


def curve(seconds, *points):
    """A curve through (time, value) points, eased between them."""
    t = np.arange(samples(seconds)) / RATE
    times, values = zip(*points)
    out = np.full(len(t), float(values[-1]))
    out[t < times[0]] = values[0]
    for (t0, v0), (t1, v1) in zip(points, points[1:]):
        inside = (t >= t0) & (t < t1)
        x = (t[inside] - t0) / max(t1 - t0, 1e-9)
        out[inside] = v0 + (v1 - v0) * (0.5 - 0.5 * np.cos(np.pi * x))
    return out


def glide(seconds, *points):
    """As curve, but the values are frequencies and the way between them is even to the ear."""
    return np.exp(curve(seconds, *[(t, np.log(f)) for t, f in points]))


def decay(seconds, t60, attack=0.002):
    """A struck envelope: a short rise, then an exponential fall of 60 dB in t60 seconds."""
    t = np.arange(samples(seconds)) / RATE
    rise = np.clip(t / max(attack, 1e-4), 0, 1)
    return (0.5 - 0.5 * np.cos(np.pi * rise)) * np.exp(-6.908 * t / t60)


def faded(signal, start=0.0, end=0.0):
    """The signal with a soft start and end, so that neither clicks."""
    out = np.array(signal, dtype=float)
    a, b = min(samples(start), out.shape[-1]), min(samples(end), out.shape[-1])
    if a:
        out[..., :a] *= 0.5 - 0.5 * np.cos(np.pi * np.arange(a) / a)
    if b:
        out[..., -b:] *= 0.5 + 0.5 * np.cos(np.pi * (np.arange(b) + 1) / b)
    return out


def _biquad(b, a):
    def response(f):
        z = np.exp(-2j * np.pi * f / RATE)
        return (b[0] + b[1] * z + b[2] * z * z) / (a[0] + a[1] * z + a[2] * z * z)
    return response


def _angle(frequency, q):
    w = 2 * np.pi * min(frequency, 0.45 * RATE) / RATE
    return np.cos(w), np.sin(w) / (2 * q)


def lowpass(frequency, q=0.707):
    c, s = _angle(frequency, q)
    return _biquad(((1 - c) / 2, 1 - c, (1 - c) / 2), (1 + s, -2 * c, 1 - s))


def highpass(frequency, q=0.707):
    c, s = _angle(frequency, q)
    return _biquad(((1 + c) / 2, -1 - c, (1 + c) / 2), (1 + s, -2 * c, 1 - s))


def bandpass(frequency, q=1.0):
    c, s = _angle(frequency, q)
    return _biquad((s, 0, -s), (1 + s, -2 * c, 1 - s))


def bell(frequency, gain, q=1.0):
    """Raises or lowers the surroundings of a frequency by `gain` decibels."""
    c, s = _angle(frequency, q)
    a = db(gain / 2)
    return _biquad((1 + s * a, -2 * c, 1 - s * a), (1 + s / a, -2 * c, 1 - s / a))


def good_length(n):
    """The next length that the Fourier transform handles quickly."""
    best = 1 << (n - 1).bit_length()
    for odd in (3, 5, 9, 15, 25, 27, 45, 75, 81, 125, 135, 225):
        size = odd * (1 << max(0, (-(-n // odd) - 1).bit_length()))
        if n <= size < best:
            best = size
    return best


def shape(signal, *filters, loop=False):
    """The signal through filters. With loop=True the end runs on into the start."""
    n = signal.shape[-1]
    size = n if loop else good_length(n + samples(0.3))
    response = np.ones(size // 2 + 1, dtype=complex)
    frequencies = np.fft.rfftfreq(size, 1 / RATE)
    for one in filters:
        response = response * one(frequencies)
    return np.fft.irfft(np.fft.rfft(signal, size) * response, size)[..., :n]


def sweep(signal, center, width):
    """Noise through a band that moves: `center` is a curve in Hz, `width` the band in octaves."""
    n = signal.shape[-1]
    size, hop = 1024, 256
    padded = np.pad(signal, size)
    center = np.pad(center, size, mode="edge")
    window = np.sqrt(0.5 - 0.5 * np.cos(2 * np.pi * np.arange(size) / size))
    starts = np.arange(0, len(padded) - size, hop)
    frames = padded[starts[:, None] + np.arange(size)] * window
    octave = np.log2(np.maximum(np.fft.rfftfreq(size, 1 / RATE), 20.0))
    target = np.log2(center[starts + size // 2])
    gain = np.exp(-0.5 * ((octave - target[:, None]) / (width / 2)) ** 2)
    frames = np.fft.irfft(np.fft.rfft(frames) * gain, size) * window
    out = np.zeros(len(padded))
    for start, frame in zip(starts, frames):
        out[start:start + size] += frame
    return out[size:size + n] * hop / size * 2


def warm(signal, drive=6.0):
    """Soft saturation: `drive` decibels into a curve that rounds the peaks and adds body."""
    peak = np.max(np.abs(signal)) or 1.0
    push = db(drive)
    return np.tanh(signal / peak * push) / np.tanh(push) * peak


ROOMS = {
    # name: (seconds to fall 60 dB low / mid / high, first reflections in ms, predelay in ms)
    "wood": ((0.34, 0.30, 0.18), (4, 7, 11, 15, 21), 3),
    "grove": ((0.70, 0.80, 0.42), (9, 17, 26, 37, 48), 12),
    "cave": ((1.60, 1.30, 0.60), (14, 25, 41, 58, 83), 18),
    "dusk": ((1.00, 1.15, 0.60), (12, 22, 34, 49, 66), 16),
}


@functools.lru_cache(maxsize=None)
def impulse(room):
    """The stereo answer of a room to one clap."""
    (low, mid, high), taps, predelay = ROOMS[room]
    rng = np.random.default_rng(sum(map(ord, room)))
    seconds = max(low, mid, high) * 1.05
    n = samples(seconds)
    t = np.arange(n) / RATE
    out = np.zeros((2, n))
    for t60, band in ((low, (lowpass(300),)), (mid, (highpass(300), lowpass(2600))),
                      (high, (highpass(2600), lowpass(7500)))):
        out += shape(rng.standard_normal((2, n)), *band) * np.exp(-6.908 * t / t60)
    out *= np.clip(t / 0.025, 0.15, 1)
    out /= np.sqrt(np.sum(out ** 2, axis=1, keepdims=True))
    for i, tap in enumerate(taps):
        for side in (0, 1):
            at = samples((tap + 1.3 * side * (-1) ** i) / 1000)
            out[side, at] += 0.32 * 0.8 ** i * (-1) ** (i // 2)
    out = shape(np.pad(out, ((0, 0), (samples(predelay / 1000), 0))), highpass(140), lowpass(6500))
    return out * 0.7


def spread(signal, room, loop=False):
    """Only the answer of the room, in stereo; longer than the signal unless it loops."""
    answer = impulse(room)
    source = signal if signal.ndim == 2 else signal[None]
    if loop:
        size = signal.shape[-1]
        folded = np.zeros((2, size))
        for start in range(0, answer.shape[1], size):
            piece = answer[:, start:start + size]
            folded[:, :piece.shape[1]] += piece
        answer = folded
    else:
        size = good_length(signal.shape[-1] + answer.shape[1])
    out = np.fft.irfft(np.fft.rfft(source, size) * np.fft.rfft(answer, size), size)
    return out if loop else out[:, :signal.shape[-1] + answer.shape[1]]


def in_room(signal, room="wood", wet=0.2):
    """A mono signal with a little of its room behind it, still mono."""
    out = spread(signal, room)[0] * wet
    out[:len(signal)] += signal
    return out


def pan(signal, position):
    """A mono signal placed between -1 (left) and 1 (right) at even power."""
    angle = (position + 1) * np.pi / 4
    return np.stack([signal * np.cos(angle), signal * np.sin(angle)]) * np.sqrt(2) * 0.9


def layer(*parts):
    """Signals laid over each other. Each part is (start seconds, level, signal)."""
    length = max(samples(start) + signal.shape[-1] for start, _, signal in parts)
    stereo = any(signal.ndim == 2 for _, _, signal in parts)
    out = np.zeros((2, length)) if stereo else np.zeros(length)
    for start, level, signal in parts:
        at = samples(start)
        out[..., at:at + signal.shape[-1]] += level * signal
    return out


def add_round(canvas, signal, start, level=1.0):
    """Adds a signal to a looping canvas; what passes the end goes on at the beginning."""
    n = canvas.shape[-1]
    at = samples(start) % n
    while signal.shape[-1]:
        step = min(n - at, signal.shape[-1])
        canvas[..., at:at + step] += level * signal[..., :step]
        signal, at = signal[..., step:], 0
