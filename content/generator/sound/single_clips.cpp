// The clips that stand outside the sets. Notes are written {hertz, seconds, glide}.
#include "content/generator/sound/gestures.hpp"
#include "content/generator/sound/sets.hpp"

namespace Orvessa::Keepwright::Content::Sound {

// Lists the clips that are written under a full path of their own, not as numbered variants of a
// set. AllClips in sound.cpp walks the list and takes path, recipe and loudness from a row; the
// pitch is left as the recipe has it, and the room is the courtyard that Clip has by default, even
// for taps and coins. WriteClip then adds .wav to the path and seeds the noise from it. Changing a
// path therefore moves the file and also gives its recipe other random numbers. Two rows with one
// recipe, such as those of Cloth(), are seeded differently.
std::vector<SingleClip> SingleClips() {
    // Calls bind tighter than the plus, so Gain, After or Repeated acts on its own term alone. In
    // house_collapse_01 Repeated(4, 0.13f) takes just the wood, After(0.3f) just the slam, and the
    // crackle has neither. In city_gong the calls chain, so Repeated works on the bell that
    // Pitched has already changed. Keep the paths distinct: clips are written in parallel, and two
    // rows with one path would write the same file. Rows under ZARN_SFX2 share that folder with
    // the sets, so a set named ui_gold_collect would claim ui_gold_collect_01 as well.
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

        // Fire and ruins.
        {"ZARN_SFX3/steam_hiss_01", Hiss(1.4f) + Play(Bubbles, {900, 0.5f}).Gain(0.25f)},
        {"ZARN_SFX3/house_collapse_01",
         WoodHit(2.2f).Repeated(4, 0.13f) + Slam(1.6f).After(0.3f) + Play(Crackle, {900, 1.4f})},
        {"ZARN_SFX3/bld_destroy_stone_01",
         StoneHit(2).Repeated(3, 0.16f) + Play(Rumble, {140, 1.3f}) + Play(Crackle, {1400, 1.1f})},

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
