// Which weather it is to be.
#pragma once

#include <optional>

#include "core/date_time.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// What `-zarnweather` asks for.
struct WeatherWish {
    static WeatherWish Read();

    bool off = false;                   ///< no weather is to start at all
    std::optional<WeatherKind> kind{};  ///< none leaves the choice to the game
};

/// The server has the snow season on.
bool SeasonSnow();

/// By the hour, with rain now and then. It is the same all through an hour.
WeatherKind HomeWeather(const CalendarDate& now);

/// By a draw from 0 up to 1.
WeatherKind RaidWeather(float draw);

}  // namespace Orvessa::Keepwright
