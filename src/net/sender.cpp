/*
 * Builds frames and hands them to the parts of the latest connection attempt. Game requests get
 * their kind when they are sent, typed values when `PacketOf` builds them. Both paths meet in
 * `SendTCPData` or `SendUDPData`, which add the length.
 */
#include "net/sender.hpp"

#include "net/client.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

// The comma fold writes from left to right, so the id comes before the value, as the receiver
// reads them.
template <class... Values>
Packet PacketOf(Packet::ID kind, const Values&... values) {
    Packet packet(kind);
    (packet.Write(values), ...);
    return packet;
}

}  // namespace

void Sender::TCP_Send(Packet& packet) {
    packet.SetID(Packet::ID::CUSTOM);
    SendTCPData(packet);
}

void Sender::UDP_Send(Packet& packet) {
    packet.SetID(Packet::ID::CUSTOM);
    SendUDPData(packet);
}

void Sender::SendTCPData(Packet& packet) {
    packet.WriteLength();
    // Null before the first connect; a part that has been closed drops the packet itself.
    if (Client::TCP* tcp = Client::instance()->tcp()) {
        tcp->SendData(packet);
    }
}

void Sender::SendUDPData(Packet& packet) {
    // The length does not count the client id, which `UDP::SendData` puts in front afterwards.
    packet.WriteLength();
    if (Client::UDP* udp = Client::instance()->udp()) {
        udp->SendData(packet);
    }
}

std::optional<Packet> Sender::Typed(int id) {
    return PacketOf(Packet::ID::NULL_, id);
}

// Text literals land here. Without this overload the built-in conversion from pointer to `bool`
// would win over the one to `std::string_view`, and the text would go out as a `BOOLEAN`.
std::optional<Packet> Sender::Typed(int id, const char* value) {
    return value != nullptr ? Typed(id, std::string_view(value)) : std::nullopt;
}

std::optional<Packet> Sender::Typed(int id, ByteView value) {
    return PacketOf(Packet::ID::BYTES, id, static_cast<std::int32_t>(value.size()), value);
}

std::optional<Packet> Sender::Typed(int id, std::string_view value) {
    return PacketOf(Packet::ID::STRING, id, value);
}

std::optional<Packet> Sender::Typed(int id, bool value) {
    return PacketOf(Packet::ID::BOOLEAN, id, value);
}

// `3.14f` lands here; a plain `3.14` is a `double`, which fits several overloads equally well and
// does not compile.
std::optional<Packet> Sender::Typed(int id, float value) {
    return PacketOf(Packet::ID::FLOAT, id, value);
}

std::optional<Packet> Sender::Typed(int id, std::int64_t value) {
    return PacketOf(Packet::ID::LONG, id, value);
}

std::optional<Packet> Sender::Typed(int id, std::int16_t value) {
    return PacketOf(Packet::ID::SHORT, id, value);
}

std::optional<Packet> Sender::Typed(int id, const glm::vec3& value) {
    return PacketOf(Packet::ID::VECTOR3, id, value);
}

std::optional<Packet> Sender::Typed(int id, const glm::quat& value) {
    return PacketOf(Packet::ID::QUATERNION, id, value);
}

// The argument's exact type picks the kind: a `std::uint8_t` becomes a `BYTE`, the literal 5 an
// `INTEGER`.
std::optional<Packet> Sender::Typed(int id, std::uint8_t value) {
    return PacketOf(Packet::ID::BYTE, id, value);
}

std::optional<Packet> Sender::Typed(int id, std::int32_t value) {
    return PacketOf(Packet::ID::INTEGER, id, value);
}

}  // namespace Orvessa::Tidewire::Client
