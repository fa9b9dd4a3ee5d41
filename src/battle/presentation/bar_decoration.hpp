// The portraits and names on the cards of the deploy bar.
#pragma once

#include <vector>

#include "battle/screen/deploy_items.hpp"

namespace Orvessa::Keepwright::BarDecoration {

/// The sect's portrait in a gold frame, and the hero's wounds.
void DecorateHeroSlot(Handle<UI_BattleUnit> slot);
/// The cards of the troops that have a visual.
void DecorateBar(const std::vector<Handle<UI_BattleUnit>>& slots);

}  // namespace Orvessa::Keepwright::BarDecoration
