// For work that need not be done in every frame.
#pragma once

namespace Orvessa {

/// Due at once the first time, and then once in `seconds` of whichever clock it is asked with.
struct Periodic {
    bool IsDue(float now) {
        if (now < next) {
            return false;
        }
        next = now + seconds;
        return true;
    }
    /// It is due whenever it is asked next.
    void Hurry() { next = 0; }

    float seconds = 1;
    float next = 0;
};

}  // namespace Orvessa
