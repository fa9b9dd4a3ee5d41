// The wooden bridges over the rivers of the war map.
#pragma once

#include <functional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// From bank to bank, in metres: x and z.
struct BridgeSpan {
    Vec2 start{0.0f};
    Vec2 end{0.0f};
};

/// The height of the deck at a share of its length, between banks of those heights.
float TimberDeckAt(float share, Vec2 banks);

/// An arched deck with rails, on piers that reach the river's bed.
Handle<Node> AddTimberBridge(Handle<Node> parent, const BridgeSpan& span, float seaLevel,
                             const std::function<float(Vec2)>& groundAt);

}  // namespace Orvessa::Keepwright
