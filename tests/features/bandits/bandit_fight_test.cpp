/*
 * Plays a bandit raid through the feature's screens: answers are handed in as if the server had
 * sent them, a few frames run, and the static state of ZARN_Bandit and the visible widgets are
 * checked. ShowRaid announces an active raid and Answer delivers a fight's outcome. The first test
 * also sends a real fight request and waits for the reply.
 */
#include "features/bandits/bandits.hpp"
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
        Receive(kAnswer, BanditOperation::Status, kRaid);
        RunFrames(2);
    }
    static void Answer(const ZarnBanditResult& result) {
        // A fight's answer carries a status, a result and a report, in this order.
        Receive(kAnswer, BanditOperation::Fight, ZarnBanditStatus(), result, Data::BattleReport());
        RunFrames(3);
    }
};

TEST_F(BanditFight, ADefeatGivesAdviceAndIsForgottenBeforeTheNextFight) {
    // Victory is left unset, which makes this a defeat.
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
    PhotographBoth("bandits_defeat");
    Press("Reward/Ok");
    EXPECT_FALSE(ZARN_Bandit::rewardVisible);

    ShowRaid();
    // The raid has twelve bandits, and ten are drawn.
    EXPECT_EQ(ZARN_Bandit::visibleBandits, 10);
    Press("Banner/Fight");
    Press("Tactic/Pick0");
    // The real server knows nothing of this raid.
    Await([] { return ZARN_Bandit::lastResult.has_value(); });
    EXPECT_EQ(Announced(), "Đợt Sơn Tặc này đã qua.");
    RunFrames(2);
    // The refused fight must not bring back the panel of the defeat before it.
    EXPECT_FALSE(ZARN_Bandit::rewardVisible);
}

TEST_F(BanditFight, TheBannerStaysOffQuestionsAndThePanelsOfEvents) {
    ShowRaid();
    EXPECT_TRUE(Showing("Banner"));
    // An open question hides the banner, and closing it brings the banner back without a new
    // status.
    ConfirmBox::Confirm("HUỶ XÂY", "", "Huỷ", {});
    RunFrames(2);
    EXPECT_FALSE(Showing("Banner"));
    ConfirmBox::CloseConfirm();
    RunFrames(2);
    EXPECT_TRUE(Showing("Banner"));
    Stage::SetOpen(Stage::Panel::Event, true);
    RunFrames(2);
    EXPECT_FALSE(Showing("Banner"));
}

TEST_F(BanditFight, AnAnswerThatCannotBeReadEndsTheWaitForIt) {
    ShowRaid();
    // Sends a fight with the tactic already chosen. Until it is answered, Fight must not offer the
    // choice of tactics again.
    ZARN_Bandit::I->FightWith(BanditTactic::Intercept);
    ZARN_Bandit::I->Fight();
    EXPECT_FALSE(Showing("Tactic")) << "one fight at a time";
    // The bare 7 stands where the result should begin, so the answer breaks off after its status.
    // The wait must end all the same, or no further fight could be started.
    Receive(kAnswer, BanditOperation::Fight, kRaid, 7);
    ZARN_Bandit::I->Fight();
    EXPECT_TRUE(Showing("Tactic"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
