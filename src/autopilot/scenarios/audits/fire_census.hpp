// Counts what burns and smokes in the scene.
#pragma once

#include <string>

namespace Orvessa::Keepwright {

struct FireCensus {
    /// Nothing burns that was set on fire, and nothing sounds so.
    bool IsQuiet() const { return lit == 0 && houseFires == 0 && voices == 0; }
    std::string Text() const;

    int lit = 0;         ///< buildings that the battle has set on fire
    int houseFires = 0;  ///< their flames
    int torchFires = 0;
    int sparks = 0;
    int smokes = 0;
    int voices = 0;  ///< fires that are heard
};

FireCensus FiCount();

}  // namespace Orvessa::Keepwright
