// Records inside packets, and whole messages written in one call.
#pragma once

#include "data/compress.hpp"
#include "data/serialize.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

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

/// A value by its C++ type (so a long must be a `std::int64_t`), an enumeration as an int, and
/// anything else as a compressed record.
template <class Field>
void WriteField(Packet& packet, const Field& field) {
    if constexpr (std::is_enum_v<Field>) {
        packet.Write(static_cast<std::int32_t>(field));
    } else if constexpr (std::is_arithmetic_v<Field> || requires { packet.Write(field); }) {
        packet.Write(field);
    } else {
        WriteRecord(packet, field);
    }
}

/// A request or an answer: `MakeMessage(RequestsID::REPLACE, databaseId, x, y, layout)`.
template <class... Fields>
Packet MakeMessage(RequestsID id, const Fields&... fields) {
    Packet packet(id);
    (WriteField(packet, fields), ...);
    return packet;
}

}  // namespace Orvessa::Keepwright
