/*
 * Works out the touch layout's settings from the launch options and the platform.
 */
#include "combat/touch/touch_options.hpp"

#include <array>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

/// See `MOB` and `MOB_ATK`.
constexpr OnWhenOne HasTouchLayout{"-zarnmobile"};
constexpr TextOption AttackButtonStyle{"-zarnmobatk", "A"};

}  // namespace

bool MOB() {
    return HasTouchLayout.Or(!Platform().IsDesktop());
}

std::string MOB_ATK() {
    // Raised to capitals because the attack button compares with "B" exactly, so "b" works too.
    return Unicode::ToUpper(AttackButtonStyle());
}

Rect MobSafeRect() {
    const std::string option = ZARN_SafeArea::SimulatedMargins();
    if (option.empty()) {
        return Screen::SafeArea();
    }
    const std::vector<std::string> parts = Strings::Split(option, ',');
    std::array<float, 4> margins{};
    for (std::size_t side = 0; side < std::min(parts.size(), margins.size()); ++side) {
        margins[side] = Parse::Float(parts[side]).value_or(0);
    }
    // The order is left, right, top, bottom: on 800 by 600, "10,20,30,40" gives the corners (10,
    // 40) and (780, 570). Missing or unreadable parts count as 0.
    const auto [left, right, top, bottom] = margins;
    return Rect::Between({left, bottom}, Screen::Size() - Vec2(right, top));
}

}  // namespace Orvessa::Keepwright::Combat
