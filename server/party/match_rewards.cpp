/*
 * Pays the players of a finished match and tells them what they got. Each player's team and the
 * winner select a reward and its wording, the day's count in rewarded_matches is raised, and the
 * hero takes what he can hold. Past the daily limit a notice is sent instead and nothing is
 * written. The table has to be in the schema before a match is paid.
 */
#include "server/party/match_rewards.hpp"

#include "server/accounts/account.hpp"
#include "server/hero/daily.hpp"
#include "server/party/messages.hpp"
#include "server/party/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Refers to a reward inside the PartyRules it was made from, so it must not outlive them.
struct Outcome {
    const Reward& reward;
    std::string_view text;
};

Outcome OutcomeFor(const PartyRules& rules, std::optional<int> winner, int team) {
    if (!winner) {
        return {rules.draw, "Thưởng trận hòa"};
    }
    return *winner == team ? Outcome{rules.win, "Thưởng trận thắng"}
                           : Outcome{rules.loss, "Thưởng trận thua"};
}

// A row from an earlier day does not match and reads as 0, so no reset at midnight is needed.
int RewardedToday(Realm& realm, AccountId account) {
    const auto row =
        realm.db.FirstRow("SELECT matches FROM rewarded_matches WHERE account = ? AND day = ?",
                          account, Today(realm));
    return row ? row->Int("matches") : 0;
}

void RewardPlayer(Realm& realm, AccountId account, const Outcome& outcome) {
    const int most = PartyRulesOf(realm).rewardedMatches;
    // Counts this match too: with a limit of 5, the fifth match gives 5 and is paid, the sixth
    // gives 6 and is not.
    const int rewarded = RewardedToday(realm, account) + 1;
    if (rewarded > most) {
        SendNotice(realm, account, "Hôm nay bạn đã nhận đủ thưởng Thủ Ải.");
        return;
    }
    // Replaces that of an earlier day.
    realm.db.Run("INSERT OR REPLACE INTO rewarded_matches VALUES (?, ?, ?)", account, Today(realm),
                 rewarded);
    Goods taken;
    EditHero(realm, account, [&](Hero& hero) { taken = GrantReward(hero, outcome.reward); });
    // The player reads what was taken, not what was offered.
    Reward got = outcome.reward;
    got.goods = taken;
    realm.peers.Push(
        account,
        PartyMessage(PartyAnswer::REWARD,
                     MatchReward{.rewardN = rewarded,
                                 .rewardCap = most,
                                 .text = fmt::format("{}: {}", outcome.text, TextOf(got))}));
    // The remainder that found no room; nothing is said when it is empty.
    if (const Reward lost{.goods = outcome.reward.goods - taken}; lost.goods != Goods()) {
        SendNotice(realm, account, fmt::format("KHO ĐẦY\nKhông còn chỗ cho {}", TextOf(lost)));
    }
}

}  // namespace

void AddMatchRewardSchema(Realm& realm) {
    realm.schema.Add("party", {R"(CREATE TABLE rewarded_matches (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        day TEXT NOT NULL,
        matches INTEGER NOT NULL
    ))"});
}

void RewardMatch(Realm& realm, const MatchResult& result) {
    for (const auto& [account, team] : result.players) {
        // The account may have been deleted while the match ran.
        if (FindAccount(realm, account)) {
            RewardPlayer(realm, account, OutcomeFor(PartyRulesOf(realm), result.winner, team));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
