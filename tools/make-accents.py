#!/usr/bin/env python3
"""Makes the list of letters with accents: each line has an accent, then pairs of a letter and how it looks with it."""
import unicodedata

found = {}
for code in [*range(0xC0, 0xAC00), *range(0xF900, 0xFFFE)]:
    parts = unicodedata.decomposition(chr(code)).split()
    # Some letters are older forms, which nobody is to get for two others.
    if len(parts) == 2 and parts[0][0] != "<" and unicodedata.is_normalized("NFC", chr(code)):
        letter, accent = (chr(int(part, 16)) for part in parts)
        found.setdefault(accent, []).append(letter + chr(code))
with open("src/EngineApi/UI/Typing/Accents.txt", "w", encoding="utf-8") as file:
    file.writelines(f"{accent}{''.join(pairs)}\n" for accent, pairs in sorted(found.items()))
