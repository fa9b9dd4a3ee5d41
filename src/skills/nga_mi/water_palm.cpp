// A bolt of water and ice gathers in the hero's hand, flies at the target and bursts on it.
#include <memory>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/usual_frames.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/on_target.hpp"
#include "skills/toolkit/seq.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The clock of the water palm, in seconds.
constexpr float T_ALIGN = 0.35f;
// The needle starts to show here, and its 0.0466667 seconds of growth in DrawCharge end at
// T_RELEASE.
constexpr float T_FORM = 0.62f;
constexpr float T_RELEASE = 0.6666667f;
constexpr float T_FLIGHT = 0.2f;
// 0.6666667 + 0.2 = 0.8666667, the same wait as kContact in palm_numbers.cpp; change both
// together, or the damage numbers no longer appear as the bolt lands.
constexpr float T_CONTACT = T_RELEASE + T_FLIGHT;
// Leaves 0.4833333 seconds after the contact, enough for the crack's 0.42 and the rising mist's
// 0.45.
constexpr float T_END = 1.35f;
// Measured on the palm's own clock, which runs at 0.08 of its pace during the stop, so it lasts
// 0.05 / 0.08 = 0.625 seconds of fx.t.
constexpr float HITSTOP = 0.05f;

/// The flying palm of water. Its own clock nearly stands still for a moment at the contact.
class Palm {
public:
    bool operator()(Seq& fx);

private:
    struct Shard {
        Vec3 p{0};
        Vec3 v{0};
        float rot = 0;
        float spin = 0;
        float s = 0;
        float life = 0;
    };
    struct Wake {
        Vec3 at{0};
        float time = 0;
    };

    // Sets only to3 and hand, and leaves the clock, the flags and the lists as they are, so each
    // cast needs a newly made Palm.
    void Begin(Seq& fx);
    void Advance(float seconds);
    void FollowHand(const Seq& fx);
    void Release(Seq& fx);
    void Contact(Seq& fx);
    void ThrowShards();
    void MoveShards(float seconds);

    Vec3 Head() const;

    void Draw(const Seq& fx) const;
    void DrawCharge(const Seq& fx) const;
    void DrawFlash(const Seq& fx) const;
    void DrawFlight(const Seq& fx) const;
    void DrawWake(const Seq& fx) const;
    void DrawBurst(const Seq& fx) const;
    void DrawMist(const Seq& fx) const;
    void DrawShards(const Seq& fx) const;

    float t = 0;
    // The chest-high point above aim.g, fixed in Begin; the flight does not follow a target that
    // moves later.
    Vec3 to3{0};
    Vec3 hand{0};  ///< where the bolt gathers; once released, where it came from
    Vec3 dir = kForward;
    bool released = false;
    float stopT = -1;  ///< when it struck; below 0 before
    std::vector<Shard> shards{};
    std::vector<Wake> wake{};
    UsualFrames frames{};
    // Null until the contact. Being shared, it lets Palm be copied, and copies made after the
    // contact would move the same recoil.
    std::shared_ptr<Recoil> recoil_{};
};

// One step of the effect. The order matters: the clock moves first, the hand is followed until the
// release freezes it, and drawing comes last so that it shows this step's state. Release and
// contact are tested in turn, so one very long step can do both.
bool Palm::operator()(Seq& fx) {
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
        frames.Pass(seconds);
        frames.Add(wake, {Head(), t});
        if (t >= T_CONTACT) {
            Contact(fx);
        }
    }
    // The shards hang at the point of contact until the stop is over, though their lives already
    // run from T_CONTACT.
    if (stopT >= 0 && t - stopT >= HITSTOP) {
        MoveShards(seconds);
    }
    // The recoil gets the full step, not the slowed one.
    if (recoil_) {
        recoil_->Tick(seconds);
    }
    Draw(fx);
    return t <= T_END;
}

void Palm::Begin(Seq& fx) {
    constexpr float kChestHeight = 0.9f;
    to3 = Gd(fx.aim.g, kChestHeight);
    // Kept only if FollowHand never finds a hand: the bolt then gathers on the target instead of
    // at the origin.
    hand = to3;
    fx.Sound(
        "elem_thuy",
        {.priority = ZarnPrio::PlayerAction, .volume = 0.35f, .at = fx.aim.from, .screen = false});
    Log::Info("[BENCH] NM96 bat dau");
}

void Palm::Advance(float seconds) {
    constexpr float kStoppedPace = 0.08f;
    // Tested before the clock moves, so the step that makes the contact runs at full pace and the
    // slowing begins with the next one. A step of 0.02 then adds 0.0016.
    const bool isStopped = stopT >= 0 && t - stopT < HITSTOP;
    t += isStopped ? kStoppedPace * seconds : seconds;
}

void Palm::FollowHand(const Seq& fx) {
    if (const Handle<ZARN_Char3D> hero = fx.aim.cast.hero) {
        // A missing anchor keeps the last known place, so the bolt does not jump.
        hand = HeroAnchors(hero->Rig()).RightHandW3D().value_or(hand);
    }
}

void Palm::Release(Seq& fx) {
    released = true;
    const Vec3 way = Normalized(to3 - hand);
    // Hand and target may coincide, as when no hand was found and the value from Begin stood;
    // kForward then gives the shards a direction to fly in.
    dir = way == Vec3(0) ? kForward : way;
    fx.Sound(
        "nm_palm_release",
        {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from, .screen = false});
}

void Palm::Contact(Seq& fx) {
    stopT = t;
    // Counted before ThrowShards, which takes its seed from this counter too.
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

void Palm::ThrowShards() {
    constexpr int kShards = 6;
    const Vec3 ahead = Normalized(Gd(dir, 0));
    // The same counts give the same spray: 3 casts and 2 contacts make the seed 3 * 7 + 2 = 23.
    // Adding or moving a Range call changes the draws that follow it.
    Random random(ZARN_SkillBench::counts.Casts * 7 + ZARN_SkillBench::counts.Contacts);
    for (int i = 0; i < kShards; ++i) {
        // Turns the level direction by up to 75 degrees to either side, so the splinters fan out
        // ahead and none flies back towards the hero.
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

void Palm::MoveShards(float seconds) {
    constexpr float kGravity = 7.5f;
    constexpr float kDrag = 1.2f;
    constexpr float kRestHeight = 0.03f;
    for (Shard& shard : shards) {
        shard.p += shard.v * seconds;
        // The place has already moved with the old speed; gravity now comes before the drag. The
        // drag factor stays positive for steps shorter than 1 / 1.2 = 0.83 seconds.
        shard.v = (shard.v - kUp * (kGravity * seconds)) * (1 - kDrag * seconds);
        shard.rot += shard.spin * seconds;
        if (shard.p.y < kRestHeight) {
            shard.p.y = kRestHeight;
            // A bounce: the fall is turned round at a fifth of its speed, -2 becoming 0.4, and the
            // slide keeps 0.3 of its own. Setting the height first keeps the shard from sinking.
            shard.v *= Vec3(0.3f, -0.2f, 0.3f);
            shard.spin *= 0.4f;
        }
    }
}

Vec3 Palm::Head() const {
    // Has a meaning only from the release on; at t = 0.7666667 the bolt is halfway.
    return Lerp(hand, to3, (t - T_RELEASE) / T_FLIGHT);
}

// ---- How it looks

constexpr Color ICE{0.82f, 0.93f, 1};
constexpr Color WATER{0.55f, 0.8f, 1};
constexpr Color WHITE = kWhite;

/// Eases from 0 to 1 over so many seconds.
float Eased(float since, float seconds) {
    return SmoothStep(0, 1, since / seconds);
}

/// For this frame alone: palms take their steps just before the quads age.
QuadLook Now(const Seq& fx, QuadLook look) {
    look.life = 1.01f * (fx.t - fx.t0);  // also when the next frame is much shorter
    look.hold = 1;
    return look;
}

/// For this frame alone, and drawn out between two points.
QuadLook Between(const Seq& fx, Vec3 from, Vec3 to, QuadLook look) {
    look.at = from;
    look.d = Normalized(to - from);
    look.len = Distance(from, to);
    return Now(fx, look);
}

void Palm::Draw(const Seq& fx) const {
    // T_RELEASE plus the 0.05 seconds in which the spiral fades, so the charge still shows briefly
    // around the hand after the release.
    constexpr float kChargeEnds = 0.7166667f;
    fx.BiasAt(Feet(fx.aim.cast.hero, fx.aim.from));
    if (t < kChargeEnds) {
        DrawCharge(fx);
    }
    if (!released) {
        return;
    }
    DrawFlash(fx);
    if (stopT < 0) {
        DrawFlight(fx);
    } else {
        DrawBurst(fx);
        DrawMist(fx);
        DrawShards(fx);
    }
    DrawWake(fx);
}

void Palm::DrawCharge(const Seq& fx) const {
    // Rises from t = 0.35 to 0.62 while the spiral shrinks from 0.34 to 0.12; at 0.485 it is 0.5
    // and the spiral's size 0.23.
    const float gathered = Eased(t - T_ALIGN, 0.27f);
    const float spiral = Eased(t - 0.08f, 0.27f) * (1 - Eased(t - T_RELEASE, 0.05f));
    fx.Bill(SPIRAL, Now(fx, {.at = hand,
                             .size = 0.34f - 0.22f * gathered,
                             .color = WATER.WithAlpha(0.75f * spiral),
                             .rot = -520 * t}));
    fx.Bill(CORE, Now(fx, {.at = hand,
                           .size = 0.05f + 0.11f * Eased(t - T_ALIGN, 0.3166667f),
                           .color = WHITE.WithAlpha(0.9f * gathered)}));
    const float formed = Eased(t - T_FORM, 0.0466667f);
    const Vec3 ahead = Flat(to3 - hand) * SZ();
    fx.Stretch(NEEDLE, Between(fx, hand - ahead * 0.05f, hand + ahead * (0.55f * formed),
                               {.size = 0.07f, .color = ICE.WithAlpha(formed)}));
}

void Palm::DrawFlash(const Seq& fx) const {
    const float since = t - T_RELEASE;
    const float grown = Clamp01(since / 0.12f);
    fx.Bill(STAR, Now(fx, {.at = hand,
                           .size = 0.1f + 0.1f * grown,
                           .color = WHITE.WithAlpha(0.9f * (1 - grown)),
                           .rot = 12}));
    fx.Bill(CORE,
            Now(fx, {.at = hand, .size = 0.32f, .color = WATER.WithAlpha(0.45f * (1 - grown))}));
    fx.Ground(CORE, Now(fx, {.at = Gd(hand),
                             .size = 0.5f,
                             .color = WATER.WithAlpha(0.4f * (1 - Clamp01(4 * since)))}));
}

void Palm::DrawFlight(const Seq& fx) const {
    const Vec3 head = Head();
    const Vec3 ahead = dir * SZ();
    // No tail reaches back beyond the hand.
    const auto behind = [&](float length) {
        return head - dir * std::min(length * SZ(), Distance(hand, head));
    };
    fx.Stretch(STREAK, Between(fx, behind(0.95f), head + ahead * 0.05f,
                               {.size = 0.075f, .color = ICE.WithAlpha(0.85f)}));
    fx.Stretch(NEEDLE,
               Between(fx, behind(0.6f), head + ahead * 0.2f, {.size = 0.07f, .color = WHITE}));
    fx.Stretch(FILAMENT, Between(fx, behind(1.1f), behind(0.2f),
                                 {.size = 0.05f, .color = WATER.WithAlpha(0.55f), .alpha = true}));
}

void Palm::DrawWake(const Seq& fx) const {
    constexpr float kLife = 0.35f;
    // Takes every other sample. As samples are not removed, each keeps its index, and with it its
    // puff and its angle of 37 times i; old ones are passed over by age.
    for (std::size_t i = 0; i < wake.size(); i += 2) {
        const float age = t - wake[i].time;
        if (age <= kLife) {
            fx.Bill(MIST, Now(fx, {.at = wake[i].at - kUp * (0.15f * age),
                                   .size = 0.09f + 0.25f * age,
                                   .color = ICE.WithAlpha(0.28f * (1 - age / kLife)),
                                   .alpha = true,
                                   .rot = 37.0f * i}));
        }
    }
}

void Palm::DrawBurst(const Seq& fx) const {
    // Counted from T_CONTACT, not stopT, so a step that lands late shows the burst already under
    // way: t = 0.88 gives 0.0133.
    const float since = t - T_CONTACT;
    const float flash = Clamp01(since / 0.08f);
    fx.Bill(
        CORE,
        Now(fx, {.at = to3, .size = 0.22f + 0.1f * flash, .color = WHITE.WithAlpha(1 - flash)}));
    const float share = Clamp01(since / 0.42f);
    fx.Bill(CRACK, Now(fx, {.at = to3,
                            .size = 0.35f + 0.27f * Eased(share, 0.3f),
                            .color = ICE.WithAlpha(0.95f * (1 - Eased(share - 0.25f, 0.75f))),
                            .rot = ScreenAng(dir)}));
    for (int star = 0; star < 4; ++star) {
        const float age = 4 * (since - 0.04f * star);
        if (age > 0 && age < 1) {
            const Vec3 aside =
                ZARN_World3D::ScreenVec(std::cos(2.1f * star), std::sin(2.7f * star));
            fx.Bill(STAR, Now(fx, {.at = to3 + aside * (0.35f * SZ()),
                                   .size = 0.12f * (1 - age),
                                   .color = WHITE.WithAlpha(0.8f * (1 - age)),
                                   .rot = 23.0f * star}));
        }
    }
    fx.Ground(CORE, Now(fx, {.at = Gd(to3),
                             .size = 0.55f,
                             .color = WATER.WithAlpha(0.5f * (1 - Clamp01(since / 0.3f)))}));
}

void Palm::DrawMist(const Seq& fx) const {
    const float since = t - T_CONTACT;
    const float share = Clamp01(since / 0.45f);
    const float low = Clamp01(2 * since);
    fx.Bill(MIST, Now(fx, {.at = to3 + kUp * (0.1f * share),
                           .size = 0.3f + 0.5f * share,
                           .color = ICE.WithAlpha(0.5f * (1 - share)),
                           .alpha = true,
                           .rot = 40 * since}));
    fx.Ground(MIST, Now(fx, {.at = Gd(to3, 0.04f),
                             .size = 0.35f + 0.25f * low,
                             .color = ICE.WithAlpha(0.35f * (1 - low)),
                             .alpha = true,
                             .rot = 30}));
}

void Palm::DrawShards(const Seq& fx) const {
    for (std::size_t i = 0; i < shards.size(); ++i) {
        const Shard& shard = shards[i];
        // ThrowShards sets life to at least 0.35, so this never divides by zero. Squaring the
        // share below keeps a shard bright at first: at half its life alpha is still 0.75.
        const float share = (t - T_CONTACT) / shard.life;
        if (share < 1) {
            fx.Bill(SHARD[i % std::size(SHARD)], Now(fx, {.at = shard.p,
                                                          .size = shard.s,
                                                          .color = ICE.WithAlpha(1 - share * share),
                                                          .rot = shard.rot}));
        }
    }
}

}  // namespace

EffectStep WaterPalm() {
    return Palm{};
}

}  // namespace Orvessa::Keepwright::Skills
