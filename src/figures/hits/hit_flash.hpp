// A warm tint on a struck target's sprites, which fades back.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

/// It stays on its target, and is disabled while idle.
class HitFlash : public Component {
public:
    /// Starts it anew. An empty target is passed over.
    static void Run(Handle<Node> target);

private:
    struct Tinted {
        Handle<SpriteRenderer> sprite;
        Color ownColor;
    };

    void Update() override;
    void Restore();

    std::vector<Tinted> tinted_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
