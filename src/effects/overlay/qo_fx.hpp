// Plays one frame set as an effect.
#pragma once

#include "effects/overlay/pooled_sprite.hpp"

namespace Orvessa::Keepwright {

struct QoAnimation {
    std::string_view action;
    Vec3 at{0};
    Vec2 screenDir{0};
    float scale = 1;
    float fps = 16;
    float life = 0;  ///< it loops that long; at 0 it loops while it travels, or plays once
    std::optional<Vec3> moveTo{};
    float travel = 0;  ///< seconds
    Handle<Node> follow{};
    Vec3 offset{0};  ///< from what it follows
};

class ZARN_QoFx : public PooledOverlaySprite<ZARN_QoFx> {
public:
    /// Empty when the visual lacks the action.
    static Handle<ZARN_QoFx> Play(const std::string& visual, const QoAnimation& animation);

    /// The next one that plays takes this colour.
    static inline std::optional<Color> NextRecolor;

private:
    void Update() override;

    void Begin(Ref<FrameSet> frames, const QoAnimation& animation);
    void TakeRecolor();
    void ShowFrame(int frame);

    Ref<FrameSet> frames_;
    QoAnimation animation_;
    int dir_ = 0;
    bool loop_ = false;
};

}  // namespace Orvessa::Keepwright
