#include "screens/install.hpp"

#include "screens/hero/install.hpp"
#include "screens/settings/ui_settings.hpp"

namespace Orvessa::Keepwright {

void InstallScreens() {
    InstallHeroScreens();
    InstallSettings();
}

}  // namespace Orvessa::Keepwright
