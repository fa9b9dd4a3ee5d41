/*
 * Reads the staging's launch options once, in the constructor, so an object keeps its values for
 * life. The staging needs both the `SK24` switch and its own option.
 */
#include "heroes/room_effects/wow/wow_options.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// See the fields that they fill.
constexpr OnWhenOne IsStaged{"-zarnwow"};
constexpr TextOption Parts{"-zarnwowlayers", "anticip,release,travel,contact,world,hero"};
constexpr OnUnlessZero ShrinksUpClose{"-zarnclosefix"};
constexpr IntegerOption Look{"-zarnwowv", 2};

}  // namespace

WowOptions::WowOptions()
    : WOW(HeroSwitches::SK24() && IsStaged()),
      WOWL(Strings::Split(Parts(), ',')),
      CLOSEFIX(ShrinksUpClose()),
      WOWV(Look()) {}

// Needs an exact name from the list. With the staging off, the answer is no for every part, so
// callers need not test `WOW` as well.
bool WowOptions::WL(std::string_view part) const {
    return WOW && std::ranges::count(WOWL, part) > 0;
}

}  // namespace Orvessa::Keepwright
