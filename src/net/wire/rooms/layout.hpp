// Messages of the rooms as plain structs that travel field by field.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <tuple>
#include <vector>

#include "net/wire/packet.hpp"
#include "sim/rooms/mp_point.hpp"

/// A layout lists its fields once, in wire order, each with the type that it has on the wire:
///
///     struct RoomPing {
///         std::int32_t clientMs = 0;
///         std::int32_t roundTripMs = 0;
///         static auto Fields(auto& ping) { return std::tie(ping.clientMs, ping.roundTripMs); }
///     };
///
///     WriteLayout(packet, RoomPing{.clientMs = 40});
///     const auto ping = ReadLayout<RoomPing>(packet);
namespace Orvessa::Keepwright {

/// No room is larger, in metres.
inline constexpr float kRoomLimit = 10'000.0f;

/// The nearest value that fits.
template <class Wire>
Wire Fit(int value) {
    return static_cast<Wire>(
        std::clamp<int>(value, std::numeric_limits<Wire>::min(), std::numeric_limits<Wire>::max()));
}

namespace RoomFields {

inline void Read(Packet& packet, std::uint8_t& field) {
    field = packet.ReadByte();
}
inline void Read(Packet& packet, std::int8_t& field) {
    field = static_cast<std::int8_t>(packet.ReadByte());
}
inline void Read(Packet& packet, std::int16_t& field) {
    field = packet.ReadShort();
}
inline void Read(Packet& packet, std::int32_t& field) {
    field = packet.ReadInt();
}
inline void Read(Packet& packet, std::int64_t& field) {
    field = packet.ReadLong();
}
inline void Read(Packet& packet, bool& field) {
    field = packet.ReadBool();
}
inline void Read(Packet& packet, std::string& field) {
    field = packet.ReadString();
}
/// Always a length or a place, so one that no room could hold is refused.
inline void Read(Packet& packet, float& field) {
    field = packet.ReadFloat();
    if (!(std::abs(field) <= kRoomLimit)) {
        throw PacketError("no place in a room");
    }
}
inline void Read(Packet& packet, MpPoint& field) {
    Read(packet, field.x);
    Read(packet, field.z);
}

inline void Write(Packet& packet, MpPoint field) {
    packet.Write(field.x);
    packet.Write(field.z);
}
inline void Write(Packet& packet, std::int8_t field) {
    packet.Write(static_cast<std::uint8_t>(field));
}
template <class Field>
void Write(Packet& packet, const Field& field) {
    packet.Write(field);
}

}  // namespace RoomFields

/// `fields` is a tuple of references. Throws `PacketError` for a message that is too short or says
/// something impossible.
template <class Fields>
void ReadFields(Packet& packet, Fields fields) {
    std::apply([&](auto&... field) { (RoomFields::Read(packet, field), ...); }, fields);
}

template <class Layout>
Layout ReadLayout(Packet& packet) {
    Layout layout;
    ReadFields(packet, Layout::Fields(layout));
    return layout;
}

template <class Layout>
std::vector<Layout> ReadLayouts(Packet& packet, int count) {
    if (count < 0) {
        throw PacketError("a list with fewer than no entries");
    }
    std::vector<Layout> layouts;
    for (int i = 0; i < count; ++i) {
        layouts.push_back(ReadLayout<Layout>(packet));
    }
    return layouts;
}

template <class Layout>
void WriteLayout(Packet& packet, const Layout& layout) {
    std::apply([&](const auto&... fields) { (RoomFields::Write(packet, fields), ...); },
               Layout::Fields(layout));
}

/// A count, then that many. `Count` is how the count travels; what is beyond it is left out.
template <class Layout, class Count = std::uint8_t>
void WriteRoomList(Packet& packet, const std::vector<Layout>& layouts) {
    const auto count = Fit<Count>(static_cast<int>(layouts.size()));
    packet.Write(count);
    for (int i = 0; i < count; ++i) {
        WriteLayout(packet, layouts[i]);
    }
}

template <class Layout>
std::vector<Layout> ReadRoomList(Packet& packet) {
    return ReadLayouts<Layout>(packet, packet.ReadByte());
}

template <class Layout>
Packet LayoutMessage(RequestsID id, const Layout& layout) {
    Packet packet(id);
    WriteLayout(packet, layout);
    return packet;
}

}  // namespace Orvessa::Keepwright
