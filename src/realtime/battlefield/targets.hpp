// Soldiers and structures as targets of the own hero.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpBattlefieldTargets : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void AddTargets(std::vector<MpTarget>& targets) override;
};

}  // namespace Orvessa::Keepwright
