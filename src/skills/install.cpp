/*
 * Connects the skills to the rest of the game, which reaches them through hooks, signals and
 * number holders. InstallSkills declares the skill hooks, then fills them and those of the
 * effects, heroes, city and world. The small functions above it adapt a hook's arguments or join
 * two calls into one. Nothing is drawn here: the work begins when a hook or signal is called.
 */
#include "skills/install.hpp"

#include "effects/hooks.hpp"
#include "heroes/hooks.hpp"
#include "heroes/signals.hpp"
#include "skills/cast_routes.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/hero_skills.hpp"
#include "skills/nga_mi/palm_numbers.hpp"
#include "skills/particles/blow_effects.hpp"
#include "skills/particles/effect_shots.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/sect_seals.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/scenery/light_pools.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "skills/support.hpp"
#include "skills/thieu_lam/arhat_slam.hpp"
#include "skills/thieu_lam/golden_bell.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "stage/fight_end.hpp"
#include "world3d/city/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Where the skills' effects stand among those that take a cast or an event.
constexpr int kSkillEffects = 100;

// Nothing playing gives an empty node, so whoever calls the hook must expect one.
Handle<Node> PlayAuthored(const HeroHooks::AuthoredEffect& effect) {
    const auto playing = ZARN_EfkLab::Play(effect.name, {.at = effect.position,
                                                         .rotation = effect.rotation,
                                                         .scale = Vec3(effect.scale),
                                                         .layer = effect.layer});
    return playing ? playing->GetNode() : nullptr;
}

// The hook has room for one function, so this joins two. The counts are those of WrImpact alone;
// the light pool is not in them.
WorldHooks::SceneryCounts StrikeScenery(const WorldImpact& impact) {
    const WorldHooks::SceneryCounts counts = Skills::WrImpact(impact);
    Skills::LightPool(impact);
    return counts;
}

Handle<ZARN_Char3D> FigureOf(const HeroRig& rig) {
    return rig.figure.As<ZARN_Char3D>();
}

/// Has the spear sect's renderer draw what the spearmen do, and hold the player's numbers for it.
void FollowSpearmen() {
    // The key is set first, so it already names the new clip while Begin runs.
    AttackEvents::sectSkillStarted.Connect([](HeroRig& rig, std::string_view clip, Vec3 target) {
        ZARN_TvVfx3D::curSkillKey = clip;
        ZARN_TvVfx3D::Begin(FigureOf(rig), clip, target);
    });
    AttackEvents::spearClipStarted.Connect(
        [](HeroRig& rig) { ZARN_TvVfx3D::ClipStart(FigureOf(rig)); });
    AttackEvents::spearEvent.Connect(
        [](HeroRig& rig, std::string_view event) { ZARN_TvVfx3D::OnEvent(FigureOf(rig), event); });
    // All four functions come from SpearNumbers, so the numbers it accepts are also the ones it
    // ticks and clears. Replace them as a set.
    NumberHolders::Set(NumberHolders::Place::Spear, {.offer = SpearNumbers::DeferNum,
                                                     .offerExtra = SpearNumbers::DeferExtra,
                                                     .tick = SpearNumbers::NumTick,
                                                     .clear = SpearNumbers::Clear});
}

// Connected both to the clearing of the city and to the end of a fight, so it can run twice in a
// row and must do no harm with nothing left to clear.
void ClearEffects() {
    Skills::ClearGroundMarks();
    ZARN_SkillBench::ClearAll();
}

}  // namespace

void InstallSkills() {
    using namespace HeroSkills;
    // These are all seven links of HeroSkills. One that is added there belongs in this list too.
    Hooks::Declare(
        {&drawCast, &showEvent, &takeHit, &showSeal, &throwDart, &startAura, &ringGoldenBell});

    drawCast.Add(kSkillEffects, ZARN_EfkNC::NmSkill);
    // The three share one place, so the number sets no order among them. SupportEvent answers
    // false for events that are not its own, which leaves those to the others.
    showEvent.Add(kSkillEffects, Skills::ShowEvasion);
    showEvent.Add(kSkillEffects, SupportEvent);
    showEvent.Add(kSkillEffects, Skills::ShowGoldenBell);
    // The hit is dropped, so the answer cannot depend on which building was struck or from where.
    takeHit.Fill([](const HeroHit& /*hit*/) { return Skills::TakeBlow(); });
    showSeal.Fill(SectSeals::ShowFor);
    throwDart.Fill(SkillParticles::DmDart);
    startAura.Fill(StartSectAura);
    ringGoldenBell.Fill([](Handle<Node> /*hero*/) { Skills::KimChungHit(); });
    NumberHolders::Set(NumberHolders::Place::WaterPalm, PalmNumbers::Holder());
    FollowSpearmen();
    InstallBlowEffects();
    Skills::InstallSlamDemo();
    ZARN_TLSkillFx::InstallMoveTimeline();
    // Hands over the function and not its present answer, because the 3D world may be shown or
    // hidden later.
    EffectHooks::skillLayerOn.Fill(ZARN_SkillBench::On);
    EffectHooks::captureShots.Fill(EffectShots::ShotSeq);
    HeroHooks::playAuthoredEffect.Fill(PlayAuthored);
    CityHooks::crater.Fill(Skills::Crater);
    WorldHooks::strikeScenery.Fill(StrikeScenery);
    WorldHooks::resetScenery.Fill(Skills::WrReset);
    CityEvents::clearing.Connect(&ClearEffects);
    Stage::fightEnded.Connect(&ClearEffects);
}

}  // namespace Orvessa::Keepwright
