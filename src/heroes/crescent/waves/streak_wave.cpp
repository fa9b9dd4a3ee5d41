/*
 * Draws the flying arc as a coloured ribbon, trails a streak along the ground beneath it and
 * slashes a mark across a target that is hit. `Release` and `Contact` add to their lists, and
 * `Tick` ages, redraws and clears them. An arc outlives its flight, so that the ribbon can be
 * eaten away and the streak can fade, with no new ground points in that time.
 */
#include "heroes/crescent/waves/streak_wave.hpp"

#include "effects/blocks/vfx_u.hpp"
#include "effects/vfx.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr ArcFlight kFlight{
    .seconds = 0.18f, .swingReach = 0.55f, .turnedBy = 0.45f, .growth = 0.45f};

// Seconds after the flight.
constexpr float kRibbonGone = 0.14f;
constexpr float kStreakGone = 0.35f;
// Has to outlast the ribbon and the streak, or a wave would vanish before it has faded. A wave is
// removed once it is older than 0.18 + 0.36 = 0.54 s.
constexpr float kWaveGone = 0.36f;

constexpr float kMarkLife = 0.34f;
constexpr float kMarkDrawnBy = 0.25f;  ///< of its life

constexpr int kStreakOrder = -1;
constexpr int kRibbonOrder = 6;
constexpr int kMarkOrder = 7;

constexpr Color FX_CORE{1, 0.93f, 0.76f};
constexpr Color FX_MID{0.93f, 0.76f, 0.4f};
constexpr Color FX_EDGE{0.66f, 0.46f, 0.22f, 0};
constexpr Color kEarth{0.48f, 0.36f, 0.2f};
constexpr Color kEarthRim{0.55f, 0.42f, 0.24f, 0};

}  // namespace

float StreakWave::SkFlight() const {
    // The same number paces the arc, so the time given out and the flight that is drawn agree.
    return kFlight.seconds;
}

void StreakWave::Release(const WaveLaunch& launch) {
    fxArcs_.emplace_back(LiftedArc(path_.Take(launch), launch, kFlight), rig_.card);
    Sk24Ev(rig_, fmt::format("EDGE_LIFT diem {}", fxArcs_.back().arc.RibCount()));
}

void StreakWave::Contact(const WaveContact& contact) {
    fxMarks_.emplace_back(contact, rig_.card);
}

void StreakWave::Tick(float dt) {
    for (FxArc& wave : fxArcs_) {
        wave.arc.Advance(dt);
        if (wave.arc.Flies()) {
            // The drop from the arc's centre to the ground point shrinks from 0.42 heights to
            // 0.294 along the flight.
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
        // With half of the ribbon eaten, a rib at 0.4 is clear and one at 0.6 has an alpha of
        // about 0.47. The comparison is strict, so the newest rib goes too once `eaten` is 1.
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
    const float alpha = Lerp(0.55f, 0.0f, (arc.Age() - kFlight.seconds) / kStreakGone);
    const int last = Count(gpts) - 1;
    RibbonBuilder strip(ClearRibbon(*streak), RibbonSides::Both);
    // One point gives no direction and would divide by zero, so the streak stays empty until there
    // are two.
    for (int index = 0; last > 0 && index <= last; ++index) {
        const int next = std::min(index + 1, last);
        const float along = static_cast<float>(index) / static_cast<float>(last);
        // The last point has no successor and takes the direction of the segment before it.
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
    // The mark reaches its full length at a quarter of its life, 0.085 s, and starts to fade from
    // there; at half its life the alpha is about 0.67.
    sr->GetNode()->SetLocalScale(
        Vec3(SmoothStep(0, len, lived / kMarkDrawnBy), len * 0.22f * Lerp(1.0f, 0.55f, lived), 1));
    sr->color = Lerp(FX_CORE, FX_MID, lived).WithAlpha(1 - InverseLerp(kMarkDrawnBy, 1, lived));
}

}  // namespace Orvessa::Keepwright
