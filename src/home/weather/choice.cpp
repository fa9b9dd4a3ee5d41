/*
 * Answers separate questions about the weather: what the command line asks for, whether the snow
 * season is on, what suits the hour at home, and what a draw gives a raid. None of these answers
 * consults another, so which one wins is up to the caller.
 */
#include "home/weather/choice.hpp"

#include <algorithm>

#include "core/random.hpp"
#include "core/unicode.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "off", one of the words below, or anything else for the game's own choice.
constexpr TextOption Weather{"-zarnweather", "auto"};

struct WeatherWord {
    std::string_view word;
    WeatherKind kind;
};
constexpr WeatherWord kWords[] = {
    {"clear", WeatherKind::CLEAR}, {"noon", WeatherKind::CLEAR},  {"rain", WeatherKind::RAIN},
    {"dusk", WeatherKind::DUSK},   {"night", WeatherKind::NIGHT}, {"morning", WeatherKind::MORNING},
    {"snow", WeatherKind::SNOW},
};

int DayOfYear(const CalendarDate& date) {
    const DateTime newYear = DateTime::From({.year = date.year});
    return (DateTime::From(date) - newYear).Days() + 1;
}

/// The town never turns to night by itself.
WeatherKind ByHour(int hour) {
    // Hours before 8 and from 18 on count as morning.
    if (hour >= 8 && hour <= 16) {
        return WeatherKind::CLEAR;
    }
    return hour == 17 ? WeatherKind::DUSK : WeatherKind::MORNING;
}

}  // namespace

WeatherWish WeatherWish::Read() {
    const std::string wish = Unicode::ToLower(Weather());
    const auto* const found = std::ranges::find(kWords, wish, &WeatherWord::word);
    // "off" is not among the weather words, so it leaves the kind empty, as "auto" and unknown
    // words do.
    return {.off = wish == "off",
            .kind = found != std::end(kWords) ? std::optional(found->kind) : std::nullopt};
}

bool SeasonSnow() {
    return Player::instanse && Player::instanse->initializationData.zarnSnow;
}

WeatherKind HomeWeather(const CalendarDate& now) {
    constexpr float kRainChance = 0.15f;
    // The hour is the seed, so each call within it draws alike. Day and hour reach at most 366 *
    // 24 + 23 = 8807, below 9000, so the hours of one year never run into the next year's seeds.
    Random hour(now.year * 9000 + DayOfYear(now) * 24 + now.hour);
    return hour.Chance(kRainChance) ? WeatherKind::RAIN : ByHour(now.hour);
}

WeatherKind RaidWeather(float draw) {
    struct Share {
        float upTo;
        WeatherKind kind;
    };
    // Upper bounds in rising order, not sizes: 0.5 passes 0.28 and 0.48 and gives rain. From 0.84
    // up it is night.
    constexpr Share kShares[] = {{0.28f, WeatherKind::CLEAR},
                                 {0.48f, WeatherKind::MORNING},
                                 {0.68f, WeatherKind::RAIN},
                                 {0.84f, WeatherKind::DUSK}};
    const auto* const share =
        std::ranges::find_if(kShares, [draw](const Share& one) { return draw < one.upTo; });
    return share != std::end(kShares) ? share->kind : WeatherKind::NIGHT;
}

}  // namespace Orvessa::Keepwright
