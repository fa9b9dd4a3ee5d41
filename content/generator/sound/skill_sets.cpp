// The sounds of the sects' skills, a sect to a paragraph. Notes are written {hertz, seconds,
// glide}.
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/sets.hpp"

namespace Orvessa::Keepwright::Content::Sound {

// Builds the clips for skills as layered recipes, one row to a name. Four recipes that recur are
// made first, and the rows then mix them with plain gestures. AllClips in sound.cpp turns a row
// into as many files as its last number says, or into one without it: sl_staff_hit with 3 becomes
// ZARN_SFX2/sl_staff_hit_01 to _03, Pitched by 1, 0.93 and 1.06. The sets here get the courtyard's
// room, since they don't come from InterfaceSets. The number may not pass 6, the length of the
// table of pitches, or the lookup there throws.
std::vector<SoundSet> SkillSets() {
    // The note lasts 0.22 seconds, a little less than the 0.26 given to Repeated. Two rows share
    // it: nd_toad_croak takes it as it is, and nd_toad_summon puts it 0.2 seconds after the venom.
    // A change here is heard in both.
    const Recipe croak = Play(Throat, {70, 0.22f, 1.3f}).Repeated(2, 0.26f);
    // Gain belongs to the body's part alone, so the wood keeps its full strength. Rows of two
    // sects use it, and those that begin with cb mostly raise it by Pitched(1.2f) to sound apart
    // from the sl rows. For cb_staff_hit the pitch of the variant comes on top of that 1.2, since
    // AllClips calls Pitched on the finished recipe.
    const Recipe staffBlow = WoodHit(0.9f) + BodyHit().Gain(0.6f);
    // The bell is kept to 0.15, so it colours the swing and doesn't ring over it. Rows repeat the
    // whole, bell included: ty_blade_ring has it 6 times with 0.1, though the bell's note is 0.5
    // seconds long. A louder bell here would therefore pile up most in the repeated rows.
    const Recipe singingBlade = BladeSwing(0.8f) + Play(Bell, {1760, 0.5f}).Gain(0.15f);
    // The two flutes start 40 hertz apart and have different glides, 0.7 and 0.62, so they don't
    // move in step. The rows that use it keep it far below their main sound, with gains of 0.12,
    // 0.2 and 0.3. In nd_curse, Pitched(0.5f) also halves its pitch, to 310 and 330 hertz at the
    // start.
    const Recipe wail = Play(Flute, {620, 0.8f, 0.7f}) + Play(Flute, {660, 0.8f, 0.62f});
    // Brackets decide what a call acts on. In sl_thattinh they hold the swing and the delayed
    // staff blow together, so the 7 rounds have both; without them Repeated would take the blow
    // alone. In cb_acau there are none, and one swing is followed by a blow that is repeated.
    // Names have to differ from one another and from those of the other sets, because the file's
    // name is made of nothing but the name and the variant's number.
    return {
        {"sl_temple", TempleBell(), 2},
        {"sl_bell_boong", Play(Gong, {262, 1.3f}), 2},
        {"sl_alahan_on", TempleBell() + Play(Drone, {98, 1.2f}).Gain(0.5f)},
        {"sl_lion_roar", Roar(1.1f) + Release().Gain(0.5f)},
        {"sl_hanglong", Roar(1.4f) + Slam().After(0.1f)},
        {"sl_makha", Explosion() + TempleBell().Gain(0.5f)},
        {"sl_phuma_smash", Slam(0.9f) + MetalHit(2).Gain(0.4f), 2},
        {"sl_staff_hit", staffBlow, 3},
        {"sl_thattinh", (Swing(0.7f) + staffBlow.After(0.06f)).Repeated(7, 0.1f)},
        {"sl_thientruc", BladeSwing(1.8f) + Play(Gong, {294, 1.2f}).After(0.15f).Gain(0.5f)},
        {"sl_tuybattien", Swing(1.2f).Repeated(4, 0.16f) + Play(Bubbles, {420, 0.3f}).Gain(0.3f)},

        {"tv_hammer_hit", MetalHit(1.8f).Gain(0.6f) + BodyHit(1.4f), 2},
        {"tv_hammer_slam", Slam(1.3f) + MetalHit(2.4f).Gain(0.5f)},
        {"tv_bell_armor", Play(Gong, {147, 1.8f}) + MetalHit().Gain(0.4f)},
        {"tv_dragon_charge", Gale(0.8f) + Roar().Gain(0.7f)},
        {"tv_phantom", Release().Pitched(1.2f) + singingBlade.Gain(0.7f), 2},

        {"nm_palm_release", Release().Pitched(1.4f) + Water(0.25f).Gain(0.5f), 2},
        {"nm_palm_contact", BodyHit(0.8f) + IceBreak(0.7f).Gain(0.4f), 2},
        {"nm96_launch", Gale(0.4f) + Play(Tinkle, {3400, 0.35f}).Gain(0.3f)},
        {"nm96_contact", IceBreak() + Water(0.3f).Gain(0.5f), 2},
        {"nm99_grow", Play(Tinkle, {1300, 0.55f, 2.6f}) + Play(Crackle, {1500, 0.55f, 2})},
        {"nm99_break", IceBreak(1.6f) + BodyHit(1.5f).Gain(0.6f)},
        {"nm103_rush", Gale(0.55f) + Water(0.5f)},
        {"nm103_impact", IceBreak(1.3f) + Slam(0.8f)},
        {"nm_heal", Blessing()},
        {"nm_holy_heal", Blessing() + TempleBell().Gain(0.6f)},
        {"nm_lotus_on", Blessing().Pitched(0.75f) + Water(0.5f).Gain(0.25f)},
        {"nm_jade_spring", Water(0.9f) + Blessing().Gain(0.4f)},
        {"nm_sword_phantom", singingBlade.Repeated(4, 0.09f)},

        {"dm_flick", Dart(), 3},
        {"dm_contact", BodyHit(0.55f) + MetalHit(0.4f).Gain(0.25f), 3},
        {"dm_poison", Venom(0.4f), 2},
        {"dm_whistle", Play(Whistle, {2400, 0.35f, 0.6f}) + Dart().Gain(0.6f), 2},
        {"dm_sleeve_arrow", Tap().Pitched(1.6f) + Dart().After(0.02f), 2},
        {"dm_needle_rain", Dart().Repeated(10, 0.055f)},
        {"dm_blade_spin", BladeSwing(0.55f).Repeated(5, 0.075f), 2},
        {"dm_net_cast", Swing(1.8f) + Cloth().Repeated(2, 0.14f) + Chain().Gain(0.3f)},
        {"dm_soul_nail", Dart() + MetalHit(1.2f).After(0.1f) + wail.Gain(0.12f)},
        {"dm_trap_arm", Play(Clang, {1500, 0.05f}).Repeated(4, 0.045f), 2},
        {"dm_trap_chain", Chain(), 2},
        {"dm_trap_spikes", (MetalHit(0.7f) + StoneHit()).Repeated(3, 0.05f)},

        {"nd_poison_palm", Release() + Venom(0.35f).Gain(0.6f), 2},
        {"nd_poison_hiss", Hiss(0.8f) + Venom(0.7f).Gain(0.5f)},
        {"nd_toxic_erupt", Explosion(0.8f) + Venom(0.8f)},
        {"nd_saber_wave", BladeSwing(1.3f) + Venom(0.3f).Gain(0.3f), 2},
        {"nd_curse", Play(Gong, {92, 1.6f}) + wail.Pitched(0.5f).Gain(0.3f)},
        {"nd_ghost_wind", Gale(0.9f) + wail.Gain(0.2f)},
        {"nd_toad_summon", Venom(0.4f) + croak.After(0.2f)},
        {"nd_toad_croak", croak, 2},
        {"nd_toad_leap", Swing(1.6f) + Play(Whistle, {150, 0.25f, 2.6f}).Gain(0.4f)},
        {"nd_toad_land", Slam(0.9f) + Venom(0.3f).Gain(0.5f)},

        {"ty_sword_fly", singingBlade, 2},
        {"ty_saber_slash", BladeSwing(1.2f), 2},
        {"ty_blade_ring", singingBlade.Repeated(6, 0.1f)},
        {"ty_ice_slash", BladeSwing() + IceBreak(0.8f).After(0.07f).Gain(0.6f), 2},
        {"ty_ice_shatter", IceBreak(), 2},
        {"ty_ice_erupt", IceBreak(1.5f) + Slam(0.7f).Gain(0.6f), 2},
        {"ty_boulder_fall", Slam() + IceBreak(1.8f).Gain(0.5f), 2},
        {"ty_wave_crash", Water(1) + Play(Rumble, {220, 0.9f}).Gain(0.7f)},
        {"ty_snow_vanish", Hiss(0.5f).Gain(0.6f) + Play(Tinkle, {4200, 0.5f, 0.5f}).Gain(0.5f)},
        {"ty_fairy_on", Blessing().Pitched(1.5f)},

        {"cb_staff_hit", staffBlow.Pitched(1.2f), 3},
        {"cb_staff_barrage", staffBlow.Pitched(1.2f).Repeated(6, 0.085f)},
        {"cb_acau", Swing(1.3f) + staffBlow.After(0.12f).Repeated(2, 0.13f)},
        {"cb_duyenmon", Release() + Fire(0.4f).Gain(0.6f), 2},
        {"cb_palm_release", Release() + Fire(0.3f).Gain(0.6f), 2},
        {"cb_dragon_fly", Fire(1) + Gale(0.9f).Gain(0.7f)},
        {"cb_dragon_roar", Roar(1.25f), 2},
        {"cb_fire_explode", Explosion(0.8f) + Fire(0.4f).Gain(0.5f), 3},
        {"cb_burn_loop", Fire(1.2f).Repeated(2, 0.45f)},

        {"tn_lava_crack",
         Slam(1.1f) + Fire(0.8f).Gain(0.7f) + Venom(0.6f).Pitched(0.5f).Gain(0.4f)},
        {"tn_lava_loop", Fire(1.6f) + Venom(1.4f).Pitched(0.45f).Gain(0.5f)},
        {"tn_meteor_warn", Gather(0.6f).Pitched(0.7f) + Fire(0.5f).Gain(0.4f)},
        {"tn_meteor_fall", Play(Whistle, {1300, 0.5f, 0.3f}).Gain(0.35f) + Gale(0.55f)},
        {"tn_meteor_impact", Explosion(1.3f) + Slam(1.2f).Gain(0.7f), 2},
        {"tn_bell_summon", Gather(0.45f).Pitched(0.6f) + Play(Drone, {110, 0.8f}).Gain(0.5f)},
        {"tn_bell_strike", Play(Gong, {82, 2.4f}) + Slam(1.1f).Gain(0.6f)},
        {"tn_bell_wave", Play(Gong, {165, 1.2f}) + Gale(0.4f).Gain(0.4f), 2},

        {"vd_sword_fall", singingBlade + Dart().Gain(0.5f), 3},
        {"vd_sword_hit", MetalHit(0.7f) + BodyHit(0.8f), 3},
        {"vd_sword_impact", MetalHit(1.3f) + Slam(0.7f), 2},
        {"vd_taiji_on", Play(Gong, {220, 1.8f}) + Gale(0.9f).Gain(0.4f)},

        {"cl_charge", Gather(0.55f) + Play(Crackle, {3200, 0.55f}).Gain(0.6f)},
        {"cl_wind_blade", BladeSwing() + Gale(0.3f), 2},
        {"cl_thunder", Thunder(0.7f), 2},
        {"cl_thunder_ground", Thunder(0.8f) + Slam(0.8f).Gain(0.7f), 2},
        {"cl_ninth_thunder", Thunder(1.4f).Repeated(3, 0.17f)},

        {"dt_finger", Release().Pitched(2) + Dart().Gain(0.6f), 2},
        {"dt_wind_step", Gale(0.4f) + Cloth().Gain(0.5f)},
        {"dt_lb_start", Gale(0.5f) + Blessing().Gain(0.4f)},
        {"dt_lb_dodge", Swing(0.8f) + Cloth().Gain(0.6f), 2},
        {"dt_lm_summon", Gather(0.6f) + singingBlade.Repeated(6, 0.09f).Gain(0.5f)},
        {"dt_lm_boom", Explosion(1.2f) + MetalHit(1.5f).Gain(0.4f)},
        {"dt_nd_charge", Gather(0.45f).Pitched(1.5f)},
        {"dt_nd_fire", Release().Pitched(1.5f) + Play(Whistle, {1800, 0.3f, 0.4f}).Gain(0.3f)},
        {"dt_nd_hit", Explosion(0.7f) + BodyHit()},

        {"mg_fire_burst", Explosion(0.9f) + Fire(0.6f).Gain(0.6f)},
        {"mg_fire_rain", Swing(1.1f) + Fire(0.35f).After(0.08f), 3},
        {"mg_fire_spread", Fire(1.1f)},
        {"mg_holyfire_burst", Fire(0.5f) + Release() + Play(Bell, {587, 0.7f}).Gain(0.3f), 2},
        {"mg_hammer_slam", Slam(1.2f) + Fire(0.5f).Gain(0.5f)},
        {"mg_ground_split", Slam(1.4f) + Play(Crackle, {700, 0.8f}).Gain(0.7f)},
        {"mg_chain_throw", Swing(1.4f) + Chain().Gain(0.7f)},
        {"mg_token_throw", Swing(0.7f).Repeated(3, 0.08f) + MetalHit(0.7f).Gain(0.25f)},
        {"mg_token_summon", Gather(0.6f) + Play(Gong, {330, 1.2f}).After(0.35f).Gain(0.7f)},
        {"mg_snake_hiss", Hiss(0.55f)},
        {"mg_snake_bite", Hiss(0.16f) + BodyHit(0.7f).After(0.09f)},
        {"mg_dragon_bite", Roar(0.7f) + WoodHit(1.6f).After(0.2f)},
        {"mg_ult_boom", Explosion(1.7f) + Fire(1.2f).Gain(0.6f)},
    };
}

}  // namespace Orvessa::Keepwright::Content::Sound
