/*
 * Keeps the player's locked building and chooses what an attack goes at when the lock gives no
 * answer. A tap or a cycle step sets the lock, and orders are remembered with their time so that
 * WatchLastOrder can judge them some frames later. A building whose order the hero dropped at once
 * is shunned for three seconds, during which the lock and the nearest-building search pass over
 * it.
 */
#include "combat/controls/targeting.hpp"

#include <algorithm>
#include <limits>

#include "combat/agency.hpp"
#include "combat/agency_marker.hpp"
#include "core/log.hpp"
#include "effects/flat/click_fx.hpp"
#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright::Combat {

void Targeting::Reset() {
    Unlock();
    lastAtkB = -1;
    unreachUntil.clear();
}

bool Targeting::WorldTap(Vec2 screenPoint, Walls walls) {
    // What is drawn under the finger goes first; only if nothing is hit does the ground point
    // decide. The result may still be -1 when it reaches TakesTap.
    int building = ScreenPick(*link_.sim, screenPoint);
    const std::string_view manner = building >= 0 ? "cham" : "cham (o dat)";
    if (building < 0) {
        building = GroundPick(*link_.sim, ScreenToBattle(screenPoint));
    }
    if (!TakesTap(*link_.sim, building, walls)) {
        return false;
    }
    SetLock(building, manner);
    ZARN_ClickFx::Attack(screenPoint);
    Order(building, kUnlimited);
    // SetLock has just written its own text here, and the attack replaces it.
    link_.record.lastIntent = fmt::format("ATTACK b{} ({})", building, manner);
    link_.Msg("Đánh: " + NameOf(*link_.sim, building));
    return true;
}

void Targeting::SetLock(int building, std::string_view manner) {
    const std::string name = NameOf(*link_.sim, building);
    lockB = building;
    ++link_.record.mobLocks;
    // Choosing a target counts as activity, so it puts off the return to automatic mode.
    mode_.NoteActivity();
    ZARN_AgencyMarker::Lock(link_.sim, building);
    ZARN_PlayerIntent::Target(building, kByTouch);
    link_.record.lastIntent = fmt::format("TARGET b{} ({})", building, manner);
    link_.Msg("Khoá mục tiêu: " + name);
    Log::Info("[ZARN_MOB] KHOA b{} {} ({})", building, name, manner);
}

void Targeting::CycleTarget(const Sim::Unit& hero) {
    constexpr float kCycleReach = 9;                                // cells
    constexpr float kWallSetback = 50;                              // cells
    constexpr float kAnywhere = std::numeric_limits<float>::max();  // cells
    std::vector<int> ring = AliveWithin(hero, kCycleReach);
    if (ring.empty()) {
        // The whole field is searched only when nothing stands within nine cells.
        ring = AliveWithin(hero, kAnywhere);
    }
    if (ring.empty()) {
        link_.Msg("Không còn mục tiêu", kBad);
        return;
    }
    // A wall 2 cells away sorts as 52, behind a house 8 cells away. The stable sort keeps equal
    // distances in index order, so repeated presses step through them predictably.
    std::ranges::stable_sort(ring, {}, [&](int building) {
        return CellDist(hero, building) +
               (link_.sim->_buildings[building].IsWall() ? kWallSetback : 0);
    });
    // In a ring of three, a lock at the last place gives 3, and a lock not in the ring gives 4.
    // Both are out of range and start again at the nearest.
    const auto next = std::ranges::find(ring, lockB) - ring.begin() + 1;
    ++link_.record.mobCycles;
    SetLock(InRange(next, ring) ? ring[next] : ring.front(), "doi muc tieu");
}

// The first candidate that fits wins. A standing order is followed at any distance and even while
// shunned, whereas the present victim must be within four cells.
AttackChoice Targeting::PickAttackTarget(const Sim::Unit& hero) const {
    constexpr float kVictimReach = 4;  // cells
    constexpr float kNear = 6;         // cells
    constexpr float kFar = 12;         // cells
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
    // A second, wider search, so that a building straight ahead but far off cannot beat one within
    // six cells.
    const int far = NearestAhead(hero, kFar);
    return far >= 0 ? AttackChoice{far, "gan nhat (xa)"} : AttackChoice{};
}

int Targeting::MobLockIn(float reach) const {
    const Battle& sim = *link_.sim;
    return link_.isTouch && Alive(sim, lockB) && sim.ZarnPeekReach(lockB) <= reach ? lockB : -1;
}

void Targeting::Unlock() {
    lockB = -1;
    ZARN_AgencyMarker::ClearLock();
}

void Targeting::DropFallenLock() {
    if (lockB >= 0 && !Alive(*link_.sim, lockB)) {
        Log::Info("[ZARN_MOB] muc tieu khoa b{} da guc -> bo khoa", lockB);
        Unlock();
    }
}

void Targeting::WatchLastOrder(const Sim::Unit& hero, bool quietly) {
    constexpr float kOrderStaleAfter = 0.6f;  // seconds
    // Leaves the order in place, to be looked at again in a later frame.
    if (lastAtkB < 0 || !HasOrderShown()) {
        return;
    }
    const float age = link_.now() - lastAtkSend;
    // Taking the order out means that it is judged once, whatever the outcome.
    const int building = std::exchange(lastAtkB, -1);
    const bool isIdle =
        hero.zarnManual && hero.zarnDirX == 0 && hero.zarnDirY == 0 && !hero.zarnHasGoal;
    const bool gaveUp = hero.zarnIntentB != building && hero.zarnAtkLeft != 0;
    // HasOrderShown needs more than 0.3 seconds, so an order is judged between 0.3 and 0.6 seconds
    // after it went out. One first seen later is dropped without a verdict, and so is one whose
    // building has fallen.
    if (age < kOrderStaleAfter && isIdle && gaveUp && Alive(*link_.sim, building)) {
        Shun(building, quietly);
    }
}

void Targeting::Shun(int building, bool quietly) {
    constexpr float kShunned = 3;  // seconds
    const std::string name = NameOf(*link_.sim, building);
    // Shunning a building again starts its three seconds anew.
    unreachUntil[building] = link_.now() + kShunned;
    ++link_.record.mobUnreachable;
    Log::Info("[ZARN_MOB] b{} {}: KHONG CO DUONG (server huy y dinh) -> bo qua 3 s", building,
              name);
    if (!quietly) {
        link_.Msg("Không có đường tới " + name, kBad);
    }
    if (lockB == building) {
        Unlock();
    }
}

void Targeting::Order(int building, int strikes) {
    // Building and time are a pair: WatchLastOrder measures the age of this building's order by
    // them.
    lastAtkB = building;
    lastAtkSend = link_.now();
    ZARN_PlayerIntent::Attack(building, kByTouch, strikes);
}

bool Targeting::HasOrderShown() const {
    constexpr float kShowsAfter = 0.3f;  // seconds
    return link_.now() - lastAtkSend > kShowsAfter && ZARN_Agency::HasOrderArrived(*link_.sim);
}

bool Targeting::Unreach(int building) const {
    const auto found = unreachUntil.find(building);
    // An entry that has run out stays in the map but no longer counts; Reset empties the map.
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
    // The last steered or cast direction stands for where the hero faces.
    const Vec2 facing = DirectionOr(moves_.lastBattleDir, {1, 0});
    std::vector<int> candidates = AliveWithin(hero, radius);
    std::erase_if(candidates, [&](int building) {
        // Walls are never picked by nearness; they are attacked through a lock, a standing order
        // or as the present victim.
        return link_.sim->_buildings[building].IsWall() || Unreach(building);
    });
    const auto best = std::ranges::min_element(candidates, {}, [&](int building) {
        const Vec2 way = ToVec(link_.sim->_buildings[building].worldCenterPosition - hero.position);
        // Distance counts once straight ahead, 1.3 times to the side and 1.6 times behind. A
        // building 4 cells behind costs 6.4 and loses to one 6 cells ahead.
        return CellDist(hero, building) * (1 + kTurnCost * (1 - Dot(facing, Normalized(way))));
    });
    // With no candidates the iterator is the end and must not be read.
    return best == candidates.end() ? -1 : *best;
}

}  // namespace Orvessa::Keepwright::Combat
