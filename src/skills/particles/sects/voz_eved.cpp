// Waves of air from an open palm.
#include "effects/flat/fx.hpp"
#include "skills/particles/sects/sequences.hpp"
#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

constexpr float kHandHeight = 0.9f;  // cells
constexpr float kHitHeight = 0.4f;

}  // namespace

Steps Cb128(Shot shot) {
    constexpr float kReach = 5;  // cells
    OwnSound("sk24_charge", shot.feet, 0.35f);
    co_await Release(shot, {.usual = 0.43f, .alone = 0.3f});
    const Vec3 hand = HandOf(shot.figure, Above(shot.feet, kHandHeight));
    // A step one cell long towards the target, flat in the view. The cone goes five such steps
    // however far the target is, unlike that of Cb131, which ends at the target.
    const Vec3 cell = Vec3(Normalized(Vec2(shot.to - hand)), 0) * ZARN_FX::CellSize();
    OwnSound("nm_palm_release", hand, 1);
    OwnSound("sk24_release", hand, 0.45f);
    ZARN_SkillFxKit::Cone(hand, hand + cell * kReach,
                          {.color = AIR, .width = 1.2f, .seconds = 0.42f, .ripples = 3});
    // Puts dust at 1.4, 2.8 and 4.2 cells from the feet, all in the same frame, to mark the way of
    // the air along the ground.
    for (int i = 1; i <= 3; ++i) {
        ZARN_SkillFxKit::Dust(shot.feet + cell * (1.4f * i),
                              {.color = DUST, .count = 3, .spread = 0.5f, .seconds = 0.6f});
    }
    // The hit comes after a fixed time, whatever the distance, while the cone, which lasts 0.42
    // seconds, is still to be seen.
    co_await Seconds(0.18f);
    Play("SL_IMPACT", Above(shot.to, kHitHeight), Facing(0.9f));
    ZARN_SkillFxKit::Dust(shot.to, {.color = DUST, .count = 5, .spread = 0.8f, .seconds = 0.6f});
    Sound("nm_palm_contact", shot.to, 0.9f);
}

Steps Cb131(Shot shot) {
    constexpr Color kWhiteHeart{1, 1, 0.9f, 0.6f};
    OwnSound("sk24_charge", shot.feet, 0.8f);
    // Starts wide and ends small, so it closes in on the feet while the strength gathers. Without
    // a figure it is over just before the release, at 0.45 of 0.5 seconds.
    ZARN_SkillFxKit::Ring(shot.feet, {.color = GOLD, .from = 1.4f, .to = 0.3f, .seconds = 0.45f});
    co_await Release(shot, {.usual = 0.5f, .alone = 0.5f});
    const Vec3 hand = HandOf(shot.figure, Above(shot.feet, kHandHeight));
    OwnSound("nm_palm_release", hand, 1);
    OwnSound("sk24_release", hand, 0.9f);
    OwnSound("elem_kim", hand, 0.45f);
    ZARN_SkillFxKit::Cone(hand, shot.to,
                          {.color = GOLD, .width = 1.9f, .seconds = 0.4f, .ripples = 4});
    // A narrower, paler core within the golden cone. It has no ripples of its own and goes out a
    // little sooner.
    ZARN_SkillFxKit::Cone(hand, shot.to, {.color = kWhiteHeart, .width = 1, .seconds = 0.34f});
    ZARN_SkillFxKit::Ring(
        shot.feet, {.color = DUST, .from = 0.3f, .to = 1.6f, .seconds = 0.5f, .glows = false});
    ZARN_SkillFxKit::Dust(shot.feet, {.color = DUST, .count = 8, .spread = 1.1f, .seconds = 0.7f});
    co_await Seconds(0.2f);
    // Two hits on the same spot, 0.16 seconds apart, the second with a larger impact and a louder
    // body sound. The sequence itself ends 0.16 seconds after the second.
    for (const bool isSecond : {false, true}) {
        Play("SL_IMPACT_V4", Above(shot.to, kHitHeight), Facing(isSecond ? 1.5f : 1.2f));
        ZARN_SkillFxKit::Ring(shot.to, {.color = GOLD, .from = 0.2f, .to = 1.2f, .seconds = 0.35f});
        Sound("nm_palm_contact", shot.to, 1);
        Sound("sk24_impact_body", shot.to, isSecond ? 0.85f : 0.6f);
        co_await Seconds(0.16f);
    }
}

}  // namespace Orvessa::Keepwright::SkillParticles
