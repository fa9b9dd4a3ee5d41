/*
 * Declares the city's own hooks and fills those of the UI and the upgrade code with its icon,
 * model and door lookups.
 */
#include "world3d/city/install.hpp"

#include "base/upgrade/hooks.hpp"
#include "ui/hooks.hpp"
#include "world3d/city/building_icon_3d.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {

void InstallCity() {
    using namespace CityHooks;
    Hooks::Declare({&spawnHomeHero, &registerGate, &crater});

    UiHooks::buildingIcon3D.Fill(ZARN_BuildingIcon3D::Icon);
    UpgradeHooks::hasModel.Fill(
        [](Data::BuildingID id) { return ZARN_W3DCity::Find(id) != nullptr; });
    UpgradeHooks::doorSideOf.Fill([](Handle<Building> building) {
        // Side 0 is a valid answer; only a negative one becomes an empty optional.
        const int side = ZARN_W3DCity::DoorSideOf(building);
        return side >= 0 ? std::optional(side) : std::nullopt;
    });
}

}  // namespace Orvessa::Keepwright
