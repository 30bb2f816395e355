"""The short sounds: battle, stratagems, buttons."""
import numpy as np

from instruments import RATE, Stage, bell, chance, drum, fade, gong, noise, pluck, seconds, wind, wood


def band(centre, width):
    """A spectrum around one frequency, width in octaves; the centre may move with time."""
    def shape(f, t):
        return np.exp(-(np.log2(f / (centre(t) if callable(centre) else centre)) / width) ** 2)
    return shape


def gust(length, low, high, peak=0.5, width=0.8, *seed):
    """Air that a weapon cuts: it swells, sweeps from low to high and is gone."""
    air = noise(length, band(lambda t: low * (high / low) ** min(1, t / length), width), low, high, *seed)
    time = seconds(length)[:len(air)] / length
    return fade(air * np.where(time < peak, (time / peak) ** 2, np.clip((1 - time) / (1 - peak), 0, 1) ** 1.5), 0.01, 0.03)


def steel(base, ring=0.25):
    """Blade on blade."""
    time = seconds(ring * 5)
    tones = ((1, 1), (1.47, 0.7), (2.09, 0.5), (2.56, 0.35), (3.39, 0.22))
    sound = sum(p * np.exp(-time * r / ring) * np.sin(2 * np.pi * base * r * time) for r, p in tones)
    return fade(sound * 0.3, 0.0025, 0.05)


def thud(force=1.0):
    return drum(92.0, force, 0.13)


def click_btn(s):
    s.put(wood(620, 0.022), 0, 0.8, 0, 0.05)
    s.put(pluck("pipa", 79, 0.6), 0.004, 0.12, 0, 0.1)


def se_ui_level_up(s):
    for i, note in enumerate((67, 69, 72, 74, 76, 79, 84)):
        s.put(pluck("zheng", note, 1.0), i * 0.075, 0.5, -0.4 + i * 0.13, 0.35)
    s.put(bell(84), 0.52, 0.4, 0.1, 0.5)
    s.put(bell(91), 0.6, 0.22, 0.3, 0.5)
    s.put(drum(), 0.5, 0.5, 0, 0.4)


def se_open_door(s):
    """Heavy gates: the bar falls, the hinges groan, light comes in."""
    s.put(thud(1.2), 0, 0.9, 0, 0.5)
    s.put(drum(70.0, 1.0, 0.3), 0.28, 0.8, 0, 0.5)
    time = seconds(1.9)
    groan = 52 + 14 * np.sin(2 * np.pi * 0.45 * time) + 5 * np.sin(2 * np.pi * 1.7 * time)
    turns = 2 * np.pi * np.cumsum(groan) / RATE
    creak = sum(np.sin(n * turns) / n ** 0.9 * np.exp(-((n * 55 - 420) / 380) ** 2) for n in range(1, 26))
    creak *= np.sin(np.pi * time / 1.9) ** 1.5 * (1 + 0.3 * np.sin(2 * np.pi * 7 * time))
    s.put(fade(creak, 0.1, 0.2), 0.5, 0.2, -0.1, 0.5)
    s.put(gust(2.4, 120, 500, 0.6, 0.9), 0.5, 0.5, 0, 0.4)
    s.put(gong(98.0), 2.0, 0.5, 0, 0.7)
    for i, note in enumerate((62, 69, 74, 81)):
        s.put(bell(note), 2.1 + i * 0.12, 0.22, -0.3 + 0.2 * i, 0.7)


def choujiang_deng(s):
    s.put(wood(700), 0, 0.6, 0, 0.1)
    s.put(bell(79, 0.8), 0.02, 0.6, 0, 0.3)
    s.put(bell(86, 0.6), 0.06, 0.3, 0.2, 0.3)


def se_fight_attack(s):
    s.put(gust(0.26, 700, 2600, 0.6), 0, 1.0, -0.1, 0.1)
    s.put(steel(1850, 0.12), 0.16, 0.3, 0.1, 0.2)
    s.put(thud(0.7), 0.17, 0.5, 0, 0.15)


def se_fight_attack_blood(s):
    s.put(gust(0.2, 500, 1800, 0.7), 0, 0.9, -0.1, 0.1)
    s.put(thud(1.3), 0.14, 1.0, 0, 0.15)
    s.put(gust(0.16, 1600, 500, 0.1, 1.0), 0.15, 0.7, 0.1, 0.1)


def se_fight_attack_hit(s):
    s.put(steel(1420, 0.3), 0.02, 0.7, 0, 0.25)
    s.put(steel(2110, 0.2), 0.03, 0.35, 0.2, 0.25)
    s.put(thud(1.0), 0.02, 0.7, 0, 0.15)


def se_fight_attack_hit2(s):
    s.put(steel(1580, 0.18), 0.0, 0.6, -0.2, 0.25)
    s.put(steel(1240, 0.32), 0.13, 0.7, 0.2, 0.25)
    s.put(thud(0.9), 0.0, 0.5, 0, 0.15)
    s.put(thud(1.1), 0.13, 0.7, 0, 0.15)


def se_fight_stunt(s):
    s.put(gust(0.75, 180, 2400, 0.85, 0.9), 0, 0.9, 0, 0.3)
    for i, note in enumerate((50, 57, 62, 69)):
        s.put(pluck("pipa", note, 1.3), 0.2 + i * 0.09, 0.45, -0.3 + i * 0.2, 0.3)
    s.put(drum(), 0.64, 1.0, 0, 0.4)
    s.put(gong(110.0, 1.8), 0.64, 0.55, 0, 0.5)


def se_fight_magic_thunder(s):
    s.put(gust(0.1, 5000, 1500, 0.08, 1.6), 0, 1.6, 0.2, 0.3)
    s.put(thud(1.5), 0.02, 1.0, 0, 0.4)
    luck = chance("thunder")
    for i in range(9):
        s.put(gust(0.5, 260 - 14 * i, 70, 0.12, 1.0, i), 0.05 + 0.13 * i + luck.uniform(0, 0.05), 1.1 * 0.82 ** i,
              luck.uniform(-0.6, 0.6), 0.5)


def se_fight_magic_fire(s):
    roar = noise(1.5, band(lambda t: 260 + 500 * np.exp(-((t - 0.4) / 0.3) ** 2), 1.2), "fire")
    time = seconds(1.5)[:len(roar)]
    s.put(fade(roar * np.clip(time / 0.2, 0, 1) * np.exp(-np.clip(time - 0.5, 0, None) / 0.35), 0.02, 0.1), 0, 1.0, 0, 0.3)
    luck = chance("sparks")
    for at in np.sort(luck.uniform(0.1, 1.3, 26)):
        s.put(gust(0.025, luck.uniform(1500, 4000), 1200, 0.1, 0.5, at), at, luck.uniform(0.2, 0.7), luck.uniform(-0.7, 0.7), 0.15)


def se_fight_magic_stone(s):
    luck = chance("stone")
    s.put(gust(0.5, 1200, 200, 0.5, 0.8), 0, 0.4, 0, 0.2)
    for i, at in enumerate((0.3, 0.42, 0.58, 0.7, 0.88)):
        s.put(drum(70.0 + 12 * i, 1.2, 0.16), at, 0.95 - 0.13 * i, luck.uniform(-0.5, 0.5), 0.3)
        s.put(gust(0.22, 700, 180, 0.08, 1.1, i), at, 0.8 - 0.1 * i, luck.uniform(-0.5, 0.5), 0.25)


def se_fight_magic_water(s):
    wave = noise(1.7, band(lambda t: 350 + 1300 * np.sin(np.pi * min(1, t / 1.5)) ** 2, 0.9), "water")
    time = seconds(1.7)[:len(wave)]
    s.put(fade(wave * np.sin(np.pi * np.clip(time / 1.6, 0, 1)) ** 1.3, 0.05, 0.1), 0, 0.9, 0, 0.35)
    luck = chance("drops")
    for at in np.sort(luck.uniform(0.3, 1.5, 14)):
        length = luck.uniform(0.04, 0.08)
        t = seconds(length)
        tone = luck.uniform(500, 1000) * (1 + 0.8 * t / length)
        drop = np.sin(2 * np.pi * np.cumsum(tone) / RATE) * np.sin(np.pi * t / length)
        s.put(drop, at, 0.1, luck.uniform(-0.7, 0.7), 0.4)


def se_fight_magic_heal(s):
    s.put(wind("xiao", [(0, 0.3, 74, 0.8, 0), (0.3, 0.3, 76, 0.85, 0), (0.6, 0.7, 81, 0.9, 0)], "heal"), 0, 0.5, 0, 0.5)
    for i, note in enumerate((74, 79, 81, 86)):
        s.put(bell(note, 1.0), 0.15 + 0.17 * i, 0.3, -0.4 + 0.27 * i, 0.5)


def se_fight_magic_revive(s):
    for i, note in enumerate((62, 66, 69, 74, 78, 81, 86)):
        s.put(pluck("zheng", note, 0.9), i * 0.055, 0.42, -0.5 + i * 0.16, 0.4)
    s.put(bell(86, 1.2), 0.42, 0.4, 0, 0.5)
    s.put(gust(0.8, 1500, 5000, 0.5, 0.6), 0.05, 0.16, 0, 0.4)


def se_fight_magic_dance(s):
    for at, note in ((0, 74), (0.14, 76), (0.28, 79), (0.42, 76), (0.56, 81), (0.84, 79), (0.98, 81), (1.12, 86)):
        s.put(pluck("pipa", note, 0.9), at, 0.45, 0.2, 0.3)
    for at in (0, 0.28, 0.56, 0.84, 1.12):
        s.put(bell(93, 0.25), at, 0.16, -0.4, 0.3)
        s.put(drum(170.0, 0.6, 0.15), at, 0.4, 0, 0.2)


def se_fight_magic_drum(s):
    for at, force in ((0, 0.7), (0.16, 0.8), (0.32, 1.0), (0.56, 0.8), (0.68, 0.9), (0.8, 1.3)):
        s.put(drum(64.0, force), at, 0.55 + 0.4 * (force - 0.7), 0, 0.35)


# name, seconds, loudness of its loudest moment in LUFS
EFFECTS = [
    (click_btn, 0.28, -24), (se_ui_level_up, 2.6, -17), (se_open_door, 5.5, -17), (choujiang_deng, 1.2, -18),
    (se_fight_attack, 0.6, -18), (se_fight_attack_blood, 0.6, -18), (se_fight_attack_hit, 0.9, -18),
    (se_fight_attack_hit2, 1.0, -18), (se_fight_stunt, 2.2, -17), (se_fight_magic_thunder, 2.4, -17),
    (se_fight_magic_fire, 1.8, -17), (se_fight_magic_stone, 1.7, -17), (se_fight_magic_water, 2.0, -17),
    (se_fight_magic_heal, 2.4, -17), (se_fight_magic_revive, 2.2, -17), (se_fight_magic_dance, 2.0, -17),
    (se_fight_magic_drum, 1.8, -17),
]


def stage(length):
    return Stage(length, 1.2)
