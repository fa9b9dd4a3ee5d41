// The UDP side channel, and the name lookup that it needs.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/bytes.hpp"
#include "net/wire/frame_link.hpp"

namespace Orvessa::Tidewire {

/// A UDP socket. Any thread may call it; the handlers run on its loop.
class DatagramLink {
public:
    struct Options {
        HostAndPort local;  ///< an address; without one, every interface
        /// An address. With one, datagrams of anybody else are never heard.
        HostAndPort peer;
        /// A failure to receive, or an exception from here, closes the link and calls `onEnd`.
        std::function<void(ByteView)> onDatagram;
        std::function<void()> onEnd;
        std::function<void(const std::string& error)> onSendError;
    };

    /// Throws when the port cannot be bound. The link lives until it ends or is closed.
    static std::shared_ptr<DatagramLink> Open(SocketLoop& loop, Options options);

    virtual ~DatagramLink() = default;

    /// To the peer.
    virtual void Send(Bytes datagram) = 0;
    virtual void Close() = 0;
};

/// The address of a host, IPv4 if it has one. An address is not looked up. Throws for no address.
std::string ResolveHost(const std::string& host);

}  // namespace Orvessa::Tidewire
