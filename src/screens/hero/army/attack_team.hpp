// The sums behind the choice of an attack team.
#pragma once

#include <vector>

#include "data/hero_state.hpp"

namespace Orvessa::Keepwright::AttackTeam {

/// Troops of a row that are not in the garrison.
int Available(const ZarnArmyRow& row);

/// Whether a load leaves room for one more of the row's kind. A carry below 1 is no limit.
bool HasRoomFor(const ZarnArmyRow& row, int load, int carry);

struct Wish {
    int count = 0;
    int housing = 1;  ///< of one troop
};
struct Fitted {
    std::vector<int> counts;
    int load = 0;
};
/// Takes one troop of each wish in turn, for as long as any fits.
Fitted Fit(const std::vector<Wish>& wishes, int carry);

/// Asks the server to cut the chosen team down to the carry limit, and says so.
void FitFormation(const ZarnState& state);
/// Asks it for as many of the available troops as can be carried.
void Fill(const ZarnState& state);

}  // namespace Orvessa::Keepwright::AttackTeam
