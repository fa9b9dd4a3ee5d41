// Qi gathers around the blade, and is thrown at the target as a crescent.
#include "effects/weight/camera_motion.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

constexpr float kGatheringStarts = 0.25f;

void Gather(const Moment& now, float contact) {
    // Grows from 0 at the start to 1 at contact - 0.15, and the clamp holds it there until Tick
    // stops calling at contact - 0.08. With a contact of 1 the strength is half at 0.55 and full
    // at 0.85.
    const float share = Clamp01((now.t - kGatheringStarts) / (contact - 0.4f));
    const float size = 0.8f + share;
    const Vec3 core = now.BladePoint(0.45f);
    // One at first, two in the middle and three towards the end: a share of 0.1 rounds 1.2 to 1,
    // and 0.9 rounds 2.8 to 3.
    now.DrawInQi(core, {.count = RoundToInt(1 + 2 * share),
                        .distance = {0.6f, 1.1f},
                        .life = {0.28f, 0.45f},
                        .size = {0.05f * size, 0.1f * size},
                        .color = {1, 0.8f, 0.45f, 0.55f + 0.35f * share}});
    const Vec3 shown = now.rig.RoomToWorld(core);
    if (now.Every(0.09f)) {
        now.pieces.QiMote(shown, 1.4f - 0.5f * share, 0.32f);
    }
    // Swings by 8 percent either way, a little under five times a second.
    const float flicker = 1 + 0.08f * std::sin(30 * now.t);
    now.pieces.GlowAt(shown, (0.6f + 0.9f * share) * flicker, 0.55f + 0.45f * share);
}

void Tick(const Moment& now, float contact) {
    if (now.Once(0.08f)) {
        Sfx("sfx_stomp", 0.55f);
        Sfx("sfx_qi_charge", 0.6f);
        if (now.draws) {
            now.pieces.StanceRing(now.me, 1.5f, 0.95f);
            now.pieces.DustRing(now.me, 0.8f, 8, 0.6f);
        }
    }
    if (now.draws && now.In({.from = kGatheringStarts, .to = contact - 0.08f})) {
        Gather(now, contact);
    }
    if (now.Once(contact - 0.3f)) {
        Sfx("sfx_whoosh_heavy", 0.7f);
    }
}

void Release(const Moment& now, Vec3 from, float seconds) {
    constexpr Color kRelease{1, 0.85f, 0.5f};
    now.pieces.Flash(now.Anchors().BladeTipWorld(), 1.6f, kRelease, 0.1f);
    now.pieces.Crescent({.from = from,
                         .to = now.aim.SkillTarget + now.Up(0.55f),
                         .seconds = seconds,
                         .width = 3.6f});
    CamImpulse::Kick({.direction = now.aim.SkillDir, .pixels = 1.6f, .seconds = 0.1f});
}

void Burst(const Pieces& pieces, Vec3 at, Vec3 chest, Vec3 direction) {
    constexpr Color kSpark{1, 0.86f, 0.55f};
    pieces.Flash(chest, 2.2f, kSpark, 0.14f);
    pieces.DustRing(at, 1, 9, 0.65f);
    // A quarter turn of the direction within the plane of x and y, so the mark lies across the
    // flight: (1, 0) becomes (0, 1).
    pieces.SlashMark(chest, {-direction.y, direction.x}, 2.4f, 0.16f);
    CamImpulse::Kick({.direction = direction, .pixels = 2.6f, .seconds = 0.14f});
}

void Land(const Moment& now) {
    constexpr float kTravel = 0.42f;
    const FixedSkills::Aim& aim = now.aim;
    const Vec3 from = now.me + now.Ahead(0.5f) + now.Up(0.55f);
    const Vec3 at = now.TargetPoint();
    // A target that stands nearer than the point aimed at is struck on the way there.
    const float wholeWay = std::max(Distance(aim.SkillTarget, from), 0.001f);
    // The crescent needs kTravel for the whole way, so a target 3 away on a way of 6 is hit after
    // 0.21 s. The cap keeps one beyond the aimed point from being hit after the flight has ended.
    const float hit = kTravel * std::min(1.0f, Distance(at, from) / wholeWay);
    Sfx("sfx_qi_release", 0.95f);
    if (now.draws) {
        Release(now, from, kTravel);
        Later(now.rig, hit,
              [at, chest = at + now.Up(0.55f), direction = aim.SkillDir](const Pieces& pieces) {
                  Burst(pieces, at, chest, direction);
              });
    }
    // Runs whether or not anything is drawn. What it needs is copied, as the moment is only
    // borrowed and may be gone by then.
    Runner::After(hit, [target = aim.SkillTargetObj, shake = now.Metres(0.09f)] {
        Sfx("sfx_qi_hit", 0.8f);
        React(target, shake, 0.26f);
        Flush();
    });
}

}  // namespace

const Move kWave{Tick, Land};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
