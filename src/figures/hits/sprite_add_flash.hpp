// Flares an additive copy of a struck target's sprites over them.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

/// It stays on its target, and is disabled while idle.
class ZarnSpriteAddFlash : public Component {
public:
    static constexpr float LIFE = 0.09f;
    static constexpr float PEAK = 0.55f;  ///< the brightness at its start

    /// Starts it anew; without the additive shader, a `HitFlash`. An empty target is passed over.
    static void Run(Handle<Node> target);

    static inline int Runs = 0;

private:
    struct Flare {
        Handle<SpriteRenderer> source;
        Handle<SpriteRenderer> copy;
    };

    /// Late, so that it copies the frames that animation has just set.
    void LateUpdate() override;
    void OnDisabled() override { Clear(); }
    void Clear();

    std::vector<Flare> flares_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
