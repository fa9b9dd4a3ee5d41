#include "screens/install.hpp"

#include "screens/hero/install.hpp"

namespace Orvessa::Keepwright {

void InstallScreens() {
    InstallHeroScreens();
}

}  // namespace Orvessa::Keepwright
