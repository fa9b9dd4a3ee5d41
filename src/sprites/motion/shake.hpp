#pragma once

#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Shakes the main camera around the local position that it had at its first shake.
class ZARN_Shake : public Component {
public:
    /// World units and seconds. Nothing in raw capture mode, or without a main camera.
    static void Play(float amplitude, float duration);

    /// Starts afresh; a weaker shake keeps the strength of one that still runs.
    void Begin(float amplitude, float duration);

private:
    void LateUpdate() override;

    std::optional<Vec3> baseLocal_;
    float time_ = 0;
    float duration_ = 0;
    float amplitude_ = 0;
};

}  // namespace Orvessa::Keepwright
