/*
 * Turns colours, durations and tagged text into values and strings for display. The functions do
 * not call each other and keep nothing between calls, though the random colour draws on the shared
 * generator.
 */
#include "ui/tools.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright::Tools {

Resolution GetCurrentResolutionEditor() {
    return {.width = Screen::Width(), .height = Screen::Height()};
}

Color GenerateRandomColor() {
    Random& random = Random::Shared();
    return {random.Value(), random.Value(), random.Value(), 1.0f};
}

std::optional<Color> HexToColor(std::string_view text) {
    constexpr std::size_t kOpaqueDigits = 6;
    constexpr std::size_t kDigitsWithAlpha = 8;
    const std::string digits = Strings::Replace(Strings::Replace(text, "0x", ""), "#", "");
    if (digits.size() < kOpaqueDigits) {
        return std::nullopt;
    }
    // Seven digits, or more than eight, lose all past the sixth: "A1B2C3D" is read as "A1B2C3".
    return Color::Parse(digits.size() == kDigitsWithAlpha ? digits
                                                          : digits.substr(0, kOpaqueDigits));
}

std::string ColorToHex(Color color) {
    // The clamp comes before the mask, or a channel above 1 would wrap round to a dark value
    // instead of stopping at FF.
    const auto byte = [](float channel) { return RoundToInt(Clamp01(channel) * 255.0f) & 0xFF; };
    return fmt::format("{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

std::string WithoutTags(std::string_view text) {
    std::string plain;
    for (std::size_t at = 0; at < text.size();) {
        // A '<' with no '>' after it is plain text: "a < b" stays whole, but "a < b > c" loses "<
        // b >".
        const std::size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
        if (end != text.npos && end > at + 1) {  // "<>" is no tag
            at = end + 1;
        } else {
            plain += text[at++];
        }
    }
    return plain;
}

std::string SecondsToTimeFormat(double seconds) {
    struct Unit {
        std::int64_t seconds;
        char sign;
    };
    constexpr Unit kUnits[] = {{86400, 'd'}, {3600, 'H'}, {60, 'M'}, {1, 's'}};

    const std::int64_t whole = ToInt64(seconds);
    for (int i = 0; i + 1 < Count(kUnits); ++i) {
        const Unit large = kUnits[i];
        const Unit small = kUnits[i + 1];
        if (whole >= large.seconds) {
            const std::string text = fmt::format("{}{}", whole / large.seconds, large.sign);
            // Works from left to right: 7500 % 3600 = 300, then 300 / 60 = 5, which gives "2H 5M".
            // Only the next smaller unit is looked at, so 86460 gives "1d" without its minute.
            const std::int64_t rest = whole % large.seconds / small.seconds;
            return rest > 0 ? fmt::format("{} {}{}", text, rest, small.sign) : text;
        }
    }
    return fmt::format("{}s", whole);
}

std::string MinutesAndSeconds(int seconds, int minuteDigits) {
    // The inner braces take `minuteDigits` as the width. Minutes never carry into hours: 3725
    // gives "62:05".
    return fmt::format("{:0{}}:{:02}", seconds / 60, minuteDigits, seconds % 60);
}

}  // namespace Orvessa::Keepwright::Tools
