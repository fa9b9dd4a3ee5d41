// Marks the enemy of a battlefield at whom the player points.
#pragma once

#include "realtime/battlefield/aim_mark.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpAimMarker : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A scenario wants to see it: with nothing aimed at, it stands over the own hero.
    static inline bool BfAimTestOn = false;

private:
    void RefreshHud() override;

    std::optional<AimMark::Aim> FindAim();
    std::optional<AimMark::Aim> BfCodePos(int code) const;
    /// The code of what a finger has touched last.
    int Touched();
    bool IsOnControls(Vec2 point) const;

    AimMark mark_{lab};
    int bfAimFlashCode = MpTargetCode::kNone;  ///< touched last, and until when it stays aimed at
    float bfAimFlashT = 0.0f;                  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
