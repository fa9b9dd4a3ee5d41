#include "autopilot/steps/aiming.hpp"

#include <algorithm>

#include "combat/controls/picking.hpp"
#include "sim/hero/skill_line.hpp"

namespace Orvessa::Keepwright {
namespace {

StraightAim AimAlong(Vec2 direction, const Battle& battle, const Data::ZarnHeroSlot& skill) {
    const Sim::SkillLine line{.from = battle._units[battle.ZarnHeroIndex()].position,
                              .direction = {direction.x, direction.y}};
    StraightAim aim{.direction = direction};
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (Combat::Alive(battle, index) && line.Reaches(building, skill)) {
            ++aim.bestN;
            aim.hitsMaster |= building.IsZarnMaster();
        }
    }
    return aim;
}

}  // namespace

int PaPick(const Battle& battle, int exclude, bool farther) {
    const int hero = battle.ZarnHeroIndex();
    std::vector<std::pair<float, int>> byDistance;
    for (int index = 0; hero >= 0 && index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (index != exclude && Combat::Alive(battle, index) && !building.IsWall()) {
            byDistance.emplace_back(
                building.worldCenterPosition.DistanceTo(battle._units[hero].position), index);
        }
    }
    std::ranges::sort(byDistance);
    if (byDistance.empty()) {
        return -1;
    }
    return byDistance[farther && byDistance.size() > 1 ? 1 : 0].second;
}

int PaPick(int exclude, bool farther) {
    return Probe::Sim() ? PaPick(*Probe::Sim(), exclude, farther) : -1;
}

StraightAim McBestDir(const Battle& battle, const Data::ZarnHeroSlot& skill, AimScore score) {
    constexpr int kDirections = 72;
    StraightAim best;
    for (int step = 0; battle.ZarnHeroIndex() >= 0 && step < kDirections; ++step) {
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
