// Keeps the hero's row of buttons between the home screen's battle and shop buttons.
#pragma once

#include <optional>

#include "engine/ui/layout_rect.hpp"

/// `block` is the layout root whose children are the row's buttons.
namespace Orvessa::Keepwright::HomeRow {

/// The scale at which the row ends just before the shop button; nothing when that is not in its
/// way.
std::optional<float> HudFitScale(const LayoutRect& block);

/// The offset at which the row starts just after the battle button; never negative.
float HudShift(const LayoutRect& block);

}  // namespace Orvessa::Keepwright::HomeRow
