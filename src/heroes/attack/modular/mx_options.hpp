// The launch options of the modular hero's swing. They matter only with `HeroSwitches::MX_DOWN`.
#pragma once

#include "launch/option.hpp"

namespace Orvessa::Keepwright::MxOptions {

/// Damage numbers wait for the blade, and for how many seconds at most.
bool MX_DEFER();
constexpr NumberOption MX_DEFER_MAX{"-zarnmxdefermax", 0.8f};
/// Seconds in which a restarted swing grows out of the pose that it interrupts.
constexpr NumberOption MX_XFADE{"-zarnmxfade", 0.12f};

// At a contact: the target recoils; debris flies; the target flares white, and is not just tinted.
constexpr OnUnlessZero MX_REACT{"-zarnmxreact"};
constexpr OnUnlessZero MX_MAT{"-zarnmxmat"};
constexpr OnUnlessZero MX_WFLASH{"-zarnmxwflash"};
/// Scales chips and sparks.
constexpr NumberOption MX_FXSCALE{"-zarnmxfxscale", 1.8f};
/// The camera's kick, in pixels.
constexpr NumberOption MX_CAMPX{"-zarnmxcampx", 1.5f};

/// The weapon's energy follows the swing. Always true without `MX_DOWN`.
bool MX_ENERGY_OK();
/// The trail's style: 'A' steel, 'B' soft, 'C' both, or '0' for the plain ribbon.
char MX_ACCENT();

}  // namespace Orvessa::Keepwright::MxOptions
