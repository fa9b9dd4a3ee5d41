# A test program for each folder of tests/, labelled with its name; the fuzzers; the benchmarks.

include(GoogleTest)

# tests/support/<name>/ holds fixtures for the tests of <name> and of everything above it.
# Only these libraries see the build's paths, so that ccache can share the tests between checkouts.
function(add_support name)
  add_part(${name}_support FOLDER tests/support/${name} USES lib::gtest ${ARGN})
  get_target_property(type ${name}_support TYPE)
  if(type STREQUAL STATIC_LIBRARY)
    target_link_libraries(${name}_support PRIVATE build_paths)
  endif()
endfunction()

# add_tests(name [NEEDS targets to build first...] [USES targets to link...])
function(add_tests name)
  cmake_parse_arguments(TESTS "" "" "NEEDS;USES" ${ARGN})
  glob_sources(sources tests/${name})
  if(NOT sources)
    return()
  endif()
  add_executable(${name}_tests ${sources})
  target_link_libraries(${name}_tests PRIVATE ${name}_support ${TESTS_USES})
  set_up_target(${name}_tests QUICK)
  foreach(target ${TESTS_NEEDS})
    if(TARGET ${target})
      add_dependencies(${name}_tests ${target})
    endif()
  endforeach()
  # Each test runs in a process of its own: the game's services are process-wide.
  gtest_discover_tests(${name}_tests DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES
    PROPERTIES LABELS ${name} TIMEOUT 600)
endfunction()

add_support(core core)
add_support(engine engine core_support)
add_support(data data core_support)
add_support(sim sim data_support)
add_support(server server sim_support)
add_support(launch launch engine_support sim_support)
add_support(net net launch_support server_support lib::xml)
add_support(stage stage net_support)
add_support(services services packer stage_support lib::httplib)
add_support(content generator engine_support data)

add_tests(core)
add_tests(engine NEEDS content_copies content_fonts content_interface)
add_tests(data)
add_tests(sim)
add_tests(server NEEDS keepwright-server)
add_tests(launch NEEDS content_copies content_fonts)
add_tests(net NEEDS content_copies keepwright-server)
add_tests(content NEEDS content server_tables)

foreach(module ${KEEPWRIGHT_MODULES})
  if(NOT TARGET ${module}_support)
    add_support(${module} ${module} ${below}_support)
  endif()
  if(NOT TARGET ${module}_tests)
    add_tests(${module} NEEDS content keepwright-server)
  endif()
  set(below ${module})
endforeach()
if(TARGET app_tests)
  add_dependencies(app_tests keepwright)
endif()

# The system's Python, since python3-pil is a package of the system.
add_test(NAME phases.judge COMMAND /usr/bin/python3 ${PROJECT_SOURCE_DIR}/tests/phases/judge_test.py)
set_tests_properties(phases.judge PROPERTIES LABELS autopilot)

# tests/fuzz/<name>_fuzz.cpp is a libFuzzer program. As a test it replays its corpus;
# built by the sanitize preset, it has the coverage to search for more.
file(GLOB fuzzers CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/fuzz/*_fuzz.cpp)
foreach(source ${fuzzers})
  string(REGEX REPLACE ".*/(.*)_fuzz\\.cpp" "\\1" name ${source})
  add_executable(${name}_fuzz ${source})
  target_link_libraries(${name}_fuzz PRIVATE sim wire)
  target_link_options(${name}_fuzz PRIVATE -fsanitize=fuzzer)
  set_up_target(${name}_fuzz QUICK)
  file(GLOB corpus CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/fuzz/corpus/${name}/*)
  if(NOT corpus)
    message(FATAL_ERROR "tests/fuzz/corpus/${name}/ needs at least one input")
  endif()
  add_test(NAME fuzz.${name} COMMAND ${name}_fuzz ${corpus})
  set_tests_properties(fuzz.${name} PROPERTIES LABELS fuzz TIMEOUT 600)
endforeach()

# Every benchmark is in keepwright-bench. bench_<name> is bench/<name>_bench.cpp alone: quicker to
# build while working on it, since it needs only the module that its name begins with.
file(GLOB benchmarks CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/bench/*.cpp)
if(KEEPWRIGHT_OPTIMISE_ALL AND benchmarks)
  add_executable(keepwright-bench ${benchmarks})
  target_link_libraries(keepwright-bench PRIVATE app_support lib::benchmark benchmark_main)
  set_up_target(keepwright-bench OPTIMISED)
  add_dependencies(keepwright-bench content)

  set(shared ${benchmarks})
  list(FILTER shared EXCLUDE REGEX "_bench\\.cpp$")
  list(FILTER benchmarks INCLUDE REGEX "_bench\\.cpp$")
  foreach(source ${benchmarks})
    string(REGEX REPLACE ".*/(.*)_bench\\.cpp" "\\1" name ${source})
    string(REGEX REPLACE "_.*" "" module ${name})
    if(NOT TARGET ${module}_support)
      set(module app)
    endif()
    add_executable(bench_${name} EXCLUDE_FROM_ALL ${source} ${shared})
    target_link_libraries(bench_${name} PRIVATE ${module}_support lib::benchmark benchmark_main)
    set_up_target(bench_${name} OPTIMISED)
  endforeach()
elseif(benchmarks)
  # Only compiled, so that a change which breaks one is noticed.
  add_library(bench_objects OBJECT ${benchmarks})
  target_link_libraries(bench_objects PRIVATE lib::benchmark lib::gtest)
  set_up_target(bench_objects QUICK)
endif()

# The tours of tests/app read it.
configure_file(tests/optional_content.txt optional_content.txt COPYONLY)
