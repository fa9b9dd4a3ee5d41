/*
 * Signs in with the carry diagnosis switched on, enters and leaves one battle, and checks the two
 * snapshots, at the battle's end and back home, by their log lines and saved pictures.
 */
#include "engine/platform/folders.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "stage/raid.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using CarryDiag = Testing::GameTest;

TEST_F(CarryDiag, ListsWhatStandsOutsideTheTownAfterABattleAndAgainAtHome) {
    SignIn({.seeds = {"veteran"}, .options = {"-zarncarrydiag", "1"}, .login = "hero_99"});
    ZARN_SliceClient::OpenStage(1);
    Await([] { return Stage::raid.phase == Stage::RaidPhase::Preparing; });
    RunFor(0.6f);
    Stage::RaidHooks::closeBattle();
    // The counts below are taken only once the home snapshot has been logged with fxs at 0.
    PlayUntil([&] { return logs.Has("[CARRY] 1 HOME_AFTER | fxs 0"); });

    EXPECT_EQ(logs.Count("[CARRY] 1 BATTLE_END | city root "), 1);
    EXPECT_EQ(logs.Count("[CARRY] 1 HOME_AFTER | city root "), 1);
    EXPECT_EQ(logs.Count("[CARRY] chup loi"), 0);
    for (const char* name : {"CARRY_1_BATTLE_END.png", "CARRY_1_HOME_AFTER.png"}) {
        EXPECT_TRUE(std::filesystem::exists(Folders::Data() / "carry" / name)) << name;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
