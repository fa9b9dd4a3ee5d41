// A troop's answer to the proclamation: it flashes warm, and hops.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_Rally : public Component {
public:
    explicit ZARN_Rally(float delay) : age_(-delay) {}

    /// A figure that is still rallying is left alone.
    static void Apply(Handle<Node> figure, float delay);

private:
    struct Tinted {
        Handle<SpriteRenderer> sprite;
        Color own;
    };

    void Start() override;
    void Update() override;
    void Brighten(float glow) const;

    std::vector<Tinted> targets_;
    float age_;  ///< seconds into the flash
};

}  // namespace Orvessa::Keepwright
