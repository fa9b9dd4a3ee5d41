// The one type of row in which every family lists its phases.
#pragma once

#include <string_view>

#include "autopilot/driver/autopilot.hpp"
#include "core/lookup.hpp"

namespace Orvessa::Keepwright {

enum class Verdict {
    ByDriver,  ///< it calls `Finish` when the routine returns
    ByPhase,   ///< the routine logs a verdict of its own, or none, and quits or does not
};

/// A phase, and the routine that plays it with a driver of the given type.
template <class PlayedBy>
struct PhaseRowOf {
    std::string_view names;  ///< parted by blanks; one that ends in "*" is a prefix
    Steps (*routine)(PlayedBy&);
    Verdict verdict = Verdict::ByDriver;
    void (*beforeLogin)(PlayedBy&) = nullptr;
};

using PhaseRow = PhaseRowOf<Autopilot>;

/// One of the names is the phase's, or a prefix of it.
bool Names(std::string_view names, std::string_view phase);

/// The first row that names the phase; null when none does.
const auto* FindRow(const auto& rows, std::string_view phase) {
    return FindWhere(rows, [&](const auto& each) { return Names(each.names, phase); });
}

}  // namespace Orvessa::Keepwright
