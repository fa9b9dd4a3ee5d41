/*
 * Walks through one use of the client: subscribe, connect, send a typed text and a custom packet
 * once the handshake has come, then pick replies by their id.
 */
#include "net/demo.hpp"

#include "core/log.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/node.hpp"
#include "net/sender.hpp"
#include "net/tidewire.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

constexpr int kGreetingId = 123;
constexpr int kServerTimeId = 555;
constexpr int kSampleId = 666;

}  // namespace

void Demo::Start() {
    // The subscriptions come before `Connect`, because a failure is announced before that call
    // returns and a later subscriber would miss it.
    Tidewire::OnDisconnectedFromServer.Connect(this,
                                               [] { Log::Info("Disconnected from server."); });
    Tidewire::OnConnectingToServerResult.Connect(this, &Demo::ConnectResult);
    Tidewire::OnPacketReceived.Connect(this, &Demo::PacketReceived);
    Tidewire::Connect();
}

void Demo::ConnectResult(bool successful) {
    if (!successful) {
        Log::Info("Failed to connect the server.");
        return;
    }
    Log::Info("Connected to server successfully.");
    Sender::TCP_Send(kGreetingId, "Hello world from " + Platform().deviceModel);

    Packet sample(kSampleId);
    sample.Write("Foo Bar");
    sample.Write(3.14f);
    sample.Write(GetNode()->Rotation());
    sample.Write(false);
    Sender::TCP_Send(sample);
}

void Demo::PacketReceived(Packet& packet) {
    // Reading the id moves on to the text behind it; for an id other than 555 the text stays
    // unread.
    if (packet.ReadInt() == kServerTimeId) {
        Log::Info("Server Time: {}", packet.ReadString());
    }
}

}  // namespace Orvessa::Tidewire::Client
