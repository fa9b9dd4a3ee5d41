/*
 * Turns tick counts into calendar fields and back, shifts readings between zones and writes them
 * by a pattern. Sums of ticks go through `operator+`, which holds them to the calendar, so neither
 * a far-off time nor a zone shift can leave it. Days are counted from year one here but from 1970
 * in std::chrono, so `From` and `Date` move the origin across. Both zone shifts rest on
 * `LocalOffsetAt`, which must be given a UTC moment.
 */
#include "core/date_time.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include <fmt/format.h>

#include "core/numbers.hpp"

namespace Orvessa {
namespace {

constexpr std::int64_t kUnixEpochDay = DateTime::kUnixEpochTicks / TimeSpan::kTicksPerDay;

/// One run of equal letters of a pattern.
std::string FormatField(std::string_view run, const CalendarDate& date, std::int64_t ticks) {
    const auto padded = [&](int value) { return fmt::format("{:0{}}", value, run.size()); };
    switch (run.front()) {
        case 'y':
            return padded(run.size() == 2 ? date.year % 100 : date.year);
        case 'M':
            return padded(date.month);
        case 'd':
            return padded(date.day);
        case 'H':
            return padded(date.hour);
        case 'm':
            return padded(date.minute);
        case 's':
            return padded(date.second);
        case 'f':
            // Cut, not rounded: 567,000 ticks become "0567000", and "fff" keeps "056".
            return fmt::format("{:07}", ticks % TimeSpan::kTicksPerSecond).substr(0, run.size());
        default:
            return std::string(run);
    }
}

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    constexpr auto kLimit = static_cast<double>(DateTime::kMaxTicks);
    const double exact = std::isnan(seconds) ? 0.0 : seconds * kTicksPerSecond;
    // Bounded before it becomes an integer, since a huge double would not fit one. As a double the
    // limit is one tick above `kMaxTicks`; `operator+` takes that off.
    return {ToInt64(Round(Clamp(exact, -kLimit, kLimit)))};
}

DateTime DateTime::From(const CalendarDate& date, ZoneKind kind) {
    // The month must be 1 to 12, but a day past the end of its month runs on: 30 February 2023
    // becomes 2 March.
    const std::chrono::sys_days day = std::chrono::year(date.year) / date.month / date.day;
    const std::int64_t seconds = (date.hour * 60LL + date.minute) * 60 + date.second;
    const TimeSpan sinceEpoch{day.time_since_epoch().count() * TimeSpan::kTicksPerDay +
                              seconds * TimeSpan::kTicksPerSecond};
    return DateTime{kUnixEpochTicks, kind} + sinceEpoch;
}

DateTime DateTime::FromUnixSeconds(double seconds) {
    return DateTime{kUnixEpochTicks, ZoneKind::Utc}.AddSeconds(seconds);
}

CalendarDate DateTime::Date() const {
    const TimeSpan sinceYearOne{ticks};
    const std::chrono::year_month_day day(
        std::chrono::sys_days(std::chrono::days(sinceYearOne.Days() - kUnixEpochDay)));
    return {.year = static_cast<int>(day.year()),
            .month = static_cast<int>(static_cast<unsigned>(day.month())),
            .day = static_cast<int>(static_cast<unsigned>(day.day())),
            .hour = sinceYearOne.Hours(),
            .minute = sinceYearOne.Minutes(),
            .second = sinceYearOne.Seconds()};
}

DateTime DateTime::ToLocal() const {
    if (kind == ZoneKind::Local) {
        return *this;
    }
    return DateTime{ticks, ZoneKind::Local} + LocalOffsetAt(*this);
}

DateTime DateTime::ToUtc() const {
    if (kind == ZoneKind::Utc) {
        return *this;
    }
    // The offset depends on the UTC moment that is still sought, so a first guess finds it. Say
    // the zone goes from +1 to +2 at 01:00 UTC: local 01:30 read as UTC gives +2 and the guess
    // 23:30, where the offset is +1, so the result is 00:30.
    const DateTime roughly = *this - LocalOffsetAt(*this);
    return DateTime{ticks, ZoneKind::Utc} - LocalOffsetAt(roughly);
}

std::string DateTime::Format(std::string_view pattern) const {
    const CalendarDate date = Date();
    std::string text;
    while (!pattern.empty()) {
        const std::string_view run = pattern.substr(0, pattern.find_first_not_of(pattern.front()));
        text += FormatField(run, date, ticks);
        pattern.remove_prefix(run.size());
    }
    return text;
}

DateTime DateTime::operator+(TimeSpan span) const {
    // The step is bounded first so that the sum cannot overflow: twice `kMaxTicks` still fits in
    // 64 bits.
    const std::int64_t step = std::clamp(span.ticks, -kMaxTicks, kMaxTicks);
    return {std::clamp<std::int64_t>(ticks + step, 0, kMaxTicks), kind};
}

TimeSpan LocalOffsetAt(DateTime utc) {
    const std::time_t moment = ToInt64(utc.UnixSeconds());
    std::tm local{};
    return {localtime_r(&moment, &local) ? local.tm_gmtoff * TimeSpan::kTicksPerSecond : 0};
}

}  // namespace Orvessa
