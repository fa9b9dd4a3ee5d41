#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace Orvessa {

/// A length of time, in ticks of 100 ns.
struct TimeSpan {
    static constexpr std::int64_t kTicksPerSecond = 10'000'000;
    static constexpr std::int64_t kTicksPerMinute = kTicksPerSecond * 60;
    static constexpr std::int64_t kTicksPerHour = kTicksPerMinute * 60;
    static constexpr std::int64_t kTicksPerDay = kTicksPerHour * 24;

    std::int64_t ticks = 0;

    /// Held to what the calendar spans; NaN counts as zero.
    static TimeSpan FromSeconds(double seconds);

    double TotalSeconds() const { return static_cast<double>(ticks) / kTicksPerSecond; }
    double TotalMinutes() const { return static_cast<double>(ticks) / kTicksPerMinute; }
    double TotalHours() const { return static_cast<double>(ticks) / kTicksPerHour; }
    double TotalDays() const { return static_cast<double>(ticks) / kTicksPerDay; }

    /// The parts of "2 d 03:04:05"; each has the sign of the whole.
    int Days() const { return static_cast<int>(ticks / kTicksPerDay); }
    int Hours() const { return static_cast<int>(ticks / kTicksPerHour % 24); }
    int Minutes() const { return static_cast<int>(ticks / kTicksPerMinute % 60); }
    int Seconds() const { return static_cast<int>(ticks / kTicksPerSecond % 60); }

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
};

/// Which clock a `DateTime` was read from.
enum class ZoneKind : std::uint8_t { Unspecified, Utc, Local };

struct CalendarDate {
    int year = 1;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;
};

/// A reading of a calendar clock in the years 1 to 9999. Comparing and subtracting ignore the kind.
struct DateTime {
    static constexpr std::int64_t kUnixEpochTicks = 621'355'968'000'000'000;
    static constexpr std::int64_t kMaxTicks = 3'155'378'975'999'999'999;

    std::int64_t ticks = 0;  ///< since 0001-01-01 00:00
    ZoneKind kind = ZoneKind::Unspecified;

    static DateTime From(const CalendarDate& date, ZoneKind kind = ZoneKind::Unspecified);
    static DateTime FromUnixSeconds(double seconds);

    CalendarDate Date() const;
    double UnixSeconds() const { return TimeSpan{ticks - kUnixEpochTicks}.TotalSeconds(); }

    /// An unspecified kind counts as the other zone.
    DateTime ToLocal() const;
    DateTime ToUtc() const;

    /// By a pattern of yyyy, yy, MM, dd, HH, mm, ss and f to fffffff; other letters stand as they
    /// are.
    std::string Format(std::string_view pattern) const;

    /// Sums stop at the ends of the calendar.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + TimeSpan{-span.ticks}; }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }

    bool operator==(const DateTime& other) const { return ticks == other.ticks; }
    auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
};

/// How far this machine's zone is ahead of UTC at a moment.
TimeSpan LocalOffsetAt(DateTime utc);

}  // namespace Orvessa
