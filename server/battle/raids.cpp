/*
 * Runs raids on other towns, from the request to the settled loot. A search, which costs gold, or
 * a revenge, which is free, checks that the town is open and offers the battle as an `Encounter`.
 * Its `whyNot` repeats the check later, and its `settle` moves goods, trophies and shields. Both
 * kinds start from `RaidOn` and wrap its callbacks to add their own bookkeeping. Settling follows
 * a fixed order: trophies, the defender's losses, the attacker's gains, the report, and last the
 * split of the loot into taken and missed.
 */
#include "server/battle/raids.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/verbatim.hpp"
#include "data/economy.hpp"
#include "net/wire/battle.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/passwords.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/encounter.hpp"
#include "server/battle/reports.hpp"
#include "server/battle/searches.hpp"
#include "server/clan/clans.hpp"
#include "server/town/economy.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Why the attacker may not raid the town now, as a sentence about its owner; nothing when it is
/// open to him.
std::optional<std::string_view> ProtectionOf(Realm& realm, AccountId attacker, AccountId defender) {
    // The first obstacle found gives the answer. Each text lacks its subject, because `WhyNoRaid`
    // puts the owner's name in front. A missing town and a banned owner get the same words.
    const auto town = realm.db.FirstRow(R"(SELECT banned, shield_end FROM towns
                                           JOIN accounts ON id = account WHERE id = ?)",
                                        defender);
    if (!town || town->Bool("banned")) {
        return "không còn thành nào để đánh.";
    }
    if (AreClanMates(realm, attacker, defender)) {
        return "nay là người cùng bang, nên không đánh được.";
    }
    if (town->Time("shield_end") > realm.clock.Now()) {
        return "đang có khiên bảo hộ. Hãy thử lại khi khiên hết.";
    }
    if (realm.peers.IsOnline(defender)) {
        return "đang ở trong thành. Hãy thử lại khi họ vắng nhà.";
    }
    // Several raiders may fight a computer's town at once, since `RobDefender` takes nothing from
    // it.
    if (!IsBot(realm, defender) && IsBeingRaided(realm, defender)) {
        return "đang bị người khác đánh. Hãy thử lại sau ít phút.";
    }
    return std::nullopt;
}

/// Mostly of the same hall level, and now and then one or two off.
std::optional<AccountId> PickOpponent(Realm& realm, AccountId attacker, int hallLevel,
                                      AccountId excluded) {
    constexpr int kMostCandidates = 300;  // more than can be online or of one clan
    // The score is 100 for each hall level of difference plus a random 0 to 299. An equal town
    // scores 0 to 299, one level off 100 to 399, and three levels off 300 to 599, which puts it
    // behind every equal one. The remainder is taken inside `abs`, as SQLite fails on `abs` of the
    // smallest integer.
    const std::vector<Row> candidates =
        realm.db.Rows(R"(
        SELECT account FROM towns WHERE account NOT IN (?, ?) AND shield_end <= ?
        ORDER BY abs(hall_level - ?) * 100 + abs(random() % 300) LIMIT ?)",
                      attacker, excluded, realm.clock.Now(), hallLevel, kMostCandidates);
    for (const Row& candidate : candidates) {
        // The query knows of shields but not of bans, clans, presence or running raids, so the
        // candidates are checked in order until one passes.
        if (IsOpenToRaid(realm, attacker, candidate.Long("account"))) {
            return candidate.Long("account");
        }
    }
    return std::nullopt;
}

void ChangeTrophies(Town& town, int change) {
    // Trophies stop at 0, so the real change can be smaller than the one asked for.
    town.trophies = std::max(0, town.trophies + change);
}

/// In full for a town that has lost a star, and else by the share of its goods that is gone.
double ShieldMinutesAfter(const Battle& sim) {
    double lootable = 0.0;
    double looted = 0.0;
    for (const Battle::Building& placed : sim._buildings) {
        lootable += placed.lootGoldStorage + placed.lootElixirStorage + placed.lootDarkStorage;
        looted += placed.lootedGold + placed.lootedElixir + placed.lootedDark;
    }
    // Without a star, 2000 looted of 8000 give a quarter of the full time. The lower bound of 1
    // avoids a division by zero in a town with nothing to loot.
    const double share = sim.stars() > 0 ? 1.0 : looted / std::max(lootable, 1.0);
    return Data::shieldMinutesAmountToBattleLost * share;
}

/// Gives the loot. A computer's town is as rich for the next raider.
Goods RobDefender(Realm& realm, Outcome& outcome) {
    const Battle& sim = outcome.fight.Field();
    // Returns before any edit, so a computer's town also keeps its trophies and gets no shield.
    if (IsBot(realm, outcome.defender)) {
        return outcome.fight.Looted();
    }
    Goods loot;
    EditTown(realm, outcome.defender, [&](Town& town) {
        for (const Battle::Building& placed : sim._buildings) {
            // The loot is the sum of what `Plunder` returns for each building, and this sum is
            // what the attacker is then granted.
            loot = loot + Plunder(town, placed.building.databaseID,
                                  {.gold = placed.lootedGold,
                                   .elixir = placed.lootedElixir,
                                   .dark = placed.lootedDark});
        }
        const int before = town.trophies;
        ChangeTrophies(town, -outcome.trophies);
        // Records the real change: with 5 trophies and a raider who wins 9, the town falls to 0
        // and the report says -5. After a failed raid the sign turns, and the defender gains.
        outcome.defenderTrophies = town.trophies - before;
        // The later end counts, so a raid cannot shorten a shield that already runs longer.
        town.shieldEnd =
            std::max(town.shieldEnd, town.time.AddSeconds(ShieldMinutesAfter(sim) * 60.0));
    });
    return loot;
}

void SettleRaid(Realm& realm, Outcome& outcome, Data::BattleTrophies stakes) {
    // Whoever only looked at the town loses no trophies or shield, and no report is filed.
    if (outcome.HasOnlyLooked()) {
        return;
    }
    const int stars = outcome.fight.Field().stars();
    // Any win earns what was shown before the battle. Nobody loses more than he has, or the town
    // would win trophies that nobody lost.
    outcome.trophies = stars > 0
                           ? stakes.won
                           : std::max(-stakes.lost, -LoadTown(realm, outcome.attacker).trophies);
    // Needs `outcome.trophies` from the step above, because the defender's change is its opposite.
    outcome.loot = RobDefender(realm, outcome);
    Goods taken;
    EditTown(realm, outcome.attacker, [&](Town& town) {
        taken = town.Grant(outcome.loot);
        town.GrantXp(stars * BattleRulesOf(realm).xpPerStar);
        // Raiding ends the attacker's own shield at once; one that has already run out keeps its
        // earlier end.
        town.shieldEnd = std::min(town.shieldEnd, town.time);
        ChangeTrophies(town, outcome.trophies);
    });
    // Filed while `loot` is still the full amount, so the report shows what the town lost and not
    // what fitted into the attacker's stores.
    FileReport(realm, outcome);
    // Must come before `loot` is overwritten, or nothing would ever count as missed.
    outcome.missed = outcome.loot - taken;
    outcome.loot = taken;
}

void ShowOpponent(Request& request, const Data::OpponentData& opponent, Encounter raid,
                  int charged) {
    // Sent before the offer, because `raid` is moved away there and its `matchId` is needed here.
    request.Send(MakeMessage(RequestsID::BATTLEFIND, opponent.id, opponent, FindStatus::Found,
                             charged, raid.matchId));
    OfferBattle(request.realm, request.account, std::move(raid));
}

/// "Lý Thường đang có khiên bảo hộ. Hãy thử lại khi khiên hết." Empty when the town is open to the
/// attacker.
std::string WhyNoRaid(Realm& realm, AccountId attacker, AccountId defender) {
    const auto protection = ProtectionOf(realm, attacker, defender);
    return protection ? fmt::format("{} {}", Verbatim(NameOf(realm, defender)), *protection) : "";
}

/// A raid that was paid for: until it is settled, its price can come back.
Encounter PaidRaidOn(Realm& realm, AccountId attacker, const Data::OpponentData& opponent) {
    Encounter raid = RaidOn(realm, attacker, opponent);
    raid.whyNot = [attacker, defender = opponent.id](Realm& now) -> std::string {
        // The message says that the gold has already gone back, so this branch returns without
        // another refund.
        if (!BeginPaidRaid(now, attacker)) {
            return "Bạn đã đăng nhập ở máy khác, nên Vàng tìm trận đã được trả lại. Hãy tìm lại.";
        }
        const std::string reason = WhyNoRaid(now, attacker, defender);
        // Refunds just when the town has closed in the meantime, and adds the words about it to
        // the reason.
        return reason.empty() ? "" : fmt::format("{} {}", reason, RefundSearch(now, attacker));
    };
    raid.settle = [settleRaid = raid.settle](Realm& settled, Outcome& outcome) {
        settleRaid(settled, outcome);
        // Comes after the settling and also when the attacker only looked, so from then on the
        // search no longer counts as open.
        ForgetSearch(settled, outcome.attacker);
    };
    return raid;
}

void HandleFind(Request& request) {
    constexpr AccountId kNobody = 0;
    Realm& realm = request.realm;
    const AccountId excluded = request.packet.ReadLong();
    SettleLeftBattle(realm, request.account);  // It may be the raid of the last search.
    const int hallLevel = LoadTown(realm, request.account).HallLevel();
    const int cost = Data::GetBattleSearchCost(hallLevel);

    std::optional<AccountId> defender = TakeBackLostSearch(request);
    // An opponent from a lost search is shown again if he is still open to a raid. A new one is
    // picked otherwise, and only that pick heeds `excluded`.
    if (!defender || !IsOpenToRaid(realm, request.account, *defender)) {
        defender = PickOpponent(realm, request.account, hallLevel, excluded);
    }
    if (!defender) {
        return request.Answer(kNobody, FindStatus::Nobody, 0, "");
    }
    // Paid after an opponent is found, so that a search without result costs nothing.
    if (!SpendGoods(realm, request.account, {.gold = cost})) {
        return request.Answer(kNobody, FindStatus::NoGold, 0, "");
    }
    const Data::OpponentData opponent = OpponentFor(realm, *defender, Data::BattleType::normal);
    // The callbacks of `PaidRaidOn` know the attacker but not the price, so the search is noted
    // before the battle is offered.
    NoteSearch(request, *defender, cost);
    ShowOpponent(request, opponent, PaidRaidOn(realm, request.account, opponent), cost);
    Log::Info("TIM TRAN: account {} is shown {} for {} gold", request.account, *defender, cost);
}

/// The raider's town comes as the answer to a search, which costs nothing.
void HandleRevenge(Request& request) {
    Realm& realm = request.realm;
    request.packet.ReadInt();  // The operation: there is only one.
    const std::int64_t report = request.packet.ReadLong();

    SettleLeftBattle(realm, request.account);  // It may be this very revenge.
    const std::optional<AccountId> raider = RaiderToAvenge(realm, request.account, report);
    if (!raider) {
        return request.Answer(0, "Trận này không còn phục thù được.");
    }
    // Refuses at once what `whyNot` would refuse later, before the town is shown.
    if (const std::string why = WhyNoRaid(realm, request.account, *raider); !why.empty()) {
        return request.Answer(0, why);
    }
    const Data::OpponentData opponent = OpponentFor(realm, *raider, Data::BattleType::normal);
    Encounter raid = RaidOn(realm, request.account, opponent);
    // Holds a copy of the first `settle`, which is then replaced by this one. Merely looking does
    // not use up the revenge.
    raid.settle = [report, settleRaid = raid.settle](Realm& settled, Outcome& outcome) {
        settleRaid(settled, outcome);
        if (!outcome.HasOnlyLooked()) {
            MarkAvenged(settled, report);
        }
    };
    ShowOpponent(request, opponent, std::move(raid), 0);
    request.Answer(1, "Đã tìm thấy căn cứ kẻ cướp!");
}

void HandleScout(Request& request) {
    const AccountId target = request.packet.ReadLong();
    const auto type = static_cast<Data::BattleType>(request.packet.ReadInt());
    // The cast accepts any number the client sends, so types other than these two are turned away
    // here.
    const bool isKnownType = type == Data::BattleType::normal || type == Data::BattleType::war;
    if (!isKnownType || !FindAccount(request.realm, target)) {
        return request.Answer(0);
    }
    Data::Player player = LoadPlayerForOthers(request.realm, target);
    if (type == Data::BattleType::war) {
        // Changes the loaded copy alone, so the answer shows the war layout.
        TakeWarLayout(player.buildings);
    }
    request.Answer(1, type, player);
}

}  // namespace

bool IsOpenToRaid(Realm& realm, AccountId attacker, AccountId defender) {
    return !ProtectionOf(realm, attacker, defender);
}

Encounter RaidOn(Realm& realm, AccountId attacker, const Data::OpponentData& opponent) {
    // The stakes are fixed from both towns' trophies now and copied into `settle`, so the battle
    // pays what was shown even if the trophies change before it ends. `opponent` must come with
    // its `data` and `buildings`.
    const Data::BattleTrophies stakes =
        Data::GetBattleTrophies(LoadTown(realm, attacker).trophies, opponent.data->trophies);
    return {
        .defender = opponent.id,
        .buildings = opponent.buildings.value(),
        .elementProfile = opponent.zarnElemProfile,
        .matchId = NewToken(),
        .winTrophies = stakes.won,
        .loseTrophies = stakes.lost,
        .whyNot = [attacker, id = opponent.id](Realm& now) { return WhyNoRaid(now, attacker, id); },
        .settle = [stakes](Realm& now, Outcome& outcome) { SettleRaid(now, outcome, stakes); }};
}

void RouteRaidRequests(Router& router) {
    router.On(RequestsID::BATTLEFIND, HandleFind);
    router.On(RequestsID::REVENGE, HandleRevenge);
    router.On(RequestsID::SCOUT, HandleScout);
}

}  // namespace Orvessa::Keepwright::Server
