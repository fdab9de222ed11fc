#!/bin/bash
# tools/setup.sh on a small project of its own, in a folder with an odd name.
home=$(mktemp -d)
trap 'rm -rf "$home"' EXIT
mkdir -p "$home/a blank"/{tools,build}
cp "$(dirname "$0")/../tools/setup.sh" "$home/a blank/tools"
source "$home/a blank/tools/setup.sh"
printf '%s\n' 'cmake_minimum_required(VERSION 3.25)' 'project(small C)' 'add_compile_options(-Wall)' \
    'add_library(small STATIC clean.c careless.c)' >CMakeLists.txt
echo 'int clean;' >clean.c
echo 'void careless(void) { int unused; }' >careless.c

# expect STATUS PATTERN COMMAND...: how it ends, and all that it says
expect() {
    local says status
    says=$("${@:3}" 2>&1)
    status=$?
    [ $status = "$1" ] && [[ $says == $2 ]] && return
    echo "line ${BASH_LINENO[0]}: expected $1 and '$2', found $status and '$says'"
    exit 1
}
builds() { STRICT=$1 build build/small "" all; }

PATH=/nowhere expect 0 '*packages*: g++ ninja' install g++ ninja  # no system that it knows: it tells, and goes on

expect 0 '*unused variable*' builds OFF
expect 0 '' builds OFF
expect 1 '*unused variable*' builds ON  # although it was compiled before
expect 1 '' grep clean.c build/small.log  # nor need the others be compiled again
expect 1 '*unused variable*' builds ON
echo 'int careless;' >careless.c
expect 0 '' builds ON

