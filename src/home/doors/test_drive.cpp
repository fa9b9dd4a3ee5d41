/*
 * Takes over chosen villagers to keep doors busy, and counts what happens at gates. The first ones
 * to ask, up to `TestN`, shuttle through the first gate; the rest may be sent from house to house
 * if the crowd has doors. `Drive` runs for one villager and one step, and its result tells the
 * caller whether to leave that villager alone. The baseline count is separate and looks at
 * positions alone.
 */
#include "home/doors/test_drive.hpp"

#include <algorithm>

#include "home/doors/action_world.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Across the gate and back: far enough out, five abreast, in staggered rows.
Vec2 GateTarget(const TownMap& town, const Site& gate, int walker, int leg) {
    const Vec2 toCore = town.grid.CoreCell - gate.door;
    // The longer axis toward the core decides which way the gate faces; a tie goes to x.
    const bool alongY = std::abs(toCore.y) > std::abs(toCore.x);
    const Vec2 inward = alongY ? Vec2(0, Sign(toCore.y)) : Vec2(Sign(toCore.x), 0);
    const Vec2 across = alongY ? Vec2(1, 0) : Vec2(0, 1);
    const float lateral = static_cast<float>(walker % 5 - 2);
    // Walker 7 gets no sideways shift and a depth of 4.5 + 0.8 + 1.5 = 6.8 cells.
    const float depth =
        4.5f + 0.8f * static_cast<float>(walker % 2) + 1.5f * static_cast<float>(walker / 5);
    const bool goesOut = leg % 2 == 0;
    return town.FreePoint(gate.door + inward * (goesOut ? -depth : depth) + across * lateral);
}

}  // namespace

bool TestDrive::Drive(Crowd& crowd, Civ& civ) {
    return DriveThroughGate(crowd, civ) || (crowd.doors && DriveToHouse(crowd, civ));
}

bool TestDrive::DriveThroughGate(Crowd& crowd, Civ& civ) {
    const SitePtr gate = crowd.town.First("GATE");
    auto walker = std::ranges::find(testIds, civ.id, &Walker::id);
    const bool isNew = walker == testIds.end();
    if (!gate || (isNew && Count(testIds) >= TestN())) {
        return false;
    }
    if (isNew) {
        // The insertion may move the list, so the iterator is taken anew from its result.
        walker = testIds.insert(testIds.end(), {.id = civ.id});
    }
    if (isNew || civ.Arrived()) {
        const int index = static_cast<int>(walker - testIds.begin());
        // The leg counter rises after use, so the first trip is leg 0 and goes out.
        crowd.Go(civ, St::TRAVEL_TO_WORK, GateTarget(crowd.town, *gate, index, walker->legs++));
        ++TestTrips;
    }
    return true;
}

bool TestDrive::DriveToHouse(Crowd& crowd, Civ& civ) const {
    constexpr float kLongestStay = 2;
    std::vector<SitePtr> houses = crowd.town.sites;
    // This filters a copy, so the town keeps its sites. `crowd.doors` must be set, which `Drive`
    // checks.
    std::erase_if(houses, [&](const SitePtr& site) { return !crowd.doors->DoorOf(site); });
    if (civ.id >= Visitors() || houses.empty()) {
        return false;
    }
    if (civ.st == St::HOME) {
        // The stay is cut short, but false leaves the villager to the usual behaviour, as it does
        // on the way home, so that they go through the door normally.
        civ.dur = std::min(civ.dur, kLongestStay);
        return false;
    }
    if (civ.st == St::RETURN_HOME) {
        return false;
    }
    if (civ.Arrived()) {
        // The number offsets the round: of three houses, villager 1 visits 1, 2, 0 when `loops`
        // starts at 0.
        civ.home = houses[(civ.loops++ + civ.id) % Count(houses)];
        crowd.Go(civ, St::RETURN_HOME, civ.home->doorOut);
    }
    return true;
}

void TestDrive::MonitorBaseline(const Crowd& crowd) {
    constexpr float kMargin = 0.05f;
    for (const SitePtr& gate : crowd.town.SitesOf({"GATE"})) {
        const Rect area =
            Rect::Between(Vec2(gate->foot.Min()) - kMargin, Vec2(gate->foot.Max()) + kMargin);
        std::set<int>& inGate = baseIn[gate];
        for (const Civ& civ : crowd.civs) {
            if (civ.hidden || !area.Contains(civ.pos)) {
                inGate.erase(civ.id);
                continue;
            }
            ++BaseThroughFrames;
            // `insert` reports true only on arrival, so two people who stand here for 10 calls
            // make 20 frames but 2 passes.
            BaseThroughPasses += inGate.insert(civ.id).second;
        }
        crowding.CountPile(crowd, gate->door, [](int) { return "khong-ke-hoach"; });
    }
}

std::string TestDrive::Stat() const {
    return fmt::format("AW TAT | doi chung: qua o cong (cong DONG) {} luot, {} khung | chen {}",
                       BaseThroughPasses, BaseThroughFrames, crowding.PileFrames);
}

}  // namespace Orvessa::Keepwright
