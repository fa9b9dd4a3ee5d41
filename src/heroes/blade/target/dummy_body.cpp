/*
 * Builds the training dummy as a small tree of nodes: a root that holds the crossed feet and the
 * post, and an upper node that holds the straw man. The pieces of the straw man are placed
 * relative to the upper node, so moving or tilting that one node carries them all. Raise sets the
 * height of the upper node and the length of the post together, and Build ends with it because the
 * post has no proper pose before then.
 */
#include "heroes/blade/target/dummy_body.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/primitives.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kUpperHeight = 0.9f;
// Slightly more than kUpperHeight, so the post ends 0.04 inside the straw man and no gap shows.
constexpr float kPostHeight = 0.94f;
constexpr float kPostWidth = 0.09f;

struct Piece {
    const char* name;
    Ref<Mesh> shape;
    Ref<Material> material;
    Vec3 at{0};
    Vec3 size{1};
    Vec3 turn{0};
};

Ref<Material> Matte(Color color, float gloss) {
    const auto material = std::make_shared<Material>(Shader::Lit());
    material->SetMainColor(color);
    material->SetFloat("_Glossiness", gloss);
    return material;
}

// The layer is copied once, at creation, so a parent needs its own layer before it gets children.
Handle<Node> AddNode(Handle<Node> parent, std::string name) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(parent->Layer());
    return node;
}

Handle<Node> AddPiece(Handle<Node> parent, const Piece& piece) {
    const Handle<Node> node = AddNode(parent, piece.name);
    node->SetLocalPose(piece.at, Euler(piece.turn), piece.size);
    node->Add<MeshRenderer>(piece.shape, piece.material);
    return node;
}

void AddStrawMan(Handle<Node> upper, const Ref<Material>& binding) {
    using namespace Primitives;
    const Ref<Material> light = Matte({0.8f, 0.68f, 0.44f}, 0.04f);
    const Ref<Material> mid = Matte({0.64f, 0.52f, 0.31f}, 0.04f);
    // A little wider than the body's 0.32 by 0.264; at the same size or less the bands would sink
    // into it.
    const Vec3 band{0.3296f, 0.015f, 0.2752f};
    const Vec3 arm{0.09f, 0.21f, 0.09f};
    const Piece pieces[] = {
        // name, shape, material, place, size, turn
        {"Hips", Cylinder(), mid, {0, 0.05f, 0}, {0.3f, 0.09f, 0.26f}},
        {"Body", Cylinder(), light, {0, 0.33f, 0}, {0.32f, 0.26f, 0.264f}},
        {"LowerBand", Cylinder(), binding, {0, 0.2f, 0}, band},
        {"UpperBand", Cylinder(), binding, {0, 0.45f, 0}, band},
        {"Shoulders", Capsule(), light, {0, 0.6f, 0}, {0.16f, 0.26f, 0.15f}, {0, 0, 90}},
        {"Neck", Cylinder(), mid, {0, 0.69f, 0}, {0.1f, 0.04f, 0.1f}},
        {"Head", Sphere(), light, {0, 0.81f, 0}, {0.2f, 0.24f, 0.2f}},
        {"Collar", Cylinder(), binding, {0, 0.74f, 0}, {0.17f, 0.012f, 0.17f}},
        {"RightArm", Capsule(), light, {0.27f, 0.4f, 0.04f}, arm, {-12, 0, 8}},
        {"LeftArm", Capsule(), light, {-0.27f, 0.4f, 0.04f}, arm, {-12, 0, -8}},
    };
    for (const Piece& piece : pieces) {
        AddPiece(upper, piece);
    }
}

}  // namespace

DummyBody DummyBody::Build(Handle<Node> parent, int layer) {
    const Ref<Material> wood = Matte({0.4f, 0.27f, 0.16f}, 0.12f);
    const Ref<Material> binding = Matte({0.3f, 0.21f, 0.12f}, 0.08f);

    DummyBody body;
    body.root = Node::Create("~DEV_TrainingDummy", parent);
    body.root->SetLayer(layer);
    // Two boards cross at the root, one along x and one along z. Lifting each by half its height,
    // 0.03, rests it on the ground.
    for (const Vec3 size : {Vec3(0.6f, 0.06f, 0.08f), Vec3(0.08f, 0.06f, 0.6f)}) {
        AddPiece(body.root, {.name = "Foot",
                             .shape = Primitives::Cube(),
                             .material = binding,
                             .at = kUp * (size.y / 2),
                             .size = size});
    }
    body.post =
        AddPiece(body.root, {.name = "Post", .shape = Primitives::Cylinder(), .material = wood});
    body.upper = AddNode(body.root, "~DEV_TrainingDummyUpper");
    AddStrawMan(body.upper, binding);
    body.Raise(0);
    return body;
}

void DummyBody::Raise(float metres) const {
    // The height is absolute, so calls do not add up. Raise(0.16) puts the upper node at 1.06 and
    // gives a half length of 0.55, used both as the post's centre and as its scale, which suits a
    // cylinder two units high.
    const float half = (metres + kPostHeight) / 2;
    upper->SetLocalPosition(kUp * (metres + kUpperHeight));
    post->SetLocalPose(kUp * half, Quat(), {kPostWidth, half, kPostWidth});
}

}  // namespace Orvessa::Keepwright
