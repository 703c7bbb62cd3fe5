# Adds the suites of a test program to ctest, which includes this file when it starts. The tests of
# a suite run in one process, because starting a process takes longer than most tests.
#
# If the environment variable TEST_NAME is set, adds only the tests whose names match this regular
# expression.
if(NOT EXISTS ${PROGRAM})
    add_test(${ROOM}.NotBuilt ${PROGRAM})  # fails
    return()
endif()
if(NOT EXISTS ${TEST_LIST} OR NOT ${TEST_LIST} IS_NEWER_THAN ${PROGRAM})
    execute_process(COMMAND ${PROGRAM} --gtest_list_tests OUTPUT_FILE ${TEST_LIST}
                    COMMAND_ERROR_IS_FATAL ANY)
endif()
set(suites)
file(READ ${TEST_LIST} text)
string(REGEX REPLACE " +#[^\n]*" "" text "${text}")  # values of parameters
string(REPLACE "\n" ";" lines "${text}")
foreach(line ${lines})
    if(line MATCHES "^([^ ]+)\\.$")
        set(suite ${CMAKE_MATCH_1})
        set(tests_${suite})
    elseif(line MATCHES "^  ([^ ]+)")
        set(test ${suite}.${CMAKE_MATCH_1})
        if("${ROOM}.${test}" MATCHES "$ENV{TEST_NAME}")
            list(APPEND suites ${suite})
            string(APPEND tests_${suite} "${test}:")
        endif()
    endif()
endforeach()
list(REMOVE_DUPLICATES suites)
foreach(suite ${suites})
    add_test(${ROOM}.${suite} ${PROGRAM} --gtest_brief=1 --gtest_filter=${tests_${suite}})
    set_tests_properties(${ROOM}.${suite} PROPERTIES WORKING_DIRECTORY ${SOURCE_FOLDER})
endforeach()
