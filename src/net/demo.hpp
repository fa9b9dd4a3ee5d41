// A sample of the network client's use. No scene of the game has one.
#pragma once

#include "engine/scene/component.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Tidewire::Client {

/// Connects when it starts, greets the server, and logs the time that the server tells it.
class Demo : public Component {
private:
    void Start() override;
    void ConnectResult(bool successful);
    void PacketReceived(Packet& packet);
};

}  // namespace Orvessa::Tidewire::Client
