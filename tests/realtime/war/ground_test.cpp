#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::WarSceneTest;

TEST_F(WarSceneTest, LandRiverAndSeaShowWithoutAHole) {
    ShowGround();
    const struct {
        const char* name;
        Vec3 from;
        Vec3 at;
    } views[] = {
        {"war_ground_all", {240, 330, -120}, {240, 0, 170}},
        {"war_ground_coast", {200, 60, -40}, {240, 0, 60}},
        {"war_ground_river", {190, 40, 90}, {245, 0, 130}},
        {"war_ground_mountains", {240, 70, 170}, {180, 20, 300}},
        {"war_ground_plot", {128, 45, 20}, {128, 4, 74}},
    };
    for (const auto& view : views) {
        LookFrom(view.from, view.at);
        Photograph(view.name);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
