#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// A colour as it is shown (no gamma conversion anywhere), 0..1 a channel, alpha not multiplied in.
struct Color {
    float r = 0.0f;
    float g = 0.0f;
    float b = 0.0f;
    float a = 1.0f;

    /// From 0xRRGGBB.
    static constexpr Color Hex(std::uint32_t rgb, float alpha = 1.0f) {
        const auto channel = [rgb](int shift) {
            return static_cast<float>(rgb >> shift & 255) / 255;
        };
        return {channel(16), channel(8), channel(0), alpha};
    }

    /// "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA"; the "#" may be left out.
    static std::optional<Color> Parse(std::string_view text);

    /// Hue, saturation and value, each 0..1.
    static Color FromHsv(float hue, float saturation, float value);
    Vec3 ToHsv() const;

    /// "RRGGBB", as the `<color=#...>` tag takes it.
    std::string ToHex() const;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    /// Brighter or darker, as opaque as before.
    constexpr Color Shaded(float factor) const { return {r * factor, g * factor, b * factor, a}; }
    constexpr Vec4 ToVec4() const { return {r, g, b, a}; }

    bool operator==(const Color&) const = default;
    constexpr Color operator+(Color c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    constexpr Color operator-(Color c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    constexpr Color operator*(Color c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    constexpr Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
};

inline constexpr Color kWhite{1, 1, 1, 1};
inline constexpr Color kBlack{0, 0, 0, 1};
inline constexpr Color kClear{0, 0, 0, 0};

/// `t` is held to 0..1.
constexpr Color Lerp(Color from, Color to, float t) {
    return from + (to - from) * Clamp01(t);
}

/// A colour in four bytes, as pixels and vertices hold it.
struct Color32 {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 255;

    /// Channels are held to 0..1; NaN gives 0.
    static constexpr Color32 From(Color color) {
        const auto byte = [](float value) {
            return static_cast<std::uint8_t>(value > 0.0f ? Clamp01(value) * 255.0f + 0.5f : 0.0f);
        };
        return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
    }

    constexpr Color ToColor() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    bool operator==(const Color32&) const = default;
};

namespace Format {

/// "RGBA(1.000, 0.930, 0.820, 1.000)", as the logs print it.
std::string Rgba(Color color);

}  // namespace Format
}  // namespace Orvessa
