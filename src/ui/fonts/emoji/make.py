"""Takes the few emoji that the register's own texts use out of Noto Color Emoji: not every machine has such a font.

Run from the project's folder, with fontTools and brotli for Python, after unpacking the package
@fontsource/noto-color-emoji (SIL Open Font License 1.1) anywhere:
    python3 src/ui/fonts/emoji/make.py PACKAGE
"""

import sys

from fontTools import subset

# A new one also needs its place in addKanit.ts.
USED = "🌐💡✅⚠️🇫🇷🇬🇧🇩🇪🇮🇹"

options = subset.Options(hinting=False, name_IDs=[0, 1, 2, 13, 14], flavor="woff2")
# The same drawings again, for browsers that the register doesn't run in.
options.drop_tables += ["SVG"]
font = subset.load_font(f"{sys.argv[1]}/files/noto-color-emoji-emoji-400-normal.woff2", options)
subsetter = subset.Subsetter(options)
subsetter.populate(text=USED)
subsetter.subset(font)
subset.save_font(font, "src/ui/fonts/emoji/emoji.woff2", options)
