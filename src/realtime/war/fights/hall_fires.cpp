/*
 * Puts smoke and fire on damaged halls, with one entry per hall id that keeps its particle systems
 * from tick to tick. Each tick compares the hall's health with two limits, adds what is due, sets
 * the smoke's rate and takes the fire away again on recovery. At no health both are lowered to the
 * ground.
 */
#include "realtime/war/fights/hall_fires.hpp"

#include "core/log.hpp"
#include "realtime/war/fights/smoke_column.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSmokes = 0.5f;  // below these shares of its health
constexpr float kBurns = 0.25f;

/// So many metres under the top of its roof.
Vec3 UnderTheTop(const MpScene& scene, const HallFires::Hall& hall, float metres) {
    constexpr float kUsualHeight = 5.0f;
    const std::optional<Bounds> shown = hall.model ? ShownBounds(hall.model) : std::nullopt;
    // Without a model to measure, the roof is taken to be 5 m above the foot, so smoke 1 m under
    // the top starts at 4 m.
    const Vec3 top =
        shown ? shown->center + kUp * shown->extents.y : hall.at + kUp * kUsualHeight * scene.U();
    return top - kUp * metres * scene.U();
}

Handle<ParticleSystem> AddSmoke(const MpScene& scene, const HallFires::Hall& hall) {
    const auto smoke =
        KvSmokeColumn(scene.root, scene.U(),
                      {.name = "~kvHallSmoke" + std::to_string(hall.id),
                       .rate = 4,
                       .size = 6,
                       .color = {{0.14f, 0.12f, 0.11f, 0.85f}, {0.28f, 0.26f, 0.24f, 0.8f}},
                       .most = 34});
    smoke->GetNode()->SetPosition(UnderTheTop(scene, hall, 1));
    smoke->Play();
    return smoke;
}

Handle<ParticleSystem> AddFire(const MpScene& scene, const HallFires::Hall& hall) {
    const auto fire = KvFlames("~kvHallFire" + std::to_string(hall.id), scene.root,
                               {1.3f * scene.U(), 2.1f * scene.U()}, /*radius=*/2);
    // The flames may not come; the empty handle is then stored and the next tick tries again.
    if (fire) {
        Log::Info("[KV] nha chinh chay id {} mau {:.0f}%", hall.id, 100 * hall.health);
        fire->GetNode()->SetPosition(UnderTheTop(scene, hall, 1.5f));
    }
    return fire;
}

}  // namespace

int HallFires::Smoking() const {
    return static_cast<int>(
        std::ranges::count_if(flames_, [](const auto& entry) { return bool(entry.second.smoke); }));
}

int HallFires::Burning() const {
    return static_cast<int>(
        std::ranges::count_if(flames_, [](const auto& entry) { return bool(entry.second.fire); }));
}

void HallFires::KvHallFireTick(const MpScene& scene, const Hall& hall) {
    constexpr float kRate = 4.0f;
    constexpr float kRateWhenBurning = 7.0f;
    // Makes an empty entry for a hall seen for the first time, so even healthy halls have one; the
    // counts above therefore look at the handles and not at the map's size.
    Flames& flames = flames_[hall.id];
    if (!flames.smoke && hall.health < kSmokes) {
        flames.smoke = AddSmoke(scene, hall);
    }
    const bool burns = hall.health < kBurns;
    if (flames.smoke) {
        // Set in each tick, since the smoke outlives the fire. A hall first seen at 0.2 gets smoke
        // at rate 7 and fire; back at 0.3 the fire goes and the rate is 4; at 0.6 the smoke still
        // rises at 4.
        flames.smoke->effect.emission.perSecond = burns ? kRateWhenBurning : kRate;
    }
    if (burns && !flames.fire) {
        flames.fire = AddFire(scene, hall);
    } else if (!burns && flames.fire) {
        Destroy(flames.fire->GetNode());
        // Emptied so that a hall which falls below the limit again gets a new fire.
        flames.fire = {};
    }
    if (hall.health <= 0) {
        // Comes last, so that smoke and fire added in this same tick at the roof are lowered too,
        // to 1 m above the foot.
        BurnOnTheGround(flames, hall.at + kUp * scene.U());
    }
}

/// Its roof has come down.
void HallFires::BurnOnTheGround(const Flames& flames, Vec3 place) {
    for (const Handle<ParticleSystem>& rising : {flames.smoke, flames.fire}) {
        if (rising) {
            rising->GetNode()->SetPosition(place);
        }
    }
}

}  // namespace Orvessa::Keepwright
