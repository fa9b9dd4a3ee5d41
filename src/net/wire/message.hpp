// What a message is made of, after its id: plain values, records, and structs that list their
// fields.
#pragma once

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>
#include <vector>

#include "data/serialize.hpp"
#include "net/wire/packet.hpp"
#include "sim/rooms/mp_point.hpp"

/// Both ends share a struct that lists the fields once, in wire order, each with the type that it
/// has on the wire:
///
///     struct RoomPing {
///         std::int32_t clientMs = 0;
///         std::int32_t roundTripMs = 0;
///         static auto Fields(auto& ping) { return std::tie(ping.clientMs, ping.roundTripMs); }
///     };
///
///     Packet packet = MakeMessage(RequestsID::ROOM_PING, RoomPing{.clientMs = 40});
///     const auto ping = ReadLayout<RoomPing>(packet);
///
/// Where an earlier field decides whether a later one comes at all, `Fields` passes them on itself:
///
///     static void Fields(auto& answer, const auto& pass) {
///         pass(answer.status);
///         if (answer.status == ResearchStatus::Started) {
///             pass(answer.research);
///         }
///     }
///
/// A message with a single field needs no struct.
namespace Orvessa::Keepwright {

/// The status of an answer that gives no reasons.
enum class PlainStatus { Refused = 0, Done = 1 };

constexpr PlainStatus PlainStatusOf(bool done) {
    return done ? PlainStatus::Done : PlainStatus::Refused;
}

// ---- Records

/// A byte count, then bytes that were compressed ahead of time.
inline void WritePayload(Packet& packet, ByteView compressed) {
    packet.Write(static_cast<std::int32_t>(compressed.size()));
    packet.Write(compressed);
}

/// The usual carrier: a byte count, then the record's XML as one gzip stream.
template <class Record>
void WriteRecord(Packet& packet, const Record& record) {
    WritePayload(packet, Data::Compress(Data::Serialize(record)));
}

/// Throws `PacketError` or `RecordError`, also for a record of more than `mostBytes` of XML.
template <class Record>
Record ReadRecord(Packet& packet, std::size_t mostBytes = Data::kMaxPayloadBytes) {
    return Data::Desrialize<Record>(
        Data::Decompress(packet.ReadBytes(packet.ReadInt()), mostBytes));
}

/// The war lists travel otherwise: as the record's XML in a string.
template <class Record>
Record ReadPlainRecord(Packet& packet) {
    return Data::Desrialize<Record>(packet.ReadString());
}

// ---- Fields

/// Only rooms send a float. It is a length or a place in metres, and no room is larger.
inline constexpr float kRoomLimit = 10'000.0f;

namespace WireFields {

template <class Layout>
concept ListsFields = requires(Layout& layout) { Layout::Fields(layout); };

template <class Layout>
concept PassesFields = requires(Layout& layout) { Layout::Fields(layout, [](auto&...) {}); };

template <class Field>
constexpr bool kIsOptional = false;
template <class Field>
constexpr bool kIsOptional<std::optional<Field>> = true;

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

template <class Field>
void Read(Packet& packet, Field& field) {
    const auto readAll = [&](auto&... fields) { (Read(packet, fields), ...); };
    if constexpr (ListsFields<Field>) {
        std::apply(readAll, Field::Fields(field));
    } else if constexpr (PassesFields<Field>) {
        Field::Fields(field, readAll);
    } else if constexpr (kIsOptional<Field>) {
        Read(packet, field.emplace());
    } else if constexpr (std::is_enum_v<Field>) {
        field = static_cast<Field>(packet.ReadInt());
    } else {
        field = ReadRecord<Field>(packet);
    }
}

inline void Write(Packet& packet, MpPoint field) {
    packet.Write(field.x);
    packet.Write(field.z);
}
inline void Write(Packet& packet, std::int8_t field) {
    packet.Write(static_cast<std::uint8_t>(field));
}

/// An enumeration travels as an int, an optional only where it is there, and what is neither a
/// value nor a layout as a compressed record.
template <class Field>
void Write(Packet& packet, const Field& field) {
    const auto writeAll = [&](const auto&... fields) { (Write(packet, fields), ...); };
    if constexpr (ListsFields<const Field>) {
        std::apply(writeAll, Field::Fields(field));
    } else if constexpr (PassesFields<const Field>) {
        Field::Fields(field, writeAll);
    } else if constexpr (kIsOptional<Field>) {
        Write(packet, field.value());
    } else if constexpr (std::is_enum_v<Field>) {
        packet.Write(static_cast<std::int32_t>(field));
    } else if constexpr (std::is_arithmetic_v<Field> || requires { packet.Write(field); }) {
        packet.Write(field);
    } else {
        WriteRecord(packet, field);
    }
}

}  // namespace WireFields

/// One field, or the struct that a whole message is.
template <class Field>
Field ReadField(Packet& packet) {
    Field field{};
    WireFields::Read(packet, field);
    return field;
}

template <class Layout>
Layout ReadLayout(Packet& packet) {
    return ReadField<Layout>(packet);
}

/// `fields` is a tuple of references.
template <class Fields>
void ReadFields(Packet& packet, Fields fields) {
    std::apply([&](auto&... field) { (WireFields::Read(packet, field), ...); }, fields);
}

template <class Layout>
void WriteLayout(Packet& packet, const Layout& layout) {
    WireFields::Write(packet, layout);
}

/// A request or an answer: `MakeMessage(RequestsID::REPLACE, databaseId, x, y, layout)`. Each field
/// travels by its C++ type, so a long must be a `std::int64_t`.
template <class... Fields>
Packet MakeMessage(RequestsID id, const Fields&... fields) {
    Packet packet(id);
    (WireFields::Write(packet, fields), ...);
    return packet;
}

// ---- Lists of structs

/// The nearest value that fits.
template <class Wire>
Wire Fit(int value) {
    return static_cast<Wire>(
        std::clamp<int>(value, std::numeric_limits<Wire>::min(), std::numeric_limits<Wire>::max()));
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

}  // namespace Orvessa::Keepwright
