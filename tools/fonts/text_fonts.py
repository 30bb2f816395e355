"""Cuts the text fonts of the game out of their open sources.

text-regular.otf, text-bold.otf   Noto Sans CJK SC: Latin and the Chinese that players write
title.ttf                         El Messiri Bold: Latin only, for titles and button captions

Called by make.sh: text_fonts.py FOLDER-OF-EL-MESSIRI OUTPUT-FOLDER
"""
import os
import sys

from fontTools import subset
from fontTools.ttLib import TTFont

NOTO = "/usr/share/fonts/opentype/noto/NotoSansCJK-%s.ttc"
SIMPLIFIED = 2  # the face of the collection that draws Chinese as it is written on the mainland

LATIN = [(0x20, 0x7E), (0xA0, 0x17F), (0x2010, 0x2027), (0x2030, 0x203B), (0x20AC, 0x20AC), (0x2122, 0x2122)]
SIGNS = [(0x2150, 0x218F), (0x2190, 0x2199), (0x2200, 0x22FF), (0x2460, 0x249B), (0x2500, 0x257F),
         (0x25A0, 0x25FF), (0x2600, 0x266F), (0x2713, 0x2717)]
CHINESE_SIGNS = [(0x3000, 0x303F), (0xFF01, 0xFF5E), (0xFFE0, 0xFFE6)]


def table(codec, high, low):
    """Every character of a two-byte code table."""
    found = set()
    for a in high:
        for b in low:
            try:
                found.add(ord(bytes([a, b]).decode(codec)))
            except (UnicodeDecodeError, TypeError):
                pass
    return found


def ranges(*lists):
    return {code for pairs in lists for first, last in pairs for code in range(first, last + 1)}


LOW = [*range(0x40, 0x7F), *range(0x80, 0xFF)]
ALL_HAN = table("gbk", range(0x81, 0xFF), LOW)  # 21,000 characters: whatever a phone's keyboard writes
SIMPLE_HAN = table("gb2312", range(0xA1, 0xF8), LOW)  # the 6763 of daily use
COMMON_TRADITIONAL = table("big5", range(0xA4, 0xC7), LOW)


def cut(source, target, codes, family, style, ascent, descent, number=-1):
    """One font with only these characters, a line height that fits the game's rows, and its own name."""
    options = subset.Options()
    options.layout_features = ["kern", "mark", "ccmp"]
    options.name_IDs = [0, 1, 2, 3, 4, 5, 6, 13, 14]
    options.name_languages = [0x409]
    options.hinting = False
    options.notdef_outline = True
    options.recalc_timestamp = False
    font = subset.load_font(source, options) if number < 0 else TTFont(
        source, fontNumber=number, lazy=True, recalcTimestamp=False)
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=codes)
    cutter.subset(font)

    em = font["head"].unitsPerEm
    up, down = round(ascent * em), round(descent * em)
    font["hhea"].ascent, font["hhea"].descent, font["hhea"].lineGap = up, -down, 0
    metrics = font["OS/2"]
    metrics.sTypoAscender, metrics.sTypoDescender, metrics.sTypoLineGap = up, -down, 0
    metrics.usWinAscent, metrics.usWinDescent = up, down
    metrics.usWeightClass = 700 if style == "Bold" else 400
    plain = family.replace(" ", "") + "-" + style
    names = font["name"]
    for number, text in ((1, family), (2, style), (3, plain), (4, f"{family} {style}"), (6, plain)):
        names.setName(text, number, 3, 1, 0x409)
    if "CFF " in font:
        cff = font["CFF "].cff
        cff.fontNames = [plain]
        cff.topDictIndex[0].FamilyName = family
        cff.topDictIndex[0].FullName = f"{family} {style}"
        cff.topDictIndex[0].Weight = style
    font.save(target)
    print(f"{os.path.basename(target)}: {len(font.getBestCmap())} characters, {os.path.getsize(target) / 1e6:.2f} MB")


def main(messiri, folder):
    signs = ranges(LATIN, SIGNS, CHINESE_SIGNS)
    cut(NOTO % "Regular", f"{folder}/text-regular.otf", signs | ALL_HAN,
        "Tarroquin Text", "Regular", 0.96, 0.24, SIMPLIFIED)
    cut(NOTO % "Bold", f"{folder}/text-bold.otf", signs | SIMPLE_HAN | COMMON_TRADITIONAL,
        "Tarroquin Text", "Bold", 0.96, 0.24, SIMPLIFIED)
    # Capitals stand in the middle of the line, so that a caption sits in the middle of its button.
    cut(f"{messiri}/el-messiri-latin-700-normal.woff", f"{folder}/title.ttf", ranges(LATIN),
        "Tarroquin Title", "Bold", 0.93, 0.27)


main(*sys.argv[1:])
