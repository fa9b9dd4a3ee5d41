// Turns taps on the map of a war into orders and selections.
#pragma once

#include "realtime/layer.hpp"
#include "realtime/war/command/map_tap.hpp"

namespace Orvessa::Keepwright {

class MpWarTaps : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A long press has the selected armies go on to there.
    void KvTap(Vec2 screen, bool isLong);
    void KvOnTap(MpPoint point);

private:
    void Follow(const WarTap& tap, MpPoint point) const;
};

}  // namespace Orvessa::Keepwright
