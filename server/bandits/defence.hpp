// The fight of a village against a gang of bandits.
#pragma once

#include "core/date_time.hpp"
#include "data/bandit_state.hpp"
#include "data/battle_report.hpp"
#include "data/building.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/items.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/bandits.json. The curves and the gear go by the level of the hall.
struct BanditRules {
    int firstSeconds = 0;          ///< from a new hero's first evening at home
    int gapSeconds = 0;            ///< between two raids
    int ignoredGapSeconds = 0;     ///< after the second in a row that nobody met, and each further
    int staySeconds = 0;           ///< until bandits whom nobody meets go away
    std::vector<int> powerByRaid;  ///< of each raid of a day, in percent: so many may be fought
    Curve bandits;
    Curve strength;  ///< on the health and the damage of each, beside that of its level
    Curve slipPast;  ///< so many run past those who went out to meet them
    Curve plunder;   ///< so many go for the stores while the hall is held
    Curve silver;
    std::vector<Drop> gear;  ///< from level 1
    Curve washStone;         ///< its tier
    float washStoneChance = 0.0f;
};
RECORD(BanditRules, firstSeconds, gapSeconds, ignoredGapSeconds, staySeconds, powerByRaid, bandits,
       strength, slipPast, plunder, silver, gear, washStone, washStoneChance);

inline const BanditRules& BanditRulesOf(Realm& realm) {
    return realm.tables.Get<BanditRules>("bandits");
}

/// A gang that waits at the edge of the forest.
struct BanditRaid {
    std::string uid;
    int side = 0;  ///< a `Data::TownSide`
    int bandits = 0;
    int powerPct = 100;
    DateTime leaves;
};
RECORD(BanditRaid, uid, side, bandits, powerPct, leaves);

/// What is stored of one player's raids.
struct BanditRecord {
    std::optional<BanditRaid> raid;
    std::optional<DateTime> next;  ///< none before the hero has a sect
    std::string day;
    int usedToday = 0;
    int raidsSeen = 0;
    int ignoredToday = 0;                    ///< raids in a row that nobody met
    std::optional<ZarnBanditResult> untold;  ///< of the last fight, until the client has it
};
RECORD(BanditRecord, raid, next, day, usedToday, raidsSeen, ignoredToday, untold);

/// Nothing ticks: looking at the raids works out what the clock has brought meanwhile.
class BanditRaids {
public:
    BanditRaids(Realm& realm, AccountId account);

    const std::optional<BanditRaid>& Current() const { return record_.raid; }
    ZarnBanditStatus Status() const;

    /// At once, whatever the clock says, and in place of one that waits.
    void Begin();
    /// The raid has been fought, and counts for the day.
    void End(const ZarnBanditResult& result);

    /// What came of the last fight, if the client knows only of that one or an earlier one: a lost
    /// connection takes the answer to a fight with it.
    std::optional<ZarnBanditResult> ResultAfter(std::string_view knownUid);

    static void AddSchema(Realm& realm);

private:
    void CatchUp();
    void Store();
    bool MayComeToday() const;

    Realm& realm_;
    AccountId account_;
    BanditRecord record_;
};

struct Defence {
    ZarnBanditResult result;  ///< all that the fight itself decides: no reward yet
    Data::BattleReport report;
};

/// Plays the whole battle on the player's own town. Nothing of it is stored: the troops live on,
/// and the buildings stand.
Defence DefendVillage(Realm& realm, AccountId owner, const BanditRaid& raid, BanditTactic tactic);

}  // namespace Orvessa::Keepwright::Server
