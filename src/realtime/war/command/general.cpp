/*
 * Turns a command for the hero into a list of way points and, frame by frame, into a direction for
 * the server. KvHeroCommand replaces the old way and its state. KvHeroSteer first moves the end of
 * the way to the cart, then lets stick or fight interrupt, and only after that drops reached
 * points and steers to the next. An empty way means that no march is under way, and KvCounter
 * judges by it too.
 */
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
    cart_ = enemy ? enemy->cart : std::nullopt;
    attacks_ = enemy.has_value();
    post.reset();
    kvHurtT = 0.0f;
    hasTurned_ = false;
    kvHeroWay.clear();
    if (field.map != nullptr) {
        KvRoute(*field.map, from, goal, kvHeroWay);
    } else {
        kvHeroWay.push_back(goal);
    }
    return enemy;
}

WarGeneral::Steering WarGeneral::KvHeroSteer(const Now& now) {
    constexpr float kStickAtRest = 0.1f;
    if (!now.alive) {
        kvHeroWay.clear();
        post.reset();
    }
    FollowCart(now.kvCarts);
    const bool byHand = now.joy.Length() > kStickAtRest;
    if (byHand || (now.fights && !kvHeroWay.empty())) {
        // Only a fight marks him as strayed and has the way routed anew; use of the stick leaves
        // the points as they are. The post of a fight is the place where it began, unless he had
        // one.
        hasStrayed_ = hasStrayed_ || !byHand;
        post = byHand ? std::nullopt : std::optional(post.value_or(now.at));
        return {.joy = now.joy, .mvHas = !kvHeroWay.empty()};
    }
    if (std::exchange(hasStrayed_, false)) {
        FindWayAnew(now);
    }
    // Copied before DropReached, which may empty the way: only the copy still tells where he
    // arrived, and it becomes his post unless he was sent at an enemy.
    const auto goal = kvHeroWay.empty() ? std::nullopt : std::optional(kvHeroWay.back());
    DropReached(now.at);
    if (goal) {
        post = kvHeroWay.empty() && !attacks_ ? goal : std::nullopt;
    }
    if (kvHeroWay.empty()) {
        return {.joy = now.joy};
    }
    return {.joy = Direction(kvHeroWay.front() - now.at), .mvHas = true};
}

bool WarGeneral::KvCounter(float now) {
    constexpr float kSeconds = 4.0f;
    // The exchange runs only while there is a way: the first hit passes and sets the flag, later
    // ones stop here and do not prolong the anger. Without a way, hits at 10 s and 12 s keep him
    // angry until 16 s.
    if (!kvHeroWay.empty() && std::exchange(hasTurned_, true)) {
        return false;
    }
    const bool wasCalm = !IsAngry(now);
    kvHurtT = now + kSeconds;
    return wasCalm;
}

void WarGeneral::FollowCart(std::span<const WarCart> kvCarts) {
    const WarCart* cart = cart_ && !kvHeroWay.empty() ? KvFindCart(kvCarts, *cart_) : nullptr;
    if (cart == nullptr) {
        cart_.reset();
        return;
    }
    kvHeroWay.back() = cart->at;
    // KvFindCart goes by nearness to this copy, so it has to move along each frame.
    cart_ = *cart;
}

void WarGeneral::FindWayAnew(const Now& now) {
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
    }
}

}  // namespace Orvessa::Keepwright
