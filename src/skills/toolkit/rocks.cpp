/*
 * Throws stones whose flight is worked out anew from their age in each frame, so no position is
 * carried over. SpawnRocks rolls the starting values, ThrowRocks hangs the stones on the effect's
 * after-step calls, and Place puts each one where its age says. The stones of MakeRock share one
 * mesh and one texture, made at first use.
 */
#include "skills/toolkit/rocks.hpp"

#include "effects/ground_hit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kRestHeight = 0.06f;

void Place(const Rock& rock, float age) {
    constexpr float kFadesFor = 0.5f;
    constexpr float kMostTumbling = 0.5f;  // once it lies on the ground
    constexpr float kHalfGravity = 4.9f;

    if (age > rock.life) {
        rock.a.Hide();
        return;
    }
    // Thrown from a height of 0.15 at 4 upward, a stone is at 0.15 + 4 - 4.9 = -0.75 after one
    // second, which is below the rest height, so it is held at 0.06.
    const Vec3 at = rock.p + rock.v * age - kUp * (kHalfGravity * age * age);
    const bool lies = at.y < kRestHeight;
    rock.a.Place({.at = Gd(at, std::max(at.y, kRestHeight)),
                  .size = rock.sz,
                  .rot = Euler(rock.w * (lies ? std::min(age, kMostTumbling) : age))});
    // With a life of 1.6 it is solid until 1.1, half gone at 1.35 and gone at 1.6.
    rock.a.Fade(Clamp01((rock.life - age) / kFadesFor));
}

/// Brown, and darker towards one corner, so that each facet can have a shade of its own.
Ref<Texture> PaintStone() {
    constexpr int kSide = 16;
    Bitmap picture(kSide, kSide);
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            // The largest x + y is 15 + 15 = 30, so the light runs from 0 to 1 across the picture.
            const float light = Clamp01((x + y) / 30.0f);
            picture.At(x, y) =
                Color32::From(Lerp(Color{0.36f, 0.3f, 0.24f}, Color{0.58f, 0.5f, 0.4f}, light));
        }
    }
    return std::make_shared<Texture>(std::move(picture), Sampling{});
}

/// A pebble of which each facet has one shade.
Ref<Mesh> CutStone() {
    // The fixed seed gives the same shades in each run.
    Random random(21);
    MeshData data = Pebble()->Data();
    for (std::size_t corner = 0; corner + 2 < data.indices.size(); corner += 3) {
        const float shade = random.Range(0.0f, 1.0f);
        for (std::size_t i = corner; i < corner + 3; ++i) {
            // The same number for both coordinates picks a point on the picture's diagonal, along
            // which the light goes through its full range. A vertex used by two facets would keep
            // the later shade.
            data.uvs[data.indices[i]] = Vec2(shade);
        }
    }
    return std::make_shared<Mesh>(std::move(data), "TVC_ROCK");
}

}  // namespace

const MeshDef& RockDef() {
    // Actors keep a pointer to their def, so it has to outlive them; a static does.
    static const MeshDef def{.mesh = CutStone(), .tex = PaintStone()};
    return def;
}

MA MakeRock(Seq& fx) {
    const MA rock = MakeMA(fx, RockDef());
    rock.Set("_Rim", {1, 0.75f, 0.4f, 0.35f});
    return rock;
}

void ThrowRocks(Seq& fx, std::vector<Rock> rocks) {
    // The start time is kept so that ages count from the throw, even when it comes in the middle
    // of an effect.
    fx.AfterStep([rocks = std::move(rocks), thrownAt = fx.t](const Seq& running) {
        for (const Rock& rock : rocks) {
            Place(rock, running.t - thrownAt);
        }
    });
}

void SpawnRocks(Seq& fx, Vec3 at, int count, float power) {
    std::vector<Rock> rocks;
    for (int i = 0; i < count; ++i) {
        const MA actor = MakeRock(fx);
        // Without an actor there is nothing to throw; stones made before it still fly.
        if (!actor) {
            break;
        }
        constexpr Roll kTumble{-500, 500};
        const Vec3 outward = Compass(kAnyAngle());
        const Vec3 speed = outward * Roll(1.2f, 2.6f)() + kUp * Roll(2.2f, 4)();
        rocks.push_back({.a = actor,
                         .p = at + outward * 0.2f + kUp * 0.15f,
                         .v = speed * power,
                         .w = {kTumble(), kTumble(), kTumble()},
                         .sz = Roll(0.12f, 0.26f)() * power});
    }
    ThrowRocks(fx, std::move(rocks));
}

}  // namespace Orvessa::Keepwright::Skills
