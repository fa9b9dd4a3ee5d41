// Cracks grow from the middle by random steps, fork, and thin out towards their tips.
#include "core/random.hpp"
#include "realtime/war/effects/painted_textures.hpp"

namespace Orvessa::Keepwright::WarTextures {
namespace {

constexpr int kSide = 256;

class CrackField {
public:
    CrackField() : strength_(kSide * kSide) {}

    struct Branch {
        Vec2 at{kSide / 2.0f};
        float angle = 0;
        float length = 0;
        float width = 0;
        int depth = 0;
    };
    void CrackBranch(Branch branch);
    // There is no bounds check: both whole coordinates must lie from 0 to 255.
    float At(Vec2 pixel) const { return strength_[IndexOf(ToInt(pixel.x), ToInt(pixel.y))]; }

private:
    static int IndexOf(int x, int y) { return y * kSide + x; }
    /// A line that is strongest along its middle. The stronger of two wins.
    void Stroke(Vec2 from, Vec2 to, float halfWidth, float gain);

    std::vector<float> strength_;
    Random& random_ = Random::Shared();
};

// Walks in short steps with a drifting angle until the length is used up, using its own copy of
// the branch as the cursor. Forks recurse from the end of a step with 45% of the length left;
// depths 0 and 1 may fork, depth 2 may not, which bounds the recursion.
void CrackField::CrackBranch(Branch branch) {
    constexpr float kTip = 0.6f;  // half the width there
    constexpr int kDeepestFork = 1;
    const float whole = std::max(branch.length, 1.0f);
    for (float left = branch.length; left > 0;) {
        // The cap at what is left makes the last step end exactly on the length, so left reaches 0
        // and the loop stops.
        const float step = std::min(random_.Range(6.0f, 11.0f), left);
        branch.angle += random_.Range(-0.4f, 0.4f);
        const Vec2 end = branch.at + Vec2(std::cos(branch.angle), std::sin(branch.angle)) * step;
        // Falls from 1 at the root towards 0 at the tip. Halfway along a branch of width 3, the
        // half width is 1.8 and the gain 0.675.
        const float share = Clamp01(left / whole);
        Stroke(branch.at, end, Lerp(kTip, branch.width, share), 0.35f + 0.65f * share);
        if (branch.depth <= kDeepestFork && random_.Chance(0.22f)) {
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
    // The box of pixels that the line can touch, clamped to the texture so that IndexOf stays in
    // range.
    const Vec2 low = glm::max(glm::floor(glm::min(from, to) - halfWidth - 1.0f), 0.0f);
    const Vec2 high = glm::min(glm::ceil(glm::max(from, to) + halfWidth + 1.0f), kSide - 1.0f);
    for (int y = ToInt(low.y); y <= ToInt(high.y); ++y) {
        for (int x = ToInt(low.x); x <= ToInt(high.x); ++x) {
            const Vec2 out = Vec2(x, y) + 0.5f - from;
            // Where the pixel's centre projects onto the line, from 0 at its start to 1 at its
            // end. Clamping rounds the ends, and the floor avoids dividing by zero when both ends
            // coincide.
            const float share =
                Clamp01(glm::dot(out, along) / std::max(glm::dot(along, along), 0.0001f));
            const float distance = glm::length(out - along * share);
            if (distance < halfWidth) {
                float& strength = strength_[IndexOf(x, y)];
                strength = std::max(strength, std::pow(1 - distance / halfWidth, 1.2f) * gain);
            }
        }
    }
}

}  // namespace

Ref<Texture> CrackTex() {
    constexpr float kScorched = 0.7f;  // of the half side
    constexpr float kFaintest = 0.004f;
    CrackField field;
    Random& random = Random::Shared();
    const int cracks = random.Range(6, 10);
    for (int i = 0; i < cracks; ++i) {
        // Each crack strays at most 0.3 of a slot from its even place, so neighbours start at
        // least 0.4 of a slot apart. With 8 cracks a slot is 45 degrees.
        const float place = static_cast<float>(i) + random.Range(-0.3f, 0.3f);
        // At most 0.48 * 256, or about 123 pixels, so a crack from the middle ends inside the half
        // side of 128.
        const float length = random.Range(0.3f, 0.48f) * kSide;
        field.CrackBranch({.angle = 2 * kPi * place / static_cast<float>(cracks),
                           .length = length,
                           .width = random.Range(2.2f, 3.4f)});
    }
    return Paint(kSide, [&](Vec2 pixel, Vec2 at) {
        const float scorch = 0.3f * std::max(1 - Length(at) / kScorched, 0.0f) *
                             (0.5f + 0.5f * PerlinNoise(0.08f * pixel.x, 0.08f * pixel.y));
        const float strength = std::max(field.At(pixel), scorch);
        if (strength <= kFaintest) {
            return kClear;
        }
        // Reaches the darkest brown at a strength of about 0.71, while the opacity goes on rising
        // with the strength.
        const float dark = Clamp01(1.4f * strength);
        const float grain = PerlinNoise(0.22f * pixel.x + 3, 0.22f * pixel.y);
        return Lerp({0.26f, 0.19f, 0.12f}, {0.09f, 0.065f, 0.045f}, dark)
            .WithAlpha(Clamp01(strength * (0.8f + 0.2f * grain)));
    });
}

}  // namespace Orvessa::Keepwright::WarTextures
