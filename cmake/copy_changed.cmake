# Copies a folder that a generator has written to where it is built from. Files that say the same as
# before keep their dates, so that nothing is compiled for them again.
#
#   cmake -DFROM=... -DTO=... -P copy_changed.cmake
file(GLOB_RECURSE files RELATIVE ${FROM} ${FROM}/*)
foreach(file ${files})
    get_filename_component(folder ${TO}/${file} DIRECTORY)
    file(MAKE_DIRECTORY ${folder})
    file(COPY_FILE ${FROM}/${file} ${TO}/${file} ONLY_IF_DIFFERENT)
endforeach()
