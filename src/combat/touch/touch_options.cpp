#include "combat/touch/touch_options.hpp"

#include <array>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright::Combat {

bool MOB() {
    return ZARN_Device::Arg("-zarnmobile", Platform().IsDesktop() ? "0" : "1") == "1";
}

bool MOUSEFIX() {
    return ZARN_Device::Arg("-zarnmousefix", "1") != "0";
}

bool MOB_AIMLOCK() {
    return ZARN_Device::Arg("-zarnmobaimlock") == "1";
}

std::string MOB_ATK() {
    return Unicode::ToUpper(ZARN_Device::Arg("-zarnmobatk", "A"));
}

float MOB_ATK_TH() {
    return ZARN_Device::ArgF("-zarnmobatkth", 0.55f);
}

float MOB_RESUME() {
    return ZARN_Device::ArgF("-zarnmobresume", 3);
}

bool TOUCHDBG() {
    return ZARN_Device::Arg("-zarntouchdbg") == "1";
}

Rect MobSafeRect() {
    const std::string option = ZARN_Device::Arg("-zarnsafe");
    if (option.empty()) {
        return Screen::SafeArea();
    }
    const std::vector<std::string> parts = Strings::Split(option, ',');
    std::array<float, 4> margins{};
    for (std::size_t side = 0; side < std::min(parts.size(), margins.size()); ++side) {
        margins[side] = Parse::Float(parts[side]).value_or(0);
    }
    const auto [left, right, top, bottom] = margins;
    return Rect::Between({left, bottom}, Screen::Size() - Vec2(right, top));
}

}  // namespace Orvessa::Keepwright::Combat
