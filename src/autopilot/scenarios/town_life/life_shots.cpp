#include "autopilot/scenarios/town_life/city_stat.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life_stats.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands in the name of every picture.
constexpr TextOption LifeTag{"-zarnlifetag", "T"};

/// Ends with two short films of the town.
constexpr OnWhenOne FilmsTown{"-zarnlifeclip", true};

constexpr Vec3 kTowardTrees{-6, 3.5f, 0};

std::string Named(std::string_view suffix) {
    return fmt::format("LIFE_{}_{}", LifeTag(), suffix);
}

Vec3 MiddleOf(const CellRect& foot) {
    return UI_Main::instanse->_grid->GetCenterPosition(foot.xMin, foot.yMin, foot.height,
                                                       foot.width);
}

Vec3 HallPoint() {
    constexpr CellRect kWithoutHall{25, 25, 4, 4};
    const Site* hall = LifeSite("HALL");
    return MiddleOf(hall ? hall->foot : kWithoutHall);
}

Steps ShootFrom(Autopilot& run, Vec3 point, float zoom, float settle, std::string suffix) {
    co_await Cam(run, point, zoom, settle);
    co_await run.Shot(Named(suffix));
}

struct SiteShot {
    std::string_view type;
    std::string_view suffix;
    float zoom = 3;
    float settle = 1.5f;
};

Steps ShootSites(Autopilot& run) {
    constexpr SiteShot kShots[] = {{"HALL", "FLAG", 3.2f},
                                   {"FARM", "FARM", 3.4f, 2.5f},
                                   {"GOLD_MINE", "MINE", 3.4f, 2.5f},
                                   {"GRANARY", "GRANARY"},
                                   {"WAREHOUSE", "WAREHOUSE"}};
    for (const SiteShot& shot : kShots) {
        if (const Site* site = LifeSite(shot.type)) {
            co_await ShootFrom(run, MiddleOf(site->foot), shot.zoom, shot.settle,
                               std::string(shot.suffix));
        }
    }
    const auto camp = std::ranges::find(ZARN_W3DCity::Sites(), "W_TRAIQUAN", &Site::asset);
    if (camp != ZARN_W3DCity::Sites().end()) {
        co_await ShootFrom(run, MiddleOf(camp->foot), /*zoom=*/3, /*settle=*/3, "CAMP");
    }
}

/// Counts frames for eight seconds of the machine.
Steps LifePerf(Autopilot& run, std::string tag) {
    constexpr float kSeconds = 8;
    float total = 0;
    float longest = 0;
    int frames = 0;
    while (total < kSeconds) {
        co_await NextFrame();
        ++frames;
        total += Time::UnscaledDelta();
        longest = std::max(longest, Time::UnscaledDelta());
    }
    const FrameCounters& drawn = GetRenderCounters().lastFrame;
    run.L("PERF {}: FPS tb {} | thap nhat {} | luot ve {} | tam giac ~{} | {}x{} | thoi tiet {}",
          tag, Format::Number(frames / total, "0.0"),
          Format::Number(1 / std::max(longest, 0.0001f), "0.0"), drawn.draws, drawn.triangles,
          Screen::Width(), Screen::Height(), Data::ToString(worldWeather.Now));
}

using FindPerson = std::function<std::optional<Vec3>()>;

/// Looks twice a second for someone, and takes their picture.
Steps Catch(Autopilot& run, FindPerson find, float patience, std::string suffix) {
    constexpr float kPause = 0.5f;
    float searched = 0;
    while (!find() && searched < patience) {
        co_await Seconds(kPause);
        searched += kPause;
    }
    const std::optional<Vec3> place = find();
    if (!place) {
        run.L("khong thay {} trong {} s", suffix, patience);
        co_return;
    }
    co_await ShootFrom(run, ZARN_World3D::To2D(*place), /*zoom=*/1.6f, /*settle=*/0.6f, suffix);
    run.L("{} sau {} s", suffix, Format::Number(searched, "0.0"));
}

Steps FilmFrom(Autopilot& run, Vec3 point, float zoom, int frames, std::string name) {
    co_await Cam(run, point, zoom, /*settle=*/1.5f);
    co_await GifFrames(run, Named(name), frames, /*every=*/0.1f);
}

}  // namespace

Steps RunLifeShots(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(6);
    const Vec3 hall = HallPoint();
    co_await ShootFrom(run, hall, /*zoom=*/9.5f, /*settle=*/2, "WIDE");
    co_await LifePerf(run, Named("WIDE"));
    co_await ShootFrom(run, hall + kTowardTrees, /*zoom=*/6.5f, /*settle=*/1.5f, "TREES");
    co_await ShootSites(run);
    co_await ShootFrom(run, hall - kUp * 1.5f, /*zoom=*/4.2f, /*settle=*/2, "PEOPLE");
    run.L("dan song: {}", ZARN_LifeStats::Describe());

    co_await Catch(run, [] { return ZARN_CityLife::CarryPos("WORKER"); }, 60, "BARROW");
    co_await Catch(run, [] { return ZARN_CityLife::LifePos(LifeMode::Meal); }, 40, "EAT");
    co_await Catch(run, [] { return ZARN_CityLife::LifePos(LifeMode::Wiping); }, 40, "WIPE");
    if (FilmsTown()) {
        co_await FilmFrom(run, hall, /*zoom=*/6, /*frames=*/60, "clip");
        co_await FilmFrom(run, hall + kTowardTrees, /*zoom=*/4.5f, /*frames=*/50, "trees");
    }
}

}  // namespace Orvessa::Keepwright
