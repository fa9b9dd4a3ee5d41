// The hero screens beside the whole game's battles.
#include "screens/hero/army_pick.hpp"
#include "screens/hero/slice_ui.hpp"
#include "stage/raid.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using HeroInTheGame = Testing::GameTest;

TEST_F(HeroInTheGame, AStrongholdClosesThePanelAndShowsTheStripAndTheWound) {
    SignIn({.seeds = {"veteran", "knockedout"}, .login = "hero_99"});
    ZARN_SliceUI::I->OpenArmy();
    EXPECT_TRUE(Showing("RowPkybinh"));
    Photograph("hero_army_game");

    ZARN_SliceClient::OpenStage(2);
    Await([] { return Stage::raid.phase == Stage::RaidPhase::Preparing; });
    RunFor(0.6f);
    // OpenArmy left the panel open; entering the stage has to close it, which an empty name tells.
    EXPECT_EQ(ZARN_SliceUI::I->OpenPanelName(), "");
    EXPECT_EQ(TextOf("HudStage"), "CỨ ĐIỂM 2  ·  Đồn Biên");
    EXPECT_TRUE(Showing("~ZARN_InjDim"));
    EXPECT_FALSE(Showing("BtnDaily"));
    Photograph("hero_stronghold");

    Stage::RaidHooks::closeBattle();
    // Leaving takes time, so the daily button, hidden in battle, marks the return; only then is
    // the strip's absence checked.
    PlayUntil([] { return bool(Showing("BtnDaily")); });
    EXPECT_FALSE(Showing("HudStage"));

    Press("Button_Battle");
    // Back at home, the battle button has to bring up the army pick.
    EXPECT_TRUE(ZARN_ArmyPick::Visible());
    RunFor(0.6f);
    Photograph("hero_search");
}

}  // namespace
}  // namespace Orvessa::Keepwright
