#include "autopilot/driver/test_badge.hpp"
#include "autopilot/scenarios/town_life/city_film.hpp"
#include "autopilot/scenarios/town_life/city_stat.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hidden_hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The game seconds after which the raid lands, and after which the film ends at the latest.
constexpr NumberOption RaidAt{"-zarncityraidt", 15};
constexpr NumberOption FilmEnds{"-zarncityend", 80};

constexpr IntegerOption Raiders{"-zarncityraidn", 3};

/// The cell that they land on: "x,y".
constexpr TextOption RaidCell{"-zarncityraidxy"};

constexpr NumberOption FilmZoom{"-zarncityzoom", 4.2f};

/// Where to look, in cells: "x,y". Otherwise at the middle of the town.
constexpr TextOption LookAtCells{"-zarncitycam"};

/// A picture of the town before the film.
constexpr OnWhenOne ShootsOverview{"-zarncityshots"};

/// The camera comes back to the town once a second.
constexpr OnWhenOne HoldsCamera{"-zarncitycamlock", true};

/// Only logged: the town decides for itself.
constexpr TextOption Villagers{"-zarncityn", "10"};

/// Nothing when the text is not two numbers.
std::optional<Vec2> PointFrom(const std::string& text) {
    const std::vector<std::string> sides = Strings::Split(text, ',');
    const auto x = sides.size() == 2 ? Parse::Float(sides[0]) : std::nullopt;
    const auto y = sides.size() == 2 ? Parse::Float(sides[1]) : std::nullopt;
    return x && y ? std::optional(Vec2(*x, *y)) : std::nullopt;
}

Int2 RaidLandsAt() {
    constexpr Vec2 kUsual{22, 1};
    return CellAt(PointFrom(RaidCell()).value_or(kUsual));
}

void HideUi() {
    if (ZARN_TestBadge::IsHidden()) {
        HudVisible(/*show=*/false, /*worldToo=*/false);
    }
}

/// Barbarians in rows of three, around a cell.
Steps LandRaid(Autopilot& run, float elapsed) {
    const Int2 cell = RaidLandsAt();
    co_await DeployRows(Data::UnitID::barbarian, Raiders(), cell - Int2(1, 0),
                        {.length = 3, .step = 1, .pause = 0.08f});
    co_await run.Wait(BattleStarted, 8, "tran bat dau", /*fatal=*/true);
    run.L("CITY t={} THA {} quan tan cong tai {},{}", Format::Number(elapsed, "0.0"), Raiders(),
          cell.x, cell.y);
}

/// What has happened last: work, the raid, or a change of the alarm.
struct RaidWatch {
    void FollowAlarm(Autopilot& run, float elapsed) {
        if (ZARN_CityLife::Level() == level) {
            return;
        }
        mark = Data::ToString(ZARN_CityLife::Level());
        run.L("CITY t={} ALERT {} -> {} | {}", Format::Number(elapsed, "0.0"),
              Data::ToString(level), mark, CityStat());
        level = ZARN_CityLife::Level();
    }

    /// The town has been safe for a while since the raid.
    bool IsOver(float elapsed) {
        constexpr float kCalm = 8;
        if (!raided || level != Alert::SAFE) {
            safeSince.reset();
            return false;
        }
        safeSince = safeSince.value_or(elapsed);
        return elapsed - *safeSince > kCalm;
    }

    std::string mark = "WORK";
    bool raided = false;
    Alert level = ZARN_CityLife::Level();
    std::optional<float> safeSince{};
};

Steps FilmRaid(Autopilot& run, Vec3 town) {
    CityFilm film(run, FilmTag.Or("city"), "city", "enemies,mark");
    RaidWatch watch;
    while (film.Elapsed() < FilmEnds()) {
        if (!watch.raided && film.Elapsed() >= RaidAt()) {
            watch.raided = true;
            watch.mark = "RAID";
            co_await LandRaid(run, film.Elapsed());
        }
        watch.FollowAlarm(run, film.Elapsed());
        if (watch.IsOver(film.Elapsed())) {
            run.L("CITY t={} da tro lai binh thuong 8 s -> ket thuc",
                  Format::Number(film.Elapsed(), "0.0"));
            break;
        }
        if (film.IsStatusDue()) {
            HideUi();
            run.L("CITY t={} {}", Format::Number(film.Elapsed(), "0.0"), CityStat());
            if (HoldsCamera()) {
                CameraController::instanse->FocusCamera(town, FilmZoom());
            }
        }
        co_await film.Frame(fmt::format("{},{}", Enemies(), watch.mark));
    }
    film.End();
}

}  // namespace

Steps CityScenario(Autopilot& run) {
    const Int2 landing = RaidLandsAt();
    run.L("CITY SCENARIO tag {} | raid t={} n={} tai {},{} | zoom {} | dan {}", FilmTag.Or("city"),
          RaidAt(), Raiders(), landing.x, landing.y, FilmZoom(), Villagers());
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await MarchOn(run, 1);
    co_await run.Wait([] { return !ZARN_W3DCity::Sites().empty(); }, 10, "thanh 3D dung xong",
                      /*fatal=*/false);
    co_await Seconds(1);

    const Vec2 middle = PointFrom(LookAtCells()).value_or(MiddleOfSites());
    const Vec3 town = Cell(RoundToInt(middle.x), RoundToInt(middle.y));
    co_await Cam(run, town, FilmZoom(), /*settle=*/0.8f);
    run.L("CITY tam lang o ({},{}) | sites {}", Format::Number(middle.x, "0.0"),
          Format::Number(middle.y, "0.0"), SitesText());
    HideUi();
    if (ShootsOverview()) {
        co_await run.Shot(fmt::format("CITY_{}_overview", FilmTag.Or("city")));
    }
    co_await FilmRaid(run, town);
    run.L("CITY XONG | {}", CityStat());

    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await TakeLoot(run, /*pause=*/0.8f);
}

}  // namespace Orvessa::Keepwright
