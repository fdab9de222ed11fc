#!/bin/bash
# Plays the game inside a Java machine, kills that, and looks into what the player has then.
# run.sh JAVA JAR LIBRARY WREN CONTENT [PRELOAD]
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy

# One shell fails at all that it is asked, and lacks a method whose name was shortened. The log tells each fault once.
sed 's/onEventNew/a/' "$(dirname "$0")/org/zorvoapp/cpp/CJni.java" >"$data/CJni.java"
"$(dirname "$1")/javac" -cp "$2" -d "$data/classes_fails" "$data/CJni.java" || exit 1
declare -A faults=([answers]= [fails]="! org.zorvoapp.cpp.CJni.onEventNew(Ljava/lang/String;Ljava/lang/String;)V is missing
! org.zorvoapp.cpp.CJni.zorvoGetValue(I)I threw
! org.zorvoapp.cpp.CJni.zorvoSendMessage(I)V threw")

for shell in answers fails; do
    LD_PRELOAD=$6 ASAN_OPTIONS=handle_segv=0:detect_leaks=0 \
        "$1" -Xcheck:jni -cp "$data/classes_$shell:$2" org.zorvoapp.cpp.Game "$3" "$5" "$data/$shell" "$shell" 2>&1 | tee "$data/said"
    [ "${PIPESTATUS[0]}" = 137 ] || exit 1  # killed, as it asked for
    grep -E 'WARNING in native|FATAL ERROR|ERROR: AddressSanitizer' "$data/said" && exit 1
    [ "$(grep -o '! .*' "$data/said" | LC_ALL=C sort)" = "${faults[$shell]}" ] || exit 1
    echo "expect setting item_bought99 2" >"$data/script"
    "$4" --data "$data/$shell" --script "$data/script" || exit 1
done
