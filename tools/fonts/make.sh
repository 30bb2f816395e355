#!/bin/sh
# Makes data/fonts anew: the text fonts and the number fonts "txt_N.fnt".
#   tools/fonts/make.sh            both
#   tools/fonts/make.sh text       only the text fonts
#   tools/fonts/make.sh numbers    only the number fonts
# Installs what it needs. Two runs give the same bytes.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
data=$(cd "$here/../../data" && pwd)
what=${1:-all}

if ! /usr/bin/python3 -c 'import fontTools, PIL, numpy' 2>/dev/null ||
   ! [ -f /usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc ]; then
    "$here/../install" python3-fonttools python3-pil python3-numpy fonts-noto-cjk
fi

mkdir -p "$data/fonts"
case $what in all | text)
    work=$(mktemp -d)
    trap 'rm -rf "$work"' EXIT
    (cd "$work" && npm install --silent --no-save --no-audit --no-fund @fontsource/el-messiri@5.3.1)
    messiri=$work/node_modules/@fontsource/el-messiri
    /usr/bin/python3 "$here/text_fonts.py" "$messiri/files" "$data/fonts"
    { echo "Copyright 2014-2021 Adobe (http://www.adobe.com/)"; cat "$messiri/LICENSE"; } >"$data/fonts/OFL.txt"
esac
case $what in all | numbers)
    /usr/bin/python3 "$here/number_fonts.py" "$data/fonts"
esac
