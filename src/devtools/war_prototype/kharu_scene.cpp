/*
 * Turns screen points into places on the field, lists the fixed views and moves the camera. Steer
 * lets pinch, drag, wheel and keys change focus, height and yaw without limits; Place then clamps
 * focus and height and sets the real camera, so it has to follow each change. Focus is in field
 * metres: Place adds ORIGIN for the engine, and GroundUnder takes it off the ray again.
 */
#include "devtools/war_prototype/kharu_scene.hpp"

#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/option.hpp"
#include "sim/war_map/kv_terrain.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How high the camera may go.
constexpr NumberOption HighestCamera{"-zarnkvmaxh", 90};

}  // namespace

// Walks along the ray in steps of 1.5 metres until it is at or below the ground or the sea,
// whichever is higher. The hit is not refined, so it may lie up to one step past the surface.
std::optional<Vec3> KharuScene::GroundUnder(Vec2 screenPoint) const {
    constexpr float kStep = 1.5f;
    constexpr float kNear = 50;
    constexpr float kFarthest = 2600;
    constexpr float kUnderMap = -20;
    const ZARN_KvTerrain& land = field.terrain;
    const Ray ray = cam->ScreenToRay(screenPoint);
    for (float distance = 0; distance < kFarthest; distance += kStep) {
        const Vec3 place = ray.origin + ray.direction * distance - ORIGIN;
        const bool onMap =
            place.x >= 0 && place.z >= 0 && place.x <= land.SizeX && place.z <= land.SizeZ;
        if (onMap && place.y <= std::max(GroundAt(place.x, place.z), land.SeaLevel)) {
            return place;
        }
        if (!onMap && distance > kNear && place.y < kUnderMap) {
            return std::nullopt;  // it would come out inside a hill
        }
    }
    return std::nullopt;
}

Vec3 KharuView::FordOf(const ZARN_KvTerrain& land) {
    // Takes the second ford, or the first if there is only one; the list must not be empty.
    const float z = land.FordZ()[std::min(1, Count(land.FordZ()) - 1)];
    return {land.RiverX(z), 0, z};
}

std::vector<KharuView> KharuView::Of(const ZARN_KvTerrain& land) {
    const auto plot = [&land](int index) {
        const WarPoint& place = land.Plots[std::min(index, Count(land.Plots) - 1)];
        return Vec3(place.x, place.y, place.z);
    };
    const auto share = [&land](float x, float z) {
        return Vec3(x * land.SizeX, 0, z * land.SizeZ);
    };
    return {{"01_TOAN_CANH", share(0.5f, 0.48f), 400, 0},
            {"02_NUA_BAN_DO", share(0.27f, 0.5f), 170, 20},
            {"03_LANG_GAN", plot(0), 48, 30},
            {"04_LANG_VUA", plot(3), 95, -25},
            {"05_SONG_BAI_LOI", share(0.5f, 0.45f), 70, 90},
            {"06_NUI_BAC", share(0.4f, 0.86f), 110, 180},
            {"07_CAU_GO", FordOf(land), 26, 25},
            {"08_DOI_QUAN", share(0.3f, 0.4f), 34, -15}};
}

KharuCamera::KharuCamera() : MAXH(std::max(HighestCamera(), kLowest)) {}

void KharuCamera::Place(const KharuScene& scene) {
    constexpr float kLowPitch = 42;
    constexpr float kHighPitch = 56;
    const ZARN_KvTerrain& land = scene.field.terrain;
    focus = {Clamp(focus.x, 0, land.SizeX), 0, Clamp(focus.z, 0, land.SizeZ)};
    height = Clamp(height, kLowest, MAXH);

    // Dividing by the sine keeps the camera exactly height metres above the ground at the focus.
    // With limits of 18 and 90, a height of 60 gives a pitch of 50.2 degrees and a distance of
    // 78.1.
    const float pitch = Lerp(kLowPitch, kHighPitch, InverseLerp(kLowest, MAXH, height));
    const float distance = height / std::sin(pitch * kDegToRad);
    const float ground = std::max(land.SeaLevel, scene.GroundAt(focus.x, focus.z));
    const Handle<Node> camera = scene.cam->GetNode();
    // The rotation is set first because Forward() below depends on it.
    camera->SetRotation(Euler(pitch, yaw, 0));
    camera->SetPosition(KharuScene::ORIGIN + Vec3(focus.x, ground, focus.z) -
                        camera->Forward() * distance);
    ShaderGlobals().SetVector("_KvFog", {0.9f * distance + 40, 2.4f * distance + 380, 1, 0});
}

void KharuCamera::Steer(float seconds, const PickMap& pickMap) {
    if (!Pinch()) {
        Drag(pickMap);
    }
    Fly(seconds);
}

bool KharuCamera::Pinch() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.size() != 2) {
        return false;
    }
    const float apart = glm::distance(touches[0].position, touches[1].position);
    // A fresh second finger starts from the present distance, so the height does not jump.
    // Spreading the fingers from 100 to 200 pixels halves the height.
    lastPinch_ = touches[1].phase == TouchPhase::Began ? apart : lastPinch_;
    height *= lastPinch_ / std::max(apart, 1.0f);
    lastPinch_ = apart;
    // The finger that stays down after a pinch must not resume the old drag.
    dragging_ = false;
    return true;
}

void KharuCamera::Drag(const PickMap& pickMap) {
    const Vec2 mouse = Input::MousePosition();
    const std::optional<Vec3> picked = pickMap(mouse);
    if (Input::Pressed(MouseButton::Left)) {
        dragging_ = !picked && !EventSystem::IsPointerOverWidget();
        lastMouse_ = mouse;
        focus = picked.value_or(focus);
    } else if (Input::Held(MouseButton::Left)) {
        if (dragging_) {
            constexpr float kFewestPixels = 400;
            const Vec2 moved = mouse - std::exchange(lastMouse_, mouse);
            // At height 60 on a screen 1080 pixels high, a pixel is 60 / 594 = 0.101 metres, so
            // 100 pixels move the focus by 10.1.
            const float metresToAPixel = height / std::max(0.55f * Screen::Size().y, kFewestPixels);
            focus -= Turned(moved.x, moved.y) * metresToAPixel;
        } else {
            // A press that did not start on the field can slide over the small map; off the map,
            // the last focus stays.
            focus = picked.value_or(focus);
        }
    }
}

void KharuCamera::Fly(float seconds) {
    constexpr float kZoomOfANotch = 0.1f;
    constexpr float kDegreesASecond = 60;
    constexpr float kHeightsASecond = 0.9f;
    const auto held = [](Key key, Key other) {
        return Input::Held(key) || Input::Held(other) ? 1.0f : 0.0f;
    };
    height *= 1 - kZoomOfANotch * Input::Wheel().y;
    yaw += (held(Key::E, Key::E) - held(Key::Q, Key::Q)) * kDegreesASecond * seconds;
    const float right = held(Key::D, Key::Right) - held(Key::A, Key::Left);
    const float ahead = held(Key::W, Key::Up) - held(Key::S, Key::Down);
    // Speed grows with height: 54 metres a second at a height of 60.
    focus += Turned(right, ahead) * (height * kHeightsASecond * seconds);
}

Vec3 KharuCamera::Turned(float x, float z) const {
    return Euler(0, yaw, 0) * Vec3(x, 0, z);
}

}  // namespace Orvessa::Keepwright
