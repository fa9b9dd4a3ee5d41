// Plays a frame set once, or in a loop while it travels.
#pragma once

#include <optional>
#include <string_view>

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

struct FramePlay {
    Vec3 at{0};
    Vec2 screenDir{0};
    float scale = 1;
    std::optional<Vec3> moveTo{};
    float travel = 0;  ///< seconds
};

class ZARN_Fx : public Component {
public:
    /// Empty when the visual lacks the action, and in raw capture mode.
    static Handle<ZARN_Fx> Play(std::string_view visual, std::string_view action,
                                const FramePlay& play);

    float fps = 16;

private:
    void Update() override;
    void Apply(int frame) const;

    Ref<FrameSet> set_;
    Handle<SpriteRenderer> sr_;
    FramePlay play_;
    int dir_ = 0;
    float t_ = 0;
};

}  // namespace Orvessa::Keepwright
