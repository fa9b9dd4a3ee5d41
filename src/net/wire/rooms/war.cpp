/*
 * Turns the blocks that a war adds to a snapshot into bytes and back. Each tail pairs a `Read`
 * with a `Write` that handle the same fields in the same order, and the helpers at the top share
 * the work on places, teams and list lengths. Lists come in two kinds: those counted by a byte,
 * which the helper here cuts to fit when writing, and those counted by a short, which are checked
 * against the bytes left when reading. The packet's position is the only state, so a change on one
 * side needs its match on the other.
 */
#include "net/wire/rooms/war.hpp"

#include <algorithm>

#include "net/wire/battlefield/tail.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kLongestList = 255;

MpPoint ReadPlace(Packet& packet) {
    const float x = FromBfUnits(packet.ReadShort());
    return {x, FromBfUnits(packet.ReadShort())};
}

void WritePlace(Packet& packet, MpPoint place) {
    packet.Write(ToBfUnits(place.x));
    packet.Write(ToBfUnits(place.z));
}

// Teams are 0 and 1. A 2 throws here, before it can get into a squad or a cart.
std::uint8_t ReadTeam(Packet& packet) {
    const std::uint8_t team = packet.ReadByte();
    if (team > 1) {
        throw PacketError("no such team");
    }
    return team;
}

/// The length of a list of records, each of which takes so many bytes at least.
int ReadCount(Packet& packet, int recordBytes) {
    const int count = packet.ReadShort();
    // Dividing the bytes left avoids a product that could overflow. With 20 bytes left and records
    // of 7, at most 2 fit, so a count of 3 throws before any record is read. A negative short is
    // refused as well.
    if (count < 0 || count > packet.UnreadLength() / recordBytes) {
        throw PacketError("a war tail with an impossible count");
    }
    return count;
}

/// Writes the length of a list that a byte counts, and gives it. What lies beyond is left out.
template <class Entry>
int WriteByteCount(Packet& packet, const std::vector<Entry>& list) {
    // For 300 entries this writes and returns 255. Callers must loop to the returned count, not to
    // the list's size, or the surplus would be read as the next field.
    const int count = std::min(Count(list), kLongestList);
    packet.Write(static_cast<std::uint8_t>(count));
    return count;
}

}  // namespace

WarOverviewTail WarOverviewTail::Read(Packet& packet) {
    WarOverviewTail tail;
    for (int left = packet.ReadByte(); left > 0; --left) {
        Squad squad{.at = ReadPlace(packet)};
        squad.team = ReadTeam(packet);
        squad.men = packet.ReadByte();
        squad.sid = packet.ReadShort();
        squad.kind = packet.ReadByte();
        // Exactly 1 means that the three bytes of a `WarSquadState` follow; any other value leaves
        // `own` empty and reads nothing more for this squad.
        if (packet.ReadByte() == 1) {
            squad.own = ReadLayout<WarSquadState>(packet);
        }
        tail.squads.push_back(squad);
    }
    for (int left = packet.ReadByte(); left > 0; --left) {
        tail.spots.push_back(ReadPlace(packet));
    }
    tail.gold = packet.ReadInt();
    return tail;
}

void WarOverviewTail::Write(Packet& packet) const {
    packet.Write(kTag);
    // Past 255 squads the end of the list is dropped, so the viewer's own survive a cut only if
    // they come first.
    const int squadCount = WriteByteCount(packet, squads);
    for (int i = 0; i < squadCount; ++i) {
        const Squad& squad = squads[i];
        WritePlace(packet, squad.at);
        packet.Write(squad.team);
        packet.Write(squad.men);
        packet.Write(squad.sid);
        packet.Write(squad.kind);
        packet.Write(squad.own.has_value());
        if (squad.own) {
            WriteLayout(packet, *squad.own);
        }
    }
    const int spotCount = WriteByteCount(packet, spots);
    for (int i = 0; i < spotCount; ++i) {
        WritePlace(packet, spots[i]);
    }
    packet.Write(gold);
}

WarPlotTail WarPlotTail::Read(Packet& packet) {
    // The seven one-byte fields of `Building`. It must not exceed the real size of a record, or
    // complete lists would be refused.
    constexpr int kBuildingBytes = 7;
    WarPlotTail tail{.plot = packet.ReadByte()};
    tail.name = packet.ReadString();
    tail.mine = packet.ReadBool();
    tail.buildings = ReadLayouts<Building>(packet, ReadCount(packet, kBuildingBytes));
    return tail;
}

void WarPlotTail::Write(Packet& packet) const {
    packet.Write(kTag);
    packet.Write(plot);
    packet.Write(name);
    packet.Write(mine);
    packet.Write(static_cast<std::int16_t>(buildings.size()));
    for (const Building& building : buildings) {
        WriteLayout(packet, building);
    }
}

WarBuildingsTail WarBuildingsTail::Read(Packet& packet) {
    WarBuildingsTail tail{.plot = packet.ReadByte()};
    // A record is a single byte here, so the count may be as large as the number of bytes left.
    for (int left = ReadCount(packet, 1); left > 0; --left) {
        tail.buildings.push_back(packet.ReadByte());
    }
    return tail;
}

void WarBuildingsTail::Write(Packet& packet) const {
    packet.Write(kTag);
    packet.Write(plot);
    packet.Write(static_cast<std::int16_t>(buildings.size()));
    packet.Write(ByteView(buildings));
}

WarWallsTail WarWallsTail::Read(Packet& packet) {
    WarWallsTail tail{.plot = packet.ReadByte()};
    for (int left = packet.ReadByte(); left > 0; --left) {
        tail.fallen.push_back(packet.ReadShort());
    }
    return tail;
}

void WarWallsTail::Write(Packet& packet) const {
    packet.Write(kTag);
    packet.Write(plot);
    const int count = WriteByteCount(packet, fallen);
    for (int i = 0; i < count; ++i) {
        packet.Write(fallen[i]);
    }
}

std::optional<WarArmyTail> WarArmyTail::Read(Packet& packet) {
    constexpr int kTooFewBytes = 2;
    // The fields take three bytes, a short and a byte. With two or fewer left the result is empty
    // and the packet has not moved.
    if (packet.UnreadLength() <= kTooFewBytes) {
        return std::nullopt;
    }
    const std::int16_t cap = packet.ReadShort();
    return WarArmyTail{.cap = cap, .sqMax = packet.ReadByte()};
}

void WarArmyTail::Write(Packet& packet) const {
    packet.Write(kTag);
    packet.Write(cap);
    packet.Write(sqMax);
}

WarCartsTail WarCartsTail::Read(Packet& packet) {
    WarCartsTail tail;
    for (int left = packet.ReadByte(); left > 0; --left) {
        Cart cart{.at = ReadPlace(packet)};
        cart.team = ReadTeam(packet);
        cart.hp = packet.ReadByte();
        tail.carts.push_back(cart);
    }
    return tail;
}

void WarCartsTail::Write(Packet& packet) const {
    packet.Write(kTag);
    const int count = WriteByteCount(packet, carts);
    for (int i = 0; i < count; ++i) {
        WritePlace(packet, carts[i].at);
        packet.Write(carts[i].team);
        packet.Write(carts[i].hp);
    }
}

WarOwnersTail WarOwnersTail::Read(Packet& packet) {
    return {.owners = ReadRoomList<Owner>(packet)};
}

void WarOwnersTail::Write(Packet& packet) const {
    packet.Write(kTag);
    WriteRoomList(packet, owners);
}

}  // namespace Orvessa::Keepwright
