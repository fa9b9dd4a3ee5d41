// What the own hero aims at: locked by a tap, or whatever is near.
#pragma once

#include <optional>
#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpAim : public MpLayer {
public:
    using MpLayer::MpLayer;

    int bfLock = MpTargetCode::kNone;  ///< the code of the locked target
    std::optional<MpTarget> marked;    ///< the target in this frame
    float bfAcq = 1.0f;  ///< how many times as far as usual it looks for somebody; set by a mode

    /// All living foes.
    std::vector<MpTarget> Targets() const;

    /// The locked target, or else one in sight.
    std::optional<MpTarget> BfTarget();
    /// Nothing when there is no such target any more.
    std::optional<MpTarget> BfResolve(int code) const;
    /// What a skill of the slot is aimed at when the player does not aim it: the target, unless
    /// only heroes fight here, or else the nearest foe within reach.
    std::optional<Vec3> SkillTarget(int slot, Vec3 from);
    /// The hero or creature that the own hero turns to when its foe has fallen.
    std::optional<MpTarget> NextFoe() const;
    void BfSetLock(int code);
    /// The code of the target under a point of the screen; 0 is none.
    int BfPick(Vec2 screen) const;
    /// A hero or soldier of the other side is so near to the own hero.
    bool KvFoeNear(float metres) const;

    /// "MỤC TIÊU: " and its name, in rich text; empty without a target.
    std::string TargetText() const;

private:
    void Resumed() override;
    bool TakesPress(const MpPointer& pointer) override;
    void Steer(MpControls& controls) override;
    void Draw(float dt) override;

    void BfTapLock(Vec2 screen);
    void BfTgtMarker();

    Handle<Node> bfTgtRing;
};

}  // namespace Orvessa::Keepwright
