// The UDP part of one connection attempt.
#pragma once

#include "net/client.hpp"
#include "net/wire/datagram_link.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Tidewire::Client {

/// The side channel. It hears only the server's address and port. Whatever goes wrong here closes
/// this channel alone, until the next connect.
class Client::UDP {
public:
    UDP(SocketLoop& loop, HostAndPort endPoint) : loop_(loop), endPoint_(std::move(endPoint)) {}

    /// Opens the channel and announces it to the server with the client id.
    void Connect(int localPort);
    /// Puts the client id in front of the packet, and sends it when the channel is open.
    void SendData(Packet& packet);
    void Close();

private:
    SocketLoop& loop_;
    HostAndPort endPoint_;
    std::shared_ptr<DatagramLink> link_;
};

}  // namespace Orvessa::Tidewire::Client
