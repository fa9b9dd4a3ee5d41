// The start-up of the simulation.
#pragma once

#include <span>
#include <string>

namespace Orvessa::Keepwright {

/// Sets the process's switches from the environment and its own, unmerged arguments.
void InstallSim(std::span<const std::string> commandLine);

}  // namespace Orvessa::Keepwright
