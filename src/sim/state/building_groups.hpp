// The groups into which a battle sorts the kinds of building.
#pragma once

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Sim {

/// False for decorations, obstacles and traps.
constexpr bool IsBuildingCanBeAttacked(Data::BuildingID kind) {
    return kind < Data::BuildingID::decoration || kind > Data::BuildingID::skeletontrap;
}

constexpr bool ZarnIsDefense(Data::BuildingID kind) {
    using enum Data::BuildingID;
    return (kind >= cannon && kind <= wizardtower) ||
           (kind >= hiddentesla && kind <= infernotower) || kind == guard;
}

/// The town hall, the mines and the storages.
constexpr bool IsResourceBuilding(Data::BuildingID kind) {
    return kind >= Data::BuildingID::townhall && kind <= Data::BuildingID::darkelixirstorage;
}

}  // namespace Orvessa::Keepwright::Sim
