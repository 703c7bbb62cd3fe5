add_executable(make_trig_tables ${CMAKE_SOURCE_DIR}/tools/generators/trig_tables.cpp)
set(trig_tables ${CMAKE_BINARY_DIR}/generated/match/trig_tables.cpp)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/generated/match)
add_custom_command(OUTPUT ${trig_tables} COMMAND make_trig_tables ${trig_tables}
                   DEPENDS make_trig_tables VERBATIM)
list(APPEND sources ${trig_tables})
