"""How loud a signal is to an ear: the K-weighting of broadcasting, in LUFS."""
import numpy as np

from dsp import highpass, samples, shape


def _head(f):
    """The head's own shadow: about 4 dB more above 2 kHz."""
    x = 1j * f / 1500.0
    high = 10 ** (4.0 / 20)
    return (1 + 1.4 * x + high * x * x) / (1 + 1.4 * x + x * x)


def weighted(signal):
    stereo = signal if signal.ndim == 2 else signal[None]
    return shape(stereo, _head, highpass(38, 0.5))


def course(signal, window=0.4, step=0.1):
    """The loudness of each window of the signal. A mono file sounds from both speakers."""
    power = np.sum(weighted(signal) ** 2, axis=0) * (1 if signal.ndim == 2 else 2)
    size, hop = samples(window), samples(step)
    if len(power) < size:
        power = np.pad(power, (0, size - len(power)))
    total = np.concatenate([[0], np.cumsum(power)])
    starts = np.arange(0, len(power) - size + 1, hop)
    return -0.691 + 10 * np.log10((total[starts + size] - total[starts]) / size + 1e-12)


def integrated(signal):
    """The loudness of a long piece; silence between its notes does not count."""
    blocks = course(signal)
    loud = blocks[blocks > -70]
    if not len(loud):
        return -70.0
    gate = 10 * np.log10(np.mean(10 ** (loud / 10))) - 10
    return 10 * np.log10(np.mean(10 ** (loud[loud > gate] / 10)))


def loudest(signal, window=0.15):
    """The loudest moment, which is what decides how a short effect sits in the mix."""
    return float(np.max(course(signal, window, window / 6)))


def on_phone(signal):
    """The signal as a small speaker plays it: hardly anything below 400 Hz."""
    return shape(signal, highpass(420, 0.8), highpass(260, 0.7))
