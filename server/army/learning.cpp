#include "server/army/learning.hpp"

#include <fmt/format.h>

#include "data/progression.hpp"
#include "data/troop_tables.hpp"
#include "server/army/events.hpp"
#include "server/army/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

struct Verdict {
    bool ok = false;
    std::string message;
};

Verdict TryToLearn(Town& town, std::string_view kindName) {
    Realm& realm = town.realm;
    const auto id = Data::ParseEnum<Data::UnitID>(kindName);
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
    if (!town.Spend(FindTroopKind(realm, *id)->learning.value())) {
        return {.message = "Không đủ Lương thực / Vàng để học binh pháp."};
    }
    Teach(realm, town.account, *id);
    realm.State<ArmyEvents>().learned.Raise(realm, town.account, *id);
    return {.ok = true,
            .message = fmt::format("Đã học binh pháp {}!", Data::ZarnTroopDef(*id)->nameVI)};
}

}  // namespace

void AddLearningSchema(Realm& realm) {
    realm.schema.Add("learned_troops", {R"(CREATE TABLE IF NOT EXISTS learned_troops (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        kind INTEGER NOT NULL,
        PRIMARY KEY (account, kind)
    ))"});
}

bool IsUnlocked(const Town& town, Data::UnitID kind) {
    const Data::ZarnTroopUnlock* needs = Data::ZarnUnlockRule(kind);
    return needs && town.HallLevel() >= needs->townHall &&
           town.LevelOf(BuildingID::barracks) >= needs->barracks;
}

bool HasLearned(Realm& realm, AccountId account, Data::UnitID id) {
    const TroopKind* kind = FindTroopKind(realm, id);
    if (kind && !kind->learning) {
        return true;
    }
    return realm.db
        .FirstRow("SELECT 1 FROM learned_troops WHERE account = ? AND kind = ?", account, id)
        .has_value();
}

void Teach(Realm& realm, AccountId account, Data::UnitID kind) {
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
    ZarnTroopLabState state = TroopLabStateOf(town);
    state.hasResult = true;
    state.ok = verdict.ok;
    state.message = verdict.message;
    return state;
}

}  // namespace Orvessa::Keepwright::Server
