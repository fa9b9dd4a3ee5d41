/*
 * Chooses targets and directions for the hero from the state of a battle. The target pickers share
 * one list of standing buildings without walls, sorted by distance, and differ in what they take
 * from it. McBestDir instead tries directions around the hero and keeps the one whose hits score
 * highest. The overloads without a battle use the running one, and give -1 or a default aim when
 * there is none.
 */
#include "autopilot/steps/aiming.hpp"

#include <algorithm>

#include "combat/controls/picking.hpp"
#include "sim/hero/skill_line.hpp"

namespace Orvessa::Keepwright {
namespace {

// Needs a hero in the battle, as its index is used unchecked; McBestDir tests for that before each
// call.
StraightAim AimAlong(Vec2 direction, const Battle& battle, const Data::ZarnHeroSlot& skill) {
    const Sim::SkillLine line{.from = battle._units[battle.ZarnHeroIndex()].position,
                              .direction = {direction.x, direction.y}};
    StraightAim aim{.direction = direction};
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (Combat::Alive(battle, index) && line.Reaches(building, skill)) {
            ++aim.bestN;
            // Once a master has been hit, later buildings can't clear the flag.
            aim.hitsMaster |= building.IsZarnMaster();
        }
    }
    return aim;
}

struct Found {
    float distance = 0;  ///< cells from the hero
    int index = -1;

    // Members compare in their order, so distance decides, and the lower index comes first when
    // two are equally far.
    auto operator<=>(const Found&) const = default;
};

/// All that can be attacked but walls, the nearest first. Nothing without a hero.
std::vector<Found> ByDistance(const Battle& battle) {
    const int hero = battle.ZarnHeroIndex();
    std::vector<Found> found;
    // The hero is tested in the loop's condition, so without one nothing is measured and the list
    // stays empty.
    for (int index = 0; hero >= 0 && index < Count(battle._buildings); ++index) {
        if (Combat::Alive(battle, index) && !battle._buildings[index].IsWall()) {
            const Sim::BattleVector2 centre = battle._buildings[index].worldCenterPosition;
            found.push_back({centre.DistanceTo(battle._units[hero].position), index});
        }
    }
    std::ranges::sort(found);
    return found;
}

}  // namespace

int PaPick(const Battle& battle, int exclude, bool farther) {
    std::vector<Found> found = ByDistance(battle);
    // Indices start at 0, so an `exclude` of -1 removes nothing.
    std::erase_if(found, [exclude](const Found& each) { return each.index == exclude; });
    if (found.empty()) {
        return -1;
    }
    return found[farther && found.size() > 1 ? 1 : 0].index;
}

int MxNearestAlive(const Battle& battle) {
    constexpr float kGuardReach = 9;
    const std::vector<Found> found = ByDistance(battle);
    // The list is sorted, so the first guard found is the nearest one. At 8 cells it is preferred
    // to another building at 2; at 9 it no longer is.
    const auto guard = std::ranges::find_if(found, [&](const Found& each) {
        return battle._buildings[each.index].building.id == Data::BuildingID::guard;
    });
    if (guard != found.end() && guard->distance < kGuardReach) {
        return guard->index;
    }
    return found.empty() ? -1 : found.front().index;
}

int PaPick(int exclude, bool farther) {
    return Probe::Sim() ? PaPick(*Probe::Sim(), exclude, farther) : -1;
}

StraightAim McBestDir(const Battle& battle, const Data::ZarnHeroSlot& skill, AimScore score) {
    constexpr int kDirections = 72;
    StraightAim best;
    for (int step = 0; battle.ZarnHeroIndex() >= 0 && step < kDirections; ++step) {
        // The steps are 5 degrees apart, so step 18 points along positive y.
        const float angle = 2 * kPi * static_cast<float>(step) / kDirections;
        const StraightAim aim = AimAlong({std::cos(angle), std::sin(angle)}, battle, skill);
        if (score(aim) > score(best)) {
            best = aim;
        }
    }
    return best;
}

StraightAim McBestDir(const Data::ZarnHeroSlot& skill, AimScore score) {
    return Probe::Sim() ? McBestDir(*Probe::Sim(), skill, score) : StraightAim();
}

}  // namespace Orvessa::Keepwright
