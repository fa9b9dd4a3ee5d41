/*
 * Listens to the log and stores each entry's level and text under a mutex, so that entries may
 * come from other threads while a test reads.
 */
#include "tests/support/core/log_capture.hpp"

#include <algorithm>

#include "core/strings.hpp"

namespace Orvessa::Testing {

// `listener_` is the last member, so it starts after the mutex and the list exist and stops before
// they go.
LogCapture::LogCapture()
    : listener_([this](const Log::Entry& entry) {
          const std::scoped_lock lock(mutex_);
          entries_.emplace_back(entry.level, entry.message);
      }) {}

int LogCapture::Count(std::string_view part) const {
    // `Lines` defaults to Info, so lower levels are not counted.
    return static_cast<int>(std::ranges::count_if(
        Lines(), [&](const std::string& line) { return Strings::Contains(line, part); }));
}

std::vector<std::string> LogCapture::Lines(Log::Level level) const {
    const std::scoped_lock lock(mutex_);
    std::vector<std::string> lines;
    for (const auto& [entryLevel, message] : entries_) {
        if (entryLevel >= level) {
            lines.push_back(message);
        }
    }
    return lines;
}

}  // namespace Orvessa::Testing
