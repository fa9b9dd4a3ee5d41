/*
 * Shows blows on the ground as a crater mark, flying pebbles and puffs of dust. The first Hit
 * makes one persistent component, whose OnCreated builds three particle layers, and later hits
 * emit into the same ones. Emit also moves a shared deadline, until which Update keeps calling
 * FxWant every frame. The crater picture and the pebble mesh are computed here from fixed seeds,
 * while the particles' places, speeds and colours differ from hit to hit. Particle counts go
 * through Budget, which halves them on iOS.
 */
#include "effects/ground_hit.hpp"

#include <map>

#include "core/random.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"
#include "stage/fight_end.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kCraterSide = 128;

class Crater {
public:
    Crater() {
        Random random(7);
        std::ranges::generate(rim_, [&] { return random.Range(0.42f, 0.52f); });
        for (int i = 0; i < Count(cracks_); ++i) {
            cracks_[i] = {.angle = i * kPi / 3 + 0.6f * random.Value(),
                          .length = random.Range(0.7f, 0.95f)};
        }
    }

    /// The point runs -1..1 across the picture.
    Color At(Vec2 point) const {
        const float radius = Length(point);
        const float angle = std::atan2(point.y, point.x);
        const float rim = rim_[FloorToInt((angle / (2 * kPi) + 0.5f) * (Count(rim_) - 0.01f))];
        // It dies away beyond the rim, or the whole square would lie dark on the ground.
        const float bowl = (1 - SmoothStep(0.55f * rim, rim, radius)) *
                           SmoothStep(1, 0, InverseLerp(rim, 0.9f, radius));
        // A band 0.06 wide on either side of the rim that adds to the opacity only: 0.35 on the
        // rim, half of that 0.03 away. With the bowl gone by 0.9 and the cracks by 0.95, the
        // picture's border stays fully clear.
        const float rimLight = 0.35f * Clamp01(1 - std::abs(radius - rim) / 0.06f);
        const float crack = radius > 0.6f * rim ? CrackAt(radius, angle) : 0;
        return Lerp(Color{0.42f, 0.36f, 0.3f}, Color{0.14f, 0.11f, 0.09f}, 1.2f * bowl + crack)
            .WithAlpha(0.85f * bowl + 0.8f * crack + rimLight);
    }

private:
    struct Crack {
        float angle = 0;
        float length = 0;
    };

    float CrackAt(float radius, float angle) const {
        const float halfWidth = 0.012f + 0.02f * (1 - radius);
        float deepest = 0;
        for (int i = 0; i < Count(cracks_); ++i) {
            const float turn = cracks_[i].angle - angle;
            if (std::cos(turn) > 0 && radius < cracks_[i].length) {
                // The first term is the distance sideways from the crack's straight line, and the
                // second bends that line in waves. Adding i shifts the waves, so that the cracks
                // do not bend in step.
                const float aside = radius * std::sin(turn) + 0.02f * std::sin(40 * radius + i);
                deepest = std::max(deepest, Clamp01(1 - std::abs(aside) / halfWidth) *
                                                (1 - radius / cracks_[i].length));
            }
        }
        return deepest;
    }

    std::array<float, 64> rim_{};  ///< its radius, by angle
    std::array<Crack, 6> cracks_{};
};

/// The corners of the triangles of an octahedron whose faces are split in four.
std::vector<Vec3> SplitOctahedron() {
    const Vec3 corners[] = {kUp, -kUp, -kRight, kRight, kForward, -kForward};
    constexpr int kFaces[][3] = {{0, 4, 3}, {0, 3, 5}, {0, 5, 2}, {0, 2, 4},
                                 {1, 3, 4}, {1, 5, 3}, {1, 2, 5}, {1, 4, 2}};
    std::vector<Vec3> points;
    for (const auto& face : kFaces) {
        const Vec3 a = corners[face[0]];
        const Vec3 b = corners[face[1]];
        const Vec3 c = corners[face[2]];
        // No face holds two opposite corners, so the sums are never zero and can be normalized.
        // The midpoints land on the unit sphere, which turns 8 flat faces into 32 that follow the
        // ball.
        const Vec3 ab = Normalized(a + b);
        const Vec3 bc = Normalized(b + c);
        const Vec3 ca = Normalized(c + a);
        points.insert(points.end(), {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
    }
    return points;
}

/// Blows that reach the ground throw up dust and stones.
constexpr OnUnlessZero ThrowsDust{"-zarngroundhit"};

// Must outlast the longest particle life, the crater's 3.2 seconds, or FxWant would stop being
// called while a crater is still fading.
constexpr float kAwakeSeconds = 3.5f;
constexpr float kTumble = 8 * kRadToDeg;

Vec3 AnyLevelDirection() {
    return Euler(0, RandomBetween(0, 360), 0) * kForward;
}

/// Half as many where memory is short.
int Budget(int count) {
    return ZARN_WebEnv::IOS() ? count / 2 : count;
}

Ref<Material> Blended(std::string name, Ref<Texture> texture) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha"), std::move(name));
    material->SetMainTexture(std::move(texture));
    return material;
}

Ref<Material> Rock() {
    const auto material = std::make_shared<Material>(Shader::Lit(), "GH_ROCK");
    material->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_W3DKIT/P_ROCKS_01_0"));
    material->SetMainColor({0.62f, 0.56f, 0.5f});
    material->SetFloat("_Glossiness", 0.1f);
    return material;
}

// One direction serves both place and speed, so a pebble flies away from the centre. The upward
// speed grows with the root of the size because height under gravity goes with the square of
// speed: a size of 2 gives 3.6 to 6.8, and throws twice as high as a size of 1.
ParticleBirth PebbleAt(Vec3 point, float size) {
    const Vec3 outward = AnyLevelDirection();
    return {
        .position = point + (outward * 0.15f + kUp * 0.0075f) * size,
        .velocity = outward * (2 * size * RandomBetween(1.2f, 2.6f)) +
                    kUp * (std::sqrt(2 * size) * RandomBetween(1.8f, 3.4f)),
        .life = RandomBetween(1.2f, 1.8f),
        .size = size * RandomBetween(0.12f, 0.24f),
        .color = Lerp(Color{0.75f, 0.7f, 0.62f}, Color{0.5f, 0.45f, 0.4f}, RandomBetween(0, 1))};
}

ParticleBirth PuffAt(Vec3 point, float size) {
    // The root spreads the puffs evenly over the disc; without it, half of them would start within
    // half the radius, a quarter of the area. The same vector drives the speed, so outer puffs
    // drift faster and the cloud widens.
    const Vec3 inDisc = AnyLevelDirection() * std::sqrt(RandomBetween(0, 1));
    return {
        .position = point + (inDisc * 0.3f + kUp * 0.03f) * size,
        .velocity = (inDisc * 1.6f + kUp * RandomBetween(0.4f, 0.9f)) * size,
        .life = RandomBetween(0.8f, 1.2f),
        .size = size * RandomBetween(1.3f, 2),
        .color = Lerp(Color{0.62f, 0.52f, 0.4f}, Color{0.45f, 0.39f, 0.32f}, RandomBetween(0, 1))};
}

/// Faceted, a little flat, and about one unit across.
Ref<Mesh> Pebble() {
    Random random(3);
    std::map<std::array<float, 3>, float> swellOf;
    MeshData data;
    for (const Vec3& corner : SplitOctahedron()) {
        const auto [swell, isNew] = swellOf.try_emplace({corner.x, corner.y, corner.z});
        if (isNew) {
            swell->second = random.Range(0.75f, 1.1f);
        }
        const Vec3 place = corner * Vec3(1, 0.7f, 1) * (0.5f * swell->second);
        const Vec3 outward = Normalized(place);
        // Every corner gets its own vertex, even where triangles meet, so the normals are not
        // averaged across edges and the facets stay flat. The count is read before the position is
        // added, which makes it this vertex's index.
        data.indices.push_back(Count(data.positions));
        data.positions.push_back(place);
        data.uvs.emplace_back(std::atan2(outward.z, outward.x) / (2 * kPi) + 0.5f,
                              std::asin(Clamp(outward.y, -1, 1)) / kPi + 0.5f);
    }
    data.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(data), "GH_PEBBLE");
}

}  // namespace

Ref<Texture> CraterTex() {
    const Crater crater;
    const Ref<Texture> texture = PaintColor(
        Int2(kCraterSide), [&](Vec2 point) { return crater.At(point); }, {.mipmaps = true});
    texture->SetName("GH_CRATER");
    return texture;
}

void ZARN_GroundHit::Hit(Vec3 point, float size) {
    if (!ThrowsDust()) {
        return;
    }
    if (!I) {
        I = CreatePersistent<ZARN_GroundHit>("~ZARN_GroundHit");
    }
    // The lower limit keeps a zero or negative size from giving invisible or inverted particles,
    // and keeps the root in PebbleAt real.
    I->Emit(point, std::max(size, 0.1f));
}

void ZARN_GroundHit::OnCreated() {
    crater_ = AddLayer("crater",
                       {.capacity = 64,
                        .start = {.life = 3.2f, .color = kWhite.WithAlpha(0.9f)},
                        .overLife = {.color = {.alpha = {{0, 0}, {0.04f, 1}, {0.7f, 1}, {1, 0}}}},
                        .look = {.form = ParticleForm::Flat}},
                       Blended("GH_crater", CraterTex()));
    dust_ =
        AddLayer("dust",
                 {.capacity = 96,
                  .motion = {.limit = SpeedLimit{.speed = 0.2f, .dampen = 0.12f}},
                  .overLife = {.color = {.alpha = {{0, 0}, {0.08f, 0.75f}, {0.5f, 0.4f}, {1, 0}}},
                               .size = {{0, 0.35f}, {0.35f, 0.85f}, {1, 1.15f}}},
                  .sheet = {.columns = 8, .rows = 8, .cycles = 1}},
                 Blended("GH_dust", ZARN_Res::Load<Texture>("ZARN_VFX/fb_smoke_8x8")));
    rocks_ = AddLayer("rocks",
                      {.capacity = 160,
                       .start = {.tumble = {Vec2(0), Vec2(360)}},
                       .motion = {.gravity = 2.2f,
                                  .spin = {-kTumble, kTumble},
                                  .tumbleSpin = {Vec2(-kTumble), Vec2(kTumble)},
                                  .floor = ParticleFloor{.bounce = 0.25f, .dampen = 0.55f}},
                       .overLife = {.size = {{0.8f, 1}, {1, 0}}},
                       .look = {.form = ParticleForm::Mesh, .mesh = Pebble()}},
                      Rock());
    // Craters lie under the dust, whichever is nearer.
    crater_->sortingOrder = -1;
    // The component is persistent, so marks still on the ground would otherwise stay past the end
    // of the fight until their lives ran out.
    for (const Handle<ParticleSystem>& layer : {crater_, dust_, rocks_}) {
        Stage::fightEnded.Connect(this, [layer] { layer->Clear(); });
    }
}

Handle<ParticleSystem> ZARN_GroundHit::AddLayer(const std::string& name, ParticleEffect effect,
                                                Ref<Material> material) const {
    // Emit halves its counts by the same rule, so the room for hits stays: 160 / 6 and 80 / 3 both
    // hold about 26 hits of pebbles.
    effect.capacity = Budget(effect.capacity);
    // Overwrites whatever rotation the caller put in the effect, so that particles of every layer
    // start turned at random.
    effect.start.rotation = {0, 360};
    const Handle<Node> node = Node::Create("~GH_" + name, GetNode());
    node->SetLayer(ZARN_World3D::FX_LAYER);
    return node->Add<ParticleSystem>(std::move(effect), std::move(material));
}

void ZARN_GroundHit::Emit(Vec3 point, float size) {
    aliveUntil_ = Time::Now() + kAwakeSeconds;
    // Lifted a little, since a flat mark at the very height of the ground would flicker against
    // it.
    crater_->Emit({.position = point + kUp * 0.012f, .size = size * RandomBetween(0.9f, 1.25f)});
    for (int i = 0; i < Budget(6); ++i) {
        rocks_->Emit(PebbleAt(point, size));
    }
    for (int i = 0; i < Budget(4); ++i) {
        dust_->Emit(PuffAt(point, size));
    }
    ZARN_World3D::FxWant();
}

void ZARN_GroundHit::Update() {
    if (Time::Now() < aliveUntil_) {
        ZARN_World3D::FxWant();
    }
}

}  // namespace Orvessa::Keepwright
