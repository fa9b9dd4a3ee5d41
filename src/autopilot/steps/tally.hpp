// The verdict of a phase that counts its own failed checks.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

class Tally {
public:
    explicit Tally(Autopilot& run) : run_(run) {}

    /// Logs "PASS" or "FAIL", and what was checked.
    void Check(bool passed, std::string_view what);

    /// Logs "RESULT: PASS", or "RESULT: FAIL" with the count, and quits. A run that has failed
    /// counts as one failure more. For phases with `Verdict::ByPhase`.
    Steps End() const;

private:
    Autopilot& run_;
    int failures_ = 0;
};

}  // namespace Orvessa::Keepwright
