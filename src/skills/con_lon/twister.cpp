/*
 * Builds, moves and breaks up a whirlwind made of a meshed funnel, a column of smoke and circling
 * sticks and stones. MakeTwister prepares it hidden; TickTwister then moves it on by the time
 * since the last tick and draws it for that frame, and TwisterBurst flings out what it carries.
 * Angles, heights and the depth of the hole are kept in the twister, while place, size and opacity
 * come anew with each look. Much of the picture lives for one frame only, so it has to be ticked
 * in each frame in which it should show, and only once.
 */
#include "skills/con_lon/twister.hpp"

#include "launch/option.hpp"
#include "skills/con_lon/con_lon.hpp"
#include "skills/con_lon/twister_funnel.hpp"
#include "skills/scenery/cells.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Enlarges all twisters alike.
constexpr NumberOption TwisterSize{"-zarntwsize", 1.25f};

constexpr float kUnseen = 0.01f;
constexpr Roll kRadians{0, 2 * kPi};

/// A point at an angle around the axis.
Vec3 Around(Vec3 foot, float radians, float radius, float height) {
    return {foot.x + radius * std::cos(radians), height, foot.z + radius * std::sin(radians)};
}

/// The way outward at that angle, and the way in which the wind blows there.
Vec3 Blown(float radians, float outward, float around, float up) {
    const float cosine = std::cos(radians);
    const float sine = std::sin(radians);
    return {outward * cosine - around * sine, up, outward * sine + around * cosine};
}

/// One picture of the smoke film for this frame alone.
void DrawSmoke(Vec3 at, float size, Color color, float frame, float degrees) {
    const QuadRef puff = LiveQuads::Add(FK::BILL, kSmokeFilm.Film(),
                                        {.at = at,
                                         .life = kThisFrame,
                                         .size = Metres(size),
                                         .color = color,
                                         .hold = 0.95f,
                                         .rot = degrees,
                                         .fps = 12});
    // Adding may yield no quad, so the film position is set only if there is one.
    if (puff) {
        puff->fbT0 = frame;
    }
}

void LeaveCrater(const Seq& fx, Vec3 at, float radius) {
    // The same spread as in Dig, and drawn 0.001 higher, so the lasting crater lies over the one
    // dug in the last tick.
    constexpr float kSpread = 1.4f;
    fx.Ground(W_CRATER, {.at = Gd(at, 0.043f),
                         .life = 6,
                         .size = Metres(0.9f * kSpread * radius, kSpread * radius),
                         .color = {0.6f, 0.55f, 0.5f, 0.95f},
                         .alpha = true,
                         .fin = 0.02f,
                         .hold = 0.6f,
                         .floor = 0.35f,
                         .rot = kAnyAngle});
}

void ThrowSplinters(const Seq& fx, Vec3 at, float radius) {
    constexpr Roll kSpeed{2, 3.5f};
    for (int i = 0; i < 5; ++i) {
        fx.Bill(W_WOOD, {.at = Gd(at, 0.5f) + InBall() * (0.3f * radius),
                         .life = {0.8f, 1.2f},
                         .size = {0.08f, 0.16f},
                         .color = kWhite.WithAlpha(0.95f),
                         .alpha = true,
                         .fin = 0.02f,
                         .spin = {-500, 500},
                         .v = Compass(kAnyAngle()) * (kSpeed() * radius) + kUp * kSpeed(),
                         .grav = true});
    }
}

void RingOfDust(const Seq& fx, Vec3 at, float radius, Color color) {
    constexpr int kPuffs = 10;
    for (int i = 0; i < kPuffs; ++i) {
        // Ten puffs stand 36 degrees apart and each strays by up to 12, so neighbours keep at
        // least 12 degrees between them and the ring has no wide gap.
        const Vec3 outward = Compass(36.0f * i + Roll(-12, 12)());
        fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.2f) + outward * (0.3f * radius),
                                    .life = {1, 1.5f},
                                    .size = {0.15f * radius, 0.5f * radius},
                                    .color = color,
                                    .rot = kAnyAngle,
                                    .v = outward * (Roll(2, 3)() * radius) + kUp * 0.4f});
    }
}

}  // namespace

Twister MakeTwister(Seq& fx, bool snow) {
    constexpr int kBits = 10;
    Twister made;
    made.snow_ = snow;
    made.spin = kAnyAngle();
    // The root goes to the effect through Own and the layers hang below it, so the funnel is
    // switched, moved and turned as one.
    made.root_ = fx.Own(Node::Create("~TWISTER"));
    for (const FunnelLayer& layer : FunnelLayers(snow)) {
        const Handle<Node> node = Node::Create(layer.material->Name(), made.root_);
        node->SetLayer(ZARN_World3D::FX_LAYER);
        node->SetLocalScale(layer.scale);
        // The order must stay that of FunnelLayers, because TurnFunnel pairs renderer and opacity
        // by index.
        made.layers_.push_back(node->Add<MeshRenderer>(TwFunnel(), layer.material));
    }
    made.root_->SetActive(false);

    for (int i = 0; i < kBits; ++i) {
        // With ten bits, numbers 2, 5 and 8 are sticks and the other seven are stones.
        const bool isStick = i % 3 == 2;
        const MA actor = MakeMA(fx, isStick ? StickDef() : RockDef());
        // Without an actor the loop ends and the twister carries only the bits made so far,
        // perhaps none; the later loops over bits cope with that.
        if (!actor) {
            break;
        }
        actor.Set("_Rim", Color{0.8f, 0.85f, 0.9f, 0.3f});
        if (snow && !isStick) {
            actor.Tint({1.3f, 1.35f, 1.45f});
        }
        made.bits.push_back({.a = actor,
                             .ang = kRadians(),
                             .h = Random::Shared().Value(),
                             .sz = (isStick ? Roll(0.35f, 0.6f) : Roll(0.07f, 0.16f))(),
                             .w = Roll(3, 6)()});
    }
    return made;
}

void Twister::TickTwister(Seq& fx, const TwisterLook& look) {
    if (!root_) {
        return;
    }
    const bool isSeen = look.alpha > kUnseen;
    root_->SetActive(isSeen);
    // The bits have to be hidden by hand, as switching off the root does not stand in for it here:
    // a look without debris keeps the funnel and still hides them.
    if (!isSeen || !look.debris) {
        for (const TwBit& bit : bits) {
            bit.a.Hide();
        }
    }
    // Nothing moves on while the twister is unseen: spin, smoke and hole stay as they were and go
    // on from there.
    if (!isSeen) {
        return;
    }
    // The size option is applied here, to a copy, and the helpers below get the grown look; none
    // of them may apply it again. At the default 1.25 a height of 4 becomes 5.
    TwisterLook grown = look;
    grown.height *= TwisterSize();
    grown.radius *= TwisterSize();
    // Comes first, since it moves spin on, and the ring at the foot and the crater turn by the new
    // value.
    TurnFunnel(fx, grown);
    TwSmoke(grown, fx.t - fx.t0);
    if (!look.debris) {
        return;
    }
    CircleDebris(fx, grown);
    Dig(fx, grown);
    if (fx.Every(0.05f)) {
        SuckDust(grown);
    }
    if (fx.Every(0.035f)) {
        RaiseDust(grown);
    }
}

void Twister::TurnFunnel(const Seq& fx, const TwisterLook& look) {
    constexpr float kSpin = 420;  // degrees a second
    constexpr float kWobble = 4;  // degrees
    constexpr float kCalmSkirt = 0.1f / 0.35f;
    // fx.t - fx.t0 serves as the time since the last tick: 0.02 s turns the funnel by 8.4 degrees.
    spin += kSpin * (fx.t - fx.t0);
    // The two axes sway at different rates, up to 4 degrees each, so the wobble does not look like
    // a plain circle.
    const Vec3 lean = Vec3(std::sin(3.1f * fx.t), 0, std::cos(2.3f * fx.t)) * kWobble;
    root_->SetLocalPose(Gd(look.at, 0), Euler(lean - kUp * spin),
                        {look.radius, look.height, look.radius});
    const std::vector<FunnelLayer>& shared = FunnelLayers(snow_);
    for (std::size_t i = 0; i < layers_.size(); ++i) {
        // Without debris the last layer is dimmed to about 0.29 of its usual opacity, as no dust
        // is being stirred up at the foot.
        const bool isCalmSkirt = !look.debris && i + 1 == layers_.size();
        layers_[i]->color.a = look.alpha * shared[i].opacity * (isCalmSkirt ? kCalmSkirt : 1);
    }
}

Color Twister::Dust(float alpha) const {
    return snow_ ? Color{0.85f, 0.88f, 0.92f, alpha} : Color{0.85f, 0.76f, 0.62f, alpha};
}

void Twister::TwSmoke(const TwisterLook& look, float seconds) {
    constexpr std::size_t kCalmPuffs = 36;
    constexpr std::size_t kFullPuffs = 84;
    // The column is filled up on demand and never thinned: it starts with 36 puffs in a calm look,
    // grows to 84 with debris, and keeps those 84 if the debris stops.
    while (puffs.size() < (look.debris ? kFullPuffs : kCalmPuffs)) {
        puffs.push_back({.ang = kRadians(),
                         .h = Random::Shared().Value(),
                         .jr = Roll(0.75f, 1.15f)(),
                         .sz = Roll(0.85f, 1.25f)(),
                         .frame = Roll(0.12f, 0.55f)(),
                         .rot = kAnyAngle(),
                         .spin = Roll(-60, 60)()});
    }
    for (TwPuff& puff : puffs) {
        // Slower higher up, and from the top to the foot again.
        puff.ang += seconds * (7.5f - 5.3f * puff.h);
        // A full climb takes 1 / 0.16 = 6.25 s, then the puff starts again at the foot with its
        // angle and size kept.
        puff.h = Repeat(puff.h + 0.16f * seconds, 1);
        puff.frame += 0.04f * seconds;
        if (puff.frame > 0.55f) {
            puff.frame = 0.12f;
        }
        puff.rot += puff.spin * seconds;
        DrawPuff(puff, look);
    }
    if (look.debris) {
        RingTheFoot(look);
    }
}

void Twister::DrawPuff(const TwPuff& puff, const TwisterLook& look) const {
    // The column widens upward, from 0.22 of the radius at the foot to 1.05 at the top, before the
    // puff's own factor jr.
    const float radius = puff.jr * look.radius * (0.22f + 0.83f * std::pow(puff.h, 1.4f));
    const Color color =
        snow_ ? Lerp({0.72f, 0.75f, 0.8f}, {0.88f, 0.9f, 0.94f}, puff.h)
              : Lerp({0.86f, 0.76f, 0.62f}, {0.97f, 0.97f, 0.98f}, std::pow(puff.h, 0.7f));
    // Fades in over the lowest sixth and out from about 0.77 upward. At h = 1 the last factor is 4
    // * 0.02 = 0.08, so the leap from top to foot hardly shows.
    const float alpha = 0.5f * look.alpha * Clamp01(6 * puff.h) * Clamp01(4 * (1.02f - puff.h));
    DrawSmoke(Around(look.at, puff.ang, radius, puff.h * look.height),
              (1.05f * radius + 0.35f) * puff.sz, color.WithAlpha(alpha), puff.frame, puff.rot);
}

void Twister::RingTheFoot(const TwisterLook& look) const {
    constexpr int kPuffs = 10;
    const Color color = snow_ ? Color{0.8f, 0.82f, 0.86f} : Color{0.88f, 0.78f, 0.64f};
    for (int i = 0; i < kPuffs; ++i) {
        // The ring turns at 0.6 of the funnel's speed. It keeps no state of its own, all comes
        // from i and spin.
        const float angle = 2 * kPi * i / kPuffs + 0.6f * spin * kDegToRad;
        DrawSmoke(Around(look.at, angle, 1.35f * look.radius, 0.25f * look.radius),
                  0.9f * look.radius, color.WithAlpha(0.5f * look.alpha), 0.137f * i,
                  36 * i + 0.3f * spin);
    }
}

void Twister::CircleDebris(const Seq& fx, const TwisterLook& look) {
    constexpr float kClimb = 0.38f;  // of its height a second
    constexpr float kTop = 0.95f;
    constexpr float kFoot = 0.02f;
    const float seconds = fx.t - fx.t0;
    for (TwBit& bit : bits) {
        bit.h += kClimb * seconds;
        // A climb from 0.02 to 0.95 takes about 2.4 s. A bit made above 0.95 drops to the foot on
        // its first tick.
        if (bit.h > kTop) {
            bit.h = kFoot;
        }
        // Slower higher up, like the smoke: with w = 4 it circles at about 6.3 radians a second at
        // the foot and 2.6 near the top.
        bit.ang += seconds * bit.w * (1.6f - bit.h);
        const float radius = 1.12f * look.radius * TwisterWall(bit.h);
        bit.a.Place({.at = Around(look.at, bit.ang, radius, look.height * bit.h),
                     .size = bit.sz,
                     .rot = Euler(300 * fx.t * bit.w, 57 * bit.ang, 200 * fx.t)});
        bit.a.Fade(look.alpha);
    }
}

void Twister::Dig(const Seq& fx, const TwisterLook& look) {
    constexpr float kSpread = 1.4f;
    // Full depth is reached after 1.25 s of digging and is not lost again. The crater's size
    // meanwhile grows from 0.7 to 1.54 times the radius.
    sink = std::min(sink + 0.8f * (fx.t - fx.t0), 1.0f);
    fx.Ground(W_CRATER, {.at = Gd(look.at, 0.042f),
                         .life = kThisFrame,
                         .size = Metres(kSpread * look.radius * (0.5f + 0.6f * sink)),
                         .color = {0.55f, 0.5f, 0.45f, 0.9f * look.alpha},
                         .alpha = true,
                         .hold = 0.95f,
                         .rot = -spin});
}

void Twister::SuckDust(const TwisterLook& look) const {
    const float angle = kRadians();
    const float radius = look.radius;
    // Starts well outside at 1.9 radii and is drawn inward at 2.2 radii a second, so in its 0.7 s
    // it would cover 1.54 of them and fade out near the axis.
    LiveQuads::Add(FK::BILL, kSmokeFilm.Film(),
                   {.at = Around(look.at, angle, 1.9f * radius, 0.12f),
                    .life = 0.7f,
                    .size = {0.12f * radius, 0.3f * radius},
                    .color = Dust((snow_ ? 0.45f : 0.5f) * look.alpha),
                    .v = Blown(angle, -2.2f * radius, 1.6f * radius, 0.15f)});
}

void Twister::RaiseDust(const TwisterLook& look) const {
    constexpr float kGlintChance = 0.35f;
    for (int i = 0; i < 2; ++i) {
        const float height = Roll(0.02f, 0.75f)();
        const float angle = kRadians();
        // These puffs start on the funnel's wall at their height and are carried mostly around it,
        // with only a slight drift outward.
        LiveQuads::Add(FK::BILL, kSmokeFilm.Film(),
                       {.at = Around(look.at, angle, 1.05f * look.radius * TwisterWall(height),
                                     look.height * height),
                        .life = {0.6f, 0.9f},
                        .size = {0.06f * look.radius, 0.2f * look.radius},
                        .color = Dust(0.5f * look.alpha),
                        .rot = kAnyAngle,
                        .v = Blown(angle, 0.3f, 2.6f * look.radius, Roll(0.6f, 1.4f)())});
    }
    // Rolled once per call, so with a call every 0.035 s about ten glints a second appear inside
    // the funnel.
    if (Random::Shared().Chance(kGlintChance)) {
        const float angle = kRadians();
        LiveQuads::Add(
            FK::BILL, CL_STAR,
            {.at = Around(look.at, angle, 0.5f * look.radius, look.height * Roll(0.1f, 0.7f)()),
             .life = 0.5f,
             .size = {0.02f, 0.035f},
             .color = snow_ ? kWhite.WithAlpha(0.9f) : Color{0.85f, 0.75f, 0.6f, 0.8f},
             .fin = 0.1f,
             .v = Blown(angle, 0, 3, 1.5f)});
    }
}

void Twister::TwisterBurst(Seq& fx, Vec3 at, float radius) {
    constexpr Roll kTumble{-600, 600};
    std::vector<Rock> thrown;
    // Keeps a small twister from merely dropping its load: a radius of 0.4 still throws as if it
    // were 0.7.
    const float reach = std::max(radius, 0.7f);
    for (const TwBit& bit : bits) {
        if (const std::optional<Vec3> from = bit.a.Middle()) {
            const Vec3 outward(std::cos(bit.ang), 0, std::sin(bit.ang));
            const Vec3 around(-outward.z, 0, outward.x);
            thrown.push_back(
                {.a = bit.a,
                 .p = *from,
                 .v = (outward * 3.2f + around * 2.5f) * reach + kUp * Roll(1.5f, 3.2f)(),
                 .w = {kTumble(), kTumble(), kTumble()},
                 .sz = bit.sz});
        }
    }
    bits.clear();
    ThrowRocks(fx, std::move(thrown));
    SpawnRocks(fx, Gd(at, 0), RoundToInt(5 * radius + 2), 0.3f * radius + 0.8f);

    LeaveCrater(fx, at, radius);
    ThrowSplinters(fx, at, radius);
    RingOfDust(fx, at, radius,
               snow_ ? Color{0.85f, 0.88f, 0.92f, 0.55f} : Color{0.82f, 0.72f, 0.58f, 0.6f});
    fx.Bill(CL_STAR, {.at = Gd(at, 0.6f),
                      .life = 0.2f,
                      .size = {0.2f * radius, 0.5f * radius},
                      .color = {0.95f, 1, 1, 0.95f},
                      .fin = 0.03f});
    fx.Kick(fx.aim.dir, 6 * radius + 2, 0.2f);
}

}  // namespace Orvessa::Keepwright::Skills
