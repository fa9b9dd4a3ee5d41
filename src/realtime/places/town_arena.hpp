// The scene of a room that plays in the town's 3D world.
#pragma once

#include "realtime/layer.hpp"
#include "realtime/places/free_camera.hpp"

namespace Orvessa::Keepwright {

/// The arena's obstacles take the town's place on the home grid, and the 3D world builds itself
/// anew from that. Then the room's root is put into it.
class MpTownArena : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void PlaceArena(const Data::Player& town) override;
    void Prepare() override;
    void Draw(float dt) override;

    void WorldTick();
    void BuildRoot() const;
    void TakeCamera();

    std::optional<FreeCamera> bfGridSave_;  ///< a battlefield lies beside the town
};

}  // namespace Orvessa::Keepwright
