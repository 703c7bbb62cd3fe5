#!/bin/sh
# ccache.sh SOURCE_FOLDER BUILD_FOLDER RELATIVE COMPILER ARGUMENTS...: compiles a file with ccache,
# which stores the compiled files. All copies of the project on this machine can use them.
#
# The compiler gets relative paths, because some messages of the sanitizers contain the path that it
# got: they would name a file of another copy. RELATIVE leads from the build folder, where the
# compiler runs, to the source folder.
source=$1
build=$2
relative=${3%/}
shift 3
output=  # the object file or the precompiled header
for argument; do
    shift
    case $argument in *.o | *.gch) output=$argument ;; esac
    path=${argument#-I}
    option=${argument%"$path"}
    case $path/ in
        "$build"/*) path=.${path#"$build"} ;;
        "$source"/*) path=$relative${path#"$source"} ;;
    esac
    set -- "$@" "$option$path"
done
# CCACHE_DEPEND compares the complete included files: GCC can't use a precompiled header if even a
# comment in them has changed. CCACHE_ABSSTDERR prints absolute paths in error messages.
export CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_ABSSTDERR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros
# Without a folder that it can write, such as in a read-only home, ccache does not compile at all.
cache=$(ccache --get-config cache_dir)
{ mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null && set -- ccache "$@"
# GCC writes other bytes each time it precompiles the same header. Copies that were built at the
# same time would share no file that uses it, so ccache compares checksums of the included files.
export CCACHE_PCH_EXTSUM=1
# Otherwise, ccache would count the old precompiled header among the included files, and other
# copies could not use the new one.
rm -f "$output" "$output.sum"

# This file's date is the start of the compilation. The clock of `date` can differ from the one that
# dates the files, for example in a shared folder of a virtual machine.
started=$output.started
: >"$started"
"$@" || exit
# Dates the output back, so that files that were edited in the meantime are newer. Otherwise, Ninja
# would not compile them again.
touch -r "$started" "$output"
rm "$started"
case $output in *.o) exit ;; esac
list_included() {
    sed 's/^[^:]*://; s/\\$//' "$output.d"
}
list_included | xargs sha256sum >"$output.sum"
# After such an edit, the checksums do not belong to this header.
[ -z "$(list_included | xargs sh -c 'find "$@" -newer "$0"' "$output")" ] || rm "$output.sum"
