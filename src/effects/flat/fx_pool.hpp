// The sprites that short effects borrow: the pool that lends them, and those that grow, fly and
// fade by themselves.
#pragma once

#include <array>
#include <string>

#include "core/easing.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// `CRITICAL` is never refused; the last two give way first when much is going on.
enum class FxCat { CRITICAL, HERO, CONTACT, SECONDARY, AMBIENT };

/// Lends sprite renderers to short effects, within a budget for each kind.
class ZARN_FxPool {
public:
    using ByCategory = std::array<int, 5>;
    static constexpr ByCategory CAP{9999, 10, 14, 16, 8};
    // The totals from which secondary and ambient sprites are refused.
    static constexpr int SOFT = 36;
    static constexpr int SOFT_AMB = 24;

    /// Off, nothing is refused or kept.
    static constexpr OnUnlessZero ON{"-zarnfxpool"};
    /// Empty when it is refused: the caller goes without.
    static Handle<SpriteRenderer> Get(FxCat category, std::string name);
    /// With the category that it was taken for.
    static void Release(Handle<SpriteRenderer> renderer, FxCat category);
    static void Prewarm(int count);

    /// How many are lent out.
    static int Total();
    static std::string Stats();
    static void ResetStats();

    static inline ByCategory Active{};
    static inline ByCategory Denied{};
    static inline ByCategory Spawned{};
    static inline int Created = 0;
    static inline int Reused = 0;
    static inline int Destroyed = 0;
    static inline int Peak = 0;
};

/// Each gives a sprite's strength once that share of its life has passed.
namespace SpriteFade {
float Linear(float spent);
float Quick(float spent);
float Lingering(float spent);  ///< full for a moment, then eased out
float Cooling(float spent);    ///< full for a quarter, then dying like an ember
float Stain(float spent);      ///< eased in and out
}  // namespace SpriteFade

/// A line that grows from where its sprite is put.
struct SpriteReveal {
    Vec3 to{0};
    float seconds = 0;
};

/// Sizes and speeds are in world units.
struct StagedLook {
    const char* name = "~Staged";  ///< of its node
    Ref<Sprite> sprite;
    Vec3 at{0};
    int layer = 0;  ///< its sorting layer
    int order = 0;
    float glow = 0;  ///< above 0 it is added to what lies behind, that brightly
    FxCat cat = FxCat::SECONDARY;
    Vec2 size{1};
    std::optional<Vec2> endSize{};
    float (*growth)(float) = Easing::OutQuad;
    Color color = kWhite;  ///< with its peak alpha
    float life = 0;
    float (*fade)(float) = SpriteFade::Linear;
    float fadeIn = 0;     ///< seconds
    bool isHeld = false;  ///< it does not age, and whoever holds it sets its look
    float degrees = 0;
    float spin = 0;  ///< degrees a second
    Vec3 velocity{0};
    float gravity = 0;
    Vec3 glide{0};  ///< how far it also gets in its life, slowing down
    std::optional<SpriteReveal> reveal{};
};

/// A sprite that shows.
struct StagedSprite {
    /// Lets a held one fade from the size that it has now, to `growth` times that.
    void LetGo(float seconds, float alpha, float growth);

    StagedLook look;
    Handle<SpriteRenderer> sr;
    float age = 0;
};

/// Pooled sprites that grow, fly and fade by themselves. All go back to the pool when it ends.
class StagedSprites {
public:
    StagedSprites() = default;
    StagedSprites(const StagedSprites&) = delete;
    ~StagedSprites() { Clear(); }

    /// False when the pool refuses. The sprite is clear until the next tick.
    bool Show(const StagedLook& look);
    /// Shows it, or starts the one of that name anew that still shows.
    void Refresh(const StagedLook& look);
    /// The one that is held, or null. Good until the next change.
    StagedSprite* Held();
    int Showing() const { return Count(sprites_); }
    void Tick(float dt);
    void Clear();

private:
    std::vector<StagedSprite> sprites_;
};

/// Plays sprites that nobody looks after.
class LooseSprites : public Component {
public:
    StagedSprites sprites;

private:
    /// Late, so that what is made in a frame shows in it.
    void LateUpdate() override;
};

}  // namespace Orvessa::Keepwright
