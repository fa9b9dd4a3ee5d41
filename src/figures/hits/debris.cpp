/*
 * Builds the particle bursts and blood spots that a struck material leaves. Throw picks the
 * entries of kSprays for one material, and EffectOf turns each, scaled from cells to world units,
 * into an effect that plays on a child node. MaterialOf supplies the picture: the shared effect
 * sheet, a painted dot, or a shard drawn pixel by pixel from an outline. Its materials are built
 * together on first use and read the effect sheet without a check, so Ready must hold before Throw
 * or LeaveBloodSpot is called.
 */
#include "figures/hits/debris.hpp"

#include <algorithm>
#include <array>

#include "core/random.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

enum class ShardKind { Splinter, Chunk };

using Outline = std::array<Vec2, 6>;

constexpr float kRimShade = 0.6f;
// Corners as fractions of the picture's side, in order around the shape, because IsInside joins
// each to the next and the last to the first.
constexpr Outline kSplinter{
    {{0.08f, 0.44f}, {0.2f, 0.38f}, {0.9f, 0.46f}, {0.97f, 0.52f}, {0.86f, 0.58f}, {0.16f, 0.6f}}};
constexpr Outline kChunk{
    {{0.2f, 0.18f}, {0.62f, 0.1f}, {0.88f, 0.42f}, {0.74f, 0.84f}, {0.3f, 0.88f}, {0.1f, 0.5f}}};

/// By the even-odd rule.
bool IsInside(const Outline& outline, Vec2 point) {
    bool inside = false;
    Vec2 from = outline.back();
    for (const Vec2 to : outline) {
        // The same strict comparison at both ends skips level edges, which have no height to
        // interpolate over, and counts a shared corner once. For (0.5, 0.5) in kChunk only the
        // crossing near x = 0.85 lies to the right, so a single flip gives inside.
        const bool crosses = (from.y > point.y) != (to.y > point.y);
        if (crosses && point.x < Lerp(from.x, to.x, InverseLerp(from.y, to.y, point.y))) {
            inside = !inside;
        }
        from = to;
    }
    return inside;
}

/// On the side away from the light, which sets a shard off from its dust and from a wall of its
/// own colour.
bool IsOnRim(const Outline& outline, Vec2 point) {
    // Shard asks this only for points already inside, so a step of this length that leaves the
    // outline marks a band along the sides towards larger x and y.
    constexpr Vec2 kAwayFromLight{0.07f, 0.09f};
    return !IsInside(outline, point + kAwayFromLight);
}

// Streaks along x: the wave repeats about every 0.105 of the side, some 3.4 pixels of 32, and
// stays within 0.56 to 1. The noise shifts its phase at each pixel, which roughens the streaks.
float Grain(Vec2 point, float noise) {
    return std::sin(60 * point.y + noise) * 0.22f + 0.78f;
}

/// A lit half and a shaded one.
float Facets(Vec2 point, float noise) {
    // The split is diagonal, with the shaded half on the same side as the rim: (0.3, 0.4) sums to
    // 0.7 and is lit, while (0.6, 0.6) sums to 1.2 and starts from 0.62.
    return (point.x + point.y < 0.95f ? 1 : 0.62f) - 0.08f * noise;
}

/// Square and grey, and the same on every run.
Ref<Texture> Shard(int side, ShardKind kind) {
    const bool isWood = kind == ShardKind::Splinter;
    const Outline& outline = isWood ? kSplinter : kChunk;
    Random random(isWood ? 11 : 23);
    Bitmap picture(side, side, Color32::From(kWhite.WithAlpha(0)));
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vec2 point = (Vec2(x, y) + 0.5f) / static_cast<float>(side);
            // Drawn for every pixel, even outside the outline, so that moving a corner does not
            // shift the noise of the other pixels.
            const float noise = random.Value();
            if (IsInside(outline, point)) {
                const float grey = isWood ? Grain(point, noise) : Facets(point, noise);
                const float shade = IsOnRim(outline, point) ? kRimShade : 1;
                picture.At(x, y) = Color32::From(kWhite.Shaded(grey * shade));
            }
        }
    }
    return std::make_shared<Texture>(std::move(picture));
}

}  // namespace

namespace Debris {

namespace {

using enum ZARN_HitMat::Mat;

constexpr int kTextureSide = 32;

// The values index the array in MaterialOf, so both must keep the same order.
enum class Picture { Dust, Dot, Splinter, Chunk };

/// One burst. Sizes and speeds are in cells.
struct Spray {
    ZARN_HitMat::Mat of = WOOD;
    Picture picture = Picture::Dot;
    int order = 0;  ///< above the effect's
    Between<int> count = 1;
    bool stretched = false;
    float life = 1;
    Between<float> size = 1;
    Between<float> speed = 0;
    Color color = kWhite;   ///< with its alpha at birth
    float midAlpha = 0.9f;  ///< the share of that which is left half way
    float growTo = 1;
    float gravity = 0;
    float arc = 0;  ///< degrees across the upward cone
};

// clang-format off
constexpr Spray kSprays[] = {
    {.of = WOOD, .picture = Picture::Splinter, .order = 1, .count = {6, 8}, .life = 0.6f,
     .size = {0.2f, 0.36f}, .speed = {1.2f, 2.4f}, .color = {0.62f, 0.45f, 0.26f, 1},
     .gravity = 1, .arc = 70},
    {.of = WOOD, .picture = Picture::Dust, .count = 3, .life = 0.8f,
     .size = {0.7f, 1}, .speed = {0.2f, 0.45f}, .color = {0.74f, 0.66f, 0.54f, 0.75f},
     .midAlpha = 0.45f, .growTo = 1.9f, .gravity = -0.05f, .arc = 180},

    {.of = STONE, .picture = Picture::Chunk, .order = 1, .count = {6, 9}, .life = 0.65f,
     .size = {0.14f, 0.26f}, .speed = {1.1f, 2.2f}, .color = {0.62f, 0.61f, 0.58f, 1},
     .gravity = 1.1f, .arc = 70},
    {.of = STONE, .picture = Picture::Dust, .count = 4, .life = 1,
     .size = {0.8f, 1.2f}, .speed = {0.25f, 0.55f}, .color = {0.7f, 0.64f, 0.55f, 0.85f},
     .midAlpha = 0.5f, .growTo = 2.1f, .gravity = -0.05f, .arc = 180},

    // Sparks, a flash and flakes.
    {.of = METAL, .order = 2, .count = {10, 15}, .stretched = true, .life = 0.32f,
     .size = {0.03f, 0.06f}, .speed = {2.2f, 4.2f}, .color = {1, 0.82f, 0.4f, 1},
     .growTo = 0.5f, .gravity = 1.4f, .arc = 120},
    {.of = METAL, .order = 1, .life = 0.09f,
     .size = {0.45f, 0.6f}, .color = {1, 0.95f, 0.8f, 0.9f},
     .midAlpha = 0.4f, .growTo = 1.4f},
    {.of = METAL, .picture = Picture::Chunk, .count = {2, 3}, .life = 0.5f,
     .size = {0.06f, 0.1f}, .speed = {0.8f, 1.6f}, .color = {0.45f, 0.45f, 0.48f, 1},
     .gravity = 1.2f, .arc = 70},

    // Drops, blobs and a splash.
    {.of = FLESH, .order = 2, .count = {10, 14}, .stretched = true, .life = 0.5f,
     .size = {0.05f, 0.09f}, .speed = {1.6f, 3.2f}, .color = {0.78f, 0.05f, 0.04f, 1},
     .growTo = 0.7f, .gravity = 1.6f, .arc = 110},
    {.of = FLESH, .order = 1, .count = {4, 6}, .life = 0.6f,
     .size = {0.08f, 0.14f}, .speed = {0.7f, 1.5f}, .color = {0.42f, 0.02f, 0.02f, 1},
     .midAlpha = 0.95f, .growTo = 0.8f, .gravity = 1.5f, .arc = 80},
    {.of = FLESH, .count = 2, .life = 0.22f,
     .size = {0.38f, 0.52f}, .speed = {0.1f, 0.3f}, .color = {0.62f, 0.04f, 0.04f, 0.5f},
     .midAlpha = 0.4f, .growTo = 2, .arc = 180},
};
// clang-format on

const Ref<Material>& MaterialOf(Picture picture) {
    const auto covering = [](std::string name, Ref<Texture> texture) {
        return EffectMaterial(std::move(name), std::move(texture), /*additive=*/false);
    };
    // Opaque out to a length of about 0.55, then falling evenly to nothing at 1; at 0.8 it is
    // 0.44.
    const auto dot = [](Vec2 point) { return Clamp01((1 - Length(point)) * 2.2f); };
    static const std::array materials{
        covering("HITMAT_ATLAS", EffectSheet::Get()->alphaM->MainTexture()),
        covering("HITMAT_DOT", PaintAlpha(Int2(kTextureSide), dot)),
        covering("HITMAT_SPLINTER", Shard(kTextureSide, ShardKind::Splinter)),
        covering("HITMAT_CHUNK", Shard(kTextureSide, ShardKind::Chunk))};
    return materials.at(static_cast<int>(picture));
}

ParticleEffect EffectOf(const Spray& spray, float cell) {
    const int count = Random::Shared().Range(spray.count.low, spray.count.high + 1);
    // Speeds and sizes are scaled by the cell, while gravity passes unchanged. A particle lives
    // 0.7 to 1 times the spray's life, so wood splinters last 0.42 to 0.6 s. The alpha curve
    // multiplies the colour's own alpha: wood dust starts at 0.75 and has about 0.34 left half
    // way. The largest count in kSprays is 15, within the capacity.
    ParticleEffect effect{.duration = spray.life,
                          .capacity = 32,
                          .emission = {.bursts = {{.count = count}}},
                          .start = {.life = {0.7f * spray.life, spray.life},
                                    .speed = {spray.speed.low * cell, spray.speed.high * cell},
                                    .size = {spray.size.low * cell, spray.size.high * cell},
                                    .color = spray.color,
                                    .rotation = {0, 360}},
                          .motion = {.gravity = spray.gravity},
                          .overLife = {.color = {.alpha = {{0, 1}, {0.5f, spray.midAlpha}, {1, 0}}},
                                       .size = Curve::Linear(1, spray.growTo)}};
    // An arc of 0, as in the metal flash, leaves the shape at its default; that burst has no speed
    // either. Otherwise the cone takes half the arc, so 70 becomes 35 to each side of straight up.
    if (spray.arc > 0) {
        effect.shape = {.kind = ShapeKind::Cone,
                        .radius = 0.05f * cell,
                        .angle = spray.arc / 2,
                        .rotation = kShapeUpward};
    }
    // The material for dust carries the whole sheet as its texture, so the effect must be narrowed
    // to one tile.
    if (spray.picture == Picture::Dust) {
        effect.sheet = EffectSheet::Cell(SheetTile::Smoke);
    }
    if (spray.stretched) {
        effect.look = {
            .form = ParticleForm::Stretched, .velocityScale = 0.05f, .lengthScale = 1.4f};
    }
    return effect;
}

/// Fades the sprite of its node, and then destroys the node.
class FadeOut : public Component {
public:
    explicit FadeOut(float life) : life_(life) {}

private:
    void Start() override {
        sprite_ = GetNode()->Get<SpriteRenderer>();
        startAlpha_ = sprite_->color.a;
    }

    // With a life of 3 s and a starting alpha of 0.55, the sprite is at 0.275 after 1.5 s. The
    // life must be above zero, as the age is divided by it.
    void Update() override {
        age_ += Time::Delta();
        sprite_->color.a = startAlpha_ * Clamp01(1 - age_ / life_);
        if (age_ >= life_) {
            GetNode()->Destroy();
        }
    }

    Handle<SpriteRenderer> sprite_;
    float life_;
    float age_ = 0;
    float startAlpha_ = 1;
};

}  // namespace

bool Ready() {
    return EffectSheet::Get() != nullptr;
}

void Throw(Handle<Node> effect, ZARN_HitMat::Mat material, int order) {
    for (const Spray& spray : kSprays) {
        if (spray.of == material) {
            const auto burst = Node::Create("b", effect)
                                   ->Add<ParticleSystem>(EffectOf(spray, ZARN_HitMat::C()),
                                                         MaterialOf(spray.picture));
            burst->sortingOrder = order + spray.order;
            burst->Play();
        }
    }
}

void LeaveBloodSpot(Vec3 wound, int order) {
    constexpr float kWidthCells = 0.3f;
    constexpr int kBelowFigures = 40;
    const float cell = ZARN_HitMat::C();
    const Ref<Material>& material = MaterialOf(Picture::Dot);

    const Handle<Node> spot = Stage::EndWithFight(Node::Create("blood_spot"));
    // ZARN_HitMat puts a wound on a figure 0.45 cells above its base, so going down 0.42 lands
    // just above that base, with up to 0.15 cells of scatter to either side.
    spot->SetPosition(wound + Vec3(Random::Shared().Range(-0.15f, 0.15f), -0.42f, 0) * cell);
    spot->SetLocalScale({1.3f, 0.55f, 1});
    // At this density the picture is 0.3 cells wide, and the node's scale turns that into a flat
    // ellipse of 0.39 by 0.165 cells.
    const auto sprite = spot->Add<SpriteRenderer>(std::make_shared<Sprite>(
        material->MainTexture(),
        SpriteOptions{.pixelsPerUnit = kTextureSide / (kWidthCells * cell)}));
    sprite->SetMaterial(material);
    sprite->color = {0.32f, 0.02f, 0.02f, 0.55f};
    sprite->sortingOrder = order - kBelowFigures;
    spot->Add<FadeOut>(/*life=*/3.0f);
}

}  // namespace Debris

}  // namespace Orvessa::Keepwright
