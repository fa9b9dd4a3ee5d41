// A name server that does not answer.
#include <atomic>
#include <thread>

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include "engine/scene/node.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace {

constexpr std::string_view kSlowName = "slow.test";
constexpr int kPatienceMs = 10'000;
std::atomic<bool> hasQuit = false;  ///< the client, while the name was still looked up
std::atomic<bool> hasWaitedInVain = false;

}  // namespace

/// Takes the place of the system's, for this name alone.
extern "C" int getaddrinfo(const char* node, const char* service, const addrinfo* hints,
                           addrinfo** found) {
    if (node == nullptr || node != kSlowName) {
        static const auto lookUp =
            reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
        return lookUp(node, service, hints, found);
    }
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
    const int usualTimeout = std::exchange(Client::connectTimeout, 100);
    Tidewire::Connect();
    EXPECT_EQ(results, std::vector{false});
    EXPECT_FALSE(hasWaitedInVain);
    Client::Existing()->GetNode()->DestroyNow();
    hasQuit = true;
    EXPECT_FALSE(hasWaitedInVain);
    Client::connectTimeout = usualTimeout;
}

}  // namespace
}  // namespace Orvessa::Keepwright
