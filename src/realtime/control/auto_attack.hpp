// AUTO: the own hero attacks by itself.
#pragma once

#include <optional>

#include "realtime/control/walker.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class BfFire;

/// While attack is held, or AUTO is on, the hero walks up to the target of `MpAim` and strikes. It
/// does so through the stick and the buttons, so the server sees ordinary input. By itself it runs
/// after nobody.
class MpAutoAttack : public MpLayer {
public:
    using MpLayer::MpLayer;

    bool bfAuto = false;  ///< AUTO is on
    /// AUTO fights around this place, and comes back to it; set by a mode.
    std::optional<MpPoint> sentTo;

    void ToggleAuto();

private:
    void Start() override;
    void Steer(MpControls& controls) override;

    /// Makes whoever is near enough to the hero's post the target. False for nobody.
    bool ChooseNear(const BfFire& fire) const;
    void BfAssist(MpControls& controls);
    void Strike(MpControls& controls, const MpTarget& target, float distance) const;
    /// With a target so far away. Skills that help the hero wait until it needs them.
    bool IsWorthCasting(const Data::ZarnHeroSlot& skill, int slot, float distance) const;
    /// The way round an obstacle ends within `reach` of the goal.
    void WalkTo(MpControls& controls, MpPoint goal, float reach = 0.0f);

    float bfTgtPathT = 0.0f;
    MpPoint bfTgtWp;
    MpWalker walker_{.pathT = bfTgtPathT, .wp = bfTgtWp, .seconds = 0.4f};
    MpPoint post_;                   ///< where the hero last struck, or was last steered
    std::optional<MpPoint> refuge_;  ///< where it last stood out of the fire of towers
};

}  // namespace Orvessa::Keepwright
