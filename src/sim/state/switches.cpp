#include "sim/state/switches.hpp"

#include <cstdlib>

namespace Orvessa::Keepwright::Sim {

Switches Switches::FromEnv(std::span<const std::string> commandLine) {
    const char* interrupt = std::getenv("ZARN_CASTINT");
    return {.ZARN_CASTINT = interrupt != nullptr && std::string_view(interrupt) == "1",
            .zarnKim = ZarnKimParams::FromEnv(commandLine),
            .zarnTv = ZarnTvParams::FromEnv(commandLine),
            .zarnRoute = ZarnRouteParams::FromEnv(commandLine)};
}

Switches& ProcessSwitches() {
    static Switches switches;
    return switches;
}

}  // namespace Orvessa::Keepwright::Sim
