/*
 * Emits puffs of dust at soldiers who move across a battlefield. Each tick compares where a
 * soldier is drawn with where he was drawn one tick before, and asks `Raise` for one puff if his
 * speed is that of a march and he is near the view. A single particle system, made on the first
 * tick, holds the puffs of all soldiers. The saved places carry over between ticks, so the first
 * tick raises nothing.
 */
#include "realtime/war/fights/march_dust.hpp"

#include "core/random.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/platform_facts.hpp"
#include "realtime/war/fights/smoke_column.hpp"
#include "sim/war_units.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<ParticleSystem> AddDust(Handle<Node> root) {
    const Handle<Node> node = Node::Create("~kvMarchDust", root);
    node->SetLayer(ZARN_W3DCity::Layer);
    return node->Add<ParticleSystem>(
        ParticleEffect{.capacity = 400,
                       .start = {.life = {1.2f, 2}},
                       .motion = {.gravity = -0.02f},
                       .overLife = {.color = {.alpha = {{0, 0}, {0.15f, 1}, {1, 0}}},
                                    .size = Curve::Linear(0.5f, 1.6f)}},
        KvDustMaterial());
}

/// Horses and siege engines.
bool IsHeavy(const BfN& soldier) {
    constexpr int kRider = 4;
    const int kind = WarSoldierId::KindOf(soldier.id);
    return kind == kRider || KvRankOf(kind) == WarRank::Siege;
}

/// Who stands still raises none, nor does one who was only moved to his place.
bool IsOnTheMarch(Vec3 from, Vec3 to) {
    constexpr float kSlowest = 0.8f;  // metres a second
    constexpr float kFastest = 30.0f;
    // This holds only if ticks come `kTickSeconds` apart. At 0.3 seconds, a step of about 0.24 to
    // 9 metres counts as marching, while a jump of 12 metres gives 40 metres a second and is
    // refused.
    const float speed = Length(Level(to - from)) / MarchDust::kTickSeconds;
    return speed >= kSlowest && speed <= kFastest;
}

}  // namespace

void MarchDust::KvDustTick(const MpScene& scene, const std::map<int, BfN>& soldiers, Vec3 view) {
    constexpr int kMostATick = 20;
    constexpr int kMostOnPhones = 10;
    constexpr float kSight = 70.0f;  // metres
    if (!kvDust) {
        kvDust = AddDust(scene.root);
    }
    int left = Platform().IsMobile() ? kMostOnPhones : kMostATick;
    std::map<int, Vec3> places;
    for (const auto& [id, soldier] : soldiers) {
        // Saved for each soldier, even when no puffs are left to give, so that the next tick can
        // measure him.
        places[id] = soldier.vis;
        const auto before = kvDustPrev.find(id);
        if (left > 0 && before != kvDustPrev.end() && IsOnTheMarch(before->second, soldier.vis) &&
            Length(Level(soldier.vis - view)) <= kSight) {
            Raise(scene, soldier);
            --left;
        }
    }
    // Replacing the whole map forgets ids that are gone. One that comes back has no earlier place
    // and raises nothing on its first tick.
    kvDustPrev = std::move(places);
}

void MarchDust::Raise(const MpScene& scene, const BfN& soldier) {
    constexpr Color kDust{0.62f, 0.55f, 0.43f};
    Random& random = Random::Shared();
    const auto aside = [&](float most) { return random.Range(-most, most); };
    const bool heavy = IsHeavy(soldier);
    const float size = heavy ? random.Range(2.2f, 3.2f) : random.Range(1.1f, 1.7f);
    const Vec3 at = soldier.vis + Vec3(aside(0.4f), 0.3f, aside(0.4f));
    kvDust->Emit({.position = scene.WP(at),
                  .velocity = Vec3(aside(0.3f), 0.25f, aside(0.3f)) * scene.U(),
                  .size = size * scene.U(),
                  .color = kDust.WithAlpha(heavy ? 0.42f : 0.3f),
                  .rotation = random.Range(0.0f, 360.0f)});
}

}  // namespace Orvessa::Keepwright
