/*
 * Creates the whole set of layers for one hero, each holding on to the same rig, through which the
 * frame reaches them. `Build` must run before the first frame, because the frame uses the pointers
 * without testing them.
 */
#include "heroes/figure/hero_layers.hpp"

#include "heroes/attack/action_clock.hpp"
#include "heroes/attack/attack_requests.hpp"
#include "heroes/attack/combo/combo_lead.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/attack/modular/mx_attack.hpp"
#include "heroes/attack/modular/mx_contact.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/sect/sect_contact.hpp"
#include "heroes/attack/sect/sect_stop_first.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/legacy/legacy_fx.hpp"
#include "heroes/blade/sect/blade_layer.hpp"
#include "heroes/blade/slice/slice_layer.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/gait/low_carry.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "heroes/gait/weapon_spring.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "heroes/room_effects/wow/wow_layer.hpp"

namespace Orvessa::Keepwright {

HeroLayers::HeroLayers() = default;
// Destroys the layers in the reverse of their declaration in the class, not of the order in
// `Build`. It needs their full types, hence the includes above.
HeroLayers::~HeroLayers() = default;

// Order matters to any constructor that looks at another layer through the rig: those further down
// are still null. A second call would replace the layers one by one.
void HeroLayers::Build(HeroRig& rig) {
    // Dressed first: the others measure what it shows.
    look = std::make_unique<HeroLook>(rig);

    // Gait
    locomotion = std::make_unique<Locomotion>(rig);
    weaponHold = std::make_unique<WeaponHold>(rig);
    weaponSpring = std::make_unique<WeaponSpring>(rig);
    lowCarry = std::make_unique<LowCarry>(rig);
    plus = std::make_unique<PlusWeapon>(rig);

    // Attacks
    requests = std::make_unique<AttackRequests>(rig);
    actionClock = std::make_unique<ActionClock>(rig);
    chain = std::make_unique<AttackChain>(rig);
    stopFirst = std::make_unique<SectStopFirst>(rig);
    sectContact = std::make_unique<SectContact>(rig);
    skills = std::make_unique<SkillRelease>(rig);
    fixedSkills = std::make_unique<FixedSkills>(rig);
    combo = std::make_unique<ComboPhrases>(rig);
    comboLead = std::make_unique<ComboLead>(rig);
    mx = std::make_unique<MxAttack>(rig);
    // The frame reads its spark count while it measures the slice layer, so it has to exist
    // whenever `MX_DOWN` is on.
    mxContact = std::make_unique<MxContact>(rig);
    flinch = std::make_unique<Flinch>(rig);

    // Light
    roomEffects = std::make_unique<RoomEffects>(rig);
    dharma = std::make_unique<DharmaOverlay>(rig);
    wow = std::make_unique<WowLayer>(rig);

    // The blade
    footIk = std::make_unique<FootIk>(rig);
    // Built for every hero, though the frame ticks it only when the graph has a core sequence. A
    // pointer that is set therefore does not tell whether its layer applies.
    slice = std::make_unique<SliceLayer>(rig);
    legacyFx = std::make_unique<LegacyFx>(rig);
    blade = std::make_unique<BladeLayer>(rig);

    // Skills
    crescent = std::make_unique<ChargedCrescent>(rig);
    heal = std::make_unique<HealSeal>(rig);
}

}  // namespace Orvessa::Keepwright
