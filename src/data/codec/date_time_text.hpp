// Date-times as XML Schema writes them: 2026-10-30T08:05:09.25+07:00.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/date_time.hpp"

namespace Orvessa::Keepwright::Data {

/// The zone is "Z" for UTC, this machine's offset for a local time, and absent otherwise.
std::string FormatXmlDateTime(DateTime time);

/// A time with an offset comes back as this machine's local time. The time of day may be absent.
std::optional<DateTime> ParseXmlDateTime(std::string_view text);

}  // namespace Orvessa::Keepwright::Data
