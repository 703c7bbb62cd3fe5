# Generates the structs and classes of the tables from schema/tables.schema.
set(schema ${CMAKE_SOURCE_DIR}/schema/tables.schema)
set(folder ${CMAKE_BINARY_DIR}/generated/config/tables)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schema})

set(generated ${folder}/enums.h ${folder}/all_tables.cpp)
foreach(i RANGE 7)
    list(APPEND generated ${folder}/tables${i}.cpp)
endforeach()
file(STRINGS ${schema} tables REGEX "^table ")
foreach(table ${tables})
    string(REGEX REPLACE "^table [^ ]+ confs/([a-z0-9_]+).*" "${folder}/\\1.h" header "${table}")
    list(APPEND generated ${header})
endforeach()

add_custom_command(OUTPUT ${generated}
                   COMMAND tablegen ${schema} ${folder} 8
                   DEPENDS tablegen ${schema}
                   COMMENT "Writing the tables' code" VERBATIM)
list(APPEND sources ${generated})
