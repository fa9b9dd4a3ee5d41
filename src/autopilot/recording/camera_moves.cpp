/*
 * Works out what the camera should show of a town, and moves it there. `FrameTown` reduces the
 * buildings to a few points, their bounds and a fitting zoom, from which callers can build shots.
 * `Move` then cuts to the first shot and aims at an eased point between both in every frame.
 */
#include "autopilot/recording/camera_moves.hpp"

#include <numeric>

#include "autopilot/recording/content_recorder.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

constexpr float kMargin = 1.2f;

/// Where a town without a hall is looked at.
constexpr Int2 kUsualHall{20, 20};

/// From the hall to where a town without an economy is looked at.
constexpr Vec3 kBesideHall{3, -1, 0};

bool IsEconomy(Data::BuildingID kind) {
    return kind == goldmine || kind == goldstorage || kind == elixirmine || kind == elixirstorage;
}

bool IsHouse(Data::BuildingID kind) {
    return kind != wall && kind != obstacle;
}

// Keeps the order of the town, so the first middle belongs to the first building that passes the
// test.
template <class Test>
std::vector<Vec3> MiddlesOf(std::span<const Data::Building> town, const BuildGrid& grid,
                            Test test) {
    std::vector<Vec3> middles;
    for (const Data::Building& building : town) {
        if (test(building.id)) {
            middles.push_back(
                grid.GetCenterPosition(building.x, building.y, building.rows, building.columns));
        }
    }
    return middles;
}

}  // namespace

CameraShot Ease(const CameraShot& from, const CameraShot& to, float t) {
    // A quarter of the time covers about 16% of the way, and half the time covers half.
    const float share = SmoothStep(0, 1, t);
    return {.point = Lerp(from.point, to.point, share), .zoom = Lerp(from.zoom, to.zoom, share)};
}

void Aim(const CameraShot& shot) {
    CameraController::instanse->FocusCamera(shot.point, shot.zoom);
}

void CutTo(const CameraShot& shot) {
    CameraController::instanse->CutTo(shot.point, shot.zoom);
}

Steps Move(Autopilot& run, std::string file, CameraMove move, std::function<void()> perFrame) {
    const float began = Time::Now();
    // The log gets one zoom for the whole take, the mean of both ends: 7 for a move from 6 to 8.
    ShotLog(run, file, ZARN_ContentRecorder::Seconds(), move.kind,
            (move.from.zoom + move.to.zoom) / 2);
    CutTo(move.from);
    // Ends before `now` reaches the full length, so the last aim falls just short of `to`. A move
    // of 0 seconds only cuts, and never divides by zero.
    for (float now = 0; now < move.seconds; now = Time::Now() - began) {
        Aim(Ease(move.from, move.to, now / move.seconds));
        if (perFrame) {
            perFrame();
        }
        co_await NextFrame();
    }
}

TownFraming FrameTown(std::span<const Data::Building> town, const BuildGrid& grid, float aspect) {
    TownFraming framing;
    const auto halls =
        MiddlesOf(town, grid, [](Data::BuildingID kind) { return kind == townhall; });
    framing.hall =
        halls.empty() ? grid.GetCenterPosition(kUsualHall.x, kUsualHall.y, 1, 1) : halls.front();

    const std::vector<Vec3> economy = MiddlesOf(town, grid, IsEconomy);
    framing.ecoC = economy.empty() ? framing.hall + kBesideHall
                                   : std::reduce(economy.begin(), economy.end(), Vec3(0.0f)) /
                                         static_cast<float>(economy.size());

    std::vector<Vec3> houses = MiddlesOf(town, grid, IsHouse);
    // Counted before the hall is added, or a town without one would count a building too many.
    framing.buildings = Count(houses);
    // Gives the bounds at least one point, even in an empty town. A real hall is then in the list
    // twice, which does not change them.
    houses.push_back(framing.hall);
    framing.bounds = Bounds::Around(houses);
    const Vec3 reach = framing.bounds.extents;
    // The larger of the height and the width as the screen's shape allows it: extents of 8 by 4 at
    // 16:9 give 4.5, and 5.7 with the margin.
    framing.fit = std::max(reach.y, reach.x / aspect) + kMargin;
    return framing;
}

float FilmedAspect() {
    constexpr float kWideScreen = 16.0f / 9;
    const Handle<Camera> camera = Camera::Main();
    return camera ? camera->Aspect() : kWideScreen;
}

// Reads the player and the home screen without testing them, so both must exist, as they do once
// `InGame` holds.
TownFraming FrameOwnTown() {
    return FrameTown(Player::instanse->data.buildings, *UI_Main::instanse->_grid, FilmedAspect());
}

}  // namespace Orvessa::Keepwright
