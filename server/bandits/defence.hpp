// The fight of a village against a gang of bandits.
#pragma once

#include "core/date_time.hpp"
#include "data/bandit_state.hpp"
#include "data/battle_report.hpp"
#include "data/village.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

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
};
RECORD(BanditRecord, raid, next, day, usedToday, raidsSeen);

/// Nothing ticks: looking at the raids works out what the clock has brought meanwhile.
class BanditRaids {
public:
    BanditRaids(Realm& realm, AccountId account);

    const std::optional<BanditRaid>& Current() const { return record_.raid; }
    ZarnBanditStatus Status() const;

    /// At once, whatever the clock says, and in place of one that waits.
    void Begin();
    /// The raid has been fought, and counts for the day.
    void End();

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
