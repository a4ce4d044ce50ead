"""Plays a score: gives its notes to the instruments, with the small freedoms of people who play."""
import functools
import zlib

import numpy as np

from dsp import add_round, db, faded, highpass, pan, pitch, samples, shape, silence, spread
from instruments import drums, mallets, pads, strings, winds
from loudness import loudest
from music.notation import BEATS

STRUCK = {"harp": strings.harp, "ukulele": strings.ukulele, "tiptoe": strings.tiptoe, "bass": strings.bass,
          "kalimba": mallets.kalimba, "marimba": mallets.marimba, "musicbox": mallets.musicbox,
          "glass": mallets.glass, "logdrum": mallets.logdrum, "anvil": mallets.anvil}
HELD = {"haze": pads.haze, "glow": pads.glow, "drone": pads.drone}
BLOWN = {"flute": winds.flute, "ocarina": winds.ocarina, "lowflute": winds.lowflute, "horn": winds.horn}

# The letters of the drum lines, each with its place in the kit's balance in decibels.
STROKES = {"o": (drums.doom, 0), "t": (drums.tek, -5), "p": (drums.pat, -3), "s": (drums.shaker, -9),
           "b": (drums.brush, -9), "h": (drums.block_high, -8), "l": (drums.block_low, -7),
           "c": (drums.clap, -6), "j": (drums.jingle, -11), "B": (drums.boom, 1)}

MIDDLE = {"bass": "g2", "logdrum": "g2", "horn": "g3", "drone": "g3", "musicbox": "g5", "glass": "g5",
          "flute": "g5", "ocarina": "g5", "kalimba": "g5", "anvil": "e5"}
EVEN = -23.0        # the loudness of one well played note of a player at level 0
PHRASE = 16         # beats over which the players grow a little and come back
DOWNBEAT = 0.008    # notes sit this much after the grid, so that an early one is not cut off


def seeded(*words):
    return np.random.default_rng(zlib.crc32(" ".join(map(str, words)).encode()))


@functools.lru_cache(maxsize=None)
def evenness(instrument):
    """The factor that makes an instrument as loud as all the others."""
    rng = seeded(instrument)
    frequency = pitch(MIDDLE.get(instrument, "g4"))
    if instrument in BLOWN:
        sound = BLOWN[instrument]([(0, 0.8, frequency, 0.8)], rng)
    elif instrument in HELD:
        sound = HELD[instrument](frequency, 2.0, 0.8, rng)
    elif instrument in STRUCK:
        sound = STRUCK[instrument](frequency, 0.5, 0.8, rng)
    else:
        sound = STROKES[instrument][0](0.8, rng)
    return db(EVEN - loudest(sound, 0.25))


@functools.lru_cache(maxsize=6000)
def struck(instrument, note, seconds, loud, take):
    """One note. The same note comes back in three takes, so that repeats do not sound stamped."""
    rng = seeded(instrument, note, take)
    if instrument == "drums":
        stroke, balance = STROKES[note]
        return stroke(loud, rng) * evenness(note) * db(balance)
    play = STRUCK.get(instrument) or HELD[instrument]
    return play(pitch(note) * 2 ** (rng.normal(0, 1.2) / 1200), seconds, loud, rng) * evenness(instrument)


class Performance:
    """One part of a score on its way to sound."""

    def __init__(self, score, part):
        self.score, self.part = score, part
        self.length = score.seconds(part) + (2.5 if score.loop else score.tail)

    def layer(self, name):
        """All players of a layer together, in stereo, with time for the last notes to ring."""
        dry = silence(self.length, 2)
        sent = silence(self.length, 2)
        for player in self.score.players.values():
            if player.layer == name:
                track = self._play(player) * db(player.level)
                dry += track
                sent += track * player.room
        out = shape(dry + spread(sent, self.score.room)[:, :dry.shape[1]], highpass(32))
        out = faded(out, 0, 0.6)
        return self._round(out) if self.score.loop else out

    def _round(self, sound):
        """What rings on after the end is heard at the beginning of the next round."""
        canvas = silence(self.score.seconds(self.part), 2)
        add_round(canvas, sound, 0)
        return canvas

    def seconds_at(self, beat):
        """The time of a beat, the off-beats moved back by the swing."""
        whole, rest = divmod(beat, 1.0)
        swing = self.score.swing / 100
        moved = rest * 2 * swing if rest < 0.5 else swing + (rest - 0.5) * 2 * (1 - swing)
        return (whole + moved) * 60 / self.score.tempo

    def _play(self, player):
        notes = self.score.notes(self.part, player)
        track = silence(self.length, 2)
        if not notes:
            return track
        rng = seeded(self.score.path.stem, self.part, player.name)
        timed = [self._humanized(note, player, rng) for note in notes]
        if player.instrument in BLOWN:
            for start, sound in self._phrases(player, timed, rng):
                self._add(track, pan(sound, player.pan), start)
            return track
        if player.instrument in HELD:
            timed = tied(timed)
        for i, (start, seconds, note, loud) in enumerate(timed):
            held = max(0.1, round(seconds, 1))
            sound = struck(player.instrument, note, held, round(loud * 12) / 12, i % 3)
            self._add(track, sound if sound.ndim == 2 else pan(sound, player.pan), start)
        return track

    def _humanized(self, note, player, rng):
        place = note.beat % BEATS
        accent = 0.05 if place == 0 else 0.02 if place == 2 else 0.0 if place % 1 == 0 else -0.04
        breath = 0.07 * np.sin(np.pi * (note.beat % PHRASE) / PHRASE) - 0.04
        loud = float(np.clip(note.loud * (1 + accent + breath + rng.normal(0, 0.045)), 0.15, 1.0))
        loose = 0.0025 if player.instrument == "drums" else 0.0045
        start = self.seconds_at(note.beat)
        length = self.seconds_at(note.beat + note.beats) - start
        start += DOWNBEAT + player.late / 1000 + float(np.clip(rng.normal(0, loose), -0.008, 0.010))
        return max(0.0, start + note.strum * 0.013), length, note.pitch, loud

    def _phrases(self, player, timed, rng):
        """A breath ends where the player has time for another one."""
        phrase = []
        for note in timed + [(1e9, 0, 0, 0)]:
            if phrase and note[0] - (phrase[-1][0] + phrase[-1][1]) > 0.12:
                first = phrase[0][0]
                joined = [(s - first, min(d, nxt - s) if nxt else d, pitch(n), l)
                          for (s, d, n, l), nxt in zip(phrase, [p[0] for p in phrase[1:]] + [None])]
                yield first, BLOWN[player.instrument](joined, rng) * evenness(player.instrument)
                phrase = []
            phrase.append(note)

    @staticmethod
    def _add(track, sound, start):
        at = samples(start)
        room = track.shape[1] - at
        track[:, at:at + sound.shape[1]] += sound[:, :room]


def tied(timed):
    """Notes that a chord shares with the one before are held on, not struck again."""
    out, open_notes = [], {}
    for start, seconds, note, loud in timed:
        before = open_notes.get(note)
        if before is not None and abs(out[before][0] + out[before][1] - start) < 0.06 and out[before][1] < 7:
            first, _, _, level = out[before]
            out[before] = (first, start + seconds - first, note, level)
        else:
            open_notes[note] = len(out)
            out.append((start, seconds, note, loud))
    return out
