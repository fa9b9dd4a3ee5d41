// The way that a dragon flies.
#pragma once

#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Skills {

/// Points in travel order, found again by how far along the way they lie. All in metres.
class FlightPath {
public:
    void Add(Vec3 point);
    /// The end points hold beyond the ends.
    Vec3 PathAt(float distance) const;
    float Length() const { return pathS.empty() ? 0 : pathS.back(); }

    float s1 = 0;  ///< where it meets the target

private:
    std::vector<Vec3> pathP;
    std::vector<float> pathS;  ///< how far along the way each point lies
};

/// How one of several dragons differs from the others.
struct Sway {
    float side = 1;    ///< it bulges to the right first, or at -1 to the left
    float width = 1;   ///< of its swings from side to side
    float height = 1;  ///< of its arch
};

/// From hand to target in an arch that sways, and on for some metres.
FlightPath BuildPath(Vec3 from, Vec3 to, const Sway& sway, bool steep);
/// Out of the ground, and up around a point. `phase` is where it begins, in degrees.
FlightPath BuildPathErupt(Vec3 around, float side, float phase);

}  // namespace Orvessa::Keepwright::Skills
