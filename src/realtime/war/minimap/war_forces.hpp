// How the minimap of a war sees halls and troops. Knows no engine.
#pragma once

#include <string>

#include "realtime/battlefield/match.hpp"
#include "realtime/war/command/squads.hpp"

namespace Orvessa::Keepwright {

/// A hall's mark flashes for a while after each loss of health.
class WarHallAlarm {
public:
    /// Once a frame, with seconds. True while it flashes.
    bool Tick(int hp, float now);

private:
    std::optional<int> kvHallLastHp;
    float kvHallHitT = 0.0f;  ///< until when it flashes
};

/// What the player's side has, and what it sees of the enemy.
struct WarForces {
    struct Side {
        int soldiers = 0;
        int villages = 0;
    };
    Side own;
    Side enemy;

    static WarForces Of(const BfMatch& match, const WarSquads& squads, int team);
    /// A rich text.
    std::string KvMiniInfo() const;
};

}  // namespace Orvessa::Keepwright
