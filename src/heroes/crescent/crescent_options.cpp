#include "heroes/crescent/crescent_options.hpp"

#include <fmt/format.h>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {

CrescentOptions CrescentOptions::Read() {
    return {.SK24VFX = Parse::Int(ZARN_Device::Arg("-zarnsk24vfx", "3")).value_or(1),
            .SK24T = Parse::Int(ZARN_Device::Arg("-zarnsk24t")).value_or(1),
            .SK24ROLL = ZARN_Device::ArgF("-zarnsk24roll", 0),
            .SK24L = ZARN_Device::Arg("-zarnsk24layers", "charge,proj,impact,react,audio")};
}

bool CrescentOptions::SK24GUARD() {
    return ZARN_Device::Arg("-zarnsk24guard") != "0";
}

bool CrescentOptions::SkL(std::string_view layer) const {
    return Strings::Contains("," + SK24L + ",", fmt::format(",{},", layer));
}

}  // namespace Orvessa::Keepwright
