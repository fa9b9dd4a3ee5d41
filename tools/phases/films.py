"""Whether the films of a run are whole, and whether one moves."""

import json
import re
import subprocess
from pathlib import Path

from . import pictures, sounds

BEGIN = re.compile(r"^\[CONTENTREC\] BEGIN (?P<file>.+) \| (?P<width>\d+)x(?P<height>\d+) @(?P<fps>\d+) ")
END = re.compile(r"^\[CONTENTREC\] END (?P<file>.+) \| frames (?P<frames>\d+) .* \| dropped (?P<dropped>\d+) \|")


def output_of(*command) -> bytes:
    return subprocess.run([str(word) for word in command], stdout=subprocess.PIPE, check=True).stdout


def measure(film: str | Path) -> dict:
    """The stream's width, height and number of frames."""
    wanted = "stream=width,height,nb_read_packets"
    probe = output_of("ffprobe", "-v", "error", "-count_packets", "-show_entries", wanted, "-of", "json", film)
    return json.loads(probe)["streams"][0]


def fault(lines: list[str]) -> str | None:
    """The first film of which the log says anything else than its file does."""
    begun = {match["file"]: match for match in map(BEGIN.match, lines) if match}
    for end in filter(None, map(END.match, lines)):
        if end["dropped"] != "0":
            return f"{end['file']} lacks {end['dropped']} frames"
        try:
            film = measure(end["file"])
        except subprocess.CalledProcessError:
            return f"{end['file']} does not play"
        logged = [begun[end["file"]]["width"], begun[end["file"]]["height"], end["frames"]]
        found = [str(film[key]) for key in ("width", "height", "nb_read_packets")]
        if found != logged:
            return f"{end['file']} has width, height and frames {found}, not {logged}"
        sound = Path(end["file"]).with_suffix(".wav")
        seconds = int(end["frames"]) / int(begun[end["file"]]["fps"])
        if sound.exists() and (bad := sounds.fault(sound, seconds)):
            return bad
    return None


def moves(film: Path) -> bool:
    """Its first and its last frame differ."""
    last = int(measure(film)["nb_read_packets"]) - 1
    width, height = pictures.THUMBNAIL
    ends = f"select=eq(n\\,0)+eq(n\\,{last}),scale={width}:{height}:flags=area,format=gray"
    frames = output_of("ffmpeg", "-v", "error", "-i", film, "-vf", ends, "-vsync", "0", "-f", "rawvideo", "-")
    middle = len(frames) // 2
    return pictures.moved(frames[:middle], frames[middle:])
