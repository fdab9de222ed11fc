#!/bin/sh
# fuzz.sh [SECONDS]: runs the readers of level files on random texts, on all cores, with libFuzzer (needs clang).
# What it finds is written to build/fuzz; a text that showed a fault belongs into tests/levels/damaged once it is mended.
set -e
cd "$(dirname "$0")/../.."
mkdir -p build/fuzz/found
clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -fno-sanitize-recover=undefined -I. \
    tests/levels/fuzz_readers.cpp game/levels/*.cpp game/shell/values.cpp game/shell/java_bridge.cpp \
    game/shell/phone_shell.cpp engine/log.cpp engine/chance.cpp engine/clock.cpp engine/files.cpp engine/settings.cpp \
    $(pkg-config --cflags --libs libcjson tinyxml2 sqlite3 sdl2) -o build/fuzz/readers
cd build/fuzz
./readers -max_total_time="${1:-60}" -fork="$(nproc)" -timeout=5 -max_len=8192 -close_fd_mask=1 \
    -dict=../../tests/levels/fuzz.dict found ../../tests/levels/damaged
