/*
 * Packs the battlefield's state into the tail of a snapshot and unpacks it in the same order.
 * Structures, soldiers, fronts and heroes each follow a bool that says whether they were sent;
 * sacks and events have none and come every time.
 */
#include "net/wire/battlefield/tail.hpp"

#include <algorithm>
#include <limits>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kUnitsAMetre = 20.0f;

template <class Layout, class Count = std::uint8_t>
void WriteOptional(Packet& packet, const std::optional<std::vector<Layout>>& layouts) {
    // The bool keeps "unchanged" apart from "now empty": an absent list writes false, an empty one
    // writes true and a count of 0.
    packet.Write(layouts.has_value());
    if (layouts) {
        WriteRoomList<Layout, Count>(packet, *layouts);
    }
}

template <class Layout>
std::optional<std::vector<Layout>> ReadOptional(Packet& packet) {
    return packet.ReadBool() ? std::optional(ReadRoomList<Layout>(packet)) : std::nullopt;
}

std::optional<BfTail::Fronts> ReadFronts(Packet& packet) {
    if (!packet.ReadBool()) {
        return std::nullopt;
    }
    // No count is sent: both ends rely on the array's fixed six entries.
    BfTail::Fronts fronts;
    std::ranges::generate(fronts, [&] { return packet.ReadShort(); });
    return fronts;
}

void WriteFronts(Packet& packet, const std::optional<BfTail::Fronts>& fronts) {
    packet.Write(fronts.has_value());
    if (fronts) {
        for (const std::int16_t front : *fronts) {
            packet.Write(front);
        }
    }
}

}  // namespace

std::int16_t ToBfUnits(float metres) {
    constexpr float kMost = std::numeric_limits<std::int16_t>::max();
    // 1.5 m becomes 30. The clamp comes before the narrowing: 2000 m would be 40000, which wraps
    // to a negative place, but stays at 32767, about 1638 m.
    return static_cast<std::int16_t>(RoundToInt(Clamp(metres * kUnitsAMetre, -kMost, kMost)));
}

float FromBfUnits(std::int16_t units) {
    return static_cast<float>(units) / kUnitsAMetre;
}

BfTail ReadBfTail(Packet& packet) {
    BfTail tail;
    tail.state = ReadLayout<BfState>(packet);
    if (tail.state.bfTeam > 1) {
        throw PacketError("no such team");
    }
    tail.structures = ReadOptional<BfStructureState>(packet);
    // Soldiers are read apart from the other lists because their count is a short, matching the
    // `std::int16_t` in `WriteBfTail`.
    if (packet.ReadBool()) {
        tail.npcs = ReadLayouts<BfNpcState>(packet, packet.ReadShort());
    }
    tail.sacks = ReadRoomList<BfSack>(packet);
    tail.fronts = ReadFronts(packet);
    tail.heroes = ReadOptional<BfHeroExtra>(packet);
    tail.events = ReadRoomList<BfEvent>(packet);
    return tail;
}

void WriteBfTail(Packet& packet, const BfTail& tail) {
    WriteLayout(packet, tail.state);
    WriteOptional(packet, tail.structures);
    WriteOptional<BfNpcState, std::int16_t>(packet, tail.npcs);
    WriteRoomList(packet, tail.sacks);
    WriteFronts(packet, tail.fronts);
    WriteOptional(packet, tail.heroes);
    WriteRoomList(packet, tail.events);
}

}  // namespace Orvessa::Keepwright
