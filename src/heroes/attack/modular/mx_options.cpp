/*
 * Answers the swing options that depend on HeroSwitches::MX_DOWN as well as on their own launch
 * flag.
 */
#include "heroes/attack/modular/mx_options.hpp"

#include "core/unicode.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright::MxOptions {
namespace {

// See the functions below.
constexpr OnUnlessZero DefersNumbers{"-zarnmxdefer"};
constexpr OnWhenOne EnergyFollows{"-zarnmxenergy"};
constexpr TextOption TrailStyle{"-zarnmxaccent", "0"};

}  // namespace

bool MX_DEFER() {
    return HeroSwitches::MX_DOWN() && DefersNumbers();
}

bool MX_ENERGY_OK() {
    return !HeroSwitches::MX_DOWN() || EnergyFollows();
}

char MX_ACCENT() {
    const std::string style = Unicode::ToUpper(TrailStyle());
    // Only the first character counts: "b2" gives 'B', while "xa" and an empty text give '0'.
    return HeroSwitches::MX_DOWN() && style.find_first_of("ABC") == 0 ? style.front() : '0';
}

}  // namespace Orvessa::Keepwright::MxOptions
