/*
 * Makes and poses the ghostly hammers and draws the marks of their blows. The posing functions
 * build on one another: DropHammer finds a pose along the fall, PlaceSlam turns a pose into a
 * middle and an axis, and PlaceHammer sets the actor. HeatHammer scales the glow that
 * MakeHammerGhost sets. The other functions start pictures in the running effect.
 */
#include "skills/thien_vuong/hammer_kit.hpp"

#include "engine/render/assets/primitives.hpp"
#include "launch/option.hpp"
#include "skills/thien_vuong/cells.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void AddShape(MeshData& data, const MeshData& shape, Vec3 scale, float height) {
    // A shape's indices count from its own first point, so they have to be shifted past the points
    // already there. This must be read before the loop adds more.
    const auto first = static_cast<std::uint32_t>(data.positions.size());
    for (const Vec3& point : shape.positions) {
        data.positions.push_back(point * scale + kUp * height);
    }
    data.uvs.insert(data.uvs.end(), shape.uvs.begin(), shape.uvs.end());
    for (const std::uint32_t corner : shape.indices) {
        data.indices.push_back(first + corner);
    }
}

/// A ball on a stick, for content that has no hammer.
const MeshDef& PlainHammer() {
    static const MeshDef hammer = [] {
        MeshData data;
        AddShape(data, Primitives::Sphere()->Data(), Vec3(0.5f), 0.72f);
        AddShape(data, Primitives::Cylinder()->Data(), {0.09f, 0.3f, 0.09f}, 0.25f);
        // AddShape copies no normals, so they are worked out for the joined mesh.
        data.RecalculateNormals();
        const auto mesh = std::make_shared<Mesh>(std::move(data), "TVC_HAMMER_PROC");
        return MeshDef{.mesh = mesh, .size = mesh->LocalBounds().Size().y};
    }();
    return hammer;
}

constexpr NumberOption Size{"-zarntvham", 1.6f};

constexpr float kGlow = 0.3f;

}  // namespace

float HammerSize() {
    return Size();
}

MA MakeHammerGhost(Seq& fx) {
    const MeshDef* model = MeshDef::LoadMesh("TV_HAMMER");
    // Without the model the hammer is put together from simple shapes, so callers get one to pose
    // either way.
    const MA hammer = MakeMA(fx, model != nullptr ? *model : PlainHammer());
    hammer.Tint({1, 0.92f, 0.75f});
    hammer.Set("_GlowCol", {1.4f, 0.85f, 0.3f});
    hammer.Set("_Glow", kGlow);
    hammer.Set("_Rim", {1, 0.8f, 0.4f, 1.6f});
    return hammer;
}

void PlaceHammer(const MA& hammer, Vec3 at, float size, Vec3 towardsHead) {
    // The mesh has its head at the top, so the turn starts from straight up.
    hammer.Place({.at = at, .size = size, .rot = FromToRotation(kUp, Normalized(towardsHead))});
}

void PlaceSlam(const MA& hammer, const SlamPose& pose) {
    constexpr float kHeadToMiddle = 0.32f;  // of its size
    const float tilt = pose.tilt * kDegToRad;
    // Points from the head along the handle: level at a tilt of 0, straight up at 90. The head
    // lies the opposite way, hence the minus below.
    const Vec3 handle = Flat(pose.back) * std::cos(tilt) + kUp * std::sin(tilt);
    // The pose names the head but PlaceHammer wants the middle. For a size of 1.6 that is 0.512
    // along the handle.
    PlaceHammer(hammer, pose.head + handle * (kHeadToMiddle * pose.size), pose.size, -handle);
}

void DropHammer(const MA& hammer, const HammerDrop& drop, float fallen) {
    // The head stops above the ground by a share of the size: 0.272 for a hammer of 1.6.
    const Vec3 landed = drop.to + kUp * (0.17f * drop.size);
    // Squared, so the fall gathers speed: at `fallen` 0.5 the head has come a quarter of the way.
    // The handle tips evenly meanwhile, from 70 to 45 degrees.
    PlaceSlam(hammer, {.head = Lerp(drop.from, landed, fallen * fallen),
                       .size = drop.size,
                       .back = drop.back,
                       .tilt = 70 - 25 * fallen});
}

void HeatHammer(const MA& hammer, float times) {
    // Starts from kGlow and not from the present glow, so calls in every step don't add up.
    hammer.Set("_Glow", kGlow * times);
}

void TvSlamFx(Seq& fx, Vec3 at, float big, std::string_view source) {
    constexpr float kGreatBlow = 1.2f;
    fx.Ground(TC_RING, {.at = Gd(at, 0.06f),
                        .life = 0.55f,
                        .size = {0.2f, 0.8f * big},
                        .color = {1, 0.85f, 0.5f, 0.8f},
                        .fin = 0.03f});
    fx.Bill(TC_STAR, {.at = at + kUp * 0.4f,
                      .life = 0.25f,
                      .size = {0.25f, 0.55f * big},
                      .color = {1, 0.9f, 0.6f, 0.85f},
                      .alpha = true,
                      .fin = 0.03f});
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.2f,
                                .life = 1.6f,
                                .size = {0.15f, 0.4f * big},
                                .color = {0.66f, 0.58f, 0.48f, 0.4f},
                                .v = kUp * 0.35f});
    // `big` also chooses the kind of impact. Exactly 1.2 still counts as HEAVY.
    fx.Impact(THO, big > kGreatBlow ? SIGNATURE : HEAVY, at, 0.6f * big, source);
}

void Crack(Seq& fx, Vec3 at, float life, const Sizes& size) {
    fx.Ground(TC_TRAIL, {.at = Gd(at, 0.045f),
                         .life = life,
                         .size = size,
                         .color = kWhite.WithAlpha(0.8f),
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = 0.45f,
                         .rot = kAnyAngle});
}

void WindStreak(Seq& fx) {
    fx.Bill(TC_WIND, {.at = fx.aim.Along(0.5f) + kUp * 0.5f,
                      .life = 0.4f,
                      .size = {0.4f, 0.6f},
                      .color = {1, 0.95f, 0.85f, 0.6f},
                      .fin = 0.1f,
                      .rot = ScreenAng(fx.aim.dir) + 180});
}

// Each frame draws a new picture, so the angle has to come from the effect's time: 200 degrees a
// second, or a full turn in 1.8 seconds.
void StunSwirl(Seq& fx) {
    fx.Bill(TC_STUN, {.at = fx.aim.g + kUp * 1.3f,
                      .life = kThisFrame,
                      .size = 0.17f,
                      .color = kWhite.WithAlpha(0.8f),
                      .rot = 200 * fx.t});
}

}  // namespace Orvessa::Keepwright::Skills
