// Small conversions that the screens share.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright::Tools {

struct Resolution {
    int width = 0;
    int height = 0;
};

/// The screen's size in pixels.
Resolution GetCurrentResolutionEditor();

/// Opaque.
Color GenerateRandomColor();

/// From "RRGGBB" or "RRGGBBAA", with or without "#" or "0x". Nothing for any other text: clan
/// colours come from other players.
std::optional<Color> HexToColor(std::string_view text);

/// "RRGGBB".
std::string ColorToHex(Color color);

/// Takes out whatever looks like a tag of rich text, known or not.
std::string WithoutTags(std::string_view text);

/// The two largest units of a duration: "1d 1H", "1H 5M", "1M 1s", "59s".
std::string SecondsToTimeFormat(double seconds);

/// "2:05", or "02:05" with two digits for the minutes.
std::string MinutesAndSeconds(int seconds, int minuteDigits = 1);

}  // namespace Orvessa::Keepwright::Tools
