/*
 * Draws two kinds of thrown wave and shapes the flying arc that a ribbon wave is made of.
 * BasicWave shows a short flash at the blade and leaves the missiles and impact to the modules
 * named in the effect profile. For StreakWave, BladePath gathers ribs while the cast is followed,
 * Take hands them over at the release, and LiftedArc smooths them and carries them along a curve.
 * Each Tick ages an arc before its meshes are rebuilt, because the ribbon's place, turn and fading
 * all follow from that age.
 */
#include "heroes/crescent/crescent_waves.hpp"

#include <glm/gtx/spline.hpp>

#include "effects/blocks/easing.hpp"
#include "effects/blocks/layer.hpp"
#include "effects/playback/registry.hpp"
#include "effects/profiles.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

struct WaveSpriteLook {
    std::string name;
    std::string_view texture;
    float boost = 1;
    Vec3 at{0};
    float degrees = 0;
};

/// Additive, and of no size yet.
Handle<SpriteRenderer> MakeWaveSprite(const WaveSpriteLook& look) {
    const Handle<Node> node = Node::Create(look.name);
    node->SetLocalPose(look.at, Euler(0, 0, look.degrees), Vec3(0, 0, 1));
    const auto sprite = node->Add<SpriteRenderer>(ZARN_VfxTex::Sprite(look.texture));
    sprite->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Add, look.boost));
    return sprite;
}

}  // namespace

// ---- BasicWave

namespace {

constexpr int kSlashOrder = 5;
constexpr float kMissileGap = 0.16f;  ///< character heights

// Spreads the missiles evenly about the middle line: three get the offsets -1, 0 and 1 times
// `across`, two get -0.5 and 0.5. The offsets shrink from a half at the start to 0.4 at the end,
// so the missiles draw slightly together. A profile count below 1 still launches one.
void LaunchMissiles(const VfxProfile& profile, const WaveLaunch& launch) {
    const float unit = ZARN_Vfx::CharH();
    const Vec3 from = Lerp(launch.mid, launch.tip, 0.75f) + launch.swing * (0.12f * unit);
    const Vec3 ground = launch.end - kUp * (CrescentWave::kFlyingHeight * unit);
    const Vec3 across = Normalized(VfxU::Left(ground - launch.mid)) * (kMissileGap * unit);
    const int count = std::max(profile->projectile.count, 1);
    for (int index = 0; index < count; ++index) {
        const Vec3 aside = across * (static_cast<float>(2 * index - (count - 1)) / 2);
        ZARN_VfxModules::Projectile(profile->projectile.module, profile,
                                    {.from = from + aside * 0.5f,
                                     .to = launch.end + aside * 0.4f,
                                     .time = BasicWave::SK_FLIGHT,
                                     .scale = BasicWave::SK_PROJ_SCALE,
                                     .index = index});
    }
}

}  // namespace

void BasicWave::Release(const WaveLaunch& launch) {
    const VfxProfile profile = ZARN_VfxDB::Get(kCrescentProfile);
    if (!profile) {
        return;
    }
    // There is one flash at a time: emplace first ends the flash of an earlier release, whose
    // WavePart destroys its node. The age must go back to 0 with it, or the new flash would start
    // partly spent.
    skSlash_.emplace(MakeWaveSprite({.name = "~SK24_ReleaseCrescent",
                                     .texture = "crescent",
                                     .boost = 1.3f,
                                     .at = launch.tip + launch.swing * (0.1f * ZARN_Vfx::CharH()),
                                     .degrees = VfxU::Ang(launch.swing)}),
                     rig_.card, kSlashOrder);
    skSlashAge_ = 0;
    LaunchMissiles(profile, launch);
}

void BasicWave::Contact(const WaveContact& contact) {
    const VfxProfile profile = ZARN_VfxDB::Get(kCrescentProfile);
    ZARN_VfxModules::Impact(profile->impact.module, profile,
                            {.at = contact.host->Feet(),
                             .direction = contact.away,
                             .scale = profile->impact.scale * (contact.master ? 0.6f : 0.34f),
                             .host = contact.host});
}

void BasicWave::Tick(float dt) {
    constexpr float kSlashLife = 0.1f;
    constexpr Color kSlashColor{1, 0.93f, 0.7f, 0.85f};
    if (!skSlash_) {
        return;
    }
    skSlashAge_ += dt;
    const float lived = skSlashAge_ / kSlashLife;
    if (lived >= 1) {
        skSlash_.reset();
        return;
    }
    SpriteRenderer& slash = **skSlash_;
    // The flash widens while it fades. At 0.05 s `lived` is 0.5, which gives a width of 0.425
    // character heights and half of the starting alpha.
    const float width = ZARN_Vfx::CharH() * Lerp(0.3f, 0.55f, lived);
    slash.GetNode()->SetLocalScale(Vec3(width, width / 2, 1));
    slash.color = kSlashColor.WithAlpha(kSlashColor.a * (1 - lived));
}

// ---- The arc that the blade has really cut

namespace {

constexpr float kRecordsFrom = 0.7083333f;  ///< frame 18 of the clip
constexpr int kMostRibs = 12;
constexpr float kInnerShare = 0.38f;

/// The blade goes far in a frame, so its recorded ribs alone would give the arc corners.
std::vector<ArcRib> Rounded(const std::vector<ArcRib>& ribs) {
    constexpr int kSteps = 4;  // from one to the next
    const int last = Count(ribs) - 1;
    // Each gap between two ribs adds four, so 2 ribs become 5 and 12 become 45. The first and last
    // rib stand in for their missing neighbours. A share of 1 lands exactly on `to`, so the
    // recorded ribs stay in the curve. The input must hold at least one rib.
    std::vector<ArcRib> round{ribs.front()};
    for (int rib = 0; rib < last; ++rib) {
        const ArcRib& before = ribs[std::max(rib - 1, 0)];
        const ArcRib& from = ribs[rib];
        const ArcRib& to = ribs[rib + 1];
        const ArcRib& after = ribs[std::min(rib + 2, last)];
        for (int step = 1; step <= kSteps; ++step) {
            const float share = static_cast<float>(step) / kSteps;
            round.push_back(
                {.tip = glm::catmullRom(before.tip, from.tip, to.tip, after.tip, share),
                 .inner = glm::catmullRom(before.inner, from.inner, to.inner, after.inner, share)});
        }
    }
    return round;
}

}  // namespace

// Called in each frame of a cast through FollowBlade. Frames before the cutting part of the clip
// empty the path, so ribs left by a cast that was never released do not join the next one.
void BladePath::Sk24FxRecord(const HeroRig& rig) {
    if (rig.action.sk24T < kRecordsFrom || !rig.marks.mTip || !rig.marks.mRoot) {
        ribs_.clear();
        return;
    }
    const Vec3 tip = rig.RoomToWorld(rig.marks.mTip->Position());
    const Vec3 root = rig.RoomToWorld(rig.marks.mRoot->Position());
    frames_.Pass(Time::Delta());
    frames_.Add(ribs_, {.tip = tip, .inner = Lerp(tip, root, kInnerShare)});
    // The front is the oldest rib, so the path keeps the end of the swing, next to the point of
    // release.
    if (Count(ribs_) > kMostRibs) {
        ribs_.erase(ribs_.begin());
    }
}

std::vector<ArcRib> BladePath::Take(const WaveLaunch& launch) {
    if (Count(ribs_) < 2) {
        const Vec3 before = launch.tip - launch.swing * (0.4f * ZARN_Vfx::CharH());
        const Vec3 depth = kUp * 0.1f;
        ribs_.clear();
        return {{before, before - depth}, {launch.tip, launch.tip - depth}};
    }
    return std::exchange(ribs_, {});
}

LiftedArc::LiftedArc(const std::vector<ArcRib>& path, const WaveLaunch& launch,
                     const ArcFlight& flight)
    : flight_(flight), ribs_(Rounded(path)), end_(launch.end) {
    // The mean of the tips must be complete before any rib is made relative to it, hence two
    // loops. `inwards` sums the steps from tip to inner point, which shows on which side of the
    // chord the hollow lies.
    Vec3 inwards{0};
    for (const ArcRib& rib : ribs_) {
        c0_ += rib.tip / static_cast<float>(RibCount());
        inwards += rib.inner - rib.tip;
    }
    for (ArcRib& rib : ribs_) {
        rib = {.tip = rib.tip - c0_, .inner = rib.inner - c0_};
    }
    // Pulls the start of the flight along the swing; the curve then bends towards `end_`.
    control_ = c0_ + launch.swing * (flight.swingReach * ZARN_Vfx::CharH());
    // One swing runs either way round on the screen, by where the hero faces.
    const Vec3 left = Normalized(VfxU::Left(ribs_.back().tip - ribs_.front().tip));
    chordN_ = Dot(left, inwards) < 0 ? -left : left;
}

void LiftedArc::Advance(float dt) {
    age_ += dt;
    const float elapsed = age_ / flight_.seconds;
    flown_ = VfxEasing::OutQuad(elapsed);
    const float degrees = SignedAngle(-chordN_, Vec3(Vec2(Heading()), 0), kForward);
    turn_ = Euler(0, 0, SmoothStep(0, degrees, elapsed / flight_.turnedBy));
}

Vec3 LiftedArc::Heading() const {
    constexpr float kLookAhead = 0.05f;
    // Near the end the look-ahead is cut off at 1 and the step shrinks to nothing. Its direction
    // would then be undefined, so the straight line from start to end takes over.
    const Vec3 step = FxPath(std::min(flown_ + kLookAhead, 1.0f)) - Centre();
    return Normalized(LengthSquared(step) < 1e-8f ? end_ - c0_ : step);
}

// Divides by the count less one, so it needs two ribs; Take and Rounded give at least five. Those
// five stand at 0, 0.25, 0.5, 0.75 and 1.
float LiftedArc::Along(int rib) const {
    return static_cast<float>(rib) / static_cast<float>(RibCount() - 1);
}

// Turns and grows the stored rib about the arc's centre, then moves it there. `depth` draws only
// the inner point towards the tip; the tip's place does not depend on it.
ArcRib LiftedArc::RibAt(int rib, float depth) const {
    const auto placed = [this](Vec3 point) {
        return Centre() + turn_ * point * (1 + flight_.growth * flown_);
    };
    const auto& [tip, inner] = ribs_.at(rib);
    return {.tip = placed(tip), .inner = placed(Lerp(tip, inner, depth))};
}

// A quadratic Bezier curve through nested Lerps: it leaves `c0_` towards `control_` and reaches
// `end_` from there. Halfway it weighs the three points by 0.25, 0.5 and 0.25.
Vec3 LiftedArc::FxPath(float share) const {
    return Lerp(Lerp(c0_, control_, share), Lerp(control_, end_, share), share);
}

// ---- StreakWave

namespace {

constexpr ArcFlight kFlight{
    .seconds = 0.18f, .swingReach = 0.55f, .turnedBy = 0.45f, .growth = 0.45f};

// Seconds after the flight.
constexpr float kRibbonGone = 0.14f;
// Must outlast both the ribbon's 0.14 s and the 0.35 s in which DrawStreak fades the ground, or
// the streak would vanish while still visible.
constexpr float kWaveGone = 0.36f;

constexpr float kMarkLife = 0.34f;
constexpr float kMarkDrawnBy = 0.25f;  ///< of its life

constexpr int kStreakOrder = -1;
constexpr int kRibbonOrder = 6;
constexpr int kMarkOrder = 7;

constexpr Color FX_CORE{1, 0.93f, 0.76f};
constexpr Color FX_MID{0.93f, 0.76f, 0.4f};
constexpr Color FX_EDGE{0.66f, 0.46f, 0.22f, 0};

}  // namespace

float StreakWave::SkFlight() const {
    return kFlight.seconds;
}

void StreakWave::Release(const WaveLaunch& launch) {
    const std::vector<ArcRib> path = path_.Take(launch);
    // The list builds the wave in place and never moves it. WavePart can be neither copied nor
    // moved, as its destructor destroys the node it holds.
    fxArcs_.emplace_back(LiftedArc(path, launch, kFlight), rig_.card);
    Sk24Ev(rig_, fmt::format("EDGE_LIFT diem {}", path.size()));
}

void StreakWave::Contact(const WaveContact& contact) {
    fxMarks_.emplace_back(contact, rig_.card);
}

void StreakWave::Tick(float dt) {
    for (FxArc& wave : fxArcs_) {
        wave.arc.Advance(dt);
        // The ground is noted only during the flight, so the streak stops growing when the arc
        // arrives. The drop below the centre shrinks from 0.42 to 0.294 character heights on the
        // way.
        if (wave.arc.Flies()) {
            const float height = kFlyingHeight * Lerp(1.0f, 0.7f, wave.arc.Flown());
            wave.gpts.push_back(wave.arc.Centre() - kUp * (height * ZARN_Vfx::CharH()));
        }
        wave.DrawRibbon();
        wave.DrawStreak();
    }
    for (FxMark& mark : fxMarks_) {
        mark.age += dt;
        mark.Draw();
    }
    fxArcs_.remove_if(
        [](const FxArc& wave) { return wave.arc.Age() > kFlight.seconds + kWaveGone; });
    fxMarks_.remove_if([](const FxMark& mark) { return mark.age >= kMarkLife; });
}

StreakWave::FxArc::FxArc(LiftedArc lifted, const HeroCard& card)
    : arc(std::move(lifted)),
      ribbon(MakeRibbon({.name = "~SK24_EdgeLift"}, Material::DefaultSprite()), card, kRibbonOrder),
      streak(MakeRibbon({.name = "~SK24_GroundStreak"}, Material::DefaultSprite()), card,
             kStreakOrder) {}

/// After the flight it is eaten from its oldest end.
void StreakWave::FxArc::DrawRibbon() const {
    const float eaten = Clamp01((arc.Age() - kFlight.seconds) / kRibbonGone);
    RibbonBuilder strip(ClearRibbon(*ribbon), RibbonSides::Both);
    for (int rib = 0; rib < arc.RibCount(); ++rib) {
        const float along = arc.Along(rib);
        // At 0.25 s `eaten` is 0.5: the older half is clear and the rest reaches an alpha of at
        // most 0.5, so the ribbon dims as it shortens.
        const float alpha = along > eaten ? SmoothStep(0, 1 - eaten, 1.4f * along) : 0;
        const auto [tip, inner] = arc.RibAt(rib, /*depth=*/Lerp(0.85f, 0.55f, along));
        strip.Row({{tip + (tip - inner) * 0.25f, FX_EDGE},
                   {tip, FX_CORE.WithAlpha(alpha)},
                   {Lerp(tip, inner, 0.35f), FX_MID.WithAlpha(0.55f * alpha)},
                   {inner, FX_EDGE}});
    }
}

/// It is wider and darker towards the wave.
void StreakWave::FxArc::DrawStreak() const {
    constexpr float kStreakGone = 0.35f;  // seconds after the flight
    constexpr Color kEarth{0.48f, 0.36f, 0.2f};
    constexpr Color kEarthRim{0.55f, 0.42f, 0.24f, 0};
    const float alpha = Lerp(0.55f, 0.0f, (arc.Age() - kFlight.seconds) / kStreakGone);
    const int last = Count(gpts) - 1;
    RibbonBuilder strip(ClearRibbon(*streak), RibbonSides::Both);
    // With fewer than two points there is no direction, and the cleared mesh stays empty. The last
    // point has no successor and takes the direction of the segment before it: of three points,
    // the second and third share one.
    for (int index = 0; last > 0 && index <= last; ++index) {
        const int next = std::min(index + 1, last);
        const float along = static_cast<float>(index) / static_cast<float>(last);
        const Vec3 half = Normalized(VfxU::Left(gpts[next] - gpts[next - 1])) *
                          (0.09f * ZARN_Vfx::CharH() * Lerp(0.4f, 1.0f, along));
        strip.Row({{gpts[index] + half, kEarthRim},
                   {gpts[index], kEarth.WithAlpha(alpha * std::sqrt(along))},
                   {gpts[index] - half, kEarthRim}});
    }
}

StreakWave::FxMark::FxMark(const WaveContact& contact, const HeroCard& card)
    : sr(MakeWaveSprite({.name = "~SK24_SlashMark",
                         .texture = "streak",
                         .boost = 1.2f,
                         .at = contact.host->Body(),
                         .degrees = VfxU::Ang(VfxU::Left(contact.travel)) + 18}),
         card, kMarkOrder),
      len((contact.master ? 0.7f : 1) * ZARN_Vfx::CharH()) {}

void StreakWave::FxMark::Draw() const {
    const float lived = age / kMarkLife;
    // The mark shoots out to its full length in the first quarter of its life, 0.085 s, and only
    // then fades: at `lived` 0.625 half its alpha is left. It thins all the while.
    sr->GetNode()->SetLocalScale(
        Vec3(SmoothStep(0, len, lived / kMarkDrawnBy), len * 0.22f * Lerp(1.0f, 0.55f, lived), 1));
    sr->color = Lerp(FX_CORE, FX_MID, lived).WithAlpha(1 - InverseLerp(kMarkDrawnBy, 1, lived));
}

}  // namespace Orvessa::Keepwright
