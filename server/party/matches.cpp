/*
 * Runs the 3v3 queue and pays for its matches. Each pass of SearchMatches first drops players who
 * have been away too long, then acts by the time of day: it ends searches, holds them at the
 * starting line, or pairs ready parties and begins matches until no pairing is left. A party
 * counts as searching while its searchesSince is set, and beginning a match clears it. When a
 * match ends, RewardMatch pays those who stayed, up to a daily limit kept in rewarded_matches, and
 * leaves word for those who had left.
 */
#include "server/party/matches.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/rooms/party.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/state.hpp"
#include "server/party/messages.hpp"
#include "server/party/parties.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rooms.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

bool CanPlay(Realm& realm, AccountId account) {
    return realm.peers.IsOnline(account) && !IsBusy(realm, account);
}

void SeeOffTheAway(Realm& realm) {
    // AwayFor gives a list of its own, so parties may change or vanish while the loop runs.
    const double patience = PartyRulesOf(realm).keptAwaySeconds;
    for (const AccountId away : realm.State<Parties>().AwayFor(realm, patience)) {
        LeaveAndTell(realm, away);
    }
}

/// Those who can begin now, longest waiting first.
std::vector<Seeker> SeekersIn(Realm& realm) {
    // Pointers into the list of parties hold because nothing is added or removed until the seekers
    // are built.
    std::vector<const Party*> ready;
    for (const Party& party : realm.State<Parties>().All()) {
        const auto canPlay = [&](AccountId member) { return CanPlay(realm, member); };
        // One member who is offline or busy holds back the whole party. It keeps its
        // searchesSince, and with it its place in the order.
        if (party.searchesSince && std::ranges::all_of(party.members, canPlay)) {
            ready.push_back(&party);
        }
    }
    // Being stable, the sort leaves parties with the same start in the order in which they were
    // founded.
    std::ranges::stable_sort(ready, {}, [](const Party* party) { return *party->searchesSince; });

    // The configured wait is scaled by the pace: 30 seconds at a pace of 0.5 make a party
    // impatient after 15.
    const double patience = PartyRulesOf(realm).botAfterSeconds * PaceOf(realm);
    std::vector<Seeker> seekers;
    for (const Party* party : ready) {
        const double waited = (realm.clock.Now() - *party->searchesSince).TotalSeconds();
        seekers.push_back(
            {.party = party->id, .size = Count(party->members), .isImpatient = waited >= patience});
    }
    return seekers;
}

// The ids must come from a pairing of the present parties, since each is looked up and used
// without a check for null.
void Begin(Realm& realm, const Pairing& pairing) {
    Parties& parties = realm.State<Parties>();
    RoomTeams teams;
    for (int team = 0; team < 2; ++team) {
        for (const int id : pairing.at(team)) {
            Party& party = *parties.Find(id);
            // Takes the party out of the next round of seekers; otherwise the loop in
            // SearchMatches would pair it again.
            party.searchesSince.reset();
            for (const AccountId member : party.members) {
                teams[member] = team;
            }
        }
    }
    // All members of both teams go into one arrangement, and its key is what lets each of them
    // find the same room.
    const std::string key =
        realm.State<ArrangedMatches>().Arrange(realm, GameModes::kPassDefence.key, teams);
    for (const auto& [account, team] : teams) {
        SendMatchFound(realm, account, key);
    }
}

/// Parties that register wait for the hour, and do not count as searching yet.
void HoldRegistered(Realm& realm) {
    for (Party& party : realm.State<Parties>().All()) {
        if (party.searchesSince) {
            // Moved forward on each pass, so time spent registered does not count towards
            // impatience: the wait for bots starts with the last pass before opening.
            party.searchesSince = realm.clock.Now();
        }
    }
}

void TurnAway(Realm& realm) {
    for (Party& party : realm.State<Parties>().All()) {
        if (party.searchesSince) {
            // Cleared before the status goes out, since the status is worked out from this field.
            // It also means that the next pass finds no search and does not repeat the notice. The
            // party itself stays together.
            party.searchesSince.reset();
            SendPartyStatus(realm, party);
            for (const AccountId member : party.members) {
                SendNotice(realm, member, "Thủ Ải đã đóng. Hẹn bạn lần sau!");
            }
        }
    }
}

// The reward is a reference into the PartyRules, so this lives no longer than they do. The text
// introduces the reward, while the word names the result by itself.
struct Outcome {
    const Reward& reward;
    std::string_view text;
    std::string_view word;
};

Outcome OutcomeFor(const PartyRules& rules, std::optional<int> winner, int team) {
    if (!winner) {
        return {rules.draw, "Thưởng trận hòa", "HÒA"};
    }
    return *winner == team ? Outcome{rules.win, "Thưởng trận thắng", "THẮNG TRẬN"}
                           : Outcome{rules.loss, "Thưởng trận thua", "THUA TRẬN"};
}

/// `told` is how the match ended, in lines.
void RewardPlayer(Realm& realm, AccountId account, const Outcome& outcome, std::string_view told) {
    const int most = PartyRulesOf(realm).rewardedMatches;
    const int rewarded = RewardedToday(realm, account) + 1;
    // The count includes this match, so the one that reaches the limit is still paid. Beyond it
    // nothing is written, and the player still learns how the match ended.
    if (rewarded > most) {
        constexpr std::string_view kEnough = "Hôm nay bạn đã nhận đủ thưởng Thủ Ải.";
        return TellOutcome(realm, account, fmt::format("{}\nKhông có thưởng. {}", told, kEnough),
                           fmt::format("THỦ ẢI: {}, không có thưởng. {}", outcome.word, kEnough));
    }
    // Replaces that of an earlier day.
    realm.db.Run("INSERT OR REPLACE INTO rewarded_matches VALUES (?, ?, ?)", account, Today(realm),
                 rewarded);
    Reward got;
    Goods taken;
    EditHero(realm, account, [&](Hero& hero) {
        // Worked out before the grant, while the hero is still as he was when the match ended.
        got = CountingFor(hero, outcome.reward);
        taken = GrantReward(hero, outcome.reward);
    });
    // Needs both the full reward and the part that was taken, so it is made before the next line
    // overwrites the goods in got.
    const std::string paid = TextOf(got, taken);
    got.goods = taken;
    const std::string text = fmt::format("{}: {}", outcome.text, TextOf(got));
    realm.peers.Push(
        account, PartyMessage(PartyAnswer::REWARD,
                              MatchReward{.rewardN = rewarded, .rewardCap = most, .text = text}));
    // That line passes. This stays until the player has read who won.
    TellOutcome(realm, account, fmt::format("{} · NHẬN {}", told, paid),
                fmt::format("THỦ ẢI · {}: {}", outcome.text, paid));
}

}  // namespace

// Fills both teams greedily in the given order. With teams of 3 and parties of 2, 3 and 1, the
// first goes to team 0, the second to team 1, and the last to team 0 again, which makes 3 against
// 3. With 2, 2 and 2 the third fits nowhere and is passed over, so the teams stay at 2 against 2
// and begin only if one of the placed parties is impatient.
std::optional<Pairing> PairTeams(std::span<const Seeker> seekers) {
    Pairing pairing;
    std::array<int, 2> sizes{};
    bool isImpatient = false;
    for (const Seeker& seeker : seekers) {
        // The smaller team, or team 0 when they are equal. A party too big for the smaller team
        // would not fit the larger one either, so one try is enough.
        const int team = sizes[1] < sizes[0] ? 1 : 0;
        if (sizes.at(team) + seeker.size <= kPartySize) {
            pairing.at(team).push_back(seeker.party);
            sizes.at(team) += seeker.size;
            // Only parties that got a place count: one that was passed over cannot start a match
            // that it would not be in.
            isImpatient = isImpatient || seeker.isImpatient;
        }
    }
    // Without seekers both sizes are 0 and nobody is impatient, so there is no pairing. One
    // impatient party alone is enough for one, and the other team then has no parties.
    const bool isFull = sizes[0] + sizes[1] == 2 * kPartySize;
    return isFull || isImpatient ? std::optional(pairing) : std::nullopt;
}

void SearchMatches(Realm& realm) {
    // Comes first because a missing member keeps his party from being ready. Once he is out, the
    // rest can be paired in this same pass, as their search goes on.
    SeeOffTheAway(realm);
    switch (PartyRulesOf(realm).WindowAt(realm.clock.Now())) {
        case PartyStatus::CLOSED:
            TurnAway(realm);
            break;
        case PartyStatus::REGISTERING:
            HoldRegistered(realm);
            break;
        case PartyStatus::PLAYING:
            // The seekers are gathered anew each time, since Begin has just ended the search of
            // those it placed. Each pairing holds at least one party, so the loop runs out.
            while (const std::optional<Pairing> pairing = PairTeams(SeekersIn(realm))) {
                Begin(realm, *pairing);
            }
            break;
    }
}

void AddMatchRewardSchema(Realm& realm) {
    realm.schema.Add("party", {R"(CREATE TABLE rewarded_matches (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        day TEXT NOT NULL,
        matches INTEGER NOT NULL
    ))"});
}

// Asks for today's row only. A count left from another day therefore reads as 0, though it stays
// in the table until the next paid match replaces it.
int RewardedToday(Realm& realm, AccountId account) {
    const auto row =
        realm.db.FirstRow("SELECT matches FROM rewarded_matches WHERE account = ? AND day = ?",
                          account, Today(realm));
    return row ? row->Int("matches") : 0;
}

void RewardMatch(Realm& realm, const MatchResult& result) {
    for (const auto& [account, team] : result.players) {
        // Skips accounts deleted during the match, as the reward row must refer to an existing
        // account.
        if (!FindAccount(realm, account)) {
            continue;
        }
        const Outcome outcome = OutcomeFor(PartyRulesOf(realm), result.winner, team);
        // Someone who was away at the end gets no reward, and the match does not use up one of his
        // paid matches for the day.
        if (result.away.contains(account)) {
            TellWhoeverLeft(realm, account, GameModes::kPassDefence.name, outcome.word);
        } else {
            // Teams are 0 and 1, so 1 - team is the other side: a player of team 1 reads chests 1
            // as his own and chests 0 as the enemy's.
            RewardPlayer(
                realm, account, outcome,
                fmt::format("THỦ ẢI\nRương phe ta: {} · Rương phe địch: {}\n{}",
                            result.chests.at(team), result.chests.at(1 - team), outcome.word));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
