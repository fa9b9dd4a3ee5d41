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
    Rect cut{};  ///< of the whole texture, in place of a cell; none without a width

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
    /// What covers the scene also shines a little, as mist in a strong light does.
    bool shines = false;

    /// Row 0 is at the top.
    constexpr Picture Cell(int column, int row) const { return {this, row * columns + column}; }
    constexpr Picture Film() const { return {this}; }
    /// Any part of the texture, of which it is 1 wide and 1 high.
    constexpr Picture Cut(const Rect& part) const { return {this, 0, part}; }

    constexpr int PictureCount() const { return columns * rows; }
    /// Wraps around at both ends.
    Rect Region(int index) const;
};

inline constexpr Atlas kFlameFilm{"ZARN_VFX/fb_flame_16x4", 16, 4, true, true};
inline constexpr Atlas kFireballFilm{"ZARN_VFX/fb_fireball_8x8", 8, 8, true};
inline constexpr Atlas kSmokeFilm{"ZARN_VFX/fb_smoke_8x8", 8, 8, true};

inline constexpr Atlas kIceWaveFilm{"ZARN_BENCH/TY_WAVE_FB", 8, 4, true};
inline constexpr Atlas kIceSlashFilm{"ZARN_BENCH/TY_SLASH_FB", 4, 4, false};
inline constexpr Atlas kIceBurstFilm{"ZARN_BENCH/TY_BURST_FB", 4, 4, false};
inline constexpr Atlas kIceChunkFilm{"ZARN_BENCH/TY_CHUNK_FB", 4, 4, true};
inline constexpr Atlas kGreenFlameFilm{"ZARN_BENCH/MG_GFLAME_FB", 16, 4, true, true};
inline constexpr Atlas kGreenFireballFilm{"ZARN_BENCH/MG_GBALL_FB", 8, 8, true};

}  // namespace Orvessa::Keepwright::Skills
