#!/usr/bin/env bash
# Rebuilds the character table of the word filter from the open OpenCC dictionary (npm package "opencc").
set -euo pipefail
cd "$(dirname "$0")/.."
table=src/Wire/Texts/TradToSimp.txt
version=1.4.2

work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
(cd "$work" && npm pack --silent "opencc@$version" > /dev/null && tar xzf opencc-*.tgz package/data/dictionary/TSCharacters.txt)

# In bytes, a character of the basic plane that matters here has three; rarer ones have four and are left out.
LC_ALL=C awk -F'[\t ]' -v version="$version" '
  BEGIN {
    print "# Pairs of a traditional character and its simplified form; a later pair wins over an earlier one."
    print "# Made by tools/make-simplified-table.sh from the TSCharacters dictionary of OpenCC " version ","
    print "# Copyright BYVoid and contributors, Apache License 2.0 (docs/licenses/Apache-2.0.txt). Changed: first forms only."
  }
  function add(pair) { line = line pair; if (++n % 32 == 0) { print line; line = "" } }
  /^#/ || length($1) != 3 || length($2) != 3 || $1 == $2 { next }
  { add($1 $2) }
  # These pairs contradict the dictionary, but players are used to them.
  END { add("絳绦"); add("韝鞴"); add("齇齄"); if (line != "") print line }
' "$work/package/data/dictionary/TSCharacters.txt" > "$table"
wc -l "$table"
