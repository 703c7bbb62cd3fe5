# Copies generated files to the folder from which they are compiled. Files without changes keep
# their dates, so that they are not compiled again.
#
#   cmake -DFROM=... -DTO=... -P copy_changed.cmake
file(GLOB_RECURSE files RELATIVE ${FROM} ${FROM}/*)
foreach(file ${files})
    get_filename_component(folder ${TO}/${file} DIRECTORY)
    file(MAKE_DIRECTORY ${folder})
    file(COPY_FILE ${FROM}/${file} ${TO}/${file} ONLY_IF_DIFFERENT)
endforeach()
