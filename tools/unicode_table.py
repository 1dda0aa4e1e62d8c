#!/usr/bin/env python3
"""Makes content/texts/UnicodeTable, the letters that are written from right to left, from Debian's unicode-data."""
import struct
from pathlib import Path

CATEGORIES = {"R": 2, "AL": 3}  # those of BidirectionalCategory

letters = []
for line in Path("/usr/share/unicode/UnicodeData.txt").read_text().splitlines():
    fields = line.split(";")
    if fields[4] in CATEGORIES:
        letters.append(struct.pack("<iB", int(fields[0], 16), CATEGORIES[fields[4]]))

table = Path(__file__).parent.parent / "content/texts/UnicodeTable"
table.parent.mkdir(exist_ok=True)
table.write_bytes(struct.pack("<ii", 1, len(letters)) + b"".join(letters))
