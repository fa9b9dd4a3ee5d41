/*
 * Points the camera at the town when a new replay begins, and checks in each call that the main
 * camera does not wipe the 3D picture. Attend compares the serial with the last one framed, then
 * looks at the camera's clear mode and layers; it needs a main camera to exist. ReplayFocus
 * gathers building positions, FramingOf turns them into a centre and a zoom, and the camera takes
 * these only if they widen its view.
 */
#include "world3d/scene/replay_view.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "world3d/scene/scene_choice.hpp"
#include "world3d/scene/world_scene.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Frames the town as a replay begins.
constexpr OnWhenOne FramesTown{"-zarnreplayfocus", true};

constexpr float kRoomAround = 1.35f;
constexpr float kLeastZoom = 3.6f;
constexpr float kMostZoom = 5;
constexpr float kLeastAspect = 0.5f;
constexpr int kRepairsLogged = 5;

/// Walls, decorations, obstacles and traps lie all over a town.
bool MarksTheTown(Data::BuildingID id) {
    using enum Data::BuildingID;
    // Leans on the order of the enumerators: those from decoration to skeletontrap, both included,
    // are left out.
    return id != wall && (id < decoration || id > skeletontrap);
}

std::string_view NameOf(CameraClear clear) {
    constexpr std::array kNames{"Color", "DepthOnly", "Nothing"};
    return kNames.at(static_cast<std::size_t>(clear));
}

}  // namespace

std::optional<Framing> FramingOf(std::span<const Vec2> points, float aspect) {
    if (points.empty()) {
        return std::nullopt;
    }
    Vec2 middle{0.0f};
    Vec2 spread{0.0f};
    for (const int axis : {0, 1}) {
        std::vector<float> along;
        for (const Vec2 point : points) {
            along.push_back(point[axis]);
        }
        std::ranges::sort(along);
        // The median and the span between the tenth and ninetieth percentiles hardly feel strays:
        // for 20 points at 0 to 18 and at 100, the centre is 10 and the spread 18 - 2 = 16. A
        // single point has a spread of 0.
        middle[axis] = along[along.size() / 2];
        spread[axis] = along[along.size() * 9 / 10] - along[along.size() / 10];
    }
    // A spread of 6 by 4 at an aspect of 2 gives max(4, 3) = 4, and so a zoom of 4 / 2 * 1.35 + 1
    // = 3.7.
    const float height = std::max(spread.y, spread.x / std::max(aspect, kLeastAspect));
    return Framing{middle, Clamp(height / 2 * kRoomAround + 1, kLeastZoom, kMostZoom)};
}

void ReplayView::Attend(WorldScene& scene, int replaySerial) {
    if (replayFocused != replaySerial && FramesTown()) {
        // Noted before the attempt, so that a town that yields no framing is not tried again in
        // every frame.
        replayFocused = replaySerial;
        ReplayFocus();
    }

    const Handle<Camera> main = Camera::Main();
    const bool seesWorld = (main->layers & LayerBit(ZARN_World3D::LAYER)) != 0;
    if (main->clear == CameraClear::DepthOnly && !seesWorld) {
        return;
    }
    // Only the log stops after five; SetShow is still called each time.
    if (replayCamFix++ < kRepairsLogged) {
        Log::Info(
            "[W3D] PHAT LAI camera chinh xoa de 3D (clear {}, mask co layer 3D {}) -> dat lai",
            NameOf(main->clear), Format::Bool(seesWorld));
    }
    scene.SetShow(true);
}

void ReplayView::ReplayFocus() {
    std::vector<Vec2> points;
    for (const WorldBuilding& entry : SceneChoice::BuildingsOf(SceneKind::Replay)) {
        if (MarksTheTown(entry.building->data().id)) {
            points.emplace_back(entry.building->GetNode()->Position());
        }
    }
    const std::optional<Framing> framing = FramingOf(points, Camera::Main()->Aspect());
    const Handle<CameraController> camera = CameraController::instanse;
    if (!framing || !camera) {
        return;
    }
    // The viewer itself may show more, so that the first landing is in the picture.
    if (camera->ZarnZoom() < framing->zoom) {
        camera->FocusCamera(Vec3(framing->centre, 0), framing->zoom);
        camera->AdjustBounds();
    }
    const Vec3 middle = camera->_root->Position();
    Log::Info("[W3D] XEM LAI: khung camera vua khu nha (zoom {}, tam {},{}, {} cong trinh)",
              Format::Number(camera->ZarnZoom(), "0.0"), Format::Number(middle.x, "0.0"),
              Format::Number(middle.y, "0.0"), points.size());
}

}  // namespace Orvessa::Keepwright
