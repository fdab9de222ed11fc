#!/bin/bash
# fuzz.sh [SECONDS]: runs the readers of level files on random texts, on all cores, with libFuzzer (of clang).
# What it finds is written to build/fuzz; a text that showed a fault belongs into tests/levels/damaged once it is mended.
source "$(dirname "$(readlink -f "$0")")/../../tools/setup.sh"

mkdir -p build/fuzz/found
lock
install "${packages[@]}" clang libclang-rt-dev
build build/play "" fuzzer
unlock
cd build/fuzz && exec ../play/fuzz_levels -max_total_time="${1:-60}" -fork="$(nproc)" -timeout=5 -max_len=8192 \
    -close_fd_mask=1 -dict=../../tests/levels/fuzz.dict found ../../tests/levels/damaged
