#!/usr/bin/python3 -B
"""clashes.py [SCORE...]: names the places in scores/ where two players rub against each other.

A half step between two notes that sound together for half a beat is fine in passing. Longer ones are worth a second look:
the layers of a part must fit together in every mix.
"""
import needed
import sys
from pathlib import Path

from music.notation import BEATS, Score

NAMES = "c c# d eb e f f# g g# a bb b".split()


def name(note):
    return f"{NAMES[note % 12]}{note // 12 - 1}"


def clashes(score, part):
    """Where such notes begin, how long they sound together, and who plays them."""
    notes = [(note, player) for player in score.players.values() if player.instrument != "drums"
             for note in score.notes(part, player)]
    notes.sort(key=lambda entry: entry[0].beat)
    for i, (first, one) in enumerate(notes):
        for second, other in notes[i + 1:]:
            if second.beat >= first.beat + first.beats:
                break
            common = min(first.beat + first.beats, second.beat + second.beats) - second.beat
            if one is not other and abs(first.pitch - second.pitch) in (1, 11, 13) and common >= 0.5:
                yield second.beat, common, f"{one.name} {name(first.pitch)} and {other.name} {name(second.pitch)}"


def main(names):
    for path in sorted((Path(__file__).resolve().parent / "scores").glob("*.txt")):
        if names and path.stem not in names:
            continue
        score = Score(path)
        for part, sections in score.parts.items():
            bars = [f"{section} bar {bar + 1}" for section in sections for bar in range(len(score.sections[section].chords))]
            for beat, common, who in sorted(clashes(score, part)):
                print(f"{path.stem}: {bars[int(beat // BEATS)]}, beat {beat % BEATS + 1:g}: {who}, {common:g} beats")


if __name__ == "__main__":
    main(sys.argv[1:])
