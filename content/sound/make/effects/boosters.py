"""The helpers: what the characters throw, charge and blow up."""
import numpy as np

from catalog import folder
from dsp import (bandpass, bell, curve, decay, drift, glide, highpass, in_room, layer, lowpass, noise, phase_of,
                 samples, shape, warm)
from effects.bits import (blown, crumbs, full, pebble, plop, run, rustle, short, snap, sparkle, splinter, thud, twang,
                          whoosh)
from instruments import drums, winds
from instruments.mallets import anvil, glass, kalimba, marimba, musicbox
from instruments.strings import harp

boosters = folder("sfx/boosters")


def blast(seconds, weight, rng):
    """A soft round explosion: a crack, a chest, a cloud. Nothing in it hisses."""
    cloud = shape(noise(seconds, rng), lowpass(1500), highpass(70)) * decay(seconds, seconds * 0.9, 0.004)
    rumble = shape(noise(seconds, rng), bandpass(170, 0.8)) * decay(seconds, seconds * 1.1, 0.02)
    return full(warm(layer((0, 0.8, snap(rng, 300, 3200, 0.02)), (0, 1.0, thud(weight, seconds * 0.6, rng, 0.9)),
                           (0.006, 0.8, full(cloud)), (0.01, 0.6, full(rumble))), 8))


@boosters(loud=-18, voices=1)
def superswap_activated(rng):
    """Every bubble of the carousel changes its place."""
    turns = [(0.13 * i, 0.7, plop(0.10, 300 + 60 * i, 520 + 110 * i, rng)) for i in range(4)]
    return in_room(layer(
        *turns,
        (0, 0.5, whoosh(0.62, ((0, 500), (0.3, 2000), (0.6, 900)), rng, 1.0, 0.5)),
        (0.04, 0.6, run(musicbox, "g5 d6 a5 e6", 0.13, rng, 0.8)),
        (0.56, 0.8, run(kalimba, "g5+b5+d6", 0.01, rng, 0.85)),
        (0.58, 0.3, sparkle(0.5, 12, rng)),
    ), "grove", 0.24)


@boosters(loud=-17, voices=1)
def rainbowbubble_activated(rng):
    """One note for each color."""
    return in_room(layer(
        (0, 0.5, whoosh(0.6, ((0, 450), (0.55, 2900)), rng, 1.0, 0.7)),
        (0.00, 0.8, run(glass, "g5 a5 b5 d6 e6 g6", 0.075, rng, 0.8, hold=0.8)),
        (0.00, 0.6, run(kalimba, "g4 a4 b4 d5 e5 g5", 0.075, rng, 0.8)),
        (0.46, 0.7, plop(0.14, 360, 800, rng, 0.25)),
        (0.5, 0.4, sparkle(0.8, 20, rng)),
    ), "grove", 0.3)


@boosters(loud=-16, voices=1)
def charactersupercharge_activated(rng):
    """The hum climbs, sparks jump, and then all the strength is there at once."""
    n = samples(0.75)
    phase = phase_of(glide(0.75, (0, 98), (0.7, 294)) * 2 ** (drift(n, rng, 25, 0.25) / 12))
    hum = sum(np.sin(k * phase) / k for k in range(1, 12))
    hum *= curve(0.75, (0, 0), (0.05, 0.35), (0.6, 1), (0.72, 0.9), (0.75, 0))
    return in_room(layer(
        (0, 0.55, full(shape(hum, bell(900, 6, 1), lowpass(2600), highpass(120)))),
        (0.1, 0.45, crumbs(0.62, 46, lambda r: snap(r, 900, 4200, 0.002), rng, 0.6)),
        (0.72, 1.0, thud(90, 0.36, rng)),
        (0.72, 0.9, run(kalimba, "g5+b5+d6+g6", 0.01, rng, 0.95)),
        (0.72, 0.6, blown(winds.horn, "g3 d4", 0.20, rng)),
        (0.75, 0.4, sparkle(0.7, 18, rng)),
    ), "grove", 0.28)


@boosters(loud=-14, pitch=0.5)
def booster_hammer_hit(rng):
    """Iron on oak on whatever was in the way."""
    return in_room(layer(
        (0, 1.0, thud(95, 0.26, rng, 0.9)),
        (0, 0.7, full(drums.wood(430, 1, rng))),
        (0, 0.45, short(anvil(520, 0.2, 0.9, rng), 0.5)),
        (0.04, 0.45, crumbs(0.35, 12, pebble, rng)),
    ), "wood", 0.2)


@boosters(loud=-16, voices=3, pitch=0.7, takes=2)
def explosion_small(rng, take):
    return in_room(layer(
        (0.00, 1.0, blast(0.55, (105, 118)[take], rng)),
        (0.05, 0.3, crumbs(0.4, 12, pebble, rng)),
    ), "wood", 0.16)


@boosters(loud=-13, voices=2, pitch=0.4)
def explosion_big(rng):
    return in_room(layer(
        (0, 0.5, blast(0.4, 140, rng)),
        (0.05, 1, blast(1.2, 74, rng)),
        (0.12, 0.35, crumbs(0.9, 34, pebble, rng, 1.3)),
        (0.10, 0.2, crumbs(0.8, 14, splinter, rng, 1.3)),
    ), "cave", 0.18)


@boosters(loud=-16, voices=2, pitch=0.4)
def blast_line(rng):
    """The charge bursts in the middle and runs out to both sides."""
    path = ((0, 700), (0.08, 2600), (0.55, 500))
    sides = [whoosh(0.6, path, rng, 1.5, 0.2) for _ in range(2)]
    wave = np.stack([sides[0] + 0.3 * sides[1], sides[1] + 0.3 * sides[0]])
    return layer(
        (0, 0.9, in_room(blast(0.5, 108, rng), "wood", 0.14)),
        (0.02, 0.6, wave),
        (0.02, 0.4, twang(0.5, ((0, 740), (0.5, 150)), 1.7)),
    )


@boosters(loud=-14, voices=1, pitch=0.2)
def color_bomb(rng):
    """It breathes in all the color, then gives it back."""
    gasp = whoosh(0.26, ((0, 500), (0.25, 3000)), rng, 1.1, 0.92)
    return in_room(layer(
        (0, 0.55, gasp),
        (0, 0.35, run(musicbox, "g5 a5 b5 d6 e6", 0.046, rng, 0.7)),
        (0.26, 1.0, blast(0.9, 86, rng)),
        (0.28, 0.75, run(kalimba, "g5+d6 b5+g6", 0.08, rng, 0.9)),
        (0.28, 0.5, run(harp, "g6 d6 b5 g5 d5 b4 g4", 0.04, rng, 0.8)),
        (0.34, 0.4, sparkle(1.0, 30, rng)),
    ), "grove", 0.24)


@boosters(loud=-17, voices=2, pitch=0.4)
def rocket_launch(rng):
    """The fuse spits, the rocket whistles off."""
    whistle = twang(0.75, ((0, 620), (0.15, 700), (0.75, 1750)), 2.2, 0.5, 27)
    whistle *= curve(0.75, (0, 0), (0.16, 0.1), (0.6, 1), (0.75, 0))
    return in_room(layer(
        (0, 0.55, crumbs(0.3, 40, lambda r: snap(r, 900, 4200, 0.003), rng, 0.8)),
        (0.14, 0.7, thud(125, 0.2, rng)),
        (0.13, 0.85, whoosh(0.75, ((0, 500), (0.2, 1300), (0.75, 2600)), rng, 1.6, 0.3)),
        (0.12, 0.35, full(whistle)),
    ), "grove", 0.2)


@boosters(loud=-15, voices=2, pitch=0.4)
def rocket_hit(rng):
    """A pop in the sky and a bunch of crackling flowers."""
    return in_room(layer(
        (0, 1, blast(0.6, 112, rng)),
        (0.12, 0.4, crumbs(0.8, 60, lambda r: snap(r, 900, 4400, 0.004), rng, 0.9)),
        (0.06, 0.5, run(glass, "d6 g6 b5", 0.07, rng, 0.8)),
        (0.1, 0.3, sparkle(0.8, 22, rng)),
    ), "grove", 0.26)


@boosters(loud=-19, voices=2)
def booster_charged(rng):
    """Ready when you are."""
    return in_room(layer(
        (0, 0.4, whoosh(0.3, ((0, 500), (0.28, 2400)), rng, 1.0, 0.8)),
        (0, 0.7, run(marimba, "d5 g5", 0.10, rng, 0.75)),
        (0.24, 0.9, run(kalimba, "b5+d6", 0.01, rng, 0.9)),
        (0.24, 0.5, run(musicbox, "g6", 0.01, rng, 0.8)),
        (0.26, 0.28, sparkle(0.4, 8, rng)),
    ), "grove", 0.24)


@boosters(loud=-21, pitch=0.6, takes=2)
def booster_throw(rng, take):
    top = (1700, 2000)[take]
    return in_room(layer(
        (0, 0.9, whoosh(0.34, ((0, 500), (0.14, top), (0.34, 650)), rng, 1.2, 0.35)),
        (0, 0.45, full(drums.pat(0.8, rng))),
        (0.02, 0.25, twang(0.3, ((0, 300), (0.3, 520)), 2.0)),
    ), "wood", 0.12)


@boosters(loud=-17, pitch=0.6)
def booster_land(rng):
    return in_room(layer(
        (0, 0.85, thud(150, 0.18, rng)),
        (0, 0.7, full(drums.wood(520, 0.9, rng))),
        (0.015, 0.6, plop(0.1, 340, 620, rng)),
        (0.03, 0.25, rustle(0.2, 16, rng, 700, 3200)),
    ), "wood", 0.16)
