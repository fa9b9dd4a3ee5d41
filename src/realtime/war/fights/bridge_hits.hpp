// The bridges of a war under fire: stones char their timbers, and at last the deck breaks.
#pragma once

#include <vector>

#include "realtime/war/land/bridges.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

constexpr int KV_BRIDGE_HITS = 6;  ///< that bring a bridge down

/// The point lies on a deck that holds.
bool KvOnBridge(const std::vector<KvBridge>& bridges, MpPoint at);

/// A stone has landed in the open room. False when it struck no bridge.
bool KvBridgeHit(ZARN_MpLab& lab, std::vector<KvBridge>& bridges, MpPoint at);

}  // namespace Orvessa::Keepwright
