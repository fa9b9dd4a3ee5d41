# The client's modules, lowest first. A file includes only its own module and those before it;
# tools/check-modules reads this list.
set(KEEPWRIGHT_MODULES
  core engine data sim launch net stage services ui session sprites base world3d effects figures
  heroes skills home screens combat battle features realtime devtools autopilot app)

add_part(core FOLDER src/core FUZZED USES lib::fmt lib::utf8proc lib::crypto Threads::Threads)
add_part(engine FOLDER src/engine OPTIMISED
  USES core lib::sdl lib::epoxy lib::text lib::stb lib::zlib lib::gltf lib::sndfile lib::zip)

# These three know no engine: the server links them too.
add_part(data FOLDER src/data OPTIMISED FUZZED USES core lib::xml lib::zlib)
add_part(sim FOLDER src/sim OPTIMISED FUZZED USES data)
add_part(wire FOLDER src/net/wire FUZZED USES sim)

add_part(launch FOLDER src/launch USES engine sim)
add_part(net FOLDER src/net EXCLUDE "^src/net/wire/" USES launch wire)
add_part(stage FOLDER src/stage USES net)
add_part(services FOLDER src/services USES stage lib::curl)

# From here on, each module stands on the one before it.
set(below "")
foreach(module ${KEEPWRIGHT_MODULES})
  if(module STREQUAL world3d)  # It paints a quarter of a million texels for each ground.
    add_part(${module} FOLDER src/${module} OPTIMISED USES ${below})
  elseif(NOT TARGET ${module})
    add_part(${module} FOLDER src/${module} USES ${below})
  endif()
  set(below ${module})
endforeach()
