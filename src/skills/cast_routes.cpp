#include "skills/cast_routes.hpp"

#include <algorithm>

#include "base/building/building.hpp"
#include "effects/flat/fx.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/figure/hero_models.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/nga_mi/palm_numbers.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
using namespace Skills;
namespace {

SkillCast InThreeD(const HeroCast& cast) {
    const auto building = cast.building ? cast.building->Get<Building>() : Handle<Building>();
    return {.hero = cast.figure->Get<ZARN_Char3D>(),
            .to2 = building ? VisualCenter(*building) : cast.point,
            .target = cast.building,
            .cells = cast.skill.radius,
            .extraHits = std::max(cast.skill.extraHits, 0)};
}

// ---- The ways to draw a cast, in the order in which they are asked. True when one has taken it

bool DrawSignature(const HeroCast& cast, const SkillCast& in3D) {
    const std::string& id = cast.skill.skillId;
    if (!Sig(id, in3D)) {
        return false;
    }
    if (in3D.hero && (ZARN_EfkNC::IsSectSkill1(id) || ZARN_Char3D::AdvMotion())) {
        SkillRelease& clips = *in3D.hero->Layers().skills;
        if (!clips.SkillJustStarted(id)) {
            clips.SectPlaySkill(id, cast.point);
        }
    }
    return true;
}

bool DrawSpecial(const HeroCast& cast, const SkillCast& in3D) {
    constexpr std::string_view kWaveSteps = "SKILL_DT_219";
    const std::string& id = cast.skill.skillId;
    if (!ZARN_SkillBench::On()) {
        return false;
    }
    if (id == kWaveSteps) {
        return true;  // it shows once the battle grants it: see `ShowEvasion`
    }
    if (!IsSpecial(id)) {
        return false;
    }
    if (in3D.hero) {
        in3D.hero->Layers().skills->EnsureSkillAction(id, cast.point);
    }
    PlayEffects(id, in3D);
    return true;
}

/// The water palm in 3D. Without it, the palm is drawn with particle files.
bool DrawPalm(const HeroCast& cast, const SkillCast& in3D) {
    using PalmNumbers::kPalm;
    if (cast.skill.skillId != kPalm || !ZARN_EfkNC::On("nm96") || !ZARN_Char3D::NmMotion2() ||
        !ZARN_SkillBench::On() || !HasEffect(kPalm)) {
        return false;
    }
    if (ZARN_Char3D::AdvMotion() && in3D.hero) {
        in3D.hero->Layers().skills->EnsureSkillAction(kPalm, cast.point);
    }
    PalmNumbers::PalmStarted();
    PlayEffects(kPalm, in3D);
    ++ZARN_EfkNC::counts.Nm96Plays;
    return true;
}

bool DrawParticles(const HeroCast& cast, const SkillCast& in3D) {
    constexpr float kHandHeight = 0.9f;  // cells
    constexpr float kHitHeight = 0.5f;
    const std::string& id = cast.skill.skillId;
    if (ZARN_Char3D::AdvMotion() && !ZARN_EfkNC::IsSectSkill1(id) && in3D.hero) {
        in3D.hero->Layers().skills->SectPlaySkill(id, cast.point);
    }
    if (id == PalmNumbers::kPalm && ZARN_EfkNC::On("nm96")) {
        PalmNumbers::PalmStarted();
    }
    const Vec3 cell = kUp * ZARN_FX::CellSize();
    return SkillParticles::Play(cast, cast.figure->Position() + cell * kHandHeight,
                                cast.building ? cast.point + cell * kHitHeight : cast.point);
}

// ---- What joins the profile of a cast that nobody has taken

/// What the profile of a skill of poison does not show: where it strikes.
void AddVenomBurst(const HeroCast& cast, const SkillCast& in3D) {
    const Data::ZarnHeroSlot& skill = cast.skill;
    const bool isVenom =
        skill.skillId.starts_with("SKILL_DM_") || skill.skillId.starts_with("SKILL_ND_");
    if (isVenom && skill.targetMode != Data::ZarnTarget::SELF) {
        DmNdImpactKit(skill.skillId, in3D, skill.castTime);
    }
}

}  // namespace

bool ZARN_EfkNC::NmSkill(const HeroCast& cast) {
    if (!cast.figure) {
        return false;
    }
    const SkillCast in3D = InThreeD(cast);
    if (DrawSignature(cast, in3D) || DrawSpecial(cast, in3D) || DrawPalm(cast, in3D) ||
        DrawParticles(cast, in3D)) {
        return true;
    }
    AddVenomBurst(cast, in3D);
    return false;
}

SkillLayer Skills::TakeBlow() {
    if (HeroSwitches::On() && HeroSwitches::SKILL()) {
        // The move shows its own contact, so the blade must not show this one.
        PendingHit::Clear();
        return SkillLayer::Timeline;
    }
    if (ZARN_TvVfx3D::On() && SpearNumbers::PlayerTv() && ZARN_TvVfx3D::HandlesSlot()) {
        ++SpearSect::counts.Suppressed;
        return SkillLayer::SectRenderer;
    }
    return SkillLayer::None;
}

}  // namespace Orvessa::Keepwright
