// A TCP connection that carries frames, and the two ways to get one.
#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "core/bytes.hpp"
#include "net/wire/framing.hpp"
#include "net/wire/socket_loop.hpp"

namespace Orvessa::Tidewire {

struct HostAndPort {
    std::string host;
    int port = 0;
};

/// Any thread may call it; the handlers run on its loop.
class FrameLink {
public:
    struct Handlers {
        /// A whole frame, without its length.
        std::function<void(Bytes)> onFrame;
        /// Once, when the peer left, a read failed or the peer broke a limit. Not after `Close`.
        std::function<void()> onEnd;
        /// Optional. The bytes are lost; the link lasts until reading finds its end.
        std::function<void(const std::string& error)> onSendError;
    };

    virtual ~FrameLink() = default;

    /// What the peer may cost. To break a limit ends the link.
    struct Limits {
        std::int32_t frameBytes = kMaxFrameBytes;
        std::size_t unsentBytes = kMaxFrameBytes;  ///< that wait because the peer does not read
    };
    virtual void SetLimits(const Limits& limits) = 0;
    /// While held, the link reads no more, and so slows its peer down. A frame that was under way
    /// may still come.
    virtual void Hold(bool isHeld) = 0;
    /// Begins to read. From then on the link lives until it ends or is closed.
    virtual void Start(Handlers handlers) = 0;
    /// Returns at once; bytes leave in the order of the calls.
    virtual void Send(Bytes bytes) = 0;
    virtual void Close() = 0;
    /// `Close` shall take back what the peer has not received by then.
    virtual void RetractOnClose() = 0;
    /// Closes as if the peer had left: `onEnd` follows.
    virtual void Abort() = 0;
    virtual int LocalPort() const = 0;
};

struct ConnectOptions {
    HostAndPort server;
    std::chrono::milliseconds timeout{};
    int bufferSize = 0;  ///< of the socket, both ways; 0 leaves it to the system
};

/// Waits for a connection: null when it is refused or late. `loop` must be running on another
/// thread. An attempt that was given up on never connects afterwards.
std::shared_ptr<FrameLink> ConnectFrameLink(SocketLoop& loop, const ConnectOptions& options);

/// Accepts connections on 127.0.0.1 for as long as the loop lives, and gives the port: a free one
/// for 0. Throws when the port is taken.
int ListenOnLoopback(SocketLoop& loop, int port,
                     std::function<void(std::shared_ptr<FrameLink>)> onConnection);

}  // namespace Orvessa::Tidewire
