#include "screens/install.hpp"

#include "screens/army/install.hpp"
#include "screens/clan/install.hpp"
#include "screens/hero/install.hpp"
#include "screens/settings/ui_settings.hpp"
#include "screens/tower/tower.hpp"

namespace Orvessa::Keepwright {

void InstallScreens() {
    InstallHeroScreens();
    InstallArmyScreens();
    InstallClanScreens();
    InstallSettings();
    InstallTower();
}

}  // namespace Orvessa::Keepwright
