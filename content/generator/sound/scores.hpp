// The game's three pieces of music, each in five stems that the game fades in and out.
#pragma once

#include <array>

#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {

inline constexpr std::array kStemNames = {"BASE", "MELODY", "PERC", "TENSION", "HEROIC"};

template <typename T>
using PerStem = std::array<T, kStemNames.size()>;

struct Score {
    const char* letter;
    float seconds;
    float playbackGain;  ///< what the game multiplies this piece's stems by
    PerStem<Recipe> stems;
};

Score MorningInTheVillage();  ///< piece A
Score EveningOnTheRiver();    ///< piece B
Score DrumsAtTheGate();       ///< piece C

}  // namespace Orvessa::Keepwright::Content::Sound
