// What two teams that fight for a chest find in their arena: a camp for each, and the chest.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpChestField : public MpLayer {
public:
    using MpLayer::MpLayer;

    Handle<Node> chestGo;
    Handle<Node> chestBeam;  ///< shows from afar where it lies

private:
    void Furnish() override;
    void Draw(float dt) override;

    float PlatformY(MpPoint point) const;
    void AddCamps();
    void AddDefences(int team) const;
    void AddChest();
};

}  // namespace Orvessa::Keepwright
