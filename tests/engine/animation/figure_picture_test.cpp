// Everything together, for a person to look at: a lit, skinned figure swings a sword, with a trail
// and sparks, beside a fire.

#include "engine/animation/animation_graph.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

constexpr Color kRobe = Color::Hex(0xB8352B);
constexpr Color kSkin = Color::Hex(0xE8B88A);
constexpr Color kTrousers = Color::Hex(0x34405C);
constexpr Color kFrost = Color::Hex(0x8FD8FF);
constexpr float kSwingSeconds = 0.4f;

/// A bone, and the capsule of flesh that runs along it.
struct Limb {
    const char* name;
    // Empty for a limb that hangs directly on the model.
    const char* parent;
    Vec3 joint;
    float length;  ///< upward; below 0 it hangs
    float girth;
    Color color;
    float swingFrom;  ///< degrees about z
    float swingTo;
};

// Parents come before their children, because BuildFigure looks each parent up among the bones
// already made. A limb's place in the table is also its bone's index in the skin.
constexpr Limb kLimbs[] = {
    {"Spine", "", {0, 0.72f, 0}, 0.62f, 0.42f, kRobe, 12, -14},
    {"Head", "Spine", {0, 0.58f, 0}, 0.36f, 0.32f, kSkin, -8, 8},
    {"Arm", "Spine", {0.2f, 0.52f, -0.1f}, -0.34f, 0.15f, kRobe, 200, 75},
    {"Forearm", "Arm", {0, -0.28f, 0}, -0.32f, 0.12f, kSkin, 40, 8},
    {"OffArm", "Spine", {-0.2f, 0.52f, 0}, -0.34f, 0.15f, kRobe, -20, -60},
    {"OffForearm", "OffArm", {0, -0.28f, 0}, -0.32f, 0.12f, kSkin, 0, -60},
    {"Thigh", "", {0.1f, 0.78f, 0}, -0.48f, 0.2f, kTrousers, 10, 50},
    {"Shin", "Thigh", {0, -0.4f, 0}, -0.52f, 0.16f, kTrousers, 0, -50},
    {"OffThigh", "", {-0.1f, 0.78f, 0}, -0.48f, 0.2f, kTrousers, -10, -20},
    {"OffShin", "OffThigh", {0, -0.4f, 0}, -0.48f, 0.16f, kTrousers, 0, -15}};

// Appends one capsule to the common mesh and ties it wholly to one bone. The bone must already
// stand in its rest place, since the points and the bind pose are taken from its world transform.
void AddFlesh(MeshData& body, const Limb& limb, const Node& bone) {
    const MeshData& capsule = Primitives::Capsule()->Data();
    // Read before any point is added, so that the capsule's indices, which count from its own
    // first point, can be moved past the limbs already in the mesh.
    const auto first = static_cast<std::uint32_t>(body.positions.size());
    // Without abs a hanging limb would be mirrored. For length -0.34 the half height is 0.17 and
    // the centre lies at -0.17, so the flesh runs from the joint down to -0.34.
    const Vec3 scale{limb.girth, std::abs(limb.length) / 2, limb.girth};
    for (const Vec3& point : capsule.positions) {
        body.positions.push_back(bone.ToWorld(point * scale + kUp * (limb.length / 2)));
        body.colors.push_back(limb.color);
        // This limb's bind pose is pushed after the loops, so the present size is its index;
        // pushing it earlier would tie the points to the next bone.
        body.skin.push_back({.bones = {static_cast<std::uint8_t>(body.bindPoses.size())}});
    }
    // Bones have been moved but not turned at this stage, so the normals are copied without
    // rotation.
    body.normals.insert(body.normals.end(), capsule.normals.begin(), capsule.normals.end());
    for (const std::uint32_t index : capsule.indices) {
        body.indices.push_back(first + index);
    }
    body.bindPoses.push_back(InverseAffine(bone.WorldMatrix()));
}

/// Builds the figure below `model`, and gives its swing.
Ref<AnimationClip> BuildFigure(Handle<Node> model, Ref<Material> material) {
    const auto swing = std::make_shared<AnimationClip>();
    swing->length = kSwingSeconds;
    const auto skin = model->Add<SkinnedMeshRenderer>();
    MeshData body;
    for (const Limb& limb : kLimbs) {
        const auto bone =
            Node::Create(limb.name, *limb.parent ? model->FindDeep(limb.parent) : model);
        bone->SetLocalPosition(limb.joint);
        // Bones join in the same order as AddFlesh adds bind poses, so one index serves both.
        skin->bones.push_back(bone);
        AddFlesh(body, limb, *bone);
        // Tracks need the path below the model, so the model's own path and one slash are cut off:
        // Figure/Spine/Arm becomes Spine/Arm.
        swing->tracks.push_back(
            {.path = bone->Path().substr(model->Path().size() + 1),
             .rotation = {.times = {0, kSwingSeconds},
                          .values = {Euler(0, 0, limb.swingFrom), Euler(0, 0, limb.swingTo)}}});
    }
    skin->mesh = std::make_shared<Mesh>(std::move(body));
    skin->SetMaterial(std::move(material));
    return swing;
}

Ref<Material> SoftDot(BlendFactor destination) {
    constexpr int kSide = 32;
    Bitmap dot(kSide, kSide);
    for (int i = 0; i < kSide * kSide; ++i) {
        // Pixel centres are mapped to the range -1 to 1: pixel 0 of 32 lies at 0.5 / 16 - 1, about
        // -0.97. From reach 1 outwards alpha is 0, so the square's corners do not show.
        const float reach = Length((Vec2(i % kSide, i / kSide) + 0.5f) * (2.0f / kSide) - 1.0f);
        dot.Pixels()[i] = Color32::From(kWhite.WithAlpha(SmoothStep(1, 0, reach)));
    }
    // Cloned, because the changes below would otherwise reach whatever else uses the default
    // sprite material.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetMainTexture(std::make_shared<Texture>(std::move(dot)));
    material->SetBlend(BlendFactor::SrcAlpha, destination);
    return material;
}

void AddSword(Handle<Node> hand, Ref<Material> steel) {
    const Handle<Node> blade = Node::Create("Blade", hand);
    blade->SetLocalPose({0, -0.7f, 0}, Quat(), {0.06f, 0.85f, 0.02f});
    blade->Add<MeshRenderer>(Primitives::Cube(), std::move(steel));

    const Handle<Node> edge = Node::Create("Edge", hand);
    // Trail and sparks start near the tip: the blade is centred at -0.7 and 0.85 long, so it ends
    // at -1.125.
    edge->SetLocalPosition({0, -0.95f, 0});
    edge->Add<TrailRenderer>(TrailLook{.time = 0.3f,
                                       .minVertexDistance = 0.02f,
                                       .width = 0.3f,
                                       .widthAlong = Curve::Linear(1, 0),
                                       .color = Gradient::Linear(kFrost, kFrost.WithAlpha(0))});
    // Sparks are given off per distance and not per second, so a sword at rest throws none.
    const ParticleEffect sparks{
        .emission = {.perDistance = 25},
        .shape = {.kind = ShapeKind::Sphere, .radius = 0.1f},
        .start = {.life = {0.2f, 0.5f}, .speed = {1, 2.5f}, .size = 0.04f},
        .motion = {.gravity = 0.6f},
        .overLife = {.color = Gradient::Linear(kWhite, kFrost.WithAlpha(0))},
        .look = {.form = ParticleForm::Stretched, .velocityScale = 0.06f}};
    edge->Add<ParticleSystem>(sparks, SoftDot(BlendFactor::One))->Play();
}

void AddFire(Vec3 place) {
    const ParticleEffect flames{
        .loops = true,
        .prewarm = true,
        .emission = {.perSecond = 70},
        .shape = {.kind = ShapeKind::Cone, .radius = 0.2f, .angle = 5, .rotation = kShapeUpward},
        .start = {.life = {0.5f, 0.9f}, .speed = {0.4f, 0.9f}, .size = {0.25f, 0.45f}},
        .motion = {.gravity = -0.15f, .noise = {.strength = 0.25f, .frequency = 1}},
        .overLife = {.color = {.colors = {{0, Color::Hex(0xFFB040)}, {0.7f, Color::Hex(0xD03010)}},
                               .alpha = {{0, 0}, {0.15f, 0.7f}, {1, 0}}},
                     .size = Curve::Eased({{0, 1}, {1, 0.3f}})}};
    // Prewarming gives a grown fire from the first frame. The swing lasts 0.4 s, far too short for
    // smoke that lives 2.5 to 4 s to build up.
    const ParticleEffect smoke{
        .loops = true,
        .prewarm = true,
        .emission = {.perSecond = 10},
        .start = {.life = {2.5f, 4}, .size = {0.4f, 0.6f}, .color = kWhite.Shaded(0.5f)},
        .motion = {.velocity = {{0, 0.5f, 0}, {0.15f, 0.7f, 0}}, .noise = {.strength = 0.15f}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.3f, 0.25f}, {1, 0}}},
                     .size = Curve::Linear(0.6f, 2.2f)}};
    const Handle<Node> fire = Node::Create("Fire");
    fire->SetPosition(place);
    fire->Add<ParticleSystem>(smoke, SoftDot(BlendFactor::OneMinusSrcAlpha))->Play();
    // Flames add light while smoke covers what is behind it, so they need separate materials and
    // systems. Both sit at one place, and the bias settles their drawing order.
    const auto flame = fire->Add<ParticleSystem>(flames, SoftDot(BlendFactor::One));
    flame->sortingBias = -2;
    flame->Play();
}

class FigurePicture : public PixelTest {
protected:
    FigurePicture() : PixelTest(800, 560) {
        camera->GetNode()->SetPosition({0.3f, 2.2f, -3.2f});
        camera->GetNode()->LookAt({0, 1.2f, 0});
        camera->background = Color::Hex(0x1C2230);
        Node::Create("Sun")->Add<Light>()->GetNode()->SetRotation(Euler(40, -30, 0));
        const Handle<Node> ground = Node::Create("Ground");
        ground->SetLocalPose({0, -0.05f, 0}, Quat(), {4.4f, 0.05f, 3});
        // The colour goes on the renderer because the material is shared with the figure and the
        // sword.
        ground->Add<MeshRenderer>(Primitives::Cylinder(), lit)->color = Color::Hex(0x55603C);
    }

    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    const Ref<Material> lit = std::make_shared<Material>(Shader::Lit());
};

TEST_F(FigurePicture, SkinSwordAndTrailAllShowThePoseOfThisFrame) {
    const Handle<Node> model = Node::Create("Figure");
    const Ref<AnimationClip> swing = BuildFigure(model, lit);
    const Handle<Node> forearm = model->FindDeep("Forearm");
    AddSword(forearm, lit);
    AddFire({-1.4f, 0.1f, 0.3f});

    AnimationGraph graph(model);
    // The bound lies half a frame early so that rounding cannot add a step at the end. A frame
    // runs after each pose, which lets the trail and sparks follow the sword's path.
    for (float time = 0; time < kSwingSeconds - kFrameSeconds / 2; time += kFrameSeconds) {
        graph.Sample(swing, time);
        RunFrames();
    }
    // The last pose gets no frame of its own before Draw, so a skin, blade or trail that lagged
    // one frame behind would show in the picture.
    graph.Sample(swing, kSwingSeconds);
    const Bitmap picture = Draw();
    KeepPicture(picture, "figure_with_trail_and_particles");

    // The points are found through the forearm's present pose, so the figure and camera must not
    // move between Draw and these calls.
    const auto colorAt = [&](Vec3 onForearm) {
        const Vec3 pixel = camera->WorldToScreen(forearm->ToWorld(onForearm));
        return picture.At(ToInt(pixel.x), ToInt(pixel.y)).ToColor();
    };
    const Color flesh = colorAt({0, -0.16f, 0});
    EXPECT_GT(flesh.r, flesh.b + 0.15f);
    // The blade reaches 0.03 to each side, so x 0.08 lies just off it, where the fresh trail must
    // show the strong blue of kFrost.
    const Color justBehindTheBlade = colorAt({0.08f, -0.95f, 0});
    EXPECT_GT(justBehindTheBlade.b, 0.85f);
}

}  // namespace
}  // namespace Orvessa::Testing
