// One end for every fight, be it a raid, a replay or a room, and for all that must not outlive it.
#pragma once

#include "core/signal.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Stage {

/// Raised once the fight itself is cleared: whatever it has left behind goes now.
inline Signal<> fightEnded;

/// Destroys the node when the fight ends, wherever it hangs. What the figures of a fight that has
/// just ended still leave behind goes at once. Gives the node back.
Handle<Node> EndWithFight(Handle<Node> node);

// ---- For whoever shows a fight

/// What is made from here on belongs to the new fight, even if another has ended in this frame.
void BeginFight();
/// Drops the actions that wait, destroys what is tied to the fight, then raises `fightEnded`.
void EndFight();

}  // namespace Orvessa::Keepwright::Stage
