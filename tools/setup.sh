# Shared by ./play and ./test: installs what is missing, builds, makes the assets. Says nothing when all is there.

top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
here=$PWD
cd "$top" || exit 1

# What the game is built with, and what the asset builder needs.
packages=(
    g++ cmake ninja-build pkg-config
    libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libgles-dev libegl-dev libgl1-mesa-dri libegl-mesa0
    libfreetype-dev libharfbuzz-dev libfribidi-dev libsqlite3-dev libtinyxml2-dev libcjson-dev rapidjson-dev
    librsvg2-dev libsndfile1-dev libstb-dev libzstd-dev zlib1g-dev fonts-noto-core fonts-noto-cjk
    libgtest-dev libgmock-dev libbenchmark-dev libsfml-dev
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
    missing=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "$@" 2>/dev/null | awk '$2 == "installed" {print $1}' |
        sort | comm -13 - <(printf '%s\n' "$@" | sort))
    [ -z "$missing" ] && return
    command -v apt-get >/dev/null || fail "Please install what these Debian packages hold:" $missing
    [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || fail "Please install as root: apt-get install" $missing
    echo "Installing" $missing
    as_root apt-get update -q && as_root env DEBIAN_FRONTEND=noninteractive \
        apt-get install -q -y --no-install-recommends $missing || fail "The packages could not be installed."
}

# build FOLDER OPTION TARGET...
build() {
    local folder=$1 option=$2
    shift 2
    if [ ! -f "$folder/build.ninja" ]; then
        echo "Building; the first time takes some minutes."
        cmake -G Ninja -B "$folder" $option . >"$folder.log" 2>&1 || fail "$(cat "$folder.log")"
    fi
    ninja -C "$folder" "$@" >"$folder.log" 2>&1 || fail "$(grep -v '^\[' "$folder.log")"
}

set_up() {
    install "${packages[@]}"
    command -v npm >/dev/null || install npm  # the fonts come from there
    mkdir -p build
    build build/play "" wren make_assets
    build/play/make_assets assets build/content || fail "The assets could not be made."
}
