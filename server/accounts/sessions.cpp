/*
 * Keeps one session for an account on a device, found by the digest of its token. OpenSession ends
 * the device's earlier session and lets AddSession make the next; ending one also reaches the live
 * connections that use it. The own_devices table outlives the sessions: AddSession fills it,
 * GuesserAt reads it, and EndSessionsOf thins it out.
 */
#include "server/accounts/sessions.hpp"

#include <algorithm>

#include "core/unicode.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kLabelCharacters = 6;

/// The end of the id: enough to tell a player's devices apart.
std::string LabelOf(std::string_view device) {
    const std::u32string id = Unicode::Decode(device);
    // Taking the smaller size keeps the subtraction from going below 0: of an id with 3
    // characters, all 3 are shown. Counting decoded characters avoids a cut inside one.
    return "…" + Unicode::Encode(id.substr(id.size() - std::min(id.size(), kLabelCharacters)));
}

}  // namespace

NewSession OpenSession(Request& request, AccountId account, std::string_view device) {
    Database& db = request.realm.db;
    if (const auto earlier =
            db.FirstRow("SELECT id FROM sessions WHERE account = ? AND device_digest = ?", account,
                        DigestOf(device))) {
        EndSession(request, earlier->Long("id"));
    }
    return AddSession(request.realm, account, device);
}

NewSession AddSession(Realm& realm, AccountId account, std::string_view device) {
    const std::string token = NewToken();
    // A device that has signed in before may already be listed, and OR IGNORE passes over it.
    realm.db.Run("INSERT OR IGNORE INTO own_devices VALUES (?, ?)", account, DigestOf(device));
    const std::int64_t session = realm.db.Insert(
        "INSERT INTO sessions (account, token_digest, device_digest, label, last_seen) "
        "VALUES (?, ?, ?, ?, ?)",
        account, DigestOf(token), DigestOf(device), LabelOf(device), realm.clock.Now());
    return {.signIn = {.account = account, .session = session}, .token = token};
}

std::optional<SignIn> FindSession(Realm& realm, std::string_view token) {
    const auto row = realm.db.FirstRow("SELECT id, account FROM sessions WHERE token_digest = ?",
                                       DigestOf(token));
    if (!row) {
        return std::nullopt;
    }
    return SignIn{.account = row->Long("account"), .session = row->Long("id")};
}

void MarkSessionSeen(Realm& realm, std::int64_t session) {
    realm.db.Run("UPDATE sessions SET last_seen = ? WHERE id = ?", realm.clock.Now(), session);
}

void EndSession(Request& request, std::int64_t session) {
    Peers& peers = request.realm.peers;
    request.realm.db.Run("DELETE FROM sessions WHERE id = ?", session);
    for (const auto& [id, peer] : peers.All()) {
        if (peer.signIn.session != session) {
            continue;
        }
        // The asking connection stays open, signed out, because handlers such as HandleConfirmCode
        // still answer on it afterwards. The loop goes on after a match, as several connections
        // may share a session.
        if (id == request.peer) {
            request.realm.SetSignIn(id, {});
        } else {
            peers.Dismiss(id);
        }
    }
}

int EndSessionsOf(Request& request, AccountId account, std::int64_t apartFrom) {
    const std::vector<Row> rows = request.realm.db.Rows(
        "SELECT id FROM sessions WHERE account = ? AND id != ?", account, apartFrom);
    for (const Row& row : rows) {
        EndSession(request, row.Long("id"));
    }
    // This must come after the sessions are gone: the devices that still have one, which is the
    // device of apartFrom, stay the account's own, and the others become strangers again.
    request.realm.db.Run(R"(DELETE FROM own_devices WHERE account = ?1 AND device_digest NOT IN
                                (SELECT device_digest FROM sessions WHERE account = ?1))",
                         account);
    return static_cast<int>(rows.size());
}

Guesser GuesserAt(const Request& request, AccountId account, std::string_view device) {
    // EndSession leaves own_devices alone, so a device that merely logged out still counts as the
    // owner's. Without a device id, only a connection signed in to this account does.
    const bool isOwn =
        request.account == account ||
        (!device.empty() && request.realm.db.FirstRow(
                                "SELECT 1 FROM own_devices WHERE account = ? AND device_digest = ?",
                                account, DigestOf(device)));
    return isOwn ? Guesser::Owner : Guesser::Stranger;
}

std::vector<ZarnAuthDevice> DevicesOf(Realm& realm, SignIn current) {
    std::vector<ZarnAuthDevice> devices;
    for (const Row& row :
         realm.db.Rows("SELECT * FROM sessions WHERE account = ? ORDER BY last_seen DESC, id DESC",
                       current.account)) {
        devices.push_back({.device = row.Text("label"),
                           .lastSeen = row.Time("last_seen").ToLocal().Format("dd/MM HH:mm"),
                           .current = row.Long("id") == current.session});
    }
    return devices;
}

}  // namespace Orvessa::Keepwright::Server
