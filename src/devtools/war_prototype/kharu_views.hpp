// Where the prototype is looked at from, to see and to measure it.
#pragma once

#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class ZARN_KvTerrain;

struct KharuView {
    /// From the whole field to a single squad.
    static std::vector<KharuView> Of(const ZARN_KvTerrain& land);
    static Vec3 FordOf(const ZARN_KvTerrain& land);

    const char* name;
    Vec3 focus;
    float height;
    float yaw;
};

}  // namespace Orvessa::Keepwright
