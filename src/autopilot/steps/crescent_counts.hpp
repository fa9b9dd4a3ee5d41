// How the charged crescent has fared, from the press of its button to the wave.
#pragma once

namespace Orvessa::Keepwright {

/// What the HUD, the simulation and the hero's figure have counted.
struct CrescentCounts {
    // ---- The HUD
    int aimsCancelled = 0;
    int sent = 0;
    int accepted = 0;  ///< by the server
    int refused = 0;
    int merged = 0;      ///< presses that joined a cast on its way
    int hitLists = 0;    ///< shown,
    int hitTargets = 0;  ///< and those on them

    // ---- The simulation
    int simulated = 0;
    int hits = 0;  ///< of all skills

    // ---- The figure
    int committed = 0;
    int released = 0;
    int impacts = 0;
    int cancelled = 0;
    int restarted = 0;
    int ignored = 0;  ///< presses for which it saw no reason to swing anew

    static CrescentCounts Now(int slot);
    CrescentCounts Since(const CrescentCounts& before) const;
};

}  // namespace Orvessa::Keepwright
