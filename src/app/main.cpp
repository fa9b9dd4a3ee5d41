/*
 * Hands the command line's words and `InstallGame` to the engine's `RunProgram`, whose result
 * becomes the exit code.
 */
#include "app/install.hpp"
#include "engine/program.hpp"

int main(int count, char** words) {
    return Orvessa::RunProgram({words, words + count}, &Orvessa::Keepwright::InstallGame);
}
