#include "heroes/figure/hero_layers.hpp"

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

HeroLayers::HeroLayers() = default;
HeroLayers::~HeroLayers() = default;

void HeroLayers::Build([[maybe_unused]] HeroRig& rig) {
    // Dressed first: the others measure what it shows.

    // Gait

    // Attacks

    // The blade

    // Skills
}

}  // namespace Orvessa::Keepwright
