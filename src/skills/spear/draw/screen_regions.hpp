#pragma once

#include <memory>
#include <span>

#include "skills/spear/casts/inst.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// Tells the effect camera where the effects show, so that buildings hide what is behind them.
void FxRects(std::span<const std::unique_ptr<Inst>> insts);

}  // namespace Orvessa::Keepwright::SpearSect
