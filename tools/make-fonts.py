#!/usr/bin/env python3
"""Makes content/fonts/more: the characters that our own fonts lack, so that every name can be read.

Each file has only characters that no earlier one has, and no layout rules, unless their script needs them.
Needs fonttools with brotli, some minutes, and the fonts in a folder:
  npm pack @fontsource/m-plus-rounded-1c @fontsource/noto-emoji
  apt-get download fonts-nanum fonts-noto-core fonts-noto-cjk fonts-droid-fallback
  for file in *.tgz; do mkdir "${file%.tgz}"; tar xzf "$file" -C "${file%.tgz}"; done
  for file in *.deb; do dpkg-deb -x "$file" "${file%.deb}"; done
Then, from the folder of the repository: tools/make-fonts.py FOLDER
"""
import sys
import tempfile
import unicodedata
from pathlib import Path
from fontTools.fontBuilder import FontBuilder
from fontTools.merge import Merger, cmap as merged_letters
from fontTools.pens.cu2quPen import Cu2QuPen
from fontTools.pens.recordingPen import DecomposingRecordingPen
from fontTools.pens.transformPen import TransformPen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont

FONTS = Path("content/fonts")
EM = 1000

# Characters that nobody uses in a name, and that would take much space: old scripts, music, mathematics beyond its letters.
UNUSED = [(0xE000, 0xF8FF), (0x10000, 0x1CFFF), (0x1D000, 0x1D3FF), (0x1D800, 0x1EFFF), (0xF0000, 0x10FFFF)]

FILES = {
    "Rounded.ttf": "**/m-plus-rounded-1c-*-700-normal.woff2",
    "Emoji.ttf": "**/noto-emoji-*-700-normal.woff2",
    "Korean.ttf": "**/NanumSquareRoundB.ttf",
    # A file of its own, since it has more layout rules than all others together, which don't fit into one file.
    "Tibetan.ttf": "**/NotoSerifTibetan-Bold.ttf",
    "Scripts.ttf": "**/NotoSans*-Bold.ttf **/NotoSansSymbols2-Regular.ttf **/NotoSansMath-Regular.ttf **/NotoSans*-Regular.ttf **/NotoSerif*-Bold.ttf",
    "Han.ttf": "**/DroidSansFallbackFull.ttf",
    "RareHan.ttf": "**/NotoSansCJK-Bold.ttc",
}

# These also have the rules by which letters join, stack and change places.
WITH_RULES = ["Tibetan.ttf", "Scripts.ttf"]

# They control whether the letters beside them join. The layout rules of each script handle them differently.
JOINERS = {0x200C, 0x200D}

TABLES = ["GlyphOrder", "head", "hhea", "hmtx", "maxp", "cmap", "glyf", "loca", "GSUB", "GPOS", "GDEF", "OS/2", "post", "name"]

# The game draws thicker strokes for fonts with a light weight class.
THIN = ["Han.ttf"]


def is_used(code):
    return code > 32 and not any(first <= code <= last for first, last in UNUSED)


def is_wide_mark(code, width):
    """Whether this is an accent that wouldn't stand over the letter before it."""
    return unicodedata.category(chr(code)) == "Mn" and width > 0


def letters_of(path):
    return set(TTFont(path, lazy=True).getBestCmap())


def make(name, sources, known):
    glyphs, widths, cmap = {".notdef": TTGlyphPen(None).glyph()}, {".notdef": (EM // 2, 0)}, {}
    for path in sources:
        font = TTFont(path, fontNumber=0, lazy=True)
        shapes, scale = font.getGlyphSet(), EM / font["head"].unitsPerEm
        for code, source in font.getBestCmap().items():
            if code in known or not is_used(code) or is_wide_mark(code, shapes[source].width):
                continue
            known.add(code)
            glyph = f"u{code:X}"
            pen = TTGlyphPen(None)
            # CFF outlines have the opposite direction of TrueType outlines.
            target = Cu2QuPen(pen, 1, reverse_direction=True) if "glyf" not in font else pen
            outline = DecomposingRecordingPen(shapes)
            shapes[source].draw(outline)
            outline.replay(TransformPen(target, (scale, 0, 0, scale, 0, 0)))
            glyphs[glyph], cmap[code] = pen.glyph(), glyph
            widths[glyph] = (round(shapes[source].width * scale), 0)
    builder = FontBuilder(EM, isTTF=True)
    builder.setupGlyphOrder(list(glyphs))
    builder.setupCharacterMap(cmap)
    builder.setupGlyf(glyphs)
    table = builder.font["glyf"]
    builder.setupHorizontalMetrics({glyph: (width, getattr(table[glyph], "xMin", 0)) for glyph, (width, _) in widths.items()})
    builder.setupHorizontalHeader(ascent=880, descent=-120)
    builder.setupNameTable({"familyName": f"Tumblecrown {Path(name).stem}", "styleName": "Regular"})
    builder.setupOS2(sTypoAscender=880, sTypoDescender=-120, usWinAscent=880, usWinDescent=120, usWeightClass=300 if name in THIN else 700)
    builder.setupPost(keepGlyphNames=False)
    builder.save(FONTS / "more" / name)
    print(f"{name}: {len(cmap)} letters, {(FONTS / 'more' / name).stat().st_size // 1024} KB")


def merge(name, sources, known):
    with tempfile.TemporaryDirectory() as folder:
        parts = []
        for path in sources:
            font = TTFont(path)
            letters = {code for code in font.getBestCmap() if code not in known and is_used(code)}
            if not letters:
                continue
            known |= letters
            subsetter = Subsetter(Options(hinting=False, name_IDs=[]))
            subsetter.populate(unicodes=letters | JOINERS)
            subsetter.subset(font)
            for table in set(font.keys()) - set(TABLES):
                del font[table]
            parts.append(f"{folder}/{len(parts)}.ttf")
            font.save(parts[-1])
        # By default the merger only keeps the joiners of the first font, which the layout rules of the others don't know.
        merged_letters.is_Default_Ignorable = lambda code: False
        font = Merger().merge(parts)
    font.save(FONTS / "more" / name)
    print(f"{name}: {len(font.getBestCmap())} letters, {(FONTS / 'more' / name).stat().st_size // 1024} KB")


def main(folder):
    (FONTS / "more").mkdir(exist_ok=True)
    known = set().union(*(letters_of(path) for path in FONTS.glob("*.ttf")))
    for name, patterns in FILES.items():
        sources = dict.fromkeys(path for pattern in patterns.split() for path in sorted(Path(folder).glob(pattern)))
        (merge if name in WITH_RULES else make)(name, sources, known)


main(sys.argv[1])
