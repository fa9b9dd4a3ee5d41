/*
 * Tests whether a building lies in a skill's strip by splitting its offset from the origin into a
 * part along the direction and a part across it.
 */
#include "sim/hero/skill_line.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Sim {

bool SkillLine::Reaches(const Building& building, const Data::ZarnHeroSlot& skill) const {
    const int side =
        building.IsZarnMaster() ? 1 : std::min(building.building.columns, building.building.rows);
    // A 3 by 4 building has a half of 1.5, so with a lineLength of 6 its centre may lie from -1.5
    // to 7.5 along the line.
    const float half = static_cast<float>(side) * 0.5f;
    const BattleVector2 offset = building.worldCenterPosition - from;
    const float along = offset.Along(direction);
    return along >= -half && along <= half + skill.lineLength &&
           offset.Across(direction) <= half + skill.lineWidth * 0.5f;
}

}  // namespace Orvessa::Keepwright::Sim
