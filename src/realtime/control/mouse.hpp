// Steers the own hero by mouse: a click on the ground walks there, one on an enemy attacks it.
#pragma once

#include "launch/option.hpp"
#include "realtime/control/walker.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// While a button is held, the goal follows the pointer. Keys, a fight, death or a new round end
/// the walk. When the foe that the hero attacks has fallen, he turns to the next one at hand, or
/// stops.
class MpMouse : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// For trials: the mouse clicks here and there by itself, and no bot plays.
    static constexpr OnWhenOne TestsClicks{"-zarnmousetest"};

    /// Whether the mouse steers in this frame. It never does where fingers do.
    static bool MouseMode();

    /// The own hero walks there.
    void GoTo(MpPoint goal);

    bool mvHas = false;  ///< the hero walks to `mvGoal`
    MpPoint mvGoal;
    int mvChase = 0;  ///< the code of the target that it attacks

private:
    bool TakesPress(const MpPointer& pointer) override;
    void Steer(MpControls& controls) override;

    void MouseButtons();
    /// A left click there would press something on the HUD.
    bool IsOnHud(Vec2 screen) const;
    void MouseWorldClick(Vec2 screen);
    void MouseSteer(MpControls& controls);
    void EndChase();
    void GoOnChasing();
    Vec2 MouseDir(MpPoint own, MpPoint goal);
    std::optional<MpPoint> GroundUnder(Vec2 screen) const;

    void MouseTestTick();
    Vec2 TestPoint() const;

    float mvPathT = 0.0f;
    MpPoint mvWp;
    MpWalker walker_{.pathT = mvPathT, .wp = mvWp, .seconds = 0.35f};
    bool mvPrepares = false;  ///< a round or a match is about to begin
    bool mvDrag = false;      ///< a button went down on the world and is still held
    float mvDownT = 0.0f;     ///< unscaled time of the last click
    float mtT = 5.0f;         ///< game time of the next test click
    int mtN = 0;              ///< test clicks made
};

/// The ring on the ground where the own hero is walking to.
class MpGoalRing : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Draw(float dt) override;

    Handle<Node> mvRing;
};

}  // namespace Orvessa::Keepwright
