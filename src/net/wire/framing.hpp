// Frames on the wire: an int length, then that many bytes, of which the first four are the kind.
#pragma once

#include <cstdint>
#include <vector>

#include "core/bytes.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Tidewire {

inline constexpr std::int32_t kMaxFrameBytes = 64 * 1024 * 1024;

/// The whole frame of a game message: length, the kind `CUSTOM`, the message.
Bytes FrameOfMessage(Client::Packet message);

/// The one frame of a datagram, without its length. Throws `PacketError` when it holds none.
Bytes FrameOfDatagram(ByteView datagram);

/// Cuts a byte stream into frames, wherever the reads happened to end.
class FrameSplitter {
public:
    enum class Fault {
        None,
        EmptyFrame,  ///< a length below 1
        OverLong,    ///< a length above the limit
    };

    struct Result {
        std::vector<Bytes> frames;  ///< without their lengths
        /// What followed the frames. A fault discards everything that was buffered.
        Fault fault = Fault::None;
    };

    Result CheckData(ByteView received);

    /// For the frames from now on; at first it is `kMaxFrameBytes`.
    void SetLimit(std::int32_t bytes) { limit_ = bytes; }

    /// Never more than one unfinished frame.
    std::size_t BufferedBytes() const { return receivedData_.size(); }

private:
    std::int32_t limit_ = kMaxFrameBytes;
    Bytes receivedData_;
};

}  // namespace Orvessa::Tidewire
