# A room is a module: a folder in src/ that is built as one library. Its tests are in tests/<room>,
# its benchmarks in bench/<room>. New files are found automatically.
#
# A room can be inside the folder of another room. It must then be declared first, so that its files
# belong only to it.
#
# If a room has generated code, its generate.cmake appends the generated files to `sources`. They
# are written to generated/ in the build folder.

set(COMMON_HEADERS <algorithm> <array> <chrono> <coroutine> <cstdint> <cstring> <exception> <functional>
    <map> <memory> <optional> <span> <string> <string_view> <type_traits> <unordered_map> <utility>
    <variant> <vector> <fmt/format.h>)

# shared_headers(NAME [PIC] HEADERS headers... USES libraries that provide them...): precompiles
# headers once for all targets with the same compiler options.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/shared_headers.cpp CONTENT "")
function(shared_headers name)
    cmake_parse_arguments(ARG "PIC" "" "HEADERS;USES" ${ARGN})
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/shared_headers.cpp)
    set_target_properties(${name} PROPERTIES POSITION_INDEPENDENT_CODE ${ARG_PIC})
    target_link_libraries(${name} PRIVATE ${ARG_USES})
    target_precompile_headers(${name} PRIVATE ${ARG_HEADERS})
endfunction()
# The shared headers of the rooms and of their tests. CMakeLists.txt replaces them with larger ones
# for the rooms that include more.
shared_headers(common_headers PIC HEADERS ${COMMON_HEADERS} USES fmt::fmt)
set(ROOM_HEADERS common_headers)
if(PLUMORA_SANITIZE)
    shared_headers(common_test_headers HEADERS ${COMMON_HEADERS} <gmock/gmock.h> <gtest/gtest.h>
                   USES fmt::fmt GTest::gmock)
    set(TEST_HEADERS common_test_headers)
endif()

# Sets `result` to the source files in a folder, except those of rooms inside it.
function(find_sources result folder)
    file(GLOB_RECURSE found RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${folder}/*.cpp)
    get_property(inner GLOBAL PROPERTY ROOM_FOLDERS)
    foreach(room ${inner})
        list(FILTER found EXCLUDE REGEX "^[a-z]+/${room}/")
    endforeach()
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# join_sources(TARGET): compiles several files of a target at once, which takes a third less time. It
# writes files that include the files of a folder. In `sources`, they replace the included files,
# which are moved to `parts`. Small folders share a group, and large ones are split by a hash, so
# that a new file changes only a group or two. Files with their own compiler options are compiled
# alone. Names in the anonymous namespaces of a target must differ.
#
# CMake's own unity builds include absolute paths, so that ccache can't use the compiled files in
# another copy of the project. CMake 4.0 can write relative ones: see UNITY_BUILD_RELOCATABLE.
function(join_sources target)
    set(files)
    foreach(file ${sources})
        get_source_file_property(options ${file} COMPILE_OPTIONS)
        get_source_file_property(alone ${file} SKIP_UNITY_BUILD_INCLUSION)
        if(file MATCHES "[.]cpp$" AND NOT options AND NOT alone)
            list(APPEND files ${file})
        endif()
    endforeach()
    set(parts ${files})
    list(FILTER parts EXCLUDE REGEX "^/")
    list(REMOVE_ITEM sources ${parts})
    # Generated files stay in the list, so that they are written before other files include them.
    set(generated ${files})
    list(FILTER generated INCLUDE REGEX "^/")
    set_source_files_properties(${generated} PROPERTIES HEADER_FILE_ONLY ON)  # not compiled alone
    string(REPLACE "${CMAKE_BINARY_DIR}/generated/" "" files "${files}")
    foreach(file ${files})
        get_filename_component(folder ${file} DIRECTORY)
        math(EXPR count_${folder} "0${count_${folder}} + 1")
    endforeach()
    set(groups)
    foreach(file ${files})
        get_filename_component(folder ${file} DIRECTORY)
        string(MAKE_C_IDENTIFIER ${folder} group)
        if(count_${folder} LESS 4)
            set(group small_folders)
        elseif(count_${folder} GREATER 12)
            string(MD5 hash ${file})
            string(SUBSTRING ${hash} 0 2 hash)
            math(EXPR number "0x${hash} * ((${count_${folder}} + 11) / 12) / 256 + 1")
            string(APPEND group _${number})
        endif()
        list(APPEND groups ${group})
        string(APPEND content_${group} "#include \"${file}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES groups)
    foreach(group ${groups})
        list(APPEND sources ${CMAKE_BINARY_DIR}/joined/${target}/${group}.cpp)
        file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/joined/${target}/${group}.cpp
             CONTENT "${content_${group}}")
    endforeach()
    set(sources ${sources} PARENT_SCOPE)
    set(parts ${parts} PARENT_SCOPE)
endfunction()

# list_for_editors(TARGET HEADERS): adds each of the joined files, which are in `parts`, to
# compile_commands.json. This needs a target, which is never built.
function(list_for_editors target headers)
    if(parts)
        add_library(${target}_files OBJECT EXCLUDE_FROM_ALL ${parts})
        get_target_property(libraries ${target} LINK_LIBRARIES)
        target_link_libraries(${target}_files PRIVATE ${libraries})
        target_include_directories(${target}_files PRIVATE
                                   $<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>)
        target_compile_options(${target}_files PRIVATE -fPIC)
        target_precompile_headers(${target}_files REUSE_FROM ${headers})
    endif()
endfunction()

# use_room_headers(TARGET): lets a program or a static library use the shared headers of the rooms.
function(use_room_headers target)
    target_precompile_headers(${target} REUSE_FROM ${ROOM_HEADERS})
    target_compile_options(${target} PRIVATE -fPIC)  # because the headers were precompiled with it
    list_for_editors(${target} ${ROOM_HEADERS})
endfunction()

# add_suites(NAME): lets ctest run the suites of the program test_NAME.
function(add_suites name)
    set(file ${CMAKE_BINARY_DIR}/test_${name}.cmake)
    file(CONFIGURE OUTPUT ${file} CONTENT "set(ROOM ${name})
set(PROGRAM [[${CMAKE_BINARY_DIR}/bin/test_${name}]])
set(TEST_LIST [[${CMAKE_BINARY_DIR}/test_${name}.list]])
set(SOURCE_FOLDER [[${CMAKE_SOURCE_DIR}]])
include([[${CMAKE_SOURCE_DIR}/cmake/suites.cmake]])
")
    set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY TEST_INCLUDE_FILES ${file})
endfunction()

# room(NAME [FOLDER folder in src/] USES other rooms and libraries...
#      [PRIVATE_USES libraries that its headers do not include...]
#      [TEST_USES what only its tests and benchmarks use: also rooms that are declared later...]
#      [PACKAGE if its tests need the game's package])
function(room name)
    cmake_parse_arguments(ARG "PACKAGE" "FOLDER" "USES;PRIVATE_USES;TEST_USES" ${ARGN})
    if(NOT ARG_FOLDER)
        set(ARG_FOLDER ${name})
    endif()
    find_sources(sources ${CMAKE_SOURCE_DIR}/src/${ARG_FOLDER})
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")  # compiled into a program instead
    include(${CMAKE_SOURCE_DIR}/src/${ARG_FOLDER}/generate.cmake OPTIONAL)
    if(NOT sources)  # only headers, or nothing
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE ${ARG_USES})
        return()
    endif()
    # Generated files have a target of their own, which uses no libraries. Otherwise, they would wait
    # for those of the room, and with them all files of the higher rooms.
    set(generated ${sources})
    list(FILTER generated INCLUDE REGEX "^/")
    add_custom_target(${name}_generated DEPENDS ${generated})
    join_sources(${name})
    add_library(${name} SHARED ${sources})
    set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")
    install(TARGETS ${name})
    add_dependencies(${name} ${name}_generated)
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}
                               ${CMAKE_BINARY_DIR}/generated)
    target_link_libraries(${name} PUBLIC ${ARG_USES} PRIVATE ${ARG_PRIVATE_USES})
    if(name STREQUAL engine)
        # The engine's libraries add compiler definitions, so it can't use the shared headers.
        target_precompile_headers(${name} PRIVATE ${COMMON_HEADERS})
        list_for_editors(${name} engine)
    else()
        target_precompile_headers(${name} REUSE_FROM ${ROOM_HEADERS})
        list_for_editors(${name} ${ROOM_HEADERS})
    endif()

    find_sources(tests ${CMAKE_SOURCE_DIR}/tests/${ARG_FOLDER})
    if(tests AND PLUMORA_SANITIZE)
        add_executable(test_${name} ${tests})
        target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
        target_link_libraries(test_${name} PRIVATE ${name} ${ARG_TEST_USES} GTest::gmock GTest::gtest_main)
        target_precompile_headers(test_${name} REUSE_FROM ${TEST_HEADERS})
        add_dependencies(test_${name} fonts)
        if(ARG_PACKAGE)
            add_dependencies(test_${name} package)
        endif()
        add_suites(${name})
    endif()

    find_sources(sources ${CMAKE_SOURCE_DIR}/bench/${ARG_FOLDER})
    set_property(GLOBAL APPEND PROPERTY ROOM_FOLDERS ${ARG_FOLDER})
    if(sources AND NOT PLUMORA_SANITIZE)
        join_sources(bench_${name})
        add_executable(bench_${name} ${sources})
        target_link_libraries(bench_${name} PRIVATE ${name} ${ARG_TEST_USES} benchmark::benchmark_main)
        add_dependencies(bench_${name} fonts)
        use_room_headers(bench_${name})
    endif()
endfunction()
