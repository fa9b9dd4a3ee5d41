// The bridges of a war: where they stand, and how they hold.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/scene/node.hpp"
#include "realtime/war/land/kv_ground.hpp"

namespace Orvessa::Keepwright {

/// A bridge's way from bank to bank, in metres: x and z.
struct BridgeSpan {
    Vec2 start{0.0f};
    Vec2 end{0.0f};
};

/// A wooden bridge: an arched deck with rails, on piers that reach the river's bed.
Handle<Node> AddTimberBridge(Handle<Node> parent, const BridgeSpan& span, float seaLevel,
                             const std::function<float(Vec2)>& groundAt);

/// A bridge of a war, which can be broken.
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
