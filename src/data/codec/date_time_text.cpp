/*
 * Turns a DateTime into XML Schema text and back. Parsing eats the text from the front: the Take
 * functions remove what they recognise from the caller's view and return false on a mismatch, so
 * steps chained with && run in the order of the text. What is left after the date and time must be
 * the zone, which InZone checks to its end. A failed number may leave the view partly eaten, so
 * the callers then give up instead of trying another form.
 */
#include "data/codec/date_time_text.hpp"

#include <chrono>
#include <cstdlib>

#include <fmt/format.h>

#include "core/strings.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

constexpr int kLargestOffsetHours = 14;

bool IsDigit(char character) {
    return character >= '0' && character <= '9';
}

bool TakeLetter(std::string_view& text, char letter) {
    if (!text.starts_with(letter)) {
        return false;
    }
    text.remove_prefix(1);
    return true;
}

/// Exactly `width` digits.
bool TakeNumber(std::string_view& text, int width, int& number) {
    number = 0;
    for (int digit = 0; digit < width; ++digit) {
        if (text.empty() || !IsDigit(text.front())) {
            return false;
        }
        number = number * 10 + (text.front() - '0');
        text.remove_prefix(1);
    }
    return true;
}

bool TakePairAfter(std::string_view& text, char separator, int& number) {
    return TakeLetter(text, separator) && TakeNumber(text, 2, number);
}

// Year 0 is refused separately because std::chrono counts it as valid; ok() refuses days that the
// month lacks, such as 2026-02-30.
bool TakeDate(std::string_view& text, CalendarDate& date) {
    return TakeNumber(text, 4, date.year) && TakePairAfter(text, '-', date.month) &&
           TakePairAfter(text, '-', date.day) && date.year >= 1 &&
           (std::chrono::year(date.year) / date.month / date.day).ok();
}

bool TakeTimeOfDay(std::string_view& text, CalendarDate& date) {
    return TakePairAfter(text, 'T', date.hour) && TakePairAfter(text, ':', date.minute) &&
           TakePairAfter(text, ':', date.second) && date.hour < 24 && date.minute < 60 &&
           date.second < 60;
}

/// Digits finer than a tick are dropped.
bool TakeFraction(std::string_view& text, TimeSpan& fraction) {
    const std::size_t sizeBefore = text.size();
    // For ".25" the first digit adds 2 tenths of kTicksPerSecond and the second adds 5 hundredths.
    // Once the division reaches 0, further digits are still consumed but add nothing.
    std::int64_t ticksPerDigit = TimeSpan::kTicksPerSecond;
    for (; !text.empty() && IsDigit(text.front()); text.remove_prefix(1)) {
        ticksPerDigit /= 10;
        fraction.ticks += (text.front() - '0') * ticksPerDigit;
    }
    // False if there was no digit at all, so that a time ending in a bare point is refused.
    return text.size() < sizeBefore;
}

std::optional<TimeSpan> ParseOffset(std::string_view text) {
    // Without a '-' the sign is taken to be '+', and TakePairAfter then insists on finding it.
    const char sign = text.starts_with('-') ? '-' : '+';
    int hours = 0;
    int minutes = 0;
    if (!TakePairAfter(text, sign, hours) || !TakePairAfter(text, ':', minutes) || !text.empty() ||
        hours > kLargestOffsetHours || minutes >= 60) {
        return std::nullopt;
    }
    const std::int64_t ticks =
        hours * TimeSpan::kTicksPerHour + minutes * TimeSpan::kTicksPerMinute;
    return TimeSpan{sign == '-' ? -ticks : ticks};
}

std::optional<DateTime> InZone(DateTime reading, std::string_view zone) {
    if (zone.empty()) {
        return reading;
    }
    if (zone == "Z") {
        return DateTime{reading.ticks, ZoneKind::Utc};
    }
    // Subtracting the offset gives the instant in UTC, at which this machine's own offset is
    // looked up. 08:05 at +07:00, read on a machine at +01:00, moves by 1 - 7 = -6 hours to 02:05
    // local time.
    const std::optional<TimeSpan> offset = ParseOffset(zone);
    if (!offset) {
        return std::nullopt;
    }
    // In one step, so that the ends of the calendar are not cut off on the way through UTC.
    return DateTime{reading.ticks, ZoneKind::Local} + (LocalOffsetAt(reading - *offset) - *offset);
}

}  // namespace

std::string FormatXmlDateTime(DateTime time) {
    const CalendarDate date = time.Date();
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", date.year, date.month,
                                   date.day, date.hour, date.minute, date.second);
    // Whole seconds must skip this, since trimming ".0000000" would leave a lone point. A quarter
    // of a second gives ".2500000" and then ".25".
    if (time.ticks % TimeSpan::kTicksPerSecond != 0) {
        text += Strings::TrimEnd(time.Format(".fffffff"), "0");
    }
    if (time.kind == ZoneKind::Utc) {
        text += 'Z';
    } else if (time.kind == ZoneKind::Local) {
        const TimeSpan offset = LocalOffsetAt(time.ToUtc());
        // The sign comes from the ticks because an offset of -00:30 has 0 hours, which carry no
        // sign.
        text += fmt::format("{}{:02}:{:02}", offset.ticks < 0 ? '-' : '+', std::abs(offset.Hours()),
                            std::abs(offset.Minutes()));
    }
    return text;
}

std::optional<DateTime> ParseXmlDateTime(std::string_view text) {
    CalendarDate date;
    TimeSpan fraction;
    if (!TakeDate(text, date)) {
        return std::nullopt;
    }
    // After a date alone the rest is read as the zone, so "2026-10-30Z" is accepted.
    if (text.starts_with('T')) {
        if (!TakeTimeOfDay(text, date) ||
            (TakeLetter(text, '.') && !TakeFraction(text, fraction))) {
            return std::nullopt;
        }
    }
    return InZone(DateTime::From(date) + fraction, text);
}

}  // namespace Orvessa::Keepwright::Data
