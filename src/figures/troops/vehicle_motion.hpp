// The pose of a siege vehicle, which has no clips.
#pragma once

#include <optional>
#include <string_view>

#include "figures/troops/troop_poser.hpp"

namespace Orvessa::Keepwright {

/// It rocks as it rolls. When it fires, a shooter recoils and a ram draws back and thrusts.
class VehicleMotion {
public:
    /// Metres and degrees, relative to where the vehicle stands and faces.
    struct Offset {
        float push = 0;
        float height = 0;
        float pitch = 0;
        float roll = 0;
    };

    static constexpr Offset Wreck() { return {.height = -0.06f, .pitch = 6, .roll = 14}; }

    explicit VehicleMotion(std::string_view kind);

    void Fire() { fireSeconds_ = 0.0f; }
    Offset Advance(const TroopGait& gait, float metresRolled, float delta);
    /// The blow lands within the next `delta` seconds.
    bool IsAboutToStrike(float delta) const;

    void Place(Node& model, const Offset& offset, float yaw) const;

private:
    bool isShooter_;
    float modelYaw_;
    std::optional<float> fireSeconds_;
};

}  // namespace Orvessa::Keepwright
