/*
 * Connects the badge and both drivers to the start of the application, where each handler decides
 * for itself whether it has anything to do.
 */
#include "autopilot/install.hpp"

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/driver/test_badge.hpp"
#include "autopilot/scenarios/account.hpp"
#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

void InstallAutopilot() {
    Application::started.Connect(ZARN_TestBadge::Init);
    Application::started.Connect(ZARN_SliceAutopilot::Boot);
    Application::started.Connect(ZARN_AuthAutopilot::Boot);
}

}  // namespace Orvessa::Keepwright
