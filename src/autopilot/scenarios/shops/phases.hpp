// What is sold, forged and exchanged in the town.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The premium shop: too poor, a grant, three quick taps that buy once, and what is not sold yet.
Steps RunBaoCac(Autopilot& run);
/// Buys the potion that costs gold.
Steps RunGoldThuoc(Autopilot& run);
/// Washes a line of an item twelve times, and merges wash stones.
Steps RunForgeTay(Autopilot& run);
/// The tower's floors, an enhancement, the money house and its confirmation.
Steps RunTowerForge(Autopilot& run);
/// The closed test: its notice, the shop's wording, a gift code, and a tree that is chopped and
/// planted again.
Steps RunAlphaUi(Autopilot& run);

inline constexpr PhaseRow kShopPhases[] = {
    {"kc_shots", RunBaoCac},    {"kc_gold", RunGoldThuoc, Verdict::ByPhase},
    {"forge_tay", RunForgeTay}, {"ttt_forge", RunTowerForge, Verdict::ByPhase},
    {"alpha_ui", RunAlphaUi},
};

}  // namespace Orvessa::Keepwright
