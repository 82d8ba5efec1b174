#!/usr/bin/env python3
"""Makes content/fonts/Icons.ttf: signs for buttons and texts, each under the character that it looks like.

Needs the fill font of the npm package @phosphor-icons/web (MIT license) and fonttools:
  npm pack @phosphor-icons/web && tar xzf phosphor-icons-web-*.tgz
  tools/make-icons.py package/src/fill
"""
import json
import sys
from fontTools import subset, ttLib

ICONS = """
⚙ gear            ♛ crown           ▶ play            ⏸ pause           ✖ x              ✔ check          🏠 house
🔊 speaker-high    🔇 speaker-slash   🎵 music-notes     ⌨ keyboard        🖥 monitor         🖱 mouse          🎲 dice-five
👥 users-three     👤 user            ⚔ sword           ✊ hand-fist       ✋ hand            🏃 person-simple-run 🏁 flag-checkered
⚑ flag            ★ star            ♥ heart           🏆 trophy          🔒 lock           🔓 lock-open       ☺ smiley
ℹ info            ⚠ warning         ❓ question        🛡 shield          💣 bomb            💀 skull           ⏱ timer
← arrow-fat-left  → arrow-fat-right ↑ arrow-fat-up    ↓ arrow-fat-down  ↶ arrow-u-up-left ↷ arrow-u-up-right ↻ arrow-clockwise
🚪 sign-out        🔨 hammer          ✎ pencil          🧽 eraser          🗑 trash           💾 floppy-disk     🔍 magnifying-glass
✚ plus            ━ minus           ⧉ copy            📷 camera          🎁 gift            🎯 crosshair       🔥 fire
⚡ lightning       🎨 palette         👁 eye             ☰ list            ⤢ arrows-out      🌍 globe           👍 thumbs-up
👎 thumbs-down     🎮 game-controller 🚀 rocket          🤖 robot           💬 chat-circle     ☁ cloud           🧊 cube
👕 t-shirt
""".split()


def main(folder):
    with open(f"{folder}/selection.json", encoding="utf-8") as file:
        codes = {name: icon["properties"]["code"] for icon in json.load(file)["icons"] for name in icon["properties"]["name"].split(", ")}
    font = ttLib.TTFont(f"{folder}/Phosphor-Fill.ttf")
    glyphs = font.getBestCmap()
    wanted = {ord(sign): glyphs[codes.get(f"{name}-fill", codes.get(name))] for sign, name in zip(ICONS[::2], ICONS[1::2])}
    table = ttLib.newTable("cmap")
    table.tableVersion = 0
    full = ttLib.tables._c_m_a_p.cmap_format_12(12)
    full.platformID, full.platEncID, full.language, full.cmap = 3, 10, 0, wanted
    table.tables = [full]
    font["cmap"] = table
    options = subset.Options(layout_features=[], notdef_outline=True, name_IDs=["*"])
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=list(wanted))
    cutter.subset(font)
    for name in font["glyf"].keys():
        glyph = font["glyf"][name]
        if glyph.numberOfContours > 0:
            # In the middle of the capital letters beside them.
            glyph.coordinates.translate((0, -90))
            glyph.recalcBounds(font["glyf"])
            font["hmtx"][name] = (font["hmtx"][name][0], glyph.xMin)
    font.save("content/fonts/Icons.ttf")


main(sys.argv[1])
