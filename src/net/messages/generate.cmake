# Generates the message classes and the stubs and hooks of the services from schema/messages.
set(schemas ${CMAKE_SOURCE_DIR}/schema/messages)
set(folder ${CMAKE_BINARY_DIR}/generated)
set(written ${CMAKE_BINARY_DIR}/written_messages)
set(copy ${CMAKE_SOURCE_DIR}/cmake/copy_changed.cmake)
file(GLOB_RECURSE protos CONFIGURE_DEPENDS RELATIVE ${schemas} ${schemas}/*.proto)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schemas}/services.txt)
file(STRINGS ${schemas}/services.txt services REGEX "=")

list(TRANSFORM protos REPLACE "[.]proto$" "" OUTPUT_VARIABLE stems)
list(TRANSFORM services REPLACE "=.*" "" OUTPUT_VARIABLE stubs)
list(APPEND stubs gameserver/services rankserver/services)
set(classes ${stems})
list(TRANSFORM classes PREPEND ${folder}/)
list(TRANSFORM classes APPEND .pb.cc)
list(TRANSFORM stubs PREPEND ${folder}/)
list(TRANSFORM stubs APPEND .cc)
set(headers ${classes} ${stubs})
list(TRANSFORM headers REPLACE "[.]cc$" ".h")

list(JOIN services "," parameter)
list(TRANSFORM protos PREPEND ${schemas}/ OUTPUT_VARIABLE inputs)
add_custom_command(OUTPUT ${classes} ${stubs} ${headers}
                   COMMAND ${CMAKE_COMMAND} -E make_directory ${written}
                   COMMAND protobuf::protoc --proto_path=${schemas} --cpp_out=${written}
                           --plugin=protoc-gen-net=$<TARGET_FILE:netgen> --net_out=${parameter}:${written}
                           ${protos}
                   COMMAND ${CMAKE_COMMAND} -DFROM=${written} -DTO=${folder} -P ${copy}
                   DEPENDS netgen ${copy} ${inputs} ${schemas}/services.txt
                   COMMENT "Writing the messages' code" VERBATIM)
list(APPEND sources ${classes} ${stubs})

# With the undefined-behaviour sanitizer, this code would take five times as long to build.
set_source_files_properties(${classes} ${stubs} PROPERTIES COMPILE_OPTIONS -fno-sanitize=undefined)
