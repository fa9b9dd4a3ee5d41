# The client, the development server, the update packer and the benchmarks.

add_program(keepwright src/app/main.cpp app)
if(TARGET keepwright)
  add_dependencies(keepwright content)
endif()

add_part(packer FOLDER tools/pack USES services)
add_program(keepwright-pack tools/pack/main.cpp packer)

set(SERVER_TABLES_DIR ${CMAKE_BINARY_DIR}/server-tables)
set(copies "")
mirror_folder(copies server/tables ${SERVER_TABLES_DIR})
# The war's server stands on the same ground as its clients.
set(map kv_map_7.bytes)
add_custom_command(OUTPUT ${SERVER_TABLES_DIR}/${map}
  COMMAND ${CMAKE_COMMAND} -E copy ${CONTENT_DIR}/ZARN_World3D/${map} ${SERVER_TABLES_DIR}/${map}
  DEPENDS ${CMAKE_BINARY_DIR}/content-lists/war_map.txt COMMENT "Copying ${map}" VERBATIM)
list(APPEND copies ${SERVER_TABLES_DIR}/${map})
add_custom_target(server_tables DEPENDS ${copies})
# What ticks 30 times a second is optimised in every preset.
set(live_topics rooms battlefield war)
list(JOIN live_topics "|" live)
add_part(server FOLDER server EXCLUDE "^server/(${live})/" USES sim wire lib::sqlite)
foreach(topic ${live_topics})
  add_part(server_${topic} FOLDER server/${topic} OPTIMISED USES server)
  target_link_libraries(server PUBLIC server_${topic})
endforeach()
add_dependencies(server server_tables)
add_program(keepwright-server server/main.cpp server)

# Where tests and benchmarks find what the build made.
add_library(build_paths INTERFACE)
target_compile_definitions(build_paths INTERFACE
  KEEPWRIGHT_CONTENT_DIR="${CONTENT_DIR}"
  KEEPWRIGHT_SERVER_TABLES="${SERVER_TABLES_DIR}"
  KEEPWRIGHT_SAVED_TOWNS="${PROJECT_SOURCE_DIR}/tests/server/saved"
  KEEPWRIGHT_SERVER_PROGRAM="${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/keepwright-server")
