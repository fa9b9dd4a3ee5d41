#pragma once

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// One blow from near by.
struct LabBlow {
    Handle<ZARN_VfxHost> attacker{};
    Handle<ZARN_VfxHost> defender{};
    bool source = false;         ///< in the older form, which has no effect for it
    std::string_view profile{};  ///< of the ward that turns it back, if there is one
};

/// Starts it; it lands a moment later.
void Attack(Lab& lab, const LabBlow& blow);

}  // namespace Orvessa::Keepwright
