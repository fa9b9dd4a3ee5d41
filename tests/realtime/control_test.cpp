// What the own hero of a room aims at, and how the 3v3 match is worded.
#include <gtest/gtest.h>

#include "realtime/control/target_choice.hpp"
#include "realtime/control/walk_goal.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/party/party_lobby.hpp"

namespace Orvessa::Keepwright {
namespace {

// Checks choices that the client makes on its own from plain lists and states: which target to
// attack or pick by a tap, where a walk can end, and what the 3v3 match and the lobby say. Each
// test fills in just the fields it needs and passes positions and times itself, so nothing waits
// for a real clock or camera.
TEST(MpTargetChoice, TakesTheNearestOfTheForemostKindInSight) {
    const std::vector<MpTarget> targets = {
        {.code = 1, .kind = MpTarget::Hero, .at = {8.1f, 0, 0}, .sight = 8},
        {.code = 1001, .at = {6.9f, 0, 0}},
        {.code = 1002, .at = {5, 0, 0}},
        {.code = 30001, .kind = MpTarget::Structure, .at = {6, 0, 0}, .radius = 4, .sight = 9},
        {.code = 30002, .kind = MpTarget::Structure, .at = {1, 0, 0}, .radius = 2, .sight = 0},
    };
    const std::span all(targets);
    EXPECT_EQ(MpTargetChoice::Nearest(all, {})->code, 1002);
    // From 0.2 the hero is 7.9 away and inside his sight of 8, so he goes before the nearer foes.
    // From 0 he was at 8.1 and did not count.
    EXPECT_EQ(MpTargetChoice::Nearest(all, {0.2f, 0, 0})->code, 1);
    // A structure is measured from its edge: 11 - 4 = 7, within 9. Structure 30002 would be
    // nearer, at 6 - 2 = 4, but has a sight of 0.
    EXPECT_EQ(MpTargetChoice::Nearest(all, {-5, 0, 0})->code, 30001);
    EXPECT_EQ(MpTargetChoice::Nearest(all, {-8, 0, 0}), nullptr);
}

TEST(MpTargetChoice, ATapPrefersHeroesAndIsLenientWithStructures) {
    const std::vector<MpTarget> targets = {
        {.code = 1, .kind = MpTarget::Hero, .at = {100, 0, 0}},
        {.code = 1001, .at = {130, 0, 0}},
        {.code = 30001, .kind = MpTarget::Structure, .at = {300, 0, 0}},
        {.code = 2, .kind = MpTarget::Hero, .at = {500, 0, -1}},  // behind the camera
    };
    // Positions serve as screen positions as they stand. Only a negative z counts as behind the
    // camera.
    const auto screenOf = [](Vec3 at, float) { return at; };
    // At 116 the hero wins though 16 away against 14, and at 120 he is 20 away against 10 and
    // loses. A structure is still hit from 80 away but not from 100.
    const std::pair<float, int> cases[] = {{100, 1}, {116, 1},     {120, 1001},
                                           {200, 0}, {220, 30001}, {500, 0}};
    for (const auto& [x, code] : cases) {
        const MpTarget* picked = MpTargetChoice::Picked(targets, {x, 0}, 720, screenOf);
        EXPECT_EQ(picked != nullptr ? picked->code : 0, code) << x;
    }
}

TEST(WalkGoal, LiesAtTheEdgeOfWhatNobodyCanEnter) {
    ZarnMpGrid grid{.N = 20, .Cell = 1};
    for (int cell = 0; cell < grid.N * grid.N; ++cell) {
        const int x = cell / grid.N;
        grid.B.push_back(x >= 10 && x < 15);  // a wood right across, with a meadow behind it
    }
    const MpPoint own{2.5f, 8.5f};
    EXPECT_EQ(NearestReachable(grid, own, {12.5f, 3.5f}, 0), MpPoint(9.5f, 3.5f));
    // The meadow is free but cut off by the wood, so the goal falls back to the middle of the last
    // free cell on the near side, as close to the wish as can be reached.
    EXPECT_EQ(NearestReachable(grid, own, {17.5f, 3.5f}, 0), MpPoint(9.5f, 3.5f));
}

TEST(ChestMatchTexts, TellTheTimeAndTheTask) {
    using State = ChestMatchState;
    const State second{.taPhase = State::PLAYING, .taRound = 2, .taAtt = 1, .taLeft = 1, .taR1 = 3};
    EXPECT_EQ(ChestMatchTexts::Timer(second), "LƯỢT 2/2 · 0:01");
    // taLeft does not count seconds: 4545 reads as 150 seconds, about 30 to each. The rest is
    // rounded up, so the last 1 still shows 0:01.
    EXPECT_EQ(ChestMatchTexts::Timer({.taLeft = 4545}), "LƯỢT 1/2 · 2:30");
    // Side taAtt attacks and the other defends. The number in both texts is taR1, what the first
    // round brought.
    EXPECT_EQ(ChestMatchTexts::Objective(second, 0, false),
              "THỦ: GIỮ KHO, CHẶN NGƯỜI MANG RƯƠNG · GIỮ ĐỊCH ≤ 3 RƯƠNG");
    EXPECT_EQ(ChestMatchTexts::Objective(second, 1, false),
              "CÔNG: CƯỚP RƯƠNG Ở KHO ĐỊCH · VƯỢT 3 RƯƠNG ĐỂ THẮNG");
    // Whoever carries a chest is told only where to bring it, whether his side attacks or defends.
    EXPECT_EQ(ChestMatchTexts::Objective(second, 0, true), "MANG RƯƠNG VỀ CỜ XANH");
    EXPECT_EQ(ChestMatchTexts::Objective(second, 1, true), "MANG RƯƠNG VỀ CỜ ĐỎ");
}

TEST(PartyLobby, CountsTheWaitByItselfAndKnowsItsHours) {
    PartyLobby lobby;
    lobby.status.queued = true;
    lobby.status.waitSec = 50;
    lobby.waitAt = 100;
    EXPECT_EQ(lobby.DescribeSearch(109.9), "Đang tìm trận… 0:59");
    // 50 seconds told at 100 have grown to 60 by 110; at 109.9 the fraction is dropped and 59 is
    // shown.
    EXPECT_EQ(lobby.DescribeSearch(110), "Đang tìm trận… 1:00  (đang thêm máy cho đủ 3v3)");
    const auto at = [](int hour, int minute) {
        return DateTime::From({.hour = hour, .minute = minute});
    };
    EXPECT_FALSE(lobby.IsOpenAt(at(20, 44)));
    EXPECT_TRUE(lobby.IsOpenAt(at(20, 45)));
    // The opening minute belongs to the hours, the closing minute does not.
    EXPECT_FALSE(lobby.IsOpenAt(at(21, 40)));
    lobby.status.reg = "?";
    // Hours that cannot be read must not lock anyone out.
    EXPECT_TRUE(lobby.IsOpenAt(at(0, 0)));
}

TEST(PartyLobby, AnnouncesAHostOnceAMinute) {
    PartyLobby lobby;
    EXPECT_TRUE(lobby.ShouldAnnounce("Lan", 10));
    EXPECT_FALSE(lobby.ShouldAnnounce("Lan", 69));
    EXPECT_TRUE(lobby.ShouldAnnounce("Minh", 69));
    // Each host has a minute of his own: neither Minh's turn nor the refusal at 69 delays Lan, 60
    // seconds after 10.
    EXPECT_TRUE(lobby.ShouldAnnounce("Lan", 70));
}

}  // namespace
}  // namespace Orvessa::Keepwright
