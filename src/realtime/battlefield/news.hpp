// What is called out to the whole screen of a battlefield, and what of its events.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/math/color.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

/// One line that is called out.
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

/// Shows one call at a time. Those that come while a weightier one shows are lost. Times are in
/// seconds.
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

/// For whom events are worded.
struct BfListener {
    int ent = 0;
    int team = 0;
    bool isWar = false;
    std::function<const Ent*(int ent)> find;  ///< null for a hero whom this client does not know
};

/// What an event is called out as. Nothing for what is of no concern to him, or only shows in the
/// scene.
std::optional<BfNews> BfNewsOf(const BfEvent& event, BfMatch& match, const BfListener& listener);

/// The listener's own hall is being struck.
BfNews BfSiegeCall(const BfB& hall);

}  // namespace Orvessa::Keepwright
