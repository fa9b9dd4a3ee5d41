// Leaves each of the hero's screens in both languages, to be looked at.
#include "base/upgrade/ui_building_upgrade.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hooks.hpp"
#include "tests/support/screens/hero_screens_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using HeroPictures = HeroScreensTest;

// Untranslated texts and the 3D figure are looked for after each preview, so a sect that lacks one
// is named in the failure by its id.
TEST_F(HeroPictures, EverySectAndSkillHasItsArtAndItsEnglish) {
    Enter();
    PhotographBoth("hero_choose");
    // Asserted before the loop, since a loop over an empty list would pass without checking a
    // single sect.
    ASSERT_EQ(State().sects.size(), 12u);
    for (const ZarnSectDef& sect : State().sects) {
        Host().Panel<ChooseScreen>().PreviewSect(sect.id);
        EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty()) << sect.id;
        EXPECT_TRUE(Showing("PvHero3D")) << sect.id;
        EXPECT_FALSE(sect.skills.empty());
        for (const std::string& skill : sect.skills) {
            EXPECT_TRUE(HeroArt::ZarnIcon(skill)) << skill;
        }
    }
}

TEST_F(HeroPictures, OfANewHero) {
    Enter({"knockedout"}, {"-zarnnextgoal", "1"});
    // A function that does nothing fills the hook while the home screen is photographed; it is
    // cleared before the other panels are opened.
    HeroHooks::enterWorldRoom.Fill([](const std::string&) {});
    PlayUntil([] { return ZARN_Daily::state && Showing("Bg2"); });
    // With 400 gold in stock the screen says that 600 are lacking, so the price is 1000. Another
    // amount here needs another text in the wait below, or that wait is never met.
    EditOnServer([](Server::Town& town) { town.stock.gold = 400; });
    AwaitSync();
    PlayUntil([] { return ShowsText("còn thiếu 600 Vàng"); });
    PhotographBoth("hero_home");
    HeroHooks::enterWorldRoom.Clear();
    OpenPanel("sect");
    PhotographBoth("hero_sect_new");
    for (const char* panel : {"loadout", "tangkinh", "army"}) {
        OpenPanel(panel);
        EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty()) << panel;
    }
    Press("Close");
    Select(First(Data::BuildingID::townhall));
    UI_BuildingUpgrade::instanse->Open();
    PhotographBoth("hero_upgrade");
}

TEST_F(HeroPictures, OfAVeteran) {
    Enter({"SECT_02_R2", "veteran"});
    // A std::string, not a const char* as in the test above, because the name is joined to "hero_"
    // with a plus.
    for (const std::string panel : {"sect", "loadout", "tangkinh", "army"}) {
        OpenPanel(panel);
        PhotographBoth("hero_" + panel);
    }
    Host().OpenDaily();
    // The first quest's button shows that the list has come; a picture taken sooner could miss it.
    Await([] { return bool(Showing("QC0")); });
    PhotographBoth("hero_daily");

    Press("Close");
    ZARN_ArmyPick::Show(true);
    Held::battleStage = 2;
    BattleStrip::SetBattleHud(true);
    // The test starts no battle, so the tally is written by hand; fields not named here keep their
    // defaults.
    BattleStrip::instance->tally = {.heroDamageShown = 1240, .heroSkillShown = 3};
    RunFrames();
    PhotographBoth("hero_pick");
}

}  // namespace
}  // namespace Orvessa::Testing
