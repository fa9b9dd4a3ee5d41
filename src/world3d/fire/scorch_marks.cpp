/*
 * Lays flat, sooty quads on the town's ground, all sharing one texture that is painted at the
 * first mark. The queue holds them by age, so the one at the front makes room when the limit is
 * passed.
 */
#include "world3d/fire/scorch_marks.hpp"

#include "core/random.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/painting.hpp"
#include "engine/render/primitives.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kScorchSide = 128;
constexpr int kMostMarks = 40;
constexpr float kLift = 0.015f;
constexpr Color kSoot{0.12f, 0.1f, 0.08f, 1};

// Opacity falls with the distance from the middle, and two layers of noise fray the edge. Squaring
// makes the rim fade softly.
float Burnt(Vec2 point) {
    const Vec2 pixel = (point + 1.0f) / 2.0f * static_cast<float>(kScorchSide);
    const float ragged = 0.35f * PerlinNoise(0.09f * pixel.x, 0.09f * pixel.y) +
                         0.15f * PerlinNoise(0.3f * pixel.x + 7, 0.3f * pixel.y);
    const float burnt = Clamp01((0.85f - Length(point) - 1.1f * ragged) * 1.6f);
    return 0.45f * burnt * burnt;
}

Ref<Material> PaintScorch() {
    const auto material = std::make_shared<Material>(nullptr, "BURN_SCORCH");
    material->SetMainTexture(PaintAlpha(Int2(kScorchSide), Burnt, kSoot));
    return material;
}

}  // namespace

void ScorchMarks::Add(Handle<Node> root, Vec3 point, float radius) {
    static const Ref<Material> scorchM = PaintScorch();
    Random& random = Random::Shared();
    const Handle<Node> mark = Node::Create("~BURN_scorch", root);
    mark->SetLayer(ZARN_W3DCity::Layer);
    mark->SetPosition(point + kUp * kLift);
    // Lies flat, turned at random so that the shared texture does not look repeated.
    mark->SetRotation(Euler(90, random.Range(0.0f, 360.0f), 0));
    // Undoes the root's scale, with a floor against a division by 0.
    mark->SetLocalScale(radius * random.Range(1.1f, 1.5f) / std::max(root->WorldScale().x, 1e-4f));
    mark->Add<MeshRenderer>(Primitives::Quad(), scorchM);

    scorches.push_back(mark);
    if (Listed() > kMostMarks) {
        Destroy(scorches.front());
        scorches.pop_front();
    }
}

// Leaves out handles that have become empty because their node is gone.
int ScorchMarks::Alive() const {
    return Listed() - static_cast<int>(std::ranges::count_if(scorches, std::logical_not()));
}

}  // namespace Orvessa::Keepwright
