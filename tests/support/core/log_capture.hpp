#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "core/log.hpp"

namespace Orvessa::Testing {

/// Keeps what is logged while it lives.
class LogCapture {
public:
    LogCapture();

    /// How many entries hold `part`.
    int Count(std::string_view part) const;
    bool Has(std::string_view part) const { return Count(part) > 0; }

    /// The messages of `level` and worse.
    std::vector<std::string> Lines(Log::Level level = Log::Level::Info) const;
    std::vector<std::string> Errors() const { return Lines(Log::Level::Error); }

private:
    mutable std::mutex mutex_;
    std::vector<std::pair<Log::Level, std::string>> entries_;
    Log::Listener listener_;
};

}  // namespace Orvessa::Testing
