// The weather and the time of day. See docs/home.md.
#pragma once

#include <optional>

#include "core/date_time.hpp"
#include "engine/audio/audio_source.hpp"
#include "home/weather/rain.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

// ---- Which weather it is to be

/// What `-zarnweather` asks for.
struct WeatherWish {
    static WeatherWish Read();

    bool off = false;                   ///< no weather is to start at all
    std::optional<WeatherKind> kind{};  ///< none leaves the choice to the game
};

/// The weather at home, by the hour, with rain now and then. It is the same all through an hour.
WeatherKind HomeWeather(const CalendarDate& now);

/// The only one who writes `worldWeather`. It comes with a town or a battle, and what it puts into
/// a 3D town is put there again when another town is built.
class ZARN_Weather : public Component {
public:
    using Kind = WeatherKind;

    /// Starts the weather of a battle, by chance; or of any other place, which is never dark.
    static void Begin(bool battle);
    /// Starts the weather of the player's own town, by the hour; the same one as before goes on.
    static void BeginHome();
    /// Starts that weather whatever the options say; but the snow season stays.
    static void Force(Kind kind);
    static void End();

    /// The town must have been built.
    int ExecutionOrder() const override;

private:
    static inline Handle<ZARN_Weather> inst;

    static void Start(Kind kind);

    void Apply();
    void Clear();
    void FillTown();
    void Update() override;
    void LateUpdate() override;

    Rain rain_;
    Storm storm_;
    std::vector<Handle<AudioSource>> loops_;
    Handle<Node> inTown_;  ///< torches and small life; it goes with its town
};

}  // namespace Orvessa::Keepwright
