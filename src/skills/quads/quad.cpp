/*
 * Works out how a live quad moves and looks at its present age. `Move` steps its place, turn and
 * speed, while the other methods derive colour, size, length and picture from `t` and change
 * nothing. They go by `Share`, the age over the life, so `life` must not be 0. `Move` leaves `t`
 * as it is.
 */
#include "skills/quads/quad.hpp"

#include <cmath>

#include "launch/option.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Enlarges all quads alike.
constexpr NumberOption SizeFactor{"-zarnbenchsz", 2.2f};

constexpr Vec3 kFall{0, -9, 0};
constexpr float kRestHeight = 0.04f;

/// A quad that lives no longer is drawn in a few frames, and neither fades in nor grows longer.
constexpr float kTooShortToGrow = 0.1f;

}  // namespace

Rect Atlas::Region(int index) const {
    // A remainder keeps the sign of `index`, hence the second one: of 9 pictures, -1 gives 8.
    const int cell = (index % PictureCount() + PictureCount()) % PictureCount();
    const Vec2 side(1.0f / columns, 1.0f / rows);
    // Cells count from the top but y from the bottom, so cell 0 of 3 by 3 spans y from 2/3 to 1.
    return Rect::Between(Vec2(cell % columns, rows - 1 - cell / columns) * side,
                         Vec2(cell % columns + 1, rows - cell / columns) * side);
}

float SZ() {
    static const float sz = [] {
        const float asked = SizeFactor();
        // `Metres` divides by this, so it must stay above 0.
        return asked > 0 ? asked : SizeFactor.usual;
    }();
    return sz;
}

void Fx::Move(float seconds) {
    p += v * seconds;
    rot += spin * seconds;
    if (!grav) {
        return;
    }
    v += kFall * seconds;
    if (p.y < kRestHeight) {
        p.y = kRestHeight;
        // Bounces weakly: falling at 6 becomes rising at 0.9.
        v *= Vec3(0.3f, -0.15f, 0.3f);
        spin *= 0.4f;
    }
}

float Fx::Fade() const {
    const float share = Share();
    const bool fadesIn = life >= kTooShortToGrow;
    if (fadesIn && share < fin) {
        return share / fin;
    }
    if (share < hold) {
        return 1;
    }
    // Fading out starts at the later of `fin` and `hold`. With 0.08 and 0, a share of 0.54 leaves
    // 0.5, which the power makes about 0.38.
    const float full = std::max(fadesIn ? fin : 0, hold);
    const float left = full < 1 ? Clamp01(1 - (share - full) / (1 - full)) : 0;
    return std::max(std::pow(left, 1.4f), floor);
}

Color Fx::ColorNow() const {
    return c.WithAlpha(Clamp01(Fade() * c.a));
}

// The root makes growth quick at first: half of it is done at a quarter of the life.
float Fx::SizeNow() const {
    return s0 + std::min(std::sqrt(Share()), 1.0f) * (s1 - s0);
}

float Fx::LengthNow() const {
    return life < kTooShortToGrow ? len : len * (0.6f + 0.4f * SmoothStep(0, 1, 4 * Share()));
}

Rect Fx::RegionNow() const {
    int index = picture.index;
    if (picture.IsFilm()) {
        const int count = picture.atlas->PictureCount();
        // A loop may run past the last picture, since `Region` wraps; a single play is held at the
        // last, or a share of 1 would show the first again.
        index = fbFps > 0 ? FloorToInt(fbT0 * count + t * fbFps)
                          : std::min(FloorToInt(Share() * count), count - 1);
    }
    const Rect region = picture.cut.width > 0 ? picture.cut : picture.atlas->Region(index);
    return flipX ? Rect{region.x + region.width, region.y, -region.width, region.height} : region;
}

}  // namespace Orvessa::Keepwright::Skills
