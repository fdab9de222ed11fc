#!/bin/bash
# Each folder of game/ knows those on the floors below it, and nobody beside it. Only on floor 7 they know each other:
# bubbles, board and what stands around it are one machine, a level in play. Names the files that know too much.
cd "$(dirname "$0")/.." || exit 1
floors='shell=1 levels=2 economy=3 lessons=4 events=5
    arcade=6 board_events=6 dice_events=6 farm=6 maze_bingo=6 merge=6 offers=6 races=6 villa=6 wheels=6
    bubbles=7 shooter=7 level_flow=7 home=8 hubs=9'
wrong=$(grep -rHo --include='*.h' --include='*.cpp' '#include "game/[^"]*"' game | awk -F'[:"]' -v floors="$floors" '
    BEGIN {
        n = split(floors, rows, /[ \n]+/)
        for (i = 1; i <= n; ++i) { split(rows[i], row, "="); floor[row[1]] = row[2] + 0 }
    }
    {
        if (split($1, from, "/") == 2 || from[2] == "hubs") next
        if (split($3, to, "/") == 2) to[2] = "hubs"
        if (!(from[2] in floor)) print "game/" from[2] " has no floor yet: it needs a place in tests/floors.sh"
        else if (from[2] != to[2] && floor[to[2]] >= floor[from[2]] && (floor[from[2]] != 7 || floor[to[2]] != 7))
            print $1 " must not know " $3
    }' | sort -u)
[ -z "$wrong" ] && exit
echo "$wrong"
exit 1
