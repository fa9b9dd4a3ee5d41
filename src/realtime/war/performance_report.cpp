/*
 * Turns the statistics that the lab sums up over many frames into one comma-separated line, sends
 * it to the host if one is configured, and writes it to the lab's log. The refresh of the HUD
 * drives this while a war is on. KvPerfPing decides whether a report is due, Report words it, and
 * BeginAnew starts the next stretch. The sums belong to the lab, so restarting them here changes
 * what its other readers find.
 */
#include "realtime/war/performance_report.hpp"

#include <fmt/format.h>

#include "base/camera/camera_controller.hpp"
#include "core/clock.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/war.hpp"
#include "session/telemetry/report_host.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string ZoomText() {
    return CameraController::instanse
               ? fmt::format("{:.1f}", CameraController::instanse->ZarnZoom())
               : "-";
}

/// What the war runs on.
std::string MachineText() {
    const PlatformFacts& facts = Platform();
    return fmt::format("plat={},dev={},cpu={}x{},gpu={},ram={}", facts.KindName(),
                       facts.deviceModel, facts.processor, facts.processorCount,
                       facts.graphicsDevice, facts.memoryMb);
}

}  // namespace

void MpPerformanceReport::RefreshHud() {
    if (lab.Find<MpWar>()->kv) {
        KvPerfPing();
    }
}

void MpPerformanceReport::KvPerfPing() {
    constexpr float kStartUp = 20.0f;  // seconds, which are rough on every machine
    constexpr float kGap = 60.0f;
    constexpr int kFewestFrames = 10;
    const float now = Time::Unscaled();
    // The lowest rate is followed at each refresh, also while no report is due.
    if (lab.statistics.fpsLast > 0 && now > kStartUp) {
        perfMinFps = std::min(perfMinFps, lab.statistics.fpsLast);
    }
    // With fewer than 10 frames the due time stays as it was, so the next refresh tries again.
    // Report divides by this count, so the check also keeps a zero from it.
    if (now < perfNextT || lab.statistics.perfFrames < kFewestFrames) {
        return;
    }
    // Set before the attempt, so that a failed report also waits 60 seconds rather than being
    // tried again at the next refresh.
    perfNextT = now + kGap;
    ++perfN;
    try {
        const std::string report = Report();
        if (!ReportHost::Configured().url.empty()) {
            // The ticks only make each address a new one, which nothing on the way answers from
            // memory.
            lab.Run(ReportHost::Send("p", report, fmt::format("&n={}", Clock::UtcNow().ticks)));
        }
        lab.log.L("PERF_PING," + report);
    } catch (const std::exception& error) {
        lab.log.L(std::string("PERF_PING_ERR,") + error.what());
    }
    // Reached after a failure too: the figures of that stretch are dropped, not added to the next
    // one.
    BeginAnew();
}

std::string MpPerformanceReport::Report() const {
    const MpStatistics& sums = lab.statistics;
    const double frames = sums.perfFrames;
    // BeginAnew does not reset the troop totals but notes where they stood. The difference is the
    // cost since then, shared among the frames.
    const auto figures = [frames](TroopStats::Duration total, TroopStats::Duration before) {
        return (total - before).count() / frames;
    };
    const auto heroes = std::ranges::count_if(
        lab.entities.ents, [](const auto& entry) { return bool(entry.second.c3); });
    // 600 frames that took 10000 ms give 60.0. The floor of 1 ms keeps a sum of zero out of the
    // division.
    std::string report = fmt::format("kv,v1,n={},fps={:.1f},min={:.0f}", perfN,
                                     frames * 1000 / std::max(sums.perfFrameMs, 1.0), perfMinFps);
    report += fmt::format(",frame={:.1f},script={:.1f},render={:.1f}", sums.perfFrameMs / frames,
                          sums.perfScriptMs / frames, sums.perfRenderMs / frames);
    report += fmt::format(",npcms={:.1f},eval={:.1f}", figures(troopStats.TkAll, perfTkAll0),
                          figures(troopStats.TkEval, perfTkEval0));
    report += fmt::format(",npc={},hero={},hero3d={}", lab.Find<MpBattlefield>()->match.bfN.size(),
                          lab.entities.ents.size(), heroes);
    report +=
        fmt::format(",ping={:.0f},res={}x{},zoom={},{},acc={}", lab.clock.rttLast, Screen::Width(),
                    Screen::Height(), ZoomText(), MachineText(), ReportHost::AccountId());
    return report;
}

void MpPerformanceReport::BeginAnew() {
    lab.statistics.StartSumsAgain();
    perfMinFps = 999.0f;
    perfTkAll0 = troopStats.TkAll;
    perfTkEval0 = troopStats.TkEval;
}

}  // namespace Orvessa::Keepwright
