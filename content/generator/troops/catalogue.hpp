// Every troop that has a figure, and the units that have only a portrait.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

struct Troop {
    std::string kind;  ///< "SOLDIER"; empty for a unit that has only a portrait
    std::string unit;  ///< the name of its `Data::UnitID`
    Figure figure;     ///< faces +z; a vehicle has neither skeleton nor clips

    /// As it takes the field, smaller than a hero.
    Figure OnTheField() const;
};

/// The twelve kinds on foot or horse, and the three vehicles.
std::vector<Troop> Troops();

/// The remaining units, which only stand.
std::vector<Troop> PortraitOnlyUnits();
/// The four generals, likewise; `unit` is the general's key.
std::vector<Troop> Generals();

}  // namespace Orvessa::Keepwright::Content::Models::Figures
