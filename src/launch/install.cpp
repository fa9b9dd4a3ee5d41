#include "launch/install.hpp"

#include "engine/platform/application.hpp"
#include "launch/app_shell.hpp"
#include "launch/hooks.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {

void InstallLaunch() {
    Hooks::Declare(
        {&LaunchHooks::loadText, &LaunchHooks::qualityReport, &LaunchHooks::disconnectQuietly});
    Application::starting.Connect(&ZARN_AppShell::LogStack);
    Application::starting.Connect(&ZARN_Profile::Boot);
    Application::started.Connect(&ZARN_AppShell::Init);
}

}  // namespace Orvessa::Keepwright
