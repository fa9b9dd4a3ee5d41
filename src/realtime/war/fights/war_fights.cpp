#include "realtime/war/fights/war_fights.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/play.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/shots/kv_shots.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Smoke over fights, and halls that burn.
constexpr OnWhenOne ShowsSmoke{"-zarnkvplume", true};

}  // namespace

void MpWarFights::Draw(float /*dt*/) {
    const MpWar* war = lab.Find<MpWar>();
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

void MpWarFights::ShowHalls() {
    for (const auto& [id, hall] : lab.Find<MpBattlefield>()->match.bfB) {
        if (hall.kind == BfCodes::BB_HALL) {
            const Handle<Node> model = ModelOf(hall);
            fires_.KvHallFireTick(
                lab.scene, {.id = id,
                            .health = HealthOf(hall),
                            .at = model ? model->Position() : lab.scene.WP(InRoom(hall.place)),
                            .model = model});
        }
    }
}

float MpWarFights::HealthOf(const BfB& hall) const {
    constexpr float kLittle = 0.2f;
    if (hall.id == KvTestHallId) {
        return kLittle;
    }
    return hall.dead ? 0.0f
                     : static_cast<float>(hall.hp) / static_cast<float>(std::max(hall.maxHp, 1));
}

Handle<Node> MpWarFights::ModelOf(const BfB& hall) const {
    const auto& villages = lab.Find<MpWarVillages>()->villages;
    const auto village = villages.find(hall.id - 1);
    const ZARN_KvVillage::Bld* building =
        village != villages.end() ? village->second.TownHall() : nullptr;
    return building != nullptr ? building->t : Handle<Node>();
}

void MpWarFights::KvMeleeDust(Vec3 at) {
    constexpr float kSight = 60.0f;  // metres
    const Vec3 view = lab.Find<MpBattlefield>()->ViewPoint().value_or(at);
    if (glm::distance(at, view) <= kSight && kvDustT.IsDue(Time::Unscaled())) {
        MpFx::Dust(lab, at, 0.7f);
    }
}

void MpWarFights::LogCensus() const {
    const auto* shots = lab.Find<MpKvShots>();
    const auto [stones, arrows] = shots->CountShots();
    Log::Info(
        "[KV] KV_FX,{:.0f},arrows={},stones={},skipped={},plumes={},hallsmoke={},"
        "hallfire={},dust={},npc={},fps={:.0f}",
        ZARN_MpLab::Now(), arrows, stones, shots->kvFxSkipped, smoke_.Smoking(), fires_.Smoking(),
        fires_.Burning(), dust_.Particles(), lab.Find<MpBattlefield>()->match.bfN.size(),
        lab.statistics.fpsLast);
}

}  // namespace Orvessa::Keepwright
