/*
 * Checks gzip compression and its asynchronous use together with serialization. Handmade bytes
 * test reading on its own, round trips test both directions, and damaged, cut or oversized input
 * must end in a RecordError.
 */
#include <gtest/gtest.h>

#include "data/serialize.hpp"
#include "tests/support/data/sample_player.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

TEST(Compress, ReadsAForeignGzipStreamButNoCutOrDamagedOne) {
    // "abc" as one stored block, followed by its CRC-32 and its length.
    Bytes stream = {0x1f, 0x8b, 8,   0,   0,   0,    0,    0,    0,    0xff, 1, 3, 0,
                    0xfc, 0xff, 'a', 'b', 'c', 0xc2, 0x41, 0x24, 0x35, 3,    0, 0, 0};
    EXPECT_EQ(Decompress(stream), "abc");
    // Every proper prefix is tried, from no bytes up to one short of the full 26, so even a cut
    // inside the trailing length must be noticed.
    for (std::size_t size = 0; size < stream.size(); ++size) {
        EXPECT_THROW(Decompress(ByteView(stream).first(size)), RecordError) << size;
    }
    // Index 16 is the letter b; the block still has a valid form, and only the checksum gives the
    // change away.
    stream[16] = 'x';
    EXPECT_THROW(Decompress(stream), RecordError);
    EXPECT_THROW(Decompress(AsBytes("<Player />")), RecordError);
}

TEST(Compress, RoundTripsAroundTheBufferSize) {
    for (const std::size_t size : {0, 1, 4095, 4096, 4097, 8192}) {
        const std::string text(size, 'x');
        EXPECT_EQ(Decompress(Compress(text)), text);
    }
}

TEST(Compress, StopsABomb) {
    // One byte over the limit, though the repeated letter packs into very little, so the size must
    // be checked on the output.
    const Bytes bomb = Compress(std::string(kMaxPayloadBytes + 1, 'x'));
    EXPECT_THROW(Decompress(bomb), RecordError);
}

TEST(SerializeAsync, CarriesAWholeTownAndDeliversFailures) {
    const Player player = SamplePlayer(300);
    const Bytes payload = CompressAsync(SerializeAsync(player).get()).get();
    const Player received = DesrializeAsync<Player>(DecompressAsync(payload).get()).get();
    EXPECT_EQ(received.buildings.size(), 300u);
    EXPECT_EQ(Serialize(received), Serialize(player));

    std::future<Player> broken = DesrializeAsync<Player>("<Player>");
    // Waiting does not throw: the failure is kept in the future and comes out of get().
    broken.wait();
    EXPECT_TRUE(IsReady(broken));
    EXPECT_THROW(broken.get(), RecordError);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
