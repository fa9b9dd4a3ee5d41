/*
 * Plays a raid on a town and films how its people take it. CityScenario goes to the stronghold,
 * waits for its buildings, points the camera and hands over to FilmRaid, whose loop lands the
 * raiders once, follows the alarm through RaidWatch, and stops when calm has returned or the time
 * is up. Each full pass ends in one CityFilm frame, whose row carries the living enemies and the
 * latest mark. The landing cell, times and zoom come from launch options.
 */
#include "autopilot/scenarios/town_life/city_raid.hpp"

#include <algorithm>

#include "autopilot/driver/test_badge.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Saves pictures, and a line of the table for each.
constexpr OnWhenOne Films{"-zarnperfcap", true};

/// Films only each Nth frame.
constexpr IntegerOption FrameInterval{"-zarncitycapevery", 1};

constexpr std::string_view kCrowdColumns =
    "fi,t,alert,hidden,near,mid,far,flee,sheltered,work,carry";

std::string StatesText(const CityCensus& census) {
    std::vector<std::string> states;
    for (const auto& [state, count] : census.StateCount) {
        states.push_back(fmt::format("{}={}", Data::ToString(state), count));
    }
    return Strings::Join(states, " ");
}

/// The game seconds after which the raid lands, and after which the film ends at the latest.
constexpr NumberOption RaidAt{"-zarncityraidt", 15};
// Tested at the start of a pass, so a landing that has begun is finished even if it runs past
// this.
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
    // Both halves must be numbers: "22,1" gives (22, 1), while "22" or "22,x" gives nothing and
    // the caller falls back to its own default.
    const std::vector<std::string> sides = Strings::Split(text, ',');
    const auto x = sides.size() == 2 ? Parse::Float(sides[0]) : std::nullopt;
    const auto y = sides.size() == 2 ? Parse::Float(sides[1]) : std::nullopt;
    return x && y ? std::optional(Vec2(*x, *y)) : std::nullopt;
}

// Asked both for the scenario's first log line and for the landing, so the two name the same cell.
Int2 RaidLandsAt() {
    constexpr Vec2 kUsual{22, 1};
    return CellAt(PointFrom(RaidCell()).value_or(kUsual));
}

void HideUi() {
    // Does nothing while the test badge is shown, so a run with the badge keeps its HUD.
    if (ZARN_TestBadge::IsHidden()) {
        HudVisible(/*show=*/false, /*worldToo=*/false);
    }
}

/// Barbarians in rows of three, around a cell. The first begins the battle, and the others follow.
Steps LandRaid(Autopilot& run, float elapsed) {
    const Int2 cell = RaidLandsAt();
    for (int raider = 0; raider < Raiders(); ++raider) {
        // Around cell 22,1 the first three stand at 21,1, 22,1 and 23,1, and the fourth begins the
        // next row at 21,2.
        const Int2 place = cell + Int2(raider % 3 - 1, raider / 3);
        co_await DeployRows(Data::UnitID::barbarian, 1, place, {.pause = 0.08f});
        // The next raider is held back until this wait is over, so that the followers join the
        // battle that the first one began.
        co_await AwaitAnswer(BattleStarted, 8);
    }
    run.L("CITY t={} THA {} quan tan cong tai {},{}", Format::Number(elapsed, "0.0"), Raiders(),
          cell.x, cell.y);
}

/// "HALL@20,20", with a star for decorations.
std::string PlaceOf(const Site& site) {
    return fmt::format("{}{}@{},{}", site.type, site.decor ? "*" : "", site.foot.xMin,
                       site.foot.yMin);
}

/// What has happened last: work, the raid, or a change of the alarm.
struct RaidWatch {
    void FollowAlarm(Autopilot& run, float elapsed) {
        if (ZARN_CityLife::Level() == level) {
            return;
        }
        // The mark stays in the table's rows until the next change, so "RAID" gives way to the
        // name of the new alarm level.
        mark = Data::ToString(ZARN_CityLife::Level());
        run.L("CITY t={} ALERT {} -> {} | {}", Format::Number(elapsed, "0.0"),
              Data::ToString(level), mark, CityStat());
        // Comes last, because the log line above still needs the old level.
        level = ZARN_CityLife::Level();
    }

    /// The town has been safe for a while since the raid.
    bool IsOver(float elapsed) {
        constexpr float kCalm = 8;
        // Any alarm clears the clock, so the calm must be unbroken. Safe since second 20, the town
        // is done just after second 28. If the raid raises no alarm at all, the clock runs from
        // the first look after the landing.
        if (!raided || level != Alert::SAFE) {
            safeSince.reset();
            return false;
        }
        // Keeps the first safe moment; later calls do not move it.
        safeSince = safeSince.value_or(elapsed);
        return elapsed - *safeSince > kCalm;
    }

    std::string mark = "WORK";
    bool raided = false;
    // Begins with the level of the moment, so that an alarm already raised is not logged as a
    // change.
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
            // No frame is filmed while the raiders land, so the time column jumps here.
            co_await LandRaid(run, film.Elapsed());
        }
        // Must come before IsOver, which judges by the level noted here and not by the town's own.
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
        // This wait lets the game go on; without it the loop would spin at one and the same
        // moment. The two values fill the columns "enemies,mark" in that order.
        co_await film.Frame(fmt::format("{},{}", Enemies(), watch.mark));
    }
    // Read while the town still stands, before the scenario goes home.
    const CityCounts& city = ZARN_W3DCity::Current().counts;
    film.End(fmt::format("cong trinh {}+{} decor, tris ~{} | fx song {}", city.StatBuildings,
                         city.StatDecor, city.StatTris, ZARN_W3DFx::Live));
}

}  // namespace

// Members are set in the order of their declaration, so tag_ is ready when the probe asks for it.
CityFilm::CityFilm(Autopilot& run, std::string tag, std::string kind, std::string_view columns)
    : run_(run),
      tag_(std::move(tag)),
      kind_(std::move(kind)),
      interval_(std::max(FrameInterval(), 1)),
      probe_(ZARN_PerfProbe::Begin(tag_)),
      table_(fmt::format("{},{}\n", kCrowdColumns, columns)),
      began_(Time::Now()) {
    constexpr float kStep = 1.0f / 30;
    // The fixed step and the pictures come together or not at all, which is why the other methods
    // test pictures_ alone. At 30 frames a second, a film of 80 seconds has about 2400 pictures
    // when each frame is taken.
    if (Films()) {
        step_.emplace(kStep);
        pictures_.emplace(run.PathFor("cap_" + tag_),
                          FrameSeries::Style{.digits = 4, .jpegQuality = 82});
    }
}

float CityFilm::Elapsed() const {
    return Time::Now() - began_;
}

bool CityFilm::IsStatusDue() {
    if (Elapsed() - lastStatus_ < 1) {
        return false;
    }
    // Takes the actual time, not the full second: due at 1.02, it is due again from 2.02 on.
    lastStatus_ = Elapsed();
    return true;
}

Steps CityFilm::Frame(std::string values) {
    if (!pictures_) {
        co_await NextFrame();
        co_return;
    }
    // The picture is taken once the frame has been drawn. Skipped frames wait here too, so that
    // the pace is the same for all.
    co_await EndOfFrame();
    if (frames_++ % interval_ != 0) {
        co_return;
    }
    // Written before the capture, so the first column is the number of pictures taken before this
    // one.
    table_ += Row(values);
    run_.Capture(*pictures_);
}

// Needs pictures_, so it may be called only while filming. The values go in as they are, and a
// comma in them begins another column.
std::string CityFilm::Row(std::string_view values) const {
    const CityCensus& census = ZARN_CityLife::Census();
    const auto in = [&](St state) { return census.StateCount.ValueOr(state); };
    return fmt::format("{},{},{},{},{},{},{},{},{},{},{},{}\n", pictures_->Count(),
                       Format::Number(Elapsed(), "0.000"), Data::ToString(ZARN_CityLife::Level()),
                       census.NHidden, census.NNear, census.NMid, census.NFar, in(St::FLEE),
                       in(St::SHELTERED), in(St::WORK), in(St::CARRY), values);
}

void CityFilm::End(std::string_view town) {
    // Time runs normally again from here on; the film should get no more frames after this.
    step_.reset();
    run_.Save(run_.PathFor(fmt::format("{}_{}.csv", kind_, tag_)), table_);
    run_.L("PERF {} | dan {} | tris dan ~{} | {} | khung {}", probe_->End(run_.outDir),
           ZARN_CityLife::Count(), CivFigure::StatTris, town, pictures_ ? pictures_->Count() : 0);
}

int Enemies() {
    // Holds the battle for as long as its units are counted. Without a battle there are no
    // enemies.
    const std::shared_ptr<Battle> battle = ZARN_World3D::LiveSim();
    return battle ? static_cast<int>(std::ranges::count_if(battle->_units, &Sim::Unit::IsAlive))
                  : 0;
}

std::string CityStat() {
    const CityCensus& census = ZARN_CityLife::Census();
    const std::string doors = ZARN_CityLife::DoorStat();
    return fmt::format(
        "alert {} | dich {} | an {}/{} | {} | tang near {} mid {} far {} | fps {}{}{}",
        Data::ToString(ZARN_CityLife::Level()), Enemies(), census.NHidden, ZARN_CityLife::Count(),
        StatesText(census), census.NNear, census.NMid, census.NFar,
        Format::Number(1 / std::max(Time::UnscaledDelta(), 0.0001f), "0"),
        doors.empty() ? "" : " | ", doors);
}

// The result points at a site in the list and is no copy, so it must not be kept once that list
// changes.
const Site* LifeSite(std::string_view type) {
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    return FindWhere(sites, [type](const Site& site) {
        return !site.decor && Strings::Contains(site.type, type);
    });
}

Vec2 MiddleOfSites() {
    Vec2 sum(0.0f);
    int count = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // Gates are left out along with the decorations. Centres at (10, 10) and (20, 30) give
        // (15, 20), with each building weighing the same whatever its size.
        if (!site.decor && site.type != "GATE") {
            sum += site.foot.Center();
            ++count;
        }
    }
    return sum / static_cast<float>(std::max(count, 1));
}

Steps CityScenario(Autopilot& run) {
    const Int2 landing = RaidLandsAt();
    run.L("CITY SCENARIO tag {} | raid t={} n={} tai {},{} | zoom {} | dan {}", FilmTag.Or("city"),
          RaidAt(), Raiders(), landing.x, landing.y, FilmZoom(), Villagers());
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await MarchOn(run, 1);
    // Not fatal: if no site has appeared after 10 seconds, the run goes on, and the middle is then
    // the origin unless a place to look at was given.
    co_await run.Wait([] { return !ZARN_W3DCity::Sites().empty(); }, 10, "thanh 3D dung xong",
                      /*fatal=*/false);
    co_await Seconds(1);

    const Vec2 middle = PointFrom(LookAtCells()).value_or(MiddleOfSites());
    // The camera aims at a whole cell, so a middle of 19.7 becomes 20.
    const Vec3 town = Cell(RoundToInt(middle.x), RoundToInt(middle.y));
    co_await Cam(run, town, FilmZoom(), /*settle=*/0.8f);
    run.L("CITY tam lang o ({},{}) | sites {}", Format::Number(middle.x, "0.0"),
          Format::Number(middle.y, "0.0"), JoinEach(ZARN_W3DCity::Sites(), " ", PlaceOf));
    // Before the overview, so that this picture is free of the HUD as well.
    HideUi();
    if (ShootsOverview()) {
        co_await run.Shot(fmt::format("CITY_{}_overview", FilmTag.Or("city")));
    }
    co_await FilmRaid(run, town);
    // The last status has to be logged before going home, while the battle's units can still be
    // counted.
    run.L("CITY XONG | {}", CityStat());

    co_await GiveUpAndGoHome(run);
}

}  // namespace Orvessa::Keepwright
