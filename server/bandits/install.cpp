/*
 * Answers a client's bandit requests: a look at the raids, a fight with the waiting gang, or a
 * raid at once for a tester. Each request builds its own BanditRaids, which brings the stored
 * record up to the clock before anything is decided. A fight passes through a check, the battle,
 * the reward and the closing of the raid, in that order, and the reward is written into the
 * battle's own result before that is sent.
 */
#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/bandits/defence.hpp"
#include "server/battle/testers.hpp"
#include "server/frame/request.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/rewards.hpp"
#include "server/ledger/purse.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void GiveGear(Hero& hero, const Town& town, ZarnBanditResult& result) {
    const std::vector<Drop>& gear = BanditRulesOf(hero.realm).gear;
    // A hall beyond the end of the list takes its last entry: with 5 entries, level 7 reads index
    // 4.
    const Drop& drop = gear.at(Clamp(town.HallLevel(), 1, Count(gear)) - 1);
    // Without a sect, no gear fits.
    const auto key = hero.HasSect() ? RollDrop(hero, drop) : std::nullopt;
    if (key) {
        const Receipt receipt = hero.Give(*key);
        result.item = ItemView(hero, town, receipt);
        result.itemPending = receipt.waits;
    }
}

void GiveStone(Hero& hero, const Town& town, ZarnBanditResult& result) {
    const BanditRules& rules = BanditRulesOf(hero.realm);
    if (LuckOf(hero.realm).Chance(rules.washStoneChance)) {
        result.stoneTier = WholeAt(rules.washStone, town.HallLevel());
        const Receipt stone = hero.Give(fmt::format("{}{}", kWashStonePrefix, result.stoneTier));
        // Keeps a flag that the gear has set. GiveGear assigns it outright, so it has to run
        // before this.
        result.itemPending = result.itemPending || stone.waits;
    }
}

void RewardVictory(Realm& realm, AccountId winner, ZarnBanditResult& result) {
    const Town town = LoadTown(realm, winner);
    // Multiplies before it divides, as 50 / 100 in whole numbers is 0: 155 silver at 50 percent
    // gives 77.
    result.silver = WholeAt(BanditRulesOf(realm).silver, town.HallLevel()) * result.powerPct / 100;
    Give(realm, winner, {Currency::bac, result.silver}, Cause::play);
    EditHero(realm, winner, [&](Hero& hero) {
        GiveGear(hero, town, result);
        GiveStone(hero, town, result);
    });
}

/// Empty when the raid may be fought so.
std::string WhyRefused(const BanditRaids& raids, std::string_view uid, int tactic) {
    // End clears the raid, so a fight that is sent twice finds no match here and is paid once.
    if (!raids.Current() || raids.Current()->uid != uid) {
        return "Đợt Sơn Tặc này đã qua.";
    }
    // The number comes straight from the client, and AnswerFight casts it to the enum only after
    // this check.
    const bool isKnown = tactic == static_cast<int>(BanditTactic::Intercept) ||
                         tactic == static_cast<int>(BanditTactic::HoldHall);
    return isKnown ? "" : "Thế trận không hợp lệ.";
}

constexpr int kNoReport = 0;

void AnswerFight(Request& request, BanditRaids& raids, std::string_view uid, int tactic) {
    if (const std::string reason = WhyRefused(raids, uid, tactic); !reason.empty()) {
        request.Answer(BanditOperation::Fight, raids.Status(),
                       ZarnBanditResult{.uid = std::string(uid), .message = reason}, kNoReport);
        return;
    }
    Defence defence = DefendVillage(request.realm, request.account, *raids.Current(),
                                    static_cast<BanditTactic>(tactic));
    if (defence.result.victory) {
        RewardVictory(request.realm, request.account, defence.result);
    }
    // Has to follow the battle, which reads the raid that this clears, and precede Status, which
    // then shows the raid as over.
    raids.End(defence.result);
    request.Answer(BanditOperation::Fight, raids.Status(), defence.result, defence.report);
}

/// A client names the last raid whose result has come, after the rest of its look. Older ones name
/// none, and look only for raids.
std::optional<ZarnBanditResult> LostResult(Request& request, BanditRaids& raids) {
    return request.packet.UnreadLength() > 0 ? raids.ResultAfter(request.packet.ReadString())
                                             : std::nullopt;
}

void AnswerBandits(Request& request) {
    const int operation = request.packet.ReadInt();
    const std::string uid = request.packet.ReadString();
    const int tactic = request.packet.ReadInt();
    BanditRaids raids(request.realm, request.account);
    if (operation == static_cast<int>(BanditOperation::Fight)) {
        return AnswerFight(request, raids, uid, tactic);
    }
    // From anyone else, this operation falls through to the plain look below.
    if (operation == static_cast<int>(BanditOperation::RaidNow) &&
        IsTester(request.realm, request.account)) {
        raids.Begin();
    } else if (const auto result = LostResult(request, raids)) {
        return request.Answer(BanditOperation::Fight, raids.Status(), *result, kNoReport);
    }
    request.Answer(operation, raids.Status());
}

}  // namespace

void InstallBandits(Realm& realm) {
    BanditRaids::AddSchema(realm);
    realm.router.On(RequestsID::BANDIT, AnswerBandits);
}

}  // namespace Orvessa::Keepwright::Server
