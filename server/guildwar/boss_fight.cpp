#include "server/guildwar/boss_fight.hpp"

#include <fmt/format.h>

#include "server/battle/heroes.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/boss_rules.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kRefused = 0;  ///< as a stronghold answers
constexpr int kOpened = 1;

std::string NoteOn(const BossTry& result) {
    if (result.boss.HasFallen()) {
        return result.silver == 0
                   ? "BOSS BANG ĐÃ BỊ HẠ!"
                   : fmt::format("BOSS BANG ĐÃ BỊ HẠ! Bạn nhận {} Bạc.", result.silver);
    }
    return fmt::format("Boss Bang mất {} máu, còn {} / {}.", result.damage, result.boss.health,
                       result.boss.fullHealth);
}

void TellResult(Realm& realm, AccountId player, const BossTry& result, const Battle& field) {
    const Hero hero = LoadHero(realm, player);
    ZarnBattleResult told = ResultOf(hero, GuildBossRulesOf(realm).camp, field);
    told.victory = result.damage > 0;
    told.note = NoteOn(result);
    const Town town = LoadTown(realm, player);
    for (const std::string& key : result.items) {
        told.items.push_back(ItemView(hero, town, hero.Make(key)));
    }
    if (!told.items.empty()) {
        told.item = told.items.front();
    }
    realm.peers.Push(player, MakeMessage(RequestsID::PVERESULT, told));
}

/// A clan that the player has left meanwhile gets nothing of it.
void Settle(Realm& realm, const Outcome& outcome, ClanId clan) {
    const Battle& field = outcome.fight.Field();
    const std::optional<Membership> membership = MembershipOf(realm, outcome.attacker);
    if (membership && membership->clan == clan) {
        TellResult(realm, outcome.attacker,
                   StrikeBoss(realm, clan, outcome.attacker, DamageToBoss(field)), field);
    }
}

void Open(Request& request) {
    Realm& realm = request.realm;
    const AccountId player = request.account;
    SettleLeftBattle(realm, player);  // It may have used the last try.
    if (const std::string reason = WhyNoBoss(realm, player); !reason.empty()) {
        return request.Answer(kRefused, reason);
    }
    const Data::OpponentData camp = BossCampFor(realm, player);
    OfferBattle(realm, player, BossFightOf(realm, player, camp));
    request.Answer(kOpened, camp, UnitOf(LoadHero(realm, player)));
}

}  // namespace

Encounter BossFightOf(Realm& realm, AccountId player, const Data::OpponentData& camp) {
    const ClanId clan = MembershipOf(realm, player).value().clan;
    return {.defender = camp.id,
            .type = Data::BattleType::quest,
            .buildings = camp.buildings.value(),
            .elementProfile = camp.zarnElemProfile,
            .isForGuild = true,
            .mayStart = [player](Realm& now) { return WhyNoBoss(now, player).empty(); },
            .settle = [clan](Realm& now, Outcome& outcome) { Settle(now, outcome, clan); }};
}

void InstallBossFight(Realm& realm) {
    realm.State<SpecialStages>().openers[GBOSS_STAGE] = Open;
}

}  // namespace Orvessa::Keepwright::Server
