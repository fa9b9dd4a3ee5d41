#pragma once

#include <span>
#include <string_view>

#include "content/generator/kit/mesh/builder.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A tree or a bush. The game picks its materials by their names and scales it to its height.
struct Plant {
    std::string_view asset;
    void (*design)(const Builder& site) = nullptr;
};

std::span<const Plant> Plants();

void Banyan(const Builder& site);
void Pine(const Builder& site);
void Bamboo(const Builder& site);

}  // namespace Orvessa::Keepwright::Content::Models
