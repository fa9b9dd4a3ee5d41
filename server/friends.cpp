/*
 * Keeps mutual friendships in the database and answers the requests that list, add or remove them.
 * AnswerFriends lets Befriend or Part make the change, then sends the list as it stands
 * afterwards, with their sentence as the message. The other player gets his own new list pushed.
 * Arrivals and departures reach friends through TellFriendsOf.
 */
#include "server/friends.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "data/market_state.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/request.hpp"
#include "server/market/partners.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// He has ended a friendship with the player, and has not renewed it.
bool HasParted(Realm& realm, AccountId other, AccountId player) {
    // A row works in one direction: if A has ended it with B, B cannot ask A, but A can still ask
    // B.
    return realm.db
        .FirstRow("SELECT 1 FROM parted_friends WHERE account = ? AND former = ?", other, player)
        .has_value();
}

/// Names can repeat: the friend is then the oldest account that is not one yet, and may become one.
std::optional<Account> FindByName(Realm& realm, AccountId player, std::string_view name) {
    std::vector<AccountId> others = FindAccountsByTypedName(realm, name);
    // Nobody can befriend himself. Befriend looks the name up again to tell this case from an
    // unknown name.
    std::erase(others, player);
    if (others.empty()) {
        return std::nullopt;
    }
    const std::vector<AccountId> friends = FriendsOf(realm, player);
    const auto isNew = [&](AccountId other) {
        return std::ranges::count(friends, other) == 0 && !HasParted(realm, other, player);
    };
    const auto chosen = std::ranges::find_if(others, isNew);
    // When no namesake is open to a new friendship, the first is returned all the same, so that
    // Befriend can say what stands in the way.
    return FindAccount(realm, chosen == others.end() ? others.front() : *chosen);
}

/// The answer with the list of friends. It keeps its order, whoever comes and goes: a row that
/// jumps is pressed by mistake.
Packet ListFor(Realm& realm, AccountId player, FriendsOperation operation,
               std::string_view message) {
    const std::vector<AccountId> friends = FriendsOf(realm, player);
    // The number of friends goes ahead of the entries, and each entry is an id, a name and 1 or 0
    // for being there. A reader relies on this order.
    Packet packet =
        MakeMessage(RequestsID::FRIENDS, operation, std::string(message), Count(friends));
    for (const AccountId other : friends) {
        packet.Write(other);
        packet.Write(NameOf(realm, other));
        packet.Write(IsThere(realm, other) ? 1 : 0);
    }
    return packet;
}

// Makes the friendship, or returns the sentence that says why not. Each refusal comes before the
// first write, so it leaves the database unchanged.
std::string Befriend(Realm& realm, AccountId player, std::string_view name) {
    const std::optional<Account> other = FindByName(realm, player, name);
    if (!other) {
        return Includes(FindAccountsByTypedName(realm, name), player)
                   ? "Đây là tên của chính bạn."
                   : "Không tìm thấy nhân vật này.";
    }
    const std::vector<AccountId> friends = FriendsOf(realm, player);
    if (std::ranges::count(friends, other->id) > 0) {
        return Verbatim(other->name) + " đã là hảo hữu của bạn.";
    }
    if (HasParted(realm, other->id, player)) {
        return Verbatim(other->name) +
               " đã xoá bạn khỏi danh sách, nên chỉ họ mới kết bạn lại được.";
    }
    if (Count(friends) >= kMostFriends) {
        return "Danh sách hảo hữu của bạn đã đầy.";
    }
    // The friendship adds a row to both lists, so the limit has to hold for the other player as
    // well.
    if (Count(FriendsOf(realm, other->id)) >= kMostFriends) {
        return "Danh sách hảo hữu của " + Verbatim(other->name) + " đã đầy.";
    }
    // One row for each direction, so that FriendsOf need only search by account: players 1 and 2
    // get the rows (1, 2) and (2, 1).
    realm.db.Run("INSERT INTO friends VALUES (?1, ?2), (?2, ?1)", player, other->id);
    // By asking, the player takes back a parting of his own. Were the row kept, it would bar the
    // other from asking him if the friendship ended again.
    realm.db.Run("DELETE FROM parted_friends WHERE account = ? AND former = ?", player, other->id);
    const std::string asker = Verbatim(NameOf(realm, player));
    // Built after the insert, so the other's list already shows the player.
    realm.peers.Push(other->id, ListFor(realm, other->id, FriendsOperation::List,
                                        asker + " đã kết bạn với bạn."));
    return "Đã kết bạn với " + Verbatim(other->name) + ".";
}

// Ends the friendship for both, but notes only the player as the one who ended it, which leaves
// him free to renew it.
std::string Part(Realm& realm, AccountId player, AccountId other) {
    const int parted = realm.db.Run(
        "DELETE FROM friends WHERE account = ?1 AND friend = ?2 OR account = ?2 AND friend = ?1",
        player, other);
    // Without this return, a player could enter a parting from somebody who was never his friend
    // and so bar him from asking.
    if (parted == 0) {
        return "Người này không còn trong danh sách.";
    }
    realm.db.Run("REPLACE INTO parted_friends VALUES (?, ?)", player, other);
    realm.peers.Push(other, ListFor(realm, other, FriendsOperation::List, ""));
    return "Đã xoá khỏi danh sách hảo hữu.";
}

/// Shows his friends that a player has come or gone.
void TellFriendsOf(Realm& realm, AccountId player) {
    // Only after the commit is it known who is online.
    realm.db.AfterCommit([&realm, player] {
        // The list is read when the callback runs, not when it is registered, so it shows what was
        // committed.
        for (const AccountId other : FriendsOf(realm, player)) {
            if (realm.peers.IsOnline(other)) {
                realm.peers.Push(other, ListFor(realm, other, FriendsOperation::List, ""));
            }
        }
    });
}

// The three fields are read whatever the operation, in the order of the packet: Add uses the name,
// Remove the id. For another operation the message stays empty and the answer is just the list.
void AnswerFriends(Request& request) {
    const auto operation = static_cast<FriendsOperation>(request.packet.ReadInt());
    const std::string name = request.packet.ReadString();
    const AccountId other = request.packet.ReadLong();
    std::string message;
    if (operation == FriendsOperation::Add) {
        message = Befriend(request.realm, request.account, name);
    } else if (operation == FriendsOperation::Remove) {
        message = Part(request.realm, request.account, other);
    }
    request.Send(ListFor(request.realm, request.account, operation, message));
}

}  // namespace

std::vector<AccountId> FriendsOf(Realm& realm, AccountId player) {
    std::vector<AccountId> friends;
    // SQLite gives a new row an id above the largest in the table, so the order of rowid is that
    // of the inserts, also after deletions.
    for (const Row& row :
         realm.db.Rows("SELECT friend FROM friends WHERE account = ? ORDER BY rowid", player)) {
        friends.push_back(row.Long("friend"));
    }
    return friends;
}

// To be called once per realm, for the router throws at a second handler for the same id.
void InstallFriends(Realm& realm) {
    realm.schema.Add("friends", {R"(CREATE TABLE friends (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        friend INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        UNIQUE (account, friend)
    );
    CREATE INDEX friends_by_friend ON friends (friend);)",
                                 R"(CREATE TABLE parted_friends (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,  -- who ended it
        former INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        PRIMARY KEY (account, former)) WITHOUT ROWID)"});
    realm.router.On(RequestsID::FRIENDS, AnswerFriends);
    const auto tellLeft = [](Realm& at, const Peer& peer) {
        TellFriendsOf(at, peer.signIn.account);
    };
    // A lost connection and a sign-out both change who is online, so both refresh the friends'
    // lists.
    realm.peerLeft.Add(tellLeft);
    realm.signedOut.Add(tellLeft);
    realm.State<AccountEvents>().signingIn.Add(
        [](Realm& at, AccountId player, Initialization& /*answer*/) { TellFriendsOf(at, player); });
}

}  // namespace Orvessa::Keepwright::Server
