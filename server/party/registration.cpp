/*
 * Runs a queue in which players sign up one by one and all matches begin together at a set hour.
 * Register collects accounts while sign-up is open and remembers the opening time; Advance, once
 * that time has come, draws the teams, arranges the matches and calls the players in. Practise
 * arranges a match at once for one player, outside of this list. Times are compared in local time
 * throughout.
 */
#include "server/party/registration.hpp"

#include "core/numbers.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/arranged.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

DateTime LocalTime(Realm& realm) {
    return realm.clock.Now().ToLocal();
}

}  // namespace

BfQueueStatus Registration::StatusOf(Realm& realm, AccountId account) const {
    const DateTime now = LocalTime(realm);
    const BfWindow window = WindowAt(realm, now);
    const std::string rejoinKey = realm.State<ArrangedMatches>().RejoinKeyOf(realm, account, mode_);
    // Advance empties the list when matches begin, so from then on a match to rejoin is what shows
    // that the player belongs to this round.
    const bool isExpected = registered_.contains(account) ||
                            (window.stage == BfQueueStatus::PLAYING && !rejoinKey.empty());
    // The seconds left are rounded up: 12.3 show as 13, and 0 does not appear while time remains.
    return {.window = window.stage,
            .reg = window.registers.Format("HH:mm"),
            .opn = window.opens.Format("HH:mm"),
            .cls = window.closes.Format("HH:mm"),
            .registered = isExpected,
            .count = Count(registered_),
            .rejoinKey = rejoinKey,
            .secs = CeilToInt((window.Ends() - now).TotalSeconds()),
            .practice = HasRoomForPractice(realm)};
}

/// Whoever comes just as a match begins still joins those who wait for it.
void Registration::Register(Realm& realm, AccountId account) {
    const BfWindow window = WindowAt(realm, LocalTime(realm));
    if (window.stage == BfQueueStatus::REGISTERING) {
        // The first to register sets the hour for the round, and later ones leave it as it is.
        opens_ = registered_.empty() ? window.opens : opens_;
        registered_.insert(account);
    }
}

void Registration::Practise(Realm& realm, AccountId account) const {
    ArrangedMatches& matches = realm.State<ArrangedMatches>();
    std::string key = matches.RejoinKeyOf(realm, account, mode_);
    // The limit holds for new practice matches only; a player with a match to rejoin gets back in
    // even when there is no room for more.
    if (key.empty() && !HasRoomForPractice(realm)) {
        SendNotice(realm, account, "Đang có quá nhiều trận luyện. Hãy thử lại sau ít phút.");
        SendStatus(realm, account);
        return;
    }
    if (key.empty()) {
        key = matches.Arrange(realm, mode_, {{account, PracticeTeam(account)}});
    }
    SendMatchFound(realm, account, key);
}

void Registration::Advance(Realm& realm) {
    // The opening time has a meaning only while someone is registered, so the empty list is
    // checked first.
    if (registered_.empty() || LocalTime(realm) < opens_) {
        return;
    }
    // The list is emptied as it is handed over, so the next call does not draw the same players
    // again and the next round sets its own hour.
    for (const RoomTeams& teams : Draw(realm, std::exchange(registered_, {}))) {
        const std::string key =
            realm.State<ArrangedMatches>().Arrange(realm, mode_, teams, /*isOfficial=*/true);
        for (const auto& [account, team] : teams) {
            SendMatchFound(realm, account, key);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
