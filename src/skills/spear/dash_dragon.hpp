// The golden dragon that flies ahead of a charge.
#pragma once

#include <deque>

#include "engine/math/rotation.hpp"
#include "skills/spear/light_brush.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// The solid heads of such dragons.
namespace DragonHeads {

/// The dragon's width; everything of it grows alike.
float DRAGON_W();

/// Turns the face of the head's model to a direction.
Quat HeadTurn(Vec3 direction);

struct Pose {
    Vec3 at{0};
    Vec3 d = kForward;
    float fade = 1;
    float size = 1;  ///< a share of the whole
};

/// In this frame. False when there is no model.
bool ShowHead(LightBrush& brush, const Pose& pose);

// Around each frame's drawing.
void HeadsBegin();
/// Gives how many are shown.
int HeadsEnd();

}  // namespace DragonHeads

class DashDragon {
public:
    static constexpr float DG_H = 1.1f;  ///< metres above the ground

    /// It flies in a slight bow. Only in full does it have scales, whiskers and a light below it.
    DashDragon(Vec3 from, Vec3 to, bool full);

    void DragonTick(float seconds);
    /// From now on its body shrinks into its head.
    void Collapse() { collapses_ = true; }
    void Emit(LightBrush& brush, float fade) const;

    Vec3 Head() const { return dgHead; }

private:
    struct Moment {
        Vec3 at{0};
        float time = 0;
    };
    struct Body {
        std::vector<Knot> skin;
        std::vector<Knot> core;
    };

    /// Where the head has been lately, from the head back.
    std::vector<Vec3> BodyPath() const;
    Body Bend(const LightBrush& brush, float fade) const;
    void EmitHead(LightBrush& brush, Vec3 neck, float fade) const;
    void EmitWhiskers(LightBrush& brush, float fade) const;

    Vec3 dgFrom;
    Vec3 dgMid;
    Vec3 dgTo;
    Vec3 dgHead;
    Vec3 dgDir;                   ///< of length 1
    std::deque<Moment> dgHist{};  ///< newest first
    bool collapses_ = false;
    bool full_;
    float t_ = 0;  ///< its age
};

}  // namespace Orvessa::Keepwright::SpearSect
