#pragma once

#include <string>
#include <string_view>

#include "engine/audio/audio_source.hpp"
#include "engine/math/vectors.hpp"
#include "services/audio/voices.hpp"

namespace Orvessa::Keepwright {

/// Where a point of the 2D view lies for the ear. Without a main camera, all is in the middle.
namespace Hearing {

/// The distance from the middle of the view; 1 is its edge.
float Rel(Vec3 point);
/// -0.8 (left) to 0.8.
float Pan(Vec3 point);
/// Full volume near the middle, falling to 35 % at the relative distance `far`.
float Falloff(float rel, float far);

}  // namespace Hearing

/// The short ways to make a sound. Each is silent when its player is absent or switched off.
class ZARN_Sfx {
public:
    /// An interface sound, unless the set played less than `minGap` seconds ago.
    static void Ui(const std::string& set, float volume, float minGap);
    /// At a point of the 2D view.
    static void At2D(const std::string& set, Vec3 at, ZarnPrio priority, float volume,
                     float delay = 0);
    /// At a point of the 3D world.
    static void At3D(const std::string& set, Vec3 at, ZarnPrio priority, float volume,
                     float delay = 0);
};

/// The clips of fire, ruins and weather, which are loaded by their own names.
struct AmbientSound {
    /// Null when neither sound folder has it.
    static Ref<AudioClip> Clip(std::string_view name);
    /// Heard wherever the camera is. A loud one ducks the music.
    static void OneShot(std::string_view name, float volume);

    /// A new source that will loop it, from anywhere, so that no two are in step. None without
    /// the clip.
    static Handle<AudioSource> Loop(Handle<Node> host, std::string_view name);
    /// Plays it at that share of its bus's volume, too.
    static Handle<AudioSource> Loop(Handle<Node> host, std::string_view name, float volume);
};

/// Skill sounds that go past the mixer and its rules.
namespace ZARN_TLSkillFx {

/// Off, every battle and skill sound is silent.
bool SfxOn();
/// Plays the clip "ZARN_SFX/<name>" once on the skills bus; a missing one plays nothing.
void Sfx(const std::string& name, float volume);

inline int SfxPlayed = 0;

}  // namespace ZARN_TLSkillFx

}  // namespace Orvessa::Keepwright
