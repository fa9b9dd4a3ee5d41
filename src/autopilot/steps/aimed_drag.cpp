/*
 * Turns a building of the running battle into a drag on the screen. DragTowards gives the
 * direction and the share of a full drag, and EndOf turns these into a finger position.
 */
#include "autopilot/steps/aimed_drag.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "combat/combat_hud.hpp"

namespace Orvessa::Keepwright {

AimedDrag DragTowards(int building) {
    constexpr float kCellsAtFullDrag = 6;
    const auto battle = Probe::Sim();
    const Battle::Unit* hero = Probe::HeroU();
    if (!battle || hero == nullptr || !InRange(building, battle->_buildings)) {
        return {};
    }
    // Six cells make a full drag: 3 cells give 0.5, and 9 give 1.5, as nothing is clamped here.
    const float cells = battle->_buildings[building].worldCenterPosition.DistanceTo(hero->position);
    return {.direction = Probe::BScreen(building) - Probe::HeroScreen(),
            .reach = cells / kCellsAtFullDrag};
}

Vec2 EndOf(const AimedDrag& drag, Vec2 button) {
    constexpr float kFullDrag = 170;
    // Only the direction's angle counts. A reach of 0.5 ends 85 units from the button at scale 1,
    // and the default drag ends on the button itself.
    return button + Normalized(drag.direction) * drag.reach * kFullDrag * ZARN_CombatHud::Scale();
}

}  // namespace Orvessa::Keepwright
