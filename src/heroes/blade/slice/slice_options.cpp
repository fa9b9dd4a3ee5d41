/*
 * Gathers the launch options into one SliceOptions value and looks up sub-layers in its list.
 */
#include "heroes/blade/slice/slice_options.hpp"

#include <algorithm>
#include <ranges>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// See the fields that they fill.
constexpr TextOption SubLayers{"-zarnvslayers"};
constexpr NumberOption Roll{"-zarnsliceroll", -100, 0};
constexpr NumberOption RollIn{"-zarnrollin", 0.1f};
constexpr NumberOption RollOut{"-zarnrollout", 0.2f};
constexpr IntegerOption TrailWidth{"-zarntrailmode"};

// Only 1 and 3 are taken as given; any other number, such as 7, becomes Wide.
TrailMode ReadTrailMode() {
    const auto mode = TrailMode(TrailWidth());
    return mode == TrailMode::Narrow || mode == TrailMode::WideWithSparks ? mode : TrailMode::Wide;
}

}  // namespace

SliceOptions SliceOptions::Read() {
    return {.SLICE = SubLayers(),
            .SLICE_ROLL = Roll(),
            .ROLL_IN = RollIn(),
            .ROLL_OUT = RollOut(),
            .TRAILMODE = ReadTrailMode()};
}

// Compares whole entries without trimming: "trail,cam" turns on "cam", but "trail, cam" does not,
// since that entry begins with a space. An empty list turns nothing on.
bool SliceOptions::SL(std::string_view word) const {
    return std::ranges::any_of(std::views::split(SLICE, ','), [word](const auto& listed) {
        return std::ranges::equal(listed, word);
    });
}

}  // namespace Orvessa::Keepwright
