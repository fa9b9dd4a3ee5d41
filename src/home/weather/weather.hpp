// The weather and the time of day. See docs/home.md.
#pragma once

#include "engine/audio/audio_source.hpp"
#include "home/weather/rain.hpp"
#include "home/weather/storm.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// The only one who writes `worldWeather`. It comes with a town or a battle, and what it puts into
/// a 3D town is put there again when another town is built.
class ZARN_Weather : public Component {
public:
    using Kind = WeatherKind;

    /// Of a battle, by chance; or of any other place, which is never dark.
    static void Begin(bool battle);
    /// Of the player's own town, by the hour. It goes on if it is the same as before.
    static void BeginHome();
    /// At once, and whatever the options say; but the snow season stays.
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

    Rain rain_;
    Storm storm_;
    std::vector<Handle<AudioSource>> loops_;
    Handle<Node> inTown_;  ///< torches and small life; it goes with its town
};

}  // namespace Orvessa::Keepwright
