// What fights leave in the land of a war, on the real map.
#include <gtest/gtest.h>

#include "realtime/scene/scene.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/kv_shots.hpp"
#include "realtime/war/fights/smoke.hpp"
#include "realtime/war/fights/war_fights.hpp"
#include "sim/war_units.hpp"
#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr MpPoint kMeadow{128, 70};

class WarFightsTest : public Testing::WarSceneTest {
protected:
    WarFightsTest() {
        room.root = Node::Create("room", root);
        room.cam = camera;
        room.groundY = [this](float x, float z) { return ground->HeightAt(x, z); };
    }

    void LookAt(MpPoint place, float distance) {
        const Vec3 at = OnGround(place.x, place.z);
        // The camera stands above and in front of the place, at roughly the given distance: for 50
        // m it is 30 m up, 40 m back and 10 m aside.
        LookFrom(at + Vec3(0.2f, 0.6f, -0.8f) * distance, at);
    }

    MpScene room;
};

TEST_F(WarFightsTest, SmokeRisesOverEachFightAndFollowsIt) {
    const auto apart = [](float metres) {
        return std::vector<MpPoint>{kMeadow, kMeadow + MpPoint{metres, 0}};
    };
    std::vector<MpPoint> nine;
    for (int i = 0; i < 9; ++i) {
        nine.push_back({30.0f * static_cast<float>(i), 70});
    }
    const struct {
        std::vector<MpPoint> fights;
        // Fights 15 m apart share a column and those 25 m apart have their own. Nine fights, 30 m
        // from each other, still get no more than eight.
        int columns;
    } cases[] = {{apart(15), 1}, {apart(25), 2}, {nine, 8}, {{}, 0}};
    for (const auto& [fights, columns] : cases) {
        BattleSmoke smoke;
        smoke.KvPlumeTick(room, fights);
        EXPECT_EQ(smoke.Smoking(), columns);
        smoke.KvPlumeTick(room, {});
        EXPECT_EQ(smoke.Smoking(), 0);
    }
    // The columns of the cases above must be gone before the next one is looked up by its name, or
    // an old one could be found.
    room.root->DestroyChildren();
    RunFrames();

    BattleSmoke smoke;
    smoke.KvPlumeTick(room, {kMeadow});
    const Handle<Node> column = room.root->Find("~kvPlume0");
    const float before = column->Position().x;
    smoke.KvPlumeTick(room, {kMeadow + MpPoint{10, 0}});
    // A column does not jump to its fight: of the 10 m it goes 3 in one tick.
    EXPECT_NEAR(column->Position().x, before + 3, 0.01f);

    ShowGround();
    // The smoke needs some seconds to rise before there is anything to see in the picture.
    RunFor(6);
    LookAt(kMeadow, 50);
    Photograph("war_fight_smoke");
}

TEST_F(WarFightsTest, AHallSmokesAndBurnsAsItsHealthFalls) {
    ShowGround();
    LookAt(kMeadow, 45);
    const Vec3 at = OnGround(kMeadow.x, kMeadow.z);
    HallFires fires;
    const struct {
        float health;
        int smoking;
        int burning;
    } cases[] = {{1, 0, 0}, {0.49f, 1, 0}, {0.24f, 1, 1}, {0.3f, 1, 0}, {0, 1, 1}};
    // One HallFires goes through all the cases, so their order is part of the test. Smoke begins
    // below half health and fire below a quarter; when the health rises from 0.24 to 0.3 the fire
    // goes out again while the smoke stays.
    for (const auto& [health, smoking, burning] : cases) {
        fires.KvHallFireTick(room, {.told = {{.id = 3}}, .health = health, .at = at});
        EXPECT_EQ(fires.Smoking(), smoking) << health;
        EXPECT_EQ(fires.Burning(), burning) << health;
        RunFor(5);
        Photograph(fmt::format("war_fight_hall_{:.0f}", 100 * health));
    }
}

TEST_F(WarFightsTest, OnlyWhoMarchesNearTheViewRaisesDust) {
    const Vec3 view = InRoom(kMeadow);
    const struct {
        const char* who;
        int soldiers;
        float step;  ///< metres in a tick
        float away;
        // A step of 5 cm is standing and one of 0.9 m is walking, but 12 m in a tick is no walk.
        // At 90 m from the view nothing is raised, and of a crowd of 25 at most 20 raise dust in
        // one tick.
        int particles;
    } cases[] = {{"stands", 1, 0.05f, 0, 0},
                 {"walks", 1, 0.9f, 0, 1},
                 {"was moved", 1, 12, 0, 0},
                 {"is far off", 1, 0.9f, 90, 0},
                 {"walks in a crowd", 25, 0.9f, 0, 20}};
    for (const auto& c : cases) {
        MarchDust dust;
        std::map<int, BfN> soldiers;
        for (int i = 0; i < c.soldiers; ++i) {
            // The crowd stands 20 cm apart, so even the last of 25 is within 5 m of the view and
            // only the limit can leave him out.
            soldiers[i] = {.id = i, .vis = view + kRight * (c.away + static_cast<float>(i) / 5)};
        }
        dust.KvDustTick(room, soldiers, view);
        // The first tick merely notes where everyone is. Steps are measured against that, so dust
        // can come from the second tick on.
        EXPECT_EQ(dust.Particles(), 0) << "nobody has walked yet";
        for (auto& [id, soldier] : soldiers) {
            soldier.vis += kForward * c.step;
        }
        dust.KvDustTick(room, soldiers, view);
        EXPECT_EQ(dust.Particles(), c.particles) << c.who;
    }
}

TEST_F(WarFightsTest, WhoWalksThroughTheRiverSplashesButNotOnABridge) {
    constexpr MpPoint kFord{251, 124};
    ASSERT_TRUE(ground->KvWet(kFord));
    LookAt(kFord, 20);
    // The bridge reaches 10 m to each side of the ford along x. Its deck is about 2.5 m wide to
    // each side: 2.4 m off the middle line is on it, 2.6 m is not.
    std::vector<KvBridge> bridges{{.middle = kFord, .along = {1, 0}, .half = 10}};
    EXPECT_TRUE(KvOnBridge(bridges, kFord + MpPoint{9, 2.4f}));
    EXPECT_FALSE(KvOnBridge(bridges, kFord + MpPoint{0, 2.6f}));
    const auto splashes = [&](float step) {
        Wading wading;
        // The counter is shared by all Wading objects, so the difference counts and not its value.
        const int before = Wading::KvWadeCount;
        std::map<int, BfN> soldiers{{1, {.id = 1, .vis = InRoom(kFord)}}};
        wading.KvWadeTick(room, soldiers, *ground, bridges);
        soldiers[1].vis.x += step;
        wading.KvWadeTick(room, soldiers, *ground, bridges);
        return Wading::KvWadeCount - before;
    };
    EXPECT_EQ(splashes(0.3f), 0);
    // The gap is measured from the bridge's beginning. The soldier stands at its middle, 10 m
    // along, which is between 3 and 17, so he is in the water now.
    bridges.front().gap = {{3, 17}};
    EXPECT_EQ(splashes(0.3f), 1);
    EXPECT_EQ(splashes(0.05f), 0);
}

TEST_F(WarFightsTest, AWagonSplashesAlsoAmongMany) {
    constexpr MpPoint kFord{251, 124};
    constexpr int kCrowd = 25;  // more than splash in a tick
    LookAt(kFord, 20);
    std::map<int, BfN> soldiers;
    for (int i = 0; i < kCrowd; ++i) {
        soldiers[i] = {.id = i, .vis = InRoom(kFord)};
    }
    // The kind is part of a soldier's id, and by it the wading can tell a wagon from a man on
    // foot.
    const int wagon = WarSoldierId::Of(WarKind::kCatapult, 0);
    soldiers[wagon] = {.id = wagon, .vis = InRoom(kFord)};
    Wading wading;
    // The first tick notes the places, the two after it each see a step of 0.3 m.
    for (int tick = 0; tick < 3; ++tick) {
        wading.KvWadeTick(room, soldiers, *ground, {});
        for (auto& [id, soldier] : soldiers) {
            soldier.vis.x += 0.3f;
        }
    }
    std::map<float, int> rings;  // by their width
    for (const Handle<ParticleSystem>& system : room.root->GetAllInTree<ParticleSystem>()) {
        for (const Particle& particle : system->Particles()) {
            // Rings lie still on the water, so a particle with no velocity is one. Others add 0,
            // which still makes an entry for their width; these are erased below, before the
            // widths are counted.
            rings[particle.size.x] += particle.velocity == Vec3(0) ? 1 : 0;
        }
    }
    std::erase_if(rings, [](const auto& width) { return width.second == 0; });
    ASSERT_EQ(rings.size(), 2);
    // The map is sorted by width, so the last entry is the widest ring. The crowd of 25 must not
    // use up the wagon's turn.
    EXPECT_EQ(rings.rbegin()->second, 1) << "the wagon's";
}

TEST(KvShots, FlyAsTheirKindDoes) {
    const struct {
        int unit;
        float way;
        float seconds;
        std::optional<CometKind> comet;
    } cases[] = {
        {1, 50, 1.5625f, std::nullopt},    {1, 2, 0.18f, std::nullopt},
        {10, 50, 3.57f, CometKind::Stone}, {10, 5, 0.9f, CometKind::Stone},
        {7, 50, 2.78f, CometKind::Magic},  {8, 50, 2.78f, CometKind::Healing},
        {11, 50, 1.5625f, std::nullopt},
    };
    for (const auto& c : cases) {
        const KvShot shot = PlanKvShot(c.unit, Vec3(0.0f), {c.way, 0, 0}).value();
        EXPECT_NEAR(shot.dur, c.seconds, 0.01f) << c.unit;
        EXPECT_EQ(shot.comet, c.comet) << c.unit;
        const float middle = (shot.a.y + shot.b.y) / 2;
        // Halfway in time the shot is higher than the middle between its two ends by the whole
        // arc.
        EXPECT_NEAR(shot.At(0.5f).y, middle + shot.arc, 0.001f);
    }
    // These units have no shot, so callers have to check the result before they use it.
    for (const int melee : {-1, 0, 4, 15}) {
        EXPECT_FALSE(PlanKvShot(melee, {}, {})) << melee;
    }
}

TEST(KvShots, TowersShootLikeTheUnitsTheyResemble) {
    using enum Data::BuildingID;
    EXPECT_EQ(KvUnitOfTower(cannon), 10);
    EXPECT_EQ(KvUnitOfTower(infernotower), 7);
    EXPECT_EQ(KvUnitOfTower(xbow), 11);
    // A building that is no tower is given the archers' unit, so there is a shot for it too.
    EXPECT_EQ(KvUnitOfTower(goldmine), 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright
