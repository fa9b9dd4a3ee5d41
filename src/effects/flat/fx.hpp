// Single sprites that come and go by themselves, and what the 2D view makes of them.
#pragma once

#include <optional>
#include <string_view>

#include "effects/blocks/particles.hpp"
#include "engine/math/color.hpp"
#include "engine/math/vectors.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

struct FxSpriteLook {
    Vec3 at{0};
    Color color = kWhite;  ///< its alpha is the peak
    VfxGrowth size{};      ///< the sprite's scale
    float life = 0;
    bool flat = false;                ///< it lies on the ground
    std::optional<float> flatness{};  ///< height to width there, unless `ISO_SQUASH`
    float spin = 0;                   ///< degrees a second
    float zRot = 0;                   ///< degrees
    int order = 0;
    bool byFight = false;  ///< it ends with a blow, and so keeps to `Stage::FightTime`
};

/// One sprite that grows, fades, spins, drifts or falls, and then destroys itself.
class ZARN_FxSprite : public Component {
public:
    static constexpr float ISO_SQUASH = 0.55f;

    /// Shows "ZARN/<sprite>"; empty when that is missing.
    static Handle<ZARN_FxSprite> Spawn(std::string_view sprite, const FxSpriteLook& look);

    /// A velocity that dies away, by e in `damp` seconds.
    void Drift(Vec3 velocity, float damp);
    void Ballistic(Vec3 velocity, float gravity);

    float fadeIn = 0.12f;  ///< as a share of its life

private:
    void Update() override;
    void Move(float dt);
    void Pose(float size) const;

    Handle<SpriteRenderer> sr_;
    FxSpriteLook look_;
    float t_ = 0;
    float fightTime_ = 0;  ///< by then
    Vec3 drift_{0};
    float driftDamp_ = 1;
    Vec3 vel_{0};
    float grav_ = 0;
};

/// Six small effects of the 2D view, put together from `ZARN_FxSprite`s. Sizes are in cells of the
/// town's grid. A colour's alpha is not used.
class ZARN_FX {
public:
    /// 1 without a grid.
    static float CellSize();

    static void Slash(Vec3 from, Vec3 to, Color color);
    /// A ring of puffs.
    static void Dust(Vec3 at, Color color, int count);
    static void Ring(Vec3 at, Color color, float toCells, float life);
    static void Embers(Vec3 at, Color color, int count, float spread, float life);
    static void Banner(Vec3 at, Color color);
    static void Crack(Vec3 at, Color color, float cells);
};

}  // namespace Orvessa::Keepwright
