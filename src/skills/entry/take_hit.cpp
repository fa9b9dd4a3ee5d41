#include "skills/entry/take_hit.hpp"

#include "heroes/blade/pending_hit.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {

SkillLayer Skills::TakeHit(const HeroHit& /*hit*/) {
    if (HeroSwitches::On() && HeroSwitches::SKILL()) {
        PendingHit::Clear();
        return SkillLayer::Timeline;
    }
    return SkillLayer::None;
}

}  // namespace Orvessa::Keepwright
