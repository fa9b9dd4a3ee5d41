#include "heroes/install.hpp"

#include "engine/platform/application.hpp"
#include "heroes/attack/install.hpp"
#include "heroes/death/hero_corpse.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/hooks.hpp"
#include "heroes/plus/plus_aura_runner.hpp"
#include "services/hooks.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

void InstallHeroes() {
    Hooks::Declare({&HeroHooks::playAuthoredEffect, &HeroHooks::touchJoystick});
    InstallHeroAttacks();
    Application::started.Connect(&PlusAuraRunner::Boot);
    Stage::battleClosed.Connect(&HeroCorpse::ClearCorpses);
    ServicesHooks::heroSectCode.Fill(HeroModels::SectCode);
}

}  // namespace Orvessa::Keepwright
