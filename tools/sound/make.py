"""Plays and records the game's sounds into data/sounds. Called by make.sh: make.py OUTPUT-FOLDER [NAME ...]"""
import multiprocessing
import os
import subprocess
import sys
import wave

import numpy as np

import effects
import instruments
import music

MUSIC_LOUDNESS = -19  # LUFS, the same for every piece


def record(job):
    name, folder, keep = job
    piece = next((p for p in music.PIECES if p.__name__ == name), None)
    if piece:
        stereo = piece().stage.listen()
        target, rate, gate = MUSIC_LOUDNESS, "112", True
    else:
        draw, length, target = next(e for e in effects.EFFECTS if e[0].__name__ == name)
        stage = effects.stage(length)
        draw(stage)
        stereo, rate, gate = stage.listen(), "96", False
    for _ in range(3):  # the limiter takes a little loudness; give it back
        stereo = instruments.limit(stereo * 10 ** ((target - instruments.loudness(stereo, gate)) / 20))
    plain = f"{folder}/{name}.wav"
    with wave.open(plain, "wb") as out:
        out.setnchannels(2)
        out.setsampwidth(2)
        out.setframerate(instruments.RATE)
        out.writeframes((stereo.T * 32767).round().astype("<i2").tobytes())
    subprocess.run(["lame", "--quiet", "-q", "2", "-m", "j", "--cbr", "-b", rate, plain, f"{folder}/{name}.mp3"],
                   check=True)
    if not keep:
        os.remove(plain)
    return (f"{name:24} {stereo.shape[1] / instruments.RATE:5.1f} s  {instruments.loudness(stereo, gate):6.1f} LUFS  "
            f"peak {20 * np.log10(np.abs(stereo).max()):5.1f} dB  {os.path.getsize(f'{folder}/{name}.mp3') / 1e3:6.0f} kB")


def main(folder, *names):
    everything = [p.__name__ for p in music.PIECES] + [e[0].__name__ for e in effects.EFFECTS]
    jobs = [(name, folder, "KEEP_WAV" in os.environ) for name in names or everything]
    with multiprocessing.Pool(min(4, len(jobs))) as pool:
        for line in pool.imap(record, jobs, 1):
            print(line, flush=True)


if __name__ == "__main__":
    main(*sys.argv[1:])
