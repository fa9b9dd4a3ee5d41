// How readily the own general of a war turns on enemies by himself.
#pragma once

#include <optional>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// He looks farther than a hero elsewhere, but not while he is on his way. Whoever hurts him makes
/// him stop, and look farther still.
class MpGeneralTemper : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Prepare() override;

    void KvHurtTick();
    void Counter();
    float BfAcq() const;

    float kvHurtT = 0.0f;         ///< unscaled time until which he is angry
    std::optional<int> kvLastHp;  ///< none while he is down
};

}  // namespace Orvessa::Keepwright
