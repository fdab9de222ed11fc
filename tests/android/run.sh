#!/bin/bash
# Plays the game inside a Java machine, kills that, and looks into what the player has then.
# run.sh JAVA JAR LIBRARY WREN CONTENT [PRELOAD]
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
for shell in answers fails; do
    LD_PRELOAD=$6 ASAN_OPTIONS=handle_segv=0:detect_leaks=0 \
        "$1" -Xcheck:jni -cp "$2" org.zorvoapp.cpp.Game "$3" "$5" "$data/$shell" "$shell" 2>&1 | tee "$data/said"
    [ "${PIPESTATUS[0]}" = 137 ] || exit 1  # killed, as it asked for
    grep -E 'WARNING in native|FATAL ERROR|ERROR: AddressSanitizer' "$data/said" && exit 1
    echo "expect setting item_bought99 2" >"$data/script"
    "$4" --data "$data/$shell" --script "$data/script" || exit 1
done
