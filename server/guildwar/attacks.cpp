/*
 * Lets a player look at an enemy base in his clan's guild war and attack it. OfferAttack sends the
 * base and registers an Encounter under the same match id; when that fight is settled,
 * SettleAttack assesses it, records the hit and reports the result. No war is held between these
 * steps: each one loads it again for the player, and the attack carries only the war's id. The two
 * WhyNo functions give a refusal as text, and an empty string means that the player may go on.
 */
#include "server/guildwar/attacks.hpp"

#include <fmt/format.h>

#include "net/wire/battle.hpp"
#include "server/accounts/passwords.hpp"
#include "server/frame/wording.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/view.hpp"
#include "server/guildwar/wars.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Empty both for a player without a clan and for a clan without a war, so callers treat the two
// alike.
std::optional<GuildWar> WarOfPlayer(Realm& realm, AccountId player) {
    const std::optional<Membership> membership = MembershipOf(realm, player);
    return membership ? GuildWarOf(realm, membership->clan) : std::nullopt;
}

// An empty result also promises that the war holds a value. Both callers dereference it on the
// strength of that.
std::string WhyNoEnemy(const std::optional<GuildWar>& war, AccountId base) {
    if (!war) {
        return "Bang chưa vào trận nào.";
    }
    return war->them.PostOf(base) == nullptr ? "Đây không phải nhà địch." : "";
}

/// The base comes as the answer to a search, which costs nothing.
void Show(Request& request, const Data::OpponentData& opponent, const std::string& matchId) {
    constexpr int kCharged = 0;
    request.Send(MakeMessage(RequestsID::BATTLEFIND, opponent.id, opponent, FindStatus::Found,
                             kCharged, matchId));
}

/// It counts if the war has not been concluded meanwhile.
void SettleAttack(Realm& realm, Outcome& outcome, std::int64_t warId) {
    const std::optional<GuildWar> war = WarOfPlayer(realm, outcome.attacker);
    // The post points into the war loaded above and lives only as long as that local. It is null
    // when the war is gone, when the clan is in another one by now, or when the player has no post
    // in it. Then nothing is recorded, and the message set below stands.
    const GuildPost* post = war && war->id == warId ? war->us.PostOf(outcome.attacker) : nullptr;
    std::string message = "Trận đã kết thúc, lượt đánh này không tính.";
    if (post != nullptr) {
        GuildHit hit = Assess(realm, outcome.fight.Field());
        hit.attacker = outcome.attacker;
        hit.defender = outcome.defender;
        // Has to be read before RecordHit, since the silver paid is found as the difference
        // between two balances.
        const std::int64_t silver = BalanceOf(realm, outcome.attacker, Currency::bac);
        const bool isAttack = !outcome.HasOnlyLooked();
        if (isAttack) {
            RecordHit(realm, *war, hit);
        }
        // The milestones that this attack has reached.
        const std::int64_t paid = BalanceOf(realm, outcome.attacker, Currency::bac) - silver;
        if (hit.merit > 0) {
            outcome.rewards.push_back(fmt::format("Chiến Công {}", hit.merit));
        }
        const int orders = GuildWarRulesOf(realm).orders;
        // The post was loaded before this hit was recorded, so the order just spent is missing
        // from its count and isAttack takes it off. With 2 orders and none used before, an attack
        // leaves 2 - 0 - 1 = 1, while a mere look leaves 2.
        const std::string ordersLeft =
            fmt::format("Quân Lệnh còn {}/{}", orders - post->ordersUsed - isAttack, orders);
        if (isAttack) {
            outcome.costs.push_back(ordersLeft);
        }
        message = fmt::format("CHIẾN CÔNG {} · phá {}%{}\n{}", hit.merit, hit.percentage,
                              hit.tookHall ? " · hạ Nhà Chính" : "", ordersLeft);
        if (paid > 0) {
            message += fmt::format(" · +{} Bạc", Written(paid));
        }
    }
    // The rewards and costs are in the outcome by now. Only the message is dropped for a player
    // who left the fight.
    if (outcome.wasLeft) {
        return;
    }
    ZarnGwarState state = GuildWarView(realm, outcome.attacker);
    state.ok = post != nullptr;
    state.message = message;
    realm.peers.Push(outcome.attacker,
                     MakeMessage(RequestsID::GUILDWAR, GuildWarOperation::Result, state));
}

}  // namespace

std::string WhyNoScouting(Realm& realm, AccountId player, AccountId base) {
    const std::optional<GuildWar> war = WarOfPlayer(realm, player);
    if (std::string reason = WhyNoEnemy(war, base); !reason.empty()) {
        return reason;
    }
    // Only the gathering stage hides the enemy; bases can still be viewed once the war is over.
    return war->stage == WarStage::Gathering ? "Đang Tập Kết: chưa xem được nhà địch." : "";
}

std::string WhyNoAttack(Realm& realm, AccountId player, AccountId base) {
    const std::optional<GuildWar> war = WarOfPlayer(realm, player);
    if (std::string reason = WhyNoEnemy(war, base); !reason.empty()) {
        return reason;
    }
    if (war->stage != WarStage::Combat) {
        return war->stage == WarStage::Over ? "Trận đã kết thúc."
                                            : "Chưa đến lúc Giao Chiến: chưa đánh được.";
    }
    // A clan can be at war without this member being in its lineup.
    const GuildPost* post = war->us.PostOf(player);
    if (post == nullptr) {
        return "Bạn không trong đội ra trận.";
    }
    return post->ordersUsed >= GuildWarRulesOf(realm).orders ? "Bạn đã dùng hết Quân Lệnh." : "";
}

Data::OpponentData BaseFor(Realm& realm, AccountId base) {
    Data::OpponentData opponent = OpponentFor(realm, base, Data::BattleType::normal);
    for (Data::Building& building : opponent.buildings.value()) {
        building.goldStorage = building.elixirStorage = building.darkStorage = 0;
    }
    return opponent;
}

Encounter AttackOn(Realm& realm, AccountId attacker, const Data::OpponentData& base) {
    // Only the id is captured, so that SettleAttack can compare it with the war the player is in
    // by then. value() throws when he has no war, so WhyNoAttack has to be asked first.
    const auto settle = [war = WarOfPlayer(realm, attacker).value().id](
                            Realm& now, Outcome& outcome) { SettleAttack(now, outcome, war); };
    return {
        .defender = base.id,
        .buildings = base.buildings.value(),
        .elementProfile = base.zarnElemProfile,
        .matchId = NewToken(),
        .isForGuild = true,
        .whyNot = [attacker, id = base.id](Realm& now) { return WhyNoAttack(now, attacker, id); },
        .settle = settle};
}

void ShowBase(Request& request, AccountId base) {
    Show(request, BaseFor(request.realm, base), "");
}

void OfferAttack(Request& request, AccountId base) {
    const Data::OpponentData opponent = BaseFor(request.realm, base);
    Encounter attack = AttackOn(request.realm, request.account, opponent);
    // Must come before the attack is moved away, because it reads the match id from it.
    Show(request, opponent, attack.matchId);
    OfferBattle(request.realm, request.account, std::move(attack));
}

}  // namespace Orvessa::Keepwright::Server
