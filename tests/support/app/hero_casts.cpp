/*
 * Hands the combat display an accepted cast aimed at the building nearest to the hero, leaving the
 * simulation as it is. A hero and at least one building must be there.
 */
#include "tests/support/app/hero_casts.hpp"

#include <algorithm>

#include "battle/screen/ui_battle.hpp"
#include "combat/combat_hud.hpp"
#include "combat/controls/picking.hpp"
#include "sim/hero/aim.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void ShowCast(int slot) {
    const Sim::Unit& hero = *Stage::HeroUnit();
    const Vec2 from = Combat::ToVec(hero.position);
    const auto& buildings = UI_Battle::instanse->Sim()->_buildings;
    const auto nearest =
        std::ranges::min_element(buildings, {}, [from](const Sim::Building& building) {
            return Distance(from, Combat::ToVec(building.worldCenterPosition));
        });
    const Vec2 at = Combat::ToVec(nearest->worldCenterPosition);
    const int mode = hero.unit.zarnSlots.at(slot).targetMode;
    const bool isAtBuilding = mode == Data::ZarnTarget::TARGET_ENEMY;
    ZARN_CombatHud::I->castPresenter.OnCast(
        {.slot = slot,
         .phase = Sim::CastPhase::kAccepted,
         .origin = from,
         .point = Sim::IsAimedByDirection(mode) ? Normalized(at - from) : at,
         .building = isAtBuilding ? static_cast<int>(nearest - buildings.begin()) : -1});
}

}  // namespace Orvessa::Testing
