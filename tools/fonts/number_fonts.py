"""Draws the number fonts "txt_N.fnt", each with its one page "txt_N.png": digits of the title face, with a
gradient, a light from above and a dark outline, so that they read over battle pictures.

Called by make.sh: number_fonts.py FOLDER-WITH-title.ttf
"""
import sys

import numpy
from PIL import Image, ImageDraw, ImageFilter, ImageFont

CHARACTERS = "0123456789+-x.e ,:/%$¥€£"
FINE = 4  # drawn this many times larger, then scaled down

# number: digit height, colours from top to bottom, outline colour and width, what it is for
FONTS = {
    0: (25, ["#ffc9a8", "#ff5a3c", "#c41616"], "#2c0505", 2.5),  # losses and damage
    2: (25, ["#efffc0", "#7fdc3f", "#2f9a26"], "#08260a", 2.5),  # gains and healing
    4: (34, ["#e9cf97", "#c39a5a", "#8c6332"], "#24160b", 2.5),  # places of the formation, under the portraits
    6: (34, ["#fffdf0", "#ffe9a6", "#e0a93c"], "#2a1606", 3.0),  # the bout counter
    7: (38, ["#fff6a8", "#ffb428", "#ef4a12"], "#3a0604", 3.5),  # great damage
    8: (25, ["#fff8cf", "#ffd65a", "#d98d1c"], "#2e1704", 2.5),  # amounts of rewards and gold
    9: (25, ["#ffffff", "#f3ead6", "#c9b48e"], "#1f150d", 2.5),  # prices
}


def colour(text):
    return numpy.array([int(text[i:i + 2], 16) for i in (1, 3, 5)], float)


def glyph(character, face, high, shades, edge, width):
    """The picture of one character and its upper left corner, both in fine pixels; the baseline is at 0."""
    around = round(width * FINE)
    left, top, right, bottom = face.getbbox(character, anchor="ls")
    pad = around + 2 * FINE
    size = (right - left + 2 * pad, bottom - top + 2 * pad)
    place = (pad - left, pad - top)

    def mask(stroke, dx=0, dy=0):
        image = Image.new("L", size)
        ImageDraw.Draw(image).text((place[0] + dx, place[1] + dy), character, 255, face, "ls", stroke_width=stroke)
        return image

    body, outline = mask(0), mask(around)
    shade = mask(around, 0, FINE).filter(ImageFilter.GaussianBlur(FINE * 0.8))
    rows = (numpy.arange(size[1]) - place[1]) / high + 1  # 0 at the top of a digit, 1 at the baseline
    stops = numpy.linspace(0.05, 0.95, len(shades))
    ramp = numpy.stack([numpy.interp(rows, stops, [colour(s)[c] for s in shades]) for c in range(3)], 1)
    fill = numpy.repeat(ramp[:, None, :], size[0], 1)
    # A thin light along the upper edges of the strokes.
    inside = numpy.asarray(body, float) / 255
    light = numpy.clip(inside - numpy.roll(inside, round(FINE * 1.2), 0), 0, 1)[..., None]
    fill = fill + (255 - fill) * light * 0.55

    body_alpha, outline_alpha = inside[..., None], numpy.asarray(outline, float)[..., None] / 255
    shade_alpha = numpy.asarray(shade, float)[..., None] / 255 * 0.55
    alpha = outline_alpha + shade_alpha * (1 - outline_alpha)
    paint = fill * body_alpha + colour(edge) * (1 - body_alpha)
    pixels = numpy.concatenate([paint, alpha * 255], 2)
    return pixels, left - pad, top - pad


def shrink(pixels, x, y):
    """Scales a fine picture down on the grid of whole pixels; answers the picture and its corner."""
    px, py = x // FINE, y // FINE
    high, wide = pixels.shape[:2]
    grid = numpy.zeros((-(-(high + y - py * FINE) // FINE) * FINE, -(-(wide + x - px * FINE) // FINE) * FINE, 4))
    grid[y - py * FINE:, x - px * FINE:][:high, :wide] = pixels
    cells = grid.reshape(grid.shape[0] // FINE, FINE, grid.shape[1] // FINE, FINE, 4)
    alpha = cells[..., 3:].sum((1, 3))
    colours = (cells[..., :3] * cells[..., 3:]).sum((1, 3)) / numpy.maximum(alpha, 1e-6)
    flat = numpy.concatenate([colours, alpha / FINE ** 2], 2)
    image = Image.fromarray(numpy.clip(flat.round(), 0, 255).astype("uint8"), "RGBA")
    box = image.getchannel("A").point(lambda a: 255 if a > 3 else 0).getbbox()
    return image.crop(box), px + box[0], py + box[1]


def make(folder, number, high, shades, edge, width):
    probe = ImageFont.truetype(f"{folder}/title.ttf", 1000).getbbox("0", anchor="ls")
    size = round(high / -probe[1] * 1000)
    face = ImageFont.truetype(f"{folder}/title.ttf", size * FINE)
    digit = max(face.getlength(c) for c in "0123456789") / FINE
    margin = round(width) + 1
    line = high + 2 * margin

    rows, page, x, y, deep = [], Image.new("RGBA", (256, 512)), 1, 1, 0
    for character in CHARACTERS:
        advance = digit if character.isdigit() else face.getlength(character) / FINE
        if character == " ":
            rows.append((32, 0, 0, 0, 0, 0, 0, round(advance + 1)))
            continue
        image, left, top = shrink(*glyph(character, face, high * FINE, shades, edge, width))
        left += round((advance - face.getlength(character) / FINE) / 2)
        if x + image.width + 1 > page.width:
            x, y, deep = 1, y + deep + 1, 0
        page.paste(image, (x, y))
        rows.append((ord(character), x, y, *image.size, left, top + high + margin, round(advance + width * 0.7)))
        x, deep = x + image.width + 1, max(deep, image.height)
    page = page.crop((0, 0, page.width, 1 << (y + deep).bit_length()))
    page.save(f"{folder}/txt_{number}.png", optimize=True)

    with open(f"{folder}/txt_{number}.fnt", "w", encoding="ascii", newline="\n") as out:
        out.write(f'info face="Tarroquin Title" size={size} bold=1 italic=0 charset="" unicode=1 stretchH=100 smooth=1 '
                  f'aa=1 padding=0,0,0,0 spacing=1,1 outline={round(width)}\n')
        out.write(f"common lineHeight={line} base={high + margin} scaleW={page.width} scaleH={page.height} pages=1 packed=0\n")
        out.write(f'page id=0 file="txt_{number}.png"\nchars count={len(rows)}\n')
        for row in sorted(rows):
            out.write("char id=%d x=%d y=%d width=%d height=%d xoffset=%d yoffset=%d xadvance=%d page=0 chnl=15\n" % row)


for number, look in FONTS.items():
    make(sys.argv[1], number, *look)
