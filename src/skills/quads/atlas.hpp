// The pictures that effects are drawn with.
#pragma once

#include <optional>
#include <string_view>

#include "engine/math/rect.hpp"

namespace Orvessa::Keepwright::Skills {

struct Atlas;

/// One picture of an atlas, or all of them as a film.
struct Picture {
    static constexpr int kFilm = -1;

    const Atlas* atlas = nullptr;
    int index = kFilm;

    constexpr bool IsFilm() const { return index == kFilm; }
};

/// A texture cut into equal pictures. Declare it once, and name its cells:
///
///     inline constexpr Atlas CBC_ATLAS{"ZARN_BENCH/CBC_ATLAS"};
///     inline constexpr Picture BC_ARC = CBC_ATLAS.Cell(0, 0);
struct Atlas {
    std::string_view path;
    int columns = 3;
    int rows = 3;
    /// Whether its quads cover the scene, or add light to it. None: each quad says so itself.
    std::optional<bool> covers{};
    /// Its quads stand on their point and flicker in height, as flames do.
    bool stands = false;

    /// Row 0 is at the top.
    constexpr Picture Cell(int column, int row) const { return {this, row * columns + column}; }
    constexpr Picture Film() const { return {this}; }

    constexpr int PictureCount() const { return columns * rows; }
    /// Wraps around at both ends.
    Rect Region(int index) const;
};

inline constexpr Atlas kFlameFilm{"ZARN_VFX/fb_flame_16x4", 16, 4, true, true};
inline constexpr Atlas kFireballFilm{"ZARN_VFX/fb_fireball_8x8", 8, 8, true};
inline constexpr Atlas kSmokeFilm{"ZARN_VFX/fb_smoke_8x8", 8, 8, true};

}  // namespace Orvessa::Keepwright::Skills
