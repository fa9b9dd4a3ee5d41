# Sourced by ./play and ./check.

# CMake notes which folder it has prepared. One that was moved or copied since then begins anew.
is_prepared() {
    local build=build/$1
    [ -f "$build/build.ninja" ] &&
        [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$build/CMakeCache.txt")" -ef . ]
}
