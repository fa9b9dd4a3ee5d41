/*
 * Takes the tail about the own hero out of a packet; the slow read here goes to the next mover
 * completed and is then zeroed.
 */
#include "realtime/entities/own_status.hpp"

namespace Orvessa::Keepwright {

bool MpOwnStatus::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    constexpr int kLongestWithoutText = 3;
    if (tag != MpCodes::TAIL_OWN_STATUS) {
        return false;
    }
    if (packet.UnreadLength() >= 2) {
        mySlw = packet.ReadByte();
        myTrSt = packet.ReadByte();
    }
    // With three unread bytes or fewer no text is read, and the earlier code stays.
    if (packet.UnreadLength() > kLongestWithoutText) {
        myTrCode = packet.ReadString();
    }
    return true;
}

}  // namespace Orvessa::Keepwright
