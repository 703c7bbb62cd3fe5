#!/bin/sh
# build.sh PRESET [TARGET...]: installs what is missing, configures once, builds. Quiet unless there is news.
set -eu
cd "$(dirname "$0")/../.."
preset=$1
shift
tools/setup/install.sh
mkdir -p build
# Its files name the old folder, so a build that was copied or moved cannot be used.
home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
if [ -n "$home" ] && [ ! "$home" -ef . ]; then
    echo "The build starts anew, because the project was copied or moved from $home."
    rm -rf "build/$preset"
fi
if [ ! -f "build/$preset/build.ninja" ]; then
    echo "The first build takes some minutes on eight cores, half an hour on two."
    cmake --preset "$preset" >"build/$preset-configure.log" 2>&1 || {
        cat "build/$preset-configure.log" >&2
        exit 1
    }
fi
# Progress is for those who watch, and that there is nothing to do is no news.
[ -t 1 ] && exec cmake --build --preset "$preset" ${1:+--target "$@"}
status=0
said=$(cmake --build --preset "$preset" ${1:+--target "$@"} -- --quiet 2>&1) || status=$?
[ -z "$said" ] || [ "$said" = "ninja: no work to do." ] || printf '%s\n' "$said"
exit $status
