// Where a swung blade crosses a building of the running battle, and what flies off there.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class Building;

/// The move of a blade's tip in one frame.
struct BladeSweep {
    Vec3 from{0};  ///< in the 2D view
    Vec3 to{0};
    float height = 0;  ///< metres above the ground
};

class BuildingContact {
public:
    /// Strikes the first building that the sweep crosses, and gives it.
    static Handle<Building> RndContact(const BladeSweep& sweep);

    /// A blade has just shown its own hit on that building, which then needs no other.
    static bool RecentBladeContact(std::int64_t buildingId);

    /// The point from `a` to `b` that is nearest to `centre`, if it lies in the square round it.
    static std::optional<Vec3> SegRect(Vec3 a, Vec3 b, Vec3 centre, float halfSide);
};

/// The building that the simulation has hit, for the blade that is still on its way.
class PendingHit {
public:
    static void Expect(Handle<Node> building);
    /// Empty once it is a second and a half old.
    static Handle<Node> Target();
    static void Clear() { PendingHitTarget = {}; }

private:
    static inline Handle<Node> PendingHitTarget;
    static inline float PendingHitTime = -99;
};

}  // namespace Orvessa::Keepwright
