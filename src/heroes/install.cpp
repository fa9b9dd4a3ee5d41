#include "heroes/install.hpp"

#include "heroes/figure/hero_models.hpp"
#include "heroes/troops/install.hpp"
#include "services/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallHeroes() {
    InstallTroopFigures();
    ServicesHooks::heroSectCode.Fill(HeroModels::SectCode);
}

}  // namespace Orvessa::Keepwright
