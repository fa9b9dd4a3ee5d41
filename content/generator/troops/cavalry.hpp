// The horse, whose bones follow those of its rider in one skeleton.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// Adds the horse's bones and body.
void AddHorse(Figure& rider);

/// A motion of the rider, played in the saddle. The horse walks, gallops, rears or falls to suit
/// the clip's name.
Clip Ride(const std::string& name, const Motion& motion);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
