// What is called out to the whole screen: one line at a time.
#pragma once

#include <string>

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

struct BfNews {
    /// A call gives way to one of at least its own weight.
    enum Priority { PERSONAL = 1, OBJECTIVE = 2, STREAK = 3 };

    static constexpr Color GOOD{1.0f, 0.86f, 0.35f, 1.0f};
    static constexpr Color BAD{1.0f, 0.42f, 0.32f, 1.0f};
    static constexpr Color WARN{0.65f, 0.88f, 1.0f, 1.0f};

    std::string text;  ///< in rich text, and in the language on show
    Color color = GOOD;
    Priority prio = PERSONAL;
};

/// Calls that come while a weightier one shows are lost. Times are in seconds.
class BfCallBanner {
public:
    /// False when it is lost.
    bool BfCall(BfNews call, float now);
    /// Null when the last one is over.
    const BfNews* At(float now) const { return now <= bfCallUntil ? &call_ : nullptr; }

private:
    BfNews call_;
    float bfCallUntil = -1.0f;
};

}  // namespace Orvessa::Keepwright
