// The added kinds of building, their buttons in the options bar, and the town's labels.
#include <gmock/gmock.h>

#include "base/hooks.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/progression.hpp"
#include "server/town/town.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Changes the town on the server, waits for the client to catch up, and then reads or presses the
// added buttons as a player would.
class AddedOptions : public TownTest {
protected:
    void SetUp() override { SignIn(); }

    // The building exists on the client once the sync is through, so it is looked up by its cell
    // afterwards.
    Handle<Building> Add(Data::BuildingID kind, Int2 cell) {
        EditOnServer([=](Server::Town& town) { town.Add(kind, 1, {cell.x, cell.y}); });
        AwaitSync();
        return Grid().GetBuildingAt(cell);
    }

    /// Selects it, and reads the added buttons from left to right.
    static std::vector<std::string> OfferedFor(Handle<Building> building) {
        // Dropping the earlier selection makes this a fresh one even when the same building is
        // asked for twice.
        if (Building::selectedInstanse) {
            Building::selectedInstanse->Deselected();
        }
        Select(building);
        std::vector<std::string> labels;
        for (const Handle<Node>& entry : Showing("Options/Elements/Buttons")->Children()) {
            // Entries that are switched off stay among the children, so they are skipped, as are
            // buttons without the added prefix.
            if (entry->ActiveSelf() && entry->Name().starts_with("~ZARN")) {
                labels.push_back(entry->GetInTree<Label>()->Text());
            }
        }
        return labels;
    }
};

TEST_F(AddedOptions, AWallBecomesAGateAndAWallAgainAndIsTakenDown) {
    // The starter walls go first, which leaves the added piece as the wall that the counts are
    // about.
    EditOnServer([](Server::Town& town) {
        std::erase_if(town.buildings, [](const auto& building) { return building.kind == wall; });
    });
    const Handle<Building> piece = Add(wall, {30, 30});
    const int walls = Progress::Count(wall);
    EXPECT_THAT(OfferedFor(piece), ElementsAre("Tháo Tường", "Làm Cổng"));
    Press("~ZARN_BuildingAction/Button");
    PlayUntil([] { return Progress::GateCount() == 1; });
    EXPECT_THAT(OfferedFor(piece), ElementsAre("Bỏ Cổng"));
    EXPECT_THAT(TextOf("SelectedBuilding"), HasSubstr("  ·  Cổng 1/3 ô"));
    const Vec2 action = CenterOf(Showing("~ZARN_BuildingAction/Button"));
    // The button is held for a second, longer than a tap may last, and still has to act: the gate
    // count falls back to 0 below.
    PressMouse(action);
    RunFor(1);
    ReleaseMouse(action);
    EXPECT_FALSE(Building::selectedInstanse) << "a tap on it would do nothing";
    PlayUntil([] { return Progress::GateCount() == 0; });

    // The press above ended the selection, so the piece has to be selected again before its
    // buttons can be used.
    OfferedFor(piece);
    Press("~ZARN_WallRemove/Button");
    // The confirmation announces the number of walls that will be left, before anything has been
    // removed.
    EXPECT_TRUE(ShowsText(fmt::format("→ {} / ", walls - 1)));
    Click(ConfirmBox::btnConfirmYes);
    // The handle turns false once the building behind it is gone.
    PlayUntil([&] { return !piece; });
    EXPECT_EQ(Progress::Count(wall), walls - 1);
}

TEST_F(AddedOptions, CancellingAnUpgradeRefundsIt) {
    const int gold = Player::instanse->gold;
    // The running upgrade is written straight into the town without charging for it. The refund of
    // 100 therefore ends above the starting gold instead of restoring it.
    EditOnServer([](Server::Town& town) {
        town.Find(First(cannon)->databaseID)->work =
            Server::Work{.end = town.time.AddSeconds(600), .seconds = 600, .paid = {.gold = 100}};
    });
    AwaitSync();
    // While work is under way, cancelling it is the one added button.
    EXPECT_THAT(OfferedFor(First(cannon)), ElementsAre("Huỷ Nâng Cấp"));
    Press("~ZARN_CancelBuild/Button");
    EXPECT_EQ(ConfirmBox::confirmTitle, "HUỶ NÂNG CẤP");
    EXPECT_EQ(TextOf("Middle/Yes"), "Huỷ");
    EXPECT_EQ(TextOf("Middle/No"), "Xây tiếp") << "both would say that they cancel";
    Click(ConfirmBox::btnConfirmYes);
    PlayUntil([] { return !First(cannon)->isCons(); });
    EXPECT_EQ(First(cannon)->level(), 1);
    EXPECT_EQ(Player::instanse->gold, gold + 100);
}

TEST_F(AddedOptions, TheHallOpensTheSectUntilThereIsAMartialHall) {
    int opened = 0;
    // The hook counts the openings, so the sect's own screen is not needed here.
    UpgradeHooks::openSect.Fill([&] { ++opened; });
    EXPECT_THAT(OfferedFor(First(townhall)), ElementsAre("Môn Phái"));
    Press("~ZARN_BuildingAction/Button");
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(Showing("Options/Elements"));

    // Once this building stands, it takes over the button and the hall is left with none.
    EXPECT_THAT(OfferedFor(Add(voduong, {30, 30})), ElementsAre("Môn Phái"));
    EXPECT_EQ(TextOf("SelectedBuilding"), "Võ Đường  ·  Cấp 1");
    EXPECT_THAT(OfferedFor(First(townhall)), IsEmpty());
}

TEST_F(AddedOptions, TurningGoesRoundTheSidesAheadOfTheServer) {
    UpgradeHooks::hasModel.Fill([](Data::BuildingID) { return true; });
    // The door is reported on side 2, and the expected records are 4 and then 1. That fits four
    // sides from 0 to 3 stored one higher: 2 turns to 3, stored as 4, and 3 wraps round to 0,
    // stored as 1.
    UpgradeHooks::doorSideOf.Fill([](Handle<Building>) { return 2; });
    EXPECT_THAT(OfferedFor(First(cannon)), ElementsAre("Xoay"));
    Press("~ZARN_Rotate/Button");
    EXPECT_EQ(First(cannon)->data().zarnRot, 4);
    EXPECT_THAT(OfferedFor(First(cannon)), ElementsAre("Xoay"));
    EXPECT_TRUE(Showing("ButtonUpgrade")) << "it would push in under the finger later";
    ZARN_Buildings::RotateBuilding(First(cannon));
    // A record from before the second turn still says 4. Applying it would swing the building back
    // until the next sync.
    Data::Building older = First(cannon)->data();
    older.zarnRot = 4;
    First(cannon)->SetData(older);  // a sync that was under way
    EXPECT_EQ(First(cannon)->data().zarnRot, 1);
    // The value must also hold once the server has answered, which shows that the turn reached it.
    AwaitSync();
    EXPECT_EQ(First(cannon)->data().zarnRot, 1);
}

TEST_F(AddedOptions, AKindWithoutArtBorrowsATemplate) {
    const auto& prefabs = UI_Main::instanse->_buildingPrefabs;
    // Without prefabs there is nothing to borrow from, and the result is an empty handle.
    EXPECT_FALSE(ZARN_Buildings::Template({}, cho));
    const Handle<Building> market = ZARN_Buildings::Template(prefabs, cho);
    EXPECT_EQ(market->GetNode()->Path(), "~ZARN_BuildingTemplates/ZARN_cho");
    EXPECT_EQ(market->Instantiate()->id, cho);
    // A second request returns the same template instead of building another.
    EXPECT_EQ(ZARN_Buildings::Template(prefabs, cho), market);
    // The added kinds go behind the existing entries, whose order is kept.
    EXPECT_THAT(ZARN_Buildings::ExtendShop({tangkinh, wall}),
                ElementsAre(tangkinh, wall, voduong, donthu, cho));
}

TEST_F(AddedOptions, TheSummaryCountsUnfinishedBuildingsButNotTheirHousing) {
    Data::Player& town = Player::instanse->data;
    town.buildings.assign(5, {});
    // Every building gets a capacity of 20 and the gate tag, so the text shows which ones are
    // counted. The unfinished cannon counts as built, the tag counts on the wall alone, and of the
    // housing just the finished camp's 20 is added.
    const std::pair<Data::BuildingID, int> levels[] = {
        {townhall, 1}, {armycamp, 1}, {armycamp, 0}, {cannon, 0}, {wall, 1}};
    for (int i = 0; i < Count(levels); ++i) {
        std::tie(town.buildings[i].id, town.buildings[i].level) = levels[i];
        town.buildings[i].capacity = 20;
        town.buildings[i].zarnTag = Data::BuildingTag::kGate;
    }
    town.units.assign(3, {});
    // The units take up 5 + 2 = 7. The one with -1 must be left out, or the sum would be 6, and
    // being ready makes no difference.
    town.units[0].hosing = 5;
    town.units[0].ready = true;
    town.units[1].hosing = -1;
    town.units[2].hosing = 2;
    EXPECT_THAT(Progress::HudText(),
                testing::MatchesRegex(
                    "<b>NHÀ CHÍNH CẤP 1</b>\nTường: 1 / [0-9]+   ·   Cổng: 1/3 ô\n"
                    "Trụ Tên 0/. · Nỏ Lớn 1/. · Máy Bắn Đá 0/.\nSức chứa đội công 7/20.*"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
