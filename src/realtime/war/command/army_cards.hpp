// What the cards of the armies show, and what taps on them select.
#pragma once

#include "realtime/war/command/armies.hpp"

namespace Orvessa::Keepwright {

/// In the language on show.
std::string KvNameOf(int kind);

struct WarCard {
    struct Kind {
        int kind = 0;
        int men = 0;
        int level = 0;  ///< the highest of its squads
    };

    std::vector<Kind> kinds;  ///< in the order of the overview
    int men = 0;
    float health = 1.0f;  ///< what is left of all troops
    bool fights = false;
    bool isHit = false;

    /// The kind of which there are most.
    int MainKind() const;
};

WarCard KvCardOf(const KvArmy& army, const WarSquads& squads);

// Rich texts.

std::string KvCardText(const KvArmy& army, const WarCard& card);
/// All the player's troops in one line.
std::string KvArmyLine(const WarSquads& squads);

/// An army is named by its `id`: its card moves to another place when one before it falls.
class WarCardTaps {
public:
    static constexpr float kDoubleTap = 0.45f;  ///< seconds within which the second tap comes

    explicit WarCardTaps(WarArmies& armies) : armies_(armies) {}

    struct Tapped {
        std::string told;    ///< to the player
        bool looks = false;  ///< the view goes to the army
    };
    /// Selects only this army, or nothing when it was the only one. The second of two quick taps
    /// selects it in any case, and looks at it.
    Tapped Tap(int id, float now);

    // What the player is told.

    /// Selects the army beside the others, or no longer.
    std::string Hold(int id);
    /// Selects all armies, or none when all are selected.
    std::string All();
    std::string None();

private:
    WarArmies& armies_;
    int tapped_ = 0;
    float kvCardTapT_ = 0.0f;
};

}  // namespace Orvessa::Keepwright
