// Birds that cross the town with the wind, or circle above it. Danger scatters them.
#pragma once

#include "engine/render/mesh_renderer.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

struct Species;

/// Birds fly tail first, as they once did: to check that the test finds it.
inline constexpr OnWhenOne BirdsFlyBackwards{"-zarnbirdoldfacing"};

/// The wishes of a scenario, which count in test mode only, and what it can measure.
struct FlockTest {
    bool TestSpawn = false;  ///< a new flock, now
    bool TestDanger = false;
    std::optional<float> TestDirDeg;  ///< the way that flocks fly
    bool TestCircle = false;          ///< with a given way, they circle

    // Of the first flock.
    Vec3 TestFlockPos{0.0f};
    Vec3 TestFlockVel{0.0f};
    float TestFlockSize = 0;

    // Whether the birds look where they fly.
    int FacingChecks = 0;
    int FacingBad = 0;
    float FacingMinDot = 1;
};
inline FlockTest flockTest;

struct Bird {
    Handle<MeshRenderer> r;
    Vec3 off{0.0f};       ///< from the flock's point: across, up and along its way
    float phase = 0;      ///< radians
    float flapUntil = 0;  ///< game time
};

/// Birds that fly together. Lengths are in the world.
struct Flock {
    const Species* sp = nullptr;
    std::vector<Bird> birds;
    Vec3 pos{0.0f};
    Vec3 vel{0.0f};
    float alt = 0;
    bool circles = false;
    float circleR = 0;
    float ang = 0;  ///< on the circle, in radians
    float life = 0;
    bool scatter = false;  ///< it flees
};

class Flocks {
public:
    /// Once a frame.
    void TickBirds();
    void ClearBirds();

private:
    /// In danger none comes, but the try counts.
    void TrySpawn(bool inDanger);

    std::vector<Flock> flocks;
    float nextFlock = 0;  ///< game time of the next try
    Handle<Node> birdRoot;
};

}  // namespace Orvessa::Keepwright
