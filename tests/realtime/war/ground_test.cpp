/*
 * Draws the ground of a war on the real map and looks at the result. Some views are kept as
 * pictures, from the whole land down to a single plot. For the relief the same view is drawn
 * twice, first as the content is and then with a normal map written into borrowed content. The two
 * pictures must differ clearly in at least a tenth of their pixels.
 */
#include "realtime/war/ground/war_materials.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/realtime/war_scene_test.hpp"
#include "world3d/city/kit_library.hpp"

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

TEST_F(WarSceneTest, NormalMapsGiveTheGroundRelief) {
    LookFrom({128, 14, 55}, {128, 4, 74});
    const auto look = [this] {
        const Handle<Node> land = Node::Create("land", root);
        ground->Build(land, WarTerrainMaterial(true), WarWaterMaterial(), KitLibrary::Layer);
        const Bitmap picture = Draw();
        // Removed at once, so that the first land is not in the second picture.
        land->DestroyNow();
        return picture;
    };
    const Bitmap plain = look();

    Bitmap ridges(64, 64, {64, 128, 230, 255});
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 32; ++x) {
            // The red channel tilts the surface sideways: 64 leans it one way, 192 the other.
            ridges.At(x, y).r = 192;
        }
    }
    const Testing::BorrowedContent content;
    content.Write("ZARN_World3D/kv_ph_grass_n.png", ridges.EncodePng());
    const Bitmap bumpy = look();
    Testing::KeepPicture(bumpy, "war_ground_relief");
    int changed = 0;
    for (int y = 0; y < plain.Height(); ++y) {
        for (int x = 0; x < plain.Width(); ++x) {
            changed += std::abs(plain.At(x, y).g - bumpy.At(x, y).g) > 8 ? 1 : 0;
        }
    }
    EXPECT_GT(changed, plain.Width() * plain.Height() / 10);
}

}  // namespace
}  // namespace Orvessa::Keepwright
