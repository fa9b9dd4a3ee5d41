/*
 * Keeps one building and its time for all callers; a new Expect replaces both, and Target only
 * checks the age.
 */
#include "heroes/blade/pending_hit.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void PendingHit::Expect(Handle<Node> building) {
    PendingHitTarget = building;
    PendingHitTime = Time::Now();
}

Handle<Node> PendingHit::Target() {
    constexpr float kKeptFor = 1.5f;
    return Time::Now() - PendingHitTime < kKeptFor ? PendingHitTarget : Handle<Node>();
}

}  // namespace Orvessa::Keepwright
