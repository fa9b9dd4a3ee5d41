// A player's spells, brewed and brewing. The laboratory does not raise them: all are of level 1.
#pragma once

#include <vector>

#include "data/army.hpp"
#include "net/wire/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Each with its `server` row, ready for a battle.
std::vector<Data::Spell> SpellsOf(Realm& realm, AccountId account);

BrewStatus Brew(Town& town, Data::SpellID kind);
bool CancelBrewing(Realm& realm, AccountId account, std::int64_t id);

/// Uses up a spell that is ready. False when the player has no such one.
bool TakeSpell(Realm& realm, AccountId account, std::int64_t id);
/// Ready at once, for nothing, and whether or not there is room.
void GiveSpell(Realm& realm, AccountId account, Data::SpellID kind);

}  // namespace Orvessa::Keepwright::Server
