/*
 * Builds what is seen of a building's fire, and the burnt ground that it leaves. `ShowStage`
 * chooses embers or flames, and both go through `AddFlame`, which puts a looping system in front
 * of the building and records it in the state's `fires`. Nothing here replaces older flames by
 * itself: they burn on beside the new ones until `LetFlamesDie` empties the list. Scorch marks are
 * kept apart from the states, in a queue of limited length.
 */
#include "world3d/fire/flames.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Columns and rows alike, so the sheet has 36 cells, which a particle runs through once in its
// life.
constexpr int kSheetSide = 6;

/// In spans of the building.
struct FlameShape {
    // Indexed by stage, 0 to `kBlazing`. Another stage, such as `kAsh`, would make `at` throw.
    std::array<float, 3> sizeByStage;
    float baseHeight;
};
constexpr FlameShape kWoodFlames{.sizeByStage = {0.26f, 0.4f, 0.6f}, .baseHeight = 0.25f};
constexpr FlameShape kRoofFlames{.sizeByStage = {0.22f, 0.32f, 0.42f}, .baseHeight = 0.9f};

Ref<Material> LoadFlameMaterial() {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_FIRESIM/FIRE_BURN_6x6");
    Log::Info("[BURN] lua mo phong vat ly: {}", Format::Bool(sheet != nullptr));
    if (!sheet) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(nullptr, "FIRESIM_BURN");
    material->SetMainTexture(sheet);
    return material;
}

/// In degrees, with the wind as it blows across the screen.
float LeanAt(Vec3 position, Vec3 wind) {
    constexpr float kMostLean = 18;
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    const float drift =
        camera ? camera->WorldToViewport(position + wind).x - camera->WorldToViewport(position).x
               : 0;
    return -Clamp(60 * drift, -kMostLean, kMostLean);
}

Handle<ParticleSystem> AddFlame(BurnState& state, const BurningBuilding& building, Vec3 offset,
                                float size) {
    // In front of its place, clear of the roof that would swallow it.
    const Vec3 at = building.center + offset + ZARN_World3D::TowardCam() * 0.7f * building.Span();
    const auto flame = ZARN_BuildingBurn::Fire(building.parent, building.layer, at, size);
    // Without its texture a flame is null. It is left out of `fires`, and the callers must cope
    // with the null.
    if (flame) {
        state.fires.push_back(flame);
    }
    return flame;
}

void ShowEmbers(BurnState& state, const BurningBuilding& building) {
    // Longer than `BurnState::kGlowSeconds`, so an ember that is left alone still counts as a
    // visible fire until the glow has run out.
    constexpr float kEmberSeconds = 9;
    constexpr float kSmokeSeconds = 18;
    const float span = building.Span();
    state.pos = building.center;
    if (const auto ember = AddFlame(state, building, kUp * 0.15f * span, 0.45f * span)) {
        ember->effect.start.color = Color{0.9f, 0.45f, 0.25f, 0.75f};
        ember->effect.emission.perSecond = 1.2f;
        ember->GetNode()->DestroyAfter(kEmberSeconds);
    }
    ZARN_W3DFx::Smoke(building.center + kUp * 0.3f * span, kSmokeSeconds);
}

// Stage n lights n + 1 flames. For wood with a span of 10 at stage 2, that is three flames of size
// 6 on a ring of radius 2.8, with their base 2.5 above the centre.
void ShowFlames(BurnState& state, const BurningBuilding& building) {
    constexpr float kBlazeSeconds = 6;
    const bool isWood = ZARN_BuildingBurn::IsWood(building.type);
    const FlameShape& shape = isWood ? kWoodFlames : kRoofFlames;
    const float span = building.Span();
    const float size = shape.sizeByStage.at(state.stage) * span;
    const float base = shape.baseHeight * span;
    // A single flame stands in the middle.
    const float ring = state.stage > 0 ? 0.28f * span : 0;
    for (int i = 0; i <= state.stage; ++i) {
        // About 137 degrees from one flame to the next, close to the golden angle, so they spread
        // round the ring without lining up. The id turns the pattern differently from building to
        // building, yet keeps it the same from stage to stage.
        const double turn = 2.39 * i + 0.37 * building.model.Id();
        AddFlame(state, building,
                 Vec3(ring * std::cos(turn), base + 0.35f * size, ring * std::sin(turn)), size);
    }
    state.pos = building.center + kUp * base;
    // Smokes for 6, 10 or 14 seconds, by stage.
    ZARN_W3DFx::Smoke(state.pos + kUp * 0.6f * span, 6 + 4.0f * state.stage);
    if (state.stage == BurnState::kBlazing) {
        // This burst is not in `fires`, so `LetFlamesDie` does not end it; it runs out by itself.
        ZARN_W3DFx::Fire(state.pos, 0.8f * span, kBlazeSeconds);
    }
}

constexpr int kScorchSide = 128;
constexpr int kMostMarks = 40;
// Keeps a mark just above the ground, as two surfaces at the same height would flicker.
constexpr float kLift = 0.015f;
constexpr Color kSoot{0.12f, 0.1f, 0.08f, 1};

// Gives the opacity at a point from -1 to 1, strongest near the middle. With `ragged` at 0.25 the
// middle gets about 0.38, and nothing is left from a distance of 0.575 on. The noise moves that
// limit in and out, which frays the rim.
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

Handle<ParticleSystem> ZARN_BuildingBurn::Fire(Handle<Node> parent, int layer, Vec3 position,
                                               float size) {
    // Loaded at the first flame and kept. If the texture is missing then, later calls give null as
    // well.
    static const Ref<Material> burnM = LoadFlameMaterial();
    if (!burnM) {
        return {};
    }
    // 1.6 particles a second that live for 1.5 seconds make 2 or 3 at a time, well within the
    // capacity. They fade in and out, so the change from one to the next does not show.
    const ParticleEffect flame{
        .loops = true,
        .capacity = 6,
        .emission = {.perSecond = 1.6f},
        .shape = {.kind = ShapeKind::Sphere, .radius = 0.08f * size},
        .start = {.life = 1.5f,
                  .size = {0.9f * size, 1.1f * size},
                  .rotation = LeanAt(position, Wind())},
        .motion = {.velocity = 0.25f * Wind()},
        .overLife = {.color = {.alpha = {{0, 0}, {0.2f, 1}, {0.75f, 1}, {1, 0}}}},
        .sheet = {.columns = kSheetSide,
                  .rows = kSheetSide,
                  .firstCell = {0, kSheetSide * kSheetSide},
                  .cycles = 1}};
    const Handle<Node> node = Node::Create("~BURN_fire");
    node->SetLayer(layer);
    node->SetPosition(position);
    // The world position is set first and kept here, so the parent's own place and scale do not
    // shift the flame.
    node->SetParent(parent, Keep::WorldPose);
    const auto system = node->Add<ParticleSystem>(flame, burnM);
    system->sortingBias = -2;
    system->Play();
    return system;
}

// The list is emptied at once, so new flames can be added while the old ones die. A flame may be
// gone already, as embers remove themselves. Particles live for 1.5 seconds, so a shorter
// `seconds` cuts the last ones off.
void LetFlamesDie(BurnState& state, float seconds) {
    for (const Handle<ParticleSystem>& flame : std::exchange(state.fires, {})) {
        if (flame) {
            flame->Stop();
            flame->GetNode()->DestroyAfter(seconds);
        }
    }
}

void ShowStage(BurnState& state, const BurningBuilding& building) {
    (state.stage == BurnState::kAsh ? ShowEmbers : ShowFlames)(state, building);
}

void ScorchMarks::Add(Handle<Node> root, Vec3 point, float radius) {
    static const Ref<Material> scorchM = PaintScorch();
    Random& random = Random::Shared();
    const Handle<Node> mark = Node::Create("~BURN_scorch", root);
    mark->SetLayer(ZARN_W3DCity::Layer);
    mark->SetPosition(point + kUp * kLift);
    mark->SetRotation(Euler(90, random.Range(0.0f, 360.0f), 0));
    // Divides by the root's scale, so that `radius` stays in metres: 2 with a random 1.25 under a
    // root scaled by 0.5 gives a local scale of 5. The floor avoids a division by 0.
    mark->SetLocalScale(radius * random.Range(1.1f, 1.5f) / std::max(root->WorldScale().x, 1e-4f));
    mark->Add<MeshRenderer>(Primitives::Quad(), scorchM);

    scorches.push_back(mark);
    // One mark is added per call, so removing one is enough to keep the limit.
    if (Listed() > kMostMarks) {
        Destroy(scorches.front());
        scorches.pop_front();
    }
}

// A mark whose node was destroyed elsewhere stays listed as an empty handle, and is subtracted
// here.
int ScorchMarks::Alive() const {
    return Listed() - static_cast<int>(std::ranges::count_if(scorches, std::logical_not()));
}

}  // namespace Orvessa::Keepwright
