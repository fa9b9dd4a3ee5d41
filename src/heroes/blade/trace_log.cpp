/*
 * Gathers trace lines into one string and, outside test mode, drops the oldest ones.
 */
#include "heroes/blade/trace_log.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {

void TraceLog::AppendLine(std::string_view line) {
    text_ += line;
    text_ += '\n';
    if (text_.size() > kMaxBytes && !ZARN_Device::TestMode()) {
        // Keeps roughly the last 32 KiB, cutting after a line break so that the text begins with a
        // whole line.
        text_.erase(0, text_.find('\n', text_.size() - kMaxBytes / 2) + 1);
    }
}

void LogSliceEvent(float attackTime, std::string_view what) {
    SliceCsv.AppendLine(fmt::format("#EV,{},{}", Format::Number(attackTime, "0.000"), what));
}

}  // namespace Orvessa::Keepwright
