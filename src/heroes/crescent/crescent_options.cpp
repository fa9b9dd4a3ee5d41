/*
 * Reads the charged crescent's launch options into one value and answers which layers of its show
 * are on.
 */
#include "heroes/crescent/crescent_options.hpp"

#include <fmt/format.h>

#include "core/strings.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// See the fields that they fill.
constexpr IntegerOption Wave{"-zarnsk24vfx", 3, 1};
constexpr IntegerOption ChargeTiming{"-zarnsk24t", 1};
constexpr NumberOption BladeTurn{"-zarnsk24roll"};
constexpr TextOption Layers{"-zarnsk24layers", "charge,proj,impact,react,audio"};

}  // namespace

CrescentOptions CrescentOptions::Read() {
    return {.SK24VFX = Wave(), .SK24T = ChargeTiming(), .SK24ROLL = BladeTurn(), .SK24L = Layers()};
}

// With commas added at both ends, the first and last names match like the middle ones, and part of
// a name does not.
bool CrescentOptions::SkL(std::string_view layer) const {
    return Strings::Contains("," + SK24L + ",", fmt::format(",{},", layer));
}

}  // namespace Orvessa::Keepwright
