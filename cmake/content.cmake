# The content folder: what keepwright-content generates, and the files that are written by hand.

set(CONTENT_DIR ${CMAKE_BINARY_DIR}/content)

# The families that are made with the game's own rules, and again when those change.
set(GENERATOR_war_map_USES sim)
# The families that draw with the shapes of another.
set(GENERATOR_effects_USES generator_sects)

add_part(generator_kit FOLDER content/generator/kit OPTIMISED
  USES core lib::cairo lib::stb lib::gltf lib::sndfile lib::zlib)

# Each folder beside kit/ is a family, and a build step that is redone when its code or the kit's is.
file(GLOB entries CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/content/generator
  ${PROJECT_SOURCE_DIR}/content/generator/*)
list(FILTER entries EXCLUDE REGEX "^kit$|\\.")
add_library(generator INTERFACE)
target_link_libraries(generator INTERFACE generator_kit)
add_custom_target(content ALL)
foreach(family ${entries})
  add_part(generator_${family} FOLDER content/generator/${family} OPTIMISED
    USES generator_kit ${GENERATOR_${family}_USES})
  target_link_libraries(generator INTERFACE generator_${family})

  set(listing ${CMAKE_BINARY_DIR}/content-lists/${family}.txt)
  add_custom_command(OUTPUT ${listing}
    COMMAND keepwright-content ${family} ${CONTENT_DIR} ${listing}
    DEPENDS generator_${family} generator_kit ${GENERATOR_${family}_USES}
    COMMENT "Generating content: ${family}" VERBATIM)
  add_custom_target(content_${family} DEPENDS ${listing})
  add_dependencies(content content_${family})
endforeach()
add_program(keepwright-content content/generator/main.cpp generator)

set(copies "")
mirror_folder(copies content/shaders ${CONTENT_DIR})
mirror_folder(copies content/texts ${CONTENT_DIR})

# The English table is written as a file a topic; each begins with its name in the joined one.
set(english ${CONTENT_DIR}/ZARN_BOOT/i18n_en.tsv)
file(GLOB topics CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/content/translations/*.tsv)
add_custom_command(OUTPUT ${english}
  COMMAND ${CMAKE_COMMAND} -E make_directory ${CONTENT_DIR}/ZARN_BOOT
  COMMAND awk [[FNR == 1 { name = FILENAME; sub(".*/", "", name); print "# " name } 1]] ${topics}
    > ${english}
  DEPENDS ${topics} COMMENT "Joining the English table" VERBATIM)
list(APPEND copies ${english})

add_custom_target(content_copies DEPENDS ${copies})
add_dependencies(content content_copies)
