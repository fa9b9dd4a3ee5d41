/*
 * Sets up crowds for timing the effects, and gives each measured scene the plays to repeat. A
 * set-up function fills the casters and targets of a PerfStage, and the play functions then pick
 * from those lists, so set-up comes first. The two heavy scenes share one crowd, so what differs
 * between them is the effects. perfK lives on from play to play and moves the choice of skill,
 * caster and target along.
 */
#include "devtools/effect_lab/perf_scenes.hpp"

#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kWard = "VFX_ALAHAN_AURA_01";

// Wraps round the skill list, so a counter may grow freely as long as it stays at zero or above.
std::string_view Skill(int number) {
    return kLabSkills[number % kLabSkills.size()];
}

/// Pairs of a caster and its target, in columns of five.
template <int n>
void SetupDuel(PerfStage& stage) {
    stage.lab.stage.SetCam({0, 0.8f}, 3.4f);
    for (int i = 0; i < n; ++i) {
        const Vec2 cell = CellOf(i, 5);
        // The axes change places here: a cell's y sets the place across the stage and its x the
        // height, which turns rows of five into columns.
        const Vec2 at(cell.y * 3.8f - 3.6f, cell.x * 0.8f - 1.6f);
        stage.casters.push_back(
            stage.lab.stage.Char({.visual = i % 2 == 0 ? LabCast::kSabreHero : LabCast::kSwordHero,
                                  .at = at,
                                  .facing = at + Vec2(2.5f, 0),
                                  .scale = 1.1f}));
        // Pushed in step with the casters, since PlayAll pairs the two lists by index.
        stage.targets.push_back(stage.lab.stage.Char(
            {.visual = LabCast::kSwordsman, .at = at + Vec2(2.3f, -0.1f), .facing = at}));
    }
}

/// Troops that stand, each with a status.
void SetupStatuses(PerfStage& stage) {
    constexpr int n = 30;
    stage.lab.stage.SetCam({0, 0.8f}, 3.4f);
    for (int i = 0; i < n; ++i) {
        const Vec2 at = CellOf(i, 8) * Vec2(1.25f, 0.9f) - Vec2(4.5f, 1.8f);
        const auto troop = stage.lab.stage.Char({.visual = LabCast::kSwordsman,
                                                 .at = at,
                                                 .facing = at + Vec2(1, 0),
                                                 .scale = 0.9f,
                                                 .loop = SpriteAction::kWalk});
        // No velocity: the figure stays where it is although its walk loop plays.
        troop->GetNode()->Add<LabWalker>(Vec2(0));
        Afflict(troop, i);
    }
}

void SetupHeavyNoVfx(PerfStage& stage) {
    constexpr int kTroops = 40;
    constexpr int kCasters = 6;
    Lab& lab = stage.lab;
    lab.stage.SetCam({0, 0.8f}, 3.6f);
    lab.stage.Static("TEMP_VY_TOWNHALL_T2", {2.6f, 1.8f});
    lab.stage.Static("TEMP_VY_ARCHERTOWER_T1", {-2.8f, 2.2f});
    for (int i = 0; i < kTroops; ++i) {
        const Vec2 at = CellOf(i, 10) * Vec2(1, 0.7f) - Vec2(5, 2.2f);
        stage.targets.push_back(PlaceWalker(lab, i, at, {0.05f, 0.02f}));
    }
    for (int i = 0; i < kCasters; ++i) {
        const Vec2 at(static_cast<float>(i) * 1.3f - 3, static_cast<float>(i % 2) * 0.4f + 1.4f);
        stage.casters.push_back(
            lab.stage.Char({.visual = i % 2 == 0 ? LabCast::kGeneral : LabCast::kSwordHero,
                            .at = at,
                            .facing = {0, -1},
                            .scale = 1.1f}));
    }
}

void SetupHeavy(PerfStage& stage) {
    constexpr int kAfflicted = 30;
    SetupHeavyNoVfx(stage);
    ZARN_Vfx::Aura(kWard, stage.casters.front());
    // Takes the first 30 of the 40 troops that SetupHeavyNoVfx placed. The index is not wrapped,
    // so kAfflicted must not exceed kTroops.
    for (int i = 0; i < kAfflicted; ++i) {
        Afflict(stage.targets[i], i);
    }
}

void Play(std::string_view profile, Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target,
          bool applyStatus = true) {
    ZARN_Vfx::PlaySkill(
        profile,
        {.caster = caster, .target = target, .at = target->Feet(), .applyStatus = applyStatus});
}

void PlayPalm(PerfStage& stage) {
    Play("VFX_PALM_FIRE_01", stage.casters.front(), stage.targets.front());
}

void PlayAll(PerfStage& stage) {
    for (int i = 0; i < Count(stage.casters); ++i) {
        Play(Skill(i), stage.casters[i], stage.targets[i]);
    }
}

void PlayFour(PerfStage& stage) {
    const int casters = Count(stage.casters);
    const int targets = Count(stage.targets);
    // Stepped first, so round one has perfK 1 and uses casters 1 to 4. With 6 casters and 40
    // targets they aim at 3, 7, 11 and 15.
    ++stage.perfK;
    for (int i = 0; i < 4; ++i) {
        const int a = i + stage.perfK;
        const int c = a % casters;
        Play(Skill(a), stage.casters[c], stage.targets[(i + 3 * c) % targets],
             /*applyStatus=*/false);
    }
}

void TurnBlowBack(PerfStage& stage) {
    // Reads perfK without moving it on, so the attacker changes only as PlayFour runs.
    ZARN_Vfx::Reflect(kWard, stage.casters.front(),
                      stage.targets[stage.perfK % Count(stage.targets)]);
}

}  // namespace

std::span<const PerfScene> PerfScenes() {
    // Static storage keeps the returned span valid after the call. Scenes that name no plays hold
    // entries with a null function and a zero interval.
    static constexpr PerfScene kScenes[] = {
        {"baseline_no_vfx_1caster", 4, SetupDuel<1>},
        {"single_vfx_palm_loop", 5, SetupDuel<1>, {{{1, PlayPalm}}}},
        {"10_simultaneous_vfx", 6, SetupDuel<10>, {{{1.2f, PlayAll}}}},
        {"30_status_effects", 6, SetupStatuses},
        {"heavy_battle_representative", 8, SetupHeavy, {{{0.5f, PlayFour}, {0.7f, TurnBlowBack}}}},
        {"heavy_battle_baseline_no_vfx", 6, SetupHeavyNoVfx},
    };
    return kScenes;
}

}  // namespace Orvessa::Keepwright
