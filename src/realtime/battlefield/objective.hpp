// What a player of the battlefield does best now.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright {

struct BfGoal {
    enum Kind { Defend, Hall, Deliver, PickUp, Cart, General, Structure };

    Kind kind = Structure;
    Vec3 at{0.0f};
    std::string lbl;          ///< a few words
    int lane = 0;             ///< of a structure
    bool isPressing = false;  ///< enemies are at the hall that is to be defended
};

/// For whom it is chosen.
struct BfSeeker {
    MpPoint place;
    int team = 0;
    bool carries = false;  ///< a sack of supplies
    /// The one to which he was last sent, so that he is not sent to and fro; at first the middle.
    int lane = 1;
    /// He was sent to the own hall a moment ago. The task would change with each enemy there.
    bool guards = false;
    std::vector<MpPoint> foes{};  ///< the enemy's heroes who are up
};

std::optional<BfGoal> BfObjective(const BfMatch& match, const BfSeeker& seeker);

/// The line that tells the player. `goal` is what `BfObjective` gives.
std::string BfObjectiveText(int phase, const std::optional<BfGoal>& goal);

}  // namespace Orvessa::Keepwright
