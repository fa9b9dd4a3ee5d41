/*
 * Plays one ring of water that widens from a point on the ground, as one of two waves: a breaker
 * whose lip rolls over, or a plain swell used when the breaker is not chosen or has no material.
 * NmWaveRing picks the wave and hands it to the bench as an effect with its own copy of the ring.
 * At each step the effect takes its age from the clock less the ring's delay, waits while that is
 * negative, makes its sheet once, and then moves the sheet's points anew. The materials are shared
 * by all rings, while the sheet belongs to one.
 */
#include "skills/nga_mi/wave_ring.hpp"

#include <array>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/painting.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/live_shapes.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// "E" for waves that curl over; any other for a plain swell.
constexpr TextOption Kind{"-zarnnmwavev", "E"};
/// Makes the curling waves higher.
constexpr NumberOption Height{"-zarnnmwaveh", 1};

// Seconds from the end of the delay, for both waves. The eases below must be done by then, since
// the effect ends here.
constexpr float kLife = 1;
constexpr int kMostLogged = 4;  // rings of each kind

/// Eases from 0 to 1 while a value goes from one to the other.
float SStep(float from, float to, float value) {
    return Easing::Smooth(InverseLerp(from, to, value));
}

Vec3 Outward(float angle) {
    return {std::cos(angle), 0, std::sin(angle)};
}

/// Clockwise from above, so that its front is outside.
float AngleOf(int column, int columns) {
    // Divides by one less than the columns, so that the last column lies on the first and closes
    // the ring: with 49 columns, column 48 is a full turn.
    return -2 * kPi * column / (columns - 1);
}

void LogStart(std::string_view kind, const WaveRing& ring, float height) {
    Log::Info("[NMWAVE] {} tai {} R {} cao {}", kind, Format::Vector(ring.at),
              Format::Number(ring.radius, "0.00"), Format::Number(height, "0.00"));
}

// ---- The plain swell

/// The swell's cut: how far out, in widths, and how high.
constexpr std::array<Vec2, 7> NM_PROF{Vec2(-0.6f, 0),   Vec2(-0.38f, 0.28f), Vec2(-0.16f, 0.75f),
                                      Vec2(0, 1),       Vec2(0.12f, 0.8f),   Vec2(0.24f, 0.35f),
                                      Vec2(0.3f, 0.02f)};

/// Deep below and foaming above, for content without the picture of water.
Ref<Texture> PaintWater() {
    constexpr Color kDeep{0.12f, 0.36f, 0.62f, 0.25f};
    constexpr Color kCrest{0.42f, 0.78f, 0.96f, 0.82f};
    constexpr Color kFoam{0.93f, 0.98f, 1, 0.92f};
    constexpr float kCrestAt = 0.55f;
    return PaintColor({4, 32}, [=](Vec2 at) {
        // Both branches give kCrest at 0.55, so the colours meet without a seam.
        const float up = (at.y + 1) / 2;
        return up < kCrestAt ? Lerp(kDeep, kCrest, up / kCrestAt)
                             : Lerp(kCrest, kFoam, (up - kCrestAt) / (1 - kCrestAt));
    });
}

Ref<Material> NmWaveMat() {
    // Built on the first call and kept for the whole run, even when it is null because the shader
    // was not found. NmWaveRing then plays no swell.
    static const Ref<Material> water = [] {
        const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxLit");
        Ref<Material> material;
        if (shader) {
            material = std::make_shared<Material>(shader, "NM_WAVE3D");
            const auto picture = ZARN_Res::Load<Texture>(NMK_ATLAS.path);
            // A missing picture only costs the looks, since the painted one takes its place, but a
            // missing shader leaves no material at all.
            material->SetMainTexture(picture ? picture : PaintWater());
            material->SetFloat("_Glow", 0.15f);
            material->SetColor("_Rim", {0.7f, 0.95f, 1, 0.55f});
        }
        return material;
    }();
    return water;
}

struct Swell {
    WaveRing ring;
    LiveSheet water{};

    bool operator()(Seq& fx) {
        constexpr Int2 kPoints{49, NM_PROF.size()};
        const float age = fx.t - ring.delay;
        if (age < 0) {
            return true;
        }
        // Made at the first step after the delay, as it needs the running effect. Later steps only
        // reshape it.
        if (!water) {
            water = LiveSheet(fx, "~NM_WAVE3D", NmWaveMat());
            if (ZARN_SkillBench::counts.NmWaveRings <= kMostLogged) {
                LogStart("vong song 3D", ring, ring.height);
            }
        }
        const float run = Easing::OutQuad(age / 0.8f);
        // Starts at 45% of the full radius and reaches all of it after 0.8 seconds, slowing on the
        // way.
        const float radius = (0.45f + 0.55f * run) * ring.radius;
        const float width = 0.35f + 0.25f * run;
        const float risen = Easing::Smooth(age / 0.12f);
        // The crest is up after 0.12 seconds and sinks from 0.35 on, but the fading waits until
        // 0.62, so the water is seen to flatten before it goes. Both end at 0.95, just before
        // kLife.
        const float crest = risen * ring.height * (1 - SStep(0.35f, 0.95f, age));
        const float shown = risen * (1 - SStep(0.62f, 0.95f, age));
        water.Shape(kPoints, [&](int column, int row) {
            const Vec2 cut = NM_PROF.at(row);
            // Keeps the inner edge from crossing the centre. A ring of radius 0.5 starts at 0.225
            // with a width of 0.35, so its inmost point would be at 0.225 - 0.21 = 0.015, and is
            // held at 0.02.
            const float out = std::max(radius + width * cut.x, 0.02f);
            return SheetPoint{.at = Gd(ring.at + Outward(AngleOf(column, kPoints.x)) * out,
                                       crest * cut.y + 0.015f),
                              .uv = InPicture(column, row)};
        });
        water.Fade(shown);
        // No new foam in the last 0.3 seconds, as a fleck lives for 0.32 and would long outlast
        // the water.
        if (age < 0.7f && fx.Every(0.05f)) {
            Foam(fx, radius + 0.06f * width, crest, shown);
        }
        return age < kLife;
    }

private:
    /// The picture of water, six times around.
    static Vec2 InPicture(int column, int row) {
        static const Rect cell = AtlasSheet::Of(NMK_ATLAS) != nullptr
                                     ? NMK_ATLAS.Region(NK_WATER.index)
                                     : Rect{0, 0, 1, 1};
        const float u = 0.1f + 0.8f * static_cast<float>(column % 6) / 6;
        // Keeps to the middle of the cell, from 0.15 at the inner edge to 0.85 at the outer one,
        // away from its neighbours.
        const float v = 0.15f + 0.7f * row / (NM_PROF.size() - 1);
        return {cell.x + cell.width * u, cell.y + cell.height * v};
    }

    // Throws five flecks at random angles, just above the crest. They take the fading of the water
    // with them through their colour.
    void Foam(Seq& fx, float radius, float crest, float shown) const {
        for (int fleck = 0; fleck < 5; ++fleck) {
            const Vec3 outward = Compass(kAnyAngle());
            fx.Bill(NK_WATER, {.at = Gd(ring.at + outward * radius, 1.02f * crest + 0.03f),
                               .life = 0.32f,
                               .size = {0.035f, 0.08f},
                               .color = {0.88f, 0.97f, 1, 0.55f * shown},
                               .floor = 0.02f,
                               .v = outward * 0.6f + kUp * 0.4f});
            ++ZARN_SkillBench::counts.NmWaveFoam;
        }
    }
};

// ---- The wave that curls over

struct NmWaveRingE {
    WaveRing ring;
    Ref<Material> material;
    float crest = 0;
    // Rolled once for each ring, and then kept, so that its humps and gaps stay in place from step
    // to step but differ between rings.
    float seed = Roll(0, 2 * kPi)();
    LiveSheet water{};

    bool operator()(Seq& fx) {
        const float age = fx.t - ring.delay;
        if (age < 0) {
            return true;
        }
        if (!water) {
            water = LiveSheet(fx, "~NM_WAVE_E", material);
            if (ZARN_SkillBench::counts.NmWaveE <= kMostLogged) {
                LogStart("E vong song cuon", ring, crest);
            }
        }
        // One value drives the whole ending, from 0 at 0.65 seconds to 1 at kLife: the wave drops
        // to a quarter of its height, _Dis rises to 0.95 and the fade falls to a half.
        const float sunk = Easing::Smooth((age - 0.65f) / 0.35f);
        Shape(age, sunk);
        water.Set("_Scroll", 1.4f * age);
        water.Set("_Dis", 0.95f * sunk);
        water.Fade(Easing::Smooth(10 * age) * (1 - 0.5f * sunk));
        if (fx.Once(ring.delay + 0.3f) && ZARN_SkillBench::counts.NmWaveE < 3) {
            Log::Info("[NMWAVE] E chan doan: {}", water.Describe());
        }
        return age < kLife;
    }

private:
    // Each column is a cut through the wave. The rows below kCrest climb from the foot, which lies
    // inside the ring, to the crest. The rows above it follow an arc outward and down.
    void Shape(float age, float sunk) const {
        constexpr Int2 kPoints{73, 19};
        constexpr float kCrest = 0.55f;  // the share of the rows below it
        const float run = Easing::OutCubic(age / 0.85f);
        const float radius = (0.35f + 0.65f * run) * ring.radius;
        const float inner = -ring.radius * (0.18f + 0.14f * run) / 1.5f;
        const float risen = Easing::Smooth(age / 0.15f) * (1 - 0.75f * sunk);
        const float curl = 0.1f + 0.9f * Easing::Smooth((age - 0.05f) / 0.6f) + 0.2f * sunk;
        // Between 0.40 and 1.04 of the crest. The angle is multiplied by whole numbers only, here
        // and in wholeAt, or the first and last columns would not meet.
        const auto heightAt = [&](float angle) {
            return crest * risen *
                   (0.72f + 0.2f * std::sin(seed + 3 * angle) +
                    0.12f * std::sin(4 * age + 7 * angle - seed));
        };
        // Thins the ring in places. Where the second sine is at -1 the sum is at most 0.05, midway
        // between the bounds.
        const auto wholeAt = [this](float angle) {
            return SStep(
                -0.25f, 0.35f,
                0.55f * std::sin(5 * angle - seed) + std::sin(2 * angle + 1.7f * seed) + 0.5f);
        };
        water.Shape(kPoints, [&](int column, int row) {
            const float angle = AngleOf(column, kPoints.x);
            const float up = static_cast<float>(row) / (kPoints.y - 1);
            const float high = heightAt(angle);
            const float share = up / kCrest;
            // The lip turns up to 200 degrees at a curl of 1, on an arc of radius 0.32 * high. At
            // 90 degrees it is 1.32 * high up, and at 200 its tip is 0.62 * high outside the crest
            // and has come down to 0.89 * high. At 0 it is the crest itself, so it joins the face.
            const float rolled = curl * 200 * kDegToRad * (up - kCrest) / (1 - kCrest);
            const bool isFace = up < kCrest;
            const float out = isFace ? inner * (1 - share) : 0.32f * high * (1 - std::cos(rolled));
            const float y =
                isFace ? high * std::pow(share, 1.4f) : high * (1 + 0.32f * std::sin(rolled));
            return SheetPoint{.at = Gd(ring.at + Outward(angle) * std::max(radius + out, 0.02f),
                                       std::max(y, 0.0f) + 0.012f),
                              .uv = {7.0f * column / (kPoints.x - 1), up},
                              .alpha = SStep(0, 0.18f, up) * wholeAt(angle)};
        });
    }
};

/// Null without its shader or its picture, which may still come.
const Ref<Material>& BreakerWater() {
    static Ref<Material> water;
    // Asks again on each call while there is none, so early rings may be swells and later ones
    // breakers.
    if (!water) {
        water = WaterMaterial("NM_WATER_TEX");
    }
    return water;
}

}  // namespace

void NmWaveRing(const Aim& aim, const WaveRing& ring) {
    SkillCounts& counts = ZARN_SkillBench::counts;
    // The breaker stands 3.5 times as high as the ring asks, and at least 0.2 before Height() is
    // applied: 0.1 gives 0.35, and 0.05 gives 0.2 rather than 0.175.
    if (Kind() == "E" && BreakerWater()) {
        ++counts.NmWaveE;
        ZARN_SkillBench::Play(aim,
                              NmWaveRingE{.ring = ring,
                                          .material = BreakerWater(),
                                          .crest = std::max(3.5f * ring.height, 0.2f) * Height()});
    } else if (NmWaveMat()) {
        ZARN_SkillBench::Play(aim, Swell{.ring = ring});
    } else {
        // Nothing was played, so nothing is counted.
        return;
    }
    ++counts.NmWaveRings;
}

}  // namespace Orvessa::Keepwright::Skills
