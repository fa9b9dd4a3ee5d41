#include "heroes/room_effects/wow/wow_options.hpp"

#include <algorithm>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {

WowOptions::WowOptions()
    : WOW(HeroSwitches::SK24() && ZARN_Device::Arg("-zarnwow") == "1"),
      WOWL(Strings::Split(
          ZARN_Device::Arg("-zarnwowlayers", "anticip,release,travel,contact,world,hero"), ',')),
      CLOSEFIX(ZARN_Device::Arg("-zarnclosefix", "1") != "0"),
      WOWV(Parse::Int(ZARN_Device::Arg("-zarnwowv")).value_or(2)) {}

bool WowOptions::WL(std::string_view part) const {
    return WOW && std::ranges::count(WOWL, part) > 0;
}

}  // namespace Orvessa::Keepwright
