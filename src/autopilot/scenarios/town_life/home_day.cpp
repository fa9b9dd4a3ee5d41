/*
 * Films a day in the home town while the hero walks from one main building to the next. OpenHome
 * has to finish first, because Round reads its stops from the sites when it is made. In each frame
 * Tick may send the hero on, Follow moves the view after him, and CityFilm gets the row of values.
 */
#include "autopilot/scenarios/town_life/city_film.hpp"
#include "autopilot/scenarios/town_life/city_stat.hpp"
#include "autopilot/scenarios/town_life/home_opening.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/scene/time.hpp"
#include "home/hero/home_hero.hpp"
#include "home/villagers/city_life.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The game seconds that the film lasts.
constexpr NumberOption DayLasts{"-zarnh3sec", 75};

/// Before a building's door, or inside the gate.
Vec2 StopAt(const Site& site) {
    // The offset points to the core, so the hero stops on the town's side of the door: 2 cells
    // past the gate's, 1.2 from another's doorOut.
    const bool isGate = site.type == "GATE";
    const Vec2 door = isGate ? site.door : site.doorOut;
    return door + Normalized(CoreOfTown() - door) * (isGate ? 2.0f : 1.2f);
}

/// The hero's way past the main buildings.
class Round {
public:
    Round() {
        for (const char* type :
             {"GATE", "HALL", "FARM", "GOLD_MINE", "BLACKSMITH", "GRANARY", "WAREHOUSE", "HALL"}) {
            // A missing type gives no stop, so the numbers in the log count the stops found, not
            // the names in this list.
            if (const Site* site = LifeSite(type)) {
                stops_.push_back(StopAt(*site));
            }
        }
    }

    /// Sends a hero who has arrived on to the next stop.
    void Tick(Autopilot& run, float elapsed) {
        constexpr float kPause = 1.8f;
        if (next_ == Count(stops_) || elapsed < nextWalk_ || !ZARN_HomeHero::Exists() ||
            !ZARN_HomeHero::Idle()) {
            return;
        }
        // Counted from the send-off, so a walk longer than 1.8 s is followed by the next one
        // without a pause.
        nextWalk_ = elapsed + kPause;
        const Vec2 stop = stops_[next_];
        // WalkTo runs as an argument of this row, and the hero doesn't move without it. An
        // unreachable stop is logged and skipped.
        run.L("H3 t={} nhan vat di toi diem {} {} {}", Format::Number(elapsed, "0.0"), next_,
              Format::Vector(stop, "0.0"), ZARN_HomeHero::WalkTo(stop) ? "" : "KHONG CO DUONG");
        ++next_;
    }

private:
    std::vector<Vec2> stops_;
    int next_ = 0;
    float nextWalk_ = 1;
};

/// Lets the view glide after the hero.
void Follow(Vec2& view) {
    constexpr float kPace = 1.6f;
    const Vec2 target = ZARN_HomeHero::Exists() ? ZARN_HomeHero::Cell() : CoreOfTown();
    view += (target - view) * ClosingShare(kPace, Time::Delta());
    CameraController::instanse->FocusCamera(UI_Main::instanse->_grid->PointToWorld(view),
                                            HomeFilmZoom());
}

}  // namespace

Steps FilmDay(Autopilot& run) {
    co_await OpenHome(run);
    CityFilm film(run, FilmTag.Or(run.phase), "home", kHomeColumns);
    Round round;
    // Starts at the core, and from there the view glides to the hero.
    Vec2 view = CoreOfTown();
    while (film.Elapsed() < DayLasts()) {
        round.Tick(run, film.Elapsed());
        Follow(view);
        if (film.IsStatusDue()) {
            run.L("H3 t={} {} | nhan vat {} di {} m", Format::Number(film.Elapsed(), "0.0"),
                  CityStat(), Format::Vector(ZARN_HomeHero::Cell(), "0.0"),
                  Format::Number(ZARN_HomeHero::Walked, "0"));
        }
        co_await film.Frame(HomeColumns());
    }
    film.End();
}

}  // namespace Orvessa::Keepwright
