"""Reads a score: a text file of note patterns. scores/README.md explains how to write one."""
from dataclasses import dataclass, field

from dsp import midi
from music.harmony import Chord, above, lead

DYNAMICS = {"pp": 0.42, "p": 0.54, "mp": 0.66, "mf": 0.78, "f": 0.9, "ff": 1.0}
BEATS = 4
CELLS = (1, 2, 3, 4, 6, 8, 12, 16)


@dataclass
class Player:
    name: str
    instrument: str
    layer: str = "main"
    level: float = 0.0       # decibels
    pan: float = 0.0         # -1 left, 1 right
    room: float = 0.2        # how much of the room is heard
    floor: int = 55          # the lowest note of chords
    voices: int = 4
    late: float = 0.0        # milliseconds behind the beat


@dataclass
class Note:
    beat: float              # from the start of the part
    beats: float
    pitch: object            # a MIDI number, or the letter of a drum stroke
    loud: float
    strum: int = 0           # the place within a strummed chord


@dataclass
class Section:
    lines: dict = field(default_factory=dict)       # player name or "chords" -> list of bars

    @property
    def chords(self):
        return self.lines["chords"]


class Score:
    """A piece of music as its text file gives it: players, sections and the order of its parts."""

    def __init__(self, path):
        self.path = path
        self.tempo = 120.0
        self.length = None       # seconds of the whole piece, where that decides the tempo
        self.event = path.stem   # its name in the game; {layer} and {part} stand for theirs
        self.gain = 0.0          # decibels at which the game plays it
        self.tail = 0.0          # seconds it may ring on after its end
        self.loop = False
        self.swing = 50.0
        self.room = "wood"
        self.players, self.sections, self.parts = {}, {}, {}
        self._section = None
        for number, line in enumerate(path.read_text().splitlines(), 1):
            line = line.split(" #")[0].rstrip() if not line.startswith("#") else ""
            if line:
                try:
                    self._read(*(line.split(None, 1) + [""])[:2])
                except (ValueError, KeyError, IndexError) as error:
                    raise ValueError(f"{path.name}, line {number}: {error}") from error
        if self.length:
            self.tempo = sum(self.bars(part) for part in self.parts) * BEATS * 60 / self.length

    def _read(self, word, rest):
        if word in ("tempo", "swing", "length", "gain", "tail"):
            setattr(self, word, float(rest))
        elif word in ("room", "event"):
            setattr(self, word, rest.strip())
        elif word == "loop":
            self.loop = True
        elif word == "player":
            self._read_player(rest.split())
        elif word == "part":
            name, names = rest.split(":")
            self.parts[name.strip()] = names.split()
        elif word == "section":
            self._open_section(rest.split())
        elif word == "chords" or word in self.players:
            self._read_line(word, [bar.split() for bar in rest.split("|") if bar.strip()])
        else:
            raise ValueError(f"'{word}' is neither a player nor a known word")

    def _read_line(self, word, bars):
        """The first line of a name replaces what the section took over; further lines go on from it."""
        for bar in bars:
            cells = sum(not token.endswith(":") for token in bar)
            if cells not in CELLS:
                raise ValueError(f"{word}: the bar '{' '.join(bar)}' has {cells} cells")
        if word in self._inherited:
            self._inherited.discard(word)
            self._section.lines.pop(word, None)
        self._section.lines.setdefault(word, []).extend(bars)

    def _read_player(self, words):
        player = Player(words[0], words[1])
        for key, value in zip(words[2::2], words[3::2]):
            if key == "from":
                player.floor = midi(value)
            elif key == "layer":
                player.layer = value
            elif key == "voices":
                player.voices = int(value)
            else:
                getattr(player, key)
                setattr(player, key, float(value))
        self.players[player.name] = player

    def _open_section(self, words):
        self._section = Section()
        self._inherited = set()
        if len(words) == 3 and words[1] == "like":
            self._section.lines = dict(self.sections[words[2]].lines)
            self._inherited = set(self._section.lines)
        self.sections[words[0]] = self._section

    def event_name(self, layer, part):
        return self.event.format(layer=layer, part=part)

    def layers(self):
        return list(dict.fromkeys(player.layer for player in self.players.values()))

    def bars(self, part):
        return sum(len(self.sections[name].chords) for name in self.parts[part])

    def seconds(self, part):
        return self.bars(part) * BEATS * 60 / self.tempo

    def chords(self):
        """Every chord of the piece in the order of its parts: (part, beat, beats, chord)."""
        out = []
        for part, names in self.parts.items():
            beat = 0
            for name in names:
                for bar in self.sections[name].chords:
                    for chord in bar:
                        out.append((part, beat, BEATS / len(bar), Chord(chord)))
                        beat += BEATS / len(bar)
        return out

    def notes(self, part, player):
        """The notes of one player in one part."""
        cells = self._cells(part, player)
        harmony = Harmony(self.chords(), part, player)
        out, sounding = [], []
        loud = DYNAMICS["mf"]
        for beat, beats, token in cells:
            if token.endswith(":"):
                loud = DYNAMICS[token[:-1]]
            elif token == "-":
                for note in sounding:
                    note.beats += beats
            elif token == ".":
                sounding = []
            else:
                pieces = token.split("/")
                for i, piece in enumerate(pieces):
                    length = beats / len(pieces)
                    sounding = self._strike(piece, beat + i * length, length, loud, harmony)
                    out += sounding
        return out

    def _cells(self, part, player):
        start = 0
        for name in self.parts[part]:
            section = self.sections[name]
            lines = section.lines.get(player.name)
            for number in range(len(section.chords)):
                bar = lines[number % len(lines)] if lines else ["."]
                back = number
                while bar == ["%"]:
                    back -= 1
                    bar = lines[back % len(lines)]
                marks = [t for t in bar if t.endswith(":")]
                tokens = [t for t in bar if not t.endswith(":")]
                for mark in marks:
                    yield start, 0, mark
                for i, token in enumerate(tokens):
                    yield start + i * BEATS / len(tokens), BEATS / len(tokens), token
                start += BEATS

    def _strike(self, token, beat, beats, loud, harmony):
        short = token.endswith("'")
        token = token.rstrip("'")
        if token.endswith("!"):
            token, loud = token[:-1], min(1.0, loud * 1.22)
        if token.endswith(","):
            token, loud = token[:-1], loud * 0.72
        notes = [Note(beat, beats * (0.45 if short else 1), pitch, loud) for pitch in harmony.pitches(token, beat)]
        order = reversed(notes) if token == "u" else notes
        for place, note in enumerate(order):
            note.strum = place if token in "xu" else 0
        return notes


def approach(root, target):
    """The note next to the coming bass note, on the side where we are, and not the one we are on."""
    if root <= target:
        return target - 1
    return target + (2 if root == target + 1 else 1)


class Harmony:
    """Turns the letters and numbers of a pattern into the notes of the chord of the moment."""

    def __init__(self, chords, part, player):
        self.drums = player.instrument == "drums"
        self.floor = player.floor
        led = lead([chord for *_, chord in chords], player.floor, player.voices) if not self.drums else chords
        self.here = [(beat, beats, chord, voicing, chords[(i + 1) % len(chords)][3])
                     for i, ((at, beat, beats, chord), voicing) in enumerate(zip(chords, led)) if at == part]

    def pitches(self, token, beat):
        if self.drums:
            return [token]
        if any(c.isdigit() for c in token) and token[0] in "abcdefg":
            return [midi(note) for note in token.split("+")]
        _, _, chord, voicing, following = next(
            entry for entry in self.here if entry[0] <= beat + 1e-6 < entry[0] + entry[1])
        root = above(chord.bass, self.floor)
        if token == "R":
            return [root]
        if token == "O":
            return [root + 12]
        if token == "F":
            return [above(chord.fifth(), root + 1)]
        if token == "T":
            return [above(chord.third(), root + 1)]
        if token == ">":
            return [approach(root, above(following.bass, self.floor))]
        if token == "x":
            return list(voicing)
        if token == "u":
            return list(voicing[1:])
        if token.replace("+", "").isdigit():
            out = []
            for digit in token.split("+"):
                octave, voice = divmod(int(digit) - 1, len(voicing))
                out.append(voicing[voice] + 12 * octave)
            return out
        raise ValueError(f"cannot read the note '{token}'")
