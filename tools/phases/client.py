"""One run of the game, from its start to its judgement."""

import time
from pathlib import Path

from . import judge
from .processes import read, read_lines
from .table import Phase


class Client:
    def __init__(self, phase: Phase, process, log: Path):
        self.phase = phase
        self.process = process
        self.log = log
        self.deadline = time.monotonic() + phase.limit

    def logged(self, text: str) -> bool:
        return text in read(self.log)

    def lines(self) -> list[str]:
        return judge.without_reports(read_lines(self.log))

    def is_complete(self) -> bool:
        """It never quits by itself, and its log holds all that it should."""
        return not self.phase.quits and not judge.shortfall(self.phase, self.lines())

    def is_over(self) -> bool:
        return self.process.poll() is not None or time.monotonic() > self.deadline or self.is_complete()

    def fault(self) -> str | None:
        """Why it did not pass. Asked while it runs, it is late unless it is complete."""
        status = self.process.poll()
        if status:
            return f"the client ended with status {status}"
        if status is None and not self.is_complete():
            return judge.trouble(self.phase, self.lines()) or f"not over after {self.phase.limit:g} s"
        return judge.fault(self.phase, self.lines())
