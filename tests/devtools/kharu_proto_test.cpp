#include "devtools/war_prototype/kharu_proto.hpp"

#include "core/files.hpp"
#include "engine/input/input.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/registry.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Testing {
namespace {

using Keepwright::ZARN_KharuProto;

TEST_F(WorldTest, EscapeLeadsFromTheWarsPrototypeBackToTheTown) {
    SignIn({.seeds = {"midgame"}});
    const std::size_t cameras = FindAll<Camera>().size();
    int living = 0;
    for (int opening = 0; opening < 3; ++opening) {
        EXPECT_EQ(ZARN_KharuProto::Open(), ZARN_KharuProto::Open());
        RunFrames(3);
        if (opening == 0) {
            Photograph("war_prototype");
        }
        Input::InjectKeyStroke(Key::Escape);
        RunFrames(3);
        EXPECT_FALSE(ZARN_KharuProto::I);
        EXPECT_EQ(FindAll<Camera>().size(), cameras);
        // Shared materials and models stay from the first opening on.
        living = opening == 1 ? Object::LivingCount() : living;
    }
    // The count after the second opening is the measure for the third. A leak in each round would
    // show as growth, for which 20 objects of leeway are left.
    EXPECT_NEAR(Object::LivingCount(), living, 20);
}

TEST_F(WorldTest, ThePrototypeBakesTheMapThatTheBuildHasBaked) {
    const TemporaryFolder folder;
    const std::string file = folder / "map.bytes";
    SignIn({.seeds = {"midgame"}, .options = {"-zarnkharu", "1", "-zarnkvbake", file}});
    ZARN_KharuProto::Open()->Close();
    EXPECT_TRUE(Files::Read(file) == Files::Read(ContentFolder() / "ZARN_World3D/kv_map_7.bytes"));
    // Two failed reads could compare equal above, so the baked file must also be there.
    EXPECT_TRUE(Files::Read(file));
}

}  // namespace
}  // namespace Orvessa::Testing
