/*
 * Steers the own hero through a battlefield by filling in the same controls that a player's input
 * would. A call may buy and drink a potion, then picks whom or what to go for, decides between
 * that and a place behind the lane's front, and rolls for blows and skills. Distance ties the
 * steps together: the Foe from GoalOf carries it, and both the choice of way and Fight go by it.
 */
#include "realtime/battlefield/practice_bot.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/battlefield/supplies.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

using namespace ZarnMpCore;

namespace {

// Stands for the distance to nobody. It is above each range tested here, so a Foe that carries it
// sets off neither a fight nor a blow.
constexpr float kNobody = 1e9f;

}  // namespace

// When no battlefield is on, the controls are left untouched and false is returned.
bool MpPracticeBot::BotThink(MpControls& controls) {
    const bool plays = lab.Find<MpBattlefield>()->bf;
    if (plays) {
        BfBotThink(controls);
    }
    return plays;
}

void MpPracticeBot::BfBotThink(MpControls& controls) {
    constexpr float kStaysWithFoe = 12.0f;  // metres
    Shop();
    Drink(controls);
    const Foe foe = GoalOf();
    const std::optional<MpPoint> inLane = PlaceInLane();
    // An objective 50 metres off is passed over for the lane, while a hero at 7 metres is walked
    // up to. With the front unknown the objective itself is the goal; with no objective either,
    // foe.at is the own place and the hero stands still.
    const MpPoint goal = foe.away > kStaysWithFoe && inLane ? *inLane : OnFloor(foe.at);
    Fight(controls, foe.away);

    // Closer than this counts as arrived, which keeps him from jittering about the goal.
    constexpr float kThere = 0.6f;
    const MpPoint own = lab.hero.pred.Place();
    controls.joy = Distance(own, goal) > kThere
                       ? walker_.Towards(lab.Grid(), own, goal, lab.link.myTeam)
                       : Vec2(0.0f);
}

void MpPracticeBot::Shop() const {
    constexpr int kFramesBetween = 20;
    constexpr int kLeast = 30;  // the server refuses what it cannot pay
    const BfState& state = lab.Find<MpBattlefield>()->match.state;
    const MpSupplies& supplies = *lab.Find<MpSupplies>();
    // The frame test thins out the requests: without it one would go out at each call for as long
    // as the other conditions hold.
    if (state.bfQl >= kLeast && state.bfPot <= 1 && supplies.IsInShop() &&
        Time::FrameCount() % kFramesBetween == 0) {
        supplies.BfBuy(BfCodes::POTION);
    }
}

void MpPracticeBot::Drink(MpControls& controls) const {
    const BfState& state = lab.Find<MpBattlefield>()->match.state;
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    // Strictly below half: with 100 at full health he drinks at 49, not at 50.
    if (own != nullptr && 2 * own->hp < own->maxHp && state.bfPot > 0 && state.bfPotCd == 0) {
        controls.bfPotL = true;
    }
}

MpPracticeBot::Foe MpPracticeBot::NearestHero() const {
    const Vec3 own = InRoom(lab.hero.pred.Place());
    const Ent* hero = MpTargeting::NearestEnemy(lab.entities.ents, lab.link.myTeam, own);
    return hero != nullptr ? Foe{hero->vis, glm::distance(hero->vis, own)} : Foe{own, kNobody};
}

MpPracticeBot::Foe MpPracticeBot::NearestSoldier() const {
    const Vec3 own = InRoom(lab.hero.pred.Place());
    Foe nearest{own, kNobody};
    for (const auto& [id, npc] : lab.Find<MpBattlefield>()->match.bfN) {
        const float away = glm::distance(npc.vis, own);
        // Carts are passed over, so he does not turn aside to fight one.
        if (npc.team != lab.link.myTeam && npc.kind != BfCodes::BK_CART && away < nearest.away) {
            nearest = {npc.vis, away};
        }
    }
    return nearest;
}

MpPracticeBot::Foe MpPracticeBot::GoalOf() const {
    constexpr float kFightsHero = 8.0f;
    constexpr float kFightsSoldier = 7.0f;
    // A hero in range comes before a nearer soldier: with a hero at 7 metres and a soldier at 2,
    // the hero is taken.
    if (const Foe hero = NearestHero(); hero.away < kFightsHero) {
        return hero;
    }
    if (const Foe soldier = NearestSoldier(); soldier.away < kFightsSoldier) {
        return soldier;
    }
    const Vec3 own = InRoom(lab.hero.pred.Place());
    const std::optional<BfGoal> goal = lab.Find<MpBattlefieldHud>()->Goal();
    return goal ? Foe{goal->at, glm::distance(goal->at, own)} : Foe{own, kNobody};
}

std::optional<MpPoint> MpPracticeBot::PlaceInLane() const {
    constexpr int kMiddle = 1;
    constexpr float kBehind = 2.5f;  // metres
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    const int lane = BfMap::LaneOf(lab.link.myTeam, kMiddle);
    const BfRoute& route = match.map.bfLanes[lane];
    if (route.empty() || !match.bfFront[lane]) {
        return std::nullopt;
    }
    // Behind is towards smaller x for team 0 and towards greater x for team 1. With the front at
    // 40 they aim for 37.5 and 42.5.
    return BfLaneAtX(route, *match.bfFront[lane] + (lab.link.myTeam == 0 ? -kBehind : kBehind));
}

void MpPracticeBot::Fight(MpControls& controls, float away) const {
    constexpr float kStrikes = 3.8f;
    constexpr float kCasts = 6.0f;
    Random& random = Random::Shared();
    controls.atkHeld = away < kStrikes && random.Chance(0.85f);
    // One skill at the most is asked for in a call. Slots are rolled in order, so with two ready
    // the first has a 5% chance and the second 4.75%.
    for (int slot = 0; slot < kSlots && away < kCasts; ++slot) {
        if (Cd(lab.hero.pred, slot) == 0 && random.Chance(0.05f)) {
            controls.skL[slot] = true;
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
