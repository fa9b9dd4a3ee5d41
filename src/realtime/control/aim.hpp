// What the own hero aims at: locked by a tap, or whatever is near.
#pragma once

#include <optional>
#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// While attack is held, or the hero attacks by itself, it walks up to the target and strikes. It
/// does so through the stick and the buttons, so the server sees ordinary input. By itself it runs
/// after nobody.
class MpAim : public MpLayer {
public:
    using MpLayer::MpLayer;

    int bfLock = MpTargetCode::kNone;  ///< the code of the locked target
    bool bfAuto = false;               ///< the hero attacks by itself
    float bfAcq = 1.0f;  ///< how many times as far as usual it looks for somebody; set by a mode

    /// The locked target, or else one in sight.
    std::optional<MpTarget> BfTarget();
    /// Nothing when there is no such target any more.
    std::optional<MpTarget> BfResolve(int code) const;
    /// What a skill of the slot is aimed at when the player does not aim it: the target, or else
    /// the nearest foe within reach.
    std::optional<Vec3> SkillTarget(int slot, Vec3 from);
    /// The hero or creature that the own hero turns to when its foe has fallen.
    std::optional<MpTarget> NextFoe() const;
    void BfSetLock(int code);
    /// The code of the target under a point of the screen; 0 is none.
    int BfPick(Vec2 screen) const;
    void ToggleAuto();
    /// A hero or soldier of the other side is so near to the own hero.
    bool KvFoeNear(float metres) const;

    /// "MỤC TIÊU: " and its name, in rich text; empty without a target.
    std::string TargetText() const;

private:
    void Start() override;
    bool TakesPress(const MpPointer& pointer) override;
    void Steer(MpControls& controls) override;
    void Draw(float dt) override;

    std::vector<MpTarget> Targets() const;
    void BfTapLock(Vec2 screen);
    void BfAssist(MpControls& controls);
    void BfTgtMarker();
    void Strike(MpControls& controls, const MpTarget& target, float distance) const;
    /// With a target so far away. Skills that help the hero wait until it needs them.
    bool IsWorthCasting(const Data::ZarnHeroSlot& skill, int slot, float distance) const;
    /// The way round an obstacle ends within `reach` of the goal.
    void WalkTo(MpControls& controls, MpPoint goal, float reach = 0.0f);

    std::optional<MpTarget> target_;  ///< of this frame
    MpPoint post_;                    ///< where the hero last struck, or was last steered
    std::optional<MpPoint> refuge_;   ///< where it last stood out of the fire of towers
    float bfTgtPathT = 0.0f;          ///< unscaled time from which it looks for its way again
    MpPoint bfTgtWp;
    Handle<Node> bfTgtRing;
};

}  // namespace Orvessa::Keepwright
