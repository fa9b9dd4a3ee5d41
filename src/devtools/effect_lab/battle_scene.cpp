/*
 * Stages a field of buildings, walking troops and two heroes, and films it while the heroes cast
 * in turn. PlaceAll hands its figures over in a Field, from which the statuses and the casts pick
 * troops by number. The recording opens one frame after the placing and before the first effect,
 * so the film shows effects from their start. Without effects the same field is filmed bare.
 */
#include "devtools/effect_lab/battle_scene.hpp"

#include "devtools/effect_lab/crowd.hpp"
#include "devtools/effect_lab/melee.hpp"
#include "effects/playback/run.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kWard = "VFX_ALAHAN_AURA_01";
constexpr std::string_view kAreaSkill = "VFX_AOE_TUTUONG_01";

struct Field {
    LabTroops troops;
    Handle<ZARN_VfxHost> hero;
    Handle<ZARN_VfxHost> hero2;

    // Wraps around, so a growing cast number can be passed as it is. The number must not be
    // negative, nor the field empty.
    const Handle<ZARN_VfxHost>& Troop(int number) const { return troops[number % troops.size()]; }
};

Field PlaceAll(Lab& lab) {
    constexpr int kTroops = 26;
    constexpr int kRow = 9;
    lab.stage.Static("TEMP_VY_TOWNHALL_T2", {2.6f, 1.6f});
    lab.stage.Static("TEMP_VY_ARCHERTOWER_T1", {-2.8f, 2.2f});
    lab.stage.Static("TEMP_VY_BARRACKS_T1", {4.2f, -0.6f});
    Field field;
    for (int i = 0; i < kTroops; ++i) {
        const Vec2 cell = CellOf(i, kRow);
        // Breaks up the straight rows, yet gives the same field in each run: troops 1, 2 and 3 get
        // 7, 4 and 1, which lifts them by 0.21, 0.12 and 0.03.
        const auto uneven = static_cast<float>(37 * i % 10);
        // Each row starts 0.35 farther right than the one below. Troop 10 is in column 1 of row 1,
        // so it stands at (-2.85, -0.55).
        const Vec2 at(cell.x - 4.2f + cell.y * 0.35f, cell.y * 0.75f - 1.3f + uneven * 0.03f);
        field.troops.push_back(PlaceWalker(lab, i, at, {0.18f, 0.06f}));
    }
    const auto hero = [&lab](std::string_view visual, Vec2 at) {
        return lab.stage.Char({.visual = visual, .at = at, .facing = {0, -0.5f}, .scale = 1.1f});
    };
    field.hero = hero(LabCast::kGeneral, {3.6f, 0.4f});
    field.hero2 = hero(LabCast::kSwordHero, {-0.8f, 1.9f});
    return field;
}

/// Four of five troops suffer from something.
void StartLastingEffects(const Field& field) {
    ZARN_Vfx::Aura(kWard, field.hero);
    for (int i = 0; i < Count(field.troops); ++i) {
        if (i % 5 != 4) {
            Afflict(field.troops[i], i);
        }
    }
}

void PlayNext(Lab& lab, const Field& field, int k) {
    // The shortened count skips the ward at the end of the list: with seven skills, cast 6 starts
    // again at the first.
    const std::string_view profile = kLabSkills[k % (kLabSkills.size() - 1)];
    // Steps of 7 share no divisor with 26 troops, so each is aimed at once before a target
    // repeats.
    const auto& target = field.Troop(7 * k);
    const auto& caster = k % 2 == 0 ? field.hero : field.hero2;
    VfxSkill skill{.caster = caster, .target = target, .at = target->Feet(), .applyStatus = false};
    if (profile == kAreaSkill) {
        skill.targets = {target, field.Troop(7 * k + 1)};
    }
    ZARN_Vfx::PlaySkill(profile, skill);
    LabStage::Anim(caster, SpriteAction::kAttack);
    // From cast 1 on, each third cast also has a troop hit the general, whose aura is the same
    // ward that answers the blow.
    if (k % 3 == 1) {
        Attack(lab, {.attacker = field.Troop(3 * k), .defender = field.hero, .profile = kWard});
    }
}

}  // namespace

Steps Battle(Lab& lab, LabBattle scene) {
    lab.stage.Clear();
    lab.stage.SetCam({0.3f, 0.6f}, 3.4f);
    const Field field = PlaceAll(lab);
    co_await NextFrame();
    lab.recorder.BeginRec(std::string(scene.tag), scene.size);
    if (scene.withVfx) {
        StartLastingEffects(field);
    }
    const float end = Time::Now() + scene.seconds;
    // The end is checked only between casts, so a film can outlast its seconds by up to one pause.
    for (int k = 0; Time::Now() < end; ++k) {
        if (scene.withVfx) {
            PlayNext(lab, field, k);
        }
        co_await Seconds(0.55f);
    }
    lab.recorder.EndRec();
}

}  // namespace Orvessa::Keepwright
