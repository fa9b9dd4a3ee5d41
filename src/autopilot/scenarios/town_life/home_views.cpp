/*
 * Opens the home town for the filming phases and takes its stills, its level pictures and the film
 * of an alarm. OpenHome comes first in each phase, apart from the cover picture; it waits for the
 * town and logs what stands in it. CoreOfTown and HomeColumns also serve other films, which get
 * their aim and their row of values from them.
 */
#include "autopilot/scenarios/town_life/city_film.hpp"
#include "autopilot/scenarios/town_life/city_stat.hpp"
#include "autopilot/scenarios/town_life/home_opening.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/scene/time.hpp"
#include "home/hero/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/level_proof.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The zooms of the whole town, of its hall and of the buildings' levels.
constexpr NumberOption WideZoom{"-zarnh3zoomwide", 8.5f};
constexpr NumberOption HallZoom{"-zarnh3zoomnear", 4.2f};
constexpr NumberOption LevelZoom{"-zarnh3zoomlv", 5.2f};

/// The game seconds after which the film ends at the latest.
constexpr NumberOption FilmEnds{"-zarnh3sec", 70};

bool HomeStands() {
    // The second test matters to the callers, who look up sites as soon as the wait ends.
    return ZARN_World3D::InHome() && !ZARN_W3DCity::Sites().empty();
}

void ListTown(Autopilot& run) {
    int walls = 0;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        const Data::Building& record = building->data();
        // Walls only raise the count that closes the list, so a long wall doesn't fill the log.
        if (record.id == Data::BuildingID::wall) {
            ++walls;
            continue;
        }
        run.L("CT {} cap {} o ({},{}) {}x{}{}", Data::ToString(record.id), record.level,
              building->currentX(), building->currentY(), building->columns(), building->rows(),
              record.isConstructing ? " DANG XAY" : "");
    }
    run.L("tuong {} o | 3D {} | sites {}", walls, Format::Bool(ZARN_World3D::InHome()),
          SitesText());
}

Steps ShootAt(Autopilot& run, Vec2 cells, float zoom, float settle, std::string name) {
    co_await Cam(run, Cell(RoundToInt(cells.x), RoundToInt(cells.y)), zoom, settle);
    co_await run.Shot(name);
}

}  // namespace

Steps OpenHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    if (ZARN_World3D::HomeOn()) {
        // Only the 3D home is waited for, and running out of time is not fatal, so the phases go
        // on with what stands after 15 s.
        co_await run.Wait(HomeStands, 15, "nha 3D dung xong", /*fatal=*/false);
    }
    co_await Seconds(1.5f);
    ListTown(run);
}

Vec2 CoreOfTown() {
    // Asks for the core only when there are sites; otherwise the middle of the grid keeps the
    // camera on the map.
    return ZARN_W3DCity::Sites().empty() ? CityGrid::kMiddle : ZARN_W3DCity::CoreCell();
}

std::string HomeColumns() {
    // Hero's x, hero's y and alarm level, in the order that kHomeColumns names them.
    const Vec2 hero = ZARN_HomeHero::Cell();
    return fmt::format("{},{},{}", Format::Number(hero.x, "0.00"), Format::Number(hero.y, "0.00"),
                       Data::ToString(ZARN_CityLife::Level()));
}

Steps ShootHome(Autopilot& run) {
    if (ZARN_World3D::HomeOn()) {
        // The cover is shot as soon as UI_Main exists. After OpenHome it would be too late, since
        // that waits for the finished town.
        co_await run.Wait([] { return bool(UI_Main::instanse); }, 30, "man Game", /*fatal=*/false);
        co_await run.Shot("H3_cover");
    }
    co_await OpenHome(run);
    const std::string tag = FilmTag.Or(run.phase);
    co_await ShootAt(run, CoreOfTown(), WideZoom(), 1.5f, fmt::format("H3_{}_wide", tag));
    const Site* hall = LifeSite("HALL");
    // Without a hall the picture is still taken, of the core and with the hall's zoom.
    co_await ShootAt(run, hall ? hall->foot.Center() : CoreOfTown(), HallZoom(), 1.5f,
                     fmt::format("H3_{}_hall", tag));
}

Steps ShootLevelProof(Autopilot& run) {
    co_await OpenHome(run);
    for (int row = 0; row < Count(LV_ROWS); ++row) {
        co_await ShootAt(run, {LvColX(1) + 1, LvRowY(row) + 1}, LevelZoom(), 1.2f,
                         fmt::format("LV_{}", LV_ROWS[row]));
    }
}

Steps FilmAlarm(Autopilot& run) {
    constexpr float kShortest = 30;
    constexpr float kCalm = 8;
    co_await OpenHome(run);
    CityFilm film(run, FilmTag.Or(run.phase), "home", kHomeColumns);
    // Starts with the present level, so only changes during the film are logged.
    Alert level = ZARN_CityLife::Level();
    while (film.Elapsed() < FilmEnds()) {
        // Repeated in each frame, so the view returns to the core whatever else has moved the
        // camera.
        CameraController::instanse->FocusCamera(
            UI_Main::instanse->_grid->PointToWorld(CoreOfTown()), HomeFilmZoom());
        if (ZARN_CityLife::Level() != level) {
            level = ZARN_CityLife::Level();
            run.L("H3 t={} ALERT {}", Format::Number(film.Elapsed(), "0.0"), Data::ToString(level));
        }
        if (film.IsStatusDue()) {
            run.L("H3 t={} {}", Format::Number(film.Elapsed(), "0.0"), CityStat());
        }
        // Three conditions end the film before its limit: the level is SAFE, over 30 s are filmed,
        // and the level has held for over 8 s. A new alarm at second 28 therefore keeps it going
        // until calm has lasted again.
        if (level == Alert::SAFE && film.Elapsed() > kShortest &&
            Time::Now() - ZARN_CityLife::LevelSince() > kCalm) {
            run.L("H3 da tro lai binh thuong -> ket thuc");
            break;
        }
        co_await film.Frame(HomeColumns());
    }
    film.End();
}

}  // namespace Orvessa::Keepwright
