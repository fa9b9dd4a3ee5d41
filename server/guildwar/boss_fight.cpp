/*
 * Carries a single fight against the clan boss from the request to the report. Open first settles
 * a battle left behind, then asks WhyNoBoss, builds the camp and offers the fight that BossFightOf
 * describes. At the end Settle turns the state of the field into damage, hands it to StrikeBoss
 * and lets TellResult push the outcome to the player. Nothing is stored here: the health, the
 * tries and the payments are the business of StrikeBoss.
 */
#include "server/guildwar/boss_fight.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/battle/heroes.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/boss_rules.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The first value of the answer. After a refusal the reason follows; after kOpened come the camp
// and the player's hero.
constexpr int kRefused = 0;  ///< as a stronghold answers
constexpr int kOpened = 1;

/// Whoever is sent in does not come back.
int CountTroopsSpent(const Data::BattleReport& report) {
    int troops = 0;
    for (const Data::BattleFrame& frame : report.frames) {
        // The hero is placed like a unit but is no troop, so he is left out. The sum runs over all
        // frames of the report.
        troops += static_cast<int>(
            std::ranges::count_if(frame.units, [](const Data::BattleFrameUnit& placed) {
                return placed.id != Data::zarnHeroDatabaseID;
            }));
    }
    return troops;
}

/// Beside items it has a single line.
std::string NoteOnFallen(const BossTry& result, int troops) {
    std::string note = "BOSS BANG ĐÃ BỊ HẠ!";
    // A player can see the boss fallen and still have no silver, for instance when his try did no
    // harm.
    if (result.silver > 0) {
        note += fmt::format(" Bạn nhận {} Bạc.", result.silver);
    }
    return troops > 0 ? note + fmt::format(" Quân đã dùng: {}.", troops) : note;
}

std::string NoteOn(const BossTry& result, const Fight& fight) {
    const int troops = CountTroopsSpent(fight.Report());
    const GuildBoss& boss = result.boss;
    if (boss.HasFallen()) {
        return NoteOnFallen(result, troops);
    }
    std::string note = fmt::format("Boss Bang mất {} máu, còn {} / {}.", result.damage, boss.health,
                                   boss.fullHealth);
    // Explains a difference the player can see: the counter in the fight holds only the hero's
    // damage. If the hero did 300.4 and the boss lost 300, both round to 300 and the line is left
    // out; if troops brought the loss to 450, it is added.
    if (RoundToInt(fight.Field().stats.zarnHeroDamage) != result.damage) {
        note += "\nSố đếm trong trận chỉ tính đòn của nhân vật.";
    }
    if (troops > 0) {
        note += fmt::format("\nQuân đã dùng: {}.", troops);
    }
    return note + fmt::format("\nKhi boss ngã, mỗi người góp sức nhận {} Bạc.", boss.silver);
}

void TellResult(Realm& realm, AccountId player, const BossTry& result, const Fight& fight) {
    const Hero hero = LoadHero(realm, player);
    ZarnBattleResult told = ResultOf(hero, GuildBossRulesOf(realm).camp, fight.Field());
    // Any harm done counts as a victory, even while the boss still stands.
    told.victory = result.damage > 0;
    told.note = NoteOn(result, fight);
    const Town town = LoadTown(realm, player);
    for (const std::string& key : result.items) {
        told.items.push_back(ItemView(hero, town, hero.Make(key)));
    }
    // The first item is repeated in the single field, and front() needs a list that is not empty.
    if (!told.items.empty()) {
        told.item = told.items.front();
    }
    realm.peers.Push(player, MakeMessage(RequestsID::PVERESULT, told));
}

/// A clan that the player has left meanwhile gets nothing of it.
void Settle(Realm& realm, const Outcome& outcome, ClanId clan) {
    const Fight& fight = outcome.fight;
    const std::optional<Membership> membership = MembershipOf(realm, outcome.attacker);
    // The clan is the one the fight was offered for. If it no longer matches, StrikeBoss is not
    // called and no result is pushed.
    if (membership && membership->clan == clan) {
        TellResult(realm, outcome.attacker,
                   StrikeBoss(realm, clan, outcome.attacker, DamageToBoss(fight.Field())), fight);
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
    // value() throws for a player without a clan, so WhyNoBoss must have passed before this is
    // called.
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
    // Requests for this stage reach Open only through this entry.
    realm.State<SpecialStages>().openers[GBOSS_STAGE] = Open;
}

}  // namespace Orvessa::Keepwright::Server
