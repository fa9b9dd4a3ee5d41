/*
 * Converts colours between hex text, hue-saturation-value and channels, and prints them for tags
 * and logs.
 */
#include "engine/math/color.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/parse.hpp"

namespace Orvessa {

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) {
        text.remove_prefix(1);
    }
    // Short forms double each digit and a missing alpha becomes FF: "#F80" turns into "FF8800" and
    // then "FF8800FF". Other lengths fail the check for eight digits.
    std::string digits;
    for (const char digit : text) {
        digits.append(text.size() <= 4 ? 2 : 1, digit);
    }
    if (digits.size() == 6) {
        digits += "FF";
    }
    const std::optional<std::uint32_t> rgba = Orvessa::Parse::Hex(digits);
    if (digits.size() != 8 || !rgba) {
        return std::nullopt;
    }
    return Hex(*rgba >> 8, static_cast<float>(*rgba & 255) / 255);
}

Color Color::FromHsv(float hue, float saturation, float value) {
    // Each channel is the same curve shifted along the six sectors of the hue. For hue 0 at full
    // saturation and value, red has k = 5 and stays 1, while green (3) and blue (1) drop to 0.
    const auto channel = [&](float sector) {
        const float k = Repeat(sector + hue * 6.0f, 6.0f);
        return value * (1.0f - saturation * Clamp01(std::min(k, 4.0f - k)));
    };
    return {channel(5), channel(3), channel(1)};
}

Vec3 Color::ToHsv() const {
    const float value = std::max({r, g, b});
    const float spread = value - std::min({r, g, b});
    // Greys and black have no hue, and the divisions below would be by zero.
    if (spread <= 0.0f || value <= 0.0f) {
        return {0.0f, 0.0f, value};
    }
    // Sectors count from red at 0, green at 2 and blue at 4. A red leaning to blue comes out
    // negative, and `Repeat` wraps it: -0.5 / 6 becomes about 0.917.
    float sector = 4.0f + (r - g) / spread;
    if (value == r) {
        sector = (g - b) / spread;
    } else if (value == g) {
        sector = 2.0f + (b - r) / spread;
    }
    return {Repeat(sector / 6.0f, 1.0f), spread / value, value};
}

// Alpha is left out. Channels round to the nearest byte, so 0.5 gives 80.
std::string Color::ToHex() const {
    const Color32 bytes = Color32::From(*this);
    return fmt::format("{:02X}{:02X}{:02X}", bytes.r, bytes.g, bytes.b);
}

std::string Format::Rgba(Color color) {
    return fmt::format("RGBA({}, {}, {}, {})", Number(color.r, "0.000"), Number(color.g, "0.000"),
                       Number(color.b, "0.000"), Number(color.a, "0.000"));
}

}  // namespace Orvessa
