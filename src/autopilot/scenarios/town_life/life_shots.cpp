#include "autopilot/scenarios/town_life/city_stat.hpp"
#include "autopilot/scenarios/town_life/life_subjects.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life_stats.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Ends with two short films of the town.
constexpr OnWhenOne FilmsTown{"-zarnlifeclip", true};

constexpr Vec3 kTowardTrees{-6, 3.5f, 0};

Vec3 LifeCell(const CellRect& foot) {
    return UI_Main::instanse->_grid->GetCenterPosition(foot.xMin, foot.yMin, foot.height,
                                                       foot.width);
}

Vec3 HallPoint() {
    constexpr CellRect kWithoutHall{25, 25, 4, 4};
    const Site* hall = LifeSite("HALL");
    return LifeCell(hall ? hall->foot : kWithoutHall);
}

Steps ShootFrom(Autopilot& run, Vec3 point, float zoom, float settle, std::string_view suffix) {
    co_await Cam(run, point, zoom, settle);
    co_await run.Shot(LifePicture(suffix));
}

struct SiteShot {
    std::string_view type;
    std::string_view suffix;
    float zoom = 3;
    float settle = 1.5f;
};

Steps ShootSites(Autopilot& run) {
    constexpr SiteShot kShots[] = {{"HALL", "_FLAG", 3.2f},
                                   {"FARM", "_FARM", 3.4f, 2.5f},
                                   {"GOLD_MINE", "_MINE", 3.4f, 2.5f},
                                   {"GRANARY", "_GRANARY"},
                                   {"WAREHOUSE", "_WAREHOUSE"}};
    for (const SiteShot& shot : kShots) {
        if (const Site* site = LifeSite(shot.type)) {
            co_await ShootFrom(run, LifeCell(site->foot), shot.zoom, shot.settle, shot.suffix);
        }
    }
    const auto camp = std::ranges::find(ZARN_W3DCity::Sites(), "W_TRAIQUAN", &Site::asset);
    if (camp != ZARN_W3DCity::Sites().end()) {
        co_await ShootFrom(run, LifeCell(camp->foot), /*zoom=*/3, /*settle=*/3, "_CAMP");
    }
}

struct Drawn {
    int renderers = 0;
    int triangles = 0;
};

Drawn CountDrawn() {
    Drawn drawn;
    Renderer::ForEachActive([&drawn](const Renderer& renderer) {
        if (!renderer.IsVisible()) {
            return;
        }
        ++drawn.renderers;
        const auto* solid = dynamic_cast<const MeshRenderer*>(&renderer);
        drawn.triangles += solid && solid->mesh ? solid->mesh->TriangleCount() : 0;
    });
    return drawn;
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
    const Drawn drawn = CountDrawn();
    run.L(
        "PERF {}: FPS tb {} | thap nhat {} | renderer dang ve {} | tam giac ~{} | {}x{} | thoi "
        "tiet {}",
        tag, Format::Number(frames / total, "0.0"),
        Format::Number(1 / std::max(longest, 0.0001f), "0.0"), drawn.renderers, drawn.triangles,
        Screen::Width(), Screen::Height(), Data::ToString(worldWeather.Now));
}

Steps ShootBirds(Autopilot& run) {
    const float searched = co_await Search([] { return ZARN_LifeStats::Birds > 0; }, 25);
    co_await Seconds(4);
    co_await run.Shot(LifePicture("_BIRDS"));
    run.L("CHIM: {} con (sau {} s)", ZARN_LifeStats::Birds, Format::Number(searched, "0.0"));
}

Steps FilmTown(Autopilot& run, Vec3 hall) {
    co_await Cam(run, hall, /*zoom=*/6, /*settle=*/1.5f);
    co_await FilmLife(run, "_clip_", 60);
    run.L("clip 60 khung");
    co_await Cam(run, hall + kTowardTrees, /*zoom=*/4.5f, /*settle=*/1.5f);
    co_await FilmLife(run, "_trees_", 50);
}

}  // namespace

Steps RunLifeShots(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(6);
    const Vec3 hall = HallPoint();
    co_await ShootFrom(run, hall, /*zoom=*/9.5f, /*settle=*/2, "_WIDE");
    co_await ShootBirds(run);
    co_await LifePerf(run, LifeTag() + "_WIDE");
    co_await ShootFrom(run, hall + kTowardTrees, /*zoom=*/6.5f, /*settle=*/1.5f, "_TREES");
    co_await ShootSites(run);
    co_await ShootFrom(run, hall - kUp * 1.5f, /*zoom=*/4.2f, /*settle=*/2, "_PEOPLE");
    run.L("dan song: {}", ZARN_LifeStats::Describe());

    co_await FollowBird(run, hall);
    co_await FollowAnimal(run);
    co_await ShootPeople(run);
    if (FilmsTown()) {
        co_await FilmTown(run, hall);
    }
}

}  // namespace Orvessa::Keepwright
