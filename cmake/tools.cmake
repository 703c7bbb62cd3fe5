# Three libraries for tests, benchmarks and ./dev: headless_match plays matches without showing them,
# watched_match shows them, and drive plays the whole game automatically.
find_sources(sources ${CMAKE_SOURCE_DIR}/tools/headless)
join_sources(headless_match)
add_library(headless_match STATIC ${sources})
target_include_directories(headless_match PUBLIC tools)
target_link_libraries(headless_match PUBLIC match)
use_room_headers(headless_match)

set(sources tools/drive/watched_match.cpp)
join_sources(watched_match)
add_library(watched_match STATIC ${sources})
target_link_libraries(watched_match PUBLIC headless_match match_view)
use_room_headers(watched_match)

find_sources(sources ${CMAKE_SOURCE_DIR}/tools/drive)
list(REMOVE_ITEM sources tools/drive/watched_match.cpp)
join_sources(drive)
add_library(drive STATIC ${sources})
target_link_libraries(drive PUBLIC watched_match client local_server)
use_room_headers(drive)

# The developers' tool. Each subcommand is a file in tools/dev. event_listener.cpp is compiled alone,
# because it includes the lists of events a second time: lists that were precompiled, or included by
# another file before, would be missing.
set_source_files_properties(tools/dev/event_listener.cpp PROPERTIES SKIP_PRECOMPILE_HEADERS ON
                            SKIP_UNITY_BUILD_INCLUSION ON)
set(sources)
foreach(folder dev pack trajectory)
    find_sources(found ${CMAKE_SOURCE_DIR}/tools/${folder})
    list(APPEND sources ${found})
endforeach()
join_sources(plumora_dev)
add_executable(plumora_dev ${sources})
target_include_directories(plumora_dev PRIVATE tools tools/dev)
target_link_libraries(plumora_dev PRIVATE drive account pugixml::pugixml)
use_room_headers(plumora_dev)

# Builds the package, which contains everything that the game loads. It is built again when a file
# in content/ or the packing program has changed.
file(GLOB_RECURSE content CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/*)
set(package ${CMAKE_BINARY_DIR}/package)
# This list of files changes when a file is added or removed. Then the package is built again.
file(CONFIGURE OUTPUT ${package}.list CONTENT "${content}")
# The stamp has the date of the start, so that files that were edited in the meantime are newer.
add_custom_command(OUTPUT ${package}.stamp
    COMMAND ${CMAKE_COMMAND} -E touch ${package}.started
    COMMAND plumora_dev assets pack ${package}
    COMMAND ${CMAKE_COMMAND} -E rename ${package}.started ${package}.stamp
    DEPENDS plumora_dev ${content} ${package}.list WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Packing the game's assets" VERBATIM)
add_custom_target(package ALL DEPENDS ${package}.stamp)
add_dependencies(package fonts)

add_executable(tablegen tools/tablegen/main.cpp tools/tablegen/schema.cpp)
target_link_libraries(tablegen PRIVATE fmt::fmt)

file(GLOB sources CONFIGURE_DEPENDS tools/netgen/*.cpp)
add_executable(netgen ${sources})
target_link_libraries(netgen PRIVATE protobuf::libprotoc protobuf::libprotobuf)

if(PLUMORA_SANITIZE)
    file(GLOB tests CONFIGURE_DEPENDS tests/tools/*.cpp tools/pack/*.cpp
         tools/trajectory/*.cpp)
    add_executable(test_tools ${tests})
    target_include_directories(test_tools PRIVATE tools tests)
    target_link_libraries(test_tools PRIVATE client pugixml::pugixml GTest::gmock GTest::gtest_main)
    target_precompile_headers(test_tools REUSE_FROM ${TEST_HEADERS})
    add_dependencies(test_tools package)  # and with it plumora_dev, which a test runs
    add_suites(tools)
endif()
