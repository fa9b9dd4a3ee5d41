// What a handler is given.
#pragma once

#include "net/wire/message.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Thrown by a handler that wants to see the request again after so many seconds. The connection's
/// later requests wait behind it.
struct Postponed {
    double seconds = 0.0;
};

/// One request, inside its transaction. If the handler throws, nothing is stored and nothing sent.
struct Request {
    Realm& realm;
    RequestsID id{};
    Packet packet;  ///< positioned after the id
    int peer = 0;
    AccountId account = 0;  ///< from the connection's sign-in; 0 without one
    std::int64_t session = 0;
    bool wasPostponed = false;

    /// Answers under the request's own id, after the commit. For the fields, see `MakeMessage`.
    template <class... Fields>
    void Answer(const Fields&... fields) {
        Send(MakeMessage(id, fields...));
    }

    /// Any message to the same connection, after the commit.
    void Send(Packet message) { realm.peers.Send(peer, std::move(message)); }
};

}  // namespace Orvessa::Keepwright::Server
