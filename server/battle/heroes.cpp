#include "server/battle/heroes.hpp"

#include "server/battle/encounter.hpp"
#include "server/hero/battles.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/muster.hpp"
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

void ComeHome(Realm& realm, const Outcome& outcome) {
    const Battle& field = outcome.fight.Field();
    if (outcome.fight.Report().type == Data::BattleType::normal && !outcome.isForGuild) {
        KeepInjuries(realm, outcome.attacker, field);
        RewardRaid(realm, outcome.attacker, field.stars());
        PushState(realm, outcome.attacker);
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
            SettleStronghold(realm, outcome.attacker, id, outcome.fight.Field());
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
    realm.router.On(RequestsID::PVEOPEN, HandleStronghold);
}

}  // namespace Orvessa::Keepwright::Server
