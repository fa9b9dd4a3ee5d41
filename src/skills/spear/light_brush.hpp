// Draws the spear sect's light: streaks, ribbons, rings and spears, all cut from one texture.
#pragma once

#include <span>

#include "engine/math/color.hpp"
#include "engine/math/rect.hpp"
#include "engine/render/assets/texture.hpp"
#include "skills/quads/quad_batch.hpp"
#include "skills/spear/counts.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// The one texture of all that light. Painted when it is first asked for.
Ref<Texture> BuildAtlas();

// ---- Its quarters

inline constexpr Rect STRK{0, 0, 0.5f, 0.5f};  ///< a streak, whose head is at the right
inline constexpr Rect RING{0.5f, 0, 0.5f, 0.5f};
inline constexpr Rect GLOW{0, 0.5f, 0.5f, 0.5f};
inline constexpr Rect STAR{0.5f, 0.5f, 0.5f, 0.5f};

/// Part of a quarter, between two places of its width, 0..1. It keeps off the neighbours.
constexpr Rect RU(const Rect& region, float from = 0, float to = 1) {
    constexpr float kInset = 1.0f / 256;
    const float width = region.width - 2 * kInset;
    return {region.x + kInset + width * from, region.y + kInset, width * (to - from),
            region.height - 2 * kInset};
}

/// Where the streak is solid: only its soft edges show.
inline constexpr Rect kBand = RU(STRK, 0.78f, 0.78f);

inline constexpr Color GOLD{1, 0.78f, 0.34f, 1};
inline constexpr Color WGOLD{1, 0.95f, 0.8f, 1};
inline constexpr Color BRONZE{0.92f, 0.56f, 0.2f, 1};

using Skills::Corners;

/// One joint of a ribbon. Widths go from the middle to the edge, in metres.
struct Knot {
    Vec3 at{0};
    float w = 0;
    Color c = kWhite;
};

struct RingShape {
    int seg = 28;
    bool dashed = false;  ///< every other segment is left out
    Vec3 at{0};
    Vec3 normal = kUp;
    float r = 0;
    float w = 0;
    float phase = 0;  ///< radians
};

/// A beam along its own z: a tail, a shaft and a blade.
struct SpearShape {
    Vec3 tail{0};
    Vec3 d = kForward;
    float L = 2.3f;
    float k = 1;  ///< how thick it is
};

/// What is too faint or too small to be seen adds nothing. Angles are in degrees.
class LightBrush {
public:
    using Vertices = std::vector<Vertex>;

    /// Fills the vertices of the two batches: what adds light, and what covers the scene.
    LightBrush(const Skills::QuadView& view, Vertices& add, Vertices& alp)
        : view(view), add_(add), alp_(alp) {}

    void Bill(Vec3 at, float size, float degrees, const Rect& region, Color color);
    void Strk(Vec3 from, Vec3 to, float w, Color color);
    /// A ribbon that faces the camera, or lies flat.
    void Ribbon(std::span<const Knot> knots, bool flat = false);
    void Ring3(const RingShape& ring, Color color);
    /// On the ground.
    void GQuad(Vec3 at, float size, float degrees, const Rect& region, Color color);
    void GSeg(Vec3 from, Vec3 to, float w, Color color);
    /// A pointed blade of light, always golden outside and white inside.
    void Lance(Vec3 tail, Vec3 d, float L, float w, float alpha);
    void Spear(const SpearShape& spear, Color color);

    const Skills::QuadView view;

    // What is drawn next.
    Category emitCat = CAT_OTHER;
    bool covers = false;  ///< the scene, in place of adding light
    bool curBias = true;  ///< it comes forward near a hero

private:
    /// The texture's part runs from the quad's first edge, in colour `start`, to its third.
    void Q(const Corners& corners, const Rect& part, Color start, Color end);
    void Q(const Corners& corners, const Rect& part, Color color) {
        Q(corners, part, color, color);
    }

    Vertices& add_;
    Vertices& alp_;
};

}  // namespace Orvessa::Keepwright::SpearSect
