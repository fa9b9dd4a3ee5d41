#include "screens/hero/install.hpp"

#include "engine/platform/application.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/host/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One line a panel.
void RegisterPanels() {}

}  // namespace

void InstallHeroScreens() {
    Hooks::Declare({&HeroHooks::showLivePortrait});
    RegisterPanels();
    Application::started.Connect(ZARN_SliceUI::Boot);
}

}  // namespace Orvessa::Keepwright
