/*
 * Keeps two kinds of progress per account: which troop kinds are learned, and how far each was
 * raised by research. Learning checks the buildings, takes the price and adds a row to
 * learned_troops. A research is an open row with an end time; readers count it as soon as that
 * time passes, while CloseEndedResearch later writes the level, grants the experience and raises
 * the event. StartResearch therefore closes an ended one before it looks for an open one.
 */
#include "server/army/learning.hpp"

#include <fmt/format.h>

#include "data/progression.hpp"
#include "data/troop_tables.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

// The refusals set just a message and leave ok at false.
struct Verdict {
    bool ok = false;
    std::string message;
};

// Payment is the last check, so a refused attempt costs nothing.
Verdict TryToLearn(Town& town, std::string_view kindName) {
    Realm& realm = town.realm;
    const auto id = Data::ParseEnum<Data::UnitID>(kindName);
    // Null both for a name that does not parse and for a kind without an unlock rule. The two
    // share one refusal.
    const Data::ZarnTroopUnlock* needs = id ? Data::ZarnUnlockRule(*id) : nullptr;
    if (!needs) {
        return {.message = "Không có binh pháp của loại quân này."};
    }
    if (HasLearned(realm, town.account, *id)) {
        return {.message = "Đã học binh pháp này rồi."};
    }
    if (!IsUnlocked(town, *id)) {
        return {.message = fmt::format("Cần Nhà Chính cấp {} và Doanh Trại cấp {}.",
                                       needs->townHall, needs->barracks)};
    }
    // A listed kind without a learning price has already returned as learned above, so a price is
    // present here.
    if (!town.Spend(FindTroopKind(realm, *id)->learning.value())) {
        return {.message = "Không đủ Lương thực / Vàng để học binh pháp."};
    }
    Teach(realm, town.account, *id);
    // Raised after the row is written, so a listener that asks HasLearned gets true.
    realm.State<ArmyEvents>().learned.Raise(realm, town.account, *id);
    return {.ok = true,
            .message = fmt::format("Đã học binh pháp {}!", Data::ZarnTroopDef(*id)->nameVI)};
}

// The end itself no longer counts as running, which matches the "ends <= ?" in CloseEndedResearch.
bool IsRunning(Realm& realm, const Row& research) {
    return research.Bool("open") && research.Time("ends") > realm.clock.Now();
}

// An open row at level 3 gives 3 while it runs and 4 once its time is up. Closing it stores 4 and
// clears open, so the result stays 4.
int LevelReached(Realm& realm, const Row& research) {
    const bool ended = research.Bool("open") && !IsRunning(realm, research);
    return research.Int("level") + (ended ? 1 : 0);
}

}  // namespace

void AddLearningSchema(Realm& realm) {
    realm.schema.Add("learned_troops", {R"(CREATE TABLE IF NOT EXISTS learned_troops (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        kind INTEGER NOT NULL,
        PRIMARY KEY (account, kind)
    ))"});
}

// A kind without an unlock rule is never unlocked, whatever the buildings.
bool IsUnlocked(const Town& town, Data::UnitID kind) {
    const Data::ZarnTroopUnlock* needs = Data::ZarnUnlockRule(kind);
    return needs && town.HallLevel() >= needs->townHall &&
           town.LevelOf(BuildingID::barracks) >= needs->barracks;
}

bool HasLearned(Realm& realm, AccountId account, Data::UnitID id) {
    const TroopKind* kind = FindTroopKind(realm, id);
    // A listed kind without a price counts as learned and needs no row. A kind missing from the
    // rules still goes to the table.
    if (kind && !kind->learning) {
        return true;
    }
    return realm.db
        .FirstRow("SELECT 1 FROM learned_troops WHERE account = ? AND kind = ?", account, id)
        .has_value();
}

void Teach(Realm& realm, AccountId account, Data::UnitID kind) {
    // The primary key on account and kind makes a second call do nothing. No event is raised here;
    // TryToLearn does that itself.
    realm.db.Run("INSERT OR IGNORE INTO learned_troops VALUES (?, ?)", account, kind);
}

ZarnTroopLabState TroopLabStateOf(const Town& town) {
    ZarnTroopLabState state{.townHall = town.HallLevel(),
                            .barracks = town.LevelOf(BuildingID::barracks),
                            .lab = town.LevelOf(BuildingID::laboratory)};
    for (const Data::ZarnTroopUnlock& needs : Data::ZARN_TROOP_UNLOCK) {
        if (HasLearned(town.realm, town.account, needs.id)) {
            state.learned.push_back(Data::ToString(needs.id));
        }
        const TroopKind* kind = FindTroopKind(town.realm, needs.id);
        // The lists filled here run in parallel: one index means the same kind in ids, both prices
        // and both building levels. Kinds without a price are left out, though they can still
        // appear in learned.
        if (kind && kind->learning) {
            state.ids.push_back(Data::ToString(needs.id));
            state.unlockGold.push_back(kind->learning->gold);
            state.unlockFood.push_back(kind->learning->elixir);
            state.needTH.push_back(needs.townHall);
            state.needBarracks.push_back(needs.barracks);
        }
    }
    return state;
}

ZarnTroopLabState Learn(Town& town, std::string_view kindName) {
    const Verdict verdict = TryToLearn(town, kindName);
    // Read after the attempt, so a kind learned just now is already in the list.
    ZarnTroopLabState state = TroopLabStateOf(town);
    state.hasResult = true;
    state.ok = verdict.ok;
    state.message = verdict.message;
    return state;
}

// UNIQUE on account and kind gives SetTroopLevel its conflict to update on. While open is 1, level
// is still the one the research started from.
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

int SyncedTroopLevel(Realm& realm, AccountId account, Data::UnitID kind) {
    // Reads the stored column without LevelReached. Between the end of a research and its closing
    // this gives 3 where TroopLevel gives 4.
    const auto research = realm.db.FirstRow(
        "SELECT level FROM research WHERE account = ? AND kind = ?", account, kind);
    return research ? research->Int("level") : 1;
}

void SetTroopLevel(Realm& realm, AccountId account, Data::UnitID kind, int level) {
    // The update keeps the row's id but clears open and ends, so a research of this kind that is
    // under way is dropped.
    realm.db.Run(R"(INSERT INTO research (account, kind, level) VALUES (?1, ?2, ?3)
                    ON CONFLICT DO UPDATE SET level = ?3, open = 0, ends = 0)",
                 account, kind, level);
}

std::vector<Data::Research> ResearchOf(Realm& realm, AccountId account) {
    std::vector<Data::Research> records;
    for (const Row& row : realm.db.Rows("SELECT * FROM research WHERE account = ?", account)) {
        // Closing leaves ends as it was, so a closed record still carries its old end. The
        // researching flag tells whether it is still ahead.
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
    // An ended research stays open in the table until it is closed, and would otherwise be
    // answered with Busy.
    CloseEndedResearch(town);
    if (realm.db.FirstRow("SELECT 1 FROM research WHERE account = ? AND open", town.account)) {
        return ResearchStatus::Busy;
    }
    const int level = TroopLevel(realm, town.account, kind);
    // The cap limits the level to be reached: with a cap of 4, a troop at 3 may go on and one at 4
    // may not.
    if (!IsUnlocked(town, kind) || !HasLearned(realm, town.account, kind) ||
        level >= Data::ZarnTroopCapForLab(town.LevelOf(Data::BuildingID::laboratory))) {
        return ResearchStatus::RequirementsUnmet;
    }
    // A row holds the price and time of reaching its own level, hence level + 1.
    const Data::ServerUnit next = TroopRow(realm, kind, level + 1);
    if (!town.Spend({.gold = next.researchGold, .elixir = next.researchElixir})) {
        return ResearchStatus::NoResources;
    }
    // Makes sure there is a row to update, at level 1 for a first research. It must come before
    // the update, since it resets open and ends.
    SetTroopLevel(realm, town.account, kind, level);
    realm.db.Run("UPDATE research SET open = 1, ends = ? WHERE account = ? AND kind = ?",
                 town.time.AddSeconds(next.researchTime), town.account, kind);
    return ResearchStatus::Started;
}

void CloseEndedResearch(Town& town) {
    Realm& realm = town.realm;
    // One statement finds the row, raises it and returns the new level. A repeated call matches
    // nothing, so the experience is granted once. StartResearch refuses a second open row, so one
    // result is enough.
    const auto ended = realm.db.FirstRow(R"(
        UPDATE research SET level = level + 1, open = 0
        WHERE account = ? AND open AND ends <= ? RETURNING kind, level)",
                                         town.account, town.time);
    if (!ended) {
        return;
    }
    const auto kind = static_cast<Data::UnitID>(ended->Int("kind"));
    const int level = ended->Int("level");
    // The experience comes from the level just reached, the same row that set the price.
    town.GrantXp(TroopRow(realm, kind, level).researchXp);
    realm.State<ArmyEvents>().researched.Raise(realm, town.account, kind, level);
}

}  // namespace Orvessa::Keepwright::Server
