// What developers see of the troop figures: counts, times and portraits.
#pragma once

#include <chrono>

#include "figures/troops/troop_room.hpp"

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

/// The figure as its room's camera sees it, `side` pixels square.
Bitmap TakeSnapshot(const TroopRoom& room, TroopBody& body, int side);

/// The square around what shows in a square picture, with a margin; all of it if nothing does.
Bitmap CropToFigure(const Bitmap& picture);

}  // namespace Orvessa::Keepwright
