#include "skills/install.hpp"

#include "effects/hooks.hpp"
#include "skills/entry/nm_skill.hpp"
#include "skills/entry/particle_parts.hpp"
#include "skills/hero_skills.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/scenery/craters.hpp"
#include "world3d/city/hooks.hpp"

namespace Orvessa::Keepwright {

namespace {

/// Where the cast's effect stands among those that take one.
constexpr int kSkillEffects = 100;

}  // namespace

void InstallSkills() {
    using namespace HeroSkills;
    Hooks::Declare({&drawCast, &showEvent, &takeHit, &showSeal, &throwDart, &startAura,
                    &ringGoldenBell, &ZARN_EfkNC::playParticles});

    drawCast.Add(kSkillEffects, ZARN_EfkNC::NmSkill);
    NumberHolders::Set(NumberHolders::Place::WaterPalm, ZARN_EfkNC::WaterPalmNumbers());
    EffectHooks::skillLayerOn.Fill(ZARN_SkillBench::On);
    CityHooks::crater.Fill(Skills::Crater);
    CityEvents::clearing.Connect([] {
        Skills::ClearGroundMarks();
        ZARN_SkillBench::ClearAll();
    });
}

}  // namespace Orvessa::Keepwright
