// Steers the own hero by mouse: a click on the ground walks there, one on an enemy attacks it.
#pragma once

#include "launch/option.hpp"
#include "realtime/layer.hpp"
#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright {

/// Where a hero goes for a click on a place that he cannot reach: as near to it as there is a way.
MpPoint NearestReachable(const ZarnMpGrid& grid, MpPoint own, MpPoint goal, int team);

/// While a button is held, the goal follows the pointer. Keys, death or a new round end the walk; a
/// fight on the way only halts it. When the foe that the player clicked on has fallen, the hero
/// turns to the next one at hand, but never goes far from where that click was. With nobody at hand
/// he stops, and from then on strikes only whom he reaches from there.
class MpMouse : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// For trials: the mouse clicks here and there by itself, and no bot plays.
    static constexpr OnWhenOne TestsClicks{"-zarnmousetest"};

    /// Whether the mouse steers in this frame. It never does where fingers do.
    static bool MouseMode();

    /// The own hero walks there.
    void GoTo(MpPoint goal);
    /// The player is busy where the own hero stands: it runs after nobody whom he has not clicked
    /// on, until his next click.
    void StayHere();

    bool mvHas = false;  ///< the hero walks to `mvGoal`
    MpPoint mvGoal;
    int mvChase = 0;  ///< the code of the target that it attacks

private:
    bool TakesPress(const MpPointer& pointer) override;
    void Steer(MpControls& controls) override;

    void MouseButtons();
    void MouseWorldClick(Vec2 screen);
    void MouseSteer(MpControls& controls);
    void EndChase();
    void GoOnChasing();
    void ChaseNext();
    /// It still goes for `mvChase`.
    bool HasFoe() const;
    MpPoint MouseDir(MpPoint own, MpPoint goal);
    std::optional<MpPoint> GroundUnder(Vec2 screen) const;

    void MouseTestTick();
    Vec2 TestPoint() const;

    bool mvAwaits = false;    ///< its foe has fallen, and none is at hand
    bool mvPassedOn = false;  ///< it has turned to its foe by itself
    bool mvStays = false;     ///< it strikes only those who come to it
    MpPoint mvPost;           ///< where the foe stood when the player clicked on him
    float mvStopT = 0.0f;     ///< unscaled time until which somebody may still come to hand
    bool mvPrepares = false;  ///< a round or a match is about to begin
    bool mvDrag = false;      ///< a button went down on the world and is still held
    float mvDownT = 0.0f;     ///< unscaled time of the last click
    float mvPathT = 0.0f;     ///< unscaled time from which it looks for its way again
    MpPoint mvWp;             ///< where to walk next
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
