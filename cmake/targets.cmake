# What every target of ours shares: globbed sources, an optimisation level and the precompiled header.

set(OPTIMISED_FLAGS -O2)
set(QUICK_FLAGS -O0)
if(KEEPWRIGHT_SANITIZE)
  set(OPTIMISED_FLAGS -O1)
endif()

# A precompiled header only serves code built at its own optimisation level, so there are two.
# They are compiled from standard input in /, not by target_precompile_headers: that way they hold no
# path of this checkout, and ccache can give one checkout the objects of another.
get_directory_property(common_options COMPILE_OPTIONS)
get_directory_property(common_definitions COMPILE_DEFINITIONS)
list(TRANSFORM common_definitions PREPEND -D)
set(header ${PROJECT_SOURCE_DIR}/cmake/precompiled.hpp)

# Ninja goes by dates, but an upgrade of the system brings headers older than the build, and another compiler.
# So each build first asks the compiler whether it still takes the result.
foreach(level OPTIMISED QUICK)
  set(pch ${CMAKE_BINARY_DIR}/${level}.pch)
  set(compile
    ${CMAKE_CXX_COMPILER} -std=c++20 ${common_options} ${common_definitions} ${${level}_FLAGS})
  add_custom_target(check_${level} BYPRODUCTS ${pch}.refused
    COMMAND ${compile} -Xclang -fmodules-validate-system-headers -include-pch ${pch}
      -fsyntax-only -x c++ /dev/null 2> /dev/null || ${CMAKE_COMMAND} -E touch ${pch}.refused
    WORKING_DIRECTORY / COMMENT "Checking the precompiled headers (${level})" VERBATIM)
  add_custom_command(OUTPUT ${pch}
    COMMAND ${compile} -fpch-instantiate-templates -Xclang -fno-pch-timestamp
      -MD -MF ${pch}.d -MQ ${pch} -x c++-header - -o ${pch} < ${header}
    WORKING_DIRECTORY /
    DEPENDS ${header} ${pch}.refused DEPFILE ${pch}.d
    COMMENT "Precompiling the common headers (${level})" VERBATIM)
  add_custom_target(precompiled_${level} DEPENDS ${pch})
endforeach()

# level: OPTIMISED, or QUICK for code that is optimised only in the release preset.
function(set_up_target target level)
  if(KEEPWRIGHT_OPTIMISE_ALL)
    set(level OPTIMISED)
  endif()
  set(pch ${CMAKE_BINARY_DIR}/${level}.pch)
  target_compile_options(${target} PRIVATE ${${level}_FLAGS} "SHELL:-include-pch ${level}.pch")
  get_target_property(sources ${target} SOURCES)
  set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${pch})
  add_dependencies(${target} precompiled_${level})
endfunction()

# Every .cpp file below a folder, apart from a program's main.cpp. The paths begin in the project's folder,
# so that what sorts them never meets the names above it: "/app/" also stands in the middle of some.
function(glob_sources result folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}
    ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Replaces a target's sources by units that include up to twenty each: the headers are then read, and
# the templates instantiated, once for all. The deal is made anew when a source changes.
function(unite_sources list target)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${${list}})
  execute_process(COMMAND awk -f cmake/units.awk ${${list}} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
    OUTPUT_VARIABLE deal COMMAND_ERROR_IS_FATAL ANY)
  string(REGEX MATCHALL "[^\n]+" deal "${deal}")
  set(units "")
  foreach(line ${deal})
    string(REGEX MATCH "(.+) (.+)" line "${line}")
    set(unit ${CMAKE_BINARY_DIR}/units/${target}_${CMAKE_MATCH_1}.cpp)
    list(APPEND units ${unit})
    string(APPEND ${unit} "#include \"${CMAKE_MATCH_2}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES units)
  foreach(unit ${units})
    file(CONFIGURE OUTPUT ${unit} CONTENT "${${unit}}" @ONLY)
  endforeach()
  set(${list} ${units} PARENT_SCOPE)
endfunction()

# add_part(name FOLDER dir [EXCLUDE regex] [OPTIMISED] [FUZZED] [USES targets...])
# A static library of a folder's sources; for a folder without any, just what it uses.
function(add_part name)
  cmake_parse_arguments(PART "OPTIMISED;FUZZED" "FOLDER;EXCLUDE" "USES" ${ARGN})
  glob_sources(sources ${PART_FOLDER})
  if(PART_EXCLUDE)
    list(FILTER sources EXCLUDE REGEX "${PART_EXCLUDE}")
  endif()
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${PART_USES})
    return()
  endif()
  # An optimised unit takes too long to wait for after each edit.
  if(KEEPWRIGHT_OPTIMISE_ALL OR NOT PART_OPTIMISED)
    unite_sources(sources ${name})
  endif()

  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC ${PART_USES})
  if(PART_OPTIMISED)
    set_up_target(${name} OPTIMISED)
  else()
    set_up_target(${name} QUICK)
  endif()
  if(PART_FUZZED AND KEEPWRIGHT_SANITIZE)
    target_compile_options(${name} PRIVATE -fsanitize-coverage=inline-8bit-counters,pc-table,trace-cmp)
  endif()
endfunction()

# add_program(name main.cpp targets...)
function(add_program name main)
  if(EXISTS ${PROJECT_SOURCE_DIR}/${main})
    add_executable(${name} ${main})
    target_link_libraries(${name} PRIVATE ${ARGN})
    set_up_target(${name} QUICK)
  endif()
endfunction()

# Keeps a copy of a folder's files below `destination`, and lists the copies in `result`.
function(mirror_folder result folder destination)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/${folder}
    ${PROJECT_SOURCE_DIR}/${folder}/*)
  foreach(file ${files})
    add_custom_command(OUTPUT ${destination}/${file}
      COMMAND ${CMAKE_COMMAND} -E copy ${PROJECT_SOURCE_DIR}/${folder}/${file} ${destination}/${file}
      DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/${file}
      COMMENT "Copying ${folder}/${file}" VERBATIM)
    list(APPEND ${result} ${destination}/${file})
  endforeach()
  set(${result} ${${result}} PARENT_SCOPE)
endfunction()
