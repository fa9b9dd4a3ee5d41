// Tells the player which village of the own side is under attack.
#pragma once

#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpVillageAlarm : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Start() override;

    void KvHallHit(const BfB& hall);
    /// In rich text.
    std::string LabelOf(int plot) const;

    int kvAlertPlot = -1;   ///< of the last alarm
    float kvAlertT = 0.0f;  ///< unscaled time until which it is not told again
};

}  // namespace Orvessa::Keepwright
