// The TCP part of one connection attempt.
#pragma once

#include "net/client.hpp"
#include "net/wire/frame_link.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Tidewire::Client {

/// Hands its frames and its end to the main thread. The client keeps only its latest part, so a
/// part that has been destroyed is stale: its end and its handshake no longer count.
class Client::TCP : private Subscriber {
public:
    explicit TCP(SocketLoop& loop) : loop_(loop) {}

    /// Blocks; false when the server refused or was late.
    bool Connect(const HostAndPort& server);
    /// The packet's bytes as they are. Does nothing when closed.
    void SendData(const Packet& packet);
    void Close();

    /// 0 when closed.
    int LocalPort() const { return link_ ? link_->LocalPort() : 0; }

private:
    SocketLoop& loop_;
    std::shared_ptr<FrameLink> link_;
};

}  // namespace Orvessa::Tidewire::Client
