"""What the two peoples call out. Each call is a table of (time, Hz, vowel, strength)."""
from catalog import folder
from dsp import in_room
from instruments.voices import grob, tirlo

boosters = folder("sfx/boosters")

WI_HII = ((0.00, 540, "u", 0), (0.05, 700, "i", 0.9), (0.14, 760, "i", 0.6), (0.19, 720, "i", 0.08),
          (0.25, 980, "i", 1), (0.38, 1040, "i", 0.8), (0.52, 860, "e", 0))
LA_LA_LII = ((0.00, 620, "a", 0), (0.04, 780, "a", 0.9), (0.13, 820, "a", 0.6), (0.17, 740, "e", 0.15),
             (0.22, 860, "a", 0.9), (0.33, 900, "a", 0.6), (0.38, 820, "e", 0.15),
             (0.44, 1000, "i", 1), (0.54, 1080, "i", 0.8), (0.64, 1020, "i", 0))
OOOH = ((0.00, 680, "o", 0), (0.07, 750, "o", 0.9), (0.30, 700, "u", 0.8), (0.50, 560, "u", 0.55),
        (0.74, 420, "u", 0))
MM_AAU = ((0.00, 580, "m", 0), (0.06, 610, "m", 0.5), (0.17, 570, "m", 0.45), (0.21, 600, "m", 0.25),
          (0.28, 680, "a", 1), (0.42, 600, "a", 0.7), (0.68, 400, "u", 0))
HUP = ((0.00, 500, "u", 0), (0.03, 620, "u", 0.7), (0.11, 880, "a", 1), (0.17, 800, "a", 0.8), (0.20, 660, "u", 0))
HI_YAA = ((0.00, 580, "i", 0), (0.03, 600, "i", 0.5), (0.10, 590, "i", 0.55), (0.18, 940, "a", 1),
          (0.27, 900, "a", 0.7), (0.36, 800, "a", 0))

HO_HO_HOO = ((0.00, 118, "o", 0), (0.05, 136, "o", 0.9), (0.15, 124, "o", 0.5), (0.20, 120, "u", 0.05),
             (0.27, 146, "o", 0.95), (0.37, 130, "o", 0.5), (0.42, 124, "u", 0.05),
             (0.50, 166, "o", 1), (0.64, 142, "o", 0.6), (0.80, 112, "u", 0))
MM_HAA = ((0.00, 108, "m", 0), (0.05, 116, "m", 0.6), (0.17, 126, "m", 0.5), (0.21, 130, "m", 0.15),
          (0.30, 176, "a", 1), (0.42, 158, "a", 0.7), (0.58, 130, "o", 0))
UUOORGH = ((0.00, 134, "u", 0), (0.09, 142, "u", 0.9), (0.35, 128, "o", 0.85), (0.62, 100, "o", 0.6),
           (0.95, 74, "u", 0))
HMM_EOH = ((0.00, 112, "m", 0), (0.06, 110, "m", 0.7), (0.20, 104, "m", 0.4), (0.25, 112, "m", 0.12),
           (0.34, 128, "e", 0.95), (0.54, 106, "o", 0.6), (0.82, 80, "o", 0))
HRRUMPH = ((0.00, 90, "u", 0), (0.05, 108, "u", 0.7), (0.13, 130, "a", 1), (0.25, 112, "o", 0.6),
           (0.30, 100, "m", 0.45), (0.42, 94, "m", 0))
NN_GAAH = ((0.00, 98, "m", 0), (0.05, 104, "m", 0.5), (0.16, 112, "m", 0.6), (0.195, 118, "m", 0.08),
           (0.26, 164, "a", 1), (0.36, 142, "a", 0.65), (0.48, 116, "o", 0))


@boosters(loud=-19, pitch=0.6, takes=2)
def tirlo_happy(rng, take):
    return in_room(tirlo((WI_HII, LA_LA_LII)[take], rng), "grove", 0.15)


@boosters(loud=-20, pitch=0.6, takes=2)
def tirlo_sad(rng, take):
    return in_room(tirlo((OOOH, MM_AAU)[take], rng), "grove", 0.15)


@boosters(loud=-19, pitch=0.6, takes=2)
def tirlo_effort(rng, take):
    return in_room(tirlo((HUP, HI_YAA)[take], rng), "wood", 0.12)


@boosters(loud=-18, pitch=0.6, takes=2)
def grob_happy(rng, take):
    return in_room(grob((HO_HO_HOO, MM_HAA)[take], rng), "cave", 0.10)


@boosters(loud=-18, pitch=0.6, takes=2)
def grob_sad(rng, take):
    return in_room(grob((UUOORGH, HMM_EOH)[take], rng), "cave", 0.10)


@boosters(loud=-18, pitch=0.6, takes=2)
def grob_effort(rng, take):
    return in_room(grob((HRRUMPH, NN_GAAH)[take], rng), "wood", 0.12)
