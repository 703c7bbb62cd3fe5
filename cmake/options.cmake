# Compiler options and libraries for all targets.
option(PLUMORA_SANITIZE "Address and undefined-behaviour sanitizers" OFF)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/lib)
set(CMAKE_INSTALL_RPATH $ORIGIN/../lib)

set(CMAKE_UNITY_BUILD OFF)  # join_sources() in rooms.cmake does it instead

# Warnings end the build. If a newer compiler has new ones, build in spite of them:
#   cmake --preset play -DCMAKE_COMPILE_WARNING_AS_ERROR=OFF
option(CMAKE_COMPILE_WARNING_AS_ERROR "Warnings end the build" ON)
# No warning if an initialiser such as {.width = 3} omits members, because all members have default
# values.
add_compile_options(-Wall -Wextra -Wpedantic -Wno-missing-field-initializers
                    -fno-semantic-interposition)
# No warning about types that use an anonymous namespace outside of the main file, because
# join_sources() in rooms.cmake includes each file into another one.
add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
# With concepts, Clang 16 takes a function of Boost.Beast and its friend declaration for two functions,
# and reports an ambiguous call.
add_compile_definitions($<$<CXX_COMPILER_ID:Clang>:BOOST_ASIO_DISABLE_CONCEPTS>)
if(PLUMORA_SANITIZE)
    set(CMAKE_CXX_FLAGS_DEBUG "-Og -g1")  # -Og compiles faster than -O0 and -O1
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined
                        -fno-omit-frame-pointer)
    # Both options save a third of the build time. The first one turns off checks of pointers whose
    # faults the address sanitizer finds, too. Only a cast to a wrong class that is not larger than
    # the right one goes unnoticed. The second one checks memory accesses in functions instead of
    # inline code.
    add_compile_options(-fno-sanitize=null,alignment,vptr,object-size,pointer-overflow
                        --param=asan-instrumentation-with-call-threshold=0)
    add_link_options(-fsanitize=address,undefined)
else()
    set(CMAKE_CXX_FLAGS_RELEASE "-O2")  # without NDEBUG, so that assertions stay active
endif()
# Loads all libraries when a program starts, even if it calls none of their functions. Panels and
# components register themselves when their library is loaded.
add_link_options(-Wl,--no-undefined -Wl,--no-as-needed)

# ccache.sh needs Ninja, which runs the compiler in the build folder. Make runs it in others, too.
find_program(CCACHE ccache)
# The build folder can be a link to another disk: ../.. does not lead back from there.
file(REAL_PATH ${CMAKE_BINARY_DIR} real_build)
file(REAL_PATH ${CMAKE_SOURCE_DIR} real_source)
file(RELATIVE_PATH to_source ${real_build} ${real_source})
if(CCACHE AND to_source AND CMAKE_GENERATOR MATCHES Ninja)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/ccache.sh ${CMAKE_SOURCE_DIR}
        ${CMAKE_BINARY_DIR} ${to_source})
    # Programs are started in the project's folder, so the paths that they print begin there.
    add_compile_options(-fpch-preprocess -ffile-prefix-map=${to_source}=
                        -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
endif()

# Debian's packages come first. Otherwise, CMake would prefer those of other package managers that are
# in the PATH, such as Anaconda, and a newer protoc writes code that doesn't fit Debian's library.
list(APPEND CMAKE_PREFIX_PATH /usr)
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Boost 1.81 REQUIRED CONFIG)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(Protobuf REQUIRED)
find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(pugixml REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2 SDL2_ttf SDL2_image SDL2_mixer
    freetype2 libpng libgif libutf8proc)
pkg_check_modules(XXHASH REQUIRED IMPORTED_TARGET libxxhash)
