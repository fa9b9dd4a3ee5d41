// The solid heads of the spear sect's dragons.
#pragma once

#include "engine/math/rotation.hpp"
#include "skills/spear/draw/light_brush.hpp"

namespace Orvessa::Keepwright::SpearSect::DragonHeads {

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

}  // namespace Orvessa::Keepwright::SpearSect::DragonHeads
