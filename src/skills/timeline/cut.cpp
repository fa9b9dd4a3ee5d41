// A cut with the great sabre, after a run-up.
#include "effects/weight/camera_motion.hpp"
#include "skills/timeline/moment.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

void Tick(const Moment& now, float contact) {
    if (now.Once(0.05f)) {
        Sfx("sfx_cloth", 0.5f);
    }
    if (now.Once(0.32f)) {
        Sfx("sfx_stomp", 0.75f);
    }
    if (now.Once(contact - 0.26f)) {
        Sfx("sfx_whoosh_heavy", 0.85f);
    }
    if (now.draws && now.Once(0.32f)) {
        now.pieces.DustKick(now.me, -now.aim.SkillDir, 0.9f);
    }
    if (now.draws && now.Every(0.1f, {.from = 0.36f, .to = 1.05f})) {
        now.pieces.Puff(now.me - now.Ahead(0.2f), 0.45f, 0.45f, 0.35f);
    }
}

void Land(const Moment& now) {
    const auto& [target, direction, length, radius, node] = now.aim;
    Sfx("sfx_hit_chop", 0.95f);
    if (now.draws) {
        const Vec3 at = now.TargetPoint();
        now.pieces.Flash(at + now.Up(0.5f), 2.4f, IVORY, 0.14f);
        now.pieces.SlashMark(at + now.Up(0.55f), direction, 2.6f, 0.16f);
        now.pieces.DustRing(at, 1.1f, 10, 0.7f);
        now.pieces.Crack(at, direction, {1.8f, 0.26f}, 1.4f);
        CamImpulse::Kick({.direction = direction, .pixels = 2.2f, .seconds = 0.12f});
    }
    React(node, now.Metres(0.07f), 0.22f);
    Flush();
}

}  // namespace

const Move kCut{Tick, Land};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
