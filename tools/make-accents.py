#!/usr/bin/env python3
"""Makes Accents.txt: each accent with pairs of a letter and how it looks with it."""
import unicodedata

accents = {}
for code in [*range(0xC0, 0xAC00), *range(0xF900, 0xFFFE)]:
    kind, *parts = unicodedata.decomposition(chr(code)).split() or [""]
    # Some characters are obsolete forms, which mustn't be made from a letter and an accent.
    if len(parts) == 1 and kind[0] != "<" and unicodedata.is_normalized("NFC", chr(code)):
        accents.setdefault(chr(int(parts[0], 16)), []).append(chr(int(kind, 16)) + chr(code))
with open("src/EngineApi/UI/Typing/Accents.txt", "w", encoding="utf-8") as file:
    file.writelines(f"{accent}{''.join(pairs)}\n" for accent, pairs in sorted(accents.items()))
