// Ghostly hammers: two that strike from both sides, and one that splits the ground.
#include "launch/option.hpp"
#include "skills/minh_giao/effects.hpp"
#include "skills/minh_giao/kit.hpp"
#include "skills/toolkit/rocks.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the first of the two hammers lands.
constexpr NumberOption FirstStrike{"-zarnmg194a", 0.3f};
/// When the hammer splits the ground.
constexpr NumberOption SplitAt{"-zarnmg198hit", 0.45f};

void Crescent(Seq& fx, float rot) {
    fx.Bill(M_CRESC, {.at = fx.aim.g + kUp * 0.65f,
                      .life = 0.3f,
                      .size = Metres(0.4f, 0.62f),
                      .color = {0.75f, 1, 0.8f, 0.95f},
                      .fin = 0.05f,
                      .rot = rot});
}

struct TwinHammers {
    GhostHammer right{};
    GhostHammer left{};

    bool operator()(Seq& fx) {
        const float first = FirstStrike();
        const float second = first + 0.3f;
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            right = GhostHammer(fx, {.lands = first, .seconds = 0.16f, .size = 1.5f}, 0.3f);
            left = GhostHammer(fx, {.lands = second, .seconds = 0.16f, .side = -1, .size = 1.5f},
                               0.3f);
        }
        right.Tick(fx, fx.aim.g, fx.aim.dir);
        left.Tick(fx, fx.aim.g, fx.aim.dir);
        if (fx.Once(first)) {
            Crescent(fx, -20);
            MgSlam(fx, fx.aim.g, fx.aim.dir, 0.9f);
            fx.Sound("mg_hammer_slam", {.volume = 0.9f});
        }
        if (fx.Once(second)) {
            Crescent(fx, 200);
            MgSlam(fx, fx.aim.g, fx.aim.dir, 1.15f);
            fx.Sound("mg_hammer_slam", {.volume = 0.9f});
            fx.Sound("mg_ground_split", {.volume = 0.8f});
        }
        if (fx.Every(0.08f, {.from = first, .to = second + 0.9f})) {
            Smoulder(fx);
        }
        return fx.t < second + 1.7f;
    }
};

/// One step of the fissure: number 0 is the nearest to the hero.
void OpenFissure(Seq& fx, int number, Vec3 at) {
    Crack(fx, at, Metres(0.32f, 0.36f), 2.2f);
    GFlame(fx, Gd(at, 0.02f), {.height = {0.8f, 1.2f}, .life = 1, .alpha = 1});
    fx.Bill(M_PILLAR, {.at = at + kUp * 0.55f,
                       .life = 0.5f,
                       .size = Metres(0.12f, 0.35f),
                       .color = {0.7f, 1, 0.8f, 0.85f},
                       .fin = 0.06f});
    Dust(fx, at + kUp * 0.15f, kUp * 0.5f + fx.aim.side * Roll(-0.6f, 0.6f)(), {0.14f, 0.4f}, 0.5f,
         1.1f);
    if (number % 2 == 0) {
        SpawnRocks(fx, at, 2, 0.7f);
    }
    if (number % 3 == 0) {
        fx.Kick(fx.aim.dir, 3, 0.08f);
    }
}

struct SplitGround {
    static constexpr int kSteps = 9;
    static constexpr float kNearest = 0.9f;

    GhostHammer hammer{};

    bool operator()(Seq& fx) {
        const float hit = SplitAt();
        const float length = 0.85f * fx.aim.Metres(3);
        const auto along = [&fx](float metres) { return fx.aim.from + fx.aim.dir * metres; };
        fx.BiasAt(along(length / 2));
        if (fx.First()) {
            hammer = GhostHammer(fx, {.lands = hit, .seconds = 0.18f, .size = 1.8f}, 0.35f);
        }
        hammer.Tick(fx, along(0.7f), fx.aim.dir);
        if (fx.Once(hit)) {
            MgSlam(fx, along(0.7f), fx.aim.dir, 1.2f);
            fx.Kick(fx.aim.dir, 10, 0.28f);
            fx.Sound("mg_hammer_slam");
            fx.Sound("mg_ground_split");
            fx.Impact(DOC, HEAVY, along(length / 2), 0.6f, "MG198");
        }
        for (const int step : fx.Due({.from = hit + 0.05f, .every = 0.05f, .count = kSteps})) {
            const float metres = Lerp(kNearest, length, step / (kSteps - 1.0f));
            OpenFissure(fx, step, along(metres) + fx.aim.side * Roll(-0.12f, 0.12f)());
        }
        if (fx.Every(0.08f, {.from = hit, .to = hit + 1.4f})) {
            GFlame(fx, Gd(along(Roll(kNearest, length)()), 0.02f),
                   {.height = {0.3f, 0.5f}, .alpha = 0.75f});
        }
        return fx.t < hit + 1.8f;
    }
};

}  // namespace

EffectStep MgKhaiThien() {
    return TwinHammers{};
}

EffectStep MgPhachDia() {
    return SplitGround{};
}

}  // namespace Orvessa::Keepwright::Skills
