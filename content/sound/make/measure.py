#!/usr/bin/python3 -B
"""measure.py: looks at the finished recordings, since nobody can listen to all of them after every change.

  measure.py [NAME...]                     a table of the events that begin so; the last column says what is wrong
  measure.py --pictures FOLDER [NAME...]   also waves and spectra, 28 to a sheet
  measure.py --mix                         how loud the layers of the music are together

"loud" is the loudness in the mix in LUFS, "phone" what a small speaker takes away from it, "shrill" how much lies above 6000 Hz.
"""
import needed
import json
import subprocess
import sys
from pathlib import Path

import numpy as np

from dsp import RATE, db
from loudness import integrated, loudest, on_phone

SOUND = Path(__file__).resolve().parent.parent
MIXES = {"in play": ("base", "melo"), "in play, busy": ("base", "melo", "slow"), "menu": ("slow", "med"),
         "menu, busy": ("base", "slow", "med"), "all": ("base", "melo", "slow", "med")}
# The columns of the table, each with its digits after the point.
COLUMNS = {"seconds": 2, "peak": 1, "loud": 1, "phone": 1, "shrill": 0, "center": 0}
# Of what lasts more seconds than this, the whole counts, otherwise the loudest moment.
LONG = 5


def read(file):
    """A recording as (channels, time)."""
    stream = subprocess.run(["oggdec", "-Q", "-o", "-", SOUND / file], capture_output=True, check=True).stdout
    channels = int.from_bytes(stream[22:24], "little")
    data = np.frombuffer(stream, "<i2", offset=44)
    return data.reshape(-1, channels).T / 32768


def level(value):
    return 20 * np.log10(np.max(np.abs(value)) + 1e-6)


def measure(signal, gain):
    """The numbers of a recording that is played with this gain."""
    mono = signal.mean(0)
    power = np.abs(np.fft.rfft(mono)) ** 2
    frequencies = np.fft.rfftfreq(len(mono), 1 / RATE)
    heard = signal if len(signal) == 2 else mono
    ear = integrated if len(mono) > LONG * RATE else loudest
    loud = ear(heard)
    return {
        "seconds": len(mono) / RATE,
        "peak": level(signal),
        "loud": loud + gain,
        "phone": ear(on_phone(heard)) - loud,
        "shrill": 10 * np.log10(power[frequencies > 6000].sum() / power.sum() + 1e-9),
        "center": (power * frequencies).sum() / power.sum(),
        "offset": level(np.mean(signal, axis=1)),
    }


def has_seam(signal):
    """Whether the end of a loop jumps into its start."""
    around = np.concatenate([signal[:, -200:], signal[:, :200]], axis=1)
    return np.max(np.abs(np.diff(around, 2))[:, 195:203]) > 3 * np.max(np.abs(np.diff(signal, 2))[:, ::7])


def find_faults(signal, numbers, loops):
    faults = {
        "too near to clipping": numbers["peak"] > -0.5,
        "offset": numbers["offset"] > -60,
        "shrill": numbers["shrill"] > -12,
        "lost on a phone": numbers["phone"] < -6 and numbers["seconds"] <= LONG,
        "seam": loops and has_seam(signal),
        "click at the start": not loops and level(signal[:, :2]) > -34,
        "click at the end": not loops and level(signal[:, -8:]) > -54,
    }
    return [fault for fault, is_there in faults.items() if is_there]


def print_table(events):
    print(f"{'file':58}" + "".join(f"{column:>8}" for column in COLUMNS))
    for event in events.values():
        for file in event["files"]:
            signal = read(file)
            numbers = measure(signal, event["gain"])
            row = "".join(f"{numbers[column]:8.{digits}f}" for column, digits in COLUMNS.items())
            print(f"{file:58}{row}", *find_faults(signal, numbers, event["loop"]))


def print_mixes(events):
    """Layers that sound together must neither clip nor drown each other."""
    for name in events:
        if "_layer_base_pt" in name:
            print(name.split("/")[-1].replace("_layer_base", ""), end=": ")
            for title, layers in MIXES.items():
                played = [events[name.replace("_base_", f"_{layer}_")] for layer in layers]
                mixed = sum(db(event["gain"]) * read(event["files"][0]) for event in played)
                print(f"{title} {integrated(mixed):.1f} (peak {level(mixed):.1f})", end="   ")
            print()


def draw_pictures(events, folder):
    try:
        import matplotlib.pyplot as plt
    except ModuleNotFoundError:
        sys.exit("pictures take one more package: sudo apt-get install python3-matplotlib")
    plt.switch_backend("Agg")
    Path(folder).mkdir(parents=True, exist_ok=True)
    files = [file for event in events.values() for file in event["files"]]
    for sheet in range(0, len(files), 28):
        figure, axes = plt.subplots(8, 7, figsize=(22, 16), gridspec_kw={"height_ratios": [1, 2.4] * 4})
        for axis in axes.flat:
            axis.axis("off")
        for i, file in enumerate(files[sheet:sheet + 28]):
            wave, spectrum = axes[2 * (i // 7), i % 7], axes[2 * (i // 7) + 1, i % 7]
            mono = read(file).mean(0)
            wave.axis("on")
            wave.plot(np.arange(len(mono)) / RATE, mono, linewidth=0.4)
            wave.set_xlim(0, len(mono) / RATE)
            wave.set_title(Path(file).stem, fontsize=8)
            spectrum.axis("on")
            spectrum.specgram(np.pad(mono, 1024) + 1e-7, 2048, RATE, noverlap=2048 - max(64, len(mono) // 600),
                              vmin=-140, vmax=-40, cmap="magma")
            spectrum.set_yscale("log")
            spectrum.set_ylim(60, 16000)
        figure.tight_layout()
        figure.savefig(Path(folder) / f"sheet-{sheet // 28 + 1}.png", dpi=70)
        plt.close(figure)


def main(words):
    events = json.loads((SOUND / "events.json").read_text())
    if words == ["--mix"]:
        print_mixes(events)
        return
    folder = None
    if words[:1] == ["--pictures"] and len(words) > 1:
        folder, words = words[1], words[2:]
    if any(word.startswith("-") for word in words):
        sys.exit(__doc__)
    events = {name: event for name, event in events.items() if not words or name.startswith(tuple(words))}
    print_table(events)
    if folder:
        draw_pictures(events, folder)


if __name__ == "__main__":
    main(sys.argv[1:])
