// What a player of the battlefield does best now.
#pragma once

#include <optional>
#include <string>

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright {

struct BfGoal {
    enum Kind { Deliver, PickUp, Cart, Hall, General, Structure };

    Kind kind = Structure;
    Vec3 at{0.0f};
    std::string lbl;  ///< a few words
};

/// For whom it is chosen.
struct BfSeeker {
    MpPoint place;
    int team = 0;
    bool carries = false;  ///< a sack of supplies
};

std::optional<BfGoal> BfObjective(const BfMatch& match, const BfSeeker& seeker);

/// The line that tells the player. `goal` is what `BfObjective` gives.
std::string BfObjectiveText(int phase, const std::optional<BfGoal>& goal);

}  // namespace Orvessa::Keepwright
