// Plays the particle files of skills and blows in the 2D view. Their names are those of the folders
// in "ZARN_EFK/NC/".
#pragma once

#include "heroes/figure/char_3d.hpp"
#include "skills/particles/efk_lab.hpp"

namespace Orvessa::Keepwright::ZARN_EfkNC {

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
/// The same, with its right side towards where a vector of the 2D view points.
Look Rolled(Vec2 towards, float cells);
/// And drawn out to that vector's whole length.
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

}  // namespace Orvessa::Keepwright::ZARN_EfkNC
