/*
 * Feeds byte streams to a splitter in pieces and checks the frames it returns, the fault it
 * reports and the bytes it keeps. A frame is a length of four bytes, lowest first, and then its
 * payload. The splitter carries an unfinished frame from one call to the next, so a stream needs a
 * splitter of its own.
 */
#include "net/wire/framing.hpp"

#include <gtest/gtest.h>

#include "tests/support/core/hex.hpp"

namespace Orvessa::Keepwright {
namespace {

using Orvessa::Tidewire::FrameSplitter;
using Testing::Hex;

TEST(FrameSplitter, FindsTheSameFramesWhereverTheStreamIsCut) {
    const Bytes stream = Hex("05 00 00 00 01 02 03 04 05 | 01 00 00 00 FF | 02 00 00 00 00 00");
    const std::vector<Bytes> expected = {Hex("01 02 03 04 05"), Hex("FF"), Hex("00 00")};
    const ByteView all = stream;
    // The stream has 20 bytes, so both cuts run from 0 to 20. Equal cuts and cuts at the ends give
    // empty reads, which must change nothing.
    for (std::size_t first = 0; first <= all.size(); ++first) {
        for (std::size_t second = first; second <= all.size(); ++second) {
            FrameSplitter splitter;
            std::vector<Bytes> frames;
            for (const ByteView read :
                 {all.first(first), all.subspan(first, second - first), all.subspan(second)}) {
                std::ranges::move(splitter.CheckData(read).frames, std::back_inserter(frames));
            }
            ASSERT_EQ(frames, expected) << first << "," << second;
        }
    }
}

TEST(FrameSplitter, KeepsOnlyTheUnfinishedFrameWhenNoReadEndsOnABoundary) {
    FrameSplitter splitter;
    splitter.CheckData(Hex("01 00"));
    for (int i = 0; i < 100; ++i) {
        // Two bytes kept from before and the first two here make the length 1, AA completes the
        // frame, and the last two bytes begin the next.
        ASSERT_EQ(splitter.CheckData(Hex("00 00 AA | 01 00")).frames.size(), 1u);
    }
    EXPECT_EQ(splitter.BufferedBytes(), 2u);
}

TEST(FrameSplitter, ABadLengthDiscardsWhatFollowsButNotWhatCameBefore) {
    using enum FrameSplitter::Fault;
    const struct {
        std::string length;
        FrameSplitter::Fault fault;
        std::size_t buffered;
    } cases[] = {{"00 00 00 00", EmptyFrame, 0},
                 {"00 00 00 80", EmptyFrame, 0},
                 {"00 00 00 04", None, 9},
                 {"01 00 00 04", OverLong, 0},
                 {"FF FF FF 7F", OverLong, 0}};
    for (const auto& c : cases) {
        FrameSplitter splitter;
        const auto result =
            splitter.CheckData(Hex("01 00 00 00 AA " + c.length + " 01 00 00 00 BB"));
        EXPECT_EQ(result.frames, std::vector<Bytes>{Hex("AA")}) << c.length;
        EXPECT_EQ(result.fault, c.fault) << c.length;
        EXPECT_EQ(splitter.BufferedBytes(), c.buffered) << c.length;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
