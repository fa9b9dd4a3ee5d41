/*
 * Raises troop levels through one table with a row per account and kind. StartResearch checks,
 * takes the price and opens the row with an end time. From that end on, TroopLevel and ResearchOf
 * count the new level by themselves, and CloseEndedResearch stores it and gives out the
 * experience.
 */
#include "server/army/research.hpp"

#include "data/progression.hpp"
#include "server/army/events.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

bool IsRunning(Realm& realm, const Row& research) {
    return research.Bool("open") && research.Time("ends") > realm.clock.Now();
}

// Adds the level that is paid for and ended but not yet stored. A row at level 2 gives 2 while
// running, then 3, both before and after closing.
int LevelReached(Realm& realm, const Row& research) {
    const bool ended = research.Bool("open") && !IsRunning(realm, research);
    return research.Int("level") + (ended ? 1 : 0);
}

}  // namespace

void AddResearchSchema(Realm& realm) {
    realm.schema.Add("research", {R"(CREATE TABLE IF NOT EXISTS research (
        id INTEGER PRIMARY KEY,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        kind INTEGER NOT NULL,
        level INTEGER NOT NULL,
        open INTEGER NOT NULL DEFAULT 0,  -- the next level was paid for and is not yet counted
        ends INTEGER NOT NULL DEFAULT 0,
        UNIQUE (account, kind)
    ))"});
}

int TroopLevel(Realm& realm, AccountId account, Data::UnitID kind) {
    const auto research =
        realm.db.FirstRow("SELECT * FROM research WHERE account = ? AND kind = ?", account, kind);
    return research ? LevelReached(realm, *research) : 1;
}

void SetTroopLevel(Realm& realm, AccountId account, Data::UnitID kind, int level) {
    // On conflict the existing row is changed and not replaced, so its id survives. Clearing open
    // also ends any research of this kind, without its experience or event.
    realm.db.Run(R"(INSERT INTO research (account, kind, level) VALUES (?1, ?2, ?3)
                    ON CONFLICT DO UPDATE SET level = ?3, open = 0, ends = 0)",
                 account, kind, level);
}

std::vector<Data::Research> ResearchOf(Realm& realm, AccountId account) {
    std::vector<Data::Research> records;
    // A level given by SetTroopLevel makes a row too, so such a kind is listed even if no research
    // was started.
    for (const Row& row : realm.db.Rows("SELECT * FROM research WHERE account = ?", account)) {
        records.push_back({.id = row.Long("id"),
                           .type = Data::ResearchType::unit,
                           .globalID = Data::ToString(static_cast<Data::UnitID>(row.Int("kind"))),
                           .level = LevelReached(realm, row),
                           .researching = IsRunning(realm, row),
                           .end = row.Time("ends")});
    }
    return records;
}

ResearchStatus StartResearch(Town& town, Data::UnitID kind) {
    Realm& realm = town.realm;
    if (!FindTroopKind(realm, kind)) {
        return ResearchStatus::UnknownKind;
    }
    // Must come before the search for an open row, or a research whose time is up would block the
    // next one.
    CloseEndedResearch(town);
    if (realm.db.FirstRow("SELECT 1 FROM research WHERE account = ? AND open", town.account)) {
        return ResearchStatus::Busy;
    }
    const int level = TroopLevel(realm, town.account, kind);
    // A kind has to be unlocked, learned and below the laboratory's cap. The refusals share one
    // status.
    if (!IsUnlocked(town, kind) || !HasLearned(realm, town.account, kind) ||
        level >= Data::ZarnTroopCapForLab(town.LevelOf(Data::BuildingID::laboratory))) {
        return ResearchStatus::RequirementsUnmet;
    }
    const Data::ServerUnit next = TroopRow(realm, kind, level + 1);
    // The last step that can refuse. Nothing about the new research is written before the price is
    // paid.
    if (!town.Spend({.gold = next.researchGold, .elixir = next.researchElixir})) {
        return ResearchStatus::NoResources;
    }
    // Creates the row on a first research. The update after it would otherwise match nothing.
    SetTroopLevel(realm, town.account, kind, level);
    realm.db.Run("UPDATE research SET open = 1, ends = ? WHERE account = ? AND kind = ?",
                 town.time.AddSeconds(next.researchTime), town.account, kind);
    return ResearchStatus::Started;
}

void CloseEndedResearch(Town& town) {
    Realm& realm = town.realm;
    // RETURNING gives the level after the increase, so TroopRow below looks up the level that was
    // reached.
    const auto ended = realm.db.FirstRow(R"(
        UPDATE research SET level = level + 1, open = 0
        WHERE account = ? AND open AND ends <= ? RETURNING kind, level)",
                                         town.account, town.time);
    if (!ended) {
        return;
    }
    const auto kind = static_cast<Data::UnitID>(ended->Int("kind"));
    const int level = ended->Int("level");
    town.GrantXp(TroopRow(realm, kind, level).researchXp);
    // Raised last, when the level is stored and the experience granted.
    realm.State<ArmyEvents>().researched.Raise(realm, town.account, kind, level);
}

}  // namespace Orvessa::Keepwright::Server
