/*
 * Draws one frame of the water palm from the state that WaterPalm holds: its clock t, the hand,
 * the target point to3, the wake and the shards. Draw chooses by t, released and stopT: the charge
 * first, then the flash with the flight, and after the contact the burst, mist and shards in place
 * of the flight. The methods change nothing in the palm; each frame issues its quads anew through
 * Now, which lets them last about one step.
 */
#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/water_palm.hpp"
#include "skills/nga_mi/water_palm_times.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr Color ICE{0.82f, 0.93f, 1};
constexpr Color WATER{0.55f, 0.8f, 1};
constexpr Color WHITE = kWhite;

/// Eases from 0 to 1 over so many seconds.
float Eased(float since, float seconds) {
    // Callers pass a negative since before their moment has come, and count on SmoothStep to hold
    // 0 there and 1 after the end.
    return SmoothStep(0, 1, since / seconds);
}

/// For this frame alone: palms take their steps just before the quads age.
QuadLook Now(const Seq& fx, QuadLook look) {
    look.life = 1.01f * (fx.t - fx.t0);  // also when the next frame is much shorter
    look.hold = 1;
    return look;
}

/// The same, between two points.
QuadLook Between(const Seq& fx, Vec3 from, Vec3 to, QuadLook look) {
    look.at = from;
    look.d = Normalized(to - from);
    look.len = Distance(from, to);
    return Now(fx, look);
}

}  // namespace

void WaterPalm::Draw(const Seq& fx) const {
    constexpr float kChargeEnds = 0.7166667f;
    fx.BiasAt(Feet(fx.aim.cast.hero, fx.aim.from));
    // Tested apart from released, so the charge can still show around the hand while the flash
    // begins.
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
    // Outside the branch, as the wake outlives the flight and goes on fading through the burst.
    DrawWake(fx);
}

void WaterPalm::DrawCharge(const Seq& fx) const {
    const float gathered = Eased(t - T_ALIGN, 0.27f);
    // One factor brings the spiral in from t = 0.08 to 0.35, the other takes it out in the 0.05
    // seconds after T_RELEASE.
    const float spiral = Eased(t - 0.08f, 0.27f) * (1 - Eased(t - T_RELEASE, 0.05f));
    fx.Bill(SPIRAL, Now(fx, {.at = hand,
                             .size = 0.34f - 0.22f * gathered,
                             .color = WATER.WithAlpha(0.75f * spiral),
                             .rot = -520 * t}));
    fx.Bill(CORE, Now(fx, {.at = hand,
                           .size = 0.05f + 0.11f * Eased(t - T_ALIGN, 0.3166667f),
                           .color = WHITE.WithAlpha(0.9f * gathered)}));
    // Drives both the length and the alpha of the needle, so nothing of it shows before T_FORM.
    const float formed = Eased(t - T_FORM, 0.0466667f);
    const Vec3 ahead = Flat(to3 - hand) * SZ();
    fx.Stretch(NEEDLE, Between(fx, hand - ahead * 0.05f, hand + ahead * (0.55f * formed),
                               {.size = 0.07f, .color = ICE.WithAlpha(formed)}));
}

void WaterPalm::DrawFlash(const Seq& fx) const {
    const float since = t - T_RELEASE;
    // The star doubles from 0.1 to 0.2 while it fades, and is gone after 0.12 seconds; the glow on
    // the ground lasts 0.25, where 4 * since reaches 1.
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

void WaterPalm::DrawFlight(const Seq& fx) const {
    const Vec3 head = Head();
    const Vec3 ahead = dir * SZ();
    // No tail reaches back beyond the hand.
    const auto behind = [&](float length) {
        // At the release head and hand coincide, so the tails start with nothing behind the head
        // and lengthen as the bolt gets away.
        return head - dir * std::min(length * SZ(), Distance(hand, head));
    };
    fx.Stretch(STREAK, Between(fx, behind(0.95f), head + ahead * 0.05f,
                               {.size = 0.075f, .color = ICE.WithAlpha(0.85f)}));
    fx.Stretch(NEEDLE,
               Between(fx, behind(0.6f), head + ahead * 0.2f, {.size = 0.07f, .color = WHITE}));
    fx.Stretch(FILAMENT, Between(fx, behind(1.1f), behind(0.2f),
                                 {.size = 0.05f, .color = WATER.WithAlpha(0.55f), .alpha = true}));
}

void WaterPalm::DrawWake(const Seq& fx) const {
    constexpr float kLife = 0.35f;
    // The index also sets the angle, so a puff keeps its look from frame to frame as long as
    // samples are only added at the end.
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

void WaterPalm::DrawBurst(const Seq& fx) const {
    const float since = t - T_CONTACT;
    const float flash = Clamp01(since / 0.08f);
    fx.Bill(
        CORE,
        Now(fx, {.at = to3, .size = 0.22f + 0.1f * flash, .color = WHITE.WithAlpha(1 - flash)}));
    const float share = Clamp01(since / 0.42f);
    // The crack grows during the first 0.3 of its 0.42 seconds, which is 0.126, and fades from
    // share 0.25 until it is gone at share 1.
    fx.Bill(CRACK, Now(fx, {.at = to3,
                            .size = 0.35f + 0.27f * Eased(share, 0.3f),
                            .color = ICE.WithAlpha(0.95f * (1 - Eased(share - 0.25f, 0.75f))),
                            .rot = ScreenAng(dir)}));
    for (int star = 0; star < 4; ++star) {
        // Each star starts 0.04 seconds after the one before and lasts a quarter of a second; the
        // last one runs from 0.12 to 0.37.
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

void WaterPalm::DrawMist(const Seq& fx) const {
    const float since = t - T_CONTACT;
    const float share = Clamp01(since / 0.45f);
    // The mist on the ground takes 0.5 seconds to fade, slightly longer than the 0.45 of the
    // rising one.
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

void WaterPalm::DrawShards(const Seq& fx) const {
    for (std::size_t i = 0; i < shards.size(); ++i) {
        const Shard& shard = shards[i];
        const float share = (t - T_CONTACT) / shard.life;
        if (share < 1) {
            // The remainder keeps the index within SHARD for any number of shards, and gives
            // neighbours in the list different pictures.
            fx.Bill(SHARD[i % std::size(SHARD)], Now(fx, {.at = shard.p,
                                                          .size = shard.s,
                                                          .color = ICE.WithAlpha(1 - share * share),
                                                          .rot = shard.rot}));
        }
    }
}

}  // namespace Orvessa::Keepwright::Skills
