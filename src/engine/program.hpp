#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Orvessa {

/// The whole life of the client: reads the platform's options from `arguments` (the program's path
/// first), opens folders, window and sound, calls `install`, and runs frames until it is told to
/// quit. Gives the exit code: 2 for a bad option, 1 when the machine cannot run it.
int RunProgram(std::vector<std::string> arguments, const std::function<void()>& install);

}  // namespace Orvessa
