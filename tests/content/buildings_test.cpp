/*
 * Checks the town's buildings in three forms: the generated meshes, the files built from them, and
 * the sprites that stand for them. The mesh tests work on the generator's output directly, while
 * the file tests need a built content folder. The last test draws a model and lays its sprite over
 * it, which ties the two forms together.
 */
#include <map>

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "content/generator/buildings/catalogue.hpp"
#include "core/files.hpp"
#include "core/numbers.hpp"
#include "data/kinds.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/assets/model.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

bool Built(const std::string& file) {
    return std::filesystem::exists(Testing::ContentFolder() / file);
}

// Each role has a lowest and a highest number of triangles. Modules are parts of one house, so
// they are added up and share the limit of a single building; their height above the ground is not
// checked.
TEST(BuildingKit, ModelsKeepTheirBudgetsAndStandOnTheGround) {
    const std::map<Role, std::pair<int, int>> budgets = {{Role::Building, {200, 1000}},
                                                         {Role::Wall, {1, 79}},
                                                         {Role::Plant, {1, 199}},
                                                         {Role::Prop, {1, 100}}};
    int wholeHouse = 0;
    for (const KitModel& model : KitModels()) {
        const int triangles = model.mesh.TriangleCount();
        if (model.role == Role::Module) {
            wholeHouse += triangles;
            continue;
        }
        // at() throws for a role without a budget, so a new role cannot slip through unnoticed.
        EXPECT_GE(triangles, budgets.at(model.role).first) << model.asset;
        EXPECT_LE(triangles, budgets.at(model.role).second) << model.asset;
        EXPECT_NEAR(model.mesh.Bounds().low.y, 0, 0.06f) << model.asset;
    }
    EXPECT_LE(wholeHouse, budgets.at(Role::Building).second);
}

TEST(BuildingKit, HasWhatTheTownAsksFor) {
    // Load looks in this folder, so it has to be set before the first texture is asked for.
    Resources::SetFolder(Testing::ContentFolder());
    std::vector<std::string> textured = {"W_TOWER", "W_PALISADE"};
    for (const char* asset :
         {"GOLDMINE", "FARM", "GRANARY", "WAREHOUSE", "FORGE", "TRAIQUAN", "ARCHER", "NOLON",
          "BANDA", "DONTHU", "VODUONG", "TANGKINH", "CHO", "BINHPHAP", "TOWER", "HOUSE", "HALL"}) {
        for (const int level : {1, 4, 8}) {
            // Gives names such as W_FARM_L4: 17 assets at 3 levels and the two single ones make
            // 53.
            textured.push_back(fmt::format("W_{}_L{}", asset, level));
        }
    }
    for (const std::string& asset : textured) {
        EXPECT_TRUE(Built("ZARN_W3DKIT/" + asset + ".glb")) << asset;
        const auto texture = Resources::Load<Texture>("ZARN_W3DKIT/" + asset + "_basecolor");
        // Stops the test here, since the texture is used below.
        ASSERT_TRUE(texture) << asset;
        EXPECT_EQ(texture->sampling.wrap, TextureWrap::Repeat) << asset;
    }
}

// Every cut is compared with the same first outline. If all of them match it, the bays fit
// together in any order, and the windows can be left out.
TEST(BuildingKit, HouseRoofsJoinWithOrWithoutTheWindowBays) {
    std::map<std::string, Mesh> meshes;
    for (KitModel& model : KitModels()) {
        meshes[model.asset] = std::move(model.mesh);
    }
    // The outline of a roof at one of its cuts, as a box.
    const auto cutOf = [&](std::string_view bay, float x) {
        const Mesh& roof = meshes.at(fmt::format("W_HM_{}_ROOF", bay));
        // Cuts a slice 0.004 thick around x, which is measured in the bay's own coordinates.
        return SliceAlongX(roof, x - 0.002f, x + 0.002f).Bounds();
    };
    const Extent first = cutOf("END_L", -1.1454f);
    // Proves that the slice really went through a roof, so that the comparisons mean something.
    EXPECT_GT(first.Size().z, 4);
    const std::pair<std::string_view, float> cuts[] = {
        {"WIN_L", 0}, {"WIN_L", -2.73f}, {"DOOR", 0}, {"DOOR", -3.52f},
        {"WIN_R", 0}, {"WIN_R", -2.7f},  {"END_R", 0}};
    for (const auto& [bay, x] : cuts) {
        EXPECT_NEAR(cutOf(bay, x).high.y, first.high.y, 0.01f) << bay << " " << x;
        EXPECT_NEAR(cutOf(bay, x).low.y, first.low.y, 0.01f) << bay << " " << x;
        EXPECT_NEAR(cutOf(bay, x).low.z, first.low.z, 0.01f) << bay << " " << x;
    }
}

TEST(BuildingSprites, EveryKindHasItsStagesAnIconAndASite) {
    const auto index = nlohmann::json::parse(
        Files::ReadText(Testing::ContentFolder() / "Buildings/index.json").value());
    // Equal size, together with each name being found below, means that the index has no entries
    // beyond the known kinds.
    EXPECT_EQ(index.size(), Data::EnumValues<Data::BuildingID>().size());
    for (const Data::BuildingID id : Data::EnumValues<Data::BuildingID>()) {
        const std::string name = Data::ToString(id);
        ASSERT_TRUE(index.contains(name)) << name;
        EXPECT_TRUE(Built("Buildings/Icons/" + name + ".png")) << name;
        // The site depends only on the footprint, so kinds of the same size share a picture.
        EXPECT_TRUE(Built(
            fmt::format("Buildings/construction_{}.png", index[name]["footprint"].get<int>())));
        // Stages count from 1, with one picture for each entry in firstLevels.
        for (int stage = 1; stage <= Count(index[name]["firstLevels"]); ++stage) {
            EXPECT_TRUE(Built(fmt::format("Buildings/{}_{}.png", name, stage))) << name;
        }
    }
}

TEST(BuildingSprites, DesignsStayOnTheirFootprints) {
    constexpr float kEavesAndFlags = 0.55f;
    for (const BuildingKind& kind : BuildingKinds()) {
        for (int stage = 1; stage <= kStageCount; ++stage) {
            const Extent bounds = kind.MeshAt(stage).Bounds();
            // The farthest that the mesh gets from its origin in any of four directions; the low
            // sides are negated to become distances. A footprint of 3 allows 1.5 + 0.55 = 2.05.
            const float reach =
                std::max({-bounds.low.x, -bounds.low.z, bounds.high.x, bounds.high.z});
            EXPECT_LE(reach, kind.footprint / 2.0f + kEavesAndFlags) << kind.name << " " << stage;
        }
    }
}

class BothViews : public Testing::PixelTest {
protected:
    static constexpr int kSize = 512;
    static constexpr float kCellPixels = 128;

    BothViews() : PixelTest(kSize, kSize) { Resources::SetFolder(Testing::ContentFolder()); }
};

/// A wrong pivot, scale, camera angle or handedness would each pull the two pictures apart.
TEST_F(BothViews, ASpriteCoversItsModel) {
    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    camera->orthographic = true;
    // Gives 256 / 128 * 1.414 = 2.83. Seen at 45 degrees a cell is 1.414 wide from corner to
    // corner, and this factor makes that width 128 pixels.
    camera->orthographicSize = kSize / 2 / kCellPixels * std::numbers::sqrt2_v<float>;
    camera->background = Testing::kBlue;
    camera->GetNode()->SetRotation(Euler(30, 45, 0));
    // The same rotation moves the camera 20 back along its own view, so it looks straight at the
    // origin, where the model stands.
    camera->GetNode()->SetPosition(Euler(30, 45, 0) * Vec3(0, 0, -20));
    Resources::Load<Orvessa::Model>("ZARN_W3DKIT/W_FORGE_L4")->Instantiate();
    const Orvessa::Bitmap model = Draw();

    const auto sprite = Resources::Load<Sprite>("Buildings/barracks_2");
    EXPECT_EQ(sprite->pixelsPerUnit, kCellPixels);
    const Orvessa::Bitmap& picture = sprite->texture->Pixels();
    // Where the sprite's corner falls when its pivot lies on the middle of the drawing.
    const glm::ivec2 corner =
        glm::round(kSize / 2.0f - sprite->pivot * sprite->Size() * kCellPixels);
    int solid = 0;
    int differing = 0;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            const bool inSprite = picture.At(x, y).a == 255;
            // The sprite may reach beyond the drawing, so its outer pixels are compared with the
            // nearest edge.
            const glm::ivec2 at = glm::clamp(corner + glm::ivec2(x, y), 0, kSize - 1);
            // The background has full blue, so a pixel with less of it belongs to the model.
            const bool inModel = model.At(at.x, at.y).b < 255;
            solid += inSprite;
            differing += inSprite != inModel;
        }
    }
    // An empty sprite would differ little from an empty drawing, so a fair number of solid pixels
    // is required first. Fewer than one in twenty may then differ, which is 1000 for 20000.
    EXPECT_GT(solid, 20000);
    EXPECT_LT(differing, solid / 20);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content::Models
