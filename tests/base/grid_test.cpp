// The grid and its buildings, in the starter town.
#include "base/building/floating_widgets.hpp"
#include "base/ui_rect_resizer.hpp"
#include "server/town/town.hpp"
#include "tests/support/base/town_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;

class Town : public TownTest {
protected:
    void SetUp() override { SignIn(); }
};

TEST_F(Town, RefusesOverlapAndTheEdgeButNotTouching) {
    // An empty grid makes the middle the best place, and the wall put there next is the one
    // obstacle for the cases.
    Grid().Clear();
    EXPECT_EQ(Grid().GetBestBuildingPlace(3, 3), Int2(22, 22));
    const Handle<Building> placed =
        UI_Main::instanse->GetBuildingPrefab(wall).building->Instantiate();
    placed->PlacedOnGrid(22, 22);
    Grid().AddUnidentifiedBuilding(placed);
    // The footprint is 2 rows by 3 columns. From x = 20 it covers 20 to 22 and hits the wall,
    // while from 19 it ends at 21 and just touches. From (42, 43) it ends at the last cell, (44,
    // 44); from x = 43 it would need column 45.
    const std::pair<Int2, bool> cases[] = {{{23, 22}, true}, {{20, 22}, false}, {{19, 22}, true},
                                           {{22, 20}, true}, {{42, 43}, true},  {{43, 0}, false},
                                           {{-1, 0}, false}};
    for (const auto& [cell, fits] : cases) {
        EXPECT_EQ(Grid().CanPlaceBuilding(cell.x, cell.y, 2, 3), fits) << cell.x << "," << cell.y;
    }
    EXPECT_EQ(Grid().GetBestBuildingPlace(3, 3), Int2(22, 23));
    // A footprint as big as the grid cannot avoid the wall, so the middle comes back although it
    // does not fit. A caller must still check the place.
    EXPECT_EQ(Grid().GetBestBuildingPlace(45, 45), Int2(22, 22));
}

TEST_F(Town, EveryKindHasATemplateWithPictures) {
    for (const Data::BuildingID kind : Data::EnumValues<Data::BuildingID>()) {
        const BuildingPrefab prefab = UI_Main::instanse->GetBuildingPrefab(kind);
        ASSERT_TRUE(prefab) << Data::ToString(kind);
        // Pictures on nodes that are switched off are checked as well, since they may be shown
        // later.
        for (const auto& picture :
             prefab.building->GetNode()->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
            EXPECT_TRUE(picture->sprite) << picture->GetNode()->Path();
        }
    }
}

TEST_F(Town, ALateOrLowerRecordCannotUndoALocalChange) {
    const Handle<Building> tower = First(cannon);
    Data::Building record = tower->data();
    record.level = 30;
    // The tower counts as just changed, so the record is taken for an older one and ignored.
    tower->lastChange = Clock::Steady();
    tower->SetData(record);
    EXPECT_EQ(tower->level(), 1);
    AwaitSync();
    // After a sync the same record is accepted. The next sync brings the server's level 1, which
    // must not lower the tower again.
    tower->SetData(record);
    AwaitSync();
    EXPECT_EQ(tower->level(), 30);
    EXPECT_EQ(tower->look.ShownLevel(), &tower->look._levels.back());
}

TEST_F(Town, ComesBackFromAFightWithNothingPending) {
    AwaitSync();
    UI_Main::instanse->DataSynced();  // with records that it has had for some time
    EXPECT_FALSE(First(townhall)->HasPendingChange());
}

TEST_F(Town, AFootprintGrowsWithItsRecord) {
    const Handle<Building> hall = First(townhall);
    EditOnServer([&](Server::Town& town) { town.Find(hall->databaseID)->level = 5; });
    AwaitSync();
    // At level 5 the hall covers 5 by 5 cells, so the cell 4 further along both axes is its last
    // one.
    EXPECT_EQ(Grid().GetBuildingAt(CellOf(hall) + 4), hall);
    EXPECT_EQ(hall->shootTarget()->Position(),
              Grid().GetCenterPosition(hall->currentX(), hall->currentY(), 5, 5));
}

TEST_F(Town, ADefenceShootsFromTheSideOfItsTarget) {
    const Handle<Building> tower = First(cannon);
    const Vec3 centre = tower->shootTarget()->Position();
    // Before it has turned to a target, the tower has no muzzle to offer.
    EXPECT_FALSE(tower->GetMuzzle());
    for (const float side : {-1.0f, 1.0f}) {
        tower->LookAt(centre + kRight * side);
        // Multiplying by the side turns the left case round, so one comparison demands more than
        // 0.4 towards the target in both.
        EXPECT_GT((tower->GetMuzzle()->Position().x - centre.x) * side, 0.4f);
    }
    EXPECT_EQ(tower->GetProjectile(), "bolt");
}

TEST_F(Town, WidgetsSizeThemselvesByTheScreenAndTheZoom) {
    const Handle<Node> parent = UI_Main::instanse->buttonsParent;
    const Handle<UI_Bar> bar = UI_Bar::Build(parent, "Health", "ZARN/zarn_bar_son", false);
    bar->GetNode()->SetActive(true);
    const auto resizer =
        AddWidget<UI_RectResizer>(parent, "Square", Placement::Edges(0, 0, 200, 50));
    resizer->action = UI_RectResizer::Type::matchWidthWithHeight;
    LookAt({22, 22}, View().ZarnZoomMax() / 2);
    // The width of 200 gives way to the height of 50.
    EXPECT_EQ(resizer->rect->Size(), Vec2(50));
    // Four hundredths of 720 is 28.8, doubled to 57.6 because the zoom is at half its maximum.
    EXPECT_NEAR(bar->rect->Height(), 0.04f * 720 * 2, 0.01f);
    Stage::SetShowing(Stage::View::Battle, true);
    RunFrames();
    // In battle the same 28.8 comes to 19.8.
    EXPECT_NEAR(bar->rect->Height(), 0.04f * 720 * 0.55f * 1.25f, 0.01f);
    Stage::SetShowing(Stage::View::Battle, false);
}

}  // namespace
}  // namespace Orvessa::Keepwright
