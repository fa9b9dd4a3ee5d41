// Plays the battlefield in the player's place, for trials.
#pragma once

#include "realtime/battlefield/match.hpp"
#include "realtime/control/walker.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Walks up the middle lane behind its soldiers, fights whoever comes near, and drinks.
class MpPracticeBot : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    bool BotThink(MpControls& controls) override;
    void BfBotThink(MpControls& controls);

    struct Foe {
        Vec3 at{0.0f};
        float away = 0.0f;
    };
    Foe NearestHero() const;
    Foe NearestSoldier() const;
    /// Whom it is after; without anybody near, the battle's objective.
    Foe GoalOf() const;
    /// Behind the front of its lane; nothing while that is unknown.
    std::optional<MpPoint> PlaceInLane() const;

    void Shop() const;
    void Drink(MpControls& controls) const;
    void Fight(MpControls& controls, float away) const;

    float botPathT = 0.0f;
    MpPoint botWp;
    MpWalker walker_{.pathT = botPathT, .wp = botWp, .seconds = 0.5f, .frames = 15};
};

}  // namespace Orvessa::Keepwright
