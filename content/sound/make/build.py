#!/usr/bin/python3 -B
"""build.py [NAME...]: makes the recordings and events.json, by which the game plays them.
With names, it makes only the events that begin so:

  build.py sfx/ui music/stingers
"""
import needed
import importlib
import json
import subprocess
import sys
import tempfile
import wave
import zlib
from multiprocessing import Pool
from pathlib import Path

import numpy as np

from catalog import EVENTS
from dsp import RATE, db, faded, highpass, samples, shape, warm
from loudness import integrated, loudest
from music.notation import Score
from music.performer import Performance

for recipes in ("ui", "gameplay", "materials", "boosters", "calls", "ambience"):
    importlib.import_module(f"effects.{recipes}")

MAKE = Path(__file__).resolve().parent
SOUND = MAKE.parent
PEAK = db(-3)
# The coder smears a sharp beginning a little; without this silence it would click.
LEAD = 0.003
QUALITY = {"sfx": 4, "ambience": 3, "music": 4, "tavrel": 3}


def write(name, signal):
    """Writes a recording. The same signal always gives the same file, so its noise and its serial number are fixed."""
    target = SOUND / f"{name}.ogg"
    target.parent.mkdir(parents=True, exist_ok=True)
    rng = np.random.default_rng(0)
    dither = rng.random(signal.shape) - rng.random(signal.shape)
    numbers = np.clip(np.round(signal * 32767 + dither), -32768, 32767).astype("<i2")
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        with wave.open(file.name, "wb") as out:
            out.setnchannels(1 if signal.ndim == 1 else 2)
            out.setsampwidth(2)
            out.setframerate(RATE)
            out.writeframes(numbers.T.tobytes())
        quality = QUALITY[name.split("/")[0]]
        subprocess.run(["oggenc", "-Q", "-s", "1", "-q", str(quality), "-o", target, file.name], check=True)


def trimmed(signal):
    """An effect without rumble, without its inaudible end, and with its sharpest peaks rounded."""
    signal = shape(warm(signal, 3), highpass(45))
    heard = np.nonzero(np.max(np.atleast_2d(np.abs(signal)), axis=0) > db(-54) * np.max(np.abs(signal)))[0]
    sound = faded(signal[..., :heard[-1] + samples(0.03)], 0.0007, 0.03)
    return np.concatenate([np.zeros_like(sound[..., :samples(LEAD)]), sound], axis=-1)


def make_effect(name):
    """All takes of an event, equally loud, and the event's row."""
    event = EVENTS[name]
    loudness = integrated if event.loop else loudest
    takes = []
    for number, file in enumerate(event.files()):
        rng = np.random.default_rng(zlib.crc32(file.encode()))
        sound = event.recipe(rng, number) if event.takes > 1 else event.recipe(rng)
        sound = sound if event.loop else trimmed(sound)
        takes.append(sound * db(-loudness(sound)))
    scale = PEAK / max(np.max(np.abs(take)) for take in takes)
    for file, take in zip(event.files(), takes):
        write(file, take * scale)
    gain = event.loud - loudness(takes[0] * scale)
    return name, row(event.files(), gain, event.loop, event.pitch, event.voices, event.rising)


def make_music(job):
    """One layer of one part of a score, and its row."""
    path, part, layer = job
    score = Score(path)
    name = score.event_name(layer, part)
    write(name, Performance(score, part).layer(layer))
    return name, row([name], score.gain, score.loop)


def row(files, gain, loop, pitch=0, voices=1, rising=False):
    """How the game plays an event."""
    return {"files": [f"{file}.ogg" for file in files], "gain": round(float(gain), 1), "loop": loop, "pitch": pitch,
            "voices": voices, "pick": "Rising" if rising else "Random" if len(files) > 1 else "Only"}


def find_music(is_wanted):
    """What make_music is to do. The longest come first, so that no processor waits for them in the end."""
    jobs = []
    for path in sorted((MAKE / "scores").glob("*.txt")):
        score = Score(path)
        jobs += [(score.seconds(part), (path, part, layer)) for part in score.parts for layer in score.layers()
                 if is_wanted(score.event_name(layer, part))]
    return [job for _, job in sorted(jobs, key=lambda entry: -entry[0])]


def main(beginnings):
    def is_wanted(name):
        return not beginnings or name.startswith(tuple(beginnings))

    music, effects = find_music(is_wanted), list(filter(is_wanted, EVENTS))
    if not music and not effects:
        sys.exit(f"no event begins with {' or '.join(beginnings)}")
    with Pool() as pool:
        playing = pool.imap_unordered(make_music, music)
        made = [*pool.imap_unordered(make_effect, effects), *playing]
    listing = SOUND / "events.json"
    events = {**(json.loads(listing.read_text()) if beginnings else {}), **dict(made)}
    rows = [f"  {json.dumps(name)}: {json.dumps(events[name])}" for name in sorted(events)]
    listing.write_text("{\n" + ",\n".join(rows) + "\n}\n")
    print(f"made {len(made)} of {len(events)} events")


if __name__ == "__main__":
    if any(word.startswith("-") for word in sys.argv[1:]):
        sys.exit(__doc__)
    main(sys.argv[1:])
