"""Whether a client's log shows that its phase passed."""

import re

from .table import Phase

TROUBLE = re.compile(
    r"^(EXCEPTION|ASSERT|ERROR): "
    r"|^WARNING: .*\b(thieu|missing)\b"
    # An effect that threw, which ends it and nothing else.
    r"|^WARNING: \[(BENCH\] seq loi|TLSKILL\])"
    r"|^\[(SLICETEST|AUTH_AP)\] (?!RESULT: ).*"
    # Failed; a wait that ended in vain; a covered button; a case that was not judged; no answer from
    # the mouse or the server; a missing button; a detour round a click that did nothing.
    r"(\b(FAIL|SAI|TIMEOUT|NO BUTTON|KHONG_DANH_GIA|KHONG CO ACK|KHONG TRA LOI|KHONG THAY NUT|FALLBACK)\b"
    r"|khong kip \(bo qua\)|\(BI CHE!\))"
)


def allows(phase: Phase, line: str) -> bool:
    return any(re.search(allowed, line) for allowed in phase.allow)


def trouble(phase: Phase, lines: list[str]) -> str | None:
    """The first exception, error, missing resource, failed case or forbidden line."""
    for line in lines:
        unwanted = TROUBLE.search(line) or any(re.search(pattern, line) for pattern in phase.forbid)
        if unwanted and not allows(phase, line):
            return line
    return None


def number_or_text(value: str) -> float | str:
    try:
        return float(value)
    except ValueError:
        return value


def unmet_relation(phase: Phase, values: dict[str, str]) -> str | None:
    """Relations are written in Python, such as `after > before`."""
    known = {name: number_or_text(value) for name, value in values.items()}
    for relation in phase.where:
        if not eval(relation, {"__builtins__": {}}, known):
            return f"not so: {relation}, with {values}"
    return None


def shortfall(phase: Phase, lines: list[str]) -> str | None:
    """What the log lacks: a good last verdict, an expected line, or a relation of their values."""
    if phase.verdict:
        verdicts = [line[line.index("RESULT: ") :] for line in lines if "RESULT: " in line]
        if not verdicts:
            return "no verdict"
        if not re.match(phase.verdict, verdicts[-1]):
            return verdicts[-1]
    remaining = iter(lines)
    values = {}
    for expected in phase.expect:
        match = next(filter(None, (re.search(expected, line) for line in remaining)), None)
        if not match:
            return f"no line matches: {expected}"
        values |= match.groupdict()
    return unmet_relation(phase, values)


def without_reports(lines: list[str]) -> list[str]:
    """Leaves out the lines that the reports of slow frames repeat, indented."""
    own = []
    in_report = False
    for line in lines:
        in_report = line.startswith("[HITCH]") or (in_report and line.startswith("    "))
        if not in_report:
            own.append(line)
    return own


def fault(phase: Phase, lines: list[str]) -> str | None:
    """Why the phase did not pass; None when it did."""
    return trouble(phase, lines) or shortfall(phase, lines)
