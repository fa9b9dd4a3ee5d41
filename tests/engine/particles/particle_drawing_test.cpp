/*
 * Draws particles and trails into a small picture and counts or samples its pixels. One world unit
 * is one pixel, so expected areas follow directly from sizes. Particles are emitted singly,
 * stepped to an age and paused, which keeps the drawing from moving them on. Trails are drawn by
 * moving a node frame by frame, where the drawing itself counts as the last frame.
 */
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

constexpr Vec3 kMiddle{32, 32, 0};

class ParticleDrawing : public PixelTest {
protected:
    /// One particle in the middle of the picture, frozen at that age.
    static Handle<ParticleSystem> Show(ParticleEffect effect, ParticleBirth birth, float age = 0) {
        const auto system = Node::Create("Effect")->Add<ParticleSystem>(std::move(effect));
        system->GetNode()->SetPosition(kMiddle);
        system->Emit(birth);
        system->Step(age);
        // Draw runs a frame too, which would otherwise age the particle further.
        system->Pause();
        return system;
    }

    const Handle<Camera> camera = AddPixelCamera();
};

TEST_F(ParticleDrawing, EachFormCoversWhatItShould) {
    const ParticleLook stretched{
        .form = ParticleForm::Stretched, .velocityScale = 0.5f, .lengthScale = 2};
    // A tumble of 60 degrees halves one side: 20 * 10 = 200. A quarter of the 64 pixel screen caps
    // a side at 16, so 256. Stretched length is speed times velocityScale plus size times
    // lengthScale: 24 * 0.5 + 4 * 2 = 20, times 4 wide. Without speed there is no direction to
    // stretch in, and the plain square of 16 remains. The last is 50 long around x = -20 and
    // reaches in by 5 columns, so it may not be skipped for its centre.
    const struct {
        const char* what;
        ParticleEffect effect;
        ParticleBirth birth;
        int pixels;
        Int2 inside;
    } cases[] = {
        {"billboard", {}, {.size = 4, .height = 20}, 80, {32, 41}},
        {"turned", {}, {.size = 4, .height = 20, .rotation = 90}, 80, {41, 32}},
        {"tumbled", {}, {.size = 20, .tumble = Vec2(60, 0)}, 200, {41, 36}},
        {"capped", {.look = {.maxScreenShare = 0.25f}}, {.size = 500}, 256, {39, 39}},
        {"stretched", {.look = stretched}, {.velocity = Vec3(0, 24, 0), .size = 4}, 80, {32, 41}},
        {"stretched, still", {.look = stretched}, {.size = 4}, 16, {33, 33}},
        {"reaching in",
         {.look = stretched},
         {.position = Vec3(-20, 32, 0), .velocity = Vec3(84, 0, 0), .size = 4},
         20,
         {4, 32}}};
    for (const auto& c : cases) {
        const auto system = Show(c.effect, c.birth);
        const Bitmap picture = Draw();
        EXPECT_EQ(CountPixels(picture, kWhite), c.pixels) << c.what;
        EXPECT_TRUE(Shows(picture, c.inside.x, c.inside.y, kWhite)) << c.what;
        // Leaves the next case a picture with nothing but its own particle.
        system->Clear();
    }
}

// A flat particle lies on the ground, so a camera looking along it sees only its edge. From
// straight above, all 10 * 10 pixels show.
TEST_F(ParticleDrawing, AFlatOneShowsFromAboveOnly) {
    Show({.look = {.form = ParticleForm::Flat}}, {.size = 10});
    EXPECT_EQ(CountPixels(Draw(), kWhite), 0);
    camera->GetNode()->SetPosition(kMiddle + kUp * 20.0f);
    camera->GetNode()->SetRotation(Euler(90, 0, 0));
    EXPECT_EQ(CountPixels(Draw(), kWhite), 100);
}

TEST_F(ParticleDrawing, ColourSizeAndSpinFollowItsLife) {
    // Halfway through life the colour is halfway to blue, the growth is 2 and the spin has reached
    // 45 degrees. Growth and node scale turn 10 by 1 into a bar of 40 by 4 along one diagonal,
    // which ends about 14 pixels from the middle on either axis. So 44 is inside, 48 is beyond the
    // end, and (44, 20) lies on the other diagonal.
    const auto system =
        Show({.scaling = ParticleScaling::ShapeSizeAndSpeed,
              .motion = {.spin = 90},
              .overLife = {.color = Gradient::Linear(kRed, kBlue), .size = Curve::Linear(1, 3)}},
             {.size = 10, .height = 1}, 0.5f);
    system->GetNode()->SetLocalScale(2);
    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 44, 44, {0.5f, 0, 0.5f}));
    EXPECT_TRUE(Shows(picture, 48, 48, kBlack));
    EXPECT_TRUE(Shows(picture, 44, 20, kBlack));
}

TEST_F(ParticleDrawing, ASheetRunsInRowsFromTheTopLeft) {
    Bitmap cells(2, 2);
    // Row 1 is the top one, so the cells count red, green, blue, white.
    cells.At(0, 1) = Color32::From(kRed);
    cells.At(1, 1) = Color32::From(kGreen);
    cells.At(0, 0) = Color32::From(kBlue);
    cells.At(1, 0) = Color32::From(kWhite);
    // A copy, because the default material is shared and must keep its own texture.
    const auto material = std::make_shared<Material>(*Material::DefaultSprite());
    material->SetMainTexture(std::make_shared<Texture>(std::move(cells)));

    // The four cells share the life equally and start from cell 1. At 0.3 one cell has passed,
    // which gives blue; at 0.9 three have passed, and cell 4 wraps around to 0, red.
    for (const auto [age, color] :
         {std::pair(0.0f, kGreen), {0.3f, kBlue}, {0.6f, kWhite}, {0.9f, kRed}}) {
        const auto system = Show({.sheet = {.columns = 2, .rows = 2, .firstCell = 1, .cycles = 1}},
                                 {.size = 60}, age);
        system->SetMaterial(material);
        EXPECT_TRUE(Shows(Draw(), 32, 32, color, 8)) << age;
        system->Clear();
    }
}

TEST_F(ParticleDrawing, MeshParticlesShareOneDraw) {
    const auto system = Show({.look = {.form = ParticleForm::Mesh, .mesh = Primitives::Cube()}},
                             {.size = 4, .color = kRed});
    // Unlit, so the cube's face shows the exact colour that is counted.
    system->SetMaterial(std::make_shared<Material>(Shader::Unlit()));
    system->Emit({.position = Vec3(10, 10, 0), .size = 2, .color = kGreen});
    const Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kRed), 16);
    EXPECT_EQ(CountPixels(picture, kGreen), 4);
    // Two particles of different size and colour still go out in one call.
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 1);
}

TEST_F(ParticleDrawing, ASortingBiasBringsASystemToTheFront) {
    const auto flame = Show({}, {.position = kMiddle + kForward, .size = 8, .color = kRed});
    Show({}, {.size = 8});
    EXPECT_TRUE(Shows(Draw(), 32, 32, kWhite));
    // The bias counts as distance: the flame is one unit farther away, and -2 puts it one unit
    // nearer than the other.
    flame->sortingBias = -2;
    EXPECT_TRUE(Shows(Draw(), 32, 32, kRed));
}

class Trails : public ParticleDrawing {
protected:
    /// Two pixels a frame. The last is left for `Draw`.
    void Travel(int fromX, int toX) {
        for (int x = fromX; x < toX; x += 2) {
            trail->GetNode()->SetPosition({x, 32, 0});
            RunFrames();
        }
        // Draw runs the frame for this position.
        trail->GetNode()->SetPosition({toX, 32, 0});
    }

    // A point lives 20 frames, so at two pixels a frame the trail is 40 pixels long.
    const Handle<TrailRenderer> trail = Node::Create("Trail")->Add<TrailRenderer>(
        TrailLook{.time = 20 * kFrameSeconds, .minVertexDistance = 7, .width = 4});
};

TEST_F(Trails, ReachFromTheNodeBackToWhereItWasAndThenFade) {
    trail->look.color = {.colors = {{0, kRed}}};
    Travel(0, 58);
    const Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kRed), 40 * 4);
    EXPECT_TRUE(Shows(picture, 57, 32, kRed));
    // Points are kept about 7 units apart, so 40 pixels take far fewer than one per frame.
    EXPECT_LE(trail->PointCount(), 7);

    // Multiplies the width of 4: the trail is 16 wide at the node and narrows to nothing. Six
    // pixels off the line are covered near the head, but not at x = 30.
    trail->look.widthAlong = Curve::Linear(4, 0);
    const Bitmap tapered = Draw();
    EXPECT_TRUE(Shows(tapered, 55, 38, kRed));
    EXPECT_TRUE(Shows(tapered, 30, 38, kBlack));

    // One frame longer than a point lives.
    RunFrames(21);
    EXPECT_EQ(CountPixels(Draw(), kBlack), 64 * 64);
}

TEST_F(Trails, LeaveAGapWhileNotEmittingAndNoStreakAfterAJump) {
    Travel(0, 12);
    trail->emitting = false;
    Travel(12, 20);
    trail->emitting = true;
    Travel(20, 30);
    // Two pieces of 10 pixels. The first ends at 10, since emitting stops before a frame has run
    // at 12; the second goes from 20 to 30. All this takes fewer than 20 frames, so nothing has
    // faded yet.
    EXPECT_EQ(CountPixels(Draw(), kWhite), 20 * 4);

    // Forgets the old points, without which the move from 30 to 50 would draw a line.
    trail->Clear();
    Travel(50, 54);
    EXPECT_EQ(CountPixels(Draw(), kWhite), 4 * 4);
}

}  // namespace
}  // namespace Orvessa::Testing
