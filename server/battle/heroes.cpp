#include "server/battle/heroes.hpp"

#include "core/strings.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/health.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/state.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A clan war is fought without the hero.
void Arm(Realm& realm, AccountId attacker, const Encounter& encounter, Army& army) {
    for (const Data::Unit& guard : GarrisonOf(realm, attacker)) {
        std::erase_if(army.troops, [&](const Data::Unit& troop) {
            return troop.databaseID == guard.databaseID;
        });
    }
    army.carry = CarryLimit(realm, LoadTown(realm, attacker).HallLevel());
    if (encounter.type != Data::BattleType::war) {
        army.hero = HeroUnit(realm, attacker);
        army.heroStartHealth = encounter.isForGuild ? 0 : HeroStartHealth(realm, attacker);
    }
}

int TroopsLost(const Data::BattleReport& report) {
    int lost = 0;
    for (const Data::BattleFrame& frame : report.frames) {
        lost += static_cast<int>(
            std::ranges::count_if(frame.units, [](const Data::BattleFrameUnit& placed) {
                return placed.id != Data::zarnHeroDatabaseID;
            }));
    }
    return lost;
}

/// "Trận bỏ dở: 1 sao, mất 12 lính, +300 Vàng, Uy Danh +9".
std::string AccountOf(const Outcome& outcome) {
    const int stars = outcome.fight.Field().stars();
    std::vector<std::string> parts{fmt::format("{} sao", stars)};
    if (const int lost = TroopsLost(outcome.fight.Report()); lost > 0) {
        parts.push_back(fmt::format("mất {} lính", lost));
    }
    if (outcome.loot.gold > 0) {
        parts.push_back(fmt::format("+{} Vàng", Written(outcome.loot.gold)));
    }
    if (outcome.loot.elixir > 0) {
        parts.push_back(fmt::format("+{} Lương", Written(outcome.loot.elixir)));
    }
    parts.insert(parts.end(), outcome.rewards.begin(), outcome.rewards.end());
    if (outcome.loot.gold <= 0 && outcome.loot.elixir <= 0 && outcome.rewards.empty() &&
        outcome.trophies <= 0) {
        parts.emplace_back("không có thưởng");
    }
    if (outcome.trophies != 0) {
        parts.push_back(fmt::format("Uy Danh {:+}", outcome.trophies));
    }
    parts.insert(parts.end(), outcome.costs.begin(), outcome.costs.end());
    return "Trận bỏ dở: " + Strings::Join(parts, ", ");
}

void TellWhoeverLeft(Realm& realm, const Outcome& outcome) {
    const bool hasOnlyLooked = outcome.fight.Report().frames.empty() && outcome.costs.empty();
    if (outcome.wasLeft && !hasOnlyLooked) {
        KeepForReturn(realm, outcome.attacker, AccountOf(outcome));
    }
}

void ComeHome(Realm& realm, const Outcome& outcome) {
    const Battle& field = outcome.fight.Field();
    if (outcome.fight.Report().type == Data::BattleType::normal && !outcome.isForGuild) {
        KeepInjuries(realm, outcome.attacker, field);
        const std::vector<Receipt> found = RewardRaid(realm, outcome.attacker, field.stars());
        if (found.empty()) {
            PushState(realm, outcome.attacker);
        } else {
            TellWithState(
                realm, outcome.attacker,
                fmt::format("Nhặt được: {}.{}", Strings::Join(NamesOf(realm, found), ", "),
                            NoteOnWaiting(realm, found)));
        }
    }
}

void HandleStronghold(Request& request) {
    const int id = request.packet.ReadInt(false);
    const auto& openers = request.realm.State<SpecialStages>().openers;
    if (const auto special = openers.find(id); special != openers.end()) {
        return special->second(request);
    }
    if (const auto opponent = StrongholdFor(request.realm, request.account, id)) {
        const auto settle = [id](Realm& realm, Outcome& outcome) {
            const ZarnBattleResult result =
                SettleStronghold(realm, outcome.attacker, id, outcome.fight.Field());
            if (outcome.wasLeft) {
                outcome.loot = {.gold = result.rewardGold, .elixir = result.rewardElixir};
                outcome.rewards = RewardsInWords(result.rewardSilver, result.items);
            } else {
                realm.peers.Push(outcome.attacker, MakeMessage(RequestsID::PVERESULT, result));
            }
            PushState(realm, outcome.attacker);
        };
        OfferBattle(request.realm, request.account,
                    {.defender = opponent->id,
                     .type = Data::BattleType::quest,
                     .buildings = opponent->buildings.value(),
                     .elementProfile = opponent->zarnElemProfile,
                     .settle = settle});
    }
    OpenStronghold(request);
}

}  // namespace

void InstallHeroBattles(Realm& realm) {
    BattleEvents& events = realm.State<BattleEvents>();
    events.defending.Add(AddDefenders);
    events.arming.Add(Arm);
    events.fought.Add(ComeHome);
    events.fought.Add(TellWhoeverLeft);
    realm.router.On(RequestsID::PVEOPEN, HandleStronghold);
}

}  // namespace Orvessa::Keepwright::Server
