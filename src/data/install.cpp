/*
 * Moves the argument list into the active elements, replacing the one held before.
 */
#include "data/install.hpp"

#include <utility>

#include "data/elements.hpp"

namespace Orvessa::Keepwright {

void InstallData(std::vector<std::string> commandLine) {
    Data::ActiveElements().commandLine = std::move(commandLine);
}

}  // namespace Orvessa::Keepwright
