// The daily quests.
#pragma once

#include "data/enumeration.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {

/// What a quest counts. Its name is the quest's id.
ENUMERATION(Deed, COLLECT, TRAIN, BUILD, STRONGHOLD, RAID);

struct Quest {
    Deed id = Deed::COLLECT;
    std::string name;
    int goal = 1;
    Reward reward;
    std::string item;  ///< a key, or empty
};
RECORD(Quest, id, name, goal, reward, item);

/// server/tables/daily.json.
struct DailyRules {
    std::vector<Quest> quests;
};
RECORD(DailyRules, quests);

/// One more toward today's quest. Reaching its goal sends the player the list.
void CountDeed(Realm& realm, AccountId account, Deed deed);

/// The day by which quests and daily limits count, as "yyyy-MM-dd". It begins at the machine's
/// midnight, as the times of matches are the machine's.
std::string Today(Realm& realm);
std::string DayOf(DateTime time);
DateTime StartOfToday(Realm& realm);
DateTime StartOfDay(DateTime time);

/// The table, the request, and the deeds of town and army.
void InstallDailyQuests(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
