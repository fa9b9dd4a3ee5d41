"""Plays a chain of phases against a server of its own."""

import json
import shlex
import shutil
import socket
import subprocess
import time
from contextlib import ExitStack, contextmanager
from pathlib import Path
from threading import Event

from . import content, judge
from .table import Phase

POLL_SECONDS = 0.05
SERVER_START_SECONDS = 120
# The preference in which test device 01 keeps its sign-in token.
TOKEN_KEY = "zarntest_01_password"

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
def running(command: list, log: Path):
    with log.open("w") as output:
        process = subprocess.Popen(map(str, command), stdout=output, stderr=subprocess.STDOUT)
    try:
        yield process
    finally:
        process.kill()
        process.wait()


@contextmanager
def reserved_port():
    """Bound but not listening: the server can take it, and no one else does during a restart."""
    with socket.socket() as holder:
        holder.setsockopt(socket.SOL_SOCKET, socket.SO_REUSEADDR, 1)
        holder.bind(("127.0.0.1", 0))
        yield holder.getsockname()[1]


class Chain:
    def __init__(self, phases: list[Phase], programs: Path, folder: Path):
        self.phases = phases
        self.programs = programs
        self.folder = folder
        self.data = folder / "data"
        self.rate = min(phase.rate for phase in phases)
        self.seeds = [seed for phase in phases for seed in phase.seeds]
        self.server_lifetime = ExitStack()
        self.server_logs = []

    def play(self):
        """Raises Failure unless every phase passes."""
        shutil.rmtree(self.folder, ignore_errors=True)
        self.data.mkdir(parents=True)
        with reserved_port() as self.port, self.server_lifetime:
            self.start_server()
            if self.seeds:
                self.hand_over_token()
            for phase in self.phases:
                if fault := self.play_phase(phase) or self.missing_content(phase):
                    raise Failure(fault if phase is self.phases[-1] else f"{phase.name}: {fault}")
        for log in self.server_logs:
            if line := judge.trouble(self.phases[-1], read_lines(log)):
                raise Failure(f"{log.name}: {line}")

    def start_server(self):
        """Kills the one that is running, if there is one."""
        self.server_lifetime.close()
        command = [self.programs / "keepwright-server", "--db", self.data / "server.db"]
        command += ["--port", self.port, "--clock-rate", self.rate]
        for seed in [*self.seeds, "signed_in"] if self.seeds else []:
            command += ["--seed", seed]
        log = self.folder / f"server{len(self.server_logs) or ''}.log"
        self.server_logs.append(log)
        self.server = self.server_lifetime.enter_context(running(command, log))

        deadline = time.monotonic() + SERVER_START_SECONDS
        while not any(line.startswith("listening on") for line in read_lines(log)):
            if self.server.poll() is not None or time.monotonic() > deadline:
                raise Failure("the server did not start: " + " ".join(read_lines(log)[-1:]))
            pause()

    def hand_over_token(self):
        """The client then starts signed in to the account that the seeds have shaped."""
        preferences = self.data / "preferences.json"
        preferences.touch(mode=0o600)
        preferences.write_text(json.dumps({TOKEN_KEY: (self.data / "server.db.token").read_text()}))

    def asked_for(self, phase: Phase) -> Path:
        """Where the client lists every resource path that it asks for."""
        return self.folder / f"{phase.name}.resources"

    def missing_content(self, phase: Phase) -> str | None:
        paths = content.missing(read_lines(self.asked_for(phase)), self.programs.parent / "content")
        return f"no such content: {' '.join(paths)}" if paths else None

    def client_command(self, phase: Phase) -> list:
        fixed_step = ("--frame-step", phase.step, "-zarnsimgameclock", 1) if phase.step else ()
        return [
            self.programs / "keepwright",
            *("--headless", "--draw", "on-demand", "--clock-rate", self.rate),
            *("--data-dir", self.data, "-zarnserver", f"127.0.0.1:{self.port}"),
            *("-zarnresall", self.asked_for(phase)),
            *fixed_step,
            *shlex.split(phase.options),
            *("-zarnlang", "vi"),  # of an option that is given twice, the first counts
            *("-zarnslice", "-zarnphase", phase.phase or phase.name, "-zarnout", self.folder),
        ]

    def play_phase(self, phase: Phase) -> str | None:
        """Gives why it did not pass."""
        if phase.restart_server_first:
            self.start_server()
        log = self.folder / f"{phase.name}.log"
        deadline = time.monotonic() + phase.limit
        restart_at = phase.restart_server_at
        with running(self.client_command(phase), log) as client:
            while client.poll() is None:
                lines = read_lines(log)
                if restart_at and any(restart_at in line for line in lines):
                    restart_at = ""
                    self.start_server()
                if self.server.poll() is not None:
                    return f"the server ended with status {self.server.returncode}"
                if not phase.quits and not judge.shortfall(phase, lines):
                    return judge.trouble(phase, lines)
                if time.monotonic() > deadline:
                    return judge.trouble(phase, lines) or f"not over after {phase.limit:g} s"
                pause()
            if client.returncode != 0:
                return f"the client ended with status {client.returncode}"
        return judge.fault(phase, read_lines(log))
