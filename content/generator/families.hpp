// What the generator makes. Each family is a set of files, a folder of that name, and one build
// step.
#pragma once

#include <string_view>
#include <vector>

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

/// Plates, bars, icons, the logo and the painted pictures.
void GenerateInterface(Output& output);
/// The game's fonts, made of the Noto faces that are installed on the building machine.
void GenerateFonts(Output& output);
/// The town's buildings, walls, props and plants, as 3D models and as 2D sprites.
void GenerateBuildings(Output& output);
/// Every sound, and the music.
void GenerateSound(Output& output);
/// Troop models and portraits.
void GenerateTroops(Output& output);
/// Hero models, their shared clips and their portraits.
void GenerateHeroes(Output& output);
/// An icon for every skill and its manual, and a seal for every sect.
void GenerateSects(Output& output);
/// The pictures that the ground of a town is blended from. All of them repeat without a seam.
void GenerateLand(Output& output);
/// The pictures and models of skill effects.
void GenerateEffects(Output& output);
/// What raids draw over their figures: skills, siege shots, and the strikes of bosses.
void GenerateRaid(Output& output);
/// The icons of items: every piece of gear in every tier, and the supplies.
void GenerateItems(Output& output);
/// The ground of the ten-against-ten war, baked so that client and server stand on the same one.
void GenerateWarMap(Output& output);
/// The people of the town, and what they use.
void GenerateTownLife(Output& output);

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
