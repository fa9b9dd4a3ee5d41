// The tables of sound effects. Each is in the source file of its name.
#pragma once

#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {

/// The clips that the game picks from when it plays a sound by name.
struct SoundSet {
    const char* name;
    Recipe recipe;
    int variants = 1;  ///< up to 6, for sounds that are heard often
};

/// A clip that the game loads by its path.
struct SingleClip {
    const char* path;
    Recipe recipe;
};

std::vector<SoundSet> InterfaceSets();
std::vector<SoundSet> BattleSets();
std::vector<SoundSet> SkillSets();
std::vector<SingleClip> SingleClips();

}  // namespace Orvessa::Keepwright::Content::Sound
