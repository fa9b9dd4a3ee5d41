// How each kind of animal passes the time on its way.
#pragma once

#include "home/ambient/animals/kinds.hpp"

namespace Orvessa::Keepwright {

enum class AnimalMood {
    Calm,
    Alert,     ///< a deer that has heard something,
    Startled,  ///< and then runs off
    Fleeing,   ///< from a raid
};

struct AnimalMind {
    AnimalMood phase = AnimalMood::Calm;
    float t = 0;  ///< seconds since it came
    // Game time.
    float stepUntil = 0;   ///< it walks on,
    float pauseUntil = 0;  ///< or stands
};

/// What it does in one frame.
struct AnimalAct {
    std::string_view clip;
    float speed = 0;  ///< metres a second; 0 when it stands
    // A sound that may go with the beginning of it.
    std::string_view call{};
    float callVolume = 0;
    float callChance = 1;
};

AnimalAct Behave(const AnimalKind& kind, AnimalMind& mind, float now);

}  // namespace Orvessa::Keepwright
