"""The runner must not take "RESULT: DONE" for a pass."""

import sys
import unittest
from pathlib import Path

sys.dont_write_bytecode = True
sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from phases import judge, table

PHASE = table.Phase("case", expect=["first", "second"], allow=["FAIL 0$"])
GOOD = ["[SLICETEST] first", "[SLICETEST] second", "[SLICETEST] RESULT: DONE"]


class Judge(unittest.TestCase):
    def test_passes_a_clean_log(self):
        harmless = ["[SLICETEST] PASS 4 FAIL 0", "WARNING: [NET] slow", "[AUTH_AP] sai mat khau"]
        self.assertIsNone(judge.fault(PHASE, harmless + GOOD))

    def test_fails_every_other(self):
        logs = [
            GOOD[:2],
            GOOD[1:],
            [GOOD[1], GOOD[0], GOOD[2]],
            GOOD + ["[SLICETEST] RESULT: FAIL"],
            GOOD + ["[SLICETEST] case 3 FAIL"],
            GOOD + ["[AUTH_AP] 10:00:00.000  XOA -> OK (SAI!)"],
            GOOD + ["EXCEPTION: std::out_of_range: 3"],
            GOOD + ["WARNING: [ZARN_UI2] thieu ui2_btn"],
        ]
        for log in logs:
            with self.subTest(log):
                self.assertIsNotNone(judge.fault(PHASE, log))

    def test_a_chain_plays_each_earlier_phase_once(self):
        after = {"a": [], "b": ["a"], "c": ["a", "b"]}
        rows = {name: table.Phase(name, [], after=before) for name, before in after.items()}
        self.assertEqual([phase.name for phase in table.chain_of(rows, "c")], ["a", "b", "c"])


if __name__ == "__main__":
    unittest.main()
