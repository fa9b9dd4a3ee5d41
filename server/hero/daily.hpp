// The daily quests.
#pragma once

#include "data/enumeration.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// What a quest counts. Its name is the quest's id.
ENUMERATION(Deed, COLLECT, TRAIN, BUILD, STRONGHOLD, RAID);

/// One more toward today's quest. Reaching its goal sends the player the list.
void CountDeed(Realm& realm, AccountId account, Deed deed);

/// The day by which quests and daily limits count, as "yyyy-MM-dd".
std::string Today(Realm& realm);
DateTime StartOfToday(Realm& realm);

/// The table, the request, and the deeds of town and army.
void InstallDailyQuests(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
