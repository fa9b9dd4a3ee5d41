// Weapons, materials, elements and voices. Notes are written {hertz, seconds, glide}.
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/sets.hpp"

namespace Orvessa::Keepwright::Content::Sound {

// Rows follow the field order of `SoundSet`: name, recipe, a number, loudness. A row that stops
// early leaves the rest to that type's defaults, so `tk_slash` has to write its 1 to reach the
// loudness. Within a recipe `+` lays sounds over each other, while `Gain`, `After`, `Pitched` and
// `Repeated` act only on the term they hang on: in `kh_bash` the 0.4 softens the metal and leaves
// the wood alone. Weight sets the size of a blow: the knock in `WoodHit` is at 330 / 2.6 = 127
// hertz for `sg_gate_hit` but at 254 for `mat_wood_crack`.
std::vector<SoundSet> BattleSets() {
    // Six taps of 0.03 seconds start 0.028 seconds apart, so each begins as the last one ends and
    // they run together into a rattle of 0.17 seconds. The gain is already in, so rows add it as
    // it is. `Repeated` can also be nested: `kb_gallop` has knocks at 0, 0.08 and 0.16 seconds and
    // that group again at 0.36 and 0.72, nine in all, and the pause between groups makes the gait.
    // `sg_catapult_launch` is staged with `After` instead: the crackle at 0, the swing at 0.06 and
    // the wood at 0.24, while the swing still sounds.
    const Recipe shaftQuiver = Play(WoodBlock, {310, 0.03f}).Repeated(6, 0.028f).Gain(0.25f);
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
         2},
        {"sg_boulder_fly", Play(Whoosh, {520, 0.9f, 0.6f})},
        {"sg_boulder_impact", Slam(1.7f) + StoneHit(2).Repeated(3, 0.11f).Gain(0.5f), 2},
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
        {"xx_ram_hit", WoodHit(2.8f) + Slam(1.2f).Gain(0.7f)},

        {"elem_kim", MetalHit(0.55f)},
        {"elem_moc", WoodHit(0.7f) + Cloth().Gain(0.5f)},
        {"elem_thuy", Water(0.3f)},
        {"elem_hoa", Fire(0.35f)},
        {"elem_tho", StoneHit(1.8f)},
        {"kim_reflect", Play(Bell, {1568, 0.5f}) + MetalHit(0.6f).Gain(0.6f), 2},

        {"sl_cloth", Cloth(), 2, Loud::kMotion},
        {"sl_edge", BladeSwing(0.7f), 2, Loud::kMotion},
        {"sl_foot", Footfall(), 3, Loud::kMotion},
        {"sl_swing_light", BladeSwing(), 3, Loud::kMotion},
        {"sl_swing_heavy", BladeSwing(1.7f), 3, Loud::kMotion},
        {"sl_impact_body", BodyHit(1.4f), 4},
        {"sl_impact_wood", WoodHit(1.5f), 3},
        {"sk24_charge", Gather(0.7f)},
        {"sk24_commit", BladeSwing(2) + Footfall()},
        {"sk24_release", Release() + BladeSwing(1.4f)},
        {"sk24_impact_body", BodyHit(1.8f) + Release().Gain(0.5f), 2},
        {"sk24_impact_wood", WoodHit(2) + Release().Gain(0.5f), 2},

        {"hero_death", Play(Throat, {140, 0.7f, 0.55f}) + BodyHit().Gain(0.5f)},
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

}  // namespace Orvessa::Keepwright::Content::Sound
