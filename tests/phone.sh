#!/bin/bash
# Builds the game for a phone's processor (ARM64) with a phone's compiler and C++ library, and plays tests/play there
# under emulation. Debian's packages for that processor stand in for the phone's system.
source "$(dirname "$(readlink -f "$0")")/../tools/setup.sh"

llvm=19 target=aarch64-linux-gnu
folder=$top/build/arm64 root=$top/build/arm64_system

# The system's packages, unpacked into a folder of their own.
unpack_system() {
    local fresh=$root.new package link
    rm -rf "$fresh" && mkdir -p "$fresh"/apt/{lists,archives}/partial
    : >"$fresh/apt/status"
    cat >"$fresh/apt/conf" <<END
APT::Architecture "arm64"; APT::Architectures { "arm64"; }; APT::Install-Recommends "false";
Dir::State::status "$fresh/apt/status"; Dir::State::Lists "$fresh/apt/lists"; Dir::Cache "$fresh/apt";
END
    export APT_CONFIG=$fresh/apt/conf
    apt-get update -q && apt-get install -y -q --download-only libc6-dev "libgcc-$(gcc -dumpversion)-dev" \
        libc++-$llvm-dev libc++abi-$llvm-dev "${libraries[@]}" || return
    unset APT_CONFIG
    for package in "$fresh"/apt/archives/*.deb; do dpkg-deb -x "$package" "$fresh" || return; done
    rm -r "$fresh/apt"
    if [ -d "$fresh/lib" ]; then  # Debian 12 has some libraries there, and means /usr/lib
        cp -an "$fresh/lib/." "$fresh/usr/lib/" && rm -r "$fresh/lib" || return
    fi
    ln -s usr/lib "$fresh/lib"
    find "$fresh" -type l -lname '/*' | while read -r link; do ln -sfn "$root$(readlink "$link")" "$link"; done
    cp "$(dirname "$(readlink -f "$(command -v javac)")")"/../include/{jni.h,linux/jni_md.h} "$fresh/usr/include/" &&
        mv "$fresh" "$root"
}

set_up
install clang-$llvm lld-$llvm qemu-user default-jdk-headless
if [ ! -d "$root" ]; then
    echo "Unpacking a phone's system."
    unpack_system >"$root.log" 2>&1 || fail "$(tail -20 "$root.log")"
fi
library=$root/usr/lib/llvm-$llvm
cat >"$root/toolchain.cmake" <<END
set(CMAKE_SYSTEM_NAME Linux)
set(CMAKE_SYSTEM_PROCESSOR aarch64)
set(CMAKE_SYSROOT $root)
set(CMAKE_C_COMPILER clang-$llvm)
set(CMAKE_CXX_COMPILER clang++-$llvm)
set(CMAKE_C_COMPILER_TARGET $target)
set(CMAKE_CXX_COMPILER_TARGET $target)
set(CMAKE_CXX_FLAGS_INIT "-nostdinc++ -isystem $library/include/c++/v1")
set(CMAKE_EXE_LINKER_FLAGS_INIT "-fuse-ld=lld-$llvm -stdlib=libc++ -L$library/lib")
set(CMAKE_SHARED_LINKER_FLAGS_INIT "-fuse-ld=lld-$llvm -stdlib=libc++ -L$library/lib")
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
set(CMAKE_FIND_ROOT_PATH_MODE_LIBRARY ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_INCLUDE ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_PACKAGE ONLY)
END
export PKG_CONFIG_SYSROOT_DIR=$root PKG_CONFIG_LIBDIR=$root/usr/lib/$target/pkgconfig:$root/usr/share/pkgconfig
build "$folder" "-DCMAKE_TOOLCHAIN_FILE=$root/toolchain.cmake" all wren
unlock

# A script's `kill` starts the program anew by the name it was started with: that of this file.
export wren=$folder/emulated_wren SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
cat >"$wren" <<END
#!/bin/bash
export QEMU_SET_ENV=LD_LIBRARY_PATH=$library/lib
exec qemu-aarch64 -L "$root" -0 "$wren" "$folder/wren" "\$@"
END
chmod +x "$wren"
play() {
    local said
    said=$(timeout 900 "$wren" --script "$1" 2>&1) && echo passed || echo "failed: $1: $(tail -5 <<<"$said")"
}
export -f play
played=$(printf '%s\n' tests/play/*.play | xargs -P "$(nproc)" -I{} bash -c 'play {}')
grep -v '^passed$' <<<"$played"
failed=$(grep -c '^failed' <<<"$played")
echo "$(grep -c '^passed$' <<<"$played") passed, $failed failed"
[ "$failed" = 0 ]
