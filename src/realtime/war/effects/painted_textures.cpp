/*
 * Paints small pictures pixel by pixel and wraps each in a new texture. Every picture is a rule
 * handed to Paint, which calls it with the pixel's index, mostly used for noise, and its place
 * around the middle, used for the shape. CrackTex needs a step before that: it grows random cracks
 * into a CrackField, whose strengths its rule then reads. Nothing is kept here, so each call
 * paints again and callers should hold on to the result.
 */
#include "realtime/war/effects/painted_textures.hpp"

#include "core/random.hpp"

namespace Orvessa::Keepwright::WarTextures {
namespace {

/// A square picture; `colourAt` gets each pixel's place, from -1 to 1 across.
template <class ColourAt>
Ref<Texture> Paint(int side, const ColourAt& colourAt) {
    Bitmap pixels(side, side);
    const float half = static_cast<float>(side) / 2;
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vec2 pixel(x, y);
            // The half moves the sample to the pixel's centre, which keeps the picture
            // symmetrical: with a side of 64, the first pixel lies at -0.984 and the last at
            // 0.984.
            pixels.At(x, y) = Color32::From(colourAt(pixel, (pixel - half + 0.5f) / half));
        }
    }
    return std::make_shared<Texture>(std::move(pixels));
}

// `scale` is the step through the noise for each pixel, so 0.16 crosses one cell of it in about 6
// pixels. Different offsets give one pixel unrelated values.
float NoiseAt(Vec2 pixel, float scale, Vec2 offset = Vec2(0)) {
    return PerlinNoise(scale * pixel.x + offset.x, scale * pixel.y + offset.y);
}

constexpr int kSide = 256;  ///< of the cracks' picture

/// Cracks grow from the middle by random steps, fork, and thin out towards their tips.
class CrackField {
public:
    CrackField() : strength_(kSide * kSide) {}

    // Lengths are in pixels and angles in radians. A branch starts in the middle of the picture
    // unless told otherwise.
    struct Branch {
        Vec2 at{kSide / 2.0f};
        float angle = 0;
        float length = 0;
        float width = 0;
        int depth = 0;
    };
    void CrackBranch(Branch branch);
    // There is no check of the range: the pixel must lie inside the picture, as those from Paint
    // do when its side is kSide.
    float At(Vec2 pixel) const { return strength_[IndexOf(ToInt(pixel.x), ToInt(pixel.y))]; }

private:
    static int IndexOf(int x, int y) { return y * kSide + x; }
    /// A line that is strongest along its middle. The stronger of two wins.
    void Stroke(Vec2 from, Vec2 to, float halfWidth, float gain);

    // One value for each pixel, row by row, from 0 for untouched ground to 1 at the middle of a
    // fresh crack.
    std::vector<float> strength_;
    Random& random_ = Random::Shared();
};

// Walks in short strokes and calls itself for each fork. A fork gets 0.45 of the length still
// left, so one with 60 pixels to go starts a fork of 27. Branches of depth 0 and 1 may fork and
// those of depth 2 may not, which ends the recursion.
void CrackField::CrackBranch(Branch branch) {
    constexpr float kTip = 0.6f;  // half the width there
    constexpr int kDeepestFork = 1;
    const float whole = std::max(branch.length, 1.0f);
    for (float left = branch.length; left > 0;) {
        // The last step is cut to what is left, so the branch has exactly its length and the loop
        // ends at zero.
        const float step = std::min(random_.Range(6.0f, 11.0f), left);
        branch.angle += random_.Range(-0.4f, 0.4f);
        const Vec2 end = branch.at + Vec2(std::cos(branch.angle), std::sin(branch.angle)) * step;
        // Falls from 1 at the root towards 0 at the tip. At 0.5, a branch of width 3 is drawn with
        // a half width of 1.8 and a gain of 0.675.
        const float share = Clamp01(left / whole);
        Stroke(branch.at, end, Lerp(kTip, branch.width, share), 0.35f + 0.65f * share);
        if (branch.depth <= kDeepestFork && random_.Chance(0.22f)) {
            // Between about 34 and 77 degrees to either side, so that a fork parts clearly from
            // its branch.
            const float turn = random_.Range(0.6f, 1.35f) * (random_.Chance(0.5f) ? -1.0f : 1.0f);
            CrackBranch({.at = end,
                         .angle = branch.angle + turn,
                         .length = 0.45f * left,
                         .width = 0.6f * branch.width,
                         .depth = branch.depth + 1});
        }
        branch.at = end;
        left -= step;
    }
}

void CrackField::Stroke(Vec2 from, Vec2 to, float halfWidth, float gain) {
    const Vec2 along = to - from;
    // Only the box around the line is visited, cut to the picture so that no index leaves the
    // field. For a line wholly outside, the lower bound passes the upper one and the loops do
    // nothing.
    const Vec2 low = glm::max(glm::floor(glm::min(from, to) - halfWidth - 1.0f), 0.0f);
    const Vec2 high = glm::min(glm::ceil(glm::max(from, to) + halfWidth + 1.0f), kSide - 1.0f);
    for (int y = ToInt(low.y); y <= ToInt(high.y); ++y) {
        for (int x = ToInt(low.x); x <= ToInt(high.x); ++x) {
            const Vec2 out = Vec2(x, y) + 0.5f - from;
            // The place of the nearest point on the line, from 0 to 1; the clamp gives the line
            // round ends. The small floor avoids dividing zero by zero when both ends are equal.
            const float share =
                Clamp01(glm::dot(out, along) / std::max(glm::dot(along, along), 0.0001f));
            const float distance = glm::length(out - along * share);
            if (distance < halfWidth) {
                float& strength = strength_[IndexOf(x, y)];
                // Taking the larger value, not the sum, keeps the joints between strokes from
                // standing out as dark dots.
                strength = std::max(strength, std::pow(1 - distance / halfWidth, 1.2f) * gain);
            }
        }
    }
}

}  // namespace

Ref<Texture> Radial(int side, float power, Color color, float grain) {
    return Paint(side, [&](Vec2 pixel, Vec2 at) {
        // Halfway out, a power of 1.5 leaves 0.35 before the noise. The corners lie farther out
        // than 1 and are clamped to clear.
        const float core = std::pow(Clamp01(1 - Length(at)), power);
        return color.WithAlpha(core * (0.65f + 0.35f * NoiseAt(pixel, grain)));
    });
}

Ref<Texture> SoftTex() {
    return Radial(64, 1.5f, kWhite, 0.16f);
}

Ref<Texture> PuffTex() {
    return Paint(64, [](Vec2 pixel, Vec2 at) {
        const float core = Clamp01(1 - Length(at));
        return kWhite.WithAlpha(core * core * (0.5f + 0.5f * NoiseAt(pixel, 0.13f)));
    });
}

Ref<Texture> ChunkTex() {
    return Paint(48, [](Vec2 pixel, Vec2 at) {
        // Noise shifts the width and the height of the box separately at each pixel, which makes
        // the edges ragged.
        const Vec2 half{0.58f + 0.12f * NoiseAt(pixel, 0.22f, {5, 0}),
                        0.36f + 0.12f * NoiseAt(pixel, 0.19f, {0, 9})};
        const Vec2 outward = glm::abs(at) / half;
        // The factor 8 makes a narrow edge: opaque up to about 0.94 of the box and clear from 1.06
        // on.
        return kWhite.WithAlpha(Clamp01(8 * (1.06f - std::max(outward.x, outward.y))));
    });
}

Ref<Texture> SmokeTex() {
    return Paint(96, [](Vec2 pixel, Vec2 at) {
        // Taken from the place and not the pixel, so the lumps keep their share of the picture if
        // its side changes. They bend the outline, while the finer noise below mottles the inside.
        const float lumps = PerlinNoise(3 * at.x + 7, 3 * at.y + 2);
        const float body = std::pow(Clamp01(1 - Length(at) * (1 + 0.18f * lumps)), 1.1f);
        return kWhite.WithAlpha(body * (0.45f + 0.55f * NoiseAt(pixel, 0.11f)));
    });
}

Ref<Texture> CraterTex() {
    constexpr float kPit = 0.55f;
    constexpr float kRim = 0.8f;
    return Paint(128, [](Vec2 pixel, Vec2 at) {
        const float ragged = PerlinNoise(2 * std::atan2(at.y, at.x) + 3, 1.7f);
        const float grain = NoiseAt(pixel, 0.18f);
        // The noise by direction stretches or shrinks the distance, so pit, rim and spatter all
        // share one uneven outline.
        const float radius = Length(at) * (1 + 0.12f * ragged);
        const float shade = 0.85f + 0.3f * grain;
        if (radius < kPit) {
            // Rises from 1 in the middle to 2 at the pit's edge, so the middle stays darkest.
            const float depth = 1 + radius * radius / (kPit * kPit);
            return Color{0.12f, 0.09f, 0.06f, 0.92f}.Shaded(shade * depth);
        }
        if (radius < kRim) {
            const float outer = (radius - kPit) / (kRim - kPit);
            return Lerp({0.48f, 0.38f, 0.26f, 0.9f}, {0.36f, 0.28f, 0.19f, 0.9f}, outer)
                .Shaded(shade);
        }
        // Falls from 1 at the rim to 0 at a radius of 1, so 0.9 gives 0.5. The limit keeps it from
        // going negative in the corners.
        const float reach = 1 - std::min((radius - kRim) / (1 - kRim), 1.0f);
        const float spatter = grain > 0.45f ? 1.0f : 0.55f;
        return Color{0.32f, 0.25f, 0.17f, 0.7f * reach * spatter}.Shaded(shade);
    });
}

Ref<Texture> RippleTex() {
    return Paint(128, [](Vec2, Vec2 at) {
        // Strongest at 0.82 and gone 0.1 to either side: at 0.87 the alpha is 0.4.
        const float fromRing = std::abs(Length(at) - 0.82f) / 0.1f;
        return kWhite.WithAlpha(0.8f * Clamp01(1 - fromRing));
    });
}

Ref<Texture> CrackTex() {
    constexpr float kScorched = 0.7f;  // of the half side
    constexpr float kFaintest = 0.004f;
    CrackField field;
    Random& random = Random::Shared();
    const int cracks = random.Range(6, 10);
    for (int i = 0; i < cracks; ++i) {
        // Cracks are spread evenly and then shifted by up to 0.3 of a gap, so neighbours start at
        // least 0.4 of a gap apart and never swap places.
        const float place = static_cast<float>(i) + random.Range(-0.3f, 0.3f);
        // About 77 to 123 pixels, less than the 128 from the middle to the edge, so no main crack
        // is cut off.
        const float length = random.Range(0.3f, 0.48f) * kSide;
        field.CrackBranch({.angle = 2 * kPi * place / static_cast<float>(cracks),
                           .length = length,
                           .width = random.Range(2.2f, 3.4f)});
    }
    return Paint(kSide, [&](Vec2 pixel, Vec2 at) {
        // A faint stain under the cracks, at most 0.3 in the middle and gone at 0.7 of the half
        // side.
        const float scorch = 0.3f * std::max(1 - Length(at) / kScorched, 0.0f) *
                             (0.5f + 0.5f * PerlinNoise(0.08f * pixel.x, 0.08f * pixel.y));
        const float strength = std::max(field.At(pixel), scorch);
        if (strength <= kFaintest) {
            return kClear;
        }
        // Full darkness is reached at a strength of about 0.71, so the core of a crack is evenly
        // dark while its edges turn brown and thin.
        const float dark = Clamp01(1.4f * strength);
        const float grain = PerlinNoise(0.22f * pixel.x + 3, 0.22f * pixel.y);
        return Lerp({0.26f, 0.19f, 0.12f}, {0.09f, 0.065f, 0.045f}, dark)
            .WithAlpha(Clamp01(strength * (0.8f + 0.2f * grain)));
    });
}

}  // namespace Orvessa::Keepwright::WarTextures
