# The compiler, its flags, and the tools that keep a large tree quick to build.

option(KEEPWRIGHT_OPTIMISE_ALL "Optimise every target, and build the benchmarks" OFF)
option(KEEPWRIGHT_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR CMAKE_CXX_COMPILER_VERSION VERSION_LESS 19)
  message(FATAL_ERROR
    "Keepwright needs clang 19 or later (found ${CMAKE_CXX_COMPILER_ID} "
    "${CMAKE_CXX_COMPILER_VERSION}). g++ 12 destroys a temporary inside a co_await twice. "
    "Run ./check, or: cmake --preset dev")
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_ARCHIVE_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/lib)
set(CMAKE_OPTIMIZE_DEPENDENCIES ON)

add_compile_options(
  -Wall -Wextra -Werror -Wno-missing-designated-field-initializers -Wno-missing-field-initializers
  # With this standard library, every std::stable_sort would raise the first; GLM's vectors, the second.
  -Wno-deprecated-declarations -Wno-range-loop-construct
  # Stack traces and debuggers need the lines; to write types as well costs a sixth of the compile time.
  -gdwarf-4 -gline-tables-only -pthread
  # Client and server must get the same floats from the rules and the simulation.
  -ffp-contract=off
  # Lets ccache reuse an object in another checkout.
  -fdebug-compilation-dir=.)
add_compile_definitions(
  _GLIBCXX_ASSERTIONS
  GLM_FORCE_LEFT_HANDED GLM_FORCE_CTOR_INIT GLM_FORCE_XYZW_ONLY GLM_ENABLE_EXPERIMENTAL)
include_directories(${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR})

if(KEEPWRIGHT_SANITIZE)
  set(sanitizers -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
  add_compile_options(${sanitizers} -fno-omit-frame-pointer)
  add_link_options(${sanitizers})
endif()

# A source includes hundreds of headers: to remember their digests makes a hit twice as fast.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env
    CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_INODECACHE=1
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# Named with its shell, since a copy that came as a zip file or by way of Windows may not be run.
list(PREPEND CMAKE_CXX_COMPILER_LAUNCHER bash ${PROJECT_SOURCE_DIR}/cmake/compile-unit)

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
