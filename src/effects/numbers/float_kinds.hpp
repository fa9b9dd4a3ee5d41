// The kinds of floating number, and the look of each.
#pragma once

#include <array>

#include "effects/numbers/float_motion.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

struct FloatKinds {
    enum class Kind { Label, Normal, Skill, Heal, Element, Crit, Dot, Reflect, Small };
    using Motion = FloatMotion;
    static constexpr int kKindCount = 9;

    static constexpr Color C_NORMAL{0.96f, 0.94f, 0.89f};
    static constexpr Color C_SKILL{1, 0.87f, 0.6f};
    static constexpr Color C_HEAL{0.52f, 1, 0.45f};
    static constexpr Color C_CRIT_TOP{1, 0.97f, 0.72f};
    static constexpr Color C_CRIT_BOT{1, 0.42f, 0.16f};
    static constexpr Color C_CRIT_OUT{0.32f, 0.02f, 0.02f};
    static constexpr Color C_POISON{0.74f, 0.6f, 0.98f};
    static constexpr Color C_BURN{1, 0.7f, 0.38f};
    static constexpr Color C_WIND{0.82f, 1, 0.98f};
    static constexpr Color C_REFLECT{0.86f, 0.84f, 0.74f};
    /// None, metal, wood, water, fire and earth.
    static constexpr std::array<Color, 6> C_ELEM{{{0.8f, 0.8f, 0.8f},
                                                  {1, 0.94f, 0.7f},
                                                  {0.4f, 0.84f, 0.6f},
                                                  {0.5f, 0.86f, 1},
                                                  {1, 0.45f, 0.24f},
                                                  {0.84f, 0.64f, 0.34f}}};

    // Font sizes in the world.
    static constexpr float E_NORMAL = 2.9f;
    static constexpr float E_SKILL = 3.15f;
    static constexpr float E_HEAL = 2.7f;
    static constexpr float E_CRIT = 5.8f;
    static constexpr float E_DOT = 2.05f;
    static constexpr float E_REFLECT = 2.1f;
    static constexpr float E_SMALL = 2.35f;
    // An element's number as a share of the main one, with and without the advantage.
    static constexpr float ELEM_ADV = 0.7f;
    static constexpr float ELEM_DIS = 0.6f;

    /// Greyer without the advantage.
    static Color ElemColor(int element, bool advantage);
    /// The size of the main number that an element's number goes with.
    static float MainE(bool skillHit) { return skillHit ? E_SKILL : E_NORMAL; }
    static const Motion& MotionOf(Kind kind);
};

}  // namespace Orvessa::Keepwright
