"""Whether the sound of a film is heard, and lasts as long as its pictures."""

import wave
from array import array
from pathlib import Path

LEAST_LEVEL = 100  # of 32767
# A frame of the game takes its time at either end of the film.
TOLERANCE_SECONDS = 2


def fault(sound: Path, film_seconds: float) -> str | None:
    with wave.open(str(sound)) as file:
        seconds = file.getnframes() / file.getframerate()
        samples = array("h", file.readframes(file.getnframes()))
    if max(samples, default=0) < LEAST_LEVEL:
        return f"{sound.name} is silent"
    if abs(seconds - film_seconds) > TOLERANCE_SECONDS:
        return f"{sound.name} lasts {seconds:.1f} s, and its film {film_seconds:.1f} s"
    return None
