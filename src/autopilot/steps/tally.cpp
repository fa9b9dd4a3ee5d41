#include "autopilot/steps/tally.hpp"

#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

void Tally::Check(bool passed, std::string_view what) {
    run_.L("{} {}", passed ? "PASS" : "FAIL", what);
    failures_ += passed ? 0 : 1;
}

Steps Tally::End() const {
    const int failures = failures_ + (run_.failed ? 1 : 0);
    run_.L("RESULT: {}", failures == 0 ? "PASS" : fmt::format("FAIL {}", failures));
    co_await Seconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
