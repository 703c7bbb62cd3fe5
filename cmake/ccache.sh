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
header=  # the precompiled header, if this call creates one
for argument; do
    shift
    # Otherwise, ccache would count the old precompiled header among the included files, and other
    # copies could not use the new one.
    case $argument in *.gch) header=$argument && rm -f "$header" "$header.sum" ;; esac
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
{ mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null || exec "$@"
# GCC writes other bytes each time it precompiles the same header. Copies that were built at the
# same time would share no file that uses it, so ccache compares checksums of the included files.
export CCACHE_PCH_EXTSUM=1
[ -n "$header" ] || exec ccache "$@"
ccache "$@" || exit
sed 's/^[^:]*://; s/\\$//' "$header.d" | xargs sha256sum >"$header.sum"
