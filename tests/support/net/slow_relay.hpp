#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>

#include "net/wire/frame_link.hpp"

namespace Orvessa::Testing {

/// Stands between the client and the server, and hands everything on: at once at first, or late. It
/// goes by the game's clock, which a test may step.
class SlowRelay {
public:
    /// May change a frame, which stands there without its length.
    using Edit = std::function<void(Bytes& frame, bool toServer)>;

    /// `serverPort` is asked for each connection.
    explicit SlowRelay(std::function<int()> serverPort, Edit edit = {});
    ~SlowRelay();
    SlowRelay(const SlowRelay&) = delete;

    int Port() const { return port_; }
    /// Counts for what is under way, too.
    void SetDelay(double seconds) { delaySeconds_ = seconds; }
    /// Ends all connections, and loses what is under way. New ones are taken.
    void Cut();

private:
    using Link = std::shared_ptr<Tidewire::FrameLink>;
    struct Parcel {
        double sent = 0;
        Link to;
        Bytes frame;
    };

    void Connect(const Link& client);
    void Carry(const Link& from, const Link& to, bool toServer);
    void HandOn();

    std::function<int()> serverPort_;
    Edit edit_;
    std::atomic<double> delaySeconds_ = 0;
    int port_ = 0;

    std::mutex mutex_;  ///< for what follows
    std::deque<Parcel> underWay_;
    std::vector<Link> links_;

    Tidewire::SocketLoop clients_;
    Tidewire::SocketLoop servers_;
};

}  // namespace Orvessa::Testing
