// The stick of a room's HUD. It shows where a finger or the keys push it.
#pragma once

#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright {

class MpStick {
public:
    void Build(Handle<Node> safe);
    /// Once a frame; the knob eases to its place.
    void Refresh(Vec2 joy);

    Handle<LayoutRect> joyBase;

private:
    Handle<LayoutRect> joyKnob;
};

}  // namespace Orvessa::Keepwright
