// The bridges of a war: where they stand, and how they hold.
#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "engine/scene/node.hpp"
#include "realtime/war/land/kv_ground.hpp"

namespace Orvessa::Keepwright {

/// How far a deck's middle rises over its ends, and those over the banks, in metres.
struct DeckArch {
    float rise = 1.3f;
    float aboveBanks = 0.2f;
};

/// A bridge's way from bank to bank, in metres: x and z.
struct BridgeSpan {
    Vec2 start{0.0f};
    Vec2 end{0.0f};
    DeckArch arch{};
};

/// A wooden bridge: an arched deck with rails, on piers that reach the river's bed.
Handle<Node> AddTimberBridge(Handle<Node> parent, const BridgeSpan& span, float seaLevel,
                             const std::function<float(Vec2)>& groundAt);

/// Where a bridge has fallen into the river, in metres from the deck's start.
struct DeckGap {
    float from = 0.0f;
    float to = 0.0f;
};

/// Planks at a gap, which still hang on the deck. x is in metres from the deck's start, and y the
/// height above the map's zero.
struct HangingPlanks {
    Vec2 edge{0.0f};  ///< where the deck holds
    Vec2 end{0.0f};   ///< of the planks, before the bridge broke
    Vec2 foot{0.0f};  ///< of the planks, on the river's bed
};

/// A bridge of a war, which can be broken.
struct KvBridge {
    MpPoint middle;
    MpPoint along;      ///< its direction, of length 1
    float half = 0.0f;  ///< of its length, in metres
    Handle<Node> go{};  ///< its timbers are below it
    int hits = 0;
    std::vector<Handle<Node>> flames{};  ///< on its deck, from the last hits
    std::optional<DeckGap> gap{};        ///< once it is broken

    bool IsBroken() const { return gap.has_value(); }
    /// How far a point lies onward from the deck's start, in metres.
    float OnwardOf(MpPoint at) const { return half + Dot(at - middle, along); }
    /// The height of its deck above the map's zero, under a point on it.
    std::optional<float> DeckAt(MpPoint at, const ZARN_KvGround& ground) const;
    /// At both sides of the gap, the deck's start first.
    std::array<HangingPlanks, 2> Hanging(const ZARN_KvGround& ground) const;

private:
    /// As it was built.
    float HeightAt(float onward, const ZARN_KvGround& ground) const;
};

/// One for each ford that has water and two banks.
std::vector<KvBridge> PlanKvBridges(const ZARN_KvGround& ground);

/// Builds it below the room's root.
void BuildKvBridge(KvBridge& bridge, Handle<Node> root, const ZARN_KvGround& ground);

}  // namespace Orvessa::Keepwright
