#include "skills/toolkit/rocks.hpp"

#include "effects/ground/ground_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kRestHeight = 0.06f;
constexpr Color kRim{1, 0.75f, 0.4f, 0.35f};

struct Rock {
    MA a;
    Vec3 p{0};  ///< where it set out
    Vec3 v{0};
    Vec3 w{0};  ///< degrees a second
    float t0 = 0;
    float sz = 0;

    void Tick(float now) const;
};

void Rock::Tick(float now) const {
    constexpr float kLife = 1.6f;
    constexpr float kFadesFor = 0.5f;
    constexpr float kMostTumbling = 0.5f;  // once it lies on the ground
    constexpr float kHalfGravity = 4.9f;

    const float age = now - t0;
    if (age > kLife) {
        a.Hide();
        return;
    }
    const Vec3 at = p + v * age - kUp * (kHalfGravity * age * age);
    const bool lies = at.y < kRestHeight;
    a.Place({.at = Gd(at, std::max(at.y, kRestHeight)),
             .size = sz,
             .rot = Euler(w * (lies ? std::min(age, kMostTumbling) : age))});
    a.Fade(Clamp01((kLife - age) / kFadesFor));
}

/// Brown, and darker towards one corner, so that each facet can have a shade of its own.
Ref<Texture> PaintStone() {
    constexpr int kSide = 16;
    Bitmap picture(kSide, kSide);
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float light = Clamp01((x + y) / 30.0f);
            picture.At(x, y) =
                Color32::From(Lerp(Color{0.36f, 0.3f, 0.24f}, Color{0.58f, 0.5f, 0.4f}, light));
        }
    }
    return std::make_shared<Texture>(std::move(picture), Sampling{});
}

const MeshDef& RockDef() {
    static const MeshDef def{.mesh = Pebble(), .tex = PaintStone()};
    return def;
}

}  // namespace

void SpawnRocks(Seq& fx, Vec3 at, int count, float power) {
    std::vector<Rock> rocks;
    for (int i = 0; i < count; ++i) {
        const MA actor = MakeMA(fx, RockDef());
        if (!actor) {
            break;
        }
        actor.Set("_Rim", kRim);
        constexpr Roll kTumble{-500, 500};
        const Vec3 outward = Compass(kAnyAngle());
        const Vec3 speed = outward * Roll(1.2f, 2.6f)() + kUp * Roll(2.2f, 4)();
        rocks.push_back({.a = actor,
                         .p = at + outward * 0.2f + kUp * 0.15f,
                         .v = speed * power,
                         .w = {kTumble(), kTumble(), kTumble()},
                         .t0 = fx.t,
                         .sz = Roll(0.12f, 0.26f)() * power});
    }
    fx.AfterStep([rocks = std::move(rocks)](const Seq& running) {
        for (const Rock& rock : rocks) {
            rock.Tick(running.t);
        }
    });
}

}  // namespace Orvessa::Keepwright::Skills
