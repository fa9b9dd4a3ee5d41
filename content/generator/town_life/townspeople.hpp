// The bodies of those who live in the town.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

struct Townsman {
    std::string key;   ///< "MALE"
    Figure figure;     ///< as tall as a hero
    float metres = 0;  ///< what the town takes a person of that body to measure

    /// As they go about the town, beside soldiers.
    Figure InTown() const;
};

std::vector<Townsman> Townspeople();

void WriteTownspeople(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
