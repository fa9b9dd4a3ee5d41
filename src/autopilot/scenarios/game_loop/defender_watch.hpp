// Follows the hero who defends a raided town: how far he strays from his post, and whom he picks.
#pragma once

#include <set>
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

class DefenderWatch {
public:
    /// Logs whether the battle at hand has such a hero.
    explicit DefenderWatch(Autopilot& run);

    /// Once a frame. True once, when he has just left his post.
    bool Tick(float elapsed);
    void LogSummary() const;

private:
    /// Null without one, or without a battle.
    const Battle::Building* Defender() const;
    void NoteTarget(const Battle& battle, const Battle::Building& defender, float strayed,
                    float elapsed);

    Autopilot& run_;
    int index_ = -1;
    bool hasMoved_ = false;
    float farthest_ = 0;  ///< cells
    int lastTarget_ = -1;
    int retargets_ = 0;
    std::set<int> targets_;
    float lastHealth_ = 0;
};

}  // namespace Orvessa::Keepwright
