"""What the things in the grid are made of: how they sound when they are struck, and when they give way."""
from catalog import folder
from dsp import in_room, layer, pitch
from effects.bits import crumbs, full, pebble, plop, rub, run, shard, short, snap, splinter, squeak, thud, twang
from instruments import drums
from instruments.mallets import glass, marimba

materials = folder("sfx/materials")


@materials(loud=-18, voices=3, pitch=0.8)
def rubber_hit(rng):
    """Boink."""
    return in_room(layer(
        (0, 0.9, twang(0.26, ((0, 230), (0.05, 430), (0.26, 330)), 1.0, 1.5, 19)),
        (0, 0.6, full(drums.pat(0.9, rng))),
        (0.01, 0.4, plop(0.12, 420, 800, rng)),
    ), "wood", 0.1)


@materials(loud=-19, voices=3, pitch=0.6)
def ice_destroyed(rng):
    """A dull crack through the whole piece, then cold crumbs."""
    crack = [(0.012 * i, 0.9 * 0.72 ** i, snap(rng, 600, 4200, 0.006)) for i in range(4)]
    return in_room(layer(
        *crack,
        (0, 0.6, thud(185, 0.12, rng)),
        (0.01, 0.5, run(glass, "e6 a6", 0.03, rng, 0.8)),
        (0.03, 0.75, crumbs(0.42, 22, lambda r: shard(r, 1500, 4200), rng)),
    ), "wood", 0.18)


@materials(loud=-20, voices=3, pitch=0.8, takes=2)
def glass_hit(rng, take):
    """A thick pane complains but holds."""
    note = ("b5", "d6")[take]
    return in_room(layer(
        (0, 0.5, short(glass(pitch(note), 0.2, 1.0, rng), 0.26)),
        (0, 0.6, full(shard(rng, 1900, 2300))),
        (0, 0.5, full(shard(rng, 2900, 3500))),
        (0, 0.6, full(drums.wood(700, 0.8, rng))),
    ), "wood", 0.14)


@materials(loud=-18, voices=3, pitch=0.6)
def glass_destroyed(rng):
    return in_room(layer(
        (0, 0.9, snap(rng, 900, 5200, 0.014)),
        (0, 0.55, thud(200, 0.10, rng)),
        (0.004, 0.85, crumbs(0.18, 16, lambda r: shard(r, 1700, 3600), rng)),
        (0.05, 0.55, crumbs(0.55, 26, lambda r: shard(r, 2300, 5200), rng, 1.6)),
    ), "wood", 0.16)


@materials(loud=-19, voices=3, pitch=0.9, takes=2)
def wood_hit(rng, take):
    base = (560, 640)[take]
    return in_room(layer(
        (0, 0.9, full(drums.wood(base, 0.95, rng))),
        (0, 0.5, short(marimba(base * 0.75, 0.1, 0.9, rng), 0.16)),
        (0, 0.4, thud(190, 0.07, rng)),
        (0, 0.35, snap(rng, 900, 4800, 0.004)),
    ), "wood", 0.12)


@materials(loud=-18, voices=3, pitch=0.7)
def wood_destroyed(rng):
    """The grain tears, the pieces hop away."""
    tear = [(0.011 * i + rng.uniform(0, 0.004), 0.95 * 0.8 ** i, snap(rng, 450, 3600, 0.008)) for i in range(6)]
    return in_room(layer(
        *tear,
        (0, 0.8, thud(135, 0.16, rng)),
        (0.02, 0.75, full(drums.wood(350, 1, rng))),
        (0.05, 0.8, crumbs(0.45, 15, splinter, rng, 1.5)),
    ), "wood", 0.16)


@materials(loud=-17, voices=3, pitch=0.8, takes=2)
def stone_hit(rng, take):
    """Clack."""
    return in_room(layer(
        (0, 0.9, full(pebble(rng))),
        (0, 0.6, snap(rng, 600, 4500, 0.005)),
        (0.002, 0.8, full(drums.wood((430, 490)[take], 0.9, rng))),
        (0, 0.7, thud(120, 0.10, rng)),
        (0.05, 0.25, crumbs(0.14, 5, pebble, rng)),
    ), "wood", 0.14)


@materials(loud=-17, voices=3, pitch=0.6)
def stone_destroyed(rng):
    """It breaks in two, and the halves crumble."""
    return in_room(layer(
        (0, 1.0, thud(88, 0.30, rng, 0.9)),
        (0, 0.7, snap(rng, 300, 2600, 0.018)),
        (0.01, 0.35, rub(0.45, 700, 2600, rng, (0, 0.2), (0.05, 1), (0.45, 0))),
        (0.03, 0.95, crumbs(0.55, 30, pebble, rng, 1.4)),
    ), "wood", 0.18)


@materials(loud=-20, voices=3, pitch=0.7)
def honey_destroyed(rng):
    """It does not want to let go; then it does, in threads."""
    pull = squeak(0.15, ((0, 190), (0.14, 330)), rng, 650)
    threads = [(0.15 + 0.07 * i + rng.uniform(0, 0.02), 0.85 * 0.78 ** i,
                plop(0.09, rng.uniform(210, 300), rng.uniform(380, 620), rng, 0.35)) for i in range(4)]
    return in_room(layer(
        (0.00, 0.5, pull),
        (0.12, 0.6, rub(0.12, 850, 4000, rng, (0, 0), (0.02, 1), (0.12, 0))),
        *threads,
    ), "wood", 0.1)


@materials(loud=-20, voices=3, pitch=0.8)
def soap_destroyed(rng):
    """A big thin bubble, and the foam it leaves."""
    foam = crumbs(0.34, 70, lambda r: snap(r, 1300, 4200, 0.0016), rng, 1.2)
    return in_room(layer(
        (0, 0.7, snap(rng, 900, 4600, 0.006)),
        (0, 0.9, plop(0.10, 520, 1080, rng, 0.3)),
        (0.02, 0.35, foam),
        (0.06, 0.35, plop(0.07, 800, 1300, rng)),
    ), "wood", 0.14)
