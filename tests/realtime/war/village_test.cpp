/*
 * Builds a small walled town on a war plot and checks what comes out of it: where the buildings
 * stand, which entries the lists hold, when a shared gate falls and which level of detail shows at
 * a distance. WalledTown() gives the layout, and Settle() turns it into nodes while filling the
 * fixture's lists and wall map. The tests then read those lists, so Settle() has to come first.
 * Positions in the list matter, because the tests find buildings and walls by index.
 */
#include "realtime/war/land/kv_village.hpp"
#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::Building;
using Data::BuildingID;

constexpr int kLow = 8;    ///< the first cell of the walls
constexpr int kHigh = 36;  ///< the last
// The walls run from cell 8 to 36, so their middle is 22 and the gate takes 21, 22 and 23.
constexpr int kGateFrom = 21;

/// A square of walls with a gate of three cells, and a town in it.
std::vector<Building> WalledTown() {
    std::vector<Building> town;
    const auto add = [&](BuildingID id, int x, int y, int size, int level, int tag = 0) {
        Building building;
        building.id = id;
        building.x = x;
        building.y = y;
        building.columns = building.rows = size;
        building.level = level;
        building.zarnTag = tag;
        town.push_back(building);
    };
    // The two rows at kHigh and kLow include the corners and the side columns leave them out, so
    // no cell gets two walls. That makes 29 + 29 + 27 + 27 = 112 walls, three of them tagged as
    // gate.
    for (int i = kLow; i <= kHigh; ++i) {
        const bool isGate = i >= kGateFrom && i < kGateFrom + 3;
        add(BuildingID::wall, i, kHigh, 1, 4, isGate ? Data::BuildingTag::kGate : 0);
        add(BuildingID::wall, i, kLow, 1, 4);
        if (i > kLow && i < kHigh) {
            add(BuildingID::wall, kLow, i, 1, 4);
            add(BuildingID::wall, kHigh, i, 1, 4);
        }
    }
    add(BuildingID::townhall, 20, 20, 4, 5);
    add(BuildingID::obstacle, 12, 12, 2, 1);
    add(BuildingID::barracks, 12, 26, 3, 4);
    add(BuildingID::goldmine, 27, 27, 3, 4);
    add(BuildingID::archertower, 14, 14, 3, 4);
    add(BuildingID::cannon, 28, 14, 3, 4);
    add(BuildingID::goldstorage, 20, 12, 3, 4);
    add(BuildingID::clancastle, 28, 20, 3, 4);
    return town;
}

class VillageTest : public Testing::WarSceneTest {
protected:
    /// Builds the town on a plot, as the war does.
    ZARN_KvVillage::WallCount Settle(int plotIndex, std::span<const Building> town) {
        // The plot's centre, heading and scale all go on the base node, so the layout itself can
        // stay in cells.
        const WarPlot plot = WarPlot::Of(*ground, plotIndex);
        const Handle<Node> base = Node::Create("base", root);
        base->SetLocalPosition(OnGround(plot.centre.x, plot.centre.z));
        base->SetLocalRotation(Euler(0, plot.HeadingDegrees(), 0));
        base->SetLocalScale(WarPlot::kScale);
        return ZARN_KvVillage::Build(base, town, {lods, &buildings, &walls}, true);
    }

    // Build() fills these three. A building without a model has an entry in buildings but none in
    // lods, so the same index may mean different buildings in the two.
    std::vector<ZARN_KvVillage::Lod> lods;
    std::vector<ZARN_KvVillage::Bld> buildings;
    ZARN_KvVillage::WallMap walls;
};

TEST_F(VillageTest, ATownStandsOnItsPlotAsItsLayoutSays) {
    ShowGround();
    const std::vector<Building> town = WalledTown();
    const ZARN_KvVillage::WallCount built = Settle(9, town);
    EXPECT_EQ(built.gates, 1);
    EXPECT_GT(built.wallPieces, 100);

    // The list keeps the layout's order, without walls and obstacles.
    ASSERT_EQ(buildings.size(), 7u);
    // Eight buildings follow the walls and one is an obstacle, which leaves seven, with the town
    // hall at 0 and the clan castle at 6.
    EXPECT_EQ(buildings[0].id, BuildingID::townhall);
    EXPECT_EQ(buildings[6].id, BuildingID::clancastle);

    // The server places a building by the same rule.
    const WarPlot plot = WarPlot::Of(*ground, 9);
    // Entry 3 is the archer tower. It starts at cell 14 and is 3 wide, so its centre lies at 14 +
    // 1.5 = 15.5 both ways.
    const MpPoint tower = plot.Place(15.5f, 15.5f);
    const Vec3 shown = buildings[3].t->Position();
    EXPECT_LT(Distance(tower, MpPoint{shown.x, shown.z}), 0.01f);

    const Vec3 middle = OnGround(plot.centre.x, plot.centre.z);
    for (const auto& [name, from] : {std::pair("war_village_near", Vec3(35, 22, -18)),
                                     {"war_village_far", Vec3(20, 70, -80)}}) {
        LookFrom(middle + from, middle);
        // The levels of detail are chosen for the camera's new place before the picture is taken.
        ZARN_KvVillage::LodTick(lods, middle + from, 1);
        Photograph(name);
    }
}

TEST_F(VillageTest, AGateStandsUntilItsLastWallFalls) {
    const std::vector<Building> town = WalledTown();
    Settle(0, town);
    std::vector<int> gate;
    // Fall() is given a wall's index in the layout. Cell 8 adds two walls and cells 9 to 20 add
    // four each, so the gate's first wall is number 2 + 48 = 50, and the next two are 54 and 58.
    for (int i = 0; i < Count(town); ++i) {
        if (town[i].zarnTag == Data::BuildingTag::kGate) {
            gate.push_back(i);  // the layout begins with its walls
        }
    }
    const std::optional<Vec3> place = walls.Fall(gate[0]);
    ASSERT_TRUE(place);
    // A wall falls once; asking again for the same one gives no place.
    EXPECT_FALSE(walls.Fall(gate[0]));
    const auto standingGates = [&] {
        int count = 0;
        for (const Handle<Node>& node : root->Tree(Inactive::Skip)) {
            // The comparison yields 0 or 1. Nodes that are switched off are skipped, so a fallen
            // gate no longer counts.
            count += node->Name().starts_with("wall_W_GATE") && node->Position() == *place;
        }
        return count;
    };
    // The three walls share one gate, so each fall reports the same place, and the gate goes with
    // the third.
    EXPECT_EQ(walls.Fall(gate[1]), place);
    EXPECT_EQ(standingGates(), 1);
    EXPECT_EQ(walls.Fall(gate[2]), place);
    EXPECT_EQ(standingGates(), 0);
}

TEST_F(VillageTest, ABuildingWithoutAModelKeepsItsPlaceInTheList) {
    std::vector<Building> town = WalledTown();
    Building flat;
    flat.id = BuildingID::decoration;
    // Put at the front, the decoration would shift every later index if the list dropped it.
    town.insert(town.begin(), flat);
    Settle(0, town);
    EXPECT_EQ(buildings[0].id, BuildingID::decoration);
    EXPECT_FALSE(buildings[0].t);
    EXPECT_EQ(lods.size() + 1, buildings.size());
}

TEST_F(VillageTest, OnlyTheHallIsSeenFromAfar) {
    Settle(0, WalledTown());
    const Vec3 hall = lods[0].t->Position();
    const struct {
        float metres;
        int level;
        // The hall keeps its coarsest level, 2, at 400 metres, where the other building has -1 and
        // is not drawn.
        int levelOfHall;
    } cases[] = {{60, 0, 0}, {120, 1, 1}, {250, 2, 2}, {400, -1, 2}};
    for (const auto& c : cases) {
        // Two world units to a metre.
        ZARN_KvVillage::LodTick(lods, hall + kUp * (2 * c.metres), 2);
        EXPECT_EQ(lods[0].cur, c.levelOfHall) << c.metres;
        EXPECT_EQ(lods[1].cur, c.level) << c.metres;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
