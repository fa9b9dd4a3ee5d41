/*
 * Answers which model family, motions and effects a hero gets, by comparing the text of launch
 * options with fixed values. The options named below are read here alone, and the rest are
 * declared in the header, where callers can also read them raw. Some answers are gated by another
 * one: without `NATIVE` the core attack text is empty and `SK24` is false, whatever their own
 * options say.
 */
#include "heroes/figure/hero_switches.hpp"

#include "core/numbers.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// See the functions of these names below.
constexpr OnWhenGiven ShowsHeroes{"-zarnorig3d"};
constexpr TextOption SectModels{"-zarnsectprod"};
constexpr TextOption NativeFamily{"-zarn3dnative"};
constexpr OnWhenOne GearPieces{"-zarn3dmodular"};
constexpr IntegerOption PictureSize{"-zarn3drtmul", 1};
constexpr TextOption MotionSet{"-zarn3dmotion"};
constexpr TextOption CoreAttack{"-zarncoreseq"};
constexpr TextOption ContactEffects{"-zarn3dfx"};
constexpr OnWhenOne CrescentLayers{"-zarnsk24"};

}  // namespace

bool HeroSwitches::On() {
    // The option alone is not enough; the device must be in test mode or in production too.
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && ShowsHeroes();
}

bool HeroSwitches::SECTPROD() {
    const std::string value = SectModels();
    // In production anything but "0" turns it on, a missing option included; elsewhere it takes
    // "1".
    return value == "1" || (value != "0" && ZARN_Device::Prod());
}

bool HeroSwitches::NATIVE() {
    return !NativeFamily().empty();
}

bool HeroSwitches::NATIVE_RAW() {
    return NativeFamily() == "raw";
}

bool HeroSwitches::MODULAR(std::string_view code) {
    // Gear pieces go with the empty code, so a hero with a model code of its own has none.
    return code.empty() && GearPieces();
}

int HeroSwitches::RTMUL() {
    // 0 becomes 1 and 9 becomes 4, so the size is never multiplied away.
    return Clamp(PictureSize(), 1, 4);
}

bool HeroSwitches::M2() {
    return MotionSet() == "m2";
}

bool HeroSwitches::VD() {
    // False as long as there is no session state.
    return ZARN_SliceClient::state && ZARN_SliceClient::state->sectId == "SECT_09";
}

std::string HeroSwitches::WSUF() {
    const std::string weapon = WPN();
    if (weapon == "quoril") {
        return "_WT";
    }
    return weapon == "v2" ? "_WV2" : "";
}

bool HeroSwitches::NIGHT() {
    const std::string value = NightModel();
    return value == "1" || value == "2" || value == "3";
}

bool HeroSwitches::COMBO() {
    const std::string value = ComboModel();
    return value == "1" || value == "2";
}

std::string HeroSwitches::CORESEQ() {
    return NATIVE() ? CoreAttack() : "";
}

int HeroSwitches::FxMode() {
    const std::string value = ContactEffects();
    if (value.empty()) {
        return -1;
    }
    // Any other text counts as on, not just "1".
    return value == "0" ? 0 : 1;
}

bool HeroSwitches::SK24() {
    return NATIVE() && CrescentLayers();
}

}  // namespace Orvessa::Keepwright
