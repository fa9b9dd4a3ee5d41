/*
 * Pins down the byte layout of packets and how the read position moves. Values are appended by
 * Write and taken back in the same order by the typed reads, which move on unless they are passed
 * false. A read that does not fit throws PacketError and leaves the position where it was. Records
 * travel as a counted gzip stream among plain fields.
 */
#include "net/wire/packet.hpp"

#include <gmock/gmock.h>

#include "data/battle_report.hpp"
#include "net/wire/message.hpp"
#include "tests/support/core/hex.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::Hex;

TEST(Packet, WritesAndReadsEveryValueInItsWireForm) {
    // Numbers go lowest byte first: -2 is FE FF as a short, and 1.5f, 0x3FC00000, is 00 00 C0 3F.
    // A string's count is in bytes, so "đa" has 3, and a null string is written as an empty one.
    // Raw bytes get no count.
    const Bytes wire =
        Hex("7F | FE FF | FE FF FF FF | 08 07 06 05 04 03 02 01 | 00 00 C0 3F | 01 | AA BB |"
            "03 00 00 00 C4 91 61 | 00 00 00 00 | 00 00 80 3F 00 00 00 40 00 00 40 40 |"
            "00 00 80 3F 00 00 00 40 00 00 40 40 00 00 80 40");
    const glm::vec3 vector(1, 2, 3);
    // The constructor takes w first, but the wire has x, y, z, w.
    const glm::quat rotation(/*w=*/4, 1, 2, 3);

    Packet written;
    written.Write(std::uint8_t{0x7F});
    written.Write(std::int16_t{-2});
    written.Write(-2);
    written.Write(std::int64_t{0x0102030405060708});
    written.Write(1.5f);
    written.Write(true);
    written.Write(Hex("AA BB"));
    written.Write("đa");
    written.Write(static_cast<const char*>(nullptr));
    written.Write(vector);
    written.Write(rotation);
    EXPECT_EQ(written.ToArray(), wire);

    Packet read(wire);
    EXPECT_EQ(read.ReadByte(), 0x7F);
    EXPECT_EQ(read.ReadShort(), -2);
    EXPECT_EQ(read.ReadInt(), -2);
    EXPECT_EQ(read.ReadLong(), 0x0102030405060708);
    EXPECT_EQ(read.ReadFloat(), 1.5f);
    EXPECT_TRUE(read.ReadBool());
    EXPECT_EQ(read.ReadBytes(2), Hex("AA BB"));
    EXPECT_EQ(read.ReadString(), "đa");
    EXPECT_EQ(read.ReadString(), "");
    EXPECT_EQ(read.ReadVector3(false), vector);
    EXPECT_EQ(read.ReadVector3(), vector);
    EXPECT_EQ(read.ReadQuaternion(), rotation);
    EXPECT_EQ(read.UnreadLength(), 0);
}

TEST(Packet, AReadThatDoesNotFitNamesItsTypeAndMovesNothing) {
    const struct {
        const char* bytes;
        std::function<void(Packet&)> read;
        std::string type;
    } cases[] = {
        {"", [](Packet& p) { p.ReadByte(); }, "byte"},
        {"", [](Packet& p) { p.ReadBool(); }, "bool"},
        {"01", [](Packet& p) { p.ReadShort(); }, "short"},
        {"01 02 03", [](Packet& p) { p.ReadInt(); }, "int"},
        {"01 02 03 04 05 06 07", [](Packet& p) { p.ReadLong(); }, "long"},
        {"01 02 03", [](Packet& p) { p.ReadFloat(); }, "float"},
        {"00 00 00 00 00 00 00 00", [](Packet& p) { p.ReadVector3(); }, "float"},
        {"", [](Packet& p) { p.ReadBytes(0); }, "byte[]"},
        {"01", [](Packet& p) { p.ReadBytes(-1); }, "byte[]"},
        {"01", [](Packet& p) { p.ReadBytes(INT32_MAX); }, "byte[]"},
        {"01 00", [](Packet& p) { p.ReadString(); }, "string"},
        {"04 00 00 00 61 62 63", [](Packet& p) { p.ReadString(); }, "string"},
        {"FF FF FF FF 61", [](Packet& p) { p.ReadString(); }, "string"},
        {"FF FF FF 7F 61", [](Packet& p) { p.ReadString(); }, "string"},
    };
    for (const auto& c : cases) {
        Packet packet(Hex(c.bytes));
        EXPECT_THAT([&] { c.read(packet); }, testing::ThrowsMessage<PacketError>(
                                                 "Could not read value of type '" + c.type + "'!"));
        EXPECT_EQ(packet.UnreadLength(), packet.Length()) << c.type;
    }
}

TEST(Packet, KeepsItsPlaceThroughPeeksAppendsAndResets) {
    Packet packet(Hex("02 00 00 00 61 FF"));
    EXPECT_TRUE(packet.ReadBool(false));
    // The count of 2 is passed although the text is only peeked at, so 2 of 6 bytes stay unread.
    // FF is not valid UTF-8 and becomes U+FFFD.
    EXPECT_EQ(packet.ReadString(false), "a\uFFFD");
    EXPECT_EQ(packet.UnreadLength(), 2);
    packet.SetBytes(Hex("00"));
    EXPECT_EQ(packet.UnreadLength(), 3);
    // Steps back by four bytes, the size of one int, and keeps the content. With true the packet
    // is emptied.
    packet.Reset(false);
    EXPECT_EQ(packet.ReadInt(), 2);
    packet.Reset(true);
    EXPECT_EQ(packet.Length(), 0);
    EXPECT_EQ(packet.UnreadLength(), 0);
}

TEST(Payload, ARecordIsACountedGzipStreamBetweenOtherFields) {
    Packet packet = MakeMessage(RequestsID::BATTLEFRAME, Data::BattleFrameUnit{.x = 12}, true);
    EXPECT_EQ(packet.ReadInt(), 13);
    // The 9 bytes that are not in the stream are the message id, the count itself and the bool at
    // the end, 4 + 4 + 1.
    EXPECT_EQ(packet.ReadInt(), packet.Length() - 9);
    EXPECT_EQ(packet.ReadBytes(2, false), Hex("1F 8B"));
    // Goes back to the count, which ReadRecord needs in front of the stream. The two bytes before
    // were only peeked at.
    packet.Reset(false);
    EXPECT_EQ(ReadRecord<Data::BattleFrameUnit>(packet).x, 12);
    EXPECT_TRUE(packet.ReadBool());
}

}  // namespace
}  // namespace Orvessa::Keepwright
