"""Programs that a chain starts, and waiting for them."""

import os
import subprocess
import time
from contextlib import contextmanager
from pathlib import Path
from threading import Event

POLL_SECONDS = 0.05
DISPLAY_SIZE = "2560x1440x24"
DISPLAY_START_SECONDS = 30

interrupted = Event()


class Failure(Exception):
    """Why a chain did not pass."""


def read(log: Path) -> str:
    return log.read_text(encoding="utf-8", errors="replace")


def read_lines(log: Path) -> list[str]:
    return read(log).splitlines()


def pause():
    if interrupted.wait(POLL_SECONDS):
        raise Failure("interrupted")


def wait_for(condition, seconds: float, otherwise: str):
    deadline = time.monotonic() + seconds
    while not condition():
        if time.monotonic() > deadline:
            raise Failure(otherwise)
        pause()


@contextmanager
def running(command: list, log: Path, **settings):
    """Ends the program at last, if it has not ended by itself."""
    with log.open("w") as output:
        process = subprocess.Popen(map(str, command), stdout=output, stderr=subprocess.STDOUT, **settings)
    try:
        yield process
    finally:
        process.kill()
        process.wait()


@contextmanager
def hidden_display(folder: Path):
    """A display that nobody sees. Gives its name, for the variable DISPLAY."""
    number = folder / "display"
    with number.open("w") as file:
        command = ["Xvfb", "-displayfd", file.fileno(), "-screen", "0", DISPLAY_SIZE, "-nolisten", "tcp"]
        with running(command, folder / "display.log", pass_fds=[file.fileno()]):
            wait_for(lambda: read(number).endswith("\n"), DISPLAY_START_SECONDS, "no display")
            yield f":{read(number).strip()}"
