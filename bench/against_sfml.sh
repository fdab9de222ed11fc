#!/bin/bash
# Ours and SFML's sprites by turns, and each of them first in every other round, so that what else the machine does
# disturbs both alike. Prints the median of many rounds: milliseconds a frame, and how many times as long ours take,
# with the range that the middle half of the rounds lies in.
# Usage: against_sfml.sh FOLDER_OF_THE_BENCHES [ROUNDS]
frames() { "$1/bench_$2" --benchmark_format=csv 2>/dev/null | awk -F, -v who="$2" -v round="$3" '/^"sprites/ && $3 { split($1, name, "/"); print who, round, name[2], $3 }'; }
for ((round = 0; round < ${2:-11}; ++round)); do
    order=(sprites sprites_sfml)
    ((round % 2)) && order=(sprites_sfml sprites)
    for who in "${order[@]}"; do frames "$1" "$who" "$round"; done
done | awk '
    function sort(all, n,   i, j, swap) {
        for (i = 2; i <= n; ++i)
            for (j = i; j > 1 && all[j - 1] > all[j]; --j) { swap = all[j]; all[j] = all[j - 1]; all[j - 1] = swap }
    }
    function at(all, n, part) { return all[int((n - 1) * part + 1.5)] }
    $1 == "sprites" { ours[$3, $2] = $4 }
    $1 == "sprites_sfml" { theirs[$3, $2] = $4 }
    { sides[$3]; rounds[$2] }
    END {
        for (side in sides) {
            n = 0
            for (round in rounds) {
                if (!ours[side, round] || !theirs[side, round]) continue
                a[++n] = ours[side, round]; b[n] = theirs[side, round]; ratio[n] = a[n] / b[n]
            }
            if (!n) continue
            sort(a, n); sort(b, n); sort(ratio, n)
            printf "%d points wide: ours %.1f ms, SFML %.1f ms, %.2f times as long (%.2f to %.2f)\n", side, at(a, n, 0.5), at(b, n, 0.5), at(ratio, n, 0.5), at(ratio, n, 0.25), at(ratio, n, 0.75)
        }
    }'
