"""The instruments of the game's music and effects, and the hall they sound in.

Every sound is an array of samples between -1 and 1 at RATE. Notes are MIDI numbers (60 is middle C), fractions allowed.
"""
import functools
import zlib

import numpy as np

RATE = 44100


def hz(note):
    return 440.0 * 2 ** ((note - 69) / 12)


def chance(*seed):
    """A source of random numbers that gives the same ones for the same names."""
    return np.random.default_rng(zlib.crc32(repr(seed).encode()))


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def fade(sound, start=0.002, end=0.02):
    """Softens both ends so that nothing clicks."""
    for length, part in ((start, slice(None)), (end, slice(None, None, -1))):
        n = min(int(length * RATE), len(sound))
        if n > 1:
            sound[part][:n] *= 0.5 - 0.5 * np.cos(np.pi * np.arange(n) / n)
    return sound


def blur(curve, width):
    """Smooths a curve of control values with a bell of this width."""
    reach = np.arange(-3 * width, 3 * width + 1)
    bell = np.exp(-0.5 * (reach / width) ** 2)
    padded = np.pad(curve, 3 * width, mode="edge")
    return np.convolve(padded, bell / bell.sum(), "valid")


# ---- plucked strings

# ring: seconds until a middle string has faded; point: where it is plucked; slope: how fast upper partials weaken;
# dull: frequency from which they die quickly; body: the wood's own tones (frequency, strength, width in octaves)
STRINGS = {
    "qin": dict(ring=2.6, point=0.23, slope=1.25, dull=1500, body=[(130, 0.7, 0.6), (310, 0.5, 0.5)], nail=0.02),
    "zheng": dict(ring=2.0, point=0.13, slope=1.05, dull=2600, body=[(240, 0.5, 0.6), (700, 0.35, 0.6)], nail=0.04),
    "pipa": dict(ring=0.75, point=0.09, slope=0.85, dull=3200, body=[(430, 0.7, 0.5), (1100, 0.6, 0.5)], nail=0.09),
}


@functools.lru_cache(None)
def pluck(kind, note, force=1.0, slide=0.0):
    """One string, let ring. force 0.5 .. 1.5 makes it brighter; slide starts it that many halftones off."""
    look = STRINGS[kind]
    base = hz(note)
    ring = look["ring"] * (220 / base) ** 0.35
    time = seconds(ring * 3.2)
    bend = slide * np.exp(-(time / 0.09) ** 2) + 0.12 * force * np.exp(-time / 0.03)
    turns = np.cumsum(base * 2 ** (bend / 12)) / RATE
    sound = np.zeros(len(time))
    for n in range(1, 40):
        tone = base * n * np.sqrt(1 + 0.00008 * n * n)
        if tone > 9000:
            break
        power = abs(np.sin(np.pi * n * look["point"])) / n ** (look["slope"] / force ** 0.35)
        power *= 1 + sum(up * np.exp(-(np.log2(tone / at) / wide) ** 2) for at, up, wide in look["body"])
        life = ring / (1 + (tone / look["dull"]) ** 1.5)
        last = min(len(time), int(life * 9 * RATE))
        t = time[:last]
        shape = 0.8 * np.exp(-t / (life * 0.45)) + 0.2 * np.exp(-t / (life * 1.3))
        sound[:last] += power * shape * np.sin(2 * np.pi * turns[:last] * (tone / base) + n * 0.7)
    nail = noise(0.03, lambda f, t: np.exp(-(np.log2(f / 2500) / 0.8) ** 2), kind, note)
    sound[:len(nail)] += nail * look["nail"] * np.exp(-seconds(0.03)[:len(nail)] / 0.006)
    return fade(sound / 2.2, 0.003, 0.3)


# ---- wind instruments: a whole phrase in one breath

WINDS = {
    # partials, breath noise, attack in seconds, vibrato in halftones
    "xiao": ([1, 0.16, 0.10, 0.03, 0.015], 0.020, 0.09, 0.20),
    "dizi": ([1, 0.42, 0.24, 0.12, 0.07, 0.04], 0.022, 0.05, 0.22),
    "sheng": ([1, 0.45, 0.38, 0.16, 0.12, 0.06], 0.002, 0.25, 0.03),
    "horn": ([1, 0.8, 0.62, 0.44, 0.3, 0.2, 0.13, 0.08, 0.05], 0.004, 0.09, 0.08),
}
STEP = 100  # samples between two control values


def wind(kind, notes, seed=0):
    """A phrase of notes (start, length, note, force, grace): one line that glides from tone to tone."""
    partials, breath, attack, vibrato = WINDS[kind]
    luck = chance(kind, seed, len(notes))
    end = max(start + length for start, length, *_ in notes) + 0.5
    count = int(end * RATE / STEP) + 1
    at = np.arange(count) * STEP / RATE
    pitch, loud, shake = np.full(count, float(notes[0][2])), np.zeros(count), np.zeros(count)
    for start, length, note, force, grace in notes:
        here = at >= start
        pitch[here] = note
        if grace:
            pitch[here & (at < start + 0.07)] = note + grace
        inside = here & (at < start + length)
        age = at[inside] - start
        loud[inside] = force * (1 - np.exp(-(age + 0.01) / (attack * 0.6))) * (0.82 + 0.18 * np.exp(-age / 0.8))
        shake[inside] = vibrato * np.clip((age - 0.28) / 0.5, 0, 1)
        loud[inside & (at > start + length - 0.035)] *= 0.45
    pitch = blur(pitch, 7) - 0.25 * np.exp(-np.clip(at - notes[0][0], 0, None) / 0.04)
    drift = blur(luck.normal(0, 1, count), 60)
    wave = np.sin(2 * np.pi * np.cumsum(5.0 + 2 * drift) * STEP / RATE)
    pitch = pitch + blur(shake, 12) * wave + 0.25 * drift
    loud = np.clip(blur(loud, max(3, int(attack * 90))), 0, None) * (1 + 0.5 * blur(shake, 12) * wave)

    time = np.arange(count * STEP)
    grid = np.arange(count) * STEP
    tone = np.interp(time, grid, hz(pitch))
    level = np.interp(time, grid, loud)
    turns = 2 * np.pi * np.cumsum(tone) / RATE
    sound = np.zeros(len(time))
    for n, power in enumerate(partials, 1):
        sound += power * level ** (1 + 0.22 * (n - 1)) * np.sin(n * turns)
    air = noise(len(time) / RATE, lambda f, t: np.exp(-(np.log2(f / 2200) / 1.1) ** 2), kind, seed)[:len(time)]
    sound[:len(air)] += breath * 4 * air * level[:len(air)] ** 0.7
    return fade(sound * 0.45, 0.005, 0.1)


# ---- drums, wood and metal

@functools.lru_cache(None)
def drum(base=64.0, force=1.0, ring=0.45):
    """A skin drum: 60 is the great war drum, 180 a hand drum."""
    time = seconds(ring * 5)
    drop = base * (1 + 0.45 * force * np.exp(-time / 0.028))
    turns = 2 * np.pi * np.cumsum(drop) / RATE
    sound = sum(power * np.exp(-time / (ring * life)) * np.sin(turns * ratio)
                for ratio, power, life in ((1, 1, 1), (1.59, 0.6, 0.5), (2.14, 0.42, 0.35), (2.65, 0.26, 0.25),
                                           (3.5, 0.16, 0.16)))
    skin = noise(0.08, lambda f, t: np.exp(-(np.log2(f / (base * 9)) / 1.2) ** 2), base, force)
    sound[:len(skin)] += 0.4 * force * skin * np.exp(-seconds(0.08)[:len(skin)] / 0.014)
    return fade(sound * 0.6, 0.0015, 0.1)


@functools.lru_cache(None)
def wood(base=880.0, ring=0.035):
    """A wooden clapper."""
    time = seconds(ring * 8)
    sound = np.exp(-time / ring) * np.sin(2 * np.pi * base * time)
    sound += 0.5 * np.exp(-time / (ring * 0.5)) * np.sin(2 * np.pi * base * 1.51 * time)
    return fade(sound * 0.5, 0.0015, 0.02)


@functools.lru_cache(None)
def bell(note, ring=1.6):
    """A small bronze bell of a chime."""
    time = seconds(ring * 4)
    base = hz(note)
    parts = ((0.5, 0.18, 1.2), (1, 1, 1), (2.0, 0.35, 0.6), (3.01, 0.2, 0.35), (4.17, 0.1, 0.2), (5.43, 0.06, 0.12))
    sound = sum(power * np.exp(-time / (ring * life)) * np.sin(2 * np.pi * base * ratio * time)
                for ratio, power, life in parts if base * ratio < 9000)
    return fade(sound * 0.4, 0.004, 0.2)


@functools.lru_cache(None)
def gong(base=78.0, ring=3.2):
    """A great gong, struck softly: the deep tones first, then the shimmer."""
    time = seconds(ring * 2.2)
    luck = chance("gong", base)
    sound = np.zeros(len(time))
    for n, ratio in enumerate((1, 1.5, 2.0, 2.52, 3.0, 3.63, 4.5, 5.28, 6.0, 7.1, 8.3, 9.6, 11.2, 13.1)):
        bloom = 1 - np.exp(-time / (0.004 + 0.02 * n))
        beat = 1 + 0.2 * np.sin(2 * np.pi * (0.7 + 0.3 * n) * time + luck.uniform(0, 6))
        sound += bloom * beat * np.exp(-time * (0.8 + 0.22 * n) / ring * 1.6) / (1 + 0.45 * n) * np.sin(
            2 * np.pi * base * ratio * time + luck.uniform(0, 6))
    return fade(sound * 0.35, 0.004, 0.6)


def noise(length, shape, *seed):
    """Noise whose spectrum is shape(frequencies, time): wind, fire, water, the breath of a flute."""
    luck = chance("noise", *seed)
    size, hop = 1024, 256
    count = int(length * RATE / hop) + 4
    tones = np.fft.rfftfreq(size, 1 / RATE)
    tones[0] = 1
    window = np.hanning(size + 1)[:-1]
    sound = np.zeros((count + 4) * hop)
    for i in range(count):
        now = max(0.0, (i * hop - size / 2) / RATE)
        spectrum = shape(tones, now) * np.exp(2j * np.pi * luck.random(len(tones)))
        sound[i * hop:i * hop + size] += window * np.fft.irfft(spectrum) * size ** 0.5 * 0.6
    return sound[size // 2:size // 2 + int(length * RATE)]


# ---- the hall

class Stage:
    """Places sounds in time and between left and right, and lets the hall answer."""

    def __init__(self, length, hall=1.9):
        self.dry = np.zeros((2, int((length + 8) * RATE)))
        self.far = np.zeros_like(self.dry)
        self.hall, self.length = hall, length

    def put(self, sound, at, gain=1.0, side=0.0, far=0.25):
        """side -1 is left, 1 right; far 0 stands before you, 1 at the other end of the hall."""
        start = max(0, int(at * RATE))
        sound = sound[:max(0, self.dry.shape[1] - start)]
        angle = (side + 1) * np.pi / 4
        for channel, part in enumerate((np.cos(angle), np.sin(angle))):
            self.dry[channel, start:start + len(sound)] += sound * gain * part * 1.2
            self.far[channel, start:start + len(sound)] += sound * gain * far * (0.6 + 0.4 * part)

    def listen(self):
        """The mix with the hall's answer, cut to its length with a soft end."""
        mixed = self.dry.copy()
        for channel in range(2):
            answer = echo(self.hall, channel)
            size = 1 << (self.dry.shape[1] + len(answer)).bit_length()
            wet = np.fft.irfft(np.fft.rfft(self.far[channel], size) * np.fft.rfft(answer, size))
            mixed[channel] += wet[:self.dry.shape[1]]
        mixed = mixed[:, :int(self.length * RATE)]
        # Nothing below 35 Hz: phones cannot play it and it only costs loudness.
        tones = np.fft.rfftfreq(mixed.shape[1], 1 / RATE)
        mixed = np.fft.irfft(np.fft.rfft(mixed) * (tones / 35) ** 2 / (1 + (tones / 35) ** 2), mixed.shape[1])
        return np.stack([fade(side, 0.002, min(1.5, self.length / 4)) for side in mixed])


@functools.lru_cache(None)
def echo(length, channel):
    """How the hall answers a clap: high tones die first."""
    def shape(f, t):
        return np.exp(-6.9 * t / (length / (1 + (f / 3500) ** 1.2))) * (f > 120) / (1 + (f / 5000) ** 2)
    tail = noise(length * 1.3, shape, "hall", channel)
    answer = np.concatenate([np.zeros(int(0.022 * RATE)), tail])
    for late, strength in ((0.011, 0.5), (0.017, 0.42), (0.029, 0.33), (0.041, 0.26)):
        answer[int((late + 0.0013 * channel) * RATE)] += strength * 3
    return answer / np.sqrt((answer ** 2).sum()) * 0.9


# ---- loudness

def loudness(stereo, gate=True):
    """Loudness in LUFS as broadcasters measure it; without the gate the loudest 0.4 s, for short effects."""
    tones = np.fft.rfftfreq(stereo.shape[1], 1 / RATE)
    s = 1j * tones / 1681.97
    high = 10 ** (3.99984 / 20)
    ear = (high * s * s + high ** 0.49967 * s / 0.70718 + 1) / (s * s + s / 0.70718 + 1)
    s = 1j * tones / 38.135
    ear = ear * s * s / (s * s + s / 0.50033 + 1)
    heard = np.fft.irfft(np.fft.rfft(stereo) * ear, stereo.shape[1])
    power = np.concatenate([[0], np.cumsum((heard ** 2).sum(0))])
    size, hop = int(0.4 * RATE), int(0.1 * RATE)
    if len(power) <= size:
        power = np.pad(power, (0, size + 1 - len(power)), mode="edge")
    blocks = np.array([power[i + size] - power[i] for i in range(0, len(power) - size, hop)]) / size + 1e-12

    def level(part):
        return -0.691 + 10 * np.log10(part)
    if not gate:
        return level(blocks.max())
    blocks = blocks[level(blocks) > -70]
    return level(blocks[level(blocks) > level(blocks.mean()) - 10].mean())


def limit(stereo, ceiling=0.84):
    """Turns the loudest moments down, gently and before they come, so that nothing clips."""
    hop, reach = 64, 12
    peaks = np.abs(stereo).max(0)
    peaks = np.pad(peaks, (0, -len(peaks) % hop)).reshape(-1, hop).max(1)
    needed = np.minimum(1, ceiling / np.maximum(peaks, 1e-9))
    lowest = np.lib.stride_tricks.sliding_window_view(np.pad(needed, 2 * reach, mode="edge"), 2 * reach + 1).min(1)
    calm = np.convolve(lowest, np.ones(2 * reach + 1) / (2 * reach + 1), "valid")
    gain = np.interp(np.arange(stereo.shape[1]), np.arange(len(calm)) * hop + hop / 2, calm)
    return np.clip(stereo * gain, -ceiling - 0.02, ceiling + 0.02)
