"""Buttons, popups, stars and rewards. Wood, seeds and glass; every note is from the scale of G,
so that nothing rubs against the music."""
import numpy as np

from catalog import folder
from dsp import add_round, curve, faded, in_room, layer, pitch, samples, silence
from effects.bits import blown, crumbs, full, plop, rustle, run, seed, short, snap, sparkle, squeak, thud, whoosh
from instruments import drums, winds
from instruments.mallets import glass, kalimba, marimba, musicbox
from instruments.strings import harp, ukulele
from instruments.voices import tirlo

ui = folder("sfx/ui")


def tick(note, rng):
    """The sound of every button: a fingertip on a small wooden box with one tine."""
    tine = short(kalimba(pitch(note), 0.1, 0.7, rng), 0.16)
    return layer(
        (0, 0.55, faded(tine, 0, 0.08)),
        (0, 0.7, full(drums.wood(pitch(note) * 1.5, 0.7, rng))),
        (0, 0.3, full(drums.pat(0.6, rng))),
    )


@ui(loud=-23, pitch=0.3)
def ui_select(rng):
    return in_room(tick("g5", rng), "wood", 0.12)


@ui(loud=-24, pitch=0.3)
def ui_back(rng):
    return in_room(layer((0, 0.8, tick("d5", rng)), (0.055, 0.6, tick("b4", rng))), "wood", 0.12)


@ui(loud=-20)
def ui_buywithgems(rng):
    """Three gems out of the pouch, and something better into it."""
    return in_room(layer(
        (0.00, 0.35, rustle(0.16, 26, rng, 1300, 4600)),
        (0.03, 0.55, run(glass, "d6 b5 e6", 0.060, rng, 0.9)),
        (0.25, 0.50, thud(150, 0.14, rng)),
        (0.26, 0.90, run(kalimba, "g5+b5 d6+g6", 0.095, rng, 0.85)),
        (0.36, 0.30, sparkle(0.35, 9, rng)),
    ), "wood", 0.2)


@ui(loud=-29, voices=1, loop=True)
def ui_pointcount_loop(rng):
    """Points counted on a wooden abacus: sixteen beads a second, and round again."""
    canvas = silence(1.0)
    notes = "g5 a5 b5 d6 b5 a5 g5 b5 g5 a5 d6 b5 a5 b5 d6 e6".split()
    for i, note in enumerate(notes):
        bead = layer((0, 0.5, short(marimba(pitch(note), 0.05, 0.75, rng), 0.11)),
                     (0, 0.6, full(drums.wood(1250 + 90 * (i % 4), 0.7, rng))))
        add_round(canvas, faded(bead, 0, 0.05), i / 16 + rng.uniform(0, 0.003), 1.0 if i % 4 == 0 else 0.72)
    return canvas


@ui(loud=-21)
def ui_popup_info(rng):
    """Hm? A small bird looks round the corner."""
    return in_room(layer(
        (0, 0.9, run(kalimba, "e5 b5", 0.085, rng, 0.75)),
        (0.08, 0.35, blown(winds.ocarina, "b5", 0.14, rng)),
        (0, 0.25, whoosh(0.2, ((0, 700), (0.2, 2200)), rng)),
    ), "wood", 0.2)


@ui(loud=-20)
def ui_popup_open(rng):
    """A big leaf unfolds and knocks against the frame."""
    return in_room(layer(
        (0.00, 0.50, whoosh(0.24, ((0, 420), (0.2, 2400)), rng, peak=0.4)),
        (0.00, 0.25, rustle(0.18, 14, rng)),
        (0.06, 0.60, full(drums.pat(0.8, rng))),
        (0.06, 0.85, run(marimba, "g4 d5 g5", 0.038, rng, 0.7)),
    ), "wood", 0.2)


@ui(loud=-21)
def ui_popup_close(rng):
    return in_room(layer(
        (0.00, 0.80, run(marimba, "g5 d5 g4", 0.036, rng, 0.62)),
        (0.04, 0.45, whoosh(0.22, ((0, 2200), (0.2, 380)), rng, peak=0.3)),
        (0.15, 0.55, thud(140, 0.12, rng)),
    ), "wood", 0.16)


@ui(loud=-18, voices=1)
def ui_levelfailed(rng):
    """Three steps down and a bump. Nobody is hurt."""
    return in_room(layer(
        (0.00, 0.80, run(marimba, "d5 b4 a4", 0.20, rng, 0.75)),
        (0.00, 0.45, blown(winds.lowflute, "d5 b4 a4", 0.20, rng)),
        (0.62, 0.80, thud(98, 0.30, rng)),
        (0.62, 0.75, run(marimba, "e4+g3", 0.1, rng, 0.8)),
        (0.66, 0.50, blown(winds.horn, "e3", 0.42, rng)),
        (0.78, 0.20, crumbs(0.5, 7, seed, rng)),
    ), "grove", 0.3)


@ui(loud=-16, voices=1)
def ui_levelcompleted(rng):
    """Up the ladder and jump."""
    return in_room(layer(
        (0.00, 0.80, run(kalimba, "d5 g5 a5 b5 d6", 0.085, rng, 0.7, growth=0.05)),
        (0.00, 0.35, run(ukulele, "g4 b4 d5 g5 b5", 0.085, rng, 0.7)),
        (0.44, 1.00, run(kalimba, "g5+b5+g6", 0.1, rng, 0.95)),
        (0.44, 0.50, blown(winds.flute, "g5 b5 d6", 0.14, rng)),
        (0.44, 0.60, full(drums.doom(0.9, rng))),
        (0.44, 0.45, full(drums.clap(0.9, rng))),
        (0.72, 0.45, full(drums.clap(0.9, rng))),
        (0.46, 0.35, sparkle(0.8, 18, rng)),
    ), "grove", 0.3)


def star(notes, weight, sparks, rng):
    """A star drops into its socket: the weight, the ring, the dust."""
    return in_room(layer(
        (0.00, 0.30, whoosh(0.08, ((0, 900), (0.07, 3200)), rng, peak=0.85)),
        (0.05, 0.75, thud(125, 0.2, rng)),
        (0.05, 0.90, run(musicbox, notes, 0.03, rng, 0.9, hold=0.8)),
        (0.05, 0.45, run(marimba, weight, 0.1, rng, 0.8)),
        (0.08, 0.14 + 0.02 * sparks, sparkle(0.3 + 0.02 * sparks, sparks, rng)),
    ), "grove", 0.28)


@ui(loud=-19)
def ui_star_01(rng):
    return star("g5+d6", "g4", 6, rng)


@ui(loud=-18)
def ui_star_02(rng):
    return star("b5+g6", "b4", 11, rng)


@ui(loud=-17)
def ui_star_03(rng):
    """The third one brings the whole chord along."""
    return layer(
        (0.00, 1.00, star("d6+g6+b6", "d5", 20, rng)),
        (0.06, 0.55, run(harp, "g4 b4 d5 g5 b5 d6", 0.035, rng, 0.8)),
    )


GIGGLE = ((0.00, 620, "u", 0), (0.04, 760, "u", 1), (0.12, 980, "i", 0.9), (0.20, 920, "i", 0.6),
          (0.24, 900, "i", 0.2), (0.29, 950, "a", 0.8), (0.37, 820, "a", 0))


def lantern_bursts(rng, squeal):
    """Paper tears, the lid jumps off, seeds and sweets rain down. The lantern creature finds it funny."""
    return layer(
        (0.00, 0.40, squeak(0.09, ((0, 420), (0.08, 760)), rng)),
        (0.07, 0.90, snap(rng, 350, 4800, 0.016)),
        (0.07, 0.85, plop(0.16, 240, 520, rng, 0.3)),
        (0.07, 0.60, thud(115, 0.2, rng)),
        (0.08, 0.45, rustle(0.45, 60, rng)),
        (0.13, 0.40, crumbs(0.75, 26, seed, rng, 1.5)),
        (0.19, 0.50, tirlo(GIGGLE, rng) * squeal),
    )


@ui(loud=-17, voices=1)
def ui_pinata_basic_open(rng):
    return in_room(layer(
        (0.00, 1.0, lantern_bursts(rng, 1)),
        (0.23, 0.6, run(kalimba, "g5 b5 d6", 0.07, rng, 0.8)),
    ), "wood", 0.25)


@ui(loud=-16, voices=1)
def ui_pinata_premium_open(rng):
    """The one with the crown has more inside."""
    return in_room(layer(
        (0, 1, lantern_bursts(rng, 0.9)),
        (0.22, 0.70, run(harp, "g4 b4 d5 g5 b5 d6 g6", 0.042, rng, 0.85)),
        (0.52, 0.70, run(kalimba, "g5+d6 b5+g6", 0.13, rng, 0.85)),
        (0.50, 0.40, sparkle(0.8, 22, rng)),
    ), "grove", 0.28)


@ui(loud=-16, voices=1)
def ui_pinata_star_open(rng):
    """This one holds a piece of the night sky."""
    return in_room(layer(
        (0, 1, lantern_bursts(rng, 0.8)),
        (0.20, 0.40, whoosh(0.8, ((0, 600), (0.7, 3600)), rng, 0.9, 0.6)),
        (0.24, 0.70, run(musicbox, "d5 g5 a5 b5 d6 e6 g6 b6", 0.055, rng, 0.85, hold=0.9)),
        (0.70, 0.65, run(glass, "g5+d6+a6", 0.02, rng, 0.9, hold=1.2)),
        (0.68, 0.45, sparkle(1.0, 30, rng)),
    ), "dusk", 0.34)


@ui(loud=-21, voices=1)
def ui_pinata_rewardspin(rng):
    """A card turns faster, then slower."""
    parts, at = [], 0.0
    for i, note in enumerate("g4 a4 b4 d5 e5 g5 a5 b5 d6 b5 d6 e6 g6".split()):
        pace = 0.062 + 0.11 * (i / 12) ** 2.2
        speed = np.sin(np.pi * (i + 1) / 14)
        hertz = 700 + 1000 * speed
        parts.append((at, 0.45 + 0.3 * speed, whoosh(pace * 1.3, ((0, hertz * 0.7), (pace, hertz * 1.5)), rng)))
        parts.append((at + pace * 0.5, 0.35, snap(rng, 900, 3800, 0.004)))
        parts.append((at + pace * 0.5, 0.22 + 0.02 * i, full(marimba(pitch(note), 0.05, 0.6, rng))))
        at += pace
    return in_room(layer(*parts), "wood", 0.15)


@ui(loud=-17, voices=1)
def ui_pinata_rewardreveal(rng):
    return in_room(layer(
        (0.00, 0.40, whoosh(0.06, ((0, 800), (0.05, 3000)), rng, peak=0.7)),
        (0.03, 0.70, thud(130, 0.2, rng)),
        (0.03, 0.55, run(harp, "g4 d5 g5 b5 d6", 0.024, rng, 0.85)),
        (0.07, 0.90, run(kalimba, "g5+b5+d6", 0.02, rng, 0.9)),
        (0.21, 0.60, run(musicbox, "g6", 0.02, rng, 0.8, hold=0.9)),
        (0.09, 0.35, sparkle(0.7, 16, rng)),
    ), "grove", 0.3)


@ui(loud=-20)
def ui_claimreward(rng):
    """Hop into the pouch."""
    return in_room(layer(
        (0.00, 0.70, plop(0.11, 330, 700, rng)),
        (0.05, 0.85, run(kalimba, "d5 g5 b5", 0.062, rng, 0.8)),
        (0.20, 0.50, thud(135, 0.13, rng)),
        (0.20, 0.35, crumbs(0.25, 12, seed, rng)),
    ), "wood", 0.18)


@ui(loud=-18, voices=1)
def ui_winstreak_activate(rng):
    """A spark catches: drums, a rush of warm air, a bold fifth."""
    return in_room(layer(
        (0.00, 0.50, crumbs(0.4, 24, lambda r: snap(r, 700, 3600, 0.003), rng, 0.7)),
        (0.00, 0.60, whoosh(0.55, ((0, 260), (0.5, 1900)), rng, 1.6, 0.8)),
        (0.42, 0.90, thud(92, 0.34, rng)),
        (0.42, 0.70, blown(winds.horn, "g3 d4", 0.20, rng)),
        (0.42, 0.75, run(kalimba, "g5 d6 g6", 0.10, rng, 0.9)),
        (0.62, 0.60, full(drums.pat(0.9, rng))),
        (0.50, 0.30, sparkle(0.6, 14, rng)),
    ), "grove", 0.26)


def leaves_pass(seconds, path, rng, peak):
    """A curtain of leaves is drawn across the screen, from one side to the other."""
    leaves = rustle(seconds, int(130 * seconds), rng, 900, 4600)[:samples(seconds)]
    air = whoosh(seconds, path, rng, 1.8, peak) + 0.45 * leaves
    place = curve(seconds, (0, 0.15), (seconds, 0.85)) * np.pi / 2
    return np.stack([air * np.cos(place), air * np.sin(place)])


@ui(loud=-22, voices=1)
def ui_transition_open(rng):
    """The scene goes: leaves close over it."""
    sweep = leaves_pass(0.85, ((0, 500), (0.35, 1900), (0.85, 700)), rng, 0.4)
    return layer((0, 1, sweep), (0.5, 0.35, thud(120, 0.2, rng)))


@ui(loud=-22, voices=1)
def ui_transition_close(rng):
    """The scene comes back, with a drop of dew."""
    sweep = leaves_pass(0.80, ((0, 700), (0.35, 2100), (0.80, 600)), rng, 0.4)[::-1]
    return layer((0, 1, sweep), (0.34, 0.45, run(kalimba, "d5 g5", 0.09, rng, 0.6)))


@ui(loud=-19, voices=1)
def ui_starpinata_stargain(rng):
    """A star flies up into the lantern, which swallows it."""
    return in_room(layer(
        (0.00, 0.45, whoosh(0.42, ((0, 700), (0.4, 3000)), rng, 0.9, 0.8)),
        (0.00, 0.50, run(musicbox, "d5 g5 a5 b5 d6", 0.075, rng, 0.7, growth=0.04)),
        (0.42, 0.75, plop(0.13, 620, 300, rng)),
        (0.44, 0.80, run(glass, "g5+g6", 0.01, rng, 0.9, hold=0.8)),
        (0.46, 0.30, sparkle(0.5, 12, rng)),
    ), "grove", 0.28)


@ui(loud=-19, voices=1)
def ui_pregamebooster_extraturns(rng):
    """More bubbles roll into the catapult: one, two, three, ready."""
    rolls = [(0.17 * i, 0.8, layer(
        (0.00, 0.9, plop(0.12, 300 + 70 * i, 560 + 130 * i, rng)),
        (0.02, 0.6, run(marimba, note, 0.1, rng, 0.75)),
        (0.03, 0.5, full(drums.wood(700 + 90 * i, 0.8, rng))),
    )) for i, note in enumerate(("g4", "b4", "d5"))]
    return in_room(layer(
        *rolls,
        (0.55, 0.95, run(kalimba, "g5+b5 d6+g6", 0.12, rng, 0.85)),
        (0.56, 0.5, thud(115, 0.2, rng)),
        (0.64, 0.3, sparkle(0.5, 10, rng)),
    ), "wood", 0.22)


@ui(loud=-21, voices=1)
def ui_openshop(rng):
    """A wooden door, and the chime above it."""
    return in_room(layer(
        (0.00, 0.30, squeak(0.24, ((0, 210), (0.2, 300)), rng, 700)),
        (0.16, 0.70, full(drums.wood(330, 0.8, rng))),
        (0.16, 0.45, thud(130, 0.16, rng)),
        (0.20, 0.75, run(glass, "e6 b5 d6 g5", 0.075, rng, 0.8, hold=0.8)),
        (0.24, 0.35, run(marimba, "g4 d5", 0.10, rng, 0.7)),
        (0.40, 0.22, crumbs(0.35, 12, seed, rng, 1.2)),
    ), "wood", 0.25)


@ui(loud=-16, voices=1)
def ui_character_unlock(rng):
    """A roll on the drum, a door flies open, there they stand."""
    roll = [(0.045 * i, 0.25 + 0.035 * i, full(drums.pat(0.6 + 0.03 * i, rng))) for i in range(12)]
    return in_room(layer(
        *roll,
        (0.56, 0.85, thud(88, 0.35, rng)),
        (0.56, 0.90, run(kalimba, "g5+b5+d6", 0.01, rng, 0.95)),
        (0.56, 0.60, blown(winds.flute, "g5 d6", 0.22, rng)),
        (0.56, 0.50, blown(winds.horn, "g3 d4", 0.22, rng)),
        (0.56, 0.40, run(harp, "g4 b4 d5 g5 b5 d6 g6", 0.03, rng, 0.8)),
        (0.78, 0.60, run(kalimba, "g6", 0.01, rng, 0.9)),
        (0.62, 0.38, sparkle(1.0, 26, rng)),
    ), "grove", 0.32)


@ui(loud=-18, voices=1)
def ui_character_levelincrease(rng):
    """Taller by a head."""
    return in_room(layer(
        (0.00, 0.35, whoosh(0.5, ((0, 350), (0.45, 2300)), rng, 1.2, 0.85)),
        (0.00, 0.75, run(marimba, "g4 a4 b4 d5 e5 g5", 0.072, rng, 0.7, growth=0.04)),
        (0.45, 0.80, thud(110, 0.24, rng)),
        (0.45, 0.90, run(kalimba, "b5+d6 g6", 0.11, rng, 0.9)),
        (0.47, 0.32, sparkle(0.6, 14, rng)),
    ), "grove", 0.26)
