// What makes the floors of the tower look different: their weather, and what stands around.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpFloorScenery : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Draw(float dt) override;
    /// Gives how many pieces were placed.
    int TttTheme(int floor);
    void TttDuocSu();

    Handle<Node> furnished_;  ///< the root of the scene that has them
};

}  // namespace Orvessa::Keepwright
