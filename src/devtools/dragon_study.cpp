/*
 * Flies a dragon of flat sprites from a hero to a fixed point, strikes once there and fades out.
 * Each `Update` asks a `DragonPath` for the head's place, adds it to the trail, and then lays the
 * body and the tail along the trail behind the head. The order matters: the trail needs the new
 * head before it is walked, and the tail goes on from where the walk along the body stopped. Times
 * are shares of the flight, whose length depends on the mode.
 */
#include "devtools/dragon_study.hpp"

#include <algorithm>

#include "core/easing.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/rotation.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "skills/toolkit/aim.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

// Metres above the ground.
constexpr float kStruckHeight = 0.5f;
// Must equal the height at which the coil ends in `CoilAndDive`, 0.6 + 2.
constexpr float kCoilTop = 2.6f;
constexpr float kDrawnBackHeight = 2.9f;

// `Place` overwrites the alpha of both colours in each frame.
constexpr Color kLight{0.95f, 0.86f, 0.62f, 0};
constexpr Color kUnderGlow{0.16f, 0.07f, 0.02f, 0};

// Shares of the flight.
constexpr float kArrival = 0.97f;
// The flight runs past 1 to leave time for fading: 2.88 seconds in all for the coil, 1.92 for the
// leap.
constexpr float kGone = 1.2f;

struct Mode {
    float seconds = 0;
    float size = 1;  ///< metres
};
constexpr Mode kCoiling{.seconds = 2.4f, .size = 1.9f};
constexpr Mode kLeaping{.seconds = 1.6f, .size = 1.6f};

const Mode& Traits(int mode) {
    return mode == 1 ? kCoiling : kLeaping;
}

// A round spot that fades from its centre to the rim, made on first use and then shared. It is the
// glow under each part, and also stands in for a picture that did not load.
const Ref<Sprite>& DotSprite() {
    constexpr int kPixels = 64;
    static const Ref<Sprite> dot =
        AlphaSprite(kPixels, [](Vec2 point) { return Clamp01(1 - Length(point)); });
    return dot;
}

Ref<Sprite> Load(const std::string& part) {
    const auto texture = ZARN_Res::Load<Texture>("ZARN_FX/TEMP_AI_ART_dragon_" + part);
    return texture ? std::make_shared<Sprite>(texture) : DotSprite();
}

struct DragonArt {
    Ref<Sprite> head = Load("head");
    Ref<Sprite> body = Load("body");
    Ref<Sprite> tail = Load("tail");
};

/// The side to which the body sways. Parts that lie on each other sway upwards.
Vec3 Aside(Vec3 ahead) {
    // Compared with a squared length, so it stands for about 0.00003 metres.
    constexpr float kNoWay = 1e-9f;
    return LengthSquared(ahead) > kNoWay ? LeftOf(ahead) : kUp;
}

}  // namespace

// The newest place comes first. The oldest is dropped beyond 200, which bounds both the memory and
// the length of path that the body can follow.
void DragonTrail::Add(Vec3 head) {
    constexpr std::size_t kMost = 200;
    hist.push_front(head);
    if (hist.size() > kMost) {
        hist.pop_back();
    }
}

Vec3 DragonTrail::HeadDirection() const {
    // Taken over two steps rather than one, which evens out jitter. Until three places are known
    // the head faces right.
    return hist.size() >= 3 ? hist[0] - hist[2] : kRight;
}

// Finds the point that lies `distance` back along the trail. The walk only moves forward, so the
// distances asked of one `Walk` must not decrease. With steps of 0.5, a distance of 0.7 passes the
// first step and lands 0.2 / 0.5 = 0.4 of the way along the second.
Vec3 DragonTrail::Walk::Behind(float distance) {
    while (j + 1 < hist.size()) {
        const float step = Distance(hist[j], hist[j + 1]);
        if (covered_ + step >= distance) {
            // The lower bound avoids a division by zero where the head stood still between two
            // frames.
            return Lerp(hist[j], hist[j + 1], (distance - covered_) / std::max(step, kNoLength));
        }
        covered_ += step;
        ++j;
    }
    // While the trail is still too short, the remaining parts gather at its oldest point and
    // unfold as it grows.
    return hist.back();
}

Vec3 DragonTrail::Walk::Onward(Vec3 from) const {
    constexpr std::size_t kBefore = 3;
    constexpr float kNoWay = 1e-8f;
    if (hist.size() < 5) {
        return -kRight;
    }
    // Looks from a place up to three steps nearer the head, so the way leads off the end of the
    // body. The minimum keeps the unsigned index from wrapping when the walk has barely begun.
    const Vec3 way = from - hist[j - std::min(j, kBefore)];
    return LengthSquared(way) < kNoWay ? -kRight : way;
}

DragonPath::Head DragonPath::CoilAndDive(float share) const {
    constexpr float kCoilEnds = 0.45f;
    constexpr float kDiveBegins = 0.6f;
    if (share < kCoilEnds) {
        // One and a half turns that rise and widen from 0.4 to 1.4 times `M`. The alpha's argument
        // reaches 1 when `wound` is 0.4, at share 0.18.
        const float wound = Clamp01(share / kCoilEnds);
        const float radius = (wound + 0.4f) * M;
        const float turn = 3 * kPi * wound;
        const Vec3 around(radius * std::cos(turn), 0.5f * radius * std::sin(turn), 0);
        return {.at = hero + around + Up(0.6f + 2 * wound), .alpha = Easing::Smooth(2.5f * wound)};
    }
    const Vec3 ahead(Normalized(Vec2(target - hero)), 0);
    const Vec3 drawnBack = hero - ahead * (0.6f * M) + Up(kDrawnBackHeight);
    if (share < kDiveBegins) {
        // Repeats the last point of the coil: at `wound` 1 the radius is 1.4 `M` and the angle 3
        // pi, which lies straight to the left. If the coil changes, this must follow, or the head
        // jumps.
        const Vec3 coilEnd = hero + Vec3(-1.4f * M, 0, 0) + Up(kCoilTop);
        const float drawn = InverseLerp(kCoilEnds, kDiveBegins, share);
        return {.at = Lerp(coilEnd, drawnBack, Easing::Smooth(drawn))};
    }
    const Vec3 end = target + Up(kStruckHeight);
    const Vec3 bend = Lerp(drawnBack, end, 0.5f) + LeftOf(target - hero) * M + Up(1.6f);
    // The dive is over at share 0.85, and the head then waits at the target. Squaring makes it
    // start slowly: share 0.7 gives 0.4, and so 0.16 of the curve.
    const float dived = Clamp01(4 * (share - kDiveBegins));
    return {.at = Skills::Bez(drawnBack, bend, end, dived * dived)};
}

DragonPath::Head DragonPath::LeapFromBlade(float share) const {
    const Vec3 bend = Lerp(blade, target, 0.5f) + LeftOf(target - hero) * (1.2f * M) + Up(0.6f);
    // The head leaves the blade at share 0.1 and arrives at 0.65. It begins to appear slightly
    // earlier, at 0.08, while still on the tip.
    const float leapt = Clamp01((share - 0.1f) / 0.55f);
    return {.at = Skills::Bez(blade, bend, target + Up(kStruckHeight), leapt),
            .alpha = Easing::Smooth(8 * (share - 0.08f))};
}

Handle<ZARN_DragonStudy> ZARN_DragonStudy::Play(Handle<ZARN_Char3D> hero, int mode, Vec3 target) {
    ++Plays;
    return Node::Create("~DragonStudy")->Add<ZARN_DragonStudy>(hero, mode, target);
}

ZARN_DragonStudy::ZARN_DragonStudy(Handle<ZARN_Char3D> hero, int mode, Vec3 target)
    : c(hero), mode(mode), target(target) {}

void ZARN_DragonStudy::OnCreated() {
    constexpr int kGlowOrder = 8;
    static const DragonArt art;
    // Counts down along the body, so up to 18 parts stay in front of the tail at 12. The head at
    // 34 covers them all, and the glows at 8 and 9 lie beneath.
    int order = 30;  // the parts by the head are in front
    for (Part& segment : segs) {
        segment.under = SR(DotSprite(), kGlowOrder, /*under=*/true);
        segment.light = SR(art.body, order--, /*under=*/false);
    }
    tl.under = SR(DotSprite(), kGlowOrder, /*under=*/true);
    tl.light = SR(art.tail, 12, /*under=*/false);
    hd.under = SR(DotSprite(), kGlowOrder + 1, /*under=*/true);
    hd.light = SR(art.head, 34, /*under=*/false);
}

Handle<SpriteRenderer> ZARN_DragonStudy::SR(const Ref<Sprite>& sprite, int order, bool under) {
    const auto renderer = Node::Create("seg", GetNode())->Add<SpriteRenderer>(sprite);
    renderer->SetMaterial(under ? ZARN_TempArt::Normal() : ZARN_TempArt::Additive());
    renderer->color = under ? kUnderGlow : kLight;
    c->Rig().card.SortBeside(*renderer, order);
    return renderer;
}

void ZARN_DragonStudy::Place(SpriteRenderer& renderer, const Placing& placing) {
    // Scales the sprite so that its width becomes `size`, whatever the picture's resolution; the
    // bound guards against a sprite of no width.
    const float scale = placing.size / std::max(renderer.sprite->Size().x, 0.0001f);
    // A head turned to face left would hang upside down, so its height is mirrored.
    const float upright = placing.flip ? -1.0f : 1.0f;
    const Handle<Node> node = renderer.GetNode();
    node->SetPosition(placing.at);
    node->SetRotation(AngleAxis(placing.angle, kForward));
    node->SetLocalScale({scale, scale * placing.squash * upright, 1});
    renderer.color.a = Clamp01(placing.alpha);
}

DragonPath::Head ZARN_DragonStudy::HeadPos(float share) const {
    // Built anew in each frame, so the path follows the hero and the blade as they move, while the
    // target stays where it was at the start.
    const DragonPath path{.hero = c->GetNode()->Position(),
                          .blade = HeroAnchors(c->Rig()).TipWorld(),
                          .target = target,
                          .M = c->Rig().M};
    return mode == 1 ? path.CoilAndDive(share) : path.LeapFromBlade(share);
}

float ZARN_DragonStudy::SizeAt(float share) const {
    constexpr float kSmallest = 0.35f;
    // In mode 2 the dragon grows from 0.35 of its size to the whole by share 0.25.
    const float grown = mode == 2 ? Lerp(kSmallest, 1, Easing::Smooth(4 * share)) : 1;
    return c->Rig().M * Traits(mode).size * grown;
}

void ZARN_DragonStudy::Update() {
    t += Time::Delta();
    const float share = t / Traits(mode).seconds;
    // Also ends the study when the hero is gone; the return keeps the rest of the frame from using
    // it.
    if (!c || share >= kGone) {
        GetNode()->Destroy();
        return;
    }
    // Held at the end of the path while the fade runs on past 1.
    DragonPath::Head head = HeadPos(std::min(share, 1.0f));
    trail_.Add(head.at);
    // Fades from the arrival on: at share 1.085 half of the alpha is left.
    head.alpha *= 1 - InverseLerp(kArrival, kGone, share);

    const float size = SizeAt(share);
    DragonTrail::Walk walk(trail_);
    PlaceHead(head, size);
    const Vec3 bodyEnd = PlaceBody(head, size, walk);
    PlaceTail(bodyEnd, size, head.alpha, walk);
    // The exchange is evaluated only after arrival, so the strike happens in the first frame at or
    // past 0.97 and not again.
    if (share >= kArrival && !std::exchange(hitDone, true)) {
        OnHit();
    }
}

void ZARN_DragonStudy::PlaceHead(const DragonPath::Head& head, float size) {
    const Vec3 ahead = trail_.HeadDirection();
    const float heading = DegreesOf(ahead);
    Place(*hd.light, {.at = head.at,
                      .angle = heading,
                      .size = 0.95f * size,
                      .alpha = head.alpha,
                      .flip = ahead.x < 0});
    Place(*hd.under, {.at = head.at,
                      .angle = heading,
                      .size = 0.85f * size,
                      .alpha = 0.5f * head.alpha,
                      .squash = 0.55f});
}

Vec3 ZARN_DragonStudy::PlaceBody(const DragonPath::Head& head, float size,
                                 DragonTrail::Walk& walk) {
    constexpr float kSpacing = 0.2f;  // of the size, as all that follows
    Vec3 before = head.at;
    for (int i = 0; i < NSEG; ++i) {
        const auto place = static_cast<float>(i);
        // Falls from 1 at the first part to 1 / `NSEG` at the last, and makes the body thinner and
        // fainter towards the tail.
        const float nearness = 1 - place / NSEG;
        // At the coil's size of 1.9 `M` the parts follow at 0.38, 0.76 and 1.14 `M` behind the
        // head. The growing distances suit the walk, which cannot go back.
        const Vec3 spine = walk.Behind(kSpacing * size * (place + 1));
        const Vec3 ahead = before - spine;
        // A wave runs down the body, and is the stronger the farther it gets.
        const float wave = std::sin(0.95f * place - 11 * t) * 0.07f * size * (1 - 0.5f * nearness);
        const Vec3 at = spine + Aside(ahead) * wave;
        const float width = size * (0.32f + 0.3f * nearness);
        const float angle = DegreesOf(ahead);
        Place(*segs[i].light, {.at = at,
                               .angle = angle,
                               .size = width,
                               .alpha = head.alpha * (0.45f + 0.55f * nearness)});
        Place(*segs[i].under, {.at = at,
                               .angle = angle,
                               .size = 0.95f * width,
                               .alpha = 0.45f * head.alpha * nearness,
                               .squash = 0.45f});
        // The next part turns towards the place where this one was drawn, wave included, so the
        // body bends as one. The last place is returned for the tail to join.
        before = at;
    }
    return before;
}

void ZARN_DragonStudy::PlaceTail(Vec3 bodyEnd, float size, float alpha,
                                 const DragonTrail::Walk& walk) {
    // Needs the walk as `PlaceBody` left it, at the end of the body; a new walk would measure from
    // the head.
    const Vec3 away = walk.Onward(bodyEnd);
    const Vec3 at = bodyEnd + Normalized(away) * (0.2f * size);
    Place(*tl.light,
          {.at = at, .angle = DegreesOf(away), .size = 0.5f * size, .alpha = 0.8f * alpha});
    Place(*tl.under, {.at = at, .size = 0.3f * size, .alpha = 0.25f * alpha, .squash = 0.5f});
}

void ZARN_DragonStudy::OnHit() const {
    ++Strikes;
    ZARN_TLSkillFx::Sfx("sfx_qi_hit", 0.9f);
    ZARN_TLSkillFx::Sfx("sfx_slam", 0.6f);
    // The contact is at the point given to `Play`, even if what stood there has since moved.
    ZARN_TLSkillFx::StressContact(*c, target);
}

}  // namespace Orvessa::Keepwright
