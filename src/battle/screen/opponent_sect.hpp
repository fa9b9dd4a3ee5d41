// The line under the opponent's name that tells the sect and element of its master.
#pragma once

#include <vector>

#include "battle/screen/info_panel.hpp"

namespace Orvessa::Keepwright {

/// Replaces the line. There is one only in a normal raid on a town whose master has a named sect.
void ZarnOpponentSect(const InfoPanel& panel, const std::vector<Data::Building>& buildings,
                      Data::BattleType battleType);

}  // namespace Orvessa::Keepwright
