// The town's panels among the rest of the game.
#include <gmock/gmock.h>

#include "base/ui_shop.hpp"
#include "core/clock.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/ui_store.hpp"
#include "server/town/town.hpp"
#include "services/language/i18n.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/services/untranslated.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;
using TownPanels = Testing::TownGameTest;

TEST_F(TownPanels, ATroopIsTrainedAndThenDeployed) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/1, Start{});
    // The lambda returns a copy of the list, so each call shows the troops as they are after the
    // latest sync.
    const auto troops = [] { return Player::instanse->data.units; };
    const std::size_t before = troops().size();
    Select(First(barracks));
    Press("ButtonTrain/Button");
    Press("UI_Unit_barbarian/Button");
    AwaitSync();
    // This has to hold before back() may be taken for the recruit.
    ASSERT_EQ(troops().size(), before + 1);
    const std::int64_t recruit = troops().back().databaseID;
    EXPECT_FALSE(troops().back().ready);
    // The troop becomes ready by the clock, and the sync after the jump lets the client learn of
    // it.
    Clock::Advance(120);
    AwaitSync();
    Press("Train/Elements/ButtonClose");

    Search();
    LookAt({8, 8});
    // All troops go down, the old ones and the new one. With 5 before, 6 are deployed, so the
    // recruit must be among them.
    Deploy(Data::UnitID::barbarian, {8, 8}, static_cast<int>(before) + 1);
    FightFor(10);
    // The recruit is known by its database id, since other barbarians would look the same.
    EXPECT_TRUE(std::ranges::any_of(Raid().Sim()->_units, [&](const auto& fighter) {
        return fighter.unit.databaseID == recruit;
    }));
}

TEST_F(TownPanels, TheNavigationBarGivesWayToTheStoreAndTheBrewery) {
    SignIn();
    const std::function<void()> openers[] = {[] { UI_Store::instanse->Open(UI_Store::kGems); },
                                             [] { UI_Spell::instanse->SetStatus(true); }};
    for (const auto& open : openers) {
        // In the second round this also shows that closing the store has brought the bar back.
        EXPECT_TRUE(Showing("BtnDaily"));
        open();
        RunFrames();
        EXPECT_FALSE(Showing("BtnDaily"));
        Press("ButtonClose");
        RunFrames();
    }
}

struct Display {
    const char* name;
    Int2 size;
    float notch;
};

class TownPanelPictures : public TownPanels, public testing::WithParamInterface<Display> {
protected:
    static void Keep(std::string_view screen) {
        // The player's name is the one text that may stay as it is in any language.
        EXPECT_THAT(Testing::UntranslatedTexts({Player::instanse->data.name}), testing::IsEmpty());
        // Vietnamese comes last and stays set, so the test's next steps go on in it. The pictures
        // get names such as "game_notch_shop_en".
        for (const char* language : {"en", "vi"}) {
            ZARN_I18N::Set(language);
            RunFor(0.6f);
            Photograph(fmt::format("game_{}_{}_{}", GetParam().name, screen, language));
        }
    }
};

TEST_P(TownPanelPictures, NoTwoButtonsOfTheHomeScreenOverlap) {
    // The size and the notch are set before the sign-in, so the home screen is laid out for them
    // from the start.
    Screen::SetSize(GetParam().size.x, GetParam().size.y);
    Platform().safeInsets.left = GetParam().notch;
    SignIn(Midgame());
    RunFor(1);
    // The list starts with the buttons of the main canvas. Each button of the home layer is
    // checked against it and only then added, so none meets itself. With 3 and 2 buttons that
    // makes 3 + 4 = 7 comparisons. Pairs within the main canvas are not compared.
    std::vector<Handle<Button>> buttons = Showing("Canvas/Main")->GetAllInTree<Button>();
    for (const Handle<Button>& button : Showing("~ZARN_SliceHome")->GetAllInTree<Button>()) {
        for (const Handle<Button>& other : buttons) {
            EXPECT_FALSE(button->GetRect()->WorldRect().Overlaps(other->GetRect()->WorldRect()))
                << button->GetNode()->Path() << " and " << other->GetNode()->Path();
        }
        buttons.push_back(button);
    }
    Keep("home");
    Select(First(townhall));
    Keep("options");
    Press("ButtonUpgrade/Button");
    Keep("upgrade");
    Press("ButtonClose");
    Press("Button_Shop");
    Keep("shop");
    UI_Shop::instanse->PlaceBuilding(wall);
    Keep("placing");
}

TEST_P(TownPanelPictures, TheTownShowsWhatIsBuiltSelectedAndPlaced) {
    Screen::SetSize(GetParam().size.x, GetParam().size.y);
    Platform().safeInsets.left = GetParam().notch;
    SignIn(Midgame());
    EditOnServer([](Server::Town& town) {
        // The work ends in 3000 of its 3600 seconds, so a sixth of it is done and both buildings
        // are seen halfway up, not finished.
        for (const Data::BuildingID kind : {barracks, archertower}) {
            town.Find(First(kind)->databaseID)->work =
                Server::Work{.end = town.time.AddSeconds(3000), .seconds = 3600};
        }
        town.Find(First(goldmine)->databaseID)->boostEnd = town.time.AddSeconds(3000);
    });
    // The edits were made on the server, and the client shows them only after this.
    AwaitSync();
    // Unlike Keep, this takes one picture in the current language and moves the view to the cell
    // first.
    const auto keep = [](Int2 cell, std::string_view what) {
        LookAt(cell);
        RunFor(1);
        Photograph(fmt::format("game_{}_{}", GetParam().name, what));
    };
    keep(CellOf(First(barracks)), "building_site");
    keep(CellOf(First(goldmine)), "boost");
    Select(First(cannon));
    keep(CellOf(First(cannon)), "range");
    // Otherwise the cannon would still be selected in the next picture.
    Building::selectedInstanse->Deselected();
    const Int2 behindHall = CellOf(First(townhall)) + Int2(4, 4);
    UI_Shop::instanse->PlaceBuilding(elixirmine, behindHall.x, behindHall.y);
    keep(behindHall, "placing_behind");
}

// The names become part of the file names and of the test names, so they have to be unique and
// made of letters, digits or underscores.
const Display kDisplays[] = {
    {"720", {1280, 720}, 0}, {"notch", {2400, 1080}, 110}, {"tablet", {1024, 768}, 0}};
INSTANTIATE_TEST_SUITE_P(, TownPanelPictures, testing::ValuesIn(kDisplays),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace Orvessa::Keepwright
