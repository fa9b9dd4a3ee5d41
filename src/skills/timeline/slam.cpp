// The sabre comes down, and a shock runs through the ground to the target.
#include "effects/weight/camera_motion.hpp"
#include "engine/math/random_points.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

// Plays the cues that lead up to the blow; Land takes over with the impact. The whoosh is placed
// from contact, so with contact at 1 s it sounds at 0.6 s.
void Tick(const Moment& now, float contact) {
    if (now.Once(0.03f)) {
        Sfx("sfx_ground_charge", 0.65f);
    }
    if (now.Once(0.3f)) {
        Sfx("sfx_stomp", 0.9f);
    }
    if (now.Once(contact - 0.4f)) {
        Sfx("sfx_whoosh_huge", 0.9f);
    }
    // The sounds stand above this line so that they are heard even when the move is not drawn.
    if (!now.draws) {
        return;
    }
    if (now.Once(0.03f)) {
        now.pieces.StanceRing(now.me, 0.5f, 0.6f);
    }
    if (now.Every(0.06f, {.to = 0.3f})) {
        now.pieces.Puff(now.me + Vec3(RandomInDisc() * now.Metres(0.5f), 0), 0.4f, 0.5f, 0.3f);
    }
    if (now.Once(0.3f)) {
        now.pieces.DustRing(now.me, 1, 10, 0.55f);
    }
}

/// Cracks and dust that run along the ground.
void RunShock(const Moment& now, Vec3 from, Vec3 to, float seconds) {
    const float metres = Distance(from, to) / now.rig.M;
    // One step for each 0.7 m, held between 2 and 8: 3.5 m gives 5 steps, 0.5 m still gives 2, and
    // 10 m stops at 8.
    const int steps = std::clamp(RoundToInt(metres / 0.7f), 2, 8);
    // Begins at 1, since BreakGround already covers the starting point; the last step falls on the
    // target after the full time.
    for (int i = 1; i <= steps; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(steps);
        Later(now.rig, seconds * share,
              [at = Lerp(from, to, share), way = to - from](const Pieces& pieces) {
                  pieces.Puff(at, 0.6f, 0.45f, 0.5f);
                  pieces.Crack(at, way, {0.8f, 0.12f}, 0.9f);
              });
    }
}

void BreakGround(const Moment& now, Vec3 at) {
    constexpr Color kPale{1, 0.9f, 0.7f};
    const Pieces& pieces = now.pieces;
    pieces.Flash(at + now.Up(0.25f), 2.4f, kPale, 0.14f);
    pieces.Ring(at, {0.5f, 4.2f}, GOLD, 0.45f);
    pieces.Ring(at, {0.4f, 3.6f}, kPale, 0.3f);
    // Comes 0.07 s late and ends smaller, so it follows the two rings above as a second wave.
    Later(now.rig, 0.07f, [at](const Pieces& then) { then.Ring(at, {0.3f, 2.8f}, BRONZE, 0.55f); });
    pieces.Wheel(at, 2.6f, 0.55f);
    pieces.CrackStar(at, 2.6f, 1.8f);
    pieces.DustRing(at, 1.8f, 16, 0.9f);
    pieces.Debris(at, 10);
    CamImpulse::Kick({.direction = -kUp, .pixels = 5.5f, .seconds = 0.26f, .zoom = 0.018f});
}

void Burst(const Pieces& pieces, Vec3 at, Vec3 above, float radius) {
    constexpr Color kSpark{1, 0.88f, 0.6f};
    // The radius is in metres. A radius of 2 makes the ring grow from 0.5 m to 2.2 m in width.
    pieces.Ring(at, {0.5f, 1.1f * radius}, GOLD, 0.38f);
    pieces.DustRing(at, 0.8f * radius, 12, 0.7f);
    pieces.Flash(above, 1.8f, kSpark, 0.12f);
    CamImpulse::Kick({.direction = -kUp, .pixels = 3, .seconds = 0.14f});
}

void Land(const Moment& now) {
    constexpr float kUsualRadius = 2;
    const FixedSkills::Aim& aim = now.aim;
    const Vec3 at = now.me + now.Ahead(0.55f);
    const Vec3 far = aim.SkillTarget;
    // The shock runs at 9 m/s, so 2.7 m takes 0.3 s. Under 1.08 m the time stays at 0.12 s and
    // beyond 3.6 m at 0.4 s, so it can be seen and yet never holds the hit back for long.
    const float seconds = std::clamp(Distance(at, far) / now.Metres(9), 0.12f, 0.4f);
    Sfx("sfx_slam", 1);
    Runner::After(0.08f, [] { Sfx("sfx_debris", 0.6f); });
    if (now.draws) {
        // The aim gives its radius in stage units while Burst expects metres; zero or less means
        // none was given.
        const float radius = aim.SkillRadius > 0 ? aim.SkillRadius / now.rig.M : kUsualRadius;
        BreakGround(now, at);
        RunShock(now, at, far, seconds);
        Later(now.rig, seconds, [far, above = far + now.Up(0.3f), radius](const Pieces& pieces) {
            Burst(pieces, far, above, radius);
        });
    }
    // Stands outside the drawing branch and uses Runner directly instead of Later, so the target
    // reacts even when nothing is drawn or the hero has fallen. The same delay lets it meet the
    // last step of the shock and the burst.
    Runner::After(seconds, [target = aim.SkillTargetObj, shake = now.Metres(0.12f)] {
        Sfx("sfx_hit_heavy", 0.8f);
        React(target, shake, 0.34f);
        Flush();
    });
}

}  // namespace

const Move kSlam{Tick, Land};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
