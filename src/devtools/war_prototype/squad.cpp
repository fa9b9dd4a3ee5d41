/*
 * Turns a squad's troops and level into health and damage, counts its standing figures from the
 * health left, and sets it out on a straight leg at marching speed.
 */
#include "devtools/war_prototype/squad.hpp"

namespace Orvessa::Keepwright {

void Squad::Stats() {
    constexpr float kHealthOfOne = 100;
    constexpr float kDamageOfOne = 9;
    constexpr float kGainOfLevel = 0.2f;
    const float strength = static_cast<float>(std::max(count, 1)) *
                           (1 + kGainOfLevel * static_cast<float>(std::max(level - 1, 0)));
    maxHp = hp = kHealthOfOne * strength;
    dps = kDamageOfOne * strength;
    shown = Clamp(count, 1, kMostFigures);
}

int Squad::Alive() const {
    // A remnant still shows one figure: with 6 shown and 1% health, 0.06 rounds up to 1.
    const float left = hp / std::max(maxHp, 1.0f) * static_cast<float>(shown);
    return dead ? 0 : Clamp(CeilToInt(left), 1, shown);
}

void Squad::Order(Vec3 from, Vec3 to) {
    constexpr float kMarch = 3.2f;  // metres a second
    a = from;
    b = to;
    s = 0;
    sp = kMarch / std::max(glm::distance(from, to), 1.0f);
    hold = false;
}

}  // namespace Orvessa::Keepwright
