#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

/// What wins a voice when all are busy, lowest first.
enum class ZarnPrio {
    Ambience,
    Distant,
    Nearby,
    ImportantImpact,
    DangerEnemy,
    PlayerHitConfirm,
    PlayerAction,
};

std::string_view NameOf(ZarnPrio priority);

/// How densely one sound event may play.
struct EventLimit {
    int voices = 2;          ///< at the same time
    float interval = 0.03f;  ///< seconds between two starts
};

EventLimit LimitOf(std::string_view event);
/// 1 but for the few sets whose clips are too loud.
float GainOf(std::string_view event);

}  // namespace Orvessa::Keepwright
