// The face of the network client: connecting, and the events of what arrives.
#pragma once

#include <cstdint>
#include <string>

#include "core/signal.hpp"
#include "engine/scene/component.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Tidewire::Client {

/// The events are raised on the main thread and outlive the client. Destroying the node of
/// `instance()` drops the connection without an event.
class Tidewire : public Component {
public:
    /// Made on first use, on the client's node.
    static Handle<Tidewire> instance();

    /// See `Client::ConnectToServer`.
    static void Connect();

    /// False for a connect that failed; true when the server's handshake has come.
    static inline Signal<bool> OnConnectingToServerResult;
    static inline Signal<> OnDisconnectedFromServer;
    /// A game message, positioned at its id. Subscribers share the packet and its read position,
    /// and must not keep it.
    static inline Signal<Packet&> OnPacketReceived;

    /// The typed frames, which the game does not use: an id of the sender's choice, and a value.
    static inline Signal<int> OnEmptyReceived;
    static inline Signal<int, const std::string&> OnStringReceived;
    static inline Signal<int, std::int32_t> OnIntegerReceived;
    static inline Signal<int, bool> OnBooleanReceived;
    static inline Signal<int, float> OnFloatReceived;
    static inline Signal<int, std::int16_t> OnShortReceived;
    static inline Signal<int, std::int64_t> OnLongReceived;
    static inline Signal<int, const glm::vec3&> OnVector3Received;
    static inline Signal<int, const glm::quat&> OnQuaternionReceived;
    static inline Signal<int, std::uint8_t> OnByteReceived;
    static inline Signal<int, const Bytes&> OnByteArrayReceived;
};

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {
using Orvessa::Tidewire::Client::Tidewire;
}
