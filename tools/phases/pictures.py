"""Whether pictures show something, and whether a series of them moves."""

from collections.abc import Sequence
from itertools import combinations, groupby
from pathlib import Path

from PIL import Image

# Small enough for noise to vanish, large enough for a figure of the game to leave a mark.
THUMBNAIL = (64, 36)
# Left, top, right and bottom, as shares of the picture. The banner of the test mode is below.
ABOVE_BANNER = (0, 0, 1, 11 / 12)
LEAST_DIFFERENCE = 8  # of 255
LEAST_SHARE = 0.01  # of the picture, for a thing that moves
LEAST_SHOWN = 0.025  # for one that is there or not; two films of a living hero differ by less


def thumbnail(picture: Path, area: Sequence[float]) -> bytes:
    """That area in grey. Raises OSError for a picture that cannot be decoded."""
    with Image.open(picture) as image:
        box = [share * side for share, side in zip(area, image.size * 2)]
        return image.convert("L").resize(THUMBNAIL, Image.Resampling.BOX, box).tobytes()


def is_blank(small: bytes) -> bool:
    return max(small) - min(small) < LEAST_DIFFERENCE


def differ(one: bytes, other: bytes) -> bool:
    return any(abs(a - b) >= LEAST_DIFFERENCE for a, b in zip(one, other))


def moved(one: bytes, other: bytes) -> bool:
    """More than a clock has changed."""
    changed = sum(abs(a - b) >= LEAST_DIFFERENCE for a, b in zip(one, other))
    return changed >= LEAST_SHARE * len(one)


def still_series(pictures: list[Path], thumbnails: list[bytes]) -> Path | None:
    """The first picture of a folder in which none after it has moved."""
    for _, series in groupby(zip(pictures, thumbnails), key=lambda pair: pair[0].parent):
        (first, start), *others = series
        if not any(moved(start, other) for _, other in others):
            return first
    return None


def changed_share(one: Path, other: Path) -> float:
    """How much of the picture has clearly another colour."""
    cells = []
    for picture in (one, other):
        with Image.open(picture) as image:
            cells.append(image.convert("RGB").resize(THUMBNAIL, Image.Resampling.BOX).getdata())
    changed = [any(abs(a - b) >= LEAST_DIFFERENCE for a, b in zip(*pair)) for pair in zip(*cells)]
    return sum(changed) / len(changed)


def show_more(pictures: list[Path], without: Path) -> bool:
    """Whether some picture differs from that of the same name in the other folder."""
    pairs = [(picture, without / picture.name) for picture in pictures if (without / picture.name).exists()]
    return any(changed_share(*pair) >= LEAST_SHOWN for pair in pairs)


def fault(pictures: list[Path], moves: bool = False, distinct: bool = False,
          area: Sequence[float] = ABOVE_BANNER) -> str | None:
    """The first that is broken or blank; or that the series of a folder is still, or a thing is shown twice."""
    thumbnails = []
    for picture in pictures:
        try:
            thumbnails.append(thumbnail(picture, area))
        except OSError as error:
            return f"{picture.name} cannot be decoded: {error}"
        if is_blank(thumbnails[-1]):
            return f"{picture.name} is blank"
    if moves and (still := still_series(pictures, thumbnails)):
        return f"{still.parent.name}/{still.name} and those after it are alike"
    if distinct:
        for (one, first), (other, second) in combinations(zip(pictures, thumbnails), 2):
            if not differ(first, second):
                return f"{one.name} and {other.name} are alike"
    return None
