// The building that the simulation has hit, for the blade that is still on its way.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class PendingHit {
public:
    static void Expect(Handle<Node> building);
    /// Empty once it is a second and a half old.
    static Handle<Node> Target();
    static void Clear() { PendingHitTarget = {}; }

private:
    static inline Handle<Node> PendingHitTarget;
    static inline float PendingHitTime = -99;
};

}  // namespace Orvessa::Keepwright
