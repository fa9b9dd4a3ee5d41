// A log line and a count for each thing that the player means to do.
#pragma once

#include <string_view>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class ZARN_PlayerIntent {
public:
    enum class Source { MOBILE_TOUCH, PC_DEV_HARNESS, AUTOPILOT_TEST };

    static void Log(std::string_view intent, Source source, std::string_view detail);

    /// Only every twentieth is logged.
    static void Move(Vec2 direction, Source source);
    static void Target(int building, Source source);
    /// Also gives the order.
    static void Attack(int building, Source source, int count);
    static void Skill(int slot, Source source);
    static void Cancel(Source source);
    static void AutoMode(bool on, Source source, std::string_view why);

    static inline int Moves = 0;
    static inline int Targets = 0;
    static inline int Attacks = 0;
    static inline int Skills = 0;
    static inline int Cancels = 0;
    static inline int AutoModes = 0;
};

/// The source of all that the HUD gives.
inline constexpr auto kByTouch = ZARN_PlayerIntent::Source::MOBILE_TOUCH;

}  // namespace Orvessa::Keepwright
