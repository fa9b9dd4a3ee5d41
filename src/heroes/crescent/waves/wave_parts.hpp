// The ribbons and sprites of a wave. They stand free in the 2D view, so that they do not follow the
// hero, and end with their holder.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "heroes/figure/hero_card.hpp"

namespace Orvessa::Keepwright {

template <class Drawn>
class WavePart {
public:
    /// `order` is counted from the hero's quad.
    WavePart(Handle<Drawn> drawn, const HeroCard& card, int order) : drawn_(drawn) {
        card.SortBeside(*drawn, order);
    }
    WavePart(const WavePart&) = delete;
    ~WavePart() {
        if (drawn_) {
            drawn_->GetNode()->Destroy();
        }
    }

    Drawn& operator*() const { return *drawn_; }
    Drawn* operator->() const { return &*drawn_; }

private:
    const Handle<Drawn> drawn_;
};

struct WaveSpriteLook {
    std::string name;
    std::string_view texture;
    float boost = 1;
    Vec3 at{0};
    float degrees = 0;
};

/// Additive, and of no size yet.
Handle<SpriteRenderer> MakeWaveSprite(const WaveSpriteLook& look);

}  // namespace Orvessa::Keepwright
