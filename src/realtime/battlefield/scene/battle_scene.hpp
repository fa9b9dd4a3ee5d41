// The scene of a battlefield: ground, forest, fortresses and camps.
#pragma once

#include "realtime/battlefield/scene/terrain.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// What stands there for good. Structures that can fall are `MpBfStructures`'.
class MpBfScene : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Furnish() override;

    void TerrainBegin();
    void BfBuildScene() const;
    int BfForest() const;

    std::optional<RoomGround> terrain_;
};

}  // namespace Orvessa::Keepwright
