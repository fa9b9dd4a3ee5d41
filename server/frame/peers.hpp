// The open connections, and whose they are.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <ranges>
#include <string>
#include <vector>

#include "net/wire/frame_link.hpp"
#include "net/wire/packet.hpp"
#include "server/frame/database.hpp"

namespace Orvessa::Keepwright::Server {

using AccountId = std::int64_t;

/// What a connection signed in with. All zero before it did.
struct SignIn {
    AccountId account = 0;
    std::int64_t session = 0;
};

struct Peer {
    int id = 0;  ///< the client id of the handshake; never used twice in a run
    std::string handshakeToken;
    SignIn signIn;
    double heardAt = 0.0;        ///< its last frame, or its coming, by the machine's clock
    bool hasSpoken = false;      ///< it has sent a frame
    bool dismissed = false;      ///< its end is on the way, and it is no longer heard
    bool hasLeft = false;        ///< it is kept until its last requests are served
    std::deque<Packet> waiting;  ///< requests that are not yet served
    double place = 0.0;          ///< among those who wait, see `Turns`
    double postponedTo = 0.0;    ///< when the first of them comes up again; 0 if it is a new one
    std::shared_ptr<Orvessa::Tidewire::FrameLink> link;
};

/// Whatever sends to a peer or changes one waits for the commit of the running transaction,
/// and does nothing to a peer that has left.
class Peers {
public:
    explicit Peers(Database& db) : db_(db) {}

    void Send(int peerId, Packet message);
    /// Sends to every connection of the account: none when the player is away.
    void Push(AccountId account, Packet message);
    /// Ends the oldest connection of an account that has too many. See `Realm::SetSignIn`.
    void SetSignIn(int peerId, SignIn signIn);
    /// Ends the connection.
    void Dismiss(int peerId);

    bool IsOnline(AccountId account) const;
    const std::map<int, Peer>& All() const { return peers_; }
    const Peer* Find(int peerId) const;

    /// For the gateway. These act at once.
    const Peer& Add(std::shared_ptr<Orvessa::Tidewire::FrameLink> link, std::string handshakeToken);
    void Remove(int peerId) { peers_.erase(peerId); }
    Peer& At(int peerId) { return peers_.at(peerId); }
    auto Everyone() { return peers_ | std::views::values; }

private:
    void KeepFew(AccountId account);

    Database& db_;
    std::map<int, Peer> peers_;
    int lastId_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
