/*
 * Pairs each client connection with one of its own to the server, and passes frames through a
 * single queue. Arriving frames are edited, stamped with the game's time and queued; a timer then
 * sends those whose delay is over. Links and queue are shared between the two background loops, so
 * both are touched only under the mutex.
 */
#include "tests/support/net/slow_relay.hpp"

#include "core/clock.hpp"
#include "net/wire/framing.hpp"

namespace Orvessa::Testing {

using namespace std::chrono_literals;
using namespace Tidewire;
using Client::Packet;

SlowRelay::SlowRelay(std::function<int()> serverPort, Edit edit)
    : serverPort_(std::move(serverPort)), edit_(std::move(edit)) {
    // Port 0 lets the system choose, and `Port` tells the result.
    port_ = ListenOnLoopback(clients_, 0, [this](const Link& client) { Connect(client); });
    servers_.Repeat(1ms, [this] { HandOn(); });
    servers_.RunInBackground();
    clients_.RunInBackground();
}

SlowRelay::~SlowRelay() {
    Cut();
    clients_.Stop();
    servers_.Stop();
}

void SlowRelay::Connect(const Link& client) {
    const Link server = ConnectFrameLink(
        servers_, {.server = {.host = "127.0.0.1", .port = serverPort_()}, .timeout = 10s});
    {
        const std::scoped_lock lock(mutex_);
        links_.insert(links_.end(), {client, server});
    }
    Carry(client, server, /*toServer=*/true);
    Carry(server, client, /*toServer=*/false);
}

void SlowRelay::Carry(const Link& from, const Link& to, bool toServer) {
    from->Start({.onFrame =
                     [this, to, toServer](Bytes frame) {
                         const std::scoped_lock lock(mutex_);
                         // Runs under the lock, so no two frames are edited at once, and an edit
                         // must not call `Cut`.
                         if (edit_) {
                             edit_(frame, toServer);
                         }
                         underWay_.push_back(
                             {.sent = Clock::Seconds(), .to = to, .frame = std::move(frame)});
                     },
                 .onEnd = [to] { to->Close(); },
                 .onSendError = {}});
}

void SlowRelay::HandOn() {
    const std::scoped_lock lock(mutex_);
    // Looking at the front is enough, as all frames share one delay and keep their order. Sent at
    // 10.0 with a delay of 0.5, a frame leaves once the clock shows 10.5; on a stopped clock it
    // waits.
    while (!underWay_.empty() && underWay_.front().sent + delaySeconds_ <= Clock::Seconds()) {
        Packet frame(std::move(underWay_.front().frame));
        // Puts back the length that frames lack while they are here.
        frame.WriteLength();
        underWay_.front().to->Send(frame.ToArray());
        underWay_.pop_front();
    }
}

void SlowRelay::Cut() {
    const std::scoped_lock lock(mutex_);
    for (const Link& link : links_) {
        link->Close();
    }
    links_.clear();
    underWay_.clear();
}

}  // namespace Orvessa::Testing
