/*
 * Sends party messages and makes sure that the outcome of a match is not lost on a dead
 * connection. TellOutcome pushes the text and also notes a line in told_outcomes, with the server
 * run and the connection used. When the player's client next asks from home, KeepUnheardOutcomes
 * compares its connection with the noted one and either drops the line or keeps it for his return.
 * InstallOutcomes must have run first, for the table and the listener.
 */
#include "server/party/messages.hpp"

#include <fmt/format.h>

#include "net/wire/message.hpp"
#include "server/hero/state.hpp"
#include "server/rooms/chest_match.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The account's newest connection.
int NewestPeer(Realm& realm, AccountId account) {
    // Stays 0 when the account has no connection.
    int newest = 0;
    for (const auto& [id, peer] : realm.peers.All()) {
        newest = peer.signIn.account == account ? id : newest;
    }
    return newest;
}

/// Whoever asks over a connection of that time has been told over it. A newer one is there because
/// the line was dead.
void KeepUnheardOutcomes(const Request& request) {
    Realm& realm = request.realm;
    // A line told to connection 7 counts as heard when 7 itself asks, but is kept when 9 does.
    // Numbers from another run cannot be compared, so those lines are kept in any case.
    for (const Row& row : realm.db.Rows(
             "SELECT line FROM told_outcomes WHERE account = ? AND (run != ? OR peer < ?)",
             request.account, NameOfRun(realm), request.peer)) {
        KeepForReturn(realm, request.account, row.Text("line"));
    }
    // Heard or kept, all lines are settled now, so none is kept twice.
    realm.db.Run("DELETE FROM told_outcomes WHERE account = ?", request.account);
}

}  // namespace

void SendNotice(Realm& realm, AccountId account, std::string_view text) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::NOTICE, text));
}

void TellOutcome(Realm& realm, AccountId account, std::string_view text, const std::string& line) {
    // With nobody to push to, the line goes straight to what he has missed and needs no entry in
    // told_outcomes.
    if (!realm.peers.IsOnline(account)) {
        return KeepForReturn(realm, account, line);
    }
    SendNotice(realm, account, text);
    realm.db.Run("INSERT INTO told_outcomes VALUES (?, ?, ?, ?)", account, NameOfRun(realm),
                 NewestPeer(realm, account), line);
}

void InstallOutcomes(Realm& realm) {
    realm.schema.Add("told outcomes", {R"(
        CREATE TABLE told_outcomes (
            account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
            run TEXT NOT NULL,      -- of the server
            peer INTEGER NOT NULL,  -- the newest connection that was told
            line TEXT NOT NULL
        );
        CREATE INDEX told_outcomes_by_account ON told_outcomes (account);
    )"});
    realm.State<HomeEvents>().atHome.Add(KeepUnheardOutcomes);
}

void TellWhoeverLeft(Realm& realm, AccountId account, std::string_view event,
                     std::string_view outcome) {
    KeepForReturn(
        realm, account,
        fmt::format("{}: {}. Vắng mặt lúc kết thúc nên không có thưởng.", event, outcome));
    realm.State<MatchEvents>().missed.Raise(realm, account);
}

void SendMatchFound(Realm& realm, AccountId account, std::string_view roomKey) {
    realm.peers.Push(account, MakeMessage(RequestsID::PARTY, PartyAnswer::MATCH_FOUND, roomKey));
}

}  // namespace Orvessa::Keepwright::Server
