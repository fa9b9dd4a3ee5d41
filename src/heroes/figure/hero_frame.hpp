// The layers of one 3D hero, and the one order in which they run. Include the header of the layer
// that you use.
#pragma once

#include <memory>

namespace Orvessa::Keepwright {

class HeroRig;

// attack/
class AttackRequests;
class ActionClock;
class AttackChain;
class SectStopFirst;
class SectContact;
class SkillRelease;
class FixedSkills;
class ComboPhrases;
class ComboLead;
class MxAttack;
class MxContact;
class Flinch;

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

// room_effects/
class RoomEffects;
class DharmaOverlay;
class WowLayer;

// look/
class HeroLook;

// crescent/
class ChargedCrescent;
class HealSeal;

/// Every figure has them all; one that does not apply to it does nothing. They are built in the
/// order of `Build`, and run in that of `RunHeroFrame`.
struct HeroLayers {
    HeroLayers();
    ~HeroLayers();

    void Build(HeroRig& rig);

    // ---- What it wears
    std::unique_ptr<HeroLook> look;

    // ---- How it walks and holds its weapon
    std::unique_ptr<Locomotion> locomotion;
    std::unique_ptr<WeaponHold> weaponHold;
    std::unique_ptr<WeaponSpring> weaponSpring;
    std::unique_ptr<LowCarry> lowCarry;
    std::unique_ptr<PlusWeapon> plus;

    // ---- Its attacks and skills
    std::unique_ptr<AttackRequests> requests;
    std::unique_ptr<ActionClock> actionClock;
    std::unique_ptr<AttackChain> chain;
    std::unique_ptr<SectStopFirst> stopFirst;
    std::unique_ptr<SectContact> sectContact;
    std::unique_ptr<SkillRelease> skills;
    std::unique_ptr<FixedSkills> fixedSkills;
    std::unique_ptr<ComboPhrases> combo;
    std::unique_ptr<ComboLead> comboLead;
    std::unique_ptr<MxAttack> mx;
    std::unique_ptr<MxContact> mxContact;
    std::unique_ptr<Flinch> flinch;

    // ---- The light of its skills
    std::unique_ptr<RoomEffects> roomEffects;
    std::unique_ptr<DharmaOverlay> dharma;
    std::unique_ptr<WowLayer> wow;

    // ---- What follows its blade
    std::unique_ptr<FootIk> footIk;
    std::unique_ptr<SliceLayer> slice;
    std::unique_ptr<LegacyFx> legacyFx;
    std::unique_ptr<BladeLayer> blade;

    // ---- The modular hero's own skills
    std::unique_ptr<ChargedCrescent> crescent;
    std::unique_ptr<HealSeal> heal;
};

/// Once a frame, after its unit has moved, and only while it is alive.
void RunHeroFrame(HeroRig& rig);

}  // namespace Orvessa::Keepwright
