// Shows what the five elements add to a hit, or take from it.
#pragma once

#include <string_view>

#include "engine/math/color.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

class ZARN_ElemFeedback {
public:
    static bool On();
    /// Puts the profile that the server named in force. The context is for the log.
    static void ApplyServer(std::string_view profile, std::string_view context);
    /// Gives each of the battle's element hits a number, a sound and a flash, and clears them.
    static void Consume(Battle& battle);
    static void ElemFlash(const Battle& battle, const Battle::ZarnElemHit& hit, Color color,
                          bool advantage);

    static inline int Shown = 0;
    static inline int Adv = 0;  ///< of those, with the advantage
    static inline int Dis = 0;
};

}  // namespace Orvessa::Keepwright
