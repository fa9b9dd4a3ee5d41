#include "realtime/war/command/general.hpp"

#include "realtime/war/command/formation.hpp"
#include "services/language/i18n.hpp"
#include "sim/war_map/ford_router.hpp"

namespace Orvessa::Keepwright {

std::string WarGeneral::KvSelectHero(bool on, WarArmies& armies) {
    kvHeroSel = on;
    if (!on) {
        return ZARN_I18N::T("Bỏ chọn");
    }
    armies.SelectAll(false);
    return ZARN_I18N::T("Chọn TƯỚNG — chạm đất để đi, tới nơi tự đánh");
}

void WarGeneral::YieldTo(const WarArmies& armies) {
    kvHeroSel = kvHeroSel && armies.KvSelCount() == 0;
}

std::optional<WarTarget> WarGeneral::KvHeroCommand(MpPoint from, MpPoint to,
                                                   const WarSurroundings& field,
                                                   const WarSquads& squads) {
    const auto enemy = KvEnemyAt(to, field, squads);
    const MpPoint goal = enemy ? enemy->at : KvClampMap(to, field.size);
    kvHeroWay.clear();
    approach_.reset();
    if (field.map != nullptr) {
        KvRoute(*field.map, from, goal, kvHeroWay);
    } else {
        kvHeroWay.push_back(goal);
    }
    return enemy;
}

WarGeneral::Steering WarGeneral::KvHeroSteer(const Now& now) {
    constexpr float kStickAtRest = 0.1f;
    const bool revives = std::exchange(isDown_, !now.alive) && now.alive;
    if (!now.alive || now.joy.Length() > kStickAtRest) {
        kvHeroWay.clear();
        return {.joy = now.joy};
    }
    if (now.fights && !kvHeroWay.empty()) {
        approach_.reset();
        hasStrayed_ = true;
        return {.joy = now.joy, .mvHas = true};
    }
    if (std::exchange(hasStrayed_, false)) {
        FindWayAnew(now);
    }
    DropReached(now.at);
    GiveUpWhenStuck(now);
    if (kvHeroWay.empty()) {
        return {.joy = now.joy, .awaitsOrder = revives};
    }
    return {.joy = Direction(kvHeroWay.front() - now.at), .mvHas = true};
}

void WarGeneral::FindWayAnew(const Now& now) {
    approach_.reset();
    if (now.map != nullptr && !kvHeroWay.empty()) {
        const MpPoint goal = kvHeroWay.back();
        kvHeroWay.clear();
        KvRoute(*now.map, now.at, goal, kvHeroWay);
    }
}

void WarGeneral::DropReached(MpPoint at) {
    constexpr float kAtTheEnd = 0.6f;  // metres
    constexpr float kOnTheWay = 2.2f;
    while (!kvHeroWay.empty() &&
           Distance(at, kvHeroWay.front()) < (kvHeroWay.size() == 1 ? kAtTheEnd : kOnTheWay)) {
        kvHeroWay.erase(kvHeroWay.begin());
        approach_.reset();
    }
}

void WarGeneral::GiveUpWhenStuck(const Now& now) {
    constexpr float kPatience = 2.0f;  // seconds
    constexpr float kNearer = 0.3f;    // metres
    if (kvHeroWay.empty()) {
        return;
    }
    const float left = Distance(now.at, kvHeroWay.front());
    if (!approach_ || left < approach_->left - kNearer) {
        approach_ = {.left = left, .since = now.time};
    } else if (now.time - approach_->since > kPatience) {
        kvHeroWay.clear();
    }
}

}  // namespace Orvessa::Keepwright
