// Keeps the own hero in sight, whatever stands before him.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The shaders of the town's models read it.
class MpSight : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpSight() override;

private:
    void Draw(float dt) override;
};

}  // namespace Orvessa::Keepwright
