// Counts the checks of a phase, and those that passed.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

class Tally {
public:
    explicit Tally(Autopilot& run) : run_(run) {}

    /// "PASS" or "FAIL", for a line that the caller writes.
    std::string_view Count(bool passed);
    /// Logs "PASS" or "FAIL", and what was checked.
    void Check(bool passed, std::string_view what);
    /// Logs "CASE: what was seen => PASS", or "FAIL".
    void FaRes(std::string_view id, bool passed, std::string_view seen);

    /// "3/5": those that passed, of all.
    std::string Counts() const;

    /// Logs "RESULT: PASS", or "RESULT: FAIL" with the count, and quits. A run that has failed
    /// counts as one failure more. For phases with `Verdict::ByPhase`.
    Steps End() const;
    /// Logs the score after `label`, as "3/3". Less than all fails the run. For other phases.
    void Score(std::string_view label) const;

private:
    Autopilot& run_;
    int faRun = 0;   ///< checks made
    int faPass = 0;  ///< of those, passed
};

}  // namespace Orvessa::Keepwright
