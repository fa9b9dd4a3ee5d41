/*
 * Decides who claims a blow from switches and the spear renderer's state, without looking at the
 * hit; the timeline is asked first and so wins when both could claim it.
 */
#include "skills/entry/take_hit.hpp"

#include "heroes/blade/building_contact.hpp"
#include "heroes/figure/hero_models.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"

namespace Orvessa::Keepwright {

SkillLayer Skills::TakeHit(const HeroHit& /*hit*/) {
    if (HeroSwitches::On() && HeroSwitches::SKILL()) {
        // Claiming the blow for the timeline also drops the pending hit.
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
