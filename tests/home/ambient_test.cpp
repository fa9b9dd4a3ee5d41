// Flags, smoke, props and birds of the 3D town.
#include "home/ambient/flocks.hpp"
#include "home/ambient/life_stats.hpp"
#include "home/install.hpp"
#include "home/weather/weather.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class AmbientTest : public WorldTest {
protected:
    ~AmbientTest() override { flockTest = {}; }

    void InstallModules() override {
        WorldTest::InstallModules();
        InstallHome();
    }
};

TEST_F(AmbientTest, EachTownGetsItsFlagsSmokeAndPropsAndLosesThem) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    const int flags = ZARN_LifeStats::Flags;
    const int smokes = ZARN_LifeStats::Smokes;
    EXPECT_GT(flags, 1);
    EXPECT_GT(smokes, 2);
    EXPECT_GT(ZARN_LifeStats::Props, 3);
    LookAt(CellOf(First(Data::BuildingID::townhall)), 5);
    RunFor(1);
    Photograph("life_flags");

    ZARN_W3DCity::Clear();
    EXPECT_EQ(ZARN_LifeStats::Flags + ZARN_LifeStats::Smokes, 0);
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

TEST_F(AmbientTest, BirdsLookWhereTheyFlyAndFleeFromDanger) {
    SignIn({.options = {"-zarnslice"}});
    for (const float direction : {0.0f, 90.0f, 200.0f}) {
        for (const bool circles : {false, true}) {
            flockTest.TestDirDeg = direction;
            flockTest.TestCircle = circles;
            flockTest.TestSpawn = true;
            RunFor(1);
        }
    }
    EXPECT_GT(flockTest.FacingChecks, 100);
    EXPECT_EQ(flockTest.FacingBad, 0) << flockTest.FacingMinDot;

    flockTest.TestDanger = true;
    RunFor(0.5f);
    EXPECT_GT(flockTest.TestFlockVel.y, 0);
    const int birds = ZARN_LifeStats::Birds;
    flockTest.TestSpawn = true;
    RunFor(0.5f);
    EXPECT_EQ(ZARN_LifeStats::Birds, birds);
}

}  // namespace
}  // namespace Orvessa::Testing
