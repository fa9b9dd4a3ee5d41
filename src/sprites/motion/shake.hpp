#pragma once

#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Shakes the main camera, which the player may move meanwhile.
class ZARN_Shake : public Component {
public:
    /// World units and seconds. Nothing in raw capture mode, or without a main camera.
    static void Play(float amplitude, float duration);

    /// Starts afresh; a weaker shake keeps the strength of one that still runs.
    void Begin(float amplitude, float duration);

private:
    void LateUpdate() override;

    std::optional<Vec3> baseLocal_;  ///< the place without the shake, while one runs
    Vec3 shownLocal_{0};             ///< where the last frame left it
    float time_ = 0;
    float duration_ = 0;
    float amplitude_ = 0;
};

}  // namespace Orvessa::Keepwright
