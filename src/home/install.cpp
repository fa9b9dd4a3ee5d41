/*
 * Ties the town's features to the rest of the game, which reaches them through signals and hooks
 * and not by name. `Connect` adds a listener to a signal, while `Fill` supplies the function that
 * answers a hook. Nothing is built here: the features that boot wait for `Application::started`,
 * so `InstallHome` has to run before that is raised. The others wake when a city is built or
 * cleared, the home is lit or a session ends.
 */
#include "home/install.hpp"

#include "base/hooks.hpp"
#include "engine/platform/application.hpp"
#include "home/ambient/animals.hpp"
#include "home/ambient/life.hpp"
#include "home/buildings/tier_skin.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/buildings/wall_autotile.hpp"
#include "home/doors/town_doors.hpp"
#include "home/flat/home_dressing.hpp"
#include "home/flat/home_hud.hpp"
#include "home/flat/home_life.hpp"
#include "home/ground/home_slice.hpp"
#include "home/ground/template_restyle.hpp"
#include "home/ground/visual_slice.hpp"
#include "home/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "home/weather/weather.hpp"
#include "services/hooks.hpp"
#include "session/events.hpp"
#include "stage/battle_on_show.hpp"
#include "ui/hooks.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

void InstallTiers() {
    SessionEvents::buildingsArriving.Connect(&ZARN_VisualTier::OnServerSync);
    UiHooks::visualTierIcon.Fill(&ZARN_VisualTier::Icon);
    UpgradeHooks::shownLevel.Fill(&ZARN_VisualTier::LevelOf);
    // `Resolve` may give null, and this passes it on as an empty optional, so the caller can tell
    // a kind without tiers from a real tier.
    UpgradeHooks::visualTier.Fill([](Data::BuildingID kind, int level) {
        const TierRow* row = ZARN_VisualTier::Resolve(kind, level);
        return row ? std::optional(row->tier) : std::nullopt;
    });
    Application::started.Connect(&ZARN_TierScanner::Boot);
    Application::started.Connect(&ZARN_WallAutotile::Boot);
    // The walls listen twice: they boot once with the application and refresh for each battle
    // shown.
    Stage::battleShown.Connect(&ZARN_WallAutotile::RefreshNow);
}

void InstallGrounds() {
    WorldEvents::hideHomeGround.Connect([](bool hidden) { ZARN_HomeSlice::Hide3D = hidden; });
    // The signal says hidden and the setter wants visible, hence the negation. The home ground
    // above takes the flag as it is.
    WorldEvents::hideBattleGround.Connect(
        [](bool hidden) { ZARN_VisualSlice::SetGroundVisible(!hidden); });
    // The values are gathered anew at each call, so the caller sees the grid as it is then and
    // should not keep the result.
    WorldHooks::homeGrid.Fill([] {
        return WorldHooks::HomeGrid{.alpha = ZARN_HomeSlice::GridAlpha(),
                                    .foot = ZARN_HomeSlice::FootRect,
                                    .footColor = ZARN_HomeSlice::FootCol};
    });
    Application::started.Connect(&ZARN_World::Boot);
    Application::started.Connect(&ZARN_HomeSlice::Boot);
    Application::started.Connect(&ZARN_VisualSlice::Boot);
}

void InstallVillagers() {
    CityEvents::built.Connect(&ZARN_CityLife::OnCityBuilt);
    CityEvents::clearing.Connect(&ZARN_CityLife::Clear);
    // Doors and villagers both belong to one city and are cleared on the same signal. A new city
    // registers its gates again through the hook below.
    CityEvents::clearing.Connect(&TownDoors::Clear);
    CityHooks::registerGate.Fill(&TownDoors::RegisterGate);
    CityEvents::shownChanged.Connect(&ZARN_CityLife::SetShow);
    ServicesHooks::civilianCount.Fill(&ZARN_CityLife::Count);
}

void InstallHero() {
    // The city decides when and where the hero appears. Clearing it removes the hero, whose node
    // hangs below the city's root.
    CityHooks::spawnHomeHero.Fill(&ZARN_HomeHero::Spawn);
    CityEvents::clearing.Connect(&ZARN_HomeHero::Despawn);
}

void InstallFlatLife() {
    Application::started.Connect(&ZARN_HomeLife::Boot);
    Application::started.Connect(&ZARN_HomeDressing::Boot);
    Application::started.Connect(&ZARN_HomeHud::Boot);
}

void InstallWeather() {
    // Weather begins with the lighting of the home, not with the start of the application, and
    // lasts until the session ends.
    WorldEvents::homeLit.Connect(&ZARN_Weather::BeginHome);
    SessionEvents::ended.Connect(&ZARN_Weather::End);
    Application::started.Connect(&ZARN_Life::Boot);
    Application::started.Connect(&ZARN_Animals::Boot);
}

}  // namespace

void InstallHome() {
    InstallTiers();
    InstallGrounds();
    InstallVillagers();
    InstallHero();
    InstallFlatLife();
    InstallWeather();
}

}  // namespace Orvessa::Keepwright
