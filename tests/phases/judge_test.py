"""The runner must not take "RESULT: DONE" for a pass: each key of a row fails what it should."""

import sys
import tempfile
import unittest
import wave
from pathlib import Path

from PIL import Image

sys.dont_write_bytecode = True
sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from phases import chain, files, judge, pictures, processes, sounds, table

DONE = "[SLICETEST] RESULT: DONE"


def row(**keys) -> table.Phase:
    return table.Phase("case", "family", **keys)


class Judge(unittest.TestCase):
    def check(self, cases, **keys):
        """Each case is a log, and whether it passes."""
        for lines, passes in cases:
            with self.subTest(lines):
                fault = judge.fault(row(**keys), [f"[SLICETEST] {line}" for line in lines] + [DONE])
                self.assertEqual(fault is None, passes, fault)

    def test_expected_lines_come_in_order(self):
        self.check([(["first", "second"], True), (["second", "first"], False), (["second"], False)],
                   expect=["first", "second"])

    def test_the_last_verdict_counts(self):
        self.assertIsNotNone(judge.fault(row(), ["no verdict"]))
        self.assertIsNotNone(judge.fault(row(), [DONE, "RESULT: FAIL"]))
        self.assertIsNone(judge.fault(row(verdict="RESULT: FAIL"), [DONE, "RESULT: FAIL"]))

    def test_trouble_fails_unless_it_is_allowed(self):
        allowed = "case 3 FAIL"
        self.check([([allowed], True), (["khong kip (bo qua) x"], False), (["case 4 FAIL"], False),
                    (["  bam x: Veil (BI CHE!)"], False), (["O3 KHONG_DANH_GIA"], False)],
                   allow={allowed: "a reason"})
        for line in ("EXCEPTION: std::out_of_range: 3", "WARNING: [ZARN_UI2] thieu ui2_btn",
                     "WARNING: [BENCH] seq loi index", "WARNING: [TLSKILL] defer broken",
                     "[AUTH_AP] 10:00:00.000  XOA -> OK (SAI!)"):
            self.assertEqual(judge.fault(row(), [line, DONE]), line)
        for line in ("WARNING: [NET] slow", "[AUTH_AP] sai mat khau"):
            self.assertIsNone(judge.fault(row(), [line, DONE]))

    def test_lines_that_a_slow_frame_repeats_do_not_count(self):
        report = ["[HITCH] 900 ms | t=3.0s | 1 dong log", "    5ms [SLICETEST] RESULT: FAIL"]
        self.assertEqual(judge.without_reports(["    first", *report, "next"]), ["    first", "next"])

    def test_forbidden_lines(self):
        self.check([(["KHONG CO THE x"], False), (["co the x"], True)], forbid=["KHONG CO"])

    def test_a_later_line_repeats_or_exceeds_a_value(self):
        self.check([(["town 7 gold 90", "town 7 gold 110"], True),
                    (["town 7 gold 90", "town 7 gold 90"], False),
                    (["town 7 gold 90", "town 8 gold 110"], False)],
                   expect=[r"town (?P<town>\w+) gold (?P<before>\d+)",
                           r"town (?P<same>\w+) gold (?P<after>\d+)"],
                   where=["town == same", "after > before"])


class InFolder(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)


class Sounds(InFolder):
    def test_a_film_is_heard_from_its_beginning_to_its_end(self):
        for level, seconds, passes in ((500, 5, True), (0, 5, False), (500, 2, False)):
            with self.subTest(level=level, seconds=seconds):
                with wave.open(str(self.folder / "film.wav"), "wb") as sound:
                    sound.setparams((1, 2, 1000, 0, "NONE", ""))
                    sound.writeframes(level.to_bytes(2, "little") * 1000 * seconds)
                self.assertEqual(sounds.fault(self.folder / "film.wav", 5.5) is None, passes)


class LeftFiles(InFolder):
    def paint(self, name: str, figure_at: int | None):
        picture = Image.new("RGB", (640, 360), "navy")
        if figure_at is not None:
            picture.paste("white", (figure_at, 100, figure_at + 40, 180))
        picture.save(self.folder / name)

    def fault(self, **keys) -> str | None:
        return files.fault(self.folder, table.Files(**keys))

    def test_a_csv_has_its_header_and_rows(self):
        (self.folder / "perf_a.csv").write_text("frame,dt_ms\n4,16\n5,17\n")
        for keys, passes in (({"header": "frame,dt_ms", "rows": 2}, True), ({"header": "frame"}, False),
                             ({"rows": 3}, False), ({"count": 2}, False)):
            with self.subTest(keys):
                self.assertEqual(self.fault(path="perf_*.csv", **keys) is None, passes)
        self.assertIsNotNone(self.fault(path="*.txt"))

    def test_the_columns_of_a_table_move(self):
        (self.folder / "blade.csv").write_text("t,speed,state\n0,1.5,Idle\n1,1.7,Idle\n#EV,0,begin\n")
        self.assertIsNone(self.fault(path="blade.csv", moving=[0]))
        self.assertIsNotNone(self.fault(path="blade.csv", moving=[0, 2]))

    def test_pictures_differ_where_it_counts(self):
        self.paint("sect_0.png", 100)
        self.paint("sect_1.png", 140)
        self.assertIsNone(self.fault(path="sect_*", distinct=True))
        self.assertIsNone(self.fault(path="sect_*", distinct=True, area=[0.1, 0.2, 0.3, 1]))
        self.assertIsNotNone(self.fault(path="sect_*", distinct=True, area=[0, 0.4, 0.2, 1]))

    def test_pictures_decode_show_something_and_move(self):
        self.paint("still_0.png", 100)
        self.paint("still_1.png", 100)
        self.assertIsNone(self.fault(path="still_*", count=2))
        self.assertIsNotNone(self.fault(path="still_*", moves=True))
        self.paint("still_1.png", 140)
        self.assertIsNone(self.fault(path="still_*", moves=True))
        for series in ("walk", "swing"):
            (self.folder / series).mkdir()
            self.paint(f"{series}/0.png", 100)
            self.paint(f"{series}/1.png", 100)
        self.paint("walk/1.png", 140)
        self.assertIsNone(self.fault(path="walk/*", moves=True))
        self.assertIn("swing", self.fault(path="*/?.png", moves=True))
        (self.folder / "bare").mkdir()
        self.paint("bare/still_0.png", 100)
        self.assertIsNotNone(self.fault(path="still_*", unlike="bare"))
        self.paint("bare/still_1.png", 100)
        self.assertIsNone(self.fault(path="still_*", unlike="bare"))
        self.paint("blank.png", None)
        (self.folder / "cut.png").write_bytes((self.folder / "still_0.png").read_bytes()[:300])
        for name in ("blank.png", "cut.png"):
            self.assertIn(name, pictures.fault([self.folder / name]))


# These stand in for the programs. A client logs its options and its environment.
SERVER = """#!/bin/sh
echo "listening on 127.0.0.1:1"
exec sleep 60"""
CLIENT = """#!/bin/sh
while [ "$1" != -zarnresall ]; do shift; done
: >"$2"
echo "[SLICETEST] options $*, mood $MOOD, display $DISPLAY."
echo "[SLICETEST] RESULT: DONE" """


class Chain(InFolder):
    def play(self, rows: dict[str, table.Phase], name: str):
        programs = self.folder / "bin"
        programs.mkdir(exist_ok=True)
        (self.folder / "content").mkdir(exist_ok=True)
        for program, script in (("keepwright-server", SERVER), ("keepwright", CLIENT)):
            (programs / program).write_text(script)
            (programs / program).chmod(0o755)
        chain.Chain(table.chain_of(rows, name), programs, self.folder / "run").play()

    def test_a_run_without_a_phase_with_an_environment_and_a_window(self):
        expect = [r"-zarnslice .*(?<!-zarnphase case), mood good, display :\d+\."]
        settings = {"phase": "", "environment": {"MOOD": "good"}, "window": True}
        self.play({"case": row(expect=expect, **settings)}, "case")
        for key in settings:
            with self.subTest(key), self.assertRaises(processes.Failure):
                fewer = {name: value for name, value in settings.items() if name != key}
                self.play({"case": row(expect=expect, **fewer)}, "case")

    def test_an_option_can_name_a_folder_of_the_run(self):
        self.play({"case": row(options="-zarnout {folder}/bare", expect=["-zarnout /.*/run/bare "])}, "case")

    def test_two_clients_are_both_judged(self):
        cases = (({}, {}, None), ({"start_at": "never"}, {}, "never"),
                 ({}, {"expect": ["not there"]}, "not there"), ({"expect": ["nor here"]}, {}, "nor here"),
                 ({}, {"files": [{"path": "film.mkv"}]}, "0 files match film.mkv"))
        for own, partner, fault in cases:
            with self.subTest(fault):
                rows = {"case": row(**{"beside": "other", "start_at": "options", **own}),
                        "other": table.Phase("other", "family", **partner)}
                rows["case"].partner = rows["other"]
                if fault is None:
                    self.play(rows, "case")
                else:
                    self.assertRaisesRegex(processes.Failure, fault, self.play, rows, "case")


class Table(unittest.TestCase):
    def load(self, **families: str) -> dict[str, table.Phase]:
        with tempfile.TemporaryDirectory() as folder:
            for name, text in families.items():
                (Path(folder) / f"{name}.toml").write_text(text)
            return table.load(Path(folder))

    def test_a_chain_plays_each_earlier_row_once_and_a_family_is_named_whole(self):
        rows = self.load(one="[a]\n[b]\nafter=['a']\n[c]\nafter=['a','b']", two="[d]\nbeside='e'\n[e]\n[f]")
        self.assertEqual([phase.name for phase in table.chain_of(rows, "c")], ["a", "b", "c"])
        for words, chosen in (([], "cdf"), (["one"], "c"), (["two", "a"], "dfa"), (["e"], "e")):
            self.assertEqual(table.choose(rows, words), list(chosen))
        self.assertRaises(table.BadTable, table.choose, rows, ["three"])

    def test_what_stands_above_the_rows_holds_for_each(self):
        rows = self.load(one="forbid=['x']\nseeds=['s']\n[a]\nforbid=['y']\n[b]\nseeds=[]")
        self.assertEqual([rows[name].forbid for name in "ab"], [["x", "y"], ["x"]])
        self.assertEqual([rows[name].seeds for name in "ab"], [["s"], []])

    def test_refuses_what_it_cannot_read(self):
        for text in ("[a]\nexpext=[]", "[a]\nafter=['b']", "[a]\nallow={x=''}"):
            with self.subTest(text):
                self.assertRaises(table.BadTable, self.load, one=text)
        self.assertRaises(table.BadTable, self.load, one="[a]", two="[a]")


if __name__ == "__main__":
    unittest.main()
