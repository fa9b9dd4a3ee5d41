#pragma once

#include <string_view>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// A blow that the scenery of the 3D world may answer.
struct WorldImpact {
    /// Fire, ice, water, poison, metal, earth and thunder.
    enum class El { HOA, BANG, THUY, DOC, KIM, THO, LOI };
    enum class Force { LIGHT, MEDIUM, HEAVY, SIGNATURE };

    El element = El::KIM;
    Force force = Force::LIGHT;
    Vec3 position{0.0f};
    Vec3 direction = kForward;
    float radius = 0;  ///< metres
    std::string_view source{};
};

}  // namespace Orvessa::Keepwright
