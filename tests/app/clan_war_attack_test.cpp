// A clan war leads into the scouting view and the battle screen, which stand above the clan's.
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "screens/clan/ui_clan.hpp"
#include "tests/support/app/game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class ClanWarAttack : public Testing::GameTest {
protected:
    /// From the clan's profile, once that has come.
    static void SelectAnEnemy() {
        Await([] { return bool(Showing("ButtonWar")); });
        Press("ButtonWar");
        Await([] { return bool(Showing("WarMap")); });
        WarMapPanel& map = *UI_Clan::instanse->_warPanel->_warMapPanel;
        map.SelectWarMember(map.warMembers.back());
    }
};

TEST_F(ClanWarAttack, ScoutsAnEnemyComesBackAndAttacks) {
    SignIn({.seeds = {"midgame", "clanbattle"},
            .options = {"-zarngwarui", "0"},  // or the guild war takes its place
            .login = "hero_99"});
    UI_Clan::instanse->Open();
    SelectAnEnemy();
    Press("ButtonScout");
    Await([] { return Stage::IsShowing(Stage::View::Scout); });
    EXPECT_FALSE(UI_Clan::instanse->isActive());
    EXPECT_FALSE(UI_Main::instanse->_grid->AllBuildings().empty());
    Photograph("war_scout");

    UI_Scout::instanse->Back();
    SelectAnEnemy();
    Press("Actions/ButtonAttack");
    Await([] { return Stage::IsShowing(Stage::View::Battle); });
    EXPECT_EQ(Stage::raid.type, Data::BattleType::war);
    EXPECT_FALSE(UI_Clan::instanse->isActive() || UI_Main::instanse->isActive());
    RunFor(0.6f);
    Photograph("war_attack");
}

}  // namespace
}  // namespace Orvessa::Keepwright
