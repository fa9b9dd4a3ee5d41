// Darts, and the poison on them.
#include "core/random.hpp"
#include "effects/flat/fx.hpp"
#include "heroes/plus/plus_trails.hpp"
#include "skills/particles/particle_bridge.hpp"
#include "skills/particles/sects/sequences.hpp"
#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

/// One dart of a rain, which flies in an arc.
struct FallingDart {
    Flight flight;
    bool isLast = false;
};

// Takes the dart by value, because the coroutine goes on after the loop that started it has moved
// to the next one.
Steps FallDown(FallingDart dart) {
    constexpr float kArc = 1.2f;  // cells
    const auto& [from, land, seconds] = dart.flight;
    const auto effect = Play("DM_DART_1", from, Rolled(land - from, 0.9f));
    co_await Fly(dart.flight, [effect](Vec3 at, float share) {
        // The sine is 0 at both ends and 1 halfway, so the dart leaves the hand and reaches its
        // mark without a jump, 1.2 cells above the straight way at its middle.
        MoveTo(effect, Above(at, kArc * std::sin(kPi * share)));
        return true;
    });
    Stop(effect);
    Play("DM_DART_HIT", land, Facing(0.7f));
    OwnSound("arrow_ground", land, dart.isLast ? 0.7f : 0.35f);
}

}  // namespace

Steps DartAttack(Handle<ZARN_Char3D> figure, Vec3 target, float flight) {
    constexpr float kThrow = 0.2f;
    co_await Seconds(kThrow);
    // The figure may have gone during the wait. Then there is no hand to throw from, and no dart,
    // sound or hit follows.
    if (!figure) {
        co_return;
    }
    const Vec3 from = HandOf(figure, figure->GetNode()->Position());
    const Vec3 to = Above(target, 0.45f);
    OwnSound("dm_flick", from, 0.6f);
    const auto dart = Play("DM_DART_1", from, Rolled(to - from, 1.3f));
    const Handle<TrailRenderer> trail = PlusProjStart(figure, from);
    const auto moveTrail = [trail](Vec3 at) {
        if (trail) {
            trail->GetNode()->SetPosition(InFront(at));
        }
    };
    co_await Fly({from, to, flight}, [dart, moveTrail](Vec3 at, float) {
        MoveTo(dart, at);
        moveTrail(at);
        // Ends the flight once the dart's effect is gone. If it could not be played at all, that
        // is in the first frame, and the hit follows at once.
        return bool(dart);
    });
    // Fly stops before the share reaches 1, so the trail is brought to the mark here before it is
    // closed.
    moveTrail(to);
    PlusProjEnd(trail);
    Stop(dart);
    Play("DM_DART_HIT", to, Facing(0.9f));
    Sound("dm_contact", to, 0.55f);
}

Steps Dm72(Shot shot) {
    // The flight is the last part of the cast, so the hit falls on its end: a cast of 0.4 seconds
    // waits 0.22 and flies 0.18, and one of 1 second waits 0.8 and flies the longest time, 0.2.
    const float flight = std::min(shot.castTime * 0.45f, 0.2f);
    co_await Seconds(std::max(shot.castTime - flight, 0.0f));
    if (const auto volley = Play("DM72_DARTS", shot.from, Stretched(shot.to - shot.from, 1.4f))) {
        volley->SetSpeed(SpeedFor(0.167f, flight));
    }
    co_await Seconds(flight);
    Play("DM_POISON_HIT", shot.to, Facing(1.2f));
}

Steps Dm72V2(Shot shot) {
    constexpr float kCellsASecond = 14;
    OwnSound("dm_flick", shot.from, 0.35f);
    co_await Release(shot, {.usual = 0.3f, .alone = 0.3f});
    const Vec3 from = HandOf(shot.figure, shot.to);
    const Vec3 to = Above(shot.to, 0.45f);
    OwnSound("dm_flick", from, 0.95f);
    OwnSound("arrow_whiz", from, 0.5f);
    const auto dart = Play("DM_DART_1", from, Rolled(to - from, 2.2f));
    const ZARN_SkillFxKit::Streak streak(POISON);
    const float speed = kCellsASecond * ZARN_FX::CellSize();
    // At 14 cells a second a way of 2.8 cells takes 0.2 seconds. Ways under 1.68 cells still take
    // 0.12, and those over 4.9 cells take 0.35, so far darts fly faster.
    const float seconds = std::clamp(Distance(from, to) / speed, 0.12f, 0.35f);
    // The copy of the streak in here holds the same line, so the End below reaches it.
    co_await Fly({from, to, seconds}, [dart, streak, way = to - from](Vec3 at, float) {
        MoveTo(dart, at);
        streak.Update(InFront(at), way);
        return true;
    });
    Stop(dart);
    // The line has no lifetime of its own; without this call it would stay where the dart struck.
    streak.End();
    Play("DM_DART_HIT", to, Facing(1.2f));
    Play("DM_POISON_HIT", to, Facing(1.1f));
    ZARN_SkillFxKit::Puff(to, {.color = POISON, .count = 4, .spread = 0.35f, .seconds = 0.8f});
    Sound("dm_contact", to, 0.8f);
    Sound("dm_poison", to, 0.6f);
}

Steps Dm74(Shot shot) {
    constexpr int kDarts = 7;
    constexpr float kRadius = 2;  // cells
    co_await Release(shot, {.usual = 0.67f, .alone = 0.67f});
    const Vec3 from = HandOf(shot.figure, shot.to);
    OwnSound("dm_flick", from, 0.9f);
    Random& random = Random::Shared();
    for (int i = 0; i < kDarts; ++i) {
        // Each dart has its own seventh of the circle, about 51 degrees, and strays by up to 0.3
        // of that, so they spread all round the target and do not bunch.
        const float heading = 2 * kPi * (i + random.Range(0.0f, 0.3f)) / kDarts;
        const float radius = random.Range(0.35f, 1.0f) * kRadius * ZARN_FX::CellSize();
        const Vec3 aside(std::cos(heading), 0.6f * std::sin(heading), 0);
        // The flights last from 0.32 to 0.5 seconds, so the darts land one after another and the
        // one marked as last does come down last.
        const Flight flight{from, shot.to + aside * radius, 0.32f + 0.03f * i};
        // Run on the bridge and not awaited, so that all seven are in the air together.
        ParticleBridge::Ensure().Run(FallDown({.flight = flight, .isLast = i == kDarts - 1}));
    }
    // By now the first five flights, up to 0.44 seconds, are over; the poison spreads while the
    // last two darts still fall.
    co_await Seconds(0.45f);
    ZARN_SkillFxKit::Ring(shot.to, {.color = POISON, .from = 0.4f, .to = 2.1f, .seconds = 0.6f});
    ZARN_SkillFxKit::Puff(shot.to, {.color = POISON, .count = 9, .spread = 1.4f, .seconds = 1.3f});
    Sound("dm_poison", shot.to, 0.85f);
    Sound("elem_moc", shot.to, 0.4f);
}

}  // namespace Orvessa::Keepwright::SkillParticles
