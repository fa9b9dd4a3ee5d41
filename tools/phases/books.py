"""Compares what everyone has with the server's journal, which notes all that changes hands."""

import sqlite3
from collections import Counter
from pathlib import Path

OUTSIDE = 0
# By place, which is an account or, negative, a hold. A pile of items counts as many.
OWNED = """
    SELECT account, 'bac', record ->> '$.silver' FROM heroes
    UNION ALL SELECT account, 'knb', record ->> '$.stock.gems' FROM towns
    UNION ALL SELECT -id, currency, amount FROM holds WHERE item IS NULL
    UNION ALL SELECT account, value ->> '$.key', value ->> '$.stack' FROM heroes, json_each(record, '$.items')
    UNION ALL SELECT account, value ->> '$.key', value ->> '$.stack' FROM heroes, json_each(record, '$.waiting')
    UNION ALL SELECT -id, item ->> '$.key', item ->> '$.stack' FROM holds WHERE item IS NOT NULL"""
MOVED = """
    SELECT target, coalesce(currency, item_key), amount FROM journal
    UNION ALL SELECT source, coalesce(currency, item_key), -amount FROM journal"""
# The town's gold has many other sources.
UNBOOKED = "vang"


class Books:
    """As they are when it is made."""

    def __init__(self, database: Path):
        connection = sqlite3.connect(database)
        try:
            self.owned = self.total(connection.execute(OWNED))
            self.moved = self.total(connection.execute(MOVED))
        finally:
            connection.close()

    @staticmethod
    def total(rows) -> Counter:
        total = Counter()
        for place, label, amount in rows:
            if place != OUTSIDE and label != UNBOOKED:
                total[place, label] += int(amount or 0)
        return total

    def fault_since(self, earlier: "Books") -> str | None:
        """What somebody has too much or too little of."""
        for entry in self.owned | earlier.owned | self.moved:
            expected = earlier.owned[entry] + self.moved[entry] - earlier.moved[entry]
            if self.owned[entry] != expected:
                place, label = entry
                return f"place {place} has {self.owned[entry]} {label}, by the journal {expected}"
        return None
