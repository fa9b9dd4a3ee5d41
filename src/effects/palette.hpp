// The five colours that an element's effects are painted with.
#pragma once

#include <string_view>

#include "data/enumeration.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// Not the simulation's numbering: it has no poison.
ENUMERATION(VfxElement, NEUTRAL, METAL, WOOD, WATER, FIRE, EARTH, POISON);

struct VfxPalette {
    static VfxPalette Of(VfxElement element);
    /// Whatever the case; NEUTRAL for a text that names no element.
    static VfxElement Parse(std::string_view name);

    Color hot;  ///< the brightest, for flashes and sparks
    Color core;
    Color mid;
    Color edge;
    Color dark;  ///< for smoke and shadows
};

}  // namespace Orvessa::Keepwright
