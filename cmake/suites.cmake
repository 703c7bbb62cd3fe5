# Adds the suites of a test program to ctest, which includes this file when it starts. The tests of
# a suite run in one process, because starting a process takes longer than most tests. The output
# names each test before it runs, so that the last name is the test that has crashed or hung.
#
# Two environment variables select tests: TEST_ROOM is the name of their room, TEST_NAME a regular
# expression that their names match, in upper or lower case. Without them, all tests are added.
if(NOT "$ENV{TEST_ROOM}" MATCHES "^(${ROOM})?$")
    return()
endif()
if(NOT EXISTS ${PROGRAM})
    add_test(${ROOM}.NotBuilt ${PROGRAM})  # fails
    return()
endif()
if(NOT EXISTS ${TEST_LIST} OR NOT ${TEST_LIST} IS_NEWER_THAN ${PROGRAM})
    execute_process(COMMAND ${PROGRAM} --gtest_list_tests OUTPUT_VARIABLE text
                    COMMAND_ERROR_IS_FATAL ANY)
    file(WRITE ${TEST_LIST} "${text}")  # only if the program has not failed
endif()
set(suites)
string(TOLOWER "$ENV{TEST_NAME}" pattern)
file(READ ${TEST_LIST} text)
string(REGEX REPLACE " +#[^\n]*" "" text "${text}")  # values of parameters
string(REPLACE "\n" ";" lines "${text}")
foreach(line ${lines})
    if(line MATCHES "^([^ ]+)\\.$")
        set(suite ${CMAKE_MATCH_1})
        set(tests_${suite})
    elseif(line MATCHES "^  ([^ ]+)")
        set(test ${suite}.${CMAKE_MATCH_1})
        string(TOLOWER "${ROOM}.${test}" name)
        if(name MATCHES "${pattern}")
            list(APPEND suites ${suite})
            string(APPEND tests_${suite} "${test}:")
        endif()
    endif()
endforeach()
list(REMOVE_DUPLICATES suites)
foreach(suite ${suites})
    add_test(${ROOM}.${suite} ${PROGRAM} --gtest_filter=${tests_${suite}})
    set_tests_properties(${ROOM}.${suite} PROPERTIES WORKING_DIRECTORY ${SOURCE_FOLDER})
endforeach()
