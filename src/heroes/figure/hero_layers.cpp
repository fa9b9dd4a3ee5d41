#include "heroes/figure/hero_layers.hpp"

#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/legacy/legacy_fx.hpp"
#include "heroes/blade/sect/blade_layer.hpp"
#include "heroes/blade/slice/slice_layer.hpp"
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
    footIk = std::make_unique<FootIk>(rig);
    slice = std::make_unique<SliceLayer>(rig);
    legacyFx = std::make_unique<LegacyFx>(rig);
    blade = std::make_unique<BladeLayer>(rig);

    // Skills
}

}  // namespace Orvessa::Keepwright
