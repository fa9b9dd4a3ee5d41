/*
 * Offers a cast to the drawers in turn: signature, special, palm, then particles. The first that
 * takes it ends the search; if none does, a venom skill may still get its burst, and NmSkill
 * returns false. StartPalm records when the water palm will strike, and the number holder uses
 * that time to delay damage numbers, keeping those that come before the palm in `earlyNumbers`.
 * TakeHit stands apart and names the layer that has drawn a blow.
 */
#include "skills/nm_skill.hpp"

#include <algorithm>

#include "base/building/building.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/figure/hero_models.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/runner.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
using namespace Skills;
namespace {

constexpr std::string_view kPalm = "SKILL_NM_96";
/// It shows when the battle grants it; see `ShowEvasion`.
constexpr std::string_view kWaveSteps = "SKILL_DT_219";
constexpr float kPalmContact = 0.8666667f;  // seconds after the cast

// Starts in the past, so that before the first palm the wait is negative and no number is delayed
// by it.
float palmContactAt = -9;
HeldNumbers earlyNumbers;  ///< of a palm that has not started yet

// Needs a figure, which NmSkill checks first. Without a building the effect aims at the cast's
// point, and a negative count of extra hits becomes 0.
SkillCast InThreeD(const HeroCast& cast) {
    const auto building = cast.building ? cast.building->Get<Building>() : Handle<Building>();
    return {.hero = cast.figure->Get<ZARN_Char3D>(),
            .to2 = building ? VisualCenter(*building) : cast.point,
            .target = cast.building,
            .cells = cast.skill.radius,
            .extraHits = std::max(cast.skill.extraHits, 0)};
}

bool DrawSignature(const HeroCast& cast, const SkillCast& in3D) {
    const std::string& id = cast.skill.skillId;
    if (!Sig(id, in3D)) {
        return false;
    }
    if (in3D.hero && (ZARN_EfkNC::IsSectSkill1(id) || ZARN_Char3D::AdvMotion())) {
        SkillRelease& clips = *in3D.hero->Layers().skills;
        // A clip that has just started for this skill is left alone, or it would begin again from
        // its first frame.
        if (!clips.SkillJustStarted(id)) {
            clips.SectPlaySkill(id, cast.point);
        }
    }
    return true;
}

bool DrawSpecial(const HeroCast& cast, const SkillCast& in3D) {
    const std::string& id = cast.skill.skillId;
    // Takes the cast without drawing anything, so the later drawers do not show it as well.
    if (id == kWaveSteps) {
        return ZARN_SkillBench::On();
    }
    if (!ZARN_SkillBench::On() || !IsSpecial(id)) {
        return false;
    }
    if (in3D.hero) {
        in3D.hero->Layers().skills->EnsureSkillAction(id, cast.point);
    }
    PlayEffects(id, in3D);
    return true;
}

void StartPalm() {
    palmContactAt = Time::Now() + kPalmContact;
    // Numbers that came before the palm are put off by the full contact time from now, however
    // long they have been held already.
    earlyNumbers.Release([](const HeldNumbers::Show& show, float /*held*/) {
        ZARN_TLSkillFx::Runner::After(kPalmContact, show);
    });
}

// If a condition fails, the cast goes on to DrawParticles, which starts the palm's timing itself
// when "nm96" is on.
bool DrawPalm(const HeroCast& cast, const SkillCast& in3D) {
    if (cast.skill.skillId != kPalm || !ZARN_EfkNC::On("nm96") || !ZARN_Char3D::NmMotion2() ||
        !ZARN_SkillBench::On() || !HasEffect(kPalm)) {
        return false;
    }
    if (ZARN_Char3D::AdvMotion() && in3D.hero) {
        in3D.hero->Layers().skills->EnsureSkillAction(kPalm, cast.point);
    }
    StartPalm();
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
    if (id == kPalm && ZARN_EfkNC::On("nm96")) {
        StartPalm();
    }
    const Vec3 cell = kUp * ZARN_FX::CellSize();
    // The particles leave from 0.9 cells above the hero's position. The target is raised by half a
    // cell just for a building; a bare point stays where it is.
    return SkillParticles::Play(cast, cast.figure->Position() + cell * kHandHeight,
                                cast.building ? cast.point + cell * kHitHeight : cast.point);
}

/// What the profile of a skill of poison does not show: where it strikes.
void AddVenomBurst(const HeroCast& cast, const SkillCast& in3D) {
    const Data::ZarnHeroSlot& skill = cast.skill;
    const bool isVenom =
        skill.skillId.starts_with("SKILL_DM_") || skill.skillId.starts_with("SKILL_ND_");
    // A skill cast on oneself has no place to strike, so it gets no burst.
    if (isVenom && skill.targetMode != Data::ZarnTarget::SELF) {
        DmNdImpactKit(skill.skillId, in3D, skill.castTime);
    }
}

bool HoldPalmNumber(const HeroNumber& number) {
    constexpr float kNow = 0.01f;
    if (!number.isSkill || !ZARN_Char3D::NmMotion2()) {
        return false;
    }
    // A number that comes 0.3 seconds after the palm began waits the remaining 0.57. Under 0.01 is
    // not worth a delay, and a wait above kPalmContact cannot belong to a palm started on the
    // present clock.
    const float wait = palmContactAt - Time::Now();
    if (wait > kNow && wait <= kPalmContact) {
        // The runner drops what waits when the battle closes.
        ZARN_TLSkillFx::Runner::After(wait, number.show);
        return true;
    }
    // The simulation strikes a moment before the hero lets the palm go.
    const bool isEarly = number.skillId == kPalm && ZARN_EfkNC::On("nm96");
    if (isEarly) {
        earlyNumbers.Hold(number.show);
    }
    return isEarly;
}

/// Shows the numbers whose palm does not come.
void ShowOverdueNumbers() {
    constexpr float kLongestWait = 0.4f;
    // Once the oldest has waited more than 0.4 seconds, the younger ones are shown with it.
    if (earlyNumbers.OldestAge() > kLongestWait) {
        earlyNumbers.Release([](const HeldNumbers::Show& show, float /*held*/) { show(); });
    }
}

}  // namespace

bool ZARN_EfkNC::NmSkill(const HeroCast& cast) {
    if (!cast.figure) {
        return false;
    }
    const SkillCast in3D = InThreeD(cast);
    // The order matters, because a drawer plays its effect as it is asked; the short circuit keeps
    // a cast from being drawn twice.
    if (DrawSignature(cast, in3D) || DrawSpecial(cast, in3D) || DrawPalm(cast, in3D) ||
        DrawParticles(cast, in3D)) {
        return true;
    }
    AddVenomBurst(cast, in3D);
    return false;
}

NumberHolder ZARN_EfkNC::WaterPalmNumbers() {
    return {
        .offer = HoldPalmNumber, .tick = ShowOverdueNumbers, .clear = [] { earlyNumbers.Clear(); }};
}

// The timeline comes before the spear renderer when both could claim the blow, and taking it also
// clears the pending hit.
SkillLayer Skills::TakeHit(const HeroHit& /*hit*/) {
    if (HeroSwitches::On() && HeroSwitches::SKILL()) {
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
