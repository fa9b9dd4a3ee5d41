/*
 * Makes a whole flock in one call: SpawnFlock chooses the species, gives the flock a height and a
 * course, and hatches its birds below the given root. The flock's point moves through the world,
 * while each bird keeps only an offset from it. The birds' nodes start at the origin, so the
 * caller has to place them before they are seen.
 */
#include "home/ambient/flock_birth.hpp"

#include "core/random_between.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/ambient/wind.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Bird 0 leads, and the others trail on both sides.
Vec3 PlaceInVee(int bird, float spread) {
    // Integer division pairs the birds: 1 and 2 share row 1, 3 and 4 row 2. Bird 3 thus sits 1.8
    // to one side and 1.6 behind, before `spread`.
    const float row = static_cast<float>((bird + 1) / 2);
    const float side = bird % 2 == 0 ? 1.0f : -1.0f;
    return Vec3(side * row * 0.9f, RandomBetween(-0.3f, 0.3f), -row * 0.8f) * spread;
}

Bird Hatch(const Species& species, int number, float cell, Handle<Node> birdRoot) {
    const BirdModel& model = ModelOf(species);
    const auto body = TownSpace::Place("~LIFE_bird_" + std::string(species.mesh), birdRoot, Vec3(0))
                          ->Add<MeshRenderer>(model.mesh, model.material);
    body->GetNode()->SetLocalScale(cell * species.size * RandomBetween(0.9f, 1.1f));
    const Vec3 place = species.vee ? PlaceInVee(number, species.spread) : RandomInSphere() * 1.6f;
    return {.r = body,
            .off = (place + RandomInSphere() * 0.25f) * cell,
            .phase = RandomBetween(0, 2 * kPi),
            .flapUntil = Time::Now() + RandomBetween(0, 2)};
}

/// The angle at which a flock flies or begins its circle: more or less downwind.
float Heading() {
    // A fixed direction skips the random part as well, so a scenario can repeat it.
    if (ZARN_Device::TestMode() && flockTest.TestDirDeg) {
        return *flockTest.TestDirDeg * kDegToRad;
    }
    return std::atan2(wind.WindDir.y, wind.WindDir.x) + RandomBetween(-0.7f, 0.7f);
}

void CrossSky(Flock& flock, const Sky& sky, float heading) {
    const Vec3 way(std::cos(heading), 0, std::sin(heading));
    const Vec3 aside(-way.z, 0, way.x);
    // Starts 1.5 R upwind, which is 45 cells, and up to 15 cells to either side, so that the path
    // leads over the town.
    flock.pos = sky.c + kUp * flock.alt + (aside * RandomBetween(-0.5f, 0.5f) - way * 1.5f) * sky.R;
    flock.vel = way * (flock.sp->speed * RandomBetween(0.85f, 1.15f) * sky.S);
}

void Circle(Flock& flock, const Sky& sky, float angle) {
    flock.circleR = RandomBetween(0.5f, 0.9f) * sky.R;
    flock.ang = angle;
    flock.pos =
        sky.c + Vec3(std::cos(angle) * flock.circleR, flock.alt, std::sin(angle) * flock.circleR);
}

}  // namespace

Flock SpawnFlock(const Sky& sky, Handle<Node> birdRoot) {
    const Species& species = ChooseSpecies(Random::Shared().Value());
    // Checked before anything is hatched; the caller knows the failure by the empty list of birds.
    if (!ModelOf(species).mesh) {
        return {};
    }
    Flock flock{.sp = &species,
                .alt = RandomBetween(species.altMin, species.altMax) * sky.S,
                .circles = species.vee && Random::Shared().Chance(0.3f),
                .life = species.life};
    if (ZARN_Device::TestMode() && flockTest.TestDirDeg) {
        flock.circles = flockTest.TestCircle;
    }
    (flock.circles ? Circle : CrossSky)(flock, sky, Heading());
    const int count = Random::Shared().Range(species.nMin, species.nMax + 1);
    for (int number = 0; number < count; ++number) {
        flock.birds.push_back(Hatch(species, number, sky.S, birdRoot));
    }
    return flock;
}

}  // namespace Orvessa::Keepwright
