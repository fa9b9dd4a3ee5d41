#include "combat/presentation/plain_cast.hpp"

#include <algorithm>
#include <optional>

#include "combat/presentation/event_presenter.hpp"
#include "combat/view/skill_button.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "effects/vfx.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/option.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "sprites/skins/unit_skin.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

using namespace Data::ZarnTarget;

Handle<ZARN_VfxHost> TargetHost(const HeroCast& cast) {
    if (cast.skill.targetMode == SELF) {
        return ZARN_VfxHost::Of(cast.figure);
    }
    return cast.ally ? ZARN_VfxHost::Of(cast.ally) : BuildingHost(cast.building);
}

/// `released`: the clip has been the wind-up, so the profile skips its own.
void PlayVfxBody(const HeroCast& cast, bool released) {
    constexpr float kFlightShare = 0.45f;  // of the cast time
    constexpr float kLeastCastTime = 0.02f;
    constexpr float kProfileRadius = 1.5f;  // cells that a profile covers at scale 1
    constexpr float kLeastScale = 0.8f;

    if (!cast.figure || HeroSkills::drawCast.Offer(cast)) {
        return;
    }
    const Data::ZarnHeroSlot& skill = cast.skill;
    const std::string id = ZARN_Vfx::OldOr(skill.vfxProfile);
    const VfxProfile profile = ZARN_VfxDB::Get(id);
    if (!profile) {
        return;
    }
    const bool flies = !profile->projectile.module.empty() || ZARN_VfxQo::HasFly(profile);
    const float flight = flies ? skill.castTime * kFlightShare : 0;
    const Handle<ZARN_VfxHost> target = TargetHost(cast);
    ZARN_Vfx::PlaySkill(
        id,
        {.caster = ZARN_VfxHost::Of(cast.figure),
         .target = target,
         .at = target ? target->Feet() : cast.point,
         .flight = flies ? flight : -1,
         .scale =
             skill.targetMode == CIRCLE ? std::max(kLeastScale, skill.radius / kProfileRadius) : 1,
         .castTime = std::max(kLeastCastTime, released ? 0 : skill.castTime - flight)});
}

/// A cast whose effect waits for its clip. Whether it may punch the camera in is settled when it is
/// cast.
struct WaitingCast {
    HeroCast cast;
    bool isMuted = ZARN_CinePunch::Mute > 0;

    void Play(bool released) const {
        const MutedPunch muted(isMuted);
        PlayVfxBody(cast, released);
    }
};

/// The effect of one of the sects' first skills: it begins with the clip or, given a lead, that
/// many seconds before the clip lets go.
Steps Sk1AfterClip(Handle<ZARN_Char3D> hero, WaitingCast waiting, float lead) {
    constexpr float kPatience = 0.7f;
    const float began = Time::Now();
    while (hero->Layers().skills->SkillPending() && Time::Now() - began < kPatience) {
        co_await NextFrame();
    }
    const std::string& id = waiting.cast.skill.skillId;
    Log::Info("[SK1] {} cho clip vao the {}s roi moi phat VFX", id,
              Format::Number(Time::Now() - began, "0.00"));
    if (lead > 0) {
        co_await WaitRelease(hero, id, /*fallback=*/lead, lead);
    }
    waiting.Play(/*released=*/false);
}

/// Starts the skill's clip. True when the effect has been left to follow it.
bool PlayClip(Handle<ZARN_Char3D> hero, const HeroCast& cast, bool withEffect) {
    const std::string& id = cast.skill.skillId;
    SkillRelease& clips = *hero->Layers().skills;
    const bool isTv = ZARN_Char3D::TVQ() && id.starts_with("SKILL_TV_");
    // With advanced motion, the effect's own layer starts the clip. Without it, a skill whose
    // effect is hidden plays none.
    if (!isTv && ZARN_Char3D::AdvMotion() == withEffect) {
        return false;
    }
    if (isTv && ZARN_TvVfx3D::On() && ZARN_TvVfx3D::Handles(id) &&
        clips.SectPlaySkill(id, cast.point) > 0) {
        // The events of the clip itself light it.
        ++SpearSect::counts.Suppressed;
        return true;
    }
    const std::optional<float> lead = withEffect ? ZARN_EfkNC::SIG_LEAD(id) : std::nullopt;
    if (!lead) {
        return clips.SectPlaySkill(id, cast.point) > 0 && withEffect &&
               clips.QueueSkillRelease(
                   [waiting = WaitingCast{cast}] { waiting.Play(/*released=*/true); });
    }
    if (!clips.options.SkillAct) {
        return false;
    }
    clips.SectPlaySkill(id, cast.point);
    const bool waits = clips.SkillPending() || *lead > 0;
    if (waits) {
        hero->Run(Sk1AfterClip(hero, {cast}, *lead));
    }
    return waits;
}

void PlayFlatAnimation(const HeroCast& cast) {
    const auto skin = cast.figure->Get<ZARN_UnitSkin>();
    const ZarnSkillDef* def = FindDef(cast.skill.skillId);
    if (skin && def != nullptr && !def->animationId.empty()) {
        skin->PlaySkillAnim(def->animationId);
    }
}

}  // namespace

void FaceAndStrike(const HeroCast& cast) {
    if (const auto skin = cast.figure->Get<ZARN_UnitSkin>();
        skin && cast.skill.targetMode != SELF) {
        skin->Attack(cast.point);
    }
}

void ShowPlainCast(const HeroCast& cast) {
    if (!cast.figure) {
        return;
    }
    FaceAndStrike(cast);
    PlayFlatAnimation(cast);
    const bool withEffect = !HeroSwitches::HidesSkillEffects();
    const auto hero = cast.figure->Get<ZARN_Char3D>();
    const bool effectWaits = hero && PlayClip(hero, cast, withEffect);
    if (withEffect && !effectWaits) {
        PlayVfxBody(cast, /*released=*/false);
    }
}

}  // namespace Orvessa::Keepwright::Combat
