# Third-party libraries, each as a target lib::<name>. tools/packages.txt names their packages.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

function(use_library name)
  pkg_check_modules(PKG_${name} QUIET REQUIRED IMPORTED_TARGET GLOBAL ${ARGN})
  add_library(lib::${name} ALIAS PkgConfig::PKG_${name})
endfunction()

use_library(cairo cairo)
use_library(crypto libcrypto)
use_library(curl libcurl)
use_library(epoxy epoxy)
use_library(fmt fmt)
use_library(gltf tinygltf)
use_library(sdl sdl2)
use_library(sndfile sndfile)
use_library(sqlite sqlite3)
use_library(stb stb)
use_library(text freetype2 harfbuzz fribidi)
use_library(utf8proc libutf8proc)
use_library(xml pugixml)
use_library(zip libzip)
use_library(zlib zlib)

# A player's machine lacks these, and builds no tests.
pkg_check_modules(TESTING QUIET benchmark gtest_main gmock cpp-httplib)
if(TESTING_FOUND)
  use_library(benchmark benchmark)
  use_library(gtest gtest gtest_main gmock)
  use_library(httplib cpp-httplib)
endif()
