"""Plays a chain of phases against a server of its own."""

import json
import os
import shlex
import shutil
import socket
import time
from contextlib import ExitStack, contextmanager
from dataclasses import dataclass
from pathlib import Path

from . import content, files, films, judge, pictures
from .client import Client
from .processes import Failure, hidden_display, pause, read_lines, running
from .table import Phase

SERVER_START_SECONDS = 120
REAL_INPUT = Path(__file__).resolve().parents[1] / "real-input"


@dataclass
class Seat:
    """Where a client plays."""

    account: str  # a seed of the server's
    device: str  # with keys of its own among the preferences
    data: Path
    phases: list[Phase]

    def seeds(self) -> list[str]:
        """Those that shape the account, if any, and let the client sign in to it."""
        seeds = [f"{self.account}:{seed}" for phase in self.phases for seed in phase.seeds]
        return [*seeds, f"{self.account}:signed_in"] if seeds else []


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
        partners = [phase.partner for phase in phases if phase.partner]
        self.player = Seat("player", "01", self.data, phases)
        self.partner = Seat("partner", "02", folder / "data_partner", partners)
        self.rate = min(phase.rate for phase in phases)
        self.server_lifetime = ExitStack()
        self.server_logs = []

    def play(self):
        """Raises Failure unless every phase passes."""
        shutil.rmtree(self.folder, ignore_errors=True)
        self.data.mkdir(parents=True)
        with reserved_port() as self.port, self.server_lifetime:
            self.start_server()
            for seat in (self.player, self.partner):
                if seat.seeds():
                    self.hand_over_token(seat)
            for phase in self.phases:
                began = time.time()
                if fault := self.play_phase(phase) or self.fault_of_results(phase, began):
                    raise Failure(fault if phase is self.phases[-1] else f"{phase.name}: {fault}")
        for log in self.server_logs:
            if line := judge.trouble(self.phases[-1], read_lines(log)):
                raise Failure(f"{log.name}: {line}")

    def start_server(self):
        """Kills the one that is running, if there is one."""
        self.server_lifetime.close()
        command = [self.programs / "keepwright-server", "--db", self.data / "server.db"]
        command += ["--port", self.port, "--clock-rate", self.rate]
        quiet = [] if any(phase.lively for phase in self.phases) else ["quiet"]
        for seed in [*quiet, *self.player.seeds(), *self.partner.seeds()]:
            command += ["--seed", seed]
        log = self.folder / f"server{len(self.server_logs) or ''}.log"
        self.server_logs.append(log)
        self.server = self.server_lifetime.enter_context(running(command, log))

        deadline = time.monotonic() + SERVER_START_SECONDS
        while not any(line.startswith("listening on") for line in read_lines(log)):
            if self.server.poll() is not None or time.monotonic() > deadline:
                raise Failure("the server did not start: " + " ".join(read_lines(log)[-1:]))
            pause()

    def hand_over_token(self, seat: Seat):
        """The client then starts signed in to the account that the seeds have shaped."""
        seat.data.mkdir(exist_ok=True)
        preferences = seat.data / "preferences.json"
        preferences.touch(mode=0o600)
        token = (self.data / f"server.db.{seat.account}.token").read_text()
        preferences.write_text(json.dumps({f"zarntest_{seat.device}_password": token}))

    def log_of(self, phase: Phase) -> Path:
        return self.folder / f"{phase.name}.log"

    def asked_for(self, phase: Phase) -> Path:
        """Where the client lists every resource path that it asks for."""
        return self.folder / f"{phase.name}.resources"

    def fault_of_results(self, phase: Phase, began: float) -> str | None:
        """What the phase, or the one beside it, has left wrong."""
        for played in filter(None, (phase.partner, phase)):
            if fault := self.fault_of_files(played):
                return fault
        shots = [file for file in self.folder.glob("*.png") if file.stat().st_mtime >= began]
        faults = (pictures.fault([shot]) for shot in sorted(shots))
        return next((fault for fault in faults if fault and not judge.allows(phase, fault)), None)

    def fault_of_files(self, phase: Phase) -> str | None:
        """A file that the phase lacks, asked for in vain, or has spoilt."""
        there = self.programs.parent / "content"
        if paths := content.missing(read_lines(self.asked_for(phase)), there):
            return f"no such content: {' '.join(paths)}"
        faults = [films.fault(read_lines(self.log_of(phase)))]
        faults += [files.fault(self.folder, wanted) for wanted in phase.files]
        return next((fault for fault in faults if fault and not judge.allows(phase, fault)), None)

    def client_command(self, phase: Phase) -> list:
        seat = self.player if phase.name in [each.name for each in self.phases] else self.partner
        unseen = () if phase.window else ("--headless", "--draw", "on-demand")
        fixed_step = ("--frame-step", phase.step) if phase.step else ()
        fight_step = ("-zarnfightstep", phase.fight_step) if phase.fight_step else ()
        game_clock = ("-zarnsimgameclock", 1) if fixed_step or fight_step else ()
        name = phase.name if phase.phase is None else phase.phase
        return [
            self.programs / "keepwright",
            *(*unseen, "--clock-rate", self.rate),
            *("--data-dir", seat.data, "-zarnserver", f"127.0.0.1:{self.port}"),
            *("-zarnresall", self.asked_for(phase)),
            *(*fixed_step, *fight_step, *game_clock),
            *(word.replace("{folder}", str(self.folder)) for word in shlex.split(phase.options)),
            # Of an option that is given twice, the first counts.
            *("-zarnlang", "vi", "-zarndevice", seat.device, "-zarnweather", "clear"),
            *("-zarnslice", "-zarnout", self.folder),
            *(("-zarnphase", name) if name else ()),
        ]

    @contextmanager
    def client(self, phase: Phase):
        log = self.log_of(phase)
        with ExitStack() as resources:
            environment = os.environ | phase.environment
            if phase.window:
                environment["DISPLAY"] = resources.enter_context(hidden_display(self.folder))
                hands = running([REAL_INPUT, self.folder], self.folder / "real-input.log", env=environment)
                resources.enter_context(hands)
            process = running(self.client_command(phase), log, env=environment)
            yield Client(phase, resources.enter_context(process), log)

    def watch(self, until):
        while not until():
            if self.server.poll() is not None:
                raise Failure(f"the server ended with status {self.server.returncode}")
            pause()

    def play_phase(self, phase: Phase) -> str | None:
        """Gives why it, or the phase beside it, did not pass."""
        if phase.restart_server_first:
            self.start_server()
        clients = []
        with ExitStack() as lifetimes:

            def start(played: Phase, until_logged: str):
                client = lifetimes.enter_context(self.client(played))
                clients.append(client)
                self.watch(lambda: client.logged(until_logged) or client.is_over())
                if not client.logged(until_logged):
                    raise Failure(client.fault() or f"{played.name} does not log: {until_logged}")

            if phase.partner:
                start(phase.partner, until_logged=phase.start_at)
            start(phase, until_logged=phase.restart_server_at)
            if phase.restart_server_at:
                self.start_server()
            self.watch(lambda: all(client.is_over() for client in clients))
            return next(filter(None, (client.fault() for client in clients)), None)
