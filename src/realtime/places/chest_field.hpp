// What two teams that fight for a chest find in their arena: a camp for each, and the chest.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpChestField : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The height of the ground in the open arena, where the teams start on platforms.
    static float PlatformY(Vec3 point);

    Handle<Node> chestGo;
    Handle<Node> chestBeam;  ///< shows from afar where it lies

private:
    void Furnish() override;
    void Draw(float dt) override;

    void AddCamps();
    void AddDefences(int team) const;
    void AddChest();
};

}  // namespace Orvessa::Keepwright
