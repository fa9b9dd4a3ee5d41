/*
 * Replaces the process-wide switches as a whole, so a second call discards the first's values.
 */
#include "sim/install.hpp"

#include "sim/state/switches.hpp"

namespace Orvessa::Keepwright {

void InstallSim(std::span<const std::string> commandLine) {
    Sim::ProcessSwitches() = Sim::Switches::FromEnv(commandLine);
}

}  // namespace Orvessa::Keepwright
