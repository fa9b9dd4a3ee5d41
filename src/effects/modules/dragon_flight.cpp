// The dragon of fire in flight.
#include "effects/blocks/layer.hpp"
#include "effects/blocks/streaks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The fire that the dragon is made of, whatever the profile's element.
struct DragonPal {
    // From deep to bright.
    static constexpr Color R0{0.42f, 0.07f, 0.02f, 1};
    static constexpr Color R1{0.95f, 0.38f, 0.08f, 1};
    static constexpr Color R2{1, 0.74f, 0.24f, 1};
    static constexpr Color R3{1, 0.97f, 0.84f, 1};

    /// The palette, one step brighter.
    static constexpr VfxPalette Core(const VfxPalette& palette) {
        return {.hot = kWhite,
                .core = palette.hot,
                .mid = palette.core,
                .edge = palette.mid,
                .dark = palette.edge};
    }

    /// The material of a part of the dragon, or of the glow around that part.
    static Ref<Material> Body(std::string_view texture, bool halo) {
        // Body and halo share one ramp and differ only by the flag. The halo is additive, blurred
        // by 3.5 and dimmed to 0.55. The solid part is sharp at 1.25 and flickers twice as much.
        return ZARN_VfxMat::Spirit({.texture = texture,
                                    .ramp = {R0, R1, R2, R3},
                                    .rampKey = "DRAGON",
                                    .additive = halo,
                                    .blur = halo ? 3.5f : 0,
                                    .boost = halo ? 0.55f : 1.25f,
                                    .flicker = halo ? 0.2f : 0.4f,
                                    .speed = 1.4f});
    }
};

/// A fire dragon that snakes from the caster to the target, and dives into it.
class ZARN_VfxProjDragon : public ZARN_VfxProjectile {
    // Neighbouring points lie kLength * S / N apart, about 0.055 S, so the last one trails the
    // head by 43 steps, or 2.35 S. The claws and the fins address points by fixed index, so a
    // smaller N has to be checked against those numbers.
    static constexpr int N = 44;            ///< points of the body; the first is the head
    static constexpr float kLength = 2.4f;  ///< of the body, in size units

    /// The head in this frame.
    struct Head {
        /// From the head's own axes to the world's.
        Vec3 Toward(float ahead, float above) const {
            // The mirror is applied before the turn. For a leftward flight with a turn of 180, (0,
            // 1) first becomes (0, -1) and then rotates back to (0, 1), so "above" stays up on the
            // screen.
            return AngleAxis(turn, kForward) * Vec3(ahead, above * mirror, 0);
        }

        Vec3 at{0};
        float turn = 0;
        float mirror = 1;
        float size = 0;
        float emerged = 0;  ///< 0..1, out of the caster's hand
    };

    void Build() override {
        pool_ = L({.texture = "dot"});
        halo_ = VfxRibbon(GetNode(), DragonPal::Body("@dragon_body", true), "halo");
        body_ = VfxRibbon(GetNode(), DragonPal::Body("@dragon_body", false), "body");
        claw1_ = Limb("@dragon_claw", {0.04f, 0.62f}, false);
        claw2_ = Limb("@dragon_claw", {0.04f, 0.62f}, false);
        headHalo_ = Limb("@dragon_head", {0.14f, 0.07f}, true);
        head_ = Limb("@dragon_head", {0.14f, 0.07f}, false);
        wh1_ = VfxTrail(GetNode(), {.time = 0.34f,
                                    .width = 0.05f,
                                    .head = A(DragonPal::R3, 0.95f),
                                    .tail = DragonPal::R2,
                                    .boost = 1.4f});
        wh2_ = VfxTrail(GetNode(), {.time = 0.3f,
                                    .width = 0.04f,
                                    .head = A(DragonPal::R3, 0.9f),
                                    .tail = DragonPal::R2,
                                    .boost = 1.4f});
        BuildFire();
    }

    VfxLayer Limb(std::string_view texture, Vec2 pivot, bool halo) {
        VfxLayer limb = L({.texture = texture});
        // The sprite and material replace those that the layer was made with, so they have to be
        // set after L(). The pivot belongs to the artwork: claws turn about the hip and the head
        // about its neck end.
        limb.sr->sprite = ZARN_VfxTex::SpriteP(texture, pivot);
        limb.sr->SetMaterial(DragonPal::Body(texture, halo));
        limb.aspect = 1;
        return limb;
    }

    void BuildFire() {
        const VfxFade flaring{.peakAt = 0.1f};
        const VfxGrowth licking{.birth = 0.7f, .death = 1.1f};
        // The caps leave ample room. Fins are born at 60 a second and live 0.42 at most, so about
        // 25 of 120 are alive at once. The mane, at 42 a second for 0.28, needs about 12 of 60.
        trailFire_ = PS(kFireballBook, {.blend = VfxBlend::Premul,
                                        .max = 60,
                                        .boost = 1.3f,
                                        .drag = 1.6f,
                                        .gravity = -0.03f,
                                        .fade = {.alpha = 0.95f, .peakAt = 0.1f},
                                        .size = {.birth = 0.5f, .death = 1.3f}});
        fins_ = PS(kFlameBook, {.blend = VfxBlend::Premul,
                                .max = 120,
                                .boost = 1.35f,
                                .drag = 0.8f,
                                .gravity = -0.04f,
                                .fade = flaring,
                                .size = licking});
        mane_ = PS(kFlameBook, {.blend = VfxBlend::Premul,
                                .max = 60,
                                .boost = 1.4f,
                                .drag = 1.2f,
                                .gravity = -0.05f,
                                .fade = flaring,
                                .size = licking});
        embers_ = PS({.texture = "dot",
                      .max = 80,
                      .boost = 1.7f,
                      .drag = 2,
                      .gravity = -0.06f,
                      .size = {.death = 0.1f}});
    }

    void OnLaunch() override {
        span_ = Distance(a, b);
        spd_ = span_ / flight;
        // The effect must outlast the flight until the tail has followed the head in. With flight
        // 0.6, a span of 6 and S = 1 the speed is 10, so dur is 0.6 + 0.24 + 0.05 = 0.89. The
        // floor of 0.1 keeps the division finite when the span is zero.
        dur = flight + kLength * S / std::max(spd_, 0.1f) + 0.05f;
        maneDue_.Reset();
        // The whiskers start again from the launch point, so that no streak is drawn from wherever
        // they were before.
        wh1_.Reset(a);
        wh2_.Reset(a);
        for (VfxLayer* limb : {&head_, &headHalo_, &claw1_, &claw2_}) {
            // A leftward flight turns the sprites by about half a circle, which would leave them
            // upside down without the flip.
            limb->sr->flipY = Leftward();
        }
    }

    // Starts at 0.7 of the mean speed and ends at 1.3 of it, so the dragon gathers pace: half of
    // the time covers 0.425 of the way. The ends stay at exactly 0 and 1.
    float Ease(float u) const override { return (0.3f * u + 0.7f) * u; }
    bool Leftward() const { return dir.x < 0; }
    // Zero until t passes flight. From then on it carries headS_ beyond span_, which is what draws
    // the rest of the body into the target.
    float Overrun() const { return spd_ * std::max(t - flight, 0.0f); }
    // One full wave for every 1.35 S of the way. The term in t makes the crests run toward the
    // target. Places beyond either end share the phase of that end.
    float Phase(float along) const { return kTurn * Clamp(along, 0, span_) / (1.35f * S) - 11 * t; }

    /// The point that far along the flight: an arc, with a sway that dies down at both ends.
    Vec3 Path(float along) const {
        const float held = Clamp(along, 0, span_);
        const float phase = Phase(held);
        const float wave = (std::sin(phase) + 0.28f * std::sin(2.1f * phase + 1.3f)) *
                           (1 + 0.3f * std::sin(3.1f * t));
        // Three limits multiplied. The first is zero at the start, so that the body leaves exactly
        // from a. The second keeps a little sway at the target, thanks to the 0.3. The third holds
        // the head to 12 percent and frees the body fully 0.9 S behind it; it takes the unclamped
        // distance, so it still tells points apart after the head has overrun.
        const float freedom = Smooth(held / (0.6f * S)) *
                              Smooth((span_ - held) / (0.4f * S) + 0.3f) *
                              (0.12f + 0.88f * Smooth((headS_ - along) / (0.9f * S)));
        const float lift = 0.5f * std::sin(kPi * held / std::max(span_, 0.01f));
        return a + dir * held + Ahead(0, 0.3f * wave * freedom) + Up(lift);
    }

    /// Along the body, toward the head.
    Vec3 Tan(int point) const {
        // The index grows toward the tail, so the lower neighbour minus the higher one points to
        // the head. At both ends the point itself stands in for the missing neighbour. Points that
        // have not yet left all lie on a; their difference has no direction, and dir is used
        // instead.
        const Vec3 along = pts_[std::max(point - 1, 0)].at - pts_[std::min(point + 1, N - 1)].at;
        return Length(along) > kNoLength ? Normalized(along) : dir;
    }

    /// Across the body, toward its back.
    Vec3 Dorsal(int point) const { return VfxU::Left(Tan(point)) * Sign(Tan(point).x); }

    void Draw(Vec3 /*pos*/, float dt, int /*ord*/) override {
        // This has to come first, because Path() reads headS_. LayOutBody() must then run before
        // the ribbons, claws and fire, which all read pts_.
        headS_ = Ease(Progress()) * span_ + Overrun();
        // Taken from the lower end of the flight and not from the head, so the dragon does not
        // change its place in the sorting as it moves. The parts are stacked on it from +0, the
        // tail fire and the halo, to +7, the whiskers and embers.
        const int order = VfxU::Ord(std::min(a.y, b.y) - 0.5f * S, 62);
        const float fadeIn = Rising({.over = 0.1f});
        // Fades only the head and the ground glow. The body needs no fade-out, since its points
        // vanish one by one as they pass the target.
        const float fadeOut = Falling({.after = flight, .over = 0.28f});
        LayOutBody(fadeIn);
        DrawBody(order);
        Claw(claw1_, {.point = 9, .size = 0.5f, .order = order + 4, .tint = 1});
        // At +1 this claw lies behind the body at +2, while the first lies in front at +4. Being
        // smaller and darker as well, it reads as the far leg.
        Claw(claw2_, {.point = 19, .size = 0.42f, .order = order + 1, .tint = 0.8f});
        const Head head = PoseHead();
        DrawHead(head, fadeOut, order);
        ShedMane(head, dt, order);
        DrawGroundGlow(0.36f * fadeIn * fadeOut);
        ShedFire(dt, order);
    }

    void LayOutBody(float alpha) {
        for (int i = 0; i < N; ++i) {
            const auto place = static_cast<float>(i);
            const float along = headS_ - place * kLength * S / N;
            // Widens from 0.8 at the head to 1 at point 3, then narrows to the tail: about 0.63 at
            // point 23. The last point would come to 0.07, and the floor of 0.12 below keeps it
            // from closing to a thread.
            const float taper =
                i < 3 ? Lerp(0.8f, 1, place / 3) : std::pow(1 - (place - 3) / (N - 3), 0.7f);
            // The width swells between 0.78 and 1.1 along the wave, as if the body rolled. The
            // first four points are left out, so that the neck keeps a steady width where it meets
            // the head.
            const float twist = i < 4 ? 1 : 0.78f + 0.32f * std::abs(std::cos(Phase(along) + 0.8f));
            // Points still short of the start or already past the target get an alpha of 0. This
            // makes the body grow out of the hand and sink into the target, and the claws, the
            // fire and TailEnd() rely on it too.
            const bool onTheWay = along >= 0 && along <= span_;
            pts_[i] = {.at = Path(along),
                       .halfWidth = std::max(taper, 0.12f) * 0.22f * S * twist,
                       .alpha = onTheWay ? alpha * (1 - 0.25f * place / (N - 1)) : 0};
        }
    }

    void DrawBody(int order) {
        // A copy, because the claws and the fire still need the true widths and alphas in pts_
        // after this.
        std::array glow = pts_;
        for (VfxRibbonPoint& point : glow) {
            point.halfWidth *= 1.7f;
            point.alpha *= 0.8f;
        }
        const float uScale = 1 / (1.5f * S);
        halo_.Set(glow,
                  {.uScale = uScale, .uOffset = -0.3f * t, .order = order, .flipV = Leftward()});
        body_.Set(pts_, {.uScale = uScale, .order = order + 2, .flipV = Leftward()});
    }

    Head PoseHead() const {
        // The course is measured over the last 0.08 S of the path. After arrival Path() no longer
        // advances, so the difference would say nothing useful, and the head then keeps the
        // straight angle of the flight.
        const Vec3 heading = Path(headS_) - Path(headS_ - 0.08f * S);
        const bool steers = t <= flight && Length(heading) > kNoLength;
        // The head follows the sway by 25 degrees at most: where the path veers by 40, it turns by
        // 25.
        const float swing = steers ? Clamp(DeltaAngle(angle, VfxU::Ang(heading)), -25, 25) : 0;
        const float mirror = Leftward() ? -1 : 1;
        const float bite = Pulse(t, flight - 0.18f, flight - 0.05f, flight + 0.05f);
        // The path ends at the target, so the head is pushed on along dir at 0.35 of the overrun
        // and sinks in while it fades.
        return {.at = Path(std::min(headS_, span_)) + dir * (0.35f * Overrun()),
                .turn = angle + swing + mirror * (6 + 9 * std::sin(6.5f * t)),
                .mirror = mirror,
                .size = 1.2f * S * (1 + 0.05f * std::sin(13 * t) + 0.08f * bite),
                .emerged = E01(headS_ / (0.35f * S))};
    }

    void DrawHead(const Head& head, float fade, int order) {
        const Vec2 size(head.size * (0.6f + 0.4f * head.emerged));
        head_.Set({.at = head.at,
                   .size = size,
                   .turn = head.turn,
                   .color = A(kWhite, fade * head.emerged),
                   .order = order + 6});
        headHalo_.Set({.at = head.at,
                       .size = size * 1.08f,
                       .turn = head.turn,
                       .color = A(kWhite, 0.55f * fade * head.emerged),
                       .order = order + 1});
        const Vec3 snout = head.at + head.Toward(0.76f, 0.1f) * head.size;
        // Different rates and a phase offset keep the whiskers from beating in step. One stays
        // between -0.01 and 0.11 above the snout, the other between -0.11 and -0.01, so they do
        // not cross.
        wh1_.Move(snout + head.Toward(0, 0.06f * std::sin(17 * t) + 0.05f) * S, false, order + 7);
        wh2_.Move(snout + head.Toward(-0.04f, 0.05f * std::sin(1.7f + 15 * t) - 0.06f) * S, false,
                  order + 7);
    }

    void ShedMane(const Head& head, float dt, int order) {
        mane_.Order(order + 5);
        // A count over time and not per frame: at 60 frames a second each frame adds 0.7 of a
        // flame. Nothing is added until the head is half out, nor after arrival.
        maneDue_.Add(head.emerged > 0.5f && t <= flight ? 42 * dt : 0);
        while (const auto flame = maneDue_.Take()) {
            Dice roll(*flame, 230);
            mane_.Emit({.at = head.at + head.Toward(0.15f, roll(0.28f, 0.38f)) * head.size,
                        .velocity = Up(0.4f) - head.Toward(1.1f, 0) * S,
                        .size = roll(0.26f, 0.36f) * S,
                        .height = roll(0.42f, 0.52f) * S,
                        .life = 0.28f,
                        .color = A(kWhite, 0.95f)});
        }
    }

    struct Leg {
        int point;
        float size;
        int order;
        float tint;
    };

    void Claw(VfxLayer& claw, const Leg& leg) {
        const VfxRibbonPoint& hip = pts_[leg.point];
        // Swings between 4 and 52 degrees. Points 9 and 19 are 9 radians apart in phase, which is
        // 2.7 after a full turn, so the two claws move almost in opposition.
        const float swing = 28 + 24 * std::sin(0.9f * static_cast<float>(leg.point) + 7.5f * t);
        // The claw takes its alpha from its body point, so it appears and vanishes together with
        // that part of the body.
        claw.Set({.at = hip.at - Dorsal(leg.point) * (0.15f * hip.halfWidth),
                  .size = Size(leg.size),
                  .turn = VfxU::Ang(Tan(leg.point)) + (Leftward() ? swing : -swing),
                  .color = Color{1, 0.95f, 0.9f, hip.alpha}.Shaded(leg.tint),
                  .order = leg.order});
    }

    void DrawGroundGlow(float alpha) {
        const Vec3 under = Lerp(a, b, headS_ / std::max(span_, 0.01f)) - Up(0.42f);
        pool_.Set({.at = under,
                   .size = Size(2, 0.7f),
                   .color = A(pal.mid, alpha),
                   .order = VfxU::Ord(under.y + 0.9f * S, 0)});
    }

    void ShedFire(float dt, int order) {
        fins_.Order(order + 3);
        trailFire_.Order(order);
        embers_.Order(order + 7);
        shed.Add(t <= flight + 0.1f ? 60 * dt : 0);
        while (const auto birth = shed.Take()) {
            Dice roll(*birth, 211);
            // Starts behind the neck and stops well before the thin end of the tail, so the index
            // stays far below N.
            const int point = 3 + ToInt(roll(0, 28.6f));
            // A birth that falls on a hidden point is used up without a flame. A dragon that is
            // only half out therefore burns less, and the flames do not crowd onto the part that
            // shows.
            if (pts_[point].alpha > 0) {
                Burn(point, roll);
            }
        }
    }

    /// A fin of flame on the back, and by chance fire behind the tail and an ember.
    void Burn(int point, Dice roll) {
        const Vec3 on = pts_[point].at;
        const Vec3 ahead = Tan(point) * S;
        const Vec3 back = Dorsal(point) * S;
        fins_.Emit({.at = on + Dorsal(point) * (0.8f * pts_[point].halfWidth),
                    .velocity = 0.7f * back - 0.9f * ahead,
                    .size = (1 - 0.5f * static_cast<float>(point) / N) * roll(0.3f, 0.42f) * S,
                    .life = roll(0.3f, 0.42f),
                    .color = A(kWhite, 0.95f)});
        if (roll.Chance(0.6f)) {
            // The fire starts at the tail but drifts by the direction of the chosen point.
            trailFire_.Emit({.at = TailEnd() + 0.05f * back,
                             .velocity = Up(0.3f) - 0.4f * ahead,
                             .size = roll(0.35f, 0.55f) * S,
                             .life = 0.45f,
                             .color = A(kWhite, 0.85f),
                             .turn = roll.Degrees()});
        }
        if (roll.Chance(0.4f)) {
            embers_.Emit({.at = on,
                          .velocity = 0.7f * back - 0.5f * ahead,
                          .size = roll(0.04f, 0.07f) * S,
                          .life = 0.5f,
                          .color = roll.Chance(0.5f) ? pal.hot : pal.core});
        }
    }

    /// The last point that shows.
    Vec3 TailEnd() const {
        int point = N - 1;
        // Hidden points at the tail are skipped: if 20 to 43 have not yet emerged, the answer is
        // point 19. The loop stops at 0, so the index stays valid even when no point shows.
        while (point > 0 && pts_[point].alpha <= 0) {
            --point;
        }
        return pts_[point].at;
    }

    void OnRelease() override {
        halo_.Off();
        body_.Off();
    }

    // Rewritten in full by each Draw(), from the head at 0 to the tail. An alpha of 0 marks a
    // point as hidden.
    std::array<VfxRibbonPoint, N> pts_;
    float span_ = 0;   ///< straight from the start to the target
    float spd_ = 0;    ///< of the head
    float headS_ = 0;  ///< how far along the head is
    VfxRibbon body_, halo_;
    VfxLayer head_, headHalo_, claw1_, claw2_, pool_;
    VfxParticles fins_, trailFire_, embers_, mane_;
    // Kept apart from shed, because the mane has its own rate and stops earlier than the fire on
    // the body.
    VfxRate maneDue_;
    VfxTrail wh1_, wh2_;  ///< whiskers
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjDragon(Node& node) {
    return node.Add<ZARN_VfxProjDragon>();
}

}  // namespace Orvessa::Keepwright
