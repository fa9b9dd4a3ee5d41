#include "tests/support/core/log_capture.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::WorldTest;

TEST_F(WorldTest, TheTownIsPaintedNearAndFar) {
    const Testing::LogCapture log;
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    const Int2 hall = CellOf(First(Data::BuildingID::townhall));
    for (const auto& [name, zoom] : {std::pair("near", 2.5f), {"play", 5.0f}, {"far", 13.0f}}) {
        LookAt(hall, zoom);
        RunFor(1);
        Photograph(fmt::format("world_home_{}", name));
    }
    EXPECT_FALSE(log.Has("THIEU"));
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Orvessa::Keepwright
