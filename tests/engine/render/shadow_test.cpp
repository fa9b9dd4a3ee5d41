/*
 * Draws a lit wall behind a plate and checks the shadow's brightness, its soft edge, what casts it
 * and what it costs in draws. The fixture sets up the whole scene; the tests then move the plate
 * or change materials, layers and settings, and read the pixels or counters of the next frame.
 */
#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

/// Far from the origin, a wall fills the picture. Before it hangs a plate, whose shadow a red sun
/// from the left throws on the pixels 32 to 48; a weaker green lamp shines straight on.
class Shadows : public PixelTest {
protected:
    // The sun gives sqrt(0.5) * cos(45 degrees) = 0.5 red and the lamp 0.25 green. In shadow the
    // sun keeps 1 - 0.6 of its share, which is 0.2; the lamp's share is untouched.
    static constexpr Color kInLight{0.5f, 0.25f, 0};
    static constexpr Color kInShadow{0.2f, 0.25f, 0};

    Shadows() {
        Ambient() = {kBlack, kBlack, kBlack};
        lit->SetFloat("_Glossiness", 1);  // no highlight at these angles
        room->SetPosition({-30000, -30000, 0});
        AddPixelCamera()->GetNode()->SetParent(room, Keep::LocalPose);
        AddQuad({32, 32, 16}, 64);
        AddDirectionalLight("Lamp", room, {.color = kGreen, .intensity = 0.25f});
    }

    Handle<MeshRenderer> AddQuad(Vec3 at, float size) const {
        const Handle<Node> node = Node::Create("Quad", room);
        node->SetLocalPose(at, Quat(), Vec3(size));
        return node->Add<MeshRenderer>(Primitives::Quad(), lit);
    }

    // AddQuad reads room and lit, so both must be declared before plate.
    const Handle<Node> room = Node::Create("Room");
    const Ref<Material> lit = std::make_shared<Material>(Shader::Lit());
    // 16 wide around x 24, it covers 16 to 32. Light at 45 degrees shifts the shadow by the 16
    // units to the wall, to 32 to 48.
    const Handle<MeshRenderer> plate = AddQuad({24, 32, 0}, 16);
    const Handle<Light> sun = AddDirectionalLight("Sun", room,
                                                  {.color = kRed,
                                                   .intensity = std::sqrt(0.5f),
                                                   .angles = {0, 45, 0},
                                                   .shadowStrength = 0.6f});
};

TEST_F(Shadows, TakeTheirShareOfOneLightAndHaveASoftEdge) {
    AddQuad({9000, 0, 0}, 1);  // in another room, it must not coarsen the map
    for (const bool perPixel : {false, true}) {
        lit->SetKeyword("_PER_PIXEL", perPixel);
        const Bitmap picture = Draw();
        EXPECT_TRUE(Shows(picture, 38, 32, kInShadow));
        EXPECT_TRUE(Shows(picture, 56, 32, kInLight));
        EXPECT_TRUE(Shows(picture, 24, 32, kInLight)) << "the plate does not shade itself";
        const int between =
            64 * 64 - CountPixels(picture, kInLight) - CountPixels(picture, kInShadow);
        // The shadow's outline is about 4 * 16 = 64 pixels long, so the bounds allow a blur of
        // roughly one to four pixels.
        EXPECT_GT(between, 60);
        EXPECT_LT(between, 250);
    }
}

TEST_F(Shadows, FallFromWhatIsOutOfViewButNotFromWhatIsSeeThrough) {
    // The plate now ends at x = -1, left of the view, while its shadow falls on -1 to 15.
    plate->GetNode()->SetLocalPosition({-9, 32, 0});
    EXPECT_TRUE(Shows(Draw(), 6, 32, kInShadow));
    plate->SetMaterial(Material::DefaultSprite());
    EXPECT_TRUE(Shows(Draw(), 6, 32, kInLight));
}

TEST_F(Shadows, CostNoDrawUnlessALightOfTheCamerasLayersAsksAndTheSettingsAllow) {
    const auto draws = [] {
        RunFrames();
        return GetRenderCounters().lastFrame.draws;
    };
    // One draw for the shadow map and one for the picture, in which wall and plate share mesh and
    // material.
    EXPECT_EQ(draws(), 2);
    EXPECT_EQ(GetRenderCounters().lastFrame.shadowCasters, 2);

    Camera::Main()->layers = LayerBit(0);
    // Camera and sun have no layer in common now, so the shadow map would serve nobody.
    sun->layers = LayerBit(1);
    EXPECT_EQ(draws(), 1);

    sun->layers = kAllLayers;
    // A side of 0 turns the shadows off; the light itself stays.
    Graphics::Settings().shadowMapSide = 0;
    EXPECT_EQ(draws(), 1);
    EXPECT_TRUE(Shows(Draw(), 38, 32, kInLight));
}

}  // namespace
}  // namespace Orvessa::Testing
