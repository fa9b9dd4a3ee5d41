// The layers of one 3D hero. Include the header of the one that you use.
#pragma once

#include <memory>

namespace Orvessa::Keepwright {

class HeroRig;

// attack/

// blade/
class FootIk;
class SliceLayer;
class LegacyFx;
class BladeLayer;

// gait/, plus/
class Locomotion;
class WeaponHold;
class WeaponSpring;
class LowCarry;
class PlusWeapon;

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
    std::unique_ptr<Locomotion> locomotion;
    std::unique_ptr<WeaponHold> weaponHold;
    std::unique_ptr<WeaponSpring> weaponSpring;
    std::unique_ptr<LowCarry> lowCarry;
    std::unique_ptr<PlusWeapon> plus;

    // ---- Its attacks and skills

    // ---- What follows its blade
    std::unique_ptr<FootIk> footIk;
    std::unique_ptr<SliceLayer> slice;
    std::unique_ptr<LegacyFx> legacyFx;
    std::unique_ptr<BladeLayer> blade;

    // ---- The modular hero's own skills
};

}  // namespace Orvessa::Keepwright
