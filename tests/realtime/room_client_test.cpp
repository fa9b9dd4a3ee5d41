// What the room client works out by itself, without a room.
#include <gtest/gtest.h>

#include "engine/math/directions.hpp"
#include "engine/render/camera.hpp"
#include "engine/text/rich_text.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "realtime/client_log.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/entities/samples.hpp"
#include "realtime/figures/room_hero.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/hud/team_chat.hpp"
#include "realtime/party/party.hpp"
#include "realtime/party/queue_event.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/tower/tower_hud.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZarnMpCore;

// Works through what the room client decides without a server: how it draws walkers between
// snapshots, what a click or tap means, whom it attacks and how it walks round obstacles. The
// later tests check what the lobby, chat, tower and queue make of the states they are given.
// Times, positions and packets are all supplied by the tests, and calls on one object follow each
// other as they would in play, since lobby, chat and clips remember earlier calls.
TEST(WalkOn, KeepsAnEvenPaceThroughWhatTheServerTells) {
    constexpr float kFrame = 1.0f / 60;
    const struct {
        float pace;  // metres a second
        float (*tell)(float way, float step);
    } cases[] = {
        {0.9f, [](float way, float) { return std::round(way * 20) / 20; }},
        // The inputs of a player come two at a time.
        {3.6f, [](float way, float step) { return 2 * step * std::round(way / step / 2); }},
    };
    for (const auto& [pace, tell] : cases) {
        MpSamples told(100);
        for (int tick = 0; tick < 100; ++tick) {
            told.Add({.t = double{TICK_MS} * tick, .x = tell(pace * DT * tick, pace * DT)});
        }
        Vec3 shown{0};
        for (int frame = 1; frame < 180; ++frame) {
            // Snapshots are stamped in milliseconds but the pace is per second, hence the factor
            // 1000 in the call.
            const float seconds = kFrame * static_cast<float>(frame);
            const Vec3 before = std::exchange(shown, WalkOn(shown, told, 1000 * seconds, kFrame));
            // The first half second is left out, as the shown figure starts from rest and has yet
            // to catch up.
            if (frame > 30) {
                EXPECT_NEAR((shown.x - before.x) / kFrame, pace, 0.25f * pace) << frame;
                // The figure is drawn about 50 milliseconds late, 0.18 metres at a pace of 3.6, so
                // that there is a later snapshot to walk toward.
                EXPECT_NEAR(shown.x, pace * (seconds - 0.05f), 0.12f) << frame;
            }
        }
    }
}

TEST(WalkOn, NeverLeavesForWhereSomebodyIsAboutToJump) {
    constexpr float kFrame = 1.0f / 60;
    constexpr float kFar = 20;  // metres
    MpSamples told;
    for (int tick = 0; tick < 20; ++tick) {
        told.Add({.t = double{TICK_MS} * tick, .x = tick < 10 ? 0 : kFar});
    }
    Vec3 shown{0};
    for (int frame = 1; frame < 36; ++frame) {
        shown = WalkOn(shown, told, 1000.0 * kFrame * frame, kFrame);
        // Compared exactly: even one small step out toward the jump would show as a twitch.
        EXPECT_TRUE(shown.x == 0 || shown.x == kFar) << frame << ": " << shown.x;
    }
    // Without this, a figure that never moved at all would pass.
    EXPECT_EQ(shown.x, kFar);
}

TEST(MpSamples, GlideBetweenTwoSnapshotsAndJumpWhatNobodyWalks) {
    // Room for four, so the fifth snapshot pushes out the one at x = -9. Asking for 50 then gives
    // the oldest one left, not a place on the way from -9.
    MpSamples samples(4);
    for (const Snap& snap : {Snap{.t = 0, .x = -9}, Snap{.t = 100}, Snap{.t = 200, .x = 1},
                             Snap{.t = 300, .x = 1.5f, .fl = MpCodes::FL_DOWN},
                             Snap{.t = 400, .x = 4.5f, .fl = MpCodes::FL_DOWN}}) {
        samples.Add(snap);
    }
    const struct {
        double t;
        float x;
        bool isKnown;
    } cases[] = {
        {50, 0, true},       // the first one is forgotten
        {150, 0.5f, true},   //
        {249, 1, true},      // it falls half-way
        {251, 1.5f, true},   //
        {349, 1.5f, true},   // too far to walk
        {351, 4.5f, true},   //
        {415, 4.5f, true},   //
        {425, 4.5f, false},  // nothing so recent has come
    };
    for (const auto& c : cases) {
        // Within a pair the answer either glides or switches at the middle. It switches if the
        // state changes, as at 250, or if the distance is too great to walk, as at 350.
        const MpSamples::Place place = samples.At(c.t);
        EXPECT_FLOAT_EQ(place.at.x, c.x) << c.t;
        EXPECT_EQ(place.isKnown, c.isKnown) << c.t;
    }
}

TEST(MpScene, AClickMeansTheGroundUnderItOverAPlatformsEdgeAndOnASteepSlope) {
    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    camera->orthographic = true;
    // Looking down at 45 degrees, each metre of error in height moves the clicked place by a metre
    // along z.
    camera->GetNode()->SetRotation(Euler(45, 0, 0));
    camera->GetNode()->SetPosition({0, 20, -20});
    MpScene scene;
    scene.root = Node::Create("Room");
    scene.cam = camera;
    constexpr Vec3 kGoal{-6, 0, 4};
    // The own hero stands on the platform, half a metre up, and the goal lies beyond its edge.
    // Taking his height for the goal's would miss by 0.5, ten times what is allowed.
    const auto platform = [](float x, float z) { return x < 0 && z < 0 ? 0.5f : 0.0f; };
    // Steeper than the view: correcting the height again and again would make each error 1.2 times
    // the last and never settle.
    const auto slope = [](float /*x*/, float z) { return 1.2f * z; };
    for (const std::function<float(float, float)>& height :
         {MpScene().groundY, {platform}, {slope}}) {
        scene.groundY = height;
        for (const Vec3 own : {Vec3(-0.1f, 0, -3), Vec3(-3, 0, -0.1f), Vec3(-0.1f, 0, -0.1f)}) {
            // The goal is first turned into a screen position and then back, so the test needs no
            // pixel numbers of its own.
            const std::optional<Vec3> ground = scene.GroundOf(Vec2(scene.ScreenOf(kGoal, 0)), own);
            ASSERT_TRUE(ground);
            EXPECT_LT(Distance(*ground, kGoal), 0.05f) << own.x << ' ' << own.z;
        }
    }
    // No fixture clears up here, so the test removes the nodes it has made.
    Orvessa::Destroy(scene.root);
    Orvessa::Destroy(camera->GetNode());
}

class Targeting : public testing::Test {
protected:
    // The returned reference lets a test change the rest of the entity, such as its flags.
    Ent& Put(int ent, int team, Vec3 at) {
        Ent& entity = ents[ent];
        entity.ent = ent;
        entity.team = team;
        entity.vis = at;
        return entity;
    }

    MpTargeting::Ents ents;
};

TEST_F(Targeting, FindsTheNearestLivingEnemy) {
    Put(1, 0, {1, 0, 0});
    Put(2, 1, {5.9f, 0, 0});
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 0, {})->ent, 2);
    EXPECT_FLOAT_EQ(MpTargeting::NearestEnemyDir(ents, 0, {}).x, 5.9f);
    Ent& dead = Put(3, 1, {2, 0, 0});
    dead.fl = MpCodes::FL_DOWN;
    // The fallen one is nearer, at 2 against 5.9, but is passed over.
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 0, {})->ent, 2);
    EXPECT_EQ(MpTargeting::NearestTo(ents, ents[1]), Vec3(1, 0, 0));
    ents[2].vis.x = 6.1f;
    EXPECT_EQ(MpTargeting::NearestEnemyDir(ents, 0, {}), Vec3(0.0f));
    // Sides are relative: for team 1 the enemy is entity 1.
    EXPECT_EQ(MpTargeting::NearestEnemy(ents, 1, {})->ent, 1);
}

TEST_F(Targeting, ForeseesWhatABlowReaches) {
    Put(1, 1, {9.9f, 0, 0});
    // Skill 2 struck from the origin does not reach 9.9, while the plain attack from 8 has only
    // 1.9 to cover.
    EXPECT_FALSE(MpTargeting::ViewHit(ents, 0, ZarnMpCore::Fired::Skill(2), {}, 90));
    EXPECT_TRUE(MpTargeting::ViewHit(ents, 0, ZarnMpCore::Fired::kAttack, {8, 0, 0}, 90));
}

TEST_F(Targeting, ASlowFrameEndsAtThePlaceThatOneWalksTo) {
    constexpr float kFrame = 0.25f;
    // Half of what a full stick covers in this long frame. With a full stick he would overshoot by
    // as much again and swing back and forth.
    const MpPoint near{SPEED * kFrame / 2, 0.0f};
    EXPECT_FLOAT_EQ(MpTargeting::StickTo({}, near, kFrame).x, 0.5f);
    // At 4.5 full steps away the stick is simply pushed all the way and never beyond 1.
    EXPECT_FLOAT_EQ(MpTargeting::StickTo({}, near * 9.0f, kFrame).x, 1.0f);
}

TEST(Percentile, IsTheValueThatMostStayBelow) {
    std::vector<float> values(100);
    std::ranges::generate(values, [next = 100.0f]() mutable { return next--; });
    EXPECT_EQ(Percentile(values, 0.95f), 96.0f);
    EXPECT_EQ(Percentile({3.0f}, 0.95f), 3.0f);
    // No values at all give 0 rather than an error.
    EXPECT_EQ(Percentile({}, 0.95f), 0.0f);
}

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
    EXPECT_EQ(MpTargetChoice::Nearest(all, {0.2f, 0, 0})->code, 1);
    EXPECT_EQ(MpTargetChoice::Nearest(all, {-5, 0, 0})->code, 30001);
    EXPECT_EQ(MpTargetChoice::Nearest(all, {-8, 0, 0}), nullptr);

    // Kinds do not matter here, only distance. From the origin structure 30001 is 6 - 4 = 2 away.
    // Structure 30002 would be nearer still, but a sight of 0 keeps it out.
    EXPECT_EQ(MpTargetChoice::NearestOfAll(all, {}, 4)->code, 30001);
    // From -3 structure 30001 is 9 - 4 = 5 away, beyond the 4 asked for.
    EXPECT_EQ(MpTargetChoice::NearestOfAll(all, {-3, 0, 0}, 4), nullptr);
}

TEST(MpTargetChoice, AutoAttackRunsAfterNobody) {
    const std::vector<MpTarget> targets = {{.code = 1, .kind = MpTarget::Hero, .at = {10, 0, 0}},
                                           {.code = 1001, .at = {7, 0, 0}}};
    const auto near = [&](float hero, float post) {
        std::vector<int> codes;
        for (const MpTarget& target : MpTargetChoice::NearPost(targets, {hero, 0}, {post, 0})) {
            codes.push_back(target.code);
        }
        return codes;
    };
    EXPECT_EQ(near(5, 5), (std::vector{1, 1001}));
    // Both are within his reach, but the hero stands 10 from the post and the other only 7.
    EXPECT_EQ(near(5, 0), std::vector{1001}) << "the other has run too far from its post";
    // At 1 metre the hero may be struck, though he is still 10 from the post.
    EXPECT_EQ(near(9, 0), (std::vector{1, 1001})) << "who stands before it is struck";
    // Near the post is not enough: from -3 they are 13 and 10 away.
    EXPECT_EQ(near(-3, 5), std::vector<int>());
}

TEST(MpTargetChoice, ATapPrefersHeroesAndIsLenientWithStructures) {
    const std::vector<MpTarget> targets = {
        {.code = 1, .kind = MpTarget::Hero, .at = {100, 0, 0}},
        {.code = 1001, .at = {130, 0, 0}},
        {.code = 30001, .kind = MpTarget::Structure, .at = {300, 0, 0}},
        {.code = 2, .kind = MpTarget::Hero, .at = {500, 0, -1}},  // behind the camera
    };
    const auto screenOf = [](Vec3 at, float) { return at; };
    const std::pair<float, int> cases[] = {{100, 1}, {116, 1},     {120, 1001},
                                           {200, 0}, {220, 30001}, {500, 0}};
    for (const auto& [x, code] : cases) {
        // The screen's height goes in because the reach of a tap is meant for a screen of that
        // size. A tap that reaches nothing gives null, which the test counts as 0.
        const MpTarget* picked = MpTargetChoice::Picked(targets, {x, 0}, 720, screenOf);
        EXPECT_EQ(picked != nullptr ? picked->code : 0, code) << x;
    }
}

TEST(MpTargetChoice, ATapOnANameMeansItsOwnerUnlessSomebodyElseStandsRightThere) {
    const std::vector<MpTarget> targets = {{.code = 1, .kind = MpTarget::Hero, .at = {100, 0, 0}},
                                           {.code = 2, .kind = MpTarget::Hero, .at = {200, 0, 0}}};
    const auto picked = [&](float x, int labelled) {
        const auto screenOf = [](Vec3 at, float) { return at; };
        const MpTarget* target = MpTargetChoice::Picked(targets, {x, 0}, 720, screenOf, labelled);
        return target != nullptr ? target->code : 0;
    };
    // 70 from the owner and 30 from the other, but the name decides.
    EXPECT_EQ(picked(170, 1), 1);
    // At 10 from the other hero the tap clearly means him, name or not.
    EXPECT_EQ(picked(190, 1), 2);
    EXPECT_EQ(picked(400, 1), 1);
    // The name belongs to nobody on the list any more, so it must not fall to someone else.
    EXPECT_EQ(picked(400, 3), 0) << "he has just fallen";
}

TEST(MpTargetChoice, ATapOnABuildingsRoofMeansTheBuildingUnlessAFoeStandsThere) {
    constexpr float kPixels = 50;  // a metre
    const auto screenOf = [](Vec3 at, float up) {
        // Height moves a point up the screen by 0.8 of a metre for each metre, as with a camera
        // that looks down at a slant.
        return Vec3(kPixels * at.x, kPixels * (at.z + 0.8f * up), 1.0f);
    };
    std::vector<MpTarget> targets = {
        {.code = 30001, .kind = MpTarget::Structure, .at = {10, 0, 5}, .radius = 2.6f}};
    // The foot is at (500, 250). (540, 460) is 210 pixels higher, about 5 metres up the building.
    // (500, 600) is above the roof, and (700, 400) is 4 metres aside of a radius of 2.6.
    const std::pair<Vec2, int> cases[] = {
        {{500, 250}, 30001}, {{540, 460}, 30001}, {{500, 600}, 0}, {{700, 400}, 0}};
    for (const auto& [tap, code] : cases) {
        const MpTarget* picked = MpTargetChoice::Picked(targets, tap, 720, screenOf);
        EXPECT_EQ(picked != nullptr ? picked->code : 0, code) << tap.x << "," << tap.y;
    }
    targets.push_back({.code = 1001, .at = {20, 0, 5}, .height = 3});
    // The foe's foot is at 250 and 3 metres of height add 50 * 0.8 * 3 = 120, so 370 is the top of
    // the head.
    EXPECT_EQ(MpTargetChoice::Picked(targets, {1000, 370}, 720, screenOf)->code, 1001) << "a head";
    EXPECT_EQ(MpTargetChoice::Picked(targets, {1000, 420}, 720, screenOf), nullptr);
    targets.push_back({.code = 1, .kind = MpTarget::Hero, .at = {10, 0, 8}});
    // The tap lies on the building's picture as well, but the hero standing at (500, 400) goes
    // first.
    EXPECT_EQ(MpTargetChoice::Picked(targets, {520, 450}, 720, screenOf)->code, 1);
}

TEST(WalkGoal, LiesAtTheEdgeOfWhatNobodyCanEnter) {
    ZarnMpGrid grid{.N = 20, .Cell = 1};
    for (int cell = 0; cell < grid.N * grid.N; ++cell) {
        const int x = cell / grid.N;
        grid.B.push_back(x >= 10 && x < 15);  // a wood right across, with a meadow behind it
    }
    const MpPoint own{2.5f, 8.5f};
    // A free goal that can be reached comes back exactly as it was, not moved to the middle of its
    // cell.
    EXPECT_EQ(grid.NearestReachable(own, {6.2f, 3.1f}, 0), MpPoint(6.2f, 3.1f));
    EXPECT_EQ(grid.NearestReachable(own, {12.5f, 3.5f}, 0), MpPoint(9.5f, 3.5f));
    EXPECT_EQ(grid.NearestReachable(own, {17.5f, 3.5f}, 0), MpPoint(9.5f, 3.5f));
}

TEST(Walker, GoesRoundAWallThatReachesFromTheEdge) {
    ZarnMpGrid grid{.N = 20, .Cell = 1};
    for (int cell = 0; cell < grid.N * grid.N; ++cell) {
        // The wall fills x = 10 from z = 0 to 14, so the only way round leads through z = 15 and
        // beyond.
        grid.B.push_back(cell / grid.N == 10 && cell % grid.N < 15);
    }
    const MpPoint goal{17.5f, 2.5f};
    MpPoint own{2.5f, 2.5f};
    float searchesFrom = 0.0f;
    MpPoint next;
    MpWalker walker{.pathT = searchesFrom, .wp = next, .seconds = 1000};
    // The way round is nearly 30 metres instead of 15. The limit of ticks ends the loop if the
    // walker gets stuck, and the distance is checked afterwards.
    for (int tick = 0; tick < 300 && Distance(own, goal) > 0.2f; ++tick) {
        const Vec2 stick = walker.Towards(&grid, own, goal, 0);
        own = own + MpPoint{stick.x, stick.y} * (SPEED * DT);
        // Checked at each step, since cutting the corner of the wall would enter a blocked cell.
        ASSERT_FALSE(grid.Blocked(own.x, own.z, 0)) << own.x << "," << own.z;
    }
    EXPECT_LE(Distance(own, goal), 0.2f);
}

TEST(ChestMatchTexts, TellTheTimeAndTheTask) {
    using State = ChestMatchState;
    const State second{.taPhase = State::PLAYING, .taRound = 2, .taAtt = 1, .taLeft = 1, .taR1 = 3};
    EXPECT_EQ(ChestMatchTexts::Timer(second), "LƯỢT 2/2 · 0:01");
    // A state that names no round is shown as the first.
    EXPECT_EQ(ChestMatchTexts::Timer({.taLeft = 4545}), "LƯỢT 1/2 · 2:30");
    EXPECT_EQ(ChestMatchTexts::Objective(second, 0, false),
              "THỦ: GIỮ KHO, CHẶN NGƯỜI MANG RƯƠNG · GIỮ ĐỊCH ≤ 3 RƯƠNG");
    EXPECT_EQ(ChestMatchTexts::Objective(second, 1, false),
              "CÔNG: CƯỚP RƯƠNG Ở KHO ĐỊCH · VƯỢT 3 RƯƠNG ĐỂ THẮNG");
    // The flag's colour follows the carrier's side: blue for 0, red for 1.
    EXPECT_EQ(ChestMatchTexts::Objective(second, 0, true), "MANG RƯƠNG VỀ CỜ XANH");
    EXPECT_EQ(ChestMatchTexts::Objective(second, 1, true), "MANG RƯƠNG VỀ CỜ ĐỎ");
}

TEST(PartyLobby, CountsTheWaitByItselfAndKnowsItsHours) {
    PartyLobby lobby;
    lobby.status.queued = true;
    lobby.status.waitSec = 50;
    lobby.waitAt = 100;
    // The wait goes on from the told 50 seconds without a new answer. At a full minute the text
    // adds that machines are filling up the teams.
    EXPECT_EQ(lobby.DescribeSearch(109.9), "Đang tìm trận… 0:59");
    EXPECT_EQ(lobby.DescribeSearch(110), "Đang tìm trận… 1:00  (đang thêm máy cho đủ 3v3)");
    const auto at = [](int hour, int minute) {
        return DateTime::From({.hour = hour, .minute = minute});
    };
    EXPECT_FALSE(lobby.IsOpenAt(at(20, 44)));
    EXPECT_TRUE(lobby.IsOpenAt(at(20, 45)));
    EXPECT_FALSE(lobby.IsOpenAt(at(21, 40)));
    // An unreadable opening time leaves the lobby open at any hour, even at midnight.
    lobby.status.reg = "?";
    EXPECT_TRUE(lobby.IsOpenAt(at(0, 0)));
}

TEST(PartyLobby, TakesRewardsAndInvitationFromAServerThatTellsThem) {
    PartyLobby lobby;
    lobby.invitation.invitePid = 3;
    // This answer says nothing of rewards, so it is taken to know nothing of invitations either,
    // and the one already here stays.
    lobby.Take({}, 0);
    EXPECT_TRUE(lobby.HasInvitation());
    EXPECT_TRUE(lobby.DescribeWindow().ends_with("tối đa 5 trận có thưởng"));
    // An answer with rewards also speaks for invitations, so its empty one clears the old.
    lobby.Take({.rewardN = 1, .rewardCap = 4}, 0);
    EXPECT_FALSE(lobby.HasInvitation());
    EXPECT_TRUE(lobby.DescribeWindow().ends_with("thưởng hôm nay 1/4"));
}

TEST(PartyLobby, AnInvitationThatWasSkippedComesBackOnlyWhenItIsMadeAnew) {
    const PartyInvitation invitation{.invitePid = 3, .inviteFrom = "Lan"};
    // 0 rewards is still an answer about rewards, so the invitation in this status counts.
    const PartyStatus status{.rewardN = 0, .invitation = invitation};
    PartyLobby lobby;
    lobby.Take(status, 0);
    ASSERT_TRUE(lobby.HasInvitation());
    lobby.ForgetInvitation();
    // The server goes on repeating the invitation in each status. Having been skipped, it must
    // stay hidden.
    lobby.Take(status, 15);
    EXPECT_FALSE(lobby.HasInvitation());
    // The same invitation made anew lifts the skipping, and the next status does not hide it
    // again.
    lobby.Invite(invitation);
    lobby.Take(status, 30);
    EXPECT_TRUE(lobby.HasInvitation());
}

TEST(PartyLobby, AnnouncesAHostOnceAMinute) {
    PartyLobby lobby;
    EXPECT_TRUE(lobby.ShouldAnnounce("Lan", 10));
    EXPECT_FALSE(lobby.ShouldAnnounce("Lan", 69));
    EXPECT_TRUE(lobby.ShouldAnnounce("Minh", 69));
    EXPECT_TRUE(lobby.ShouldAnnounce("Lan", 70));
    // Minh's minute is long over at 200, so only the match to rejoin holds the announcement back.
    lobby.status.rejoinKey = "q1@thuai";
    EXPECT_FALSE(lobby.ShouldAnnounce("Minh", 200)) << "he could not accept";
}

TEST(MpChatFeed, KeepsTheLastLinesForAWhile) {
    MpChatFeed feed({.seconds = 7, .most = 2});
    feed.AddChat("A", "one", 0);
    feed.AddChat("A", "", 1);  // says nothing
    feed.AddChat("B", "<b>two", 2);
    feed.AddChat("C", "three", 4);
    // Each line lives 7 seconds from its own time: the one from 2 ends at 9, the one from 4 at 11.
    const std::string both = feed.TextAt(8.9f);
    EXPECT_EQ(both.find("one"), std::string::npos);
    // What players write is shown literally, so a tag in a message cannot change the look of the
    // chat.
    EXPECT_NE(both.find(Literal("<b>two")), std::string::npos);
    EXPECT_LT(both.find("two"), both.find("three"));
    EXPECT_EQ(feed.TextAt(9.1f).find("two"), std::string::npos);
    EXPECT_EQ(feed.TextAt(11.1f), "");
}

TEST(MpActClips, TakeTurnsInAttacksAndNameSkillsById) {
    const std::vector<std::string> skills = {"SKILL_NM_96", "OWN", ""};
    const struct {
        int fired;
        std::string clip;
    } cases[] = {{Fired::kAttack, "ATTACK"},   {Fired::Skill(0), "SK_NM_96"},
                 {Fired::kAttack, "ATTACK2"},  {Fired::Skill(1), "SK_OWN"},
                 {Fired::Skill(2), "ATTACK2"}, {Fired::Skill(3), "ATTACK2"},
                 {Fired::kAttack, "ATTACK"}};
    MpActClips clips;
    for (const auto& c : cases) {
        EXPECT_EQ(clips.ClipFor(c.fired, skills), c.clip) << c.fired;
    }
}

TEST(MpFoes, AreFoundByTheGroundBetween) {
    const std::vector<MpTarget> foes = {
        {.code = 1, .at = {5, 0, 0}}, {.code = 2, .at = {1, 9, 0}}, {.code = 3, .at = {0, 0, 3}}};
    // Height is ignored: the second is 9 up but only 1 away over the ground. A foe at exactly 3
    // still counts.
    const std::vector<MpTarget> near = MpFoes::Within(foes, Vec3(0.0f), 3.0f);
    ASSERT_EQ(near.size(), 2u);
    EXPECT_EQ(near.front().code, 2);
    // The middle is put on the ground, although one of the two is 9 up.
    EXPECT_EQ(MpFoes::MiddleOf(near), Vec3(0.5f, 0, 1.5f));
    EXPECT_EQ(MpFoes::MiddleOf({}), std::nullopt);

    Ent walker;
    walker.buf.Add({.x = 1});
    // One snapshot shows no movement, so there is no direction yet.
    EXPECT_EQ(MpFoes::WalksToward(walker), std::nullopt);
    walker.buf.Add({.t = 50, .x = 1, .z = 0.2f});
    EXPECT_EQ(MpFoes::WalksToward(walker), kForward);
    walker.buf.Add({.t = 100, .x = 1.0005f, .z = 0.2f});
    // Half a millimetre is standing still. Only the last two snapshots count, or the earlier step
    // would still give a direction.
    EXPECT_EQ(MpFoes::WalksToward(walker), std::nullopt);
}

TEST(MpTowerHud, ShowsTheFreeTimeBeforeThePaidTime) {
    EXPECT_EQ(MpTowerHud::TimeText({.tttFree = 75, .tttPaid = 60}), "Miễn phí còn 1:15");
    // Minutes run on past 60 instead of turning into hours: 3609 = 60 * 60 + 9.
    EXPECT_EQ(MpTowerHud::TimeText({.tttPaid = 3609}), "Lệnh Bài còn 60:09");
}

TEST(QueueState, CountsDownFromTheMomentOfTheAnswer) {
    QueueState state;
    state.status.secs = 75;
    state.secsAt = 100;
    EXPECT_EQ(state.Say("{left}", 100.9), "01:15");
    EXPECT_EQ(state.Say("{left}", 101), "01:14");
    // Long after the end the countdown stays at zero and does not become negative.
    EXPECT_EQ(state.Say("{left}", 500), "00:00");
    EXPECT_EQ(QueueState::Mmss(6000), "100:00");
}

TEST(QueueState, KnowsWhetherTheDayHasAnotherWar) {
    QueueState state{.status = {.opn = "12:00"}, .slots = "12:00,20:00"};
    EXPECT_TRUE(state.HasLaterSlot());
    state.status.opn = "20:00";
    // 20:00 is the last on the list, so nothing follows it.
    EXPECT_FALSE(state.HasLaterSlot());
    state.slots.clear();
    EXPECT_FALSE(state.HasLaterSlot()) << "the battlefield has one match a day";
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

    Packet older;
    // Only the first fields are written, one after another in their order, which makes the packet
    // end where an older answer does.
    std::apply([&](const auto&... field) { (WireFields::Write(older, field), ...); },
               BfQueueStatus::FirstFields(told.queue));
    state.Read(older, 5);
    EXPECT_FALSE(state.status.practice);
    EXPECT_EQ(state.slots, "20:00,22:00");
    // Only the later fields may be missing. A packet without even the first ones is refused.
    EXPECT_THROW(state.Read(older, 5), PacketError);
}

}  // namespace
}  // namespace Orvessa::Keepwright
