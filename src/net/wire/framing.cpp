/*
 * Builds frames from messages and takes them out of datagrams or a byte stream, where `CheckData`
 * keeps an unfinished frame until a later call completes it.
 */
#include "net/wire/framing.hpp"

#include <cstring>

namespace Orvessa::Tidewire {

Bytes FrameOfMessage(Client::Packet message) {
    message.SetID(Client::Packet::ID::CUSTOM);
    message.WriteLength();
    return message.ToArray();
}

Bytes FrameOfDatagram(ByteView datagram) {
    Client::Packet packet(Bytes(datagram.begin(), datagram.end()));
    return packet.ReadBytes(packet.ReadInt());
}

FrameSplitter::Result FrameSplitter::CheckData(ByteView received) {
    receivedData_.insert(receivedData_.end(), received.begin(), received.end());

    Result result;
    ByteView unread = receivedData_;
    std::int32_t length = 0;
    while (unread.size() >= sizeof(length)) {
        // Copied, since a length may start at an unaligned address.
        std::memcpy(&length, unread.data(), sizeof(length));
        if (length < 1 || length > limit_) {
            result.fault = length < 1 ? Fault::EmptyFrame : Fault::OverLong;
            // Frames cut before the fault are still returned; the rest is dropped, because without
            // a usable length the next frame's start is unknown.
            unread = {};
            break;
        }
        const ByteView body = unread.subspan(sizeof(length));
        // With a length of 5 and 3 bytes behind it, all 7 bytes stay buffered, length included.
        if (body.size() < static_cast<std::size_t>(length)) {
            break;
        }
        result.frames.emplace_back(body.begin(), body.begin() + length);
        unread = body.subspan(length);
    }

    if (unread.size() < receivedData_.size()) {
        // A fresh buffer, so that the room of a large frame is given back too.
        receivedData_ = Bytes(unread.begin(), unread.end());
    }
    return result;
}

}  // namespace Orvessa::Tidewire
