// Plays the duel in the player's place, for trials.
#pragma once

#include "realtime/control/controls.hpp"
#include "realtime/control/walker.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Pushes the stick and presses the buttons as a player would: fetches the chest, carries it
/// home and fights whoever is near.
class MpRoomBot : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    bool BotThink(MpControls& controls) override;

    bool RunInCircle(MpControls& controls);
    MpPoint GoalOf(const Ent* foe) const;
    /// Gives where to go instead, when it would rather chase the foe.
    std::optional<MpPoint> Fight(MpControls& controls, const Ent& foe) const;
    Vec2 WayTo(MpPoint goal);
    bool Wanders();

    float botPathT = 0.0f;
    MpPoint botWp;
    MpWalker walker_{.pathT = botPathT, .wp = botWp, .seconds = 0.3f, .frames = 10};
    float botWanderT = 0.0f;  ///< above 0 while it wanders, and then the time since, below 0
    Vec2 botWander{0.0f};
};

}  // namespace Orvessa::Keepwright
