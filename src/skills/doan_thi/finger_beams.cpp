// Golden beams out of a finger.
#include <numeric>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/doan_thi/doan_thi.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- One that strikes straight, and five that come down from the sky

namespace {

constexpr Color kBeam{1, 0.85f, 0.5f};
constexpr Color kFlash{1, 0.8f, 0.45f};

// The beam starts 3.5 above the ground and is just as long, so it ends at the ground, where the
// flash opens. The middle one of the five has the larger flash.
void SkyBeam(Seq& fx, Vec3 ground, bool isMiddle) {
    constexpr float kHeight = 3.5f;
    fx.Stretch(D_BEAM, {.at = ground + kUp * kHeight,
                        .life = 0.3f,
                        .size = {0.2f, 0.12f},
                        .color = kBeam.WithAlpha(0.95f),
                        .fin = 0.02f,
                        .d = -kUp,
                        .len = kHeight});
    fx.Bill(D_SUN, {.at = ground + kUp * 0.2f,
                    .life = 0.4f,
                    .size = {0.1f, isMiddle ? 0.4f : 0.26f},
                    .color = kFlash.WithAlpha(0.85f),
                    .fin = 0.03f});
    fx.Sound("dt_nd_hit", {.volume = 0.6f});
}

}  // namespace

// Keeps nothing between calls: both ends of the beam are worked out anew each time, and Once sees
// to it that the hit comes a single time.
bool DtThanChi(Seq& fx) {
    constexpr float kHit = 0.14f;
    const Vec3 from = fx.aim.Chest();
    const Vec3 to = Gd(fx.aim.g, 0.75f);
    fx.BiasAt((from + to) / 2.0f);
    if (fx.First()) {
        fx.Sound("dt_finger", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    }
    // The beam grows towards the target and is redrawn in each step, as every piece lasts one
    // frame. At 0.07 seconds it covers half the distance.
    if (fx.t < kHit) {
        fx.Stretch(D_BEAM, {.at = from,
                            .life = kThisFrame,
                            .size = 0.06f,
                            .color = kBeam.WithAlpha(0.9f),
                            .d = Normalized(to - from),
                            .len = fx.t / kHit * Distance(from, to)});
    }
    // The hit falls at the moment when the growing beam would reach its full length.
    if (fx.Once(kHit)) {
        fx.Bill(D_SUN, {.at = to,
                        .life = 0.35f,
                        .size = {0.08f, 0.24f},
                        .color = kFlash.WithAlpha(0.9f),
                        .fin = 0.03f});
        fx.Ground(D_RIPPLE, {.at = fx.aim.g,
                             .life = 0.9f,
                             .size = {0.1f, 0.3f},
                             .color = {0.6f, 0.9f, 1, 0.5f},
                             .fin = 0.05f});
        fx.Impact(THUY, LIGHT, fx.aim.g, 0.4f, "DT213");
    }
    return fx.t < 0.9f;
}

bool DtCanDuong(Seq& fx) {
    const float radius = 0.7f * fx.aim.Metres(1);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dt_finger", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(D_SEAL, {.at = Gd(fx.aim.g, 0.04f),
                           .life = 2.2f,
                           .size = Metres(0.5f * radius, 0.75f * radius),
                           .color = kBeam.WithAlpha(0.6f),
                           .fin = 0.12f,
                           .hold = 0.6f,
                           .spin = 25});
    }
    // Beams 0 to 4 are due from 0.3 seconds on, 0.1 apart. Beam 0 strikes the middle; the others
    // stand at 135, 225, 315 and 405 degrees, which is 45, so they form the corners of a square.
    for (const int beam : fx.Due({.from = 0.3f, .every = 0.1f, .count = 5})) {
        const bool isMiddle = beam == 0;
        const Vec3 aside = isMiddle ? Vec3(0) : Compass(90.0f * beam + 45) * (0.55f * radius);
        SkyBeam(fx, fx.aim.g + aside, isMiddle);
    }
    // The last beam is due at 0.7, so the common impact follows once all five have come down.
    if (fx.Once(0.8f)) {
        fx.Ground(D_RIPPLE, {.at = fx.aim.g,
                             .life = 0.9f,
                             .size = {0.2f, 0.9f * radius / SZ()},
                             .color = {1, 0.9f, 0.6f, 0.6f},
                             .fin = 0.03f});
        fx.Impact(THUY, SIGNATURE, fx.aim.g, radius, "DT223");
        fx.Kick(-kUp, 5, 0.18f);
    }
    return fx.t < 2.3f;
}

// ---- A great hand appears behind the hero, gathers light in its fingertip, and shoots

namespace {

/// The great hand of light that points at the target. Without its model it is only a point in the
/// air.
class PhantomHand {
public:
    struct Pose {
        Vec3 at{0};  ///< of its middle
        Vec3 aim = kForward;
        float grown = 1;  ///< 1 is its full size
        float alpha = 1;
        float flare = 0;
    };

    PhantomHand() = default;
    explicit PhantomHand(Seq& fx);

    // Must be called before Tip in each step, since it is what moves the fingertip.
    void Place(const Pose& pose);
    /// The tip of its finger.
    Vec3 Tip() const { return tip_; }

private:
    MA body_{};
    // Stays zero without a model; the tip is then the point at which the hand is placed.
    Vec3 reach_{0};  ///< from its middle to the fingertip, for a hand of length 1
    Vec3 tip_{0};
};

/// The full-grown hand's length, in metres.
constexpr NumberOption NdSize{"-zarnndhand", 2.2f};
/// Points with the other end of the model.
constexpr OnWhenOne PointsWithTheOtherEnd{"-zarnndtipflip"};

constexpr Color kGolden{0.7f, 0.45f, 0.16f};

// Gives 0, 1 or 2 for x, y or z. Of equal sides the earlier one wins: {1, 1, 0.5} gives 0.
int LongestAxis(Vec3 sides) {
    if (sides.x >= sides.y && sides.x >= sides.z) {
        return 0;
    }
    return sides.y >= sides.z ? 1 : 2;
}

/// One end of the model.
struct HandEnd {
    std::vector<Vec3> corners;

    Vec3 Middle() const {
        const Vec3 sum = std::accumulate(corners.begin(), corners.end(), Vec3(0));
        // The divisor is at least 1, so an end without corners gives the origin and not a division
        // by zero.
        return sum / std::max(static_cast<float>(corners.size()), 1.0f);
    }
    /// The square of how far its corners reach from its middle.
    float Spread() const {
        // This goes into the log only and has no part in choosing the end.
        const Vec3 middle = Middle();
        float spread = 0;
        for (const Vec3 corner : corners) {
            spread = std::max(spread, LengthSquared(corner - middle));
        }
        return spread;
    }
};

/// The end with fewer corners is the finger, the other the wrist.
Vec3 FindFingertip(const Mesh& hand) {
    constexpr float kEndShare = 0.06f;
    const Bounds& box = hand.LocalBounds();
    const int axis = LongestAxis(box.Size());
    // Each end is the outer 6 percent of the longest side: for a length of 2, the corners less
    // than 0.12 from that end.
    const float band = kEndShare * box.Size()[axis];
    HandEnd low;
    HandEnd high;
    for (const Vec3 corner : hand.Data().positions) {
        if (corner[axis] < box.Min()[axis] + band) {
            low.corners.push_back(corner);
        } else if (corner[axis] > box.Max()[axis] - band) {
            high.corners.push_back(corner);
        }
    }
    // With 40 corners at the low end and 12 at the high one, the high end is the finger, and a tie
    // goes to the high end too. The option turns the choice round.
    const bool isHigh = (low.corners.size() >= high.corners.size()) != PointsWithTheOtherEnd();
    Vec3 tip = (isHigh ? high : low).Middle();
    // The middle of the band lies a little inside the hand, so along the axis the tip is moved out
    // to the very edge of the box.
    tip[axis] = isHigh ? box.Max()[axis] : box.Min()[axis];
    Log::Info("[BENCH] ngon tro: truc {} n {}/{} toa {}/{} -> {}", axis, low.corners.size(),
              high.corners.size(), Format::Number(low.Spread(), "0.000"),
              Format::Number(high.Spread(), "0.000"), isHigh ? "max" : "min");
    return tip;
}

/// From the middle of a hand of length 1 to its fingertip.
Vec3 FindReach(const MeshDef& hand, bool hasShader) {
    const Vec3 tip = FindFingertip(*hand.mesh);
    Log::Info("[BENCH] ban tay hu anh: {} dinh, dai {} shader {}", hand.mesh->VertexCount(),
              Format::Number(hand.size, "0.00"), hasShader ? "True" : "False");
    // Measured from the middle of the box, turned by the model's own basis and divided by its
    // size. A tip 1 away from the middle of a hand of size 2 gives a reach of 0.5.
    return hand.bas * (tip - hand.mesh->LocalBounds().center) / hand.size;
}

PhantomHand::PhantomHand(Seq& fx) {
    if (const MeshDef* hand = MeshDef::LoadMesh("DT_HAND")) {
        body_ = MakeMA(fx, *hand, "ZARN_W3DFxPhantom");
        // Worked out for the first hand that loads and shared by later ones, so the mesh is
        // searched, and the log written, once.
        static const Vec3 reach = FindReach(*hand, static_cast<bool>(body_));
        reach_ = reach;
    }
}

void PhantomHand::Place(const Pose& pose) {
    const float size = NdSize() * pose.grown;
    // Set before the hand may be hidden, so that Tip is right even while nothing shows. With a
    // reach of 0.5, a full-grown hand of 2.2 metres has its tip 1.1 in front of its middle.
    tip_ = pose.at + pose.aim * (size * Length(reach_));
    if (pose.alpha <= 0.01f) {
        body_.Hide();
        return;
    }
    // Turned by way of its level pose, so that the back of the hand stays up.
    body_.Place({.at = pose.at,
                 .size = size,
                 .rot = LookRotation(pose.aim) * Inverse(LookRotation(Normalized(reach_)))});
    body_.Tint(kGolden.WithAlpha(pose.alpha));
    body_.Set("_Burst", pose.flare);
}

// The moments of the strike, in seconds: the hand has come in, it shoots, and the effect ends. The
// hit follows 0.04 after the shot.
constexpr float ND_IN = 0.3f;
constexpr float ND_FIRE = 0.45f;
constexpr float ND_END = 1.2f;
constexpr float kHit = 0.49f;

constexpr Color GOLDW{1, 0.88f, 0.55f};
constexpr Color kHot{1, 0.95f, 0.8f};

// Keeps its hand from step to step. The hand is built in the first step, because it needs the Seq,
// and is then placed anew in each one.
struct FingerBeam {
    PhantomHand hand{};

    bool operator()(Seq& fx) {
        if (fx.First()) {
            fx.BiasAt(fx.aim.from);
            hand = PhantomHand(fx);
            fx.Sound("dt_nd_charge", {.priority = ZarnPrio::PlayerAction,
                                      .volume = 0.8f,
                                      .at = fx.aim.from,
                                      .screen = false});
        }
        const Vec3 to3 = Gd(fx.aim.g, 0.9f);
        // Comes before gathering and firing, as both start from the fingertip that this sets.
        PlaceHand(fx, to3);
        if (fx.Every(0.05f, {.from = ND_IN, .to = ND_FIRE})) {
            Gather(fx);
        }
        // Fire stands before the hit, so a long frame that passes both moments still shoots first.
        if (fx.Once(ND_FIRE)) {
            Fire(fx, to3);
        }
        if (fx.Once(kHit)) {
            Hit(fx, to3);
        }
        return fx.t <= ND_END;
    }

private:
    void PlaceHand(Seq& fx, Vec3 to3) {
        // Behind the hero, against the direction of the cast, and well above.
        const Vec3 anchor = fx.aim.from - fx.aim.dir * 0.7f + kUp * 2.25f;
        const Vec3 aim = Normalized(to3 - anchor);
        // The shot throws the hand back by 0.25 at once, and it slides home: 0.1 seconds later
        // about 0.075 is left.
        const float recoil = fx.t > ND_FIRE ? 0.25f * std::exp(-12 * (fx.t - ND_FIRE)) : 0;
        // The flare begins 0.1 seconds before the shot and ends 0.1 after it.
        const bool flares = fx.t > 0.35f && fx.t < 0.55f;
        hand.Place({.at = anchor - aim * recoil,
                    .aim = aim,
                    .grown = 0.6f + 0.4f * Easing::Smooth(fx.t / ND_IN),
                    .alpha = Clamp01(fx.t / ND_IN) * (1 - Clamp01((fx.t - 0.65f) / 0.4f)),
                    .flare = flares ? 0.2f : 0});
    }

    void Gather(Seq& fx) const {
        // Runs from 0 to 1 between the hand's arrival and the shot, and the glow at the fingertip
        // grows with it.
        const float gathered = InverseLerp(ND_IN, ND_FIRE, fx.t);
        fx.Bill(D_GLOW, {.at = hand.Tip(),
                         .life = 0.08f,
                         .size = {0.1f + 0.15f * gathered, 0.12f + 0.18f * gathered},
                         .color = {1, 0.9f, 0.6f, 0.8f},
                         .fin = 0.2f});
        // These pictures shrink from 0.45 to 0.12, so light seems to draw into the finger. They
        // are started only in the first half of the gathering.
        if (gathered < 0.5f) {
            fx.Bill(D_SUN, {.at = hand.Tip(),
                            .life = 0.15f,
                            .size = {0.45f, 0.12f},
                            .color = {1, 0.85f, 0.5f, 0.6f},
                            .fin = 0.3f});
        }
    }

    void Fire(Seq& fx, Vec3 to3) const {
        // The beam runs on past the target by this much.
        constexpr float kOvershoot = 1.2f;
        QuadLook beam{.at = hand.Tip(),
                      .life = 0.28f,
                      .size = {0.09f, 0.04f},
                      .color = kHot,
                      .fin = 0.02f,
                      .d = Normalized(to3 - hand.Tip()),
                      .len = Distance(hand.Tip(), to3) + kOvershoot};
        fx.Stretch(D_BEAM, beam);
        // The same beam is drawn a second time as a wider and fainter sheath that outlasts the
        // bright core; its place, direction and length stay as they were.
        beam.life = 0.4f;
        beam.size = {0.2f, 0.12f};
        beam.color = {1, 0.75f, 0.35f, 0.5f};
        fx.Stretch(D_BEAM, beam);
        fx.Bill(
            D_SUN,
            {.at = hand.Tip(), .life = 0.25f, .size = {0.15f, 0.5f}, .color = GOLDW, .fin = 0.03f});
        fx.Sound("dt_nd_fire", {.priority = ZarnPrio::PlayerAction,
                                .volume = 0.95f,
                                .at = hand.Tip(),
                                .screen = false});
    }

    static void Hit(Seq& fx, Vec3 to3) {
        ++ZARN_SkillBench::counts.NdHits;
        // The impact, the seal and the ground flash are at the target's ground point, while the
        // bursts are at the raised point that the beam was aimed at. The element is asked for
        // here, where the other two finger skills name a fixed one.
        fx.Impact(ZARN_WorldReact::HeroElement(), SIGNATURE, fx.aim.g, 0.6f, "DT216");
        fx.Bill(D_GLOW,
                {.at = to3, .life = 0.12f, .size = {0.15f, 0.3f}, .color = kHot, .fin = 0.03f});
        fx.Bill(D_SUN, {.at = to3,
                        .life = 0.35f,
                        .size = {0.25f, 0.7f},
                        .color = GOLDW,
                        .fin = 0.03f,
                        .rot = kAnyAngle});
        fx.Ground(D_SEAL, {.at = fx.aim.g,
                           .life = 1.8f,
                           .size = {0.55f, 0.6f},
                           .color = {1, 0.85f, 0.5f, 0.9f},
                           .fin = 0.05f,
                           .spin = 40});
        fx.Ground(D_SUN, {.at = fx.aim.g,
                          .life = 0.4f,
                          .size = {0.3f, 1},
                          .color = {1, 0.8f, 0.45f, 0.7f},
                          .fin = 0.04f});
        fx.Sound("dt_nd_hit", {.at = to3, .screen = false});
    }
};

}  // namespace

// Each call gives a new step with its own hand, so two casts do not move each other's.
EffectStep DtNhatDuong() {
    return FingerBeam{};
}

}  // namespace Orvessa::Keepwright::Skills
