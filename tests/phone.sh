#!/bin/bash
# Builds the game for a phone as docs/phone.md says, and plays tests/play there under emulation. Debian's packages for a
# phone's processor (ARM64) stand in for what that page asks for: the NDK, which has the phone's system and Clang with
# its C++ library, and the libraries that vcpkg has built.
source "$(dirname "$(readlink -f "$0")")/../tools/setup.sh"

llvm=19 target=aarch64-linux-gnu
folder=$top/build/arm64 phone=$top/build/arm64_system
export ANDROID_NDK_HOME=$phone/ndk VCPKG_ROOT=$phone/vcpkg
system=$ANDROID_NDK_HOME/sysroot installed=$VCPKG_ROOT/installed/arm64-android

# unpack FOLDER PACKAGE...: with all that they need and that is not there yet. What one builds with goes into FOLDER,
# what runs into the system.
unpack() {
    local folder=$1 package into
    apt-get install -y -q --download-only "${@:2}" || return
    for package in "$phone"/apt/archives/*.deb; do
        into=$system
        [[ $package == *-dev_* ]] && into=$folder
        dpkg-deb -x "$package" "$into" && dpkg-deb -f "$package" >>"$phone/apt/status" && rm "$package" || return
        printf 'Status: install ok installed\n\n' >>"$phone/apt/status"
    done
}

unpack_phone() {
    rm -rf "$phone" && mkdir -p "$phone"/apt/{lists,archives}/partial "$installed" "$ANDROID_NDK_HOME/build/cmake"
    : >"$phone/apt/status"
    cat >"$phone/apt/conf" <<END
APT::Architecture "arm64"; APT::Architectures { "arm64"; }; APT::Install-Recommends "false";
Dir::State::status "$phone/apt/status"; Dir::State::Lists "$phone/apt/lists"; Dir::Cache "$phone/apt";
END
    export APT_CONFIG=$phone/apt/conf
    apt-get update -q &&
        unpack "$system" libc6-dev "libgcc-$(gcc -dumpversion)-dev" libc++-$llvm-dev libc++abi-$llvm-dev "${drivers[@]}" &&
        unpack "$phone/built" "${libraries[@]}" || return
    unset APT_CONFIG
    lay_out_system && lay_out_libraries && rm -r "$phone"/{apt,built}
}

lay_out_system() {
    local link
    if [ -d "$system/lib" ]; then  # Debian 12 has some libraries there, and means /usr/lib
        cp -an "$system/lib/." "$system/usr/lib/" && rm -r "$system/lib" || return
    fi
    ln -s usr/lib "$system/lib"
    find "$system" -type l -lname '/*' | while read -r link; do ln -sfn "$system$(readlink "$link")" "$link"; done
    echo 'INPUT()' >"$system/usr/lib/$target/liblog.so"  # only a phone has it, and only there it is called
    cp "$(dirname "$(readlink -f "$(command -v javac)")")"/../include/{jni.h,linux/jni_md.h} "$system/usr/include/"
    local cxx=$system/usr/lib/llvm-$llvm
    cat >"$ANDROID_NDK_HOME/build/cmake/android.toolchain.cmake" <<END
set(CMAKE_SYSTEM_NAME Linux)
set(CMAKE_SYSTEM_PROCESSOR aarch64)
set(ANDROID TRUE)
set(CMAKE_SYSROOT $system)
set(CMAKE_C_COMPILER clang-$llvm)
set(CMAKE_CXX_COMPILER clang++-$llvm)
set(CMAKE_C_COMPILER_TARGET $target)
set(CMAKE_CXX_COMPILER_TARGET $target)
set(CMAKE_CXX_FLAGS_INIT "-nostdinc++ -isystem $cxx/include/c++/v1")
set(CMAKE_EXE_LINKER_FLAGS_INIT "-fuse-ld=lld-$llvm -stdlib=libc++ -L$cxx/lib")
set(CMAKE_SHARED_LINKER_FLAGS_INIT "-fuse-ld=lld-$llvm -stdlib=libc++ -L$cxx/lib -Wl,--no-undefined")
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
set(CMAKE_FIND_ROOT_PATH_MODE_LIBRARY ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_INCLUDE ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_PACKAGE ONLY)
END
}

# As vcpkg does it.
lay_out_libraries() {
    local built=$phone/built/usr link
    find "$built/include/$target" -type l -delete  # they lead back to what lies above them
    cp -r "$built/include/$target/." "$built/include" && rm -r "$built/include/$target" &&
        find "$built/share" -name '*.pc' -exec cp -t "$built/lib/$target/pkgconfig" {} + &&  # Debian 13 has some there
        mv "$built"/{include,share} "$installed" && mv "$built/lib/$target" "$installed/lib" || return
    find "$installed/lib" -xtype l | while read -r link; do
        ln -sfn "$system/usr/lib/$target/$(basename "$(readlink "$link")")" "$link"
    done
    sed -i "s|/usr|\${pcfiledir}/../..|g; s|/$target||g" "$installed"/lib/pkgconfig/*.pc
}

set_up
install clang-$llvm lld-$llvm qemu-user default-jdk-headless

# The page's own words: where the libraries are, and what cmake is told.
page=$(sed -n '/PKG_CONFIG_LIBDIR=/,/[^\\]$/p' docs/phone.md)
eval "export $(grep -o 'PKG_CONFIG_LIBDIR=[^ ]*' <<<"$page")"
options=$(eval echo $(grep -o -- '-D[^ ]*' <<<"$page"))

made_of=$(declare -f unpack unpack_phone lay_out_system lay_out_libraries
    echo $llvm "$(gcc -dumpversion)" "${drivers[@]}" "${libraries[@]}" "$options")
if [ "$(cat "$phone/made_of" 2>/dev/null)" != "$made_of" ]; then
    echo "Unpacking a phone's system."
    rm -rf "$folder"
    unpack_phone >"$phone.log" 2>&1 || fail "$(tail -20 "$phone.log")"
    echo "$made_of" >"$phone/made_of"
fi
build "$folder" "$options" all wren
unlock

# A script's `kill` starts the program anew by the name it was started with: that of this file.
export wren=$folder/emulated_wren SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
cat >"$wren" <<END
#!/bin/bash
export QEMU_SET_ENV=LD_LIBRARY_PATH=$system/usr/lib/llvm-$llvm/lib
exec qemu-aarch64 -L "$system" -0 "$wren" "$folder/wren" "\$@"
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
