"""Whether the content that a run asked for is there."""

import re
from pathlib import Path

OPTIONAL = Path(__file__).resolve().parents[2] / "tests/optional_content.txt"


def missing(asked_for: list[str], content: Path) -> list[str]:
    """The paths that name no file or folder of the content, and are not listed as optional."""
    there = {file.relative_to(content).with_suffix("").as_posix() for file in content.rglob("*")}
    optional = [line for line in OPTIONAL.read_text().splitlines() if line and line[0] != "#"]
    return [
        path
        for path in asked_for
        if path not in there and not any(re.fullmatch(pattern, path) for pattern in optional)
    ]
