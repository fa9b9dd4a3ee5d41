#include "ui/tools.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "services/language/i18n.hpp"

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
    return Color::Parse(digits.size() == kDigitsWithAlpha ? digits
                                                          : digits.substr(0, kOpaqueDigits));
}

std::string ColorToHex(Color color) {
    const auto byte = [](float channel) { return RoundToInt(Clamp01(channel) * 255.0f) & 0xFF; };
    return fmt::format("{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

std::string SecondsToTimeFormat(double seconds) {
    struct Unit {
        std::int64_t seconds;
        const char* sign;
        const char* vietnamese;
    };
    constexpr Unit kUnits[] = {
        {86400, "d", " ngày"}, {3600, "H", " giờ"}, {60, "M", " phút"}, {1, "s", " giây"}};
    const auto text = [](std::int64_t count, const Unit& unit) {
        return fmt::format("{}{}", count, ZARN_I18N::EN() ? unit.sign : unit.vietnamese);
    };

    const std::int64_t whole = ToInt64(seconds);
    for (int i = 0; i + 1 < Count(kUnits); ++i) {
        const Unit large = kUnits[i];
        const Unit small = kUnits[i + 1];
        if (whole >= large.seconds) {
            const std::string first = text(whole / large.seconds, large);
            const std::int64_t rest = whole % large.seconds / small.seconds;
            return rest > 0 ? first + " " + text(rest, small) : first;
        }
    }
    return text(whole, kUnits[3]);
}

}  // namespace Orvessa::Keepwright::Tools
