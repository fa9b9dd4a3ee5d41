// What the family of the town's life is made of. Animals face -z.
#pragma once

#include "content/generator/kit/output.hpp"
#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// Tools, furniture and stores, which stand about in the town.
void WriteBelongings(Output& output);
/// The flag that flies over halls and barracks, and its two cloths.
void WriteFlags(Output& output);
/// The birds that cross the town's sky.
void WriteBirds(Output& output);
/// The wild animals that come near the town.
void WriteAnimals(Output& output);

namespace Figures {

/// The body of someone who lives in the town.
struct Townsman {
    std::string key;   ///< "MALE"
    Figure figure;     ///< as tall as a hero
    float metres = 0;  ///< what the town takes a person of that body to measure

    /// As they go about the town, beside soldiers.
    Figure InTown() const;
};

std::vector<Townsman> Townspeople();
void WriteTownspeople(Output& output);
/// The workers of the flat map, which has no 3D villagers.
void WriteFlatPeople(Output& output);

/// How people walk, work, talk and take fright.
std::vector<Clip> EverydayClips();

}  // namespace Figures

}  // namespace Orvessa::Keepwright::Content::Models
