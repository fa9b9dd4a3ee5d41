// What the player of a war looks at, and what his taps do: the map is dragged and zoomed, and a tap
// on the minimap leads there.
#pragma once

#include "realtime/layer.hpp"
#include "realtime/war/command/map_gestures.hpp"

namespace Orvessa::Keepwright {

/// Tells presses that drag from taps, and hands the latter to `MpWarTaps`.
class MpWarCamera : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A scenario moves the view, and no mouse disturbs it.
    static inline bool TestDrives = false;

    /// Moves the view there.
    void LookAt(MpPoint place);
    /// Nothing before the first look at the own village.
    std::optional<MpPoint> KvView() const;
    /// The ground under a point of the screen.
    std::optional<MpPoint> GroundOf(Vec2 screen) const;

private:
    bool TakesPress(const MpPointer& pointer) override;
    void Draw(float dt) override;

    std::optional<Vec3> PointAt(Vec2 screen) const;
    /// Where to look for a place to be at a point of the screen.
    std::optional<Vec3> ViewWith(Vec3 place, Vec2 screen) const;
    void LookAtHome();
    void KvCameraInput();
    bool Pinch();
    void Follow(const MpPointer& pointer);
    void Lift();

    WarViewPoint view_;
    std::optional<Vec2> held_;  ///< where the pointer was that presses
    bool onMinimap_ = false;    ///< it went down there
    float clock_ = 0.0f;        ///< seconds; a click is no long press because a frame was slow
};

/// Turns taps on the map of a war into orders and selections.
class MpWarTaps : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A long press has the selected armies go on to there.
    void KvTap(Vec2 screen, bool isLong);
    void KvOnTap(MpPoint point, Vec2 screen);

private:
    void Follow(const WarTap& tap, MpPoint point) const;
};

}  // namespace Orvessa::Keepwright
