/*
 * Turns a map file into the ground of a war and shows that ground by describing it to ShowLand.
 */
#include "realtime/war/ground/kv_ground.hpp"

#include "realtime/war/ground/land_nodes.hpp"

namespace Orvessa::Keepwright {

std::unique_ptr<ZARN_KvGround> ZARN_KvGround::Load(ByteView bytes) {
    std::optional<WarMap> map = ReadWarMap(bytes);
    // The constructor is private, so std::make_unique could not call it.
    return map ? std::unique_ptr<ZARN_KvGround>(new ZARN_KvGround(std::move(*map))) : nullptr;
}

std::vector<Handle<Node>> ZARN_KvGround::Build(Handle<Node> parent, const Ref<Material>& terrain,
                                               const Ref<Material>& water, int layer) const {
    constexpr float kWorn = 0.9f;
    // Holds references to this ground's heights and plots, and wearAt captures this, so the
    // surface must not outlive it.
    const LandSurface surface{
        .SizeX = SizeX,
        .SizeZ = SizeZ,
        .Cell = Cell,
        .SeaLevel = SeaLevel,
        .heights = H,
        .plots = Plots,
        .wearAt = [this](MpPoint at, float) { return Road(at.x, at.z) ? kWorn : 0.0f; }};
    return ShowLand(surface, parent, terrain, water, layer);
}

}  // namespace Orvessa::Keepwright
