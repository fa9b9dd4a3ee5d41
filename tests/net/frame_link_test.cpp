/*
 * Checks that a server loop with two peers does not work off all frames of one before it turns to
 * the other. The server and the clients have a loop of their own, so the one can be held up while
 * the others send. The payloads are single letters, and the order in which they arrive is the
 * result.
 */
#include "net/wire/frame_link.hpp"

#include <future>

#include <gmock/gmock.h>

namespace Orvessa::Tidewire {
namespace {

constexpr int kFrames = 50;

/// Returns when the loop has done all that was posted to it.
void Finish(SocketLoop& loop) {
    std::promise<void> done;
    loop.Post([&] { done.set_value(); });
    done.get_future().wait();
}

TEST(FrameLink, TakesPeersInTurnHoweverManyFramesOneHasSent) {
    SocketLoop server;
    SocketLoop clients;
    std::vector<std::uint8_t> received;
    std::promise<void> allReceived;
    const int port = ListenOnLoopback(server, 0, [&](const std::shared_ptr<FrameLink>& link) {
        link->Start({.onFrame = [&](const Bytes& frame) {
            received.push_back(frame.at(0));
            if (std::ssize(received) == kFrames + 1) {
                allReceived.set_value();
            }
        }});
    });
    server.RunInBackground();
    clients.RunInBackground();
    const ConnectOptions options{.server = {"127.0.0.1", port},
                                 .timeout = std::chrono::seconds(30)};
    const auto busy = ConnectFrameLink(clients, options);
    const auto other = ConnectFrameLink(clients, options);

    std::promise<void> sent;
    // Blocks the server's loop until both peers have sent, so that it finds 50 frames of one and a
    // single frame of the other waiting together.
    server.Post([&] { sent.get_future().wait(); });
    Bytes many;
    for (int i = 0; i < kFrames; ++i) {
        many.insert(many.end(), {1, 0, 0, 0, 'a'});
    }
    busy->Send(many);
    other->Send({1, 0, 0, 0, 'b'});
    Finish(clients);
    sent.set_value();
    allReceived.get_future().wait();
    EXPECT_NE(received.back(), 'b');
}

}  // namespace
}  // namespace Orvessa::Tidewire
