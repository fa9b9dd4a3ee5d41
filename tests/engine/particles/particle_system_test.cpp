/*
 * Tests the particle simulation by its numbers, without drawing. Most tests start a system on a
 * fresh node, then advance it either by direct steps or by whole frames of the scene, and read the
 * particle list. Direct steps pin down counts and motion; frames are used where the node's path,
 * pausing, time scale or self-destruction matter. Curves and gradients are tested on their own at
 * the end.
 */
#include "engine/particles/particle_system.hpp"

#include <set>

#include "engine/scene/time.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

class Particles : public SceneTest {
protected:
    static Handle<ParticleSystem> Playing(ParticleEffect effect) {
        const auto system = Node::Create("Effect")->Add<ParticleSystem>(std::move(effect));
        system->Play();
        return system;
    }

    // Divides the time evenly, so the same span can be run in coarse or fine steps. Needs at least
    // one step.
    static void StepFor(ParticleSystem& system, float seconds, int steps) {
        for (int i = 0; i < steps; ++i) {
            system.Step(seconds / static_cast<float>(steps));
        }
    }
};

TEST_F(Particles, TheLiveCountIsTheSameAtAnyFrameRate) {
    const Emission bursts{.bursts = {{.time = 0, .count = 18}, {.time = 0.4f, .count = 10}}};
    const ParticleStart longLived{.life = 9};
    const struct {
        const char* what;
        ParticleEffect effect;
        int count;
    } cases[] = {
        {"rate", {.duration = 2, .emission = {.perSecond = 10.8f}, .start = longLived}, 21},
        {"loop", {.loops = true, .emission = {.perSecond = 1.6f}, .start = longLived}, 3},
        {"bursts", {.emission = bursts, .start = longLived}, 28},
        {"looped bursts", {.loops = true, .emission = bursts, .start = longLived}, 28 * 2 + 18},
        {"deaths", {.emission = bursts, .start = {.life = 2}}, 10},
        {"capacity", {.capacity = 20, .emission = bursts, .start = longLived}, 20},
        {"flood",
         {.duration = 0,
          .loops = true,
          .capacity = 5,
          .emission = {.perSecond = INFINITY},
          .start = longLived},
         5}};
    for (const auto& c : cases) {
        // From one huge step to hundredths of a second; bursts, births and deaths inside a step
        // have to count as if it had been divided.
        for (const int steps : {1, 7, 230}) {
            const Handle<ParticleSystem> system = Playing(c.effect);
            StepFor(*system, 2.3f, steps);
            EXPECT_EQ(system->ParticleCount(), c.count) << c.what << " in " << steps;
        }
    }
}

TEST_F(Particles, ABurstsCountAndAParticlesHeightAreDrawnWithinTheirBounds) {
    std::set<int> counts;
    // Enough tries that each of the three counts should turn up; both bounds of the extra are
    // included.
    for (int i = 0; i < 60; ++i) {
        const auto system = Playing({.emission = {.bursts = {{.count = 3, .extra = 2}}},
                                     .start = {.life = 9, .size = 1, .height = Between(4.f, 5.f)}});
        StepFor(*system, 0.1f, 1);
        counts.insert(system->ParticleCount());
        // The width is fixed, and the height is drawn apart from it.
        EXPECT_EQ(system->Particles()[0].size.x, 1);
        EXPECT_NEAR(system->Particles()[0].size.y, 4.5f, 0.5f);
    }
    EXPECT_EQ(counts, (std::set{3, 4, 5}));
}

TEST_F(Particles, EmissionByDistanceIsSpacedAlongThePath) {
    const auto system = Playing({.loops = true, .emission = {.perDistance = 2}});
    // The move made before the first frame puts the node in place and must not leave 200 particles
    // behind it.
    system->GetNode()->SetPosition({100, 0, 0});
    RunFrames(2);
    EXPECT_EQ(system->ParticleCount(), 0) << "being placed is no journey";

    // Two per unit over 1.75 units is 3.5, so three whole particles, half a unit apart along the
    // way and not heaped at its end.
    system->GetNode()->SetPosition({101.75f, 0, 0});
    RunFrames();
    ASSERT_EQ(system->ParticleCount(), 3);
    EXPECT_TRUE(IsNear(system->Particles()[0].position, {100.5f, 0, 0}));
    EXPECT_TRUE(IsNear(system->Particles()[2].position, {101.5f, 0, 0}));
}

TEST_F(Particles, PauseFreezesAndASoftStopLetsTheLivingFinish) {
    const auto system = Playing({.loops = true,
                                 .prewarm = true,
                                 .destroyWhenDone = true,
                                 .emission = {.perSecond = 10},
                                 .start = {.life = 2.05f}});
    // Prewarming starts as if it had long been running: 10 a second, each living 2.05 seconds.
    EXPECT_NEAR(system->ParticleCount(), 20, 1);
    system->Stop();
    system->Pause();
    // Longer than a particle lives, so any time that leaked through the pause would empty the
    // system. The same holds for the stopped clock below.
    RunFor(3);
    system->Play();
    Time::SetScale(0);
    RunFor(3);
    // The time scale is global and has to go back to 1 before the system can go on.
    Time::SetScale(1);
    EXPECT_NEAR(system->ParticleCount(), 20, 1);
    EXPECT_FALSE(system->IsEmitting()) << "ending a pause does not undo a stop";

    system->playbackSpeed = 2;
    // One second of the effect at double speed, in which about half of them reach their end and no
    // new ones are born.
    RunFor(0.5f);
    EXPECT_NEAR(system->ParticleCount(), 10, 1);
    // 2.2 seconds in all, past the longest life, so the system is done and removes itself.
    RunFor(0.6f);
    EXPECT_FALSE(system);
}

TEST_F(Particles, SingleEmitsTakeTheGivenValuesAndTheEffectsForTheRest) {
    const Handle<Node> node = Node::Create("Effect");
    const auto system = node->Add<ParticleSystem>(
        ParticleEffect{.capacity = 3, .start = {.life = 0.1f, .speed = 3, .size = {4, 5}}});
    system->Emit({.position = Vec3(1, 2, 3), .life = 1, .size = 2, .height = 6});
    // Five are asked for, but only two places are left under the capacity of 3.
    system->Emit({}, 5);
    ASSERT_EQ(system->ParticleCount(), 3);
    EXPECT_EQ(system->Particles()[0].size, Vec2(2, 6));
    EXPECT_NEAR(system->Particles()[1].size.y, 4.5f, 0.5f);

    RunFor(0.5f);
    // The two with the effect's life of 0.1 are gone. The first was given a life but no speed, so
    // it moves at the effect's 3: z = 3 + 3 * 0.5, give or take a frame.
    ASSERT_EQ(system->ParticleCount(), 1);
    EXPECT_TRUE(IsNear(system->Particles()[0].position, {1, 2, 4.5f}, 0.07f));
    node->SetActive(false);
    EXPECT_FALSE(system->IsLive());
}

TEST_F(Particles, ShapesFillTheirVolumeUnderTheNodesScale) {
    // Extents are half the size, after the node's scale of 2: the box of 1 by 2 gives 1 and 2. At
    // speed 1 the lowest upward speed shows the spread of directions: -1 for a sphere, 0 for a
    // flat circle, and the cosine of 60 degrees, 0.5, for the cone.
    const struct {
        EmitterShape shape;
        Vec3 extents;
        float lowestRise;
    } cases[] = {
        {{.kind = ShapeKind::Box, .size = {1, 2, 0}}, {1, 2, 0}, 0},
        {{.kind = ShapeKind::Sphere, .radius = 0.5f}, {1, 1, 1}, -1},
        {{.kind = ShapeKind::Circle, .rotation = kShapeUpward}, {2, 0, 2}, 0},
        {{.kind = ShapeKind::Cone, .angle = 60, .rotation = kShapeUpward}, {2, 0, 2}, 0.5f}};
    for (const auto& c : cases) {
        const auto system = Playing({.capacity = 5000, .shape = c.shape, .start = {.speed = 1}});
        system->GetNode()->SetLocalScale(2);
        // So many that the outermost come close to the edge of the shape.
        system->Emit({}, 5000);
        Bounds bounds;
        float lowestRise = 1;
        for (const Particle& particle : system->Particles()) {
            bounds.Encapsulate(particle.position);
            lowestRise = std::min(lowestRise, particle.velocity.y);
        }
        EXPECT_TRUE(IsNear(bounds.extents, c.extents, 0.15f));
        EXPECT_NEAR(lowestRise, c.lowestRise, 0.02f);
    }
}

TEST_F(Particles, MotionCarriesAParticleAsPhysicsSays) {
    // All start at 4 along x. Twice gravity falls 9.81 in a second. Drag grows with the square of
    // the speed, which gives ln(1 + 0.5 * 4) / 0.5. The speed limit wears the excess of 3 down
    // gradually: 1.765 is what results if 12 % of it goes every thirtieth of a second. On the
    // floor the fall of 4 turns into a rise of 2, and x goes 2 + 1.
    const struct {
        ParticleMotion motion;
        Vec3 afterOneSecond;
    } cases[] = {
        {{.gravity = 2}, {4, -9.81f, 0}},
        {{.velocity = Vec3(0, 3, 0), .force = {0, 0, 2}}, {4, 3, 1}},
        {{.drag = 0.5f}, {2 * std::log(3.0f), 0, 0}},
        {{.limit = SpeedLimit{.speed = 1, .dampen = 0.12f}}, {1.765f, 0, 0}},
        // It lands after half a second, and is back at half its speed for the other half.
        {{.force = {0, -8, 0}, .floor = ParticleFloor{.height = -1, .bounce = 1, .dampen = 0.5f}},
         {3, -1, 0}}};
    for (const auto& c : cases) {
        const auto system = Playing({.motion = c.motion});
        system->Emit({.velocity = Vec3(4, 0, 0), .life = 2});
        StepFor(*system, 0.99f, 198);
        StepFor(*system, 0.01f, 2);
        EXPECT_TRUE(IsNear(system->Particles()[0].position, c.afterOneSecond, 0.04f));
    }
}

TEST_F(Particles, NoiseMovesNeighboursAlikeAndNoFasterThanItsStrength) {
    const auto system = Playing({.motion = {.noise = {.strength = 2}}});
    // The first two are close together, the third is far away from them.
    const std::array starts{Vec3(-0.01f), Vec3(0.01f), Vec3(1, -7, 3)};
    for (const Vec3 start : starts) {
        system->Emit({.position = start});
    }
    system->Step(0.01f);
    const auto speed = [&](int i) {
        // The distance covered in a hundredth of a second, scaled up to a second.
        return (system->Particles()[i].position - starts[i]) * 100.0f;
    };
    EXPECT_TRUE(IsNear(speed(0), speed(1), 0.5f));
    EXPECT_FALSE(IsNear(speed(0), speed(2), 0.5f));
    // The strength bounds each axis, so the length may reach that of a vector with 2 on all three.
    EXPECT_LE(Length(speed(2)), Length(Vec3(2)));
}

TEST_F(Particles, LocalOnesTravelWithTheNodeAndStillFallDownTheWorld) {
    const auto system = Playing({.space = ParticleSpace::Local, .motion = {.gravity = 2}});
    system->GetNode()->SetRotation(Euler(0, 0, 90));
    system->Emit({.life = 2});
    system->Step(1);
    // Moved after the step, so the particle can only follow through its node. The turn by 90
    // degrees must not turn its fall, which stays 9.81 down the world.
    system->GetNode()->SetPosition({5, 0, 0});
    EXPECT_TRUE(IsNear(system->WorldBounds().center, {5, -9.81f, 0}));
}

TEST(Curves, BlendBetweenKeysAndHoldBeyondThem) {
    // Two keys at 0.6 make a jump from 3 to -5. At 0.3 a quarter of the way from 1 to 3 gives 1.5,
    // and 0.8 is halfway from -5 to -1.
    const Curve curve{{0.2f, 1}, {0.6f, 3}, {0.6f, -5}, {1, -1}};
    for (const auto [time, value] : {std::pair(0.0f, 1.0f), {0.3f, 1.5f}, {0.8f, -3}, {2, -1}}) {
        EXPECT_NEAR(curve.At(time), value, 1e-5f) << time;
    }
    // Easing takes 0.25 to 3 * 0.25² - 2 * 0.25³ = 0.15625, and 32 times that is 5.
    EXPECT_FLOAT_EQ(Curve::Eased({{0, 0}, {1, 32}}).At(0.25f), 5);

    const Gradient gradient{.colors = {{0, kWhite}, {1, kClear}}, .alpha = {{0, 0.5f}}};
    // The alpha keys multiply the alpha of the colours: 0.5 * 0.5. A single key holds for the
    // whole length.
    EXPECT_EQ(gradient.At(0.5f), (Color{0.5f, 0.5f, 0.5f, 0.25f}));
}

}  // namespace
}  // namespace Orvessa::Testing
