// What the family of sound is made of: the tables of its clips, sounds that go on, and the music.
#pragma once

#include "content/generator/kit/output.hpp"
#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {

/// How loud a clip is written, in LUFS over its loudest 0.4 seconds. The game plays each kind at
/// a volume of its own; docs/content/sound.md has what is heard in the end.
namespace Loud {
inline constexpr float kBlow = -19;   ///< a troop's, which the game plays at a fifth
inline constexpr float kArrow = -20;  ///< an arrow that lands, of many in a second
inline constexpr float kSkill = -19;
inline constexpr float kPart = -23;  ///< of a skill whose sounds fall together
inline constexpr float kVoice = -21;
inline constexpr float kMotion = -25;  ///< swings, shots, steps, cloth
inline constexpr float kDirect = -23;  ///< what the game plays at nearly full volume
inline constexpr float kChime = -24;   ///< of the interface
inline constexpr float kTap = -26;
inline constexpr float kFaint = -30;  ///< what comes many times a second, or all day
}  // namespace Loud

/// The clips that the game picks from when it plays a sound by name.
struct SoundSet {
    const char* name;
    Recipe recipe;
    int variants = 1;  ///< up to 6, for sounds that are heard often
    float loudness = Loud::kSkill;
};

/// A clip that the game loads by its path.
struct SingleClip {
    const char* path;
    Recipe recipe;
    float loudness = Loud::kDirect;
};

std::vector<SoundSet> InterfaceSets();
std::vector<SoundSet> BattleSets();
std::vector<SoundSet> SkillSets();
std::vector<SingleClip> SingleClips();

/// Sounds that go on for as long as their cause does.
void WriteLoops(Output& output);
/// The stems of each piece, the full home and battle tracks, and the sound manager's own two.
void WriteMusic(Output& output);

}  // namespace Orvessa::Keepwright::Content::Sound
