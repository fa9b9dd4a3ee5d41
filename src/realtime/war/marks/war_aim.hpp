// Marks the enemy whom an order would be aimed at, or just was.
#pragma once

#include "realtime/battlefield/aim_mark.hpp"
#include "realtime/layer.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

class MpWarAim : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Shows the mark there for a moment.
    void KvAimFlash(MpPoint at);

private:
    void RefreshHud() override;

    /// The enemy under the mouse, while somebody is selected who could attack.
    std::optional<AimMark::Aim> Hovered() const;

    AimMark mark_{lab};
    MpPoint kvAimFlashAt;
    float kvAimFlashT = 0.0f;  ///< until when it shows, in unscaled time
};

}  // namespace Orvessa::Keepwright
