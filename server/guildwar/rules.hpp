// The numbers of the guild war.
#pragma once

#include "data/record.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// What a clan gets once that many of its members have taken part in a week.
struct Milestone {
    int members = 0;
    int silver = 0;  ///< for each of them
};
RECORD(Milestone, members, silver);

/// server/tables/guild_war.json.
struct GuildWarRules {
    double memberMinutes = 0.0;  ///< in the clan, before one may be picked for its team
    int orders = 0;              ///< attacks for each of the team
    double gatherMinutes = 0.0;
    double scoutMinutes = 0.0;
    double combatMinutes = 0.0;
    double restMinutes = 0.0;  ///< before a computer leader registers again
    int shapeGap = 0;          ///< hall levels by which teams may differ: see `ShapeOfTeam`

    // What an attack can earn.
    int hallMerit = 0;
    int destructionMerit = 0;
    int speedMerit = 0;

    int winnerSilver = 0;  ///< for each of the winning team who attacked

    std::vector<Milestone> milestones;

    double MinutesInAll() const { return gatherMinutes + scoutMinutes + combatMinutes; }
};
RECORD(GuildWarRules, memberMinutes, orders, gatherMinutes, scoutMinutes, combatMinutes,
       restMinutes, shapeGap, hallMerit, destructionMerit, speedMerit, winnerSilver, milestones);

inline const GuildWarRules& GuildWarRulesOf(Realm& realm) {
    return realm.tables.Get<GuildWarRules>("guild_war");
}

}  // namespace Orvessa::Keepwright::Server
