// What troop figures count, for the log and for performance reports.
#pragma once

#include <chrono>

namespace Orvessa::Keepwright {

struct TroopStats {
    using Duration = std::chrono::duration<double, std::milli>;

    // Never lowered, and without corpses.
    int Count = 0;  ///< figures built
    int Tris = 0;   ///< their triangles

    // Since the last performance line.
    int RenderedN = 0;  ///< pictures taken
    int SkippedN = 0;   ///< pictures kept
    Duration TkEval{};  ///< posing
    Duration TkRender{};
    Duration TkAll{};

    int EvalSkipped = 0;   ///< poses that nobody would have seen
    int StopDeferred = 0;  ///< attacks that waited for their figure to stop
    int StopDropped = 0;   ///< those that waited in vain
    int StopCut = 0;       ///< attacks that ended because it walked on
    int hurtN = 0;         ///< cries of pain

    /// Logs the pictures and times of the last `frames` frames, and starts them again.
    void LogPerformance(int frames, int figures);
};

inline TroopStats troopStats;

/// Adds the time for which it lives to a total. This is work done, so not the game's clock.
class ScopedTiming {
public:
    explicit ScopedTiming(TroopStats::Duration& total) : total_(total) {}
    ~ScopedTiming() { total_ += std::chrono::steady_clock::now() - start_; }

private:
    TroopStats::Duration& total_;
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

}  // namespace Orvessa::Keepwright
