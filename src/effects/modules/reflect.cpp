/*
 * Plays one reflected blow as a timed effect. Build reads the key to pick the light or heavy form,
 * and the numbers in that form set the sizes, strengths and times used later. Play stores both
 * figures, makes the defender react and throws the sparks at once; Tick then redraws the layers
 * from the clock t, with a pulse crossing to the attacker and a second hit there at form.arrival.
 * HitPoint joins the two halves: the sparks, the first flash, the start of the pulse and the knock
 * direction are all taken from it.
 */
#include "effects/modules/reflect.hpp"

#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {

/// Times in seconds, sizes in size units.
struct ZARN_VfxReflect::Form {
    // Has to outlast the attacker's ring, which ends 0.2 s after arrival: at 0.36 s in the light
    // form and 0.4 s in the heavy one.
    float life;
    int sparks;
    float hitSize;
    float shellAlpha;
    // Counted from 0.06 s, when the shell has grown, so the light shell is gone at 0.28 s and the
    // heavy one at 0.38 s.
    float shellFade;
    Vec2 shellSize;
    float arrival;  ///< of the pulse
    float pulseThickness;
    float attackerFlash;
    float attackerKnock;
    // Added to a starting factor of 0.2, so the light ring ends at 0.9 of its base size and the
    // heavy one at 1.1.
    float ringGrowth;
    float attackerSparkSize;
};

const ZARN_VfxReflect::Form& ZARN_VfxReflect::GetForm() const {
    static constexpr Form kLight{.life = 0.42f,
                                 .sparks = 8,
                                 .hitSize = 0.55f,
                                 .shellAlpha = 0.7f,
                                 .shellFade = 0.22f,
                                 .shellSize = {0.95f, 1.28f},
                                 .arrival = 0.16f,
                                 .pulseThickness = 0.32f,
                                 .attackerFlash = 0.12f,
                                 .attackerKnock = 0.06f,
                                 .ringGrowth = 0.7f,
                                 .attackerSparkSize = 0.75f};
    static constexpr Form kHeavy{.life = 0.55f,
                                 .sparks = 12,
                                 .hitSize = 0.66f,
                                 .shellAlpha = 0.85f,
                                 .shellFade = 0.32f,
                                 .shellSize = {1.08f, 1.42f},
                                 .arrival = 0.2f,
                                 .pulseThickness = 0.42f,
                                 .attackerFlash = 0.18f,
                                 .attackerKnock = 0.09f,
                                 .ringGrowth = 0.9f,
                                 .attackerSparkSize = 0.9f};
    // Depends on heavy_, so Build must have run first. Both tables are static, and the reference
    // stays valid after the call.
    return heavy_ ? kHeavy : kLight;
}

Handle<ZARN_VfxModule> VfxKinds::Reflect(Node& node) {
    return node.Add<ZARN_VfxReflect>();
}

void ZARN_VfxReflect::Build() {
    // Only the heavy key is compared; with any other key the light form plays.
    heavy_ = Key() == kHeavyKey;
    shell2_ = L({.texture = "shell", .boost = 1.1f});
    shell_ = L({.texture = "shell", .boost = 1.3f});
    hit_ = L({.texture = "spark4", .boost = 1.6f});
    pulse_ = L({.texture = "streak", .boost = 1.5f});
    pulse2_ = L({.texture = "streak", .boost = 1.3f});
    atkRing_ = L({.texture = "shock", .boost = 1.3f});
    sparks_ = PS({.texture = "streak",
                  .max = 30,
                  .boost = 1.5f,
                  .stretch = true,
                  .drag = 4,
                  .size = {.death = 0.3f}});
}

// The defender must be set, since it is used here without a check.
void ZARN_VfxReflect::Play(VfxProfile profile, const VfxReflection& reflection) {
    Begin(std::move(profile), reflection.scale, GetForm().life);
    def_ = reflection.defender;
    atk_ = reflection.attacker;
    // Re-arms the one-time reaction in DrawArrival, so a replay knocks the attacker again.
    atkHit_ = false;
    // The floor keeps a very weak blow visible, because the intensity multiplies the alpha of the
    // flash, the shell and the main pulse.
    inten_ = std::max(reflection.intensity, 0.3f);
    // Must precede the sparks, as HitPoint and the spark size both read S.
    S = def_->height * reflection.scale;

    for (const char* key : {"STATUS_REFLECT", "STATUS_SHIELD"}) {
        if (const Handle<ZARN_VfxStatus> ward = def_->LiveStatus(key)) {
            ward->Boost();
        }
    }
    def_->HitReact({.color = A(pal.core, 0.7f), .flash = 0.12f});
    sparks_.Order(def_->Order(12));
    for (int i = 0; i < GetForm().sparks; ++i) {
        Dice roll(i, 171);
        const float heading = roll.Radians();
        sparks_.Emit({.at = HitPoint(),
                      .velocity = Around(heading, Vec2(roll(1.5f, 3))),
                      .size = 0.04f * S,
                      .life = 0.14f,
                      .color = pal.hot});
    }
}

Vec3 ZARN_VfxReflect::HitPoint() const {
    const Vec3 toward = atk_ ? atk_->Body() - def_->Body() : Vec3(0);
    // Height is damped before normalising, so the point leans towards the figure's side. An
    // attacker offset of (1, 1, 0) becomes (1, 0.6, 0), which puts the point about 0.24 S across
    // and 0.14 S up.
    return def_->Body() + Normalized(toward * Vec3(1, 0.6f, 1)) * (0.28f * S);
}

void ZARN_VfxReflect::Tick(float /*dt*/) {
    if (!def_ || !atk_) {
        // Hiding comes before drawing, so the defender's layers can be set again below while the
        // pulse and the ring stay hidden.
        HideLayers();
    }
    if (def_) {
        DrawDefender();
    }
    if (def_ && atk_) {
        DrawPulse();
        DrawArrival();
    }
}

void ZARN_VfxReflect::DrawDefender() {
    const Form& form = GetForm();
    const int order = def_->Order(10);
    // DrawArrival reuses this layer on the attacker. The fade here takes 0.1 s, shorter than
    // either arrival time.
    hit_.Set({.at = HitPoint(),
              .size = Size(form.hitSize),
              .turn = 10,
              .color = A(pal.hot, Falling({.over = 0.1f}) * inten_),
              .order = order + 3});

    const float grown = OutCubic(t / 0.06f);
    const float shown = grown * Falling({.after = 0.06f, .over = form.shellFade});
    const Vec3 centre = def_->Body() + Up(0.04f);
    const Vec2 size = form.shellSize * S * (0.85f + 0.2f * grown);
    shell_.Set({.at = centre,
                .size = size,
                .color = A(heavy_ ? pal.mid : pal.core, shown * form.shellAlpha * inten_),
                .order = order + 1});
    shell2_.Set({.at = centre,
                 .size = size * Vec2(1.1f, 1.08f),
                 .color = A(pal.edge, heavy_ ? 0.5f * shown : 0),
                 .order = order});
}

void ZARN_VfxReflect::DrawPulse() {
    constexpr float kLeaves = 0.05f;
    const Form& form = GetForm();
    const bool underWay = t >= kLeaves && t < form.arrival;
    const Vec3 start = HitPoint();
    const Vec3 way = atk_->Body() - start;
    // The ease-out covers most of the way early: in the light form, at 0.105 s, half the flight
    // time has passed and the head is 87.5% of the way there.
    const Vec3 head = start + way * OutCubic(InverseLerp(kLeaves, form.arrival, t));
    // The first limit keeps the streak shorter than the gap when the figures stand close; the
    // second stops it stretching over long distances.
    const float length = std::min(0.6f * Length(way), 1.1f * S);
    const Vec3 back = -Normalized(way) * length;
    const int order = VfxU::Ord(std::min(head.y, atk_->Body().y) - 0.3f * S, 70);
    pulse_.Set({.at = head + 0.3f * back,
                .size = {length, form.pulseThickness * S},
                .turn = VfxU::Ang(way),
                .color = A(pal.hot, underWay ? 0.95f * inten_ : 0),
                .order = order});
    pulse2_.Set({.at = head + 0.45f * back + Up(0.06f),
                 .size = {0.8f * length, 0.18f * S},
                 .turn = VfxU::Ang(way),
                 .color = A(pal.mid, underWay && heavy_ ? 0.8f : 0),
                 .order = order - 1});
}

void ZARN_VfxReflect::DrawArrival() {
    const Form& form = GetForm();
    if (t < form.arrival) {
        return;
    }
    // The exchange lets the reaction through on the first tick at or after arrival, even if a long
    // frame skips the exact moment.
    if (!std::exchange(atkHit_, true)) {
        atk_->HitReact({.color = A(pal.core, 0.9f),
                        .flash = form.attackerFlash,
                        .direction = atk_->Body() - HitPoint(),
                        .knock = form.attackerKnock * S});
    }
    const float spread = OutCubic((t - form.arrival) / 0.2f);
    atkRing_.Set({.at = atk_->Body(),
                  .size = Size(1, 0.8f) * (0.2f + spread * form.ringGrowth),
                  .color = A(pal.core, 0.8f * (1 - spread)),
                  .order = atk_->Order(12)});
    // Runs after DrawDefender in the same tick, so this pose replaces the one set there.
    hit_.Set({.at = atk_->Body(),
              .size = Size(form.attackerSparkSize),
              .turn = 35,
              .color = A(pal.hot, Falling({.after = form.arrival, .over = 0.14f})),
              .order = atk_->Order(14)});
}

}  // namespace Orvessa::Keepwright
