// One quad of an effect: the picture that it shows, how it is asked for, and how it looks over its
// life.
#pragma once

#include <optional>
#include <string_view>

#include "core/random.hpp"
#include "engine/math/color.hpp"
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
inline constexpr Atlas kGreenFlameFilm{"ZARN_BENCH/MG_GFLAME_FB", 16, 4, true, true};
inline constexpr Atlas kGreenFireballFilm{"ZARN_BENCH/MG_GBALL_FB", 8, 8, true};

class AtlasSheet;

/// A number, or a range from which each quad draws its own.
struct Roll {
    constexpr Roll(float value) : low(value), high(value) {}
    constexpr Roll(float lowest, float highest) : low(lowest), high(highest) {}

    float operator()() const { return low < high ? Random::Shared().Range(low, high) : low; }

    float low;
    float high;
};
inline constexpr Roll kAnyAngle{0, 360};
/// The life of a quad that its effect draws anew in every frame. It is shorter than any frame, also
/// while a blow holds the time.
inline constexpr float kThisFrame = 1e-6f;
/// For `Every`: a quad that is drawn again and again, but lives for some frames, is drawn so often.
/// That is each frame of a usual display; on a faster one more copies at once would melt into a
/// disc.
inline constexpr float kRedrawn = 0.015f;

/// The size of a quad at its birth and at its death. One unit is half of `SZ` metres.
struct Sizes {
    constexpr Sizes(float always) : from(always), to(always) {}
    constexpr Sizes(Roll atBirth, Roll atDeath) : from(atBirth), to(atDeath) {}

    Roll from;
    Roll to;
};

/// The layer's size factor, "-zarnbenchsz".
float SZ();
/// The size of a quad that is so many metres from its middle to its edge.
inline Sizes Metres(float always) {
    return always / SZ();
}
inline Sizes Metres(float atBirth, float atDeath) {
    return {atBirth / SZ(), atDeath / SZ()};
}

enum class FK {
    BILL,     ///< faces the camera
    STRETCH,  ///< runs from its point along `d`, and turns about that to face the camera
    GROUND,   ///< lies flat
};

/// What an effect says of a new quad. Points are in the 3D world, angles in degrees.
struct QuadLook {
    Vec3 at{0};
    Roll life = 1;
    Sizes size = 1;
    Color color = kWhite;
    bool alpha = false;  ///< covers the scene in place of adding light

    float fin = 0.08f;  ///< the share of its life in which it fades in
    float hold = 0;     ///< the share of its life until which it then stays
    float floor = 0;    ///< it never fades below this again

    Roll rot = 0;
    Roll spin = 0;  ///< a second
    Vec3 v{0};      ///< metres a second
    bool grav = false;

    Vec3 d{0};      ///< of length 1; for `STRETCH`, with `len`
    float len = 0;  ///< metres

    float fps = 0;  ///< a film that loops at this pace; 0 plays it once over the quad's life
    bool flipX = false;
};

/// A live quad.
struct Fx {
    int id = 0;
    FK k = FK::BILL;
    AtlasSheet* sheet = nullptr;
    Picture picture{};
    Vec3 p{0};
    Vec3 v{0};
    Vec3 d{0};
    Color c = kWhite;
    float t = 0;  ///< its age
    float life = 0;
    float s0 = 0;
    float s1 = 0;
    float rot = 0;
    float spin = 0;
    float len = 0;
    float fin = 0;
    float hold = 0;
    float floor = 0;
    float fbFps = 0;
    float fbT0 = 0;  ///< where in the film it began, 0..1
    bool alpha = false;
    bool grav = false;
    bool flipX = false;

    void Move(float seconds);

    Color ColorNow() const;
    float SizeNow() const;
    float LengthNow() const;
    /// The part of the atlas that shows.
    Rect RegionNow() const;

private:
    float Share() const { return t / life; }
    float Fade() const;
};

}  // namespace Orvessa::Keepwright::Skills
