#!/usr/bin/env python3
"""Joins the letters in content/languages/ar.json as they stand in words: the game draws each character by itself.

Texts can be typed as usual. Run this after every change; what is joined already stays so.
"""
import re
import unicodedata
from pathlib import Path

FORMS = {}  # {"ب": {"initial": "ﺑ", ...}}, also for the pairs that are one sign: "لا"
for code in range(0xFE80, 0xFEFD):
    place, *letters = unicodedata.decomposition(chr(code)).split()
    FORMS.setdefault("".join(chr(int(letter, 16)) for letter in letters), {})[place.strip("<>")] = chr(code)


def join(word):
    parts = re.findall("ل[آأإا]|.", unicodedata.normalize("NFKC", word[0]))
    joined = ""
    for i, part in enumerate(parts):
        before = i > 0 and "initial" in FORMS[parts[i - 1]] and "final" in FORMS[part]
        after = i + 1 < len(parts) and "initial" in FORMS[part] and "final" in FORMS[parts[i + 1]]
        joined += FORMS[part]["medial" if before and after else "final" if before else "initial" if after else "isolated"]
    return joined


texts = Path(__file__).parent.parent / "content/languages/ar.json"
texts.write_text(re.sub("[ء-غف-يﺀ-ﻼ]+", join, texts.read_text()))
