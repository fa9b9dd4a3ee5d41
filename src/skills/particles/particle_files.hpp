// Plays particle files: any of "ZARN_EFK/", and those of skills and blows in the 2D view.
#pragma once

#include <string>

#include "engine/particles/particle_asset.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// Knows all that run.
class ZARN_EfkLab {
public:
    struct Placing {
        Vec3 at{0};
        Quat rotation{};
        Vec3 scale{1};
        int layer = 0;
        int order = 0;  ///< see `ParticlePlayer::SetSortingOrder`
    };

    /// "NC/NAME", or such as "GOLD_SEAL". Null for a missing one, which is logged once.
    static Ref<ParticleAsset> Load(const std::string& name);
    /// Empty for a missing effect, and while clean pictures are taken.
    static Handle<ParticlePlayer> Play(const std::string& name, const Placing& placing);
    static Handle<ParticlePlayer> Play(const Ref<ParticleAsset>& effect, const Placing& placing);

    /// Ends everything that plays, at once.
    static void StopAll();
    /// Particles alive, of all effects.
    static int Instances();
    static int Playing();

    static inline int Plays = 0;

private:
    static inline std::vector<Handle<ParticlePlayer>> Live;
};

/// Skills and blows. Their files are named as the folders in "ZARN_EFK/NC/".
namespace ZARN_EfkNC {

/// "-zarnefknc" lists the part of the skills and blows, or is "all", which leaves out "edge" and
/// "water".
bool On(std::string_view part);

/// How an effect is turned and how large it is, in cells.
struct Look {
    Quat rotation{};
    Vec3 scale{1};
};

/// Facing the viewer, that many cells large.
Look Facing(float cells);
/// Facing the viewer, with its right side towards where a vector of the 2D view points.
Look Rolled(Vec2 towards, float cells);
/// Turned like `Rolled`, and drawn out to the vector's whole length.
Look Stretched(Vec2 along, float cells);

/// Empty when there is no such effect.
Handle<ParticlePlayer> Play(const std::string& name, Vec3 at, const Look& look);
/// As near to the viewer as `Play` puts it.
Vec3 InFront(Vec3 point);
/// Moves what may have ended.
void MoveTo(Handle<ParticlePlayer> effect, Vec3 point);
void Stop(Handle<ParticlePlayer> effect);

/// Looks the way that the main camera does, turned by so many degrees in the screen.
Quat FaceRollZ(float degrees);
/// What a cell measures in the 2D view, times the option "-zarnefkncscale".
float ScaledCell();

/// A figure's right hand; `fallback` without one.
Vec3 HandOf(Handle<ZARN_Char3D> figure, Vec3 fallback);

struct Counts {
    int Impacts = 0;
    int EdgeStarts = 0;
    int Trails = 0;
    int Peels = 0;
    int Sk24Hits = 0;
    int Waters = 0;
    int TvTipFlashes = 0;
    int TvTipFallbacks = 0;
    int TvSkillPlays = 0;
    int Tv41Plays = 0;
    int DmDarts = 0;
    int Dm72Plays = 0;
    int Nm96Plays = 0;
    int SectSkillPlays = 0;
};
inline Counts counts;
std::string Stats();

// The colours of the sects' sequences.
inline constexpr Color POISON{0.35f, 1, 0.45f, 0.85f};
inline constexpr Color DUST{0.55f, 0.47f, 0.36f, 0.55f};
inline constexpr Color AIR{0.85f, 0.93f, 1, 0.55f};
inline constexpr Color GOLD{1, 0.82f, 0.35f, 0.85f};
inline constexpr Color HOLY{1, 0.62f, 0.2f, 0.9f};

}  // namespace ZARN_EfkNC

}  // namespace Orvessa::Keepwright
