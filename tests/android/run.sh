#!/bin/bash
# Plays the game inside a Java machine, kills that, and looks into what the player has then. The app around it is the one
# of docs/phone.md; what only a phone has, has stand-ins here.
# run.sh JAVA LIBRARY WREN CONTENT [PRELOAD]
here=$(dirname "$0")
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy

javac=$(dirname "$1")/javac
compile() { "$javac" -cp "$data/app" -d "$data/$1" "${@:2}" || exit 1; }  # into a folder

mkdir "$data/page"
awk -v folder="$data/page" '
    /^```/ { if (text) printf "%s", text >(folder "/" name ".java"); text = ""; java = /^```java/; next }
    java { text = text $0 "\n"; if (/^public class /) name = $3 }' "$here/../../docs/phone.md"
compile app "$data"/page/*.java "$here"/{android/*,org/libsdl/app}/*.java

# One shell fails at all that it is asked, and lacks a method whose name was shortened. The log tells each fault once.
sources=$here/org/zorvoapp/cpp
sed 's/onEventNew/a/' "$sources/CJni.java" >"$data/CJni.java"
compile shell_answers "$sources"/{Shell,CJni}.java
compile shell_fails "$sources/Shell.java" "$data/CJni.java"
always="! The content cannot be unpacked: java.io.FileNotFoundException: content.zip
! The game does not start: another one still runs
! The game does not start: it was not told its two folders"
declare -A faults=([answers]=$always [fails]="$always
! org.zorvoapp.cpp.CJni.onEventNew(Ljava/lang/String;Ljava/lang/String;)V is missing
! org.zorvoapp.cpp.CJni.zorvoGetValue(I)I threw
! org.zorvoapp.cpp.CJni.zorvoSendMessage(I)V threw")

for shell in answers fails; do
    LD_PRELOAD=$5 ASAN_OPTIONS=handle_segv=0:detect_leaks=0 "$1" -Xcheck:jni -cp "$data/shell_$shell:$data/app" \
        org.zorvoapp.cpp.Shell "$2" "$4" "$data/$shell" "$shell" 2>&1 | tee "$data/said"
    [ "${PIPESTATUS[0]}" = 137 ] || exit 1  # killed, as it asked for
    grep -E 'WARNING in native|FATAL ERROR|ERROR: AddressSanitizer' "$data/said" && exit 1
    [ "$(grep -o '! .*' "$data/said" | LC_ALL=C sort)" = "${faults[$shell]}" ] || exit 1
    echo "expect setting item_bought99 2" >"$data/script"
    "$3" --data "$data/$shell" --script "$data/script" || exit 1
done
