/*
 * Condenses the running town into text and numbers for the scenarios' logs and camera aims. Each
 * call asks the battle, the crowd and the city's site list afresh and keeps nothing, so two calls
 * a frame apart may differ. LifeSite gives a pointer to an element of the site list, not a copy,
 * so it has to be used before that list changes.
 */
#include "autopilot/scenarios/town_life/city_stat.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string StatesText(const CityCensus& census) {
    std::vector<std::string> states;
    for (const auto& [state, count] : census.StateCount) {
        states.push_back(fmt::format("{}={}", Data::ToString(state), count));
    }
    return Strings::Join(states, " ");
}

}  // namespace

int Enemies() {
    const std::shared_ptr<Battle> battle = ZARN_World3D::LiveSim();
    return battle ? static_cast<int>(std::ranges::count_if(battle->_units, &Sim::Unit::IsAlive))
                  : 0;
}

std::string CityStat() {
    const CityCensus& census = ZARN_CityLife::Census();
    const std::string doors = ZARN_CityLife::DoorStat();
    // The frame time is held to at least 0.0001 s, so a frame without time shows 10000 and causes
    // no division by zero; 0.02 s shows 50. The last separator appears only with a door text.
    return fmt::format(
        "alert {} | dich {} | an {}/{} | {} | tang near {} mid {} far {} | fps {}{}{}",
        Data::ToString(ZARN_CityLife::Level()), Enemies(), census.NHidden, ZARN_CityLife::Count(),
        StatesText(census), census.NNear, census.NMid, census.NFar,
        Format::Number(1 / std::max(Time::UnscaledDelta(), 0.0001f), "0"),
        doors.empty() ? "" : " | ", doors);
}

const Site* LifeSite(std::string_view type) {
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    return FindWhere(sites, [type](const Site& site) {
        return !site.decor && Strings::Contains(site.type, type);
    });
}

std::string SitesText() {
    std::vector<std::string> texts;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        texts.push_back(fmt::format("{}{}@{},{}/LV{}", site.type, site.decor ? "*" : "",
                                    site.foot.xMin, site.foot.yMin, site.level));
    }
    return Strings::Join(texts, " ");
}

Vec2 MiddleOfSites() {
    Vec2 sum(0.0f);
    int count = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (!site.decor && site.type != "GATE") {
            sum += site.foot.Center();
            ++count;
        }
    }
    // The divisor is at least 1, so without a counted site the sum of zero gives the origin.
    // Centers (20,20) and (24,14) give (22,17).
    return sum / static_cast<float>(std::max(count, 1));
}

}  // namespace Orvessa::Keepwright
