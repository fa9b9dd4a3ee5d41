#pragma once

#include "net/wire/rooms/tower.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Testing {

/// Runs to the nearest living monster of a floor and strikes it, as the button for it does.
Keepwright::ZarnMpCore::Input AttackNearest(const Keepwright::TowerTail& floor,
                                            Keepwright::MpPoint hero);

}  // namespace Orvessa::Testing
