/*
 * Writes one performance line and clears what it has reported.
 */
#include "figures/troops/troop_stats.hpp"

#include <utility>

#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright {

void TroopStats::LogPerformance(int frames, int figures) {
    // Reads a total and zeroes it in one step, so the next line covers new frames only: 50 ms over
    // 25 frames gives 2.00.
    const auto perFrame = [frames](Duration& total) {
        return Format::Number(std::exchange(total, {}).count() / frames, "0.00");
    };
    Log::Info(
        "[NPC3D] ve {} / bo qua (ngoai man hinh) {} | PERF ms/khung: dong tac {} ve {} tong {} | "
        "{} linh",
        std::exchange(RenderedN, 0), std::exchange(SkippedN, 0), perFrame(TkEval),
        perFrame(TkRender), perFrame(TkAll), figures);
}

}  // namespace Orvessa::Keepwright
