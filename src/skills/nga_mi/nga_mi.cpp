#include "skills/nga_mi/nga_mi.hpp"

#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/water_palm.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects NgaMiEffects() {
    return {
        {"SKILL_NM_96", &NM96_ATLAS, &SkillCounts::Casts, WaterPalm(), TickGroup::Palm},
    };
}

}  // namespace Orvessa::Keepwright::Skills
