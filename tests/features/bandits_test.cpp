/*
 * Covers the bandit raids from the screens down to the rules behind them. The BanditFight tests
 * feed answers into the feature, run frames and look at the widgets and at ZARN_Bandit's static
 * state; some also wait for the real server, which knows of no raid. The tests after them call
 * PlanGang, MiddleOfFight and RewardText directly, which need no scene and depend on their
 * arguments alone.
 */
#include "features/bandits/bandits.hpp"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "features/bandits/bandit_panels.hpp"
#include "features/bandits/fight_camera.hpp"
#include "features/bandits/gang.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/features/feature_test.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr RequestsID kAnswer = RequestsID::BANDIT;
const ZarnBanditStatus kRaid{
    .active = true, .uid = "a raid", .bandits = 12, .usedToday = 1, .perDay = 4};

/// Only the town stands: without the viewer of replays, the reward follows at once.
class BanditFight : public Testing::FeatureTest {
protected:
    BanditFight() { Enter({"sect", "quiet"}); }

    static void ShowRaid() {
        // Stands in for the server's own announcement, so the raid exists on this side alone.
        Receive(kAnswer, BanditOperation::Status, kRaid);
        RunFrames(2);
    }
    static void Answer(const ZarnBanditResult& result) {
        // The status is left empty, so after this answer there is no active raid until ShowRaid is
        // called.
        Receive(kAnswer, BanditOperation::Fight, ZarnBanditStatus(), result, Data::BattleReport());
        RunFrames(3);
    }
};

TEST_F(BanditFight, ADefeatGivesAdviceAndIsForgottenBeforeTheNextFight) {
    Answer({.ok = true,
            .total = 12,
            .killed = 5,
            .heroDamagePct = 40,
            .destructionPct = 72,
            .seconds = 64,
            .troopsOut = 9,
            .troopDamagePct = 38,
            .powerPct = 130});
    ASSERT_TRUE(ZARN_Bandit::rewardVisible);
    EXPECT_TRUE(ShowsText("ĐÓNG")) << "there is nothing to claim";
    PhotographBoth("bandits_defeat");
    // The end of a session takes the panel down but keeps the result, so the panel returns within
    // two frames. A player who loses the connection still gets to read it.
    SessionEvents::ended.Raise();
    EXPECT_FALSE(ZARN_Bandit::rewardVisible);
    RunFrames(2);
    ASSERT_TRUE(ZARN_Bandit::rewardVisible) << "nobody has closed it";
    // The new session asks for the raid's status by itself. If that answer came after ShowRaid
    // below, it could replace the raid with the server's view that there is none.
    RunFor(0.5f);
    AwaitSync();  // and so the answer to what the new session has asked
    Press("Reward/Ok");
    EXPECT_FALSE(ZARN_Bandit::rewardVisible);

    ShowRaid();
    // Twelve are announced, and the number drawn stops at ten.
    EXPECT_EQ(ZARN_Bandit::visibleBandits, 10);
    Press("Banner/Fight");
    Press("Tactic/Pick0");
    // The real server knows nothing of this raid.
    Await([] { return ZARN_Bandit::lastResult.has_value(); });
    EXPECT_EQ(Announced(), "Đợt Sơn Tặc này đã qua.");
    RunFrames(2);
    EXPECT_FALSE(ZARN_Bandit::rewardVisible);
}

TEST_F(BanditFight, AResultWhoseAnswerWasLostIsToldAtHome) {
    constexpr int kNoReport = 0;
    // The number takes the report's place, so there is no battle to replay. The result before it
    // can still be read, and its reward is shown anyway.
    Receive(kAnswer, BanditOperation::Fight, ZarnBanditStatus(),
            ZarnBanditResult{.ok = true, .victory = true, .silver = 150}, kNoReport);
    RunFrames(2);
    EXPECT_TRUE(ZARN_Bandit::rewardVisible);
    EXPECT_TRUE(ShowsText("+150 Bạc"));
}

TEST_F(BanditFight, TheBannerStaysOffQuestionsAndThePanelsOfEvents) {
    ShowRaid();
    EXPECT_TRUE(Showing("Banner"));
    // The banner gives way to a question and returns by itself once that is closed, as the raid is
    // still active.
    ConfirmBox::Confirm("HUỶ XÂY", "", "Huỷ", {});
    RunFrames(2);
    EXPECT_FALSE(Showing("Banner"));
    ConfirmBox::CloseConfirm();
    RunFrames(2);
    EXPECT_TRUE(Showing("Banner"));
    // An open panel hides it in the same way, with no question asked.
    Stage::SetOpen(Stage::Panel::Other, true);
    RunFrames(2);
    EXPECT_FALSE(Showing("Banner"));
}

TEST_F(BanditFight, WhoeverComesHomeSoonHearsWhetherTheyAreStillThere) {
    ShowRaid();
    // Leaving for a battle and coming back makes the known status stale. The banner stays hidden
    // until a fresh one arrives, even though the stored raid was active.
    Stage::SetShowing(Stage::View::Battle, true);
    RunFrames(2);
    Stage::SetShowing(Stage::View::Battle, false);
    RunFrames(1);
    EXPECT_FALSE(Showing("Banner")) << "that is old news";
    PlayUntil([] {
        return ZARN_Bandit::status && !ZARN_Bandit::status->active;
    });  // the real server knows of none
    // A status received after the return counts as fresh, so the banner may show again.
    ShowRaid();
    EXPECT_TRUE(Showing("Banner"));
}

TEST_F(BanditFight, AnAnswerThatCannotBeReadEndsTheWaitForIt) {
    ShowRaid();
    // Starts the wait for an answer without going through the choice of tactics.
    ZARN_Bandit::I->FightWith(BanditTactic::Intercept);
    ZARN_Bandit::I->Fight();
    EXPECT_FALSE(Showing("Tactic")) << "one fight at a time";
    // After a valid status comes a lone number in place of the result. Reading fails there, and
    // the pending fight must be released so that the choice opens again.
    Receive(kAnswer, BanditOperation::Fight, kRaid, 7);
    ZARN_Bandit::I->Fight();
    EXPECT_TRUE(Showing("Tactic"));
}

// Its centre is (20, 20), which is the guardCenter expected for any side.
constexpr Data::VillageExtent kVillage{.minX = 10, .minY = 12, .maxX = 30, .maxY = 28};
// The nearest to the village's edge that a bandit's first target may lie.
constexpr float kFirstStop = 3.5f;

TEST(GangPlan, SpreadsTheGangBeforeItsSideWithTheHeroInBetween) {
    // A side that no server names is the east.
    const struct {
        int side;
        // The points follow from the extent: side 2 lies at x = 10, so the hero is at 10 - 1.5 =
        // 8.5 and the gang at 10 - 9 = 1, lined up from y = 12 to 28. The last vector points away
        // from the village.
        Vec2 guard, start, end, out;
    } cases[] = {{0, {20, 10.5f}, {10, 3}, {30, 3}, {0, -1}},
                 {1, {20, 29.5f}, {10, 37}, {30, 37}, {0, 1}},
                 {2, {8.5f, 20}, {1, 12}, {1, 28}, {-1, 0}},
                 {3, {31.5f, 20}, {39, 12}, {39, 28}, {1, 0}},
                 {7, {31.5f, 20}, {39, 12}, {39, 28}, {1, 0}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.side);
        const GangPlan plan = PlanGang(kVillage, {.uid = "a", .bandits = 5, .side = c.side});
        EXPECT_EQ(plan.guardCenter, Vec2(20, 20));
        EXPECT_EQ(plan.heroGuard, c.guard);
        ASSERT_EQ(plan.ways.size(), 5U);
        EXPECT_EQ(plan.ways.front().start, c.start);
        EXPECT_EQ(plan.ways.back().start, c.end);
        for (const BanditWay& way : plan.ways) {
            // Measured along the outward direction alone, so a sideways shift of the target does
            // not count.
            const float walked = Dot(way.start - way.target, c.out);
            EXPECT_GT(walked, 4.5f);
            EXPECT_LE(walked, 9 - kFirstStop);
        }
    }
}

TEST(GangPlan, PutsOneInTheMiddleShowsTenAtMostAndScattersARaidAlike) {
    // With one bandit there are no two ends to space between, so it starts at the middle of the
    // side.
    EXPECT_EQ(PlanGang(kVillage, {.bandits = 1}).ways.at(0).start, Vec2(20, 3));
    const GangPlan plan = PlanGang(kVillage, {.uid = "1-1", .bandits = 25});
    EXPECT_EQ(plan.ways.size(), 10U);
    // Two plans made apart agree on a target, so the scatter must come from the raid and not from
    // a running random state.
    EXPECT_EQ(plan.ways.at(3).target,
              PlanGang(kVillage, {.uid = "1-1", .bandits = 25}).ways.at(3).target);
}

TEST(FightCamera, LooksAtTheBanditsClosestToTheHeroAndAtHimWhenHeIsNear) {
    // Two bandits stand together around x = 1 and a third far off at 40. The pair is nearest to a
    // hero at 5, and the view goes halfway between him and them: (1 + 5) / 2 = 3. At 20 he is
    // still nearest to the pair, but too far to be kept in view. Without a hero the last argument
    // picks the group, and 30 is closer to 40 than to 2.
    const std::vector<Vec2> gangs{{0, 0}, {2, 0}, {40, 0}};
    EXPECT_EQ(MiddleOfFight(gangs, Vec2(5, 0), Vec2(40, 0)), Vec2(3, 0));
    EXPECT_EQ(MiddleOfFight(gangs, Vec2(20, 0), Vec2(0, 0)), Vec2(1, 0)) << "he is far off";
    EXPECT_EQ(MiddleOfFight(gangs, std::nullopt, Vec2(30, 0)), Vec2(40, 0)) << "he has fallen";
    // With no bandits left there is nothing to look at, even while the hero stands.
    EXPECT_EQ(MiddleOfFight({}, Vec2(5, 0), Vec2(0, 0)), std::nullopt);
}

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

TEST(BanditReward, AdvisesAfterADefeatByWhatWasWeak) {
    const struct {
        ZarnBanditResult result;
        const char* advice;
    } cases[] = {{{.heroDamagePct = 90}, "Chưa có quân ra trận: huấn luyện quân trước đợt sau."},
                 {{.heroDamagePct = 24, .troopsOut = 5},
                  "Tướng gây ít sát thương: nâng võ công, trang bị cho tướng."},
                 {{.heroDamagePct = 25, .troopsOut = 5, .tactic = 0},
                  "Thử THỦ QUANH SẢNH CHÍNH: đứng gần trụ phòng thủ."},
                 {{.heroDamagePct = 30, .troopsOut = 5, .tactic = 1},
                  "Thử ĐÓN ĐẦU BÌA RỪNG: chặn địch trước khi vào làng."}};
    for (const auto& [result, advice] : cases) {
        // The opening bracket of the next tag right after the advice proves that the sentence ends
        // there. The heading for rewards must be missing after a defeat.
        EXPECT_THAT(RewardText(result), AllOf(HasSubstr(fmt::format("Lần sau: {}<", advice)),
                                              Not(HasSubstr("Phần thưởng"))));
    }
}

TEST(BanditReward, TellsWhatTheTroopsDidWhateverThePlan) {
    ZarnBanditResult result{
        .troopsOut = 12, .troopDamagePct = 28, .tactic = static_cast<int>(BanditTactic::HoldHall)};
    EXPECT_THAT(RewardText(result), HasSubstr("12 quân ra nghênh chiến, quân gây 28%"));
    // With nobody sent out, a sentence of its own replaces the count and the share of damage.
    result.troopsOut = 0;
    EXPECT_THAT(RewardText(result), HasSubstr("Không có quân sẵn sàng để ra nghênh chiến"));
}

TEST(BanditReward, NamesTheGangsStrengthAndWhatWasWon) {
    // A strength of 150 percent is written as a factor of 1.5. The tier alone is enough to list
    // one stone, and without an item the text says that no equipment dropped.
    ZarnBanditResult won{.victory = true, .silver = 40, .powerPct = 150, .stoneTier = 2};
    EXPECT_THAT(RewardText(won), AllOf(HasSubstr("Sơn Tặc mạnh ×1.5"),
                                       HasSubstr("+40 Bạc  ·  +1 Đá Tẩy Luyện bậc 2"),
                                       HasSubstr("Không rơi trang bị.")));
    won.powerPct = 100;
    won.item = ZarnItem{.name = "Đao", .rarityName = "Xanh"};
    // The item is named although it could not be put away, and the remark about the full bag is
    // added.
    won.itemPending = true;
    EXPECT_THAT(RewardText(won),
                AllOf(Not(HasSubstr("mạnh ×")), HasSubstr("Trang bị: <b>Đao</b> (Xanh)"),
                      HasSubstr("Túi đầy"), Not(HasSubstr("Không rơi"))));
}

}  // namespace

}  // namespace Orvessa::Keepwright
