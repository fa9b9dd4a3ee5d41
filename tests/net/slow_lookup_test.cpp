// Names that lead to nobody: the name server does not answer, or the first address is silent.
#include <atomic>
#include <thread>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include "engine/scene/node.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "net/wire/frame_link.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/net/raw_server.hpp"

namespace {

constexpr std::string_view kSlowName = "slow.test";
constexpr std::string_view kTwoAddresses = "two.test";  ///< 127.0.0.1, then 127.0.0.2
constexpr int kPatienceMs = 10'000;
std::atomic<bool> hasQuit = false;  ///< the client, while the name was still looked up
// Set once a lookup of the slow name has used up its patience before hasQuit was set. It means
// that somebody waited for that lookup.
std::atomic<bool> hasWaitedInVain = false;

}  // namespace

/// Takes the place of the system's, for these names alone.
extern "C" int getaddrinfo(const char* node, const char* service, const addrinfo* hints,
                           addrinfo** found) {
    // RTLD_NEXT finds the definition that comes after this one, the system's. A plain call to
    // getaddrinfo would end up here again.
    static const auto lookUp =
        reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    const std::string_view name = node != nullptr ? node : "";
    if (name == kTwoAddresses) {
        const int error = lookUp("127.0.0.1", service, hints, found);
        return error != 0 ? error : lookUp("127.0.0.2", service, hints, &(*found)->ai_next);
    }
    if (name != kSlowName) {
        return lookUp(node, service, hints, found);
    }
    // Sleeps in steps of a millisecond, so it ends soon after hasQuit is set and otherwise after
    // about ten seconds.
    for (int waited = 0; !hasQuit && waited < kPatienceMs; ++waited) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    hasWaitedInVain = hasWaitedInVain || !hasQuit;
    return EAI_AGAIN;
}

namespace Orvessa::Keepwright {
namespace {

class SlowLookup : public Testing::SceneTest, public Subscriber {};

TEST_F(SlowLookup, HoldsUpNeitherTheConnectStepNorWhoeverQuits) {
    Testing::LaunchWith({"-zarnserver", std::string(kSlowName) + ":5555"});
    ZARN_ServerAddr::Forget();
    std::vector<bool> results;
    Tidewire::OnConnectingToServerResult.Connect(this, [&](bool ok) { results.push_back(ok); });
    // The limit is static and outlives the test, so it is put back at the end.
    const int usualTimeout = std::exchange(Client::connectTimeout, 100);
    Tidewire::Connect();
    EXPECT_EQ(results, std::vector{false});
    EXPECT_FALSE(hasWaitedInVain);
    // If this waited for the lookup to end, hasQuit would still be false when the patience runs
    // out, and hasWaitedInVain would be set. That is why hasQuit is set after it and not before.
    Client::Existing()->GetNode()->DestroyNow();
    hasQuit = true;
    EXPECT_FALSE(hasWaitedInVain);
    Client::connectTimeout = usualTimeout;
}

}  // namespace
}  // namespace Orvessa::Keepwright

namespace Orvessa::Tidewire {
namespace {

TEST(TwoAddresses, ASilentOneLeavesTheOtherTimeToAnswer) {
    Testing::RawServer silent;
    silent.StopAnswering();
    // The context is not run and no connection is accepted: the acceptor listens from its
    // construction, and the system completes the handshake by itself.
    asio::io_context context;
    // Both addresses are tried on one port, so this one has to take the port the silent server
    // got.
    const asio::ip::tcp::acceptor answering(
        context, {asio::ip::make_address("127.0.0.2"), static_cast<std::uint16_t>(silent.Port())});
    SocketLoop loop;
    loop.RunInBackground();
    // Succeeds only if the first address is given up while some of the two seconds are left.
    EXPECT_TRUE(ConnectFrameLink(
        loop, {.server = {"two.test", silent.Port()}, .timeout = std::chrono::seconds(2)}));
}

}  // namespace
}  // namespace Orvessa::Tidewire
