// What the upgrade panel and the added options ask of the modules above them.
#pragma once

#include <optional>

#include "core/hook.hpp"
#include "data/building.hpp"
#include "data/initialization_data.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright {

class Building;
struct UpgradeWidgets;

namespace UpgradeHooks {

// ---- The screens behind a building's action button, which is shown only while its hook is filled

inline Hook<void()> openSect{"base.openSect"};
inline Hook<void()> openArmy{"base.openArmy"};
inline Hook<void()> openTangKinh{"base.openTangKinh"};
/// On its page "buy".
inline Hook<void()> openMarket{"base.openMarket"};

/// Rewrites the filled panel in plainer words. `next` is null at the top level.
inline Hook<void(const Data::Building&, const Data::ServerBuilding* next, int townHallLevel,
                 const UpgradeWidgets&)>
    clarifyUpgrade{"base.clarifyUpgrade"};

// ---- How buildings look

/// The level whose look a building shows. Empty, it is the level of its record.
inline Hook<std::optional<int>(Handle<Building>)> shownLevel{"base.shownLevel"};
/// The tier of a kind's look at a level.
inline Hook<std::optional<int>(Data::BuildingID, int level)> visualTier{"base.visualTier"};
/// Whether the 3D town has a model of the kind. Only those can be turned.
inline Hook<bool(Data::BuildingID)> hasModel{"base.hasModel"};
/// The side, 0 to 3, on which the 3D town has put a building's door.
inline Hook<std::optional<int>(Handle<Building>)> doorSideOf{"base.doorSideOf"};

}  // namespace UpgradeHooks
}  // namespace Orvessa::Keepwright
