#!/bin/bash
# Ours and SFML's sprites by turns, so that what else the machine does disturbs both alike. Prints the median of many
# rounds: milliseconds a frame, and how many times as long ours take.
# Usage: against_sfml.sh FOLDER_OF_THE_BENCHES [ROUNDS]
frames() { "$1/bench_$2" --benchmark_format=csv 2>/dev/null | awk -F, -v who="$2" '/^"sprites/ && $3 { split($1, name, "/"); print who, name[2], $3 }'; }
for ((round = 0; round < ${2:-11}; ++round)); do
    frames "$1" sprites
    frames "$1" sprites_sfml
done | awk '
    function median(all, n,   i, j, swap) {
        for (i = 2; i <= n; ++i)
            for (j = i; j > 1 && all[j - 1] > all[j]; --j) { swap = all[j]; all[j] = all[j - 1]; all[j - 1] = swap }
        return all[int((n + 1) / 2)]
    }
    $1 == "sprites" { ours[$2] = $3 }
    $1 == "sprites_sfml" { ++n[$2]; mine[$2, n[$2]] = ours[$2]; theirs[$2, n[$2]] = $3 }
    END {
        for (side in n) {
            for (i = 1; i <= n[side]; ++i) {
                a[i] = mine[side, i]; b[i] = theirs[side, i]; ratio[i] = a[i] / b[i]
            }
            printf "%d points wide: ours %.1f ms, SFML %.1f ms, %.2f times as long\n", side, median(a, n[side]), median(b, n[side]), median(ratio, n[side])
        }
    }'
