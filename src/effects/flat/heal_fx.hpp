// The green ring and rising motes of a healed unit.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It follows the unit, and ends in place if that goes.
class ZarnHealFx : public Component {
public:
    static void Spawn(Handle<Node> target);

    static inline int N = 0;  ///< how many were started

private:
    struct Mote {
        Handle<SpriteRenderer> sprite;
        Vec3 start{0};
        Vec3 velocity{0};
    };

    void OnCreated() override;
    void LateUpdate() override;

    Handle<Node> follow_;
    Handle<SpriteRenderer> ring_;
    std::vector<Mote> motes_;
    float t_ = 0;
};

}  // namespace Orvessa::Keepwright
