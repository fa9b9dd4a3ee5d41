// The parts that all twisters share.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// How far its wall is from its axis at a share of its height, as a share of its radius.
float TwisterWall(float height);

/// The wall at a height and radius of 1. Its u runs around, its v upward.
const Ref<Mesh>& TwFunnel();

/// One of the funnels that turn within each other.
struct FunnelLayer {
    Vec3 scale{1};
    float opacity = 1;
    Ref<Material> material{};
};
/// From the outside in, and last the skirt at the foot. None without their shader.
const std::vector<FunnelLayer>& FunnelLayers(bool snow);

const MeshDef& StickDef();

}  // namespace Orvessa::Keepwright::Skills
