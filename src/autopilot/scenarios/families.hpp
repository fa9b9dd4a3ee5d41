// The families of phases: the one place where a phase's name becomes behaviour.
#pragma once

#include <span>

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

struct Family {
    std::string_view name;  ///< of its folder beside this file, and of its table in tests/phases/
    std::span<const PhaseRow> phases;
};

/// Those of `Autopilot`. The phases of scenarios/account/ have a driver of their own.
std::span<const Family> Families();

/// The first row of any family that names the phase; null when none does.
const PhaseRow* FindPhase(std::string_view phase);

}  // namespace Orvessa::Keepwright
