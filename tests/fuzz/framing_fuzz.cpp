// However a stream is cut into reads, it gives the same frames up to its first bad length.
// The first byte of the input chooses the size of the reads.
#include <algorithm>
#include <cstdlib>

#include "net/wire/framing.hpp"

namespace {

using namespace Orvessa;
using Tidewire::FrameSplitter;

std::vector<Bytes> FramesOf(ByteView stream, std::size_t readSize) {
    FrameSplitter splitter;
    std::vector<Bytes> frames;
    while (!stream.empty()) {
        const std::size_t count = std::min(readSize, stream.size());
        const FrameSplitter::Result result = splitter.CheckData(stream.first(count));
        frames.insert(frames.end(), result.frames.begin(), result.frames.end());
        if (result.fault != FrameSplitter::Fault::None) {
            break;
        }
        stream = stream.subspan(count);
    }
    return frames;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) {
        return 0;
    }
    const ByteView stream(data + 1, size - 1);
    if (FramesOf(stream, data[0] + 1) != FramesOf(stream, size)) {
        std::abort();
    }
    try {
        Tidewire::FrameOfDatagram(stream);
    } catch (const Keepwright::PacketError&) {
        // The one way in which a datagram may be refused.
    }
    return 0;
}
