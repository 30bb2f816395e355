#!/bin/sh
# Plays the game's music and effects and records them into data/sounds.
#   tools/sound/make.sh                  all, in some two minutes
#   tools/sound/make.sh bgm_city ...     only these
# Installs what it needs. Two runs give the same bytes. Set KEEP_WAV=1 to keep the plain recordings, too.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
data=$(cd "$here/../../data" && pwd)
/usr/bin/python3 -c 'import numpy' 2>/dev/null && command -v lame >/dev/null ||
    "$here/../install" python3-numpy lame
mkdir -p "$data/sounds"
OPENBLAS_NUM_THREADS=1 PYTHONDONTWRITEBYTECODE=1 nice /usr/bin/python3 "$here/make.py" "$data/sounds" "$@"
