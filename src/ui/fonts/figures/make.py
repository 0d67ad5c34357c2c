"""Makes the figures of the text font equally wide, so that amounts stand under each other.

Kanit has no such figures of its own. Run from the project's folder, with fontTools and brotli for Python:
    python3 src/ui/fonts/figures/make.py
"""

from fontTools import subset
from fontTools.pens.transformPen import TransformPen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont

WIDTH = 580
MARGIN = 30

for weight in range(100, 1000, 100):
    font = TTFont(f"node_modules/@fontsource/kanit/files/kanit-latin-{weight}-normal.woff2")
    options = subset.Options(layout_features=[], hinting=False, name_IDs=[0, 1, 2, 13, 14], flavor="woff2")
    subsetter = subset.Subsetter(options)
    subsetter.populate(text="0123456789")
    subsetter.subset(font)
    glyphs, metrics = font["glyf"], font["hmtx"].metrics
    for name in font.getBestCmap().values():
        glyph = glyphs[name]
        ink = glyph.xMax - glyph.xMin
        scale = min(1, (WIDTH - 2 * MARGIN) / ink)
        left = (WIDTH - ink * scale) / 2
        pen = TTGlyphPen(glyphs)
        glyph.draw(TransformPen(pen, (scale, 0, 0, 1, left - glyph.xMin * scale, 0)), glyphs)
        glyphs[name] = pen.glyph()
        metrics[name] = (WIDTH, round(left))
    font.flavor = "woff2"
    font.save(f"src/ui/fonts/figures/{weight}.woff2")
