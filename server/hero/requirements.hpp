// The conditions of a step up, as the screens list them.
#pragma once

#include "data/hero_skill.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

struct Requirements {
    std::vector<ZarnRequirement> lines;

    /// `what` and the level that it must have.
    void AddLevel(std::string_view what, int needed, int held);
    /// A line for each currency of the price.
    void AddPrice(const Town& town, const Goods& price);

    bool AreMet() const;
    /// Names the first that is not met.
    std::string Refusal() const;
};

/// Takes a price that `Requirements::AddPrice` has found covered.
void Pay(Realm& realm, AccountId account, const Goods& price);

}  // namespace Orvessa::Keepwright::Server
