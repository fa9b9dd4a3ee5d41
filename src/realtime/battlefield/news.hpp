// What an event of the battlefield is called out as.
#pragma once

#include <functional>
#include <optional>

#include "realtime/battlefield/calls.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

/// For whom events are worded.
struct BfListener {
    int ent = 0;
    int team = 0;
    bool isWar = false;
    std::function<const Ent*(int ent)> find;  ///< null for a hero whom this client does not know
};

/// Nothing for what is of no concern to him, or only shows in the scene.
std::optional<BfNews> BfNewsOf(const BfEvent& event, BfMatch& match, const BfListener& listener);

/// The listener's own hall is being struck.
BfNews BfSiegeCall(const BfB& hall);

}  // namespace Orvessa::Keepwright
