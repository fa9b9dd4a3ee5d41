// The ground of the war of ten against ten, as the client walks on it and sees it.
#pragma once

#include <memory>

#include "engine/render/assets/material.hpp"
#include "engine/scene/node.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// Heights, flags and places come with `WarMap`; all are in metres from the map's corner.
class ZARN_KvGround final : public WarMap {
public:
    /// Null for a file that is no war map.
    static std::unique_ptr<ZARN_KvGround> Load(ByteView bytes);

    /// Whether there is water to speak of.
    bool KvWet(MpPoint at) const {
        constexpr float kPuddle = 0.15f;  // metres
        return HeightAt(at.x, at.z) < SeaLevel - kPuddle;
    }

    /// Shows the map, the land round it and the water below `parent`, in that order. The materials
    /// are those of `war_materials.hpp`; the water's gets the heights of this ground.
    std::vector<Handle<Node>> Build(Handle<Node> parent, const Ref<Material>& terrain,
                                    const Ref<Material>& water, int layer) const;

private:
    explicit ZARN_KvGround(WarMap map) : WarMap(std::move(map)) {}
};

}  // namespace Orvessa::Keepwright
