// A raid as the 3D city shows it.
#include "sprites/install.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/install.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

class CityDamage : public Testing::RaidTest {
protected:
    void InstallModules() override {
        RaidTest::InstallModules();
        InstallSprites();
        InstallWorld3D();
    }

    void SetUp() override {
        SignInToRaid(1, 5);
        RunFor(0.5f);
        Search();
        RunFor(0.6f);
    }

    static const City& Town() { return ZARN_W3DCity::Current(); }
    static const Live& LiveOf(std::string_view type) {
        return *std::ranges::find(Town().lives, type, [](const Live& live) { return live.s.type; });
    }
    static void SetHealth(int simIndex, float share) {
        Sim::Building& building = ZARN_World3D::LiveSim()->_buildings.at(simIndex);
        building.health = share * building.building.health;
    }
    static int CountShown(std::string_view name) {
        return std::ranges::count(Town().cityRoot->Tree(Inactive::Skip), name, &Node::Name);
    }
};

TEST_F(CityDamage, BuildingsDarkenAndCollapseWhereTheyStandAndWallsLeaveRubbleOnce) {
    const Live& hall = LiveOf("HALL");
    const Bounds before = *ShownBounds(hall.go->Find("body"));
    const int standing = Town().counts.StatWallCells;

    SetHealth(hall.s.simIndex, 0.5f);
    SetHealth(LiveOf("GRANARY").s.simIndex, 0.3f);
    RunFor(0.3f);
    EXPECT_EQ(hall.state, DamageState::DAMAGED);

    SetHealth(hall.s.simIndex, 0);
    int felled = 0;
    for (const WallCell& wall : Town().wallCells) {
        if (!wall.gate && felled < 6) {
            SetHealth(wall.simIndex, 0);
            ++felled;
            RunFor(0.25f);
        }
    }
    const Bounds after = *ShownBounds(hall.go->Find("body"));
    EXPECT_LT(after.Max().y, 0.6f * before.Max().y);
    EXPECT_GT(after.Max().y, 0.3f * before.Max().y) << "it tilts about its own middle";
    EXPECT_NEAR(after.center.x, before.center.x, 0.2f);
    EXPECT_EQ(hall.go->GetInTree<Renderer>()->materials.size(), 1u) << "no shadow";
    EXPECT_GE(CountShown("~RUIN_beam"), 8);
    EXPECT_EQ(Town().counts.StatWallCells, standing - 6);
    EXPECT_EQ(CountShown("~RUBBLE_stake"), 6 * 5);

    LookAt(CellAt(hall.s.foot.Center()), 5);
    RunFrames(2);
    Photograph("city_ruins");
}

}  // namespace
}  // namespace Orvessa::Keepwright
