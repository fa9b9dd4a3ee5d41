// Which troop kinds the player has learned, and how far each has been researched.
#pragma once

#include <optional>

#include "base/home/price.hpp"
#include "core/periodic.hpp"
#include "core/signal.hpp"
#include "data/army.hpp"
#include "data/initialization_data.hpp"
#include "data/kinds.hpp"
#include "data/progression.hpp"
#include "net/wire/packet.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

// ---- What the server handed out at sign-in

// The row of a kind at a level; null when the server lists none.
const Data::ServerUnit* RowAt(Data::UnitID kind, int level);
const Data::ServerSpell* RowAt(Data::SpellID kind, int level);

// The player's research of a kind; null when there has been none, or there is no player.
const Data::Research* ResearchOf(Data::UnitID kind);
const Data::Research* ResearchOf(Data::SpellID kind);

/// The research was running when the server last told of it, and its time is up.
bool HasJustEnded(const Data::Research& research);

/// The level that a kind has reached by now; at least 1.
template <class Kind>
int ResearchedLevel(Kind kind) {
    const Data::Research* research = ResearchOf(kind);
    return research ? std::max(1, research->level + (HasJustEnded(*research) ? 1 : 0)) : 1;
}

/// The client's side of the academy. Until the first answer, nothing is held back.
class ZARN_TroopLab {
public:
    static constexpr RequestsID ID = RequestsID::TROOPLAB;

    static inline OfAccount<ZarnTroopLabState> state;
    static inline int Results = 0;  ///< counts the answers to `Learn`
    /// Raised after every answer.
    static inline Signal<> changed;

    /// Without `force`, at most once a second.
    static void Ask(bool force);
    static void Learn(Data::UnitID kind);
    static void OnPacket(Packet& packet);

    /// The two kinds that need no learning.
    static bool Starter(Data::UnitID kind);
    static bool Learned(Data::UnitID kind);
    /// Which buildings must rise before the kind can be learned; empty when none must.
    static std::string WhyLocked(Data::UnitID kind);
    /// The gold and food that learning takes; nothing when the server has named no price.
    static std::optional<Price> Cost(Data::UnitID kind);
    static int Level(Data::UnitID kind);
    /// A troop's research is running.
    static bool Researching();

    /// For every frame in the town. Once a second it announces the research that has ended, and
    /// keeps the academy's roof smoking while any runs.
    static void Tick();
    static void ClearLabFx();

private:
    static inline float askT = -99;  ///< unscaled time of the last `Ask`
    static inline Periodic tickT;    ///< the steps of `Tick`
};

}  // namespace Orvessa::Keepwright
