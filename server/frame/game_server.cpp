/*
 * Starts the server in a fixed order: tables, clock, seeds, listening port, then the repeated
 * work. After that, timers on the loop drive the jobs, the ticks, the gateway and the dismissal of
 * silent peers.
 */
#include "server/frame/game_server.hpp"

#include "core/log.hpp"
#include "net/wire/datagram_link.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::chrono::milliseconds kJobPollGap{20};
// Ticks fall 33 ms apart, so a loop that is not held up starts each within about 3 ms.
constexpr std::chrono::milliseconds kTickPollGap{3};
constexpr std::chrono::milliseconds kTurnPollGap{5};
constexpr std::chrono::seconds kSilenceCheckGap{1};
constexpr double kSilenceSeconds = 10.0;

}  // namespace

GameServer::GameServer(const Options& options, const std::vector<Topic>& topics) : realm_(options) {
    realm_.db.Update([&] {
        ServerClock::AddSchema(realm_.schema);
        Seeds::AddSchema(realm_.schema);
        for (const Topic& install : topics) {
            install(realm_);
        }
        realm_.schema.Check();
    });
    // Reads the table that Update has just brought up to date, and comes before the seeds so that
    // they see the resumed time.
    realm_.clock.Resume();
    realm_.Transact([&] {
        for (const std::string& seed : options.seeds) {
            realm_.seeds.Plant(seed);
        }
    });
    port_ = Orvessa::Tidewire::ListenOnLoopback(
        loop_, options.port, [this](const auto& link) { gateway_.Welcome(link); });
    // Needs port_, so it follows the listening.
    HoldUdpPort();
    loop_.Repeat(kJobPollGap, [this] { realm_.jobs.RunDue(realm_); });
    loop_.Repeat(kTickPollGap, [this] { realm_.ticker.RunDue(realm_); });
    loop_.Repeat(kTurnPollGap, [this] { gateway_.ServeWaiting(); });
    loop_.Repeat(kSilenceCheckGap, [this] { DismissSilentPeers(realm_, kSilenceSeconds); });
}

GameServer::~GameServer() {
    // The timers reach realm_ and gateway_ through `this`, so the loop stops before the members
    // are destroyed.
    loop_.Stop();
}

// A client sends one datagram and wants no reply. Were nobody listening, the system's refusal would
// close the client's side channel, which the game can do without.
void GameServer::HoldUdpPort() {
    try {
        Orvessa::Tidewire::DatagramLink::Open(
            loop_, {.local = {.host = "127.0.0.1", .port = port_}, .onDatagram = [](ByteView) {}});
    } catch (const std::exception& error) {
        Log::Warning("going on without UDP: {}", error.what());
    }
}

}  // namespace Orvessa::Keepwright::Server
