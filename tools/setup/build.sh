#!/bin/bash
# build.sh PRESET [TARGET...]: installs missing packages, configures the build the first time, and
# builds. Prints nothing if there was nothing to do.
set -euo pipefail
cd "$(dirname "$0")/../.."
preset=$1
shift
tools/setup/install.sh
mkdir -p build
# After a build with sudo, files belong to root. A later build would fail somewhere in the middle.
read_only=$(find build/ ! -writable ! -type l -print -quit)
if [ -n "$read_only" ]; then
    echo "You can't change $PWD/$read_only. If you have built the game with sudo, take over its files:" >&2
    echo "    sudo chown -R $(id -un) '$PWD/build/'" >&2
    exit 1
fi
# The messages about a full disk can be missing, because CMake's log is on the same disk.
report_full_disk() {
    local status=$? space
    space=$(df --output=avail --block-size=M build/ | tail -n 1 | tr -dc 0-9)
    [ $status = 0 ] || [ "${space:-100}" -ge 100 ] ||
        printf '\nThe disk is nearly full: only %s MB are left for %s/build/.\n' "$space" "$PWD" >&2
}
trap report_full_disk EXIT
# Waits for other builds of this preset: two at once write the same files, and the compiler crashes.
# Some network file systems can't lock files: flock then fails with another status than 1.
exec 9>"build/$preset.lock"
flock --nonblock 9 2>/dev/null || [ $? != 1 ] || {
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
# Prints the output of ninja, but not the long command that stands above the message of a failed
# step. If there is no message, prints the command. In a terminal, shows the progress in a single
# line.
print_messages() {
    local line command='' clear=''
    [ ! -t 1 ] || [ "${TERM-dumb}" = dumb ] || clear=$'\e[K'
    while IFS= read -r line; do
        case $line in
            "ninja: no work to do." | "-- "*) ;;  # "-- ": CMake has configured the build again
            \[[0-9]*/*) [ -z "$clear" ] || printf '\e[K\e[?7l%s\e[?7h\r' "$line" ;;  # does not wrap
            FAILED:*) IFS= read -r command ;;
            ninja:*) printf '%s\n' "$clear${command:+$command$'\n'}$line" ;;
            *) printf '%s\n' "$clear$line" && command= ;;
        esac
    done
    printf '%s' "$clear"
}
cmake --build --preset "$preset" ${1:+--target "$@"} 2>&1 | print_messages
