/*
 * Picks a weather from the launch option, the snow season, the clock or chance, and runs it.
 * Begin, BeginHome and Force settle on a kind and hand it to Start, which writes the shared
 * worldWeather and then has the one persistent component Apply it: old sounds out, new loops in,
 * light set anew. What stands in the 3D town comes later, from LateUpdate, once a town exists and
 * inTown_ is empty. An empty inTown_ is thus the request to fill, after a change of weather and
 * after a new town alike.
 */
#include "home/weather/weather.hpp"

#include <algorithm>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/sky.hpp"
#include "home/weather/torches_and_smoke.hpp"
#include "home/weather/weather_life.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Which weather it is to be

namespace {

/// "off", one of the words below, or anything else for the game's own choice.
constexpr TextOption Weather{"-zarnweather", "auto"};

struct WeatherWord {
    std::string_view word;
    WeatherKind kind;
};
// The wish is lowered before it is compared, so a word with a capital here would not match.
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
    // 17 is the single hour of dusk. From 18 through the night to 7 it is morning, so 23 gives
    // MORNING.
    if (hour >= 8 && hour <= 16) {
        return WeatherKind::CLEAR;
    }
    return hour == 17 ? WeatherKind::DUSK : WeatherKind::MORNING;
}

/// The server has the snow season on.
bool SeasonSnow() {
    return Player::instanse && Player::instanse->initializationData.zarnSnow;
}

/// The weather of a raid, by a draw from 0 up to 1.
WeatherKind RaidWeather(float draw) {
    struct Share {
        WeatherKind kind;
        int percent;
    };
    // Percents, added up as the loop goes: the bounds are 0.28, 0.48, 0.68 and 0.84. A draw of 0.5
    // passes the first two and gives RAIN; the remaining 16 percent are NIGHT.
    constexpr Share kShares[] = {{WeatherKind::CLEAR, 28},
                                 {WeatherKind::MORNING, 20},
                                 {WeatherKind::RAIN, 20},
                                 {WeatherKind::DUSK, 16}};
    int upTo = 0;
    for (const auto& [kind, percent] : kShares) {
        upTo += percent;
        if (draw < static_cast<float>(upTo) / 100) {
            return kind;
        }
    }
    return WeatherKind::NIGHT;
}

}  // namespace

WeatherWish WeatherWish::Read() {
    const std::string wish = Unicode::ToLower(Weather());
    const auto* const found = std::ranges::find(kWords, wish, &WeatherWord::word);
    return {.off = wish == "off",
            .kind = found != std::end(kWords) ? std::optional(found->kind) : std::nullopt};
}

WeatherKind HomeWeather(const CalendarDate& now) {
    constexpr float kRainChance = 0.15f;
    constexpr int kSeedsOfAYear = 9000;  // no year has more hours, so each hour gets its own
    // The last hour of a leap year adds 366 * 24 + 23 = 8807, still below 9000, so no year reaches
    // into the next one's seeds.
    Random drawOfTheHour(now.year * kSeedsOfAYear + DayOfYear(now) * 24 + now.hour);
    return drawOfTheHour.Chance(kRainChance) ? WeatherKind::RAIN : ByHour(now.hour);
}

// ---- ZARN_Weather

namespace {

struct WeatherSound {
    std::string_view clip;
    float volume = 0;
};

/// What is heard all the time, besides the place's own sounds.
std::vector<WeatherSound> WeatherSounds(WeatherKind kind) {
    switch (kind) {
        case WeatherKind::RAIN:
            return {{"rain_loop_01", 0.35f}, {"wind_loop_01", 0.22f}};
        case WeatherKind::SNOW:
            return {{"wind_loop_01", 0.15f}};
        default:
            return {};
    }
}

/// Birds, crickets, voices; none under snow.
std::string_view AmbienceOf(WeatherKind kind) {
    switch (kind) {
        case WeatherKind::NIGHT:
            return "amb_night_01";
        case WeatherKind::DUSK:
            return "amb_village_evening_01";
        case WeatherKind::RAIN:
            return "amb_rain_roof_01";
        case WeatherKind::CLEAR:
        case WeatherKind::MORNING:
            return "amb_village_day_01";
        case WeatherKind::SNOW:
            break;
    }
    return {};
}

}  // namespace

void ZARN_Weather::Begin(bool battle) {
    const WeatherWish wish = WeatherWish::Read();
    if (wish.off) {
        return;
    }
    // A wish beats even the snow season. The argument of value_or is worked out first, so without
    // snow a shared random number is used up even when the wish decides.
    Kind kind =
        wish.kind.value_or(SeasonSnow() ? Kind::SNOW : RaidWeather(Random::Shared().Value()));
    // This turns a wished night into dusk too. By chance alone, dusk gets 16 + 16 = 32 percent
    // outside battle.
    if (kind == Kind::NIGHT && !battle) {
        kind = Kind::DUSK;
    }
    Start(kind);
    Log::Info("[WEATHER] {} -> {}", battle ? "tran" : "nha", Data::ToString(kind));
}

void ZARN_Weather::BeginHome() {
    const WeatherWish wish = WeatherWish::Read();
    if (wish.off) {
        return;
    }
    const CalendarDate now = Clock::Now().Date();
    const Kind kind = wish.kind.value_or(SeasonSnow() ? Kind::SNOW : HomeWeather(now));
    // Starting again would cut the sounds and build the small life anew, so the same weather just
    // has its light set and goes on.
    if (worldWeather.Active && worldWeather.Now == kind) {
        ZARN_World3D::WeatherLight();
        return;
    }
    Start(kind);
    Log::Info("[WEATHER] nha ({} h) -> {}", now.hour, Data::ToString(kind));
}

void ZARN_Weather::Force(Kind kind) {
    const Kind allowed = SeasonSnow() ? Kind::SNOW : kind;
    Start(allowed);
    Log::Info("[WEATHER] ep -> {}", Data::ToString(allowed));
}

void ZARN_Weather::End() {
    worldWeather = LookOf(Kind::CLEAR);
    // Comes after the assignment, which replaces the whole look, Active included.
    worldWeather.Active = false;
    if (inst) {
        inst->Clear();
    }
}

void ZARN_Weather::Start(Kind kind) {
    // Written first, since Apply reads the kind from worldWeather.
    worldWeather = LookOf(kind);
    if (!inst) {
        inst = CreatePersistent<ZARN_Weather>("~ZARN_Weather");
    }
    inst->Apply();
}

int ZARN_Weather::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_Weather::Apply() {
    // Without this the former weather's loops would sound on beneath the new ones.
    Clear();
    storm_.Begin();
    for (const auto& [clip, volume] : WeatherSounds(worldWeather.Now)) {
        loops_.push_back(AmbientSound::Loop(GetNode(), clip, volume));
    }
    if (const std::string_view ambience = AmbienceOf(worldWeather.Now); !ambience.empty()) {
        const float volume = Stage::IsShowing(Stage::View::Battle) ? 0.14f : 0.26f;
        loops_.push_back(AmbientSound::Loop(GetNode(), ambience, volume));
    }
    ZARN_World3D::WeatherLight();
}

void ZARN_Weather::Clear() {
    rain_.Stop();
    for (const Handle<AudioSource>& loop : loops_) {
        if (loop) {
            loop->DestroyNow();
        }
    }
    loops_.clear();
    HideAndDestroy(inTown_);
    // Emptied by hand, so that LateUpdate can fill the town again without waiting for the old node
    // to be gone.
    inTown_ = {};
}

void ZARN_Weather::FillTown() {
    // Below the town's root, so it goes when the town does; the handle then tests empty and
    // LateUpdate fills the next town.
    inTown_ = TownSpace::Place("~ZARN_WeatherTown", TownSpace::Root(), Vec3(0));
    if (worldWeather.Now == Kind::NIGHT) {
        BuildTorches(inTown_);
    }
    ZARN_WeatherLife::Build(worldWeather.Now, inTown_);
}

void ZARN_Weather::Update() {
    // Clouds and plants move even after End; rain and storm need an active weather.
    CloudTick();
    SwayPlants();
    if (!worldWeather.Active) {
        return;
    }
    if (worldWeather.Raining) {
        rain_.Fall();
        storm_.Tick(GetNode());
    }
}

/// The beams of the sun stand as it shines, and a new town's sun is turned in this stage.
void ZARN_Weather::LateUpdate() {
    // FillTown sets inTown_, so this happens once for each town and weather, and waits while there
    // is no town root.
    if (worldWeather.Active && !inTown_ && TownSpace::Root()) {
        FillTown();
    }
}

}  // namespace Orvessa::Keepwright
