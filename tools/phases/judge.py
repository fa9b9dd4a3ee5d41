"""Whether a client's log shows that its phase passed."""

import re

from .table import Phase

TROUBLE = re.compile(
    r"^(EXCEPTION|ASSERT|ERROR): "
    r"|^WARNING: .*\b(thieu|missing)\b"
    r"|^\[(SLICETEST|AUTH_AP)\] (?!RESULT: ).*\b(FAIL|SAI|TIMEOUT|NO BUTTON)\b"
)


def trouble(phase: Phase, lines: list[str]) -> str | None:
    """The first exception, error, missing resource or failed case."""
    for line in lines:
        if TROUBLE.search(line) and not any(re.search(allowed, line) for allowed in phase.allow):
            return line
    return None


def shortfall(phase: Phase, lines: list[str]) -> str | None:
    """What the log lacks: a good last verdict, or an expected line."""
    if phase.verdict:
        verdicts = [line[line.index("RESULT: ") :] for line in lines if "RESULT: " in line]
        if not verdicts:
            return "no verdict"
        if not re.match(phase.verdict, verdicts[-1]):
            return verdicts[-1]
    remaining = iter(lines)
    for expected in phase.expect:
        if not any(re.search(expected, line) for line in remaining):
            return f"no line matches: {expected}"
    return None


def fault(phase: Phase, lines: list[str]) -> str | None:
    """Why the phase did not pass; None when it did."""
    return trouble(phase, lines) or shortfall(phase, lines)
