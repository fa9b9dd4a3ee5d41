/*
 * Counts checks and passes, and writes them to the log. Check and FaRes both go through Count, so
 * a caller who uses Count directly must not report the same check through them again.
 */
#include "autopilot/steps/tally.hpp"

#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

std::string_view Tally::Count(bool passed) {
    ++faRun;
    faPass += passed ? 1 : 0;
    return passed ? "PASS" : "FAIL";
}

void Tally::Check(bool passed, std::string_view what) {
    run_.L("{} {}", Count(passed), what);
}

void Tally::FaRes(std::string_view id, bool passed, std::string_view seen) {
    run_.L("{}: {} => {}", id, seen, Count(passed));
}

std::string Tally::Counts() const {
    return fmt::format("{}/{}", faPass, faRun);
}

Steps Tally::End() const {
    // With 5 checks, 3 passed and a failed run this gives 3.
    const int failures = faRun - faPass + (run_.failed ? 1 : 0);
    run_.L("RESULT: {}", failures == 0 ? "PASS" : fmt::format("FAIL {}", failures));
    co_await Seconds(0.5f);
    Application::Quit();
}

void Tally::Score(std::string_view label) const {
    run_.L("{} {}", label, Counts());
    // Only ever sets the failure, so an earlier one is kept.
    run_.failed = run_.failed || faPass < faRun;
}

}  // namespace Orvessa::Keepwright
