// Clan wars between two clans, and the search for one.
#pragma once

#include "core/date_time.hpp"
#include "data/building.hpp"
#include "data/clan.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// A war as the war screens show it, own clan first.
struct ClanWarData {
    std::int64_t id = 0;  ///< 0 or less: no war
    bool searching = false;
    int count = 0;        ///< members in the search
    std::string starter;  ///< who started the search, Base64
    std::int64_t clan1ID = 0;
    std::int64_t clan2ID = 0;
    std::int64_t winnerID = 0;  ///< 0 or less: a draw
    int size = 0;
    bool hasReport = false;
    int clan1Stars = 0;
    int clan2Stars = 0;
    int maxStars = 0;
    DateTime startTime;
    std::optional<Clan> clan1;
    std::optional<Clan> clan2;
};
RECORD(ClanWarData, id, searching, count, starter, clan1ID, clan2ID, winnerID, size, hasReport,
       clan1Stars, clan2Stars, maxStars, startTime, clan1, clan2);

/// A member entered in a war search, with the strength of their town.
struct ClanWarSearchMember {
    int tempPosition = -1;
    int warPosition = -1;
    ClanMember data;
    std::vector<Building> Buildings;
    int wallsPower = 0;
    int defencePower = 0;
    int townHall = 0;
    int spellFactory = 0;
    int darkSpellFactory = 0;
    int barracks = 0;
    int darkBarracks = 0;
    int campsCapacity = 0;
};
RECORD(ClanWarSearchMember, tempPosition, warPosition, data, Buildings, wallsPower, defencePower,
       townHall, spellFactory, darkSpellFactory, barracks, darkBarracks, campsCapacity);

/// A clan's search for a war opponent.
struct ClanWarSearch {
    std::int64_t id = 0;
    std::int64_t clan = 0;
    std::int64_t player = 0;  ///< who started it
    DateTime time;
    std::optional<std::vector<ClanWarSearchMember>> members;
    std::vector<std::int64_t> notMatch;  ///< clans not to be matched
    int match = -1;                      ///< -1: none yet
    bool handled = false;
};
RECORD(ClanWarSearch, id, clan, player, time, members, notMatch, match, handled);

}  // namespace Orvessa::Keepwright::Data
