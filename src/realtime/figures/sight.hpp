// Keeps the own hero in sight, whatever stands before him.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The shaders of plants and buildings read it. In the town's scene it has nothing to do: the full
/// figures are drawn over everything.
class MpSight : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpSight() override;

private:
    void Draw(float dt) override;
};

}  // namespace Orvessa::Keepwright
