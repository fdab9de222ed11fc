# Shared by ./play and ./test: installs what is missing, builds, makes the assets. Says nothing when all is there.

top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
here=$PWD
cd "$top" || exit 1

# What the game itself stands on (a phone's system has drivers of its own), then what it is built with and what the
# asset builder needs.
drivers=(libgles-dev libegl-dev libgl1-mesa-dri libegl-mesa0)
libraries=(
    libsdl2-dev libsdl2-mixer-dev libfreetype-dev libharfbuzz-dev libfribidi-dev libsqlite3-dev libtinyxml2-dev
    libcjson-dev libzstd-dev
)
packages=(
    g++ cmake ninja-build pkg-config "${drivers[@]}" "${libraries[@]}"
    librsvg2-dev libsndfile1-dev libstb-dev libpng-dev zlib1g-dev fonts-noto-core fonts-noto-cjk
    libgtest-dev libgmock-dev libbenchmark-dev
)

fail() {
    echo "$*" >&2
    exit 1
}

as_root() {
    if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi
}

# install PACKAGE...: those that are not there yet
install() {
    local missing
    if ! type dpkg-query apt-get >/dev/null 2>&1; then  # nobody knows what is there; the build will tell
        [ -x build/play/wren ] || echo "This is no Debian. The build needs what these packages hold there:" "$@"
        return
    fi
    missing=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "$@" 2>/dev/null | awk '$2 == "installed" {print $1}' |
        sort | comm -13 - <(printf '%s\n' "$@" | sort))
    [ -z "$missing" ] && return
    [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || fail "Please install as root: apt-get install" $missing
    echo "Installing" $missing
    as_root apt-get update -q && as_root env DEBIAN_FRONTEND=noninteractive \
        apt-get install -q -y --no-install-recommends $missing ||
        fail "The packages could not be installed. Please do it as root: apt-get install" $missing
}

# One build at a time: two would spoil each other's files.
lock() {
    exec 9>build/lock
    flock -n 9 && return
    echo "Another ./play or ./test is building here; this one goes on when that has ended."
    flock 9
}
unlock() { exec 9>&-; }

# progress FOLDER: keeps ninja's lines in FOLDER.log, and in FOLDER.warned what was compiled with a warning. A person who
# waits sees how far it is; a machine's log gets a line each half minute.
progress() {
    local line object pause=30 format='Building: %s of %s\n' last=$SECONDS shown=
    [ -t 2 ] && pause=1 format='\rBuilding: %s of %s ' shown='\r\033[K'
    while IFS= read -r line; do
        echo "$line"
        [[ $line =~ ^\[[0-9/]+\]\ (Building\ C(XX)?\ object\ (.*))? ]] && object=${BASH_REMATCH[3]}
        [[ $object && $line == *warning:* ]] && echo "$object" >>"$1.warned"
        [ $((SECONDS - last)) -ge $pause ] && [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]] || continue
        printf "$format" "${BASH_REMATCH[1]}" "${BASH_REMATCH[2]}" >&2
        last=$SECONDS
    done >"$1.log"
    printf "$shown" >&2
}

# build FOLDER OPTIONS TARGET...: warnings are shown. With STRICT=ON they end it; those of earlier builds do so, too.
build() {
    local folder=$1 options=$2 made_for
    shift 2
    made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
    if [ -n "$made_for" ] && [ "$made_for" != "$top" ]; then
        echo "$folder belongs to $made_for, from where it was copied or moved. It is made anew."
        rm -rf "$folder"
    fi
    [ -f "$folder/build.ninja" ] || echo "Building; the first time takes some minutes."
    if [ ! -f "$folder/build.ninja" ]; then
        cmake -G Ninja -B "$folder" $options . >"$folder.log" 2>&1 || fail "$(cat "$folder.log")"
    fi
    if [ "$STRICT" = ON ] && [ -f "$folder.warned" ]; then  # compiled anew, these warn again
        (cd "$folder" && xargs rm -f) <"$folder.warned" && rm "$folder.warned"
    fi
    ninja -C "$folder" "$@" 2>&1 | progress "$folder"
    [ "${PIPESTATUS[0]}" = 0 ] || fail "$(grep -v '^\[' "$folder.log")"
    grep -q 'warning:' "$folder.log" && grep -vE '^(\[|-- |ninja: )' "$folder.log" >&2
    [ "$STRICT" != ON ] || [ ! -f "$folder.warned" ] || fail "Here a warning ends the build."
}

set_up() {
    mkdir -p build
    local foreign
    foreign=$(find build -maxdepth 2 ! -type l ! -writable -print -quit)
    [ -z "$foreign" ] || fail "$top/$foreign belongs to $(stat -c %U "$foreign"), and $(id -un) cannot write to it." \
        "Remove the folder build, as that user or as root; it is made anew."
    lock
    install "${packages[@]}"
    command -v npm >/dev/null || install npm  # the fonts come from there
    build build/play "" wren make_assets
    [ -d build/content ] || echo "Making the pictures, the sounds and the levels; the first time takes a minute or two."
    rm -rf build/content/stamps  # earlier builds kept there what the app must not carry
    build/play/make_assets assets build/content || fail "The assets could not be made."
}
