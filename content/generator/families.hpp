#pragma once

#include <string_view>
#include <vector>

#include "content/generator/buildings/buildings.hpp"
#include "content/generator/effects/effects.hpp"
#include "content/generator/fonts/fonts.hpp"
#include "content/generator/heroes/heroes.hpp"
#include "content/generator/interface/interface.hpp"
#include "content/generator/items/items.hpp"
#include "content/generator/kit/output.hpp"
#include "content/generator/land/land.hpp"
#include "content/generator/raid/raid.hpp"
#include "content/generator/sects/sects.hpp"
#include "content/generator/sound/sound.hpp"
#include "content/generator/town_life/town_life.hpp"
#include "content/generator/troops/troops.hpp"
#include "content/generator/war_map/war_map.hpp"

namespace Orvessa::Keepwright::Content {

/// A set of files that is made in one build step. Its name is that of its folder.
struct Family {
    std::string_view name;
    void (*generate)(Output& output) = nullptr;
};

inline std::vector<Family> Families() {
    return {
        {"interface", GenerateInterface}, {"fonts", GenerateFonts},
        {"buildings", GenerateBuildings}, {"sound", GenerateSound},
        {"troops", GenerateTroops},       {"heroes", GenerateHeroes},
        {"sects", GenerateSects},         {"land", GenerateLand},
        {"effects", GenerateEffects},     {"raid", GenerateRaid},
        {"items", GenerateItems},         {"war_map", GenerateWarMap},
        {"town_life", GenerateTownLife},
    };
}

}  // namespace Orvessa::Keepwright::Content
