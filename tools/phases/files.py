"""Whether a run has left the files that it should."""

import re
from pathlib import Path

from . import films, pictures
from .table import Files

PICTURES = (".png", ".jpg")


def stands_still(rows: list[str], column: int) -> bool:
    """Lines that begin with # are notes."""
    cells = [row.split(",") for row in rows if not row.startswith("#")]
    return len({row[column] for row in cells if column < len(row)}) < 2


def csv_fault(file: Path, wanted: Files) -> str | None:
    header, *rows = file.read_text(encoding="utf-8").splitlines() or [""]
    if wanted.header and header != wanted.header:
        return f"{file.name} begins with: {header}"
    if len(rows) < wanted.rows:
        return f"{file.name} has {len(rows)} rows, not {wanted.rows}"
    if still := [column for column in wanted.moving if stands_still(rows, column)]:
        return f"{file.name}: columns {still} never change"
    remaining = iter(rows)
    for pattern in wanted.lines:
        if not any(re.search(pattern, row) for row in remaining):
            return f"{file.name} has no such row, or not in that place: {pattern}"
    return None


def fault(folder: Path, wanted: Files) -> str | None:
    found = sorted(folder.glob(wanted.path))
    if len(found) != wanted.count if wanted.count is not None else not found:
        return f"{len(found)} files match {wanted.path}"
    shots = [file for file in found if file.suffix in PICTURES]
    if bad := pictures.fault(shots, wanted.moves, wanted.distinct, wanted.area or pictures.ABOVE_BANNER) if shots else None:
        return bad
    clips = [file for file in found if file.suffix == ".mkv"] if wanted.moves else []
    if still := next((clip for clip in clips if not films.moves(clip)), None):
        return f"{still.name} ends as it began"
    if wanted.unlike and not pictures.show_more(shots, folder / wanted.unlike):
        return f"{wanted.path} shows no more than {wanted.unlike}"
    return next(filter(None, (csv_fault(file, wanted) for file in found if file.suffix == ".csv")), None)
