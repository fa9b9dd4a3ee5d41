// The one place where a phase's name becomes behaviour.
#pragma once

#include <string_view>

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

enum class Verdict {
    ByDriver,  ///< it calls `Finish` when the routine returns
    ByPhase,   ///< the routine logs a verdict of its own, or none, and quits or does not
};

struct PhaseRow {
    std::string_view names;                  ///< parted by blanks; one that ends in "*" is a prefix
    Steps (*routine)(Autopilot&) = nullptr;  ///< without one, the phase fails
    Verdict verdict = Verdict::ByDriver;
};

/// The first row that matches; null when none does.
const PhaseRow* FindPhase(std::string_view phase);

}  // namespace Orvessa::Keepwright
