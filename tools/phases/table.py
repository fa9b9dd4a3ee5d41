"""The rows of the runner, tests/phases/<family>.toml. docs/autopilot.md explains the keys."""

import tomllib
from dataclasses import dataclass, field
from pathlib import Path


@dataclass
class Files:
    """Files that a run must leave in its folder."""

    path: str  # a pattern, such as "gif/cat_*.png"
    count: int | None = None  # exactly so many; without it, at least one
    moves: bool = False  # in each folder more than a clock moves; a film ends otherwise than it begins
    distinct: bool = False  # no two of the pictures are alike
    area: list[float] = field(default_factory=list)  # where these two look: left, top, right, bottom, as shares
    unlike: str = ""  # a folder whose pictures of the same names lack what some of these show
    header: str = ""  # the first line of a CSV
    rows: int = 0  # the least number of lines below it,
    lines: list[str] = field(default_factory=list)  # patterns that some of those match, in this order,
    moving: list[int] = field(default_factory=list)  # and its columns, from 0, whose values must change


@dataclass
class Phase:
    """One row. `expect`, `forbid`, `allow` and `verdict` are regular expressions."""

    name: str
    family: str
    expect: list[str] = field(default_factory=list)  # lines that the client's log must hold, in this order
    where: list[str] = field(default_factory=list)  # relations of the values that `expect` names
    forbid: list[str] = field(default_factory=list)  # lines that it must not hold
    allow: dict[str, str] = field(default_factory=dict)  # lines that only look like trouble, and why
    files: list[Files] = field(default_factory=list)
    phase: str | None = None  # what the client is asked for: the row's name unless given; "" for no phase
    seeds: list[str] = field(default_factory=list)
    lively: bool = False  # the computer players of the market act: else only their standing offers are there
    after: list[str] = field(default_factory=list)  # played first, on the same server and device
    beside: str = ""  # a row whose client runs at the same time, with an account of its own,
    start_at: str = ""  # and the text in that client's log at which this one starts
    partner: "Phase | None" = None  # that row itself; `load` sets it
    options: str = ""  # "{folder}" stands for the folder of the run
    environment: dict[str, str] = field(default_factory=dict)
    window: bool = False  # a real one, on a display that nobody sees
    rate: float = 4  # of the clock; a chain runs at its slowest
    step: float = 0  # seconds of game time a frame, for battles too; 0 follows the clock
    fight_step: float = 0  # the same only while a fight is on show, so that menus take no longer than they must
    limit: float = 300  # seconds of the machine
    seconds: float = 25  # that it mostly takes: the longest chains are started first
    restart_server_first: bool = False  # between the rows of `after` and this one
    restart_server_at: str = ""  # once, when the log holds this text
    verdict: str = "RESULT: DONE"  # empty for a run that logs none
    quits: bool = True  # when false, it is ended as soon as its log is complete

    def __post_init__(self):
        # A copy of a row, as dataclasses.replace makes it, has them read already.
        self.files = [each if isinstance(each, Files) else Files(**each) for each in self.files]
        if not all(self.allow.values()):
            raise TypeError("a line is allowed without a reason")


class BadTable(Exception):
    """A row that cannot be read."""


def read_family(file: Path) -> dict[str, Phase]:
    """Keys above the first row hold for each: its own come instead, but lines forbidden add up."""
    table = tomllib.loads(file.read_text(encoding="utf-8"))
    shared = {key: value for key, value in table.items() if not isinstance(value, dict)}
    rows = {}
    for name, own in table.items():
        if name not in shared:
            forbid = shared.get("forbid", []) + own.get("forbid", [])
            try:
                rows[name] = Phase(name, file.stem, **{**shared, **own, "forbid": forbid})
            except TypeError as error:
                raise BadTable(f"{file.name} [{name}]: {error}") from error
    return rows


def load(folder: Path) -> dict[str, Phase]:
    rows = {}
    for file in sorted(folder.glob("*.toml")):
        family = read_family(file)
        if twice := rows.keys() & family.keys():
            raise BadTable(f"{file.name}: another family has {' '.join(twice)}")
        rows.update(family)
    for row in rows.values():
        if unknown := {*row.after, row.beside} - {"", *rows}:
            raise BadTable(f"{row.family}.toml [{row.name}]: there is no row {' '.join(unknown)}")
        row.partner = rows.get(row.beside)
    return rows


def chain_of(rows: dict[str, Phase], name: str) -> list[Phase]:
    """The row, preceded by all that must be played before it, each once."""
    steps = [step for before in rows[name].after for step in chain_of(rows, before)]
    return list({step.name: step for step in [*steps, rows[name]]}.values())


def choose(rows: dict[str, Phase], words: list[str]) -> list[str]:
    """The last rows of the chains that play what is asked for: rows, families, or everything."""
    chosen = []
    for word in words:
        named = [row.name for row in rows.values() if word in (row.name, row.family)]
        if not named:
            raise BadTable(f"tests/phases/ has neither a row nor a family named {word}")
        chosen += named
    chosen = dict.fromkeys(chosen or rows)
    # A row that is played on the way to another needs no chain of its own.
    on_the_way = {rows[name].beside for name in chosen}
    on_the_way |= {step.name for name in chosen for step in chain_of(rows, name)[:-1]}
    return [name for name in chosen if name not in on_the_way]
