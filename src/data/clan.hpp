// Clans, their members, their wars and their chat.
#pragma once

#include "core/date_time.hpp"
#include "data/building.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// One member of a clan.
struct ClanMember {
    std::int64_t id = 0;          ///< account id
    std::string name = "Player";  ///< Base64
    int level = 1;
    int xp = 0;
    int rank = 0;  ///< a `ClanRank` value
    int trophies = 0;
    int townHallLevel = 1;
    bool online = false;
    std::int64_t clanID = 0;
    int clanRank = 0;  ///< only carried
    std::int64_t warID = 0;
    int warPos = 0;  ///< place on the war map, from 0
};
RECORD(ClanMember, id, name, level, xp, rank, trophies, townHallLevel, online, clanID, clanRank,
       warID, warPos);

/// One attack of a clan war.
struct ClanWarAttack {
    std::int64_t id = 0;
    DateTime start;
    std::int64_t attacker = 0;
    std::int64_t defender = 0;
    int stars = 0;
    int gold = 0;
    int elixir = 0;
    int dark = 0;
    bool starsCounted = false;
};
RECORD(ClanWarAttack, id, start, attacker, defender, stars, gold, elixir, dark, starsCounted);

/// A clan's current war.
struct ClanWar {
    std::int64_t id = 0;  ///< 0: none
    std::int64_t clan1 = 0;
    std::int64_t clan2 = 0;
    int stage = 0;  ///< 0 none or over, 1 preparation, 2 battle day
    DateTime start;
    std::vector<ClanWarAttack> attacks;  ///< made by this clan's members
};
RECORD(ClanWar, id, clan1, clan2, stage, start, attacks);

/// A clan with its banner, entry rules, members and war.
struct Clan {
    std::int64_t id = 0;
    std::string name = "Clan";  ///< Base64
    ClanJoinType joinType = ClanJoinType::AnyoneCanJoin;
    int level = 1;
    int xp = 0;
    int rank = 0;  ///< place in the clan ranking
    int trophies = 0;
    int minTrophies = 0;
    int minTownhallLevel = 0;
    int pattern = 0;  ///< index of the banner picture
    int background = 0;
    std::string patternColor;     ///< RRGGBB
    std::string backgroundColor;  ///< RRGGBB
    std::vector<ClanMember> members;
    ClanWar war;
};
RECORD(Clan, id, name, joinType, level, xp, rank, trophies, minTrophies, minTownhallLevel, pattern,
       background, patternColor, backgroundColor, members, war);

/// One page of the clan list.
struct ClansList {
    int page = 1;  ///< from 1
    int pagesCount = 1;
    std::vector<Clan> clans;
};
RECORD(ClansList, page, pagesCount, clans);

/// A player's request to join the clan.
struct JoinRequest {
    std::int64_t id = 0;
    std::int64_t accountID = 0;
    std::string name;  ///< Base64
    int level = 1;
    int trophies = 0;
    DateTime time;
};
RECORD(JoinRequest, id, accountID, name, level, trophies, time);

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

/// In characters. The input takes no more, and the server cuts off what is beyond.
inline constexpr int longestChatMessage = 200;

/// One chat message.
struct CharMessage {
    std::int64_t id = 0;
    std::int64_t accountID = 0;
    std::string name;  ///< Base64
    ChatType type{};   ///< has no name until set, and cannot be written so
    std::int64_t globalID = 0;
    std::int64_t clanID = 0;
    std::string message;  ///< Base64
    std::string color;
    std::string time;  ///< date and time as free text
};
RECORD(CharMessage, id, accountID, name, type, globalID, clanID, message, color, time);

}  // namespace Orvessa::Keepwright::Data
