#pragma once

namespace Orvessa::Keepwright::SpearSect {

/// Has the renderer follow the heroes, and hold the spearman's numbers.
void Install();

}  // namespace Orvessa::Keepwright::SpearSect
