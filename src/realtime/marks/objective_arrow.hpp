// The arrow that leads the player to where he should go.
#pragma once

#include <string_view>

#include "realtime/layer.hpp"
#include "realtime/marks/pointer_arrow.hpp"

namespace Orvessa::Keepwright {

/// It shows only in a frame in which it is pointed. At the edge of the screen it has a word on what
/// is there.
class MpObjectiveArrow : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// `top` is kept free, in pixels of a screen that is 720 high.
    void ObjArrowAt(Vec3 target, std::string_view word, float top = 0);

private:
    void Prepare() override { arrow_.Hide(); }

    static constexpr Vec2 kMinimap{330, 325};   ///< with the lines and the button under it
    static constexpr Vec2 kControls{655, 430};  ///< with the room for the arrow's own word

    MpPointerArrow arrow_{{.name = "objArrow", .upperLeft = kMinimap, .lowerRight = kControls}};
};

}  // namespace Orvessa::Keepwright
