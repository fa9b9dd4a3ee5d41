// Bôn Lôi: the hero charges with the spear ahead, in a trail of lightning.
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/usual_frames.hpp"
#include "engine/scene/time.hpp"
#include "skills/skill_bench.hpp"
#include "skills/spear/dash_dragon.hpp"
#include "skills/spear/inst.hpp"
#include "skills/spear/items.hpp"
#include "skills/spear/light_brush.hpp"
#include "skills/thien_vuong/charge_sparks.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// What a charging spearman leaves behind: lightning after the spear, embers under the feet.
class ChargeTrail {
public:
    /// In every frame of the charge, with the skill's age.
    void Add(Vec3 tip, Vec3 feet, float t);
    // A ribbon needs two points. The feet's trail is fed in the same frames, so the tip's speaks
    // for both.
    bool IsEmpty() const { return tTrail.size() < 2; }

    void EmitTrack(LightBrush& brush, float t) const;
    /// It stays attached to the tip. With less detail it is short, or without its glow.
    void EmitLightning(LightBrush& brush, float t, float fade, int lod) const;

private:
    struct Trace {
        Vec3 at{0};
        float time = 0;
    };

    std::vector<Trace> tTrail;  ///< of the spear's tip
    std::vector<Trace> gTrail;  ///< of the feet
    UsualFrames tFrames_;
    UsualFrames gFrames_;
    // Drawn once for each charge, so that two spearmen's bolts differ while each can repeat its
    // own shape.
    std::uint64_t seed_ = Random::Shared().Next();
};

void ChargeTrail::Add(Vec3 tip, Vec3 feet, float t) {
    // Each trail has its own frame keeper, and both are told of the frame before either adds a
    // point.
    for (UsualFrames* frames : {&tFrames_, &gFrames_}) {
        frames->Pass(Time::Delta());
    }
    tFrames_.Add(tTrail, {tip, t});
    gFrames_.Add(gTrail, {Skills::Gd(feet, 0.035f), t});
}

void ChargeTrail::EmitTrack(LightBrush& brush, float t) const {
    std::vector<Knot> scorch;
    std::vector<Knot> ember;
    for (const Trace& trace : gTrail) {
        // Points are never removed; they fade out by age. The scorch is gone after 0.8 seconds and
        // the ember after 0.5: at 0.25 their alphas are about 0.21 and 0.28.
        const float age = t - trace.time;
        scorch.push_back({.at = trace.at,
                          .w = 0.2f,
                          .c = {0.12f, 0.09f, 0.05f, 0.3f * Clamp01(1 - age / 0.8f)}});
        ember.push_back(
            {.at = trace.at, .w = 0.045f, .c = {1, 0.72f, 0.3f, 0.55f * Clamp01(1 - 2 * age)}});
    }
    brush.emitCat = CAT_CRACK;
    // Only the dark scorch covers what lies below. The flag belongs to the brush and outlasts the
    // call, so it is put back before the ember, which glows on top.
    brush.covers = true;
    brush.Ribbon(scorch, /*flat=*/true);
    brush.covers = false;
    brush.Ribbon(ember, /*flat=*/true);
}

void ChargeTrail::EmitLightning(LightBrush& brush, float t, float fade, int lod) const {
    constexpr float kJitter = 0.18f;  // metres
    constexpr float kShapesASecond = 30;
    const float memory = lod == 2 ? 0.12f : 0.24f;
    // The seed changes 30 times a second, whatever the frame rate. At 0.50 and 0.52 seconds the
    // product truncates to 15, giving the same random numbers; at 0.54 it is 16, and the bolt
    // jumps.
    Random random(seed_ + static_cast<std::uint64_t>(t * kShapesASecond) * 7919);
    std::vector<Knot> bolt;
    for (const Trace& trace : tTrail) {
        const float age = t - trace.time;
        if (age > memory) {
            continue;
        }
        // The newest point gets no jitter, which is what holds the bolt to the spear. The others
        // move up to 0.09 metres along each axis of the view.
        const Vec2 aside =
            &trace == &tTrail.back() ? Vec2(0) : Vec2(random.Value(), random.Value()) - 0.5f;
        const Vec3 jitter = (brush.view.R * aside.x + brush.view.U * aside.y) * kJitter;
        bolt.push_back({.at = trace.at + jitter,
                        .w = 0.03f,
                        .c = {1, 0.96f, 0.85f, 0.95f * fade * (1 - age / memory)}});
    }
    brush.emitCat = CAT_LIGHTNING;
    brush.Ribbon(bolt);
    if (lod < 2) {
        // The same points again, three times as wide and at half the alpha, make the glow around
        // the core.
        for (Knot& knot : bolt) {
            knot.w = 0.09f;
            knot.c = {1, 0.7f, 0.25f, knot.c.a / 2};
        }
        brush.Ribbon(bolt);
    }
}

using Skills::Gd;

/// The ground breaks open, and glows in the cracks for a while.
void BreakGround(Vec3 at) {
    constexpr int kCracks = 7;
    constexpr int kJoints = 5;
    for (int i = 0; i < kCracks; ++i) {
        // Seven times 51.4 degrees is nearly a full circle. With up to 18 degrees of chance either
        // way, neighbours still set out at least 15 degrees apart.
        const float degrees = 51.4f * static_cast<float>(i) + RandomBetween(-18, 18);
        const float step = RandomBetween(0.6f, 1.4f) / kJoints;
        Item crack{.k = K::CRACK,
                   .p = at,
                   .life = 1.5f,
                   .c = {0.13f, 0.09f, 0.05f, 0.75f},
                   .cat = CAT_CRACK,
                   .w = 0.05f,
                   .fin = 0.03f,
                   .alpha = true,
                   .pts = {Gd(at, 0.03f)}};
        for (int joint = 0; joint < kJoints; ++joint) {
            // Each joint strays from the crack's main direction and not from the joint before, so
            // the crack zigzags without curling back. Its five steps add up to 0.6 to 1.4 metres.
            crack.pts.push_back(crack.pts.back() +
                                Skills::Compass(degrees + RandomBetween(-30, 30)) * step);
        }
        Items::Add(crack);
        // The same path once more as a thin glow. It dies after 0.55 seconds, while the dark crack
        // stays for 1.5.
        crack.life = 0.55f;
        crack.c = {1, 0.7f, 0.25f, 0.85f};
        crack.w = 0.018f;
        crack.alpha = false;
        Items::Add(crack);
    }
    Items::Add({.k = K::GQUAD,
                .p = at,
                .life = 1.4f,
                .s0 = 0.9f,
                .s1 = 1.1f,
                .c = {0.1f, 0.07f, 0.04f, 0.35f},
                .cat = CAT_CRACK,
                .fin = 0.04f,
                .alpha = true});
}

/// A star and a glow. Both sizes run from birth to end.
struct Burst {
    Vec2 star{0};
    float starLife = 0;
    Vec2 glow{0};
    Color glowColor{};
    Category cat = CAT_BURST;
};

void BurstFlash(Vec3 at, const Burst& burst) {
    StarFlash({.p = at,
               .life = burst.starLife,
               .s0 = burst.star.x,
               .s1 = burst.star.y,
               .cat = burst.cat,
               .fin = 0.06f});
    Items::Add({.p = at,
                .life = 0.22f,
                .s0 = burst.glow.x,
                .s1 = burst.glow.y,
                .c = burst.glowColor,
                .cat = burst.cat});
}

/// Adds it as a golden ring that runs along the ground.
void ShockRing(Item ring) {
    ring.k = K::GRING;
    ring.c = GOLD;
    ring.cat = CAT_SHOCK;
    Items::Add(std::move(ring));
}

/// Sparks fly off the tip; in full, the ground below breaks open.
void ChargeStrike(Vec3 tip, Vec3 dir, Vec3 ground, int lod) {
    // `lod` is used as an index here and in `BlContact`, so it must be 0, 1 or 2, with 0 the
    // fullest.
    constexpr int kSparks[] = {9, 5, 3};  // by detail
    BurstFlash(tip, {.star = {0.5f, 1},
                     .starLife = 0.14f,
                     .glow = {0.6f, 1.4f},
                     .glowColor = {1, 0.72f, 0.3f, 0.55f}});
    for (int i = 0; i < kSparks[lod]; ++i) {
        Items::Add({.k = K::STRK,
                    .p = tip,
                    .life = RandomBetween(0.1f, 0.2f),
                    .s0 = RandomBetween(0.3f, 0.6f),
                    .s1 = RandomBetween(0.6f, 1.4f),
                    .c = i % 3 == 0 ? WGOLD : GOLD,
                    .cat = CAT_BURST,
                    .d = Normalized(Cone(dir, 75) + kUp * RandomBetween(0, 0.6f)),
                    .w = RandomBetween(0.03f, 0.06f),
                    .fin = 0.05f,
                    .travel = RandomBetween(0.1f, 0.3f)});
    }
    if (lod == 0) {
        BreakGround(ground);
        Dust3(ground, 1.2f, 10);
    }
}

class BonLoi : public Inst {
public:
    using Inst::Inst;

    void OnEvent(std::string_view event) override {
        if (event == "TV_BONLOI_DASH_START") {
            BlStart();
        } else if (event == "TV_BONLOI_CONTACT" && tipOk) {
            BlContact();
        }
    }

    void Tick(float seconds) override {
        // The dragon ticks on after the landing, when the trail gets no more points, so it can
        // finish its collapse.
        if (dragon_) {
            dragon_->DragonTick(seconds);
        }
        if (dash && UpdateTip()) {
            trail_.Add(tip, HeroFeet(), t);
        }
    }

    void EmitInst(LightBrush& brush) override {
        const float fade = DashFade();
        if (full()) {
            trail_.EmitTrack(brush, t);
        }
        // The dragon too waits for the trail's second point; the track on the ground does not.
        if (trail_.IsEmpty()) {
            return;
        }
        trail_.EmitLightning(brush, t, fade, cast_.lod);
        if (dragon_) {
            dragon_->Emit(brush, fade);
        }
    }

private:
    void BlStart() {
        dash = true;
        const Vec3 feet = HeroFeet();
        if (tipOk && med()) {
            dragon_.emplace(tip + dir * 0.2f, DragonEnd(), full());
        }
        // When the bench plays its own start, the plain star is left out. The flag is tested
        // first, so without it `TvBonLoiStart` is not even called. The ring below comes either
        // way.
        if (tipOk && !(ZARN_SkillBench::Flag() && Skills::TvBonLoiStart({tip, dir, feet}))) {
            Items::Add({.p = tip,
                        .life = 0.16f,
                        .s0 = 0.2f,
                        .s1 = 0.42f,
                        .c = WGOLD,
                        .cat = CAT_BURST,
                        .reg = STAR});
        }
        ShockRing({.p = Gd(feet, 0.04f), .life = 0.28f, .s0 = 0.2f, .s1 = 1.1f, .w = 0.05f});
        if (full()) {
            Dust3(feet, 0.7f, 6);
            Audio("tv_phantom", 0.75f);
        }
    }

    Vec3 DragonEnd() const {
        constexpr float kCells = 4;
        constexpr float kBeyond = 1.5f;  // metres
        // Without a target the dragon flies four cells and a bit more straight ahead: if `Mpc`
        // gives 2 metres, that is 9.5. This uses `tip` and `dir`, so call it only while `tipOk`
        // holds.
        return cast_.tgt.ok ? cast_.tgt.Surface(HeroFeet(), DashDragon::DG_H) + cast_.off
                            : tip + dir * (kCells * ZARN_World3D::Mpc() + kBeyond);
    }

    void BlContact() {
        dash = false;
        // `DashFade` counts from here, so the trail and the dragon go out together.
        landedAt_ = t;
        if (dragon_) {
            BurstFlash(dragon_->Head(), {.star = {0.4f, 0.9f},
                                         .starLife = 0.16f,
                                         .glow = {0.5f, 1.1f},
                                         .glowColor = {1, 0.7f, 0.3f, 0.45f},
                                         .cat = CAT_HEAD});
        }
        const Vec3 ground = GroundStruck();
        // Either the bench's contact or the plain strike plays, never both. The dragon collapses
        // only with the former; otherwise it just fades.
        if (ZARN_SkillBench::Flag() && Skills::TvBonLoiContact({tip, dir, ground})) {
            if (dragon_) {
                dragon_->Collapse();
            }
        } else {
            ChargeStrike(tip, dir, ground, cast_.lod);
        }
        constexpr float kReach[] = {1.6f, 1.2f, 0.8f};  // metres, by detail
        ShockRing({.p = ground,
                   .life = 0.3f,
                   .s0 = 0.3f,
                   .s1 = kReach[cast_.lod],
                   .w = 0.08f,
                   .fin = 0.06f});
        if (med()) {
            RingAroundSpear();
            cast_.tgt.Hit(dir, 0.12f);
            Glow(1);
        }
        if (full()) {
            LightPool(tip, 2.6f, 0.36f, 0.45f);
            Audio("sk24_impact_wood", 0.9f);
        }
        Log::Info("[TVVFX] BL CONTACT t={:.2f} p={} lod={} frame={}", t, Format::Vector(tip),
                  LOD_NAME[cast_.lod], Time::FrameCount());
    }

    /// Under the spear, or before the building in which that sticks.
    Vec3 GroundStruck() const {
        const Vec3 below = Gd(tip, 0.04f);
        // A spear stuck in a building has its tip inside the walls, where rings and cracks would
        // be hidden. The point then moves to the surface, at the same height.
        return cast_.tgt.Inside(below) ? cast_.tgt.Surface(HeroFeet(), below.y) : below;
    }

    void RingAroundSpear() const {
        // Not a `ShockRing`, which would lay it on the ground: this one takes its direction from
        // the spear.
        Items::Add({.k = K::RING,
                    .p = tip,
                    .life = 0.2f,
                    .s0 = 0.2f,
                    .s1 = 1.1f,
                    .c = WGOLD,
                    .cat = CAT_SHOCK,
                    .d = dir,
                    .w = 0.05f,
                    .fin = 0.05f});
    }

    /// 1 in the charge, and then soon 0.
    float DashFade() const {
        constexpr float kFade = 0.22f;  // seconds
        if (dash) {
            return 1;
        }
        // 0.11 seconds after the contact half is left, and after 0.22 nothing. Before the first
        // charge there is no landing time, and the result is 0.
        return landedAt_ ? Clamp01(1 - (t - *landedAt_) / kFade) : 0;
    }

    bool dash = false;
    std::optional<float> landedAt_;
    ChargeTrail trail_;
    std::optional<DashDragon> dragon_;
};

}  // namespace

// `BonLoi` is local to this source, so other code gets one only here and knows it as an `Inst`.
std::unique_ptr<Inst> MakeBonLoi(const Cast& cast) {
    return std::make_unique<BonLoi>(cast);
}

}  // namespace Orvessa::Keepwright::SpearSect
