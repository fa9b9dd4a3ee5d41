/*
 * Follows garden trees from the base into the store and back, and then the notice of the closed
 * test. Chopping and planting are requests whose outcomes are counted in one shared tally, so the
 * first outcome is the chop and the second the planting. The settings window and the tree card
 * take turns on the screen, which is why the tests open and close them in a fixed order.
 */
#include "features/shop/trees.hpp"

#include "engine/input/input.hpp"
#include "engine/platform/preferences.hpp"
#include "features/shop/closed_alpha.hpp"
#include "screens/ui_settings.hpp"
#include "tests/support/features/feature_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class Trees : public Testing::FeatureTest {
protected:
    // The settings panel is built here because the row with the plant button is part of it.
    void BuildPanels(Handle<Node> canvas) override { UI_Settings::Build(canvas); }

    // The grid's list can hold empty handles, so they are tested before the id is read.
    static int CountTrees() {
        return static_cast<int>(
            std::ranges::count_if(Grid().buildings, [](const Handle<Building>& building) {
                return building && building->id == Data::BuildingID::obstacle;
            }));
    }
    // The card's node can still be there while its canvas is switched off, so this asks for less
    // than Showing does.
    static bool IsCardVisible() { return Showing("~ZARN_TreeCv")->Get<Canvas>()->Enabled(); }
    static void AwaitOutcome(int results) {
        Await([=] { return ZarnClosedAlpha::trees.results == results; });
        RunFrames();
    }
};

TEST_F(Trees, AreChoppedIntoTheStoreAndPlantedAgain) {
    Enter({"midgame", "sect"});
    UI_Settings::instanse->Open();
    Await([] { return ZarnClosedAlpha::trees.state.has_value(); });
    RunFrames();
    EXPECT_EQ(TextOf("~ZARN_TreeRow"), "Cây cảnh: 0");
    // With an empty store the press is answered by a message, and no request is made that would
    // count as an outcome.
    Press("~ZARN_TreeRow/Plant");
    EXPECT_THAT(Announced(), testing::StartsWith("Kho cảnh quan trống"));
    UI_Settings::instanse->Close();

    const int trees = CountTrees();
    ASSERT_GT(trees, 0);
    const Handle<Building> tree = First(Data::BuildingID::obstacle);
    const Int2 place = CellOf(tree);
    Select(tree);
    PhotographBoth("tree_card");
    Press("~ZARN_TreeCv/Root/Chop");
    AwaitOutcome(1);
    EXPECT_EQ(CountTrees(), trees - 1) << "before the next sync";

    UI_Settings::instanse->Open();
    RunFor(0.5f);
    PhotographBoth("tree_settings");
    // Possible now, as the chopped tree lies in the store. The settings make way for the card.
    Press("~ZARN_TreeRow/Plant");
    EXPECT_FALSE(UI_Settings::instanse->isActive());
    UI_Settings::instanse->Open();
    RunFrames();
    EXPECT_FALSE(IsCardVisible()) << "the window opened after it";
    // The first Escape closes the settings and uncovers the card; the second closes the card
    // itself.
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_TRUE(IsCardVisible());
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_FALSE(Showing("~ZARN_TreeCv"));
    UI_Settings::instanse->Open();
    RunFrames();
    Press("~ZARN_TreeRow/Plant");
    const Int2 hall = CellOf(First(Data::BuildingID::townhall));
    LookAt(hall);
    TapCell(hall);
    // The town hall stands on this cell, so nothing can be planted there.
    EXPECT_FALSE(CanPress("Root/Plant"));
    EXPECT_FALSE(Building::selectedInstanse) << "the tap chose a cell, and no building";
    LookAt(place);
    TapCell(place);
    PhotographBoth("tree_planting");
    const std::string chosen = TextOf("~ZARN_TreeCv/Root/T");
    // Two cells below the edge. The tap is refused with a message, and the cell chosen before
    // stays chosen, as the unchanged title shows.
    LookAt({place.x, 0});
    TapCell({place.x, -2});
    EXPECT_THAT(Announced(), testing::StartsWith("Chỗ này ở ngoài căn cứ"));
    EXPECT_EQ(TextOf("~ZARN_TreeCv/Root/T"), chosen);
    Press("Root/Plant");
    AwaitOutcome(2);
    AwaitSync();
    // One tree chopped and one planted give the count at the start.
    EXPECT_EQ(CountTrees(), trees);
}

class ClosedTestNotice : public Testing::FeatureTest {};

TEST_F(ClosedTestNotice, ShowsOnceAndThenNeverAgainToThisPlayer) {
    Enter({"sect"}, {"-zarnalphanotice", "1"});
    ASSERT_TRUE(ZarnNotice::I);
    PhotographBoth("closed_test_notice");
    RunFor(0.5f);
    Press("~ZARN_AlphaNoticeCv/Root/Page/Ok");
    // With the launch flag cleared, what keeps the notice away is the lasting mark left by the
    // press on Ok, and ForgetNotice removes that mark.
    ZarnClosedAlpha::shownThisLaunch = false;  // as in the next run
    ZarnClosedAlpha::MaybeShowFirstNotice();
    EXPECT_FALSE(ZarnNotice::I);
    ZarnClosedAlpha::ForgetNotice();
    ZarnClosedAlpha::MaybeShowFirstNotice();
    EXPECT_TRUE(ZarnNotice::I);
    Stage::SetShowing(Stage::View::Battle, true);
    RunFrames();
    EXPECT_FALSE(ZarnNotice::I) << "a battle closes it";
}

}  // namespace

}  // namespace Orvessa::Keepwright
