// Tells a tap on the town from a drag, a long press, a pinch, or a press on the interface.
#pragma once

#include <optional>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class GroundTap {
public:
    /// The screen point of a tap that ends in this frame. Ask in every frame.
    std::optional<Vec2> Read();

private:
    struct Press {
        Vec2 at;
        float time = 0;
    };
    std::optional<Press> down_;
};

}  // namespace Orvessa::Keepwright
