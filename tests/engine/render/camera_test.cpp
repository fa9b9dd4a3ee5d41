/*
 * Draws small scenes through one or more cameras and checks single pixels or pixel counts in the
 * 64 by 64 picture. The pixel camera shows one world unit as one pixel with the origin at the
 * lower left, so most expected places can be read straight from the positions of the quads. Tests
 * change the shared graphics settings or stack cameras, and then draw again to see what differs.
 */
#include "engine/render/camera.hpp"

#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/record/draw_queue.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/image.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

// The primitive quad is one unit wide, so the scale is also its width in pixels under the pixel
// camera. The colour goes on the renderer, which leaves the material white.
Handle<MeshRenderer> AddQuad(Vec3 position, float size, Color color, int layer = 0) {
    const Handle<Node> node = Node::Create("Quad");
    node->SetLocalPose(position, Quat(), Vec3(size));
    node->SetLayer(layer);
    const auto quad =
        node->Add<MeshRenderer>(Primitives::Quad(), std::make_shared<Material>(Shader::Unlit()));
    quad->color = color;
    return quad;
}

/// A white square of 16 units that turns to the viewer, as a particle does.
class Billboard : public Renderer {
    // The corners lie about 11.3 units from the node, 8 times the root of 2, whichever way the
    // square turns. That is why all three axes get the same 12.
    Bounds WorldBounds() const override { return {GetNode()->Position(), Vec3(12)}; }

    void Submit(DrawQueue& queue) override {
        const std::span<Vertex> quad = queue.AddQuads({}, 1);
        for (std::size_t i = 0; i < quad.size(); ++i) {
            // A corner coordinate of 0 becomes -8 and one of 1 becomes 8, which centres the square
            // on the node. The view's right and up axes then turn it to the viewer.
            const Vec2 corner = (kQuadCorners[i] - 0.5f) * 16.0f;
            quad[i].position =
                GetNode()->Position() + queue.View().right * corner.x + queue.View().up * corner.y;
        }
    }
};

/// Turns red into blue, with the second pass of its shader.
class SwapRedAndBlue : public PostEffect {
    void Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) override {
        // Passes count from 0, so 1 is the second. The first paints plain white, which makes a
        // wrong pass show up at once.
        Graphics::Blit(source, destination, material_, 1);
    }

    Ref<Material> material_ = std::make_shared<Material>(Shader::FromText("swap", R"(
        #include "Engine/blit.inc"
        #pragma pass
        #ifdef FRAGMENT
        void main() { outColor = vec4(1.0); }
        #endif
        #pragma pass
        #ifdef FRAGMENT
        void main() { outColor = texture(_MainTex, vUv).bgra; }
        #endif)"));
};

class Cameras : public PixelTest {
protected:
    Handle<Camera> camera = AddPixelCamera();
};

TEST_F(Cameras, SpaceIsLeftHandedAndFrontFacesRunClockwise) {
    camera->orthographic = false;
    // With 90 degrees the view reaches 10 units up and to the side at distance 10, which is 32
    // pixels. The quad is 5 units above and 5 to the right, so its middle lands at 32 + 16 = 48
    // both ways.
    camera->fieldOfView = 90;
    camera->GetNode()->SetLocalPose({0, 0, 0}, Euler(0, 90, 0), Vec3(1));
    // Looking along +x, -z is on the right.
    const Handle<Node> quad = AddQuad({10, 5, -5}, 4, kRed)->GetNode();
    quad->SetRotation(Euler(0, 90, 0));
    EXPECT_TRUE(Shows(Draw(), 48, 48, kRed));

    // A negative scale on one axis reverses the winding of the triangles, so the renderer must
    // turn its culling round to match.
    quad->SetLocalScale({-4, 4, 4});
    EXPECT_TRUE(Shows(Draw(), 48, 48, kRed)) << "a mirrored model keeps its front";
    // Half a turn from the rotation above, the quad shows its back and is culled, which leaves the
    // black background.
    quad->SetRotation(Euler(0, -90, 0));
    EXPECT_TRUE(Shows(Draw(), 48, 48, kBlack));
}

TEST_F(Cameras, PointsGoToTheScreenAndBack) {
    // The right half of the screen has its middle at x = 48, where a point straight ahead must
    // land.
    camera->viewport = {0.5f, 0, 0.5f, 1};
    camera->GetNode()->SetLocalPose({1, 2, 3}, Euler(30, 40, 0), Vec3(1));
    const Node& node = *camera->GetNode();
    const Vec3 point = node.Position() + node.Forward() * 20.0f + node.Up() * 3.0f;
    for (const bool orthographic : {true, false}) {
        camera->orthographic = orthographic;
        const Vec3 onScreen = camera->WorldToScreen(point);
        // Without perspective 3 units are 3 pixels. With it, half the view at distance 20 is 20 *
        // tan(30°), about 11.55 units for 32 pixels, so 3 units become about 8.3.
        const float above = orthographic ? 3 : 32 * 3 / (20 * std::tan(30 * kDegToRad));
        EXPECT_LT(Distance(onScreen, Vec3(48, 32 + above, 20)), 1e-3f);
        EXPECT_LT(Distance(camera->ScreenToWorld(onScreen), point), 1e-3f);
        // The direction is compared from the ray's own origin, so one check serves both the
        // parallel rays and those that spread from the eye.
        const Ray ray = camera->ScreenToRay(onScreen);
        EXPECT_GT(Dot(Normalized(point - ray.origin), ray.direction), 0.99999f);
    }
}

TEST_F(Cameras, ADepthOnlyClearDrawsOverAnEarlierCameraUnlessAnEarlyDrawHidesIt) {
    const Handle<Camera> world = AddPixelCamera();
    // The lower depth makes this camera draw first, so its picture lies under that of the
    // fixture's camera.
    world->depth = -1;
    world->layers = LayerBit(30);
    world->background = kGreen;
    camera->layers = ~LayerBit(30);
    camera->clear = CameraClear::DepthOnly;
    // The building is nearer than the blue quad, yet blue wins at first because the second camera
    // clears the depth that the building left.
    const auto building = AddQuad({32, 32, -10}, 40, kRed, 30);
    AddQuad({32, 32, 10}, 10, kBlue);

    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 2, 2, kGreen));
    EXPECT_TRUE(Shows(picture, 20, 20, kRed));
    EXPECT_TRUE(Shows(picture, 32, 32, kBlue));

    const auto depthOnly = std::make_shared<Material>(Shader::FromText("depth", R"(
        #include "Engine/Unlit.glsl"
        #pragma color_write Off)"));
    depthOnly->SetMainColor(kBlack);
    // The building now writes its depth in the second camera too, without colour. Blue fails the
    // depth test behind it, and the red of the first camera stays; black would mean that the
    // material had written colour.
    camera->earlyDraws = {{.renderer = building, .material = depthOnly}};
    EXPECT_TRUE(Shows(Draw(), 32, 32, kRed));
}

TEST_F(Cameras, BillboardsAndSortingFollowAScaledViewMatrix) {
    const Mat4 mapping = PoseMatrix({32, 32, 0}, Euler(-30, 135, 0), Vec3(2));
    camera->explicitView = camera->ViewMatrix() * mapping;
    // Takes the viewing direction back through the mapping, so that moving along it changes the
    // distance to the viewer and not the place on screen.
    const Vec3 away = Normalized(TransformVector(InverseAffine(mapping), kForward));
    Node::Create("Billboard")->Add<Billboard>();
    const Handle<MeshRenderer> behind = AddQuad(away * 10.0f, 8, kRed);
    behind->SetMaterial(Material::DefaultSprite());

    const Bitmap picture = Draw();
    // The mapping doubles lengths, so 16 units cover 32 pixels, from 16 to 48 both ways. The exact
    // count also shows that no red lies on top and that the view's axes have length one in spite
    // of the scale.
    EXPECT_EQ(CountPixels(picture, kWhite), 32 * 32);
    EXPECT_TRUE(Shows(picture, 16, 16, kWhite));
    behind->GetNode()->SetPosition(away * -10.0f);
    EXPECT_TRUE(Shows(Draw(), 32, 32, kRed));
}

TEST_F(Cameras, SignalsSurroundEachCameraAndCanMendAMirroredView) {
    // The view sends x to 64 - x, so the quad at 10 belongs at 54. Mirroring also reverses its
    // winding, and it is culled until the handler below inverts the culling.
    camera->explicitView = camera->ViewMatrix() * PoseMatrix({64, 0, 0}, Quat(), {-1, 1, 1});
    const Handle<MeshRenderer> quad = AddQuad({10, 10, 0}, 10, kRed);
    EXPECT_EQ(CountPixels(Draw(), kRed), 0);

    Camera::preCull.Connect(camera.Get(), [&](Camera& drawn) {
        Graphics::Settings().invertCulling = glm::determinant(drawn.ViewMatrix()) > 0;
        // Moving the quad here must count in the same frame, which holds only if the signal comes
        // before visible things are gathered.
        quad->GetNode()->SetPosition({10, 50, 0});
    });
    // The setting is shared by all cameras, so it is put back once this one has drawn.
    Camera::postRender.Connect(camera.Get(),
                               [](Camera&) { Graphics::Settings().invertCulling = false; });
    EXPECT_TRUE(Shows(Draw(), 54, 50, kRed));
}

TEST_F(Cameras, ATextureRenderedByHandKeepsItsPictureInEitherMode) {
    for (const DrawMode mode : {DrawMode::OnDemand, DrawMode::Always}) {
        Graphics::Settings().drawMode = mode;
        const Handle<Camera> portrait = AddPixelCamera();
        // Disabled, it draws just when Render is called, so later frames cannot refill its
        // texture.
        portrait->SetEnabled(false);
        portrait->background = kClear;
        portrait->target = std::make_shared<RenderTexture>(
            64, 64, RenderTextureOptions{.samples = 4, .halfFloat = mode == DrawMode::Always});
        const Handle<Node> sitter = AddQuad({10.5f, 10, 0}, 10, kRed)->GetNode();
        portrait->Render();
        // With the sitter gone, any red seen later must come from the kept texture.
        sitter->DestroyNow();
        RunFrames(3);

        const Handle<Node> frame = Node::Create("Frame");
        frame->SetPosition({32, 0, 0});
        frame->Add<SpriteRenderer>(std::make_shared<Sprite>(
            portrait->target, SpriteOptions{.pivot = {0, 0}, .pixelsPerUnit = 1}));
        EXPECT_TRUE(Shows(Draw(), 42, 10, kRed));
        const Bitmap read = portrait->target->ReadBack();
        // The sitter spans 5.5 to 15.5, so pixel 5 is half covered. Over a clear background that
        // halves both red and alpha.
        EXPECT_TRUE(Shows(read, 5, 10, {0.5f, 0, 0, 0.5f})) << "an edge is smoothed";
        EXPECT_TRUE(Shows(read, 40, 40, kClear));
        frame->DestroyNow();
    }
}

TEST_F(Cameras, BlitsThatWaitRunOnceAndAfterTheCameraTheyRead) {
    const Handle<Camera> portrait = AddPixelCamera();
    portrait->SetEnabled(false);
    portrait->target = std::make_shared<RenderTexture>(8, 8);
    const auto copy = std::make_shared<RenderTexture>(4, 4);
    int runs = 0;
    for (const Color color : {kRed, kGreen}) {
        portrait->background = color;
        portrait->Render();
        // Both rounds ask for the same copy while nobody reads it. The later request replaces the
        // earlier one and runs when ReadBack wants the pixels, by which time the portrait is
        // green.
        Graphics::BlitWhenWanted(copy, [&](const Ref<RenderTexture>& into) {
            ++runs;
            Graphics::Blit(portrait->target, into);
        });
        RunFrames();
    }
    EXPECT_EQ(runs, 0);
    EXPECT_TRUE(Shows(copy->ReadBack(), 2, 2, kGreen));
    EXPECT_EQ(runs, 1);
}

TEST_F(Cameras, APostEffectGradesTheCamerasBeforeItButNotThoseAfter) {
    AddQuad({10, 10, 0}, 10, kRed);
    for (const int layer : {1, 2}) {
        const Handle<Camera> later = AddPixelCamera();
        later->clear = CameraClear::DepthOnly;
        later->layers = LayerBit(layer);
        AddQuad({10 + 20 * layer, 10, 0}, 10, kRed, layer);
        // Both cameras get the effect, but just the first has it switched on. If the last one ran
        // too, it would swap the first two quads back to red and turn its own blue.
        later->GetNode()->Add<SwapRedAndBlue>()->SetEnabled(layer == 1);
    }
    for (const int samples : {1, 4}) {
        Graphics::Settings().screenSamples = samples;
        const Bitmap picture = Draw();
        EXPECT_TRUE(Shows(picture, 10, 10, kBlue));
        EXPECT_TRUE(Shows(picture, 30, 10, kBlue));
        EXPECT_TRUE(Shows(picture, 50, 10, kRed));
    }
}

TEST_F(Cameras, ARenderScaleCoarsensTheCamerasButNotTheOverlay) {
    AddQuad({11, 11, 0}, 10, kRed);
    // An inset of 31 on every side of 64 leaves 2 by 2 pixels. The count of 4 holds only while the
    // overlay is drawn at full size.
    const Placement dot = Placement::Inset(31, 31);
    AddWidget<Image>(Node::Create("Canvas")->Add<Canvas>(), "Dot", dot)->color = kBlue;
    Graphics::Settings().renderScale = 0.5f;
    for (const int samples : {1, 4}) {
        Graphics::Settings().screenSamples = samples;
        const Bitmap picture = Draw();
        EXPECT_EQ(picture.Width(), 64);
        EXPECT_TRUE(Shows(picture, 11, 11, kRed));
        // The quad ends at 16, or 8 in the half-size picture. The middle of pixel 15 falls at 7.75
        // there, between the red centre 7.5 and the black one 8.5, which gives three quarters of
        // red.
        EXPECT_TRUE(Shows(picture, 15, 11, {0.75f, 0, 0, 1})) << "an enlarged edge is soft";
        EXPECT_EQ(CountPixels(picture, kBlue), 4);
    }
}

TEST_F(Cameras, AMipLimitHalvesOnlyTexturesWithMipmaps) {
    Graphics::Settings().textureMipLimit = 1;
    Bitmap stripes(2, 2, Color32::From(kRed));
    stripes.At(1, 0) = stripes.At(1, 1) = Color32::From(kBlue);
    const auto texture =
        std::make_shared<Texture>(stripes, Sampling{.filter = TextureFilter::Point});
    // At 0.1 pixels per unit a texel is 10 units wide, so (5, 5) lies in the red left column. The
    // one-texel level mixes both columns into half red and half blue.
    Node::Create("Stripes")->Add<SpriteRenderer>(
        std::make_shared<Sprite>(texture, SpriteOptions{.pivot = {0, 0}, .pixelsPerUnit = 0.1f}));
    for (const bool mipmaps : {true, false, true}) {
        texture->sampling.mipmaps = mipmaps;
        EXPECT_TRUE(Shows(Draw(), 5, 5, mipmaps ? Color(0.5f, 0, 0.5f, 1) : kRed));
    }
    // Painting the blue column red must also renew the smaller level, since mipmaps are on after
    // the last round.
    texture->Paste(Bitmap(1, 2, Color32::From(kRed)), 1, 0);
    EXPECT_TRUE(Shows(Draw(), 5, 5, kRed));
}

}  // namespace
}  // namespace Orvessa::Testing
