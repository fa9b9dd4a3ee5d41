#include "combat/controls/targeting.hpp"

#include <algorithm>
#include <limits>

#include "combat/agency/agency_marker.hpp"
#include "combat/agency/player_intent.hpp"
#include "combat/controls/battle_coordinates.hpp"
#include "combat/controls/picking.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/click_fx.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// Cells.
constexpr float kVictimReach = 4;
constexpr float kNear = 6;
constexpr float kFar = 12;
constexpr float kCycleReach = 9;
constexpr float kWallSetback = 50;
constexpr float kAnywhere = std::numeric_limits<float>::max();

constexpr float kAttackWindow = 2.5f;  // seconds
constexpr int kUnlimited = 0;
constexpr auto kSource = ZARN_PlayerIntent::Source::MOBILE_TOUCH;

}  // namespace

void Targeting::Reset() {
    lockB = -1;
    lastAtkB = -1;
    lastIntent.clear();
    unreachUntil.clear();
}

void Targeting::WorldTap(Vec2 screenPoint) {
    int building = ScreenPick(*link_.sim, screenPoint);
    const std::string_view manner = building >= 0 ? "cham" : "cham (o dat)";
    if (building < 0) {
        building = GroundPick(*link_.sim, ScreenToBattle(screenPoint));
    }
    if (building < 0) {
        return;
    }
    SetLock(building, manner);
    ZARN_ClickFx::Attack(screenPoint);
    Order(building, kUnlimited);
    lastIntent = fmt::format("ATTACK b{} ({})", building, manner);
    link_.Msg("Đánh: " + NameOf(*link_.sim, building));
}

void Targeting::SetLock(int building, std::string_view manner) {
    const std::string name = NameOf(*link_.sim, building);
    lockB = building;
    ++mobLocks;
    ZARN_AgencyMarker::Lock(link_.sim, building);
    ZARN_PlayerIntent::Target(building, kSource);
    lastIntent = fmt::format("TARGET b{} ({})", building, manner);
    link_.Msg("Khoá mục tiêu: " + name);
    Log::Info("[ZARN_MOB] KHOA b{} {} ({})", building, name, manner);
}

void Targeting::CycleTarget(const Sim::Unit& hero) {
    std::vector<int> ring = AliveWithin(hero, kCycleReach);
    if (ring.empty()) {
        ring = AliveWithin(hero, kAnywhere);
    }
    if (ring.empty()) {
        link_.Msg("Không còn mục tiêu", kBad);
        return;
    }
    std::ranges::stable_sort(ring, {}, [&](int building) {
        return CellDist(hero, building) +
               (link_.sim->_buildings[building].IsWall() ? kWallSetback : 0);
    });
    const auto next = std::ranges::find(ring, lockB) - ring.begin() + 1;
    ++mobCycles;
    SetLock(InRange(next, ring) ? ring[next] : ring.front(), "doi muc tieu");
}

AttackChoice Targeting::PickAttackTarget(const Sim::Unit& hero) const {
    const Battle& sim = *link_.sim;
    if (Alive(sim, lockB) && !Unreach(lockB)) {
        return {lockB, "khoa"};
    }
    if (Alive(sim, hero.zarnIntentB)) {
        return {hero.zarnIntentB, "dang theo"};
    }
    if (Alive(sim, hero.target) && CellDist(hero, hero.target) <= kVictimReach &&
        !Unreach(hero.target)) {
        return {hero.target, "dang chem"};
    }
    if (const int near = NearestAhead(hero, kNear); near >= 0) {
        return {near, "gan nhat"};
    }
    const int far = NearestAhead(hero, kFar);
    return far >= 0 ? AttackChoice{far, "gan nhat (xa)"} : AttackChoice{};
}

void Targeting::DoAttack(const Sim::Unit& hero, std::string_view manner) {
    const AttackChoice choice = PickAttackTarget(hero);
    if (choice.building < 0) {
        ++mobAttackNoTarget;
        link_.Msg("Không có địch gần — chạm địch để khoá", kBad);
        Log::Info("[ZARN_MOB] DANH: khong co muc tieu ({})", manner);
        return;
    }
    moves_.atkPrioUntil = link_.now() + kAttackWindow;
    if (hero.zarnManual && choice.building == hero.zarnIntentB) {
        ++mobAttacks;
        Order(choice.building, 1);
        return;
    }
    if (!hero.zarnManual) {
        // No mode command is needed: the order itself switches the hero.
        moves_.modeWant = MoveSender::kManual;
        ++mobOverrides;
        ZARN_PlayerIntent::AutoMode(false, kSource, "ATTACK_OVERRIDE");
    }
    DoAttackTo(hero, choice, manner);
}

void Targeting::DoAttackTo(const Sim::Unit& hero, const AttackChoice& choice,
                           std::string_view manner) {
    const int building = choice.building;
    if (hero.zarnManual && building == hero.zarnIntentB && hero.zarnAtkLeft != 0) {
        return;
    }
    if (!hero.zarnManual && moves_.modeWant == MoveSender::kNoWish) {
        moves_.modeWant = MoveSender::kManual;
    }
    moves_.atkPrioUntil = std::max(moves_.atkPrioUntil, link_.now() + kAttackWindow);
    moves_.lastMoveQ = MoveSender::kSendAgain;
    ++mobAttacks;
    Order(building, 1);

    const std::string what = fmt::format("b{} {} ({}, {})", building, NameOf(*link_.sim, building),
                                         choice.reason, manner);
    lastIntent = "ATTACK " + what;
    Log::Info("[ZARN_MOB] DANH {} cach {} o", what,
              Format::Number(CellDist(hero, building), "0.0"));
}

void Targeting::Order(int building, int strikes) {
    lastAtkB = building;
    lastAtkSend = link_.now();
    ZARN_PlayerIntent::Attack(building, kSource, strikes);
}

bool Targeting::Unreach(int building) const {
    const auto found = unreachUntil.find(building);
    return found != unreachUntil.end() && link_.now() < found->second;
}

float Targeting::CellDist(const Sim::Unit& hero, int building) const {
    return hero.position.DistanceTo(link_.sim->_buildings.at(building).worldCenterPosition) /
           Sim::kCell;
}

std::vector<int> Targeting::AliveWithin(const Sim::Unit& hero, float radius) const {
    std::vector<int> found;
    for (int building = 0; building < Count(link_.sim->_buildings); ++building) {
        if (Alive(*link_.sim, building) && CellDist(hero, building) <= radius) {
            found.push_back(building);
        }
    }
    return found;
}

int Targeting::NearestAhead(const Sim::Unit& hero, float radius) const {
    constexpr float kTurnCost = 0.3f;  // of the distance, for each quarter turn
    const Vec2 facing = DirectionOr(moves_.lastBattleDir, {1, 0});
    std::vector<int> candidates = AliveWithin(hero, radius);
    std::erase_if(candidates, [&](int building) {
        return link_.sim->_buildings[building].IsWall() || Unreach(building);
    });
    const auto best = std::ranges::min_element(candidates, {}, [&](int building) {
        const Vec2 way = ToVec(link_.sim->_buildings[building].worldCenterPosition - hero.position);
        return CellDist(hero, building) * (1 + kTurnCost * (1 - Dot(facing, Normalized(way))));
    });
    return best == candidates.end() ? -1 : *best;
}

}  // namespace Orvessa::Keepwright::Combat
