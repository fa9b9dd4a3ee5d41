/*
 * Settles an arranged match once it is over. `CloseEvent` notes who still plays and on which team,
 * then leaves the rest to a callback that it gives to the field's `Store` and that works on the
 * realm. There a match that people registered for pays each player by his team's result, while any
 * other tells only those with deeds how it went.
 */
#include "server/party/event_end.hpp"

#include <fmt/format.h>

#include "net/wire/battlefield/codes.hpp"
#include "server/accounts/account.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/arranged.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A hero marked as a bot is left out even when it carries an account, so that account gets neither
// pay nor notice here.
RoomTeams PlayersIn(const Field& field) {
    RoomTeams players;
    for (const RoomHero& hero : field.heroes) {
        if (hero.who.account != 0 && !hero.isBot) {
            players[hero.who.account] = hero.Team();
        }
    }
    return players;
}

/// The event's name, and what the player did there.
std::string HeadingOf(const EventEnd& end, AccountId account) {
    const auto deeds = end.deeds.find(account);
    return std::string(end.event) + (deeds != end.deeds.end() ? "\n" + deeds->second : "");
}

std::string_view OutcomeFor(int team, const EventEnd& end) {
    return end.winner == BfCodes::DRAW ? "HÒA" : end.winner == team ? "THẮNG TRẬN" : "THUA TRẬN";
}

void Pay(Realm& realm, AccountId account, int team, const EventEnd& end) {
    const EventRewards& rewards = end.rewards;
    const Reward& reward = end.winner == BfCodes::DRAW ? rewards.draw
                           : end.winner == team        ? rewards.win
                                                       : rewards.loss;
    // Filled inside the callback and read by the notice below, so the reward must be granted
    // before the text is made.
    Goods taken;
    EditHero(realm, account, [&](Hero& hero) { taken = GrantReward(hero, reward); });
    SendNotice(realm, account,
               fmt::format("{}\n{} · NHẬN {}", HeadingOf(end, account), OutcomeFor(team, end),
                           TextOf(reward, taken)));
}

}  // namespace

void CloseEvent(const RoomKey& key, Field& field, const EventEnd& end) {
    field.Store([key, end, players = PlayersIn(field)](Realm& realm) {
        ArrangedMatches& matches = realm.State<ArrangedMatches>();
        for (const auto& [account, team] : players) {
            // An account that can no longer be found is passed over, and the others are still
            // settled.
            if (!FindAccount(realm, account)) {
                continue;
            }
            if (matches.IsOfficial(key)) {
                Pay(realm, account, team, end);
            } else if (end.deeds.contains(account)) {
                SendNotice(realm, account,
                           fmt::format("{}\n{}", HeadingOf(end, account), OutcomeFor(team, end)));
            }
        }
        // Comes after the loop, since `IsOfficial` is asked there for every player.
        matches.End(key);
    });
}

}  // namespace Orvessa::Keepwright::Server
