#include "skills/install.hpp"

#include "effects/hooks.hpp"
#include "heroes/hooks.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/entry/nm_skill.hpp"
#include "skills/entry/sect_aura.hpp"
#include "skills/entry/support_event.hpp"
#include "skills/entry/take_hit.hpp"
#include "skills/hero_skills.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/nga_mi/ground_surface.hpp"
#include "skills/particles/blow_effects.hpp"
#include "skills/particles/effect_shots.hpp"
#include "skills/particles/efk_lab.hpp"
#include "skills/particles/sect_seals.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/scenery/craters.hpp"
#include "skills/scenery/light_pools.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "skills/spear/hooks.hpp"
#include "skills/spear/install.hpp"
#include "skills/thien_vuong/charge_sparks.hpp"
#include "skills/thieu_lam/golden_bell.hpp"
#include "skills/thieu_lam/slam_demo.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "world3d/city/hooks.hpp"

namespace Orvessa::Keepwright {

namespace {

/// Where the skills' effects stand among those that take a cast or an event.
constexpr int kSkillEffects = 100;

Handle<Node> PlayAuthored(const HeroHooks::AuthoredEffect& effect) {
    const auto playing = ZARN_EfkLab::Play(effect.name, {.at = effect.position,
                                                         .rotation = effect.rotation,
                                                         .scale = Vec3(effect.scale),
                                                         .layer = effect.layer});
    return playing ? playing->GetNode() : nullptr;
}

WorldHooks::SceneryCounts StrikeScenery(const WorldImpact& impact) {
    const WorldHooks::SceneryCounts counts = Skills::WrImpact(impact);
    Skills::LightPool(impact);
    return counts;
}

}  // namespace

void InstallSkills() {
    using namespace HeroSkills;
    Hooks::Declare({&drawCast, &showEvent, &takeHit, &showSeal, &throwDart, &startAura,
                    &ringGoldenBell, &Skills::rndSurfaceEvent, &SpearHooks::TvBonLoiStart,
                    &SpearHooks::TvBonLoiContact});

    drawCast.Add(kSkillEffects, ZARN_EfkNC::NmSkill);
    showEvent.Add(kSkillEffects, Skills::ShowEvasion);
    showEvent.Add(kSkillEffects, SupportEvent);
    showEvent.Add(kSkillEffects, Skills::ShowGoldenBell);
    takeHit.Fill(Skills::TakeHit);
    showSeal.Fill(SectSeals::ShowFor);
    throwDart.Fill(SkillParticles::DmDart);
    startAura.Fill(StartSectAura);
    ringGoldenBell.Fill([](Handle<Node> /*hero*/) { Skills::KimChungHit(); });
    Skills::rndSurfaceEvent.Fill(Skills::RndSurfaceEvent);
    NumberHolders::Set(NumberHolders::Place::WaterPalm, ZARN_EfkNC::WaterPalmNumbers());
    SpearSect::Install();
    SpearHooks::TvBonLoiStart.Fill(Skills::TvBonLoiStart);
    SpearHooks::TvBonLoiContact.Fill(Skills::TvBonLoiContact);
    InstallBlowEffects();
    Skills::InstallSlamDemo();
    ZARN_TLSkillFx::InstallMoveTimeline();
    EffectHooks::skillLayerOn.Fill(ZARN_SkillBench::On);
    EffectHooks::captureShots.Fill(EffectShots::ShotSeq);
    HeroHooks::playAuthoredEffect.Fill(PlayAuthored);
    CityHooks::crater.Fill(Skills::Crater);
    WorldHooks::strikeScenery.Fill(StrikeScenery);
    WorldHooks::resetScenery.Fill(Skills::WrReset);
    CityEvents::clearing.Connect([] {
        Skills::ClearGroundMarks();
        ZARN_SkillBench::ClearAll();
    });
}

}  // namespace Orvessa::Keepwright
