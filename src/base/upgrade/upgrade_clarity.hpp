// Says plainly what an upgrade costs, and what the player lacks of it.
#pragma once

#include <string>
#include <vector>

#include "base/upgrade/obstacles.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

struct UpgradeWidgets;

class ZARN_UpgradeClarity {
public:
    /// Fills the panel for the next level, and lets the player go there if nothing forbids it.
    static void Apply(const Data::ServerBuilding& next, const std::vector<Obstacle>& obstacles,
                      const UpgradeWidgets& panel);

    /// A duration in its two largest units.
    static std::string TimeVi(int seconds);

    /// Swaps the gem pictures below a node for the premium currency's.
    static void KnbIcons(Handle<Node> root);
};

}  // namespace Orvessa::Keepwright
