"""Chords and how their voices move."""
import itertools
import re

from dsp import midi

STEPS = {
    "": (0, 4, 7), "m": (0, 3, 7), "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9), "7": (0, 4, 7, 10),
    "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "add9": (0, 2, 4, 7), "madd9": (0, 2, 3, 7),
    "9": (0, 2, 4, 7, 10), "sus4": (0, 5, 7), "7sus": (0, 5, 7, 10), "9sus": (0, 2, 5, 7, 10),
    "dim7": (0, 3, 6, 9), "m7b5": (0, 3, 6, 10),
}


class Chord:
    """A chord by its usual name, such as Am7 or D/F#."""

    def __init__(self, name):
        match = re.fullmatch(r"([A-G][#b]?)([a-z0-9]*)(?:/([A-G][#b]?))?", name)
        if not match or match[2] not in STEPS:
            raise ValueError(f"unknown chord '{name}'")
        self.name = name
        self.root = midi(match[1] + "4") % 12
        self.bass = midi(match[3] + "4") % 12 if match[3] else self.root
        self.steps = STEPS[match[2]]
        # Beside a major seventh the root grates, so only the bass plays it.
        upper = self.steps[1:] if 11 in self.steps else self.steps
        self.tones = sorted({(self.root + s) % 12 for s in upper})

    def third(self):
        return (self.root + next((s for s in self.steps if s in (3, 4)), 7)) % 12

    def fifth(self):
        return (self.root + next((s for s in self.steps if s in (6, 7, 8)), 7)) % 12


def above(tone, floor):
    """The lowest note of that name at or above a floor."""
    return floor + (tone - floor) % 12


def voicings(chord, floor, count):
    """Every way to play the chord with `count` voices from the floor upwards."""
    notes = [n for n in range(floor, floor + 19) if n % 12 in chord.tones]
    for choice in itertools.combinations(notes, count):
        gaps = [b - a for a, b in zip(choice, choice[1:])]
        if min(gaps) < 2 or max(gaps) > 9:
            continue
        yield choice


def cost(chord, choice, before, center):
    """How much an ear would mind this voicing after the one before."""
    names = {n % 12 for n in choice}
    wanted = set(chord.tones) - (set() if len(choice) >= len(chord.tones) else {chord.root, chord.fifth()})
    total = 8.0 * len(wanted - names)
    total += 0.35 * abs(sum(choice) / len(choice) - center)
    total += 1.5 * sum(b - a == 2 for a, b in zip(choice, choice[1:]))
    total += 9.0 * sum(b - a == 13 for a, b in itertools.combinations(choice, 2))
    if before:
        total += sum(abs(a - b) for a, b in zip(choice, before))
        for (a0, a1), (b0, b1) in itertools.combinations(zip(before, choice), 2):
            parallel = (b0 - a0) % 12 == (b1 - a1) % 12 and (b0 - a0) % 12 in (0, 7)
            if parallel and a0 != a1:
                total += 5
    return total


def lead(chords, floor, count):
    """One voicing for each chord, so that every voice moves as little as it can."""
    out, before = [], None
    for chord in chords:
        before = min(voicings(chord, floor, count), key=lambda choice: cost(chord, choice, before, floor + 8))
        out.append(before)
    return out
