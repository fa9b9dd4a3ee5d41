/*
 * Gathers text records in one buffer for the server, and measures frames and snapshots. `L` fills
 * the buffer and `FlushLog` empties it, by sending or by dropping. A frame has to call
 * `BeginFrame`, `BeginDrawing`, `EndDrawing` and `EndFrame` in this order, since each end
 * subtracts the time that its beginning stored.
 */
#include "realtime/client_log.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "launch/option.hpp"
#include "net/sender.hpp"
#include "net/wire/message.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Wars are logged too.
constexpr OnWhenOne LogsWars{"-zarnmplog"};

constexpr std::size_t kChunk = 3000;        // bytes of one message
constexpr std::size_t kMostKept = 200'000;  // while there is no room to send to
constexpr double kGapMs = 1000.0;

constexpr double kMs = 1000.0;  // of a second

}  // namespace

std::string F(double value) {
    return fmt::format("{:.0f}", Round(value));
}

std::string F2(float value) {
    return fmt::format("{:.3f}", value);
}

bool MpLog::LogOff() {
    return Stage::room.isWar && !LogsWars();
}

std::string MpLog::Clean(std::string_view text) {
    std::string clean(text);
    // Works byte by byte, so a letter of two bytes in UTF-8 becomes two underscores. A comma left
    // in would shift the fields after it.
    std::ranges::replace_if(
        clean, [](char letter) { return letter < ' ' || letter > '~' || letter == ','; }, '_');
    return clean;
}

void MpLog::L(std::string_view record) {
    if (!LogOff()) {
        lb_ += record;
        lb_ += '\n';
    }
}

void MpLog::Event(const RoomEvent& event, int serverMs, double srvNow) {
    L(fmt::format("EV,{},{},{},{},{},{},{},{},{}", F(srvNow), serverMs, event.stamp, event.kind,
                  event.source, event.target, event.a, event.b, event.c));
}

void MpLog::FlushLog(bool force, bool joined) {
    const double now = Clock::Seconds() * 1000.0;
    if (lb_.empty() || (!force && now - lastLogMs_ < kGapMs)) {
        return;
    }
    if (!force && !joined) {
        // Without a room the records wait for one. Past the limit all of them go, not just the
        // oldest.
        if (lb_.size() > kMostKept) {
            lb_.clear();
        }
        return;
    }
    lastLogMs_ = now;
    // Cuts by bytes, not by lines: 7000 bytes go as 3000, 3000 and 1000, and a record may end in
    // the next message.
    for (std::size_t sent = 0; sent < lb_.size(); sent += kChunk) {
        Sender::TCP_Send(MakeMessage(RequestsID::ROOM_LOG, lb_.substr(sent, kChunk)));
    }
    lb_.clear();
}

// ---- Statistics

void MpStatistics::BeginFrame() {
    frameStart_ = Clock::MachineSeconds();
}

void MpStatistics::BeginDrawing() {
    drawingStart_ = Clock::MachineSeconds();
}

void MpStatistics::EndDrawing() {
    perfRenderMs += (Clock::MachineSeconds() - drawingStart_) * kMs;
}

void MpStatistics::StartSumsAgain() {
    perfScriptMs = perfRenderMs = perfFrameMs = 0.0;
    perfFrames = 0;
}

std::optional<MpStatistics::Second> MpStatistics::EndFrame(float frameSeconds) {
    perfScriptMs += (Clock::MachineSeconds() - frameStart_) * kMs;
    perfFrameMs += frameSeconds * kMs;
    ++perfFrames;
    fpsAcc_ += frameSeconds;
    frameMs_.push_back(frameSeconds * static_cast<float>(kMs));
    if (fpsAcc_ < 1.0f) {
        return std::nullopt;
    }
    // 61 frames in 1.01 s give about 60.4.
    fpsLast = static_cast<float>(frameMs_.size()) / fpsAcc_;
    const Second second{.fps = fpsLast, .slowFrameMs = Percentile(frameMs_, 0.95f)};
    fpsAcc_ = 0.0f;
    frameMs_.clear();
    return second;
}

float Percentile(std::vector<float> values, float share) {
    if (values.empty()) {
        return 0.0f;
    }
    std::ranges::sort(values);
    // Half of 4 values gives index 2, the third smallest. A share of 1 would give 4, one past the
    // end, hence the cap.
    const int index = ToInt(share * static_cast<float>(values.size()));
    return values[std::min(index, Count(values) - 1)];
}

void MpSnapshotGaps::Take(int tick, double localMs, bool keepAll) {
    constexpr std::size_t kMostKept = 1000;
    ++snaps;
    // A jump from tick 10 to 14 counts once, not three times.
    tickGaps += lastTick >= 1 && tick != lastTick + 1 ? 1 : 0;
    lastTick = tick;
    if (lastSnapLocal_ > 0.0) {
        const auto gap = static_cast<float>(localMs - lastSnapLocal_);
        if (!keepAll && snapGaps.size() >= kMostKept) {
            // Makes room for 500 at once instead of shifting the list at each snapshot.
            // `snapGapMax` still remembers a gap dropped here.
            snapGaps.erase(snapGaps.begin(), snapGaps.begin() + kMostKept / 2);
        }
        snapGaps.push_back(gap);
        snapGapMax = std::max(snapGapMax, gap);
    }
    lastSnapLocal_ = localMs;
}

}  // namespace Orvessa::Keepwright
