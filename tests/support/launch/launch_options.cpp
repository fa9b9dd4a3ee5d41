/*
 * Replaces the arguments of the process, with a program name in front, and drops what the launch
 * classes remember from the earlier ones.
 */
#include "tests/support/launch/launch_options.hpp"

#include "engine/platform/application.hpp"
#include "launch/device.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Testing {

void LaunchWith(std::vector<std::string> words) {
    words.insert(words.begin(), "keepwright");
    Application::SetArguments(std::move(words));
    Keepwright::ZARN_Profile::Forget();
    Keepwright::ZARN_Device::Forget();
    Keepwright::ZARN_ServerAddr::Forget();
}

}  // namespace Orvessa::Testing
