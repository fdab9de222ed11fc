#!/bin/bash
# All C++ looks as clang-format has it. Only what has changed since STAMP, the last time that all was well, is read.
# code_format.sh STAMP
cd "$(dirname "$0")/.." || exit 1
if ! clang-format --version | grep -q ' version 14\.'; then
    echo "Not looked at: this needs clang-format 14, and each version writes a little differently."
    exit 77
fi
touch "$1.new"
since=()
[ "$1" -nt .clang-format ] && since=(-newer "$1")
wrong=$(find engine game host tools tests bench \( -name '*.cpp' -o -name '*.h' \) "${since[@]}" -print0 |
    xargs -0r -P "$(nproc)" -n 8 clang-format --dry-run 2>&1 | sed -n 's/^\([^ :]*\):[0-9]*:.*/\1/p' | sort -u)
[ -z "$wrong" ] && exec mv "$1.new" "$1"
echo "These are not as clang-format writes them; this mends it:"
echo "clang-format -i" $wrong
exit 1
