/*
 * Finds rows in the tables that the player's session holds, by kind and level or, for research, by
 * type and name. The pointers lead into those tables, so they last only as long as the tables stay
 * unchanged. `RowAt` needs a player to be there.
 */
#include "screens/army/army_rows.hpp"

#include "core/lookup.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Row, class Kind>
const Row* RowIn(const std::vector<Row>& rows, Kind kind, int level) {
    return FindWhere(rows, [&](const Row& row) { return row.id == kind && row.level == level; });
}

const Data::Research* ResearchNamed(Data::ResearchType type, const std::string& name) {
    if (!Player::instanse) {
        return nullptr;
    }
    for (const Data::Research& research : Player::instanse->initializationData.research) {
        // Both must match, so a unit and a spell of the same name stay apart.
        if (research.type == type && research.globalID == name) {
            return &research;
        }
    }
    return nullptr;
}

}  // namespace

const Data::ServerUnit* RowAt(Data::UnitID kind, int level) {
    return RowIn(Player::instanse->initializationData.serverUnits, kind, level);
}

const Data::ServerSpell* RowAt(Data::SpellID kind, int level) {
    return RowIn(Player::instanse->initializationData.serverSpells, kind, level);
}

const Data::Research* ResearchOf(Data::UnitID kind) {
    return ResearchNamed(Data::ResearchType::unit, Data::ToString(kind));
}

const Data::Research* ResearchOf(Data::SpellID kind) {
    return ResearchNamed(Data::ResearchType::spell, Data::ToString(kind));
}

// The end itself counts: with `end` equal to `nowTime` this is true, and `ResearchedLevel` turns a
// level of 3 into 4.
bool HasJustEnded(const Data::Research& research) {
    return research.researching && research.end <= Player::instanse->data.nowTime;
}

}  // namespace Orvessa::Keepwright
