/*
 * Sets the range at which the player's general picks up enemies in a war, anew at each `Prepare`.
 * The hurt check runs before `BfAcq` reads the range, so a hit that angers him widens it in the
 * same pass.
 */
#include "realtime/war/control/general_temper.hpp"

#include "engine/scene/time.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {

void MpGeneralTemper::Prepare() {
    if (lab.Find<MpWar>()->kv) {
        KvHurtTick();
        lab.Find<MpAim>()->bfAcq = BfAcq();
    }
}

void MpGeneralTemper::KvHurtTick() {
    constexpr float kNear = 19.0f;  // metres
    // While he is missing or down there is no value to compare, so getting up again with fewer
    // points than before does not pass for a hit.
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    const std::optional<int> hp =
        own != nullptr && !own->IsDown() ? std::optional(own->hp) : std::nullopt;
    if (hp && kvLastHp && *hp < *kvLastHp && lab.Find<MpAim>()->KvFoeNear(kNear)) {
        Counter();
    }
    kvLastHp = hp;
}

void MpGeneralTemper::Counter() {
    constexpr float kSeconds = 4.0f;
    // Logs only the start of an angry spell; further hits merely push its end to 4 seconds from
    // now.
    if (Time::Unscaled() >= kvHurtT) {
        lab.log.L("KV_HERO_COUNTER," + F(ZARN_MpLab::Now()));
    }
    kvHurtT = Time::Unscaled() + kSeconds;
    // Both the way he was sent and the mouse's move are dropped, or he would walk on instead of
    // turning on his foe.
    lab.Find<MpWar>()->general.kvHeroWay.clear();
    lab.Find<MpMouse>()->mvHas = false;
}

float MpGeneralTemper::BfAcq() const {
    constexpr float kAngry = 2.4f;
    constexpr float kOnHisWay = 1.0f;
    constexpr float kUsually = 1.6f;
    // Anger goes first, so a new order during those seconds does not shorten his range.
    if (Time::Unscaled() < kvHurtT) {
        return kAngry;
    }
    return lab.Find<MpWar>()->general.kvHeroWay.empty() ? kUsually : kOnHisWay;
}

}  // namespace Orvessa::Keepwright
