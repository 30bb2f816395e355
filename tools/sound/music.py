"""The game's music, written down as numbers of the scale: 1 2 3 5 6 are the five tones.

  5'  an octave higher     5,  an octave lower      0  silence      -  the last tone lasts one more beat
  5_  half a beat          5=  a quarter            5. one and a half      ^5  with a quick tone before it
  |   ends a bar; a bar with a wrong length stops the program
"""
import re

from instruments import Stage, bell, chance, drum, gong, pluck, wind, wood

TONES = {1: 0, 2: 2, 3: 4, 5: 7, 6: 9}
CHORDS = {1: "1 5 1' 3' 5'", 2: "2 6 2' 5' 6'", 3: "3 6 3' 6' 1''", 5: "5 2' 5' 2'' 5''", 6: "6 3' 6' 1'' 3''"}


def tone(text):
    number = int(text[0])
    return TONES[number] + 12 * (text.count("'") - text.count(","))


class Piece:
    def __init__(self, name, key, speed, bars, beats=4, hall=1.9, rest=2.0):
        """key: the MIDI note of tone 1; speed: beats a minute; rest: seconds of ringing out after the last bar."""
        self.name, self.key, self.beats, self.beat = name, key, beats, 60 / speed
        self.bars = bars
        self.stage = Stage(bars * beats * self.beat + rest, hall)
        self.luck = chance(name)

    def time(self, bar, beat=0.0):
        return (bar * self.beats + beat) * self.beat

    def notes(self, text):
        """(beat, length, tone, grace) for every tone of a melody."""
        found, at, bar = [], 0.0, 0.0
        for word in text.replace("|", " | ").split():
            if word == "|":
                if abs(at - bar - self.beats) > 1e-6:
                    raise ValueError(f"{self.name}: a bar of {at - bar} beats in '{text.strip()[:60]}' at beat {bar}")
                bar = at
            elif word == "-":
                at += 1
                if found and found[-1][2] is not None:
                    found[-1][1] += 1
            else:
                grace, number, length = re.fullmatch(r"(\^?)(\d[',]*)([_=.]*)", word).groups()
                size = 0.5 ** length.count("_") * 0.25 ** length.count("=") * 1.5 ** length.count(".")
                found.append([at, size, None if number[0] == "0" else tone(number), 2 if grace else 0])
                at += size
        return [tuple(note) for note in found if note[2] is not None]

    def string(self, kind, text, bar=0, up=0, gain=0.5, side=0.0, far=0.3, roll=False):
        """A melody on strings; roll lets long tones tremble under five fingers."""
        for at, size, step, grace in self.notes(text):
            accent = 1.0 if at % 2 == 0 else 0.86
            when = self.time(bar, at) + self.luck.normal(0, 0.004)
            note = self.key + step + 12 * up
            if roll and size >= 1.5:
                for i in range(int(size * self.beat * 0.92 * 11)):
                    swell = 0.55 + 0.3 * abs(i / (size * self.beat * 11) - 0.4)
                    self.stage.put(pluck(kind, note, 0.8), when + i / 11 + self.luck.normal(0, 0.003),
                                   gain * swell * self.luck.uniform(0.85, 1), side, far)
            else:
                self.stage.put(pluck(kind, note, 1.0 if accent == 1 else 0.8, -2.0 if grace else 0.0), when,
                               gain * accent * self.luck.uniform(0.92, 1), side, far)

    def wind(self, kind, text, bar=0, up=0, gain=0.4, side=0.0, far=0.45):
        """A melody in breaths: a silence or four bars end a breath."""
        breath = []
        notes = self.notes(text)
        for i, (at, size, step, grace) in enumerate(notes):
            breath.append((at * self.beat, size * self.beat * 0.97, self.key + step + 12 * up,
                           0.95 if at % self.beats == 0 else 0.82, grace))
            if i + 1 == len(notes) or notes[i + 1][0] > at + size + 0.01 or len(breath) > 24:
                start = breath[0][0]
                sound = wind(kind, [(a - start, *rest) for a, *rest in breath], (self.name, bar, i))
                self.stage.put(sound, self.time(bar) + start, gain, side, far)
                breath = []

    def broken(self, kind, roots, pattern, bar=0, up=-1, gain=0.3, side=-0.3, far=0.3):
        """Broken chords, one root a bar; the pattern names chord tones 0 to 4, half a beat each."""
        for i, root in enumerate(roots.split()):
            steps = [tone(word) for word in CHORDS[int(root)].split()]
            for n, word in enumerate(pattern.split()):
                if word != ".":
                    self.stage.put(pluck(kind, self.key + steps[int(word)] + 12 * up, 0.8),
                                   self.time(bar + i, n / 2) + self.luck.normal(0, 0.005),
                                   0.68 * gain * (1 if n == 0 else 0.72) * self.luck.uniform(0.85, 1), side, far)

    def breath(self, roots, bar=0, up=-1, gain=0.06):
        """A quiet ground of open fifths on the mouth organ."""
        for i, root in enumerate(roots.split()):
            if root != "0":
                for step, side in ((tone(root), -0.5), (tone(CHORDS[int(root)].split()[1]), 0.5)):
                    self.stage.put(wind("sheng", [(0, self.time(1) * 1.02, self.key + step + 12 * up, 0.8, 0)], (root, side)),
                                   self.time(bar + i), gain, side, 0.5)

    def beat_on(self, sound, pattern, bar=0, times=1, gain=0.5, side=0.0, far=0.3):
        """A rhythm, half a beat a sign: X strong, x weak, . nothing."""
        signs = pattern.replace(" ", "")
        for again in range(times):
            for n, sign in enumerate(signs):
                if sign != ".":
                    at = self.time(bar, n / 2 + again * len(signs) / 2) + self.luck.normal(0, 0.003)
                    self.stage.put(sound, at, gain * (1 if sign == "X" else 0.55) * self.luck.uniform(0.9, 1), side, far)

    def ring(self, text, bar=0, up=1, gain=0.12, side=0.4):
        for at, size, step, _ in self.notes(text):
            self.stage.put(bell(self.key + step + 12 * up), self.time(bar, at), gain, side, 0.6)


def bgm_login():
    """Dawn before the gates: slow, wide, a little grave."""
    p = Piece("login", 65, 62, 22, hall=2.6, rest=3)
    first = """6, - 1 2 | 3 - - 2_ 1_ | 2 - 5 3 | 2 - - 0 |
               3 - 5 6 | 1' 6 5 - | 3 5_ 3_ 2 1_ 2_ | 6, - - 0 |"""
    second = """6 - 1' 2' | ^3' - 2'_ 1'_ 6 | 5 6_ 1'_ 6 5 | 3 - - 0 |
                6 - 1' 2' | 1'_ 6_ 5 3 5 | 2 3_ 5_ 3_ 2_ 1 | 6, - - 0 |"""
    p.stage.put(gong(), 0, 0.35, 0, 0.6)
    p.string("qin", "6,, - 3, - | 6, 1_ 2_ 3 - |", 0, 0, 0.5)
    p.wind("xiao", first, 2, 0, 0.42)
    p.broken("qin", "6 6 2 5 6 1 3 6", "0 . 1 . 2 . 3 .", 2, -2, 0.42)
    p.breath("6 6 2 5 6 1 3 6", 2, -1)
    p.wind("xiao", second, 10, 0, 0.42)
    p.broken("zheng", "6 3 5 3 6 1 2 6", "0 1 2 3 4 3 2 1", 10, -1, 0.24, 0.35)
    p.broken("qin", "6 3 5 3 6 1 2 6", "0 . . . 1 . . .", 10, -2, 0.4)
    p.breath("6 3 5 3 6 1 2 6", 10, -1)
    p.beat_on(drum(), "X... ..x. X... ...." * 4, 10, 1, 0.32, 0, 0.5)
    p.string("qin", "3 - 5 6 | 1' 6 5 - | 3 2 1 - | 6, - - - |", 18, 0, 0.46)
    p.broken("qin", "6 1 3 6", "0 . . . 1 . . .", 18, -2, 0.38)
    p.ring("0 - 6 - | 0 - 5 - | 0 - 3 - | 6 - - - |", 18)
    p.stage.put(gong(), p.time(21), 0.22, 0, 0.7)
    return p


def bgm_login2():
    """The banners go up: the lute leads, drums follow."""
    p = Piece("login2", 62, 92, 30, rest=2.5)
    first = """6 6_ 5_ 6 1' | 2' - 1'_ 6_ 5 | 6 - 3 5 | 6 - - 0 |
               1' 1'_ 6_ 1' 2' | 3' - 2'_ 1'_ 6 | 5 6_ 5_ 3 5 | 6 - - 0 |"""
    second = """3' - 3'_ 2'_ 1' | 2' - 6 - | 1' - 1'_ 6_ 5 | 6 - - 0 |
                5 - 5_ 6_ 1' | 2'_ 1'_ 6_ 5_ 3 - | 2 3_ 5_ 6 5 | 6 - - 0 |"""
    p.beat_on(drum(), "X..x X... X..x X.x.", 0, 1, 0.5, 0, 0.4)
    p.broken("zheng", "6 6", "0 1 2 1 3 1 2 1", 0, -1, 0.3)
    p.string("pipa", first, 2, 0, 0.6, 0.1, 0.3, roll=True)
    p.string("pipa", first, 18, 0, 0.36, 0.3, 0.3, roll=True)
    p.wind("dizi", second, 10, 0, 0.3, -0.1)
    p.wind("dizi", first, 18, 0, 0.26, -0.2)
    for bar, roots in ((2, "6 2 6 6 1 3 5 6"), (10, "3 2 1 6 5 3 2 6"), (18, "6 2 6 6 1 3 5 6")):
        p.broken("zheng", roots, "0 1 2 1 3 1 2 1", bar, -1, 0.26, -0.35)
        p.broken("qin", roots, "0 . . . 0 . . .", bar, -2, 0.4, 0)
        p.breath(roots, bar, -1, 0.05)
        p.beat_on(drum(), "X... x... X..x x...", bar, 4, 0.36, 0, 0.4)
    p.beat_on(wood(700), "..x. ..x.", 18, 8, 0.1, 0.5)
    p.string("pipa", "6 1' 2' 3' | 2' 1' 6 - | 5 3 5 - | 6 - - - |", 26, 0, 0.42, 0, 0.35, roll=True)
    p.broken("qin", "6 2 5 6", "0 . 1 . 2 . . .", 26, -2, 0.4)
    p.beat_on(drum(), "X... X... X... X... X.x. X.x. X... ....", 26, 1, 0.4, 0, 0.45)
    return p


def bgm_city():
    """A market morning in the castle: light hands on the zither, a flute above the roofs."""
    p = Piece("city", 67, 84, 34, rest=2.5)
    first = """3 5_ 6_ 1' 6_ 5_ | 3 - 5 - | 6_ 5_ 3_ 2_ 1 2_ 3_ | 2 - - 0 |
               3 5_ 6_ 1' 6_ 5_ | 6 - 1' 2'_ 1'_ | 6_ 5_ 3_ 5_ 2 3_ 2_ | 1 - - 0 |"""
    second = """1'. 2'_ 3' 2'_ 1'_ | 6 - 5 - | 6 1'_ 6_ 5 3 | 5 - - 0 |
                1'. 2'_ ^3' 5'_ 3'_ | 2' - 1' 6 | 5_ 6_ 1'_ 6_ 5 3_ 2_ | 1 - - 0 |"""
    low = """6, 1 2 3 | 2. 1_ 6, - | 1 2_ 3_ 5 3 | 2 - - 0 |
             3 5 6. 5_ | 3 - 2_ 3_ 5 | 3_ 2_ 1_ 2_ 3 2 | 1 - - 0 |"""
    p.broken("zheng", "1 5", "0 1 2 3 4 3 2 1", 0, -1, 0.3)
    p.wind("dizi", first, 2, 0, 0.26)
    p.string("zheng", low, 10, 0, 0.44, 0.15)
    p.ring("0 - - - | 6 - - - | 0 - - - | 2 - - - | 0 - - - | 3 - - - | 0 - - - | 1 - - - |", 10, 1, 0.07)
    p.wind("dizi", second, 18, 0, 0.24)
    p.string("zheng", first, 26, 0, 0.42, 0.15)
    p.wind("xiao", "1 - - - | 3 - - - | 1 - - - | 2 - - 0 | 1 - - - | 6 - - - | 5 - 2 - | 1 - - 0 |", 26, 0, 0.16, -0.3)
    for bar, roots in ((2, "1 3 6 2 1 6 2 1"), (10, "6 2 1 5 6 3 2 1"), (18, "1 6 6 5 1 2 5 1"), (26, "1 3 6 2 1 6 2 1")):
        p.broken("zheng", roots, "0 1 2 3 4 3 2 1" if bar != 10 else "0 . 1 . 2 . 1 .", bar, -1, 0.23, -0.35)
        p.broken("qin", roots, "0 . . . 1 . . .", bar, -2, 0.36, 0)
    p.beat_on(wood(760), "..x. ..x.", 2, 8, 0.06, 0.5)
    p.beat_on(drum(150, 0.5, 0.22), "X... x.x.", 18, 8, 0.12, 0.3)
    p.beat_on(wood(760), "..x. ..x.", 18, 8, 0.06, 0.5)
    return p


def bgm_city2():
    """Lanterns in the courtyard: the old zither alone with a few bells."""
    p = Piece("city2", 67, 66, 22, hall=2.3, rest=3)
    first = """5, - 1 2 | 3. 2_ 1 - | 2 3_ 2_ 1 6, | 5, - - 0 |
               1 - 2 3 | 5. 3_ 2 - | 3 2_ 1_ 6, 1 | 5, - - 0 |"""
    second = """5 - 6 5 | 3 - 2 - | 5_ 6_ 1' 6 5 | 3 - - 0 |
                2 - 3 5 | 3_ 2_ 1 6, - | 1 2_ 3_ 2 1 | 5, - - 0 |"""
    p.broken("qin", "5 1", "0 . 1 . 2 . 3 .", 0, -2, 0.42)
    p.string("qin", first, 2, 0, 0.5)
    p.wind("xiao", second, 10, 0, 0.34)
    p.ring("0 - - - | 0 - 1 - | 0 - - - | 5, - - - | 0 - - - | 0 - 2 - | 0 - - - | 5, - - - |", 2, 1, 0.09)
    p.string("zheng", "0 - - - | 0 - 5_ 6_ 2' | 0 - - - | 0 5_ 6_ 1' - | 0 - - - | 0 - 6 - | 0 - - - | 0 2_ 5_ 6 - |", 10, 0, 0.2, 0.4)
    for bar, roots in ((2, "5 1 2 5 1 2 6 5"), (10, "5 3 1 3 2 6 1 5")):
        p.broken("qin", roots, "0 . 1 . 2 . 1 .", bar, -2, 0.36)
        p.breath(roots, bar, -1, 0.045)
    p.string("qin", "5 - 6 5 | 3 - 2 - | 1 - 2 - | 5, - - - |", 18, 0, 0.44)
    p.broken("qin", "5 3 1 5", "0 . 1 . 2 . . .", 18, -2, 0.36)
    return p


def bgm_map():
    """The road between the kingdoms: hoofbeats, wind, far hills."""
    p = Piece("map", 64, 78, 28, hall=2.4, rest=2.5)
    first = """2 - 3 5 | 6 - 5_ 3_ 2 | 3 5_ 3_ 2 1 | 2 - - 0 |
               5 - 6 1' | 2' - 1'_ 6_ 5 | 6_ 5_ 3_ 5_ 2 - | 2 - - 0 |"""
    second = """2' - 2'_ 3'_ 1' | 6 - - 5 | 6_ 1'_ 6_ 5_ 3 5 | 2 - - 0 |
                5 6_ 1'_ 2' 1' | 6 5 3 - | 2 3_ 5_ 3_ 2_ 1 | 2 - - 0 |"""
    p.broken("qin", "2 2", "0 . 1 2 0 . 1 2", 0, -2, 0.42)
    p.wind("xiao", first, 2, 0, 0.4)
    p.string("zheng", second, 10, 0, 0.42, 0.2)
    p.wind("xiao", second, 18, 0, 0.36)
    for bar, roots in ((2, "2 6 1 2 5 2 3 2"), (10, "2 6 3 2 5 6 1 2"), (18, "2 6 3 2 5 6 1 2")):
        p.broken("qin", roots, "0 . 1 2 0 . 1 2", bar, -2, 0.34, -0.2)
        p.breath(roots, bar, -1, 0.05)
        p.beat_on(drum(110, 0.6, 0.25), "X.xx X.x.", bar, 8, 0.13, 0.15, 0.35)
    p.broken("zheng", "2 6 3 2 5 6 1 2", ". 1 . 3 . 2 . 4", 18, -1, 0.18, 0.4)
    p.broken("qin", "2 2", "0 . 1 . 2 . . .", 26, -2, 0.4)
    p.wind("xiao", "6 5 3 - | 2 - - - |", 26, 0, 0.3)
    return p


def bgm_fight():
    """Battle: the lute runs, the drums do not let go."""
    p = Piece("fight", 64, 132, 42, hall=1.4, rest=2)
    first = """6_ 6_ 3_ 6_ 1' 6 | 5_ 5_ 3_ 5_ 6 - | 6_ 6_ 1'_ 2'_ 3' 2' | 1'_ 6_ 5_ 3_ 6 - |"""
    second = """3' - 2'_ 1'_ 2' | 6 - - 0 | 1' - 6_ 5_ 6 | 3 - - 0 |
                2 3_ 5_ 6 5 | 6 1'_ 2'_ 3' - | 2'_ 1'_ 6_ 1'_ 5 3 | 6 - - 0 |"""
    p.beat_on(drum(), "X..x ..x. X..x x.xx", 0, 1, 0.6, 0, 0.3)
    p.broken("pipa", "6 6", "0 0 2 0 1 0 2 1", 0, -1, 0.34)
    for bar in (2, 6, 18, 22, 34):
        p.string("pipa", first, bar, 0, 0.66, 0.15, 0.22)
        roots = "6 5 6 6"
        p.broken("zheng", roots, "0 1 2 1 0 1 2 1", bar, -1, 0.22, -0.4)
        p.broken("qin", roots, "0 . 0 . 0 . 0 .", bar, -2, 0.38, 0)
    for bar in (10, 26):
        p.wind("dizi", second, bar, 0, 0.3, -0.1, 0.35)
        roots = "3 6 1 3 2 6 5 6"
        p.broken("pipa", roots, "0 0 2 0 1 0 2 1", bar, -1, 0.28, 0.35)
        p.broken("qin", roots, "0 . 0 . 0 . 0 .", bar, -2, 0.38, 0)
    p.beat_on(drum(), "X..x ..x. X..x x.x.", 2, 18, 0.55, 0, 0.3)
    p.beat_on(drum(150, 0.8, 0.2), "..x. ..xx", 10, 26, 0.16, 0.4, 0.3)
    p.string("pipa", "6_ 1'_ 2'_ 3'_ 2' 1' | 6_ 5_ 3_ 5_ 6 - | 3' 2' 1' 5 | 6 - - - |", 38, 0, 0.46, 0.1, 0.25)
    p.broken("qin", "6 5 1 6", "0 . 0 . 0 . 0 .", 38, -2, 0.4)
    p.beat_on(drum(), "X.x. X.x. X.x. X.xx X.X. X.X. X... ....", 38, 1, 0.44, 0, 0.35)
    return p


def bgm_war():
    """The kingdoms march: great drums, horns in the valley."""
    p = Piece("war", 62, 90, 30, hall=2.2, rest=3)
    first = """6, - - 3, | 6, - 1 2 | 3 - 2 1 | 6, - - 0 |
               6, - - 3 | 5 - 3 2 | 1 2 3 1 | 6, - - 0 |"""
    second = """6 - 5 3 | 5 - 3 2 | 3 5 6 5 | 3 - - 0 |
                6 - 1' 6 | 5 - 3 - | 2 3 2 1 | 6, - - 0 |"""
    p.stage.put(gong(), 0, 0.4, 0, 0.6)
    p.beat_on(drum(), "X... ..xx X... ..xx", 0, 1, 0.6, 0, 0.45)
    p.wind("horn", first, 2, 0, 0.2, -0.1, 0.55)
    p.wind("horn", second, 10, 0, 0.15, -0.1, 0.55)
    p.wind("horn", second, 18, -1, 0.15, 0.2, 0.55)
    p.wind("dizi", second, 18, 0, 0.22, -0.25, 0.45)
    for bar, roots in ((2, "6 6 3 6 6 5 1 6"), (10, "6 5 3 3 6 5 2 6"), (18, "6 5 3 3 6 5 2 6")):
        p.broken("pipa", roots, "0 . 0 0 1 . 0 0", bar, -1, 0.26, 0.3)
        p.broken("qin", roots, "0 . . . 0 . 1 .", bar, -2, 0.44, 0)
        p.breath(roots, bar, -1, 0.05)
        p.beat_on(drum(), "X..x X.xx X..x X...", bar, 4, 0.46, 0, 0.4)
    p.beat_on(drum(140, 0.8, 0.2), "x.xx x.x.", 18, 8, 0.14, -0.4, 0.35)
    p.wind("horn", "6, - 1 2 | 3 - 5 3 | 2 - 1 - | 6, - - - |", 26, 0, 0.17, 0, 0.55)
    p.broken("qin", "6 3 2 6", "0 . . . 1 . . .", 26, -2, 0.44)
    p.beat_on(drum(), "X... X... X... X... X.x. X.xx X... ....", 26, 1, 0.46, 0, 0.45)
    p.stage.put(gong(), p.time(29), 0.3, 0, 0.7)
    return p


def bgm_win():
    """Victory: a call, then the feast."""
    p = Piece("win", 62, 108, 27, rest=3.5)
    p.wind("horn", "1_ 1_ 5 5 0 | 1'_ 1'_ 1' - 0 |", 0, 0, 0.22, 0, 0.5)
    p.beat_on(drum(), "xxX. X... xxX. x.xx", 0, 1, 0.5, 0, 0.4)
    first = """1' 1'_ 6_ 5 3 | 5 6_ 5_ 3 - | 2 3_ 5_ 6 1' | 5 - - 0 |
               1' 1'_ 2'_ 3' 1' | 2' 1'_ 6_ 5 - | 6 5_ 3_ 2 5 | 1 - - 0 |"""
    second = """3' - 2' 1' | 6_ 1'_ 6_ 5_ 3 - | 5 6_ 1'_ 2' 3' | 2' - - 0 |
                3' - 2' 1' | 6 1' 5 - | 6_ 5_ 6_ 1'_ 2' 2' | 1' - - 0 |"""
    p.string("pipa", first, 2, 0, 0.6, 0.1, 0.3, roll=True)
    p.wind("dizi", second, 10, 0, 0.26)
    p.wind("dizi", first, 18, 0, 0.22, -0.15)
    p.string("pipa", first, 18, 0, 0.34, 0.2, 0.3)
    for bar, roots in ((2, "1 3 2 5 1 2 5 1"), (10, "1 6 5 2 1 6 2 1"), (18, "1 3 2 5 1 2 5 1")):
        p.broken("zheng", roots, "0 1 2 3 4 3 2 1", bar, -1, 0.26, -0.35)
        p.broken("qin", roots, "0 . . . 1 . . .", bar, -2, 0.4, 0)
        p.beat_on(drum(150, 0.7, 0.22), "X..x x.x.", bar, 8, 0.2, 0.3)
        p.beat_on(wood(820), "..x. ..x.", bar, 8, 0.07, 0.5)
    p.string("zheng", "1= 2= 3= 5= 6= 1'= 2'= 3'= 5' - |", 26, 0, 0.34)
    p.ring("0 - 1' - |", 26, 0, 0.16)
    p.stage.put(gong(98), p.time(26, 2), 0.25, 0, 0.6)
    return p


def bgm_fail():
    """After the defeat: one flute, one string, a long way home."""
    p = Piece("fail", 62, 56, 13, hall=2.8, rest=4)
    line = """3 - - 2_ 1_ | 6, - - 0 | 1 - 2_ 1_ 6, | 5, - - 0 |
              6, - 1 3 | 2 - - 1 | 6,_ 1_ 6,_ 5,_ 3, - | 6, - - 0 |"""
    p.stage.put(drum(58, 0.6, 0.8), 0, 0.4, 0, 0.6)
    p.string("qin", "6,, - 3, - |", 0, 0, 0.5)
    p.wind("xiao", line, 1, 0, 0.42)
    p.broken("qin", "6 6 1 5 6 2 3 6", "0 . 1 . 2 . . .", 1, -2, 0.42)
    p.breath("6 6 1 5 6 2 3 6", 1, -1, 0.05)
    p.string("qin", "3 - - 2_ 1_ | 6, - 1 - | 2 - 1 - | 6, - - - |", 9, 0, 0.46)
    p.broken("qin", "6 6 2 6", "0 . . . 1 . . .", 9, -2, 0.4)
    p.stage.put(drum(58, 0.6, 0.8), p.time(12), 0.35, 0, 0.6)
    return p


def choujiang_bg():
    """The lottery: a fair with little bells."""
    p = Piece("lottery", 67, 112, 18, rest=1.5)
    first = """5_ 3_ 5_ 6_ 1' 5 | 3_ 2_ 3_ 5_ 2 0 | 3_ 5_ 6_ 1'_ 2' 1' | 6_ 5_ 6_ 1'_ 5 0 |
               5_ 3_ 5_ 6_ 1' 2' | 3'_ 2'_ 1'_ 6_ 5 3 | 2_ 3_ 5_ 3_ 2 5 | 1 - - 0 |"""
    p.broken("zheng", "1 5", "0 1 2 1 3 1 2 1", 0, -1, 0.3)
    p.string("zheng", first, 2, 0, 0.42, 0.1)
    p.string("pipa", first, 10, 0, 0.36, 0.1)
    p.ring("0 - 1 - | 0 - 2 - | 0 - 2 - | 0 - 5, - | 0 - 1 - | 0 - 3 - | 0 - 2 - | 1 - - - |" * 2, 2, 1, 0.08)
    p.broken("zheng", "1 2 3 5 1 6 2 1 " * 2, "0 . 2 1 0 . 2 1", 2, -1, 0.26, -0.35)
    p.beat_on(wood(820), "X.x. x.x.", 2, 16, 0.09, 0.4)
    p.beat_on(drum(170, 0.6, 0.18), "X... x...", 2, 16, 0.16, -0.3)
    return p


def choujiang_start():
    """The reels turn."""
    p = Piece("reels", 67, 150, 8, hall=1.1, rest=0.02)
    run = "1_ 3_ 5_ 1'_ 5_ 3_ 5_ 1'_ | 2_ 5_ 6_ 2'_ 6_ 5_ 6_ 2'_ | 3_ 6_ 1'_ 3'_ 1'_ 6_ 1'_ 3'_ | 5_ 1'_ 2'_ 5'_ 2'_ 1'_ 2'_ 5_ |"
    p.string("zheng", run * 2, 0, 0, 0.34, 0.1, 0.2)
    p.broken("qin", "1 2 6 5 " * 2, "0 . . . 0 . . .", 0, -2, 0.4)
    p.beat_on(wood(900), "Xxxx Xxxx", 0, 8, 0.12, 0.3, 0.15)
    return p


PIECES = [bgm_login, bgm_login2, bgm_city, bgm_city2, bgm_map, bgm_fight, bgm_war, bgm_win, bgm_fail,
          choujiang_bg, choujiang_start]
