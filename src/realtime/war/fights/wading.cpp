/*
 * Shows splashes under soldiers who walk through water. At each tick KvWadeTick compares a
 * soldier's place on the floor with before_, the places of the tick before, and gives a splash to
 * those who have moved, stand in water off a bridge and are in view. SizeOf makes the splash
 * larger for siege troops and carts.
 */
#include "realtime/war/fights/wading.hpp"

#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsOnScreen(Vec3 screen) {
    constexpr float kMargin = 40;  // pixels
    return screen.z >= 0 && screen.x > -kMargin && screen.y > -kMargin &&
           screen.x < static_cast<float>(Screen::Width()) + kMargin &&
           screen.y < static_cast<float>(Screen::Height()) + kMargin;
}

float SizeOf(const BfN& soldier) {
    constexpr float kWagon = 1.6f;
    return KvRankOf(WarSoldierId::KindOf(soldier.id)) == WarRank::Siege ||
                   soldier.kind == BfCodes::BK_CART
               ? kWagon
               : 1.0f;
}

}  // namespace

void Wading::KvWadeTick(const MpScene& scene, const std::map<int, BfN>& soldiers,
                        const ZARN_KvGround& ground, const std::vector<KvBridge>& bridges) {
    constexpr float kStep = 0.1f;  // metres in a tick
    constexpr float kWet = 0.1f;   // metres under water
    const bool isSmall = Platform().IsMobile();
    const float water = scene.root->ToWorld({0, ground.SeaLevel, 0}).y;
    // The most splashes in one tick. Only a splash that is shown uses it up, so soldiers on dry
    // land or out of view cost nothing.
    int left = isSmall ? 8 : 20;
    std::map<int, MpPoint> places;
    ZARN_KvFireFx::WadeInit(scene.root, scene.U());
    for (const auto& [id, soldier] : soldiers) {
        const MpPoint at = OnFloor(soldier.vis);
        places[id] = at;
        const auto last = before_.find(id);
        // A soldier without an earlier place, as in the first tick, does not count as walking. 0.1
        // m in a tick of 0.14 s is about 0.7 m a second.
        const bool walks = last != before_.end() && Distance(last->second, at) > kStep;
        if (left > 0 && walks && ground.HeightAt(at.x, at.z) < ground.SeaLevel - kWet &&
            !KvOnBridge(bridges, at) && IsOnScreen(scene.ScreenOf(soldier.vis, 0))) {
            const Vec3 foot = scene.WP(soldier.vis);
            ZARN_KvFireFx::Wade({foot.x, water, foot.z}, scene.U(), SizeOf(soldier),
                                isSmall ? 2 : 3);
            ++KvWadeCount;
            --left;
        }
    }
    // Taken over whole, so soldiers who are gone are forgotten.
    before_ = std::move(places);
}

}  // namespace Orvessa::Keepwright
