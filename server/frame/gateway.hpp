// The server's side of a connection: the handshake, then frames turned into requests.
#pragma once

#include <memory>

#include "net/wire/frame_link.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Greets a new connection and serves it until it ends. Bad input costs a log line and the packet,
/// or the connection when it does not speak the protocol at all.
void Welcome(Realm& realm, const std::shared_ptr<Orvessa::Tidewire::FrameLink>& link);

/// Ends the connections that were made `seconds` ago and have sent nothing. A player who waits at
/// the account panel has already sent the version of the game.
void DismissSilentPeers(Realm& realm, double seconds);

}  // namespace Orvessa::Keepwright::Server
