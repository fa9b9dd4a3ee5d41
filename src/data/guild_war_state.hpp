// The guild war and the guild boss, as the server sends them.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The stronghold in which a clan fights its boss.
inline constexpr int GBOSS_STAGE = 50;

/// The first field of a request or an answer `GUILDWAR`. One string follows in a request: what it
/// holds is noted here.
enum class GuildWarOperation {
    State = 1,
    Register,  ///< ids of members, with commas between
    Attack,    ///< id of an enemy base; that base follows as a battle to search for
    Result,    ///< answer only: an attack has been settled
    Progress,  ///< answer only: the war has moved on
    Scout,     ///< id of an enemy base; it follows likewise, to be looked at
};

/// A member of a clan, and his base on the war map.
struct ZarnGwarMember {
    std::int64_t id = 0;
    std::string name;
    int th = 0;        ///< level of the hall
    double hours = 0;  ///< in the clan
    bool eligible = false;
    int rank = 0;         ///< a `Data::ClanRank`
    bool picked = false;  ///< for the registered team
    int best = 0;         ///< merit of the best attack on this base
    bool canHit = false;  ///< by the player, now
    int num = 0;          ///< place on his side, from 1
    int hits = 0;         ///< attacks suffered
    int ordersUsed = 0;
    bool mainDown = false;  ///< an attack destroyed the hall
};
RECORD(ZarnGwarMember, id, name, th, hours, eligible, rank, picked, best, canHit, num, hits,
       ordersUsed, mainDown);

/// One attack in the log of a war.
struct ZarnGwarHit {
    std::int64_t atk = 0;
    std::int64_t def = 0;
    std::string atkName;
    std::string defName;
    int atkNum = 0;
    int defNum = 0;
    int merit = 0;
    int pct = 0;  ///< destroyed
    int agoMin = 0;
    bool mainDown = false;
    bool us = false;  ///< by the player's side
};
RECORD(ZarnGwarHit, atk, def, atkName, defName, atkNum, defNum, merit, pct, agoMin, mainDown, us);

struct ZarnGwarState {
    bool inClan = false;
    bool canManage = false;  ///< may register the team
    bool registered = false;
    bool ok = false;  ///< what this answers was carried out
    std::string clanName;
    std::string message;
    std::string stage;  ///< as shown
    std::string rule;
    double needHours = 72;  ///< in the clan, to be eligible
    int size = 10;          ///< of the team
    int orders = 2;         ///< attacks for each of the team
    int eligibleCount = 0;
    std::vector<ZarnGwarMember> members;
    int participation = 0;  ///< members who took part this week
    std::vector<int> milestones;
    std::vector<std::string> activity;
    std::int64_t matchId = 0;
    std::int64_t secondsLeft = 0;  ///< of the stage
    std::string warStage;          ///< "tapket", "dotham" or "giaochien"
    int meritUs = 0;
    int meritThem = 0;
    int ordersLeft = 0;
    bool inRoster = false;                ///< the player is in the team
    std::vector<ZarnGwarMember> enemies;  ///< empty without a war
    std::string lastWar;
    std::vector<ZarnGwarMember> allies;
    std::vector<ZarnGwarHit> log;  ///< the latest first
    std::vector<int> sizes;
    std::vector<int> milestonesDone;   ///< rewarded already
    std::vector<int> milestoneSilver;  ///< by place in `milestones`
    int bossLevel = 0;
    int bossHp = 0;
    int bossHpMax = 0;
    int bossTries = 0;  ///< left to the player today
    int bossDaily = 0;
    int bossSilver = 0;  ///< for each contributor
    bool bossDefeated = false;
    std::vector<std::string> bossTop;
};
RECORD(ZarnGwarState, inClan, canManage, registered, ok, clanName, message, stage, rule, needHours,
       size, orders, eligibleCount, members, participation, milestones, activity, matchId,
       secondsLeft, warStage, meritUs, meritThem, ordersLeft, inRoster, enemies, lastWar, allies,
       log, sizes, milestonesDone, milestoneSilver, bossLevel, bossHp, bossHpMax, bossTries,
       bossDaily, bossSilver, bossDefeated, bossTop);

}  // namespace Orvessa::Keepwright
