/*
 * Declares the `loadText` hook and connects the profile's boot to the application's starting
 * signal.
 */
#include "launch/install.hpp"

#include "engine/platform/application.hpp"
#include "launch/hooks.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {

void InstallLaunch() {
    Hooks::Declare({&LaunchHooks::loadText});
    Application::starting.Connect(&ZARN_Profile::Boot);
}

}  // namespace Orvessa::Keepwright
