#include "home/weather/weather_life.hpp"

#include "core/log.hpp"
#include "home/weather/air_fields.hpp"
#include "home/weather/chimneys.hpp"
#include "home/weather/distant_birds.hpp"
#include "home/weather/sun_shafts.hpp"

namespace Orvessa::Keepwright {

void ZARN_WeatherLife::Build(WeatherKind kind, Handle<Node> parent) {
    if (!On()) {
        return;
    }
    const Handle<Node> life = Node::Create("~LIFE_weather", parent);
    if (kind == WeatherKind::MORNING) {
        Shafts(life);
    }
    FillAir(kind, life);
    Chimneys(kind, life);
    const bool isFairDay =
        kind == WeatherKind::CLEAR || kind == WeatherKind::DUSK || kind == WeatherKind::MORNING;
    if (isFairDay) {
        SendDistantBirds(life);
    }
    Log::Info("[WEATHER] hat song: {} ({} he)", Data::ToString(kind), life->ChildCount());
}

}  // namespace Orvessa::Keepwright
