#include "heroes/figure/hero_layers.hpp"

#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/gait/low_carry.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "heroes/gait/weapon_spring.hpp"
#include "heroes/plus/plus_weapon.hpp"

namespace Orvessa::Keepwright {

HeroLayers::HeroLayers() = default;
HeroLayers::~HeroLayers() = default;

void HeroLayers::Build([[maybe_unused]] HeroRig& rig) {
    // Dressed first: the others measure what it shows.

    // Gait
    locomotion = std::make_unique<Locomotion>(rig);
    weaponHold = std::make_unique<WeaponHold>(rig);
    weaponSpring = std::make_unique<WeaponSpring>(rig);
    lowCarry = std::make_unique<LowCarry>(rig);
    plus = std::make_unique<PlusWeapon>(rig);

    // Attacks

    // The blade

    // Skills
}

}  // namespace Orvessa::Keepwright
