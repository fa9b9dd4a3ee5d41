// The server's side of its connections: the handshake, then frames turned into requests.
#pragma once

#include <memory>

#include "net/wire/frame_link.hpp"
#include "server/frame/realm.hpp"
#include "server/frame/turns.hpp"

namespace Orvessa::Keepwright::Server {

/// Bad input costs a log line and the packet, or the connection when it does not speak the protocol
/// at all. Live requests are served as they come; the others take `Turns`, one a turn of the loop.
class Gateway {
public:
    /// Both must outlive it.
    Gateway(Realm& realm, Orvessa::Tidewire::SocketLoop& loop) : realm_(realm), loop_(loop) {}

    /// Greets a new connection and serves it until it ends.
    void Welcome(const std::shared_ptr<Orvessa::Tidewire::FrameLink>& link);
    /// To be called again and again: somebody's rest may be over.
    void ServeWaiting();

private:
    bool MakeRoom();
    void Receive(int peerId, Bytes frame);
    void Take(Peer& peer, Packet packet);
    void TakeRequest(Peer& peer, Packet packet);
    void NoteEnd(int peerId);
    void SeeOffIfDone(int peerId);

    void GoOn();
    Peer* NextPeer();

    Realm& realm_;
    Orvessa::Tidewire::SocketLoop& loop_;
    Turns turns_;
    bool isServing_ = false;
};

/// Ends the connections that were made `seconds` ago and have sent nothing. A player who waits at
/// the account panel has already sent the version of the game.
void DismissSilentPeers(Realm& realm, double seconds);

}  // namespace Orvessa::Keepwright::Server
