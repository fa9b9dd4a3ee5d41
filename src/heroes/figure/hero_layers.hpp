// The layers of one 3D hero. Include the header of the one that you use.
#pragma once

#include <memory>

namespace Orvessa::Keepwright {

class HeroRig;

// attack/

// blade/

// gait/, plus/

// look/

// crescent/, room_effects/

/// Every figure has them all; one that does not apply to it does nothing. They are built in the
/// order of `Build`, and run in that of `hero_frame.cpp`.
struct HeroLayers {
    HeroLayers();
    ~HeroLayers();

    void Build(HeroRig& rig);

    // ---- What it wears

    // ---- How it walks and holds its weapon

    // ---- Its attacks and skills

    // ---- What follows its blade

    // ---- The modular hero's own skills
};

}  // namespace Orvessa::Keepwright
