// How game code sends. Every call returns at once, and does nothing without a connection.
#pragma once

#include <optional>

#include "net/wire/message.hpp"

namespace Orvessa::Tidewire::Client {

/// Main thread only. Packets leave in the order of the calls.
class Sender {
public:
    /// A request: its id and then its fields (see `MakeMessage`). The packet is left holding the
    /// whole frame.
    static void TCP_Send(Packet& packet);
    static void TCP_Send(Packet&& packet) { TCP_Send(packet); }
    static void UDP_Send(Packet& packet);
    static void UDP_Send(Packet&& packet) { UDP_Send(packet); }

    /// A typed frame: an id of the caller's choice, and one value or none.
    template <class... Value>
    static void TCP_Send(int packetID, const Value&... value) {
        if (std::optional<Packet> packet = Typed(packetID, value...)) {
            SendTCPData(*packet);
        }
    }

    template <class... Value>
    static void UDP_Send(int packetID, const Value&... value) {
        if (std::optional<Packet> packet = Typed(packetID, value...)) {
            SendUDPData(*packet);
        }
    }

    /// A packet that starts with its kind; these put the length in front.
    static void SendTCPData(Packet& packet);
    static void SendUDPData(Packet& packet);

private:
    static std::optional<Packet> Typed(int id);
    static std::optional<Packet> Typed(int id, std::string_view value);
    /// Nothing for a null text.
    static std::optional<Packet> Typed(int id, const char* value);
    static std::optional<Packet> Typed(int id, bool value);
    static std::optional<Packet> Typed(int id, float value);
    static std::optional<Packet> Typed(int id, std::int64_t value);
    static std::optional<Packet> Typed(int id, std::int16_t value);
    static std::optional<Packet> Typed(int id, const glm::vec3& value);
    static std::optional<Packet> Typed(int id, const glm::quat& value);
    static std::optional<Packet> Typed(int id, std::uint8_t value);
    static std::optional<Packet> Typed(int id, ByteView value);
    static std::optional<Packet> Typed(int id, std::int32_t value);
};

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {

using Orvessa::Tidewire::Client::Sender;

/// Sends a request of these fields, each written as its C++ type says (see `MakeMessage`).
template <class... Fields>
void SendRequest(RequestsID id, const Fields&... fields) {
    Sender::TCP_Send(MakeMessage(id, fields...));
}

}  // namespace Orvessa::Keepwright
