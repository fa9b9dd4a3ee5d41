// The bridges of a war: where they stand, and how they hold.
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/node.hpp"
#include "realtime/war/ground/kv_ground.hpp"

namespace Orvessa::Keepwright {

struct KvBridge {
    MpPoint middle;
    MpPoint along;      ///< its direction, of length 1
    float half = 0.0f;  ///< of its length, in metres
    Handle<Node> go{};  ///< its timbers are below it
    int hits = 0;
    bool fallen = false;

    /// The height of its deck above the map's zero, under a point on it.
    std::optional<float> DeckAt(MpPoint at, const ZARN_KvGround& ground) const;
};

/// One for each ford that has water and two banks.
std::vector<KvBridge> PlanKvBridges(const ZARN_KvGround& ground);

/// Builds it below the room's root.
void BuildKvBridge(KvBridge& bridge, Handle<Node> root, const ZARN_KvGround& ground);

}  // namespace Orvessa::Keepwright
