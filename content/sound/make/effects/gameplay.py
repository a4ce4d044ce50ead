"""What happens in a level: the catapult, the bubbles, the obstacles and the beetles."""
import numpy as np

from catalog import folder
from dsp import RATE, bell, curve, highpass, in_room, layer, lowpass, noise, pitch, samples, shape
from effects.bits import (blown, crumbs, full, plop, rub, rustle, run, short, snap, sparkle, squeak, thud, twang,
                          whoosh)
from instruments import drums, winds
from instruments.mallets import anvil, glass, kalimba, logdrum, marimba, musicbox
from instruments.strings import ukulele

gameplay = folder("sfx/gameplay")

LADDER = "d5 e5 g5 a5 b5 d6 e6 g6".split()


@gameplay(loud=-20, pitch=0.5)
def bubble_switch(rng):
    """Two bubbles roll past each other."""
    return in_room(layer(
        (0, 0.8, plop(0.10, 330, 560, rng)),
        (0.075, 0.9, plop(0.11, 470, 760, rng)),
        (0.00, 0.25, whoosh(0.2, ((0, 600), (0.1, 1500), (0.2, 800)), rng)),
    ), "wood", 0.1)


@gameplay(loud=-20, pitch=0.5)
def conveyorportal_move(rng):
    """Slats of wood run over a roller, one place further."""
    clicks = [(0.055 * i + rng.uniform(0, 0.008), 0.55 + 0.35 * (i % 2), full(drums.wood(hertz, 0.8, rng)))
              for i, hertz in enumerate((420, 480, 540) * 3)]
    return in_room(layer(
        *clicks,
        (0.0, 0.5, rub(0.55, 260, 1200, rng, (0, 0), (0.08, 1), (0.42, 0.8), (0.55, 0))),
        (0.5, 0.8, thud(150, 0.12, rng)),
    ), "wood", 0.16)


@gameplay(loud=-18, pitch=0.6, takes=3)
def catapult_shoot(rng, take):
    """The arm is let go, hits its stop, and the bubble is away."""
    return in_room(layer(
        (0.000, 0.55, snap(rng, 500, 3600, 0.008)),
        (0.000, 0.70, twang(0.26, ((0, 150), (0.05, 235), (0.26, 205)), 1.0, 0.8, 24)),
        (0.022, 0.85, thud(120, 0.16, rng)),
        (0.022, 0.55, full(drums.wood(480, 0.9, rng))),
        (0.030, 0.55, whoosh(0.26, ((0, 600), (0.08, 2100), (0.26, 900)), rng, 1.3, 0.25)),
    ), "wood", 0.14)


@gameplay(loud=-18, pitch=0.8)
def rubberband_hit(rng):
    return in_room(layer((0, 1.0, twang(0.5, ((0, 285), (0.06, 232), (0.5, 220)), 0.55, 1.1, 15)),
                         (0, 0.45, full(drums.pat(0.8, rng)))), "wood", 0.12)


@gameplay(loud=-18, pitch=0.5)
def rubberband_destroyed(rng):
    """It gives way, and both ends flap."""
    flaps = [(0.06 + 0.055 * i, 0.5 * 0.75 ** i, snap(rng, 500, 3000, 0.007)) for i in range(5)]
    return in_room(layer(
        (0, 1.0, snap(rng, 450, 4600, 0.014)),
        (0, 0.7, thud(160, 0.12, rng)),
        (0.01, 0.8, twang(0.45, ((0, 420), (0.12, 190), (0.45, 95)), 0.8, 2.0, 17)),
        *flaps,
    ), "wood", 0.16)


@gameplay(loud=-19, pitch=0.3)
def rotatingwheel_turn(rng):
    """A cog wheel of oak, with a catch."""
    teeth = [(0.48 * (i / 7) ** 0.8, 0.6 + 0.05 * i, layer((0, 0.8, full(drums.wood(560 - 18 * i, 0.85, rng))),
                                                         (0, 0.4, snap(rng, 900, 3800, 0.003)))) for i in range(8)]
    return in_room(layer(
        *teeth,
        (0.0, 0.30, squeak(0.45, ((0, 170), (0.4, 230)), rng, 600)),
        (0.50, 0.9, thud(135, 0.15, rng)),
        (0.50, 0.6, full(drums.block_low(0.9, rng))),
    ), "wood", 0.16)


@gameplay(loud=-20, pitch=0.4)
def portal_enter(rng):
    """Round and round, down and away."""
    whirl = twang(0.40, ((0, 880), (0.40, 220)), 1.6, 2.5, 21)
    return in_room(layer(
        (0, 0.55, whirl),
        (0, 0.75, whoosh(0.42, ((0, 2600), (0.4, 420)), rng, 0.8, 0.45)),
        (0.30, 0.7, plop(0.12, 420, 200, rng)),
    ), "grove", 0.25)


@gameplay(loud=-19, pitch=0.4)
def portal_exit(rng):
    whirl = twang(0.28, ((0, 240), (0.26, 840)), 1.6, 2.5, 21)
    return in_room(layer(
        (0, 0.40, whirl),
        (0, 0.65, whoosh(0.28, ((0, 450), (0.26, 2600)), rng, 0.8, 0.75)),
        (0.24, 0.95, plop(0.13, 330, 760, rng, 0.25)),
        (0.25, 0.3, sparkle(0.2, 5, rng)),
    ), "grove", 0.25)


@gameplay(loud=-20, pitch=0.4)
def lasergate_hit(rng):
    """A ray of light is plucked like a string."""
    hum = twang(0.5, ((0, 294), (0.5, 292)), 0.35, 0.5, 13)
    return in_room(layer(
        (0, 0.8, full(shape(hum, bell(1100, 6, 1.4), lowpass(3400)))),
        (0, 0.6, run(glass, "d6+a6", 0.01, rng, 0.8)),
        (0, 0.35, snap(rng, 900, 4200, 0.008)),
    ), "grove", 0.2)


@gameplay(loud=-20.5, voices=4, pitch=0.08, takes=8, rising=True)
def bubble_pop(rng, take):
    """The skin bursts, and a tine rings on its way up the ladder."""
    note = LADDER[take]
    return in_room(layer(
        (0, 0.70, snap(rng, 900, 5200, 0.005)),
        (0, 0.90, plop(0.085, 0.45 * pitch(note), 0.95 * pitch(note), rng, 0.3)),
        (0.004, 0.65, short(kalimba(pitch(note), 0.2, 0.85, rng), 0.38)),
        (0.004, 0.16, short(marimba(pitch(note) / 2, 0.2, 0.8, rng), 0.22)),
    ), "wood", 0.12)


@gameplay(loud=-18, voices=3, pitch=0.8, takes=3)
def bubble_bounce(rng, take):
    base = 440 * (1, 1.12, 0.92)[take]
    return in_room(layer(
        (0, 0.9, plop(0.09, base * 1.5, base, rng, 0.3)),
        (0, 0.5, full(drums.pat(0.9, rng))),
        (0, 0.4, snap(rng, 800, 4200, 0.004)),
    ), "wood", 0.08)


@gameplay(loud=-22, voices=4, pitch=1.0, takes=3)
def bubble_fall(rng, take):
    """Let go, it drops past the branches and lands in the moss."""
    top = 820 * (1, 1.15, 0.88)[take]
    return in_room(layer(
        (0, 0.55, full(whistle_down(0.26, top))),
        (0.23, 0.9, plop(0.11, 300, 180, rng, 0.3)),
        (0.23, 0.4, thud(140, 0.1, rng)),
        (0.24, 0.2, rustle(0.08, 8, rng, 900, 3200)),
    ), "wood", 0.12)


def whistle_down(seconds, top):
    """A falling whistle, more breath than tone."""
    tone = twang(seconds, ((0, top), (seconds, top * 0.42)), 2.4)
    return tone * curve(seconds, (0, 0.2), (seconds * 0.5, 1), (seconds, 0.3))


@gameplay(loud=-18)
def combo_good(rng):
    return in_room(layer(
        (0, 0.9, run(kalimba, "g5 b5 d6", 0.075, rng, 0.8)),
        (0, 0.5, run(ukulele, "g4+b4+d5", 0.01, rng, 0.85)),
        (0.15, 0.5, full(drums.clap(0.9, rng))),
        (0.16, 0.25, sparkle(0.35, 8, rng)),
    ), "wood", 0.22)


@gameplay(loud=-16)
def combo_great(rng):
    """Everybody looks up."""
    return in_room(layer(
        (0.00, 0.85, run(kalimba, "d5 g5 b5 d6", 0.07, rng, 0.8, growth=0.04)),
        (0.28, 0.90, run(kalimba, "g5+d6+g6", 0.01, rng, 0.95)),
        (0.28, 0.50, blown(winds.flute, "b5 d6", 0.13, rng)),
        (0.28, 0.70, full(drums.doom(0.9, rng))),
        (0.28, 0.50, full(drums.clap(0.9, rng))),
        (0.42, 0.5, full(drums.clap(0.95, rng))),
        (0.30, 0.35, sparkle(0.6, 16, rng)),
    ), "grove", 0.25)


@gameplay(loud=-19, voices=3, pitch=0.05)
def goal_collected(rng):
    return in_room(layer(
        (0, 0.6, plop(0.08, 420, 720, rng)),
        (0.03, 0.9, run(musicbox, "b5 g6", 0.075, rng, 0.85, hold=0.5)),
        (0.03, 0.4, run(marimba, "g4 d5", 0.075, rng, 0.8)),
        (0.11, 0.25, sparkle(0.25, 6, rng)),
    ), "wood", 0.2)


def flutter(seconds, beats, low, high, rng):
    """Small wings."""
    t = np.arange(samples(seconds)) / RATE
    wings = np.maximum(0, np.sin(2 * np.pi * beats * t)) ** 1.5
    air = shape(noise(seconds, rng) * wings, highpass(low), lowpass(high))
    return full(air * curve(seconds, (0, 0), (seconds * 0.3, 1), (seconds, 0)))


@gameplay(loud=-19, pitch=0.05)
def collectible_collected(rng):
    """The winged acorn is caught, flutters, and stays."""
    return in_room(layer(
        (0, 0.5, flutter(0.32, 26, 600, 3600, rng)),
        (0.02, 0.8, run(kalimba, "e5 b5 e6", 0.07, rng, 0.8)),
        (0.17, 0.6, run(glass, "g6", 0.01, rng, 0.8)),
        (0.18, 0.3, sparkle(0.35, 9, rng)),
    ), "grove", 0.22)


@gameplay(loud=-19, pitch=0.05)
def key_collected(rng):
    """A key on a ring."""
    def jingle(r):
        return short(anvil(r.uniform(1500, 2100), 0.1, 0.6, r), 0.25)
    return in_room(layer(
        (0, 0.40, crumbs(0.22, 6, jingle, rng, 1.0)),
        (0.05, 0.85, run(musicbox, "d6 a6", 0.09, rng, 0.85)),
        (0.05, 0.45, run(marimba, "d5 a5", 0.09, rng, 0.8)),
    ), "wood", 0.2)


@gameplay(loud=-17, voices=1)
def scrolllock_open(rng):
    """The bolt, the chain, the gate."""
    links = [(0.26 + 0.06 * i + rng.uniform(0, 0.012), 0.35, short(anvil(rng.uniform(620, 980), 0.1, 0.6, rng), 0.12))
             for i in range(9)]
    return in_room(layer(
        (0.00, 0.9, thud(120, 0.2, rng)),
        (0.00, 0.55, short(anvil(540, 0.2, 0.9, rng), 0.3)),
        (0.14, 0.6, full(drums.block_low(0.9, rng))),
        *links,
        (0.24, 0.55, rub(0.75, 520, 2400, rng, (0, 0), (0.2, 1), (0.6, 0.8), (0.75, 0))),
        (0.96, 0.9, thud(105, 0.36, rng)),
        (1.0, 0.55, run(logdrum, "g3 d4", 0.10, rng, 0.9)),
    ), "cave", 0.2)


@gameplay(loud=-19, voices=1)
def low_moves(rng):
    """Careful now: two knocks, and the same two again."""
    knock = layer((0, 0.8, run(marimba, "e5 b4", 0.13, rng, 0.8)), (0, 0.4, full(drums.block_high(0.8, rng))),
                  (0.13, 0.4, full(drums.block_low(0.8, rng))))
    return in_room(layer((0, 1, knock), (0.36, 0.75, knock)), "wood", 0.2)


@gameplay(loud=-25, voices=3, pitch=1.0, takes=3)
def enemy_step(rng, take):
    """Six short legs."""
    feet = [(0.028 * i + rng.uniform(0, 0.010), rng.uniform(0.5, 1), full(drums.wood(hertz, 0.6, rng)))
            for i, hertz in enumerate(rng.uniform(850, 1500, 5 + take % 2))]
    return in_room(layer(*feet, (0, 0.3, thud(190, 0.06, rng))), "wood", 0.08)


@gameplay(loud=-20, pitch=0.7, takes=2)
def enemy_hit(rng, take):
    """A bump on the shell, a small complaint."""
    top = (520, 610)[take]
    return in_room(layer(
        (0, 0.9, full(drums.wood(390, 0.95, rng))),
        (0, 0.7, thud(170, 0.12, rng)),
        (0.05, 0.75, squeak(0.2, ((0, top), (0.06, top * 1.35), (0.2, top * 0.8)), rng, 1500)),
    ), "wood", 0.12)


@gameplay(loud=-21, voices=2, pitch=0.6)
def enemy_fly(rng):
    """A moth in a hurry."""
    hum = twang(0.6, ((0, 150), (0.25, 205), (0.6, 165)), 0.7)
    hum *= curve(0.6, (0, 0), (0.12, 1), (0.4, 0.8), (0.6, 0))
    return in_room(layer(
        (0, 0.8, flutter(0.6, 31, 420, 3000, rng)),
        (0, 0.5, full(shape(hum, highpass(250), lowpass(2200)))),
    ), "wood", 0.1)
