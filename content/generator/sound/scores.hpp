// The game's music, each piece in five stems that the game fades in and out.
#pragma once

#include <array>

#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {

inline constexpr std::array kStemNames = {"BASE", "MELODY", "PERC", "TENSION", "HEROIC"};

template <typename T>
using PerStem = std::array<T, kStemNames.size()>;

struct Score {
    float seconds;
    PerStem<Recipe> stems;
};

Score MorningInTheVillage();
Score NoonInTheMarket();
Score EveningOnTheRiver();

Score DrumsAtTheGate();
Score HornsOnTheWall();

}  // namespace Orvessa::Keepwright::Content::Sound
