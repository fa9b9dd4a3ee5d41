// A stored battle, played to its end.
#pragma once

#include <functional>
#include <memory>

#include "data/battle_report.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Testing {

/// As the client's viewer does. `watch` is called after each frame.
std::unique_ptr<Keepwright::Battle> Replay(
    Keepwright::Data::BattleReport report,
    const std::function<void(const Keepwright::Battle&)>& watch = {});

}  // namespace Orvessa::Testing
