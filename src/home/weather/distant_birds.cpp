/*
 * Sends flocks of dark birds across the town along one heading. SendDistantBirds sets the start
 * back from the middle, and Flock gives them a life long enough to cross. They are particles of
 * one effect, whose picture, painted by SheetAt, holds both wing positions. In a test they start
 * close to the middle, and a probe on the same node logs them.
 */
#include "home/weather/distant_birds.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/periodic.hpp"
#include "engine/render/painting.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/life_materials.hpp"
#include "launch/option.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne HasDistantBirds{"-zarnbirds"};

/// They beat their wings.
constexpr OnWhenOne HasWingBeat{"-zarnbirdsheet", true};

/// They come soon, often, low and near the middle, and are logged.
constexpr OnWhenOne TestsBirds{"-zarnbirdtest"};

// Of length 1, so that what it is multiplied by is a true speed or distance.
constexpr Vec3 kHeading{0.853034f, 0, 0.5218559f};

/// Logs every few seconds how many birds fly, and where the first of them is.
class BirdProbe : public Component {
    void Update() override {
        if (look_.IsDue(Time::Now())) {
            Report(*GetNode()->Get<ParticleSystem>());
        }
    }

    static void Report(const ParticleSystem& birds) {
        const Handle<Camera> camera = ZARN_World3D::Cam3();
        const Particle* first = birds.ParticleCount() > 0 ? &birds.Particles().front() : nullptr;
        Log::Info("[BIRD] song {} | cam {} | vp {} | pos {} | size {} | playing {}",
                  birds.ParticleCount(), camera ? camera->GetNode()->Name() : "null",
                  first && camera ? Format::Vector(camera->WorldToViewport(first->position)) : "-",
                  first ? Format::Vector(first->position, "0.0") : "-",
                  first ? Format::Number(first->size.x, "0.00") : "-",
                  Format::Bool(birds.IsPlaying()));
    }

    // Set four seconds ahead, so that the first report does not come at once, before the birds do.
    Periodic look_{.seconds = 4, .next = Time::Now() + 4};
};

/// Two pictures side by side: the wings up, and down.
Color SheetAt(Vec2 point) {
    const bool wingsUp = point.x < 0;
    const float across = std::abs(2 * point.x + (wingsUp ? 1.0f : -1.0f));  // 0 at the body
    const float row = 16 * point.y;
    // The row of the wing's middle line: at the tip it is 9 - 3 = 6 with the wings up, and 4 - 6 =
    // -2 with them down.
    const float wing =
        wingsUp ? 9 * across - 3 * across * across : 4 * across * across - 6 * across;
    const bool isBody = across < 0.15f && std::abs(row) < 3.5f;
    // Half the wing's thickness shrinks from 5.9 rows at the body to 2.3 at the tip, and the clamp
    // softens the last row of the edge.
    const float feathers = Clamp01((1 - across) * 3.6f + 2.3f - std::abs(row - wing));
    return kWhite.WithAlpha(isBody ? 1 : feathers);
}

ParticleEffect Flock(float townSide) {
    const bool soon = TestsBirds();
    // The flight starts 0.6 of a side before the middle and is to end as far beyond it: 1.2 sides
    // at a mean speed of 2.6. A side of 52 takes 24 seconds.
    const float life = townSide * 1.2f / 2.6f;
    return {
        .duration = soon ? 3.0f : 24.0f,
        .loops = true,
        .capacity = 40,
        .emission = {.bursts = {{.time = soon ? 0.2f : 2.0f, .count = 5, .extra = 4}}},
        .shape = {.kind = ShapeKind::Box, .size = {2.2f, 0.6f, 2.2f}},
        .start = {.life = life, .size = {0.55f, 0.8f}, .color = Color{0.07f, 0.06f, 0.06f, 0.95f}},
        .motion = {.velocity = {kHeading * 2.47f + kUp * -0.05f, kHeading * 2.73f + kUp * 0.08f},
                   .noise = {.strength = 0.25f, .frequency = 0.3f}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.08f, 1}, {0.9f, 1}, {1, 0}}}},
        .sheet = {.columns = HasWingBeat() ? 2 : 1,
                  .firstCell = {0, 2},
                  .cycles = std::max(std::nearbyint(life * 3.2f), 1.0f)}};
}

}  // namespace

void SendDistantBirds(Handle<Node> parent) {
    if (!HasDistantBirds()) {
        return;
    }
    // Painted on the first call that gets this far, then shared by later ones.
    static const Ref<Material> birdM =
        LifeMaterials::Picture("LIFE_BIRD", PaintColor({64, 32}, SheetAt));
    const bool isTest = TestsBirds();
    const float townSide = TownSpace::Length(52);
    const Vec3 start = TownSpace::At(TownSpace::kMiddle, isTest ? 1.5f : 7.0f) -
                       kHeading * (townSide * (isTest ? 0.08f : 0.6f));
    const auto birds = TownSpace::Emit("~LIFE_birds", parent, start, Flock(townSide), birdM);
    if (isTest) {
        // The probe reads the particle system of its own node, so it has to go on this one.
        birds->GetNode()->Add<BirdProbe>();
    }
}

}  // namespace Orvessa::Keepwright
