// The general in a raid, which players do not get.
#include <gmock/gmock.h>

#include "combat/generals/general_presenter.hpp"
#include "combat/generals/home_generals.hpp"
#include "combat/generals/ultimate.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Keepwright {
namespace {

class GeneralInRaid : public Testing::RaidTest {
protected:
    // The switch is static and would otherwise stay on for later tests in the same process.
    ~GeneralInRaid() override { ZARN_Generals::HISTORICAL_ENABLED = false; }
    void InstallModules() override { InstallGame(); }
    void DefineScenes() override {}

    void LandTwoTroops() {
        constexpr Int2 kLanding{6, 8};
        SignInToRaid(1, 3, {.seeds = {"SECT_01_R1", "veteran"}, .login = "hero_99"});
        Search();
        RunFor(0.5f);
        LookAt(kLanding, 5);
        Deploy(Data::UnitID::barbarian, kLanding, 2);
        FightFor(2);
    }

    // A reference to the presenter's own handle, so each test sees the current general, not the
    // one at construction.
    const Handle<BattleUnit>& general = ZARN_GeneralPresenter::generalUnit;
};

TEST_F(GeneralInRaid, PlayersSeeNoGeneral) {
    LandTwoTroops();
    FightFor(40);
    // The ultimate is raised by hand with the switch left off; neither that nor the long fight may
    // bring up a general or its displays.
    Stage::RaidEvents::spellSpawned.Raise(ZARN_Generals::Selected().ultimate, Vec3(0));
    EXPECT_FALSE(general);
    EXPECT_FALSE(Node::FindActive("~ZARN_Hich"));
    EXPECT_FALSE(Node::FindActive("~ZARN_BattleHUD/~ZARN_BattleHUD_Canvas"));
}

TEST_F(GeneralInRaid, TheFirstTroopIsPromotedAndItsUltimateRalliesTheOthers) {
    const Testing::LogCapture log;
    ZARN_Generals::HISTORICAL_ENABLED = true;
    LandTwoTroops();
    // Promotion takes time: there is no general after the first fighting, but troop 0, the first
    // deployed, has become one later.
    EXPECT_FALSE(general);
    FightFor(30);
    ASSERT_TRUE(general);
    EXPECT_EQ(general->i, 0);
    EXPECT_TRUE(ShowsText("VELMORIN  ·  Thống soái ba quân"));
    Photograph("general_promoted");
    Press("UltHolder/UltButton");
    EXPECT_TRUE(ShowsText("Chưa có BA QUÂN MỘT LÒNG"));

    const ZARN_GeneralDef& def = ZARN_Generals::Selected();
    const Handle<Node> other = Stage::UnitNodeAt(1);
    // Raised as if the spell had been cast on troop 1, the one that is not the general. Its rally
    // is then followed: it grows by more than one per cent and returns to a scale of 1.
    Stage::RaidEvents::spellSpawned.Raise(def.ultimate, other->Position());
    FightUntil([&] { return static_cast<bool>(other->Get<ZARN_Rally>()); });
    FightFor(4);
    EXPECT_GT(other->LocalScale().y, 1.01f);
    EXPECT_TRUE(ShowsText(std::string(def.ultimateName)));
    Photograph("general_proclamation");
    FightFor(20);
    EXPECT_FALSE(other->Get<ZARN_Rally>());
    EXPECT_FLOAT_EQ(other->LocalScale().y, 1);

    // Played directly, without the event. The banner must be up after the first 20 and gone 30
    // later.
    ZARN_Ultimate::Play(def, other->Position());
    FightFor(20);
    EXPECT_TRUE(Node::FindActive("~ZARN_Ultimate"));
    Photograph("general_banner");
    FightFor(30);
    EXPECT_FALSE(Node::FindActive("~ZARN_Ultimate"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(GeneralInRaid, TheCommanderIsChosenAtHome) {
    SignIn({.seeds = {"SECT_01_R1", "veteran"}, .login = "hero_99"});
    EXPECT_FALSE(Node::FindActive("~ZARN_Generals"));
    ZARN_Generals::HISTORICAL_ENABLED = true;
    // The sign-in ran with the switch off and left no generals on the screen, so they are booted
    // by hand once it is on.
    ZARN_HomeGenerals::Boot();
    RunFor(0.5f);
    Photograph("generals_button");
    // Players do not get it: the icon of the 3v3 lies over its place.
    Showing("Anchor/OpenGenerals")->Get<Button>()->clicked.Raise();
    RunFor(1);
    Photograph("generals_panel");
    EXPECT_TRUE(ShowsText("ĐANG XUẤT TRẬN"));

    Press("Rail_seloune");
    RunFor(1);
    Photograph("generals_panel_other");
    Press("Stage/Pick");
    EXPECT_EQ(ZARN_Generals::Selected().key, "seloune");
    EXPECT_TRUE(ShowsText("ĐANG XUẤT TRẬN"));

    // Showing the battle view must by itself take away both the panel and its button.
    Stage::SetShowing(Stage::View::Battle, true);
    RunFrames();
    EXPECT_FALSE(Node::FindActive("~ZARN_GeneralsPanel"));
    EXPECT_FALSE(Node::FindActive("~ZARN_GeneralsButton"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
