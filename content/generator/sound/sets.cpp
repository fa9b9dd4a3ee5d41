/*
 * Builds the tables that give the game's short sounds their names, each paired with a Recipe and,
 * where one is given, a loudness. A recipe starts from an instrument through Play or Tune, or from
 * a gesture such as BodyHit, is shaped by chained calls such as Gain, Pitched, After and Repeated,
 * and is layered with +. BattleSets, InterfaceSets and SkillSets return SoundSet entries, while
 * SingleClips returns clips under their full paths. Each function builds its list afresh and
 * returns it by value, keeping nothing between calls, so they can be called in any order. Recipes
 * used more than once are named as constants at the head of the function that needs them.
 */
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/tables.hpp"

namespace Orvessa::Keepwright::Content::Sound {

// Notes are written {hertz, seconds, glide}.

// ---- Weapons, materials, elements and voices

std::vector<SoundSet> BattleSets() {
    // The rattle of a shaft after it strikes. The blocks start 0.028 s apart but last 0.03 s, so
    // each runs slightly into the next and the six blur into one tremor: the last starts at 5 x
    // 0.028 = 0.14 s and ends at 0.17 s. Gain comes last in the chain, so it lowers the whole run.
    // Only arrow_wood and arrow_ground add it, and both add it after their own shaping, so the
    // Pitched(1.4f) in arrow_ground raises the footfall and leaves the rattle alone.
    const Recipe shaftQuiver = Play(WoodBlock, {310, 0.03f}).Repeated(6, 0.028f).Gain(0.25f);
    // Fields go by position: name, recipe, a whole number, loudness. An entry that sets a loudness
    // must therefore write the number too, even when it is 1, and one that stops early leaves the
    // rest to SoundSet. A chained call binds tighter than +, so a closing Gain touches only the
    // last layer. The order of chained repeats matters as well: in kb_gallop the inner one puts
    // knocks at 0, 0.08 and 0.16 s, and the outer one starts that group again at 0.36 and 0.72 s,
    // which leaves the pause between strides.
    return {
        {"bow_draw", Play(Crackle, {700, 0.3f, 1.8f}) + Play(Throat, {55, 0.34f, 1.7f}).Gain(0.4f),
         2, Loud::kMotion},
        // An archer is heard twice, as its figure and the mixer both play the shot, and a dozen may
        // shoot at once.
        {"bow_release", Bowstring(), 6, Loud::kFaint - 1},
        {"arrow_flight", Play(Whoosh, {3000, 0.4f, 0.55f}), 2, Loud::kMotion},
        {"arrow_whiz", Dart() + Swing(0.8f), 2, Loud::kMotion},
        {"arrow_wood", WoodHit(0.7f) + shaftQuiver, 3, Loud::kArrow},
        {"arrow_stone", StoneHit(0.7f), 3, Loud::kArrow},
        {"arrow_body", BodyHit(0.75f), 3, Loud::kArrow},
        {"arrow_armor", MetalHit(0.6f) + BodyHit(0.7f).Gain(0.4f), 2, Loud::kArrow},
        {"arrow_ground", Footfall().Pitched(1.4f) + shaftQuiver, 2, Loud::kMotion},

        {"mat_flesh_hit", BodyHit(), 3, Loud::kBlow},
        {"mat_wood_crack", WoodHit(1.3f), 3, Loud::kBlow},
        {"mat_stone_hit", StoneHit(1.2f), 3, Loud::kBlow},
        {"mat_metal_clang", MetalHit(), 3, Loud::kBlow},

        {"sg_gate_hit", WoodHit(2.6f) + Slam().Gain(0.6f), 2},
        {"sg_catapult_launch",
         Play(Crackle, {420, 0.18f, 1.6f}).Gain(0.5f) + Swing(2.4f).After(0.06f) +
             WoodHit(2.2f).After(0.24f),
         2, Loud::kDirect},
        {"sg_boulder_fly", Play(Whoosh, {520, 0.9f, 0.6f})},
        {"sg_boulder_impact", Slam(1.7f) + StoneHit(2).Repeated(3, 0.11f).Gain(0.5f), 2,
         Loud::kDirect},
        {"sg_ballista", Bowstring().Pitched(0.5f) + WoodHit(1.6f).Gain(0.7f) + Dart().Gain(0.4f),
         2},

        {"dt_swing", BladeSwing(2), 1, Loud::kMotion},
        {"tk_slash", BladeSwing(0.6f).Repeated(2, 0.09f), 1, Loud::kMotion},
        {"tb_thrust", Swing(0.8f) + Dart().Gain(0.5f), 1, Loud::kMotion},
        {"ts_cast", Release().Gain(0.6f) + Fire(0.3f)},
        {"pt_smash", Slam(1.1f) + StoneHit(1.6f).Gain(0.6f)},
        {"kh_bash", WoodHit(1.6f) + MetalHit(1.4f).Gain(0.4f)},
        {"ys_heal",
         Tune(Zither, "D5 G5 B5", {.beatSeconds = 0.06f, .ringSeconds = 0.7f}) +
             Play(Crackle, {3600, 0.35f}).Gain(0.3f),
         1, Loud::kVoice},
        {"nt_crossbow", Bowstring().Pitched(0.8f) + WoodHit(0.6f).Gain(0.5f), 1, Loud::kMotion},
        {"kb_neigh", Play(Throat, {620, 0.09f, 0.8f}).Repeated(6, 0.075f), 1, Loud::kVoice},
        {"kb_gallop", Play(Knock, {210, 0.05f}).Repeated(3, 0.08f).Repeated(3, 0.36f), 1,
         Loud::kMotion},
        {"xx_ram_hit", WoodHit(2.8f) + Slam(1.2f).Gain(0.7f), 1, Loud::kDirect},
        {"house_collapse",
         WoodHit(2.2f).Repeated(4, 0.13f) + Slam(1.6f).After(0.3f) + Play(Crackle, {900, 1.4f}), 6,
         Loud::kDirect - 3},
        {"bld_destroy_stone",
         StoneHit(2).Repeated(3, 0.16f) + Play(Rumble, {140, 1.3f}) + Play(Crackle, {1400, 1.1f}),
         6, Loud::kDirect - 3},

        // They come with a blow or a skill.
        {"elem_kim", MetalHit(0.55f), 1, Loud::kPart},
        {"elem_moc", WoodHit(0.7f) + Cloth().Gain(0.5f), 1, Loud::kPart},
        {"elem_thuy", Water(0.3f), 1, Loud::kPart},
        {"elem_hoa", Fire(0.35f), 1, Loud::kPart},
        {"elem_tho", StoneHit(1.8f), 1, Loud::kDirect},
        {"kim_reflect", Play(Bell, {1568, 0.5f}) + MetalHit(0.6f).Gain(0.6f), 2},

        {"sl_cloth", Cloth(), 2, Loud::kMotion},
        {"sl_edge", BladeSwing(0.7f), 2, Loud::kMotion},
        {"sl_foot", Footfall(), 3, Loud::kMotion},
        {"sl_swing_light", BladeSwing(), 3, Loud::kMotion},
        {"sl_swing_heavy", BladeSwing(1.7f), 3, Loud::kMotion},
        {"sl_impact_body", BodyHit(1.4f), 4, Loud::kDirect},
        // Heard at every blow, whatever the blade strikes.
        {"sl_impact_wood", WoodHit(1.5f) + BodyHit(1.4f).Gain(0.5f), 6},
        {"sk24_charge", Gather(0.7f)},
        {"sk24_commit", BladeSwing(2) + Footfall()},
        {"sk24_release", Release() + BladeSwing(1.4f)},
        {"sk24_impact_body", BodyHit(1.8f) + Release().Gain(0.5f), 2},
        {"sk24_impact_wood", WoodHit(2) + Release().Gain(0.5f), 2},

        {"hero_death", Play(Throat, {140, 0.7f, 0.55f}) + BodyHit().Gain(0.5f), 1, Loud::kDirect},
        {"hero_hurt", Play(Throat, {165, 0.2f, 0.72f}) + BodyHit().Gain(0.3f), 6, Loud::kVoice},
        {"wl_deer_alert",
         Play(Throat, {480, 0.22f, 1.5f}) + Play(Whistle, {900, 0.2f, 0.7f}).Gain(0.4f), 1,
         Loud::kVoice},
        {"wl_rabbit_run", Footfall().Repeated(6, 0.09f), 1, Loud::kVoice},
        {"wl_wolf_howl",
         Play(Throat, {330, 1.5f, 1.35f}) + Play(Whistle, {420, 1.7f, 1.2f}).After(0.1f).Gain(0.6f),
         1, Loud::kVoice},
        {"wl_tiger_growl", Roar().Pitched(0.7f), 1, Loud::kVoice},
        {"wl_boar_grunt", Play(Throat, {62, 0.16f, 0.8f}).Repeated(3, 0.19f), 2, Loud::kVoice},
        {"wl_birds_flutter",
         Play(Whoosh, {1200, 0.07f}).Repeated(10, 0.062f) +
             Play(Whistle, {2700, 0.07f, 1.35f}).Repeated(3, 0.13f).Gain(0.3f),
         2, Loud::kVoice},
    };
}

// ---- Screens and the town. Sounds with a tune are in the key of the home music

std::vector<SoundSet> InterfaceSets() {
    // For quick runs of notes. The ring of 0.4 s is about seven beats of 0.055 s, so the notes of
    // a short tune sound over one another like a strummed chord instead of stopping one by one.
    // Shortening the ring below the beat would open gaps between them. Members of Manner that are
    // not named here keep their defaults. The constant is local to this function, which is why
    // ys_heal in BattleSets spells out its own timing.
    constexpr Manner kFlick = {.beatSeconds = 0.055f, .ringSeconds = 0.4f};
    // Twice the beat of kFlick and more than twice its ring, so the two notes of ui_notify are
    // heard as separate strokes, the second 0.11 s after the first, while the first still sounds
    // beneath it.
    constexpr Manner kChime = {.beatSeconds = 0.11f, .ringSeconds = 0.9f};
    // The tunes here use only D, E, G, A and B, the G major pentatonic, and a new one should keep
    // to those notes. ui_open and ui_close are the same two notes in opposite order over the same
    // cloth, so change them as a pair. The delays are fitted to the beat: the six notes of
    // eco_gift start 0.055 s apart, the last at 0.275 s, so a blessing at 0.25 s enters just
    // before the run ends. In mk_open the third note starts at 0.11 s and the coins follow at 0.16
    // s. A longer beat in kFlick needs longer delays in both.
    return {
        {"ui_tap", Tap(), 4, Loud::kTap},
        {"ui_click", Tap().Pitched(1.9f) + Play(Drum, {240, 0.045f}).Gain(0.4f), 3, Loud::kTap},
        {"ui_open", Tune(Zither, "D4 G4", kFlick) + Cloth().Gain(0.25f), 1, Loud::kTap},
        {"ui_close", Tune(Zither, "G4 D4", kFlick) + Cloth().Gain(0.25f), 1, Loud::kTap},
        {"ui_notify", Tune(Bell, "B5 E6", kChime), 1, Loud::kChime},
        {"ui_troop_deploy", MarchingDrum(), 6, Loud::kFaint},
        {"bld_upgrade_start", Hammering(), 1, Loud::kChime},
        {"mk_open", Tune(WoodBlock, "A5 A5 D6", kFlick).Gain(0.6f) + CoinsFalling().After(0.16f), 1,
         Loud::kChime},
        {"eco_gift", Tune(Zither, "G4 A4 B4 D5 E5 G5", kFlick) + Blessing().After(0.25f), 1,
         Loud::kChime},
    };
}

// ---- The sects' skills, a sect to a paragraph

std::vector<SoundSet> SkillSets() {
    // Two calls, the second starting 0.26 s after the first. As each lasts 0.22 s, a gap of 0.04 s
    // keeps them apart, and an interval under 0.22 s would run them together. nd_toad_croak plays
    // this as it is, and nd_toad_summon delays it by 0.2 s so that the venom is heard first, which
    // puts its calls at 0.2 and 0.46 s.
    const Recipe croak = Play(Throat, {70, 0.22f, 1.3f}).Repeated(2, 0.26f);
    // Five entries in two sects' paragraphs build on this blow, so a change here is heard in both.
    // It is const, and the calls made on it in the table give new recipes, so pitching it up for
    // cb_staff_hit does not alter it for the entries that follow. The gain covers the body layer
    // only, which keeps the wood in front.
    const Recipe staffBlow = WoodHit(0.9f) + BodyHit().Gain(0.6f);
    // A blade with a faint bell on top. The bell lasts 0.5 s, far longer than the 0.09 or 0.1 s
    // between repeats in nm_sword_phantom, ty_blade_ring and dt_lm_summon, so there the bells pile
    // up into a steady shimmer while the swings stay distinct. Raising its gain of 0.15 therefore
    // tells much more in those entries than in ty_sword_fly, which plays the blade once.
    const Recipe singingBlade = BladeSwing(0.8f) + Play(Bell, {1760, 0.5f}).Gain(0.15f);
    // Two flutes start only 40 Hz apart, close enough to grate against each other, and their
    // different glides keep that distance from staying fixed. Unlike the other shared recipes it
    // is never used at full level: its three users turn it down to between 0.12 and 0.3, so a new
    // entry should set a gain of its own. nd_curse also halves the pitch, which starts the pair at
    // 310 and 330 Hz.
    const Recipe wail = Play(Flute, {620, 0.8f, 0.7f}) + Play(Flute, {660, 0.8f, 0.62f});
    // Brackets decide what a repeat covers. In sl_thattinh they hold both the swing and the
    // delayed blow, so the pair comes seven times, with blows at 0.06, 0.16 and so on up to 0.66
    // s. In cb_acau there are none, so the swing is heard once and only the blow repeats, at 0.12
    // and 0.25 s. Levels such as Loud::kPart - 1 are offsets, so moving the named level carries
    // those entries along with it. Names starting with sl_ and dt_ are found in BattleSets too, so
    // look in both tables before adding one.
    return {
        {"sl_temple", TempleBell(), 2},
        {"sl_bell_boong", Play(Gong, {262, 1.3f}), 2},
        {"sl_alahan_on", TempleBell() + Play(Drone, {98, 1.2f}).Gain(0.5f)},
        {"sl_lion_roar", Roar(1.1f) + Release().Gain(0.5f), 1, Loud::kPart},
        {"sl_hanglong", Roar(1.4f) + Slam().After(0.1f)},
        {"sl_makha", Explosion() + TempleBell().Gain(0.5f), 1, Loud::kPart},
        {"sl_phuma_smash", Slam(0.9f) + MetalHit(2).Gain(0.4f), 2, Loud::kPart},
        {"sl_staff_hit", staffBlow, 3, Loud::kPart},
        {"sl_thattinh", (Swing(0.7f) + staffBlow.After(0.06f)).Repeated(7, 0.1f)},
        {"sl_thientruc", BladeSwing(1.8f) + Play(Gong, {294, 1.2f}).After(0.15f).Gain(0.5f), 1,
         Loud::kPart},
        {"sl_tuybattien", Swing(1.2f).Repeated(4, 0.16f) + Play(Bubbles, {420, 0.3f}).Gain(0.3f), 1,
         Loud::kPart},

        {"tv_hammer_hit", MetalHit(1.8f).Gain(0.6f) + BodyHit(1.4f), 2, Loud::kPart},
        {"tv_hammer_slam", Slam(1.3f) + MetalHit(2.4f).Gain(0.5f), 1, Loud::kSkill - 1},
        {"tv_bell_armor", Play(Gong, {147, 1.8f}) + MetalHit().Gain(0.4f)},
        {"tv_dragon_charge", Gale(0.8f) + Roar().Gain(0.7f), 1, Loud::kSkill - 1},
        {"tv_phantom", Release().Pitched(1.2f) + singingBlade.Gain(0.7f), 2},

        {"nm_palm_release", Release().Pitched(1.4f) + Water(0.25f).Gain(0.5f), 2, Loud::kPart},
        {"nm_palm_contact", BodyHit(0.8f) + IceBreak(0.7f).Gain(0.4f), 2, Loud::kPart},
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
        {"dm_trap_chain", Chain(), 2, Loud::kPart},
        {"dm_trap_spikes", (MetalHit(0.7f) + StoneHit()).Repeated(3, 0.05f)},

        {"nd_poison_palm", Release() + Venom(0.35f).Gain(0.6f), 2},
        {"nd_poison_hiss", Hiss(0.8f) + Venom(0.7f).Gain(0.5f)},
        {"nd_toxic_erupt", Explosion(0.8f) + Venom(0.8f), 1, Loud::kPart},
        {"nd_saber_wave", BladeSwing(1.3f) + Venom(0.3f).Gain(0.3f), 2},
        {"nd_curse", Play(Gong, {92, 1.6f}) + wail.Pitched(0.5f).Gain(0.3f)},
        {"nd_ghost_wind", Gale(0.9f) + wail.Gain(0.2f), 1, Loud::kPart},
        {"nd_toad_summon", Venom(0.4f) + croak.After(0.2f)},
        {"nd_toad_croak", croak, 2},
        {"nd_toad_leap", Swing(1.6f) + Play(Whistle, {150, 0.25f, 2.6f}).Gain(0.4f)},
        {"nd_toad_land", Slam(0.9f) + Venom(0.3f).Gain(0.5f), 1, Loud::kSkill - 2},

        {"ty_sword_fly", singingBlade, 2, Loud::kPart},
        {"ty_saber_slash", BladeSwing(1.2f), 2, Loud::kPart},
        {"ty_blade_ring", singingBlade.Repeated(6, 0.1f)},
        {"ty_ice_slash", BladeSwing() + IceBreak(0.8f).After(0.07f).Gain(0.6f), 2, Loud::kPart},
        {"ty_ice_shatter", IceBreak(1.6f) + BodyHit(0.8f).Gain(0.4f), 2, Loud::kPart},
        {"ty_ice_erupt", IceBreak(1.5f) + Slam(0.7f).Gain(0.6f), 2, Loud::kPart},
        {"ty_boulder_fall", Slam() + IceBreak(1.8f).Gain(0.5f), 2},
        {"ty_wave_crash", Water(1) + Play(Rumble, {220, 0.9f}).Gain(0.7f)},
        {"ty_snow_vanish",
         Play(Whoosh, {1800, 0.5f, 0.6f}) + Play(Tinkle, {2100, 0.5f}).Gain(0.4f)},
        {"ty_fairy_on", Blessing().Pitched(1.5f)},

        {"cb_staff_hit", staffBlow.Pitched(1.2f), 3},
        {"cb_staff_barrage", staffBlow.Pitched(1.2f).Repeated(6, 0.085f)},
        {"cb_acau", Swing(1.3f) + staffBlow.After(0.12f).Repeated(2, 0.13f), 1, Loud::kPart},
        {"cb_duyenmon", Release() + Fire(0.4f).Gain(0.6f), 2},
        {"cb_palm_release", Release() + Fire(0.3f).Gain(0.6f), 2, Loud::kPart},
        {"cb_dragon_fly", Fire(1) + Gale(0.9f).Gain(0.7f), 1, Loud::kPart - 1},
        {"cb_dragon_roar", Roar(1.25f), 2, Loud::kPart - 1},
        {"cb_fire_explode", Explosion(0.8f) + Fire(0.4f).Gain(0.5f), 3, Loud::kPart - 1},
        {"cb_burn_loop", Fire(1.2f).Repeated(2, 0.45f)},

        {"tn_lava_crack", Slam(1.1f) + Fire(0.8f).Gain(0.7f) + Venom(0.6f).Pitched(0.5f).Gain(0.4f),
         1, Loud::kPart},
        {"tn_lava_loop", Fire(1.6f) + Venom(1.4f).Pitched(0.45f).Gain(0.5f)},
        {"tn_meteor_warn", Gather(0.6f).Pitched(0.7f) + Fire(0.5f).Gain(0.4f), 1, Loud::kSkill - 1},
        {"tn_meteor_fall", Play(Whistle, {1300, 0.5f, 0.3f}).Gain(0.35f) + Gale(0.55f)},
        {"tn_meteor_impact", Explosion(1.3f) + Slam(1.2f).Gain(0.7f), 2, Loud::kPart},
        {"tn_bell_summon", Gather(0.45f).Pitched(0.6f) + Play(Drone, {110, 0.8f}).Gain(0.5f), 1,
         Loud::kPart - 2},
        {"tn_bell_strike", Play(Gong, {82, 2.4f}) + Slam(1.1f).Gain(0.6f), 1, Loud::kPart - 2},
        {"tn_bell_wave", Play(Gong, {165, 1.2f}) + Gale(0.4f).Gain(0.4f), 2, Loud::kPart - 2},

        {"vd_sword_fall", singingBlade + Dart().Gain(0.5f), 3, Loud::kPart},
        {"vd_sword_hit", MetalHit(0.7f) + BodyHit(0.8f), 3, Loud::kPart},
        {"vd_sword_impact", MetalHit(1.3f) + Slam(0.7f), 2, Loud::kPart},
        {"vd_taiji_on", Play(Gong, {220, 1.8f}) + Gale(0.9f).Gain(0.4f)},

        {"cl_charge", Gather(0.55f) + Play(Crackle, {3200, 0.55f}).Gain(0.6f), 1, Loud::kPart + 2},
        {"cl_wind_blade", BladeSwing() + Gale(0.3f), 2, Loud::kPart + 2},
        {"cl_thunder", Thunder(0.7f), 2},
        {"cl_thunder_ground", Thunder(0.8f) + Slam(0.8f).Gain(0.7f), 2, Loud::kPart},
        {"cl_ninth_thunder", Thunder(1.4f).Repeated(3, 0.17f), 1, Loud::kPart},

        {"dt_finger", Release().Pitched(2) + Dart().Gain(0.6f), 2},
        {"dt_wind_step", Gale(0.4f) + Cloth().Gain(0.5f)},
        {"dt_lb_start", Gale(0.5f) + Blessing().Gain(0.4f)},
        {"dt_lb_dodge", Swing(0.8f) + Cloth().Gain(0.6f), 2},
        {"dt_lm_summon", Gather(0.6f) + singingBlade.Repeated(6, 0.09f).Gain(0.5f)},
        {"dt_lm_boom", Explosion(1.2f) + MetalHit(1.5f).Gain(0.4f), 1, Loud::kPart - 1},
        {"dt_nd_charge", Gather(0.45f).Pitched(1.5f), 1, Loud::kPart},
        {"dt_nd_fire", Release().Pitched(1.5f) + Play(Whistle, {1800, 0.3f, 0.4f}).Gain(0.3f), 1,
         Loud::kPart},
        {"dt_nd_hit", Explosion(0.7f) + BodyHit(), 1, Loud::kPart - 1},

        {"mg_fire_burst", Explosion(0.9f) + Fire(0.6f).Gain(0.6f)},
        {"mg_fire_rain", Swing(1.1f) + Fire(0.35f).After(0.08f), 3, Loud::kSkill - 2},
        {"mg_fire_spread", Fire(1.1f), 1, Loud::kPart},
        {"mg_holyfire_burst", Fire(0.5f) + Release() + Play(Bell, {587, 0.7f}).Gain(0.3f), 2,
         Loud::kPart},
        {"mg_hammer_slam", Slam(1.2f) + Fire(0.5f).Gain(0.5f), 1, Loud::kPart - 2},
        {"mg_ground_split", Slam(1.4f) + Play(Crackle, {700, 0.8f}).Gain(0.7f), 1,
         Loud::kSkill - 2},
        {"mg_chain_throw", Swing(1.4f) + Chain().Gain(0.7f), 1, Loud::kSkill - 1},
        {"mg_token_throw", Swing(0.7f).Repeated(3, 0.08f) + MetalHit(0.7f).Gain(0.25f), 1,
         Loud::kPart},
        {"mg_token_summon", Gather(0.6f) + Play(Gong, {330, 1.2f}).After(0.35f).Gain(0.7f), 1,
         Loud::kPart},
        {"mg_snake_hiss", Play(Whoosh, {2700, 0.55f, 0.8f}) + Play(Throat, {90, 0.5f}).Gain(0.25f)},
        {"mg_snake_bite", Hiss(0.16f) + BodyHit(0.7f).After(0.09f), 1, Loud::kPart},
        {"mg_dragon_bite", Roar(0.7f) + WoodHit(1.6f).After(0.2f)},
        {"mg_ult_boom", Explosion(1.7f) + Fire(1.2f).Gain(0.6f), 1, Loud::kSkill - 2},
    };
}

// ---- Clips that stand outside the sets

std::vector<SingleClip> SingleClips() {
    // These entries have no whole number between recipe and loudness, unlike the sets, so variants
    // such as ui_gold_collect_01 to 03 are written out one by one with the number in the name. In
    // thunder_far_01 the second rumble starts at 0.7 s and lasts 1.8 s, so it dies away at 2.5 s,
    // inside the 2.6 s of the first. Several TEMP_PROC clips repeat the gesture of a set in
    // BattleSets: edge_whoosh matches sl_edge, and impact_low_body matches sl_impact_body. Nothing
    // ties the two together, so a change to one must be made by hand in the other.
    return {
        // The sound manager's own.
        {"Template/buttonClickSound", Tap(), Loud::kTap},
        {"Template/goldCollect", CoinsFalling(), Loud::kTap},
        {"Template/elixirCollect", GrainPouring(), Loud::kTap},
        {"Template/buildStart", Hammering(), Loud::kChime},
        {"Template/placeUnitSound", MarchingDrum(), Loud::kFaint},

        // Collecting, which ends on other notes each time.
        {"ZARN_SFX2/ui_gold_collect_01", CoinsFalling("D6 G6"), Loud::kTap},
        {"ZARN_SFX2/ui_gold_collect_02", CoinsFalling("B5 E6"), Loud::kTap},
        {"ZARN_SFX2/ui_gold_collect_03", CoinsFalling("G6 D6"), Loud::kTap},
        {"ZARN_SFX2/ui_food_collect_01", GrainPouring("G4 D5"), Loud::kTap},
        {"ZARN_SFX2/ui_food_collect_02", GrainPouring("E4 B4"), Loud::kTap},
        {"ZARN_SFX2/ui_food_collect_03", GrainPouring("D5 A4"), Loud::kTap},

        // Fire.
        {"ZARN_SFX3/steam_hiss_01", Hiss(1.4f) + Play(Bubbles, {900, 0.5f}).Gain(0.25f)},

        // Thunder.
        {"ZARN_SFX2/thunder_near_01", Thunder(2.4f), Loud::kSkill},
        {"ZARN_SFX2/thunder_far_01",
         Play(Rumble, {95, 2.6f, 0.6f}) + Play(Rumble, {130, 1.8f, 0.5f}).After(0.7f).Gain(0.6f)},

        // The town and its people.
        {"ZARN_SFX2/city_gong", TempleBell().Pitched(0.6f).Repeated(3, 0.45f)},
        {"ZARN_SFX2/city_anvil", MetalHit(0.8f) + Play(Knock, {700, 0.05f}).Gain(0.6f),
         Loud::kFaint},
        {"ZARN_SFX3/mat_wood_crack_01", WoodHit(1.6f).Gain(0.5f) + Play(Throat, {90, 0.4f, 1.5f})},
        {"ZARN_SFX3/troop_die_01", Play(Throat, {190, 0.4f, 0.6f}) + BodyHit(0.8f).Gain(0.5f),
         Loud::kVoice},
        {"ZARN_SFX3/troop_die_02", Play(Throat, {230, 0.32f, 0.55f}) + BodyHit(0.8f).Gain(0.5f),
         Loud::kVoice},

        // What the mixer plays for "@" and the name.
        {"ZARN_SFX/sfx_swing_light", Swing(), Loud::kMotion},
        {"ZARN_SFX/sfx_hit_light", WoodHit(0.9f), Loud::kBlow},
        {"ZARN_SFX/sfx_hit_chop", WoodHit(1.3f) + MetalHit().Gain(0.3f)},
        {"ZARN_SFX/sfx_whoosh_dao", BladeSwing(1.4f), Loud::kMotion},
        {"ZARN_SFX/sfx_bow", Bowstring(), Loud::kMotion},
        {"ZARN_SFX/sfx_arrow_hit", WoodHit(0.7f), Loud::kArrow},

        // The moves of a hero's skills.
        {"ZARN_SFX/sfx_cloth", Cloth()},
        {"ZARN_SFX/sfx_stomp", Footfall() + Slam(0.7f).Gain(0.7f)},
        {"ZARN_SFX/sfx_qi_charge", Gather(0.6f)},
        {"ZARN_SFX/sfx_ground_charge", Gather(0.6f).Pitched(0.6f) + Play(Rumble, {110, 0.8f})},
        {"ZARN_SFX/sfx_whoosh_heavy", BladeSwing(1.7f)},
        {"ZARN_SFX/sfx_whoosh_huge", BladeSwing(2.4f) + Gale(0.5f).Gain(0.5f)},
        {"ZARN_SFX/sfx_slam", Slam(1.5f)},
        {"ZARN_SFX/sfx_qi_release", Release()},
        {"ZARN_SFX/sfx_qi_hit", BodyHit(1.5f) + Release().Gain(0.5f)},
        {"ZARN_SFX/sfx_hit_heavy", BodyHit(1.8f) + WoodHit(2).Gain(0.6f)},
        {"ZARN_SFX/sfx_debris", StoneHit(0.7f).Repeated(4, 0.07f) + Play(Crackle, {1400, 0.5f})},

        // The first troop of a raid.
        {"ZARN_SFX2/war_cry_01", Roar().Gain(0.6f) + MarchingDrum()},

        // What the hero's figure plays when the mixer is off.
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_cloth", Cloth()},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_edge_whoosh", BladeSwing(0.7f)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_dadao_whoosh_low", BladeSwing()},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_dadao_whoosh_low_heavy", BladeSwing(1.7f)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_impact_wood", WoodHit(1.5f)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_impact_low_body", BodyHit(1.4f)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_impact_general", BodyHit(1.8f)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_impact_building", WoodHit(2)},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_foot_plant", Footfall()},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_effort_light", Play(Throat, {170, 0.14f, 0.85f})},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_effort_heavy", Play(Throat, {145, 0.28f, 0.75f})},
        {"ZARN_SFX/TEMP_SLICE/TEMP_PROC_energy_release", Release()},
    };
}

}  // namespace Orvessa::Keepwright::Content::Sound
