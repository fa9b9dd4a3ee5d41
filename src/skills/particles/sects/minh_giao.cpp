// Holy fire that breaks out of the ground where the hammer falls.
#include "skills/particles/sects/sequences.hpp"
#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;
using Kit = ZARN_SkillFxKit;

Steps Mg194(Shot shot) {
    constexpr Color kFire{1, 0.75f, 0.4f, 0.8f};
    // The swing is heard 0.29 seconds ahead of the release. Without a figure the two waits simply
    // add up, 0.35 and 0.29, to the usual 0.64.
    co_await Release(shot, {.usual = 0.64f, .lead = 0.29f, .alone = 0.35f});
    OwnSound("sl_swing_heavy", shot.feet, 0.8f);
    co_await Release(shot, {.usual = 0.64f, .alone = 0.29f});
    // The hammer falls short of the target, at 65 percent of the way from the feet: 1.3 cells out
    // for a target 2 cells away.
    const Vec3 at = Lerp(shot.feet, shot.to, 0.65f);
    Play("SL_IMPACT_V4", Above(at, 0.25f), Facing(1.3f));
    Kit::Ring(at, {.color = kFire, .from = 0.2f, .to = 1.3f, .seconds = 0.4f});
    Kit::Dust(at, {.color = DUST, .count = 7, .spread = 1, .seconds = 0.7f});
    Kit::Emblem(at, {.color = HOLY, .size = 1.2f, .seconds = 0.5f});
    Sound("sk24_impact_body", at, 1);
    Sound("sl_impact_wood", at, 0.5f);
    Sound("elem_hoa", at, 0.35f);
}

Steps Mg202(Shot shot) {
    constexpr Color kFire{1, 0.7f, 0.3f, 0.9f};
    OwnSound("sk24_charge", shot.feet, 0.9f);
    // The same two waits as in Mg194, here 0.55 and 0.35 seconds without a figure, which make the
    // usual 0.9.
    co_await Release(shot, {.usual = 0.9f, .lead = 0.35f, .alone = 0.55f});
    OwnSound("sl_swing_heavy", shot.feet, 1);
    co_await Release(shot, {.usual = 0.9f, .alone = 0.35f});
    const Vec3 at = Lerp(shot.feet, shot.to, 0.55f);
    Play("SL_IMPACT_V4", Above(at, 0.3f), Facing(2));
    Kit::Emblem(at, {.color = HOLY, .size = 3.2f, .seconds = 0.85f});
    Kit::Ring(at, {.color = kFire, .from = 0.3f, .to = 2.6f, .seconds = 0.55f});
    // The ring of dust stays a little smaller than that of fire but lasts longer, 0.7 seconds
    // against 0.55, so it is what remains of the blow.
    Kit::Ring(at, {.color = DUST, .from = 0.3f, .to = 2.2f, .seconds = 0.7f, .glows = false});
    Kit::Dust(at, {.color = DUST, .count = 14, .spread = 1.8f, .seconds = 0.9f});
    Sound("sk24_impact_body", at, 1);
    Sound("sk24_impact_wood", at, 0.7f);
    Sound("elem_hoa", at, 0.6f);
}

}  // namespace Orvessa::Keepwright::SkillParticles
