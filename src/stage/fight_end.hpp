// One end for every fight, be it a raid, a replay or a room, and for all that must not outlive it.
#pragma once

#include "core/signal.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Stage {

/// Raised once the fight itself is cleared: whatever it has left behind goes now.
inline Signal<> fightEnded;

/// Destroys the node when the fight ends, wherever it hangs. In the frame in which one has ended it
/// does so at once, since figures go only at that frame's end, and free their flames then.
void EndWithFight(Handle<Node> node);

/// For whoever shows a fight: destroys what is tied to it, then raises `fightEnded`.
void EndFight();

}  // namespace Orvessa::Keepwright::Stage
