// Any reads, in any order, stay inside the packet and fail only with `PacketError`.
// The bytes before the first FF choose the reads; the rest is the packet.
#include <algorithm>
#include <cstdlib>

#include "net/wire/packet.hpp"

namespace {

using namespace Orvessa;
using Keepwright::Packet;

constexpr std::uint8_t kEndOfScript = 0xFF;
constexpr std::uint8_t kPeekBit = 0x80;

constexpr void (*kReads[])(Packet&, bool) = {
    [](Packet& packet, bool move) { packet.ReadByte(move); },
    [](Packet& packet, bool move) { packet.ReadShort(move); },
    [](Packet& packet, bool move) { packet.ReadInt(move); },
    [](Packet& packet, bool move) { packet.ReadLong(move); },
    [](Packet& packet, bool move) { packet.ReadFloat(move); },
    [](Packet& packet, bool move) { packet.ReadBool(move); },
    [](Packet& packet, bool move) { packet.ReadBytes(packet.ReadInt(), move); },
    [](Packet& packet, bool move) { packet.ReadString(move); },
    [](Packet& packet, bool move) { packet.ReadVector3(move); },
    [](Packet& packet, bool move) { packet.ReadQuaternion(move); },
    [](Packet& packet, bool) { packet.Reset(false); },
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::uint8_t* end = data + size;
    const std::uint8_t* endOfScript = std::find(data, end, kEndOfScript);
    Packet packet(endOfScript == end ? Bytes() : Bytes(endOfScript + 1, end));
    for (const std::uint8_t step : ByteView(data, endOfScript)) {
        try {
            kReads[step % std::size(kReads)](packet, (step & kPeekBit) == 0);
        } catch (const Keepwright::PacketError&) {
            // The script goes on: a failed read must leave the packet usable.
        }
        if (packet.UnreadLength() < 0 || packet.UnreadLength() > packet.Length()) {
            std::abort();
        }
    }
    return 0;
}
