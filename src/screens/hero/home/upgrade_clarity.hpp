// Makes the building upgrade panel say plainly what is needed and what is missing.
#pragma once

#include <string>
#include <string_view>

#include "base/upgrade/ui_building_upgrade.hpp"

namespace Orvessa::Keepwright {

class ZARN_UpgradeClarity {
public:
    /// Rewrites the filled panel. `next` is null at the top level.
    static void Apply(const Data::Building& building, const Data::ServerBuilding* next,
                      int townHallLevel, const UpgradeWidgets& panel);

    /// A duration in its two largest units.
    static std::string TimeVi(int seconds);
    /// The lowest town hall that allows the kind at that level; 0 when none does.
    static int RequiredTownHall(Data::BuildingID kind, int level);

    /// Swaps the gem pictures below a node for the premium currency's.
    static void KnbIcons(Handle<Node> root);
};

}  // namespace Orvessa::Keepwright
