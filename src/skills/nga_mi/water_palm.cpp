#include "skills/nga_mi/water_palm.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/nga_mi/water_palm_times.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

bool WaterPalm::operator()(Seq& fx) {
    if (fx.First()) {
        Begin(fx);
    }
    const float seconds = fx.t - fx.t0;
    Advance(seconds);
    if (!released) {
        FollowHand(fx);
        if (t >= T_RELEASE) {
            Release(fx);
        }
    }
    if (released && stopT < 0) {
        wake.push_back({Head(), t});
        if (t >= T_CONTACT) {
            Contact(fx);
        }
    }
    if (stopT >= 0 && t - stopT >= HITSTOP) {
        MoveShards(seconds);
    }
    if (recoil_) {
        recoil_->Tick(seconds);
    }
    Draw(fx);
    return t <= T_END;
}

void WaterPalm::Begin(Seq& fx) {
    constexpr float kChestHeight = 0.9f;
    const Vec3 target = fx.aim.cast.to2;
    to3 = ZARN_World3D::To3D(target, kChestHeight).value_or(fx.aim.g + kUp * kChestHeight);
    hand = ZARN_World3D::To3D(target, 1).value_or(to3);
    fx.Sound(
        "elem_thuy",
        {.priority = ZarnPrio::PlayerAction, .volume = 0.35f, .at = fx.aim.from, .screen = false});
    Log::Info("[BENCH] NM96 bat dau");
}

void WaterPalm::Advance(float seconds) {
    constexpr float kStoppedPace = 0.08f;
    const bool isStopped = stopT >= 0 && t - stopT < HITSTOP;
    t += isStopped ? kStoppedPace * seconds : seconds;
}

void WaterPalm::FollowHand(const Seq& fx) {
    if (const Handle<ZARN_Char3D> hero = fx.aim.cast.hero) {
        hand = HeroAnchors(hero->Rig()).RightHandW3D().value_or(hand);
    }
}

void WaterPalm::Release(Seq& fx) {
    released = true;
    const Vec3 way = Normalized(to3 - hand);
    dir = way == Vec3(0) ? kForward : way;
    fx.Sound(
        "nm_palm_release",
        {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from, .screen = false});
}

void WaterPalm::Contact(Seq& fx) {
    stopT = t;
    ++ZARN_SkillBench::counts.Contacts;
    fx.aim.dir = dir;
    fx.Impact(BANG, SIGNATURE, to3, 0.6f, "NM96");
    fx.Impact(THUY, HEAVY, to3, 1.5f, "NM96_WET");
    ThrowShards();
    recoil_ = std::make_shared<Recoil>(fx.aim.cast.target, ZARN_World3D::ScreenDir(dir));
    fx.Sound("nm_palm_contact", {.volume = 0.9f, .screen = false});
    fx.Sound("elem_thuy", {.volume = 0.45f, .delay = 0.06f, .screen = false});
    Log::Info("[BENCH] NM96 CHAM t={}", Format::Number(t, "0.00"));
}

void WaterPalm::ThrowShards() {
    constexpr int kShards = 6;
    const Vec3 ahead = Normalized(Gd(dir, 0));
    Random random(ZARN_SkillBench::counts.Casts * 7 + ZARN_SkillBench::counts.Contacts);
    for (int i = 0; i < kShards; ++i) {
        const Vec3 outward = Euler(0, random.Range(-75.0f, 75.0f), 0) * ahead;
        const float speed = random.Range(1.6f, 4.0f);
        const float lift = random.Range(1.2f, 3.4f);
        shards.push_back({.p = to3,
                          .v = outward * speed + kUp * lift,
                          .rot = random.Range(0.0f, 360.0f),
                          .spin = random.Range(-540.0f, 540.0f),
                          .s = random.Range(0.07f, 0.16f),
                          .life = random.Range(0.35f, 0.65f)});
    }
}

void WaterPalm::MoveShards(float seconds) {
    constexpr float kGravity = 7.5f;
    constexpr float kDrag = 1.2f;
    constexpr float kRestHeight = 0.03f;
    for (Shard& shard : shards) {
        shard.p += shard.v * seconds;
        shard.v = (shard.v - kUp * (kGravity * seconds)) * (1 - kDrag * seconds);
        shard.rot += shard.spin * seconds;
        if (shard.p.y < kRestHeight) {
            shard.p.y = kRestHeight;
            shard.v *= Vec3(0.3f, -0.2f, 0.3f);
            shard.spin *= 0.4f;
        }
    }
}

Vec3 WaterPalm::Head() const {
    return Lerp(hand, to3, (t - T_RELEASE) / T_FLIGHT);
}

}  // namespace Orvessa::Keepwright::Skills
