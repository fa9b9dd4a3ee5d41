/*
 * Shows the traces of fighting in a war: dust, smoke, burning halls and splashes. While the war is
 * on and has its ground and a scene root, Draw polls separate timers on unscaled time for Look,
 * for the wading and for a line in the log. Look passes soldiers and halls on to the parts that
 * show them. The wading tick keeps places from one tick to the next and hands the waders to
 * Splash, which shows a limited number and remembers where to go on. KvMeleeDust is called from
 * outside for a blow and has a timer of its own.
 */
#include "realtime/war/fights/war_fights.hpp"

#include <algorithm>
#include <ranges>

#include "core/log.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_library.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/kv_shots.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {
namespace {

// With the margin, a screen 1920 pixels wide accepts x between -40 and 1960, so a splash at the
// edge does not vanish while part of it could still be seen. A negative z is refused whatever x
// and y are.
bool IsOnScreen(Vec3 screen) {
    constexpr float kMargin = 40;  // pixels
    return screen.z >= 0 && screen.x > -kMargin && screen.y > -kMargin &&
           screen.x < static_cast<float>(Screen::Width()) + kMargin &&
           screen.y < static_cast<float>(Screen::Height()) + kMargin;
}

bool HasWheels(const BfN& soldier) {
    const int kind = WarSoldierId::KindOf(soldier.id);
    // The range is checked before KV_UNITS is indexed, since the kind read from an id need not be
    // one of the table's.
    return soldier.kind == BfCodes::BK_CART ||
           (InRange(kind, KV_UNITS) && TroopLibrary::IsVeh(KV_UNITS[kind].model));
}

/// Smoke over fights, and halls that burn.
constexpr OnWhenOne ShowsSmoke{"-zarnkvplume", true};

}  // namespace

void Wading::KvWadeTick(const MpScene& scene, const std::map<int, BfN>& soldiers,
                        const ZARN_KvGround& ground, const std::vector<KvBridge>& bridges) {
    constexpr float kStep = 0.1f;  // metres in a tick
    constexpr float kWet = 0.1f;   // metres under water
    std::map<int, MpPoint> places;
    // Points into soldiers, so the list must not outlive this tick. It is filled in the map's
    // order, which gives Splash the rising ids that its search needs.
    std::vector<const BfN*> waders;
    for (const auto& [id, soldier] : soldiers) {
        const MpPoint at = OnFloor(soldier.vis);
        places[id] = at;
        const auto last = before_.find(id);
        // Whoever was not there at the last tick has nothing to be compared with and does not
        // splash yet.
        const bool walks = last != before_.end() && Distance(last->second, at) > kStep;
        if (walks && ground.HeightAt(at.x, at.z) < ground.SeaLevel - kWet &&
            !KvOnBridge(bridges, at) && IsOnScreen(scene.ScreenOf(soldier.vis, 0))) {
            waders.push_back(&soldier);
        }
    }
    before_ = std::move(places);
    Splash(scene, scene.root->ToWorld({0, ground.SeaLevel, 0}).y, std::move(waders));
}

/// In a crowd they take turns, or the wagons, whose ids are the highest, would never splash.
void Wading::Splash(const MpScene& scene, float water, std::vector<const BfN*> waders) {
    constexpr float kWagon = 1.6f;  // times as large a splash
    const bool isSmall = Platform().IsMobile();
    ZARN_KvFireFx::WadeInit(scene.root, scene.U());
    // Begins with the first id above the last one that splashed, even if that soldier has left the
    // water. With waders 3, 5, 9, 12 and 5 as the last, the order becomes 9, 12, 3, 5. After 12
    // nothing is higher, so the order stays and 3 begins again.
    std::ranges::rotate(waders, std::ranges::upper_bound(waders, lastSplashed_, {}, &BfN::id));
    for (const BfN* wader : waders | std::views::take(isSmall ? 8 : 20)) {
        const Vec3 foot = scene.WP(wader->vis);
        ZARN_KvFireFx::Wade({foot.x, water, foot.z}, scene.U(), HasWheels(*wader) ? kWagon : 1.0f,
                            isSmall ? 2 : 3);
        ++KvWadeCount;
        // Ends up as the last wader shown. Of 30 waders on a large device, one tick shows 20, and
        // the next shows the other 10 and then the first 10 again.
        lastSplashed_ = wader->id;
    }
}

void MpWarFights::Draw(float /*dt*/) {
    const MpWar* war = lab.Find<MpWar>();
    // The ground is dereferenced below and the root places the splashes, so nothing is polled
    // before both exist.
    if (!war->kv || !war->land.kvG || !lab.scene.root) {
        return;
    }
    const float now = Time::Unscaled();
    if (look_.IsDue(now)) {
        Look();
    }
    if (kvWadeT.IsDue(now)) {
        wading_.KvWadeTick(lab.scene, lab.Find<MpBattlefield>()->match.bfN, *war->land.kvG,
                           war->kvBridges);
    }
    if (kvFxLogT.IsDue(now)) {
        LogCensus();
    }
}

void MpWarFights::Look() {
    const auto* battlefield = lab.Find<MpBattlefield>();
    dust_.KvDustTick(lab.scene, battlefield->match.bfN,
                     battlefield->ViewPoint().value_or(Vec3(0.0f)));
    if (ShowsSmoke()) {
        smoke_.KvPlumeTick(lab.scene, lab.Find<MpWar>()->squads.kvSpots);
        ShowHalls();
    }
}

// Dead halls are passed on too, with a health of 0. A hall whose model is not there yet is placed
// by its position in the match.
void MpWarFights::ShowHalls() {
    for (const auto& [id, hall] : lab.Find<MpBattlefield>()->match.bfB) {
        if (hall.kind == BfCodes::BB_HALL) {
            const Handle<Node> model = ModelOf(hall);
            fires_.KvHallFireTick(
                lab.scene, {.told = hall,
                            .health = HealthOf(hall),
                            .at = model ? model->Position() : lab.scene.WP(InRoom(hall.place)),
                            .model = model});
        }
    }
}

float MpWarFights::HealthOf(const BfB& hall) const {
    constexpr float kLittle = 0.2f;
    // Asked before anything else, so the hall on trial shows 0.2 even when it is dead or in full
    // health.
    if (hall.id == KvTestHallId) {
        return kLittle;
    }
    return hall.dead ? 0.0f : hall.Health();
}

Handle<Node> MpWarFights::ModelOf(const BfB& hall) const {
    const auto& villages = lab.Find<MpWarVillages>()->villages;
    // Villages are keyed one below the hall's id: hall 1 belongs to village 0.
    const auto village = villages.find(hall.id - 1);
    const ZARN_KvVillage::Bld* building =
        village != villages.end() ? village->second.TownHall() : nullptr;
    return building != nullptr ? building->t : Handle<Node>();
}

void MpWarFights::KvMeleeDust(Vec3 at) {
    constexpr float kSight = 60.0f;  // metres
    // Without a view point the blow itself is taken, which makes the distance 0 and lets it pass.
    const Vec3 view = lab.Find<MpBattlefield>()->ViewPoint().value_or(at);
    // The timer is asked last, so blows farther than 60 m away cannot use up the turn of one in
    // sight.
    if (glm::distance(at, view) <= kSight && kvDustT.IsDue(Time::Unscaled())) {
        MpFx::Dust(lab, at, 0.7f);
    }
}

void MpWarFights::LogCensus() const {
    const auto* shots = lab.Find<MpKvShots>();
    // CountShots gives stones first, while the log line names arrows first.
    const auto [stones, arrows] = shots->CountShots();
    Log::Info(
        "[KV] KV_FX,{:.0f},arrows={},stones={},skipped={},plumes={},hallsmoke={},"
        "hallfire={},dust={},npc={},fps={:.0f}",
        ZARN_MpLab::Now(), arrows, stones, shots->kvFxSkipped, smoke_.Smoking(), fires_.Smoking(),
        fires_.Burning(), dust_.Particles(), lab.Find<MpBattlefield>()->match.bfN.size(),
        lab.statistics.fpsLast);
}

}  // namespace Orvessa::Keepwright
