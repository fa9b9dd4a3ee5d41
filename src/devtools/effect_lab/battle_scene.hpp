#pragma once

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// A filmed scene that looks like a battle, without a simulation.
struct LabBattle {
    std::string_view tag;  ///< names the recording
    bool withVfx = true;
    float seconds = 0;  ///< of game time
    Int2 size{0};       ///< of the pictures
};

Steps Battle(Lab& lab, LabBattle scene);

}  // namespace Orvessa::Keepwright
