// The launch options of the modular hero's swing. They matter only with `HeroSwitches::MX_DOWN`.
#pragma once

namespace Orvessa::Keepwright::MxOptions {

/// Damage numbers wait for the blade, and for how many seconds at most.
bool MX_DEFER();
float MX_DEFER_MAX();
/// Seconds in which a restarted swing grows out of the pose that it interrupts.
float MX_XFADE();

// At a contact: the target recoils; debris flies; the target flares white, and is not just tinted.
bool MX_REACT();
bool MX_MAT();
bool MX_WFLASH();
/// Scales chips and sparks.
float MX_FXSCALE();
/// The camera's kick, in pixels.
float MX_CAMPX();

/// The weapon's energy follows the swing. Always true without `MX_DOWN`.
bool MX_ENERGY_OK();
/// The trail's style: 'A' steel, 'B' soft, 'C' both, or '0' for the plain ribbon.
char MX_ACCENT();

}  // namespace Orvessa::Keepwright::MxOptions
