#include "heroes/attack/modular/mx_options.hpp"

#include "core/unicode.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright::MxOptions {

bool MX_DEFER() {
    return HeroSwitches::MX_DOWN() && ZARN_Device::Arg("-zarnmxdefer") != "0";
}

float MX_DEFER_MAX() {
    return ZARN_Device::ArgF("-zarnmxdefermax", 0.8f);
}

float MX_XFADE() {
    return ZARN_Device::ArgF("-zarnmxfade", 0.12f);
}

bool MX_REACT() {
    return ZARN_Device::Arg("-zarnmxreact") != "0";
}

bool MX_MAT() {
    return ZARN_Device::Arg("-zarnmxmat") != "0";
}

bool MX_WFLASH() {
    return ZARN_Device::Arg("-zarnmxwflash") != "0";
}

float MX_FXSCALE() {
    return ZARN_Device::ArgF("-zarnmxfxscale", 1.8f);
}

float MX_CAMPX() {
    return ZARN_Device::ArgF("-zarnmxcampx", 1.5f);
}

bool MX_ENERGY_OK() {
    return !HeroSwitches::MX_DOWN() || ZARN_Device::Arg("-zarnmxenergy", "0") == "1";
}

char MX_ACCENT() {
    const std::string style = Unicode::ToUpper(ZARN_Device::Arg("-zarnmxaccent", "0"));
    return HeroSwitches::MX_DOWN() && style.find_first_of("ABC") == 0 ? style.front() : '0';
}

}  // namespace Orvessa::Keepwright::MxOptions
