// Pooled sprites around a hero that grow, fly and fade by themselves.
#pragma once

#include "effects/flat/fx_pool.hpp"
#include "heroes/figure/hero_card.hpp"

namespace Orvessa::Keepwright {

/// How a sprite's alpha falls over its life.
enum class WowFade {
    Linear,
    Quick,
    Lingering,  ///< full for a moment, then eased out
    Cooling,    ///< full for a quarter, then dying like an ember
    Stain,      ///< eased in and out
    Held,       ///< it does not age, and whoever holds it sets its look
};

/// A line that grows from where its sprite is put.
struct WowReveal {
    Vec3 to{0};
    float seconds = 0;
};

/// Sizes and speeds are in world units.
struct WowSprite {
    Ref<Sprite> sprite;
    Vec3 at{0};
    int order = 0;  ///< against the hero's quad
    bool additive = false;
    FxCat cat = FxCat::SECONDARY;
    Vec2 size{1};
    std::optional<Vec2> endSize{};
    Color color = kWhite;  ///< with its peak alpha
    float life = 0;
    WowFade fade = WowFade::Linear;
    float degrees = 0;
    float spin = 0;  ///< degrees a second
    Vec3 velocity{0};
    float gravity = 0;
    std::optional<WowReveal> reveal{};
};

/// One sprite on show.
struct WSp {
    /// Lets a held one fade from the size that it has now, to `growth` times that.
    void LetGo(float seconds, float alpha, float growth);

    WowSprite look;
    Handle<SpriteRenderer> sr;
    float age = 0;
};

/// All go back to the pool when it ends.
class StagedSprites {
public:
    static inline int WowSprites = 0;      ///< shown so far
    static inline int WowPeakSprites = 0;  ///< at once, by one hero

    explicit StagedSprites(const HeroCard& card) : card_(card) {}
    StagedSprites(const StagedSprites&) = delete;
    ~StagedSprites() { Clear(); }

    /// Nothing happens when the pool refuses. The sprite is clear until the next tick.
    void WSpawn(const WowSprite& look);
    /// The one that is held, or null. Good until the next change.
    WSp* Held();
    void Tick(float dt);
    void Clear();

private:
    const HeroCard& card_;
    std::vector<WSp> wsp_;
};

}  // namespace Orvessa::Keepwright
