#!/bin/sh
# build.sh PRESET [TARGET...]: installs missing packages, configures the build the first time, and
# builds. Prints nothing if there was nothing to do.
set -eu
cd "$(dirname "$0")/../.."
preset=$1
shift
tools/setup/install.sh
mkdir -p build
# Waits for other builds of this preset: two at once write the same files, and the compiler crashes.
exec 9>"build/$preset.lock"
flock --nonblock 9 || {
    echo "Waiting until another build has finished." >&2
    flock 9
}
# The build's files contain absolute paths, so they can't be used after the project was copied or
# moved.
source_folder=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
if [ -n "$source_folder" ] && [ ! "$source_folder" -ef . ]; then
    echo "Building everything again, because the project was copied or moved from $source_folder."
    rm -rf "build/$preset"
fi
if [ ! -f "build/$preset/build.ninja" ]; then
    echo "The first build takes some minutes on eight cores, a quarter of an hour on two."
    cmake --preset "$preset" >"build/$preset-configure.log" 2>&1 || {
        cat "build/$preset-configure.log" >&2
        exit 1
    }
fi
# Progress is only shown in a terminal. Otherwise, a build without anything to do prints nothing.
[ -t 1 ] && exec cmake --build --preset "$preset" ${1:+--target "$@"}
status=0
output=$(cmake --build --preset "$preset" ${1:+--target "$@"} -- --quiet 2>&1) || status=$?
[ -z "$output" ] || [ "$output" = "ninja: no work to do." ] || printf '%s\n' "$output"
exit $status
