#!/usr/bin/env python3
"""Makes the lists of letters that change beside others: Accents.txt has each accent with pairs of a letter and how it looks with it; Joins.txt has
letters that are written together, each with its forms at the end, at the beginning and in the middle of a word, where it has them."""
import unicodedata

accents, forms = {}, {}
for code in [*range(0xC0, 0xAC00), *range(0xF900, 0xFFFE)]:
    kind, *parts = unicodedata.decomposition(chr(code)).split() or [""]
    # Some letters are older forms, which nobody is to get for two others.
    if len(parts) == 1 and kind[0] != "<" and unicodedata.is_normalized("NFC", chr(code)):
        accents.setdefault(chr(int(parts[0], 16)), []).append(chr(int(kind, 16)) + chr(code))
    letters = "".join(chr(int(part, 16)) for part in parts)
    # Of ligatures, only lam with an alef is no matter of taste.
    if kind in ("<isolated>", "<final>", "<initial>", "<medial>") and (len(letters) == 1 or len(letters) == 2 and letters[0] == "ل" and letters[1] in "آأإا"):
        forms.setdefault(letters, {})[kind] = chr(code)
with open("src/EngineApi/UI/Typing/Accents.txt", "w", encoding="utf-8") as file:
    file.writelines(f"{accent}{''.join(pairs)}\n" for accent, pairs in sorted(accents.items()))
with open("src/EngineApi/Graphics/Text/Joins.txt", "w", encoding="utf-8") as file:
    for letters, found in sorted(forms.items()):
        kinds = ["<isolated>", "<final>"] if len(letters) == 2 else ["<final>", "<initial>", "<medial>"]
        file.write(" ".join([letters, *(found[kind] for kind in kinds if kind in found)]) + "\n")
