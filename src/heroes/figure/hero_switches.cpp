#include "heroes/figure/hero_switches.hpp"

#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "launch/device.hpp"
#include "launch/profile.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsOne(std::string_view option) {
    return ZARN_Device::Arg(option) == "1";
}

}  // namespace

bool HeroSwitches::On() {
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && ZARN_Profile::Has("-zarnorig3d");
}

bool HeroSwitches::SECTPROD() {
    const std::string value = ZARN_Device::Arg("-zarnsectprod");
    return value == "1" || (value != "0" && ZARN_Device::Prod());
}

bool HeroSwitches::NATIVE() {
    return !ZARN_Device::Arg("-zarn3dnative").empty();
}

bool HeroSwitches::NATIVE_RAW() {
    return ZARN_Device::Arg("-zarn3dnative") == "raw";
}

bool HeroSwitches::MODULAR(std::string_view code) {
    return code.empty() && IsOne("-zarn3dmodular");
}

int HeroSwitches::RTMUL() {
    return Clamp(Parse::Int(ZARN_Device::Arg("-zarn3drtmul")).value_or(1), 1, 4);
}

bool HeroSwitches::M2() {
    return ZARN_Device::Arg("-zarn3dmotion") == "m2";
}

bool HeroSwitches::LOD100K() {
    return ZARN_Profile::Has("-zarn3dlod");
}

bool HeroSwitches::VD() {
    return ZARN_SliceClient::state && ZARN_SliceClient::state->sectId == "SECT_09";
}

bool HeroSwitches::FOUND() {
    return IsOne("-zarn3dfound");
}

std::string HeroSwitches::WPN() {
    return ZARN_Device::Arg("-zarn3dwpn");
}

std::string HeroSwitches::WSUF() {
    const std::string weapon = WPN();
    if (weapon == "quoril") {
        return "_WT";
    }
    return weapon == "v2" ? "_WV2" : "";
}

bool HeroSwitches::NIGHT() {
    const std::string value = ZARN_Device::Arg("-zarn3dnight");
    return value == "1" || value == "2" || value == "3";
}

bool HeroSwitches::SKILL() {
    return IsOne("-zarn3dskill");
}

bool HeroSwitches::COMBO() {
    const std::string value = ZARN_Device::Arg("-zarn3dcombo");
    return value == "1" || value == "2";
}

std::string HeroSwitches::Dbg() {
    return ZARN_Device::Arg("-zarn3ddebug");
}

bool HeroSwitches::LocoLogOn() {
    return IsOne("-zarnlocolog");
}

std::string HeroSwitches::CORESEQ() {
    return NATIVE() ? ZARN_Device::Arg("-zarncoreseq") : "";
}

bool HeroSwitches::AdvMotion() {
    return IsOne("-zarnadvmotion");
}

bool HeroSwitches::NmMotion2() {
    return IsOne("-zarnnmmotion2");
}

bool HeroSwitches::MX_DOWN() {
    return IsOne("-zarn3dmx");
}

int HeroSwitches::FxMode() {
    const std::string value = ZARN_Device::Arg("-zarn3dfx");
    if (value.empty()) {
        return -1;
    }
    return value == "0" ? 0 : 1;
}

bool HeroSwitches::SK24() {
    return NATIVE() && IsOne("-zarnsk24");
}

bool HeroSwitches::TVQ() {
    return IsOne("-zarntvq");
}

}  // namespace Orvessa::Keepwright
