// Lookups in the tables and the research that the server handed out at sign-in.
#pragma once

#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

// The row of a kind at a level; null when the server lists none.
const Data::ServerUnit* RowAt(Data::UnitID kind, int level);
const Data::ServerSpell* RowAt(Data::SpellID kind, int level);

// The player's research of a kind; null when there has been none, or there is no player.
const Data::Research* ResearchOf(Data::UnitID kind);
const Data::Research* ResearchOf(Data::SpellID kind);

/// It was running when the server last told of it, and its time is up.
bool HasJustEnded(const Data::Research& research);

/// The level that a kind has reached by now; at least 1.
template <class Kind>
int ResearchedLevel(Kind kind) {
    const Data::Research* research = ResearchOf(kind);
    return research ? std::max(1, research->level + (HasJustEnded(*research) ? 1 : 0)) : 1;
}

}  // namespace Orvessa::Keepwright
