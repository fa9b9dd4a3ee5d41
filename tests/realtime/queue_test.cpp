// What the client makes of the state of an event's queue.
#include "net/wire/war/queue.hpp"

#include <gtest/gtest.h>

#include "realtime/queue/queue_state.hpp"

namespace Orvessa::Keepwright {
namespace {

// Sets up a queue's state or fills it from packets and checks the countdown and the fields that
// result. Time is passed in as seconds, and the remaining time follows from secs and secsAt.
TEST(QueueState, CountsDownFromTheMomentOfTheAnswer) {
    QueueState state;
    state.status.secs = 75;
    state.secsAt = 100;
    // 74.1 seconds are left and are rounded up, so the clock never shows less than remains.
    EXPECT_EQ(state.Say("{left}", 100.9), "01:15");
    EXPECT_EQ(state.Say("{left}", 101), "01:14");
    EXPECT_EQ(state.Say("{left}", 500), "00:00");
    EXPECT_EQ(QueueState::Mmss(6000), "100:00");
}

TEST(QueueState, ReadsAnswersOfOlderServersToo) {
    const WarQueueStatus told{.queue = {.window = 1, .reg = "19:50", .practice = true},
                              .slots = "20:00,22:00"};
    Packet whole;
    WriteLayout(whole, told);
    QueueState state{.slots = "12:00"};
    state.Read(whole, 5);
    EXPECT_EQ(state.Slots(" · "), "20:00 · 22:00");
    EXPECT_TRUE(state.status.practice);
    EXPECT_FALSE(state.isPracticeFull);

    Packet older;
    std::apply([&](const auto&... field) { (RoomFields::Write(older, field), ...); },
               BfQueueStatus::FirstFields(told.queue));
    state.Read(older, 5);
    // A field missing from the answer falls back to its default, while the slots learnt earlier
    // are kept.
    EXPECT_FALSE(state.status.practice);
    EXPECT_FALSE(state.isPracticeFull) << "it never had any";
    EXPECT_EQ(state.slots, "20:00,22:00");
    // The packet has been read to its end, so even the first fields are missing now, and those are
    // required.
    EXPECT_THROW(state.Read(older, 5), PacketError);
}

}  // namespace
}  // namespace Orvessa::Keepwright
