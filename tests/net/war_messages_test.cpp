// The war's own messages.
#include <gtest/gtest.h>

#include "net/wire/rooms/war.hpp"

namespace Orvessa::Keepwright {
namespace {

// Writes a tail and takes its tag off again, which leaves the packet where Tail::Read expects it.
template <class Tail>
Packet Written(const Tail& tail) {
    Packet packet;
    tail.Write(packet);
    EXPECT_EQ(packet.ReadByte(), Tail::kTag);
    return packet;
}

TEST(WarMessages, AnOrderNamesItsSquadToTheLast) {
    const MpPoint to{100.125f, 37.5f};
    const std::int32_t packed = WarMarch{.sid = 5, .to = to}.Pack().value();
    // That is 5 * 2^22 + 400 * 2^11 + 150: the squad, then both coordinates in quarters. 100.125
    // is 400.5 quarters and becomes 400, which reads back as 100.
    EXPECT_EQ(packed, 0x14C8096) << "half a step goes to the even one";
    EXPECT_EQ(WarMarch::Unpack(packed).to, (MpPoint{100, 37.5f}));
    // The highest number fills the ten top bits and makes the packed value negative, so the sign
    // must not leak into the squad when it is unpacked.
    EXPECT_EQ(WarMarch::Unpack(WarMarch{.sid = 1023, .to = to}.Pack().value()).sid, 1023);
    EXPECT_EQ((WarMarch{.sid = 1024, .to = to}.Pack()), std::nullopt);
    EXPECT_EQ((WarMarch{.sid = -1, .to = to}.Pack()), std::nullopt);
}

TEST(WarMessages, AViewIsHeldToTheMessage) {
    EXPECT_EQ((WarView{{0.05f, 0.25f}}.Pack()), 2);
    // -3 is held to 0 and 9000 to sixteen set bits. Without the clamp one coordinate would spill
    // into the other's bits.
    EXPECT_EQ((WarView{{-3, 9000}}.Pack()), 65535);
    EXPECT_EQ(WarView::Unpack(WarView{{480, 320}}.Pack()).at, (MpPoint{480, 320}));
}

TEST(WarMessages, AnOverviewTellsMoreOfOnesOwnSquads) {
    const WarOverviewTail sent{
        .squads =
            {{.at = {12.5f, 300}, .men = 6, .sid = 700, .kind = 4, .own = WarSquadState{80, 3, 2}},
             {.at = {479.95f, 0}, .team = 1, .men = 2, .sid = 3, .kind = 10}},
        .spots = {{20, 40}},
        .gold = 12345};
    Packet packet = Written(sent);
    // A count, the own squad with 3 bytes more than the other's 10, a count of spots, one spot and
    // the gold.
    EXPECT_EQ(packet.UnreadLength(), 1 + 13 + 10 + 1 + 4 + 4);
    const WarOverviewTail read = WarOverviewTail::Read(packet);
    EXPECT_EQ(packet.UnreadLength(), 0);
    EXPECT_EQ(read.squads.at(0).own.value().state, WarSquadState::kFights | WarSquadState::kIsHit);
    EXPECT_EQ(read.squads[0].sid, 700);
    EXPECT_EQ(read.squads.at(1).at, (MpPoint{479.95f, 0}));
    EXPECT_FALSE(read.squads[1].own);
    EXPECT_EQ(read.spots, sent.spots);
    EXPECT_EQ(read.gold, 12345);
}

TEST(WarMessages, ACountThatCannotBeBreaksTheTail) {
    // A count of -1 is impossible, and a count of 2 promises more than the single byte that
    // follows.
    for (const std::int16_t count : {std::int16_t{-1}, std::int16_t{2}}) {
        Packet health;
        health.Write(std::uint8_t{3});
        health.Write(count);
        health.Write(std::uint8_t{100});
        EXPECT_THROW(WarBuildingsTail::Read(health), PacketError) << count;
    }
    Packet full = Written(WarPlotTail{.name = "Lam Sơn", .buildings = {{.id = 11}}});
    EXPECT_EQ(WarPlotTail::Read(full).buildings.size(), 1U);
    Packet noRoom;
    noRoom.Write(std::int16_t{140});
    // A tail that is cut short gives nullopt here, where the buildings' tail throws.
    EXPECT_EQ(WarArmyTail::Read(noRoom), std::nullopt) << "it ends before its last field";
}

}  // namespace
}  // namespace Orvessa::Keepwright
