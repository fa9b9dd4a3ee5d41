#include "heroes/blade/slice/slice_options.hpp"

#include <algorithm>
#include <ranges>

#include "core/parse.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

TrailMode ReadTrailMode() {
    const auto mode = TrailMode(Parse::Int(ZARN_Device::Arg("-zarntrailmode")).value_or(0));
    return mode == TrailMode::Narrow || mode == TrailMode::WideWithSparks ? mode : TrailMode::Wide;
}

}  // namespace

SliceOptions SliceOptions::Read() {
    return {.SLICE = ZARN_Device::Arg("-zarnvslayers"),
            .SLICE_ROLL = Parse::Float(ZARN_Device::Arg("-zarnsliceroll", "-100")).value_or(0),
            .ROLL_IN = ZARN_Device::ArgF("-zarnrollin", 0.1f),
            .ROLL_OUT = ZARN_Device::ArgF("-zarnrollout", 0.2f),
            .TRAILMODE = ReadTrailMode()};
}

bool SliceOptions::SL(std::string_view word) const {
    return std::ranges::any_of(std::views::split(SLICE, ','), [word](const auto& listed) {
        return std::ranges::equal(listed, word);
    });
}

}  // namespace Orvessa::Keepwright
