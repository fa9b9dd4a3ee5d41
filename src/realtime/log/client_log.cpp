/*
 * Collects records as lines in one buffer, which `FlushLog` empties by sending it or, when it has
 * grown too long outside a room, by dropping it. `L` is the one way in, so its check of `LogOff`
 * also silences `Event`.
 */
#include "realtime/log/client_log.hpp"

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

// Works on bytes, not letters: an "é" of two bytes in UTF-8 becomes two underscores. Commas go
// because they separate the fields of a record.
std::string MpLog::Clean(std::string_view text) {
    std::string clean(text);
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
    // Outside a room the records wait for the next one, up to the limit; beyond it the whole
    // buffer is lost, not just its oldest part.
    if (!force && !joined) {
        if (lb_.size() > kMostKept) {
            lb_.clear();
        }
        return;
    }
    lastLogMs_ = now;
    // Cuts by size alone: 7000 bytes go as 3000, 3000 and 1000, and a record may be split between
    // two messages.
    for (std::size_t sent = 0; sent < lb_.size(); sent += kChunk) {
        Sender::TCP_Send(MakeMessage(RequestsID::ROOM_LOG, lb_.substr(sent, kChunk)));
    }
    lb_.clear();
}

}  // namespace Orvessa::Keepwright
