#pragma once

#include <string>
#include <thread>
#include <vector>

#include "core/log.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Explains slow frames in any player's log: after one that took too long it writes a report, with
/// the lines that were logged meanwhile. All times are the machine's.
class ZARN_HitchLog : public Component {
public:
    static constexpr int KEEP = 14;  ///< lines of a frame: the first ones, and the latest

    /// Makes the one log, unless it is switched off.
    static void Boot();

private:
    void OnCreated() override;
    void Update() override;
    /// So that it measures from frame to frame, before anything else of a frame runs.
    int ExecutionOrder() const override { return -32000; }

    void OnLog(const Log::Entry& entry);
    void Report(double milliseconds);

    float LIMIT_S = 0;  ///< a frame longer than this is reported
    std::vector<std::string> msgs;
    int dropped = 0;
    double frameStart = 0;  ///< in milliseconds; 0 before the first frame
    bool busy = false;      ///< its own report is being written
    std::thread::id mainThread_ = std::this_thread::get_id();
    Log::Listener listener_{[this](const Log::Entry& entry) { OnLog(entry); }};
};

}  // namespace Orvessa::Keepwright
