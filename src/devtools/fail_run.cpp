/*
 * Asks the application to quit with code 1, then throws the reason.
 */
#include "devtools/fail_run.hpp"

#include <stdexcept>

#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

void FailRun(const std::string& why) {
    Application::Quit(1);
    throw std::runtime_error(why);
}

}  // namespace Orvessa::Keepwright
