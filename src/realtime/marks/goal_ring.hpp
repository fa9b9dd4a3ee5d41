// The ring on the ground where the own hero is walking to.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpGoalRing : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Draw(float dt) override;

    Handle<Node> mvRing;
};

}  // namespace Orvessa::Keepwright
