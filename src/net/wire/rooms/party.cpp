/*
 * Puts a party's status into a packet and takes it out again in the same order; the reader also
 * accepts a message that ends after the members or after the rejoin key.
 */
#include "net/wire/rooms/party.hpp"

namespace Orvessa::Keepwright {

void WritePartyStatus(Packet& packet, const PartyStatus& status) {
    WriteLayout(packet, status);
    packet.Write(static_cast<std::int32_t>(status.members.size()));
    for (const PartyMember& member : status.members) {
        WriteLayout(packet, member);
    }
    packet.Write(status.rejoinKey);
    packet.Write(status.rewardN);
    packet.Write(status.rewardCap);
    WriteLayout(packet, status.invitation);
}

PartyStatus ReadPartyStatus(Packet& packet) {
    auto status = ReadLayout<PartyStatus>(packet);
    status.members = ReadLayouts<PartyMember>(packet, packet.ReadInt());
    if (packet.UnreadLength() >= static_cast<int>(sizeof(std::int32_t))) {
        status.rejoinKey = packet.ReadString();
    }
    // Nothing left after the key leaves `rewardN` at -1. Otherwise both numbers and the invitation
    // must follow together.
    if (packet.UnreadLength() > 0) {
        status.rewardN = packet.ReadInt();
        status.rewardCap = packet.ReadInt();
        status.invitation = ReadLayout<PartyInvitation>(packet);
    }
    return status;
}

}  // namespace Orvessa::Keepwright
