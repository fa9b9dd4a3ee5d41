"""The table of phases, tests/phases/phases.toml."""

import tomllib
from dataclasses import dataclass, field
from pathlib import Path


@dataclass
class Phase:
    """One row. `expect`, `allow` and `verdict` are regular expressions."""

    name: str
    expect: list[str]  # lines that the client's log must hold, in this order
    phase: str = ""  # what the client is asked for, when that is not the row's name
    seeds: list[str] = field(default_factory=list)
    after: list[str] = field(default_factory=list)  # played first, on the same server and device
    options: str = ""
    rate: float = 4  # of the clock; a chain runs at its slowest
    step: float = 0  # seconds of game time a frame, for battles too; 0 follows the clock
    limit: float = 300  # seconds of the machine
    restart_server_first: bool = False  # between the rows of `after` and this one
    restart_server_at: str = ""  # once, when the log holds this text
    verdict: str = "RESULT: DONE"  # empty for a phase that logs none
    quits: bool = True  # when false, it is ended as soon as its log is complete
    allow: list[str] = field(default_factory=list)  # lines that only look like trouble


def load(path: Path) -> dict[str, Phase]:
    rows = tomllib.loads(path.read_text(encoding="utf-8"))
    return {name: Phase(name, **row) for name, row in rows.items()}


def chain_of(table: dict[str, Phase], name: str) -> list[Phase]:
    """The phase, preceded by all that must come before it, each once."""
    steps = [step for before in table[name].after for step in chain_of(table, before)]
    return list({step.name: step for step in [*steps, table[name]]}.values())
