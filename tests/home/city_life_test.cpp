// The people of the town, as the player sees them.
#include "home/villagers/city_life.hpp"

#include "home/ambient/life_stats.hpp"
#include "tests/support/home/home_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class CityLifeTest : public HomeTest {
protected:
    /// Waits for someone, and takes a picture of them from close by.
    static void Catch(const std::string& name, const std::function<std::optional<Vec3>()>& find) {
        constexpr float kPatience = 90;
        LookAt(CellOf(First(Data::BuildingID::townhall)), 8);
        // The assertion leaves only Catch, so after a finder that never succeeds the test still
        // goes on to its next picture. It also keeps the code below from dereferencing an empty
        // optional.
        ASSERT_TRUE(RunUntil([&] { return find().has_value(); }, kPatience)) << name;
        View()._root->SetPosition(ZARN_World3D::To2D(*find()));
        View().ZarnSetZoom(2.2f);
        RunFor(0.3f);
        Photograph("townsfolk_" + name);
    }
};

TEST_F(CityLifeTest, PeopleWorkCarryEatAndRestAroundTheTown) {
    SignIn({.options = {"-zarnlifedemo", "1"}});
    EXPECT_EQ(ZARN_CityLife::Count(), 18);
    for (const std::string trade : {"WORKER", "FARMER", "PORTER"}) {
        Catch("carrying_" + trade, [&] { return ZARN_CityLife::CarryPos(trade); });
    }
    Catch("eating", [] {
        const std::optional<Vec3> eater = ZARN_CityLife::LifePos(LifeMode::Meal);
        // Runs at each poll, also while nobody eats, so the count of eaters and the finder must
        // agree in both directions: none counted means none found.
        EXPECT_EQ(ZARN_LifeStats::Eaters > 0, eater.has_value());
        return eater;
    });
    Catch("resting", [] { return ZARN_CityLife::LifePos(LifeMode::Wiping); });
    EXPECT_TRUE(Node::FindActive("~ZARN_CityCivs"));

    // Hiding the world is given a frame before the people's node is looked for; the counts are
    // checked only after Clear, which has to bring both to 0.
    ZARN_World3D::SetShow(false);
    RunFrames();
    EXPECT_FALSE(Node::FindActive("~ZARN_CityCivs"));
    ZARN_W3DCity::Clear();
    EXPECT_EQ(ZARN_CityLife::Count(), 0);
    EXPECT_EQ(ZARN_LifeStats::Eaters, 0);
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Orvessa::Testing
