// Shows what the five elements add to a hit, or take from it.
#pragma once

#include <string_view>

#include "engine/math/color.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

class ZARN_ElemFeedback {
public:
    static bool On();
    /// Gives each of the battle's element hits a number, a sound and a flash, and clears them.
    static void Consume(Battle& battle);
    static void ElemFlash(const Battle& battle, const Battle::ZarnElemHit& hit, Color color,
                          bool advantage);

    static inline int Shown = 0;
    static inline int Adv = 0;  ///< of those, with the advantage
    static inline int Dis = 0;
};

}  // namespace Orvessa::Keepwright
